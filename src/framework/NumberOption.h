#pragma once
#include <memory>

#include "framework/DebugEntries.h"

namespace Framework {

class Feature;

// Adds a debug option that only holds a number, which other options read when they are pressed:
//
//   auto level = AddNumberOption(feature, {"ItemLevel", category, label}, 1);
//   feature.Option({"GetItem", category, label}, [level] { GetItem(*level); });
std::shared_ptr<int> AddNumberOption(Feature& feature, const OptionInfo& info, int number = 0);

}
