#include "game/merge/screen/RewardQueueButton.h"

#include <algorithm>

#include "common/view/ShieldButtonOnClick.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/board/MergePromptManager.h"
#include "game/merge/finder/MergeResourceManager.h"
#include "game/merge/guide/MergeGuideLogic.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/Shorthands.h"
#include "game/merge/rules/Collecting.h"
#include "game/rewards/FlyObjectManager.h"
#include "platform/scene/Layout.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "services/audio/AudioManager.h"
#include "services/settings/SettingManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/widgets/RedDot.h"

namespace Game {

namespace {

// The first parcel waits until the tree that is taught has grown.
bool IsHeldBack(int id) {
    constexpr int parcel = 1001, tree = 100004, lesson = 281;
    return id == parcel && !GuideSubSystem::Instance().isFinished(lesson) &&
           Model().GetMergeItemCounts(Board).Get(tree) > 0;
}

}

void RewardQueueButton::Bind(MergeBoard& view) {
    board = &view;
    CommonUtils::SetShieldButUnEnable(&GetNode());  // fast fingers are welcome
    Child<Button>("").clicked.Add({this, &RewardQueueButton::OnClickRewardBtn});
    GuideSubSystem::Instance().RegisterTarget(GuideTargetType::GetReward, &GetNode());
    MergeEvent::MERGE_REWARD_REFRESH.Listen({this, [this] {
                                                 Refresh();
                                                 MergeEvent::MERGE_BOARD_REFRESH.Post({});
                                             }});
    FlyObjectManager::Instance().AddTarget({this, [this](int id) -> Node* {
                                                if (UserData::IsResource(id)) return nullptr;
                                                Refresh();  // it may be the first one
                                                return &GetNode();
                                            }});
    Refresh();
}

void RewardQueueButton::Refresh() {
    int count = Model().GetRewardCount(Board);
    bool appears = count > 0 && !GetNode().IsActiveSelf();
    GetNode().SetActive(count > 0);
    if (count < 1) return;
    if (appears) RebuildNow(*GetNode().Parent());  // a flight may be about to aim at it
    Child<RedDot>("Root/RedPoint").SetCount(count);
    if (const TableMergeItem* row = RowOf(Model().GetRewardItem(0, Board)))
        Child<Image>("Root/Icon").SetSprite(UserData::GetResourceIcon(row->id));
    if (GetNode().IsActive()) MergeGuideLogic::Instance().CheckGetReward();
}

void RewardQueueButton::GuardPlace(Vec3 place) {
    constexpr double seconds = 1.5;
    Node* strip = GetNode().Parent()->Parent()->Parent();
    Node* guard = strip ? strip->Find("AfterReward") : nullptr;
    if (!guard) return;
    guard->SetPosition(place);
    guard->SetActive(true);
    After(guard, seconds, [guard] { guard->SetActive(false); });
}

void RewardQueueButton::OnClickRewardBtn() {
    constexpr float promptScale = 1.5f;
    MergeItemPtr item = Model().GetRewardItem(0, Board);
    if (!item || !board || IsHeldBack(item->id)) return;
    Vec3 from = GetNode().Position();
    BoardRules::TakenReward taken = BoardRules::TakeFirstReward(std::max(board->ActiveIndex(), 0), from);
    int id = taken.itemId, cell = taken.cell;
    if (id < 0) return MergePromptManager::Instance().ShowTextPrompt(from, promptScale);

    board->SelectFocus(-1);
    MergeEvent::MERGE_BORAD_SELECTED_GRID.Raise({.board = Board});  // the bar shows nothing
    AudioManager::PlaySound(SoundId::Produce);
    if (cell >= 0)
        FlyObjectManager::Instance().FlyObject(
            id, from, board->IndexToPosition(cell),
            {this, [cell, id, wanted = MergeResourceManager::Instance().ResourcesTableMerge()] {
                 ShakeManager::ShakeLight();
                 MergeEvent::MERGE_BOARD_REFRESH.Raise({Board, cell, -1, RefreshItemSource::rewards, id});
                 MergeGuideLogic::Instance().CheckMergeGuide();
                 if (wanted)
                     MergeResourceManager::Instance().GetMergeResource(wanted,
                                                                       MergeResourceManager::Search::SourcesAndItem);
             }});
    Refresh();
    if (!GetNode().IsActiveSelf() && !GuideSubSystem::Instance().IsShowingGuide()) GuardPlace(from);
    GuideSubSystem::Instance().FinishCurrent(GuideTargetType::GetReward, std::to_string(id));
    MergeResourceManager::Instance().CancelMergeResource(MergeSourcesType::Reward);
}

}
