#include "platform/assets/BundleWriter.h"

#include <zstd.h>

#include <memory>
#include <utility>

#include "platform/core/Letters.h"

namespace Platform {

using namespace BundleFormat;

namespace {

// Data that hardly compresses is stored raw.
Packing Pack(std::string& bytes) {
    constexpr int level = 9;
    const std::unique_ptr<ZSTD_CCtx, decltype(&ZSTD_freeCCtx)> context(ZSTD_createCCtx(), ZSTD_freeCCtx);
    ZSTD_CCtx_setParameter(context.get(), ZSTD_c_compressionLevel, level);
    ZSTD_CCtx_setParameter(context.get(), ZSTD_c_checksumFlag, 1);
    std::string packed(ZSTD_compressBound(bytes.size()), '\0');
    const size_t size = ZSTD_compress2(context.get(), packed.data(), packed.size(), bytes.data(), bytes.size());
    if (ZSTD_isError(size) || size > bytes.size() * 9 / 10) return Packing::None;
    packed.resize(size);
    bytes = std::move(packed);
    return Packing::Zstd;
}

}

void BundleWriter::Add(AssetKind kind, std::string_view name, std::string bytes) {
    Entry entry;
    entry.name = ToLower(name);
    entry.kind = kind;
    entry.size = bytes.size();
    entry.packing = Pack(bytes);
    entries.push_back(std::move(entry));
    payloads.push_back(std::move(bytes));
}

void BundleWriter::AddTexture(std::string_view name, int width, int height, std::string pixels) {
    // The size stands behind the pixels, so that a reader can keep the buffer as it is.
    Output size;
    size.Number<uint32_t>(width);
    size.Number<uint32_t>(height);
    Add(AssetKind::Texture, name, std::move(pixels) + size.bytes);
    entries.back().width = width;
    entries.back().height = height;
}

void BundleWriter::AddAtlas(std::string_view name, std::span<const std::string> textures,
                            std::span<const Placed> sprites) {
    Output out;
    out.Number<uint16_t>(textures.size());
    for (const std::string& texture : textures) out.Text(ToLower(texture));
    out.Number<uint32_t>(sprites.size());
    for (const auto& [sprite, page] : sprites) {
        out.Text(sprite.name);
        out.Number(page);
        for (float number : {sprite.pixels.x, sprite.pixels.y, sprite.pixels.width, sprite.pixels.height, sprite.size.x,
                             sprite.size.y, sprite.pivot.x, sprite.pivot.y, sprite.border.left, sprite.border.right,
                             sprite.border.top, sprite.border.bottom})
            out.Number(number);
        out.Number<uint16_t>(sprite.outline.size());
        for (Vec2 point : sprite.outline) out.Number(point);
    }
    Add(AssetKind::Atlas, name, std::move(out.bytes));
}

std::string BundleWriter::Bytes(std::string_view key) const {
    Output index;
    index.Text(ownName);
    index.Number<uint32_t>(entries.size());
    // Entries have a fixed size apart from their names, so the first payload's place is known before they are written.
    size_t indexSize = index.bytes.size();
    for (const Entry& entry : entries)
        indexSize += 2 + entry.name.size() + 2 + 3 * 8 + 4 + (entry.kind == AssetKind::Texture ? 8 : 0);
    uint64_t offset = sizeof(Header) + indexSize;
    for (size_t i = 0; i < entries.size(); ++i) {
        const Entry& entry = entries[i];
        index.Text(entry.name);
        index.Number(entry.kind);
        index.Number(entry.packing);
        index.Number(offset);
        index.Number<uint64_t>(payloads[i].size());
        index.Number(entry.size);
        index.Number(Checksum(payloads[i].data(), payloads[i].size()));
        offset += payloads[i].size();
    }
    for (const Entry& entry : entries) {
        if (entry.kind != AssetKind::Texture) continue;
        index.Number(entry.width);
        index.Number(entry.height);
    }

    Header header{};
    std::memcpy(header.magic, Magic, sizeof Magic);
    header.version = Version;
    header.indexSize = static_cast<uint32_t>(index.bytes.size());
    header.indexSum = Checksum(index.bytes.data(), index.bytes.size());
    header.fileSize = offset;
    if (!key.empty()) {
        // The same content gives the same file, and different files never share a key stream.
        uint32_t name = Checksum(ownName.data(), ownName.size());
        std::memcpy(header.seed, &name, 4);
        std::memcpy(header.seed + 4, &header.indexSum, 4);
    }

    std::string file(reinterpret_cast<const char*>(&header), sizeof header);
    file.reserve(offset);
    file += index.bytes;
    for (const std::string& payload : payloads) file += payload;
    Cipher(key, header.seed, sizeof header, file.data() + sizeof header, file.size() - sizeof header);
    return file;
}

}
