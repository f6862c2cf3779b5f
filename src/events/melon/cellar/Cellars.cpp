// Joins the melon events with a cellar to the game.
#include <memory>
#include <string>

#include "config/merge/GameConfigManager.h"
#include "events/melon/MelonSetup.h"
#include "events/melon/cellar/CellarPopups.h"
#include "events/melon/cellar/CellarWindow.h"
#include "events/melon/cellar/MelonCellarModel.h"
#include "framework/DebugPanel.h"
#include "framework/Feature.h"
#include "framework/NumberOption.h"
#include "game/economy/ResourceOwner.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardTools.h"
#include "platform/data/JsonValue.h"

namespace Game {

namespace {

class CellarRules : public EventBoard {
public:
    explicit CellarRules(MelonCellarModel& model) : model(model) {}

    std::vector<BoardCell> Layout() const override {
        std::vector<BoardCell> cells;
        for (const CellarGrid& row : model.Sheets().BoardList)
            cells.push_back(
                {row.ItemId, MergeItemStatus(int{row.State}), MergeItemStatus(int{row.UnlockState}), row.ReplaceItem});
        return cells;
    }
    int RowsScrolled() const override { return model.RowsOpened(); }
    void OnScrolled(int rows) override { model.OnScrolled(rows); }
    void OnNewItem(const CellChange& change) override {
        model.OnNewItem(change);
        if (!isHitting) model.CountOwed();
    }
    void OnUseItem(int, int) override { model.CountOwed(); }
    void QueueItem(int itemId, int) override {
        if (!IsType(RowOf(itemId), MergeItemType::Mine)) model.Storage().unSetRewards.Add(itemId);  // soil stays behind
    }
    const TableMergeItem* MergeToProductActivity(int cell, const TableMergeItem& made, const TableMergeItem&) override {
        model.PayMergeRewards(model.BoardInUse(), cell, made);
        model.CountOwed();  // the merge has opened the crates around it
        return nullptr;
    }
    bool CanMine() const override { return model.IsStart(); }
    bool HasHoe() const override { return model.GetHoe() > 0; }
    bool SpendHoe() override { return isHitting = model.SpendHoe(); }
    void OnHit() override {
        isHitting = false;
        model.CountOwed();
    }

private:
    MelonCellarModel& model;
    bool isHitting = false;  // a hit may change twelve cells, and counts the tall board once
};

const TableMergeItem* SmallestMarble(const MelonCellarModel& model) {
    const auto& marbles = Config::GameConfigManager::GetMergeInLineItems(model.Cellar().marbleLine);
    return marbles.empty() ? nullptr : marbles.front();
}

// Spends marbles until the level is full.
ResList WinNextPrize(MelonCellarModel& model) {
    const CellarStageReward* stage = model.GetCurrentLevelConfig();
    const TableMergeItem* marble = SmallestMarble(model);
    if (!stage || !marble || model.IsStageRewardCompleted(stage->Id)) return {};
    while (!model.IsStageRewardCompleted(stage->Id)) model.UseMergeItem(*marble, {});
    return ResData::FromLists(stage->RewardId, stage->RewardNum);
}

template <class Model>
bool SpendMarble(const TableMergeItem& row, MergeBoardEnum board, int, Vec3 position) {
    MelonCellarModel& model = Model::Instance();
    if (board != model.BoardInUse() || !model.IsRunning()) return false;
    model.UseMergeItem(row, position);
    return true;
}

void AddCellarOptions(Feature& feature, MelonCellarModel& model) {
    MelonCellarModel* event = &model;
    const std::string word = model.Edition().options.word;
    auto add = [&](const std::string& name, const char* label, auto... setAndGet) {
        feature.Option({name.c_str(), event->Edition().options.category, label}, setAndGet...);
    };
    auto addValue = [&](const std::string& name, const char* label) {
        return AddNumberOption(feature, {name.c_str(), event->Edition().options.category, label});
    };
    auto unlock = [event](int line) {
        for (const TableMergeItem* item : Config::GameConfigManager::GetMergeInLineItems(line))
            event->NoteFound(item->id);
    };
    add(
        "SetSummerWatermelon" + word + "Hoe", event->Cellar().options.hoes, [event](int more) { event->AddHoe(more); },
        [event] { return event->IsRunning() ? event->GetHoe() : 0; });
    auto line = addValue(event->Cellar().options.line, "合成链id");
    add("SetSummerWatermelon" + word + "Unlock", "解锁图鉴", DebugPanel::HideThen([line, unlock] { unlock(*line); }));
    add("SetAllSummerWatermelon" + word + "Unlock", "解锁全部图鉴", DebugPanel::HideThen([event, unlock] {
            for (int albumLine : event->AlbumLines()) unlock(albumLine);
        }));
    auto exp = addValue(event->Cellar().options.exp, "经验值");
    add(event->Cellar().options.getExp, "添加经验", [event, exp] { event->AddExp(*exp); });
}

void AddFourOptions(Feature& feature) {
    const char* category = SummerWatermelonFourModel::Instance().Edition().options.category;
    auto item = AddNumberOption(feature, {"SetSummerWatermelonThreeItemId", category, "设置棋子ID"});
    feature.Option({"GetSummerWatermelonFourItem", category, "获取该活动棋子"}, [item] {
        if (RowOf(*item)) SummerWatermelonFourModel::Instance().Storage().unSetItems.Add(*item);
    });
}

void AddSixOptions(Feature& feature) {
    constexpr int most = 36;
    const char* category = SummerWatermelonSixModel::Instance().Edition().options.category;
    auto rows = AddNumberOption(feature, {"SetSummerWatermelonSixStep", category, "下移层数"});
    feature.Option({"DebugMove", category, "下移"}, [rows] {
        for (int row = 0; *rows <= most && row < *rows; ++row) SummerWatermelonSixModel::Instance().MoveBoard(1);
    });
}

template <class Model>
void AddCellar(Feature& feature) {
    MelonCellarModel& model = Model::Instance();
    const MelonCellar& cellar = model.Cellar();
    EventSetup event(feature, model,
                     {.join = {&model, [&model] { model.Storage().isStart = true; }},
                      .earn = {&model, [&model] { return WinNextPrize(model); }},
                      .claim = {&model, [&model] {
                                    for (const TableMergeItem* item : model.OwnItems()) model.ClaimAlbumAward(item->id);
                                    model.ClaimCollection();
                                }}});
    event.Window<UIPopupSummerWatermelonCellarController>(model.Edition().windows.main);
    event.Window<UIPopupCellarlustratedController>(model.Edition().windows.album);
    event.Window<UIPopupSummerWatermelonRewardDetailsController>(model.Edition().windows.prizes);
    AddMelonEvent(feature, event, model);
    AddCellarOptions(feature, model);

    feature.Add(EventBoardRow{cellar.board, std::make_shared<CellarRules>(model)});
    for (MergeItemType size : {MergeItemType::GreenMine, MergeItemType::BlueMine, MergeItemType::RedMine})
        feature.Add(ItemUse{size, SpendMarble<Model>});
    feature.Add(ResourceOwner{.ids = {cellar.hoe},
                              .get = {&model, &MelonCellarModel::GetHoe},
                              .add = {&model, [&model](int, int count, const auto&) { model.AddHoe(count); }},
                              .grants = ResourceOwner::Grants::HubTellsBefore});
    feature.Add(ResourceOwner{.ids = {cellar.marble, cellar.marble + 1, cellar.marble + 2},
                              .get = {&model, [&model] { return static_cast<int>(model.GetExp()); }},
                              .add = {&model, [&model](int, int count, const auto&) { model.AddExp(count); }}});
}

}

void AddMelonCellars(Feature& feature) {
    AddCellar<SummerWatermelonFourModel>(feature);
    AddCellar<SummerWatermelonSixModel>(feature);
    AddFourOptions(feature);
    AddSixOptions(feature);
    auto cellarOfKey = [](const std::string& key) -> MelonCellarModel& {
        return dynamic_cast<MelonCellarModel&>(*EventTrials::Find(key).model);
    };
    feature.ScriptKey("melon-depth", [cellarOfKey](const std::string& key) { return cellarOfKey(key).Depth(); });
    feature.ScriptKey("melon-hoes", [cellarOfKey](const std::string& key) { return cellarOfKey(key).GetHoe(); });
}

}
