#pragma once
#include <map>

#include "events/errands/parlour/ThemeDecorationModel.h"
#include "events/kit/views/EventWindow.h"
#include "platform/time/Routine.h"

namespace Game {

// Nell's shelves, one below the other. Those to come are still wrapped; the window unwraps each when its turn has come.
class UIThemeDecorationShopController : public EventWindow<> {
    void PrivateAwake() override;
    void OnOpen() override;

    void MakeShelf(const ThemeDecorationModel::Shelf& shelf);
    void ShowThings();
    void Teach();
    void ShowThing(const ThemeDecorationModel::Shelf& shelf, const ThemeDecorationModel::Thing& thing, Node& card);
    void Buy(const ThemeDecorationModel::Thing& thing);

    float PlaceOf(int shelf) const;  // of the content, when that shelf is the first in sight
    void UnwrapNext();
    Routine Unwrap();

    std::map<int, Ref<Node>> cards;  // by thing
    RoutineHandle unwrapping;
};

}
