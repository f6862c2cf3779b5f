#include "events/errands/parlour/UIThemeDecorationShopController.h"

#include <algorithm>

#include "events/errands/parlour/ThemeDecorationEvents.h"
#include "events/kit/guides/WindowLessons.h"
#include "events/kit/views/EventNotice.h"
#include "events/kit/views/EventSkins.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "platform/animation/Animator.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Layout.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/ScrollView.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizationManager.h"
#include "services/view/PlayAnimation.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

namespace {

constexpr std::string_view List = "Root/Scroll View", Viewport = "Root/Scroll View/Viewport",
                           Shelves = "Root/Scroll View/Viewport/Content",
                           ShelfTemplate = "Root/Scroll View/Viewport/Content/TagGroup";
constexpr int ThingOfLesson = 102;

bool IsFurniture(const ThemeDecorationModel::Thing& thing) {
    return thing.Type == Config::ThemeDecorationStoreItemType::BuildItem;
}

void ShowGoods(const ThemeDecorationModel::Thing& thing, Node& state) {
    const std::string atlas = "ThemeDecorationllllll" + Parlour().SkinName() + "Atlas";
    const ResData goods =
        IsFurniture(thing) ? ResData() : WhatArrives(ResData::FromLists(thing.RewardId, thing.RewardNum)).front();
    state.Child<Image>("Icon").SetSprite(IsFurniture(thing) ? Assets::FindSprite(atlas, thing.Image)
                                                            : UserData::GetResourceIcon(goods.id));
    state.Child("Icon/Text").SetActive(goods.count > 1);
    state.Child<Text>("Icon/Text").SetText(Utils::FormatNumber(goods.count));
}

}

void UIThemeDecorationShopController::PrivateAwake() {
    BindClick("Root/ButtonClose", [this] { OnCloseClicked(); });
    BindClick("Root/ButtonHelp", [] {
        UIManager::Instance().OpenHomeWindow(
            EventSkins::PathOf(UINameConst::UIThemeDecorationHelp, Parlour().SkinName()));
    });
    BindClick("Root/PlayButton", [this] { AnimCloseWindow(&EventNotice::GoToBoard); });
    Child(ShelfTemplate).SetActive(false);
    EventEnum::ThemeDecorationScoreChange.Listen({this, [this](int) { ShowThings(); }});
    EventEnum::ThemeDecorationBuyStoreItem.Listen({this, [this](int) {
                                                       ShowThings();
                                                       UnwrapNext();
                                                   }});
}

void UIThemeDecorationShopController::OnOpen() {
    constexpr double untilUnwrapping = 0.3;
    if (cards.empty())
        for (const auto& shelf : Config::ThemeDecorationConfigManager::Instance().StoreLevelList) MakeShelf(shelf);
    ShowThings();
    const int current = Parlour().GetCurStoreLevel().Id;
    const bool isUnwrapped = Parlour().Storage().unLockStoreLevel.Contains(current);
    RebuildNow(Child(Shelves));
    Child<ScrollView>(List).SetContentPosition({0, PlaceOf(isUnwrapped ? current : current - 1)});
    TeachAfter(*this, untilUnwrapping, [this] {
        UnwrapNext();
        if (!unwrapping.IsRunning()) Teach();
    });
}

// --- The shelves

void UIThemeDecorationShopController::MakeShelf(const ThemeDecorationModel::Shelf& shelf) {
    Node& model = Child(ShelfTemplate);
    Node& group = *Node::Copy(model, model.Parent());
    group.SetActive(!shelf.StoreItemList.empty());
    group.Child<Text>("Title/Text").SetText(Localized("parlour_level", Utils::FormatNumber(shelf.Id)));
    Node& card = group.Child("ItemGroup/Item");
    card.SetActive(false);
    for (int id : shelf.StoreItemList) {
        Node& copy = *Node::Copy(card, card.Parent());
        copy.SetName(std::to_string(id));
        copy.SetActive(true);
        cards[id] = &copy;
    }
}

void UIThemeDecorationShopController::ShowThings() {
    Child<Text>("Root/NumGroup/Text").SetText(Utils::FormatNumber(Parlour().GetScore()));
    const auto& sheets = Config::ThemeDecorationConfigManager::Instance();
    for (const auto& shelf : sheets.StoreLevelList)
        for (int id : shelf.StoreItemList)
            if (auto card = cards.find(id); card != cards.end())
                ShowThing(shelf, *sheets.StoreItemList.Find(id), *card->second);
}

