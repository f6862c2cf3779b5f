#pragma once
#include "decoration/room/windows/RoomWindowUtils.h"
#include "ui/windows/Window.h"

namespace Game {

struct RoomDownloadArgs {
    int roomId = -1;
    Callback<> enter;  // goes in when the player wants to; without it the room is unlocked
};

class RoomDownloadWindow : public Window<RoomDownloadArgs> {
public:
    int RoomId() const { return args.roomId; }
};

// Offers the download of one room and shows its progress.
class UIPopupDownLoadController : public RoomDownloadWindow {
public:
    void PrivateAwake() override;
    void OnCloseWindow(bool destroy) override;

private:
    void OnOpen() override;
    void SetDownloading(bool isDownloading);
    void Download();
    void OnDownloading(float rate);
    void OnDownloadFailed();
    void OnDownloadFinished();
};

// Tells that the room has arrived. Every way of closing it unlocks a room, but only the button leads into one that the
// player was on the way to.
class UIPopupDownLoadFinishController : public RoomDownloadWindow {
public:
    void PrivateAwake() override;
    void OnCloseClicked() override;
    bool OnBack() override;

private:
    void Enter();
};

// Tells that a room cannot be downloaded without a network.
class UIPopupDownLoadFailController : public Window<> {};

}
