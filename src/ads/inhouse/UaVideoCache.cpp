// The in-house client's files: the player page, the video cache and the downloads that fill it.
#include <algorithm>
#include <filesystem>

#include "ads/inhouse/UaSdk.h"
#include "ads/inhouse/UaSdkUtility.h"
#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/core/Threads.h"
#include "platform/data/Files.h"
#include "platform/net/Http.h"
#include "protocol/ua_platform_api.pb.h"
#include "sdk/asset/FilePathTools.h"

namespace Brightwell::Ad::UA {

using namespace Platform;

namespace {

namespace fs = std::filesystem;

constexpr uint64_t mebibyte = 1 << 20, sizeAfterCleaning = 100 * mebibyte, largestVideo = 100 * mebibyte;
constexpr int downloadAttempts = 5, mostRedirections = 5;
constexpr double downloadRetrySeconds = 5, downloadStallSeconds = 30;
constexpr const char *VideoPlayerTemplatePath = "UAVideoPlayerTemplates", *PlayerScriptPath = "player.min.js",
                     *PlayerStylePath = "player.min.css";

void CopyTemplates(const char* resource, const char* fileName) {
    const auto asset = Assets::Load<TextAsset>(Format("ua/{0}", resource));
    const std::string path = Files::Join(UaSdk::OutputPath(), fileName);
    if (asset && Files::Read(path) != asset->text) Files::Write(path, asset->text);
}

uint64_t GetDirectorySize(const fs::path& folder) {
    uint64_t size = 0;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file()) size += entry.file_size();
    return size;
}

// Many file systems keep no access times, so every use of a video renews its write time.
void CleanOldFilesUntilUnderLimit(const fs::path& folder, uint64_t size) {
    std::vector<std::pair<fs::file_time_type, fs::path>> files;
    for (const fs::directory_entry& entry : fs::directory_iterator(folder))
        if (entry.is_regular_file()) files.emplace_back(entry.last_write_time(), entry.path());
    std::ranges::sort(files);

    int count = 0;
    uint64_t freed = 0;
    for (const auto& [time, path] : files) {
        if (size - freed <= sizeAfterCleaning) break;
        try {
            const uint64_t length = fs::file_size(path);
            fs::remove(path);
            freed += length;
            ++count;
            Log::Debug("[UaSdk] Remove old file: {0}", path.filename().string());
        } catch (const fs::filesystem_error& error) {
            Log::Error("[UaSdk] Can't delete file {0}: {1}", path.filename().string(), error.what());
        }
    }
    Log::Info("[UaSdk] Removed {0} file(s), freed {1}MB", count, freed / mebibyte);
    if (size - freed > sizeAfterCleaning)
        Log::Info("[UaSdk] Size exceed limits after removal: {0}MB", (size - freed) / mebibyte);
}

bool SaveVideo(const std::string& path, std::string_view bytes) {
    return Files::Write(path + ".tmp", bytes) == Files::Result::Done && Files::Move(path + ".tmp", path);
}

}

// ---- Files

std::string UaSdk::OutputPath() {
    return Files::Join(Files::DataFolder(), "ua");
}

std::string UaSdk::VideoOutputPath() {
    return Files::Join(OutputPath(), "videos");
}

std::string UaSdk::VideoPath(const UaAdvertisement& ad) {
    return Files::Join(VideoOutputPath(), ad.VideoName);
}

void UaSdk::SetupTemplates() {
    std::error_code ignored;  // a write into the folder reports what is wrong
    fs::create_directories(VideoOutputPath(), ignored);
    CopyTemplates(VideoPlayerTemplatePath, "video_player.html");
    CopyTemplates(PlayerScriptPath, PlayerScriptPath);
    CopyTemplates(PlayerStylePath, PlayerStylePath);
}

