#include "events/minigames/tower_climb/UIClimbTowerMainController.h"

#include <algorithm>
#include <string>

#include "ads/buttons/UIAdRewardButton.h"
#include "common/events/EventEnum.h"
#include "common/view/ShieldButtonOnClick.h"
#include "events/minigames/tower_climb/ClimbTowerPopups.h"
#include "events/minigames/tower_climb/ClimbTowerWindow.h"
#include "game/economy/BuyResourceManager.h"
#include "game/economy/UserData.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/UICurrencyGroupController.h"
#include "platform/animation/Animator.h"
#include "platform/core/Format.h"
#include "platform/scene/LayoutGroup.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/ScrollView.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/audio/AudioManager.h"
#include "services/audio/AudioMusicLogic.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

namespace {

constexpr std::string_view Strip = "Root/LvGroup/1/Lv/Content", Basket = "Root/RewardGroup/Scroll View",
                           Quit = "Root/RewardGroup/ButtonGroup/ButtonQuit",
                           Claim = "Root/RewardGroup/ButtonGroup/ButtonClaim",
                           Revive = "Root/RewardGroup/ButtonGroup/ButtonRevive",
                           ReviveByVideo = "Root/RewardGroup/ButtonGroup/ButtonRv",
                           FinalReward = "Root/LvGroup/Reward/Item", NextFloor = "Root/Creature/Finish";

void ShowReward(const Node& view, const ResData& reward) {
    view.Child<Image>("Icon").SetSprite(UserData::GetResourceIcon(reward.id));
    view.Child<Text>("Text").SetText(Utils::FormatNumber(reward.count));
}

// A video that was watched to its end counts, whatever has become of the screen.
void RebornByVideo(bool isWatched) {
    if (!isWatched) return;
    Tower().Reborn();
    if (auto* screen = UIManager::Opened<UIClimbTowerMainController>()) screen->ShowReborn();
}

}

// --- Coming and going

void UIClimbTowerMainController::OpenClimb(std::optional<bool> isPay) {
    const bool byLamplight = isPay.value_or(ClimbTowerModel::ClimbTower().isPayLevel);
    CloseClimbs();
    UIManager::OpenAt<UIClimbTowerMainController>(
        byLamplight ? UINameConst::UIClimbTowerMainPay : UINameConst::UIClimbTowerMain, {isPay});
}

void UIClimbTowerMainController::CloseClimbs() {
    for (std::string_view path : {UINameConst::UIClimbTowerMain, UINameConst::UIClimbTowerMainPay})
        UIManager::Instance().CloseWindow(path, CloseMode::Destroy);
}

void UIClimbTowerMainController::PrivateAwake() {
    startX = Child(Strip).LocalPosition().x;
    Child("Root/ButtonClose").SetActive(false);
    Child(Basket).Child("Viewport/Content/Item").SetActive(false);
    BindClick(Quit, [this] {
        if (!canClick) return;
        UIManager::OpenAt<UIPopupClimbTowerQuitController>(UINameConst::UIPopupClimbTowerQuit, {{this, [this] {
                                                                                                     Tower().Quit();
                                                                                                     AnimCloseWindow();
                                                                                                 }}});
    });
    BindClick(Claim, [this] {
        if (!canClick) return;
        // Only a restart at the top leads here. There is nothing left to stay for.
        if (Tower().LevelId(isPayLevel) > Tower().LastLevel(isPayLevel)) return ClimReward();
        UIManager::OpenAt<UIPopupClimbTowerQuitController>(UINameConst::UIPopupClimbTowerCollect,
                                                           {{this, &UIClimbTowerMainController::TakeHome}});
    });
    BindClick(Revive, [this] { RebornHandle(); });
    for (int i = 0; i < ClimbTowerModel::Windows; ++i) {
        const std::string path = Format("Root/GameGroup/Content/Content{0}", i + 1);
        BindClick(path, [this, i] { OnClickOpenWindow(i); });
        Child(path).Require<ClimbTowerWindow>()->Init(Child(Format("Root/Creature/{0}", i + 1)));
        CommonUtils::SetShieldButUnEnable(&Child(path));
    }
    Node& first = WindowAt(0).GetNode();
    GuideSubSystem::Instance().RegisterTarget(ClimbTowerClick, &first, {.topLayers = {&first}});
}

