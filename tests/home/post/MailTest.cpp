#include "ExpectError.h"
#include "game/economy/UserData.h"
#include "game/merge/model/MergeManager.h"
#include "game/post/DeepLinkModel.h"
#include "game/post/MailDataModel.h"
#include "game/post/NewEventModel.h"
#include "game/rewards/RewardRow.h"
#include "home/post/MailWindows.h"
#include "home/post/PostTest.h"
#include "platform/data/Json.h"
#include "platform/data/Preferences.h"
#include "platform/widgets/ScrollView.h"
#include "protocol/error_code.pb.h"
#include "protocol/mail.pb.h"
#include "sdk/storage/records/Common.h"
#include "services/localization/LocalizationManager.h"

using namespace Game;
using namespace Game::UINameConst;

namespace {

constexpr int WelcomeGems = 10, CouponGems = 20;
constexpr const char *MailIcon = "Root/Views/MainGroup/TopGroup/Layout/ButtonMail",
                     *ClaimButton = "Root/WindowsGroup/ButtonsGroup/ReplayButton";

MailDataModel& MailBox() {
    return MailDataModel::Instance();
}

}

using PostTestLong = PostTest;

TEST_F(PostTest, TheWelcomeMailPaysOnceHoweverOftenItIsClaimed) {
    const int before = Gems();
    Press(UIMainHome, MailIcon);
    EXPECT_EQ(TextOf(UIPopupMail, "Root/WindowsGroup/MiddleGroup/TextTitle"), "Welcome to the lane!");
    Server().Add({.path = "/api/mail/claim", .delayMs = 1000});
    Tap(UIPopupMail, "Root/WindowsGroup/CloseButton");
    EXPECT_TRUE(IsOpen(UIWaiting));
    MailBox().ClaimMail("welcome");
    Play("until mails = 0", "run 0.5");
    EXPECT_FALSE(IsOpen(UIWaiting));
    EXPECT_FALSE(IsOpen(UIPopupMail));
    EXPECT_TRUE(IsOpen(UIPopupReward));

    MailBox().ClaimMail("welcome");
    Play("run 1");
    RestartGame();
    Play("run 2", "expect mails = 0");
    EXPECT_EQ(Gems(), before + WelcomeGems);
}

TEST_F(PostTest, TheBackKeyLeavesAMailAtOnceAndItsGiftFollows) {
    const int before = Gems();
    Press(UIMainHome, MailIcon);
    Server().Add({.path = "/api/mail/claim", .delayMs = 5000});
    Play("back", "run 0.1");
    EXPECT_FALSE(IsOpen(UIPopupMail));
    EXPECT_FALSE(IsOpen(UIWaiting));
    Play("until window Home/UIPopupReward 30", "expect mails = 0");
    EXPECT_EQ(Gems(), before + WelcomeGems);
}

TEST_F(PostTest, ALetterShowsWhatItsCardsTurnIntoWithoutAnAlbum) {
    Protocol::Mail mail;
    Protocol::Mail::Reward& cards = *mail.add_rewards();
    cards.set_reward_id(UserData::CardPackageFreeLevel1);
    cards.set_reward_value(2);
    UIPopupMailController::Open({std::make_shared<Protocol::Mail>(mail)});
    const auto gifts = Find(UIPopupMail, "Root/WindowsGroup/RewardGroup").Get<RewardRow>()->Slots();
    ASSERT_EQ(gifts.size(), 1u);
    EXPECT_NE(gifts[0].type, UserData::CardPackageFreeLevel1);
}

TEST_F(PostTest, ALongLetterOpensAtItsFirstLine) {
    Protocol::Mail mail;
    for (int line = 0; line < 60; ++line)
        mail.mutable_mail_info()->mutable_message()->append("A line of the letter.\n");
    UIPopupMailController::Open({std::make_shared<Protocol::Mail>(mail)});
    Play("run 0.6");
    EXPECT_FLOAT_EQ(Find(UIPopupMail, "Root/WindowsGroup/MiddleGroup/TextGroup").Get<ScrollView>()->VerticalPosition(),
                    1);
}

