#pragma once
#include <vector>

#include "framework/Game.h"
#include "framework/Singleton.h"
#include "platform/scene/Node.h"

namespace Game {

// Switches off the parts of the map that move along paths while the world is out of view.
class PathMoveElementManager : public Singleton<PathMoveElementManager> {
public:
    void LoadElement(int worldId);
    void SetActive(bool isActive);

private:
    std::vector<Ref<Node>> pathElements;
};

}
