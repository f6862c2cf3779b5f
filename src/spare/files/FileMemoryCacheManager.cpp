#include "spare/files/FileMemoryCacheManager.h"

#include "platform/core/Log.h"

namespace Sdk {

FileBytes FileMemoryCacheManager::Take(std::string key) {
    FileBytes data = dataMemoryCache.Get(key);
    if (dataMemoryCache.Remove(key)) size -= data->size();
    return data;
}

void FileMemoryCacheManager::AddDataToMemoryCache(const std::string& key, FileBytes data) {
    if (key.empty() || !data || data->size() >= maxSingleFileMemoryCacheSize) return;
    std::lock_guard guard(lock);
    Take(key);
    while (size + data->size() > maxMemoryCacheSize) Take(dataMemoryCache.At(0).key);
    size += data->size();
    dataMemoryCache[key] = std::move(data);
    Platform::Log::Info("File data memory cache size : {0}", size);
}

FileBytes FileMemoryCacheManager::GetDataFromMemoryCache(const std::string& key) {
    std::lock_guard guard(lock);
    FileBytes data = dataMemoryCache.Get(key);
    if (dataMemoryCache.Remove(key)) dataMemoryCache[key] = data;
    return data;
}

void FileMemoryCacheManager::ClearMemoryCache() {
    std::lock_guard guard(lock);
    dataMemoryCache.Clear();
    size = 0;
}

size_t FileMemoryCacheManager::CurrentMemoryCacheSize() const {
    std::lock_guard guard(lock);
    return size;
}

}
