#include "game/merge/model/BoardKind.h"

#include "framework/Registry.h"

namespace Game {

const BoardKind* BoardKind::Find(MergeBoardEnum id) {
    static constexpr BoardKind main{MergeBoardEnum::Main, "Main", 7, 9, "初始化棋盘"};
    return id == main.id ? &main : Registry<BoardKind>::Find(&BoardKind::id, id);
}

}
