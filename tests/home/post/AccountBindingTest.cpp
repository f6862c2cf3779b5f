#include "home/account/BindEmailPanels.h"
#include "home/account/FaceBookSubSystem.h"
#include "home/post/PostTest.h"
#include "platform/data/Json.h"
#include "plugins/account/FacebookManager.h"
#include "sdk/account/AccountManager.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/storage/records/Profile.h"

using namespace Game;
using namespace Game::UINameConst;

class AccountBindingTest : public PostTest {
protected:
    using Offer = UIPopupBindEmailController;
    void PressInOffer(const std::string& path) { Press(UIPopupBindEmail, "Root/" + path); }
    static int Stage() { return Offer::Progress().stage; }
};

using AccountBindingTestLong = AccountBindingTest;

TEST_F(AccountBindingTest, BindingAnAddressSurvivesARestartAndPaysOnce) {
    const int before = Gems();
    UIManager::Open<Offer>();
    PressInOffer("Step1/ButtonNext");
    PressInOffer("Step2/ButtonYes");
    PressInOffer("Step3/InputField");
    Play("type robin@example.org");
    PressInOffer("Step3/ButtonNext");
    EXPECT_EQ(Stage(), Offer::InputEmail) << "the agreement is missing";
    PressInOffer("Step3/ButtonProtocol");
    PressInOffer("Step3/ButtonNext");
    ASSERT_EQ(Stage(), Offer::Code);

    RestartGame();
    Play("option level-popups on", "until window Prefabs/Home/UIPopupBindEmail");
    EXPECT_EQ(TextOf(UIPopupBindEmail, "Root/Step4/BG/Text1"), "robin@example.org");
    PressInOffer("Step4/InputField");
    Play("type wrong");
    PressInOffer("Step4/ButtonNext");
    EXPECT_EQ(TextOf(UIPopupBindEmail, "Root/Step4/Error/Error1"), "That code is not right.");
    Play("option type-mailed-code");
    PressInOffer("Step4/ButtonNext");
    EXPECT_TRUE(AccountManager::Instance().HasBindEmail());

    PressInOffer("Step5/ButtonNext");
    EXPECT_EQ(Gems(), before + Offer::Rewards().front().count);
    EXPECT_FALSE(Offer::CanShow());
}

TEST_F(AccountBindingTest, ABoundAddressBringsItsGiftThoughTheSaveCouldNotBeChecked) {
    Offer::Progress().email = "robin@example.org";
    Offer::Progress().stage = int{Offer::Code};
    ASSERT_TRUE(Offer::CanShow());
    PressInOffer("Step4/ButtonPrevious");
    PressInOffer("Step3/ButtonProtocol");
    PressInOffer("Step3/ButtonNext");
    ASSERT_EQ(Stage(), Offer::Code) << "the address has to be typed again";
    Play("option type-mailed-code");
    Server().Add({.path = "GET /api/profile", .loseAnswer = true});
    PressInOffer("Step4/ButtonNext");
    EXPECT_TRUE(AccountManager::Instance().HasBindEmail());
    EXPECT_EQ(Stage(), Offer::GetReward);
}

TEST_F(AccountBindingTest, AGiftWhoseBindingHadNoAnswerComesWithTheNextLogin) {
    AccountManager::Instance().EmailAccountC2SSendAddress("robin@example.org", {});
    Offer::Progress().email = "robin@example.org";
    Offer::Progress().stage = int{Offer::Code};
    Play("run 1");
    ASSERT_TRUE(Offer::CanShow());
    Play("option type-mailed-code");
    Server().Add({.path = "POST /api/account/email_verify", .loseAnswer = true});
    PressInOffer("Step4/ButtonNext");
    PressInOffer("Step4/ButtonClose");
    PressInOffer("Exit/ButtonNo");
    EXPECT_FALSE(Offer::CanShow());

    AccountManager::Instance().OnTokenExpire();
    Play("run 2");
    ASSERT_TRUE(Offer::CanShow());
    EXPECT_EQ(Stage(), Offer::GetReward);
}

TEST_F(AccountBindingTestLong, LeavingTheCodeStepForgetsIt) {
    Offer::Progress().stage = int{Offer::Code};
    ASSERT_TRUE(Offer::CanShow());
    PressInOffer("Step4/ButtonClose");
    PressInOffer("Exit/ButtonYes");
    EXPECT_EQ(Stage(), Offer::Code);
    Play("back");
    PressInOffer("Exit/ButtonNo");
    EXPECT_FALSE(Offer::CanShow());
}

TEST_F(AccountBindingTestLong, TheOfferOpensByItselfOnTwoDaysAndKeepsItsIcon) {
    EXPECT_FALSE(Offer::CanShow());
    Play("option level 11");
    for (int day = 0; day < 4; ++day) {
        EXPECT_EQ(Offer::CanShow(), day < 2) << day;
        EXPECT_FALSE(Offer::CanShow());
        UIManager::Close<Offer>();
        Play("clock +86400");
    }
    Play("server schedule", "run 2.5");
    Node* icon = UIManager::Instance().GetOpenedWindowByPath(UIMainHome)->GetNode().FindDeep("Dc_HomeBindEmail");
    EXPECT_TRUE(icon && icon->IsActive());
}

