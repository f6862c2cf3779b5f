#pragma once
// Base of the tests of the shop's windows: the real game on its board, and videos that end when the test says so.
#include <gmock/gmock.h>

#include "game/economy/RewardedVideos.h"
#include "game/economy/UserData.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "store/purchases/PurchaseTest.h"

namespace Game {

class ShopTest : public PurchaseTest {
protected:
    struct Videos : RewardedVideos {
        bool CanPlayRV(std::string_view) const override { return isLoaded; }
        bool CanPlayRVFilterFill(std::string_view) const override { return true; }
        int GetRvLeftCount(std::string_view) const override { return 9; }
        void PlayRV(std::string_view, Payer, Callback<bool> done) override { playing = std::move(done); }
        void MakeButton(Node& button, Offer offer) override {
            button.Get<Button>()->clicked.Add({&button, [this, offer] {
                                                   offer.pressed();
                                                   playing = offer.done;
                                               }});
        }
        void RemoveButton(Node&) override {}
        void End(bool watched) { std::exchange(playing, {})(watched); }

        bool isLoaded = true;
        Callback<bool> playing;
    } videos;

    static int Energy() { return UserData::Instance().GetRes(UserData::Energy); }
    static std::string Words(std::string_view window, const std::string& path) {
        return Find(window, path).Get<Text>()->GetText();
    }
    void Press(std::string_view window, const std::string& path) {
        Tap(window, path);
        Run(0.6);
    }
    void PassDays(int days) {
        Clock::PassPaused(days * 86'400.0);
        Run(1.2);
    }
};

}