void UIClimbTowerMainController::OnOpen() {
    const StorageClimbTower& tower = ClimbTowerModel::ClimbTower();
    isPayLevel = args.isPay.value_or(tower.isPayLevel);
    const int level = Tower().LevelId(isPayLevel), last = Tower().LastLevel(isPayLevel);
    ShowReward(Child(FinalReward), Tower().GetFinalReward(isPayLevel));
    Child(FinalReward).SetActive(level <= last);
    RefreshStage(tower.stage);
    ShowWindows();
    InitClimbReward();
    RefreshLevelProgress(std::min(level, last), /*isImmediately=*/true);
    RefreshAllButtons();
    RefreshAllRewardState();
    canClick = true;
    AudioManager::PlayMusic(SoundId::MusicTower, Playback::Loop);
    // Behind the offer of the next climb, the mill is only a look ahead.
    if (tower.state == ClimbTowerModel::Free) GuideSubSystem::Instance().Trigger(ClimbTowerClick);
}

void UIClimbTowerMainController::OnCloseWindow(bool /*destroy*/) {
    AudioMusicLogic::Instance().PlayMusic();
}

bool UIClimbTowerMainController::OnBack() {
    return !canClick || Window::OnBack();
}

// --- What it shows

ClimbTowerWindow& UIClimbTowerMainController::WindowAt(int index) const {
    return Child<ClimbTowerWindow>(Format("Root/GameGroup/Content/Content{0}", index + 1));
}

void UIClimbTowerMainController::ShowWindows() {
    for (int i = 0; i < ClimbTowerModel::Windows; ++i) WindowAt(i).Show(Tower().GetRewardCache(isPayLevel, i));
}

void UIClimbTowerMainController::RefreshStage(int newStage) {
    stage = newStage;
    for (int i = 0; i < ClimbTowerModel::Windows; ++i) WindowAt(i).SetStage(stage);
    for (int i = 0; Node* view = FindObj(Format("Root/GameGroup/BG/{0}", i + 1)); ++i) view->SetActive(i == stage);
}

void UIClimbTowerMainController::RefreshLevelProgress(int level, bool isImmediately) {
    constexpr float levelWidth = 87, climbTime = 0.5f;
    const float x = startX - levelWidth * static_cast<float>(level - 1);
    Node& strip = Child(Strip);
    Tween::KillOf(&strip);
    if (isImmediately)
        strip.SetLocalPosition({x, strip.LocalPosition().y});
    else
        Tween::MoveLocalX(strip, x, climbTime).SetEase(Ease::Linear);

    for (int mark = 1; Node* view = strip.Find(std::to_string(mark)); ++mark) {
        auto& animator = view->Child<Animator>("");
        if (mark != level)
            animator.Play(!isImmediately && mark == level - 1 ? "zoom_out" : "Normal");
        else if (isImmediately)
            animator.Play("get_bigger");
        else
            After(&animator, climbTime, [&animator] { animator.Play("get_bigger"); });
    }
}

void UIClimbTowerMainController::RefreshAllButtons() {
    const StorageClimbTower& tower = ClimbTowerModel::ClimbTower();
    const bool hasFailed = tower.state == ClimbTowerModel::Fail;
    const int price = Tower().RebornPrice();
    UIAdRewardButton::TryRelease(Child(ReviveByVideo));
    Child(Quit).SetActive(hasFailed);
    Child(Revive).SetActive(hasFailed && price > 0);
    Child(ReviveByVideo).SetActive(hasFailed && price == 0);
    Child(Claim).SetActive(tower.state == ClimbTowerModel::Free && !tower.rewards.IsEmpty());
    ShowBasketOrHello();
    Child("Root/Warning").SetActive(tower.state == ClimbTowerModel::Free && MayMeetAdmiral());
    if (hasFailed && price > 0)
        Child(Revive).Child<Text>("Text").SetText(Format(Localized("UI_button_usegem_continue"), price));
    if (hasFailed && price == 0)
        UIAdRewardButton::Create(Child(ReviveByVideo), {.placement = ADConstDefine::R_CLIMB_TOWER_REBORN,
                                                        .style = UIAdRewardButton::ButtonStyle::Disable,
                                                        .done = {&Tower(), RebornByVideo}});
}

// Not once he has been found: the player who tries again is safe from him on this level.
bool UIClimbTowerMainController::MayMeetAdmiral() const {
    const Config::ClimbTowerReward* level = Tower().GetLevelConfig(isPayLevel, Tower().LevelId(isPayLevel));
    if (!level) return false;
    auto hidden = std::ranges::count_if(level->RewardItem, [](int id) { return id < 0; });
    for (int i = 0; i < ClimbTowerModel::Windows; ++i) hidden -= WindowAt(i).IsTrap();
    return hidden > 0;
}

