#include "events/album/windows/CardBookPage.h"

#include <algorithm>

#include "events/album/model/CardCollectionModel.h"
#include "events/album/windows/CardFace.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"

namespace Game {

void CardFace::ShowOwned(Node& face, const CardCollectionCardItemState& card, int copies, bool isNew) {
    ShowCard(face, card);
    ShowNameAndStars(face, card);
    face.Child("New").SetActive(isNew);
    face.Child("Num").SetActive(copies > 1 && !isNew);
    face.Child<Text>("Num/Text").SetText(Format("+{0:N0}", copies - 1));
}

bool CardBookPage::Fill(const CardCollectionCardBookState& book, size_t mostCards) {
    if (!shown || shown->Row().Id != book.Row().Id) {
        shown = book;
        cards = book.Cards();
        filled = 0;
        ShowHeader();
    }
    const size_t next = std::min(filled + mostCards, cards.size());
    if (places.size() < next || filled == 0)
        places = CardFace::ShowCopies(Child("Card"), std::max(next, std::min(places.size(), cards.size())));
    for (; filled < next; ++filled) ShowPlace(filled);
    return filled == cards.size();
}

void CardBookPage::Refresh() {
    if (!shown) return;
    ShowHeader();
    for (size_t i = 0; i < filled; ++i) ShowPlace(i);
}

void CardBookPage::ShowHeader() {
    const bool isDone = shown->IsCompleted();
    Node& cover = Header().Child("CardBook");
    CardFace::ShowBook(cover.Child("BGGroup"), *shown);
    const int owned = shown->CollectCardItemCount(), all = shown->MaxCardItemCount();
    cover.Child<Slider>("Slider").SetValue(static_cast<float>(owned) / static_cast<float>(std::max(all, 1)));
    cover.Child<Text>("SliderText").SetText(Format("{0:N0}/{1:N0}", owned, all));
    for (const char* part : {"Slider", "SliderText"}) cover.Child(part).SetActive(!isDone);

    const ResList rewards = isDone ? ResList{} : shown->CompletedReward();
    CardFace::ShowRewards(Header().Child("RewardGroup/Item"), rewards);
    Header().Child("RewardGroup/Completed").SetActive(isDone);
    Header().Child("Text").SetActive(!rewards.empty());
}

void CardBookPage::ShowPlace(size_t index) {
    const CardCollectionCardItemState& card = cards[index];
    Node& place = *places[index];
    const int copies = card.CollectCount();
    const bool canChange = copies == 0 && CardCollectionModel::GetChangeableWildCard(card);
    const std::pair<const char*, bool> faces[] = {
        {"Have", copies > 0}, {"UniversalCard", canChange}, {"NotHave", copies == 0 && !canChange}};
    for (const auto& [name, isShown] : faces) {
        Node& face = place.Child(name);
        face.SetActive(isShown);
        if (isShown && copies > 0)
            CardFace::ShowOwned(face, card, copies, card.IsUnViewed());
        else if (isShown)
            CardFace::ShowNameAndStars(face, card);
    }
    auto& clicked = place.Child<Button>("").clicked;
    clicked.RemoveAll();
    clicked.Add({this, [this, card, &place] { cardTapped(card, place); }});
}

void CardBookPage::PlayNewCardEffect(int cardId) {
    constexpr double seconds = 3;
    for (size_t i = 0; i < filled; ++i) {
        if (cards[i].Row().Id != cardId) continue;
        Node* effect = &places[i]->Child("Root");
        effect->SetActive(true);
        After(effect, seconds, [effect] { effect->SetActive(false); });
    }
}

}
