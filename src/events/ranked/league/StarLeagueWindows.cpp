#include "events/ranked/league/StarLeagueWindows.h"

#include <algorithm>
#include <string>

#include "common/view/ShieldButtonOnClick.h"
#include "events/kit/guides/EventGuide.h"
#include "events/kit/views/EventSkins.h"
#include "events/ranked/league/RecoverCoinModel.h"
#include "framework/SceneFsm.h"
#include "game/economy/UserData.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/UICurrencyGroupController.h"
#include "game/widgets/PriceButton.h"
#include "platform/core/Clock.h"
#include "platform/scene/Canvas.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizationManager.h"
#include "services/localization/LocalizeText.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

// The steps of its lessons.
constexpr GuideTriggerPosition RecoverCoinDes{180};
constexpr GuideTargetType RecoverCoinStart{181};
constexpr GuideTriggerPosition RecoverCoinBuy{184};

namespace {

constexpr std::string_view PlayButton = "Root/PlayButton", BuyButton = "Root/BuyButton", HelpButton = "Root/HelpButton";
constexpr std::string_view MyRow = "Root/Top", Price = "Root/BuyGroup/Button";

void OpenInSkin(std::string_view window) {
    UIManager::Instance().OpenHomeWindow(EventSkins::PathOf(window, League().SkinName()));
}

}

// --- The map

void UIRecoverCoinMainController::PrivateAwake() {
    UICommonLeaderBoardMainController::PrivateAwake();
    BindClick(PlayButton, [this] { Play(); });
    BindClick(BuyButton, [] { OpenInSkin(UINameConst::UIRecoverCoinBuy); });
    BindClick(HelpButton, [] { OpenInSkin(UINameConst::UIRecoverCoinStart); });
}

void UIRecoverCoinMainController::OnOpen() {
    UICommonLeaderBoardMainController::OnOpen();
    GuideSubSystem& guide = GuideSubSystem::Instance();
    guide.RegisterTarget(RecoverCoinStart, &Child(PlayButton), {.topLayers = {&Child(PlayButton)}});
    guide.RegisterTarget(RecoverCoinBuy, &Child(BuyButton));
    if (CommonLeaderBoardUtils::IsTimeOut(StorageWeek())) return;  // the final ranking teaches nothing
    if (!guide.Trigger(RecoverCoinDes)) guide.Trigger(RecoverCoinBuy);
}

void UIRecoverCoinMainController::RefreshUI() {
    UICommonLeaderBoardMainController::RefreshUI();
    if (!IsInBind()) return;
    const bool isRunning = !CommonLeaderBoardUtils::IsTimeOut(StorageWeek());
    for (std::string_view button : {BuyButton, HelpButton}) Child(button).SetActive(isRunning);
}

// The board that the player has won on belongs to the week that is over.
void UIRecoverCoinMainController::OnCollected() {
    AnimCloseWindow({&League(), [] {
                         if (SceneFsm::Current() == StatusType::Game) SceneFsm::Get()->BackHome();
                     }});
}

void UIRecoverCoinMainController::Play() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    const bool hasLessons = !guide.isFinished(RecoverCoinTask) || !guide.isFinished(RecoverCoinInfo);
    if (SceneFsm::Current() != StatusType::Game && League().IsStart() && hasLessons)
        EventGuides::Instance().BeginGuideChain(GuidedEvent::RecoverCoin);
    AnimCloseWindow(&EventNotice::GoToBoard);
}

// --- Notices

void UIRecoverCoinStartController::OnOpen() {
    EventNotice::OnOpen();
    isHelp = League().IsStart();
    Child("Root/CloseButton").SetActive(isHelp);
    if (isHelp) Child("Root/Button/Text").Require<LocalizeText>()->SetTerm("UI_button_ok");
}

void UIRecoverCoinStartController::OnButton() {
    if (isHelp) return EventNotice::OnButton();
    League().Join();
    AnimCloseWindow({&League(), &RecoverCoinModel::OpenMain});
}

