#pragma once
// What the views of the piggy bank share.
#include <string>

#include "framework/Game.h"

namespace Platform {
class Image;
}

namespace Game::PigBankLook {

enum class Picture { Window, Icon };

// Each of the three banks of a list has its own pig. Any further one looks like the first.
void ShowCurrentPig(Image& image, Picture picture);
// Returns the text, or the word "Full" if the bank is.
std::string UnlessFull(std::string text);

}
