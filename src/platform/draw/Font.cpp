#include "platform/draw/Font.h"

#include <SDL_ttf.h>
#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

#include <map>
#include <span>

#include "platform/core/Log.h"
#include "platform/core/Utf8.h"
#include "platform/data/Files.h"
#include "platform/draw/GlyphPages.h"

namespace Platform {

// An open font file. Glyphs are measured at a large size, so that lines break the same way on every screen. They are
// rendered oversized and downsampled, which allows fractional sizes and outlines.
struct FontFile {
    TTF_Font* measuring = nullptr;
    TTF_Font* drawing = nullptr;
    bool hasColors = false;
    int drawingSize = 0, drawingOutline = 0, ascent = 0, height = 0;
    std::unordered_map<std::string, std::unique_ptr<Glyph>> glyphs;
    std::unordered_map<uint64_t, float> kerning;

    const Glyph& Find(std::string_view sign);
    Glyph::Picture Draw(const Glyph& glyph, int quarters, int outline);
    int Width(std::string_view text) const;
    void UseSize(int size, int outline);
};

namespace {

constexpr int MeasuringSize = 1024;
constexpr int EmojiSize = 109;                    // the one size that the emoji font comes in
constexpr int Quarters = 4, LargeQuarters = 160;  // sizes are counted in quarters of a pixel, large ones in halves
constexpr int MostPages = 8;

// Outlines fill the narrow blanks of many fonts, and kerning brings the words still closer.
constexpr float WordGap = 0.28f;  // the least, as a fraction of the size
bool IsWordGap(char32_t code) {
    return code == ' ' || code == 0xA0;
}

struct Alias {
    const char* name;
    const char* file;
};
constexpr Alias Aliases[] = {{"black", "Lato-Black.ttf"}, {"extrabold", "Lato-Heavy.ttf"}};

constexpr const char* StandIn = "NotoSans-Bold.ttf";
constexpr const char* Emoji = "NotoColorEmoji.ttf";
constexpr const char* EastAsian = "NotoSansCJK-Bold.ttc";

// The fallback fonts, in order.
struct Fallback {
    char32_t first, last;
    const char* file;
};
constexpr Fallback Fallbacks[] = {
    {0x0E00, 0x0E7F, "NotoSansThai-Bold.ttf"},
    {0x0590, 0x05FF, "NotoSansHebrew-Bold.ttf"},
    {0x0600, 0x08FF, "NotoSansArabic-Bold.ttf"},
    {0xFB50, 0xFEFF, "NotoSansArabic-Bold.ttf"},
    {0x0900, 0x097F, "NotoSansDevanagari-Bold.ttf"},
    {0x1100, 0x11FF, EastAsian},
    {0x2E80, 0xFFFF, EastAsian},
    {0, 0x10FFFF, StandIn},
    {0x2000, 0x10FFFF, Emoji},
    {0x2000, 0x10FFFF, "NotoSansSymbols-Bold.ttf"},
    {0x2000, 0x10FFFF, "NotoSansSymbols2-Regular.ttf"},
    {0x2000, 0x10FFFF, EastAsian},
};

struct Shared {
    std::map<std::string, std::unique_ptr<FontFile>, std::less<>> files;  // null for fonts that failed to load
    std::map<std::string, Font, std::less<>> fonts;
    GlyphPages pages;
    int eastAsianFace = 2;
};

Shared& All() {
    static Shared& shared = *new Shared;  // textures and fonts go with the process, not before the last text
    return shared;
}

// Font files are memory-mapped until the program ends, because glyph lookups read a few scattered bytes at a time.
std::span<const char> Map(const std::string& path) {
    int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return {};
    off_t size = lseek(file, 0, SEEK_END);
    void* bytes = size > 0 ? mmap(nullptr, static_cast<size_t>(size), PROT_READ, MAP_PRIVATE, file, 0) : MAP_FAILED;
    close(file);
    if (bytes == MAP_FAILED) return {};
    return {static_cast<const char*>(bytes), static_cast<size_t>(size)};
}

// Verifies the table checksums, because a damaged file may just render blank glyphs. "head" is skipped since it holds
// the checksum of the whole file. Large fonts are not checked.
bool IsWhole(std::span<const char> font) {
    if (font.size() > 2'000'000) return true;
    auto word = [&](size_t at) {
        uint32_t value = 0;
        for (size_t i = at; i < at + 4; ++i) value = value << 8 | (i < font.size() ? static_cast<uint8_t>(font[i]) : 0);
        return value;
    };
    for (size_t table = 12, end = table + (word(4) >> 16) * 16; table < end; table += 16) {
        uint32_t name = word(table), sum = word(table + 4), at = word(table + 8), size = word(table + 12);
        if (at > font.size() || size > font.size() - at) return false;
        for (size_t i = 0; i < size; i += 4) sum -= word(at + i);
        if (sum != 0 && name != 0x68656164) return false;
    }
    return true;
}

FontFile* Open(const std::string& name) {
    int face = name == EastAsian ? All().eastAsianFace : 0;
    auto [entry, isNew] = All().files.try_emplace(face ? name + std::to_string(face) : name);
    if (!isNew) return entry->second.get();

    if (!TTF_WasInit()) TTF_Init();
    auto file = std::make_unique<FontFile>();
    file->hasColors = name == Emoji;
    int size = file->hasColors ? EmojiSize : MeasuringSize;
    const std::string path = Files::Join(Files::Join(Files::ProgramFolder(), "fonts"), name);
    if (std::span<const char> bytes = Map(path); !bytes.empty() && IsWhole(bytes))
        for (TTF_Font** font : {&file->measuring, &file->drawing})
            *font =
                TTF_OpenFontIndexRW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1, size, face);
    if (!file->measuring || !file->drawing) {
        Log::Warning("The font {0} can't be read; another one takes its place.", name);
        return nullptr;
    }
    for (TTF_Font* font : {file->measuring, file->drawing}) {
        TTF_SetFontHinting(font, TTF_HINTING_NONE);
        if (name.starts_with("NotoSansArabic") || name.starts_with("NotoSansHebrew")) {
            TTF_SetFontDirection(font, TTF_DIRECTION_RTL);
            TTF_SetFontScriptName(font, name.starts_with("NotoSansArabic") ? "Arab" : "Hebr");
        }
    }
    file->ascent = TTF_FontAscent(file->drawing);
    file->height = TTF_FontHeight(file->drawing);
    return (entry->second = std::move(file)).get();
}

// Each source pixel falls into one target pixel, or partly into the next one too.
struct Share {
    int at;
    float first, second;
};
std::vector<Share> Shares(int from, int to, int origin, float ratio, int start) {
    std::vector<Share> shares;
    for (int i = from; i < to; ++i) {
        float low = (i - origin) / ratio - start, high = low + 1 / ratio;
        int at = static_cast<int>(low + 1e-4f);
        float second = std::max(high - at - 1, 0.f);
        if (second < 1e-4f) second = 0;
        shares.push_back({at, 1 / ratio - second, second});
    }
    return shares;
}

struct Ink {
    int left, top, right = 0, bottom = 0;
};
Ink FindInk(const SDL_Surface& surface) {
    Ink ink{surface.w, surface.h};
    for (int y = 0; y < surface.h; ++y) {
        auto* row =
            reinterpret_cast<const uint32_t*>(static_cast<const char*>(surface.pixels) + size_t(y) * surface.pitch);
        for (int x = 0; x < surface.w; ++x) {
            if (row[x] >> 24 == 0) continue;
            ink = {std::min(ink.left, x), std::min(ink.top, y), std::max(ink.right, x + 1), y + 1};
        }
    }
    return ink;
}

// A rasterised glyph. Its corner is relative to the pen, y down.
struct Shrunk {
    int left = 0, top = 0, width = 0, height = 0;
    std::vector<uint8_t> pixels;  // empty for a blank
};
Shrunk Shrink(const SDL_Surface& surface, int penX, int penY, float ratio, bool hasColors) {
    Ink ink = FindInk(surface);
    if (ink.right <= ink.left) return {};
    auto low = [&](int at, int pen) { return static_cast<int>(std::floor((at - pen) / ratio)); };
    auto high = [&](int at, int pen) { return static_cast<int>(std::ceil((at - pen) / ratio)); };
    Shrunk small{low(ink.left, penX), low(ink.top, penY)};
    small.width = high(ink.right, penX) - small.left, small.height = high(ink.bottom, penY) - small.top;
    std::vector<Share> across = Shares(ink.left, ink.right, penX, ratio, small.left);
    std::vector<Share> down = Shares(ink.top, ink.bottom, penY, ratio, small.top);

    // Accumulates premultiplied channels, with a spare column and row for contributions of zero weight.
    int parts = hasColors ? 4 : 1, pitch = (small.width + 1) * parts;
    std::vector<float> sums(size_t(pitch) * (small.height + 1));
    for (int y = ink.top; y < ink.bottom; ++y) {
        auto* from =
            reinterpret_cast<const uint32_t*>(static_cast<const char*>(surface.pixels) + size_t(y) * surface.pitch);
        const Share& v = down[y - ink.top];
        for (int x = ink.left; x < ink.right; ++x) {
            uint32_t pixel = from[x];
            if (pixel >> 24 == 0) continue;
            const Share& u = across[x - ink.left];
            float* to = &sums[size_t(v.at) * pitch + size_t(u.at) * parts];
            for (int part = 0; part < parts; ++part, ++to) {
                float value = static_cast<float>(pixel >> (24 - 8 * part) & 255);  // alpha, red, green, blue
                to[0] += value * u.first * v.first;
                if (u.second > 0) to[parts] += value * u.second * v.first;
                if (v.second > 0) to[pitch] += value * u.first * v.second;
                if (u.second > 0 && v.second > 0) to[pitch + parts] += value * u.second * v.second;
            }
        }
    }
    small.pixels.reserve(size_t(4) * small.width * small.height);
    for (int y = 0; y < small.height; ++y)
        for (int x = 0; x < small.width; ++x) {
            const float* sum = &sums[size_t(y) * pitch + size_t(x) * parts];
            for (int part : {1, 2, 3, 0})
                small.pixels.push_back(static_cast<uint8_t>(std::min(sum[hasColors ? part : 0] + 0.5f, 255.f)));
        }
    return small;
}

}

