#pragma once
#include "framework/Game.h"

namespace Platform {
class Node;
}

namespace Game {

// Replaces the text keys in the plain labels of a new view with their texts. A window does this by itself.
void TranslateLabels(Node& view);

}
