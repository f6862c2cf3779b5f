// Tells the player, once in a run, that their progress is not being saved.
#include "framework/Feature.h"
#include "framework/SceneFsm.h"
#include "framework/Singleton.h"
#include "platform/App.h"
#include "platform/input/Input.h"
#include "platform/time/Timers.h"
#include "sdk/storage/StorageManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

class SaveNotice : public Singleton<SaveNotice> {
public:
    // A change of scene may close the notice unread, so it comes back until the player has answered it.
    void Check() {
        using enum StorageManager::Problem;
        StorageManager::Problem problem = StorageManager::Instance().GetProblem();
        if (problem == None || isAnswered || !SceneFsm::Get() || !SceneFsm::Get()->ClientInited) return;
        if (Input::IsLocked() || UIManager::Instance().GetOpenedWindowByPath(UINameConst::UINotice)) return;
        auto answer = [this, problem] {
            isAnswered = true;
            if (problem == Unreadable) App::RequestQuit();  // Whatever is played now would be lost.
        };
        CommonUtils::OpenCommonConfirmWindow(
            {.DescString = Localized(problem == Unreadable ? "UI_save_unreadable" : "UI_save_failed"),
             .OKCallback = {this, answer},
             .HasCloseButton = false,
             .IsLockSystemBack = true});
    }

private:
    bool isAnswered = false;
};

}

void AddSaveNotice(Feature& feature) {
    feature.OnInit([] {
        constexpr double interval = 1;  // seconds
        Every(&SaveNotice::Instance(), "check", interval, interval, [] { SaveNotice::Instance().Check(); });
    });
}

}
