// The parts of the SDK that work in the background.
#include "config/room/TableConfigManage.h"
#include "framework/Feature.h"
#include "sdk/api/BIManager.h"
#include "sdk/asset/RoomResSystem.h"
#include "sdk/asset/SharedLibraryPatches.h"
#include "sdk/core/SystemInfomation.h"

namespace Game {

namespace {

struct RoomTableResIds : RoomResIds {
    std::optional<int> Of(int roomId) const override {
        const Config::TableRoom* room = Config::TableConfigManage::GetTableRoom(roomId);
        return room ? std::optional<int>(room->roomResId) : std::nullopt;
    }
};

}

void AddSdk(Feature& feature) {
    feature.Provide<RoomTableResIds>();
    feature.OnInit([] {
        SystemInfomation::OnRuntimeLoad();
        BIManager::Instance();
    });
}

void AddHotPatches(Feature& feature) {
    feature.Provide<SharedLibraryPatches>();
    feature.OnLoad(LoadStep::HotPatches, HotPatchManager::Init);
}

}
