#pragma once
#include "platform/scene/Component.h"

namespace Framework::Async {

// Demonstrates both queues with a log line a second from each. It occupies two workers until the program quits, so no
// view carries it.
class AsyncDemo : public Platform::Component {
public:
    void OnStart() override;
};

}
