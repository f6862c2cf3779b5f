// Publishes the ad sheets on the local server, as an operator would for each release.
#include "debug/servers/LocalServers.h"
#include "framework/Feature.h"
#include "liveops/groups/sheets/AdConfigManager.h"
#include "liveops/groups/sheets/AdLocalConfigManager.h"
#include "liveops/groups/sheets/ServerSheets.h"
#include "local/Services.h"
#include "platform/assets/Assets.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"

namespace Game {

namespace {

std::string ShippedSheets(const char* path) {
    auto asset = Assets::Load<TextAsset>(path);
    return asset ? std::string(asset->text) : "";
}

void PublishAdSheets() {
    if (!LocalServers::IsRunning()) return;
    LocalServers::Get().SetDocument(AdServerSheets.Route(), ShippedSheets(AdConfigManager::path));
    LocalServers::Get().SetDocument(AdLocalServerSheets.Route(), ShippedSheets(AdLocalConfigManager::path));
}

void PublishWithBrokenSheet(const std::string& sheet) {
    JsonValue sheets;
    if (!ReadJson(ShippedSheets(AdConfigManager::path), sheets) || !sheets.Has(sheet))
        throw ScriptFailure("there is no ad sheet " + sheet);
    sheets.Set(sheet, JsonValue(JsonValue::Kind::Object));
    LocalServers::Get().SetDocument(AdServerSheets.Route(), WriteJson(sheets));
}

}

void AddAdSheetsServer(Feature& feature) {
    feature.OnInit([] { PublishAdSheets(); });
    // The game sees the change at its next refresh.
    feature.ServerSwitch("broken-ad-sheet", [](const std::string& sheet) { PublishWithBrokenSheet(sheet); });
    feature.ServerSwitch("well", [] { PublishAdSheets(); });
}

}
