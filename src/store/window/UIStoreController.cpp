#include "store/window/UIStoreController.h"

#include <algorithm>

#include "common/events/EventEnum.h"
#include "common/pool/ObjectPoolManager.h"
#include "common/pool/ObjectPoolName.h"
#include "common/view/ScreenShape.h"
#include "common/view/ScrollTo.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"
#include "framework/Registry.h"
#include "game/economy/FunctionUnlock.h"
#include "game/economy/ShopAdHooks.h"
#include "game/economy/UserData.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/UICurrencyGroupController.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdOfferTables.h"
#include "liveops/groups/AdTables.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/Layout.h"
#include "platform/scene/LayoutGroup.h"
#include "platform/views/Views.h"
#include "platform/widgets/ScrollView.h"
#include "sdk/api/ServerDay.h"
#include "sdk/storage/records/Shop.h"
#include "services/audio/AudioManager.h"
#include "store/model/ShopShelves.h"
#include "store/model/StoreModel.h"
#include "store/window/GiftTitleItem.h"
#include "store/window/UIStoreDailyFreeItem.h"
#include "store/window/UIStoreEnergyItem.h"
#include "store/window/UIStoreFishPondCleanBundleItem.h"
#include "store/window/UIStoreFlashItem.h"
#include "store/window/UIStoreNormalItem.h"
#include "store/window/UIStorePigItem.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/widgets/Countdown.h"
#include "ui/windows/TranslateLabels.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

constexpr ShowArea tabs[] = {ShowArea::Gem, ShowArea::Flash};
constexpr int flashSlots = 6, energyOnShelf = 2 /* the energy sheet's Type */;
constexpr float gemCardHeight = 216;

std::string TabPath(ShowArea area) {
    return "Root/LabelGroup/Viewport/Content/Lable" + std::to_string(int(area));
}

// The stand-in for a missing view lets the rest of the shop work.
Node& CreateView(std::string_view path, Node& parent) {
    Node* view = Views::TryCreate(path, &parent);
    if (!view) {
        Log::Error("there is no view {0}", path);
        view = Node::Create({}, &parent);
    }
    view->SetName(std::string(path.substr(path.rfind('/') + 1)));
    view->EnsureCreated();
    return *view;
}

}

void UIStoreController::OpenUI(const std::string& src, ShowArea area) {
    if (FunctionUnlock::IsOpen(FuncUnlockType::GameStore)) UIManager::Open<UIStoreController>({src, area});
}

// ---- The window

