#pragma once
// Sends the three requests of the server's leader boards. It keeps nothing and retries nothing; every request ends in
// one call of its callback, in a later frame.
#include <cstdint>
#include <string>

#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/data/OrderedMap.h"

namespace Protocol {
class LeaderboardListItem;
}

namespace Game {

// What the player posts on a board. Logout uses only the type.
struct LeaderBoardPost {
    std::string type;
    OrderedMap<std::string, std::string> uniqueArgs;  // they identify one board of the type
    std::string gloablData;                           // the server hands it back with the board
    int64_t score = 0;
    std::string extraInfo;         // the player's card
    uint32_t leadBoardLength = 0;  // how many entries CreateOrGet asks for
};

class LeaderBoardModel {
public:
    enum class RequestType : int { CreateOrGet, Update, Logout };
    // The item is null unless a CreateOrGet has succeeded and its answer holds the type.
    using Answer = Callback<bool /*success*/, RequestType, const Protocol::LeaderboardListItem*>;

    // Nothing is sent while a player changes: the login may be the next one's and the record still the last one's.
    static bool CanRequest();
    static void Request(RequestType requestType, const LeaderBoardPost& post, Answer callback = {});
    // Returns the arguments as a compact JSON object in their own order. Boards are told apart by this very text.
    static std::string WriteUniqueArgs(const OrderedMap<std::string, std::string>& uniqueArgs);

private:
    static void RequestByCreateOrGet(const LeaderBoardPost& post, Answer callback);
    static void RequestByUpdate(const LeaderBoardPost& post, Answer callback);
    static void RequestByLogout(const std::string& type, Answer callback);
};

}
