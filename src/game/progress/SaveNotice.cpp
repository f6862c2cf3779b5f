// Tells the player, once in a run, that their progress is not being saved, or that it was lost. That only the server's
// copy is out of date can wait for a calm moment at home.
#include <set>
#include <string>

#include "framework/Feature.h"
#include "framework/SceneFsm.h"
#include "framework/Singleton.h"
#include "platform/App.h"
#include "platform/time/Timers.h"
#include "sdk/storage/ProfileServer.h"
#include "sdk/storage/SaveFile.h"
#include "sdk/storage/StorageManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/popups/Unasked.h"

namespace Game {

namespace {

class SaveNotice : public Singleton<SaveNotice> {
public:
    // A change of scene may close the notice unread, so it comes back until the player has answered it.
    void Check() {
        // Many a disk fails only for a moment, and the next attempt succeeds.
        constexpr int patience = 3;  // seconds
        const bool isFailing = StorageManager::Instance().GetProblem() == StorageManager::Problem::Unwritable;
        secondsFailing = isFailing ? secondsFailing + 1 : 0;
        if (isFailing && secondsFailing <= patience) return;
        const std::string text = WhatToTell();
        if (text.empty() || answered.contains(text) || !CommonUtils::MayTell()) return;
        auto answer = [this, text] {
            answered.insert(text);
            if (text == unreadable) App::RequestQuit();  // Whatever is played now would be lost.
            if (text == notCopied) Sdk::RefusedCopy::Instance().SetTold();
        };
        CommonUtils::OpenCommonConfirmWindow(
            {.DescString = Localized(text),
             .OKCallback = {this, answer},
             .OKButtonText = Localized(text == unreadable ? "question_leave" : "UI_button_ok"),
             .HasCloseButton = false,
             .IsLockSystemBack = true});
    }

private:
    static constexpr auto unreadable = "UI_save_unreadable", notCopied = "UI_save_not_copied";

    static std::string WhatToTell() {
        switch (StorageManager::Instance().GetProblem()) {
            case StorageManager::Problem::Unreadable: return unreadable;
            case StorageManager::Problem::Unwritable: return "UI_save_failed";
            case StorageManager::Problem::None: break;
        }
        if (Sdk::LostSave::Instance().isNews) return "UI_save_lost";
        const bool isCalm = SceneFsm::IsAtHome() && MayOpen(Unasked::Answer);
        return isCalm && Sdk::RefusedCopy::Instance().IsNews() ? notCopied : "";
    }

    std::set<std::string> answered;
    int secondsFailing = 0;
};

}

void AddSaveNotice(Feature& feature) {
    feature.OnInit([] {
        constexpr double interval = 1;  // seconds
        Every(&SaveNotice::Instance(), "check", interval, interval, [] { SaveNotice::Instance().Check(); });
    });
}

}
