#include "events/album/windows/UICardBookController.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "common/view/ShieldButtonOnClick.h"
#include "events/album/windows/CardFace.h"
#include "events/album/windows/CardShows.h"
#include "framework/Presence.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/dialogs/NoticeUIData.h"

namespace Game {

void UICardBookController::Open(int themeId, int bookId) {
    UIManager::OpenAt<UICardBookController>(CardUIName::PathOf(themeId, CardWindow::UICardBook), {themeId, bookId});
}

void UICardBookController::PrivateAwake() {
    constexpr float turnSeconds = 0.1f;
    Child("Root/ButtonBack").SetActive(false);
    for (auto [arrow, way] : {std::pair{"Root/LeftButton", -1}, {"Root/RightButton", 1}})
        CommonUtils::SetShieldButUnEnable(  // fast fingers leaf through the whole album
            BindClick(arrow, [this, way = way] { UpdateContentPosition(currentBook + way, turnSeconds); }));
    BindClick("Root/ButtonHelp", [this] {
        UIManager::Instance().OpenHomeWindow(CardUIName::PathOf(args.themeId, CardWindow::UICardHelp));
    });

    scroll = &Child<ScrollView>("Root/Scroll View");
    scroll->settings.glides = false;
    scroll->moved.Add({this, [this](Vec2) { UpdateViewState(); }});
    scroll->GetNode().Attach<CardBookTurning>()->window = this;

    Child("Root/UICardView").Require<CardCloseUp>();
    CardCloseUp& wildCard = *Child("Root/UIWildCardView").Require<CardCloseUp>();
    Child("Root/UniversalCardGroup").Require<WildCardRow>()->Bind(wildCard);

    EventEnum::COLLECT_NEW_CARD_ITEM.Listen({this, &UICardBookController::OnNewCard});
    const Callback<> refresh{this, &UICardBookController::RefreshPages};
    EventEnum::CARD_COUNT_CHANGE.Listen(refresh);
    EventEnum::VIEW_NEW_CARD.Listen(refresh);
    EventEnum::WILD_CARD_COUNT_CHANGE.Listen(refresh);
    EventEnum::CARD_BOOK_COMPLETE.Listen(refresh);
}

void UICardBookController::OnOpen() {
    auto theme = CardCollectionModel::GetCardThemeState(args.themeId);
    if (!theme) return;
    if (theme == CardCollectionModel::ThemeInUse()) CardFace::CloseWithAlbum(*this);
    books = theme->Books();
    auto book = std::ranges::find(books, args.bookId, [](const auto& state) { return int{state.Row().Id}; });

    const std::vector<Node*> nodes =
        CardFace::ShowCopies(Child("Root/Scroll View/Viewport/Content/Page"), std::min(books.size(), pages.size()));
    for (size_t i = 0; i < nodes.size(); ++i) {
        pages[i] = nodes[i]->Require<CardBookPage>();
        pages[i]->cardTapped = {this, &UICardBookController::OnCardTapped};
        nodes[i]->SetActive(false);  // until it has a book; the first and the last one have only one neighbour
    }
    UpdateContentPosition(static_cast<int>(book - books.begin()), 0);
    TeachPrize();
}

// --- Turning pages

void UICardBookController::UpdateContentPosition(int targetIndex, float seconds) {
    if (books.empty()) return;
    const int last = static_cast<int>(books.size()) - 1;
    currentBook = std::clamp(targetIndex, 0, last);
    openedPages.insert(currentBook);
    Child("Root/LeftButton").SetActive(currentBook > 0);
    Child("Root/RightButton").SetActive(currentBook < last);

    turning.Kill();
    scroll->Stop();
    const Vec2 to{static_cast<float>(-PageWidth * currentBook), scroll->ContentPosition().y};
    if (seconds > 0) {
        turning = Tween::MoveAnchored(*scroll->Content(), to, seconds).SetEase(Ease::Linear);
        turning.OnStep({scroll.Get(), &ScrollView::Stop});
    } else {
        scroll->SetContentPosition(to);
    }
    UpdateViewState();
    FillPage(currentBook);
    preparing.Stop();
    preparing = Start(this, PreparePages());
}

int UICardBookController::GetPageNum() const {
    return static_cast<int>(std::floor(scroll->ContentPosition().x / -PageWidth + 0.5f));
}

void UICardBookController::UpdateViewState() {
    const int page = std::clamp(GetPageNum(), 0, static_cast<int>(books.size()) - 1);
    Child<Text>("Root/PageNum").SetText(Utils::FormatNumber(page + 1));
}

void CardBookTurning::OnBeginDrag(PointerEvent&) {
    if (window) window->turning.Kill();
}

void CardBookTurning::OnEndDrag(PointerEvent& event) {
    if (window) window->OnDragEnded(event.delta.x);
}

// A flick turns the page even if the old one is still the nearest.
void UICardBookController::OnDragEnded(float lastMovement) {
    constexpr float turnSeconds = 0.1f, flick = 1;
    int target = GetPageNum();
    if (target == currentBook) {
        const float place = -scroll->ContentPosition().x, page = static_cast<float>(target * PageWidth);
        if (lastMovement < -flick && place > page)
            ++target;
        else if (lastMovement > flick && place < page)
            --target;
    }
    UpdateContentPosition(target, turnSeconds);
}

// --- Pages

CardBookPage& UICardBookController::PageOf(int index) const {
    return *pages[static_cast<size_t>(index) % pages.size()];
}

void UICardBookController::PlacePage(int index) {
    PageOf(index).GetNode().SetActive(true);
    PageOf(index).GetNode().SetAnchoredPosition({static_cast<float>(index * PageWidth), 0});
}

void UICardBookController::FillPage(int index) {
    constexpr size_t all = 99;
    PlacePage(index);
    PageOf(index).Fill(books[static_cast<size_t>(index)], all);
}

// The neighbours follow card by card, so that no frame takes long.
Routine UICardBookController::PreparePages() {
    const int middle = currentBook;
    for (int index : {middle + 1, middle - 1}) {
        if (index < 0 || index >= static_cast<int>(books.size())) continue;
        co_await NextFrame();
        PlacePage(index);
        while (!PageOf(index).Fill(books[static_cast<size_t>(index)], 1)) co_await NextFrame();
    }
}

void UICardBookController::RefreshPages() {
    for (const Ref<CardBookPage>& page : pages)
        if (page) page->Refresh();
}

void UICardBookController::OnNewCard(int cardId, GetCardSource source) {
    if (source == GetCardSource::WildCard) PageOf(currentBook).PlayNewCardEffect(cardId);
}

// --- Cards

void UICardBookController::OnCardTapped(const CardCollectionCardItemState& card, Node& place) {
    if (card.CollectCount() == 0) return OfferWildCard(card);
    CardCloseUp& closeUp = Child<CardCloseUp>("Root/UICardView");
    if (closeUp.IsOpen()) return;
    card.OnViewCard();
    CardFace::ShowOwned(closeUp.Large(), card, card.CollectCount(), /*isNew=*/false);
    closeUp.Child<Text>("Root/Line/Text").SetText(Localized(card.Row().Text));
    closeUp.Open(place.Child("Have"), 1);
}

void UICardBookController::OfferWildCard(const CardCollectionCardItemState& card) {
    const auto* wildCard = CardCollectionModel::GetChangeableWildCard(card);
    if (!wildCard) return;
    auto use = [card] {
        if (CardCollectionModel::UseWildCard(card)) CardShows::Instance().DoAllUndoAction();
    };
    CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("UI_cardcollection_wildcard_redeem",
                                                                  wildCard->HighestLevel(), Localized(card.Row().Name)),
                                          .OKCallback = {this, use},
                                          .OKButtonText = Localized("question_use"),
                                          .HasCancelButton = true,
                                          .CancelButtonText = Localized("question_keep"),
                                          .IsHighSortingOrder = true});
}

// --- The lesson, and the end

void UICardBookController::TeachPrize() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    const bool hasPrize = !books[static_cast<size_t>(currentBook)].IsCompleted();
    if (!hasPrize || guide.isFinished(CardCardBookReward)) return;
    Node* header = &PageOf(currentBook).Header();
    guide.RegisterTarget(CardCardBookReward, header, {.topLayers = {&Child("Root/BG/Image (2)"), header}});
    if (!guide.Trigger(CardCardBookReward)) return;
    Node* close = &Child("Root/ButtonClose");
    guide.RegisterTarget(CardReturnMain, close, {.topLayers = {close}});
}

void UICardBookController::OnCloseWindow(bool /*destroy*/) {
    const std::set<int> seen = std::exchange(openedPages, {});
    if (!Presence::IsThere()) return;  // another save may be in play by now
    for (int index : seen) books[static_cast<size_t>(index)].SetCardBookUnViewedCardStatus();
}

}