void UIClimbTowerMainController::RefreshAllRewardState() {
    if (ClimbTowerModel::ClimbTower().state == ClimbTowerModel::Finish) return;
    const bool hasFailed = ClimbTowerModel::ClimbTower().state == ClimbTowerModel::Fail;
    for (const BankedView& view : bankedViews) {
        view.node->Child("Root").SetActive(!hasFailed);
        view.node->Child("Gray").SetActive(hasFailed);
    }
    for (int i = 0; i < ClimbTowerModel::Windows; ++i) WindowAt(i).SetGaryObjActive(hasFailed);
    Child<Text>("Root/RewardGroup/Text")
        .SetText(Localized(hasFailed ? "ui_tower_rush_lose_rewards" : "ui_tower_rush_your_rewards"));
}

// --- The basket

// Until there is something in it, the Admiral says in its place what to do.
void UIClimbTowerMainController::ShowBasketOrHello() {
    const bool isHello = bankedViews.empty() && ClimbTowerModel::ClimbTower().state != ClimbTowerModel::Fail;
    Child("Root/Hello").SetActive(isHello);
    Child("Root/RewardGroup").SetActive(!isHello);
}

void UIClimbTowerMainController::InitClimbReward() {
    for (const BankedView& view : bankedViews) view.node->DestroyNow();
    bankedViews.clear();
    for (const auto& banked : ClimbTowerModel::ClimbTower().rewards) CreateClimbReward(banked->id, banked->count);
    RefreshGridLayoutSpace();
}

UIClimbTowerMainController::BankedView& UIClimbTowerMainController::CreateClimbReward(int id, int count) {
    Node& list = Child(Basket).Child("Viewport/Content");
    Node* view = Node::Copy(list.Child("Item"), &list);
    view->SetActive(true);
    view->EnsureCreated();
    for (const char* look : {"Root", "Gray"})
        view->Child(look).Child<Image>("Icon").SetSprite(UserData::GetResourceIcon(id));
    ShowBankedCount(bankedViews.emplace_back(BankedView{id, count, view}));
    return bankedViews.back();
}

void UIClimbTowerMainController::ShowBankedCount(const BankedView& view) {
    for (const char* look : {"Root", "Gray"})
        view.node->Child(look).Child<Text>("Text").SetText(Utils::FormatNumber(view.shown));
}

void UIClimbTowerMainController::RefreshGridLayoutSpace() {
    constexpr size_t wideFrom = 7;
    constexpr float narrow = -15;
    auto& grid = Child(Basket).Child<GridLayout>("Viewport/Content");
    LayoutGroup::Rules rules = grid.GetRules();
    rules.spacing.x = bankedViews.size() < wideFrom ? narrow : 0;
    grid.SetRules(rules);
}

// --- Playing

void UIClimbTowerMainController::OnClickOpenWindow(int index) {
    if (!canClick) return;
    GuideSubSystem::Instance().SaveStorage(ClimbTowerClick);  // which points at the first window
    const int level = Tower().LevelId(isPayLevel);
    const std::optional<ClimbTowerModel::Pick> pick = Tower().PickWindow(index);
    if (!pick) return;
    WindowAt(index).Open(pick->found, ClimbTowerWindow::Finder::Player);
    if (pick->found.id < 0) {
        RefreshAllButtons();
        RefreshAllRewardState();
    } else {
        canClick = false;
        Start(this, FlyReward(index, *pick, level));
    }
}

// Shows what the other windows hid, then what was won.
Routine UIClimbTowerMainController::FlyReward(int index, ClimbTowerModel::Pick pick, int level) {
    constexpr double pause = 0.5, gap = 0.2;
    co_await Seconds(pause);
    for (int other = 0; other < ClimbTowerModel::Windows; ++other) {
        if (WindowAt(other).IsOpen()) continue;
        WindowAt(other).Open(Tower().FillRewardCache(other, isPayLevel, level), ClimbTowerWindow::Finder::Reveal);
        co_await Seconds(gap);
    }
    co_await Seconds(pause);
    const Ref<Node> window = &WindowAt(index).FoundView(), top = &Child(FinalReward);
    co_await FlyReward(window, pick.found);
    if (pick.isTop) {
        const ResData prize = Tower().GetFinalReward(isPayLevel);
        co_await FlyReward(top, prize);
        ClimReward();
        co_return;
    }
    co_await NextLevel();
    RefreshAllButtons();
    canClick = true;
}

