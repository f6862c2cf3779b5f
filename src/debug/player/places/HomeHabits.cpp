// How the simple player answers what the home screen asks, and reads its letters.
#include "debug/player/places/HomeHabits.h"

#include "debug/player/SimplePlayer.h"
#include "framework/Feature.h"
#include "framework/SceneFsm.h"
#include "game/post/MailDataModel.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

// The back key would only put the question off until tomorrow.
bool DeclineToRate(SimplePlayer& player) {
    return player.TakeUp("closed the rating", UINameConst::UIPopupRateUs, "Root/ButtonClose");
}

bool OpenMailbox(SimplePlayer& player) {
    constexpr std::string_view home = UINameConst::UIMainHome,
                               mailbox = "Root/Views/MainGroup/TopGroup/Layout/ButtonMail";
    if (MailDataModel::Instance().Mails().IsEmpty() || !SceneFsm::IsAtHome() || !player.CanPress(home, mailbox))
        return false;
    return player.Press("opened the mailbox", home, mailbox, {});
}

bool GoHomeForLetter(SimplePlayer& player) {
    return !MailDataModel::Instance().Mails().IsEmpty() && GoHome(player, "went home for a letter");
}

bool ReadLetter(SimplePlayer& player) {
    if (player.TakeUp("took a letter", UINameConst::UIPopupMailList, "Root/MiddleGroup/Viewport/Content/Cell1/Button"))
        return true;
    constexpr auto button = "Root/WindowsGroup/ButtonsGroup/ReplayButton";
    if (!player.IsInFront(UINameConst::UIPopupMail) || !player.CanPress(UINameConst::UIPopupMail, button)) return false;
    Booking gifts;
    for (const auto& [id, mail] : MailDataModel::Instance().Mails())
        gifts.perhaps.push_back(CountRewards(mail.Rewards()));
    return player.Press("read it", UINameConst::UIPopupMail, button, std::move(gifts));
}

}

bool GoHome(SimplePlayer& player, std::string what) {
    constexpr auto wayHome = "Root/BottomGroup/Bttns/BackBtn";
    return GuideSubSystem::Instance().CanBackHome() && player.CanPress(UINameConst::MergeMain, wayHome) &&
           player.Press(std::move(what), UINameConst::MergeMain, wayHome, {});
}

void AddHomeHabits(Feature& feature) {
    feature.Add(PlayerHabit{"went home for a letter", UINameConst::MergeMain, 20, GoHomeForLetter});
    feature.Add(PlayerHabit{"mailbox opened", UINameConst::UIMainHome, 400, OpenMailbox});
    feature.Add(PlayerDuty{"letters read", ReadLetter});
    feature.Add(PlayerDuty{"ratings declined", DeclineToRate});
}

}
