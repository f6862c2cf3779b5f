// Opens every registered window with its sample in the real game. To look at one that fails:
//   printf 'option board\noption open PATH\nrun 1\nshot out.png\n' | build/dev/orchard --script -
#include "GameTest.h"
#include "platform/scene/Screen.h"
#include "services/localization/LocaleConfigManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/TextFaults.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"

using namespace Game;

namespace {

struct ScreenSize {
    int width, height;
};
constexpr ScreenSize NarrowestScreen{630, 1366};
constexpr ScreenSize AllScreens[] = {NarrowestScreen, {768, 1366}, {854, 1366}, {1024, 1366}};

class AllWindowsTest : public GameTest {
protected:
    void CheckAllWindows(const std::string& locale, ScreenSize screen) {
        Screen::SetSize(screen.width, screen.height);
        StartGame();
        LocalizationManager::Instance().SetCurrentLocale(locale);
        RestartGame();  // windows are translated when they are created
        ASSERT_EQ(LocalizationManager::Instance().GetCurrentLocale(), locale);
        GoToBoard();
        Run(1);  // lets the start-up finish, so that its log is not blamed on the first window

        std::vector<std::string> paths = UIManager::Instance().RegisteredPaths();
        ASSERT_FALSE(paths.empty());
        for (const std::string& path : paths) {
            SCOPED_TRACE(Format("{0} in {1} at {2}x{3}", path, locale, screen.width, screen.height));
            Log::ClearEntries();
            CheckWindow(path);
            for (const Log::Entry& error : Log::Entries(Log::Level::Error)) ADD_FAILURE() << error.text;
        }
    }

private:
    static void CheckWindow(const std::string& path) {
        UIManager& ui = UIManager::Instance();
        std::vector<std::string> before;
        for (UIWindow* shown : ui.ShownWindows()) before.push_back(shown->WindowName());

        Ref<UIWindow> window = ui.OpenSample(path);
        for (int frame = 0; frame < 4; ++frame) Frame(0.2);  // past the opening animation
        if (!window)
            ADD_FAILURE() << "the window does not open, or closes at once: give it a sample that keeps it open";
        else
            for (const std::string& fault : FindTextFaults(window->GetNode())) ADD_FAILURE() << fault;

        std::vector<std::string> opened;
        for (UIWindow* shown : ui.ShownWindows())
            if (!std::ranges::count(before, shown->WindowName())) opened.push_back(shown->WindowName());
        for (const std::string& name : opened) ui.CloseWindow(name, CloseMode::Destroy);
        Frame();
    }
};

TEST_F(AllWindowsTest, GermanFitsTheNarrowestScreen) {
    CheckAllWindows("de", NarrowestScreen);
}

class AllWindowsLong : public AllWindowsTest,
                       public testing::WithParamInterface<std::tuple<std::string, ScreenSize>> {};

TEST_P(AllWindowsLong, EveryLanguageFitsEveryScreen) {
    CheckAllWindows(std::get<std::string>(GetParam()), std::get<ScreenSize>(GetParam()));
}

INSTANTIATE_TEST_SUITE_P(, AllWindowsLong,
                         testing::Combine(testing::ValuesIn(LocaleConfigManager::SupportedLocales()),
                                          testing::ValuesIn(AllScreens)),
                         [](const auto& test) {
                             return Format("{0}_{1}", std::get<0>(test.param), std::get<1>(test.param).width);
                         });

}
