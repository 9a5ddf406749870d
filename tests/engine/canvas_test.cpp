// What lands on the screen, pixel by pixel.
#include "engine/letters.h"
#include "engine/painter.h"

#include <gtest/gtest.h>

namespace
{
constexpr std::uint32_t black = 0xff000000u;
constexpr Color red{255, 0, 0};

// 40 x 40 pixels, two for each design point.
struct Paper
{
	Pixels pixels{40, 40};
	MemoryPainter painter{pixels};
	PaintedCanvas canvas{painter, {2, 0, 0, -2, 0, 40}};

	Paper() { canvas.fill({0, 0, 20, 20}, {{0, 0, 0}}); }

	// The box around all that is not black, in design points from the lower left.
	Rect drawn() const
	{
		PixelBox box{40, 40, 0, 0};
		for (int y = 0; y < 40; ++y)
			for (int x = 0; x < 40; ++x)
				if (*pixels.at(x, y) != black)
					box = {std::min(box.left, x), std::min(box.top, y), std::max(box.right, x + 1),
						std::max(box.bottom, y + 1)};
		if (box.isEmpty())
			return {};
		return {box.left / 2.0f, (40 - box.bottom) / 2.0f, box.width() / 2.0f, box.height() / 2.0f};
	}
};
}

TEST(Canvas, ClipsMeetAlsoInScaledSpace)
{
	Paper paper;
	paper.canvas.clip({2, 2, 10, 10});
	paper.canvas.push({2, 0, 0, 2, 4, 4}, 1);
	paper.canvas.clip({0, 0, 3, 8}); // on the paper: from 4 to 10 across, from 4 up to 20
	paper.canvas.fill({-10, -10, 40, 40}, {red});
	EXPECT_EQ(paper.drawn(), (Rect{4, 4, 6, 8}));
	paper.canvas.unclip();
	paper.canvas.pop();
	paper.canvas.fill({0, 0, 20, 20}, {red});
	EXPECT_EQ(paper.drawn(), (Rect{2, 2, 10, 10}));
}

TEST(Canvas, PicturesTurnMirrorAndShareTheirOpacity)
{
	const auto picture = [](const Transform& place)
	{
		Pixels two(8, 4); // red at the left, blue at the right
		for (int x = 0; x < 8; ++x)
			for (int y = 0; y < 4; ++y)
				*two.at(x, y) = x < 4 ? 0xffff0000u : 0xff0000ffu;
		Pixels onto(20, 20);
		warpPixels(onto, onto.box(), two, {0, 0, 8, 4}, place, {});
		return onto;
	};
	const Pixels mirrored = picture({-2, 0, 0, 2, 18, 4}); // from x = 18 to the left
	EXPECT_EQ(*mirrored.at(15, 8), 0xffff0000u);
	EXPECT_EQ(*mirrored.at(4, 8), 0xff0000ffu);
	const Pixels turned = picture({0, 2, -2, 0, 12, 2}); // a quarter, clockwise: red above
	EXPECT_EQ(*turned.at(8, 4), 0xffff0000u);
	EXPECT_EQ(*turned.at(8, 15), 0xff0000ffu);
	EXPECT_EQ(*turned.at(2, 8), 0u);

	Paper paper;
	paper.canvas.push({}, 0.5f);
	paper.canvas.push({}, 0.5f);
	paper.canvas.fill({0, 0, 20, 20}, {red});
	EXPECT_NEAR((*paper.pixels.at(10, 10) >> 16) & 255, 64, 1);
}

TEST(Canvas, APlaceThatIsNoNumberDrawsNothing)
{
	Paper paper;
	paper.canvas.push({NAN, 0, 0, 1, 0, 0}, 1);
	paper.canvas.fill({0, 0, 5, 5}, {red});
	paper.canvas.pop();
	paper.canvas.push({1, 0, 0, 1, 1e30f, 0}, 1);
	paper.canvas.fill({0, 0, 5, 5}, {red});
	EXPECT_EQ(paper.drawn(), Rect{});
}

TEST(Text, ThaiMarksStandOnTheirLetters)
{
	const TextStyle style{20};
	const float plain = textSize("ทน", style).width;
	EXPECT_GT(plain, 10);
	EXPECT_NEAR(textSize("ที่นี้", style).width, plain, 0.5f); // a vowel and a tone on each: no wider
	EXPECT_EQ(textSize("", style), Size{});
}

TEST(Text, LinesEndWhereThaiMayBreak)
{
	const std::string text = "ที่นี่มีน้ำใสและปลาตัวน้อย กู้เพื่อนสัตว์ภายใน 30 วินาที";
	for (float width = 20; width < 400; width += 7)
	{
		TextStyle style{16};
		style.wrap_width = width;
		std::string together;
		for (const std::string& line : textLines(text, style))
		{
			if (width > 60)
			{
				EXPECT_LE(textSize(line, {16}).width, width + 0.5f) << line;
			}
			// Thai letters are three bytes: what may neither begin a line nor end one.
			for (const char* mark : {"ะ", "า", "ำ", "ี", "ึ", "ื", "ุ", "ู", "ั", "่", "้", "์"})
				EXPECT_FALSE(line.starts_with(mark)) << width << ": " << line;
			for (const char* vowel : {"เ", "แ", "โ", "ใ", "ไ"})
				EXPECT_FALSE(line.ends_with(vowel)) << width << ": " << line;
			together += line;
		}
		std::string letters = text;
		std::erase(letters, ' ');
		std::erase(together, ' ');
		EXPECT_EQ(together, letters); // nothing is lost
	}
	TextStyle narrow{16};
	narrow.wrap_width = 100;
	EXPECT_EQ(textLines("แรก\n\nสาม", narrow).size(), 3u);
}
