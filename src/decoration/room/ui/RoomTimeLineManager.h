#pragma once
#include "config/room/RoomTables.h"
#include "decoration/room/ui/RoomSound.h"
#include "framework/Manager.h"
#include "platform/core/Callback.h"
#include "platform/time/Routine.h"

namespace Game {

// Replays the decoration of a finished room: the old furniture returns, and the new pieces grow into place one after
// another to the room's own tune. The show changes nothing that the player owns.
class RoomTimeLineManager : public Manager<RoomTimeLineManager> {
public:
    static constexpr int ChildNodesStep = 7899999;  // in place of a node: refreshes what follows the close-up

    // Calls back exactly once: when the show ends, when it is stopped or replaced, or at once if the room has none.
    void PlayRoomAnim(int roomId, Callback<> callBack = {});
    enum class Furniture { AsItIs, Restored };
    void StopRoomAnim(Furniture furniture);
    bool IsPlaying() const { return isPlayAnim; }
    void InitData();
    static void PlayRoomEffect(float delay);

private:
    Routine PlayShow();
    Routine DelayFunction(float time, int nodeId);
    void Finish();

    bool isPlayAnim = false;
    Callback<> animCallAction;
    Config::TableRoomAnimTimeLine tableConfig;
    RoomSound sound;
};

}

extern template class Framework::Manager<Game::RoomTimeLineManager>;
