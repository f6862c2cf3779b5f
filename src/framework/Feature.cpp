#include "framework/Feature.h"

#include <deque>

#include "platform/core/Log.h"
#include "platform/data/JsonValue.h"

namespace Framework {

namespace {

struct AllFeatures : Singleton<AllFeatures> {
    std::deque<Feature> features;  // a deque keeps their addresses
};

}

Feature& Feature::Create(std::string name) {
    std::deque<Feature>& features = AllFeatures::Instance().features;
    if (std::ranges::count(features, name, &Feature::name) > 0)
        Platform::Log::Error("the feature {0} is listed twice", name);
    Feature& feature = features.emplace_back();
    feature.name = std::move(name);
    return feature;
}

void Feature::OnInit(Platform::Callback<> step) {
    MyGame::Instance().initSteps.Add(std::move(step));
}

void Feature::OnLoad(LoadStep order, Platform::Callback<> step) {
    MyGame::Instance().loadSteps.Add(order, std::move(step));
}

void Feature::OnInitManager(ManagerStep order, Platform::Callback<bool> step) {
    MyGame::Instance().managerSteps.Add(order, std::move(step));
}

void Feature::OnPlayerChanged(Platform::Callback<> step) {
    MyGame::Instance().playerChanged.Add(std::move(step));
}

void Feature::ReportSecondAnswer(const char* type) const {
    Platform::Log::Error("{0} provides {1}, but another feature answers that question already", name, type);
}

void Feature::AddScriptKey(ScriptKeyEntry entry) {
    if (Registry<ScriptKeyEntry>::Find(&ScriptKeyEntry::name, entry.name))
        return Platform::Log::Error("{0} adds the script key {1}, which exists already", name, entry.name);
    Add(std::move(entry));
}

void Feature::AddOption(OptionEntry entry) {
    if (Registry<OptionEntry>::Find(&OptionEntry::name, entry.name))
        return Platform::Log::Error("{0} adds the option {1}, which exists already", name, entry.name);
    if (entry.category.empty()) entry.category = name;
    if (entry.label.empty()) entry.label = entry.name;
    Add(std::move(entry));
}

}
