#include "framework/SceneHooks.h"

template class Framework::Singleton<Framework::SceneHooks>;
