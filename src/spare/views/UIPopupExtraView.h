#pragma once
#include <typeindex>
#include <utility>

#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/scene/Component.h"

namespace Game {

struct IUIPopupExtraView {
    virtual bool CanShow() = 0;
    virtual ~IUIPopupExtraView() = default;
};

// The base of an optional view inside a pop-up, such as an offer. Its feature calls CheckExtraViewOpenState when the
// offer may have ended, and the pop-ups that show it refresh. An override of OnCreate must call this one.
class UIPopupExtraView : public Component, public IUIPopupExtraView {
public:
    virtual void Init() = 0;
    void OnViewCanNotShow(Callback<> refreshAction) { onViewCanNotShow = std::move(refreshAction); }

    // Returns true, after telling the pop-up, if the view is active although it can no longer be shown.
    bool CheckOpenState();
    // Checks every view of exactly that class, the oldest first.
    template <class T>
    static bool CheckExtraViewOpenState() {
        return CheckAll(typeid(T));
    }

    void OnCreate() override;

private:
    static bool CheckAll(std::type_index type);
    Callback<> onViewCanNotShow;
};

}
