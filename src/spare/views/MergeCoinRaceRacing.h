#pragma once
#include <string_view>

#include "spare/views/MergeRaceIcon.h"

namespace Game {

class MergeCoinRaceRacing : public MergeRaceIcon {
public:
    static constexpr std::string_view View = "Prefabs/Activity/CoinraceRacing/MergeCoinraceRacing";

    using MergeRaceIcon::Init;
    void Init();
};

}
