#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "framework/Game.h"
#include "platform/data/Field.h"
#include "platform/data/OrderedMap.h"

namespace Game {

// A node's view configuration as one record. The rooms do not read this form; see HomeViewConfig.
struct RoomNodeConfig {
    struct Item {
        struct Offset {
            Field<int> offsetX{"offsetX"}, offsetY{"offsetY"};
        };
        Field<std::string> id{"id"};
        Field<bool> isOld{"isOld"};
        Field<OrderedMap<std::string, Offset>> offsets{"offsets"};
    };
    Field<int64_t> id{"id"};
    Field<std::vector<Item>> items{"items"};
    Field<int> renderQueue{"renderQueue"};
    Field<std::string> beizhu{"beizhu"};  // a remark
};

}
