/*
 * Has the feature open the queues at its init step.
 */
#include "common/async/QueueManager.h"
#include "framework/Feature.h"

namespace Game {

void AddAsyncQueues(Feature& feature) {
    feature.OnInit(&Framework::Async::QueueManager::InitAsyncObject);
}

}
