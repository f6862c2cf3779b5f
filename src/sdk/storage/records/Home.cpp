#include "sdk/storage/records/Home.h"

#include "sdk/storage/StorageCurrency.h"
#include "sdk/storage/records/Ads.h"
#include "sdk/storage/records/BattlePass.h"
#include "sdk/storage/records/BoardTreasure.h"
#include "sdk/storage/records/Cards.h"
#include "sdk/storage/records/CoinEvents.h"
#include "sdk/storage/records/GiftPacks.h"
#include "sdk/storage/records/Journeys.h"
#include "sdk/storage/records/LadderRaces.h"
#include "sdk/storage/records/LeaderBoards.h"
#include "sdk/storage/records/MiniGames.h"
#include "sdk/storage/records/Offers.h"
#include "sdk/storage/records/Order.h"
#include "sdk/storage/records/PackEvents.h"
#include "sdk/storage/records/Profile.h"
#include "sdk/storage/records/Progress.h"
#include "sdk/storage/records/Races.h"
#include "sdk/storage/records/Rooms.h"
#include "sdk/storage/records/ScoreEvents.h"
#include "sdk/storage/records/Shop.h"
#include "sdk/storage/records/StarRace.h"
#include "sdk/storage/records/SummerWatermelon.h"

namespace Sdk {

StorageHome::StorageHome() = default;
StorageHome::~StorageHome() = default;

}
