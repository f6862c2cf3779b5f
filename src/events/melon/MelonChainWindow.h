#pragma once
#include <deque>
#include <string>

#include "events/melon/MelonWindow.h"
#include "platform/time/Routine.h"

namespace Game {

// A garden above whose board stands the chain of levels that have been grown. It tells the model's news one after
// another, and everything it tells is saved already.
class MelonChainWindow : public MelonWindow {
protected:
    void PrivateAwake() override;

    static constexpr const char *Scroll = "Root/Scroll View", *Chain = "Root/Scroll View/Viewport/Content";
    static std::string LevelNode(int level);
    int LevelCount() const;
    // Whoever has grown something alone, while another lesson had its turn, needs none about it.
    bool IsNewcomer() const { return Event().Common().maxUnlockLevel <= 2; }
    virtual void ShowChain();  // as the record has it

    void Tell(const MelonNews& found);
    virtual Routine TellMore() { co_return; }  // after the last of the news

private:
    Routine GrowChain(int level);
    Routine TellNews();

    std::deque<MelonNews> untold;
    RoutineHandle telling;
    bool isPrizeSeen = false;
};

}
