#include "home/settings/UIPopupSetHeadController.h"

#include "common/events/EventEnum.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/ProfileTables.h"
#include "home/settings/HeadRedPoints.h"
#include "home/settings/UIPopupSetController.h"
#include "platform/views/Views.h"
#include "platform/widgets/Image.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Profile.h"
#include "services/player/HeadIconUtils.h"

namespace Game {
namespace {

bool CanUseHead(const Config::TableAvatar* row) {
    return row && (!row->isNeedCollect || SavedHome().avatarData->collectedAvatarList.Contains(row->id));
}

}

void UIPopupSetHeadController::PrivateAwake() {
    BindClick("Root/OKButton", [this] { Confirm(); });
}

void UIPopupSetHeadController::OnOpen() {
    BuildCells();
    Mark(SavedHome().avatarData->avatarIconId);
}

void UIPopupSetHeadController::BuildCells() {
    Node& content = Child("Root/ScrollView/Viewport/Content");
    content.DestroyChildren();
    choiceObjs.clear();
    for (const Config::TableAvatar& row : Config::GlobalConfigManager::Avatars()) {
        Node* cell = CanUseHead(&row) ? Views::Create("Home/UIPopupSetHeadCell", &content) : nullptr;
        if (!cell) continue;
        int id = row.id;
        AvatarViewState head{.HeadIconId = id, .HeadIconFrameId = AvatarViewState::NoFrame};
        cell->SetName(Format("Head{0}", id));
        cell->Child<Image>("Head").SetSprite(HeadIconUtils::GetHeadIcon(head));
        cell->Child<Image>("BG").SetSprite(HeadIconUtils::GetHeadIconFrame(head));
        cell->Child("RedPoint").Attach<UIPopupSetHeadCellRedPoint>()->Init(id);
        choiceObjs[id] = &cell->Child("Choice");
        BindClick(
            "", [this, id] { OnCellClicked(id); }, cell);
    }
}

void UIPopupSetHeadController::OnCellClicked(int avatarId) {
    if (SavedHome().avatarData->unViewedAvatarList.Remove(avatarId)) EventEnum::GET_NEW_HEAD.Raise(avatarId);
    Mark(avatarId);
}

void UIPopupSetHeadController::Mark(int avatarId) {
    headIconId = avatarId;
    for (auto& [id, mark] : choiceObjs) mark->SetActive(id == avatarId);
}

void UIPopupSetHeadController::Confirm() {
    StorageAvatar& avatar = *SavedHome().avatarData;
    if (headIconId != avatar.avatarIconId && CanUseHead(Config::GlobalConfigManager::GetTableAvatar(headIconId))) {
        avatar.avatarIconId = headIconId;
        EventEnum::UPDATE_HEAD.Post(HeadIconUtils::GetViewState(avatar));
    }
    OnCloseClicked();
}

void UIPopupSetHeadController::OnCloseClicked() {
    AnimCloseWindow([] { UIManager::Open<UIPopupSetController>(); });
}

}
