#pragma once
// Under the Counter: now and then, after a served order, the player is offered one item that helps with an open order,
// for gems or for a video. The model decides when, and hands the item out. Nothing goes through the store.
#include <string_view>

#include "framework/Game.h"
#include "framework/Singleton.h"

namespace Sdk {
class StorageMysteryGift;
}

namespace Game::UINameConst {
inline constexpr std::string_view UIPopupMysteryGift = "Common/UIPopupMysteryGiftPack";
}

namespace Game {

class MysteryGiftModel : public Singleton<MysteryGiftModel> {
public:
    static StorageMysteryGift& Storage();

    void BeginWait();  // when a player comes: what the one before has been shown does not count
    // Returns the item to offer now and counts the showing, or returns 0.
    int TakeDueGift();

    static int PriceOf(int itemId);  // in gems
    // `title` is the text key of the reward window. The usual one thanks for watching.
    static void GrantGift(int itemId, std::string_view title = {});

    // Seconds from the program's start to the last time at which a gift was due, at first to the player's coming.
    int MysteryGiftShowTime = 0;

private:
    bool IsDue() const;

    bool isShowReward = false;  // a gift has been shown since the player came
};

}
