#include "events/minigames/cleaning_game/InputCreateTexture.h"

#include <string>
#include <utility>

#include "common/events/EventEnum.h"
#include "events/minigames/cleaning_game/FlushGameManager.h"
#include "platform/animation/Animator.h"
#include "platform/assets/Assets.h"
#include "platform/core/Clock.h"
#include "platform/input/Input.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/views/Views.h"
#include "platform/widgets/Image.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioManager.h"

namespace Game {

namespace {

constexpr auto CleanPicture = "Picture_Bg", DirtyPicture = "Picture_Mask";
constexpr double HandShowTimeMax = 5;

std::string ResourcePath(int id) {
    const Config::FlushGameResouse* row = FlushGameManager::GetGameResouseConfig(id);
    return row ? std::string(row->Path) : "";
}

// An empty path clears the picture, and one that loads nothing leaves it as it is.
void LoadPicture(Image& image, int resourceId) {
    std::string path = ResourcePath(resourceId);
    SpritePtr sprite = path.empty() ? nullptr : Assets::FindSprite(path);
    if (sprite || path.empty()) image.SetSprite(sprite);
}

void PlacePicture(Image& image, const Config::Ints& hundredths, int percent) {
    image.SetNaturalSize();
    image.GetNode().SetLocalPosition(Config::PairOf(hundredths) * 0.01f);
    image.GetNode().SetLocalScale(float(percent) * 0.01f);
}

// A finger that came down on a button does not paint.
const Touch* PaintingFinger() {
    if (Input::Selected()) return nullptr;
    for (const Touch& touch : Input::Touches())
        if (touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Cancelled) return &touch;
    return nullptr;
}

}

void InputCreateTexture::OnCreate() {
    EventEnum::FlushGame_UI_Start.Listen({this, &InputCreateTexture::StartGame});
    EventEnum::FlushGame_Work.Listen({this, &InputCreateTexture::SetWorkState});
    EventEnum::FlushGame_WorkStop.Listen({this, &InputCreateTexture::SetWorkStopState});
    ShowGuide(false);
}

void InputCreateTexture::SetCallBack(Callback<> whenEntered, Callback<float> report) {
    initFinished = std::move(whenEntered);
    if (report) progress = std::move(report);
}

// --- Setting up a step

void InputCreateTexture::InitPicture(const Config::FlushGameStep& step) {
    auto &clean = Child<Image>(CleanPicture), &dirty = Child<Image>(DirtyPicture), &old = Child<Image>("RootMask/Old");
    LoadPicture(clean, step.ResBgId);
    LoadPicture(Child<Image>("RootMask/New"), step.ResBgId);
    LoadPicture(old, step.ResMaskId);
    mask.reset();
    if (old.GetSprite()) dirty.SetSprite(mask.emplace(*old.GetSprite()).Picture());
    PlacePicture(clean, step.UiBgPos, step.UiBgScale);
    PlacePicture(dirty, step.MaskPos, step.UiBgScale);
    dirty.GetNode().SetActive(mask.has_value());
    Child("Picture_Top").SetActive(false);
    Assets::ReleaseAtlas(FlushGameManager::PictureAtlas);  // The pictures go when the next step replaces them.
}

void InputCreateTexture::InitGame(int stepId) {
    const Config::FlushGameStep* step = FlushGameManager::Instance().GetCurLevelInfoTab(stepId);
    if (!step) return;
    levelInfo = step;
    phase = Phase::Entering;
    finishing.Stop();
    if (tool) tool->GetNode().Destroy();
    if (finishEffect) finishEffect->Destroy();
    InitPicture(*step);

    // Without its view the tool is invisible, but the step can still be played.
    Node* view = Views::Create(ResourcePath(step->ResToolId), &Child("ToolRoot"));
    tool = (view ? view : Node::Create("Tool", &Child("ToolRoot")))->Attach<CleaningTool>();
    tool->Enter(*step, {this, &InputCreateTexture::OnToolEntered});
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_ASMR_STAGE_ENTER, std::to_string(stepId));
}

