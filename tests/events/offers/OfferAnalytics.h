#pragma once
// Hears the game events that are sent while it lives.
#include <string>
#include <vector>

#include "platform/core/Object.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

class OfferAnalytics : public Object {
public:
    OfferAnalytics() {
        GameBIManager::Instance().gameEventSent.Add(
            {this, [this](Protocol::GameEventType type, const std::string& data1, const std::string& data2) {
                 heard.push_back({type, data1 + "|" + data2});
             }});
    }

    // Returns "data1|data2" of each event of that type, with blanks between them.
    std::string Of(Protocol::GameEventType type) const {
        std::string all;
        for (const Heard& event : heard)
            if (event.type == type) all += (all.empty() ? "" : " ") + event.data;
        return all;
    }

private:
    struct Heard {
        Protocol::GameEventType type;
        std::string data;
    };
    std::vector<Heard> heard;
};

}
