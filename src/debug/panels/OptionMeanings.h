#pragma once
#include <string_view>

namespace Game {

// These say in English what a category is about, or what an option does whose name does not tell. Both may be empty.
std::string_view MeaningOfCategory(std::string_view category);
std::string_view MeaningOfOption(std::string_view name);

}