TEST_F(PostTest, ANeighboursThanksComeOnTheSecondDay) {
    Play("option deco-mend 1", "run 95", "clock +34900", "option fetch-mail", "run 1", "expect mails = 1",
         "option board", "clock +1100", "option fetch-mail", "until mails = 2", "run 20",
         "tap Merge/MergeMain Root/BottomGroup/Bttns/BackBtn", "run 4");
    EXPECT_TRUE(Find(UIMainHome, std::string(MailIcon) + "/Call").IsActive()) << "she waits until the player is home";
}

TEST_F(PostTest, ALetterThatSpeaksOfAPlaceWaitsUntilThePlayerHasMendedIt) {
    constexpr int firstRow = 11;
    Play("clock +345600", "option fetch-mail", "run 1", "expect mails = 1");
    Play(Format("option deco-mend {0}", firstRow), "run 95", "option fetch-mail", "run 1", "expect mails = 3");
    EXPECT_TRUE(MailBox().Mails().Has("first_row"));
}

TEST_F(PostTest, InTheRoomsItWaitsForAPieceOfFurniture) {
    Play("option rooms", "run 1", "option home", "until room = 801", "clock +345600", "option fetch-mail", "run 1",
         "expect mails = 1");
    Play("option room-furnish 1", "run 95", "option fetch-mail", "run 1", "expect mails = 3");
    EXPECT_TRUE(MailBox().Mails().Has("first_row"));
}

TEST_F(PostTest, AGiftWhoseAnswerWasLostIsAskedForAtOnce) {
    const int before = Gems();
    Server().Add({.path = "/api/mail/claim", .loseAnswer = true});
    Press(UIMainHome, MailIcon);
    Press(UIPopupMail, ClaimButton);
    EXPECT_EQ(Gems(), before + WelcomeGems);
    EXPECT_THROW(Play("expect texts has We cannot reach"), std::exception);
}

TEST_F(PostTest, AGiftWhoseAnswersWereLostArrivesAfterARestart) {
    const int before = Gems();
    Server().Add({.path = "/api/mail/c", .times = 2, .loseAnswer = true});
    Press(UIMainHome, MailIcon);
    Press(UIPopupMail, ClaimButton);
    Play("expect texts has We cannot reach");
    EXPECT_FALSE(IsOpen(UIPopupMail));
    EXPECT_EQ(Gems(), before);

    for (int start = 0; start < 2; ++start) {
        RestartGame();
        Play("run 2", "expect mails = 0");
        EXPECT_EQ(Gems(), before + WelcomeGems);
    }
}

TEST_F(PostTest, AGiftArrivesThoughTheServerNoLongerHasItsMail) {
    const int before = Gems();
    Server().Add({.path = "/api/mail/claim", .loseAnswer = true});
    Server().Add({.path = "/api/mail/claim", .times = -1, .error = Protocol::HOME_NO_MAIL_ERROR});
    MailBox().ClaimMail("welcome");
    Play("run 130");  // the list comes every minute
    EXPECT_EQ(Gems(), before + WelcomeGems);
}

TEST_F(PostTest, AWithdrawnGiftIsNoMatterOfTheConnection) {
    const int before = Gems();
    Press(UIMainHome, MailIcon);
    Server().Add({.path = "/api/mail/claim", .error = Protocol::HOME_NO_MAIL_ERROR});
    Press(UIPopupMail, ClaimButton);
    Play("expect texts has no longer there", "expect mails = 0");
    EXPECT_FALSE(IsOpen(UIPopupMail));
    EXPECT_EQ(Gems(), before);
}

TEST_F(PostTestLong, ARefusedClaimLeavesTheMailAndPaysNothing) {
    const int before = Gems();
    Server().Add({.path = "/api/mail/claim", .status = 500});
    MailBox().ClaimMail("welcome");
    Play("run 1", "option fetch-mail", "run 1", "expect mails = 1");
    EXPECT_EQ(Gems(), before);
}

TEST_F(PostTestLong, SeveralMailsOpenTheListWhichClosesWithTheLastUnreadOne) {
    Play("server mail Hello", "option fetch-mail", "until mails = 2");
    Press(UIMainHome, MailIcon);
    EXPECT_FLOAT_EQ(Find(UIPopupMailList, "Root/MiddleGroup").Size().y,
                    Find(UIPopupMailList, "Root/MiddleGroup/Viewport/Content").Size().y);  // no higher than its letters
    MailBox().ReadMail("welcome", true);
    Press(UIPopupMailList, "Root/MiddleGroup/Viewport/Content/Cell2/Button");
    EXPECT_EQ(TextOf(UIPopupMail, std::string(ClaimButton) + "/Text"), "OK");
    Press(UIPopupMail, ClaimButton);
    EXPECT_FALSE(IsOpen(UIPopupMailList));
    EXPECT_FALSE(IsOpen(UIPopupReward));
    EXPECT_EQ(Preferences::GetText("MAIL_READ_STATE"), R"({"welcome":true})");
}

