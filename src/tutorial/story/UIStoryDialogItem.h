#pragma once
#include "framework/Game.h"
#include "platform/scene/Component.h"

namespace Config {
struct TableRoles;
struct TableStory;
}

namespace Game {

// One spoken line in the dialogue list: the speaker's figure and name, and the words in the speaker's colour.
class UIStoryDialogItem : public Component {
public:
    void Init(const Config::TableStory& line, const Config::TableRoles& role);
};

}
