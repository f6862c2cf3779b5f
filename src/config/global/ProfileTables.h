#pragma once
// Portraits, frames, names of computer players, sounds and reminders.
#include "config/Table.h"

namespace Config {

struct TableAvatar {
    Field<int> id{"id"};
    Field<std::string> headIconName{"headIconName"};
    Field<std::string> headIconAtlas{"headIconAtlas"};
    Field<int> defaultHeadIconFrameId{"defaultHeadIconFrameId"};
    Field<bool> isNeedCollect{"isNeedCollect"};  // cannot be chosen before it was found
};

struct TableAvatarFrame {
    Field<int> id{"id"};
    Field<std::string> headIconFrameName{"headIconFrameName"};
    Field<std::string> headIconFrameAtlas{"headIconFrameAtlas"};
    Field<int> headIconFrameType{"headIconFrameType"};  // the higher one is preferred
};

struct TableRobotName {
    Field<int> id{"id"};
    Field<std::string> name{"name"};
};

struct TableSound {
    Field<int> id{"id"};
    Field<std::string> sound_name{"sound_name"};
    Field<std::string> sound_path{"sound_path"};
    Field<std::string> DESC{"DESC"};  // unused
};

struct TablePushNotification {
    Field<int> id{"id"};
    Field<std::string> text{"text"};
    Field<int> timeInSecond{"timeInSecond"};  // after the player left
    // The game does not use these.
    Field<std::string> type{"type"};
    Field<int> timeInDay{"timeInDay"};
};

}