void UaSdk::CheckAndCleanAdsDirectory() {
    try {
        if (!fs::is_directory(VideoOutputPath())) return;
        const uint64_t size = GetDirectorySize(VideoOutputPath());
        if (size < VideoOutputDirectorySizeLimitation) return;
        Log::Info("[UaSdk] Video output path size {0}MB exceed limits {1}MB.", size / mebibyte,
                  VideoOutputDirectorySizeLimitation / mebibyte);
        CleanOldFilesUntilUnderLimit(VideoOutputPath(), size);
    } catch (const std::exception& error) {
        Log::Error("Check and clean ads directory failed: {0}", error.what());
    }
}

void UaSdk::MarkUsed(const UaAdvertisement& ad) {
    std::error_code ignored;
    fs::last_write_time(VideoPath(ad), fs::file_time_type::clock::now(), ignored);
}

// ---- Downloads

void UaSdk::Download(const UaAdPtr& ad) {
    downloadTasks.push_back({ad});
    downloadingAds.insert(ad->Id);
}

void UaSdk::OnTickUpdate() {
    if (!currentDownloadTask) {
        if (downloadTasks.empty()) return;
        currentDownloadTask = std::move(downloadTasks.front());
        downloadTasks.pop_front();
    }
    if (currentDownloadTask->IsCompleted) {
        OnDownloadEnded(*currentDownloadTask);
        downloadingAds.erase(currentDownloadTask->Advertisement->Id);
        currentDownloadTask.reset();
    } else if (!currentDownloadTask->IsDownloading) {
        currentDownloadTask->IsDownloading = true;
        DownloadWithRetry(downloadAttempts);
    }
}

void UaSdk::DownloadWithRetry(int attempts) {
    const UaAdvertisement& ad = *currentDownloadTask->Advertisement;
    if (Files::Size(VideoPath(ad)) && !distrustedVideos.contains(ad.VideoName)) return CompleteDownload();
    // A video that finds no room would be fetched again every few seconds, at the player's expense.
    if (!Sdk::FilePathTools::HasRoomFor(largestVideo)) {
        currentDownloadTask->IsFailed = true;
        return CompleteDownload();
    }
    Log::Debug("[UaSdk] Start downloading advertisement {0}", ad.Advertisement->ad_url());
    DownloadVideo(ad.Advertisement->ad_url(), attempts);
}

void UaSdk::DownloadVideo(Text link, int attempts) {
    auto onAnswer = [this, attempts](const HttpAnswer& answer) {
        const bool hasVideo = answer.IsGood() && !answer.body.empty();
        Log::Debug("[UaSdk] Advertisement download result: {0}", hasVideo ? "OK" : answer.Problem());
        if (!hasVideo) return EndAttempt(/*isSaved=*/false, attempts);
        // The game would stand still until megabytes lie on the disk.
        RunOnWorker([path = VideoPath(*currentDownloadTask->Advertisement), bytes = answer.body, attempts] {
            const bool isSaved = SaveVideo(path, bytes);
            RunOnMain([=] { Instance().EndAttempt(isSaved, attempts); });
        });
    };
    // A slow line may take its time. Cut off, it would fetch the same first half again and again.
    Http::Send({.url = link,
                .timeout = downloadStallSeconds,
                .mayTakeLong = true,
                .limit = largestVideo,
                .redirections = mostRedirections},
               {this, onAnswer});
}

// A stalled request and a failed write count as failed attempts, so that neither holds up the queue.
void UaSdk::EndAttempt(bool isSaved, int attempts) {
    if (!currentDownloadTask) return;  // of a run that is over
    if (isSaved) {
        distrustedVideos.erase(currentDownloadTask->Advertisement->VideoName);
        return CompleteDownload();
    }
    if (attempts > 1)
        return UaSdkUtility::DelayCall({this, [this, attempts] { DownloadWithRetry(attempts - 1); }},
                                       downloadRetrySeconds);
    currentDownloadTask->IsFailed = true;
    CompleteDownload();
}

void UaSdk::CompleteDownload() {
    currentDownloadTask->IsCompleted = true;
    currentDownloadTask->IsDownloading = false;
}

}
