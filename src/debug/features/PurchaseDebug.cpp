// Script commands for purchases:
//
//   option buy 101, option restore     what the buttons do
//   server billing OUTCOME             ask, accept, cancel, decline, hang, late, twice, forge
//   server billing off|on              whether the store can be initialised
//   server refuse-receipt ERROR        the next verification gets this error number
//   option kill-after STEP             ends the process when a purchase has come so far
//   show charges|unconfirmed|paying|no-ads
#include <csignal>

#include "debug/script/ScriptHooks.h"
#include "debug/servers/LocalServers.h"
#include "framework/Feature.h"
#include "local/Services.h"
#include "platform/data/JsonValue.h"
#include "platform/device/DesktopBilling.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Shop.h"
#include "store/model/StoreModel.h"
#include "store/purchases/IAPManager.h"

namespace Game {

namespace {

// The names stand in the order of the enumeration.
template <class Enum>
Enum ValueNamed(const std::string& name, std::initializer_list<std::string_view> names) {
    auto found = std::ranges::find(names, name);
    if (found == names.end()) throw ScriptFailure("there is no " + name);
    return static_cast<Enum>(found - names.begin());
}

void SwitchBilling(const std::string& value) {
    DesktopBilling& billing = DesktopBilling::Instance();
    if (value == "on" || value == "off") return billing.SetAvailable(value == "on");
    auto outcome = ValueNamed<DesktopBilling::Outcome>(
        value, {"ask", "accept", "cancel", "decline", "hang", "late", "twice", "forge"});
    billing.SetOutcome(outcome);
}

void KillAfterStep(const std::string& name) {
    auto last = ValueNamed<IAPManager::Step>(
        name, {"prepared", "charged", "verified", "granted", "saved", "confirmed", "fulfilled"});
    IAPManager& purchases = IAPManager::Instance();
    purchases.stepFinished.Add({&purchases, [last](IAPManager::Step step) {
                                    if (step == last) std::raise(SIGKILL);
                                }});
}

JsonValue ReadCharges() {
    JsonValue all(JsonValue::Kind::List);
    for (const auto& charge : DesktopBilling::Charges()) {
        JsonValue entry;
        entry.Set("product", std::string(charge.product));
        entry.Set("confirmed", bool(charge.confirmed));
        all.Add(std::move(entry));
    }
    return all;
}

int CountUnconfirmed() {
    return static_cast<int>(
        std::ranges::count_if(DesktopBilling::Charges(), [](const auto& charge) { return !charge.confirmed; }));
}

bool IsPurchaseUnderWay() {
    return StoreModel::Instance().IsPaying() || IAPManager::Instance().IsPurchaseInProgress();
}

}

void AddPurchaseDebug(Feature& feature) {
    feature.Option("buy", [](int shopId) { StoreModel::Instance().Purchase(shopId, "debug"); });
    feature.Option("restore", [] { StoreModel::Instance().RestorePurchase(); });
    feature.Option("kill-after", KillAfterStep);
    feature.ServerSwitch("billing", SwitchBilling);
    feature.ServerSwitch("refuse-receipt",
                         [](int error) { LocalServers::Get().Add({.path = "/api/payment/verify", .error = error}); });
    feature.ScriptKey("charges", ReadCharges);
    feature.ScriptKey("unconfirmed", CountUnconfirmed);
    feature.ScriptKey("paying", IsPurchaseUnderWay);
    feature.ScriptKey("no-ads", [] { return SavedHome().shopData->gotNoAds.Get(); });
}

}
