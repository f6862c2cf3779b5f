#include "program/login/UIOpeningStoryController.h"

#include <algorithm>

#include "common/view/ScreenShape.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/StoryTables.h"
#include "framework/SceneHooks.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

namespace {

constexpr const char* NextLineButton = "TextContent/Button";
constexpr double TYPING_SPEED = 0.05;  // seconds per step

const Config::TableCgStory* OpeningLine(size_t index) {
    for (const Config::TableCgStory& row : Config::GlobalConfigManager::GetTableCgStory())
        if (index-- == 0) return &row;
    return nullptr;
}

// Returns the offset of each character of a UTF-8 text.
std::vector<size_t> CharacterOffsets(const std::string& text) {
    std::vector<size_t> offsets;
    for (size_t i = 0; i < text.size(); ++i)
        if ((text[i] & 0xC0) != 0x80) offsets.push_back(i);
    return offsets;
}

}

void UIOpeningStoryController::PrivateAwake() {
    isPlayDefaultAudio = false;
    ScreenShape::NotchAdapte(BindClick("SkipButton", [this] { Skip(); }));
    BindClick(NextLineButton, [this] { Next(); });
}

void UIOpeningStoryController::OnOpen() {
    currentStoryIndex = 0;
    ShowCurrentLine();
}

void UIOpeningStoryController::ShowCurrentLine() {
    const Config::TableCgStory* line = OpeningLine(currentStoryIndex);
    if (!line) return;
    typewriter.Stop();
    typewriter = Start(this, Type(Localized(line->en)));
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_CGSTORY_ID, std::to_string(line->id));
}

Routine UIOpeningStoryController::Type(std::string line) {
    Text& text = Child(NextLineButton).Child<Text>("Text");
    Child<Button>(NextLineButton).SetInteractable(false);
    std::vector<size_t> offsets = CharacterOffsets(line);
    size_t step = std::max<size_t>(offsets.size() / 10, 1);
    for (size_t typed = 0; typed < offsets.size(); typed += step) {
        text.SetText(line.substr(0, typed + step < offsets.size() ? offsets[typed + step] : line.size()));
        co_await Seconds(TYPING_SPEED);
    }
    text.SetText(line);
    Child<Button>(NextLineButton).SetInteractable(true);
}

void UIOpeningStoryController::Next() {
    const Config::TableCgStory* line = OpeningLine(currentStoryIndex);
    if (!line || line->next_id < 0) return;
    if (line->next_id == 0) return Complete();
    ++currentStoryIndex;
    ShowCurrentLine();
}

bool UIOpeningStoryController::OnBack() {
    if (!typewriter.IsRunning()) Next();
    return true;
}

void UIOpeningStoryController::Skip() {
    typewriter.Stop();
    const Config::TableCgStory* line = OpeningLine(currentStoryIndex);
    if (!line) Log::Warning("Invalid story index or story list is null");
    Complete();
    if (line) GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_CGSTORY_SKIN, std::to_string(line->id));
}

void UIOpeningStoryController::Complete() {
    RoomScene* rooms = RoomScene::Find();
    if (!rooms || !rooms->HideMapWidgets()) return AnimCloseWindow();
    AnimCloseWindow([] { RoomScene::Find()->PlayCarAnimation(); });
}

}
