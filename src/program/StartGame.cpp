#include "program/StartGame.h"

#include "framework/Singleton.h"
#include "platform/App.h"
#include "platform/assets/Assets.h"
#include "platform/assets/Bundle.h"
#include "platform/core/Threads.h"
#include "platform/data/Files.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/views/Views.h"
#include "program/MyMain.h"
#include "sdk/asset/FilePathTools.h"

namespace Game {

void StartGame() {
    Bundle::SetKey(BUNDLE_KEY);
    Assets::SetFolders({FilePathTools::DownloadPath(), Files::ShippedFolder()});
    Assets::SetPixelsPerUnit(Screen::PixelsPerUnit());
    Views::Begin();
    Node::Create("MyMain", &Node::Root())->Attach<MyMain>();
}

void EndGame() {
    App::Quit();
    WaitForWorkers();
    Singletons::EndRun();
}

}
