#include "engine/text/letters.h"

#include "core/assets.h"
#include "core/files.h"
#include "core/json.h"
#include "core/log.h"
#include "engine/draw/surfaces.h"
#include "engine/text/typefaces.h"

#include <thai/thwbrk.h>

#include <algorithm>
#include <cmath>

namespace
{
// All lengths in heights of the letters.
constexpr float line_height = 1.4f;
constexpr float body_middle = 0.32f; // of a consonant or a digit, above the line on which letters stand
constexpr float mark_room = 0.5f;    // marks may stand out of the box above and below
constexpr float side_room = 0.15f;

constexpr float rounding = 0.01f; // design points by which a text that was made to fit may be too large

// --- letters ---

// Broken bytes read as letters of their own, so that nothing is read past the end.
std::u32string lettersOf(const std::string& text)
{
	std::u32string letters;
	for (std::size_t i = 0; i < text.size();)
	{
		const auto first = static_cast<unsigned char>(text[i]);
		std::size_t length = first < 0x80 ? 1 : first >= 0xf0 ? 4 : first >= 0xe0 ? 3 : first >= 0xc0 ? 2 : 1;
		char32_t letter = length == 1 ? first : first & (0x7fu >> length);
		for (std::size_t k = 1; k < length; ++k)
		{
			if (i + k >= text.size() || (static_cast<unsigned char>(text[i + k]) & 0xc0) != 0x80)
			{
				letter = U'?';
				length = k;
				break;
			}
			letter = letter << 6 | (static_cast<unsigned char>(text[i + k]) & 0x3fu);
		}
		letters += letter;
		i += length;
	}
	return letters;
}

std::string bytesOf(std::u32string_view letters)
{
	std::string text;
	for (const char32_t letter : letters)
	{
		const auto add = [&](char32_t byte) { text += static_cast<char>(byte); };
		if (letter < 0x80)
			add(letter);
		else if (letter < 0x800)
			add(0xc0 | letter >> 6), add(0x80 | (letter & 0x3f));
		else if (letter < 0x10000)
			add(0xe0 | letter >> 12), add(0x80 | (letter >> 6 & 0x3f)), add(0x80 | (letter & 0x3f));
		else
			add(0xf0 | (letter >> 18 & 7)), add(0x80 | (letter >> 12 & 0x3f)),
				add(0x80 | (letter >> 6 & 0x3f)), add(0x80 | (letter & 0x3f));
	}
	return text;
}

bool isOneOf(char32_t letter, std::u32string_view set)
{
	return set.find(letter) != std::u32string_view::npos;
}

bool isThai(char32_t letter)
{
	return letter >= 0x0e01 && letter <= 0x0e5b;
}

constexpr char32_t hidden_blank = 0x200b;

bool isBlank(char32_t letter)
{
	return letter == U' ' || letter == hidden_blank;
}

std::u32string_view withoutLastBlanks(std::u32string_view text)
{
	while (!text.empty() && isBlank(text.back()))
		text.remove_suffix(1);
	return text;
}

// --- where a line may end ---

enum Break
{
	never,
	in_word, // for a word that is wider than the line
	word_end,
	blank
};

std::vector<std::u32string> wordsIn(const char* file)
{
	const Value list = parseJson(readFile(assetFile(file)).value_or("")).value_or(Value());
	std::vector<std::u32string> words;
	for (const Value& word : list.list())
		words.push_back(lettersOf(word.text()));
	return words;
}

// What the dictionary would take for several words, or does not know.
const std::vector<std::u32string>& wholeWords()
{
	static const std::vector<std::u32string> words = wordsIn("texts/whole_words.json");
	return words;
}

// A number stays with the word that it counts: "3 ครั้ง", three times.
bool isCounted(std::u32string_view text, std::size_t at)
{
	static const std::vector<std::u32string> words = wordsIn("texts/counting_words.json");
	const std::u32string_view before = withoutLastBlanks(text.substr(0, at)), next = text.substr(at);
	return !before.empty() && before.back() >= U'0' && before.back() <= U'9' &&
		std::ranges::any_of(words, [next](const auto& word) { return next.starts_with(word); });
}

// For each letter: does a word begin with it?
std::vector<bool> wordStarts(std::u32string_view text)
{
	static ThBrk* const dictionary = th_brk_new(nullptr);
	const std::wstring wide(text.begin(), text.end());
	std::vector<int> places(text.size() + 1);
	places.resize(th_brk_wc_find_breaks(dictionary, wide.c_str(), places.data(), places.size()));
	std::vector<bool> starts(text.size() + 1);
	for (const int place : places)
		starts[place] = true;
	for (const std::u32string& word : wholeWords())
		for (std::size_t at = text.find(word); at != text.npos; at = text.find(word, at + 1))
			for (std::size_t inside = 1; inside < word.size(); ++inside)
				starts[at + inside] = false;
	return starts;
}

// A vowel, a mark or a sign that cannot stand without its neighbour.
bool clingTogether(char32_t last, char32_t next)
{
	return isMark(next) || isOneOf(next, U"ะาำๅๆฯ.,:;!?)]%”’…") || isOneOf(last, U"เแโใไ([“‘");
}

bool belongTogetherInThai(char32_t last, char32_t next)
{
	return isThai(next) && clingTogether(last, next);
}

Break breakBefore(std::u32string_view text, std::size_t at, bool word_starts)
{
	const char32_t last = text[at - 1], next = text[at];
	if (isThai(next) && isCounted(text, at))
		return never;
	if (isBlank(last))
		return isBlank(next) || next == U'ๆ' ? never : blank;
	if (isBlank(next) || clingTogether(last, next))
		return never;
	if (!isThai(last) && !isThai(next))
		return last == U'-' || last == U'/' ? word_end : in_word;
	return word_starts || isThai(last) != isThai(next) ? word_end : in_word;
}

// --- widths ---

// In heights of the letters.
float widthOf(const std::string& line, bool bold)
{
	float width = 0;
	for (const Run& run : runsOf(lettersOf(line), bold))
	{
		int pixels = 0;
		TTF_SizeUTF8(run.fontToMeasure(), bytesOf(run.letters).c_str(), &pixels, nullptr);
		width += static_cast<float>(pixels);
	}
	return width / measure_size;
}

// The largest count, up to `most`, for which `holds` is true, as it must be for all smaller ones.
template <class Holds>
std::size_t mostThat(std::size_t most, Holds holds)
{
	std::size_t found = 0, beyond = most + 1;
	while (beyond - found > 1)
	{
		const std::size_t middle = (found + beyond) / 2;
		(holds(middle) ? found : beyond) = middle;
	}
	return found;
}

// Where a line ends that has room up to `fits`: at a blank in its second half, else behind its last word.
std::size_t lineEnd(
	std::u32string_view text, const std::vector<bool>& starts, std::size_t begin, std::size_t fits)
{
	std::size_t end = 0;
	Break best = never;
	for (std::size_t at = fits; at > begin && (at > (begin + fits) / 2 || best < word_end); --at)
		if (const Break found = breakBefore(text, at, starts[at]); found > best)
		{
			best = found;
			end = at;
		}
	if (best != never)
		return end;
	// Hardly a letter has room: even so, Thai vowels and marks stay with theirs.
	end = std::max(fits, begin + 1);
	while (end < text.size() && belongTogetherInThai(text[end - 1], text[end]))
		++end;
	return end;
}

struct Paragraph
{
	std::vector<std::string> lines;
	Break worst = blank; // of the places where its lines end
};

Paragraph wrap(std::u32string_view text, float width, bool bold)
{
	// More never fit into a line. To measure all that is left of a long notice, line by line, takes seconds.
	constexpr std::size_t most_letters = 400;
	Paragraph paragraph;
	std::vector<bool> starts;
	std::size_t begin = 0;
	do
	{
		const auto line = [&](std::size_t count)
		{ return bytesOf(withoutLastBlanks(text.substr(begin, count))); };
		std::size_t end = begin +
			mostThat(std::min(text.size() - begin, most_letters),
				[&](std::size_t count) { return widthOf(line(count), bold) <= width; });
		if (end < text.size())
		{
			if (starts.empty())
				starts = wordStarts(text);
			end = lineEnd(text, starts, begin, end);
			if (end < text.size())
				paragraph.worst = std::min(paragraph.worst, breakBefore(text, end, starts[end]));
		}
		paragraph.lines.push_back(line(end - begin));
		for (begin = end; begin < text.size() && isBlank(text[begin]);)
			++begin;
	} while (begin < text.size());
	return paragraph;
}

// A word alone on the last line looks lost: the lines above share theirs with it.
Paragraph wrapEvenly(std::u32string_view text, float width, bool bold)
{
	constexpr float short_line = 0.4f, narrower = 0.92f; // of the width
	Paragraph paragraph = wrap(text, width, bold);
	if (paragraph.lines.size() < 2 || widthOf(paragraph.lines.back(), bold) > short_line * width)
		return paragraph;
	for (float tried_width = narrower * width; tried_width > width / 2; tried_width *= narrower)
	{
		Paragraph tried = wrap(text, tried_width, bold);
		if (tried.lines.size() > paragraph.lines.size())
			break;
		if (tried.worst >= paragraph.worst)
			paragraph = std::move(tried);
	}
	return paragraph;
}

// --- drawing ---

struct Line
{
	std::string text;
	float left, base; // design points within the picture, y downwards
};

void useSize(TTF_Font* font, float pixels, int outline)
{
	constexpr int points = 8; // a size in fractions of a pixel is only to be had by way of the density
	const auto density = static_cast<unsigned>(std::max(std::lround(pixels * 72 / points), 1L));
	TTF_SetFontSizeDPI(font, points, density, density);
	TTF_SetFontOutline(font, outline);
}

// The letters' shapes, laid on in one colour.
int layRun(Pixels& onto, const Run& run, float size, int outline, float left, float base, Color color)
{
	TTF_Font* font = run.fontToDraw();
	useSize(font, size, outline);
	SDL_Surface* drawn =
		TTF_RenderUTF8_Blended(font, bytesOf(run.letters).c_str(), {color.red, color.green, color.blue, 255});
	if (!drawn)
		return 0;
	const std::shared_ptr<Pixels> letters = pixelsFrom(drawn);
	const int width = drawn->w - 2 * outline;
	SDL_FreeSurface(drawn);
	copyPixels(onto, onto.box(), *letters, letters->box(), static_cast<int>(std::lround(left)) - outline,
		static_cast<int>(std::lround(base)) - TTF_FontAscent(font) + outline, {});
	return width;
}

std::shared_ptr<Pixels> drawLines(
	const std::vector<Line>& lines, const TextStyle& style, Color color, float density, int width, int height)
{
	auto picture = std::make_shared<Pixels>(width, height);
	const float size = style.size * density;
	const int outline =
		style.outline > 0 ? std::max(static_cast<int>(std::lround(style.outline * density)), 1) : 0;
	// All outlines first: none may lie on a letter next to it.
	for (const bool edge : {true, false})
	{
		if (edge && outline == 0)
			continue;
		for (const Line& line : lines)
		{
			float left = line.left * density;
			for (const Run& run : runsOf(lettersOf(line.text), style.bold))
				left += static_cast<float>(layRun(*picture, run, size, edge ? outline : 0, left,
					line.base * density, edge ? style.outline_color : color));
		}
	}
	return picture;
}

std::vector<std::string> linesOf(
	const std::string& text, const TextStyle& style, Paragraph (*set)(std::u32string_view, float, bool))
{
	std::vector<std::string> lines;
	for (std::size_t begin = 0; begin <= text.size();)
	{
		const std::size_t end = std::min(text.find('\n', begin), text.size());
		const std::string paragraph = text.substr(begin, end - begin);
		if (style.wrap_width > 0)
			for (std::string& line :
				set(lettersOf(paragraph), style.wrap_width / style.size, style.bold).lines)
				lines.push_back(std::move(line));
		else
			lines.push_back(paragraph);
		begin = end + 1;
	}
	return lines;
}

Size sizeOf(const std::vector<std::string>& lines, const TextStyle& style)
{
	float width = 0;
	for (const std::string& line : lines)
		width = std::max(width, widthOf(line, style.bold));
	const auto count = static_cast<float>(lines.size());
	return {width * style.size, count * line_height * style.size + (count - 1) * style.line_gap};
}
}

