#include "platform/SceneTest.h"
#include "sdk/core/ConfigurationController.h"
#include "spare/texts/Ciphers.h"
#include "spare/texts/DurationTexts.h"
#include "spare/texts/MaskWord.h"
#include "spare/texts/RewardLists.h"
#include "spare/texts/TextParts.h"

using namespace Game;

namespace {

using SpareTextsTest = SceneTest;

TEST_F(SpareTextsTest, DurationsHaveTheirFormats) {
    using Level = XUtility::ShowTimeStrLevel;
    const std::pair<std::string, std::string> cases[] = {
        {XUtility::FormatLongToTimeStr(-5000, Level::Second), "00"},
        {XUtility::FormatLongToTimeStr(3'725'000, Level::Minute), "62:05"},
        {XUtility::FormatLongToTimeStr(90'061'000, Level::Day), "1d 01:01:01"},
        {TimeSpanExtensions::GetTimeStringByHourMinSec(360'000), "100:00:00"},
        {TimeSpanExtensions::GetTimeStringBy_DHMS(90'061), "1D:01:01:01"}};
    for (const auto& [found, expected] : cases) EXPECT_EQ(found, expected);
}

TEST_F(SpareTextsTest, TextsAreCutIntoParts) {
    using Parts = std::vector<XUtility::NumPart>;
    EXPECT_EQ(XUtility::GetNumParts("x1,250.5y"), (Parts{{false, "x"}, {true, "1250.5"}, {false, "y"}}));
    EXPECT_EQ(XUtility::GetNumParts("a,5. 6."),
              (Parts{{false, "a,"}, {true, "5"}, {false, ". "}, {true, "6"}, {false, "."}}));
    EXPECT_EQ(XUtility::SplitNumberStr("-123456.5.1"), "-123,456.5");
    EXPECT_EQ(XUtility::ListToString(std::vector{1, 2}), "{1,2,}");
    EXPECT_EQ(StringUtils::UPPER_UNDERLINE_2_UpperCamelCase("DAILY_TASK__DONE"), "DailyTaskDone");
}

TEST_F(SpareTextsTest, TheLongestForbiddenWordIsMasked) {
    EXPECT_TRUE(Sdk::MaskWord::Check("ab"));
    Sdk::MaskWord::SetWords({"abcd", "AB", "ärger"});
    EXPECT_EQ(Sdk::MaskWord::Format("xabcdx xABcx"), "x****x x**cx");
    EXPECT_EQ(Sdk::MaskWord::Format("é ÄRGER!", '#'), "é #####!");
    EXPECT_FALSE(Sdk::MaskWord::Check("crab"));
    EXPECT_TRUE(Sdk::MaskWord::Check("ärge a"));
}

TEST_F(SpareTextsTest, CiphersGiveBackWhatTheyGot) {
    for (size_t keyLength : {16, 24, 32}) {
        Sdk::ConfigurationController::Instance()._AesKey = std::string(keyLength, 'k');
        for (auto [plain, ciphered] : {std::pair<size_t, size_t>{0, 32}, {5, 32}, {16, 48}}) {
            const std::string text(plain, 'x'), bytes = Sdk::AESUtils::AESEncrypt(text).value();
            EXPECT_EQ(bytes.size(), ciphered);
            EXPECT_NE(Sdk::AESUtils::AESEncrypt(text), bytes);
            EXPECT_EQ(Sdk::AESUtils::AESDecrypt(bytes), text);
            EXPECT_FALSE(Sdk::AESUtils::AESDecrypt(bytes.substr(1)));
        }
    }
    Sdk::ConfigurationController::Instance()._AesKey = "short";
    EXPECT_FALSE(Sdk::AESUtils::AESEncrypt("text"));
    EXPECT_TRUE(Sdk::RC4::Decrypt(u"key", Sdk::RC4::Encrypt(u"key", u"果é").value()) == u"果é");
}

TEST_F(SpareTextsTest, ARewardTextKeepsItsGoodEntries) {
    std::string found;
    for (ResData reward : CommonUtils::FormatReward(CommonUtils::RewardStringToData("102,1;101,8,5;-1,3;7;x,2;102,10")))
        found += Format("{0}:{1} ", reward.id, reward.count);
    EXPECT_EQ(found, "102:10 101:5 ");
    EXPECT_EQ(Errors(), 1u);
}

}
