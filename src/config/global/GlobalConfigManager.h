#pragma once
// The tables that belong to no single feature. Row types are in the headers beside this one; include the one you read.
// What is looked up by an id and is not there is null.
#include <string>
#include <string_view>
#include <vector>

namespace Config {

template <class Row>
class Table;
struct TableAvatar;
struct TableAvatarFrame;
struct TableBoost;
struct TableBundle;
struct TableCgStory;
struct TableEnergyPackage;
struct TableEnergyTorrent;
struct TableFunctionUnlock;
struct TableGuide;
struct TableItem;
struct TableItemBox;
struct TableNewDailyPackGroupConfig;
struct TableNewDailyPackLevelConfig;
struct TableNewDailyPackPackageConfig;
struct TableNewbieGift;
struct TablePayLevelConfig;
struct TablePayLevelGlobalConfig;
struct TablePushNotification;
struct TableRobotName;
struct TableRoleColor;
struct TableRoles;
struct TableShop;
struct TableStory;

class GlobalConfigManager {
public:
    static void InitTableConfigs();

    // Numbers and texts by name.
    static const std::string& GetGlobal_Config_Number_Value(std::string_view key);  // "" when there is none
    static int GetNumValue(std::string_view key);                                   // 0 when it is no whole number

    // ItemTables.h
    static const TableItem* GetTableItem(int id);
    static const TableItemBox* GetTableItemBox(int id);

    // ShopTables.h
    using Shops = std::vector<const TableShop*>;
    static const Table<TableShop>& GetTableShop();
    static const TableShop* GetTableShopByID(int id);
    static const TableShop* GetTableShopByPruchaseId(std::string_view productId);
    static Shops GetTableShopByType(int productType);
    // The gem shelf by price. ShopShelves narrows it to what this player sees.
    static Shops GetGemShow(const std::vector<int>* onlyIds = nullptr);
    static const Table<TableBundle>& GetTableBundles();
    static const TableBundle* GetTableBundleByShopID(int shopId);
    static const Table<TableBoost>& GetTableBoosts();
    static const TableBoost* GetTableBoost(int id);
    static const TableEnergyPackage* GetEnergyPackage();  // the first
    static const TableEnergyPackage* GetEnergyPackageByID(int id);
    static std::vector<const TableEnergyPackage*> GetEnergyPackages(
        const std::vector<int>& ids);  // in the table's order
    static const Table<TableNewbieGift>& NewbieGifts();
    static const Table<TablePayLevelConfig>& PayLevels(bool ios = false);
    static const Table<TablePayLevelGlobalConfig>& PayLevelGroups();
    static const TableNewDailyPackGroupConfig* GetNewDailyPackGroupConfig(int id);
    static const TableNewDailyPackLevelConfig* GetNewDailyPackLevelConfig(int id);
    static const TableNewDailyPackPackageConfig* GetNewDailyPackPackageConfig(int id);

    // GuideTables.h
    static const Table<TableGuide>& GetGuides();
    static const Table<TableGuide>& GetTableGuides();  // the tutorial of the rooms, whichever is in use
    static const Table<TableFunctionUnlock>& GetTableFuncUnlock();
    static const TableEnergyTorrent* GetTableEnergyTorrent();
    static void ReadGuides(std::string_view json);  // replaces the steps until the tables are loaded again; for tests
    static const std::vector<const TableGuide*>& GetGuidesByPosition(int triggerPosition);

    // StoryTables.h
    static const TableStory* GetTableStory(int id);
    static const TableStory* GetTableStory(int triggerPosition,
                                           std::string_view triggerParam);  // a dialogue's first line
    static const Table<TableCgStory>& GetTableCgStory();
    static const TableCgStory* GetTableCgStory(int id);
    static std::string GetStoryKey(int triggerPosition, std::string_view triggerParam);
    static std::string GetStoryKey(const TableStory* row);  // returns "" for null
    static const TableRoles* GetTableRole(int id);
    static const TableRoleColor* GetRoleColor(int id);

    // ProfileTables.h
    static const Table<TableAvatar>& Avatars();
    static const TableAvatar* GetTableAvatar(int id);
    static const Table<TableAvatarFrame>& AvatarFrames();
    static std::string GeRandomRobotName();
    static const Table<TableRobotName>& GeRandomRobotNameList();
    static const Table<TablePushNotification>& GetNotificationConfigs();
    static std::string GetSoundPath(int soundId);
    static std::string GetSoundName(int soundId);  // with its folder
};

}
