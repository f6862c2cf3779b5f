#include "decoration/room/downloads/MapDownloadMgr.h"

#include <algorithm>
#include <ranges>

#include "platform/core/Guard.h"

namespace Game {

void MapDownloadMgr::AddTask(const std::string& tag, std::vector<DownloadManager::Download> tasks,
                             Callback<float> onProgress) {
    downloadTask.try_emplace(tag, MapDownloadItem{std::move(tasks), std::move(onProgress)});
}

void MapDownloadMgr::RemoveTask(const std::string& tag) {
    auto task = downloadTask.extract(tag);
    if (!task) return;
    auto isShared = [this](const DownloadManager::Download& file) {
        return std::ranges::any_of(std::views::values(downloadTask), [&](const MapDownloadItem& other) {
            return std::ranges::count(other.taskList, file) > 0;
        });
    };
    for (const DownloadManager::Download& file : task.mapped().taskList)
        if (!file->isFinished && !isShared(file)) DownloadManager::Instance().AbortDownloadTask(file->fileName);
}

void MapDownloadMgr::OnFrame() {
    const auto tasks = downloadTask;  // Callbacks may add and remove tasks.
    for (const auto& [tag, task] : tasks) {
        if (task.taskList.empty() || !downloadTask.contains(tag)) continue;
        float sum = 0;
        for (const DownloadManager::Download& file : task.taskList) sum += file->Progress();
        if (std::ranges::all_of(task.taskList, &DownloadInfo::isFinished)) downloadTask.erase(tag);
        Guarded("a download's progress",
                [&, &task = task] { task.onProgress(sum / static_cast<float>(task.taskList.size())); });
    }
}

}
