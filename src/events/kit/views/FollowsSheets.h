#pragma once

namespace Game {

// The base of a window of an event whose sheets may change while it is open. For all others the new ones wait.
class FollowsSheets {
public:
    virtual ~FollowsSheets() = default;
};

}
