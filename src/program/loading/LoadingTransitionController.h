#pragma once
// A full-screen cover for the time that something takes to load. It blocks all touches while it is open.
//
//   LoadingTransitionController::Show({}, {this, &Loader::Progress}, {this, &Loader::Begin});
//   LoadingTransitionController::Hide({this, &Loader::OnUncovered});
#include "platform/core/Callback.h"
#include "ui/windows/Window.h"

namespace Game {

struct LoadingTransitionData {
    Query<float> progressGetter;  // returns 0 to 1
    Callback<> onShowAnimationFinished;
};

class LoadingTransitionController : public Window<LoadingTransitionData> {
public:
    enum class Status { Showing, Loading, Hiding };
    enum class LoadingType { Decoration, Cooking, Dress };
    enum class UIType { Normal };
    struct LoadingTransitionPara {
        LoadingType loadingType = LoadingType::Decoration;
        int MapId = 0;
        UIType uiType = UIType::Normal;
    };

    static void Show(LoadingTransitionPara param, Query<float> progressGetter, Callback<> onShowAnimationFinished);
    // Uncovers the screen as soon as it is fully covered. Does nothing while the window is closed.
    static void Hide(Callback<> onAnimationFinished);

    void OnFixed() override;
    void OnCloseWindow(bool destroy) override;
    bool OnBack() override { return true; }

private:
    void OnOpen() override;

    Status status = Status::Showing;
    bool readyToHide = false;
    Callback<> onHideAnimationFinish;
};

}
