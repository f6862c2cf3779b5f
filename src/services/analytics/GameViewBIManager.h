#pragma once
#include <string_view>
#include <utility>

#include "framework/SceneFsm.h"

namespace Game {

// Gives screens and windows their names in analytics. Every window that opens or closes passes through here, but
// analytics has no record for that, so nothing is sent.
struct GameViewBIManager {
    // Both return the window's name in analytics, which is empty for most.
    static std::string_view OpenView(std::string_view uiName) { return NameOf(uiName); }
    static std::string_view CloseView(std::string_view uiName) { return NameOf(uiName); }

    static std::string_view GetViewTag() {
        return Framework::SceneFsm::Current() == Framework::StatusType::Game ? "game" : "home";
    }

private:
    static std::string_view NameOf(std::string_view uiName) {
        static constexpr std::pair<std::string_view, std::string_view> views[] = {{"Shop/UIStore", "store"},
                                                                                  {"Shop/UIStoreGame", "shop"},
                                                                                  {"Home/UIDailyRV", "tv_reward"},
                                                                                  {"Home/UIBuyEnergy", "energy"},
                                                                                  {"Home/UIBeginnerPack", "pack"}};
        for (const auto& [path, name] : views)
            if (uiName == path) return name;
        return {};
    }
};

}