Routine UIClimbTowerMainController::FlyReward(Ref<Node> source, ResData reward) {
    constexpr float flyTime = 0.5f, countTime = 0.2f;
    auto known = std::ranges::find(bankedViews, reward.id, &BankedView::id);
    const bool isNew = known == bankedViews.end();
    BankedView& target = isNew ? CreateClimbReward(reward.id, 0) : *known;
    target.node->Child("Root").SetActive(!isNew);
    ShowBasketOrHello();
    RefreshGridLayoutSpace();
    co_await EndOfFrame();

    const auto last = static_cast<float>(bankedViews.size() - 1);
    const auto position = static_cast<float>(&target - bankedViews.data());
    if (position > 0) Child(Basket).Child<ScrollView>("").SetHorizontalPosition(position / last);
    Node& landing = target.node->Child("Root");
    CopyFlight flight{.showEffect = true, .time = flyTime, .randomStartPos = false, .doScale = false};
    flight.scale = 1;
    flight.ease = Ease::InCubic;
    auto burst = [&landing, id = reward.id] {
        FlyObjectManager::Instance().PlayHintStarsEffect(landing.Position(), {.resourceId = id});
    };
    FlyObjectManager::Instance().FlyObject(&source->Child("Icon"), source->Child("Icon").Position(), landing.Position(),
                                           flight, {this, burst});
    source->SetActive(false);
    co_await Seconds(flyTime + flyTime);

    landing.SetActive(true);
    auto count = [this, id = reward.id](int64_t shown) {
        auto view = std::ranges::find(bankedViews, id, &BankedView::id);
        view->shown = static_cast<int>(shown);
        ShowBankedCount(*view);
    };
    Tween::Int(target.shown, target.shown + reward.count, countTime, {this, count}).SetEase(Ease::InCubic);
    co_await Seconds(countTime + countTime);
}

Routine UIClimbTowerMainController::NextLevel() {
    constexpr double bannerTime = 2;
    const int newStage = ClimbTowerModel::ClimbTower().stage;
    if (newStage != stage) {
        AudioManager::PlaySound(SoundId::TowerNextStage);
        Child(NextFloor).SetActive(true);
        co_await Seconds(bannerTime);
        Child(NextFloor).SetActive(false);
    }
    RefreshStage(newStage);
    RefreshLevelProgress(Tower().LevelId(isPayLevel), /*isImmediately=*/false);
    ShowWindows();
}

void UIClimbTowerMainController::RebornHandle() {
    if (!canClick) return;
    if (Tower().RebornForGems()) return ShowReborn();
    // A shop that is open already comes to the front. Closing it would ask why the player took nothing.
    BuyResourceManager::Instance().TryShowBuyResource(UserData::Diamond, "", "", "climb");
}

void UIClimbTowerMainController::ShowReborn() {
    RefreshAllButtons();
    RefreshAllRewardState();
    for (int i = 0; i < ClimbTowerModel::Windows; ++i) WindowAt(i).AngerCreature();
}

std::optional<PaidPrize> UIClimbTowerMainController::TakeBasket() {
    std::optional<PaidPrize> basket = Tower().Claim();
    if (!basket) return {};
    canClick = false;
    RefreshAllButtons();
    return basket;
}

void UIClimbTowerMainController::ClimReward() {
    if (const auto basket = TakeBasket()) basket->Show({this, &UIClimbTowerMainController::GoOn});
}

// The question has listed what is in the basket, so it flies from there without a box.
void UIClimbTowerMainController::TakeHome() {
    constexpr double timeToFly = 2;
    const auto basket = TakeBasket();
    if (!basket) return;
    InitClimbReward();
    basket->FlyFrom(Child(Basket).Position());
    UICurrencyGroupController* bar = CurrencyGroupManager::Instance().GetCurrencyUseController();
    After(this, timeToFly, [this, lift = bar ? bar->LiftAboveWindows() : nullptr] { GoOn(); });
}

// On to the next climb of the day, if there is one.
void UIClimbTowerMainController::GoOn() {
    if (Tower().CountEntry()) {
        OpenClimb(/*isPay=*/false);
    } else if (Tower().IsCanPay()) {
        OpenClimb(/*isPay=*/true);
        UIManager::Open<UIPopupClimbTowerPayController>();
    } else {
        AnimCloseWindow();
    }
    EventEnum::UserDataUpdate.Raise(0);
}

}
