#include "home/window/SideBars.h"

#include <algorithm>
#include <ranges>

#include "home/entries/Aux_DailyRv.h"
#include "home/entries/Aux_Mail.h"
#include "home/entries/Aux_SetEntrance.h"
#include "home/entries/PackEntries.h"
#include "home/window/UIHomeMainController.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "platform/scene/Layout.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/ScrollView.h"

namespace Game {

MainAux_LeftController::MainAux_LeftController()
    : SideBar({"Root/Views/MainGroup/LeftGroup/Viewport/Content",
               {{"Root/Views/MainGroup/TopGroup/Layout/ButtonMail", &TypeOf<Aux_Mail>()},
                {"Root/Views/MainGroup/RightGroup/Viewport/Content/ButtonIcebreakingPack", &TypeOf<Aux_IceBreakPack>()},
                {"Root/Views/MainGroup/RightGroup/Viewport/Content/IcebreakingPackRemoveAds",
                 &TypeOf<Aux_IceBreakPackRemoveAds>()},
                {"Root/Views/MainGroup/TopGroup/Layout/ButtonHide", &TypeOf<Aux_SetEntrance>()}},
               EntriesInOrder(EntryPlace::LeftBar)}) {}

MainAux_RightController::MainAux_RightController()
    : SideBar({"Root/Views/MainGroup/RightGroup/Viewport/Content",
               {{"Root/Views/MainGroup/RightGroup/Viewport/Content/DailyGift", &TypeOf<Aux_NewDailyPack>()},
                {"Root/Views/MainGroup/RightGroup/Viewport/Content/ButtonDailyRv", &TypeOf<Aux_DailyRv>()},
                {"Root/Views/MainGroup/RightGroup/Viewport/Content/NewbieGift", &TypeOf<Aux_NewbieGift>()},
                {"Root/Views/MainGroup/RightGroup/Viewport/Content/EnergyGift", &TypeOf<Aux_EnergyPack>()}},
               EntriesInOrder(EntryPlace::RightBar)}) {}

void SideBar::OnCreate() {
    groupTransform = &Child(description.content);
    // Only a drag on an entry scrolls the bar. Below the entries, the finger reaches the lane.
    if (auto* scroll = groupTransform->GetInParents<ScrollView>()) scroll->Child<Image>("").catchesTouches = false;
    pile = &groupTransform->Child<EntryPile>("More");
    pile->spreadChanged.Add({this, &SideBar::GatherIcons});
    Every(this, "RefreshUI", 0, 2, [this] { RefreshUI(); });
}

void SideBar::OnStart() {
    for (auto [path, type] : description.fixedEntries) {
        Node* node = FindObj(path);
        if (!node) {
            Log::Error("FindOrCreate<T> -> Not find '{0}' in {1}", path, GetNode().Name());
            continue;
        }
        Aux_ItemBase* entry = node->Get<Aux_ItemBase>();
        auxItems.push_back(entry ? entry : static_cast<Aux_ItemBase*>(node->Attach(*type)));
    }
    RefreshUI();
    for (const Ref<Aux_ItemBase>& entry : std::vector(auxItems))
        if (entry) entry->Init(mainController());
    UpdateEntries();
    GatherIcons();
}

void SideBar::Show() {
    pile->Close();
    UpdateEntries();
    RefreshUI();
    GatherIcons();
}

void SideBar::Hide() {
    pile->Close();
    GatherIcons();
}

void SideBar::RefreshUI() {
    std::erase_if(auxItems, [](const Ref<Aux_ItemBase>& entry) { return !entry; });
    for (std::string_view key : description.icons) {
        auto* icon = ActivityDynamicEntryManager::Instance().GetDynamicEntryBehaviour<Aux_ItemBase>(key);
        if (icon && !std::ranges::count(auxItems, icon, &Ref<Aux_ItemBase>::Get)) auxItems.push_back(icon);
    }
    pile->ShowDot();
}

void SideBar::UpdateEntries() {
    for (const Ref<Aux_ItemBase>& entry : std::vector(auxItems))  // an entry may cause another to be added
        if (entry) entry->UpdateUI();
}

void SideBar::UpdateSibling() {
    const std::vector<Node*> icons = groupTransform->Children();
    int position = 0;
    for (std::string_view key : description.icons)
        for (Node* icon : icons)
            if (icon->Name() == key) icon->SetSibling(position++);
}

void SideBar::GatherIcons() {
    constexpr size_t places = 6;
    constexpr float column = 112, pitch = 122;
    const bool isOnLeft = groupTransform->Position().x < GetNode().Position().x;
    UpdateSibling();
    pile->GetNode().SetLastSibling();
    placed.clear();
    for (Node* child : groupTransform->Children())
        if (IsShownIcon(*child)) placed.push_back(child);
    pile->Gather(placed, {.places = places, .aside = {isOnLeft ? column : -column, pitch}});
    RebuildNow(*groupTransform);
    pile->FollowLayout();
}

bool SideBar::IsShownIcon(const Node& child) const {
    return child.IsActiveSelf() && &child != &pile->GetNode();
}

// Icons show and hide themselves.
void SideBar::OnLate() {
    auto isShown = [this](const Node* child) { return IsShownIcon(*child); };
    if (!std::ranges::equal(groupTransform->Children() | std::views::filter(isShown), placed)) GatherIcons();
}

}
