#pragma once
#include <string>

#include "ui/windows/Window.h"

namespace Game {

struct MysteryGiftArgs {
    int itemId = 0;  // with 0 the window chooses one itself, and closes if there is none
};

// Offers the mystery gift for gems or for a video. Its close button asks before the gift is given up. The back key
// would answer that question with no, so it leaves at once.
class UIPopupMysteryGiftPackController : public Window<MysteryGiftArgs> {
public:
    static bool CanShowUI();  // opens the window if a gift is due

private:
    void OnOpen() override;
    void OnCloseClicked() override;
    bool OnBack() override;
    void BindVideoButton();
    void UpdateDescription();
    void BuyWithGems();
    void GiveUp();

    std::string choices = "none";  // tells analytics which buttons were on offer
};

}
