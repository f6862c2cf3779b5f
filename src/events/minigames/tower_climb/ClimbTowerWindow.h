#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "events/minigames/tower_climb/ClimbTowerModel.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"
#include "services/audio/SoundId.h"

namespace Game {

// One of the mill's four windows. Its view holds the shutters of all five floors, of which one set shows, and the
// Admiral waits behind it.
class ClimbTowerWindow : public Component {
public:
    void Init(Node& creature);
    void SetStage(int stage);
    void Show(const ClimbTowerModel::Window& state);  // as it is when the level comes into view
    enum class Finder { Player, Reveal };
    void Open(const ResData& found, Finder finder);
    void SetGaryObjActive(bool active);  // grey shutters, for a failed climb; the open window of the Admiral stays
    void AngerCreature();                // he has to share what he had found

    bool IsOpen() const { return isOpen; }
    bool IsTrap() const { return isOpen && content.id < 0; }  // the Admiral sits in it
    Node& FoundView() const;

private:
    std::vector<Node*> Skins() const;
    void ShowCreature(std::string_view mood, SoundId sound);
    Routine PlayCreature(std::string mood, SoundId sound);

    ResData content;
    bool isOpen = false;
    int stage = 0;
    Ref<Node> creatureRoot;
    RoutineHandle creatureShow;
};

}
