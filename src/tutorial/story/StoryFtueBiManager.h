#pragma once
#include "framework/Game.h"
#include "framework/Singleton.h"

namespace Game {

// Tells analytics how new players get through the first three dialogues.
class StoryFtueBiManager : public Singleton<StoryFtueBiManager> {
public:
    enum class SendType { Start, TipContinue, Skip };
    void SendFtueBi(SendType type, int firstLineId) const;  // sends nothing for other dialogues
};

}
