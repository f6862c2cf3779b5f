#pragma once

namespace Platform {

// Lets the next frame leave its picture undrawn until App::LastFrame or App::PictureNumber asks for it. Long plays
// that nobody watches save half their time this way.
void PutOffNextPicture();

}
