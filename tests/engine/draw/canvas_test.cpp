// What lands on the screen, pixel by pixel.
#include "engine/draw/disk_cache.h"
#include "engine/draw/painter.h"
#include "engine/draw/pictures.h"
#include "engine/scene/widgets.h"
#include "engine/text/letters.h"
#include "engine/text/text_field.h"
#include "own_folder.h"

#include "core/files.h"

#include <SDL_image.h>
#include <gtest/gtest.h>

#include <chrono>
#include <cstring>
#include <set>
#include <thread>
#include <utility>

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
			// These marks may not begin a line, and these vowels may not end one.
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

TEST(Text, WordsStayWhole)
{
	const std::string text =
		"ติดต่อเซิร์ฟเวอร์ของธารบัวไม่ได้เลยใส่ไอดีแล้วรับไอเทมกับตาเดินอีก35,000ครั้งจากFacebookเร็ว ๆ นี้ รับได้ 3 ชิ้นต่อวัน";
	for (float width = 100; width < 400; width += 3)
	{
		std::string lines;
		for (const std::string& line : textLines(text, {.wrap_width = width}))
			lines += line + "|";
		for (const char* word :
			{"เซิร์ฟเวอร์", "ธารบัว", "ไอดี", "ไอเทม", "ตาเดิน", "35,000ครั้ง", "Facebook", "เร็ว ๆ", "3 ชิ้น"})
			EXPECT_NE(lines.find(word), std::string::npos) << word << " in " << lines;
	}
}

TEST(Text, NoShortWordStandsAloneOnTheLastLine)
{
	using Lines = std::vector<std::string>;
	const auto lines = [](const std::string& text, float width)
	{ return textLines(text, {.size = 16, .wrap_width = width}); };
	const float width = textSize("ช้าๆ แต่ถึงแน่ เรามีคนเก่งมาด้วย", {16}).width + 1;
	EXPECT_EQ(lines("ช้าๆ แต่ถึงแน่ เรามีคนเก่งมาด้วยนี่นา", width), (Lines{"ช้าๆ แต่ถึงแน่", "เรามีคนเก่งมาด้วยนี่นา"}));
	EXPECT_EQ(
		lines("WWWWWWWWWWWW a", textSize("WWWWWWWWWWWW", {16}).width + 1), (Lines{"WWWWWWWWWWWW", "a"}));
	EXPECT_EQ(lines("ด่านที่ 10", textSize("ด่านที่ 1", {16}).width), (Lines{"ด่านที่", "10"}));
}

TEST(Text, GrowsSmallerAndThenEndsInDots)
{
	const std::string words =
		"น้องช้างน้อยผู้กล้าหาญแห่งธารบัวที่เก่งที่สุดในโลกและชอบกินกล้วยน้ำว้าทุกเช้าก่อนออกไปพายเรือเล่นกับเพื่อน";
	for (const TextRoom room : {TextRoom{90, 0, 10}, TextRoom{90, 45, 10}})
	{
		Label label("", {16});
		label.setRoom(room);
		int whole = 0;
		for (const std::string& letter : charactersOf(words))
		{
			label.setText(label.text() + letter);
			EXPECT_LE(label.size.width, 90.1f);
			EXPECT_LE(label.size.height, room.height > 0 ? room.height : 23);
			EXPECT_GE(label.size.height, textSize("ก", {10}).height - 0.1f);
			std::string shown = label.shownText();
			if (shown == label.text())
			{
				++whole;
				continue;
			}
			ASSERT_TRUE(shown.ends_with("…")) << shown;
			EXPECT_GT(textSize(label.text(), {10}).width, 90) << "cut before it was smallest";
			shown.resize(shown.size() - std::string("…").size());
			EXPECT_FALSE(beginsWithMark(words.substr(shown.size()))) << shown;
		}
		EXPECT_GT(whole, room.height > 0 ? 40 : 15);
		EXPECT_NE(label.shownText(), words);
	}

	Label number("1,234,567,890,123", {16}); // a number without its end would be another number
	number.setMaxWidth(30);
	EXPECT_EQ(number.shownText(), number.text());
	EXPECT_NEAR(number.size.width, 30, 0.1f);
}

