#include "events/album/windows/UICardMainController.h"

#include <algorithm>

#include "events/album/model/CardAlbum.h"
#include "events/album/windows/CardFace.h"
#include "events/album/windows/CardShows.h"
#include "events/album/windows/UICardBookController.h"
#include "events/album/windows/WildCards.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/widgets/RedDot.h"

namespace Game {

namespace {

constexpr const char* SwapButton = "Root/DynamicHome_CardShop";

int CanSwap() {
    const auto* cheapest = CardAlbum::Sheets().CardCollectionExchangePackList.First();
    return cheapest && CardCollectionModel::GetTotalStarCount() >= cheapest->NeedStar;
}

}

void UICardMainController::Open(int themeId) {
    UIManager::OpenAt<UICardMainController>(CardUIName::PathOf(themeId, CardWindow::UICardMain), {themeId});
}

void UICardMainController::PrivateAwake() {
    BindClick("Root/ButtonHelp", [this] {
        UIManager::Instance().OpenHomeWindow(CardUIName::PathOf(args.themeId, CardWindow::UICardHelp));
    });
    BindClick(SwapButton, [] { UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupCardShopMainBuy); });
    BindClick("Root/AlbumsButton", [] { UIManager::Instance().OpenHomeWindow(UINameConst::UIMainCard); });
    Child(SwapButton).Child<RedDot>("RedPoint").Watch(CanSwap);
    Node& closeUp = Child("Root/UICardView");
    Child("Root/UniversalCardGroup").Require<WildCardRow>()->Bind(*closeUp.Require<CardCloseUp>());

    EventEnum::COLLECT_NEW_CARD_ITEM.Listen(Callback<>(this, &UICardMainController::ShowBooks));
    EventEnum::VIEW_NEW_CARD.Listen(Callback<>(this, &UICardMainController::ShowBooks));
    EventEnum::CARD_BOOK_COMPLETE.Listen(Callback<>(this, &UICardMainController::ShowProgress));
    EventEnum::CARD_THEME_COMPLETE.Listen(Callback<>(this, &UICardMainController::ShowProgress));
}

void UICardMainController::OnOpen() {
    auto theme = CardCollectionModel::GetCardThemeState(args.themeId);
    if (!theme) return;
    Child("Root/TimeGroup").SetActive(CardCollectionModel::ThemeInUse() == theme);
    prizes = CardFace::ShowRewards(Child("Root/RewardGroup/Item"), theme->CompletedReward());
    ShowProgress();
    TeachBooks();
    CardShows::Instance().DoAllUndoAction();
}

// Albums of other runs can be looked at for as long as one likes.
int64_t UICardMainController::TimeLeft() const {
    auto inUse = CardCollectionModel::ThemeInUse();
    return inUse && inUse->Row().Id == args.themeId ? EventWindow::TimeLeft() : 0;
}

void UICardMainController::OnTimeUp() {
    if (Child("Root/TimeGroup").IsActiveSelf()) AnimCloseWindow();
}

// --- The view

void UICardMainController::ShowBooks() {
    auto theme = CardCollectionModel::GetCardThemeState(args.themeId);
    if (!theme) return;
    const std::vector<CardCollectionCardBookState> books = theme->Books();
    const bool isNew = tiles.empty();
    if (isNew) tiles = CardFace::ShowCopies(Child("Root/Scroll View/Viewport/Content/CardBook"), books.size());
    for (size_t i = 0; i < tiles.size(); ++i) {
        if (isNew) {
            CardFace::ShowBook(tiles[i]->Child("BGGroup"), books[i]);
            tiles[i]->Child<Button>("").clicked.Add({this, [this, id = int{books[i].Row().Id}] { OpenBook(id); }});
        }
        ShowBookState(*tiles[i], books[i]);
    }
}

void UICardMainController::ShowBookState(Node& tile, const CardCollectionCardBookState& book) const {
    const bool isDone = book.IsCompleted();
    tile.Child<Slider>("Slider").SetMax(static_cast<float>(book.MaxCardItemCount()));
    tile.Child<Slider>("Slider").SetValue(static_cast<float>(book.CollectCardItemCount()));
    tile.Child<Text>("SliderText")
        .SetText(Format("{0:N0}/{1:N0}", book.CollectCardItemCount(), book.MaxCardItemCount()));
    for (const char* part : {"Slider", "SliderText"}) tile.Child(part).SetActive(!isDone);
    tile.Child("Completed").SetActive(isDone);
    tile.Child("New").SetActive(book.GetCardBookUnViewedCardCount() > 0);
}

void UICardMainController::ShowProgress() {
    auto theme = CardCollectionModel::GetCardThemeState(args.themeId);
    if (!theme) return;
    ShowBooks();
    const int done = theme->CollectCardBookCount(), all = theme->MaxCardBookCount();
    Child<Text>("Root/Slider/Text").SetText(Format("{0:N0}/{1:N0}", done, all));
    Child<Slider>("Root/Slider").SetValue(static_cast<float>(done) / static_cast<float>(std::max(all, 1)));
    Child("Root/RewardGroup/Completed").SetActive(theme->IsCompleted());
    Child("Root/Slider").SetActive(!theme->IsCompleted());
    for (Node* prize : prizes) prize->SetActive(!theme->IsCompleted());
}

void UICardMainController::OpenBook(int bookId) {
    UICardBookController::Open(args.themeId, bookId);
}

// The lesson begins at the first book with a common card that still has its prize, and ends at the prize of them all.
void UICardMainController::TeachBooks() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    Node* prize = &Child("Root/RewardGroup");
    guide.RegisterTarget(CardThemeReward, prize,
                         {.topLayers = {&Child("Root/BG/Image (2)"), &Child("Root/Slider"), prize}});
    if (guide.isFinished(CardClickCardBook)) return;
    const auto books = CardCollectionModel::GetCardThemeState(args.themeId)->Books();
    auto isBegun = [](const CardCollectionCardBookState& book) {
        return !book.IsCompleted() && std::ranges::any_of(book.Cards(), [](const CardCollectionCardItemState& card) {
            return card.Row().Level == 1 && card.CollectCount() > 0;
        });
    };
    if (auto book = std::ranges::find_if(books, isBegun); book != books.end()) {
        Node* tile = tiles[static_cast<size_t>(book - books.begin())];
        guide.RegisterTarget(CardClickCardBook, tile, {.topLayers = {tile}});
    }
    guide.Trigger(CardClickCardBook);
}

}
