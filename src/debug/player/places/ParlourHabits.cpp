// Teaches the simple player Winter Parlour: it visits the barn whenever its ribbons buy something, and goes back to the
// lane afterwards.
#include "debug/player/Belongings.h"
#include "debug/player/SimplePlayer.h"
#include "debug/script/ScriptWorld.h"
#include "decoration/room/model/RoomManager.h"
#include "decoration/world/model/DecoManager.h"
#include "events/errands/parlour/ThemeDecorationModel.h"
#include "events/errands/parlour/UIThemeDecorationShopController.h"
#include "events/kit/views/EventSkins.h"
#include "framework/Feature.h"
#include "framework/SceneFsm.h"
#include "game/economy/UserData.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

constexpr std::string_view HomeScreen = UINameConst::UIMainHome;
constexpr const char* Shelves = "Root/Scroll View/Viewport/Content";

bool IsInBarn() {
    return SceneFsm::IsAtHome() && !DecoManager::Instance().IsInWorld &&
           RoomManager::Instance().GetRoomId() == ThemeDecorationModel::ActivityRoomId;
}

// What furnishing the barn brings comes after the shop has closed.
ResList ExperienceOfFurniture() {
    constexpr int ofOneNode = 20;
    return IsInBarn() ? ResList{{UserData::Exp, ofOneNode}} : ResList();
}

bool AcceptInvitation(SimplePlayer& player) {
    const std::string start = EventSkins::PathOf(UINameConst::UIPopupThemeDecorationStart, Parlour().SkinName());
    if (!player.TakeUp("went to the parlour", start)) return false;
    player.Wait(1.5);  // for the camera
    return true;
}

Node* FindButtonInSight() {
    auto* shop = UIManager::Opened<UIThemeDecorationShopController>();
    for (Node* shelf : shop->Child(Shelves).Children()) {
        Node* things = shelf->IsActive() ? shelf->Find("ItemGroup") : nullptr;
        if (!things) continue;
        for (Node* card : things->Children())
            if (Node* button = card->Find("Normal/ButtonBuy");
                button && button->IsActive() && ScriptWorld::IsFree(*button))
                return button;
    }
    return nullptr;
}

bool SpendRibbons(SimplePlayer& player) {
    auto* shop = UIManager::Opened<UIThemeDecorationShopController>();
    if (!shop || player.FrontWindow() != shop) return false;
    player.Wait(3);  // the next shelf may be unwrapped
    shop = UIManager::Opened<UIThemeDecorationShopController>();
    Node* button = shop && player.FrontWindow() == shop ? FindButtonInSight() : nullptr;
    if (!button) return false;
    const int id = ParseNumber<int>(button->Parent()->Parent()->Name()).value_or(0);
    const auto* thing = Config::ThemeDecorationConfigManager::Instance().StoreItemList.Find(id);
    Booking booking;
    if (thing->Type == Config::ThemeDecorationStoreItemType::MergeItem)
        booking.change = CountRewards(ResData::FromLists(thing->RewardId, thing->RewardNum));
    player.Press(Format("bought {0} for ribbons", id), *button, booking);
    if (!Parlour().IsBought(id)) player.Fail("it was not sold");
    player.Wait(SimplePlayer::Patience);
    return true;
}

// A piece that stands there already is sold in another look. The bar of looks then has no cross.
bool ChooseLook(SimplePlayer& player) {
    constexpr auto choose = "Root/Views/UIDecorationMain/SelectUI/SelectFurnituresGroup/SureSelectButton";
    if (!IsInBarn() || !player.CanPress(HomeScreen, choose)) return false;
    player.Wait(SimplePlayer::Patience);  // It may still be sliding in.
    if (!player.CanPress(HomeScreen, choose)) return false;
    return player.Press("chose a look for the parlour", HomeScreen, choose, {});
}

bool VisitBarn(SimplePlayer& player) {
    const std::string icon = "Root/Views/MainGroup/LeftGroup/Viewport/Content/Dc_HomeThemeDecoration";
    if (Parlour().CountAffordable() == 0 || !SceneFsm::IsAtHome() || !player.CanPress(HomeScreen, icon)) return false;
    player.Press("visited the parlour", HomeScreen, icon, {});
    player.Wait(2);
    return true;
}

bool LeaveBarn(SimplePlayer& player) {
    constexpr auto back = "Root/BottomGroup/Middle/Return";
    if (!IsInBarn() || Parlour().CountAffordable() > 0 || !player.CanPress(HomeScreen, back)) return false;
    player.Press("left the parlour", HomeScreen, back, {});
    player.Wait(2);
    return true;
}

}

void AddParlourHabits(Feature& feature) {
    feature.Add(PossiblePrize{ExperienceOfFurniture});
    feature.Add(PlayerShow{IsInBarn});  // its story, and the furniture that takes its place
    feature.Add(PlayerDuty{"parlour invitations", AcceptInvitation});
    feature.Add(PlayerDuty{"ribbons spent", SpendRibbons});
    feature.Add(PlayerDuty{"looks chosen", ChooseLook});
    feature.Add(PlayerHabit{"parlour visits", HomeScreen, 400, VisitBarn});
    feature.Add(PlayerHabit{"ways back from the parlour", HomeScreen, 400, LeaveBarn});
}

}
