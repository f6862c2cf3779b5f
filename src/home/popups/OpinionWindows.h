#pragma once
// Two pop-ups that ask what the player thinks of the game. Each comes at most once a day, and never again after the
// player has answered or closed it, also with the back key.
#include <string_view>

#include "ui/windows/Window.h"

namespace Game {

class OpinionWindow : public Window<> {
public:
    Callback<> OnClose;
    void OnCloseWindow(bool /*destroy*/) override { OnClose(); }
};

// Leads to the store's review, or to our support for a player who is not happy.
class UIPopupRateUsController : public OpinionWindow {
public:
    static constexpr std::string_view coolTimeKey = "RateUsTime";
    static bool CanShowUI();  // opens the window if it is due
    static void PopUpRateUs(Callback<> onClose);

    void PrivateAwake() override;
    void OnCloseClicked() override;

private:
    void OnOpen() override;
};

// Opens the game's page on the social network and pays a reward for that.
class UIPopupLikeUsController : public OpinionWindow {
public:
    static constexpr std::string_view coolTimeKey = "LikeUsTime";
    static bool CanShowUI();  // opens the window if it is due

    void PrivateAwake() override;
    void OnCloseClicked() override { Decline("quit"); }

private:
    void OnOpen() override;
    void Like();
    void Decline(const std::string& how);
};

}