TEST_F(PostTestLong, ThereIsOneListRequestAMinute) {
    Play("option fetch-mail", "option fetch-mail", "run 1");
    const int before = Server().CountRequests("GET /api/mail");
    Play("run 61");
    EXPECT_EQ(Server().CountRequests("GET /api/mail"), before + 1);
}

TEST_F(GameTest, AMailSpeaksThePlayersLanguageElseEnglishElseItsOwn) {
    StartGame();
    LocalizationManager::Instance().SetCurrentLocale("de");
    auto mail = std::make_shared<Protocol::Mail>();
    mail->mutable_mail_info()->set_title("default");
    EXPECT_EQ(MailDataModel::GetSystemMailTitle({mail}), "default");
    (*mail->mutable_locale_mail_infos())["en"].set_title("English");
    EXPECT_EQ(MailDataModel::GetSystemMailTitle({mail}), "English");
    (*mail->mutable_locale_mail_infos())["de"].set_title("");
    EXPECT_EQ(MailDataModel::GetSystemMailTitle({mail}), "");
}

TEST_F(PostTest, ACouponPaysOnceAndIsShown) {
    const int before = Gems();
    Play("option coupon HARVEST", "until window Common/UIPopupNotice");
    EXPECT_EQ(Gems(), before + CouponGems);
    Press(UINotice, "Root/ButtonGroup/ButtonNew");
    EXPECT_TRUE(IsOpen(UIPopupReward));
    EXPECT_EQ(CurrencyGroupManager::Instance().GetShown(UserData::Diamond), before);
    Play("run 3", "back", "run 3");
    EXPECT_EQ(CurrencyGroupManager::Instance().GetShown(UserData::Diamond), before + CouponGems);

    Play("option coupon HARVEST", "run 1");
    EXPECT_EQ(Server().CountRequests("/api/coupon"), 2);
    EXPECT_EQ(Gems(), before + CouponGems);
    EXPECT_FALSE(Preferences::Has(DeepLinkModel::QueryKey));
}

TEST_F(PostTest, EachCouponThatWasOpenedBeforeTheGameIsPaid) {
    Server().SetDocument("coupons", R"({"ONE": {"rewards": {"101": 7}}, "TWO": {"rewards": {"101": 90}}})");
    const int before = Gems();
    Play("option logout", "run 2", "option coupon ONE", "option coupon TWO", "option home", "run 2");
    EXPECT_EQ(Gems(), before + 97);
}

TEST_F(PostTest, ACouponThatBringsNothingSaysWhyOnce) {
    auto open = [this](const std::string& code) {
        Play("option coupon " + code, "until window Common/UIPopupNotice");
        const std::string text = TextOf(UINotice, "Root/MiddleGroup/TextHint");
        Press(UINotice, "Root/ButtonGroup/ButtonNew");
        Play("run 2");
        EXPECT_FALSE(IsOpen(UINotice));
        EXPECT_FALSE(IsOpen(UIPopupReward));
        return text;
    };
    const std::string over = Localized("coupon_over"), redeemed = Localized("coupon_redeemed");
    EXPECT_EQ(open("LASTYEAR"), over);
    EXPECT_EQ(open("NOSUCH"), Localized("coupon_unknown"));

    const int before = Gems();
    Server().Add({.path = "/api/coupon", .times = 2, .error = Protocol::COUPON_NO_MORE_ERROR});
    EXPECT_EQ(open("HARVEST"), over);
    DeepLinkModel::Instance().TryClaimCoupon();  // as on each way home
    Play("run 2");
    EXPECT_FALSE(IsOpen(UINotice));
    DeepLinkModel::Instance().TryClaimCoupon();
    Play("until node Common/UIPopupNotice Root/ButtonGroup/ButtonNew");
    EXPECT_EQ(Gems(), before + CouponGems);
    Press(UINotice, "Root/ButtonGroup/ButtonNew");
    Press(UIPopupReward, "Root/getRward");
    Play("run 2");
    EXPECT_EQ(open("HARVEST"), redeemed);
    EXPECT_EQ(Gems(), before + CouponGems);
}

