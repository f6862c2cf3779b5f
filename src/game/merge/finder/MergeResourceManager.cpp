#include "game/merge/finder/MergeResourceManager.h"

#include <algorithm>
#include <ranges>

#include "game/merge/board/MergeBoard.h"
#include "game/merge/board/MergeBoardItem.h"
#include "game/merge/board/MergePromptManager.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/popups/Bag.h"
#include "game/merge/screen/MergeMainController.h"
#include "platform/core/Clock.h"
#include "platform/time/Routine.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

using Ids = MergeResourceManager::Ids;

bool Holds(const Ids& ids, int id) {
    return std::ranges::find(ids, id) != ids.end();
}

// Appends the sources of the item and theirs, nearest first. No id comes twice, so a loop in the table ends.
void CollectSources(const TableMergeItem* row, Ids& found) {
    auto addSourcesOf = [&](const TableMergeItem* item) {
        for (int id : MergeResourceManager::GetMergeReLine(item))
            if (!Holds(found, id)) found.push_back(id);
    };
    addSourcesOf(row);
    size_t secondFrom = found.size();
    for (int id : MergeResourceManager::GetMergeReLine(row)) addSourcesOf(RowOf(id));
    for (size_t i = secondFrom, end = found.size(); i < end; ++i) CollectSources(RowOf(found[i]), found);
}

// Tries the item's fixed sources, then the line of each entry of the chain. An entry with fixed sources is the last.
template <class Probe>
bool TrySourceLists(const TableMergeItem& row, const Ids& chain, Probe probe) {
    if (!row.reSp_line.empty() && probe(row.reSp_line)) return true;
    for (int id : chain) {
        const TableMergeItem* entry = RowOf(id);
        if (!entry) continue;
        if (entry->reSp_line.empty()) {
            if (probe(MergeResourceManager::GetMergeProducts(entry))) return true;
            continue;
        }
        Ids fixed = entry->reSp_line;
        if (!Holds(fixed, id)) fixed.push_back(id);
        return probe(fixed);
    }
    return false;
}

// Returns the places of these items in the list, in the order of the ids.
Ids FindPlaces(const StorageList<StorageMergeItem>& list, const Ids& ids) {
    Ids places;
    for (int id : ids)
        for (size_t i = 0; i < list.Count(); ++i)
            if (list[i]->id == id) places.push_back(static_cast<int>(i));
    return places;
}

const StorageMergeBoard& SavedBoard() {
    return *MergeManager::GetStorageBoard(MergeBoardEnum::Main);
}

MergeBoard* BoardView() {
    MergeMainController* screen = MergeMainController::Get();
    return screen ? screen->Board() : nullptr;
}

bool HaveSource(const Ids& sources, MergeResourceManager::Boxes boxes) {
    auto counts = [boxes](const StorageList<StorageMergeItem>& list, const Ids& places) {
        auto isBox = [&](int place) { return MergeManager::IsBox(RowOf(list[static_cast<size_t>(place)])); };
        return !places.empty() && (boxes == MergeResourceManager::Boxes::Count || std::ranges::none_of(places, isBox));
    };
    const StorageMergeBoard& board = SavedBoard();
    Ids cells = FindPlaces(board.items, sources);
    std::erase_if(cells, [](int cell) { return !MergeManager::Instance().IsOpen(cell, MergeBoardEnum::Main); });
    const auto& bag = FindPlaces(board.bags, sources).empty() ? board.buildingBags : board.bags;
    Ids queued = FindPlaces(board.rewards, sources);
    if (!queued.empty()) queued.resize(1);
    return counts(board.items, cells) || counts(bag, FindPlaces(bag, sources)) || counts(board.rewards, queued);
}

// Those above the board, the front one first. Bars and passing notices stay.
std::vector<Ref<UIWindow>> WindowsInTheWay() {
    std::vector<Ref<UIWindow>> windows;
    for (UIWindow* window : std::views::reverse(UIManager::Instance().ShownWindows()))
        if (window->LiesOverScreen()) windows.emplace_back(window);
    return windows;
}

// Leaves each as the back key would. What opens meanwhile is new to the player, and the hand makes way for it.
Routine LeaveWindowsAndPoint(const TableMergeItem* row) {
    constexpr double longestWay = 2;  // seconds
    const double start = Clock::GameTime();
    auto isShown = [](const Ref<UIWindow>& window) { return window && window->GetNode().IsActive(); };
    for (const Ref<UIWindow>& window : WindowsInTheWay()) {
        if (!isShown(window) || !window->PressBack()) continue;
        while (isShown(window) && Clock::GameTime() - start < longestWay) co_await NextFrame();
        if (isShown(window)) co_return;
    }
    MergeResourceManager::Instance().GetMergeResource(row);
}

// The shop would cover the hand.
void CloseShops() {
    for (std::string_view window : {UINameConst::UIStore, UINameConst::UIPopupPigBox})
        if (UIManager::Instance().GetOpenedWindowByPath(window))
            UIManager::Instance().CloseWindow(window, CloseMode::Destroy);
}

}