// Files.

// Measures a text's advance between two letters that have no kerning.
int FontFile::Width(std::string_view text) const {
    int width = 0;
    TTF_SizeUTF8(measuring, ("H" + std::string(text) + "H").c_str(), &width, nullptr);
    return width;
}

const Glyph& FontFile::Find(std::string_view sign) {
    auto [entry, isNew] = glyphs.try_emplace(std::string(sign));
    if (!isNew) return *entry->second;
    entry->second = std::make_unique<Glyph>();
    Glyph& glyph = *entry->second;
    glyph.file = this;
    glyph.text = entry->first;
    glyph.hasColors = hasColors;
    size_t at = 0;
    char32_t first = NextCodePoint(sign, at);
    int width = 0;
    if (at == sign.size()) {
        glyph.single = first;
        TTF_GlyphMetrics32(measuring, first, nullptr, nullptr, nullptr, nullptr, &width);
    } else {
        TTF_SizeUTF8(measuring, glyph.text.c_str(), &width, nullptr);
    }
    glyph.advance = static_cast<float>(width) / (hasColors ? EmojiSize : MeasuringSize);
    if (IsWordGap(glyph.single)) glyph.advance = std::max(glyph.advance, WordGap);
    return glyph;
}

void FontFile::UseSize(int size, int outline) {
    if (hasColors || (size == drawingSize && outline == drawingOutline)) return;
    drawingSize = size;
    drawingOutline = outline;
    TTF_SetFontSize(drawing, size);
    TTF_SetFontOutline(drawing, 0);
    ascent = TTF_FontAscent(drawing);
    height = TTF_FontHeight(drawing);
    TTF_SetFontOutline(drawing, outline);
}

