#include "game/merge/screen/BagButton.h"

#include "common/events/EventEnum.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/FunctionUnlock.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/board/MergePromptManager.h"
#include "game/merge/model/Shorthands.h"
#include "game/merge/popups/Bag.h"
#include "game/merge/rules/Hints.h"
#include "platform/animation/Animator.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Button.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/widgets/RedDot.h"
#include "ui/widgets/Replay.h"

namespace Game {

namespace {

bool IsThere() {
    return FunctionUnlock::IsOpen(FuncUnlockType::Bag);
}

}

void BagButton::Bind(MergeBoard& view) {
    board = &view;
    view.AddEventObject(&GetNode());
    Child<Button>("").clicked.Add(
        {this, [] {
             for (auto target : {GuideTargetType::MergeBoardFullGuideBag, GuideTargetType::MergeBoardGuideBag})
                 GuideSubSystem::Instance().FinishCurrent(target);
             if (IsThere()) TapBag();
         }});
    Child<RedDot>("RedPoint").Watch([] { return Model().GetBagCount(Board); });
    MergeEvent::MERGE_BOARD_DRAGIN.Listen({this, &BagButton::OnDragIn});
    MergeEvent::MERGE_BOARD_POINTERUP.Listen({this, &BagButton::OnDrop});
    MergeEvent::MERGE_BOARD_REFRESH.Listen({this, &BagButton::OnBoardChanged});
    ExperenceModel::Instance().levelRaised.Add(LevelRaisedOrder::Bag, {this, [this](int) { Refresh(); }});
    EventEnum::TASK_COMPLETE_REFRESH.Listen({this, &BagButton::Refresh});
    Refresh();
}

void BagButton::Refresh() {
    GetNode().SetActive(IsThere());
    // Its neighbour takes the place while there is no bag.
    constexpr float width = 512, room = 114, left = 128;
    GetNode().Parent()->Child("TaskBtn").SetInset(Node::Edge::Left, left, IsThere() ? width : width + room);
    PlayBagAnim("normal");
}

void BagButton::PlayBagAnim(std::string_view state) {
    if (auto* animator = Child("Icon").Get<Animator>()) animator->Play(state);
}

bool BagButton::IsHeldFree() const {
    return IsThere() && board && board->BoardId() == Board && board->IsHolding() &&
           Model().IsOpen(board->ActiveIndex(), Board);
}

void BagButton::Swell(bool isAwaiting) {
    float scale = isAwaiting ? 1.2f : 1;
    if (GetNode().LocalScale().x == scale) return;
    GetNode().SetLocalScale(scale);
    Child("vfx_mergeing").SetActive(isAwaiting);
}

void BagButton::OnDragIn(Node* belowFinger) {
    Swell(IsHeldFree() && belowFinger == &GetNode());
}

// Comes before the board decides about the drop: what is in the bag by then does not come back.
void BagButton::OnDrop(Node* belowFinger) {
    Swell(false);
    if (!IsHeldFree() || belowFinger != &GetNode()) return;
    auto refuse = [this](const char* key) {
        MergePromptManager::Instance().ShowKey(key, GetNode().Position() + Vec3{0, 0.7f, 0}, 1);
    };
    switch (BoardRules::PutIntoBag(board->ActiveIndex())) {
        case BoardRules::Stowed::NoItem: return;
        case BoardRules::Stowed::SurpriseBox: return refuse("SurpriseBox_notinbag");
        case BoardRules::Stowed::StillOpening: return refuse("ui_tips_chest_drop_package");
        case BoardRules::Stowed::BagFull: return refuse("UI_inventory_full");
        case BoardRules::Stowed::Stored: break;
    }
    AudioManager::PlaySound(SoundId::Bag);
    Replay(*GetNode().Find("vfx_merge"));
    Tween::Scale(GetNode(), {1.15f, 0.85f, 1}, 0.07f)
        .OnEnd({this, [this] { Tween::Scale(GetNode(), 1, 0.2f).SetEase(Ease::OutBack); }});
}

// New things keep coming, and there is no room.
void BagButton::OnBoardChanged(const CellChange& change) {
    RefreshItemSource source = change.source;
    bool isNew = source == RefreshItemSource::product || source == RefreshItemSource::timeProduct ||
                 source == RefreshItemSource::rewards || source == RefreshItemSource::deathAdd;
    if (!isNew || !Model().MergeBoardIsFull(Board)) return;
    auto& reports = GameBIManager::Instance();
    auto& data = UserData::Instance();
    if (BoardRules::CalculateAutoTip(Board, /*filterTask=*/true).empty())
        reports.SendGameEvent(Protocol::GAME_EVENT_MERGE_EVENT_GAME_FULL, Model().IsBagFull(Board) ? "1" : "0");
    reports.SendGameEvent(Protocol::GAME_EVENT_CHECKERBOARD1, std::to_string(data.GetRes(UserData::Energy)),
                          std::to_string(data.GetRes(UserData::Diamond)), std::to_string(data.GetRes(UserData::Coin)));
    PlayBagAnim("loop");
}

}
