// The events that GameBIManager forwards to the outside tracking services.
#include "platform/core/Log.h"
#include "protocol/Names.h"
#include "protocol/fernhold_bi.pb.h"
#include "sdk/api/BIManager.h"
#include "sdk/core/ConfigurationController.h"
#include "sdk/core/OutsideServices.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

namespace {

// These names must match letter for letter what the Send functions below build from a room, a shop
// id or a video count. The same spelling is the key under which RegisterTrackingRows asks for the
// token.
constexpr const char* trackedByBothServices[] = {"heart_beat",
                                                 "social_login",
                                                 "purchase",
                                                 "marketing_purchase_probability_most_likely",
                                                 "GAME_EVENT_PASS_Room1",
                                                 "GAME_EVENT_PASS_Room2",
                                                 "GAME_EVENT_PASS_Room3",
                                                 "GAME_EVENT_PASS_Room4",
                                                 "GAME_EVENT_PASS_Room5",
                                                 "GAME_EVENT_PASS_Room6",
                                                 "GAME_EVENT_PASS_Room7",
                                                 "GAME_EVENT_PASS_Room8",
                                                 "GAME_EVENT_PASS_Room9",
                                                 "GAME_EVENT_PASS_Room10",
                                                 "PURCHASE_diamond1_0_99",
                                                 "PURCHASE_diamond2_4_99",
                                                 "PURCHASE_diamond3_9_99",
                                                 "RV_DIDREWARD_STAGE_12",
                                                 "RV_DIDREWARD_STAGE_20"};
// Keep a name in just one of the two lists, since one in both would be registered twice with
// different Firebase flags.
constexpr const char* trackedByAttributionOnly[] = {"Total_Ads_Revenue_001",
                                                    "AdLTV_OneDay_Top10Percent",
                                                    "AdLTV_OneDay_Top20Percent",
                                                    "AdLTV_OneDay_Top30Percent",
                                                    "AdLTV_OneDay_Top40Percent",
                                                    "AdLTV_OneDay_Top50Percent",
                                                    "ua_clicked",
                                                    "ua_event1",
                                                    "ua_event2",
                                                    "ua_impression",
                                                    "ua_loaded",
                                                    "auto_renew_status_changed",
                                                    "IAP_STEP_FULFILL",
                                                    "IAP_STEP_INITIATE",
                                                    "renew",
                                                    "RV_DIDREWARD_STAGE_10",
                                                    "subscription"};

// Equals the number of GAME_EVENT_PASS_Room rows above. Raising it alone would send names that
// have no row in these lists.
constexpr int trackedRooms = 10;
// Ids must stay unique: the search in SendPurchaseCompleteThirdBI goes on after a match and would
// send one event per duplicate.
constexpr std::pair<int, const char*> trackedPurchases[] = {
    {101, "PURCHASE_diamond1_0_99"}, {102, "PURCHASE_diamond2_4_99"}, {103, "PURCHASE_diamond3_9_99"}};

}

// Each token is read once and stored in its row, so the configuration has to hold the tokens
// before this runs. A second call would hand all the names over again.
void GameBIManager::RegisterTrackingRows() {
    const auto& tokens = ConfigurationController::Instance().AdjustEventTokens;
    auto add = [&tokens](const char* name, bool enableFirebase) {
        BIManager::Instance().AddThirdPartyTrackingConfig({.eventName = name,
                                                           .enableAdjust = true,
                                                           .enableFirebase = enableFirebase,
                                                           .adjustEventToken = tokens.Get(name)});
    };
    for (const char* name : trackedByBothServices) add(name, /*enableFirebase=*/true);
    for (const char* name : trackedByAttributionOnly) add(name, /*enableFirebase=*/false);
}

// Facebook gets the name whether or not it has a row in the lists above. Where Find yields null
// that service is skipped, and BIManager still gets the name.
void GameBIManager::SendThirdPartyEvent(const std::string& name) {
    Log::Info("Try send ThirdParty {0}", name);
    if (auto* social = FacebookAppEvents::Find()) social->LogAppEvent(name, {});
    BIManager::Instance().onThirdPartyTracking(name);
}

// Rooms count from 0 here and from 1 in the names: index 0 sends GAME_EVENT_PASS_Room1, 9 sends
// GAME_EVENT_PASS_Room10, and 10 or -1 sends nothing.
void GameBIManager::SendRoomCompleteThirdBI(int roomIdx) {
    if (roomIdx >= 0 && roomIdx < trackedRooms) SendThirdPartyEvent(Format("GAME_EVENT_PASS_Room{0}", roomIdx + 1));
}

void GameBIManager::SendPurchaseCompleteThirdBI(int shopID) {
    for (const auto& [id, name] : trackedPurchases)
        if (id == shopID) SendThirdPartyEvent(name);
}

// Compares for equality and remembers nothing, so the caller has to report each count as it is
// reached: a step from 11 to 13 sends nothing, and 12 reported twice sends twice.
void GameBIManager::SendRvThirdBI(int rvPlayCount) {
    if (rvPlayCount == 12 || rvPlayCount == 20) SendThirdPartyEvent(Format("RV_DIDREWARD_STAGE_{0}", rvPlayCount));
}

void GameBIManager::SendFirebase(Protocol::GameEventType type, const std::string& data1) {
    // The cast carries the number over to the enum nested in the message, so both enums must
    // number the events alike.
    auto name = Protocol::NameOf(static_cast<Protocol::BiEventFernhold::GameEventType>(type));
    if (auto* mobile = MobileServices::Find()) mobile->TrackEvent(name, {{"param", data1}});
}

// Passes the name straight to the attribution service, without BIManager or the tokens of the rows
// above.
void GameBIManager::SendAdjust(const std::string& name) {
    if (auto* attribution = AttributionService::Find()) attribution->TrackEvent(name, {});
}

}
