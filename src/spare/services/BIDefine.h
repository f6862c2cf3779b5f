#pragma once

// The codes by which analytics tells the ice-breaking packs apart.
namespace Game::BIDefine {

inline constexpr const char *IceBreak = "1", *IceBreakHigh = "2", *IceBreakLow = "3", *IceBreakThreeDay = "4",
                            *IceBreakSevenDay = "5";

}
