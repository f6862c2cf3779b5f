#pragma once
#include "framework/Replaceable.h"
#include "game/merge/model/MergeBoardView.h"

namespace Game {

// The board of the merge screen. Find returns null while there is no such screen.
class MainBoardView : public MergeBoardView, public Replaceable<MainBoardView> {};

}
