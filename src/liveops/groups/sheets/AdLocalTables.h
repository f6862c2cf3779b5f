#pragma once
// The rules by which AdLocalConfigHandle sorts players into local ad groups.
#include "config/Table.h"

namespace Game::Ad {

using Config::Field;
using Config::Ints;

// Maps the campaign that brought the player to a server user group.
struct CampaignInto {
    Field<int> Id{"Id"};
    Field<int> GroupId{"GroupId"};
    Field<std::string> NetworkKey{"NetworkKey"};    // keys between commas; "-1" matches anything
    Field<std::string> CampaignKey{"CampaignKey"};  // keys between commas; "-1" matches anything
};

// Names the entry groups of one server user group.
struct UserTypeInto {
    Field<int> Id{"Id"};
    Field<int> GroupId{"GroupId"};
    Field<int> IntoType{"IntoType"};  // 0 enters by FreeUserInto, others by PayUserInto
    Field<std::string> CountryT0{"CountryT0"};
    Field<std::string> CountryT1{"CountryT1"};
    Field<std::string> CountryT2{"CountryT2"};
    Field<std::string> CountryOther{"CountryOther"};  // unused
    Field<Ints> FreeUserInto{"FreeUserInto"};         // by country tier; four for iOS, then four for the rest
    Field<Ints> PayUserInto{"PayUserInto"};           // the same; old saves go by pay level
};

// One local group and the ways out of it. A list of exit thresholds holds active days, orders, shop closes, skipped
// videos and energy; -1 skips one.
struct UserTypeConfig {
    Field<int> Id{"Id"};
    Field<int> UserTypeId{"UserTypeId"};
    Field<std::string> UserTypeName{"UserTypeName"};         // unused
    Field<Ints> PayPowerInterval{"PayPowerInterval"};        // cents; -1 first marks a free group, -1 last is unbounded
    Field<Ints> PayPowerCycle{"PayPowerCycle"};              // days to average: two after a purchase, one for lowering
    Field<int> UserExportType{"UserExportType"};             // unused
    Field<Ints> UserExportCondition{"UserExportCondition"};  // exit thresholds
    Field<Ints> PayUserFreeExport{"PayUserFreeExport"};      // exit thresholds after one lowering
    Field<int> PayUserFreeExportTimes{"PayUserFreeExportTimes"};  // unused
    Field<Ints> WatchRvNum{"WatchRvNum"};                         // low and high videos a day
    Field<int> WatchRvMaxCycle{"WatchRvMaxCycle"};                // days of history
    Field<Ints> Watch5sInterNum{"Watch5sInterNum"};               // low and high interstitials a day
    Field<int> Watch5sInterMaxCycle{"Watch5sInterMaxCycle"};
    Field<Ints> FreeExportTarger{"FreeExportTarger"};  // for many videos, some videos, many interstitials, neither
    Field<int> PayUserWaitPayExport{"PayUserWaitPayExport"};  // the first lowering; -1 goes by average pay
    Field<int> PayUserSecondExport{"PayUserSecondExport"};
    Field<Ints> OldUserExport{"OldUserExport"};  // exit thresholds of an old save that has not paid since
    Field<int> OldUserInto{"OldUserInto"};       // its target; -1 treats it as a new save
};

// New saves in these segments may be assigned again while the attribution comes in.
struct NewUserIntoPolling {
    Field<int> Id{"Id"};
    Field<Ints> GroupIDPollingTarget{"GroupIDPollingTarget"};  // Common rows
};

}
