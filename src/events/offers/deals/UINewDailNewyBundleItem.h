#pragma once
// One stall of Market Day: a pack with its name, goods and price. The window attaches it to a card of its list.
#include <string>

#include "platform/scene/Component.h"
#include "store/packs/Deal.h"

namespace Config {
struct TableNewDailyPackPackageConfig;
}
namespace Sdk {
class StorageNewDailyPackItem;
}

namespace Game {

class UINewDailNewyBundleItem : public Component {
public:
    static constexpr size_t MaxItemCount = 5;

    // `packInfo` is null if the tables have changed since the set was laid out.
    void Init(const StorageNewDailyPackItem& pack, const Config::TableNewDailyPackPackageConfig* packInfo,
              const std::string& source);
    void UpDateUI();

    void OnCreate() override;

protected:
    virtual void ShowContents(const ResList& contents);  // gets MaxItemCount rewards at most
    virtual void ReportBuyClick() const;

    std::string openSource;

private:
    void OnDealBought(int boughtShopId);
    void Buy() const;

    Deal deal;
};

// A narrower layout, the view "Home/UINewDailyBundleItem". It has three slots, and puts whatever would follow the
// second reward into a group of small ones when three are not enough.
class UINewDailyBundleItem : public UINewDailNewyBundleItem {
    void ShowContents(const ResList& contents) override;
    void ReportBuyClick() const override;
};

}
