#include "decoration/room/ui/bubbles/BubbleData.h"

#include "config/room/TableConfigManage.h"
#include "decoration/room/model/RoomManager.h"
#include "services/localization/LocalizeText.h"
#include "services/player/RedPointManager.h"

namespace Game {

BubbleData::BubbleData(const Node& parent, const std::string& path, UIType type) : uiType(type) {
    if (type == UIType::Theme) bubbleObj = parent.Find(path + "/HintGroup");
    if (type == UIType::Room) bubbleObj = parent.Find(path + "/BubbleNewUnlock");
    HideBubble();
}

void BubbleData::ShowHideBubble(bool isShow, ShowType) const {
    if (bubbleObj) bubbleObj->SetActive(isShow);
}

void BubbleData::UpdateBubble(UIType) const {
    if (uiType == UIType::Theme) ShowHideBubble(RedPointManager::IsRedPoint(RedPointType::Theme));
    if (uiType != UIType::Room || !bubbleObj) return;
    const auto* room = Config::TableConfigManage::GetTableRoom(RoomManager::Instance().CanUnLockNewRoom());
    ShowHideBubble(room != nullptr, ShowType::unlock);
    if (Node* title = bubbleObj->FindDeep("Text"); title && room)
        title->Require<LocalizeText>()->SetTerm(room->roomName);
}

}
