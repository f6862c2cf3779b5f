#include "assetbuilder/AtlasPlan.h"

#include <algorithm>
#include <cmath>

#include "assetbuilder/AtlasPacker.h"
#include "assetbuilder/Problems.h"

namespace {

constexpr int LargestSheet = 4096;
// The program unpacks a page when it first needs one of its sprites, so a collection gets small pages. What a world
// shows together stays on one, which saves draw calls.
constexpr int SmallSheet = 1024;
// Around each sprite its edge pixels are repeated, so that neighbours never shine in, nor at a quarter of the size.
constexpr int Margin = 4;

const EmojiFont& Font() {
    thread_local EmojiFont font;
    return font;
}

void Place(const Surface& picture, const PackBox& box, std::string& sheet, int sheetWidth) {
    int width = picture.Width(), height = picture.Height();
    for (int y = 0; y < box.height; ++y) {
        const uint32_t* row = picture.Row(std::clamp(y - Margin, 0, height - 1));
        char* out = &sheet[(size_t(box.y + y) * sheetWidth + box.x) * 4];
        for (int x = 0; x < box.width; ++x, out += 4) {
            uint32_t pixel = row[std::clamp(x - Margin, 0, width - 1)];
            out[0] = static_cast<char>(pixel >> 16);
            out[1] = static_cast<char>(pixel >> 8);
            out[2] = static_cast<char>(pixel);
            out[3] = static_cast<char>(pixel >> 24);
        }
    }
}

}

void AtlasPlan::Add(Entry entry, Problems& problems) {
    auto [place, isNew] = places.try_emplace(entry.name, entry.file + ":" + std::to_string(entry.line));
    if (!isNew) {
        problems.Add(entry.file, entry.line, name + " has a sprite '" + entry.name + "' already, see " + place->second);
        return;
    }
    entries.push_back(std::move(entry));
}

bool AtlasPlan::HasTwoSizes() const {
    return std::any_of(entries.begin(), entries.end(),
                       [](const Entry& entry) { return entry.draw || entry.part || entry.icon.IsDrawing(); });
}

std::string AtlasPlan::Entry::Recipe() const {
    return draw ? recipe : part ? std::to_string(color) + part->svg : icon.Recipe();
}

std::string AtlasPlan::Recipe() const {
    std::string recipe;
    for (const Entry& entry : entries) recipe += entry.name + '\t' + entry.Recipe() + '\n';
    return recipe;
}

void AtlasPlan::WriteTo(Platform::BundleWriter& writer, const std::string& asset, int pixelsPerUnit,
                        Problems& problems) const {
    std::vector<Picture> pictures;
    std::vector<PackBox> boxes;
    std::map<std::string, size_t> known;
    std::vector<size_t> pictureOf;
    for (const Entry& entry : entries) {
        auto [place, isNew] = known.try_emplace(entry.Recipe(), pictures.size());
        pictureOf.push_back(place->second);
        if (!isNew) continue;
        if (entry.draw)
            pictures.push_back(entry.draw(pixelsPerUnit));
        else if (entry.part)
            pictures.push_back({entry.part->Draw(pixelsPerUnit, entry.color), {entry.part->width, entry.part->height}});
        else
            pictures.push_back({entry.icon.Draw(Font(), pixelsPerUnit), {Icon::Units, Icon::Units}});
        const Surface& surface = pictures.back().surface;
        boxes.push_back({surface.Width() + 2 * Margin, surface.Height() + 2 * Margin});
    }

    int longest = 0;
    for (const PackBox& box : boxes) longest = std::max({longest, box.width, box.height});
    bool isCollection = folder.empty() && asset == name && longest <= SmallSheet;
    std::vector<PackSize> sizes = PackAtlas(boxes, isCollection ? SmallSheet : LargestSheet, Margin);
    if (sizes.empty()) {
        problems.Add(entries[0].file, 1, "a sprite of " + name + " is too large for any sheet");
        return;
    }
    std::vector<std::string> sheets, textures;
    for (PackSize size : sizes) sheets.emplace_back(size_t(4) * size.width * size.height, '\0');
    for (size_t i = 0; i < pictures.size(); ++i)
        Place(pictures[i].surface, boxes[i], sheets[boxes[i].sheet], sizes[boxes[i].sheet].width);
    for (size_t i = 0; i < sheets.size(); ++i) {
        textures.push_back(asset + ".pixels" + std::to_string(i));
        writer.AddTexture(textures[i], sizes[i].width, sizes[i].height, std::move(sheets[i]));
    }

    std::vector<Platform::BundleWriter::Placed> sprites;
    for (size_t i = 0; i < entries.size(); ++i) {
        const Entry& entry = entries[i];
        const PackBox& box = boxes[pictureOf[i]];
        const auto& [picture, size, pivot] = pictures[pictureOf[i]];
        Platform::Sprite sprite;
        sprite.name = entry.name;
        sprite.pixels = {float(box.x + Margin), float(box.y + Margin), float(picture.Width()), float(picture.Height())};
        sprite.size = size;
        sprite.pivot = pivot;
        if (entry.part) {
            const float(&slice)[4] = entry.part->slice;
            sprite.border = {.left = slice[3], .right = slice[1], .top = slice[0], .bottom = slice[2]};
        }
        sprites.push_back({std::move(sprite), static_cast<uint16_t>(box.sheet)});
    }
    writer.AddAtlas(asset, textures, sprites);
}
