// The boards of the six editions of the melon event.
#include "events/melon/MelonEvents.h"
#include "framework/Feature.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardKind.h"

namespace Game {

void AddMelonBoards(Feature& feature) {
    static constexpr BoardKind boards[] = {
        {MergeBoardEnum::SummerWatermelon, "SummerWatermelon", 5, 5, "初始化夏日西瓜棋盘"},
        {.id = MergeBoardEnum::SummerWatermelonTwoMin,
         .name = "SummerWatermelonTwoMin",
         .width = 5,
         .height = 5,
         .note = "初始化夏日西瓜棋盘Small",
         .coverColor = 0xCFF0A8},
        {.id = MergeBoardEnum::SummerWatermelonTwoMax,
         .name = "SummerWatermelonTwoMax",
         .width = 6,
         .height = 8,
         .note = "初始化夏日西瓜棋盘Big",
         .coverColor = 0xCFF0A8},
        {.id = MergeBoardEnum::SummerWatermelonThreeMin,
         .name = "SummerWatermelonThreeMin",
         .width = 5,
         .height = 5,
         .note = "初始化夏日西瓜棋盘3Small",
         .coverColor = 0xBFE6FB},
        {.id = MergeBoardEnum::SummerWatermelonThreeMax,
         .name = "SummerWatermelonThreeMax",
         .width = 6,
         .height = 8,
         .note = "初始化夏日西瓜棋盘3Big",
         .coverColor = 0xBFE6FB},
        {.id = MergeBoardEnum::SummerWatermelonFour,
         .name = "SummerWatermelonFour",
         .width = 6,
         .height = 36,
         .note = "初始化夏日西瓜棋盘4",
         .scrolls = true,
         .coverColor = 0xFFE08A,
         .hoeSeconds = 1},
        {.id = MergeBoardEnum::SummerWatermelonFiveMin,
         .name = "SummerWatermelonFiveMin",
         .width = 5,
         .height = 5,
         .note = "初始化夏日西瓜棋盘5Small",
         .coverColor = 0xDCC6F7},
        {.id = MergeBoardEnum::SummerWatermelonFiveMax,
         .name = "SummerWatermelonFiveMax",
         .width = 6,
         .height = 8,
         .note = "初始化夏日西瓜棋盘5Big",
         .coverColor = 0xDCC6F7},
        {.id = MergeBoardEnum::SummerWatermelonSix,
         .name = "SummerWatermelonSix",
         .width = 6,
         .height = 44,
         .note = "初始化夏日西瓜棋盘6",
         .scrolls = true,
         .coverColor = 0xFFC7A8,
         .hoeSeconds = 0.5f,
         .hitAlsoTaps = true},
    };
    for (const BoardKind& board : boards) feature.Add(board);
    BoardHooks::Instance().itemFound.Add([](MergeBoardEnum, int cell, const MergeItemPtr& item) {
        EventEnum::SUMMER_WATERMELON_ILLUSTRATED_UPDATE.Post(cell, item);
    });
}

}
