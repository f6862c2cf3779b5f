#pragma once
#include <string_view>

#include "spare/views/MergeRaceIcon.h"

namespace Game {

class MergeBallonRacing : public MergeRaceIcon {
public:
    static constexpr std::string_view View = "Prefabs/Activity/BalloonRacing/MergeBallonRacing";

    using MergeRaceIcon::Init;
    void Init();
};

}
