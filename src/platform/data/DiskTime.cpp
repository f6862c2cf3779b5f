#include "platform/data/DiskTime.h"

#include <chrono>
#include <thread>

#include "platform/core/Lockstep.h"

namespace Platform {

void GiveDiskTime() {
    if (!Lockstep::IsOn()) std::this_thread::sleep_for(std::chrono::milliseconds(100));
}

}
