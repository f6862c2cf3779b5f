#pragma once

namespace Game {

// Registers the parts of features that exist only in development builds. Call it before StartGame.
void AddDebugFeatures();

}
