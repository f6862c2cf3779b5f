#include "decoration/room/windows/UIChooseRoomController.h"

#include <algorithm>

#include "common/events/EventEnum.h"
#include "common/view/ScreenShape.h"
#include "decoration/room/model/RoomManager.h"
#include "decoration/room/windows/ChoseRoomItem.h"
#include "game/economy/UserData.h"
#include "platform/core/Format.h"
#include "platform/widgets/ListView.h"
#include "platform/widgets/Text.h"
#include "platform/widgets/Toggle.h"
#include "sdk/core/Utils.h"
#include "services/audio/AudioManager.h"
#include "store/window/UIStoreController.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

namespace {

constexpr const char *MainList = "Root/Scroll View", *ActivityList = "Root/Scroll View2";
constexpr const char* ActivityContent = "Root/Scroll View2/Viewport/Content";
constexpr const char *MainTab = "Root/TaggleGroup/MainToggle", *ActivityTab = "Root/TaggleGroup/BranchToggle";
constexpr float RoomRowHeight = 540;

int RoomOfRow(const Config::Ints& roomIds, int row) {
    return roomIds[static_cast<size_t>(std::max(static_cast<int>(roomIds.size()) - 1 - row, 0))];
}

}

void UIChooseRoomController::PrivateAwake() {
    ScreenShape::NotchAdapte(&Child("Root"));
    BindClick("Root/TopGroup/CurrencyBarGroup/ButtonAdd", [] { UIStoreController::OpenUI("", ShowArea::Gem); });
    auto close = [this] {
        AudioManager::PlaySound("sfx_ui_inferface_close");
        CloseNow();
    };
    BindClick("Root/TopGroup/ButtonSet", close);
    Child<ListView>(MainList).bind = {this, &UIChooseRoomController::OnItemRender};
    BindValueChange(MainTab, [this](bool isOn) { ShowTab(isOn); });
    BindValueChange(ActivityTab, [](bool isOn) {
        if (isOn) GuideSubSystem::Instance().FinishCurrent(GuideTargetType::ThemeDecorationChooseActivity);
    });
    Node* tab = &Child(ActivityTab);
    GuideSubSystem::Instance().RegisterTarget(GuideTargetType::ThemeDecorationChooseActivity, tab,
                                              {.topLayers = {tab}});
    EventEnum::UserDataUpdate.Listen({this, [this](int) { UpdateScrollView(); }});
}

void UIChooseRoomController::OnOpen() {
    RoomManager& rooms = RoomManager::Instance();
    rooms.CanUnLockNewRoom(RoomManager::Offer::InWindow);
    if (const Config::TableRoomChapter* chapter = rooms.CurRoomChapter()) {
        Child<ListView>(MainList).SetCount(static_cast<int>(chapter->roomIds.size()));
        BuildActivityList(chapter->activityRoomIds);
        UpdateScrollView();
    }
    bool isMain = rooms.IsMainRoom(args.roomId) || !rooms.IsActivityRoom(args.roomId);
    Child<Toggle>(isMain ? MainTab : ActivityTab).SetOnSilently(true);
    ShowTab(isMain);
    constexpr auto lesson = GuideTriggerPosition::ThemeDecorationChooseActivity;
    if (!GuideSubSystem::Instance().isFinished(lesson)) GuideSubSystem::Instance().Trigger(lesson);
}

void UIChooseRoomController::ShowTab(bool isMain) {
    Child(MainList).SetActive(isMain);
    Child(ActivityList).SetActive(!isMain);
}

void UIChooseRoomController::OnItemRender(int index, Node& view) {
    int roomId = RoomOfRow(RoomManager::Instance().CurRoomChapter()->roomIds, index);
    view.SetName(Format("Room{0}", roomId));
    view.Require<ChoseRoomItem>()->InitData(roomId, args.roomId);
}

void UIChooseRoomController::BuildActivityList(const Config::Ints& roomIds) {
    Node& content = Child(ActivityContent);
    content.SetSize({content.Size().x, static_cast<float>(roomIds.size()) * RoomRowHeight});
    for (int row = 0; row < std::ssize(roomIds); ++row) {
        int roomId = RoomOfRow(roomIds, row);
        std::string name = Format("Room{0}", roomId);
        Node* view = content.Find(name);
        if (!view) view = Node::Copy(content.Child("RoomItem2"), &content);
        view->SetName(name);
        view->SetInset(Node::Edge::Top, static_cast<float>(row) * RoomRowHeight, RoomRowHeight);
        view->SetActive(true);
        view->Require<ChoseRoomItem>()->InitData(roomId, args.roomId);
    }
}

// Returns the position of the room to download, or else of the last unlocked one. The last room is never chosen.
int UIChooseRoomController::FocusOf(const Config::Ints& roomIds) const {
    for (int i = static_cast<int>(roomIds.size()) - 2; i > 0; --i) {
        int id = roomIds[static_cast<size_t>(i)];
        if (args.roomId > 0 ? id == args.roomId : RoomManager::Instance().IsUnLock(id)) return i;
    }
    return 0;
}

void UIChooseRoomController::UpdateScrollView() {
    Child<Text>("Root/TopGroup/CurrencyBarGroup/Text")
        .SetText(Utils::FormatNumber(UserData::Instance().GetRes(UserData::Diamond)));
    for (ChoseRoomItem* item : GetNode().GetInChildren<ChoseRoomItem>()) item->UpdateUI();
    const Config::TableRoomChapter* chapter = RoomManager::Instance().CurRoomChapter();
    if (!chapter) return;

    auto rowOfFocus = [this](const Config::Ints& ids) { return static_cast<int>(ids.size()) - 1 - FocusOf(ids); };
    Child<ListView>(MainList).ScrollTo(std::max(rowOfFocus(chapter->roomIds) - 1, 0));
    int top = rowOfFocus(chapter->activityRoomIds) - (ScreenShape::IsLE_16_10() ? 0 : 1);
    Child(ActivityContent).SetAnchoredPosition({0, static_cast<float>(std::max(top, 0)) * RoomRowHeight});
}

}
