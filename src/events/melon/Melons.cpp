// Joins the melon events with two boards to the game.
#include "events/melon/MelonOptions.h"
#include "events/melon/MelonPopups.h"
#include "events/melon/MelonSetup.h"
#include "events/melon/SummerWatermelonModel.h"
#include "events/melon/UIPopupSummerWatermelonMainController.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardTools.h"
#include "platform/data/JsonValue.h"

namespace Game {

namespace {

// The rules of one of an edition's two boards.
class MelonBoardRules : public EventBoard {
public:
    MelonBoardRules(SummerWatermelonModel& model, MergeBoardEnum board) : model(model), board(board) {}

    std::vector<BoardCell> Layout() const override {
        const MelonBoardSheets& sheets = model.Sheets();
        std::vector<BoardCell> cells;
        for (const MelonBoardGrid& row :
             board == model.BoardsOfEdition().bigBoard ? sheets.BigBoardList : sheets.SmallBoardList)
            cells.push_back({.itemId = row.ItemId, .state = MergeItemStatus(int{row.State})});
        return cells;
    }
    void OnNewItem(const CellChange& change) override { model.OnNewItem(change); }
    void OnUseItem(int, int) override { model.CountOwed(); }
    void QueueItem(int itemId, int) override { model.Storage().unSetRewards.Add(itemId); }
    const TableMergeItem* MergeToProductActivity(int cell, const TableMergeItem& made, const TableMergeItem&) override {
        if (model.IsOwnItem(made.id)) model.PayMergeRewards(board, cell, made);
        return nullptr;
    }

private:
    SummerWatermelonModel& model;
    const MergeBoardEnum board;
};

// Puts the next melon that has a prize on the board. What the album gives for it waits there.
ResList GrowNextPrize(SummerWatermelonModel& model) {
    ResList won;
    for (int level = model.Storage().maxUnlockLevel + 1; const TableMergeItem* melon = model.GetMergeItemConfig(level);
         ++level) {
        const MelonFirstTimeRewardConfig* prize = model.Sheets().FirstPrizeOf(*melon);
        model.SwitchToBigBoard();
        MergeManager::Instance().Refresh(model.BoardInUse());
        model.Storage().unSetRewards.Insert(0, melon->id);
        model.Waiting().PlaceFirst(model.BoardInUse(), 22);
        MergeManager::Instance().Refresh(MergeBoardEnum::Main);
        won.push_back(model.GetUnlockMergeItemRewardNum(melon->id));
        if (!prize || prize->RewardId.empty()) continue;
        for (const ResData& reward : ResData::FromLists(prize->RewardId, prize->RewardNum)) won.push_back(reward);
        break;
    }
    return won;
}

template <class Model>
void AddEdition(Feature& feature) {
    SummerWatermelonModel& model = Model::Instance();
    EventSetup event(feature, model,
                     {.join = {&model, [&model] { model.Storage().isStart = true; }},
                      .earn = {&model, [&model] { return GrowNextPrize(model); }},
                      .claim = {&model, [&model] {
                                    for (const TableMergeItem* item : model.OwnItems()) model.ClaimAlbumAward(item->id);
                                }}});
    event.Window<UIPopupSummerWatermelonMainController>(model.Edition().windows.main);
    event.Window<UIPopupSummerWatermelonlustratedController>(model.Edition().windows.album);
    AddMelonEvent(feature, event, model);
    AddMelonBoardOptions(feature, model);
    for (MergeBoardEnum board : model.Boards())
        feature.Add(EventBoardRow{board, std::make_shared<MelonBoardRules>(model, board)});
}

MelonEvent& MelonsOfKey(const std::string& key) {
    return dynamic_cast<MelonEvent&>(*EventTrials::Find(key).model);
}

}

void AddMelons(Feature& feature) {
    AddEdition<SummerWatermelonTwoModel>(feature);
    AddEdition<SummerWatermelonThreeModel>(feature);
    AddEdition<SummerWatermelonFiveModel>(feature);
    feature.Option({.name = "melon-lessons", .label = "Teach a melon event again (KEY)"},
                   [](const std::string& key) { MelonsOfKey(key).ForgetLessons(); });
    feature.Option({.name = "melon-give", .label = "Put a melon of this level into the basket"}, [](int level) {
        for (const RegisteredEvent& event : Registry<RegisteredEvent>::All()) {
            auto* model = dynamic_cast<MelonEvent*>(event.model);
            const TableMergeItem* melon = model && model->IsStart() ? model->GetMergeItemConfig(level) : nullptr;
            if (melon) model->Common().unSetItems.Add(melon->id);
        }
    });
    feature.ScriptKey("melon-level",
                      [](const std::string& key) { return int{MelonsOfKey(key).Common().maxUnlockLevel}; });
    feature.ScriptKey("melon-waiting", [](const std::string& key) { return MelonsOfKey(key).Waiting().Count(); });
}

}
