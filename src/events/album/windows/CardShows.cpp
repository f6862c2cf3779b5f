#include "events/album/windows/CardShows.h"

#include <utility>

#include "events/album/windows/UICardRewardController.h"
#include "events/album/windows/UIOpenCardController.h"
#include "sdk/storage/StorageManager.h"

namespace Game {

CardShows::CardShows() {
    Presence::Instance().ended.Add({this, [this] { prizes.clear(); }});
}

bool CardShows::TryOpenSingleCardPackage(int packageId) {
    auto package = CardCollectionModel::OpenNewestPackage(packageId);
    if (!package) return false;
    if (package->row) opened->push_back(std::move(*package));
    PayFullBooks();
    StorageManager::Instance().SaveToLocal();  // a kill must not take back what the player has seen
    ShowNext();
    return true;
}

void CardShows::DoAllUndoAction(Callback<> done) {
    if (done) waiting->push_back(std::move(done));
    PayFullBooks();
    ShowNext();
}

void CardShows::PayFullBooks() {
    while (auto completed = CardCollectionModel::CollectNextReward()) {
        auto expected = CurrencyGroupManager::Instance().Expect(completed->rewards);
        prizes.push_back({std::move(*completed), std::move(expected)});
    }
}

void CardShows::ShowNext() {
    if (shown && shown->IsWindowOpened()) return;
    shown = OpenNext();
    if (shown) return;
    for (const Callback<>& done : std::exchange(*waiting, {})) done();
}

// A window that cannot be opened is passed over.
UIWindow* CardShows::OpenNext() {
    const Callback<> next{this, &CardShows::ShowNext};
    while (!opened->empty()) {
        OpenedCardPackage package = std::move(opened->front());
        opened->pop_front();
        const std::string path = CardUIName::PathOf(package.themeId, CardWindow::UIOpenCard);
        if (auto* window = UIManager::OpenAt<UIOpenCardController>(path, {std::move(package), next})) return window;
    }
    while (!prizes.empty()) {
        Prize prize = std::move(prizes.front());
        prizes.pop_front();
        const auto kind = prize.cards.book ? CardWindow::UICardRewardBook : CardWindow::UICardRewardTheme;
        const std::string path = CardUIName::PathOf(prize.cards.theme.Row().Id, kind);
        if (auto* window = UIManager::OpenAt<UICardRewardController>(path, {prize.cards, prize.expected, next}))
            return window;
    }
    return nullptr;
}

}
