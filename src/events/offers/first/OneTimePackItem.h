#pragma once
// The pack inside the window of a one-time offer: its title, its goods and its price. The window attaches it to
// "Root/RewardItem".
#include "events/offers/first/OneTimePack.h"
#include "platform/scene/Component.h"

namespace Game {

class OneTimePackItem : public Component {
public:
    void Init(OneTimePack& offered, const PackTerms& terms);
    void UpDateUI();

protected:
    virtual void ShowLabels(const PackTerms& terms);
    virtual void ReportBuyClick() const = 0;

private:
    void Buy() const;

    OneTimePack* pack = nullptr;
    Deal deal;
};

class UIIcebreakingPackItem : public OneTimePackItem {
    void ReportBuyClick() const override;
};

// Its title is the view's own, and promises the end of the ads.
class UIIcebreakingPackRemoveAdsItem : public UIIcebreakingPackItem {
    void ShowLabels(const PackTerms&) override;
};

class NewbieGiftkItem : public OneTimePackItem {
    void ShowLabels(const PackTerms& terms) override;
    void ReportBuyClick() const override;
};

}
