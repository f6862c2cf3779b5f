// Connects the rooms with the start, the scene states, the home screen and the world.
#include "config/NewWorld.h"
#include "config/decoration/DecorationConfigManager.h"
#include "decoration/room/home/HomeMode.h"
#include "decoration/room/model/RoomHooks.h"
#include "decoration/room/model/RoomManager.h"
#include "decoration/room/view_config/DynamicMapHelp.h"
#include "decoration/room/view_config/HomeSkeletonPlayAniamtion.h"
#include "decoration/room/view_config/MeshEditor.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/model/DecoRooms.h"
#include "decoration/world/ui/UIPopupMaskController.h"
#include "framework/Feature.h"
#include "framework/SceneFsm.h"
#include "framework/SceneHooks.h"
#include "home/window/HomeHooks.h"
#include "platform/core/Log.h"
#include "sdk/asset/RoomResSystem.h"
#include "services/analytics/PlayerFacts.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

RoomManager& Rooms() {
    return RoomManager::Instance();
}

class RoomsForTables : public Config::HomeEdition {
    bool IsNewWorld() const override { return HomeMode::IsWorld(); }
};

// Tells the scene states which home the player has.
class WorldOrRooms : public HomeChoice {
    std::pair<StatusType, int> Choose() const override {
        if (HomeMode::IsWorld()) return HomeChoice::Choose();
        return {StatusType::LoadRoom, Rooms().GetLastRoomId()};
    }
};

// Leaves a player who cannot enter a room in the world, the present room or the nearest earlier one that works. Without
// any of them home opens empty, so that the board and the map can still be reached.
void EnterRoomOrFallBack(int roomId, Callback<> done) {
    auto onAnswer = [roomId, done](bool entered) {
        if (entered) return done();
        if (HomeMode::IsWorld()) {
            DecoManager::Instance().TransToWorld();
        } else if (!Rooms().CurrentInRoom()) {
            int earlier = Rooms().GetRoomIdByChapterIndex(Rooms().GetIndexByRoomId(roomId) - 1);
            if (earlier > 0) return EnterRoomOrFallBack(earlier, done);
        }
        Rooms().IsRoomReady = true;
        done();
    };
    Rooms().EnterRoom(roomId, Unowned(onAnswer));
}

class RoomsForScenes : public RoomScene {
    void UpdateRoomChapterStorage() override { Rooms().UpdateRoomChapterStorage(); }

    bool AddMissingBundles(OrderedMap<std::string, std::string>& files) override {
        int roomId = Rooms().GetLastRoomId();
        if (auto missing =
                RoomResSystem::GetRoomNeedDownloadRes(roomId, /*checkHash=*/true, RoomResSystem::AtlasSize::ForScreen))
            for (const RoomResSystem::FileInfo& file : *missing) files[file.key] = file.md5;
        else if (roomId > 0)
            Log::Error("LoadingController.CheckNextSceneResourceVersion:{0}", roomId);
        return true;
    }

    // The lane needs none: its rooms open when their files have come.
    bool IsLastRoomOnDevice() const override {
        return HomeMode::IsWorld() || LastRoomId() < 0 || RoomResSystem::CanShowRoom(LastRoomId());
    }

    void EnterRoom(int roomId, Callback<> onEntered) override { EnterRoomOrFallBack(roomId, std::move(onEntered)); }
    bool IsRoomReady() const override { return Rooms().IsRoomReady; }
    int LastRoomId() const override { return Rooms().GetLastRoomId(); }
    int CurRoomId() const override { return Rooms().CurRoomId(); }
    void Show() override { Rooms().Show(); }
    void Hide() override { Rooms().Hide(); }
    void Release() override { Rooms().Release(); }

    void CloseDetail() override {
        Rooms().IsShowDetailRoom = false;
        if (Room* room = Rooms().CurrentInRoom()) room->UpdateDetailNodesStatus(/*isShow=*/false);
        RoomScreens::Get().CloseDetail();
    }

    void UpdateBubbles() override { RoomScreens::Get().UpdateBubble(); }
    void ShowBubbles(bool shown) override { RoomScreens::Get().ShowHideBubbles(shown); }
    void ChooseBubble(int roomNodeId) override { RoomScreens::Get().ChooseBubble(roomNodeId); }
    Task<> ShowRewardBox() override { return RoomScreens::Get().ShowRewardBox(); }
    bool HideMapWidgets() override { return RoomMapScreens::Get().HideMapWidgets(); }
    void PlayCarAnimation() override { RoomMapScreens::Get().PlayCarAnimation(); }
};

