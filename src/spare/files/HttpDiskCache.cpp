#include "spare/files/HttpDiskCache.h"

#include <time.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <functional>
#include <tuple>
#include <vector>

#include "platform/core/Format.h"
#include "platform/core/Letters.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "platform/data/Digest.h"
#include "platform/data/Files.h"
#include "platform/net/Http.h"

namespace Sdk {

using Platform::Files;

namespace {

// The time of an entry's last use is the time of its file.
std::filesystem::file_time_type ToFileTime(int64_t utcMs) {
    using namespace std::chrono;
    return file_clock::from_sys(sys_time<milliseconds>(milliseconds(utcMs)));
}

void MarkUsed(const std::string& path, int64_t now) {
    std::error_code ignored;  // At worst the entry is deleted too early.
    std::filesystem::last_write_time(path, ToFileTime(now), ignored);
}

std::optional<int64_t> ParseHttpDate(std::string_view text) {
    tm date{};
    if (!strptime(std::string(text).c_str(), "%a, %d %b %Y %H:%M:%S GMT", &date)) return std::nullopt;
    return int64_t{timegm(&date)} * 1000;
}

// Returns how long the answer may be used without asking again, in milliseconds.
int64_t FreshTime(const Platform::HttpAnswer& answer, std::string_view cacheControl, int64_t now) {
    constexpr std::string_view maxAge = "max-age=";
    auto toMs = [](std::string_view seconds) {
        return int64_t{Platform::ParseNumber<uint32_t>(seconds).value_or(0)} * 1000;
    };
    if (cacheControl.find("no-cache") != cacheControl.npos) return 0;
    const int64_t age = toMs(answer.Header("Age"));
    if (size_t at = cacheControl.find(maxAge); at != cacheControl.npos) {
        std::string_view rest = cacheControl.substr(at + maxAge.size());
        return toMs(rest.substr(0, rest.find(','))) - age;
    }
    auto expires = ParseHttpDate(answer.Header("Expires"));
    return expires ? *expires - ParseHttpDate(answer.Header("Date")).value_or(now) - age : 0;
}

std::string TakeCacheLine(std::string_view& rest) {
    std::string line(rest.substr(0, rest.find('\n')));
    rest.remove_prefix(std::min(line.size() + 1, rest.size()));
    return line;
}

}

void HttpDiskCache::Entry::AddConditions(Platform::HttpRequest& request) const {
    if (!etag.empty()) request.headers.emplace_back("If-None-Match", etag);
    if (!lastModified.empty()) request.headers.emplace_back("If-Modified-Since", lastModified);
}

// A file has four lines before the body: the digest of all that follows, freshUntil, etag and lastModified.
std::optional<HttpDiskCache::Entry> HttpDiskCache::Find(const std::string& key, int64_t now) {
    std::lock_guard guard(lock);
    const std::string path = Files::Join(folder, key);
    auto file = Files::Read(path);
    if (!file) return std::nullopt;
    std::string_view rest = *file;
    if (std::string digest = TakeCacheLine(rest); digest != Platform::Hex(Platform::Md5(rest))) {
        Platform::Log::Warning("The cached file {0} is damaged", path);
        Files::Delete(path);
        return std::nullopt;
    }
    Entry entry;
    entry.freshUntil = Platform::ParseNumber<int64_t>(TakeCacheLine(rest)).value_or(0);
    entry.etag = TakeCacheLine(rest);
    entry.lastModified = TakeCacheLine(rest);
    entry.body = rest;
    MarkUsed(path, now);
    return entry;
}

void HttpDiskCache::Store(const std::string& key, const Platform::HttpAnswer& answer, Entry entry, int64_t now) {
    const std::string cacheControl = Platform::ToLower(answer.Header("Cache-Control"));
    if (auto etag = answer.Header("ETag"); !etag.empty()) entry.etag = etag;
    if (auto date = answer.Header("Last-Modified"); !date.empty()) entry.lastModified = date;
    entry.freshUntil = now + FreshTime(answer, cacheControl, now);
    const bool isAllowed = cacheControl.find("no-store") == cacheControl.npos && answer.Header("Vary") != "*";
    const bool isUseful = entry.freshUntil > now || !entry.etag.empty() || !entry.lastModified.empty();

    std::lock_guard guard(lock);
    const std::string path = Files::Join(folder, key);
    if (!isAllowed || !isUseful) {
        Files::Delete(path);
        return;
    }
    std::string content = Platform::Format("{0}\n{1}\n{2}\n", entry.freshUntil, entry.etag, entry.lastModified);
    content += entry.body;
    Files::Write(path, Platform::Hex(Platform::Md5(content)) + "\n" + content);
    MarkUsed(path, now);
}

void HttpDiskCache::Maintain(int64_t oldestUse, uint64_t mostBytes) {
    std::lock_guard guard(lock);
    std::vector<std::tuple<std::filesystem::file_time_type, std::string>> files;
    for (const std::string& name : Files::List(folder)) {
        std::string path = Files::Join(folder, name);
        std::error_code ignored;  // Such a file counts as the oldest.
        files.emplace_back(std::filesystem::last_write_time(path, ignored), path);
    }
    std::ranges::sort(files, std::greater());
    uint64_t total = 0;
    for (const auto& [lastUse, path] : files) {
        total += Files::Size(path).value_or(0);
        if (lastUse < ToFileTime(oldestUse) || total > mostBytes) Files::Delete(path);
    }
}

}
