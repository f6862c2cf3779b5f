#include "decoration/room/ui/RoomTimeLineManager.h"

#include <algorithm>
#include <utility>

#include "config/room/TableConfigManage.h"
#include "decoration/room/model/RoomHooks.h"
#include "decoration/room/model/RoomManager.h"
#include "home/window/UIHomeMainController.h"
#include "platform/core/Log.h"
#include "platform/views/Views.h"
#include "ui/windows/UIRoot.h"

namespace Game {

namespace {

void ShowTimeLineStep(int nodeId) {
    Room* room = RoomManager::Instance().CurrentInRoom();
    if (!room) return;
    if (nodeId == RoomTimeLineManager::ChildNodesStep)
        room->UpdateChildNodesStatus(/*isShow=*/false);
    else
        room->GetItem(nodeId, {.change = true});
}

void LeaveCloseUp() {
    RoomManager& rooms = RoomManager::Instance();
    if (std::exchange(rooms.IsShowDetailRoom, false) && rooms.CurrentInRoom()) {
        rooms.CurrentInRoom()->UpdateDetailNodesStatus(/*isShow=*/false);
        RoomScreens::Get().UpdateBubble();
    }
    RoomScreens::Get().ShowHideBubbles(false);
}

}

void RoomTimeLineManager::PlayRoomAnim(int roomId, Callback<> callBack) {
    StopRoomAnim(Furniture::AsItIs);
    InitData();
    const Config::TableRoomAnimTimeLine* row = Config::TableConfigManage::GetRoomAnimTimeLine(roomId);
    if (!row) {
        Log::Error("RoomAnim null {0}", roomId);
        return callBack();
    }
    if (RoomManager::Instance().IsDetailRoom(roomId)) LeaveCloseUp();
    tableConfig = *row;
    animCallAction = std::move(callBack);
    isPlayAnim = true;
    StopAll(this);
    sound = RoomSound::Play(row->sound);
    Start(this, PlayShow());
}

Routine RoomTimeLineManager::PlayShow() {
    constexpr double starSeconds = 1.5;
    RoomManager& rooms = RoomManager::Instance();
    if (!tableConfig.showTimeLine.empty()) {
        rooms.StopEffect();
        rooms.ClearAllGraphic();
        rooms.ShowAllOldItem();
        for (size_t i = 0; i < std::min(tableConfig.showTimeLine.size(), tableConfig.showRoomNode.size()); ++i)
            Start(this, DelayFunction(tableConfig.showTimeLine[i], tableConfig.showRoomNode[i]));
        co_await Seconds(tableConfig.showTime);
        if (Room* room = rooms.CurrentInRoom()) room->ReceiveDetailNodes();
        PlayRoomEffect(0);
        co_await Seconds(starSeconds);
    }
    Finish();
}

Routine RoomTimeLineManager::DelayFunction(float time, int nodeId) {
    if (time > 0) co_await Seconds(time);
    ShowTimeLineStep(nodeId);
}

void RoomTimeLineManager::StopRoomAnim(Furniture furniture) {
    if (!isPlayAnim) return;
    StopAll(this);
    if (furniture == Furniture::Restored)
        for (int nodeId : tableConfig.showRoomNode)
            if (nodeId != ChildNodesStep) RoomManager::Instance().GetRoomNode(nodeId);
    Finish();
}

// The callback comes last, because it may start another show.
void RoomTimeLineManager::Finish() {
    sound.Stop();
    if (RoomManager::Instance().IsDetailRoom(tableConfig.roomId)) RoomScreens::Get().ShowHideBubbles(true);
    Callback<> callBack = animCallAction;
    InitData();
    callBack();
}

void RoomTimeLineManager::InitData() {
    isPlayAnim = false;
    animCallAction = {};
    tableConfig = {};
    sound = {};
}

void RoomTimeLineManager::PlayRoomEffect(float delay) {
    if (!UIHomeMainController::mainController) return;
    After(nullptr, delay, [] {
        constexpr double seconds = 5;
        Node* effect = Views::TryCreate("Prefabs/Effects/vfx_Stars_001", UIRoot::Instance().mRootCanvas);
        if (!effect) return;
        effect->SetFirstSibling();
        effect->SetActive(true);
        effect->DestroyAfter(seconds);
    });
}

}

template class Framework::Manager<Game::RoomTimeLineManager>;