void UIRecoverCoinStartController::ClickUIMask() {
    if (isHelp) EventNotice::ClickUIMask();
}

void UIPopupRecoverCoinFinishController::OnOpen() {
    EventNotice::OnOpen();
    Every(this, "ShowDate", 0, 1, [this] {
        const LocalDate today = Clock::ToLocal(Clock::DeviceMs());
        // A year is no count to read, with a sign between its thousands.
        const std::string year = std::to_string(today.year);
        Child<Text>("Root/Date/Time").SetText(Localized("star_league_date", year, today.month, today.day));
    });
}

// --- More stars

void UIRecoverCoinBuyController::PrivateAwake() {
    me = Child(MyRow).Attach<NormalRankNode>();
    CommonUtils::SetShieldButUnEnable(BindClick(Price, [this] { Buy(); }));  // several purchases in a row
}

void UIRecoverCoinBuyController::OnOpen() {
    if (const LeagueWeek week = League().CurrentWeek())
        CommonLeaderBoardUtils::SortController(week).BindRankChangeAction(
            {this, [this](const CommonLeaderBoardPlayer& player) {
                 if (player.IsMe()) me->BindPlayer(player);
             }});
    Refresh();
    UpdateCanvasSortOrder();
}

// The player sees what is left to spend.
void UIRecoverCoinBuyController::UpdateCanvasSortOrder() {
    UICurrencyGroupController* bar = CurrencyGroupManager::Instance().Bar();
    if (bar && IsWindowOpened()) bar->SetCoinCanvasSortOrder(GetCanvas()->Order() + 1);
}

void UIRecoverCoinBuyController::OnCloseWindow(bool /*destroy*/) {
    if (UICurrencyGroupController* bar = CurrencyGroupManager::Instance().Bar()) bar->RecoverCoinCanvasSortOrder();
}

void UIRecoverCoinBuyController::Refresh() {
    if (const LeagueWeek week = League().CurrentWeek()) {
        CommonLeaderBoardPlayerSortController& ranking = CommonLeaderBoardUtils::SortController(week);
        ranking.RankMyScore();
        me->BindPlayer(ranking.Me());
    }
    const auto& offer = League().NextOffer();
    Child<Text>("Root/BuyGroup/Stars/Num").SetText(Utils::FormatNumber(offer.Star));
    Child<PriceButton>(Price).SetPrice({UserData::Coin, offer.Coin});
    Child<PriceButton>(Price).SetAffordable(UserData::Instance().CanAfford(UserData::Coin, offer.Coin));
}

// The stars are booked at once, and the flight tells it.
void UIRecoverCoinBuyController::Buy() {
    constexpr int mostCopies = 10, few = 5;
    constexpr float seconds = 0.8f, size = 1.8f;  // of the small star in the row
    const int stars = League().NextOffer().Star;
    if (!League().IsStart()) return AnimCloseWindow();  // the week has ended meanwhile
    if (!League().BuyStars()) return;
    Refresh();
    const Node& token = Child(MyRow).Child("My/BGGroup/BG/Icon");
    const int copies = std::min(stars, mostCopies);
    for (int i = 0; i < copies; ++i)
        FlyObjectManager::Instance().FlyObject(&token, Child(Price).Position(), token.Position(),
                                               {.showEffect = true,
                                                .time = seconds,
                                                .delayTime = static_cast<float>(i) * (copies < few ? 0.3f : 0.1f),
                                                .scale = size,
                                                .changeParent = false});  // leaves with the window
}

// --- Icons

void StarLeagueIcon::OnRefresh() {
    const int place = League().MyRank();
    for (const char* path : {"Rank", "Root/Rank"})
        if (Node* rank = GetNode().Find(path)) {
            rank->SetActive(place > 0);
            rank->Child<Text>("LvText").SetText(Utils::FormatNumber(place));
        }
    if (GetNode().Find("Root/Stars")) SetScore("Root/Stars/Text", Sdk::Utils::FormatNumber(League().GetStar()));
}

}
