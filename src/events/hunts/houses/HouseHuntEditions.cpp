// What The Lost Key and The Hen House have of their own.
#include "events/hunts/houses/HouseHunts.h"
#include "events/hunts/houses/HouseView.h"
#include "game/economy/UserData.h"
#include "liveops/groups/AdTables.h"
#include "sdk/storage/records/Home.h"

namespace Game::UINameConst {
constexpr std::string_view UILuckyGoldenEggMain = "Activity/LuckyGoldenEgg/UILuckyGoldenEggMain";
constexpr std::string_view UILuckyGoldenEggHelp = "Activity/LuckyGoldenEgg/UILuckyGoldenEggHelp";
constexpr std::string_view UIPopupLuckyGoldenEggGift = "Activity/LuckyGoldenEgg/UIPopupLuckyGoldenEggGift";
constexpr std::string_view UIPopupLuckyGoldenEggStart = "Activity/LuckyGoldenEgg/UIPopupLuckyGoldenEggStart";
constexpr std::string_view UIPopupLuckyGoldenEggNoItem = "Activity/LuckyGoldenEgg/UIPopupLuckyGoldenEggNoItem";
constexpr std::string_view UITreasureHuntMain = "Activity/TreasureHunt/UITreasureHuntMain";
constexpr std::string_view UITreasureHuntHelp = "Activity/TreasureHunt/UITreasureHuntHelp";
constexpr std::string_view UIPopupTreasureHuntGift = "Activity/TreasureHunt/UIPopupTreasureHuntGift";
constexpr std::string_view UIPopupTreasureHuntStart = "Activity/TreasureHunt/UIPopupTreasureHuntStart";
constexpr std::string_view UIPopupTreasureHuntNoHammer = "Activity/TreasureHunt/UIPopupTreasureHuntNoHammer";
}

namespace Game {

// The steps of its lessons.
constexpr GuideTriggerPosition TreasureHuntStart{601};
constexpr GuideTriggerPosition TreasureHuntBreak{602};
constexpr GuideTriggerPosition TreasureHuntDesc{603};
constexpr GuideTriggerPosition LuckyGoldenEggStart{3900};
constexpr GuideTriggerPosition LuckyGoldenEggBreak{3901};
constexpr GuideTriggerPosition LuckyGoldenEggDesc{3902};

TreasureHuntModel::TreasureHuntModel()
    : HouseHuntModel({.key = "key_hunt",
                      .type = "OPS_EVENT_TYPE_TREASURE_HUNT",
                      .unlock = FuncUnlockType::TreasureHunt,
                      .loadSheets = LoadSheets<TreasureHuntConfigManager>},
                     &StorageHome::treasureHunt,
                     {.face = {.tools = {UserData::Hammer},
                               .start = UINameConst::UIPopupTreasureHuntStart,
                               .main = UINameConst::UITreasureHuntMain,
                               .packs = UINameConst::UIPopupTreasureHuntGift,
                               .homeIcon = "Dc_HomeTreasureHunt",
                               .boardIcon = "Dc_GameTreasureHunt",
                               .startLesson = TreasureHuntStart},
                      .outOfTools = UINameConst::UIPopupTreasureHuntNoHammer,
                      .help = UINameConst::UITreasureHuntHelp,
                      .goodbye = "Activity/TreasureHunt/UIPopupTreasureHuntEnd",
                      .folder = "Activity/TreasureHunt",
                      .houseClass = &TypeOf<TileHouse>,
                      .openSound = SoundId::GoldenEggHammer,
                      .searchLesson = TreasureHuntBreak,
                      .descLesson = TreasureHuntDesc,
                      .teachesAtHelp = true,
                      .product = eProductType::TreasureHuntGift,
                      .surplus = EnergyMeter::Surplus::Lost,
                      .countsAsTask = true,
                      .coolTimeKey = "TreasureHunt",
                      .previewCoolTimeKey = "TreasureHunt",
                      .analytics = {.gained = Protocol::GAME_EVENT_TREASUREHUNT_HAMMER_GET,
                                    .used = Protocol::GAME_EVENT_TREASUREHUNT_HAMMER_USE,
                                    .finished = Protocol::GAME_EVENT_TREASUREHUNT_REWARD,
                                    .prize = Protocol::ITEM_CHANGE_REASON_TREASUREHUNT_GET,
                                    .lastPrize = Protocol::ITEM_CHANGE_REASON_TREASUREHUNT_GET}}) {}

LuckyGoldenEggModel::LuckyGoldenEggModel()
    : HouseHuntModel({.key = "hen_house",
                      .type = "OPS_EVENT_TYPE_LUCKY_GOLDEN_EGG",
                      .unlock = FuncUnlockType::LuckyGoldenEgg,
                      .loadSheets = LoadSheets<LuckyGoldenEggConfigManager>,
                      .group = &Ad::Common::LuckyEggGroupId},
                     &StorageHome::luckyGoldenEgg,
                     {.face = {.tools = {UserData::GoldenEgg},
                               .start = UINameConst::UIPopupLuckyGoldenEggStart,
                               .main = UINameConst::UILuckyGoldenEggMain,
                               .packs = UINameConst::UIPopupLuckyGoldenEggGift,
                               .homeIcon = "Dc_HomeLuckyGoldenEgg",
                               .boardIcon = "Dc_GameLuckyGoldenEgg",
                               .startLesson = LuckyGoldenEggStart},
                      .outOfTools = UINameConst::UIPopupLuckyGoldenEggNoItem,
                      .help = UINameConst::UILuckyGoldenEggHelp,
                      .goodbye = "Activity/LuckyGoldenEgg/UIPopupLuckyGoldenEggEnd",
                      .folder = "Activity/LuckyGoldenEgg",
                      .houseClass = &TypeOf<HenHouse>,
                      .openSound = SoundId::Produce,
                      .searchSound = SoundId::GoldenEggHammer,
                      .searchLesson = LuckyGoldenEggBreak,
                      .descLesson = LuckyGoldenEggDesc,
                      .teachesAtHelp = false,
                      .product = eProductType::LuckyGoldenEgg,
                      .surplus = EnergyMeter::Surplus::Kept,
                      .countsAsTask = false,
                      .coolTimeKey = "LuckyGoldenEgg",
                      .previewCoolTimeKey = "coolTimeKey_Preheating",
                      .analytics = {.gained = Protocol::GAME_EVENT_LUCKYGOLDENEGG_HAMMER_GET,
                                    .used = Protocol::GAME_EVENT_LUCKYGOLDENEGG_HAMMER_USE,
                                    .finished = Protocol::GAME_EVENT_LUCKYGOLDENEGG_REWARD,
                                    .prize = Protocol::ITEM_CHANGE_REASON_LUCKY_GOLDEN_EGG_GET,
                                    .lastPrize = Protocol::ITEM_CHANGE_REASON_DEBUG}}) {}

void LuckyGoldenEggModel::Start() {
    HouseHunt::Start();
    Storage().activityStatus = Incomplete;
}

}
