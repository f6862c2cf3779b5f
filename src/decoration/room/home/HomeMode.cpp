#include "decoration/room/home/HomeMode.h"

#include "framework/Game.h"
#include "sdk/account/ABTestManager.h"
#include "sdk/storage/records/Home.h"
#include "services/abtest/ABTestManager.h"

namespace Game {

namespace {

constexpr auto InTestKey = "ABNewWorld2", WorldKey = "ABTEST_NEW_WORLD2";
constexpr auto RoomsKey = ABTest::ABTestManager::RoomModeKey;

}

// Saves from before the test have none of its keys and keep their rooms.
bool HomeMode::IsWorld() {
    const auto& home = SavedHome();
    if (home.abTestConfig.ContainsKey(RoomsKey)) return false;
    return !home.isFirstLogin || home.abTestConfig.ContainsKey(InTestKey) || ABTest::ABTestManager::IsABTestNewWorld();
}

void HomeMode::Decide() {
    auto& home = SavedHome();
    auto& keys = home.abTestConfig;
    if (keys.ContainsKey(WorldKey) || keys.ContainsKey(RoomsKey) || !IsWorld()) return;
    keys.TryAdd(InTestKey, InTestKey);
    const bool isChosen = Sdk::ABTestManager::Instance().HasAnswer();
    keys.Set(!isChosen || ABTest::ABTestManager::IsABTestNewWorld() ? WorldKey : RoomsKey, "1");
}

void HomeMode::MoveToRooms() {
    SavedHome().abTestConfig.Set(RoomsKey, "1");
}

}
