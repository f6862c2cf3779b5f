#pragma once
// Dialogues and those who speak in them.
#include "config/Table.h"
#include "framework/Replaceable.h"

namespace Config {

// Which figures tell the story. Every player meets the new ones today.
class StoryCast : public Framework::Replaceable<StoryCast> {
public:
    virtual bool IsNewRole() const { return true; }
};

// One line of a dialogue.
struct TableStory {
    Field<int> id{"id"};
    Field<int> next_id{"next_id"};  // 0: the dialogue ends
    Field<int> triggerPosition{"triggerPosition"};
    Field<std::string> triggerParam{"triggerParam"};
    Field<std::string> bi{"bi"};
    Field<int> left_role{"left_role"};
    Field<int> right_role{"right_role"};
    Field<int> position{"position"};  // who of the two speaks
    Field<std::string> en{"en"};
    // The game does not use these.
    Field<int> story_type{"story_type"};
    Field<std::string> skipBI{"skipBI"};
    Field<std::string> bgImage{"bgImage"};
    Field<bool> skip{"skip"};
};

// One picture of the opening.
struct TableCgStory {
    Field<int> id{"id"};
    Field<int> next_id{"next_id"};
    Field<std::string> en{"en"};
    Field<int> triggerPosition{"triggerPosition"};  // unused
};

struct TableRoles {
    Field<int> id{"id"};
    Field<int> type{"type"};
    Field<std::string> roleName{"roleName"};
    Field<std::string> rolePicName{"rolePicName"};
    Field<std::string> rolePrefabName{"rolePrefabName"};
    Field<std::string> roleAniName{"roleAniName"};
    Field<int> roleColor{"roleColor"};
    Field<Ints> offsetPos{"offsetPos"};
};

struct TableRoleColor {
    Field<int> id{"id"};
    Field<std::string> nameBg{"nameBg"};
    Field<std::string> contentBg{"contentBg"};
    Field<std::string> nameMaterial{"nameMaterial"};
    // The game does not use these.
    Field<std::string> headBg{"headBg"};
    Field<std::string> contentMaterial{"contentMaterial"};
};

}
