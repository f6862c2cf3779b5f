#include "debug/panels/OptionsPage.h"

#include <imgui/imgui.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>

#include "debug/options/DebugOptions.h"
#include "debug/options/NumberEditor.h"
#include "debug/panels/OptionMeanings.h"
#include "debug/panels/Overlays.h"
#include "framework/Registry.h"
#include "framework/SceneFsm.h"
#include "platform/Cover.h"
#include "platform/core/Format.h"
#include "platform/data/JsonValue.h"

namespace Game {

namespace {

constexpr float wholeWidth = -1, runButtonWidth = 84, stepButtonWidth = 52, meaningColumn = 320;

bool IsNumeric(const OptionEntry& option) {
    return option.kind == OptionEntry::Kind::Integer || option.kind == OptionEntry::Kind::Number;
}

NumberEditor EditorOf(const OptionEntry& option) {
    const NumberEditor* editor = Registry<NumberEditor>::Find(&NumberEditor::option, option.name);
    return editor ? *editor : NumberEditor();
}

// Moves a typed number by that many steps and keeps it within its bounds. Other text is left for the option to refuse.
std::string Stepped(const OptionEntry& option, const std::string& typed, int steps) {
    char* end = nullptr;
    const double number = std::strtod(typed.c_str(), &end);
    if (!IsNumeric(option) || typed.empty() || *end) return typed;
    const NumberEditor editor = EditorOf(option);
    const double value = std::clamp(number + steps * editor.Increment, editor.NumberRange.Min, editor.NumberRange.Max);
    if (value == number) return typed;
    if (option.kind == OptionEntry::Kind::Integer) return std::to_string(std::llround(value));
    return Format("{0}", static_cast<float>(value));
}

std::string WithinBounds(const OptionEntry& option, const std::string& typed) {
    return Stepped(option, typed, /*steps=*/0);
}

std::string MeaningOf(const OptionEntry& option) {
    return option.meaning.empty() ? std::string(MeaningOfOption(option.name)) : option.meaning;
}

// Shows the name that scripts use, unless it is the label, and what it means.
void BuildNameLine(const OptionEntry& option) {
    std::string line = option.label == option.name ? "" : option.name;
    if (const std::string meaning = MeaningOf(option); !meaning.empty()) line += ": " + meaning;
    if (line.empty()) return;
    ImGui::PushTextWrapPos();
    ImGui::TextDisabled("%s", line.c_str());
    ImGui::PopTextWrapPos();
}

std::string ValueText(const OptionEntry& option) {
    try {
        const JsonValue value = option.get();
        return option.kind == OptionEntry::Kind::Number ? Format("{0}", value.As<float>()) : value.As<std::string>();
    } catch (const std::exception& failure) {
        return Format("({0})", failure.what());
    }
}

bool MatchesSearch(const OptionEntry& option, std::string_view search) {
    auto lower = [](unsigned char c) { return std::tolower(c); };
    auto holdsIt = [&](std::string_view text) { return !std::ranges::search(text, search, {}, lower, lower).empty(); };
    return search.empty() || holdsIt(option.category) || holdsIt(option.label) || holdsIt(option.name) ||
           holdsIt(MeaningOfCategory(option.category)) || holdsIt(MeaningOf(option));
}

}

void OptionsPage::OnCreate() {
    ImGuiPanel::OnCreate();
    catchesTouches = true;
    for (const OptionEntry& option : Registry<OptionEntry>::All()) categories[option.category].push_back(&option);
    for (auto& [name, options] : categories) std::ranges::stable_sort(options, {}, &OptionEntry::sortPriority);
    DebugOptions::Current().PropertyChanged.Add(
        {this, [this](DebugOptions&, const std::string& name) { edited.erase(name); }});
}

void OptionsPage::OnShow() {
    CountOutsideScreen(/*isOpening=*/true);
}

void OptionsPage::OnHide() {
    CountOutsideScreen(/*isOpening=*/false);
}

void OptionsPage::Build() {
    BeginFullScreen("Options");
    const Input lastSearch = search;
    BuildTopBar();
    ImGui::BeginChild("Categories");
    if (search != lastSearch) ImGui::SetScrollY(0);
    ScrollByFinger();
    if (SceneFsm::Get() && SceneFsm::Get()->ClientInited)
        for (const auto& [name, options] : categories) BuildCategory(name, options);
    else
        ImGui::TextDisabled("The game is still loading.");
    ImGui::EndChild();
    ImGui::End();
}

void OptionsPage::AfterBuild() {
    for (const Call& call : std::exchange(calls, {})) {
        try {
            call.option->set(call.value);
            status = Format("{0} {1}", call.option->name, call.value);
            hasFailed = false;
        } catch (const std::exception& failure) {
            status = Format("{0}: {1}", call.option->name, failure.what());
            hasFailed = true;
            GetNode().SetActive(true);  // The option may have closed the page first.
        }
    }
    if (std::exchange(isClosing, false)) GetNode().SetActive(false);
}

void OptionsPage::BuildTopBar() {
    ImGui::SetNextItemWidth(-220);
    ImGui::InputTextWithHint("##search", "Search the debug options", search.data(), search.size(),
                             ImGuiInputTextFlags_AutoSelectAll);
    NoteControl();
    ImGui::SameLine();
    if (!DebugModel::Instance().CloseDebug) {
        if (ImGui::Button("FPS")) FpsButtonController::OnClickRootButton();
        ImGui::SameLine();
    }
    isClosing = ImGui::Button("Close", {wholeWidth, 0});
    ImGui::PushStyleColor(ImGuiCol_Text, hasFailed ? ImVec4{1, 0.5f, 0.45f, 1} : ImVec4{0.55f, 0.85f, 0.55f, 1});
    ImGui::TextWrapped("%s", status.c_str());
    ImGui::PopStyleColor();
}

void OptionsPage::BuildCategory(const std::string& name, const Options& all) {
    Options found;
    for (const OptionEntry* option : all)
        if (MatchesSearch(*option, search.data())) found.push_back(option);
    if (found.empty()) return;

    // What a search has found is unfolded, and the folds are as before when the search ends.
    const bool isSearching = search[0] != 0;
    const bool isOpen = ImGui::CollapsingHeader((name + "##" + search.data()).c_str(),
                                                isSearching ? ImGuiTreeNodeFlags_DefaultOpen : 0);
    NoteControl();
    std::string meaning(MeaningOfCategory(name));
    if (meaning.empty()) meaning = found.front()->name + (found.size() > 1 ? ", ..." : "");
    const float nameEnd = ImGui::GetTreeNodeToLabelSpacing() + ImGui::CalcTextSize((name + "    ").c_str()).x;
    ImGui::SameLine(std::max(meaningColumn, nameEnd));
    ImGui::TextDisabled("%s", meaning.c_str());
    if (!isOpen) return;
    if (!ImGui::BeginTable(name.c_str(), 2, ImGuiTableFlags_RowBg | ImGuiTableFlags_PadOuterX)) return;
    ImGui::TableSetupColumn("Label", ImGuiTableColumnFlags_WidthStretch, 3);
    ImGui::TableSetupColumn("Value", ImGuiTableColumnFlags_WidthStretch, 2);
    for (const OptionEntry* option : found) {
        ImGui::PushID(option);
        ImGui::TableNextColumn();
        ImGui::TextWrapped("%s", option->label.c_str());
        BuildNameLine(*option);
        ImGui::TableNextColumn();
        BuildControl(*option);
        ImGui::PopID();
    }
    ImGui::EndTable();
}

void OptionsPage::BuildControl(const OptionEntry& option) {
    if (!option.set) return ImGui::TextWrapped("%s", ValueText(option).c_str());
    if (option.kind == OptionEntry::Kind::Switch) return BuildSwitch(option);
    if (option.kind != OptionEntry::Kind::Button) return BuildField(option);
    if (ImGui::Button("Run", {wholeWidth, 0})) calls.push_back({&option});
    NoteControl();
}

void OptionsPage::BuildSwitch(const OptionEntry& option) {
    if (option.get) {
        bool isOn = ValueText(option) == "true";
        if (ImGui::Checkbox("##switch", &isOn)) calls.push_back({&option, isOn ? "on" : "off"});
        return NoteControl();
    }
    for (const char* value : {"on", "off"}) {
        if (ImGui::Button(value, {runButtonWidth, 0})) calls.push_back({&option, value});
        NoteControl();
        ImGui::SameLine();
    }
}

// A value that can be read back is written when its field is left. Any other is the argument of a button.
void OptionsPage::BuildField(const OptionEntry& option) {
    Input& field = fields[option.name];
    if (option.get && !edited.contains(option.name))
        std::snprintf(field.data(), field.size(), "%s", ValueText(option).c_str());
    const int filter = option.kind == OptionEntry::Kind::Text ? 0 : ImGuiInputTextFlags_CharsDecimal;
    const bool hasSteps = option.get && IsNumeric(option);
    const float gap = ImGui::GetStyle().ItemSpacing.x;
    ImGui::SetNextItemWidth(hasSteps ? -2 * (stepButtonWidth + gap) : option.get ? wholeWidth : -runButtonWidth - gap);
    ImGui::InputText("##value", field.data(), field.size(), filter | ImGuiInputTextFlags_AutoSelectAll);
    NoteControl();
    if (ImGui::IsItemActive())
        edited.insert(option.name);
    else
        edited.erase(option.name);

    if (option.get) {
        if (ImGui::IsItemDeactivatedAfterEdit()) calls.push_back({&option, WithinBounds(option, field.data())});
        if (hasSteps) BuildStepButtons(option, field.data());
        return;
    }
    ImGui::SameLine();
    if (ImGui::Button("Run", {wholeWidth, 0})) calls.push_back({&option, WithinBounds(option, field.data())});
    NoteControl();
}

void OptionsPage::BuildStepButtons(const OptionEntry& option, const std::string& shown) {
    for (const auto& [caption, steps] : {std::pair{"-", -1}, std::pair{"+", 1}}) {
        ImGui::SameLine();
        if (ImGui::Button(caption, {stepButtonWidth, 0})) calls.push_back({&option, Stepped(option, shown, steps)});
        NoteControl();
    }
}

}
