#pragma once
// Brings this device's bundles up to date before the game begins: asks the resource server for its list, and downloads
// what is new, changed or missing. With nothing to do it is through after that one small request.
//
//   ResourceUpdate::Instance().Run({this, &LoadingScreen::OnUpdated});
#include <optional>
#include <vector>

#include "framework/Manager.h"
#include "sdk/asset/DownloadManager.h"
#include "sdk/asset/VersionManager.h"

namespace Sdk {

class ResourceUpdate : public Framework::Manager<ResourceUpdate> {
public:
    enum class Result {
        Current,  // nothing was to be downloaded, or nobody could be asked: the game goes on with what is here
        Updated,
        NoList,  // the server did not answer, or made no sense
        Failed,  // a download did; those that were through count
    };
    using OnEnd = Platform::Callback<Result>;

    // What the next scene needs beside the interface, tables and atlases. Whoever shows scenes adds its bundles here.
    Platform::CallbackList<VersionManager::UpdateFiles&> needed;

    // A second call takes the place of the first, whose loading was left, and uses what that one has asked for.
    void Run(OnEnd onEnd);
    // Returns how far the downloads are, from 0 to 1, or nothing while no size is known.
    std::optional<float> Progress() const;
    // A listener of `needed` calls this if it cannot tell what it needs. The run then ends with NoList.
    void ReportIncompleteList() { isListComplete = false; }

    bool skipsDownloads = false;  // a debug switch

private:
    void AskForList(int attemptsLeft);
    void Compare();
    void Download(int run, VersionManager::UpdateFiles files, const std::vector<std::string>& here);
    void OnDownloaded(const DownloadInfo& file);
    void End(Result result);

    OnEnd onEnd;
    int runs = 0;
    bool isAsking = false;
    bool isListComplete = true;
    std::vector<DownloadManager::Download> downloads;
    std::vector<std::string> arrived;
};

}

extern template class Framework::Manager<Sdk::ResourceUpdate>;
