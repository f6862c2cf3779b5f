#pragma once
#include "decoration/room/windows/RoomWindowUtils.h"
#include "ui/windows/Window.h"

namespace Game {

// Offers the download of one room and shows its progress. Nothing in the game opens it at present.
class UIPopupDownLoadController : public Window<RoomArgs> {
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

// Tells that the room has arrived. Every way of closing it unlocks the room.
class UIPopupDownLoadFinishController : public Window<RoomArgs> {
public:
    void OnCloseClicked() override;
    bool OnBack() override;
};

// Tells that a room cannot be downloaded without a network.
class UIPopupDownLoadFailController : public Window<> {};

}
