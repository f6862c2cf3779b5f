#include "tutorial/story/StoryFtueBiManager.h"

#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

void StoryFtueBiManager::SendFtueBi(SendType type, int firstLineId) const {
    using namespace Protocol;
    static constexpr struct {
        int firstLineId;
        GameEventType events[3];  // by SendType
    } funnel[] = {
        {101001, {GAME_EVENT_FTUE_4, GAME_EVENT_FTUE_5, GAME_EVENT_FTUE_6}},
        {102001, {GAME_EVENT_FTUE_39, GAME_EVENT_FTUE_40, GAME_EVENT_FTUE_41}},
        {103001, {GAME_EVENT_FTUE_44, GAME_EVENT_FTUE_45, GAME_EVENT_FTUE_46}},
    };
    if (type < SendType::Start || type > SendType::Skip) return;
    for (const auto& dialogue : funnel)
        if (dialogue.firstLineId == firstLineId)
            GameBIManager::Instance().SendGameEvent(dialogue.events[static_cast<int>(type)]);
}

}
