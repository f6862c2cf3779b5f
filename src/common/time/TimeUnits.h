#pragma once
#include <string>

#include "framework/Replaceable.h"

namespace Game {

// The short words behind days, hours and minutes: 'd', 'h' and 'm' without the texts of a language.
class TimeUnits : public Framework::Replaceable<TimeUnits> {
public:
    virtual std::string Of(char unit) const { return {unit}; }
};

}
