#pragma once
// The small windows of a hunt. Its packs are sold by PackWindow.
#include "events/kit/views/EventStart.h"

namespace Game {

class Hunt;

// Announces the hunt, and leads to its main window.
class HuntStart : public EventStart {
    void OnOpen() override;
    void OnTimeUp() override;
    Callback<> Starter() const override;
    void Teach();
};

// No tool is left: the player can go back to the merge board, or buy some. "Root/NumGroup" counts the first kind of
// tool, "Root/NumGroup2" the second.
class HuntOutOfTools : public EventWindow<> {
    void PrivateAwake() override;
    void OnOpen() override;
    const Hunt& GetHunt() const;
};

}
