// The boards of the six editions of the melon event.
#include "framework/Feature.h"
#include "game/merge/model/BoardKind.h"

namespace Game {

void AddMelonBoards(Feature& feature) {
    static constexpr BoardKind boards[] = {
        {MergeBoardEnum::SummerWatermelon, "SummerWatermelon", 5, 5, "初始化夏日西瓜棋盘"},
        {MergeBoardEnum::SummerWatermelonTwoMin, "SummerWatermelonTwoMin", 5, 5, "初始化夏日西瓜棋盘Small"},
        {MergeBoardEnum::SummerWatermelonTwoMax, "SummerWatermelonTwoMax", 6, 8, "初始化夏日西瓜棋盘Big"},
        {MergeBoardEnum::SummerWatermelonThreeMin, "SummerWatermelonThreeMin", 5, 5, "初始化夏日西瓜棋盘3Small"},
        {MergeBoardEnum::SummerWatermelonThreeMax, "SummerWatermelonThreeMax", 6, 8, "初始化夏日西瓜棋盘3Big"},
        {MergeBoardEnum::SummerWatermelonFour, "SummerWatermelonFour", 6, 36, "初始化夏日西瓜棋盘4", /*scrolls=*/true},
        {MergeBoardEnum::SummerWatermelonFiveMin, "SummerWatermelonFiveMin", 5, 5, "初始化夏日西瓜棋盘5Small"},
        {MergeBoardEnum::SummerWatermelonFiveMax, "SummerWatermelonFiveMax", 6, 8, "初始化夏日西瓜棋盘5Big"},
        {MergeBoardEnum::SummerWatermelonSix, "SummerWatermelonSix", 6, 44, "初始化夏日西瓜棋盘6", /*scrolls=*/true},
    };
    for (const BoardKind& board : boards) feature.Add(board);
}

}
