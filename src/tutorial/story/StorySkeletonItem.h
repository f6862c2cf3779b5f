#pragma once
#include "framework/Game.h"
#include "platform/scene/Component.h"

namespace Config {
struct TableRoles;
}

namespace Game {

// A figure in the two-figure dialogue window. Its child "Image" shows the character's still picture, unless the
// character has an animated portrait, which then stands in its place. It is greyed while it listens.
class StorySkeletonItem : public Component {
public:
    enum class Stance { Normal, Behind };
    void Init(const Config::TableRoles& role, Stance value);
    void ChangeImage(const Config::TableRoles& role);

private:
    Stance stance = Stance::Normal;
    Ref<Node> portrait;
};

}