// ---- The item table

Ids MergeResourceManager::GetMergeReLine(const TableMergeItem* row) {
    Ids ids;
    if (row) std::ranges::copy_if(row->re_line, std::back_inserter(ids), [](int id) { return RowOf(id) != nullptr; });
    return ids;
}

Ids MergeResourceManager::GetMergeReLineToChild(const TableMergeItem* row) {
    Ids found;
    CollectSources(row, found);
    return found;
}

Ids MergeResourceManager::GetMergeProducts(const TableMergeItem* row) {
    constexpr size_t mostLevels = 100;
    Ids ids;
    for (; row; row = row->next_level > 0 ? RowOf(row->next_level) : nullptr) {
        ids.push_back(row->id);
        if (ids.size() <= mostLevels) continue;
        Log::Error("{0}.nextLevel死循环", ids.back());
        break;
    }
    return ids;
}

bool MergeResourceManager::HaveMergeItem(const TableMergeItem* row, Boxes boxes) {
    Ids chain = GetMergeReLineToChild(row);
    return !chain.empty() && TrySourceLists(*row, chain, [boxes](const Ids& ids) { return HaveSource(ids, boxes); });
}

// ---- Pointing

void MergeResourceManager::GetMergeResource(const TableMergeItem* row, Search search) {
    if (GuideSubSystem::Instance().IsShowingGuide()) return;
    CancelMergeResource();
    wanted = row;
    if (!row) return;
    Ids chain = GetMergeReLineToChild(row);
    if (search == Search::SourcesAndItem && !Holds(chain, row->id)) chain.push_back(row->id);
    if (TrySourceLists(*row, chain, [this](const Ids& ids) { return PointAt(ids); }))
        CloseShops();
    else if (!chain.empty())
        Reset();
}

void MergeResourceManager::LeadTo(const TableMergeItem* row) {
    if (MergeMainController* screen = MergeMainController::Get()) Start(screen, LeaveWindowsAndPoint(row));
}

bool MergeResourceManager::PointAt(const Ids& sources) {
    return PointAtBoard(sources, Resting::Skip) || PointAtBag(sources) || PointAtQueue(sources) ||
           PointAtBoard(sources, Resting::Accept);
}

bool MergeResourceManager::PointAtBoard(const Ids& sources, Resting resting) {
    const MergeBoard* board = BoardView();
    if (!board) return false;
    int best = -1, bestLevel = 0;
    for (int id : sources)
        for (int cell : board->GetGridsById(id)) {
            const MergeBoardItem* item = board->GetItem(cell);
            if (!item || !RowOf(id) || (resting == Resting::Skip && item->IsInProductCD())) continue;
            if (best >= 0 && RowOf(id)->level <= bestLevel) continue;
            best = cell;
            bestLevel = RowOf(id)->level;
        }
    if (best < 0) return false;
    mergeSources = MergeSourcesType::Board;
    MergePromptManager::Instance().ShowPrompt(board->IndexToPosition(best), 1);
    return true;
}

bool MergeResourceManager::PointAtBag(const Ids& sources) {
    for (BagType bag : {BagType::Normal, BagType::Building}) {
        Ids slots = FindPlaces(bag == BagType::Normal ? SavedBoard().bags : SavedBoard().buildingBags, sources);
        if (slots.empty()) continue;
        packResIndex = slots.front();
        mergeSources = MergeSourcesType::Pack;
        OpenBag(bag);
        return true;
    }
    return false;
}

bool MergeResourceManager::PointAtQueue(const Ids& sources) {
    Ids places = FindPlaces(SavedBoard().rewards, sources);
    MergeMainController* screen = MergeMainController::Get();
    if (places.empty() || !screen) return false;
    rewardResId = SavedBoard().rewards[static_cast<size_t>(places.front())]->id;
    mergeSources = MergeSourcesType::Reward;
    Node& button = screen->RevealRewardButton();
    // The hand goes with the button when the strip scrolls.
    MergePromptManager::Instance().ShowPrompt(button.ToWorld(button.LocalRect().Center()), 1, &button);
    return true;
}

bool MergeResourceManager::MergeResourceHandle(int bagSlot) const {
    return wanted && mergeSources == MergeSourcesType::Pack && bagSlot >= 0 && bagSlot == packResIndex;
}

void MergeResourceManager::CancelMergeResource(MergeSourcesType place) {
    if (place != mergeSources || place == MergeSourcesType::None) return;
    if (place == MergeSourcesType::Reward && !FindPlaces(SavedBoard().rewards, {rewardResId}).empty()) return;
    CancelMergeResource();
}

void MergeResourceManager::CancelMergeResource() {
    bool showsHand = mergeSources != MergeSourcesType::None;
    Reset();
    if (showsHand) MergePromptManager::Instance().HidePrompt();
}

void MergeResourceManager::Reset() {
    wanted = nullptr;
    mergeSources = MergeSourcesType::None;
    packResIndex = rewardResId = -1;
}

}

template class Framework::Singleton<Game::MergeResourceManager>;
