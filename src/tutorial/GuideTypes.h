#pragma once
// The numbers that the guide table uses in its columns triggerPosition and targetType. Events name those of their
// lessons in their own folders.

namespace Game {

// A moment at which a tutorial step may start. The node that the step points at goes by the same name.
enum class GuideTriggerPosition : int {
    GuideEnd = 1,
    EnterHome = 2,
    EnterMerge = 3,
    MergeFinish = 4,
    ProductFinish = 5,
    TaskFinish = 6,
    ClickTaskNeedItem = 10,
    CloseItemInfo = 11,
    ClickInfoButton = 12,
    InfoDes = 13,
    ASMR_Play = 15,
    RoomMap = 16,
    UnlockDeco = 20,
    GoDeco = 21,
    ClickDecoNode = 30,
    DecoSelect = 31,
    BuyNode = 32,
    NoMoney = 33,
    GetReward = 40,
    ChoseItem = 41,
    DecoFinish = 50,
    AddEnergy = 59,
    FreeEnergy = 60,
    BoxOpen = 70,
    BoxSpeedUp = 71,
    EatFood = 80,
    ChoseEatCdItem = 81,
    ChoseCdProduct = 100,
    CdProductSpeedUp = 101,
    ChoseBubbleProduct = 102,
    BubbleProductSpeedUp = 103,
    ClickStore = 120,
    GetFreeReward = 121,
    EnergyTorrent1 = 151,
    EnergyTorrent2 = 152,
    EnergyTorrent3 = 153,
    EnterRoom = 200,
    TouchBubble = 300,
    BuyWorldNode = 301,
    MergeBoardFullGuideBag = 401,
    EnergyTorrent4 = 505,
    EnergyTorrent5 = 506,
    ThemeDecorationChooseBtn = 911,
    ThemeDecorationChooseActivity = 912,
    ThemeDecorationEnterActivityRoom = 913,
    GoShopBtn = 1001,
    DailyFreeInfo = 1002,
    EnergyTorrent7 = 4001,

    // Nodes that go by a name of their own. The numbers below 10 mean something else as a moment.
    None = 0,
    GamePlay = 1,
    MergeItem = 2,
    ProductBuild = 3,
    Task = 4,
    CoinRes = 6,
    ClickTaskCenter = 130,
    EnterTaskCenter = 131,
    MergeBoardGuideBag = 771,
    MergeBoardGuideBagTag = 772,
};

// The kind of node that a step points at. Acting on that node finishes the step.
using GuideTargetType = GuideTriggerPosition;

}
