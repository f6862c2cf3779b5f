#include "events/album/windows/CardIcons.h"

#include "events/album/model/CardAlbum.h"
#include "events/album/model/CardCollectionModel.h"
#include "events/album/windows/CardShows.h"
#include "events/kit/guides/EventGuide.h"
#include "game/economy/UserData.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "ui/popups/Unasked.h"

namespace Game {

namespace {

// Bought packs look like free ones here.
int ResourceOf(const Config::CardCollectionCardPackage& package) {
    const bool isBurst = package.WeightType == Config::CardPackageWeightType::Bang;
    return (isBurst ? UserData::CardPackageBang1 : UserData::CardPackageFreeLevel1) + package.Level - 1;
}

}

int Game_CardPackage::Count() {
    return static_cast<int>(CardCollectionModel::GetUnOpenCardPackages(CardCollectionModel::ThemeInUse()).size());
}

void Game_CardPackage::OpenNewest() {
    auto packages = CardCollectionModel::GetUnOpenCardPackages(CardCollectionModel::ThemeInUse());
    if (packages.empty()) return;
    CardShows::Instance().TryOpenSingleCardPackage(packages.back()->id);
    if (auto* icon =
            ActivityDynamicEntryManager::Instance().GetDynamicEntryBehaviour<Game_CardPackage>("Dc_GameCardPackage"))
        icon->UpdateUI();
}

void Game_CardPackage::OnBound() {
    EventEnum::GET_CARD_PACKAGE.Listen(Callback<>(this, &Game_CardPackage::UpdateUI));
}

void Game_CardPackage::OnRefresh() {
    auto packages = CardCollectionModel::GetUnOpenCardPackages(CardCollectionModel::ThemeInUse());
    const auto* newest = packages.empty() ? nullptr : CardAlbum::Sheets().CardPackage.Find(packages.back()->id);
    if (newest) Child<Image>("Root/Icon").SetSprite(UserData::GetResourceIcon(ResourceOf(*newest)));
    // The icon may come after the board has looked for its next lesson.
    if (MayOpen(Unasked::News)) EventGuides::Instance().CheckCardCollectionGuide();
}

}
