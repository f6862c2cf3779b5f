#pragma once
#include <array>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "debug/panels/ImGuiPanel.h"
#include "framework/DebugEntries.h"

namespace Game {

// Lists the options of all features: categories by name, and within each by sort priority. It reads the values in sight
// in every frame. The game goes on behind it, and its input locks do not hold while the page is open.
class OptionsPage : public ImGuiPanel {
public:
    static inline Ref<OptionsPage> instance;

    void OnCreate() override;
    void OnShow() override;
    void OnHide() override;

private:
    using Options = std::vector<const OptionEntry*>;
    using Input = std::array<char, 256>;
    struct Call {
        const OptionEntry* option;
        std::string value;
    };

    void Build() override;
    void AfterBuild() override;
    void BuildTopBar();
    void BuildCategory(const std::string& name, const Options& all);
    void BuildControl(const OptionEntry& option);
    void BuildSwitch(const OptionEntry& option);
    void BuildField(const OptionEntry& option);
    void BuildStepButtons(const OptionEntry& option, const std::string& shown);

    std::map<std::string, Options> categories;
    Input search{};
    std::map<std::string, Input> fields;  // by option
    std::set<std::string> edited;         // options whose fields must not be refreshed
    std::vector<Call> calls;              // asked for in this frame
    std::string status;
    bool hasFailed = false, isClosing = false;
};

}
