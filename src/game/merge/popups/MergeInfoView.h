#pragma once
// Everything that shows a merge item opens information about it here; the item's kind decides on the window.
//
//   MergeInfoView::Instance().OpenMergeInfo(itemId);
//
// Information that is opened out of information leads back to it when it closes.

#include "framework/Singleton.h"
#include "game/merge/model/MergeTypes.h"
#include "platform/core/Callback.h"
#include "platform/core/Math.h"

namespace Game {

class UIPopupMergeInformationController;

struct MergeInfoOptions {
    Callback<> closed;               // after the player closed it
    bool isShowGetResource = true;   // offers to point at a place where the item can be had
    bool isShowProbability = false;  // with the chances of what is in a box
    Vec3 position;                   // in the world; tips of surprise boxes open there
};

class MergeInfoView : public Singleton<MergeInfoView> {
public:
    using Options = MergeInfoOptions;

    // False without such an item.
    bool OpenMergeInfo(const TableMergeItem* config, Options options = {});
    bool OpenMergeInfo(int mergeConfigId, Options options = {});
    void CloseAllMergeInfo();  // at once, and nothing comes back

private:
    Options LeadingBackTo(const UIPopupMergeInformationController& open, Options options);

    Callback<> afterLast;  // what the first opener asked for
};

}

extern template class Framework::Singleton<Game::MergeInfoView>;
