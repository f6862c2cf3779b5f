#include "program/Features.h"

#include "game/economy/Economy.h"
#include "game/merge/popups/MergePopups.h"
#include "game/merge/screen/MergeWindows.h"
#include "game/progress/ProgressChoice.h"
#include "ui/dialogs/Dialogs.h"

namespace Game {

void AddFeatures() {
    AddDialogs();
    AddEconomy();
    AddMergeWindows();
    AddMergePopups();
    AddProgressChoice();
}

}
