#pragma once
// A pack that is offered once in a player's life. It starts when it first pops up, runs on the device clock, or on the
// server's while that is ahead, and ends when it is bought or its time is up. A payment that another player has begun
// leaves it as it is.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "common/events/Event.h"
#include "store/packs/PackSeller.h"

namespace Sdk {
class StorageIceBreakPack;
}

namespace Game::UINameConst {
inline constexpr std::string_view UIPopupIcebreakingPack = "Home/UIPopupNewbieGift";
inline constexpr std::string_view UIPopupNewbieGift = "Home/UIPopupIcebreakingPack";
inline constexpr std::string_view UIPopupIcebreakingPackRemoveAds = "Home/UIPopupIcebreakingPackRemoveAds";
}

namespace Game {

// What a pack's window shows, whichever table it comes from.
struct PackTerms {
    Deal deal;
    int duration = 0;  // seconds
    std::string titleKey;
};

class OneTimePack : public PackSeller {
public:
    struct Names {
        Event<> begin;
        Event<int /*shopId*/> refresh;
        Event<> finish;
        std::string_view coolTimeKey;
    };

    virtual StorageIceBreakPack& packData() const = 0;
    virtual std::optional<PackTerms> Terms() const = 0;  // returns nothing if no row is configured

    bool IsOpen() const;
    int64_t GetPackCoolTime();  // returns the seconds left, and ends a pack that has none
    bool IsOver();              // bought, or without time
    bool IsCanBuyItem(int shopID) const;

    void RecordOpenState();  // counts an automatic pop-up; the first one starts the pack
    void RecordBuyItem(int shopID);

    // The pack pops up at most once in a day of the device's calendar.
    bool HasPoppedUpToday() const;
    void RecordDailyPopUp();
    void NoteSeenToday();  // the player has opened it by hand, which counts as the day's pop-up

    void ClearPack();  // for the debug options

    const Names names;

protected:
    OneTimePack(Names names, SaleTerms sale) : PackSeller(sale), names(names) {}

private:
    bool PurchaseSuccess(const Deal& deal) override;
    void Finish();
};

}
