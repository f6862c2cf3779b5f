#include "events/hunts/pond/PondLines.h"

namespace Game {

std::vector<PondLines::Line> PondLines::Through(int cell) {
    const int row = cell / Side, column = cell % Side;
    auto line = [](Kind kind, int first, int step) {
        Line made{kind, {}};
        for (int i = 0; i < Side; ++i) made.cells.push_back(first + i * step);
        return made;
    };
    std::vector<Line> lines{line(Kind::Column, column, Side), line(Kind::Row, row * Side, 1)};
    if (row == column) lines.push_back(line(Kind::FallingDiagonal, 0, Side + 1));
    if (row + column == Side - 1) lines.push_back(line(Kind::RisingDiagonal, Side - 1, Side - 1));
    return lines;
}

}
