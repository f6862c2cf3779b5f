#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "events/kit/model/SheetRows.h"
#include "events/offers/kit/OfferModel.h"
#include "events/offers/one_or_all/ThreeGiftSheets.h"
#include "sdk/storage/records/Offers.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIPopupMultipleGift = "Activity/MultipleGift/UIPopupThreeGift";
inline constexpr std::string_view UIPopupThreeGift = "Activity/ThreeGift/UIPopupThreeGift";
}

namespace Game {

// All that tells one such deal from the other.
struct OneOrAllEdition {
    EventInfo event;
    Sdk::Record<StorageThreeGift> StorageHome::*record;
    const Config::ThreeGiftSheets& (*sheets)();
    std::string_view window;
    std::string_view coolTimeKey;
    std::string (*discountText)(int percent);
    bool reportsSuccess = false;  // to the analytics
};

// Up to three packs, of which the player buys one, or all together for less. The first purchase ends the deal until the
// next run. The spend tier chooses the level of packs once for each run.
class OneOrAllDeal : public OfferModel<StorageThreeGift> {
public:
    const OneOrAllEdition& Edition() const { return edition; }

    const Config::ThreeGiftLevelConfig* ThreeGiftLevelConfigList() const;  // the player's one row, or null
    const Config::Table<Config::ThreeGiftConfig>& ThreeGiftList() const { return edition.sheets().ThreeGiftConfigList; }
    std::vector<const Config::ThreeGiftConfig*> PacksOf(const Config::ThreeGiftLevelConfig& level) const {
        return RowsNamed(ThreeGiftList(), level.packageList);
    }
    static Deal DealOf(const Config::ThreeGiftConfig& pack);
    Deal DealOf(const Config::ThreeGiftLevelConfig& level) const;  // all its packs
    std::optional<Deal> FindDeal(int shopId) const override;

    bool HasPacks() const override;
    // Returns false if any pack of the sheet holds cards while the album is closed.
    bool CheckLineActivity() const;
    bool CanShowJoin(bool hasLog = false) const { return IsOnOffer() && IsOpened(hasLog); }
    bool CanShowUI() const;  // opens the window if it has not popped up today

    void Buy(const Deal& shown);
    void ClearThreeGift() { StorageBase::Clear(Storage()); }

protected:
    explicit OneOrAllDeal(const OneOrAllEdition& edition);

private:
    void ClearForNewRun(StorageThreeGift&) override {}  // OnRunBegins needs the last run's purchase
    void OnRunBegins(StorageThreeGift& record) override;
    void OnSheets() override;
    bool PurchaseSuccess(const Deal& deal) override;

    const OneOrAllEdition edition;
    bool sellsCards = false;
};

// Three Sweet Jars.
class MultipleGiftModel : public OneOrAllDeal, public OneActivity<MultipleGiftModel> {
public:
    MultipleGiftModel();
};

// Three Biscuit Tins. It runs under the empty event type, but has neither an icon nor a pop-up, and the store sends it
// no payments: only the debug options reach it.
class ThreeGiftModel : public OneOrAllDeal, public OneActivity<ThreeGiftModel> {
public:
    ThreeGiftModel();
};

}
