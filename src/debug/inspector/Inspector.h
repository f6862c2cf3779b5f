#pragma once
// Draws any value that the game has declared with its fields (platform/data/Field.h) as a tree, and lets a tester
// change it in place. A panel calls it with the same values in each frame; between frames it keeps only what is
// unfolded, searched and typed. Lines out of sight are not made, so a long table costs no more than a short one.
//
//   if (inspector.Inspect("StorageHome", home)) ++storageChanges.localVersion;
#include <map>
#include <string>
#include <typeinfo>
#include <utility>
#include <vector>

#include "debug/inspector/RowReferences.h"
#include "platform/core/Callback.h"
#include "platform/data/Field.h"

namespace Platform {
class JsonValue;
}

namespace Game {

class ImGuiPanel;

class Inspector {
public:
    // The inspector draws these as well, so a tester can change them.
    struct Options {
        Field<int> labelWidth{"labelWidth", 330};         // layout units
        Field<int> indentOffset{"indentOffset", 18};      // of each level
        Field<int> listBucketSize{"listBucketSize", 30};  // longer lists are folded in buckets of so many lines
        Field<int> showSearchAtSize{"showSearchAtSize", 10};
        Field<bool> sortFields{"sortFields"};
    } options;

    // `isFixed` tells whether the game relies on that number, or on the length of that list.
    explicit Inspector(ImGuiPanel& panel, Query<bool, const void*> isFixed = {})
        : panel(panel), isFixed(std::move(isFixed)) {}
    static std::string TypeName(const std::type_info& type);  // without its namespace
    static std::string TypeName(const FieldType& record) { return TypeName(*record.info); }
    static std::string ShortTableName(const std::string& source);  // "merge/mergeitem"

    // Returns whether the value, or anything below it, was changed in this frame.
    bool Inspect(const char* name, void* value, const FieldType& type);
    template <class T>
    bool Inspect(const char* name, T& value) {
        return Inspect(name, &value, Platform::fieldType<T>);
    }
    // The same for the fields of a record alone, without a line for itself.
    template <class T>
    bool InspectFields(T& record) {
        return InspectRecord(&record, Platform::fieldType<T>);
    }
    // These cannot be changed.
    void Show(const char* name, const void* value, const FieldType& type);
    template <class T>
    void Show(const char* name, const T& value) {
        Show(name, &value, Platform::fieldType<T>);
    }
    void ShowJson(const char* name, const JsonValue& value);

    // A line that the caller fills. Its id is the name, as with ImGui::PushID.
    struct Line {
        bool isInSight = false, isOpen = false;
    };
    static bool IsNextInSight();
    Line BeginLine(const char* name, bool hasChildren);
    void EndLine();  // also ends the children, if BeginChildren was called
    void BeginChildren();
    void EndChildren();
    bool EditText(std::string& text);  // true once the field has been left with another text

private:
    // What a list or dictionary shows.
    struct Display {
        std::string search, filter;  // what is typed, and what the lines were chosen by
        std::vector<size_t> lines;   // positions
        size_t count = 0;
        double chosenAt = -1;
    };

    bool IsFixed(const void* place) const { return isShowing || isFixed(place); }
    bool InspectMaybe(const char* name, void* maybe, const FieldType& type);
    bool InspectValue(const char* name, void* value, const FieldType& type, bool* isCleared = nullptr);
    bool EditValue(void* value, const FieldType& type);
    bool EditEnum(void* value, const FieldType& type);
    bool EditNumber(void* value, const FieldType& type);
    bool InspectChildren(void* value, const FieldType& type);
    bool InspectRecord(void* record, const FieldType& type);
    bool InspectContainer(void* container, const FieldType& type);
    bool InspectRange(const std::vector<size_t>& lines, size_t start, size_t end, void* container,
                      const FieldType& type);
    bool EditSize(void* list, const FieldType& type);
    const std::vector<size_t>& ChooseLines(Display& display, void* container, const FieldType& type) const;

    ImGuiPanel& panel;
    Query<bool, const void*> isFixed;
    bool isShowing = false;  // inside Show
    RowReferences references;
    std::map<unsigned, Display> displays;   // by ImGui's id
    std::map<unsigned, std::string> typed;  // what stands in the field in use, and in the one that was just left
};

}
