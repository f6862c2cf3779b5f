#pragma once
// What stands in the order strip besides the cards: the energy multiplier, the daily video, the timer of unlimited
// production, the entries of running events, and a sign for when nobody orders anything. It refreshes every second.
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "framework/Replaceable.h"
#include "liveops/entries/EntryPile.h"
#include "platform/scene/Component.h"

namespace Game {

class DailyVideoShop : public Replaceable<DailyVideoShop> {
public:
    virtual bool IsRVShopOpen() const { return false; }
    virtual void Open() {}
};

class EightFoldEnergyEvent : public Replaceable<EightFoldEnergyEvent> {
public:
    virtual bool CanShowX8() const { return false; }
};

class OrderStripWidgets : public Component {
public:
    // Moves the widgets to the front of the strip, in their order, and returns how many there are.
    int PlaceFirst();
    void FollowLayout();  // for what does not scroll
    void RefreshComingSoonState();
    void Refresh();

    void OnCreate() override;
    void OnShow() override;
    void OnHide() override;

private:
    void EnergyTorrentRefresh();
    void RefreshEnergyTorrent();
    void OnBtnEnergyTorrent();
    void UpdateRvButtonState();
    void OnBtnRv();
    void UpdateNoCdProduct();
    void RefreshDynamicEntry();
    EntryPile::Icons ShownTiles() const;
    void GatherEntries();

    std::vector<std::string_view> entryKeys;  // by their place in the strip
    std::vector<Ref<Node>> entries;           // one that was destroyed is looked for again
    EntryPile::Icons placed;                  // the tiles at the last layout; only compared
    int showModel = 0;                        // 1 shows a gift in place of the video sign
};

}
