#pragma once
// What rewards are made of besides merge items.
#include "config/Table.h"

namespace Config {

struct TableItem {
    Field<int> id{"id"};
    Field<std::string> name{"name"};
    Field<int> boostId{"boostId"};
    Field<std::string> image{"image"};
    Field<int> type{"type"};
};

// A box with rewards; the lists are parallel. The amount is drawn between the two limits.
struct TableItemBox {
    Field<int> id{"id"};
    Field<std::string> name{"name"};
    Field<Ints> rewardId{"rewardId"};
    Field<Ints> underLimit{"underLimit"};
    Field<Ints> maxLimit{"maxLimit"};
    Field<int> weighttype{"weighttype"};  // 1: one of the rewards, drawn by weight; else all of them
    Field<Ints> weight{"weight"};
    Field<std::string> note{"note"};  // unused
};

}