std::vector<std::string> textLines(const std::string& text, const TextStyle& style)
{
	return linesOf(text, style, wrapEvenly);
}

Size textSize(const std::string& text, const TextStyle& style)
{
	return text.empty() || style.size <= 0 ? Size{} : sizeOf(textLines(text, style), style);
}

Size roomForText(const std::string& text, const TextStyle& style)
{
	return text.empty() || style.size <= 0 ? Size{} : sizeOf(linesOf(text, style, wrap), style);
}

std::string textCutTo(const std::string& text, const TextStyle& style, Size room)
{
	const auto fits = [&](const std::string& tried)
	{
		const Size size = roomForText(tried, style);
		return size.width <= room.width + rounding &&
			(room.height <= 0 || size.height <= room.height + rounding);
	};
	if (fits(text))
		return text;
	const std::u32string letters = lettersOf(text);
	const auto cutAt = [&](std::size_t end)
	{
		while (end > 0 && end < letters.size() && isThai(letters[end]) &&
			clingTogether(letters[end - 1], letters[end]))
			--end;
		return bytesOf(withoutLastBlanks({letters.data(), end})) + "…";
	};
	return cutAt(mostThat(letters.size(), [&](std::size_t end) { return fits(cutAt(end)); }));
}

std::string drawablePart(const std::string& text)
{
	std::u32string letters = lettersOf(text);
	std::erase_if(letters, [](char32_t letter) { return !hasFaceFor(letter); });
	return bytesOf(letters);
}

