// Joins the schedule of events to the start of the game and to its scenes.
#include "framework/Feature.h"
#include "framework/Presence.h"
#include "framework/SceneHooks.h"
#include "liveops/entries/EntryPile.h"
#include "liveops/schedule/ActivityManager.h"

namespace Game {

void AddEventSchedule(Feature& feature) {
    RegisterComponents<EntryPile>();
    feature.OnLoad(LoadStep::RequestActivities, [] {
        ActivityManager::Instance().Suspend();
        ActivityManager::Instance().RequestActivityInfosFromServer();
    });
    feature.OnPlayerChanged([] { ActivityManager::Instance().OnPlayerChanged(); });
    // The first start loads before the login. Whoever logs in again does so before all is loaded once more.
    feature.OnInitManager(ManagerStep::Other, [](bool isLogin) {
        if (isLogin || Presence::IsThere()) ActivityManager::Instance().Resume();
    });
    SceneHooks::Instance().loggedOut.Add([] { ActivityManager::Instance().Suspend(); });
    SceneHooks::Instance().boardClosed.Add([] { ActivityManager::Instance().RequestActivityInfosFromServer(); });
}

}
