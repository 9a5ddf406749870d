#include "engine/text/typefaces.h"

#include "core/log.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstddef>
#include <filesystem>
#include <ranges>
#include <span>
#include <utility>

struct Typeface
{
	const char* name; // of its file, without the ending
	bool looked_for = false;
	TTF_Font* measure = nullptr;
	TTF_Font* draw = nullptr;
};

// Letters that join, or change places, when they stand together.
struct Script
{
	char32_t first, last;
	const char* name; // by ISO 15924
	bool leftwards = false;
};

namespace
{
constexpr std::array font_folders{"truetype/tlwg", "opentype/tlwg", "truetype/noto", "truetype/dejavu",
	"opentype/noto", "truetype/wqy", "truetype/droid", "truetype/nanum", "tlwg", "thai-scalable", "noto",
	"noto-cjk", "/usr/local/share/fonts"};
constexpr std::array font_endings{".ttf", ".otf", ".ttc"}; // systems differ in the kind that they install

struct Family
{
	Typeface bold, thin;
};

// The first face that has a letter shows it. Waree comes first: round, heavy, and whole in itself.
Family families[] = {
	{{"Waree-Bold"}, {"Waree"}},
	{{"Loma-Bold"}, {"Loma"}},
	{{"Garuda-Bold"}, {"Garuda"}},
	{{"NotoSansThai-Bold"}, {"NotoSansThai-Regular"}},
	{{"NotoSans-Bold"}, {"NotoSans-Regular"}},
	{{"NotoSansSymbols2-Regular"}, {"NotoSansSymbols2-Regular"}},
	{{"NotoSansArabic-Bold"}, {"NotoSansArabic-Regular"}},
	{{"NotoSansLao-Bold"}, {"NotoSansLao-Regular"}},
	{{"DejaVuSans-Bold"}, {"DejaVuSans"}},
	{{"NotoSansDevanagari-Bold"}, {"NotoSansDevanagari-Regular"}},
	{{"NotoSansBengali-Bold"}, {"NotoSansBengali-Regular"}},
	{{"NotoSansTamil-Bold"}, {"NotoSansTamil-Regular"}},
	{{"NotoSansMyanmar-Bold"}, {"NotoSansMyanmar-Regular"}},
	{{"NotoSansKhmer-Bold"}, {"NotoSansKhmer-Regular"}},
	// Chinese, Japanese and Korean. These are large: the game installs none, and uses what it finds.
	{{"NotoSansCJK-Bold"}, {"NotoSansCJK-Regular"}},
	{{"wqy-microhei"}, {"wqy-microhei"}},
	{{"wqy-zenhei"}, {"wqy-zenhei"}},
	{{"DroidSansFallbackFull"}, {"DroidSansFallbackFull"}},
	{{"NanumGothicBold"}, {"NanumGothic"}},
};

constexpr Script any_script{0, 0, "Zzzz"};
constexpr Script scripts[] = {{0x0590, 0x05ff, "Hebr", true}, {0x0600, 0x065f, "Arab", true},
	{0x066e, 0x06ef, "Arab", true}, // between and behind them lie its digits, which run to the right
	{0x06fa, 0x06ff, "Arab", true}, {0x0900, 0x097f, "Deva"}, {0x0980, 0x09ff, "Beng"},
	{0x0b80, 0x0bff, "Taml"}, {0x0e80, 0x0eff, "Laoo"}, {0x1000, 0x109f, "Mymr"}, {0x1780, 0x17ff, "Khmr"}};

constexpr char32_t thai_letter = U'ก';

// The whole file in memory, for good: a letter's shape is read from it whenever the letter is drawn.
std::span<const std::byte> mapFile(const std::filesystem::path& path)
{
	const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
	if (file < 0)
		return {};
	struct stat about = {};
	const bool has_content = ::fstat(file, &about) == 0 && about.st_size > 0;
	const auto length = static_cast<std::size_t>(has_content ? about.st_size : 0);
	void* const bytes = has_content ? ::mmap(nullptr, length, PROT_READ, MAP_PRIVATE, file, 0) : MAP_FAILED;
	::close(file);
	if (bytes == MAP_FAILED)
		return {};
	return {static_cast<const std::byte*>(bytes), length};
}

std::span<const std::byte> mapFontFile(const std::string& name)
{
	for (const char* folder : font_folders)
		for (const char* ending : font_endings)
			if (const auto file =
					mapFile(std::filesystem::path("/usr/share/fonts") / folder / (name + ending));
				!file.empty())
				return file;
	return {};
}

TTF_Font* openFont(std::span<const std::byte> file)
{
	constexpr int close_stream = 1;
	if (file.empty())
		return nullptr;
	TTF_Font* font = TTF_OpenFontRW(
		SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), close_stream, measure_size);
	if (font)
		TTF_SetFontHinting(font, TTF_HINTING_NONE); // widths then grow evenly with the size
	return font;
}

