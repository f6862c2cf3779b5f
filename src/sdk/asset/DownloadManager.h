#pragma once
// Fetches single files from the resource server into the download folder, in order. A file is collected beside its
// place and moved there once its digest is right, so a failure of any kind leaves what was there. What arrived of a
// file is kept; the next attempt, also in a later run, asks for the rest only.
//
//   auto download = DownloadManager::Instance().DownloadInSeconds(bundle, md5, {this, &RoomMap::OnDownloaded});
//   bar->SetValue(download->Progress());
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "framework/Manager.h"
#include "platform/core/Callback.h"
#include "platform/data/OrderedMap.h"

namespace Sdk {

enum class DownloadResult { Unknown = -1, Success, Failed, TimeOut, ServerUnreachable, Md5Error, ForceAbort };
enum class ActivityResType { Non = -1, Activity, Bundle };

struct DownloadInfo {
    std::string fileName;  // below the download folder
    std::string fileMd5;
    std::string url;
    int64_t downloadSize = 0;    // bytes in all; 0 until the server has told
    int64_t downloadedSize = 0;  // bytes here
    int retry = 3;               // attempts left
    double restsUntil = 0;       // game time
    DownloadResult result = DownloadResult::Unknown;
    bool isFinished = false;
    bool isOnlyCollected = false;                            // nobody has asked yet for more than Collect does
    Platform::CallbackList<const DownloadInfo&> onComplete;  // once, whatever the end
    Platform::CallbackList<const DownloadInfo&> onProgress;

    float Progress() const {
        return downloadSize ? static_cast<float>(downloadedSize) / static_cast<float>(downloadSize) : 0;
    }
};

// What several downloads amount to, in bytes. A file tells its size only when its turn comes. Until then it counts as
// an average one, or a bar would be full after every file.
struct DownloadSum {
    explicit DownloadSum(const std::vector<std::shared_ptr<DownloadInfo>>& downloads);

    double done = 0, total = 0;  // 0 while no size is known
    bool isExact = true;
};

class DownloadManager : public Framework::Manager<DownloadManager> {
public:
    using Download = std::shared_ptr<DownloadInfo>;
    using Result = Platform::Callback<const DownloadInfo&>;

    // A bundle of the server's list. Who asks for a file that is on its way gets that download.
    Download DownloadInSeconds(const std::string& bundle, const std::string& md5, Result onComplete);
    // The same, but the file stays beside its place until PutInPlace, also if that is called in a later run. So several
    // files can change at one stroke.
    Download Collect(const std::string& bundle, const std::string& md5, Result onComplete);
    // Either of the two, for one of several bundles that belong together: if it is missing, it comes into its place and
    // into this device's list at once. If it takes the place of another, it waits for the others.
    Download Renew(const std::string& bundle, const std::string& md5);
    static bool IsCollected(const std::string& bundle, const std::string& md5);  // reads the file whole
    static bool PutInPlace(const std::string& bundle);                           // false if there is none
    static void PutInPlace(const std::vector<std::string>& bundles);             // and into this device's list
    static std::vector<std::string> ListCollected();                             // also what is only a part of its file
    static void DropCollected(const std::string& bundle);                        // the same
    // A file that belongs to an event: "a_b_c_VERSION_MD5.ab" is a/b/c.ab.
    Download DownloadInSeconds(const std::string& directory, const std::string& fileNameWithMd5, ActivityResType type,
                               Result onComplete, bool isOnlyCollected = false);
    // A file in a folder of the server, with a checksum that the caller knows.
    Download DownloadInSeconds(const std::string& directory, const std::string& fileName, const std::string& md5,
                               Result onComplete, Result onProgress);

    void SetMaxDownloadsCount(int count);  // how many run at once; four at first
    void AbortDownloadTask(const std::string& fileName);
    void AbortAllDownloadTask();
    void StopAllDownloadTask() { AbortAllDownloadTask(); }

    // Returns the entries (MD5 by bundle) whose download is missing or different. It reads each file whole.
    using Checksums = Platform::OrderedMap<std::string, std::string>;
    static Checksums FiterUpdateFiles(const Checksums& files);

    struct BundleCopy {
        std::string source, destination;  // folders
        std::vector<std::string> names;   // without ".ab"
        bool clearDir = false;            // empties the destination first
    };
    // Copies on a worker. Afterwards `onError` runs for each file that failed, or else `onComplete` once.
    static void CopyBundleToDownloadFolder(BundleCopy copy, Platform::Callback<> onComplete,
                                           Platform::Callback<const std::string&> onError);

    void OnFrame() override;

private:
    struct Task;  // a running download
    using TaskPtr = std::shared_ptr<Task>;

    Download Add(std::string fileName, std::string md5, std::string url, Result onComplete,
                 bool isOnlyCollected = false);
    void StartTask(Download info);
    void AskSize(const TaskPtr& task);
    void Fetch(const TaskPtr& task);
    void Keep(Task& task, int status, std::string_view bytes);
    void Check(const TaskPtr& task);
    void OnDigest(const TaskPtr& task, const std::string& md5);
    void EndAttempt(const TaskPtr& task, DownloadResult result);
    static void Finish(DownloadInfo& info);

    std::deque<Download> pending;
    std::vector<TaskPtr> running;
    int maxDownloads = 4;      // most of the time on a slow line passes until an answer begins
    bool isRoomShort = false;  // then they come one after another, until all that wait have ended
};

}

extern template class Framework::Manager<Sdk::DownloadManager>;
