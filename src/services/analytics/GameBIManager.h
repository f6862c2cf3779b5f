#pragma once
// Tells the game's analytics what the player does: events, every change of a resource, merges. Each record carries
// where the player stands at that moment. The names of events, reasons and items are in protocol/AnalyticsNames.h.
//
//   GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_LEVEL_UP, "5");
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "framework/Game.h"
#include "framework/Manager.h"
#include "platform/core/Callback.h"
#include "services/analytics/ItemChangeReasonArgs.h"

namespace google::protobuf {
class Message;
}
namespace Protocol {
enum CommonOpsEventAction : int;
enum CommonOpsEventType : int;
enum GameEventType : int;
enum Item : int;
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

    // --- Events. A type with FTUE in its name is sent once per save, all others every time.

    void SendGameEvent(Protocol::GameEventType type, const std::string& data1 = "", const std::string& data2 = "",
                       const std::string& data3 = "", const Texts& extras = {}, const std::string& status = "");
    // Sends a game event that the churn statistics do not count.
    void SendHomeGameEvent(Protocol::GameEventType type, const std::string& data1 = "", const std::string& data2 = "",
                           const std::string& data3 = "");
    void SendItemChangeEvent(int resId, int64_t amount, int64_t current, const ItemChangeReasonArgs& reason);
    // Without `isSendBi` only the churn statistics count the event.
    void SendMergeEvent(const MergeEventArgs& args, bool isSendBi = true);
    // These two report each merge item of a grant and skip its other entries.
    void SendMergeEvent(const std::vector<int>& resId, const std::vector<int>& resNum, Protocol::MergeEventType type);
    template <class ResData>
    void SendMergeEvent(const std::vector<ResData>& resData, Protocol::MergeEventType type) {
        for (const ResData& entry : resData) SendGrantedItem(entry.id, entry.count, type);
    }
    // `payload` is one of the messages nested in BiEventFernhold.
    void SendOpsEvent(const google::protobuf::Message& payload);
    void SendCommonOpsEvent(Protocol::CommonOpsEventType type, Protocol::CommonOpsEventAction eventAction,
                            const std::string& eventId, std::vector<std::string> args = {});

    // --- Rooms

    void SendDecoEvent(const google::protobuf::Message& decoration);
    void SendDecoEvent_enter_room(int roomId);
    void SendDecoEvent_purchase_style(int roomId, int64_t nodeId, int64_t keyCost);
    void SendDecoEvent_ChangeItem(int roomId, int64_t nodeId, const std::string& itemId);
    void SendDecoEvent_complete_room(int roomId);

    // --- Milestones for the outside tracking services. A value that is not a milestone is ignored.

    static void RegisterTrackingRows();
    static void SendThirdPartyEvent(const std::string& name);
    static void SendRoomCompleteThirdBI(int roomIdx);
    static void SendPurchaseCompleteThirdBI(int shopID);
    static void SendRvThirdBI(int rvPlayCount);
    static void SendFirebase(Protocol::GameEventType type, const std::string& data1);
    static void SendAdjust(const std::string& name);

    // --- Names

    static Protocol::Item ResourceId2BIItem(int resId);  // an unknown resource counts as diamonds
    // Converts between an event and its name in tables, such as "GAME_EVENT_FTUE_1". A failure is logged, and gives
    // type 0 or the name "ERROR".
    static bool TryParseGameEventType(const std::string& name, Protocol::GameEventType& type);
    static bool TryParseGameEventType(Protocol::GameEventType type, std::string& name);

    // These are raised after each event. The game event passes its data1 and data2.
    CallbackList<Protocol::GameEventType, const std::string&, const std::string&> gameEventSent;
    CallbackList<int, int64_t, int64_t, const ItemChangeReasonArgs&> itemChangeSent;
    CallbackList<const MergeEventArgs&> mergeEventSent;

private:
    void SendGrantedItem(int id, int count, Protocol::MergeEventType type);
};

}

extern template class Framework::Manager<Game::GameBIManager>;
