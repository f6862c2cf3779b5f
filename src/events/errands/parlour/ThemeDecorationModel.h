#pragma once
// Winter Parlour: orders bring ribbons, and ribbons buy the things on Nell's shelves, one shelf after the other. Some
// are goods; the others furnish the barn, a room of its own.
#include <optional>
#include <string>
#include <vector>

#include "events/errands/parlour/ThemeDecorationConfigManager.h"
#include "events/kit/model/EventModel.h"
#include "sdk/storage/records/LeaderBoards.h"
#include "tutorial/GuideTypes.h"

namespace Config {
struct TableShop;
}
namespace Sdk {
class StorageOrderItem;
}

namespace Game::UINameConst {
inline constexpr std::string_view UIPopupThemeDecorationPreview =
    "Activity/ThemeDecoration/UIPopupThemeDecorationPreview";
inline constexpr std::string_view UIPopupThemeDecorationStart = "Activity/ThemeDecoration/UIPopupThemeDecorationStart";
inline constexpr std::string_view UIThemeDecorationShop = "Activity/ThemeDecoration/UIThemeDecorationShop";
inline constexpr std::string_view UIThemeDecorationHelp = "Activity/ThemeDecoration/UIThemeDecorationHelp";
}

namespace Game {

// The steps of its lessons.
inline constexpr GuideTriggerPosition ThemeDecorationStart{910};
inline constexpr GuideTriggerPosition ThemeDecorationEntrance{914};
inline constexpr GuideTriggerPosition ThemeDecorationExchange{915};

class ThemeDecorationModel : public EventModel<StorageThemeDecoration>, public OneActivity<ThemeDecorationModel> {
public:
    static constexpr int ActivityRoomId = 78903;

    ThemeDecorationModel();

    // --- Ribbons

    int GetScore() const { return IsAvailable() ? Storage().score.Get() : 0; }
    void AddScore(int count, const std::string& reason);
    bool ReduceScore(int count, const std::string& reason);
    static int GetTaskValue(const StorageOrderItem& order);  // what an order brings
    bool WantsRibbons() const;                               // until everything has been bought

    // --- The shelves

    using Shelf = Config::ThemeDecorationStoreLevelConfig;
    using Thing = Config::ThemeDecorationStoreItemConfig;

    const Shelf& GetCurStoreLevel() const;  // the last one when everything has been bought
    bool IsBought(int thing) const { return Storage().finishStoreItemList.Contains(thing); }
    int CountAffordable() const;
    // Takes the ribbons and grants the goods, or the furniture, which waits for its installation in the barn. Returns
    // false if it is not for sale.
    bool BuyStoreItem(const Thing& thing);

    // --- The barn

    void Install(const Thing& thing);  // shows how it takes its place
    void GoToBarn(Callback<> arrived);
    void CheckOrDownloadOtherRes() override;

    // --- Windows

    std::string SkinName() const override;
    bool CanShowStartPopup();           // once in a run
    bool CanShowPreheatPopup();         // the announcement, during the preview
    bool CanShowPreheatPopupEachDay();  // the same, once a day
    bool CanShowBuyPreEndUI() const;    // whether the shelves are closed for a player who has not bought more time
    bool CanShowBuyPreEndUIEachDay();   // the same, once a day; no window offers it yet
    void OpenShop();
    void OpenEntry();

    void OpenShopWhenQuiet();

    // --- More time. A run may close some time before its end, except for players who have bought the rest of it.

    bool CanBuyEnd() const;
    int64_t ShownTimeLeft() const;  // to buy it, once the shelves are closed; else of the phase
    // Brings what comes with it, and extends this run, or else another one that still can be.
    void PurchaseSuccess(const Config::TableShop& row);

    // For trials, in seconds from now.
    void SetPreEndLeft(int seconds);
    void SetPreEndBuyLeft(int seconds);

private:
    std::vector<std::string> SkinsInUse() const override;
    void FollowSheets() override;
    StorageThemeDecoration* FindRunToExtend();
    const Thing* FindWaitingFurniture() const;  // The game may have ended between its purchase and its installation.
    std::string RecordKey(std::string_view runId) const override { return std::string(runId); }
    int64_t PreviewLength() const override;
    int64_t FarewellLength() const override;
    void OnRunBegins(StorageThemeDecoration& record) override;
    void OnScheduled() override;
    void OnPhaseBegins(EventPhase phase) override;
    ResList Settle(StorageThemeDecoration& record) override;

    std::optional<int64_t> trialFarewell;  // takes the place of the sheet's in this run
};

inline ThemeDecorationModel& Parlour() {
    return ThemeDecorationModel::Instance();
}

}
