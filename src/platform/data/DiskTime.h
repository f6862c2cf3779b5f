#pragma once

namespace Platform {

// Waits a moment before the next attempt at a read or write that has failed. During a Lockstep it does not.
void GiveDiskTime();

}
