#pragma once
// Draws all sprites of an atlas with their names, as the game would get them, for authors to look at.
#include <string>

// False when there is no such atlas below the folder with the bundles.
bool DrawContactSheet(const std::string& bundles, const std::string& atlas, const std::string& png);
