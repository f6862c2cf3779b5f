#include "platform/assets/BundleFile.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zlib.h>
#include <zstd.h>

#include <algorithm>
#include <cstring>
#include <utility>

#include "platform/core/LargeVector.h"
#include "platform/core/Log.h"
#include "platform/data/DiskTime.h"

namespace Platform {

using namespace BundleFormat;

namespace {

constexpr uint64_t LargestContent = 256 << 20;  // bytes; the pixels of a texture as large as graphics cards take

// A disk that fails now and then gets some more chances, as for the save. One that goes on failing has used them up, so
// that the game does not stand still at each read.
class Patience {
public:
    bool MayTryAgain() {
        if (--chances < 0) return chances = 0, false;
        GiveDiskTime();
        return true;
    }
    void OnSuccess() { chances = most; }

private:
    static constexpr int most = 20;
    std::atomic<int> chances = most;
} patience;

// Returns whether the packed bytes are whole and fill `content` exactly.
bool Unpack(Packing packing, const std::vector<uint8_t>& packed, std::vector<uint8_t>& content) {
    if (packing == Packing::Zstd)
        return ZSTD_decompress(content.data(), content.size(), packed.data(), packed.size()) == content.size();
    uLongf size = content.size();
    return uncompress(content.data(), &size, packed.data(), packed.size()) == Z_OK && size == content.size();
}

}

std::shared_ptr<BundleFile> BundleFile::Open(const std::string& path, std::string key) {
    std::shared_ptr<BundleFile> file(new BundleFile(path, std::move(key)));
    do file->handle = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    while (file->handle < 0 && errno != ENOENT && patience.MayTryAgain());
    if (file->handle < 0) {
        Log::Warning("no asset bundle at {0}", path);
        return nullptr;
    }
    return file->ReadIndex() ? file : nullptr;
}

std::shared_ptr<BundleFile> BundleFile::FromBytes(std::string bytes, std::string key) {
    std::shared_ptr<BundleFile> file(new BundleFile("memory", std::move(key)));
    file->bytes = std::move(bytes);
    return file->ReadIndex() ? file : nullptr;
}

BundleFile::~BundleFile() {
    if (handle >= 0) close(handle);
}

uint64_t BundleFile::Size() const {
    struct stat info {};
    if (handle < 0) return bytes.size();
    return fstat(handle, &info) == 0 ? info.st_size : 0;
}

bool BundleFile::ReadAt(uint64_t offset, void* target, size_t size) const {
    if (handle < 0) {
        if (offset > bytes.size() || size > bytes.size() - offset) return false;
        std::memcpy(target, bytes.data() + offset, size);
        return true;
    }
    for (size_t done = 0; done < size;) {
        ssize_t part = pread(handle, static_cast<char*>(target) + done, size - done, static_cast<off_t>(offset + done));
        if (part < 0 && (errno == EINTR || patience.MayTryAgain())) continue;
        if (part <= 0) return false;
        done += part;
    }
    patience.OnSuccess();
    return true;
}

bool BundleFile::ReadIndex() {
    Header header;
    uint64_t size = Size();
    if (!ReadAt(0, &header, sizeof header) || std::memcmp(header.magic, Magic, sizeof Magic) != 0 ||
        header.version > Version || header.fileSize != size || header.indexSize > size - sizeof header) {
        Log::Error("{0} is no whole asset bundle", place);
        return false;
    }
    std::memcpy(seed, header.seed, sizeof seed);
    // A plain bundle opens with or without a key.
    if (std::all_of(seed, seed + sizeof seed, [](uint8_t byte) { return byte == 0; })) key.clear();

    std::string index(header.indexSize, '\0');
    if (!ReadAt(sizeof header, index.data(), index.size())) return false;
    Cipher(key, seed, sizeof header, index.data(), index.size());
    if (Checksum(index.data(), index.size()) != header.indexSum) {
        Log::Error("the index of asset bundle {0} is damaged, or the key is wrong", place);
        return false;
    }
    Input input(index);
    name = input.Text();
    entries.resize(std::min<size_t>(input.Number<uint32_t>(), index.size()));
    for (Entry& entry : entries) {
        entry.name = input.Text();
        entry.kind = input.Number<AssetKind>();
        entry.packing = input.Number<Packing>();
        entry.offset = input.Number<uint64_t>();
        entry.stored = input.Number<uint64_t>();
        entry.size = input.Number<uint64_t>();
        entry.sum = input.Number<uint32_t>();
        if (entry.offset > size || entry.stored > size - entry.offset || entry.size > LargestContent)
            input.failed = true;
    }
    if (input.failed) {
        Log::Error("the index of asset bundle {0} makes no sense", place);
        return false;
    }
    for (Entry& entry : entries)
        if (entry.kind == AssetKind::Texture)
            entry.width = input.Number<uint32_t>(), entry.height = input.Number<uint32_t>();
    std::stable_sort(entries.begin(), entries.end(), [](const Entry& a, const Entry& b) { return a.name < b.name; });
    isChecked = std::vector<std::atomic<bool>>(entries.size());
    return true;
}

int BundleFile::Find(std::string_view lowerName, AssetKind kind) const {
    auto entry = std::lower_bound(entries.begin(), entries.end(), lowerName,
                                  [](const Entry& a, std::string_view wanted) { return a.name < wanted; });
    for (; entry != entries.end() && entry->name == lowerName; ++entry)
        if (kind == AssetKind::Any || entry->kind == kind) return static_cast<int>(entry - entries.begin());
    return -1;
}

void BundleFile::ReportDamage(const Entry& entry) const {
    Log::Error("{0} in asset bundle {1} is damaged", entry.name, place);
    damaged = true;
}

bool BundleFile::ReadStored(int number, std::vector<uint8_t>& stored) const {
    const Entry& entry = entries[number];
    stored.resize(entry.stored);
    if (ReadAt(entry.offset, stored.data(), stored.size())) {
        Cipher(key, seed, entry.offset, stored.data(), stored.size());
        // Should the file have changed since the check, unpacking finds that by a checksum of its own.
        if (isChecked[number] && entry.packing != Packing::None) return true;
        if (Checksum(stored.data(), stored.size()) == entry.sum) return true;
    }
    ReportDamage(entry);
    return false;
}

// Goes through the content piece by piece: new memory for a whole page of pictures would cost more than the rest.
bool BundleFile::Check(int number) const {
    if (isChecked[number]) return true;
    constexpr uint64_t MostAtOnce = 64 * 1024;
    const Entry& entry = entries[number];
    std::vector<uint8_t> piece(std::min(entry.stored, MostAtOnce));
    uint32_t sum = ChecksumOfNothing;
    bool isRead = true;
    for (uint64_t at = entry.offset, end = at + entry.stored; isRead && at < end; at += piece.size()) {
        piece.resize(std::min(end - at, MostAtOnce));
        isRead = ReadAt(at, piece.data(), piece.size());
        Cipher(key, seed, at, piece.data(), piece.size());
        sum = Checksum(piece.data(), piece.size(), sum);
    }
    isChecked[number] = isRead && sum == entry.sum;
    if (!isChecked[number]) ReportDamage(entry);
    return isChecked[number];
}

bool BundleFile::Read(int number, std::vector<uint8_t>& content) const {
    const Entry& entry = entries[number];
    content.clear();
    std::vector<uint8_t> stored;
    if (!ReadStored(number, stored)) return false;
    if (entry.packing == Packing::None) {
        content = std::move(stored);
        return true;
    }
    FillWithZeros(content, entry.size);
    if (Unpack(entry.packing, stored, content)) return true;
    ReportDamage(entry);
    content.clear();
    return false;
}

}
