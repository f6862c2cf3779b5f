#pragma once

namespace Game {

// Says which classes drive the common windows; once at start-up.
void AddDialogs();

}
