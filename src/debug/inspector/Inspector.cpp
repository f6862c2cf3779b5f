#include "debug/inspector/Inspector.h"

#include <imgui/imgui.h>
#include <imgui/imgui_internal.h>
#include <imgui/imgui_stdlib.h>

#include <algorithm>
#include <chrono>
#include <numeric>

#include "debug/inspector/EnumColumns.h"
#include "debug/panels/ImGuiPanel.h"
#include "platform/core/Clock.h"
#include "platform/core/Format.h"
#include "platform/core/Number.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "sdk/storage/StorageBase.h"

namespace Game {

namespace {

using Platform::FieldInfo;
using Platform::FieldKind;

constexpr float wholeWidth = -1;

bool HasChildren(const FieldType& type) {
    return type.kind == FieldKind::Record || type.kind == FieldKind::List || type.kind == FieldKind::Map;
}

// Without quotes.
std::string TextOf(const void* value, const FieldType& type) {
    if (type.kind == FieldKind::Text) return *static_cast<const std::string*>(value);
    std::string text;
    Platform::AppendJson(text, value, type, {.shortFloats = true});
    return text;
}

// An enum by its name.
std::string NameOrText(const void* value, const FieldType& type) {
    std::string text = TextOf(value, type);
    if (!type.names) return text;
    for (const auto& [number, name] : type.names())
        if (std::to_string(number) == text) return std::string(name);
    return text;
}

std::string KeyOf(const void* container, const FieldType& type, size_t position) {
    return type.key ? TextOf(type.keyAt(container, position), *type.key) : std::to_string(position);
}

// Leaves out the middle of a name that is too wide.
std::string CutName(std::string name, float width) {
    std::erase(name, '\n');
    std::string shown = name;
    for (size_t kept = std::min<size_t>(name.size() / 2, 20); kept > 1 && ImGui::CalcTextSize(shown.c_str()).x > width;
         --kept)
        shown = name.substr(0, kept) + ".." + name.substr(name.size() - kept);
    return shown;
}

// Times are kept as milliseconds since 1970. Returns nothing for any other number.
std::string DateOf(const void* value, const FieldType& type) {
    using namespace std::chrono;
    constexpr int64_t from = 1'000'000'000'000, to = 4'000'000'000'000;  // 2001 to 2096
    if (type.kind != FieldKind::Int64 && type.kind != FieldKind::UInt64) return {};
    const int64_t time = *static_cast<const int64_t*>(value);
    if (time < from || time > to) return {};
    const sys_seconds instant{seconds(time / 1000)};
    const year_month_day day{floor<days>(instant)};
    const hh_mm_ss clock{instant - floor<days>(instant)};
    return Format("{0}-{1:D2}-{2:D2} {3:D2}:{4:D2}:{5:D2}", int{day.year()}, unsigned{day.month()}, unsigned{day.day()},
                  clock.hours().count(), clock.minutes().count(), clock.seconds().count());
}

// What a folded record begins with, such as "id 102, name Milk".
std::string SummaryOf(void* record, const FieldType& type) {
    constexpr size_t enough = 40;
    std::string summary;
    for (const FieldInfo& field : type.fields()) {
        if (HasChildren(*field.type) || field.type->kind == FieldKind::Maybe) continue;
        summary += (summary.empty() ? "" : ", ") + std::string(field.key) + ' ' +
                   TextOf(field.In(record), *field.type).substr(0, enough);
        if (summary.size() > enough) break;
    }
    return summary.empty() ? Inspector::TypeName(type) : summary;
}

// Sets it to null, or empties a record: the game keeps references to those, and a save holds no null.
void Empty(void* maybe, const FieldType& type) {
    if (type.element->kind == FieldKind::Record)
        Sdk::StorageBase::ClearFields(type.target(maybe), type.element->fields());
    else
        type.clear(maybe);
}

bool HoldsText(void* value, const FieldType& type, const std::string& wanted) {
    std::string text;
    Platform::AppendJson(text, value, type, {});
    return text.find(wanted) != text.npos;
}

}

std::string Inspector::TypeName(const std::type_info& type) {
    const std::string name = Platform::Detail::ReadableTypeName(type.name());
    return name.substr(name.rfind('.') + 1);
}

std::string Inspector::ShortTableName(const std::string& source) {
    const size_t sheet = source.rfind('/');
    const size_t folder = sheet == 0 || sheet == source.npos ? source.npos : source.rfind('/', sheet - 1);
    return source.substr(folder + 1);
}

// --- Lines

bool Inspector::IsNextInSight() {
    return ImGui::IsRectVisible({1, ImGui::GetFrameHeight()});
}

Inspector::Line Inspector::BeginLine(const char* name, bool hasChildren) {
    const float height = ImGui::GetFrameHeight(), gap = ImGui::GetStyle().ItemSpacing.x;
    ImGui::PushID(name);
    Line line{.isInSight = IsNextInSight(),
              .isOpen = hasChildren && ImGui::GetStateStorage()->GetInt(ImGui::GetID("fold"))};
    if (!line.isInSight) {
        ImGui::Dummy({0, height});
        return line;
    }
    const ImVec2 start = ImGui::GetCursorScreenPos();
    const float valueStart = ImGui::GetWindowPos().x + static_cast<float>(options.labelWidth) - gap;
    const int leaf = hasChildren ? 0 : ImGuiTreeNodeFlags_Leaf;
    ImGui::PushClipRect(start, {valueStart, start.y + height}, /*intersect_with_current_clip_rect=*/true);
    line.isOpen =
        ImGui::TreeNodeEx("fold",
                          ImGuiTreeNodeFlags_FramePadding | ImGuiTreeNodeFlags_NoTreePushOnOpen |
                              ImGuiTreeNodeFlags_SpanAvailWidth | leaf,
                          "%s", CutName(name, valueStart - start.x - ImGui::GetTreeNodeToLabelSpacing()).c_str()) &&
        hasChildren;
    ImGui::PopClipRect();
    if (hasChildren) panel.NoteControl(name, valueStart - start.x);
    ImGui::SameLine(static_cast<float>(options.labelWidth));
    return line;
}

void Inspector::EndLine() {
    ImGui::PopID();
}

void Inspector::BeginChildren() {
    ImGui::Indent(static_cast<float>(options.indentOffset));
}

void Inspector::EndChildren() {
    ImGui::Unindent(static_cast<float>(options.indentOffset));
}

bool Inspector::Inspect(const char* name, void* value, const FieldType& type) {
    return type.kind == FieldKind::Maybe ? InspectMaybe(name, value, type) : InspectValue(name, value, type);
}

bool Inspector::InspectMaybe(const char* name, void* maybe, const FieldType& type) {
    if (void* target = type.target(maybe)) {
        bool isCleared = false;
        const bool hasChanged = InspectValue(name, target, *type.element, isShowing ? nullptr : &isCleared);
        if (isCleared) Empty(maybe, type);
        return hasChanged || isCleared;
    }
    bool isMade = false;
    if (BeginLine(name, /*hasChildren=*/false).isInSight) {
        ImGui::TextDisabled("null");
        if (!isShowing) {
            ImGui::SameLine();
            isMade = ImGui::Button("+") && type.make(maybe);
            panel.NoteControl(name);
        }
    }
    EndLine();
    return isMade;
}

bool Inspector::InspectValue(const char* name, void* value, const FieldType& type, bool* isCleared) {
    const bool isTree = HasChildren(type);
    const std::vector<RowReferences::Row> meant = references.Find(value, type);
    const std::string date = DateOf(value, type);
    const Line line = BeginLine(name, isTree || !meant.empty() || !date.empty());
    bool hasChanged = false;
    if (line.isInSight && isCleared) {
        *isCleared = ImGui::Button("-");
        panel.NoteControl(std::string(name) + '-');
        ImGui::SameLine();
    }
    if (line.isInSight && !isTree) {
        hasChanged = EditValue(value, type);
        panel.NoteControl(std::string(name) + '=');
    } else if (line.isInSight && type.kind == FieldKind::Record) {
        ImGui::TextUnformatted((line.isOpen ? TypeName(type) : SummaryOf(value, type)).c_str());
    } else if (line.isInSight) {
        ImGui::Text("Count: %zu", type.count(value));
    }
    if (line.isOpen) {
        BeginChildren();
        hasChanged |= isTree && InspectChildren(value, type);
        if (!date.empty()) ShowJson("UTC", date);
        const bool wasShowing = std::exchange(isShowing, false);  // the rows can be changed wherever their id stands
        for (const RowReferences::Row& row : meant)
            hasChanged |= Inspect(ShortTableName(*row.table).c_str(), row.row, *row.type);
        isShowing = wasShowing;
        EndChildren();
    }
    EndLine();
    return hasChanged;
}

// --- Single values

bool Inspector::EditValue(void* value, const FieldType& type) {
    ImGui::SetNextItemWidth(wholeWidth);
    if (IsFixed(value)) return ImGui::TextUnformatted(NameOrText(value, type).c_str()), false;
    if (type.names) return EditEnum(value, type);
    if (type.kind == FieldKind::Bool) return ImGui::Checkbox("##value", static_cast<bool*>(value));
    if (type.IsNumber()) return EditNumber(value, type);
    if (type.kind == FieldKind::Text) return EditText(*static_cast<std::string*>(value));
    ImGui::TextUnformatted(TextOf(value, type).c_str());
    return false;
}

bool Inspector::EditNumber(void* value, const FieldType& type) {
    std::string text = TextOf(value, type);
    return EditText(text) && Platform::StoreNumber(value, type.kind, text);
}

bool Inspector::EditEnum(void* value, const FieldType& type) {
    const std::string current = NameOrText(value, type);
    if (!ImGui::BeginCombo("##value", current.c_str())) return false;
    bool hasChanged = false;
    for (const auto& [chosen, chosenName] : type.names()) {
        if (ImGui::Selectable(std::string(chosenName).c_str(), chosenName == current))
            hasChanged = Platform::StoreNumber(value, type.kind, std::to_string(chosen));
        panel.NoteControl(std::string(chosenName));
    }
    ImGui::EndCombo();
    return hasChanged;
}

// ImGui forgets what was typed when another widget takes the finger first, so it is kept here until the field is left.
bool Inspector::EditText(std::string& text) {
    const ImGuiContext& context = *ImGui::GetCurrentContext();
    const ImGuiID id = ImGui::GetID("##value");
    const bool isInUse = context.ActiveId == id || context.ActiveIdPreviousFrame == id;
    std::string shown = isInUse && typed.contains(id) ? typed[id] : text;
    ImGui::InputText("##value", &shown, ImGuiInputTextFlags_AutoSelectAll);
    if (ImGui::IsItemActive())
        typed[id] = shown;
    else
        typed.erase(id);
    if (!ImGui::IsItemDeactivatedAfterEdit() || shown == text) return false;
    text = shown;
    return true;
}

// --- Trees

bool Inspector::InspectChildren(void* value, const FieldType& type) {
    return type.kind == FieldKind::Record ? InspectRecord(value, type) : InspectContainer(value, type);
}

bool Inspector::InspectRecord(void* record, const FieldType& type) {
    std::vector<const FieldInfo*> fields;
    for (const FieldInfo& field : type.fields()) fields.push_back(&field);
    if (options.sortFields) std::ranges::sort(fields, {}, &FieldInfo::key);
    bool hasChanged = false;
    for (const FieldInfo* field : fields)
        hasChanged |= Inspect(field->key.data(), field->In(record), TypeWithNames(*field));
    return hasChanged;
}

bool Inspector::InspectContainer(void* container, const FieldType& type) {
    if (type.kind == FieldKind::List && EditSize(container, type)) return true;
    Display& display = displays[ImGui::GetID("display")];
    if (std::cmp_greater_equal(type.count(container), int{options.showSearchAtSize})) {
        if (BeginLine("Search: ", /*hasChildren=*/false).isInSight) {
            ImGui::SetNextItemWidth(wholeWidth);
            ImGui::InputText("##search", &display.search, ImGuiInputTextFlags_AutoSelectAll);
            panel.NoteControl("Search: ");
        }
        EndLine();
    } else {
        display.search.clear();
    }
    const std::vector<size_t>& lines = ChooseLines(display, container, type);
    return InspectRange(lines, 0, lines.size(), container, type);
}

// A search finds keys and what lies behind them.
const std::vector<size_t>& Inspector::ChooseLines(Display& display, void* container, const FieldType& type) const {
    constexpr double lifetime = 1;  // seconds
    const size_t count = type.count(container);
    const double now = Clock::RealTime();
    if (display.chosenAt >= 0 && display.count == count && display.filter == display.search &&
        now < display.chosenAt + lifetime)
        return display.lines;
    display.filter = display.search;
    display.count = count;
    display.chosenAt = now;

    std::vector<size_t>& lines = display.lines;
    lines.resize(count);
    std::iota(lines.begin(), lines.end(), size_t{0});
    if (!display.filter.empty())
        std::erase_if(lines, [&](size_t line) {
            return KeyOf(container, type, line).find(display.filter) == std::string::npos &&
                   !HoldsText(type.at(container, line), *type.element, display.filter);
        });
    if (!type.key) return lines;
    std::vector<std::string> keys(count);
    for (size_t line : lines) keys[line] = KeyOf(container, type, line);
    if (type.key->IsNumber())
        std::ranges::stable_sort(lines, {}, [&](size_t line) { return ParseNumber<double>(keys[line]).value_or(0); });
    else
        std::ranges::stable_sort(lines, {}, [&](size_t line) -> const std::string& { return keys[line]; });
    return lines;
}

// Folds what is too long into buckets, and those again.
bool Inspector::InspectRange(const std::vector<size_t>& lines, size_t start, size_t end, void* container,
                             const FieldType& type) {
    const size_t bucket = std::max<int>(options.listBucketSize, 2), count = end - start;
    bool hasChanged = false;
    if (count <= bucket) {
        for (size_t i = start; i < end; ++i) {
            void* element = type.at(container, lines[i]);
            const bool isMaybe = type.element->kind == FieldKind::Maybe && type.element->target(element);
            const std::string key = KeyOf(container, type, lines[i]);
            hasChanged |= isMaybe ? InspectValue(key.c_str(), type.element->target(element), *type.element->element)
                                  : Inspect(key.c_str(), element, *type.element);
        }
        return hasChanged;
    }
    size_t span = bucket;
    while (span * bucket < count) span *= bucket;
    for (size_t first = start; first < end; first += span) {
        const size_t next = std::min(first + span, end);
        const Line line = BeginLine((KeyOf(container, type, lines[first]) + ", ...").c_str(), /*hasChildren=*/true);
        if (line.isInSight) ImGui::TextDisabled("%zu", next - first);
        if (line.isOpen) {
            BeginChildren();
            hasChanged |= InspectRange(lines, first, next, container, type);
            EndChildren();
        }
        EndLine();
    }
    return hasChanged;
}

// Rows that lie in the list itself would move, and the game keeps pointers to them.
bool Inspector::EditSize(void* list, const FieldType& type) {
    if (type.element->kind == FieldKind::Record || IsFixed(list)) return false;
    constexpr int longest = 10'000;
    const int before = static_cast<int>(type.count(list));
    int size = before;
    if (BeginLine("Size", /*hasChildren=*/false).isInSight) {
        ImGui::SetNextItemWidth(wholeWidth);
        EditNumber(&size, Platform::fieldType<int>);
        panel.NoteControl("Size=");
    }
    EndLine();
    size = std::clamp(size, 0, std::max(before, longest));
    for (int i = before; i > size; --i) type.dropLast(list);
    for (int i = before; i < size; ++i) {
        void* added = type.append(list);
        if (type.element->kind == FieldKind::Maybe) type.element->make(added);  // no saved list holds null
    }
    return size != before;
}

// --- Read-outs

// Nothing below writes to the value while `isShowing` holds.
void Inspector::Show(const char* name, const void* value, const FieldType& type) {
    const bool wasShowing = std::exchange(isShowing, true);
    Inspect(name, const_cast<void*>(value), type);
    isShowing = wasShowing;
}

void Inspector::ShowJson(const char* name, const JsonValue& value) {
    const bool isTree = value.IsObject() || value.IsList();
    const Line line = BeginLine(name, isTree);
    if (line.isInSight && isTree) ImGui::Text("Count: %zu", value.Count());
    if (line.isInSight && !isTree) ImGui::TextUnformatted(value.As<std::string>("null").c_str());
    if (line.isOpen) {
        BeginChildren();
        int index = 0;
        for (const auto& [key, member] : value)
            ShowJson(value.IsList() ? std::to_string(index++).c_str() : key.c_str(), member);
        EndChildren();
    }
    EndLine();
}

}