TEST_F(AccountBindingTest, WhoeverHasClosedTheOfferDoesNotMeetItAgainThatDay) {
    Play("option level 11", "server schedule", "run 2.5");
    Press(UIMainHome, "Root/Views/MainGroup/RightGroup/Viewport/Content/Dc_HomeBindEmail");
    PressInOffer("Step1/ButtonClose");
    EXPECT_FALSE(Offer::CanShow());

    Play("clock +86400");
    Offer::Progress().stage = int{Offer::Code};
    EXPECT_TRUE(Offer::CanShow());
    PressInOffer("Step4/ButtonClose");
    PressInOffer("Exit/ButtonNo");
    EXPECT_FALSE(Offer::CanShow()) << "the player has just said no";
}

TEST(BindEmailTest, OnlyABareAddressIsValid) {
    for (const char* text : {"a@b", "first.last+tag@example.org", "\"a @b\"@example.org", "a@[127.0.0.1]"})
        EXPECT_TRUE(UIPopupBindEmail_InputEmail::IsValidAddress(text)) << text;
    for (const char* text : {"", " ", "a", "@b", "a@", " a@b", "a@b ", "a..b@c", "a@b@c", "Robin <a@b>", "\"a@b"})
        EXPECT_FALSE(UIPopupBindEmail_InputEmail::IsValidAddress(text)) << text;
}

TEST_F(AccountBindingTest, TheSettingsSaveTheProgressWithTheSignIn) {
    for (std::string answer : {"Root/Decline", "Root/Accept"}) {
        Play("option open Home/UIPopupSet", "run 0.5");
        Node* button = UIManager::Instance().GetOpenedWindowByPath(UIPopupSet)->GetNode().FindDeep("FacebookButton");
        std::string path = button->Path();
        Press(UIPopupSet, path.substr(path.rfind("/Root/") + 1));
        Press("Device/UIDeviceSheet", answer);
        Play("run 2");
        EXPECT_EQ(AccountManager::Instance().HasBindFacebook(), answer == "Root/Accept");
    }
    RestartGame();
    EXPECT_EQ(AccountManager::Instance().GetFacebookId(), "desktop-Robin");
    EXPECT_TRUE(AccountManager::Instance().HasLogin());
}

TEST_F(AccountBindingTestLong, AFailedBindingCanBeRetriedAndThenFriendsAreListed) {
    std::vector<bool> results;
    std::optional<Sdk::FacebookManager::Friends> friends;
    auto askForFriends = [&] {
        friends.reset();
        Sdk::FacebookManager::Instance().GetFBFriendInGame(Unowned([&](const auto& list) { friends = list; }));
    };
    askForFriends();
    EXPECT_TRUE(friends && friends->empty());

    auto& social = FaceBookSubSystem::Instance();
    social.RegisterLogin(Unowned([&](bool success) { results.push_back(success); }));
    Play("server sign-in fail");
    social.Login(FaceBookSubSystem::PositionSetting);
    Play("until window Common/UIPopupMsgBox", "server sign-in accept");
    Press(UIMsgBox, "GeneralPopupContent/ButtonGroup/ButtonOK");
    Play("run 2");
    EXPECT_EQ(results, (std::vector{false, true}));
    EXPECT_TRUE(social.BindingMark());
    EXPECT_FALSE(social.BindingMark());

    askForFriends();
    Play("run 1");
    ASSERT_TRUE(friends && friends->size() == 2);
    EXPECT_EQ(friends->front().AvatarWidth, 50);
    EXPECT_EQ(friends->back().AvatarUrl, "");

    social.Logout();
    Play("until window Common/UIPopupMsgBox");
    Press(UIMsgBox, "GeneralPopupContent/ButtonGroup/ButtonOK");
    Play("run 1");
    EXPECT_FALSE(AccountManager::Instance().HasBindFacebook());
}

TEST_F(AccountBindingTestLong, OnlyAChangedPasswordAsksForANewToken) {
    int asked = 0;
    Sdk::EventManager::Subscribe<Sdk::ReauthFacebookAccessTokenComfirmEvent>(Unowned([&](const auto&) { ++asked; }));
    for (auto [subcode, expected] : {std::pair{463, 0}, {460, 1}}) {
        Sdk::FacebookManager::GraphResult result;
        ASSERT_TRUE(ReadJson(
            R"({"error": {"type": "OAuthException", "code": 190, "error_subcode": )" + std::to_string(subcode) + "}}",
            result.values));
        Sdk::FacebookManager::Instance().CheckGraphAPIError(result);
        EXPECT_EQ(asked, expected);
    }
}