class RoomsForHome : public HomeRooms {
    bool IsAwayFromHome() const override {
        return !DecoManager::Instance().IsInWorld && (HomeMode::IsWorld() || Rooms().IsActivityRoom());
    }
    bool HasSisterRooms() const override {
        const bool isBehindDoor = HomeMode::IsWorld() && !DecoManager::Instance().IsInWorld;
        int index = isBehindDoor ? Rooms().GetIndexByRoomId(Rooms().CurRoomId()) : -1;
        const auto* place =
            index < 0 ? nullptr : ::Decoration::DecorationConfigManager::GetNodeBindRoomConfigByRoomId(index);
        return place && place->roomIndex.size() > 1;
    }
    int CurrentRoomId() const override { return Rooms().CurRoomId(); }
    int GetLastRoomId() const override { return Rooms().GetLastRoomId(); }
    void EnterRoom(int roomId, Callback<bool> done) override { Rooms().EnterRoom(roomId, std::move(done)); }
    void HideBubbles() override { RoomScreens::Get().ShowHideBubbles(false); }
    bool ChooseNextPiece() override {
        return !DecoManager::Instance().IsInWorld && RoomScreens::Get().ChooseNextPiece();
    }
    bool LeaveCloseUp() override { return !DecoManager::Instance().IsInWorld && RoomScreens::Get().LeaveCloseUp(); }

    void ShowBubbles() override {
        RoomScreens::Get().UpdateBubble();
        RoomScreens::Get().ShowHideBubbles(true);
    }

    void CoverScreen(MaskTarget target, Callback<> covered) override {
        UIManager::Open<UIPopupMaskController>(
            {.targetScene = target == MaskTarget::Room ? MaskArgs::Scene::Room : MaskArgs::Scene::World,
             .onComplete = std::move(covered),
             .camera = DecoManager::Instance().GetCamera()});
    }
};

class RoomsForWorld : public DecoRooms {
    int GetRoomIdByChapterIndex(int index) const override { return Rooms().GetRoomIdByChapterIndex(index); }
    int GetIndexByRoomId(int roomId) const override { return Rooms().GetIndexByRoomId(roomId); }
    bool IsFinish(int roomId) const override { return Rooms().IsFinish(roomId); }
    int CountDecoratedNodes(int roomId) const override { return Rooms().GetRoomProgress(roomId).decNum; }
    int CountAffordableNodes() const override { return Rooms().GetCanDecorationNodeNum(); }
    int CountAffordableNodesOf(int roomId) const override { return Rooms().CountAffordableNodes(roomId); }

    std::vector<std::string> GetMissingBundles(int roomId) const override {
        std::vector<std::string> bundles;
        if (auto missing = RoomResSystem::GetRoomNeedDownloadRes(roomId, /*checkHash=*/false))
            for (const RoomResSystem::FileInfo& file : *missing) bundles.push_back(file.key);
        return bundles;
    }
};

class RoomsForAnalytics : public RoomProgress {
    int Completion() const override { return Rooms().GetRoomProgress(Rooms().GetStorageRoomId()).decNum; }
};

void ShowRoomUnlessInWorld(bool isWorld) {
    if (Room* room = Rooms().CurrentInRoom(); room && room->Transform()) room->Transform()->SetActive(!isWorld);
}

}

void AddRooms(Feature& feature) {
    RegisterComponents<DynamicMapHelp, HomeSkeletonPlayAniamtion, MeshEditor>();
    feature.SubSystem<RoomManager>(SubSystemOrder::RoomManager);
    feature.Provide<RoomsForTables>();
    feature.Provide<WorldOrRooms>();
    feature.Provide<RoomsForScenes>();
    feature.Provide<RoomsForHome>();
    feature.Provide<RoomsForWorld>();
    feature.Provide<RoomsForAnalytics>();

    feature.OnInit([] { DecoManager::Instance().modeChanged.Add(&ShowRoomUnlessInWorld); });
    feature.OnInitManager(ManagerStep::RoomChapters, [](bool) { Rooms().UpdateRoomChapterStorage(); });
    feature.OnPlayerChanged([] { Rooms().Release(); });
    SceneHooks::Instance().loggedIn.Add(LoginStep::FirstRoom, [] {
        HomeMode::Decide();
        Rooms().FirstRoomABAdapt();
    });
}

}
