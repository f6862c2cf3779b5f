// Teaches the simple player the offers. It takes every free step that it is shown. After `option payer on` it also taps
// the offers' icons and buys a pack now and then. Either must bring exactly what the sheets state.
#include <algorithm>
#include <functional>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "config/global/ShopTables.h"
#include "debug/player/Belongings.h"
#include "debug/player/EventSteps.h"
#include "debug/player/SimplePlayer.h"
#include "debug/script/ScriptWorld.h"
#include "events/kit/EventFace.h"
#include "events/kit/EventTrial.h"
#include "events/kit/packs/OfferButton.h"
#include "events/kit/views/EventWindow.h"
#include "events/melon/MelonEvent.h"
#include "events/offers/deals/NewDailyPackModel.h"
#include "events/offers/first/IcebreakingPackModel.h"
#include "events/offers/first/NewbieGiftkModel.h"
#include "events/offers/link/GiftBagLinkChain.h"
#include "events/offers/lottery/RechargeLotteryModel.h"
#include "events/offers/one_and_n/OneAndNModel.h"
#include "events/offers/progress/GiftBagProgressModel.h"
#include "events/offers/progress/GiftBagProgressTaskItem.h"
#include "events/offers/streak/ContinueRechargeModel.h"
#include "events/offers/week/WeekRewardModel.h"
#include "framework/Feature.h"
#include "framework/Registry.h"
#include "framework/SceneFsm.h"
#include "framework/Singleton.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "platform/core/Clock.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "store/model/StoreModel.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIWindow.h"

