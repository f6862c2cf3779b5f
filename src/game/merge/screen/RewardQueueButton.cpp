#include "game/merge/screen/RewardQueueButton.h"

#include <algorithm>
#include <map>

#include "common/view/ShieldButtonOnClick.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/board/MergePromptManager.h"
#include "game/merge/finder/MergeResourceManager.h"
#include "game/merge/guide/MergeGuideLogic.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/Shorthands.h"
#include "game/merge/rules/Collecting.h"
#include "game/orders/strip/BaseOrderArea.h"
#include "game/orders/strip/BaseOrderController.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "platform/core/Clock.h"
#include "platform/scene/Layout.h"
#include "platform/scene/Node.h"
#include "platform/time/Routine.h"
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

// Stands in for the button once the last item has left it, and takes the taps of a finger that goes on before they hit
// what has moved there. An order that can be served there waits only until the finger rests.
class AfterReward : public Component {
public:
    static void Guard(const Node& button, float x) {
        Node* strip = button.Parent()->Parent()->Parent();
        Node* guard = strip ? strip->Find("AfterReward") : nullptr;
        if (!guard) return;
        guard->SetPosition({x, guard->Position().y});
        guard->SetActive(true);
        guard->Require<AfterReward>()->Begin();
    }

    void OnCreate() override {
        CommonUtils::SetShieldButUnEnable(&GetNode());  // every tap counts
        Child<Button>("").clicked.Add({this, [this] { touched = Clock::GameTime(); }});
    }
    void OnHide() override { GetNode().SetActive(false); }  // with the screen, too: Watch has ended then

private:
    void Begin() {
        touched = Clock::GameTime();
        Start(this, Watch());
    }
    Routine Watch() {
        constexpr double resting = 0.4, longest = 1.5;
        while (Clock::GameTime() - touched < (HidesReadyOrder() ? resting : longest)) co_await NextFrame();
        GetNode().SetActive(false);
    }
    bool HidesReadyOrder() const {
        const BaseOrderController* orders = BaseOrderController::Instance();
        return orders && std::ranges::any_of(orders->OrderAreas(), [this](const BaseOrderArea* card) {
                   Vec3 mine[4], its[4];
                   GetNode().GetWorldCorners(mine);
                   card->GetNode().GetWorldCorners(its);
                   return card->IsComplteTask() && its[0].x < mine[2].x && mine[0].x < its[2].x;
               });
    }
    double touched = 0;
};

}

void RewardQueueButton::Bind(MergeBoard& view) {
    board = &view;
    CommonUtils::SetShieldButUnEnable(&GetNode());  // fast fingers are welcome
    Child<Button>("").clicked.Add({this, &RewardQueueButton::OnClickRewardBtn});
    GuideSubSystem::Instance().RegisterTarget(GuideTargetType::GetReward, &GetNode());
    MergeEvent::MERGE_REWARD_REFRESH.Listen({this, &RewardQueueButton::RefreshSoon});
    FlyObjectManager::Instance().AddTarget({this, [this](int id) -> Node* {
                                                if (UserData::IsResource(id)) return nullptr;
                                                Await();
                                                return &GetNode();
                                            }});
    Refresh();
}

// Many rewards may come in one step, and a flight may take them over before it ends.
void RewardQueueButton::RefreshSoon() {
    if (refreshing.IsRunning()) return;
    refreshing = After(this, 0, [this] {
        Refresh();
        MergeEvent::MERGE_BOARD_REFRESH.Post({});
    });
}

// The first item to come finds the button there, but empty. One that has counted already counts again as it lands.
void RewardQueueButton::Await() {
    if (Model().GetRewardCount(Board) < 1) return;
    RefreshSoon();
    if (GetNode().IsActiveSelf()) return;
    GetNode().SetActive(true);
    RebuildNow(*GetNode().Parent());  // the flight is about to aim at it
}

// The queue without what still flies here, or stands in a window that is about to send it: the newest of their kind.
RewardQueueButton::Items RewardQueueButton::Landed() const {
    const CurrencyGroupManager& bars = CurrencyGroupManager::Instance();
    std::map<int, int> seen;
    Items landed;
    for (int place = Model().GetRewardCount(Board); place-- > 0;) {
        const MergeItemPtr item = Model().GetRewardItem(place, Board);
        if (++seen[item->id] <= bars.GetExpected(item->id)) continue;
        landed.first = item;
        ++landed.count;
    }
    return landed;
}

void RewardQueueButton::Refresh() {
    const Items landed = Landed();
    // Once it is there, it waits for what is still to come.
    GetNode().SetActive(landed.count > 0 || (GetNode().IsActiveSelf() && Model().GetRewardCount(Board) > 0));
    Child<RedDot>("Root/RedPoint").SetCount(landed.count);
    Child("Root/Icon").SetActive(landed.count > 0);
    if (const TableMergeItem* row = RowOf(landed.first))
        Child<Image>("Root/Icon").SetSprite(UserData::GetResourceIcon(row->id));
    if (GetNode().IsActive()) MergeGuideLogic::Instance().CheckGetReward();
}

void RewardQueueButton::OnClickRewardBtn() {
    constexpr float promptScale = 1.5f;
    MergeItemPtr item = First();
    if (!item || !board || IsHeldBack(item->id)) return;
    Vec3 from = GetNode().Position();
    BoardRules::TakenReward taken = BoardRules::TakeReward(item, std::max(board->ActiveIndex(), 0), from);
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
    if (!GetNode().IsActiveSelf() && !GuideSubSystem::Instance().IsShowingGuide())
        AfterReward::Guard(GetNode(), from.x);
    GuideSubSystem::Instance().FinishCurrent(GuideTargetType::GetReward, std::to_string(id));
    MergeResourceManager::Instance().CancelMergeResource(MergeSourcesType::Reward);
}

}