Glyph::Picture FontFile::Draw(const Glyph& glyph, int quarters, int outline) {
    Glyph::Picture picture;
    int step = quarters < LargeQuarters ? 1 : 2;
    outline /= step;
    UseSize(quarters / step, outline);
    float ratio = hasColors ? std::max(1.f, EmojiSize * float(Quarters) / quarters) : Quarters / step;
    picture.size = (hasColors ? EmojiSize : quarters / step) / ratio;

    std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
        TTF_RenderUTF8_Blended(drawing, glyph.text.c_str(), {255, 255, 255, 255}), SDL_FreeSurface);
    if (!surface) return picture;
    // The pen's position in the surface moves right for glyphs with a negative bearing and down for tall ones.
    int penX = outline, penY = ascent + outline + surface->h - height - 2 * outline, begin = 0;
    if (glyph.single && TTF_GlyphMetrics32(drawing, glyph.single, &begin, nullptr, nullptr, nullptr, nullptr) == 0)
        penX += std::max(0, -begin);
    Shrunk small = Shrink(*surface, penX, penY, ratio, hasColors);
    if (small.pixels.empty()) return picture;
    GlyphPages::Place place = All().pages.Add(small.width, small.height, small.pixels.data());
    float w = static_cast<float>(place.page->Width()), h = static_cast<float>(place.page->Height());
    picture.texels = {place.x / w, place.y / h, small.width / w, small.height / h};
    picture.box = {float(small.left), float(-small.top - small.height), float(small.width), float(small.height)};
    picture.texture = std::move(place.page);
    return picture;
}

