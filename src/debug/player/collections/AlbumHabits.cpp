// Teaches the simple player the card album: it opens every pack that comes, and collects the prizes for full books.
#include <string>
#include <utility>

#include "debug/player/Belongings.h"
#include "debug/player/EventSteps.h"
#include "debug/player/SimplePlayer.h"
#include "events/album/model/CardCollectionModel.h"
#include "events/album/windows/UICardRewardController.h"
#include "events/album/windows/UIOpenCardController.h"
#include "events/core/entries/ActivityDynamicEntryConst.h"
#include "framework/Feature.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

// A pack may fill a book that lacks no more than a few cards.
template <size_t place>
ResList PrizeOfBook() {
    constexpr int few = 3;
    auto theme = CardCollectionModel::ThemeInUse();
    if (!theme || place >= theme->Books().size()) return {};
    const CardCollectionCardBookState book = theme->Books()[place];
    const bool isNear = book.MaxCardItemCount() - book.CollectCardItemCount() <= few;
    return isNear && !book.IsCompleted() ? book.CompletedReward() : ResList{};
}

ResList PrizeOfAlbum() {
    auto theme = CardCollectionModel::ThemeInUse();
    const bool isNear = theme && theme->MaxCardBookCount() - theme->CollectCardBookCount() <= 1;
    return isNear && !theme->IsCompleted() ? theme->CompletedReward() : ResList{};
}

template <size_t... places>
void AddBookPrizes(Feature& feature, std::index_sequence<places...>) {
    (feature.Add(PossiblePrize{PrizeOfBook<places>}), ...);
}

bool OpenCardPack(SimplePlayer& player) {
    return OpenEntry(player, ActivityDynamicEntryConst::Dc_GameCardPackage);
}

template <class CardWindow>
bool SeeCardsOut(SimplePlayer& player) {
    const auto* window = dynamic_cast<const CardWindow*>(SimplePlayer::FrontWindow());
    if (window) player.SeeOut(std::string(window->WindowName()));
    return window != nullptr;
}

}

void AddAlbumHabits(Feature& feature) {
    constexpr size_t mostBooks = 9;
    constexpr int soon = 30;
    AddBookPrizes(feature, std::make_index_sequence<mostBooks>());
    feature.Add(PossiblePrize{PrizeOfAlbum});
    feature.Add(PlayerHabit{"packs of cards opened", UINameConst::MergeMain, soon, OpenCardPack});
    feature.Add(PlayerDuty{"packs of cards seen", SeeCardsOut<UIOpenCardController>});
    feature.Add(PlayerDuty{"books filled", SeeCardsOut<UICardRewardController>});
}

}
