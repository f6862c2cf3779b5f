#include "program/login/AdaptGameManager.h"

#include <algorithm>

#include "config/global/GlobalConfigManager.h"
#include "framework/SceneHooks.h"
#include "game/merge/model/MergeManager.h"
#include "sdk/storage/StorageCurrency.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Order.h"
#include "sdk/storage/records/Progress.h"
#include "sdk/storage/records/Rooms.h"

namespace Game {

void AdaptGameManager::AdaptGame() {
    auto& home = SavedHome();
    // Who never saw the home screen has nothing to adapt.
    bool isOld = home.isFirstLogin && !home.isAdaptGame;
    home.isAdaptGame = true;
    if (!isOld) return;
    home.isFirstLogin = false;  // the next entry into the home screen counts as the first

    StorageBase::Clear(SavedOrders());

    StorageCurrency& diamonds = *home.currency.GetOrAdd("currency_101");
    home.currency.GetOrAdd("currency_102")->SetValue(Config::GlobalConfigManager::GetNumValue("InitCoin"));
    home.currency.GetOrAdd("currency_104")->SetValue(0);
    home.currency.GetOrAdd("currency_201")->SetValue(100);
    diamonds.SetValue(std::max(diamonds.GetValue(), Config::GlobalConfigManager::GetNumValue("InitDiamond")));
    home.energy = 100;
    home.exp = 0;
    home.level = 1;

    home.unLockRoom.Clear();
    home.roomData.Clear();
    home.curRoomId = -1;
    home.roomChapterId = -1;
    if (RoomScene* rooms = RoomScene::Find()) rooms->UpdateRoomChapterStorage();
    MergeManager::Instance().AdaptBoard();
    home.guide->guideFinished.Clear();
}

}
