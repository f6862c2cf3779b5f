// What the server has to tell the player: mails, announcements and coupons.
#include "framework/Feature.h"
#include "framework/Presence.h"
#include "framework/SceneHooks.h"
#include "game/economy/UserData.h"
#include "game/post/DeepLinkModel.h"
#include "game/post/MailDataModel.h"
#include "game/post/NewEventModel.h"
#include "home/post/CouponPresenter.h"
#include "home/post/MailWindows.h"
#include "home/post/UIPopupCompensateController.h"
#include "home/post/UIPopupNewEventController.h"
#include "liveops/slots/HomeSlots.h"
#include "platform/assets/Assets.h"
#include "platform/data/JsonValue.h"
#include "platform/time/Timers.h"
#include "protocol/mail.pb.h"
#include "protocol/others.pb.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/PluginEvents.h"
#include "sdk/storage/SaveComparison.h"
#include "services/localization/LocalizationManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

const SystemMail* FindGiftLetter() {
    const SystemMail* latest = nullptr;
    for (const auto& [id, mail] : MailDataModel::Instance().Mails())
        if (!mail.Rewards().empty()) latest = &mail;
    return latest;
}

class MailBoxEntrance : public MailEntrance {
    bool HasNoReadMails() const override { return MailDataModel::Instance().HasNoReadMails(); }
    int MailCount() const override { return static_cast<int>(MailDataModel::Instance().Mails().Count()); }
    Letter GiftLetter() const override {
        const SystemMail* letter = FindGiftLetter();
        return letter ? Letter{letter->Mail->mail_id(), MailDataModel::GetSystemMailTitle(*letter)} : Letter();
    }
    void OpenGiftLetter() override {
        if (const SystemMail* letter = FindGiftLetter()) UIPopupMailController::Open(*letter);
    }
    void OpenList() override { UIPopupMailListController::Open(); }
    void OpenUnreadMail() override { UIPopupMailController::CanShowUI(); }
};

class ServerAnnouncement : public AnnouncementState {
    bool IsReadyToShow() const override {
        return NewEventModel::Instance().GetOpenState() && NewEventModel::Instance().webImage;
    }
};

SystemMail SampleMail() {
    auto mail = std::make_shared<Protocol::Mail>();
    mail->mutable_mail_info()->set_title(Localized("UI_compensate_title"));
    mail->mutable_mail_info()->set_message(Localized("UI_compensate_text"));
    for (int id : {UserData::Coin, UserData::Diamond, UserData::Energy, UserData::Infinity_Energy}) {
        auto* reward = mail->add_rewards();
        reward->set_reward_id(static_cast<uint32_t>(id));
        reward->set_reward_value(7200);
    }
    return {mail};
}

// Stands in for what the server sends.
NoArgs SampleAnnouncement() {
    auto news = std::make_shared<Protocol::Announcement>();
    news->set_msg_text(Localized("UI_compensate_text") + "\n" + Localized("UI_welcome_back_text"));
    constexpr uint32_t aDay = 86'400;
    news->set_cd_seconds(aDay);
    NewEventModel::Instance().Data = news;
    NewEventModel::Instance().webImage = Assets::Load<Texture>("UI/Basic/Login/logo");
    return {};
}

void OnDeepLink(const Sdk::DeepLinkEvent& link) {
    Log::Info("DeepLinkEvent : path = {0} title = {1} content = {2}", link.route, link.title, link.content);
    DeepLinkModel::Instance().OnWorking(link);
    // Afterwards the link's raw text is saved too, and has to go with the code.
    if (CouponPresenter::IsPlaying()) After(Presence::Owner(), 0, [] { DeepLinkModel::Instance().TryClaimCoupon(); });
}

void FetchPost() {
    MailDataModel::Instance().RequestMailList();
    DeepLinkModel::Instance().TryClaimCoupon();
}

}

void AddPost(Feature& feature) {
    feature.Window<UIPopupMailController>(UINameConst::UIPopupMail, SampleMail);
    feature.Window<UIPopupMailListController>(UINameConst::UIPopupMailList);
    feature.Window<UIPopupCompensateController>(UINameConst::UIPopupCompensate);
    feature.Window<UIPopupNewEventController>(UINameConst::UIPopupNewEvent, SampleAnnouncement);
    feature.Provide<MailBoxEntrance>();
    feature.Provide<ServerAnnouncement>();

    feature.OnLoad(LoadStep::UpdateInfo, [] { NewEventModel::Instance().GetUpdateInfo(); });
    feature.OnLoad(LoadStep::Coupon, [] { DeepLinkModel::Instance().TryClaimCoupon(); });
    SceneHooks::Instance().homeEntered.Add(HomeStep::Mail, FetchPost);
    SceneHooks::Instance().homeReturned.Add(HomeStep::Mail, FetchPost);
    SaveComparison::Instance().done.Add([] {
        if (!Presence::IsThere()) return;
        MailDataModel::Instance().ClaimPostponed();
        FetchPost();
    });
    Sdk::EventManager::Subscribe<Sdk::DeepLinkEvent>(OnDeepLink);
    DeepLinkModel::Instance().couponAnswered.Add([] { CouponPresenter::Instance().ShowWhenFree(); });

    feature.ScriptKey("mails", [] { return MailDataModel::Instance().Mails().Count(); });
    feature.ScriptKey("announcement", [] { return AnnouncementState::Get().IsReadyToShow(); });
}

}