TEST_F(PostTest, ACouponWhoseAnswerWasLostArrivesOnce) {
    const int before = Gems();
    Server().Add({.path = "/api/coupon", .loseAnswer = true});
    Play("option coupon HARVEST", "run 60");
    EXPECT_EQ(Gems(), before + CouponGems);
    Play("run 60");
    EXPECT_EQ(Gems(), before + CouponGems);
}

TEST_F(PostTest, SeveralCouponsThatWaitAreNotAskedForMoreAndMoreOften) {
    Server().Add({.path = "/api/coupon", .times = -1, .status = 500});
    Play("option coupon HARVEST", "run 7", "option coupon ORCHARD", "run 300");
    EXPECT_LE(Server().CountRequests("/api/coupon"), 2 * 12);
}

TEST_F(PostTestLong, AnUnclaimedCouponOutlivesOtherLinksAndARestart) {
    const int before = Gems();
    Server().Add({.path = "/api/coupon", .error = Protocol::COUPON_NO_MORE_ERROR});
    Server().Add({.path = "/api/coupon", .status = 500});
    Play("option coupon HARVEST", "run 1", "server deep-link orchard://open?route=shop", "run 1");
    EXPECT_EQ(Gems(), before);
    RestartGame();
    Play("run 2");
    EXPECT_EQ(Gems(), before + CouponGems);
}

TEST_F(PostTest, OnlyWhatExistsIsGivenAndNoEndlessNumberOfItems) {
    constexpr int unknown = 103, item = 100004, most = 1000;
    const int before = Gems(), queued = MergeManager::Instance().GetRewardCount(MergeBoardEnum::Main);
    Protocol::Mail mail;
    mail.set_mail_id("odd");
    for (auto [id, count] : {std::pair(unknown, 2), {item, 3'000'000}, {101, 5000}}) {
        mail.add_rewards()->set_reward_id(static_cast<uint32_t>(id));
        mail.mutable_rewards()->rbegin()->set_reward_value(static_cast<uint32_t>(count));
    }
    Server().Send(SavedCommon().playerId, mail);
    Play("option fetch-mail", "until mails = 2");
    EXPECT_EQ(MailBox().Mails().Find("odd")->Rewards(), (ResList{{item, most}, {101, 5000}}));
    MailBox().ClaimMail("odd");
    Play("until mails = 1");
    EXPECT_EQ(Gems(), before + 5000);
    EXPECT_EQ(MergeManager::Instance().GetRewardCount(MergeBoardEnum::Main), queued + most);

    RestartGame();  // The claim of what is unknown is repeated, and the rest is not paid again.
    Play("run 2");
    EXPECT_EQ(Gems(), before + 5000);

    Server().SetDocument("coupons", R"({"ODD": {"rewards": {"103": 2, "101": 7}}})");
    Play("option coupon ODD", "run 1");
    EXPECT_EQ(Gems(), before + 5007);
    EXPECT_EQ(MergeManager::Instance().GetRewardCount(MergeBoardEnum::Main), queued + most);
}

TEST_F(PostTestLong, EqualRewardsOfACouponAreAddedUp) {
    const int before = Gems();
    Server().SetDocument("coupons", R"({"ODD": {"rewards": {"101": 50, "gems": 1, "0101": 80}}})");
    Play("option coupon ODD", "run 1");
    EXPECT_EQ(Gems(), before + 130);
}

// Here the next version is a server that names the gift otherwise.
TEST_F(PostTest, AGiftThatThisVersionDoesNotKnowWaitsForTheNext) {
    const int before = Gems();
    Server().SetDocument("coupons", R"({"NEW": {"rewards": {"103": 2}}})");
    Play("option coupon NEW", "run 1");
    QuitGame();
    Launch(Network::LocalServers);
    Server().SetDocument("coupons", R"({"NEW": {"rewards": {"101": 2}}})");
    Play("option home", "run 2");
    EXPECT_EQ(Gems(), before + 2);
}

