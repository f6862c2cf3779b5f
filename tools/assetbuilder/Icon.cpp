#include "assetbuilder/Icon.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <numbers>
#include <sstream>

namespace {

struct Place {
    double x, y, size;
};  // upper left corner and size, as shares of the square

// Back to front. Copies overlap as a small heap, so that x2 and x3 stay readable at 30 pixels.
const std::vector<Place>& PlacesOf(int copies) {
    static const std::vector<Place> one{{0, 0, 1}}, two{{0, 0, .68}, {.32, .3, .68}},
        three{{0, .38, .54}, {.46, .38, .54}, {.2, .08, .6}},
        five{{.12, .02, .46}, {.42, .02, .46}, {0, .34, .5}, {.5, .34, .5}, {.21, .26, .58}};
    return copies == 2 ? two : copies == 3 ? three : copies == 5 ? five : one;
}

constexpr Place BadgePlace{0, 0, .46};
constexpr double ShadowDrop = .045, ShadowStrength = .28;
constexpr unsigned ShadowColor = 0x4A2C1C;

Surface WithRim(const Surface& picture) {
    constexpr unsigned rimColor = 0xA9794A;
    constexpr int directions = 16;
    const double width = picture.Width() * .022;
    Surface result(picture.Width(), picture.Height());
    Pen pen(result);
    SetColor(pen, rimColor);
    for (int i = 0; i < directions; ++i) {
        double angle = 2 * std::numbers::pi * i / directions;
        cairo_mask_surface(pen, picture.Get(), width * std::cos(angle), width * std::sin(angle));
    }
    cairo_set_source_surface(pen, picture.Get(), 0, 0);
    cairo_paint(pen);
    return result;
}

}

bool Icon::Parse(const std::string& text, const EmojiFont& font, const FindPart& findPart, Icon& icon,
                 std::string& problem) {
    std::istringstream words(text);
    std::string word;
    auto find = [&](const std::string& name, Picture& picture) {
        picture.name = name;
        if (name[0] < 0) {  // no glyph begins with a plain letter
            if (font.Find(name, problem)) return true;
            problem = "'" + name + "' " + problem;
            return false;
        }
        picture.part = findPart(name);
        if (!picture.part) problem = "there is no part '" + name + "'";
        return picture.part != nullptr;
    };
    if (!(words >> word)) {
        problem = "an icon needs a glyph or the name of a part";
        return false;
    }
    if (!find(word, icon.main)) return false;
    while (words >> word) {
        if (word == "x2" || word == "x3" || word == "x5")
            icon.copies = word[1] - '0';
        else if (word == "flat")
            icon.flat = true;
        else if (word == "rim")
            icon.rim = true;
        else if (word.starts_with("left="))
            icon.leftPercent = std::clamp(std::atoi(word.c_str() + word.find('=') + 1), 10, 100);
        else if (word.back() == '%')
            icon.percent = std::clamp(std::atoi(word.c_str()), 10, 100);
        else if (word[0] == '+' && word.size() > 1) {
            if (!find(word.substr(1), icon.badge)) return false;
        } else if (!ParseColor(word, icon.color)) {
            problem = "unknown mark '" + word + "' (there are x2, x3, x5, +picture, #RRGGBB, 80%, left=40%, rim, flat)";
            return false;
        }
    }
    return true;
}

std::string Icon::Recipe() const {
    std::string recipe =
        std::to_string(copies) + ' ' + std::to_string(percent) + ' ' + std::to_string(color) + (flat ? " flat" : "");
    recipe += ' ' + std::to_string(leftPercent) + (rim ? " rim" : "");
    for (const Picture& picture : {main, badge}) recipe += '\t' + (picture.part ? picture.part->svg : picture.name);
    return recipe;
}

Surface Icon::Draw(const EmojiFont& font, int pixelsPerUnit) const {
    const int pixels = Pixels(pixelsPerUnit);
    Surface picture(pixels, pixels);
    auto paint = [&](const Picture& what, Place place) {
        double x = place.x * pixels, y = place.y * pixels, size = place.size * pixels;
        Pen pen(picture);
        if (what.part) {
            double shown = what.part->width * (&what == &main ? leftPercent / 100. : 1);
            double scale = size / std::max<double>(shown, what.part->height) * .94;
            double width = what.part->width * scale, height = what.part->height * scale;
            double left = x + (size - shown * scale) / 2;
            if (shown < what.part->width) cairo_rectangle(pen, left, y, shown * scale, size), cairo_clip(pen);
            what.part->Draw(pen, left, y + (size - height) / 2, width, height, color);
            return;
        }
        Surface glyph = font.Draw(what.name);
        if (!glyph) return;
        double scale = size / EmojiFont::Size;
        cairo_translate(pen, x, y + (size - glyph.Height() * scale) / 2);
        cairo_scale(pen, scale, scale);
        cairo_set_source_surface(pen, glyph.Get(), 0, 0);
        cairo_pattern_set_filter(cairo_get_source(pen), scale == 1 ? CAIRO_FILTER_NEAREST : CAIRO_FILTER_BEST);
        cairo_paint(pen);
    };

    // A smaller picture stands on the same ground as a full one.
    double share = percent / 100.;
    for (Place place : PlacesOf(copies))
        paint(main, {(1 - share) / 2 + place.x * share, (1 - share) * .8 + place.y * share, place.size * share});
    if (!badge.name.empty()) paint(badge, BadgePlace);
    if (!main.part || !main.part->HasOpenColor()) Tint(picture, color);
    if (rim) picture = WithRim(picture);
    if (flat) return picture;

    // The shadow needs a little room below, so the picture moves up by what the glyph leaves free above.
    Surface result(pixels, pixels);
    Pen pen(result);
    const int up = (pixels + 34) / 68;
    SetColor(pen, ShadowColor, ShadowStrength);
    cairo_mask_surface(pen, picture.Get(), 0, static_cast<int>(ShadowDrop * pixels + .5) - up);
    cairo_set_source_surface(pen, picture.Get(), 0, -up);
    cairo_paint(pen);
    return result;
}
