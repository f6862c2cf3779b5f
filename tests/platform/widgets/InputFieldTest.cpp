#include "platform/widgets/InputField.h"

#include <SDL.h>

#include "platform/input/DesktopInput.h"
#include "platform/input/InputTest.h"
#include "platform/widgets/Text.h"

using namespace Platform;

using InputFieldTest = InputTest;

TEST_F(InputFieldTest, TypingObeysLimitFilterAndBackspace) {
    auto* field = Add("field", canvas, {0, 0, 200, 50})->Attach<InputField>();
    auto* text = Node::Create("text", &field->GetNode())->Attach<Text>();
    Node* hint = Node::Create("hint", &field->GetNode());
    field->SetText(text);
    field->SetPlaceholder(hint);
    int changes = 0;
    field->changed.Add(Unowned([&](const std::string& value) {
        ++changes;
        EXPECT_EQ(text->GetText(), value + "|");  // a listener may measure what is shown
    }));
    Tap({100, 25});
    EXPECT_TRUE(hint->IsActive());
    struct Case {
        const char* name;
        std::string before, typed, after;
        int limit;
    };
    for (const Case& c : std::vector<Case>{
             {"plain", "An", "na", "Anna", 0},
             {"up to the limit", "Ann", "ab", "Anna", 4},
             {"no half characters", "Ann", "🍎", "Ann", 4},
             {"two units each", "An", "🍎", "An🍎", 4},
             {"backspace takes a whole one", "Aé", "\b", "A", 0},
             {"and nothing from nothing", "", "\b\bx", "x", 0},
             {"filter", "A", "1b2", "Ab", 0},
             {"no control signs", "A", "\t\x1b", "A", 0},
         }) {
        SCOPED_TRACE(c.name);
        field->limit = c.limit;
        field->accepts = [](char32_t sign) { return sign < '0' || sign > '9'; };
        field->SetValueSilently(c.before);
        changes = 0;
        Input::FeedText(c.typed);
        Frame();
        EXPECT_EQ(field->Value(), c.after);
        EXPECT_EQ(changes, c.before != c.after);
        EXPECT_EQ(hint->IsActive(), c.after.empty());
    }
    Input::FeedText("\nmore");
    Frame();
    EXPECT_EQ(field->Value(), "A");
    EXPECT_EQ(Input::Selected(), nullptr);
    EXPECT_EQ(text->GetText(), "A");
    field->SetInteractable(false);
    field->Select();
    Input::FeedText("x");
    Frame();
    EXPECT_EQ(field->Value(), "A");
}

TEST_F(InputFieldTest, TheFirstLetterReplacesASelectedValueAndNoneCutsOneThatIsTooLong) {
    auto* field = Add("field", canvas, {0, 0, 200, 50})->Attach<InputField>();
    field->SetValueSilently("Player 2b7e15");
    field->limit = 6;
    field->Select();
    Input::FeedText("x");
    Frame();
    EXPECT_EQ(field->Value(), "Player 2b7e15");
    field->SelectAll();
    Input::FeedText("Bob");
    Frame();
    EXPECT_EQ(field->Value(), "Bob");
}

// An input method shows each step before it types the syllable.
TEST_F(InputFieldTest, WhatIsBeingComposedIsSeenAndNoPartOfTheValue) {
    auto* field = Add("field", canvas, {0, 0, 200, 50})->Attach<InputField>();
    auto* label = Add("label", canvas, {0, 0, 200, 50})->Attach<Text>();
    field->SetText(label);
    field->SetValueSilently("Mia");
    field->Select();
    field->ShowComposing("하");
    EXPECT_EQ(label->GetText(), "Mia하|");
    field->SelectAll();
    field->ShowComposing("한");
    EXPECT_EQ(label->GetText(), "한|");
    EXPECT_EQ(field->Value(), "Mia");
    field->ShowComposing("");
    Input::FeedText("한");
    Frame();
    EXPECT_EQ(field->Value(), "한");
    field->ShowComposing("글");
    Input::Select(nullptr);
    EXPECT_EQ(field->Value(), "한글") << "the last syllable is never typed before the player goes on";
    EXPECT_EQ(label->GetText(), "한글");
}

// Many an input method types its letters when it is told to stop.
TEST_F(InputFieldTest, WhatOneFieldHasKeptIsNotTypedIntoTheNext) {
    auto* message = Add("message", canvas, {0, 0, 200, 50})->Attach<InputField>();
    auto* address = Add("address", canvas, {0, 60, 200, 50})->Attach<InputField>();
    DesktopInput input;
    message->Select();
    input.Take({.edit = {.type = SDL_TEXTEDITING, .text = "글"}});
    address->Select();
    const SDL_Event typed{.text = {.type = SDL_TEXTINPUT, .text = "글"}};
    input.Take(typed);
    Frame();
    EXPECT_EQ(message->Value(), "글");
    EXPECT_EQ(address->Value(), "");
    input.Take(typed);
    Frame();
    EXPECT_EQ(address->Value(), "글") << "by the player";
}
