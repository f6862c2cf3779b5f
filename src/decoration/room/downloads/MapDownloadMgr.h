#pragma once
#include <map>
#include <string>
#include <vector>

#include "framework/Game.h"
#include "framework/Manager.h"
#include "sdk/asset/DownloadManager.h"

namespace Game {

// A group of file downloads.
struct MapDownloadItem {
    std::vector<DownloadManager::Download> taskList;
    Callback<float> onProgress;
};

// Follows groups of downloads by tag. It reports the mean progress of each every frame, until all its files have ended.
class MapDownloadMgr : public Manager<MapDownloadMgr> {
public:
    // Does nothing if the tag is in use.
    void AddTask(const std::string& tag, std::vector<DownloadManager::Download> tasks, Callback<float> onProgress);
    void RemoveTask(const std::string& tag);  // aborts its running files that no other task needs; queued ones go on
    bool HaveTask() const { return !downloadTask.empty(); }

    void OnFrame() override;

private:
    std::map<std::string, MapDownloadItem> downloadTask;
};

}
