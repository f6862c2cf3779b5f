#include <ranges>

#include "config/global/GuideTables.h"
#include "debug/inspector/InspectedClass.h"
#include "events/kit/model/TimedEvent.h"
#include "framework/Feature.h"
#include "game/economy/EnergyModel.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/board/MergeBoardItem.h"
#include "game/orders/model/BaseOrderManager.h"
#include "game/orders/strip/BaseOrderArea.h"
#include "game/orders/strip/BaseOrderController.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/ScrollView.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "platform/widgets/Toggle.h"
#include "sdk/storage/records/Game.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Order.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"

// --- Plain structs, which become records with these fields

namespace Platform {

namespace {

template <class T, auto note>
const FieldList& ListFields() {
    static const FieldList list(
        sizeof(T), alignof(T), [](void* place) { note(*new (place) T()); },
        [](void* value) { static_cast<T*>(value)->~T(); });
    return list;
}

}

template <>
const FieldList& FieldsOf<Vec2>() {
    return ListFields<Vec2, [](const Vec2& vector) {
        NoteField("x", &vector.x);
        NoteField("y", &vector.y);
    }>();
}

template <>
const FieldList& FieldsOf<Color>() {
    return ListFields<Color, [](const Color& color) {
        NoteField("r", &color.r);
        NoteField("g", &color.g);
        NoteField("b", &color.b);
        NoteField("a", &color.a);
    }>();
}

template <>
const FieldList& FieldsOf<TextStyle>() {
    return ListFields<TextStyle, [](const TextStyle& style) {
        NoteField("font", &style.font);
        NoteField("size", &style.size);
        NoteField("outline", &style.outline);
        NoteField("characterSpacing", &style.characterSpacing);
        NoteField("lineSpacing", &style.lineSpacing);
        NoteField("align", &style.align);
        NoteField("alignV", &style.alignV);
        NoteField("wraps", &style.wraps);
        NoteField("shrinkTo", &style.shrinkTo);
    }>();
}

template <>
const FieldList& FieldsOf<Game::MergeBoard::Grid>() {
    return ListFields<Game::MergeBoard::Grid, [](const Game::MergeBoard::Grid& grid) {
        NoteField("id", &grid.id);
        NoteField("oldId", &grid.oldId);
        NoteField("state", &grid.state);
        NoteField("cd", &grid.cd);
        NoteField("isAnim", &grid.isAnim);
    }>();
}

}

