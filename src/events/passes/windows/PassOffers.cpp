#include "events/passes/windows/PassOffers.h"

#include <vector>

#include "events/kit/model/EventPopUps.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "platform/assets/Assets.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/ScrollView.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"
#include "store/model/StoreModel.h"
#include "ui/popups/OfferTurns.h"

namespace Game {

std::string BonusText(int percent) {
    return Format(percent % 10 == 0 ? "x{0:N1}" : "x{0:N2}", 1 + percent / 100.0);
}

ResList UpgradeWithBonus(const BattlePassModel& season) {
    ResList goods = season.GetUpgradeGoods();
    const int bonus = season.BattlePassActiveConfig().ultimateScoreMultiple;
    if (bonus > 0) goods.insert(goods.begin(), {BattlePassModel::Bonus, bonus});  // one among the goods takes its place
    return goods;
}

namespace {

// A number beside a leaf or a petal says nothing to someone who is about to pay.
std::string WordsOf(const ResData& good) {
    if (good.id == BattlePassModel::Bonus) return Localized("pass_sale_bonus", BonusText(good.count));
    const std::string count = Utils::FormatNumber(good.count);
    if (good.id == BattlePassModel::Points) return Localized("pass_sale_points", count);
    const TableMergeItem* item = RowOf(good.id);
    const std::string name = item ? Localized(item->name_key) : UserData::GetResourceName(good.id);
    return name.empty() ? count : Localized("pass_sale_thing", count, name);
}

SpritePtr PictureOf(const PassEdition& edition, const ResData& good) {
    const char* ofSeason = good.id == BattlePassModel::Points  ? "-token"
                           : good.id == BattlePassModel::Bonus ? "-boost"
                                                               : nullptr;
    return ofSeason ? Assets::FindSprite(edition.names.atlas, std::string(edition.event.key) + ofSeason)
                    : UserData::GetResourceIcon(good.id);
}

void FillGood(const PassEdition& edition, Node& slot, const ResData& good) {
    slot.SetActive(true);
    slot.Child<Text>("Text").SetText(WordsOf(good));
    slot.Child<Image>("Image").SetSprite(PictureOf(edition, good));
}

}

template <class Arguments>
void PassOfferWindow<Arguments>::FollowSale(BattlePassModel& season) {
    season.Edition().bus.shopPanelClose.Listen({this, [this, &season](int number) {
                                                    if (number == season.Edition().number) this->AnimCloseWindow();
                                                }});
    Every(this, "FollowSeason", 1, 1, [this, &season, run = season.ActivityId] {
        if (!season.IsRunning() || season.ActivityId != run) this->AnimCloseWindow();
    });
}

// --- The tiers

bool UIPopupBattlePassBuyNew::CanShowUIWithOpenWindow(const BattlePassModel& season) {
    return CanShowUIWithOutOpenWindow(season) &&
           UIManager::OpenAt<UIPopupBattlePassBuyNew>(season.Edition().names.buy) != nullptr;
}

void UIPopupBattlePassBuyNew::PrivateAwake() {
    BindClick("Root/ButtonClose", [this] { OnCloseClicked(); });
}

void UIPopupBattlePassBuyNew::OnOpen() {
    auto& season = Owner<BattlePassModel>();
    FollowSale(season);
    ShowCard("CopperPass", BuyType::Copper, {"Reward1"});
    ShowCard("GoldenPass", BuyType::Golden, {"Reward1", "Reward2", "Reward3"});
    ShowCard("UltimateGoldenPass", BuyType::Ultimate, {"Reward1", "Reward2", "Reward3", "Reward4"});
    GameBIManager& reports = GameBIManager::Instance();
    reports.SendGameEvent(Protocol::GAME_EVENT_BP_BUY_BUY, std::to_string(season.Storage().purchasePopCount));
    reports.SendGameEvent(Protocol::GAME_EVENT_BP_BUY_POP, std::to_string(args.source));
    ++season.Storage().purchasePopCount;
    if (season.GetShopId(BuyType::Copper) > 0) Start(this, ScrollViewAnim());
}

// On the best card, points and bonus stand behind the things, in the third and fourth line.
void UIPopupBattlePassBuyNew::ShowCard(const char* name, BuyType tier, std::initializer_list<const char*> slots) {
    BattlePassModel& season = Owner<BattlePassModel>();
    Node& card = Child("Root/BuyGroup/Content").Child(name);
    const int shopId = season.GetShopId(tier);
    card.SetActive(shopId > 0);
    if (shopId < 1) return;
    const Node& lines = card.Child("Goods");
    lines.Child("EnergyUp").SetActive(season.Edition().hasFace);
    for (const char* slot : slots) lines.Child(slot).SetActive(false);
    const ResList goods = season.GetTierGoods(tier);
    size_t shift = 0;
    for (size_t i = 0; i < goods.size(); ++i) {
        bool isSpecial = goods[i].id == BattlePassModel::Points || goods[i].id == BattlePassModel::Bonus;
        if (tier == BuyType::Ultimate && i < 2 && isSpecial) shift = 1;
        if (i + shift < slots.size()) FillGood(season.Edition(), lines.Child(slots.begin()[i + shift]), goods[i]);
    }
    card.Child<Text>("BuyButton/Text1").SetText(StoreModel::Instance().GetPrice(shopId));
    BindClick(
        "BuyButton", [&season, deal = Deal{.shopId = shopId, .goods = goods}] { season.Sell(deal, "battlePass"); },
        &card);
}

// Shows that there are more cards than fit.
Routine UIPopupBattlePassBuyNew::ScrollViewAnim() {
    constexpr float seconds = 0.5f;
    co_await Seconds(seconds);
    Tween::Scroll(Child<ScrollView>("Root/BuyGroup"), {1, 0}, seconds);
}

// --- The upgrade

bool UIPopupBattlePassBuyNewUltimate::CanShow(const BattlePassModel& season) {
    const PassEdition& edition = season.Edition();
    if (!season.CanShowUltimatePurchase() || OfferTurns::HasOneBeen() ||
        !PopUpDaily(edition.upgradeCoolTime, edition.names.upgrade))
        return false;
    OfferTurns::Note(edition.names.upgrade);
    return true;
}

void UIPopupBattlePassBuyNewUltimate::PrivateAwake() {
    BindClick("Root/ButtonClose", [this] { OnCloseClicked(); });
}

void UIPopupBattlePassBuyNewUltimate::OnOpen() {
    auto& season = Owner<BattlePassModel>();
    FollowSale(season);
    const TableBattlePassConfig& config = season.BattlePassActiveConfig();
    const int shopId = season.GetUpgradeShopId();
    Child<Text>("Root/Button/Text").SetText(StoreModel::Instance().GetPrice(shopId));
    BindClick("Root/Button", [&season, deal = Deal{.shopId = shopId, .goods = season.GetUpgradeGoods()}] {
        season.Sell(deal, "ultimatebattlePass");
    });
    if (season.Edition().upgrade == PassEdition::Upgrade::SkipsLevels) {
        // Beyond the last level, each one is worth a chest.
        const bool isAtTop = season.IsMaxLevel() && season.HasLoopRewards();
        Child<Text>("Root/ItemGroup/Reward1/Text")
            .SetText(Localized(isAtTop ? "pass_sale_chests" : "pass_sale_levels",
                               "+" + Utils::FormatNumber(config.ultimateSkipStep)));
        if (isAtTop)
            Child<Image>("Root/ItemGroup/Reward1/Image").SetSprite(Assets::FindSprite("EventAtlas/chest-gold"));
        Child<Text>("Root/ItemGroup/Reward2/Text")
            .SetText(Localized("pass_sale_bonus", BonusText(config.ultimateScoreMultiple)));
        return;
    }
    const Node& lines = Child("Root/ItemGroup");
    for (const char* slot : {"Reward1", "Reward2", "Reward3"}) lines.Child(slot).SetActive(false);
    for (const ResData& good : UpgradeWithBonus(season)) {
        const char* slot = good.id == BattlePassModel::Points  ? "Reward1"
                           : good.id == BattlePassModel::Bonus ? "Reward2"
                                                               : "Reward3";
        FillGood(season.Edition(), lines.Child(slot), good);
    }
}

// --- More days

void UIPopupBattlePassAddDayController::PrivateAwake() {
    for (const char* button : {"Root/ButtonClose", "Root/NoButton"}) BindClick(button, [this] { OnCloseClicked(); });
}

void UIPopupBattlePassAddDayController::OnOpen() {
    const int shopId = Owner<BattlePassModel>().BattlePassActiveConfig().shopItemId;
    Child<Text>("Root/BuyButton/Text1").SetText(StoreModel::Instance().GetPrice(shopId));
    BindClick("Root/BuyButton", [shopId] { StoreModel::Instance().Purchase(shopId, "battlePass"); });
}

}
