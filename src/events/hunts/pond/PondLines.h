#pragma once
// The lines of a pond: five rows, five columns, two diagonals. Cells are numbered row by row.
#include <vector>

namespace Game::PondLines {

inline constexpr int Side = 5, Cells = Side * Side;

enum class Kind { Column, Row, FallingDiagonal, RisingDiagonal };

struct Line {
    Kind kind;
    std::vector<int> cells;
};

std::vector<Line> Through(int cell);  // in the order of the kinds

}