namespace Game {

namespace {

void AddWidgets(Feature& feature) {
    feature.Add(InspectedClass::Of<Component>({{"enabled", &Component::IsEnabled, &Component::SetEnabled}}));
    feature.Add(InspectedClass::Of<Drawable>({
        {"color", &Drawable::GetColor, &Drawable::SetColor},
        {"catchesTouches", &Drawable::catchesTouches},
    }));
    feature.Add(InspectedClass::Of<Text>({
        {"text", &Text::GetText, &Text::SetText},
        {"style", &Text::Style, &Text::SetStyle},
    }));
    feature.Add(InspectedClass::Of<Image>({
        {"sprite", [](const Image& image) { return image.GetSprite() ? image.GetSprite()->name : ""; }},
        {"fill", &Image::FillKind},
        {"fillAmount", &Image::FillAmount, &Image::SetFillAmount},
        {"keepsAspect", &Image::keepsAspect},
    }));
    feature.Add(InspectedClass::Of<Control>({{"interactable", &Control::Interactable, &Control::SetInteractable}}));
    feature.Add(InspectedClass::Of<Slider>({
        {"value", &Slider::Value, &Slider::SetValue},
        {"min", &Slider::Min, &Slider::SetMin},
        {"max", &Slider::Max, &Slider::SetMax},
    }));
    feature.Add(InspectedClass::Of<Toggle>({{"on", &Toggle::IsOn, &Toggle::SetOn}}));
    feature.Add(InspectedClass::Of<ScrollView>({
        {"position", &ScrollView::Position, &ScrollView::SetPosition},
        {"velocity", &ScrollView::Velocity, &ScrollView::SetVelocity},
    }));
    feature.Add(InspectedClass::Of<Canvas>({{"order", &Canvas::Order, &Canvas::SetOrder}}));
    feature.Add(InspectedClass::Of<CanvasGroup>({
        {"alpha", &CanvasGroup::Alpha, &CanvasGroup::SetAlpha},
        {"interactable", &CanvasGroup::IsInteractable, &CanvasGroup::SetInteractable},
        {"catchesTouches", &CanvasGroup::CatchesTouches, &CanvasGroup::SetCatchesTouches},
    }));
}

void AddWindows(Feature& feature) {
    feature.Add(InspectedClass::Of<UIWindow>({
        {"path", &UIWindow::WindowName},
        {"isOpen", &UIWindow::IsWindowOpened},
        {"type", [](const UIWindow& window) { return window.m_WindowType; }},
        {"layer", [](const UIWindow& window) { return window.uiWindowLayer; }},
    }));
    feature.Add(InspectedClass::Of<UIManager>({
        {"shownWindows",
         [](const UIManager& manager) {
             std::vector<std::string> paths;
             for (const UIWindow* window : manager.ShownWindows()) paths.push_back(window->WindowName());
             return paths;
         }},
        {"canShowOtherWindows", &UIManager::CanShowOtherWindows},
        {"extraSiblingIndex", &UIManager::extraSiblingIndex},
    }));
    feature.Add(InspectedClass::Of<AutoPopUpUIQueue>({
        {"isRunning", &AutoPopUpUIQueue::IsRunning},
        {"customCount", &AutoPopUpUIQueue::CustomCount},
    }));
    feature.Add(InspectedClass::Of<GuideSubSystem>({
        {"currentConfig", &GuideSubSystem::CurrentConfig},
        {"isShowingGuide", &GuideSubSystem::IsShowingGuide},
    }));
}

void AddBoard(Feature& feature) {
    feature.Add(InspectedClass::Of<MergeManager>({
        {"currentBoard", &MergeManager::MergeBoardID1},
        {"storageBoard", &MergeManager::storageBoard},
    }));
    feature.Add(InspectedClass::Of<MergeBoard>({
        {"boardId", &MergeBoard::BoardId},
        {"selectIndex", &MergeBoard::SelectIndex, [](MergeBoard& board, int index) { board.SelectFocus(index); }},
        {"activeIndex", &MergeBoard::ActiveIndex},
        {"gridSize", &MergeBoard::GridSize},
        {"mergeTipList", &MergeBoard::MergeTipList},
        {"grids", &MergeBoard::Grids},
    }));
    feature.Add(InspectedClass::Of<MergeBoardItem>({
        {"id", &MergeBoardItem::Id},
        {"state", &MergeBoardItem::State},
        {"index", &MergeBoardItem::Index},
        {"record", [](const MergeBoardItem& item) { return item.Record().get(); }},
    }));
}

void AddOrders(Feature& feature) {
    feature.Add(InspectedClass::Of<BaseOrderManager>({
        {"isOpenDebugModule", &BaseOrderManager::IsOpenDebugModule},
        {"storage", [](BaseOrderManager&) { return &SavedOrders(); }},
    }));
    feature.Add(InspectedClass::Of<BaseOrderController>({
        {"isMoving", &BaseOrderController::IsMoving},
        {"orderIds",
         [](const BaseOrderController& strip) {
             std::vector<std::string> ids;
             for (const BaseOrderArea* card : strip.OrderAreas()) ids.emplace_back(card->OrderOnlyId());
             return ids;
         }},
    }));
    feature.Add(InspectedClass::Of<BaseOrderArea>({
        {"order", [](const BaseOrderArea& card) { return card.Order().get(); }},
        {"isComplete", &BaseOrderArea::IsComplteTask},
        {"isDelivering", &BaseOrderArea::IsDelivering},
    }));
}

InspectedFieldOf<UserData> Amount(const char* name, int id) {
    return {name, [id](const UserData& data) { return data.GetRes(id); },
            [id](UserData& data, int amount) { data.SetRes(id, amount, {}); }};
}

void AddBelongings(Feature& feature) {
    feature.Add(InspectedClass::Of<UserData>({
        Amount("coins", UserData::Coin),
        Amount("gems", UserData::Diamond),
        Amount("exp", UserData::Exp),
        Amount("bagTokens", UserData::BagToken),
    }));
    feature.Add(InspectedClass::Of<EnergyModel>({
        {"energy", &EnergyModel::EnergyNumber, [](EnergyModel& model, int energy) { model.SetEnergy(energy); }},
        {"maxEnergy", &EnergyModel::MaxEnergyNum},
        {"msToNext", &EnergyModel::LeftAutoAddEnergyTime},
        {"unlimitedMs", &EnergyModel::EnergyUnlimitedLeftTime, &EnergyModel::SetEnergyUnlimitedTimeDirectly},
    }));
}

// --- Events

// Everything that the save keeps under the id of the event's run.
bool InspectRecords(Inspector& inspector, const TimedEvent& event) {
    const std::string run = event.RunOfRecord();
    if (run.empty()) return false;
    auto isRun = [&run](const void* key) {
        const std::string& text = *static_cast<const std::string*>(key);
        return text == run || text == "Activity_" + run;
    };
    auto belongsToRun = [isRun](const void* record, const FieldType& type) {
        for (const char* key : {"activityId", "activityKey"})
            if (const Platform::FieldInfo* id = type.fields().Find(key); id && isRun(id->In(record))) return true;
        return false;
    };
    bool hasChanged = false;
    StorageHome& home = SavedHome();
    for (const Platform::FieldInfo& field : Platform::FieldsOf<StorageHome>()) {
        void* place = field.In(&home);
        const FieldType& type = *field.type;
        if (type.kind == Platform::FieldKind::Maybe && type.element->kind == Platform::FieldKind::Record) {
            void* record = type.target(place);
            if (record && belongsToRun(record, *type.element))
                hasChanged |= inspector.Inspect(field.key.data(), record, *type.element);
        } else if (type.kind == Platform::FieldKind::Map && type.key->kind == Platform::FieldKind::Text) {
            for (size_t i : std::views::iota(size_t{0}, type.count(place)))
                if (isRun(type.keyAt(place, i)))
                    hasChanged |= inspector.Inspect(field.key.data(), type.at(place, i), *type.element);
        }
    }
    return hasChanged;
}

void AddEvents(Feature& feature) {
    InspectedClass events = InspectedClass::Of<TimedEvent>({
        {"phase", &TimedEvent::Phase},
        {"activityId", [](const TimedEvent& event) { return event.ActivityId; }},
        {"startTime", [](const TimedEvent& event) { return event.StartTime; }},
        {"endTime", [](const TimedEvent& event) { return event.EndTime; }},
        {"secondsLeft", [](const TimedEvent& event) { return static_cast<int>(event.GetActivityLeftTime() / 1000); },
         &TimedEvent::SetTempEndTime},
        {"unlockLevel", &TimedEvent::UnlockLevel},
    });
    events.fields.push_back({"records", [](Inspector& inspector, void* event) -> InspectedField::Write {
                                 if (!InspectRecords(inspector, *static_cast<TimedEvent*>(event))) return {};
                                 return [] {};
                             }});
    feature.Add(std::move(events));
}

}

void AddInspectedClasses(Feature& feature) {
    AddWidgets(feature);
    AddWindows(feature);
    AddBoard(feature);
    AddOrders(feature);
    AddBelongings(feature);
    AddEvents(feature);
}

}
