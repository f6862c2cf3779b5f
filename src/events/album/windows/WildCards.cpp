#include "events/album/windows/WildCards.h"

#include <memory>

#include "common/view/ShieldButtonOnClick.h"
#include "events/album/model/CardAlbum.h"
#include "events/album/model/CardCollectionModel.h"
#include "events/album/windows/CardFace.h"
#include "platform/assets/Assets.h"
#include "platform/core/Format.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/Node.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

namespace {

constexpr float CloseUpSeconds = 0.5f;

SpritePtr SpriteOf(const Config::CardCollectionWildCard& row) {
    return Assets::FindSprite("CardCommonAtlas", row.IconSprite);
}

}

// --- A large card

void CardCloseUp::OnCreate() {
    largePosition = Large().LocalPosition();
    largeScale = Large().LocalScale();
    dimAlpha = Child<Image>("").GetColor().a;
    auto& close = Child<Button>("Root/CloseButton");
    close.clicked.Add({this, &CardCloseUp::Close});
    CommonUtils::SetShieldButUnEnable(&close.GetNode());  // for whoever looks at one card after the other
}

void CardCloseUp::Fade(bool isOpening) {
    Image& dim = Child<Image>("");
    Tween::KillOf(&dim.GetNode());
    Tween::Fade(dim.GetNode(), isOpening ? dimAlpha : 0, CloseUpSeconds);
    for (const char* part : {"Root/Shine", "Root/TextTitle", "Root/Text", "Root/Line"})
        if (Node* node = GetNode().Find(part)) node->SetActive(isOpening);
}

bool CardCloseUp::Open(Node& small, float smallScale) {
    if (IsOpen()) return false;
    place = &small;
    fromScale = smallScale;
    isClosing = false;
    GetNode().SetActive(true);
    // It dims the window's frame and buttons, too.
    if (const auto* window = GetNode().Parent()->GetInParents<Canvas>())
        GetNode().Require<Canvas>()->SetOrder(window->Order() + 1);
    Child("Root/CloseButton").SetActive(true);
    Tween::KillOf(&Large());
    Large().SetLocalScale(smallScale);
    Large().SetPosition(small.Position());
    small.SetActive(false);
    Image& dim = Child<Image>("");
    Color colour = dim.GetColor();
    colour.a = 0;
    dim.SetColor(colour);
    Fade(/*isOpening=*/true);
    Tween::MoveLocal(Large(), largePosition, CloseUpSeconds);
    Tween::Scale(Large(), largeScale, CloseUpSeconds);
    return true;
}

// The small card may move meanwhile, so the large one homes in on it.
void CardCloseUp::Close() {
    if (!IsOpen() || std::exchange(isClosing, true)) return;
    Child("Root/CloseButton").SetActive(false);
    Fade(/*isOpening=*/false);
    Tween::KillOf(&Large());
    Tween::Scale(Large(), fromScale, CloseUpSeconds);
    auto before = std::make_shared<float>(0);
    auto follow = [this, before](float share) {
        if (!place || share <= *before) return;
        const float part = share >= 1 ? 1 : (share - *before) / (1 - *before);
        Large().SetPosition(Large().Position() + (place->Position() - Large().Position()) * part);
        *before = share;
    };
    Tween::Float(0, 1, CloseUpSeconds, {this, follow}).OnEnd({this, [this] {
                                                                  if (place) place->SetActive(true);
                                                                  place = nullptr;
                                                                  GetNode().SetActive(false);
                                                              }});
}

bool CardCloseUp::CloseIn(const Node& window) {
    for (std::string_view view : {"Root/UICardView", "Root/UIWildCardView"}) {
        const Node* node = window.Find(view);
        CardCloseUp* closeUp = node ? node->Get<CardCloseUp>() : nullptr;
        if (!closeUp || !closeUp->IsOpen()) continue;
        closeUp->Close();
        return true;
    }
    return false;
}

// --- The tiles

void WildCardRow::Bind(CardCloseUp& closeUp) {
    large = &closeUp;
    EventEnum::WILD_CARD_COUNT_CHANGE.Listen(Callback<>(this, &WildCardRow::Refresh));
    Refresh();
}

void WildCardRow::Refresh() {
    std::vector<const Config::CardCollectionWildCard*> held;
    for (const auto& [id, count] : CardAlbum::Album().wildCards)
        if (const auto* row = count > 0 ? CardAlbum::Sheets().CardWildCard.Find(id) : nullptr) held.push_back(row);
    const std::vector<Node*> tiles = CardFace::ShowCopies(Child("UniversalCard"), held.size());
    for (size_t i = 0; i < tiles.size(); ++i) {
        Node& tile = *tiles[i];
        tile.Child<Image>("Icon").SetSprite(SpriteOf(*held[i]));
        tile.Child<Text>("RedPoint/Label")
            .SetText(Utils::FormatNumber(CardCollectionModel::GetWildCardCount(held[i]->Id)));
        auto& clicked = tile.Child<Button>("").clicked;
        clicked.RemoveAll();
        clicked.Add({this, [this, row = held[i], tile = &tile] { Enlarge(*row, *tile); }});
    }
}

void WildCardRow::Enlarge(const Config::CardCollectionWildCard& row, Node& tile) {
    constexpr float tileScale = 0.2f;
    if (!large || !large->Open(tile, tileScale)) return;
    large->Large().Child<Image>("Mask/Icon").SetSprite(SpriteOf(row));
    large->Large().Child<Text>("Num/Text").SetText(Format("x{0:N0}", CardCollectionModel::GetWildCardCount(row.Id)));
    large->Child<Text>("Root/Text").SetText(Localized("album_wild_text", row.HighestLevel()));
}

}
