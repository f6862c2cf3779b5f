#include "platform/assets/Assets.h"
#include "sdk/core/OutsideServices.h"
#include "sdk/storage/StorageTest.h"
#include "services/localization/LocaleConfigManager.h"
#include "services/localization/LocaleFonts.h"
#include "services/localization/LocalizationManager.h"
#include "services/localization/LocalizeSpecialTitie.h"
#include "services/localization/LocalizeText.h"
#include "services/localization/ReplaceLocalConfigManager.h"

using namespace Game;

namespace {

struct RemoteTexts : MobileServices {
    void TrackEvent(const std::string&, const TrackingParameters&) override {}
    void ReportProblem(const std::string&) override {}
    void FetchValues(int64_t, Callback<bool>) override {}
    std::string Value(const std::string& key) const override {
        return key == "locale_de" ? R"([{"Key": "remote_only", "Value": "Fern"}])" : key == "locale_fr" ? "[{" : "";
    }
};

class LocalizationTest : public StorageTest {
protected:
    LocalizationTest() {
        Assets::SetFolders({"assets"});
        Start();
        ReplaceLocalConfigManager::Instance().AddedI18nConfigs(
            {{.Key = "who", .En = "June", .De = "Juni"},
             {.Key = "greeting", .En = "Hello %{who}, %{nobody}: {0}", .De = "Hallo %{who}"},
             {.Key = "two_values", .En = "{0} of {1}"}});
    }
    ~LocalizationTest() override { Assets::SetFolders({}); }

    LocalizeText& NewLabel() {
        Node* node = Node::Create("Label", &root);
        node->Attach<Text>();
        return *node->Attach<LocalizeText>();
    }
    static LocalizationManager& Texts() { return LocalizationManager::Instance(); }
    static LocaleConfigManager& Tables() { return LocaleConfigManager::Instance(); }
};

TEST_F(LocalizationTest, ReferencesAndValuesAreFilledAndAMisfitIsLogged) {
    EXPECT_EQ(Texts().GetLocalizedStringWithFormat(" &key.greeting ", 5), "Hello June, nobody: 5");
    EXPECT_EQ(Errors(), 0u);
    EXPECT_EQ(Texts().GetLocalizedStringWithFormat("two_values", 5), "{0} of {1}");
    EXPECT_EQ(Errors(), 1u);
}

TEST_F(LocalizationTest, ARemoteValueReplacesTheLoadingTextsUnlessItIsBroken) {
    RemoteTexts remote;
    remote.Use();
    Tables().LoadBakLocale();
    EXPECT_EQ(Errors(), 1u);
    std::string text;
    EXPECT_TRUE(Tables().TryGetLocalString("remote_only", "de", text));
    EXPECT_FALSE(Tables().TryGetLocalString("UI_button_ok", "de", text));
    EXPECT_TRUE(Tables().TryGetLocalString("UI_button_ok", "fr", text));
}

TEST_F(LocalizationTest, ThePagesOfTheExportOverlapByOneLine) {
    Tables().InitConfigs(false);
    std::string whole = Tables().AllConfigs(0, 1), first = Tables().AllConfigs(1, 2),
                second = Tables().AllConfigs(9, 2);
    EXPECT_THAT(whole, testing::HasSubstr("\nUI_button_ok = OK\n"));
    first.resize(first.rfind('\n', first.size() - sizeof "\n</end>"));
    EXPECT_EQ(first + second.substr(sizeof "<start>" - 1), whole);
}

TEST_F(LocalizationTest, AKeyFollowsTheLocaleWhenShownAgainAndAReadyTextStays) {
    LocalizeText &keyed = NewLabel(), &ready = NewLabel();
    keyed.SetTerm("greeting");
    ready.SetTerm("greeting");
    ready.SetText("12");
    Frame();
    Texts().SetCurrentLocale("de");
    for (LocalizeText* label : {&keyed, &ready})
        for (bool isShown : {false, true}) label->GetNode().SetActive(isShown);
    EXPECT_EQ(keyed.GetText(), "Hallo Juni");
    EXPECT_EQ(ready.GetText(), "12");
}

TEST_F(LocalizationTest, OnlyALabelWithASuffixTakesTheLocalesLook) {
    auto& settings = LocaleFonts::Instance().settings;
    settings.fonts["LocaleFont_De SDF"] = "extrabold";
    settings.materials["LocaleFont_De SDF rose"].outline = "FF0000";
    settings.labelSettings["LocaleFont_De SDF rose"].CharacterSpacing = 4;
    Texts().SetCurrentLocale("de");
    const struct {
        const char *suffix, *font;
        Color outline;
        float spacing;
    } cases[] = {{"", "black", TextStyle().outline, 0},
                 {"Material", "extrabold", TextStyle().outline, 0},
                 {"sky", "extrabold", Color::Hex(0x175A8C), 0},
                 {"rose", "extrabold", Color::Hex(0xFF0000), 4}};
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.suffix);
        LocalizeText& label = NewLabel();
        label.SetMaterialStringValue(expected.suffix);
        label.SetText("Juni");
        label.LocalizeLabelSetting();
        const TextStyle& style = label.GetLabel()->Style();
        EXPECT_EQ(style.font, expected.font);
        EXPECT_TRUE(style.outline == expected.outline);
        EXPECT_EQ(style.characterSpacing, expected.spacing);
    }
}

TEST_F(LocalizationTest, AFadeTakesAStepAFrameAndThenCallsBack) {
    LocalizeText& label = NewLabel();
    int calls = 0;
    label.DoFade(0, 0.2f, Unowned([&] { ++calls; }));
    for (int frame = 0; frame < 3; ++frame) Frame();
    EXPECT_NEAR(label.GetColor().a, 0.5, 0.2);
    EXPECT_EQ(calls, 0);
    for (int frame = 0; frame < 5; ++frame) Frame();
    EXPECT_EQ(label.GetColor().a, 0);
    EXPECT_EQ(calls, 1);
}

TEST_F(LocalizationTest, ASpecialTitleShowsItsOtherLookOutsideEnglish) {
    Node* title = Node::Create("Title", &root);
    Node *english = Node::Create("En", title), *other = Node::Create("Other", title);
    Texts().SetCurrentLocale("jp");
    title->Attach<LocalizeSpecialTitie>();
    Frame();
    EXPECT_FALSE(english->IsActive());
    EXPECT_TRUE(other->IsActive());
}

}
