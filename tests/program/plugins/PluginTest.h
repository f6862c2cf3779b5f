#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "GameTest.h"
#include "plugins/SDK.h"
#include "plugins/ads/AdsManager.h"

// The real game with its plugin layer, over the desktop's stand-ins.
class PluginTest : public GameTest {
protected:
    using Outcomes = std::vector<bool>;

    static Bridgekit::SDK& Plugins() { return Bridgekit::SDK::GetInstance(); }
    static Bridgekit::AdsManager& Ads() { return *Plugins().m_AdsManager; }

    void StartOnline() {
        StartGame(Network::LocalServers);
        Play("option board", "until ad-ready = true");
    }

    // Returns how many lines of the service's journal contain the text.
    static int Told(const std::string& service, const std::string& text) {
        return static_cast<int>(std::ranges::count_if(Show("told", service), [&](const auto& line) {
            return line.value.template As<std::string>().find(text) != std::string::npos;
        }));
    }

    Bridgekit::AdsManager::Outcome Record() {
        return Platform::Unowned([this](bool success) { outcomes.push_back(success); });
    }
    Outcomes outcomes;
};
