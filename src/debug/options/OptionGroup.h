#pragma once
#include <functional>

#include "debug/options/DebugOptions.h"
#include "framework/Feature.h"
#include "platform/data/JsonValue.h"
#include "sdk/core/ConfigurationController.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"

namespace Game {

// Adds the options of one category to a feature.
struct OptionGroup {
    struct Row {
        const char* name;
        const char* label;
        int sortPriority = 0;
        const char* meaning = "";
    };

    void Button(Row row, void (*press)()) const { feature.Option(Info(row), press); }
    // The panel closes first, so that the tester sees the effect.
    void HidingButton(Row row, std::function<void()> press) const {
        feature.Option(Info(row), [press] {
            DebugOptions::HideDebugPanel();
            press();
        });
    }
    void ReadOut(Row row, std::function<JsonValue()> get) const { feature.Option(Info(row), nullptr, get); }
    template <class T>
    void Value(Row row, std::function<T()> get, std::function<void(T)> set) const {
        feature.Option(Info(row), set, get);
    }
    // Edits the variable or saved field to which `place` returns a reference.
    template <class T, class Place>
    void Variable(Row row, Place place) const {
        Value<T>(
            row, [place] { return T(place()); }, [place](T value) { place() = value; });
    }
    template <class T>
    void Parameter(Row row, T DebugOptions::*member) const {
        Variable<T>(row, [member]() -> T& { return DebugOptions::Current().*member; });
    }
    // The switch can be set only with the settings of a debug build.
    void DebugBuildSwitch(Row row, std::function<bool()> get, std::function<void(bool)> set) const {
        auto isAllowed = [] { return ConfigurationController::Instance().IsDebug(); };
        Value<bool>(
            row, [=] { return isAllowed() && get(); },
            [=](bool isOn) {
                if (isAllowed()) set(isOn);
            });
    }

    OptionInfo Info(Row row) const { return {row.name, category, row.label, row.sortPriority, row.meaning}; }

    Feature& feature;
    const char* category;
};

}
