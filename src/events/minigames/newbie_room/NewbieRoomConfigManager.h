#pragma once
// June's Attic: the pieces of the room, the boxes on its bar, and the energy that each saw takes.
#include <string>

#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"

namespace Config {

struct NewbieRoomConfig {
    Field<int> Id{"Id"};
    Field<Ints> NodeChapter{"NodeChapter"};  // the pieces, in the order in which they are unpacked
    Field<int> Duration{"Duration"};         // hours
};

struct NewbieRoomNode {
    Field<int> Id{"Id"};
    Field<Ints> ItemArr{"ItemArr"};  // names the views that show the piece in the room
    Field<std::string> DragImage{"DragImage"};
    Field<int> SnapDistance{"SnapDistance"};  // within which a carried piece drops into its place
    Field<float> OriginalX{"OriginalX"};      // where the loose piece lies in the crate
    Field<float> OriginalY{"OriginalY"};
};

struct NewbieRoomReawrd {
    Field<int> Id{"Id"};
    Field<int> NeedCount{"NeedCount"};  // pieces
    Field<Ints> RewardId{"RewardId"};
    Field<Ints> RewardCount{"RewardCount"};
};

struct NewbieRoomTask {
    Field<int> Id{"Id"};
    Field<int> NeedCount{"NeedCount"};  // experience for one saw
};

class NewbieRoomConfigManager : public FeatureConfig<NewbieRoomConfigManager> {
public:
    static constexpr const char* path = "Configs/NewbieRoom/NewbieRoom";
    static constexpr int Boxes = 4;  // that the bar has room for

    Table<NewbieRoomConfig> NewbieRoomConfigList{"newbieroomconfig"};
    Table<NewbieRoomNode> NewbieRoomNodeList{"newbieroomnode"};
    Table<NewbieRoomReawrd> NewbieRoomReawrdList{"newbieroomreawrd"};
    Table<NewbieRoomTask> NewbieRoomTaskList{"newbieroomtask"};

    void Check(Game::SheetCheck& check);
};

}
