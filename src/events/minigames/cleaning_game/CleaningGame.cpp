// Joins the cleaning game to the rooms and to the scene state machine.
#include "decoration/room/model/RoomHooks.h"
#include "events/minigames/cleaning_game/FlushGameManager.h"
#include "events/minigames/cleaning_game/FsmParamFlush.h"
#include "events/minigames/cleaning_game/UIFlushGameController.h"
#include "framework/Feature.h"
#include "framework/SceneHooks.h"
#include "platform/assets/Assets.h"
#include "platform/data/JsonValue.h"
#include "platform/input/Input.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Node.h"
#include "services/audio/AudioManager.h"
#include "services/audio/AudioMusicLogic.h"

namespace Game {

namespace {

class CleaningInRooms : public RoomCleaning {
    void InitAsmrGame(int level, Callback<> finished) override {
        FlushGameManager::Instance().InitAsmrGame(level, std::move(finished));
    }
};

// The rooms play their levels in a window over the home scene. This state is for a caller that wants a scene instead.
class CleaningScene : public FlushGameScene {
    void Enter(const Value& parameters) override {
        constexpr double settleSeconds = 0.5;
        AudioManager::PlayMusic(SoundId::MusicCleaning, Playback::Loop);
        param = parameters.As<FsmParamFlush>();
        lock = InputLock(nullptr, "the cleaning scene opens");
        settling = After(nullptr, settleSeconds, [held = lock]() mutable {
            held.Release();
            UIManager::Instance().CloseWindow("Transition/UITransition", CloseMode::Destroy);
        });
    }

    void Exit() override {
        AudioMusicLogic::Instance().PlayMusic();
        settling.Cancel();
        lock.Release();
        if (Camera* camera = Camera::Main()) camera->GetNode().SetActive(true);
        Assets::ReleaseAtlas(FlushGameManager::ToolAtlas);
        Assets::ReleaseAtlas(FlushGameManager::PictureAtlas);
        Assets::FreeUnused();
    }

    FsmParamFlush param;
    InputLock lock;
    TimerHandle settling;
};

// Returns the percentage of the dirt that is gone, or -1 while nothing can be wiped.
int ReadCleanedPercent() {
    const auto* window = UIManager::Opened<UIFlushGameController>();
    const InputCreateTexture* painter = window ? window->Painter() : nullptr;
    return painter && painter->IsWork() && painter->Mask() ? int(painter->Mask()->CleanShare() * 100) : -1;
}

}

void AddCleaningGame(Feature& feature) {
    feature.OnLoad(LoadStep::FlushGameTables, [] { Config::FlushGameConfigManager::Instance().InitConfig(); });
    feature.Provide<CleaningInRooms>();
    feature.Provide<CleaningScene>();
    feature.Window<UIFlushGameController>(UINameConst::UIWin_FlashGame_Main, [] {
        FlushGameManager::Instance().BuildLevel(3);
        return NoArgs{};
    });

    feature.Option({.name = "cleaning", .label = "Play a level of the cleaning game"},
                   [](int level) { FlushGameManager::Instance().InitAsmrGame(level, {}); });
    feature.ScriptKey("cleaned", ReadCleanedPercent);
}

}
