#pragma once
#include <map>
#include <string>
#include <vector>

#include "config/Table.h"
#include "framework/Singleton.h"

namespace Config {

struct TableTaskPackage {
    Field<int> id{"id"};
    Field<std::string> name{"name"};
    Field<Ints> material_box{"material_box"};
    Field<Ints> price{"price"};
    Field<Ints> max_num{"max_num"};
};

struct TableTaskRandomPackage {
    Field<int> id{"id"};
    Field<int> material_box{"material_box"};
    Field<int> material_box_num{"material_box_num"};
    Field<int> default_value{"default_value"};
    Field<float> price{"price"};
};

struct TableTaskPackageDefault {
    Field<int> id{"id"};
    Field<int> material_box{"material_box"};
    Field<int> num{"num"};
    Field<int> priceRange{"价格区间"};
};

struct TableDailyPackPriceRules {
    Field<int> id{"id"};
    Field<int> last_price_change{"last_price_change"};
    Field<int> last_discount_change{"last_discount_change"};
    Field<int> is_pay_last_show{"is_pay_last_show"};
    Field<int> pay_times{"pay_times"};
    Field<int> unpay_show_days{"unpay_show_days"};
    Field<int> price_change{"price_change"};
    Field<int> discount_change{"discount_change"};
};

struct TableDailyPackValue {
    Field<int> id{"id"};
    Field<int> dollar{"dollar"};
    Field<int> diamond{"diamond"};
    Field<float> coin{"coin"};
    Field<float> energy{"energy"};
};

// The tables of packs whose contents or price depend on the player. They are loaded with the other tables.
class DynamicPackConfigManager : public Framework::Singleton<DynamicPackConfigManager> {
public:
    using RandomPackages = std::vector<const TableTaskRandomPackage*>;

    void InitConfigs();

    const TableTaskPackage* GetTaskPackage(int id) const { return taskPackages.Find(id); }
    int GetDollar() const { return dailyPackValues ? int(dailyPackValues->dollar) : 0; }
    // Draws that many different packages of one price, or none if there are too few. A count below 1 returns them all.
    RandomPackages GetRandomPackages(float price, int randomCount) const;
    // Returns the cheapest group, which stands in for any price that has none.
    RandomPackages GetNearlyRandomPackages(float price) const;

    Table<TableTaskPackage> taskPackages;
    Table<TableTaskRandomPackage> taskRandomPackages;
    Table<TableDailyPackPriceRules> dailyPackPriceRules;
    Table<TableTaskPackageDefault> taskPackageDefaults;
    const TableDailyPackValue* dailyPackValues = nullptr;

private:
    Table<TableDailyPackValue> dailyPackValueRows;
    std::map<float, RandomPackages> dicRandomPackages;
};

}
