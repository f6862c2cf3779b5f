#include "decoration/room/ui/UIProgress.h"

#include <algorithm>
#include <utility>

#include "config/NewWorld.h"
#include "config/room/TableConfigManage.h"
#include "decoration/room/model/RoomHooks.h"
#include "decoration/room/model/RoomManager.h"
#include "decoration/room/ui/RoomRewardBoxLogic.h"
#include "decoration/world/model/DecoManager.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizeText.h"

namespace Game {

namespace {

constexpr auto StoryMark = "Slider/Nodes";

}

void UIProgress::OnCreate() {
    GiftBar::OnCreate();
    Child(StoryMark).SetActive(false);
    SetValue(0);
}

int UIProgress::AreaOf(int roomId) {
    return Config::isNewWorld() ? DecoManager::Instance().GetAreaIdByRoomId(roomId) : -1;
}

// --- Showing

void UIProgress::ShowSlider(int roomId) {
    moving.Kill();
    SetCanClick(true);
    SetRewardShow(false);
    const Config::TableRoom* room = Config::TableConfigManage::GetTableRoom(roomId);
    if (room) Child("Title").Require<LocalizeText>()->SetTerm(room->roomName);
    if (CountsForArea(roomId)) return ShowArea(AreaOf(roomId));

    RoomManager::Progress progress = RoomManager::Instance().GetRoomProgress(roomId);
    SetValue(progress.Rate());
    ShowCounts(progress.decNum, progress.count);
    if (!room) return;
    ShowStoryMarks(*room, progress.count);
    const bool isTaken = RoomRewardBoxLogic::IsBoxTaken(roomId);
    ShowRewards(isTaken ? ResList() : ResData::FromLists(room->rewardId, room->rewardNum));
}

void UIProgress::ShowArea(int areaId) {
    const DecoManager& deco = DecoManager::Instance();
    int finished = deco.GetCurrentRewardFinishedNodeCount(areaId),
        required = deco.GetNextRewardRequiredNodeCount(areaId);
    SetValue(ShareOf(finished, required));
    ShowCounts(finished, required < 1 ? finished : required);
    const DecoTables::TableAreaRewarad* row = deco.GetNextAreaRewardConfig(areaId);
    ShowRewards(row ? ResData::FromLists(row->rewardId, row->rewardNum) : ResList());
}

void UIProgress::ShowStoryMarks(const Config::TableRoom& room, int needed) {
    constexpr int barWidth = 620;
    for (const Ref<Node>& mark : std::exchange(storyItems, {}))
        if (mark) mark->DestroyNow();
    if (RoomMapScreens::Get().IsOldUserLimit(room.id)) return;
    int stride = needed > 0 ? barWidth / needed : 0;
    for (int count : room.storyPos) {
        Node* mark = Node::Copy(Child(StoryMark), &Child("Slider"));
        mark->SetActive(true);
        mark->Child<Text>("Text").SetText(Utils::FormatNumber(count));
        mark->SetAnchoredPosition({static_cast<float>(stride * count - barWidth / 2), 0});
        storyItems.emplace_back(mark);
    }
}

// --- Moving

void UIProgress::UpdateSlider(const Config::TableRoomNode& row) {
    CountsForArea(row.roomId) ? UpdateSliderB(AreaOf(row.roomId)) : UpdateSliderA(row.roomId);
}

void UIProgress::UpdateSliderA(int roomId) {
    RoomManager::Progress progress = RoomManager::Instance().GetRoomProgress(roomId);
    ShowCounts(progress.decNum, progress.count);
    MoveTo(progress.Rate());
}

void UIProgress::UpdateSliderB(int areaId, Callback<> endCall) {
    const DecoManager& deco = DecoManager::Instance();
    int finished = deco.GetCurrentRewardFinishedNodeCount(areaId) + 1,
        required = deco.GetNextRewardRequiredNodeCount(areaId);
    ShowCounts(finished, required < 1 ? finished : required);
    MoveTo(ShareOf(finished, required));
    moving.OnEnd(std::move(endCall));
}

void UIProgress::SetSliderFull() {
    moving.Kill();
    SetValue(1);
    MarkTaken(false);  // the player sees it open only now
}

void UIProgress::MoveTo(float share) {
    constexpr float seconds = 1;
    moving.Kill();
    moving = Tween::Float(Child<Slider>("Slider").Value(), share, seconds, {this, &UIProgress::SetValue});
}

void UIProgress::SetValue(float share) {
    share = std::clamp(share, 0.f, 1.f);
    Child<Slider>("Slider").SetValue(share);
    Child<Text>("Slider/Text").SetText(Format("{0}%", static_cast<int>(share * 100)));
}

}
