#pragma once
// Answers the game's A/B questions from the keys in the player's save and from the server's test configurations, which
// Sdk::ABTestManager fetches. Nothing is cached. Tests that have been decided answer the same for every player.
#include <string>

namespace ABTest {

class ABTestManager {
public:
    static constexpr const char* AdLocalConfig1041NewKey = "AD_LOCAL_CONFIG_1041";
    static constexpr const char* AdLocalConfigPayLevelTestKey = "AD_LOCAL_CONFIG_PAY";
    static constexpr const char* AdLocalConfigPayLevelTest2Key = "AD_LOCAL_CONFIG_PAY_2";
    static constexpr const char* RoomModeKey = "ABRooms";  // The test has put this player into the rooms for good.

    static std::string GetLocalValue(const std::string& key);  // empty if the save has no such key
    // Returns true if the save holds `value` under the key, or the server's configuration has it as its "type".
    static bool GetBoolValue(const std::string& key, int value);

    static bool IsABTestNewWorld();  // true for the lane, false for the rooms
    static bool IsOpenMergeLineABTest();
    static bool IsOpenSecondRoomAB(int type) { return GetBoolValue("ABTEST_SECOND_ROOM_ABC", type); }
    static bool IsAdLocalConfigPayLevelTest();

    // Decided tests.
    static constexpr bool IsABTestNewRole() { return true; }
    static constexpr bool IsABTestOrderUserGroup() { return false; }
    static constexpr bool IsABTestSummerWatermelon3Gift() { return true; }
    static constexpr bool IsOpenFirstRoomAsmr(int /*type*/) { return true; }
    static constexpr bool IsUseAdLocalConfig() { return true; }
    static constexpr bool IsAdLocalConfigPayLevelTest2() { return true; }
    static constexpr bool IsOpenOldUserMergeMainTest2() { return true; }
};

}
