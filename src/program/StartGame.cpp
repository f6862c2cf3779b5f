#include "program/StartGame.h"

#include <malloc.h>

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
#ifdef __GLIBC__
    // Freed textures go straight back to the system. By default they would pile up in the heaps of the worker threads.
    constexpr int LargeBlock = 256 * 1024;
    mallopt(M_MMAP_THRESHOLD, LargeBlock);
#endif
    Bundle::SetKey(BUNDLE_KEY);
    Assets::SetFolders({FilePathTools::GetBundleLoadPath(), Files::ShippedFolder()});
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