TEST_F(PostTest, AMailThatIsClaimedBeforeTheSavesWereComparedIsPaidAfterwards) {
    const int before = Gems();
    QuitGame();
    Launch(Network::LocalServers);
    Server().Add({.path = "GET /api/profile", .delayMs = 15000});
    Play("option home", "until mails = 1");
    Press(UIMainHome, MailIcon);
    Press(UIPopupMail, ClaimButton);
    Play("expect mails = 0", "option fetch-mail", "run 1", "expect mails = 0");
    EXPECT_EQ(Gems(), before);
    Play("until window Home/UIPopupReward 30", "expect mails = 0");
    EXPECT_EQ(Gems(), before + WelcomeGems);
}

TEST_F(PostTestLong, TheAnnouncementSparesNewcomersAndThenGreetsTheLogin) {
    Server().SetDocument("announcements",
                         R"({"announcement": [{"cd_seconds": 86400, "img_url": "/pictures/lane.jpg"}]})");
    Play("option fetch-news", "run 1", "expect announcement = false");
    Play("clock +7200", "option fetch-news", "run 1", "option logout", "run 1", "option home");
    Play("until window Home/UIPopupNewEvent");
    EXPECT_EQ(NewEventModel::Instance().webImage->Width(), 700);
    Press(UIPopupNewEvent, "Root/BgPopupBoandBig/ButtonClose");
    Play("expect announcement = false");
}

TEST_F(PostTest, TheFirstAnnouncementThatFitsThePlayerIsChosen) {
    ExpectError("an announcement's condition");
    const std::pair<const char*, bool> cases[] = {{R"({"isPaid": true})", false},
                                                  {R"({"isPaid": false, "isFacebook": false, "platform": 3})", true},
                                                  {R"({"isFacebook": true})", false},
                                                  {R"({"platform": 1})", false},
                                                  {R"({"createdTimeRange": [1, 2]})", false},
                                                  {R"({"maxNativeVersion": {"3": "0"}})", false},
                                                  {R"({"maxNativeVersion": {"3": "99999", "1": "0"}})", true},
                                                  {"no JSON", true}};
    for (const auto& [condition, fits] : cases) {
        Server().SetDocument("announcements", R"({"announcement": [{"msg_text": "first", "player_condition": )" +
                                                  WriteJson(std::string(condition)) +
                                                  R"(}, {"msg_text": "second", "is_all": true}]})");
        Play("option fetch-news", "run 0.3", "expect announcement = false");  // there is no picture
        EXPECT_EQ(NewEventModel::Instance().GetCustomizeMsg(), fits ? "first" : "second") << condition;
    }
}

TEST_F(PostTest, ALatePictureDoesNotAppearUnderANewerAnnouncement) {
    auto announce = [](const std::string& picture) {
        Server().SetDocument("announcements",
                             R"({"announcement": [{"is_all": true, "img_url": ")" + picture + R"("}]})");
    };
    Server().Add({.path = "/pictures/lane.jpg", .delayMs = 1000});
    announce("/pictures/lane.jpg");
    Play("option fetch-news", "run 0.3");
    announce("");
    Play("option fetch-news", "run 2");
    EXPECT_FALSE(NewEventModel::Instance().webImage);
    announce("/pictures/lane.jpg");
    Play("option fetch-news", "run 2");
    EXPECT_TRUE(NewEventModel::Instance().webImage);
}

TEST_F(PostTest, AnAnnouncementAndItsPictureAreAskedForAgainOnceTheNetworkIsBack) {
    Server().SetDocument("announcements", R"({"announcement": [{"is_all": true, "img_url": "/pictures/lane.jpg"}]})");
    Server().Add({.path = "/pictures/lane.jpg", .refuse = true});
    Play("server offline on", "option fetch-news", "run 1", "server offline off", "until announcement = true 150");
}

TEST_F(PostTestLong, TheCompensationPaysWhatItShows) {
    const int before = Gems();
    Play("option open Home/UIPopupCompensate");
    int shown = std::stoi(TextOf(UIPopupCompensate, "Root/RewardGroup/Reward1/Count"));
    Press(UIPopupCompensate, "Root/ButtonClaim");
    EXPECT_EQ(Gems(), before + shown);
    EXPECT_FALSE(IsOpen(UIPopupCompensate));
}
