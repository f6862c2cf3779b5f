#pragma once
// "Market Day": a set of packs for the player's spend tier, laid out anew on each UTC day of the device clock. Each
// pack of a set can be bought once. The set is copied into the save, so it stays the same all day.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "common/events/EventEnum.h"
#include "framework/Singleton.h"
#include "store/packs/PackSeller.h"

namespace Sdk {
class StorageNewDailyPack;
class StorageNewDailyPackItem;
}

namespace Game::UINameConst {
inline constexpr std::string_view UINewDailyGift = "Home/UINewDailyGift";
}

namespace Game {

class NewDailyPackModel : public PackSeller, public Singleton<NewDailyPackModel> {
public:
    static constexpr std::string_view coolTimeKey = "NewDailyPack";
    NewDailyPackModel();

    static StorageNewDailyPack& packData();
    static ResList ContentsOf(const StorageNewDailyPackItem& pack);
    static Deal DealOf(const StorageNewDailyPackItem& pack);

    // --- Today's set

    bool IsSwitchedOn() const;  // for the player's segment
    bool IsUnlocked() const;    // switched on, and the player has reached its level
    bool IsHaveConifg() const;
    bool IsFinish() const;
    bool IsOpen() const;
    const StorageNewDailyPackItem* GetCurrentPackage() const;  // returns the first pack not bought, or null
    int GetCurPackageLevel() const;                            // returns 0 if the tables have none

    bool IsCanRefreshPack() const;
    void RefreshPack();  // lays out a new set if one is due

    // These return the seconds to the next set.
    int64_t GetPackCoolTime() const;  // 0 unless the deals are open
    int64_t GetShowPackCoolTime() const;

    // --- Buying

    bool IsCanBuyItem(int shopID) const;
    void RecordBuyItem(int shopID);
    std::optional<Deal> FindDeal(int shopId) const override;

    // --- Automatic pop-ups

    int GetPopTimes();  // returns today's
    void RecordOpenState();
    bool ContinuePopupUI() const;
    void NoteSeen();  // the player has opened today's set by hand
    bool IsSeenToday() const;

    // --- For the debug options

    void ClearPack();
    void DebugRefresh(int dailyPackID);

private:
    bool PurchaseSuccess(const Deal& deal) override;
    void GrantPack(const Deal& deal) override;
    std::string CurrentRound() const override;

    void LayOutSet(int levelId);
};

}