// In a window worker threads make what is large, and a frame that is full leaves the rest to the next.
TEST(Canvas, ANewScreenIsSoonCompleteAndLooksAsIfDrawnAtOnce)
{
	constexpr int width = 640, height = 960, most_frames = 3000, words = 40;
	const auto draw = [](Canvas& canvas)
	{
		canvas.picture("B11", {-40, -120, 400, 720}, {});
		canvas.panel("Panel_paper_tall", {15, 40, 290, 400}, 36, {});
		canvas.panel("Panel_white", {30, 60, 76, 76}, 14, {});
		for (int i = 0; i < words; ++i)
			canvas.text("เช็กชื่อ " + std::to_string(i), {.size = 14, .outline = 1}, -1,
				{30.0f + 130.0f * static_cast<float>(i % 2), 60.0f + 18.0f * static_cast<float>(i / 2)}, {});
	};
	const auto newFrame = [&draw]
	{
		Pixels frame(width, height);
		MemoryPainter painter(frame);
		PaintedCanvas canvas(painter, {2, 0, 0, -2, 0, height});
		beginPictureFrame(2);
		draw(canvas);
		return frame;
	};
	forgetAllPictures();
	const Pixels at_once = newFrame();
	forgetAllPictures();
	startWorkerThreads();
	int frames = 0;
	const auto isComplete = [&]
	{
		const Pixels frame = newFrame();
		return std::memcmp(frame.at(-1, -1), at_once.at(-1, -1), frame.bytes()) == 0;
	};
	while (!isComplete() && ++frames < most_frames)
		std::this_thread::sleep_for(std::chrono::milliseconds(2));
	EXPECT_GT(frames, 0);
	EXPECT_LT(frames, most_frames);
	stopWorkerThreads();
	forgetAllPictures();
}

// A piece is squashed as it lands, and draws itself in another size each frame.
TEST(Canvas, NoSizeOfAPictureIsMadeTwice)
{
	constexpr float side = 26.2f, pixels_a_point = 2;
	std::set<std::pair<int, int>> made;
	Picture piece({side, side},
		[&made](int width, int height)
		{
			EXPECT_TRUE(made.insert({width, height}).second) << width << " x " << height;
			return std::make_shared<Pixels>(width, height);
		});
	for (float squash = 0.5f; squash < 2; squash += 0.01f)
	{
		beginPictureFrame(pixels_a_point);
		EXPECT_TRUE(piece.fit(side * pixels_a_point * squash, side * pixels_a_point / squash));
	}
}

TEST(PictureFiles, FillTheirBoxAndAreNotBelieved)
{
	const std::filesystem::path folder = ownFolder("picture_files"), file = folder / "7.jpg";
	std::filesystem::create_directories(folder);
	const auto write = [&](bool as_jpg, int width, std::uint32_t middle) // between two blue thirds
	{
		SDL_Surface* made = SDL_CreateRGBSurfaceWithFormat(0, width, 96, 32, SDL_PIXELFORMAT_ARGB8888);
		const SDL_Rect third{width / 3, 0, width / 3, 96};
		SDL_FillRect(made, nullptr, 0xff0000ffu);
		SDL_FillRect(made, &third, middle);
		as_jpg ? IMG_SaveJPG(made, file.c_str(), 95) : IMG_SavePNG(made, file.c_str());
		SDL_FreeSurface(made);
	};
	Sprite face;
	face.size = {10, 10};
	const auto expectAllOver = [&](int shift)
	{
		Paper paper;
		face.draw(paper.canvas);
		EXPECT_EQ(paper.drawn(), (Rect{0, 0, 10, 10}));
		for (const int x : {1, 10, 18})
			EXPECT_GT(*paper.pixels.at(x, 30) >> shift & 255, 240u) << x;
	};
	write(true, 288, 0xffff0000u);
	ASSERT_TRUE(face.setFile(file));
	expectAllOver(16);
	const std::string jpg = *readFile(file);
	write(false, 288, 0xff00ff00u); // a new face under the old name, which says nothing of its kind
	ASSERT_TRUE(face.setFile(file));
	expectAllOver(8);

	const std::string png = *readFile(file);
	std::string many_scans = jpg;
	for (int scan = 0; scan < 100; ++scan)
		many_scans.insert(jpg.size() - 2, jpg.substr(jpg.rfind("\xff\xda"), 20));
	std::string long_png = png; // holds far more than its pixels need
	long_png.insert(png.size() - 12, std::string("\0\x10\0\0IDAT", 8) + std::string(0x100000 + 4, '\0'));
	write(true, 5000, 0);
	const std::string huge_jpg = *readFile(file);
	write(false, 5000, 0);
	for (const std::string& wrong : {*readFile(file), huge_jpg, many_scans, long_png, png.substr(0, 60),
			 jpg.substr(0, 30), std::string(), std::string("<svg width='9' height='9'/>")})
	{
		replaceFile(file, wrong);
		EXPECT_FALSE(face.setFile(file));
	}

	startWorkerThreads(); // as in a window: no frame decodes it or waits for it
	write(true, 288, 0xffff0000u);
	EXPECT_TRUE(face.setFile(file));
	Picture& picture = *artPicture(face.frame());
	EXPECT_FALSE(picture.fit(288, 96));
	EXPECT_TRUE(picture.exact(288, 96));
	stopWorkerThreads();
	write(false, 288, 0xff00ff00u);
	ASSERT_TRUE(face.setFile(file));
	expectAllOver(8);

	std::filesystem::remove_all(folder);
	EXPECT_FALSE(face.setFile(file));
	expectAllOver(8);
}
