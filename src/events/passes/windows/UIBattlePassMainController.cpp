#include "events/passes/windows/UIBattlePassMainController.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "common/view/ScreenShape.h"
#include "events/passes/windows/BattlePassItem.h"
#include "events/passes/windows/PassOffers.h"
#include "events/passes/windows/PassWindows.h"
#include "game/rewards/FlyObjectManager.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/time/Tween.h"
#include "platform/widgets/ListView.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"
#include "services/localization/LocalizeText.h"
#include "services/settings/SettingManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/widgets/Replay.h"

namespace Game {

// The steps of its lessons.
constexpr GuideTriggerPosition Bp_Reward{140};
constexpr GuideTriggerPosition Bp_Task{141};
constexpr GuideTriggerPosition Bp_Pay{142};
constexpr GuideTriggerPosition Bp_PayButton{143};

namespace {

constexpr const char* trackPath = "Root/MiddleGroup/Scroll View";
constexpr const char* barPath = "Root/BottomGroup/Slider";
constexpr float barSeconds = 1;

void ReportPass(Protocol::GameEventType event) {
    GameBIManager::Instance().SendGameEvent(event);
}

}

std::string UIBattlePassMainController::InTitle(std::string_view path) const {
    return (Season().Edition().isEarly ? "Root/TitleGroup/" : "Root/TopGroup/TitleGroup/") + std::string(path);
}

std::string UIBattlePassMainController::InButtons(std::string_view path) const {
    return InTitle((Season().Edition().isEarly ? "ButtonGroup/" : "TypeGroup/Vip/ButtonGroup/") + std::string(path));
}

void UIBattlePassMainController::PrivateAwake() {
    ScreenShape::NotchAdapte(&Child("Root"));
}

void UIBattlePassMainController::OnOpen() {
    BattlePassModel& season = Season();
    const int number = season.Edition().number;
    DrawNewTasks();
    auto ifOurs = [this, number](auto act) {
        return Callback<int>{this, [number, act](int ofSeason) {
                                 if (ofSeason == number) act();
                             }};
    };
    const PassBus& bus = season.Edition().bus;
    bus.purchase.Listen(ifOurs([this] { UpdateUI(); }));
    bus.collectLoop.Listen(ifOurs([this] { UpdateUI(); }));
    bus.refresh.Listen(ifOurs([this] { UpdateTaskUI(); }));
    bus.storeRefresh.Listen({this, [this, number](int gained, int ofSeason) {
                                 if (ofSeason == number) Start(this, UpdateStore(gained));
                             }});

    Node* buy = BindClick(InButtons("ButtonVip"), [this] { OnPurchase(); });
    BindClick(InButtons("ButtonVVip"),
              [&season] { UIManager::OpenAt<UIPopupBattlePassBuyNewUltimate>(season.Edition().names.upgrade); });
    GuideSubSystem& guide = GuideSubSystem::Instance();
    guide.RegisterTarget(Bp_PayButton, buy, {.topLayers = {buy}});
    // The lessons only show: a tap anywhere goes on, so nothing may lie above them.
    guide.RegisterTarget(Bp_Pay, buy);
    Node& strip = Child("Root/BottomGroup/Scroll View");  // its content is wider than the screen
    guide.RegisterTarget(Bp_Task, &strip);

    InitItems();
    InitLoopRewardBox();
    UpdateUI();
    UpdateTaskUI();
    Every(this, "OnSecond", 1, 1, [this] { OnSecond(); });
    PassWindows::ShowFinishedTasks(season);
    Start(this, GuideLogic());
}

void UIBattlePassMainController::OnCloseClicked() {
    if (!IsBusy()) AnimCloseWindow({&Season(), [] { ReportPass(Protocol::GAME_EVENT_BP_MAIN_CLOSE); }});
}

// The key works also while points arrive: they are the player's already.
bool UIBattlePassMainController::OnBack() {
    if (!IsBusy()) return EventWindow::OnBack();
    CloseNow();
    return true;
}

// --- The title

void UIBattlePassMainController::UpdateUI() {
    UpdateTitle();
    ContentSnap(0);
    ShowBar(BarAt(Season().CurScoreRatio()));
    UpdateLoopRewardBox();
}

void UIBattlePassMainController::UpdateTitle() {
    const BattlePassModel& season = Season();
    const StorageBattlePass& record = season.Storage();
    const TableBattlePassConfig& config = season.BattlePassActiveConfig();
    const bool isOffered = season.CanShowUltimatePurchase(), isEarly = season.Edition().isEarly;
    const auto tier = static_cast<BuyType>(int{record.buyType});
    const bool isUpgraded = record.isUltimatePurchase || (isEarly && isOffered);
    const bool isBest = tier == BuyType::Ultimate || isUpgraded;

    Child(InTitle("VipIcon/Vip")).SetActive(false);
    Child(InTitle("VipIcon/SVip")).SetActive(!isBest);
    Child(InTitle("VipIcon/VVip")).SetActive(isBest);
    Child(InTitle("Attribute/EnergyUp")).SetActive(season.Edition().hasFace);
    Child(InTitle("Attribute/LvUp")).SetActive(isBest);
    Child<Text>(InTitle("Attribute/LvUp/UpgradeText"))
        .SetText(BonusText(isUpgraded ? config.ultimateScoreMultiple : config.goldScoreMultiple));
    const std::string tiers = isEarly ? "" : "TypeGroup/Vip/";
    Child(InTitle(tiers + "SvipGroup")).SetActive(season.IsPurchase() && tier != BuyType::Ultimate);
    Child(InTitle(tiers + "DeluxeGroup")).SetActive(tier == BuyType::Ultimate);
    Child(InButtons("ButtonVip")).SetActive(!season.IsPurchase());
    Child(InButtons("ButtonVVip")).SetActive(isOffered);
}

void UIBattlePassMainController::OnPurchase() {
    ReportPass(Protocol::GAME_EVENT_BP_MAIN_BUY);
    UIManager::OpenAt<UIPopupBattlePassBuyNew>(Season().Edition().names.buy);
}

// The lessons wait until nothing lies over this window any more and the points that came with it have arrived. The
// upgrade is offered after them, unless the player is busy with something else by then.
Routine UIBattlePassMainController::GuideLogic() {
    constexpr float pause = 0.5f;
    co_await EndOfFrame();
    auto isAtRest = [this] { return !IsBusy() && IsInFront(); };
    co_await Until(isAtRest);
    // The second level in sight, since rows are lent to other levels as the list scrolls.
    GuideSubSystem::Instance().RegisterTarget(Bp_Reward, Child<ListView>(trackPath).RowOf(FirstInSight() + 1));
    for (auto position : {Bp_Reward, Bp_Task, Bp_Pay, Bp_PayButton}) GuideSubSystem::Instance().Trigger(position);
    co_await Seconds(pause);
    if (isAtRest() && !GuideSubSystem::Instance().IsShowingGuide()) UIPopupBattlePassBuyNewUltimate::CanShow(Season());
}

// --- The track

void UIBattlePassMainController::InitItems() {
    constexpr float roomForBox = 350, edges = 5;
    auto& list = Child<ListView>(trackPath);
    track = Season().BattlePassRewardConfig();
    list.bind = {this, &UIBattlePassMainController::OnItemRender};
    list.SetCount(static_cast<int>(track.size()));
    list.SetTail(roomForBox);
    // The thread joins the first badge to the last; what it lies on goes beyond both ends.
    const auto levels = static_cast<float>(list.Count());
    Node &road = list.Child("Viewport/Content/Track"), &thread = list.Child("Viewport/Content/Slider");
    road.SetSize({road.Size().x, (levels + edges) * list.Pitch()});
    thread.SetSize({thread.Size().x, (levels - 1) * list.Pitch()});
    list.ScrollTo(0);
}

void UIBattlePassMainController::OnItemRender(int index, Node& node) {
    node.Require<BattlePassItem>()->InitData(Season(), *track[static_cast<size_t>(index)]);
    // Later levels lie above earlier ones, and all above the thread.
    const auto& list = Child<ListView>(trackPath);
    node.SetLastSibling();
    for (int later = index + 1; later < list.Count(); ++later)
        if (const Node* above = list.RowOf(later)) return node.SetSibling(above->SiblingIndex());
}

int UIBattlePassMainController::CompletedLevels(int score) const {
    return static_cast<int>(
        std::ranges::count_if(track, [score](const auto* level) { return level->exchangeItemNum <= score; }));
}

// The level that the track begins with when the window opens.
int UIBattlePassMainController::FirstInSight() const {
    const int first = CompletedLevels(Season().CurScoreRatio()) - 2;
    return first >= 2 ? first : 0;
}

// Brings the player's level into sight, and the thread to it. With a gain it goes there level by level.
void UIBattlePassMainController::ContentSnap(int gained) {
    constexpr float secondsForLevel = 0.5f, roomBelowBox = 420;
    const BattlePassModel& season = Season();
    const int count = static_cast<int>(season.BattlePassRewardConfig().size());
    const int reached = CompletedLevels(season.CurScoreRatio()),
              before = CompletedLevels(season.CurScoreRatio() - gained);
    const bool isBeyond = reached == count;
    const int first = isBeyond && ScreenShape::IsLE_16_10() ? count - 1 : std::max(0, reached - 2);
    const float offset = isBeyond && !season.Edition().isEarly ? roomBelowBox : 0;
    auto& list = Child<ListView>(trackPath);
    auto& thread = Child<Slider>(std::string(trackPath) + "/Viewport/Content/Slider");
    thread.SetRange(1, static_cast<float>(std::max(count, 2)));
    if (gained == 0) {
        if (first >= 2) list.ScrollTo(first, 0, offset);
        thread.SetValue(static_cast<float>(reached));
        return;
    }
    if (before == count) return;
    const float seconds = static_cast<float>(reached - before - isBeyond) * secondsForLevel;
    auto lightUp = [&list, shown = before](float value) mutable {
        for (const int now = static_cast<int>(value); shown < now; ++shown)
            if (Node* row = list.RowOf(shown))
                row->Require<BattlePassItem>()->UpdateUI(BattlePassItem::Motion::Reached);
    };
    thread.changed.RemoveAll();
    lightUp(thread.Value());  // it stands at the first level from the start
    thread.changed.Add({this, lightUp});
    Tween::Value(thread, static_cast<float>(reached), seconds);
    list.ScrollTo(first, seconds + secondsForLevel, offset);
}

// --- The box below the last level

void UIBattlePassMainController::InitLoopRewardBox() {
    Node& box = Child(trackPath).Child("Viewport/Content/Box");
    if (Season().Edition().number == 2) box.SetLastSibling();
    BindClick(
        "Button",
        [this] {
            if (Season().CollectLoopReward()) UpdateLoopRewardBox();
        },
        &box);
}

void UIBattlePassMainController::UpdateLoopRewardBox() {
    const BattlePassModel& season = Season();
    Node& box = Child(trackPath).Child("Viewport/Content/Box");
    const bool isOpen = season.LoopRewardIsOpened();
    box.SetActive(season.HasLoopRewards());
    const float belowLast = season.Edition().isEarly ? 380 : 200;
    const float length = Child<ListView>(trackPath).Pitch() * static_cast<float>(track.size());
    if (season.Edition().number != 2) box.SetAnchoredPosition({box.AnchoredPosition().x, -length - belowLast});
    box.Child<Text>("Card/Text").SetText(Localized("pass_loop", int{season.Storage().loopRewardScore}));
    box.Child("Button").SetActive(isOpen && season.CurScoreRatio() >= season.GetNextLoopRewardScore());
    box.Child("Lock").SetActive(!isOpen || !season.IsMaxLevel());
}

// --- The way to the next level

UIBattlePassMainController::Bar UIBattlePassMainController::BarAt(int score) const {
    const BattlePassModel& season = Season();
    const TableBattlePassReward* last = season.GetNowRewardConfig();
    const int level = last ? last->Number() : 0;
    if (const TableBattlePassReward* next = season.GetRewardConfig(score)) {
        const TableBattlePassReward* reached = season.GetFrontRewardConfig(score);
        const int front = reached ? int{reached->exchangeItemNum} : 0;
        return {Bar::Goal::Level, score - front, next->exchangeItemNum - front, next->Number()};
    }
    if (!season.LoopRewardIsOpened()) return {Bar::Goal::None, 1, 1, level};
    // New sheets may have made boxes dearer that were opened before. The bar then tells how much is missing.
    const int front = std::min(season.GetFrontLoopRewardScore(), score);
    return {Bar::Goal::Box, score - front, season.GetNextLoopRewardScore() - front, level};
}

void UIBattlePassMainController::ShowBar(const Bar& bar) {
    Node& foot = Child(barPath);
    const bool isBox = bar.goal == Bar::Goal::Box;
    foot.Child("Box").SetActive(isBox);
    foot.Child("Lv").SetActive(!isBox);
    foot.Child("Image2").SetActive(!isBox);
    foot.Child<Text>("Lv").SetText(Utils::FormatNumber(bar.level));
    auto& fill = foot.Child<Slider>("");
    auto& numbers = foot.Child<Text>("Text");
    Tween::KillOf(&fill);  // they may have a last step to go
    Tween::KillOf(&numbers);
    fill.SetValue(static_cast<float>(bar.have) / static_cast<float>(std::max(bar.need, 1)));
    if (bar.goal == Bar::Goal::None)
        numbers.GetNode().Require<LocalizeText>()->SetTerm("UI_max");
    else
        numbers.SetText(Utils::FormatNumber(bar.have) + "/" + Utils::FormatNumber(bar.need));
}

void UIBattlePassMainController::FillBar(Bar bar, int from) {
    Node& foot = Child(barPath);
    auto& numbers = foot.Child<Text>("Text");
    Tween::Value(foot.Child<Slider>(""), static_cast<float>(bar.have) / static_cast<float>(std::max(bar.need, 1)),
                 barSeconds);
    Tween::Int(from, bar.have, barSeconds,
               {&numbers, [&numbers, need = bar.need](int64_t have) {
                    numbers.SetText(Utils::FormatNumber(have) + "/" + Utils::FormatNumber(need));
                }});
}

// Points fly to the bar, it fills, and the track follows. However many levels they bring, the bar shows one change.
Routine UIBattlePassMainController::UpdateStore(int gained) {
    constexpr int mostCopies = 10;
    constexpr float gap = 0.1f, flight = 0.6f, pauseBeforeLevel = 0.5f, pauseBeforeBox = 0.4f;
    if (gained < 1) co_return;
    const Busy busy = StayOpen();
    Node& icon = Child(barPath).Child("Image1");
    const int copies = std::min(gained, mostCopies);
    for (int i = 0; i < copies; ++i) {
        auto land = [at = icon.Position()] {
            FlyObjectManager::Instance().PlayHintStarsEffect(at);
            ShakeManager::ShakeLight();
        };
        FlyObjectManager::Instance().FlyObject(
            &icon, {}, icon.Position(), {.showEffect = true, .time = 0.3f, .delayTime = gap * static_cast<float>(i)},
            {this, land});
    }
    co_await Seconds(flight + gap * static_cast<float>(copies));

    const int score = Season().CurScoreRatio();
    const Bar before = BarAt(score - gained), now = BarAt(score);
    Node& glow = *Child<Slider>(barPath).Fill();
    Replay(glow.Child("VFX_Slider"));
    const bool isSameGoal = before.goal == now.goal && before.level == now.level;
    if (!isSameGoal) {
        Bar full = before;
        full.have = full.need;
        FillBar(full, before.have);
        co_await Seconds(barSeconds);
        Bar empty = now;
        if (now.goal != Bar::Goal::None) empty.have = 0;
        ShowBar(empty);
        if (now.goal != Bar::Goal::None)
            co_await Seconds(now.goal == Bar::Goal::Box ? pauseBeforeBox : pauseBeforeLevel);
    }
    if (now.goal != Bar::Goal::None) {
        FillBar(now, isSameGoal ? before.have : 0);
        co_await Seconds(barSeconds);
    }
    if (auto* shine = glow.Child("VFX_Slider").Get<Animator>()) shine->Play("disappear");
    ShowBar(BarAt(Season().CurScoreRatio()));
    ContentSnap(gained);
    UpdateLoopRewardBox();
}

// --- The tasks

// Midnight may change the tasks behind the open window, and the upgrade may come on offer. What the player is just
// buying shows when the prizes on top have gone.
void UIBattlePassMainController::OnSecond() {
    UpdateTaskActivityTime();
    if (IsInFront()) UpdateTitle();
    if (!IsBusy()) DrawNewTasks();
}

// The window has promised them for midnight. But a look takes nothing away: as long as a task is half done, the old
// ones go on, and the new ones come when the player returns home.
void UIBattlePassMainController::DrawNewTasks() {
    BattlePassTaskModel& model = Season().Tasks();
    if (Season().Edition().hasFace && model.IsRefreshDue() && !model.HasBegunTask()) model.Refresh();
}

void UIBattlePassMainController::UpdateTaskUI() {
    tasks.Show(Child("Root/BottomGroup/Scroll View/Viewport/Content"), Season());
    UpdateTaskActivityTime();
}

void UIBattlePassMainController::UpdateTaskActivityTime() {
    tasks.UpdateActivityTime();
    const BattlePassTaskModel& model = Season().Tasks();
    const bool areWaiting = model.IsRefreshDue();
    Child("Root/NextTasks").SetActive(Season().Edition().hasFace && (areWaiting || model.IsNextDayComing()));
    Child<Text>("Root/NextTasks/Text")
        .SetText(areWaiting ? Localized("pass_tasks_wait") : Localized("pass_next_tasks", model.GetActiveTime()));
}

}