void InputCreateTexture::OnToolEntered() {
    if (levelInfo->UiShowWait <= 0) return initFinished();
    After(tool.Get(), levelInfo->UiShowWait / 1000.0, [this] { initFinished(); });
}

void InputCreateTexture::StartGame() {
    if (phase != Phase::Entering) return;
    phase = Phase::Painting;
    if (levelInfo->HasInitGuide > 0) handShowTime = HandShowTimeMax;
}

void InputCreateTexture::SetWorkStopState() {
    isPaused = true;
    AudioManager::StopAllSound();
    OnReturnTool();
    if (Child("Guide").IsActiveSelf()) ShowGuide(false);
}

// --- Painting

void InputCreateTexture::OnFrame() {
    constexpr int frameInterval = 2;
    if (!IsWork() || (Input::Selected() && Input::Selected()->Name() == "Image_Skip")) return;
    const Touch* finger = PaintingFinger();
    if (!finger) {
        OnReturnTool();
        if ((handShowTime += Clock::FrameTime()) >= HandShowTimeMax) ShowGuide(true);
        return;
    }
    Draw(finger->position);
    if (currentFrame++ % frameInterval == 0) CheckFinish();
    if (Child("Guide").IsActiveSelf()) ShowGuide(false);
}

// The first frame of a stroke only places the tool.
void InputCreateTexture::Draw(Vec2 pointer) {
    Node& picture = Child(DirtyPicture);
    auto toolInMask = [&] { return picture.ToLocal(tool->TouchPoint()).XY() + picture.Size() / 2; };
    bool isUnderWay = tool->IsWorking();
    Vec2 from = toolInMask();
    tool->Work(pointer);
    if (!isUnderWay || !mask) return;
    Vec2 to = toolInMask();
    mask->DrawEllipse(int(from.x), int(from.y), int(to.x), int(to.y), levelInfo->BrushSize);
    picture.MarkDirty();
}

void InputCreateTexture::CheckFinish() {
    float share = mask ? mask->CleanShare() : 1, needed = float(levelInfo->FinishPercent) / 100;
    progress(needed > 0 ? share / needed : 1);
    if (share >= needed) SetFlushGameFinished();
}

void InputCreateTexture::OnReturnTool() {
    if (tool) tool->Rest();
}

void InputCreateTexture::ShowGuide(bool isShown) {
    Child("Guide").SetActive(isShown);
    handShowTime = 0;
}

// --- Finishing

void InputCreateTexture::SetFlushGameFinished() {
    if (phase != Phase::Entering && phase != Phase::Painting) return;
    phase = Phase::Finishing;
    Child(DirtyPicture).SetActive(false);
    Child("Guide").SetActive(false);
    OnReturnTool();
    tool->GetNode().SetActive(false);
    finishing = Start(this, PlayFinish());
}

Routine InputCreateTexture::PlayFinish() {
    constexpr double admireSeconds = 3;
    constexpr auto beforeAndAfter = "Disappear";
    EventEnum::FlushGame_UI_Hide_Return.Post();
    AudioManager::StopAllSound();
    AudioManager::PlaySound(SoundId::CleaningLevelDone);
    finishEffect = Views::Create(ResourcePath(levelInfo->FinishEffect), &GetNode());
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_ASMR_STAGE_COMPLETE,
                                            std::to_string(int(levelInfo->Id)));
    co_await Seconds(admireSeconds);

    Child("RootMask").SetActive(true);
    AudioManager::PlaySound(SoundId::CleaningClean);
    Animator* animator = GetNode().Require<Animator>();
    animator->Play(beforeAndAfter);
    co_await Seconds(animator->ClipLength(beforeAndAfter));
    EventEnum::FlushGame_UI_StartNextStep.Post();
    Child("RootMask").SetActive(false);
}

}
