#include "platform/data/Files.h"

#include <SDL_error.h>
#include <SDL_filesystem.h>
#include <SDL_stdinc.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <filesystem>

#include "platform/core/Log.h"

namespace Platform {

namespace fs = std::filesystem;

namespace {

std::string dataFolder, shippedFolder;

std::string TakeSystemPath(char* path) {
    std::string folder = path ? path : "";
    SDL_free(path);
    while (folder.size() > 1 && folder.ends_with('/')) folder.pop_back();
    return folder;
}

Files::Result Report(const std::string& path, int reason) {
    Log::Error("[files] {0}: {1}", path, std::strerror(reason));
    return reason == ENOSPC || reason == EDQUOT ? Files::Result::NoSpace : Files::Result::Failed;
}

bool Report(const std::string& path, const std::error_code& reason) {
    if (reason) Log::Error("[files] {0}: {1}", path, reason.message());
    return !reason;
}

// 0, or the reason why not all of it lies on the disk.
int WriteAll(const std::string& path, std::string_view bytes, int flags, bool secure) {
    int file = open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC | flags, 0644);
    if (file < 0 && errno == ENOENT) {
        std::error_code ignored;  // the second try tells
        fs::create_directories(fs::path(path).parent_path(), ignored);
        file = open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC | flags, 0644);
    }
    if (file < 0) return errno;
    int reason = 0;
    while (!bytes.empty() && !reason) {
        ssize_t written = write(file, bytes.data(), bytes.size());
        if (written >= 0)
            bytes.remove_prefix(static_cast<size_t>(written));
        else if (errno != EINTR)
            reason = errno;
    }
    if (!reason && secure && fsync(file)) reason = errno;
    if (close(file) && !reason) reason = errno;
    return reason;
}

}

const std::string& Files::ProgramFolder() {
    static const std::string folder = TakeSystemPath(SDL_GetBasePath());
    return folder;
}
const std::string& Files::DataFolder() {
    return dataFolder;
}
const std::string& Files::ShippedFolder() {
    return shippedFolder;
}

void Files::SetFolders(std::string data, std::string shipped) {
    dataFolder = data.empty() ? TakeSystemPath(SDL_GetPrefPath(nullptr, "quiet-orchard-lane")) : std::move(data);
    if (dataFolder.empty()) {
        std::error_code ignored;
        dataFolder = fs::temp_directory_path(ignored) / ("quiet-orchard-lane-" + std::to_string(getuid()));
        Log::Warning("There is no data folder ({0}). What is played now may be lost: it lies in {1}.", SDL_GetError(),
                     dataFolder);
    }
    shippedFolder = shipped.empty() ? Join(ProgramFolder(), "assets") : std::move(shipped);
}

std::optional<std::string> Files::Read(const std::string& path, uint64_t atMost) {
    int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) {
        if (errno != ENOENT) Report(path, errno);
        return std::nullopt;
    }
    struct stat about {};
    int reason = fstat(file, &about) ? errno : S_ISDIR(about.st_mode) ? EISDIR : 0;
    if (!reason && static_cast<uint64_t>(about.st_size) > atMost) reason = EFBIG;
    std::string bytes(reason ? 0 : static_cast<size_t>(about.st_size), '\0');
    size_t done = 0;
    while (done < bytes.size() && !reason) {
        ssize_t count = pread(file, bytes.data() + done, bytes.size() - done, static_cast<off_t>(done));
        if (count > 0)
            done += static_cast<size_t>(count);
        else if (count == 0)
            bytes.resize(done);
        else if (errno != EINTR)
            reason = errno;
    }
    close(file);
    if (!reason) return bytes;
    Report(path, reason);
    return std::nullopt;
}

bool Files::IsUseless(const std::string& path, uint64_t atMost) {
    std::error_code unknown;
    return fs::is_directory(path, unknown) || Size(path).value_or(0) > atMost;
}

Files::Result Files::Write(const std::string& path, std::string_view bytes) {
    constexpr int attempts = 3;  // A disk may fail for a moment.
    std::string beside = path + ".new";
    int reason = 0;
    for (int i = 0; i < attempts && reason != ENOSPC && reason != EDQUOT; ++i) {
        reason = WriteAll(beside, bytes, O_TRUNC, true);
        if (!reason && rename(beside.c_str(), path.c_str())) reason = errno;
        if (!reason) return Result::Done;
    }
    unlink(beside.c_str());
    return Report(path, reason);
}

Files::Result Files::Append(const std::string& path, std::string_view bytes) {
    int reason = WriteAll(path, bytes, O_APPEND, false);
    return reason ? Report(path, reason) : Result::Done;
}

bool Files::Secure(const std::string& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    const int reason = file < 0 || fsync(file) ? errno : 0;
    if (file >= 0) close(file);
    if (reason) Report(path, reason);
    return !reason;
}

bool Files::Move(const std::string& from, const std::string& to) {
    std::error_code reason;
    fs::create_directories(fs::path(to).parent_path(), reason);
    fs::rename(from, to, reason);
    return Report(from, reason);
}

bool Files::Delete(const std::string& path) {
    std::error_code reason;
    fs::remove_all(path, reason);
    return Report(path, reason);
}

bool Files::PutAside(const std::string& path) {
    const std::string aside = path + ".damaged";
    return Delete(aside) && Move(path, aside);
}

std::optional<uint64_t> Files::Size(const std::string& path) {
    std::error_code missing;
    uint64_t size = fs::file_size(path, missing);
    return missing ? std::nullopt : std::optional(size);
}

std::vector<std::string> Files::List(const std::string& folder) {
    std::vector<std::string> files;
    std::error_code reason;
    for (fs::recursive_directory_iterator entry(folder, reason), end; !reason && entry != end; entry.increment(reason))
        if (entry->is_regular_file()) files.push_back(entry->path().lexically_relative(folder).generic_string());
    std::sort(files.begin(), files.end());
    return files;
}

std::string Files::Join(std::string_view folder, std::string_view path) {
    if (folder.empty() || path.starts_with('/')) return std::string(path);
    std::string whole(folder);
    if (!whole.ends_with('/') && !path.empty()) whole += '/';
    return whole += path;
}

bool Files::IsPlain(std::string_view path) {
    while (true) {
        size_t end = std::min(path.find('/'), path.size());
        std::string_view part = path.substr(0, end);
        if (part.empty() || part == "." || part == "..") return false;
        if (std::any_of(part.begin(), part.end(),
                        [](unsigned char c) { return c < ' ' || c == '\\' || c == ':' || c == 127; }))
            return false;
        if (end == path.size()) return true;
        path.remove_prefix(end + 1);
    }
}

}
