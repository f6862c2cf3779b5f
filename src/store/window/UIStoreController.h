#pragma once
#include <string>
#include <vector>

#include "store/window/ShopHooks.h"
#include "store/window/ShowArea.h"
#include "ui/windows/Window.h"

namespace Game {

class GiftTitleItem;
class UICurrencyGroupController;
class UIStoreBaseItem;
class UIStoreFlashItem;

struct StoreArgs {
    std::string openSrc;  // tells analytics what led here
    ShowArea firstArea = ShowArea::Flash;
};

// The shop: one tab with the gem packs and what events sell, one with the goods of the day. It fills its shelves on
// each opening and clears them on closing; the cards come from pools.
//
//   UIStoreController::OpenUI("diamond_lack_bag", ShowArea::Gem);
class UIStoreController : public Window<StoreArgs> {
public:
    static void OpenUI(const std::string& src, ShowArea area);  // does nothing while the shop is locked
    static UIStoreController* Instance() { return UIManager::Opened<UIStoreController>(); }

    void SelectArea(ShowArea area);
    void SelectAreaClick(ShowArea area);
    void RefreshFlashShop();
    void RefreshDailyFree();
    Ref<UICurrencyGroupController> CurrencyController;

    void PrivateAwake() override;
    void UpdateCanvasSortOrder() override;
    void OnCloseWindow(bool destroy) override;

private:
    struct Pooled {
        const char* pool;
        Ref<UIStoreBaseItem> entry;
    };

    void OnOpen() override;
    Node& Area(ShowArea area) const;
    Node& Content(ShowArea area) const { return Area(area).Child("Viewport/Content"); }

    Routine ShowItems();
    void InitGemArea();
    void InitGarageCleanBundle();
    void InitGemItems(bool isFold);
    void SetGemCardHeight(float height);
    void FillPageWithGems();
    Routine ShowMoreGems();
    void InitFlashArea();
    Node& AddShelf(ShowArea area);
    static void AddTiles(ShopTile::Place place, Node& shelf);

    template <class Entry>
    Entry& Spawn(const char* pool, Node& shelf);
    void Despawn(UIStoreItemType type);
    void ClearShelves();

    std::vector<Pooled> entries;
    std::vector<Ref<UIStoreFlashItem>> flashShopItems;
    Ref<GiftTitleItem> gemTitle;
    RoutineHandle filling;
};

}
