// Renders a view to a picture, without a window:
//   viewer "Common/UIPopupNotice" out.png --size 630x1366
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string>

#include "platform/App.h"
#include "platform/assets/Assets.h"
#include "platform/draw/PictureFile.h"
#include "platform/draw/software/SoftwareScreen.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/views/Views.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocaleConfigManager.h"
#include "services/localization/LocalizationManager.h"

using namespace Platform;

namespace {

constexpr const char* Usage =
    "viewer VIEW OUT.png [--size WxH] [--after SECONDS] [--locale CODE] [--assets DIR]\n"
    "  VIEW      its path below assets/views, like Common/UIPopupNotice; several with + lie on each other\n"
    "  --size    of the screen in pixels; 768x1366 when not said\n"
    "  --after   how long it has been open; 0.5 when not said, so that it has opened\n"
    "  --locale  of the texts: de, fr, jp, ...\n"
    "  --assets  the folder of built assets; the one beside this program when not said\n";

// Returns the exit code for wrong usage, so that main can end with `return Fail(...)`.
int Fail(const char* what) {
    std::fprintf(stderr, "%s\n%s", what, Usage);
    return 2;
}

// As windows do when they are made.
void Translate(const Node& screen, const std::string& locale) {
    // The locales are loaded before the first lookup below.
    Game::LocaleConfigManager::Instance().LoadBakLocale();
    Game::LocaleConfigManager::Instance().InitConfigs(true);
    // Only texts that begin with "&key." are replaced; others stay as the view has them. Texts
    // created after this call are not reached.
    for (Text* text : screen.GetInChildren<Text>())
        if (std::string key = text->GetText(); key.starts_with("&key."))
            text->SetText(Game::LocalizationManager::Instance().GetLocalizedString(key, locale));
}

}

// Reads the words, builds the views under one screen node, lets the app run for a while and saves
// its last frame. Returns 2 for wrong usage, 1 when a view can't be created or the picture can't
// be written.
int main(int count, char** words) {
    std::string view, out, locale = "en", assets = (std::filesystem::path(words[0]).parent_path() / "assets").string();
    int width = 768, height = 1366;
    double after = 0.5;
    for (int i = 1; i < count; ++i) {
        std::string word = words[i];
        bool hasValue = i + 1 < count;
        if (word == "--size" && hasValue) {
            // Both numbers must be read and lie within 16 to 8192, so "630" alone is refused.
            if (std::sscanf(words[++i], "%dx%d", &width, &height) != 2 || width < 16 || height < 16 || width > 8192 ||
                height > 8192)
                return Fail("--size wants something like 768x1366");
        } else if (word == "--after" && hasValue)
            after = std::atof(words[++i]);
        else if (word == "--locale" && hasValue)
            locale = words[++i];
        else if (word == "--assets" && hasValue)
            assets = words[++i];
        else if (view.empty())
            view = word;
        else if (out.empty())
            out = word;
        else
            return Fail(("what is " + word + "?").c_str());
    }
    if (out.empty()) return Fail("a view and a file, please");

    // The size comes first, because the assets are told the pixels per unit of this screen.
    Screen::SetSize(width, height);
    Assets::SetFolders({assets});
    Assets::SetPixelsPerUnit(Screen::PixelsPerUnit());
    Views::Begin(Views::Classes::Skip);
    Node* screen = Node::Create("Screen", &Node::Root());
    screen->Attach<ScreenCanvas>();
    // "A+BC" gives "A" from 0 and "BC" from 2; then `plus` is the size 4, `from` becomes 5 and the
    // loop ends. Later views are created after earlier ones under the same node.
    for (size_t from = 0, plus; from <= view.size(); from = plus + 1) {
        plus = std::min(view.find('+', from), view.size());
        if (!Views::Create(view.substr(from, plus - from), screen)) return 1;
    }
    // Before the first frame, so that no frame runs with the raw keys of these texts.
    Translate(*screen, locale);
    // A first frame in which no time passes, then steps of 1/60 second: about 30 of them for 0.5.
    // Small steps let openings play as they would on a screen, instead of in one jump.
    App::Frame(0);
    for (double passed = 0; passed < after; passed += 1 / 60.0) App::Frame(1 / 60.0);

    SoftwareScreen picture(width, height);
    picture.Draw(App::LastFrame());
    // The result is kept so that the app quits in either case before the exit code is returned.
    bool written = WritePng(out, picture);
    App::Quit();
    return written ? 0 : 1;
}
