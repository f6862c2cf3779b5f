#pragma once
#include <vector>

#include "events/album/model/CardCollectionConfigManager.h"
#include "platform/core/Math.h"
#include "platform/scene/Component.h"

namespace Game {

// A card that is taken out of its place and shown large, over a dimmed window. The view is an <AlbumWildView> or an
// <AlbumCardView>.
class CardCloseUp : public Component {
public:
    // Fades in while the large card grows from `place`. Returns false while another one is shown.
    bool Open(Node& place, float smallScale);
    bool IsOpen() const { return place.Get() != nullptr; }
    void Close();
    // For the back key: puts the large card of a window back. Returns false if it shows none.
    static bool CloseIn(const Node& window);
    Node& Large() const { return Child("Root/Have"); }

    void OnCreate() override;
    void OnCopied(const CopyMap&) override {}

private:
    void Fade(bool isOpening);

    Ref<Node> place;  // is hidden meanwhile
    float fromScale = 1, dimAlpha = 1;
    Vec3 largePosition, largeScale;
    bool isClosing = false;
};

// The wild cards that the player holds, one tile for each kind. A tap shows it large. It lies on "UniversalCardGroup".
class WildCardRow : public Component {
public:
    void Bind(CardCloseUp& closeUp);
    void Refresh();

private:
    void Enlarge(const Config::CardCollectionWildCard& row, Node& tile);

    Ref<CardCloseUp> large;
};

}