// A face is opened when it is first asked for a letter, and stays open for as long as the game runs.
bool has(Typeface& face, char32_t letter)
{
	if (!std::exchange(face.looked_for, true))
	{
		const std::span<const std::byte> file = mapFontFile(face.name);
		face.measure = openFont(file);
		face.draw = openFont(file);
	}
	return face.measure && face.draw && TTF_GlyphIsProvided32(face.measure, letter);
}

Typeface* firstFaceWith(char32_t letter, bool bold)
{
	for (Family& family : families)
		if (Typeface& face = bold ? family.bold : family.thin; has(face, letter))
			return &face;
	return nullptr;
}

bool fontsWork()
{
	static const bool work = []
	{
		if (TTF_Init() != 0)
		{
			force_print("Texts cannot be shown:", TTF_GetError());
			return false;
		}
		if (!firstFaceWith(thai_letter, true))
			force_print("No Thai font was found. Please install the package fonts-thai-tlwg.");
		return true;
	}();
	return work;
}

const Script* scriptOf(char32_t letter)
{
	for (const Script& script : scripts)
		if (letter >= script.first && letter <= script.last)
			return &script;
	return &any_script;
}

// Blanks of no width, and signs that ask for a direction: in a name they could turn the sentence around it.
bool isUnseen(char32_t letter)
{
	return letter == 0x200b || letter == 0x200e || letter == 0x200f || letter == 0x061c || letter == 0xfeff ||
		(letter >= 0x202a && letter <= 0x202e) || (letter >= 0x2066 && letter <= 0x2069);
}

bool belongsToLetterBefore(char32_t letter)
{
	return isMark(letter) || letter == 0x200c || letter == 0x200d; // these part and join
}

bool isDigitOrSign(char32_t letter)
{
	const bool is_arabic_digit =
		(letter >= 0x0660 && letter <= 0x066d) || (letter >= 0x06f0 && letter <= 0x06f9);
	return letter < U'A' || letter == U'…' || is_arabic_digit;
}

// Blanks, digits and signs go the way of the words on both sides of them.
bool hasDirection(const Run& run)
{
	return !std::ranges::all_of(run.letters, isDigitOrSign);
}

// A number is read to the right wherever it stands: only the blanks around it change sides.
void swapOuterBlanks(std::u32string& letters)
{
	const std::size_t first = letters.find_first_not_of(U' '), end = letters.find_last_not_of(U' ') + 1;
	if (first != std::u32string::npos)
		letters = letters.substr(end) + letters.substr(first, end - first) + letters.substr(0, first);
}

void turnLeftwardWords(std::vector<Run>& runs)
{
	for (auto first = runs.begin(); first != runs.end(); ++first)
	{
		if (!first->script->leftwards)
			continue;
		auto last = first, next = first;
		for (; next != runs.end() && (next->script->leftwards || !hasDirection(*next)); ++next)
			if (next->script->leftwards)
				last = next;
		if (first == runs.begin() && next == runs.end()) // a line of nothing else also ends on the left
			last = next - 1;
		for (auto run = first; run <= last; ++run)
			if (!run->script->leftwards)
				swapOuterBlanks(run->letters);
		std::reverse(first, last + 1);
		first = last;
	}
}

TTF_Font* readyFor(TTF_Font* font, const Script& script)
{
	TTF_SetFontScriptName(font, script.name);
	TTF_SetFontDirection(font, script.leftwards ? TTF_DIRECTION_RTL : TTF_DIRECTION_LTR);
	return font;
}
}

TTF_Font* Run::fontToMeasure() const
{
	return readyFor(face->measure, *script);
}

TTF_Font* Run::fontToDraw() const
{
	return readyFor(face->draw, *script);
}

std::vector<Run> runsOf(std::u32string_view line, bool bold)
{
	Typeface* const usual = fontsWork() ? firstFaceWith(U' ', bold) : nullptr;
	if (!usual)
		return {};
	std::vector<Run> runs;
	for (const char32_t letter : line)
	{
		if (isUnseen(letter))
			continue;
		if (runs.empty() || !belongsToLetterBefore(letter))
		{
			Typeface* const found = firstFaceWith(letter, bold);
			const Run next{found ? found : usual, scriptOf(letter), {}};
			if (runs.empty() || runs.back().face != next.face || runs.back().script != next.script)
				runs.push_back(next);
		}
		runs.back().letters += letter;
	}
	turnLeftwardWords(runs);
	return runs;
}

bool hasFaceFor(char32_t letter)
{
	return fontsWork() && !isUnseen(letter) && firstFaceWith(letter, true);
}

bool isMark(char32_t letter)
{
	return letter == 0x0e31 || (letter >= 0x0e34 && letter <= 0x0e3a) ||
		(letter >= 0x0e47 && letter <= 0x0e4e) || (letter >= 0x0300 && letter <= 0x036f);
}
