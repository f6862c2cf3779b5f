#pragma once
// The names of the fixed pools, which PoolCreator makes at the end of loading. Each is the path of a view.

namespace Game::ObjectPoolName {

// Flights and effects.
inline constexpr const char* CommonHintStars = "Prefabs/Effects/vfx_hint_stars_001";
inline constexpr const char* MergeItem = "Prefabs/Merge/MergeItem";
inline constexpr const char* CommonTrail = "Prefabs/Effects/vfx_Trail_0";
inline constexpr const char* CommonOpen = "Prefabs/Effects/vfx_Open";
inline constexpr const char* CommonNum = "Prefabs/Home/UIEffectGroup";
inline constexpr const char* CommonBgEffect = "Prefabs/Effects/vfx_Background_004";
inline constexpr const char* ResourceItem = "Prefabs/Common/ResourceItem";
inline constexpr const char* vfx_ComboMerge_01 = "Prefabs/Effects/vfx_ComboMerge_01";
inline constexpr const char* vfx_ComboMerge_02 = "Prefabs/Effects/vfx_ComboMerge_02";
inline constexpr const char* vfx_ComboMerge_03 = "Prefabs/Effects/vfx_ComboMerge_03";
inline constexpr const char* vfx_ComboMerge_04 = "Prefabs/Effects/vfx_ComboMerge_04";

// The board.
inline constexpr const char* PortraitSkeleton = "Prefabs/PortraitSkeleton/{0}";  // takes a customer's skeleton name
inline constexpr const char* MergePackageUnit = "Prefabs/Merge/MergePackageUnit";

// The shop.
inline constexpr const char* ShopItemNormalPath = "Prefabs/Shop/ShopItemNormal";
inline constexpr const char* ShopItemFlashPath = "Prefabs/Shop/ShopItemFlash";
inline constexpr const char* ShopItemSpecialPath = "Prefabs/Shop/ShopItemSpecial";
inline constexpr const char* ShopItemEnergyPath = "Prefabs/Shop/ShopItemEnergy";
inline constexpr const char* ShopItemDailyFreePath = "Prefabs/Shop/ShopItemDailyFree";
inline constexpr const char* ShopItemPig = "Prefabs/Shop/ShopItemPig";
inline constexpr const char* ShopItemBattlePass = "Prefabs/Shop/ShopItemBattlePass";
inline constexpr const char* FishBundlePath = "Prefabs/Shop/FishBundle";
// These three have no pool; the shop creates them directly.
inline constexpr const char* GiftTitlePath = "Prefabs/Shop/GiftTitle";
inline constexpr const char* GemMorePath = "Prefabs/Shop/DiamondTitle";
inline constexpr const char* ShopItemBattlePassThree = "Prefabs/Shop/ShopItemBattlePassThree";

}
