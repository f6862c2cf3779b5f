// Opens every registered window with an empty view, as a damaged download may leave it. If this crashes, the last line
// names the window; what it needs of its view must come from Child<T>, which has a stand-in.
#include <iostream>

#include "GameTest.h"
#include "platform/assets/Assets.h"
#include "platform/assets/Bundle.h"
#include "platform/views/Views.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"

using namespace Game;

namespace {

using BrokenViewsTest = GameTest;

TEST_F(BrokenViewsTest, AnEmptyViewNeverEndsTheGame) {
    GoToBoard();
    Run(1);
    SetAssetMaker(AssetKind::View, [](const std::string& name, const std::string&) -> Asset {
        return std::make_shared<ViewTemplate>(Node::Create(name));
    });
    Assets::Clear();  // the views are read anew
    ExpectError("");  // all of them
    for (const std::string& path : UIManager::Instance().RegisteredPaths()) {
        if (path.starts_with("Samples/")) continue;  // pages for authors
        std::cout << path << std::endl;
        Ref<UIWindow> window = UIManager::Instance().OpenSample(path);
        Run(2);
        if (window) window->OnBack();
        Run(1);
        if (window) window->CloseNow();
        Frame();
    }
}

}
