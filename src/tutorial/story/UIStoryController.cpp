#include "tutorial/story/UIStoryController.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "common/view/ScreenShape.h"
#include "common/view/ShieldButtonOnClick.h"
#include "config/global/StoryTables.h"
#include "platform/time/Timers.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"
#include "services/localization/LocalizeText.h"
#include "tutorial/story/Portrait.h"
#include "tutorial/story/StorySubSystem.h"
#include "tutorial/story/UIStoryItem.h"

namespace Game {

namespace {

constexpr double TYPING_SPEED = 0.05;
constexpr const char *LeftSide = "Root/Story/Left/UIStoryItem", *RightSide = "Root/Story/Right/UIStoryItem",
                     *SkipLines = "Root/Story/SkipButton";

// Returns, for each UTF-16 code unit of a UTF-8 text, the byte at which its character ends.
std::vector<size_t> UnitEnds(std::string_view text) {
    std::vector<size_t> ends;
    for (size_t at = 0; at < text.size();) {
        auto lead = static_cast<unsigned char>(text[at]);
        size_t length = lead < 0xC0 ? 1 : lead < 0xE0 ? 2 : lead < 0xF0 ? 3 : 4;
        at += length;
        ends.insert(ends.end(), length == 4 ? 2 : 1, at);
    }
    return ends;
}

}

bool UIStoryController::OpenStory(const Config::TableStory& firstLine) {
    return UIManager::Open<UIStoryController>({&firstLine}) != nullptr;
}

void UIStoryController::ExitStory(Callback<> onExit) {
    Ref<UIStoryController> window = UIManager::Opened<UIStoryController>();
    if (!window) return;
    window->currentStoryConfig = nullptr;
    onExit();
    if (window && !window->currentStoryConfig) window->CloseNow();  // the callback may have begun the next dialogue
}

void UIStoryController::PrivateAwake() {
    isPlayDefaultAudio = false;
    for (const char* side : {LeftSide, RightSide}) Child(side).Attach<UIStoryItem>();
    CommonUtils::SetShieldButUnEnable(BindClick("Root/Story/NextButton", [this] { OnClickNext(); }));
    Node* skip = BindClick(SkipLines, [this] { OnClickSkip(); });
    CommonUtils::SetShieldButUnEnable(skip);
    ScreenShape::NotchAdapte(skip);
}

void UIStoryController::OnOpen() {
    TakeFirstTap();
    if (!args.firstLine) return;
    StartStory(*args.firstLine);
    ReportStart();
}

void UIStoryController::StartStory(const Config::TableStory& line) {
    Child(SkipLines).SetActive(true);
    currentStoryConfig = &line;
    ShowDialog(line);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_STORY_ID, std::to_string(line.id));
}

// The typing begins when both characters stand in their places.
void UIStoryController::ShowDialog(const Config::TableStory& line) {
    typing.Stop();
    fullText = Localized(line.en);
    ShowText({});
    readySides = 0;
    Callback<> onReady(this, [this] {
        if (++readySides > 1) typing = Start(this, TypewriterEffect());
    });
    Child<UIStoryItem>(LeftSide).SetData(&line, UIStoryItem::Side::Left, onReady);
    Child<UIStoryItem>(RightSide).SetData(&line, UIStoryItem::Side::Right, onReady);
}

// A long text takes ten to fifteen steps, a short one a step for each letter.
Routine UIStoryController::TypewriterEffect() {
    std::vector<size_t> ends = UnitEnds(fullText);
    size_t step = std::max<size_t>(ends.size() / 10, 1);
    AudioManager::PlaySound("sfx_story_Text");
    for (size_t typed = 0; typed < ends.size(); typed += step) {
        ShowText(std::string_view(fullText).substr(0, ends[std::min(typed + step, ends.size()) - 1]));
        co_await Seconds(TYPING_SPEED);
    }
}

void UIStoryController::ShowText(std::string_view text) {
    Child("Root/Story/Text").Require<LocalizeText>()->SetText(text);
}

void UIStoryController::OnClickNext() {
    if (typing.IsRunning()) {
        typing.Stop();
        Portrait::Hush(GetNode());
        return ShowText(fullText);
    }
    AudioManager::PlaySound(NextLineSound);
    if (const Config::TableStory* next = NextLine()) return StartStory(*next);
    End();
}

bool UIStoryController::OnBack() {
    OnClickNext();
    return true;
}

void UIStoryController::OnClickSkip() {
    if (!canClickMask) return OnClickNext();  // The press was meant for what lay there.
    if (currentStoryConfig)
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_STORY_SKIN,
                                                std::to_string(currentStoryConfig->id));
    AudioManager::PlaySound(NextLineSound);
    ReportSkip();
    End();
}

void UIStoryController::OnClickContinue() {
    ReportContinue();
    End();
}

void UIStoryController::End() {
    ExitStory([] { StorySubSystem::Instance().ExitStory(); });
}

// A dialogue that is closed from outside still reports its end, or no other one could ever begin.
void UIStoryController::OnCloseWindow(bool) {
    StorySubSystem& story = StorySubSystem::Instance();
    if (std::exchange(currentStoryConfig, nullptr) && story.IsShowing())
        After(&story, 0, [&story] { story.ExitStory(); });
}

}
