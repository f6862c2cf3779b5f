#pragma once

namespace Platform {

// Lives while something answers a button that the player has pressed. What happens then is no surprise to them.
class ClickAnswer {
public:
    ClickAnswer() { ++alive; }
    ~ClickAnswer() { --alive; }
    ClickAnswer(const ClickAnswer&) = delete;
    static bool IsUnderWay() { return alive > 0; }

private:
    static inline int alive = 0;
};

}
