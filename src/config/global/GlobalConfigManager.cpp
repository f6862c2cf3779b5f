#include "config/global/GlobalConfigManager.h"

#include <algorithm>

#include "config/NewWorld.h"
#include "config/global/GuideTables.h"
#include "config/global/ItemTables.h"
#include "config/global/ProfileTables.h"
#include "config/global/ShopTables.h"
#include "config/global/StoryTables.h"
#include "platform/core/Number.h"
#include "platform/core/Random.h"

namespace Config {

namespace {

struct TableGlobalConfigNumber {
    Field<int> id{"id"};
    Field<std::string> key{"key"};
    Field<std::string> value{"value"};
};

// A tutorial and its steps by what starts them.
struct Guides {
    Table<TableGuide> rows;
    Platform::OrderedMap<int, std::vector<const TableGuide*>> byPosition;

    void Load(const std::string& path) {
        rows.Load(path);
        Index();
    }
    void Index() {
        byPosition.Clear();
        for (const TableGuide& row : rows) byPosition[row.triggerPosition].push_back(&row);
    }
};

Table<TableGlobalConfigNumber> numbers;
Platform::OrderedMap<std::string, std::string> numbersByKey;
Table<TableItem> items;
Table<TableItemBox> itemBoxes;
Table<TableShop> shops;
Table<TableBundle> bundles;
Table<TableBoost> boosts;
Table<TableEnergyPackage> energyPackages;
Table<TableNewbieGift> newbieGifts;
Table<TablePayLevelConfig> payLevels, payLevelsIos;
Table<TablePayLevelGlobalConfig> payLevelGroups;
Table<TableNewDailyPackGroupConfig> dailyPackGroups;
Table<TableNewDailyPackLevelConfig> dailyPackLevels;
Table<TableNewDailyPackPackageConfig> dailyPackPackages;
Guides roomGuides, worldGuides;
Table<TableStory> stories;
Platform::OrderedMap<std::string, const TableStory*> storiesByTrigger;
Table<TableCgStory> cgStories;
Table<TableRoles> roles;
Table<TableRoleColor> roleColors;
Table<TableAvatar> avatars;
Table<TableAvatarFrame> avatarFrames;
Table<TableRobotName> robotNames;
Table<TablePushNotification> pushNotifications;
Table<TableSound> sounds;

const Guides& GuidesInUse() {
    return isNewWorld() ? worldGuides : roomGuides;
}

std::string StoryKey(int triggerPosition, std::string_view triggerParam) {
    return std::to_string(triggerPosition) + ' ' + std::string(triggerParam);
}

bool Contains(const Ints& list, int value) {
    return std::find(list.begin(), list.end(), value) != list.end();
}

}

void GlobalConfigManager::InitTableConfigs() {
    numbers.Load("configs/global/globalconfignumber");
    numbersByKey.Clear();
    for (const TableGlobalConfigNumber& row : numbers) numbersByKey.Add(row.key, row.value);

    items.Load("configs/global/item");
    itemBoxes.Load("configs/global/itembox");
    shops.Load("configs/global/shop");
    bundles.Load("configs/global/bundle");
    boosts.Load("configs/global/boost");
    energyPackages.Load("configs/global/energypackage");
    newbieGifts.Load("configs/global/newbiegift");
    payLevels.Load("configs/global/paylevelconfig");
    payLevelsIos.Load("configs/global/paylevelconfigios");
    payLevelGroups.Load("configs/global/paylevelglobalconfig");
    dailyPackGroups.Load("configs/global/newdailypackgroupconfig");
    dailyPackLevels.Load("configs/global/newdailypacklevelconfig");
    dailyPackPackages.Load("configs/global/newdailypackpackageconfig");

    roomGuides.Load("configs/global/guide");
    worldGuides.Load("configs/global/guide2");
    // The sets "story" and "story2" belong to figures that nobody meets any more.
    stories.Load("configs/global/story3");
    storiesByTrigger.Clear();
    for (const TableStory& row : stories) storiesByTrigger.Add(StoryKey(row.triggerPosition, row.triggerParam), &row);
    cgStories.Load("configs/global/cgstory");
    roles.Load("configs/global/roles");
    roleColors.Load("configs/global/rolecolor");

    avatars.Load("configs/global/avatar");
    avatarFrames.Load("configs/global/avatarframe");
    robotNames.Load("configs/global/robotname");
    pushNotifications.Load("configs/global/pushnotification");
    sounds.Load("configs/global/sound");
}

const std::string& GlobalConfigManager::GetGlobal_Config_Number_Value(std::string_view key) {
    static const std::string none;
    const std::string* value = numbersByKey.Find(key);
    return value ? *value : none;
}
int GlobalConfigManager::GetNumValue(std::string_view key) {
    return Platform::ParseNumber<int>(GetGlobal_Config_Number_Value(key)).value_or(0);
}

const TableItem* GlobalConfigManager::GetTableItem(int id) {
    return items.Find(id);
}
const TableItemBox* GlobalConfigManager::GetTableItemBox(int id) {
    return itemBoxes.Find(id);
}

const Table<TableShop>& GlobalConfigManager::GetTableShop() {
    return shops;
}
const TableShop* GlobalConfigManager::GetTableShopByID(int id) {
    return shops.Find(id);
}
const TableShop* GlobalConfigManager::GetTableShopByPruchaseId(std::string_view productId) {
    Shops found = shops.Where([&](const TableShop& row) { return row.product_id == productId; });
    return found.empty() ? nullptr : found.front();
}
GlobalConfigManager::Shops GlobalConfigManager::GetTableShopByType(int productType) {
    return shops.Where([&](const TableShop& row) { return row.productType == productType; });
}
GlobalConfigManager::Shops GlobalConfigManager::GetGemShow(const Ints* onlyIds) {
    Shops shelf = shops.Where(
        [&](const TableShop& row) { return row.productType == 0 && (!onlyIds || Contains(*onlyIds, row.id)); });
    std::stable_sort(shelf.begin(), shelf.end(), [](auto* a, auto* b) { return a->price < b->price; });
    return shelf;
}

const Table<TableBundle>& GlobalConfigManager::GetTableBundles() {
    return bundles;
}
const TableBundle* GlobalConfigManager::GetTableBundleByShopID(int shopId) {
    auto found = bundles.Where([&](const TableBundle& row) { return row.shopItemId == shopId; });
    return found.empty() ? nullptr : found.front();
}

const Table<TableBoost>& GlobalConfigManager::GetTableBoosts() {
    return boosts;
}
const TableBoost* GlobalConfigManager::GetTableBoost(int id) {
    return boosts.Find(id);
}

const TableEnergyPackage* GlobalConfigManager::GetEnergyPackage() {
    return energyPackages.First();
}
const TableEnergyPackage* GlobalConfigManager::GetEnergyPackageByID(int id) {
    return energyPackages.Find(id);
}
std::vector<const TableEnergyPackage*> GlobalConfigManager::GetEnergyPackages(const Ints& ids) {
    return energyPackages.Where([&](const TableEnergyPackage& row) { return Contains(ids, row.id); });
}

const Table<TableNewbieGift>& GlobalConfigManager::NewbieGifts() {
    return newbieGifts;
}
const Table<TablePayLevelConfig>& GlobalConfigManager::PayLevels(bool ios) {
    return ios ? payLevelsIos : payLevels;
}
const Table<TablePayLevelGlobalConfig>& GlobalConfigManager::PayLevelGroups() {
    return payLevelGroups;
}
const TableNewDailyPackGroupConfig* GlobalConfigManager::GetNewDailyPackGroupConfig(int id) {
    return dailyPackGroups.Find(id);
}
const TableNewDailyPackLevelConfig* GlobalConfigManager::GetNewDailyPackLevelConfig(int id) {
    return dailyPackLevels.Find(id);
}
const TableNewDailyPackPackageConfig* GlobalConfigManager::GetNewDailyPackPackageConfig(int id) {
    return dailyPackPackages.Find(id);
}

void GlobalConfigManager::ReadGuides(std::string_view json) {
    worldGuides.rows.Read(json);
    worldGuides.Index();
}
const Table<TableGuide>& GlobalConfigManager::GetGuides() {
    return GuidesInUse().rows;
}
const std::vector<const TableGuide*>& GlobalConfigManager::GetGuidesByPosition(int triggerPosition) {
    static const std::vector<const TableGuide*> none;
    auto* guides = GuidesInUse().byPosition.Find(triggerPosition);
    return guides ? *guides : none;
}

const TableStory* GlobalConfigManager::GetTableStory(int id) {
    return stories.Find(id);
}
const TableStory* GlobalConfigManager::GetTableStory(int triggerPosition, std::string_view triggerParam) {
    return storiesByTrigger.Get(StoryKey(triggerPosition, triggerParam));
}
const Table<TableCgStory>& GlobalConfigManager::GetTableCgStory() {
    return cgStories;
}
const TableRoles* GlobalConfigManager::GetTableRole(int id) {
    return roles.Find(id);
}
const TableRoleColor* GlobalConfigManager::GetRoleColor(int id) {
    return roleColors.Find(id);
}

const Table<TableAvatar>& GlobalConfigManager::Avatars() {
    return avatars;
}
const TableAvatar* GlobalConfigManager::GetTableAvatar(int id) {
    return avatars.Find(id);
}
const Table<TableAvatarFrame>& GlobalConfigManager::AvatarFrames() {
    return avatarFrames;
}
std::string GlobalConfigManager::GeRandomRobotName() {
    const TableRobotName* drawn =
        robotNames.At(static_cast<size_t>(Platform::Random::Shared().Int(0, static_cast<int>(robotNames.Count()))));
    if (!drawn) return {};
    return drawn->name;
}
const Table<TableRobotName>& GlobalConfigManager::GeRandomRobotNameList() {
    return robotNames;
}
const Table<TablePushNotification>& GlobalConfigManager::GetNotificationConfigs() {
    return pushNotifications;
}

std::string GlobalConfigManager::GetSoundPath(int soundId) {
    const TableSound* sound = sounds.Find(soundId);
    if (!sound) return {};
    return sound->sound_path;
}
std::string GlobalConfigManager::GetSoundName(int soundId) {
    const TableSound* sound = sounds.Find(soundId);
    if (!sound) return {};
    if (sound->sound_path.empty() || sound->sound_path == "none") return sound->sound_name;
    return sound->sound_path + '/' + sound->sound_name;
}

}
