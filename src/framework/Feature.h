#pragma once
// A feature joins the game through one function in namespace Game, which program/Features.cpp lists:
//
//   void AddPiggyBank(Feature& feature) {
//       feature.OnLoad(LoadStep::OtherTables, [] { PiggyBankConfig::Instance().InitConfig(); });
//       feature.OnPlayerChanged([] { PiggyBankModel::Instance().Reset(); });
//       feature.Window<UIPopupPiggyBankController>(UINameConst::UIPopupPiggyBank, {.gems = 1200});
//       feature.Add(ProductKind{.type = 7, .grant = GrantPiggyBank});
//       BoardHooks::Instance().merged.Add(MergedOrder::Other, OnMerged);
//       feature.ScriptKey("piggy", [] { return PiggyBankModel::Instance().Gems(); });
//       feature.Option("piggy-fill", [](int gems) { PiggyBankModel::Instance().Fill(gems); });
//   }
//
// The function runs first of all and only registers: the save, the tables and the windows are not there yet. The
// Feature and all that it registered live until the run ends, so it can own a callback: {&feature, [edition] { ... }}.
#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "framework/DebugEntries.h"
#include "framework/Game.h"
#include "framework/MyGame.h"
#include "framework/Registry.h"

namespace Framework {

class Feature : public Platform::Object {
public:
    // Creates the feature for this run. Logs an error if the name is taken.
    static Feature& Create(std::string name);
    const std::string& Name() const { return name; }

    // --- Start-up, in the order in which it happens

    template <class T>
    void SubSystem(SubSystemOrder order = SubSystemOrder::Other) {
        MyGame::Instance().AddSubSystem(order, [](SubSystemManager& all) { all.AddSubSystem<T>(); });
    }
    // Runs once, when all subsystems exist and the save has been read, but before any table is loaded.
    void OnInit(Platform::Callback<> step);
    void OnLoad(LoadStep order, Platform::Callback<> step);
    // Runs at the end of loading with false, and after each login with true.
    void OnInitManager(ManagerStep order, Platform::Callback<bool /*isLogin*/> step);
    // Runs when another save has replaced the one in use. Drop whatever was cached about the player here; the load
    // steps from NewPlayer to OtherModels and InitManager follow.
    void OnPlayerChanged(Platform::Callback<> step);

    // --- Windows

    // Makes T, a Window<Args>, the class of the window at `path`. A test opens every window with its sample and checks
    // the texts, so fill the sample with long and large values. `option open PATH` shows it too.
    template <class T>
    void Window(std::string_view path, typename T::Args sample = {}) {
        Window<T>(path, [sample] { return sample; });
    }
    // The same with a function that returns the sample. It runs in the loaded game, so it can read tables and start
    // the event that the window belongs to.
    template <class T, std::invocable<> MakeSample>
    void Window(std::string_view path, MakeSample makeSample) {
        T::Registrar::template Register<T>(path, std::move(makeSample));
    }

    // --- Joining other features

    // Adds a row to Registry<Row>. Any storey can declare such a row type.
    template <class Row>
    void Add(Row row) {
        Registry<Row>::Add(std::move(row));
    }
    // Creates a T, which derives from a Replaceable class, and lets it answer for that class until the run ends. Logs
    // an error if another feature answers already: what several may answer is a Registry.
    template <class T>
    T& Provide() {
        if (T::IsProvided()) ReportSecondAnswer(typeid(T).name());
        auto answer = std::make_shared<T>();
        answer->Use();
        provided.push_back(answer);
        return *answer;
    }

    // --- Development builds only; in a release these calls compile to nothing
    // Each function takes no argument, or one bool ("on", "off"), int, double or const std::string&.

    // Adds a value for `show`, `expect` and `until`. `read` returns anything that converts to a JsonValue; include
    // platform/data/JsonValue.h.
    template <class Read>
    void ScriptKey([[maybe_unused]] const char* key, [[maybe_unused]] Read read) {
        if constexpr (IsDevelopmentBuild) AddScriptKey({key, Detail::TakingText(read)});
    }
    // Adds an entry for `option NAME [VALUE]` and the options panel. `get` reads the value back, for the panel and for
    // `show option NAME`. Pass nullptr as `set` for a read-out.
    template <class Set, class Get = std::nullptr_t>
    void Option([[maybe_unused]] OptionInfo info, [[maybe_unused]] Set set, [[maybe_unused]] Get get = nullptr) {
        if constexpr (IsDevelopmentBuild) {
            OptionEntry entry{info.name,         info.category, info.label,
                              info.sortPriority, info.meaning,  OptionEntry::Kind::Text};
            if constexpr (!std::is_null_pointer_v<Set>) {
                entry.kind = Detail::KindOfSetter(Detail::signatureOf<Set>);
                entry.set = Detail::TakingText(set);
            }
            if constexpr (!std::is_null_pointer_v<Get>) entry.get = get;
            AddOption(std::move(entry));
        }
    }
    template <class Set, class Get = std::nullptr_t>
    void Option(const char* optionName, Set set, Get get = nullptr) {
        Option(OptionInfo{.name = optionName}, set, get);
    }
    // Adds a handler for `server KEY VALUE`. Several features may handle one key ("offline"); all of them are called.
    template <class Set>
    void ServerSwitch([[maybe_unused]] const char* key, [[maybe_unused]] Set set) {
        if constexpr (IsDevelopmentBuild) Add(ServerSwitchEntry{key, Detail::TakingText(set)});
    }

private:
    void AddScriptKey(ScriptKeyEntry entry);
    void AddOption(OptionEntry entry);
    void ReportSecondAnswer(const char* type) const;

    std::string name;
    std::vector<std::shared_ptr<void>> provided;
};

}

// One line of a feature list: declares `void Game::AddFoo(Feature&)` and calls it, so the list needs no include.
#define FEATURE(AddFunction)                 \
    void AddFunction(::Framework::Feature&); \
    AddFunction(::Framework::Feature::Create(std::string(#AddFunction).substr(sizeof("Add") - 1)))
