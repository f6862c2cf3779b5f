#pragma once
#include "decoration/world/camera/FollowTargetBase.h"
#include "decoration/world/downloads/AssetCheckManager.h"
#include "platform/time/Timers.h"

namespace Game {

// The sign over an area whose bundles are missing: a download button, and a bar while the download runs. After a
// failure the button returns, with a word to whoever has asked; after success the sign hides. The download goes on
// while the sign is hidden.
class AreaDownloadOverlay : public FollowTargetBase {
public:
    void SetData(int id) { areaId = id; }
    int AreaId() const { return areaId; }
    void Show();
    void Hide();
    void DownloadAreaRes();  // by itself
    void DownloadAsked();    // by the player
    bool IsDownloading() const { return progressTimer.IsRunning(); }

    void OnCreate() override;

protected:
    virtual void OnNoNetwork();
    virtual void OnDownloadEnded(bool success) = 0;
    void ShowFailure(bool shown);

    int areaId = 0;

private:
    Vec3 KeepClear(Vec3 position) override;
    float StepBelowCall(const Rect& own);
    void SetTerms();
    void OnDownloadClicked();
    void ShowDownloadButton(bool shown);
    void UpdateProgress(float progress);
    void EndDownload(bool success);

    TimerHandle progressTimer;
    bool hasPlayerAsked = false;
    float shownProgress = 0;
    float shown = 0;  // 0 shrunk away, 1 whole
    float belowCall = 0;
};

// The overlay that an area's view creates. It also downloads when the download pop-up asks for its area, and by itself
// what the player needs soon, again and again until it is here. So whatever a start did not wait for comes while they
// play.
class UIAreaLoadingComponent : public AreaDownloadOverlay {
public:
    static UIAreaLoadingComponent* Create(int areaId, Node* parent);  // out of sight until it follows a point

    void OnCreate() override;
    void OnShow() override;

private:
    void TryLater();
    void OnStartAreaDownload(int askedAreaId, Callback<bool> callback);
    void OnNoNetwork() override;
    void OnDownloadEnded(bool success) override;

    TimerHandle nextTry;
    Callback<bool> downloadCompleteCallback;
};

// A plainer overlay that opens no dialog and leaves the streaming alone.
class UIAreaLockComponent : public AreaDownloadOverlay {
    void OnDownloadEnded(bool success) override;
};

}
