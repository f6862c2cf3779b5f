#pragma once
// Brings this device's bundles up to date before the game begins: asks the resource server for its list, and downloads
// what is new, changed or missing. With nothing to do it is through after that one small request. It gives up on a line
// that has fallen silent.
//
// Files that are in use change together, once all are here; what has come of them is kept for the next start. What is
// missing comes into its place at any time.
//
//   ResourceUpdate::Instance().Run({this, &LoadingScreen::OnUpdated});
#include <optional>
#include <vector>

#include "framework/Manager.h"
#include "sdk/api/StartPatience.h"
#include "sdk/asset/DownloadManager.h"
#include "sdk/asset/VersionManager.h"

namespace Sdk {

class ResourceUpdate : public Framework::Manager<ResourceUpdate> {
public:
    enum class Result {
        Current,  // nothing was to be downloaded, or nobody could be asked: the game goes on with what is here
        Updated,
        NoList,  // the server refused it, or made no sense
        Failed,  // a download did
        Silent,  // nothing comes any more
    };
    using OnEnd = Platform::Callback<Result>;

    // What the next scene needs beside the interface, tables and atlases. Whoever shows scenes adds its bundles here.
    Platform::CallbackList<VersionManager::UpdateFiles&> needed;
    // What it can do without at first, such as the lane. A start waits a little for it; then it goes on, and so do the
    // downloads.
    Platform::CallbackList<VersionManager::UpdateFiles&> welcome;

    // A second call takes the place of the first, whose loading was left, and uses what that one has asked for.
    void Run(OnEnd onEnd);
    // Returns how far the downloads are, from 0 to 1, or nothing while no size is known.
    std::optional<float> Progress() const;
    // A listener of `needed` calls this if it cannot tell what it needs. The run then ends with NoList.
    void ReportIncompleteList() { isListComplete = false; }

    bool skipsDownloads = false;  // a debug switch

    void OnFrame() override;

private:
    // Files that belong together.
    struct Set {
        VersionManager::UpdateFiles missing;
        std::vector<std::string> here, collected;  // in their place, or still beside it
        std::vector<DownloadManager::Download> downloads;

        bool HasFinished() const;
        bool IsWhole() const;  // but for what had no place yet
    };
    static Set Sort(const VersionManager::UpdateFiles& files);  // on a worker

    void AskForList(int attemptsLeft);
    void Compare();
    void Download(int run, Set first, Set later);
    void OnDownloaded(const DownloadInfo& file);
    void End(Result result);
    void Forget();

    OnEnd onEnd;
    int runs = 0;
    bool isAsking = false;
    bool isListComplete = true;
    Set first, later;
    std::optional<Result> outcome;  // once all downloads have been asked for, that of a good end
    StartPatience patience;
};

}

extern template class Framework::Manager<Sdk::ResourceUpdate>;
