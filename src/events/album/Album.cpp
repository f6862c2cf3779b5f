// Joins the card album to the game.
#include "events/album/model/CardAlbum.h"
#include "events/album/model/CardCollectionActivityModel.h"
#include "events/album/model/CardCollectionModel.h"
#include "events/album/windows/CardIcons.h"
#include "events/album/windows/CardShops.h"
#include "events/album/windows/CardShows.h"
#include "events/album/windows/UICardBookController.h"
#include "events/album/windows/UICardController.h"
#include "events/album/windows/UICardMainController.h"
#include "events/album/windows/UICardRewardController.h"
#include "events/album/windows/UIOpenCardController.h"
#include "events/album/windows/UIPopupCardStartController.h"
#include "events/kit/EventFace.h"
#include "events/kit/EventSetup.h"
#include "events/kit/guides/EventGuide.h"
#include "framework/NumberOption.h"
#include "game/economy/ResourceOwner.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/rewards/FlightTools.h"
#include "liveops/entries/ActivityDynamicEntryBase.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "platform/core/Format.h"
#include "platform/core/Log.h"
#include "platform/data/JsonValue.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/windows/UIManager.h"

namespace Game {

using namespace CardAlbum;

namespace {

CardCollectionActivityModel& Run() {
    return CardCollectionActivityModel::Instance();
}

// Collects what is missing in the first book that is not full. The packs in its prize are left out of the answer:
// whoever taps their icon opens them.
ResList FillNextBook() {
    auto theme = CardCollectionModel::ThemeInUse();
    if (!theme) return {};
    for (const CardCollectionCardBookState& book : theme->Books()) {
        if (book.IsCompleted()) continue;
        for (const CardCollectionCardItemState& card : book.Cards())
            if (card.CollectCount() == 0) card.CollectOneCard(GetCardSource::Debug, "Debug");
        CardShows::Instance().DoAllUndoAction();
        ResList prize = book.CompletedReward();
        if (theme->IsCompleted()) std::ranges::copy(theme->CompletedReward(), std::back_inserter(prize));
        std::erase_if(prize, [](const ResData& reward) { return FlightTools::IsCard(reward.id); });
        return prize;
    }
    return {};
}

// The dearest box takes a long list of cards. No book gets full, for its prize would open other windows.
SwapArgs OfferSpareCards() {
    constexpr int copies = 3;
    if (auto theme = CardCollectionModel::ThemeInUse())
        for (const CardCollectionCardBookState& book : theme->Books()) {
            std::vector<CardCollectionCardItemState> cards = book.Cards();
            cards.pop_back();
            for (const CardCollectionCardItemState& card : cards)
                while (card.CollectCount() < copies) card.CollectOneCard(GetCardSource::Debug, "Debug");
        }
    const Config::CardCollectionExchangePack* dearest = nullptr;
    for (const auto& box : Sheets().CardCollectionExchangePackList)
        if (!dearest || box.NeedStar > dearest->NeedStar) dearest = &box;
    return {dearest};
}

// The windows that each album has of its own.
void AddThemeWindows(EventSetup event, int theme) {
    using enum CardWindow;
    auto path = [theme](CardWindow window) { return CardUIName::PathOf(theme, window); };
    auto state = [theme] { return *CardCollectionModel::GetCardThemeState(theme); };
    auto prize = [state](bool isBook) {
        return [state, isBook]() -> CardRewardArgs {
            CompletedCards completed{.theme = state(), .rewards = state().CompletedReward()};
            if (isBook) {
                completed.book = state().Books().front();
                completed.rewards = completed.book->CompletedReward();
            }
            return {.completed = completed};
        };
    };
    auto package = [state, theme]() -> OpenCardArgs {
        std::vector<CardCollectionCardItemState> cards = state().Cards();
        constexpr size_t some = 5;
        cards.erase(cards.begin() + some, cards.end());
        return {.package = {.row = Sheets().CardPackage.First(),
                            .themeId = theme,
                            .cards = cards,
                            .isNew = std::vector<bool>(some, true)}};
    };
    event.Window<UICardMainController>(path(UICardMain), CardAlbumArgs{theme});
    event.Window<UICardBookController>(path(UICardBook), CardBookArgs{.themeId = theme});
    event.Window<UICardRewardController>(path(UICardRewardTheme), prize(false));
    event.Window<UICardRewardController>(path(UICardRewardBook), prize(true));
    event.Window<UIOpenCardController>(path(UIOpenCard), package);
    event.Window<UIPopupCardStartController>(path(UIPopupCardStart));
    event.Window<UIPopupCardStartController>(path(UIPopupCardReopenStart));
    event.Window<EventNotice>(path(UICardHelp));
}

void AddNewThemes(const EventSetup& event) {
    for (const auto& theme : Sheets().CardTheme)
        if (!UIManager::Instance().FindWindowClass(CardUIName::PathOf(theme.Id, CardWindow::UICardMain)))
            AddThemeWindows(event, theme.Id);
}

// The icons look like the album in use, too.
void AddIconLook(Feature& feature, std::string_view key, std::string_view view) {
    auto path = [view] { return Format("Prefabs/Card{0}/{1}", int{Run().Storage().themeId}, view); };
    feature.Add(DynamicEntryLook{key, {&feature, path}});
}

void AddAlbumOptions(Feature& feature) {
    constexpr const char* category = "卡牌";
    feature.ScriptKey("cards", [] { return static_cast<int>(Album().collectedCards.Count()); });
    feature.ScriptKey("card-books", [] {
        auto theme = CardCollectionModel::ThemeInUse();
        return theme ? theme->CollectCardBookCount() : 0;
    });
    feature.Option({"ResetCardCollection", category, "重置卡牌系统"}, [] {
        Run().DebugReset();
        EventTrials::ForgetGuideSteps({421, 422, 423, 425, 426, 427, 428});
    });
    auto cardId = AddNumberOption(feature, {"CardItemId", category, "卡牌ID"}, 10101);
    auto getCard = [cardId] {
        auto card = CardCollectionModel::GetCardItemState((*cardId)++);
        if (!card) return Log::Error("卡牌ID错误");
        if (card->CollectOneCard(GetCardSource::Debug, "Debug")) CardShows::Instance().DoAllUndoAction();
    };
    feature.Option({"GetCardCollection", category, "获得卡牌"}, getCard);
    auto cardCount = AddNumberOption(feature, {"GetCardCount", category, "连续获得数量"}, 1);
    feature.Option({"GetMultiCard", category, "连续获得卡牌"}, [cardCount, getCard] {
        for (int i = 0; i < *cardCount; ++i) getCard();
    });
    auto wildCardId = AddNumberOption(feature, {"WildCardItemId", category, "万能牌ID"}, 103);
    feature.Option({"GetWildCardCollection", category, "获得万能牌"}, [wildCardId] {
        if (!Sheets().CardWildCard.Find(*wildCardId)) return Log::Error("万能牌ID错误");
        CardCollectionModel::AddWildCard(*wildCardId, 1, "Debug");
    });
    auto packId = AddNumberOption(feature, {"CardPackageId", category, "卡包ID"}, 1011);
    feature.Option({"GetPackageCardCollection", category, "获得卡包"}, [packId] {
        if (!Sheets().CardPackage.Find(*packId)) return Log::Error("卡包ID错误");
        CardCollectionModel::AddCardPackage(*packId, 1, "Debug");
    });
    feature.Option(
        {"CardBlueStarCount", category, "蓝星星"}, [](int stars) { Album().starCount = stars; },
        [] { return Album().starCount.Get(); });
}

// Whoever knows the album needs no invitation any more, unless the first pack still comes with it.
void OpenFromIcon() {
    if (GuideSubSystem::Instance().HasLearned(CardLobbyGuideEntrance)) Run().Storage().isStart = true;
    UICardMainController::Open(Run().Storage().themeId);
}

}

void AddCardAlbum(Feature& feature) {
    feature.OnLoad(LoadStep::CardCollection, [] { LoadSheets<Config::CardCollectionConfigManager>({}); });
    EventSetup event(feature, Run(), {.join = [] { Run().Storage().isStart = true; }, .earn = FillNextBook});
    feature.OnLoad(LoadStep::OtherModels, {&feature, [event] { AddNewThemes(event); }});
    auto cheapestBox = [] { return SwapArgs{Sheets().CardCollectionExchangePackList.First()}; };
    event.Window<UIPopupCardShopMainBuyController>(UINameConst::UIPopupCardShopMainBuy);
    event.Window<UIPopupCardShopMainController>(UINameConst::UIPopupCardShopMain, OfferSpareCards);
    event.Window<UIPopupCardShopRewardController>(UINameConst::UIPopupCardShopReward, cheapestBox);
    event.Window<UICardGiftController>(UINameConst::UIMainCardGift);
    event.Window<UICardController>(UINameConst::UIMainCard);

    constexpr auto startPopUp = "CardCollectionActivityModel.CanShowStart";
    feature.Add(AutoPopUp{.name = startPopUp, .popAction = [] { return Run().CanShowStart(); }});
    feature.Add(EventFace{startPopUp, Run().Info().key});
    AddIconLook(feature, "Dc_HomeCardCollection", "DynamicHome_CardCollection");
    event.Entry({.key = "Dc_HomeCardCollection",
                 .place = EntryPlace::CardButton,
                 .open = OpenFromIcon,
                 .redDot = CardCollectionModel::GetUnViewedCardCount});
    std::vector<int> cardResources;
    for (int id = UserData::CardPackageFreeLevel1; id <= UserData::CardPackageBang5; ++id)
        if (FlightTools::IsCard(id)) cardResources.push_back(id);
    AddIconLook(feature, "Dc_GameCardPackage", "DynamicGame_CardPackage");
    event.Entry<Game_CardPackage>({.key = "Dc_GameCardPackage",
                                   .open = Game_CardPackage::OpenNewest,
                                   .isShown = [] { return Game_CardPackage::Count() > 0; },
                                   .redDot = Game_CardPackage::Count,
                                   .tokens = cardResources,
                                   .introduction = CardPackageEntrance});
    feature.Add(EventGuide{
        .event = GuidedEvent::CardCollection,
        .isRunning = [] { return true; },
        .entry = [] { return ActivityDynamicEntryManager::Instance().GetDynamicEntry("Dc_GameCardPackage"); }});
    feature.Add(RewardExchange{.exchange = Unowned(CardCollectionModel::ExchangeRefused), .sparesPaid = true});
    for (int id : cardResources)
        feature.Add(ResourceOwner{.ids = {id},
                                  .get = Unowned([id] { return CardCollectionModel::CountOf(id); }),
                                  .add = CardCollectionModel::Receive});
    AddAlbumOptions(feature);
}

}