// Glyphs.

const Glyph::Picture& Glyph::At(float size, float outline) const {
    static const Picture nothing;
    if (!file) return nothing;
    auto count = [&](float pixels, int least) {
        int step = size * Quarters < LargeQuarters ? 1 : 2;
        return std::clamp(static_cast<int>(std::lround(pixels * Quarters / step)) * step, least, 4000);
    };
    int quarters = count(size, 4), line = hasColors ? 0 : count(outline, 0);
    uint32_t key = uint32_t(quarters) << 16 | uint32_t(line);
    for (const Made& entry : made)
        if (entry.key == key) return entry.picture;

    Shared& all = All();
    if (all.pages.Count() > MostPages) {
        // The cache is full: drop it, and glyphs still in use are rendered again.
        for (auto& [name, other] : all.files)
            if (other)
                for (auto& [text, glyph] : other->glyphs) glyph->made.clear();
        all.pages.Clear();
    }
    Picture picture = file->Draw(*this, quarters, line);
    return made.emplace_back(Made{key, std::move(picture)}).picture;
}

// Fonts.

void Font::SetLanguage(std::string_view locale) {
    int face = locale == "jp" ? 0 : locale == "kr" ? 1 : locale == "zht" ? 3 : 2;
    if (face == All().eastAsianFace) return;
    All().eastAsianFace = face;
    for (auto& [name, font] : All().fonts) font.found.clear();
}

Font& Font::Get(std::string_view name) {
    auto& fonts = All().fonts;
    if (auto known = fonts.find(name); known != fonts.end()) return known->second;
    std::string fileName = std::string(name) + ".ttf";
    for (const Alias& alias : Aliases)
        if (name == alias.name) fileName = alias.file;
    Font& font = fonts[std::string(name)];
    for (const std::string& candidate : {fileName, std::string(Aliases[0].file), std::string(StandIn)})
        if ((font.file = Open(candidate))) break;
    return font;
}

FontFile* Font::FileFor(std::string_view sign) const {
    size_t at = 0;
    char32_t code = NextCodePoint(sign, at);
    // Many characters have a text and an emoji form; a variation selector asks for the emoji.
    bool wantsPicture = code >= 0x1F000 || sign.find("\xEF\xB8\x8F") != sign.npos;
    if (wantsPicture)
        if (FontFile* emoji = Open(Emoji); emoji && TTF_GlyphIsProvided32(emoji->measuring, code)) return emoji;
    if (!file || TTF_GlyphIsProvided32(file->measuring, code)) return file;
    for (const Fallback& other : Fallbacks) {
        if (code < other.first || code > other.last) continue;
        if (FontFile* candidate = Open(other.file); candidate && TTF_GlyphIsProvided32(candidate->measuring, code))
            return candidate;
    }
    return file;
}

const Glyph& Font::Find(std::string_view sign) {
    auto [entry, isNew] = found.try_emplace(std::string(sign));
    if (isNew) {
        static const Glyph none;
        FontFile* from = FileFor(sign);
        entry->second = from ? &from->Find(sign) : &none;
    }
    return *entry->second;
}

float Font::Kerning(const Glyph& left, const Glyph& right) {
    if (left.file != right.file || !left.file || left.hasColors || !left.single || !right.single ||
        right.single >= 0x2E80 || IsWordGap(left.single) || IsWordGap(right.single))
        return 0;
    auto [entry, isNew] = left.file->kerning.try_emplace(uint64_t(left.single) << 32 | right.single);
    if (isNew) {
        FontFile& file = *left.file;
        entry->second = float(file.Width(left.text + right.text) - file.Width(left.text) - file.Width(right.text) +
                              file.Width("")) /
                        MeasuringSize;
    }
    return entry->second;
}

}
