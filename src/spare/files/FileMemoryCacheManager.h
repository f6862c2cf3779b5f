#pragma once
#include <cstddef>
#include <memory>
#include <mutex>
#include <string>

#include "framework/Singleton.h"
#include "platform/data/OrderedMap.h"

namespace Sdk {

using FileBytes = std::shared_ptr<const std::string>;

// Keeps the contents of files in memory, and drops those that were used longest ago to make room. Any thread may call.
class FileMemoryCacheManager : public Framework::Singleton<FileMemoryCacheManager> {
public:
    static constexpr size_t maxMemoryCacheSize = 50 << 20;
    static constexpr size_t maxSingleFileMemoryCacheSize = 5 << 20;  // A file of this size is too large already.

    void AddDataToMemoryCache(const std::string& key, FileBytes data);
    FileBytes GetDataFromMemoryCache(const std::string& key);  // null if it is not here
    void ClearMemoryCache();
    size_t CurrentMemoryCacheSize() const;

private:
    FileBytes Take(std::string key);

    mutable std::mutex lock;
    Platform::OrderedMap<std::string, FileBytes> dataMemoryCache;  // the least recently used first
    size_t size = 0;
};

}
