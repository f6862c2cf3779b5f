#pragma once
// Keeps track of the files of each run: which the server lists, which of those the event needs, and whether they are
// on the device. It downloads the missing ones. Reach it through ActivityManager.
//
// The entry "prefabs_activity_pigbox_TAG_MD5.ab" names the bundle prefabs/activity/pigbox.ab. The empty marker file
// prefabs/activity/pigbox.ab.TAG beside it says that this version of the bundle is complete.
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "framework/Game.h"
#include "platform/core/Callback.h"

namespace Sdk {
struct DownloadInfo;
}

namespace Game {

class ActivityResHotUpdate {
public:
    using ResEntries = std::vector<std::string>;

    // --- The lists of a run. The getters return null if the run has no such list.

    void SetActivityAllResMd5Dict(const std::string& activityId, ResEntries allResList);
    const ResEntries* GetActivityAllMd5List(const std::string& activityId) const;
    void UpdateActivityUsingResList(const std::string& activityId, ResEntries resList);
    const ResEntries* GetActivityMd5List(const std::string& activityId) const;  // the entries in use

    // --- Whether a run is complete

    bool IsActivityResourcesDownloaded(const std::string& activityId) const;  // the flag; it never reads the disk
    bool IsActivityDownloadAllRes(const std::string& activityId) const;       // reads the disk
    void CheckSingleActivityResState(const std::string& activityId);          // computes the flag again
    void CheckActivityResState();

    // --- Downloads

    void TryPullActivityRes();
    void TryPullSingleActivityRes(const std::string& activityId);
    float GetActivityResourcesDownloadProgress(const std::string& activityId) const;
    bool IsDownloading() const;
    CallbackList<> resourcesChanged;  // a file has arrived

    // --- Single files. An entry that cannot be read has no path and always counts as missing.

    static std::string GetFilePath(std::string_view fileNameWithMd5);  // the bundle, below the download folder
    static bool IsFileNeedDownload(std::string_view fileNameWithMd5);
    static void DownLoadPost(std::string_view fileNameWithMd5);  // writes the marker
    // Removes the markers of versions that others have replaced since. A schedule may list such a version again.
    static void ForgetReplacedFiles(const ResEntries& md5List);
    static bool CheckResExist(const std::vector<std::string>& resPathList);
    static bool CheckResMd5Exist(const ResEntries& md5List);

protected:
    ~ActivityResHotUpdate() = default;
    virtual const Object* DownloadOwner() const = 0;
    virtual void PullOtherRes() = 0;

private:
    // One batch of downloads.
    struct ActivityDownloadStatus {
        std::vector<std::string> ResList;
        std::vector<std::shared_ptr<DownloadInfo>> DownloadInfoList;  // of the entries that were missing
        ResEntries collected;  // New versions. They take the places of the old ones together, once all are here.
        int unfinished = 0;
        bool hasFailed = false;

        float GetDownloadProgress() const;
    };

    void OnDownloaded(const std::string& activityId, const std::string& entry, const DownloadInfo& download);
    void TakeIn(const std::string& entry);  // once its file is in place

    std::map<std::string, ResEntries> filesInUse, allFiles;
    std::unordered_map<std::string, bool> areDownloaded;
    std::map<std::string, ActivityDownloadStatus> downloads;
};

}
