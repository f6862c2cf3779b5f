// Lets scripts read and set what the player owns.
#include "common/events/EventEnum.h"
#include "debug/script/ScriptHooks.h"
#include "framework/Feature.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/UserData.h"
#include "game/rewards/FreeFlights.h"
#include "platform/data/JsonValue.h"
#include "sdk/storage/records/Home.h"

namespace Game {

namespace {

void RefreshCurrencyBars() {
    EventEnum::UserDataUpdate.Post(0);
}

void AddCurrency(Feature& feature, const char* name, int id) {
    auto get = [id] { return UserData::Instance().GetRes(id); };
    auto set = [id](int amount) {
        UserData::Instance().SetRes(id, amount, {});
        RefreshCurrencyBars();
    };
    feature.ScriptKey(name, get);
    feature.Option(name, set, get);
}

// Unlike the options that set an amount, this counts for events and tasks.
void Earn(const std::string& text) {
    const size_t gap = text.find(' ');
    if (gap == text.npos) throw ScriptFailure("say what and how many, as in 102 300");
    UserData::Instance().AddRes(ScriptInteger(text.substr(0, gap)), ScriptInteger(text.substr(gap + 1)), {});
    RefreshCurrencyBars();
}

int PlayerLevel() {
    return ExperenceModel::Instance().GetLevel();
}

void SetPlayerLevel(int level) {
    SavedHome().level = level;
    ExperenceModel::Instance().levelRaised.Raise(level);
    RefreshCurrencyBars();
}

}

void AddEconomyDebug(Feature& feature) {
    AddCurrency(feature, "coins", UserData::Coin);
    AddCurrency(feature, "gems", UserData::Diamond);
    AddCurrency(feature, "energy", UserData::Energy);
    feature.Option({.name = "earn", .label = "Gain a resource or item as in play (ID COUNT)"}, Earn);
    feature.ScriptKey("exp", [] { return UserData::Instance().GetRes(UserData::Exp); });
    feature.ScriptKey("level", PlayerLevel);
    feature.Option("level", SetPlayerLevel, PlayerLevel);
    feature.Add(BusyCheck{FreeFlights::AreWindowsRewardsFlying});
    feature.Option({.name = "item", .label = "Add an item to the reward queue"}, [](int id) {
        UserData::Instance().AddRes(id, 1, {});
        RefreshCurrencyBars();
    });
}

}
