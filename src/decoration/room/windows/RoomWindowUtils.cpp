#include "decoration/room/windows/RoomWindowUtils.h"

#include "config/room/TableConfigManage.h"
#include "decoration/room/downloads/DownloadUtils.h"
#include "decoration/room/downloads/MapDownloadMgr.h"
#include "decoration/room/model/RoomHooks.h"
#include "decoration/room/model/RoomManager.h"
#include "platform/App.h"
#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "sdk/api/APIManager.h"
#include "sdk/asset/RoomResSystem.h"
#include "sdk/asset/VersionManager.h"
#include "services/localization/LocalizationManager.h"
#include "services/localization/LocalizeText.h"
#include "services/player/HeadIconUtils.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

// --- Showing

SpritePtr RoomWindowUtils::Cover(int roomId) {
    const auto* room = Config::TableConfigManage::GetTableRoom(roomId);
    return room ? Assets::FindSprite("RoomAtlas", room->mapImgComplete) : nullptr;
}

SpritePtr RoomWindowUtils::Head(int avatarId) {
    return HeadIconUtils::GetHeadIcon({.HeadIconId = avatarId});
}

void RoomWindowUtils::ShowCover(Node& image, int roomId) {
    if (SpritePtr cover = Cover(roomId)) image.Child<Image>("").SetSprite(cover);
}

void RoomWindowUtils::ShowName(Node& label, int roomId) {
    if (const auto* room = Config::TableConfigManage::GetTableRoom(roomId))
        label.Require<LocalizeText>()->SetTerm(room->roomName);
}

void RoomWindowUtils::ShowRate(Node& slider, float rate) {
    slider.Child<Slider>("").SetValue(rate);
    slider.Child<Text>("Label").SetText(Percent(rate));
}

std::string RoomWindowUtils::Percent(float rate) {
    return std::to_string(static_cast<int>(rate * 100)) + "%";
}

// --- Entering

void RoomWindowUtils::Enter(int roomId, Callback<> entered, Callback<> done) {
    auto onAnswer = [roomId, entered, done](bool isSuccess) {
        if (!isSuccess) {
            Log::Error("房间进入失败");
            RoomScreens::Get().ShowHideBubbles(true);  // The player is still in the room before.
            if (!IsOnDevice(roomId)) ShowDownloadError();
            return;
        }
        entered();
        RoomScreens::Get().UpdateBubble();
        RoomScreens::Get().ShowHideBubbles(true);
        done();
    };
    RoomScreens::Get().ShowHideBubbles(false);
    RoomManager::Instance().EnterRoom(roomId, Unowned(onAnswer));
}

// --- Downloading

bool RoomWindowUtils::IsOnDevice(int roomId) {
    return RoomResSystem::IsRoomOnDevice(roomId);
}

bool RoomWindowUtils::CanDownload() {
    return APIManager::Instance().HasNetwork() && !VersionManager::Instance().OfflineMode();
}

bool RoomWindowUtils::RequireNetwork() {
    if (CanDownload()) return true;
    UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupDownLoadFail);
    return false;
}

void RoomWindowUtils::ShowDownloadError() {
    CommonUtils::TellInTurn({.DescString = Localized(RoomResSystem::WhyDownloadFailed()), .HasCloseButton = false});
}

void RoomWindowUtils::CancelDownload(const Object* listener, int roomId) {
    if (App::IsQuitting()) return;  // The downloads end with the program.
    DownloadUtils::RemoveDownloadListeners(listener);
    if (DownloadUtils::HasListeners(roomId)) return;  // An event may be fetching its room ahead.
    DownloadUtils::ClearDownloadTask(roomId);         // comes first, so that nobody takes the abort for a failure
    MapDownloadMgr::Instance().RemoveTask(std::to_string(roomId));
}

}