namespace Game {

namespace {

bool CanBeTapped(const Node& button) {
    return button.IsActive() && button.Get<Button>()->CanBeUsed() && ScriptWorld::IsFree(button);
}

enum class StepPrice { Free, Money };

std::vector<Node*> OpenOfferButtons(UIWindow& window, StepPrice price) {
    std::vector<Node*> buttons;
    for (OfferButton* offer : window.GetNode().GetInChildren<OfferButton>(false)) {
        Node& button = offer->GetNode().Child("Button");
        const bool isFree = button.Child<Text>("Text").GetText() == Localized("button_free");
        if (isFree == (price == StepPrice::Free) && CanBeTapped(button)) buttons.push_back(&button);
    }
    return buttons;
}

// A chain drops taps while its cards move up, so this taps until the button has worked or has gone.
void TapUntil(SimplePlayer& player, Ref<Node> button, const std::function<bool()>& hasWorked) {
    constexpr double patience = 5;
    for (double since = Clock::GameTime(); !hasWorked() && button && CanBeTapped(*button);) {
        if (Clock::GameTime() - since > patience) player.Fail("the button does nothing");
        player.hands.press(ScriptWorld::Middle(*button));
        if (!hasWorked()) player.Wait(SimplePlayer::Patience);
    }
}

// --- Free steps

struct FreeStep {
    Ref<Node> button;
    ResList rewards;
};

// Returns the rewards of the current step of the chain that has this window.
std::optional<ResList> CurrentStepIn(std::string_view window) {
    for (const RegisteredEvent& event : Registry<RegisteredEvent>::All()) {
        auto* path = dynamic_cast<GiftBagLinkChain*>(event.model);
        if (path && path->Edition().window == window && path->IsOnOffer()) return path->CurrentStep()->Rewards();
        auto* chain = dynamic_cast<OneAndNModel*>(event.model);
        if (chain && chain->Edition().window == window && chain->IsOnOffer()) return chain->CurrentStep()->Rewards();
    }
    const ContinueRechargeModel& streak = ContinueRechargeModel::Instance();
    if (window != UINameConst::UIThreeDayStreakDeal || !streak.IsOnOffer()) return {};
    return streak.CurrentStep()->Rewards();
}

// The same for the free pack of a pair that a melon event sells in this window. Its melons wait in the event's basket.
std::optional<ResList> FreePackIn(std::string_view window) {
    const EventWindowRow* row = Registry<EventWindowRow>::Find(&EventWindowRow::path, window);
    const auto* melon = row ? dynamic_cast<const MelonEvent*>(row->event) : nullptr;
    if (!melon || melon->GetCurIndex() != 1) return {};
    ResList rewards = melon->GetGift();
    std::erase_if(rewards, [melon](const ResData& reward) { return melon->IsOwnItem(reward.id); });
    return rewards;
}

std::optional<FreeStep> FindFreeStep(UIWindow& window) {
    std::optional<ResList> rewards = CurrentStepIn(window.WindowName());
    if (!rewards) rewards = FreePackIn(window.WindowName());
    if (rewards)
        for (Node* button : OpenOfferButtons(window, StepPrice::Free)) return FreeStep{button, *rewards};

    const GiftBagProgressModel& gift = GiftBagProgressModel::Instance();
    if (window.WindowName() != UINameConst::UIPopupGiftBagProgressTask || !gift.IsBought()) return {};
    for (GiftBagProgressTaskItem* row : window.GetNode().GetInChildren<GiftBagProgressTaskItem>(false))
        if (Node& button = row->GetNode().Child("Receive/ReceiveButton");
            gift.IsClaimable(row->Task()) && CanBeTapped(button))
            return FreeStep{&button, GiftBagProgressModel::RewardsOf(row->Task())};
    return {};
}

bool TakeFreeStep(SimplePlayer& player) {
    UIWindow* window = SimplePlayer::FrontWindow();
    const std::optional<FreeStep> step = window ? FindFreeStep(*window) : std::nullopt;
    if (!step) return false;
    const Amounts due = CountSold(step->rewards), before = CountBelongings();
    const Booking idle{.perhaps = OfItself()};
    player.Do("took a free step in " + window->WindowName(), {.change = due}, [&] {
        TapUntil(player, step->button, [&] { return !idle.Explains(Sum(CountBelongings(), before, -1)); });
    });
    return true;
}

// The week's window pays the days that are due as soon as it opens.
ResList DueDaysOfWeek() {
    const WeekRewardModel& week = WeekRewardModel::Instance();
    ResList due;
    if (!week.CanShowRedPoint()) return due;
    for (const WeekRewardModel::Day* day : week.GetSignDayRewards())
        if (week.IsDue(*day))
            for (const ResData& reward : ResData::FromLists(day->RewardId, day->RewardNum)) due.push_back(reward);
    return due;
}

// --- Paying

struct Wallet : Singleton<Wallet> {
    bool isPayer = false;
    Ref<UIWindow> inFront;   // at the last look
    Ref<UIWindow> tempting;  // the same, if the player wants to buy something there
    int shopId = 0;          // of the last payment
    Amounts due, elsewhere;  // for it; the event may keep the latter for a board of its own
};

const PackSeller* SellerOf(const Config::TableShop& row) {
    for (const RegisteredEvent& event : Registry<RegisteredEvent>::All())
        if (auto* seller = dynamic_cast<PackSeller*>(event.model);
            seller && static_cast<int>(seller->Product()) == row.productType && seller->FindPack(row.id))
            return seller;
    return nullptr;
}

ResList GoodsOf(const Config::TableShop& row) {
    if (row.productType == static_cast<int>(eProductType::WeekReward)) {
        const WeekRewardModel::Day* first = WeekRewardModel::Instance().GetSignDayRewards().front();
        return ResData::FromLists(first->RewardId, first->RewardNum);
    }
    for (const PackSeller* pack : std::initializer_list<const PackSeller*>{&IcebreakingPackModel::Instance(),
                                                                           &IcebreakingPackRemoveAdsModel::Instance(),
                                                                           &NewbieGiftkModel::Instance()})
        if (static_cast<int>(pack->Product()) == row.productType) return pack->FindPack(row.id).value_or(ResList());
    if (const PackSeller* seller = SellerOf(row)) return *seller->FindPack(row.id);
    return NewDailyPackModel::Instance().FindPack(row.id).value_or(ResList());
}

void NotePayment(const Config::TableShop& row, const std::string&) {
    Wallet& wallet = Wallet::Instance();
    wallet.shopId = row.id;
    if (!wallet.isPayer) return;
    wallet.due = CountSold(GoodsOf(row));
    wallet.elsewhere.clear();
    const PackSeller* seller = SellerOf(row);
    if (!seller || dynamic_cast<const ScheduledOffer*>(seller)) return;
    for (auto [id, count] : wallet.due)
        if (!UserData::IsResource(id)) wallet.elsewhere[id] = count;
}

// Returns the buy button of an offer that has one of its own make, or null.
Node* OwnPriceButton(UIWindow& window) {
    constexpr std::pair<std::string_view, std::string_view> ownButtons[] = {
        {UINameConst::UIPopupGiftBagProgressTask, "Root/BuyGroup/Buy/Button"},
        {UINameConst::UIPopupPigBox, "Root/ButtonBuy"},
        {UINameConst::UIPopupWeekRewardMain, "Root/Buy/BuyButton"},
        {UINameConst::UIRechargeLotteryMain, "Root/BuyButton"}};
    for (auto [path, node] : ownButtons)
        if (window.WindowName() == path) return &window.GetNode().Child(node);
    return nullptr;
}

// Waits until an offer that has come to the front has settled, and makes up its mind.
bool LookAtOffer(SimplePlayer& player) {
    constexpr int buysOneIn = 4;
    Wallet& wallet = Wallet::Instance();
    UIWindow* window = SimplePlayer::FrontWindow();
    if (window == wallet.inFront.Get()) return false;
    wallet.inFront = window;
    wallet.tempting = nullptr;
    if (!window || (!OwnPriceButton(*window) && window->GetNode().GetInChildren<OfferButton>().empty())) return false;
    if (wallet.isPayer && player.dice.Int(0, buysOneIn) == 0) wallet.tempting = window;
    player.Wait(SimplePlayer::Patience);
    return true;
}

std::vector<Node*> PriceButtons(UIWindow& window) {
    std::vector<Node*> buttons = OpenOfferButtons(window, StepPrice::Money);
    if (Node* own = OwnPriceButton(window); own && CanBeTapped(*own)) buttons.push_back(own);
    return buttons;
}

// The store may ask for a tap on its sheet, or take the money at once.
void Pay(SimplePlayer& player, const Ref<Node>& price) {
    constexpr double patience = 10;
    const StoreModel& store = StoreModel::Instance();
    const Wallet& wallet = Wallet::Instance();
    auto hasBegun = [&] { return wallet.shopId || store.IsPaying(); };
    // While the store looks for interrupted purchases, a tap brings only a hint.
    for (int tries = 5; tries > 0 && !hasBegun(); --tries) {
        TapUntil(player, price, hasBegun);
        player.Wait(SimplePlayer::Patience);
    }
    if (!hasBegun()) player.Fail("the price does nothing");
    if (player.IsInFront(UINameConst::UIPaymentSheet))
        player.hands.press(
            ScriptWorld::Middle(ScriptWorld::FindNode(std::string(UINameConst::UIPaymentSheet), "Root/Pay")));
    for (double since = Clock::GameTime(); !wallet.shopId || store.IsPaying(); player.hands.watch())
        if (Clock::GameTime() - since > patience) player.Fail("the payment does not end");
    player.Wait(SimplePlayer::Patience);
}

bool BuyPack(SimplePlayer& player) {
    Wallet& wallet = Wallet::Instance();
    UIWindow* window = std::exchange(wallet.tempting, nullptr).Get();
    if (!window || window != SimplePlayer::FrontWindow()) return false;
    const std::vector<Node*> buttons = PriceButtons(*window);
    if (buttons.empty()) return false;

    const std::string name = window->WindowName();
    player.Note("tapped a price in " + name);
    wallet.shopId = 0;
    Booking booking{.perhaps = OfItself()};
    const Amounts before = CountBelongings();
    Pay(player, buttons[static_cast<size_t>(player.dice.Int(0, static_cast<int>(buttons.size())))]);
    booking.change = Sum(wallet.due, wallet.elsewhere, -1);
    if (!wallet.elsewhere.empty()) booking.perhaps.push_back(wallet.elsewhere);
    if (const Amounts gain = Sum(CountBelongings(), before, -1); !booking.Explains(gain))
        player.Fail(Format("shop row {0} holds {1}, but brought {2}", wallet.shopId, ToText(wallet.due), ToText(gain)));
    player.Count("bought in " + name);
    return true;
}

// An offer that was bought from its icon would never pop up, so the player waits for that first. The pig has no pop-up.
bool IsKnownOffer(std::string_view event) {
    const auto* offer = dynamic_cast<ScheduledOffer*>(EventTrials::Find(event).model);
    if (!offer) return false;
    for (const auto& popUp : ScriptWorld::Read("popups", "0"))
        if (popUp.value.As<std::string>() == event) return true;
    return offer->Product() == eProductType::PigBank;
}

// At home, what lies under the last icon of a column can be tapped only once it is spread out.
bool SpreadIcons(SimplePlayer& player) {
    return SceneFsm::IsAtHome() && std::ranges::any_of(Registry<EventFace>::All(), [&player](const EventFace& face) {
               const Node* icon = ActivityDynamicEntryManager::Instance().FindCreatedEntry(face.name);
               return icon && icon->IsActive() && Uncover(player, *icon);
           });
}

bool TapOfferIcon(SimplePlayer& player) {
    if (!Wallet::Instance().isPayer || !SceneFsm::IsAtHome()) return false;
    std::vector<Node*> icons;
    for (const EventFace& face : Registry<EventFace>::All())
        if (Node* icon = ActivityDynamicEntryManager::Instance().FindCreatedEntry(face.name);
            icon && ScriptWorld::IsFree(*icon) && IsKnownOffer(face.event))
            icons.push_back(icon);
    if (icons.empty()) return false;
    const Node* icon = icons[static_cast<size_t>(player.dice.Int(0, static_cast<int>(icons.size())))];
    player.Press("tapped the icon " + icon->Name(), *icon);
    player.Wait(SimplePlayer::Patience);
    return true;
}

}

void AddOfferHabits(Feature& feature) {
    feature.Option(
        "payer", [](bool isOn) { Wallet::Instance().isPayer = isOn; }, [] { return Wallet::Instance().isPayer; });
    feature.OnInit([] { StoreModel::Instance().AddOnGetIPARewardCallback(NotePayment); });
    feature.Add(PossiblePrize{DueDaysOfWeek});
    feature.Add(PlayerDuty{"offers looked at", LookAtOffer});
    feature.Add(PlayerDuty{"free steps taken", TakeFreeStep});
    feature.Add(PlayerDuty{"packs bought", BuyPack});
    feature.Add(PlayerHabit{"piles of icons spread", UINameConst::UIMainHome, 400, SpreadIcons});
    feature.Add(PlayerHabit{"offer icons tapped", UINameConst::UIMainHome, 30, TapOfferIcon});
}

}