bool beginsWithMark(std::string_view text)
{
	constexpr std::size_t longest_letter = 4; // bytes
	return !text.empty() && isMark(lettersOf(std::string(text.substr(0, longest_letter))).front());
}

bool belongTogether(const std::string& letter, const std::string& next)
{
	const std::u32string both = lettersOf(letter + next);
	return belongTogetherInThai(both.front(), both.back());
}

TextPicture textPicture(const std::string& text, const TextStyle& style, int align, Color color)
{
	if (text.empty() || style.size <= 0)
		return {};
	const std::string name = joinedText("text", style.size, style.bold, style.outline,
		int{style.outline_color.red}, int{style.outline_color.green}, int{style.outline_color.blue},
		style.wrap_width, style.line_gap, align, int{color.red}, int{color.green}, int{color.blue}, text);
	const float side = side_room * style.size + style.outline, above = mark_room * style.size + style.outline;
	Picture& picture = keptPicture(name,
		[&]
		{
			const Size box = textSize(text, style);
			std::vector<Line> lines;
			float top = above;
			for (std::string& line : textLines(text, style))
			{
				const float spare = box.width - widthOf(line, style.bold) * style.size;
				lines.push_back({std::move(line), side + spare * static_cast<float>(align + 1) / 2,
					top + (line_height / 2 + body_middle) * style.size});
				top += line_height * style.size + style.line_gap;
			}
			const Size whole{box.width + 2 * side, box.height + 2 * above};
			return Picture(whole,
				[lines, style, color, whole](int width, int height)
				{
					return drawLines(
						lines, style, color, static_cast<float>(width) / whole.width, width, height);
				});
		});
	return {&picture, {-side, -above, picture.size().width, picture.size().height}};
}
