#include "ExpectError.h"
#include "game/post/ContactUsConfigManager.h"
#include "home/contact/LinkImageText.h"
#include "home/post/PostTest.h"
#include "platform/device/DeviceSystem.h"
#include "platform/widgets/InputField.h"
#include "sdk/account/AccountManager.h"
#include "ui/dialogs/WaitingManager.h"

using namespace Game;
using namespace Game::UINameConst;

class ContactUsTest : public PostTest {
protected:
    static constexpr const char* MessageField = "Root/Button/InputField";
    static inline const std::string Chat = "Root/MidImage/CoinsEnough/Scroll View/Viewport/Content";

    static int CellCount() { return Find(UIContactUs, Chat).ChildCount(); }
    void Open() { Play("option open Home/UIPopupContactUs", "run 0.6"); }
    void Type(const char* field, const std::string& text) {
        Tap(UIContactUs, field);
        Play("type " + text);
    }
    void Send() { Press(UIContactUs, "Root/Button/UpgradeButton"); }
};

using ContactUsTestLong = ContactUsTest;

TEST_F(ContactUsTest, TheFirstMessageBringsTheQuestionsAndSupportAnswersWithALink) {
    Open();
    Type(MessageField, "Hello 🍎there");
    Send();
    EXPECT_EQ(TextOf(UIContactUs, Chat + "/Cell1/Image/Image/Text"), "Hello there");
    EXPECT_EQ(CellCount(), 2);
    EXPECT_FLOAT_EQ(Find(UIContactUs, Chat).Parent()->Size().y, Find(UIContactUs, Chat).Size().y);  // all in sight
    Press(UIContactUs, Chat + "/Cell2/Image/Question3");
    EXPECT_EQ(CellCount(), 5);  // the question, its answer and its successor
    Type(MessageField, "Thanks");
    Send();
    EXPECT_EQ(CellCount(), 6);
    EXPECT_FALSE(AccountManager::Instance().HasBindEmail());

    Press(UIContactUs, "Root/Title/ButtonClose");
    Open();
    EXPECT_EQ(CellCount(), 4);
    Node& reply = Find(UIContactUs, Chat + "/Cell4/Image/Image/Text");
    Rect letters = reply.Get<Text>()->Fit().bounds;
    EXPECT_EQ(reply.Get<LinkImageText>()->LinkAt({letters.x + 10, letters.Top() - 5}), "");
    PointerEvent tap;
    tap.hitPoint = reply.ToWorld({letters.x + 30, letters.y + 5, 0});
    reply.Get<LinkImageText>()->OnClick(tap);
    EXPECT_EQ(DeviceSystem::LastAddress(), "https://orchard.example/help");
}

TEST_F(ContactUsTest, ALateHistoryStandsAboveWhatWasWrittenSinceAndFreesNoButton) {
    Open();
    Type(MessageField, "First");
    Send();
    Press(UIContactUs, "Root/Title/ButtonClose");
    Server().Add({.path = "GET /api/user_complain", .delayMs = 14'500});
    Open();
    Run(10);  // The spinner gives up.
    Type(MessageField, "Second");
    Send();
    Server().Add({.path = "POST /api/user_complain", .delayMs = 5000});
    Type(MessageField, "Third");
    Send();
    Run(1);
    const Node& oldest = *Find(UIContactUs, Chat).Children().front();
    EXPECT_EQ(oldest.Child<Text>("Image/Image/Text").GetText(), "First");
    EXPECT_TRUE(WaitingManager::IsOpen());
    Run(5);
    EXPECT_FALSE(WaitingManager::IsOpen());
}

TEST_F(ContactUsTestLong, WhatCannotBeSentStaysInTheField) {
    ExpectError("ContactUs send message failed");
    Open();
    auto sendAndDismiss = [this] {
        Send();
        Press(UINotice, "Root/ButtonGroup/ButtonNew");
    };
    sendAndDismiss();
    Type(MessageField, "Help");
    Type("Root/MailGroup/InputField", "robin");
    sendAndDismiss();
    EXPECT_EQ(Server().CountRequests("POST /api/user_complain"), 0);

    Type("Root/MailGroup/InputField", "@example.org");
    Server().Add({.path = "POST /api/user_complain", .status = 500});
    sendAndDismiss();
    Find(UIContactUs, "Root/MidImage/Empty");  // Nothing has joined the chat.
    EXPECT_EQ(Find(UIContactUs, MessageField).Get<InputField>()->Value(), "Help");
    EXPECT_TRUE(AccountManager::Instance().HasBindEmail());
}

TEST_F(ContactUsTest, NothingThrowsALetterAwayBeforeItIsSent) {
    Open();
    for (bool isWriting : {true, false}) {
        if (isWriting) Type(MessageField, "Help");
        UIManager::Instance().GetOpenedWindowByPath(UIContactUs)->ClickUIMask();
        Run(1);
        EXPECT_EQ(IsOpen(UIContactUs), isWriting);
        if (!isWriting) break;
        Press(UIContactUs, "Root/Title/ButtonClose");
        Open();
        EXPECT_EQ(Find(UIContactUs, MessageField).Get<InputField>()->Value(), "Help");
        Send();
    }
}

TEST_F(ContactUsTest, OnlyACompleteDocumentReplacesTheQuestions) {
    auto& faq = ContactUsConfigManager::Instance();
    EXPECT_FALSE(faq.InitConfigForString(R"({"faq": []})"));
    EXPECT_EQ(faq.GetQuestions(0).size(), 4u);
    EXPECT_TRUE(faq.InitConfigForString(R"({"faq": [{"id": 0, "answer": "a"}], "i18n": [{"key": "a", "en": "Hi"}]})"));
    EXPECT_EQ(faq.GetAnswer(0), "Hi");
    EXPECT_EQ(faq.GetQuestion(1), "");
}

TEST(LinkImageTextTest, EachAddressIsWrappedOnce) {
    const std::pair<const char*, const char*> cases[] = {
        {"http://a.b http://a.b", "<a href=http://a.b>http://a.b</a> <a href=http://a.b>http://a.b</a>"},
        {"(https://a.b/c?d=1).", "(<a href=https://a.b/c?d=1>https://a.b/c?d=1</a>)."},
        {"See https://a.b.", "See <a href=https://a.b>https://a.b</a>."},
        {"<a href=http://a.b>here</a>", "<a href=http://a.b>here</a>"},
        {"http://localhost http://", "http://localhost http://"}};
    for (const auto& [text, wrapped] : cases) EXPECT_EQ(LinkImageText::WrapAddresses(text), wrapped);
}
