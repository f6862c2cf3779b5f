#pragma once
#include <string>

namespace Game {

// One-line commands that options and panels share.
struct DebugCmdExecute {
    static void QuitApp();       // The save is written as on any quit.
    static void ClearStorage();  // empties the five roots, but neither saves nor quits
    static void ClearPopupInterval() {}

    // These two play an ad outside the game's rules, and grant nothing.
    static void TryShowInterstitial();
    static void TryShowRewardedVideo();
    static std::string GetAdBufferStatus();

    static void SetRenderTextureAntiAliasing(int level);  // redraws every camera's texture with it
};

}
