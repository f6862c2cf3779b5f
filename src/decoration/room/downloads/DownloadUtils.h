#pragma once
#include "framework/Game.h"
#include "platform/core/Callback.h"

namespace Game {

// Hears how a room's download goes. Exactly one of the first three ends it.
struct DownloadingListener {
    const Object* owner = nullptr;  // identifies the listener
    Callback<> OnDownloadVersionFileFailed = {};
    Callback<> OnDownloadResFailed = {};
    Callback<> OnDownloadFinished = {};
    Callback<float /*progress*/> OnDownloading = {};
};

// Downloads the bundles of a room. All who ask for the same room share one download.
//
//   DownloadUtils::DownloadRes({.owner = this, .OnDownloadFinished = {this, &House::Enter}}, roomId);
class DownloadUtils {
public:
    enum class Status : int { Missing, Downloading, Ready };

    static void DownloadRes(DownloadingListener listener, int roomId);  // never answers inside this call
    static bool HasDownloadTask(int roomId);
    static bool HasListeners(int roomId);
    static bool IsRoomResReady(int roomId);  // false also if the server has newer files
    static Status GetStatus(int roomId);
    static void RemoveDownloadListeners(const Object* owner);  // The downloads go on.
    static void ClearDownloadTask(int roomId);                 // Nobody hears of that download any more.
};

}
