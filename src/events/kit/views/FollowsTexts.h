#pragma once

namespace Game {

// The base of a window of an event that a new text may change while it is open. For all others the text waits.
class FollowsTexts {
public:
    virtual ~FollowsTexts() = default;
};

}
