#pragma once

namespace Game {

// Says which classes drive the windows of the merge screen; once at start-up.
void AddMergeWindows();

}