void UIStoreController::PrivateAwake() {
    ScreenShape::NotchAdapte(&Child("Root"));
    Node& bar = CreateView("Prefabs/Common/UICurrencyGroup", Child("Root"));
    CurrencyController = bar.Attach<UICurrencyGroupController>();
    CurrencyController->HideShopButton();

    for (ShowArea area : tabs) BindClick(TabPath(area), [this, area] { SelectAreaClick(area); });
    auto& countdown = Area(ShowArea::Flash).Child<Countdown>("Viewport/TimeGroup");
    countdown.format = [](int64_t left) {
        return Format("{0:D2}H {1:D2}m", left / 3'600'000 % 24, left / 60'000 % 60);
    };
    countdown.Run([] { return ServerDay::TimeLeft(); });

    EventEnum::BATTLE_PASS_PURCHASE.Listen({this, [this] { AnimCloseWindow(); }});
    EventEnum::STORE_SWITCH_TAG.Listen({this, [this] { SelectArea(ShowArea::Gem); }});
    EventEnum::STORE_SHOW_MORE_GEM.Listen({this, [this] { Start(this, ShowMoreGems()); }});
    StoreModel::Instance().flashSaleRenewed.Add({this, &UIStoreController::RefreshFlashShop});
    StoreModel::Instance().dailyShopRenewed.Add({this, &UIStoreController::RefreshDailyFree});
}

void UIStoreController::OnOpen() {
    ShopAdHooks::Get().OnShopOpened();
    CurrencyGroupManager::Instance().storeBar = CurrencyController;
    CurrencyController->UpdateUI(0);
    filling.Stop();
    filling = Start(this, ShowItems());
}

void UIStoreController::UpdateCanvasSortOrder() {
    CurrencyController->GetCanvas()->SetOrder(GetCanvas()->Order());
    CurrencyController->UpdateCanvasSortOrder();
}

void UIStoreController::OnCloseWindow(bool) {
    ClearShelves();
    CurrencyGroupManager::Instance().storeBar = nullptr;
    ShopAdHooks::Get().OnShopClosed();
    EventEnum::UserDataUpdate.Post(UserData::None);
}

Node& UIStoreController::Area(ShowArea area) const {
    return Child("Root/ScrollViewGroup/ScrollView" + std::to_string(int(area)));
}

void UIStoreController::SelectArea(ShowArea area) {
    for (ShowArea tab : tabs) {
        Area(tab).SetActive(tab == area);
        Child(TabPath(tab)).Child("Selected").SetActive(tab == area);
        Child(TabPath(tab)).Child("Normal").SetActive(tab != area);
    }
}

void UIStoreController::SelectAreaClick(ShowArea area) {
    AudioManager::PlaySound("button_tab_click");
    SelectArea(area);
}

// ---- Filling the shelves

Routine UIStoreController::ShowItems() {
    co_await EndOfFrame();
    ClearShelves();
    InitGemArea();
    InitFlashArea();
    SelectArea(args.firstArea);
    for (ShowArea tab : tabs) RebuildNow(Content(tab));
    FillPageWithGems();
    if (args.firstArea == ShowArea::Flash && StoreModel::Instance().IsDailyFreeWaiting())
        GuideSubSystem::Instance().Trigger(GuideTriggerPosition::DailyFreeInfo);
}

void UIStoreController::AddTiles(ShopTile::Place place, Node& shelf) {
    for (const ShopTile& tile : Registry<ShopTile>::All())
        if (tile.place == place) tile.add(shelf);
    TranslateLabels(shelf);  // they come after the window's own
}

void UIStoreController::InitGemArea() {
    Node& content = Content(ShowArea::Gem);
    const PigBankInShop& bank = PigBankInShop::Get();
    const auto* pigRow = bank.IsOnOffer() ? StoreModel::GetShopConfigById(bank.ShopId()) : nullptr;
    if (pigRow && StoreModel::Instance().IsOnSale(*pigRow))
        CreateView(ObjectPoolName::ShopItemPig, content)
            .Attach<UIStorePigItem>()
            ->Init(pigRow, ShowArea::none, "shop", /*isFold=*/true);
    InitGarageCleanBundle();
    for (auto pass :
         {ShopTile::BattlePass, ShopTile::BattlePassThree, ShopTile::BattlePassFour, ShopTile::BattlePassFive})
        AddTiles(pass, content);

    gemTitle = CreateView(ObjectPoolName::GemMorePath, content).Attach<GemGiftTitleItem>();
    gemTitle->Init(ShowArea::Gem);
    InitGemItems(/*isFold=*/true);
}

void UIStoreController::InitGarageCleanBundle() {
    if (!FishPondInShop::Get().CanShowPackInStore()) return;
    int pile = 0;
    for (const auto* row : Config::GlobalConfigManager::GetTableShopByType(int(eProductType::FishPondCleanBundle))) {
        const auto* bundle = Config::GlobalConfigManager::GetTableBundleByShopID(row->id);
        if (!StoreModel::Instance().IsOnSale(*row) || !bundle) continue;
        CreateView(ObjectPoolName::FishBundlePath, Content(ShowArea::Gem))
            .Attach<UIStoreFishPondCleanBundleItem>()
            ->Init(*row, *bundle, args.openSrc, ++pile);
    }
}

void UIStoreController::InitGemItems(bool isFold) {
    Despawn(UIStoreItemType::Normal);
    SetGemCardHeight(gemCardHeight);
    for (const Config::TableShop* row : ShopShelves::GetGemShow(isFold))
        Spawn<UIStoreNormalItem>(ObjectPoolName::ShopItemNormalPath, gemTitle->NormalContentTransform())
            .Init(row, static_cast<ShowArea>(int(row->area)), args.openSrc, isFold);
}

void UIStoreController::SetGemCardHeight(float height) {
    auto& grid = gemTitle->NormalContentTransform().Child<GridLayout>("");
    LayoutGroup::Rules rules = grid.GetRules();
    rules.cellSize.y = height;
    grid.SetRules(rules);
}

// As long as nothing else is on offer, the few packs of the folded shelf grow into the room that the page has left.
void UIStoreController::FillPageWithGems() {
    constexpr float tallest = 1.4f;
    Node& content = Content(ShowArea::Gem);
    const float spare = content.Parent()->Size().y - content.Size().y;
    std::vector<UIStoreNormalItem*> packs;
    for (const Pooled& pooled : entries)
        if (auto* pack = dynamic_cast<UIStoreNormalItem*>(pooled.entry.Get())) packs.push_back(pack);
    if (spare <= 0 || packs.empty()) return;
    const float growth = std::min(1 + spare / static_cast<float>(packs.size()) / gemCardHeight, tallest);
    SetGemCardHeight(gemCardHeight * growth);
    for (UIStoreNormalItem* pack : packs) pack->ShowPicture(growth);
    RebuildNow(content);
}

Routine UIStoreController::ShowMoreGems() {
    if (!gemTitle) co_return;
    InitGemItems(/*isFold=*/false);
    for (int frame = 0; frame < 3; ++frame) co_await NextFrame();
    if (!gemTitle) co_return;
    constexpr float seconds = 0.3f, closeEnough = 50;
    constexpr auto top = CommonUtils::MoveTargetType::Top;
    Node& area = Area(ShowArea::Gem);
    CommonUtils::ScrollViewMoveTarget(area.Child<ScrollView>(""), gemTitle->GetNode(), area.Child("Viewport"), {},
                                      seconds, closeEnough, top, top);
}

Node& UIStoreController::AddShelf(ShowArea area) {
    auto* title = CreateView(ObjectPoolName::GiftTitlePath, Content(ShowArea::Flash)).Attach<GiftTitleItem>();
    title->GetNode().SetName(area == ShowArea::Energy ? "EnergyShelf" : "FlashShelf");
    title->Init(area);
    return title->NormalContentTransform();
}

void UIStoreController::InitFlashArea() {
    const AdConfigHandle& config = AdConfigHandle::Instance();
    Node& energyShelf = AddShelf(ShowArea::Energy);
    constexpr int narrowCards = 4;
    constexpr Vec2 narrowCard{174, 254};
    auto& grid = energyShelf.Child<GridLayout>("");
    LayoutGroup::Rules rules = grid.GetRules();
    rules.cellSize = narrowCard;
    rules.columns = narrowCards;
    grid.SetRules(rules);

    if (const Ad::Common* segment = config.GetCommon(); segment && segment->ClimbTowerState == 0)
        if (Node* wholeShelf = Content(ShowArea::Flash).Find("EnergyShelf")) {
            AddTiles(ShopTile::ClimbTower, *wholeShelf);
            // As long as it is locked, the shop does not begin with it.
            if (FunctionUnlock::IsOpen(FuncUnlockType::ClimbTower)) energyShelf.SetLastSibling();
        }
    Spawn<UIStoreDailyFreeItem>(ObjectPoolName::ShopItemDailyFreePath, energyShelf).Refresh();
    for (const Ad::EnergyShop* row : config.GetEnergyShops())
        if (row->Type == energyOnShelf && UIStoreEnergyItem::CanSell(*row))
            Spawn<UIStoreEnergyItem>(ObjectPoolName::ShopItemEnergyPath, energyShelf).InitItem(*row);

    Node& flashShelf = AddShelf(ShowArea::Flash);
    for (int slot = 0; slot < flashSlots; ++slot) {
        auto& entry = Spawn<UIStoreFlashItem>(ObjectPoolName::ShopItemFlashPath, flashShelf);
        entry.Init(nullptr, ShowArea::Flash, args.openSrc, /*isFold=*/true);
        flashShopItems.push_back(&entry);
    }
    RefreshFlashShop();
}

void UIStoreController::RefreshFlashShop() {
    if (flashShopItems.empty()) return;
    const auto& items = StoreModel::Instance().GetFlashSaleItems().items;
    for (size_t slot = 0; slot < flashShopItems.size(); ++slot) {
        UIStoreFlashItem& entry = *flashShopItems[slot];
        entry.GetNode().SetActive(slot < items.Count());
        if (slot >= items.Count()) continue;
        entry.SetItemId(items[slot], static_cast<int>(slot));
        entry.Refresh();
    }
}

// The energy entries count by the day too.
void UIStoreController::RefreshDailyFree() {
    for (const Pooled& pooled : entries)
        if (pooled.entry && pooled.entry->ItemType() == UIStoreItemType::Energy) pooled.entry->Refresh();
}

// ---- The pools

template <class Entry>
Entry& UIStoreController::Spawn(const char* pool, Node& shelf) {
    Node* card = ObjectPoolManager::Instance().Spawn(pool);
    if (!card) card = Node::Create(pool);
    auto isCard = [](const Node* entry) { return entry->Name().starts_with("Card"); };  // and not an event's tile
    card->SetName("Card" + std::to_string(std::ranges::count_if(shelf.Children(), isCard) + 1));
    card->SetParent(&shelf);
    card->SetLocalScale(1);
    card->SetLocalPosition({});
    card->EnsureCreated();
    Entry* entry = card->Attach<Entry>();
    entries.push_back({pool, entry});
    return *entry;
}

void UIStoreController::Despawn(UIStoreItemType type) {
    std::erase_if(entries, [type](const Pooled& pooled) {
        if (!pooled.entry) return true;
        if (pooled.entry->ItemType() != type) return false;
        Node& card = pooled.entry->GetNode();
        pooled.entry->RemoveNow();
        ObjectPoolManager::Instance().DeSpawn(pooled.pool, &card);
        return true;
    });
}

void UIStoreController::ClearShelves() {
    for (auto type : {UIStoreItemType::Normal, UIStoreItemType::Flash, UIStoreItemType::Energy}) Despawn(type);
    flashShopItems.clear();
    for (ShowArea tab : tabs)
        for (Node* shelf : std::vector(Content(tab).Children())) shelf->DestroyNow();
}

}