void UIThemeDecorationShopController::ShowThing(const ThemeDecorationModel::Shelf& shelf,
                                                const ThemeDecorationModel::Thing& thing, Node& card) {
    const ThemeDecorationModel& parlour = Parlour();
    const bool isOpen = shelf.Id <= parlour.GetCurStoreLevel().Id, isBought = parlour.IsBought(thing.Id);
    const bool isWrapped = !isOpen || !parlour.Storage().unLockStoreLevel.Contains(shelf.Id);
    const bool canPay = parlour.GetScore() >= thing.Price;
    const struct {
        const char *name, *button;
        bool isShown;
    } states[] = {{"Normal", "ButtonBuy", !isWrapped && !isBought && canPay},
                  {"NoMoney", "NoButtonBuy", !isWrapped && !isBought && !canPay},
                  {"Finish", nullptr, isBought},
                  {"Lock", nullptr, isWrapped}};
    for (const auto& state : states) {
        Node& node = card.Child(state.name);
        node.SetActive(state.isShown);
        if (!state.isShown) continue;
        ShowGoods(thing, node);
        if (state.button) node.Child(state.button).Child<Text>("Text").SetText(Utils::FormatNumber(thing.Price));
    }
    Node* buy = BindClick(
        "Normal/ButtonBuy", [this, &thing] { Buy(thing); }, &card);
    if (thing.Id == ThingOfLesson)
        GuideSubSystem::Instance().RegisterTarget(ThemeDecorationExchange, buy, {.topLayers = {&card.Child("Normal")}});
}

// The step at the entry icon leads on to this one, which gives up while its thing is wrapped or too dear. It comes
// again once the thing can be had.
void UIThemeDecorationShopController::Teach() {
    const auto card = cards.find(ThingOfLesson);
    if (card == cards.end()) return DropGuideStepAt({ThemeDecorationExchange});  // it has no target
    const Config::Ints& shelf = Parlour().GetCurStoreLevel().StoreItemList;
    if (!std::ranges::count(shelf, ThingOfLesson)) return;
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (card->second->Child("Normal").IsActive() && !guide.IsShowingGuide() &&
        guide.isFinished(ThemeDecorationEntrance))
        guide.Trigger(ThemeDecorationExchange);
}

void UIThemeDecorationShopController::Buy(const ThemeDecorationModel::Thing& thing) {
    if (!Parlour().BuyStoreItem(thing)) return;
    if (IsFurniture(thing)) AnimCloseWindow({&Parlour(), [&thing] { Parlour().Install(thing); }});
}

// --- Unwrapping

float UIThemeDecorationShopController::PlaceOf(int shelf) const {
    constexpr float title = 78, row = 306;
    constexpr int thingsInRow = 3;
    float place = 0;
    for (const auto& each : Config::ThemeDecorationConfigManager::Instance().StoreLevelList) {
        if (each.Id >= shelf) break;
        const int rows = (static_cast<int>(each.StoreItemList.size()) + thingsInRow - 1) / thingsInRow;
        if (rows > 0) place += title + row * static_cast<float>(rows);
    }
    return std::clamp(place, 0.f, std::max(0.f, Child(Shelves).Size().y - Child(Viewport).Size().y));
}

// The reward window has its turn first: the purchase is told again when it has closed.
void UIThemeDecorationShopController::UnwrapNext() {
    const bool isDue = !Parlour().Storage().unLockStoreLevel.Contains(Parlour().GetCurStoreLevel().Id);
    if (isDue && IsInFront() && !unwrapping.IsRunning()) unwrapping = Start(this, Unwrap());
}

Routine UIThemeDecorationShopController::Unwrap() {
    constexpr float scrollSeconds = 0.5f;
    constexpr double apart = 1;
    const ThemeDecorationModel::Shelf& shelf = Parlour().GetCurStoreLevel();
    ScrollView& list = Child<ScrollView>(List);
    list.settings.vertical = false;
    list.Stop();
    Tween::MoveAnchored(Child(Shelves), {0, PlaceOf(shelf.Id)}, scrollSeconds);
    co_await Seconds(scrollSeconds);
    Parlour().Storage().unLockStoreLevel.Add(shelf.Id);
    ShowThings();
    for (int id : shelf.StoreItemList) cards.at(id)->Child("Lock").SetActive(true);
    for (int id : shelf.StoreItemList) {
        Node* wrap = &cards.at(id)->Child("Lock");
        XUtility::PlayAnimation(wrap->Get<Animator>(), "open", {wrap, [wrap] { wrap->SetActive(false); }});
        co_await Seconds(apart);
    }
    list.settings.vertical = true;
    Teach();
}

}
