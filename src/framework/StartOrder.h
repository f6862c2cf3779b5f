#pragma once
// The order in which the game starts. A feature names its step here; steps that nobody uses cost nothing. Where the
// order does not matter, use the value that begins with `Other`.

namespace Framework {

// Subsystems are created and initialised in this order, and released in reverse.
enum class SubSystemOrder {
    LocalServers,  // development builds only
    CoroutineManager,
    AssetCheckManager,
    GamePauseManager,
    StorageSubSystem,  // the save can be read from here on
    NetworkSubSystem,
    FaceBookSubSystem,
    DownloadRecorder,
    AppleAccountSubSystem,
    AdSubSystem,
    RoomManager,
    GameplayInfoManager,
    UserData,
    RoomResSystem,
    GuideSubSystem,
    StorySubSystem,
    UISubSystem,
    PreloadSubSystem,
    DecoManager,
    Other,
    // These form the group "Framework"; all above form "Gameplay".
    SDKManagerPack,
    RenderTextureFactory,
    Texture2DFactory,
};

// The steps of loading, which run after the resources have been updated. Each may run more than once in a run.
enum class LoadStep {
    // Configuration and tables.
    AdConfig,
    AdLocalConfig,
    AdConfigModule,
    ConfigHub,
    UserGroups,
    AdRemoteConfig,
    HotPatches,
    ContactUs,
    CrazeOrder,
    RequestActivities,
    Locale,
    RoomTables,
    GlobalTables,
    MergeTables,
    CardCollection,
    DynamicPackTables,
    AdExtendTables,
    FunctionTables,
    NewbieRoomTables,
    FlushGameTables,
    NewbieRoom,
    OrderTables,
    DecorationTables,
    ClimbTowerTables,
    TipRewardTables,
    OtherTables,
    // Services that need the tables.
    Purchases,
    Language,
    NativeSound,
    // Models that need the tables and the player. These run again when the server's profile replaces the local one.
    NewPlayer,
    MainBoard,
    BoardPool,
    UpdateInfo,
    MaxLevelIds,
    Orders,
    ChurnReport,
    NodeBubbles,
    RuntimeAnimators,
    OtherModels,
    // Requests that loading does not wait for.
    Coupon,
    RemoteConfig,
};

// The steps of MyGame::InitManager, which runs at the end of loading and after each login.
enum class ManagerStep {
    RoomChapters,
    UserGroups,
    Ads,
    CoolingTimes,
    RedPoints,
    PlayerProperties,
    ConfigHub,
    Pools,
    Other,
};

}
