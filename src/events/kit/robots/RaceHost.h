#pragma once

namespace Game {

// The neighbours who host races and leagues, by the ids of their heads among the avatars.
enum class RaceHost { Quill = 4, Pip = 6, Bram = 7, Ines = 8, Walter = 9, Sol = 11, Felix = 13, Admiral = 15 };

}
