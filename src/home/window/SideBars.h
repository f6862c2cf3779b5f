#pragma once
// The two columns of entry buttons on the home screen. A bar starts its fixed entries, picks up the event icons that
// appear, and keeps all of them in a fixed order. Both bars are components on the home window's own node.
#include <string_view>
#include <vector>

#include "home/window/SuperMainController.h"
#include "liveops/entries/EntryPile.h"
#include "liveops/slots/Aux_ItemBase.h"

namespace Game {

class SideBar : public SuperMainController {
public:
    struct FixedEntry {
        std::string_view path;  // its last name is the entry's key
        const ComponentType* type;
    };
    struct Description {
        std::string_view content;
        std::vector<FixedEntry> fixedEntries;
        std::vector<std::string_view> icons;  // their keys, from top to bottom
    };

    void Show() override;
    void Hide() override;
    Node* GetTransform() const override { return groupTransform.Get(); }  // the parent of event icons
    void RefreshUI();

    void OnCreate() override;
    void OnStart() override;
    void OnLate() override;

protected:
    explicit SideBar(Description description) : description(std::move(description)) {}

private:
    void UpdateEntries();
    void UpdateSibling();
    void GatherIcons();
    bool IsShownIcon(const Node& child) const;

    Description description;
    Ref<Node> groupTransform;
    std::vector<Ref<Aux_ItemBase>> auxItems;
    Ref<EntryPile> pile;
    EntryPile::Icons placed;  // at the last layout; only compared
};

class MainAux_LeftController : public SideBar {
public:
    MainAux_LeftController();
};

class MainAux_RightController : public SideBar {
public:
    MainAux_RightController();
};

}
