#pragma once
#include "framework/Game.h"
#include "platform/scene/Component.h"

namespace Config {
struct TableRoles;
}

namespace Game {

// A figure in the two-figure dialogue window. It is greyed while it listens.
class StorySkeletonItem : public Component {
public:
    enum class Stance { Normal, Behind };
    void Init(const Config::TableRoles& role, Stance stance);
    void ChangeImage(const Config::TableRoles& role);  // an animated figure has no still picture, and stays as it is
};

}
