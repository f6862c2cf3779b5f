#include "debug/script/ScriptGame.h"

#include "common/events/EventDispatcher.h"
#include "common/events/EventEnum.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/model/BoardTools.h"
#include "platform/scene/Node.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Game.h"
#include "sdk/storage/records/Home.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"

namespace Game::ScriptGame {

namespace {

MergeBoard* FrontBoard() {
    auto windows = UIManager::Instance().ShownWindows();
    for (auto window = windows.rbegin(); window != windows.rend(); ++window)
        if (auto boards = (*window)->GetNode().GetInChildren<MergeBoard>(false); !boards.empty()) return boards.front();
    return nullptr;
}

JsonValue ReadItems(int count, MergeItemPtr (MergeManager::*get)(int, MergeBoardEnum) const) {
    JsonValue all(JsonValue::Kind::List);
    for (int i = 0; i < count; ++i)
        if (MergeItemPtr item = (MergeManager::Instance().*get)(i, MergeBoardEnum::Main)) all.Add(int(item->id));
    return all;
}

// The producer has given all it had.
void Rest(const MergeItemPtr& item) {
    const TableMergeItem* row = RowOf(item);
    if (!row) return;
    item->storeMax = 0;
    item->productCount = row->output_amount;
    item->productTime = item->inCdTime = Now();
    Raise(MergeEvent::MERGE_BORAD_REFRESH_ENERGY_TORREND);
}

}

// A mark in the middle of the cell, whatever lies there.
Node* FindCell(int index) {
    MergeBoard* board = FrontBoard();
    if (!board || !board->IsIndexValid(index)) return nullptr;
    static Ref<Node> mark;
    if (mark) mark->DestroyNow();
    mark = Node::Create("Cell", board->Content());
    mark->SetLocalPosition(board->IndexToPos(index));
    return mark.Get();
}

bool Set(const std::string& name, const std::string& value) {
    auto& data = UserData::Instance();
    auto& merge = MergeManager::Instance();
    int amount = std::atoi(value.c_str());
    if (name == "energy")
        data.SetRes(UserData::Energy, amount, {});
    else if (name == "coins")
        data.SetRes(UserData::Coin, amount, {});
    else if (name == "gems")
        data.SetRes(UserData::Diamond, amount, {});
    else if (name == "level")
        StorageManager::GetStorage<StorageHome>().level = amount, ExperenceModel::Instance().levelRaised.Raise(amount);
    else if (name == "item")
        data.AddRes(amount, 1, {});
    else if (name == "cell" && value.find('=') != value.npos)
        merge.SetNewBoardItem(amount, std::atoi(value.c_str() + value.find('=') + 1), MergeItemStatus::open,
                              RefreshItemSource::rewards, MergeBoardEnum::Main);
    else if (name == "bubble")
        merge.SetBoardItem(amount, merge.GetBoardItem(amount, MergeBoardEnum::Main)->id, MergeItemStatus::bubble,
                           RefreshItemSource::notDeal, MergeBoardEnum::Main);
    else if (name == "rest")
        Rest(merge.GetBoardItem(amount, MergeBoardEnum::Main));
    else
        return false;
    EventDispatcher::Instance().DispatchEvent(EventEnum::UserDataUpdate, 0);
    return true;
}

JsonValue ReadBoard(const std::string&) {
    MergeBoard* board = FrontBoard();
    JsonValue all(JsonValue::Kind::List);
    for (int i = 0; board && board->IsIndexValid(i); ++i) {
        MergeItemPtr item = MergeManager::Instance().GetBoardItem(i, board->BoardId());
        if (!item || item->id < 0) continue;
        JsonValue entry(JsonValue::Kind::Object);
        entry.Set("cell", i);
        entry.Set("id", int(item->id));
        entry.Set("status", int(item->state));
        all.Add(std::move(entry));
    }
    return all;
}

JsonValue ReadCell(const std::string& index) {
    MergeBoard* board = FrontBoard();
    MergeItemPtr item =
        board ? MergeManager::Instance().GetBoardItem(std::atoi(index.c_str()), board->BoardId()) : nullptr;
    return item ? int(item->id) : -1;
}

JsonValue ReadQueue(const std::string&) {
    return ReadItems(MergeManager::Instance().GetRewardCount(MergeBoardEnum::Main), &MergeManager::GetRewardItem);
}
JsonValue ReadBag(const std::string&) {
    return ReadItems(MergeManager::Instance().GetBagCount(MergeBoardEnum::Main), &MergeManager::GetBagItem);
}
JsonValue ReadCoins(const std::string&) {
    return UserData::Instance().GetRes(UserData::Coin);
}
JsonValue ReadGems(const std::string&) {
    return UserData::Instance().GetRes(UserData::Diamond);
}
JsonValue ReadEnergy(const std::string&) {
    return UserData::Instance().GetRes(UserData::Energy);
}
JsonValue ReadExp(const std::string&) {
    return UserData::Instance().GetRes(UserData::Exp);
}
JsonValue ReadLevel(const std::string&) {
    return ExperenceModel::Instance().GetLevel();
}

}
