#include "game/merge/model/BoardKind.h"

#include "framework/Registry.h"

namespace Game {

const BoardKind* BoardKind::Find(MergeBoardEnum id) {
    static constexpr BoardKind builtIn[] = {
        {MergeBoardEnum::Main, "Main", 7, 9, "初始化棋盘"},
        {MergeBoardEnum::ButterflyWorkShop, "ButterflyWorkShop", 5, 2, "初始化蝴蝶棋盘"},
        {MergeBoardEnum::NewbieRoom, "NewbieRoom", 4, 4, "初始化newbieroom棋盘"},
    };
    for (const BoardKind& kind : builtIn)
        if (kind.id == id) return &kind;
    return Registry<BoardKind>::Find(&BoardKind::id, id);
}

}
