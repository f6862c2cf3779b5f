#pragma once
#include "events/album/model/CardCollectionModel.h"
#include "events/album/windows/WildCards.h"
#include "ui/windows/Window.h"

namespace Game {

// All albums that the player has met, the one in use first. Each can be fetched and looked at.
class UICardController : public Window<> {
    void PrivateAwake() override;
    void OnOpen() override;
    bool OnBack() override { return CardCloseUp::CloseIn(GetNode()) || Window::OnBack(); }
    void ShowTheme(Node& item, const CardCollectionCardThemeState& theme);
    void Fetch(Node& item, const CardCollectionCardThemeState& theme);
};

}
