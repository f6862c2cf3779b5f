#include "events/album/windows/CardFace.h"

#include <array>

#include "events/album/model/CardCollectionModel.h"
#include "game/widgets/CommonRewardItem.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "ui/windows/UIWindow.h"

namespace Game {

// --- Paths. The names of the two prize windows cross.

std::string CardUIName::PathOf(int themeId, CardWindow window) {
    constexpr std::array names = {"UICardMain", "UICardBook",       "UICardRewardBook",       "UICardReward",
                                  "UIOpenCard", "UIPopupCardStart", "UIPopupCardReopenStart", "UICardHelp"};
    return Format("Card{0}/{1}", themeId, names[static_cast<size_t>(window)]);
}

// --- Faces

namespace {

void SetText(Node& view, std::string_view path, std::string_view key) {
    if (Node* text = view.Find(path)) text->Child<Text>("").SetText(Localized(key));
}

}

void CardFace::ShowOnly(Node& parent, int number) {
    for (int i = 1; Node* child = parent.Find(std::to_string(i)); ++i) child->SetActive(i == number);
}

void CardFace::ShowCard(Node& face, const CardCollectionCardItemState& card) {
    ShowOnly(face.Child("BGGroup"), card.Row().Level);
    face.Child<Image>("Mask/Icon").SetSprite(card.GetCardSprite());
    SetText(face, "Name", card.Row().Name);
}

void CardFace::ShowNameAndStars(Node& face, const CardCollectionCardItemState& card) {
    ShowOnly(face.Child("Star"), card.Row().Level);
    SetText(face, "Name", card.Row().Name);
}

void CardFace::ShowBook(Node& group, const CardCollectionCardBookState& book) {
    constexpr std::array colours = {"Blue", "Purple", "Gold"};
    for (size_t i = 0; i < colours.size(); ++i) {
        Node& look = group.Child(colours[i]);
        look.SetActive(static_cast<int>(i) + 1 == book.Row().Level);
        if (!look.IsActiveSelf()) continue;
        SetText(look, "NameText", book.Row().Name);
        if (Node* icon = look.FindDeep("Icon")) icon->Child<Image>("").SetSprite(book.GetIconSprite());
    }
}

// --- Copies

std::vector<Node*> CardFace::ShowCopies(Node& original, size_t count) {
    std::vector<Node*> copies;
    original.SetActive(false);
    for (size_t i = 0;; ++i) {
        const std::string name = original.Name() + std::to_string(i);
        Node* copy = original.Parent()->Find(name);
        if (!copy && i >= count) return copies;
        if (!copy) {
            copy = Node::Copy(original, original.Parent());
            copy->SetName(name);
        }
        copy->SetActive(i < count);
        if (i < count) copies.push_back(copy);
    }
}

std::vector<Node*> CardFace::ShowRewards(Node& original, const ResList& rewards) {
    std::vector<Node*> cells = ShowCopies(original, rewards.size());
    for (size_t i = 0; i < cells.size(); ++i) cells[i]->Require<CommonRewardItem>()->Init(rewards[i]);
    return cells;
}

void CardFace::CloseWithAlbum(UIWindow& window) {
    if (!CardCollectionModel::ThemeInUse()) return;
    Every(&window, "CloseWithAlbum", 1, 1, [&window] {
        if (!CardCollectionModel::ThemeInUse()) window.AnimCloseWindow();
    });
}

}
