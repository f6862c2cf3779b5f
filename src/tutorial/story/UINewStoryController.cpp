#include "tutorial/story/UINewStoryController.h"

#include <cmath>

#include "common/view/ScreenShape.h"
#include "common/view/ShieldButtonOnClick.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/StoryTables.h"
#include "platform/animation/Animator.h"
#include "platform/assets/Assets.h"
#include "platform/time/Tween.h"
#include "platform/views/Views.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/ScrollView.h"
#include "services/audio/AudioManager.h"
#include "tutorial/story/Portrait.h"
#include "tutorial/story/StorySubSystem.h"
#include "tutorial/story/UIStoryDialogItem.h"
#include "ui/windows/UIRoot.h"

namespace Game {

namespace {

// The values of the column `position`.
enum LineLayout { LeftSpeaker = 1, RightSpeaker, Picture, ShiningPicture, FullPicture };

constexpr float AutoPlayDuration = 3;
constexpr float HeadRoom = 56;  // above the first line, for the speaker's hat
constexpr const char *LineList = "Dialog/MiddleGroup/Scroll View",
                     *Lines = "Dialog/MiddleGroup/Scroll View/Viewport/Content", *SkipStory = "Dialog/TopGroup/Play",
                     *ContinueStory = "Dialog/BottomGroup/ContinueButton", *TapHint = "Dialog/BottomGroup/Hint",
                     *FullBackground = "Dialog/dynamicBg", *FullImage = "Dialog/dynamic";

}

bool UINewStoryController::StartStory(const Config::TableStory& firstLine) {
    return UIManager::Open<UINewStoryController>({&firstLine}) != nullptr;
}

void UINewStoryController::ExitStory(Callback<> onExit) {
    if (auto* window = UIManager::Opened<UINewStoryController>()) window->BeginClosing(std::move(onExit));
}

void UINewStoryController::PrivateAwake() {
    isPlayDefaultAudio = false;
    Child(Lines).SetPivot({0.5f, 1});
    BindClick(ContinueStory, [this] { Continue(); });
    CommonUtils::SetShieldButUnEnable(BindClick(SkipStory, [this] { Skip(); }));
    BindClick("", [this] { TryNext(); });
    Child<Button>("").showsPress = false;
    CommonUtils::SetShieldButUnEnable(&GetNode());
    Node &top = Child("Dialog/TopGroup"), &lines = Child("Dialog/MiddleGroup");
    ScreenShape::NotchAdapte(&top);
    lines.SetOffsets(lines.OffsetMin(), lines.OffsetMax() + top.OffsetMax());  // the first speaker's hat stays below
    After(this, 2, [] { UIRoot::Instance().RemoveTouchBlock(); });
}

void UINewStoryController::OnOpen() {
    TakeFirstTap();
    Child(Lines).DestroyChildren();
    Child(Lines).SetAnchoredPosition({0, 0});
    dialogHeight = HeadRoom;
    isClosing = hasEnded = false;
    Child<ScrollView>(LineList).settings.vertical = false;
    Child(ContinueStory).SetActive(false);
    Child(TapHint).SetActive(true);
    if (!args.firstLine) return;
    StartLine(*args.firstLine);
    ReportStart();
}

// --- Lines

void UINewStoryController::StartLine(const Config::TableStory& line) {
    StopAll(this);
    Child(SkipStory).SetActive(true);
    Child(FullBackground).SetActive(true);
    Child(FullImage).SetActive(false);
    const Config::TableRoles* role = Config::GlobalConfigManager::GetTableRole(line.left_role);
    if (!role) {
        Log::Error("未查询到roleConfig:{0} StoryID:{1}", int(line.left_role), int(line.id));
        return End();
    }
    currentStoryConfig = &line;  // a line with an unknown layout shows nothing and is passed over
    Portrait::Hush(Child(Lines));
    if (line.position == FullPicture) Start(this, ShowFullPicture(role));
    if (line.position >= LeftSpeaker && line.position < FullPicture) AddLine(line, *role);
    AudioManager::PlaySound("sfx_ui_item_fly");
    Start(this, AdvanceLater());
}

void UINewStoryController::AddLine(const Config::TableStory& line, const Config::TableRoles& role) {
    Node& lines = Child(Lines);
    Node* view = Views::Create("UIStory/UIStoryItem" + std::to_string(line.position), &lines);
    if (!view) return;
    if (line.position <= RightSpeaker)
        view->Require<UIStoryDialogItem>()->Init(line, role);
    else
        view->Child<Image>("Root/Image").SetSprite(Assets::FindSprite("StoryAtlas", role.rolePicName));

    float height = view->Size().y;
    view->SetInset(Node::Edge::Top, dialogHeight, height);
    dialogHeight += height;
    lines.SetSize({lines.Size().x, dialogHeight});
    float hidden = dialogHeight - lines.Parent()->Size().y;
    if (hidden <= std::abs(lines.AnchoredPosition().y)) return;
    Tween::KillOf(&lines);
    Tween::MoveAnchoredY(lines, hidden, 0.3f);
}

Routine UINewStoryController::ShowFullPicture(const Config::TableRoles* role) {
    SpritePtr sprite = Assets::FindSprite("StoryAtlas", role->rolePicName);
    Image& picture = Child<Image>(FullImage);
    Child<Image>(FullBackground).SetSprite(sprite);
    Child(FullBackground).SetActive(false);
    picture.SetSprite(sprite);
    picture.SetColor(picture.GetColor().WithAlpha(0));
    picture.GetNode().SetActive(true);
    Tween::KillOf(&picture.GetNode());
    Tween::Fade(picture.GetNode(), 1, 1);
    co_await Seconds(2);
    Tween::Fade(picture.GetNode(), 0, 1);
    Child(FullBackground).SetActive(true);
}

Routine UINewStoryController::AdvanceLater() {
    co_await Seconds(AutoPlayDuration);
    TryNext();
}

void UINewStoryController::TryNext() {
    if (isClosing || Child(ContinueStory).IsActiveSelf()) return;
    AudioManager::PlaySound(NextLineSound);
    if (const Config::TableStory* next = NextLine()) return StartLine(*next);
    Child<ScrollView>(LineList).settings.vertical = true;
    Child(TapHint).SetActive(false);
    Child(ContinueStory).SetActive(true);
}

bool UINewStoryController::OnBack() {
    Child(ContinueStory).IsActiveSelf() ? Continue() : TryNext();
    return true;
}

// --- The end

void UINewStoryController::Skip() {
    if (!canClickMask) return TryNext();  // The press was meant for what lay there, and skipped lines never come back.
    if (isClosing) return;
    End();
    AudioManager::PlaySound(NextLineSound);
    ReportSkip();
    Child(SkipStory).SetActive(false);
}

void UINewStoryController::Continue() {
    if (isClosing) return;
    End();
    ReportContinue();
}

void UINewStoryController::End() {
    BeginClosing([] { StorySubSystem::Instance().ExitStory(); });
}

void UINewStoryController::BeginClosing(Callback<> onExit) {
    if (std::exchange(isClosing, true)) return;
    currentStoryConfig = nullptr;
    onClosed = std::move(onExit);
    StopAll(this);
    Start(this, Disappear());
}

Routine UINewStoryController::Disappear() {
    for (Node* line : Child(Lines).Children())
        if (auto* animator = line->Get<Animator>()) animator->Play("disappear");
    co_await Seconds(0.33);
    Child<Animator>("").Play("UIStory_disappear");
    co_await Seconds(0.2);
    Callback<> onExit = std::exchange(onClosed, {});
    hasEnded = true;
    CloseNow();
    onExit();
}

// Somebody else may close the window, such as a return to the login. The story system must not wait for ever then.
void UINewStoryController::OnCloseWindow(bool) {
    StorySubSystem& story = StorySubSystem::Instance();
    if (!std::exchange(hasEnded, true) && story.IsShowing()) After(&story, 0, [&story] { story.ExitStory(); });
}

}
