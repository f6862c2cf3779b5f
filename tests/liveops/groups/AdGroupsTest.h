#pragma once
// Base of the tests of the player groups: the real game with a new player, and short ways to pay and to let days pass.
#include "GameTest.h"
#include "config/global/ShopTables.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdLocalConfigHandle.h"
#include "liveops/groups/PayLevelModel.h"
#include "liveops/groups/UserGroupManager.h"
#include "liveops/groups/sheets/AdConfigManager.h"
#include "platform/data/Json.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/storage/records/Ads.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"

namespace Game {

class AdGroupsTest : public GameTest {
protected:
    static constexpr int64_t Hour = 3'600'000, Day = 24 * Hour;

    static AdConfigHandle& Queries() { return AdConfigHandle::Instance(); }
    static AdLocalConfigHandle& Groups() { return AdLocalConfigHandle::Instance(); }
    static StorageAdConfigLocal& GroupData() { return AdLocalConfigHandle::Storage(); }
    static Config::TableShop Priced(float dollars) {
        Config::TableShop row;
        row.price = dollars;
        return row;
    }
    static JsonValue Parsed(std::string_view text) {
        JsonValue value;
        EXPECT_TRUE(ReadJson(text, value));
        return value;
    }
    // Replaces the ad sheets that the text names.
    static void UseSheets(std::string_view text) { AdConfigManager::Instance().InitConfig2(Parsed(text)); }

    void PassDays(int days) {
        Clock::Shift(days * Day);
        Frame(1.1);
    }
};

}
