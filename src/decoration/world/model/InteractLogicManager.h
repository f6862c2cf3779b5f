#pragma once
#include <string>

#include "framework/Game.h"
#include "framework/Manager.h"
#include "platform/data/OrderedMap.h"

namespace Platform {
class Animator;
}

namespace Game {

// Scenery that changes when the player decorates, such as a gate that swings open. Each element shows a saved
// animation state; a node's first purchase may run a logic row that moves an element to another state.
class InteractLogicManager : public Manager<InteractLogicManager> {
public:
    void LoadElement(int worldId);  // finds the elements in the shown world and plays their saved states
    void Interact(int logicId);
    void ChangeElementAnim(int elementId, const std::string& startAnim, const std::string& endAnim);
    void UpdateElementValue(int elementId, const std::string& state);
    void SaveOutcome(int logicId);  // saves the end state and plays nothing, for the step in which a node is bought

private:
    OrderedMap<int, Ref<Animator>> elements;  // an element may have no animator
};

}
