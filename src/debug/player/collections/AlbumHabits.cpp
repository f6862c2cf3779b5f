// Teaches the simple player the card album: it opens every pack that comes, and collects the prizes for full books. It
// saves its spare cards for the dearest box, and the wild card in there for the last card of a book.
#include <optional>
#include <string>
#include <utility>

#include "debug/player/Belongings.h"
#include "debug/player/EventSteps.h"
#include "debug/player/SimplePlayer.h"
#include "debug/script/ScriptWorld.h"
#include "events/album/model/CardAlbum.h"
#include "events/album/model/CardCollectionModel.h"
#include "events/album/windows/CardShops.h"
#include "events/album/windows/UICardBookController.h"
#include "events/album/windows/UICardMainController.h"
#include "events/album/windows/UICardRewardController.h"
#include "events/album/windows/UIOpenCardController.h"
#include "framework/Feature.h"
#include "platform/core/Format.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

// --- Packs and prizes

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
    const auto packs = CardCollectionModel::GetUnOpenCardPackages(CardCollectionModel::ThemeInUse());
    if (packs.empty() || !OpenEntry(player, "Dc_GameCardPackage")) return false;
    player.Count(Format("card packs {0}", packs.back()->id.Get()));
    return true;
}

template <class CardWindow>
bool SeeCardsOut(SimplePlayer& player) {
    const auto* window = dynamic_cast<const CardWindow*>(SimplePlayer::FrontWindow());
    if (!window) return false;
    player.SeeOut(std::string(window->WindowName()));
    player.Wait(2);  // what was in there flies off
    return true;
}

// --- Swaps and wild cards

struct CardPlace {
    int book = 0, card = 0;  // from 0 on
};

// Returns where a wild card would fill a book.
std::optional<CardPlace> FindLastCard() {
    auto theme = CardCollectionModel::ThemeInUse();
    if (!theme) return {};
    CardPlace place;
    for (const CardCollectionCardBookState& book : theme->Books()) {
        place.card = 0;
        for (const CardCollectionCardItemState& card : book.Cards()) {
            if (book.CollectCardItemCount() + 1 == book.MaxCardItemCount() && card.CollectCount() == 0 &&
                CardCollectionModel::GetChangeableWildCard(card))
                return place;
            ++place.card;
        }
        ++place.book;
    }
    return {};
}

// Returns the number of the dearest box if the spare cards are enough for it, else -1.
int BoxInReach() {
    const auto& boxes = CardAlbum::Sheets().CardCollectionExchangePackList;
    const int dearest = static_cast<int>(boxes.Count()) - 1;
    const bool isInReach = CardCollectionModel::ThemeInUse() && dearest >= 0 &&
                           CardCollectionModel::GetTotalStarCount() >= boxes.At(static_cast<size_t>(dearest))->NeedStar;
    return isInReach ? dearest : -1;
}

bool VisitAlbum(SimplePlayer& player) {
    constexpr auto icon = "Root/BottomGroup/Middle/CardHome/Dc_HomeCardCollection";
    if ((BoxInReach() < 0 && !FindLastCard()) || !player.CanPress(UINameConst::UIMainHome, icon)) return false;
    player.Press("opened the album", UINameConst::UIMainHome, icon, {});
    player.Wait(SimplePlayer::Patience);
    return true;
}

bool LookThroughAlbum(SimplePlayer& player) {
    const auto* album = dynamic_cast<const UICardMainController*>(SimplePlayer::FrontWindow());
    if (!album) return false;
    const std::string path = album->WindowName();
    player.Wait(SimplePlayer::Patience);
    const std::optional<CardPlace> last = FindLastCard();
    const std::string button = BoxInReach() >= 0 ? "Root/DynamicHome_CardShop"
                               : last            ? Format("Root/Scroll View/Viewport/Content/CardBook{0}", last->book)
                                                 : "";
    if (button.empty() || !player.CanPress(path, button)) return false;
    player.Press("chose in the album", path, button, {});
    player.Wait(SimplePlayer::Patience);
    return true;
}

bool ChooseBox(SimplePlayer& player) {
    constexpr auto shop = UINameConst::UIPopupCardShopMainBuy;
    return BoxInReach() >= 0 &&
           player.TakeUp("chose a box", shop, Format("Root/Content/Item{0}/BuyButton", BoxInReach()));
}

bool SwapCards(SimplePlayer& player) {
    constexpr auto window = UINameConst::UIPopupCardShopMain;
    if (BoxInReach() < 0 || !player.IsInFront(window)) return false;
    player.Wait(SimplePlayer::Patience);
    if (!player.CanPress(window, "Root/Button")) return false;
    const auto& boxes = CardAlbum::Sheets().CardCollectionExchangePackList;
    player.Press("swapped spare cards", window, "Root/Button",
                 {.change = CountRewards(boxes.At(static_cast<size_t>(BoxInReach()))->Rewards())});
    player.Wait(SimplePlayer::Patience);
    return true;
}

bool UseWildCard(SimplePlayer& player) {
    const auto* book = dynamic_cast<const UICardBookController*>(SimplePlayer::FrontWindow());
    const std::optional<CardPlace> last = FindLastCard();
    if (!book || !last) return false;
    const std::string path = book->WindowName();
    constexpr int pages = 3;
    const std::string card =
        Format("Root/Scroll View/Viewport/Content/Page{0}/Card{1}", last->book % pages, last->card);
    player.Wait(1);  // the pages are filled one by one
    if (!player.CanPress(path, card)) return false;
    player.Press("took out a wild card", path, card, {});
    return player.TakeUp("filled a book", UINameConst::UINotice, "Root/ButtonGroup/ButtonNew");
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

    feature.Add(PlayerHabit{"album visits", UINameConst::UIMainHome, 200, VisitAlbum});
    feature.Add(PlayerDuty{"album moves", LookThroughAlbum});
    feature.Add(PlayerDuty{"boxes chosen", ChooseBox});
    feature.Add(PlayerDuty{"spare cards swapped", SwapCards});
    feature.Add(PlayerDuty{"swapped boxes opened", SeeCardsOut<UIPopupCardShopRewardController>});
    feature.Add(PlayerDuty{"wild cards used", UseWildCard});
}

}
