#pragma once
// Tells the game's analytics what the player does: events, every change of a resource, merges. Each record carries
// where the player stands at that moment. The names of events, reasons and items are in protocol/EventNames.h.
//
//   GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_LEVEL_UP, "5");
#include <functional>
#include <map>
#include <string>

#include "framework/Game.h"
#include "framework/Manager.h"
#include "platform/core/Callback.h"
#include "services/analytics/ItemChangeReasonArgs.h"

namespace Protocol {
enum GameEventType : int;
enum MergeEventType : int;
}

namespace Game {

class GameBIManager : public Manager<GameBIManager> {
public:
    using ItemChangeReasonArgs = Game::ItemChangeReasonArgs;
    using Texts = std::map<std::string, std::string>;

    struct MergeEventArgs {
        Protocol::MergeEventType MergeEventType{};
        int itemAId = 0, ItemALevel = 0;
        int itemBId = 0, itemBLevel = 0;
        int itemCId = 0, itemCLevel = 0;
        bool isLock = false, isChange = false;
        std::string data1;
        Texts extras;
    };

    // Steps of the first hours (FTUE in the name) are told once per save, all others each time.
    void SendGameEvent(Protocol::GameEventType type, const std::string& data1 = "", const std::string& data2 = "",
                       const std::string& data3 = "", const Texts& extras = {}, const std::string& status = "");
    void SendItemChangeEvent(int resId, int64_t amount, int64_t current, const ItemChangeReasonArgs& reason);
    void SendMergeEvent(const MergeEventArgs& args, bool isSendBi = true);

    // Converts between an event and its name in tables, such as "GAME_EVENT_FTUE_1". A failure is logged, and gives
    // type 0 or the name "ERROR".
    static bool TryParseGameEventType(const std::string& name, Protocol::GameEventType& type);
    static bool TryParseGameEventType(Protocol::GameEventType type, std::string& name);

    // For those who draw conclusions from what happens.
    CallbackList<Protocol::GameEventType, const std::string&, const std::string&> gameEventSent;
    CallbackList<int, int64_t, int64_t, const ItemChangeReasonArgs&> itemChangeSent;
    CallbackList<const MergeEventArgs&> mergeEventSent;
};

}
