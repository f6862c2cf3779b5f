#include "decoration/room/windows/UIPopupDownLoadController.h"

#include "decoration/room/downloads/DownloadUtils.h"
#include "decoration/room/model/RoomManager.h"
#include "platform/scene/Node.h"

namespace Game {

void UIPopupDownLoadController::PrivateAwake() {
    BindClick("Root/ButtonGroup/ButtonDown", [this] { Download(); });
    SetDownloading(false);
}

void UIPopupDownLoadController::OnOpen() {
    RoomWindowUtils::ShowCover(Child("Root/MiddleGroup/Mask/Icon"), args.roomId);
    RoomWindowUtils::ShowName(Child("Root/MiddleGroup/HintGroup/TextHint"), args.roomId);
}

void UIPopupDownLoadController::OnCloseWindow(bool /*destroy*/) {
    if (Child("Root/Slider").IsActiveSelf()) RoomWindowUtils::CancelDownload(this, args.roomId);
}

void UIPopupDownLoadController::SetDownloading(bool isDownloading) {
    Child("Root/ButtonGroup/ButtonDown").SetActive(!isDownloading);
    Child("Root/BgPopupBoandBig/ButtonClose").SetActive(!isDownloading);
    Child("Root/Slider").SetActive(isDownloading);
    OnDownloading(0);
}

void UIPopupDownLoadController::Download() {
    DownloadUtils::DownloadRes({.owner = this,
                                .OnDownloadVersionFileFailed = {this, &UIPopupDownLoadController::OnDownloadFailed},
                                .OnDownloadResFailed = {this, &UIPopupDownLoadController::OnDownloadFailed},
                                .OnDownloadFinished = {this, &UIPopupDownLoadController::OnDownloadFinished},
                                .OnDownloading = {this, &UIPopupDownLoadController::OnDownloading}},
                               args.roomId);
    SetDownloading(true);
}

void UIPopupDownLoadController::OnDownloading(float rate) {
    RoomWindowUtils::ShowRate(Child("Root/Slider"), rate);
}

void UIPopupDownLoadController::OnDownloadFailed() {
    SetDownloading(false);
    RoomWindowUtils::ShowDownloadError();
}

void UIPopupDownLoadController::OnDownloadFinished() {
    CloseNow();
    UIManager::Open<UIPopupDownLoadFinishController>(args);
}

void UIPopupDownLoadFinishController::PrivateAwake() {
    BindClick("Root/ButtonGroup/ButtonOk", [this] { Enter(); });
}

void UIPopupDownLoadFinishController::Enter() {
    CloseNow();
    args.enter ? args.enter() : RoomManager::Instance().UnLockRoom(args.roomId);
}

void UIPopupDownLoadFinishController::OnCloseClicked() {
    args.enter ? CloseNow() : Enter();
}

bool UIPopupDownLoadFinishController::OnBack() {
    OnCloseClicked();
    return true;
}

}
