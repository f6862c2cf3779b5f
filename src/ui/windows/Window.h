#pragma once
// The base of every window class. Its template argument is what the window is opened with.
//
//   struct LetterArgs {
//       std::string text;
//       ResList rewards;
//   };
//   class UIPopupLetterController : public Window<LetterArgs> {
//       void PrivateAwake() override { BindClick("Root/Take", [this] { Take(); }); }
//       void OnOpen() override {
//           Child<Text>("Root/Hint").SetText(args.text);
//           Child<RewardRow>("Root/Rewards").Show(args.rewards);
//       }
//   };
//
//   feature.Window<UIPopupLetterController>(UINameConst::UIPopupLetter, {.text = "Dear neighbour"});
//   UIManager::Open<UIPopupLetterController>({.text = letter.text, .rewards = letter.gifts});
//
// The arguments given at registration are a sample: a test opens every window with its sample and checks the texts. A
// window without arguments derives from Window<>. The close button of the view's <Window> works without any code.
#include <memory>

#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"

namespace Game {

struct NoArgs {};

template <class Arguments = NoArgs>
class Window : public UIWindowController {
public:
    using Args = Arguments;
    using Registrar = UIManager;  // for Feature::Window, which lies in a lower storey

protected:
    // Fills the window from `args`. It runs on every opening, also when the window is open already.
    virtual void OnOpen() {}

    Args args{};  // the defaults, when the window was opened by its path alone

private:
    void OnOpenWindow(const Value::List& objs) final {
        auto given = objs.empty() ? nullptr : objs[0].As<std::shared_ptr<Args>>();
        if (!given && !objs.empty()) Log::Error("{0} was opened with arguments of another type", WindowName());
        args = given ? std::move(*given) : Args{};
        OnOpen();
    }
};

}
