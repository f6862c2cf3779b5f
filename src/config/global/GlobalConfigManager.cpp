#include "config/global/GlobalConfigManager.h"

#include <algorithm>
#include <limits>

#include "config/NewWorld.h"
#include "config/RunTable.h"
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
    RunTable<TableGuide> rows;
    Platform::OrderedMap<int, std::vector<const TableGuide*>> byPosition;

    void Load(const std::string& path) {
        rows.Load(path);
        Index();
    }
    void Index() {
        byPosition.Clear();
        for (const TableGuide& row : rows) byPosition[row.triggerPosition].push_back(&row);
        Framework::Singletons::AtEnd([this] { byPosition.Clear(); });
    }
};

// A set of dialogues, and their first lines by what starts them.
struct Stories {
    RunTable<TableStory> rows;
    Platform::OrderedMap<std::string, const TableStory*> byKey;

    void Load(const std::string& path, int lowestPosition = std::numeric_limits<int>::min()) {
        rows.Load(path);
        byKey.Clear();
        for (const TableStory& row : rows)
            if (row.triggerPosition >= lowestPosition) byKey.Add(GlobalConfigManager::GetStoryKey(&row), &row);
        Framework::Singletons::AtEnd([this] { byKey.Clear(); });
    }
};

RunTable<TableGlobalConfigNumber> numbers;
Platform::OrderedMap<std::string, std::string> numbersByKey;
RunTable<TableItem> items;
RunTable<TableItemBox> itemBoxes;
RunTable<TableShop> shops;
RunTable<TableBundle> bundles;
RunTable<TableBoost> boosts;
RunTable<TableEnergyPackage> energyPackages;
RunTable<TableNewbieGift> newbieGifts;
RunTable<TablePayLevelConfig> payLevels, payLevelsIos;
RunTable<TablePayLevelGlobalConfig> payLevelGroups;
RunTable<TableNewDailyPackGroupConfig> dailyPackGroups;
RunTable<TableNewDailyPackLevelConfig> dailyPackLevels;
RunTable<TableNewDailyPackPackageConfig> dailyPackPackages;
Guides roomGuides, worldGuides;
Stories roomStories, worldStories, newRoleStories;
RunTable<TableCgStory> cgStories;
RunTable<TableRoles> roles;
RunTable<TableRoleColor> roleColors;
RunTable<TableAvatar> avatars;
RunTable<TableAvatarFrame> avatarFrames;
RunTable<TableRobotName> robotNames;
RunTable<TablePushNotification> pushNotifications;
RunTable<TableSound> sounds;
RunTable<TableFunctionUnlock> functionUnlocks;
RunTable<TableEnergyTorrent> energyTorrents;

const Guides& GuidesInUse() {
    return isNewWorld() ? worldGuides : roomGuides;
}

const Stories& StoriesInUse() {
    if (StoryCast::Get().IsNewRole()) return newRoleStories;
    return isNewWorld() ? worldStories : roomStories;
}

bool Contains(const Ints& list, int value) {
    return std::find(list.begin(), list.end(), value) != list.end();
}

}

void GlobalConfigManager::InitTableConfigs() {
    numbers.Load("configs/global/globalconfignumber");
    numbersByKey.Clear();
    for (const TableGlobalConfigNumber& row : numbers) numbersByKey.Add(row.key, row.value);
    Framework::Singletons::AtEnd([] { numbersByKey.Clear(); });

    items.Load("configs/global/item");
    itemBoxes.Load("configs/global/itembox");
    shops.Load("configs/global/shop");
    bundles.Load("configs/global/bundle");
    payLevels.Load("configs/global/paylevelconfig");
    payLevelsIos.Load("configs/global/paylevelconfigios");
    payLevelGroups.Load("configs/global/paylevelglobalconfig");
    boosts.LoadIfAny("configs/global/boost");
    // An offer ends with the last row of its table.
    energyPackages.LoadIfAny("configs/global/energypackage");
    newbieGifts.LoadIfAny("configs/global/newbiegift");
    dailyPackGroups.LoadIfAny("configs/global/newdailypackgroupconfig");
    dailyPackLevels.LoadIfAny("configs/global/newdailypacklevelconfig");
    dailyPackPackages.LoadIfAny("configs/global/newdailypackpackageconfig");

    roomGuides.Load("configs/global/guide");
    worldGuides.Load("configs/global/guide2");
    roomStories.Load("configs/global/story", /*lowestPosition=*/1);
    worldStories.Load("configs/global/story2");
    newRoleStories.Load("configs/global/story3");
    cgStories.Load("configs/global/cgstory");
    roles.Load("configs/global/roles");
    roleColors.Load("configs/global/rolecolor");

    avatars.Load("configs/global/avatar");
    avatarFrames.Load("configs/global/avatarframe");
    robotNames.Load("configs/global/robotname");
    pushNotifications.LoadIfAny("configs/global/pushnotification");
    sounds.Load("configs/global/sound");
    functionUnlocks.LoadIfAny("configs/global/functionunlock");
    energyTorrents.LoadIfAny("configs/global/energytorrent");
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
const Table<TableGuide>& GlobalConfigManager::GetTableGuides() {
    return roomGuides.rows;
}
const Table<TableFunctionUnlock>& GlobalConfigManager::GetTableFuncUnlock() {
    return functionUnlocks;
}
const TableEnergyTorrent* GlobalConfigManager::GetTableEnergyTorrent() {
    return energyTorrents.First();
}
const std::vector<const TableGuide*>& GlobalConfigManager::GetGuidesByPosition(int triggerPosition) {
    static const std::vector<const TableGuide*> none;
    auto* guides = GuidesInUse().byPosition.Find(triggerPosition);
    return guides ? *guides : none;
}

const TableStory* GlobalConfigManager::GetTableStory(int id) {
    return StoriesInUse().rows.Find(id);
}
const TableStory* GlobalConfigManager::GetTableStory(int triggerPosition, std::string_view triggerParam) {
    return StoriesInUse().byKey.Get(GetStoryKey(triggerPosition, triggerParam));
}
std::string GlobalConfigManager::GetStoryKey(int triggerPosition, std::string_view triggerParam) {
    return "Pos" + std::to_string(triggerPosition) + "_Param" + std::string(triggerParam);
}
std::string GlobalConfigManager::GetStoryKey(const TableStory* row) {
    return row ? GetStoryKey(row->triggerPosition, static_cast<const std::string&>(row->triggerParam)) : "";
}
const TableCgStory* GlobalConfigManager::GetTableCgStory(int id) {
    return cgStories.Find(id);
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
