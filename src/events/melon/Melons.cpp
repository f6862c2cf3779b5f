// Joins the melon events to the game.
#include "common/time/TimeTexts.h"
#include "events/kit/EventSetup.h"
#include "events/melon/MelonOptions.h"
#include "events/melon/MelonPackWindows.h"
#include "events/melon/MelonPopups.h"
#include "events/melon/SummerWatermelonModel.h"
#include "events/melon/UIPopupSummerWatermelonMainController.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardTools.h"
#include "game/orders/model/OrderHooks.h"
#include "game/orders/strip/BaseOrderArea.h"
#include "game/orders/strip/OrderBadge.h"
#include "platform/data/JsonValue.h"
#include "ui/guide/GuideSubSystem.h"

namespace Game {

namespace {

// The rules of one of an edition's two boards.
class MelonBoardRules : public EventBoard {
public:
    MelonBoardRules(SummerWatermelonModel& model, MergeBoardEnum board) : model(model), board(board) {}

    std::vector<BoardCell> Layout() const override {
        const MelonSheets& sheets = model.Sheets();
        std::vector<BoardCell> cells;
        for (const MelonBoardGrid& row :
             board == model.Edition().bigBoard ? sheets.BigBoardList : sheets.SmallBoardList)
            cells.push_back({.itemId = row.ItemId, .state = MergeItemStatus(int{row.State})});
        return cells;
    }
    void OnNewItem(const CellChange& change) override { model.OnNewItem(change); }
    void OnUseItem(int, int) override { model.OnUseItem(); }
    void QueueItem(int itemId, int) override { model.Storage().unSetRewards.Add(itemId); }
    const TableMergeItem* MergeToProductActivity(int cell, const TableMergeItem& made, const TableMergeItem&) override {
        model.PayMergeRewards(board, cell, made);
        return nullptr;
    }

private:
    SummerWatermelonModel& model;
    const MergeBoardEnum board;
};

// What the order brings.
template <class Model>
class MelonBadge : public OrderValueBadge {
    bool IsOpen() const override { return Model::Instance().IsStart(); }
    ResData ValueOf(const StorageOrderItem& order) const override {
        return Model::Instance().GetOrderRewardCardId(order);
    }
};

// Puts the next melon that has a prize on the board.
ResList GrowNextPrize(SummerWatermelonModel& model) {
    for (int level = model.Storage().maxUnlockLevel + 1; const TableMergeItem* melon = model.GetMergeItemConfig(level);
         ++level) {
        const MelonFirstTimeRewardConfig* prize = model.Sheets().FirstTimeRewardList.Find(melon->id);
        model.SwitchToBigBoard();
        MergeManager::Instance().Refresh(model.BoardInUse());
        model.Storage().unSetRewards.Insert(0, melon->id);
        model.Waiting().PlaceFirst(model.BoardInUse(), 22);
        MergeManager::Instance().Refresh(MergeBoardEnum::Main);
        if (prize && !prize->RewardId.empty()) return ResData::FromLists(prize->RewardId, prize->RewardNum);
    }
    return {};
}

// Lets the run be old enough for its first pack.
TrialSale SellFirstPack(SummerWatermelonModel& model) {
    constexpr int64_t hour = 3'600'000;
    SummerWatermelonModel::Record& record = model.Storage();
    record.isStart = true;
    record.startActivityTime = NowMs() - 2 * hour;
    const MelonPackageConfig* package = model.GetCurrentPackage();
    if (!package) return {};
    const MelonPackStep step = model.Sheets().StepsOf(*package).front();
    return {step.shopId, step.rewards};
}

ResList CountWaiting(const SummerWatermelonModel& model) {
    ResList items;
    for (int id : model.Storage().unSetItems) items.push_back({id, 1});
    return items;
}

template <class Model>
void AddEdition(Feature& feature) {
    SummerWatermelonModel& model = Model::Instance();
    const MelonEdition& edition = model.Edition();
    EventSetup event(feature, model,
                     {.join = {&model, [&model] { model.Storage().isStart = true; }},
                      .earn = {&model, [&model] { return GrowNextPrize(model); }}});
    event.Window<UIPopupSummerWatermelonMainController>(edition.windows.main);
    event.Window<UIPopupSummerWatermelonStartController>(edition.windows.start);
    event.Window<UIPopupSummerWatermelonlustratedController>(edition.windows.album);
    event.Window<EventNotice>(edition.windows.help);
    event.Window<UISummerWatermelonRewardController>(edition.windows.newLevel, [&model] {
        return EventNoticeArgs{.rewards = {{model.GetMergeItemConfig(4)->id, 1}}, .then = {}};
    });
    event.Window<UIPopupSummerWatermelonEndController>(
        edition.windows.end, {.rewards = {{UserData::Coin, 40}, {UserData::Energy, 20}}, .then = {}});

    event.PopUp(edition.popUps.ended, {&model, &SummerWatermelonModel::CanShowUnCollectRewardsUI});
    event.PopUp(edition.popUps.start, {&model, &SummerWatermelonModel::CanShowStartView});
    EventEntry entry{.key = edition.home.key,
                     .view = std::string(edition.home.view),
                     .open = {&model, &SummerWatermelonModel::OpenMainPopup},
                     .isShown = {&model, &SummerWatermelonModel::IsStart},
                     .redDot = {&model, &SummerWatermelonModel::UnSetItemsCount}};
    event.Entry(entry);
    entry.key = edition.board.key;
    entry.view = edition.board.view;
    event.Entry(entry);

    auto withPack = [&model] {
        SellFirstPack(model);
        return NoArgs();
    };
    event.Window<UIPopupSummerWatermelonGiftController>(edition.windows.gift, withPack);
    if (!edition.windows.pair.empty())
        event.Window<UIPopupSummerWatermelonOneAndOneController>(edition.windows.pair, withPack);
    event.PopUp(edition.popUps.package, {&model, &SummerWatermelonModel::CanShowPackagePopupEachDay});
    for (bool isPair : {false, true}) {
        const MelonEdition::Entry& gift = isPair ? edition.pairHome : edition.giftHome;
        if (gift.key.empty()) continue;
        auto isSold = [&model, isPair] { return model.Edition().sellsPair() == isPair && model.GetCurrentPackage(); };
        auto timeLeft = [&model] { return CommonUtils::FormatLongToTimeStr(model.GetPackageLeftTime()); };
        event.Entry({.key = gift.key,
                     .view = std::string(gift.view),
                     .open = {&model, [&model] { model.OpenGiftPopup(); }},
                     .isShown = {&model, isSold},
                     .timeText = {&model, timeLeft}});
    }
    AddPacks(feature, model,
             {.offer = {&model, [&model] { return SellFirstPack(model); }},
              .contents = {edition.sheetsPath, "RewardId", "RewardNum"},
              .waiting = {&model, [&model] { return CountWaiting(model); }}});

    for (MergeBoardEnum board : {edition.smallBoard, edition.bigBoard})
        feature.Add(EventBoardRow{board, std::make_shared<MelonBoardRules>(model, board)});
    OrderHooks& orders = OrderHooks::Instance();
    orders.tokens.Add(edition.orderToken, {&model, &SummerWatermelonModel::TryProductWaterMellon});
    orders.badge.Add(edition.orderBadge, [](BaseOrderArea& card) {
        card.AddBadge<MelonBadge<Model>>(Model::Instance().Edition().orderBadge, OrderValueBadge::View);
    });
    AddMelonOptions(feature, model);
}

SummerWatermelonModel& MelonsOfKey(const std::string& key) {
    return dynamic_cast<SummerWatermelonModel&>(*EventTrials::Find(key).model);
}

}

void AddMelons(Feature& feature) {
    AddEdition<SummerWatermelonTwoModel>(feature);
    AddEdition<SummerWatermelonThreeModel>(feature);
    AddEdition<SummerWatermelonFiveModel>(feature);
    feature.Option({.name = "melon-lessons", .label = "Teach a melon event again (KEY)"}, [](const std::string& key) {
        int first = static_cast<int>(MelonsOfKey(key).Edition().lessons.chain.position);
        EventTrials::ForgetGuideSteps({first, first + 1, first + 2, first + 3});
    });
    feature.Option({.name = "melon-give", .label = "Put a melon of this level into the basket"}, [](int level) {
        for (const RegisteredEvent& event : Registry<RegisteredEvent>::All()) {
            auto* model = dynamic_cast<SummerWatermelonModel*>(event.model);
            const TableMergeItem* melon = model && model->IsStart() ? model->GetMergeItemConfig(level) : nullptr;
            if (melon) model->Storage().unSetItems.Add(melon->id);
        }
    });
    feature.ScriptKey("melon-level",
                      [](const std::string& key) { return int{MelonsOfKey(key).Storage().maxUnlockLevel}; });
    feature.ScriptKey("melon-waiting", [](const std::string& key) { return MelonsOfKey(key).Waiting().Count(); });
}

}
