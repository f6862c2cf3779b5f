#include "events/album/windows/UICardController.h"

#include <algorithm>

#include "events/album/model/CardAlbum.h"
#include "events/album/model/CardArt.h"
#include "events/album/model/CardCollectionActivityModel.h"
#include "events/album/windows/CardFace.h"
#include "events/album/windows/CardShops.h"
#include "events/album/windows/UICardMainController.h"
#include "events/album/windows/WildCards.h"
#include "events/kit/model/SheetRows.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "ui/widgets/Countdown.h"
#include "ui/widgets/RedDot.h"

namespace Game {

namespace {

int CanBuyPack() {
    auto theme = CardCollectionModel::ThemeInUse();
    if (!theme) return false;
    const int stars = theme->GetStarCount();
    return std::ranges::any_of(RowsNamed(CardAlbum::Sheets().CardPackage, theme->Row().CardPackages),
                               [stars](const auto* package) { return package->Cost >= 1 && stars > package->Cost; });
}

}

void UICardController::PrivateAwake() {
    BindClick("Root/ExchangeButton", UICardGiftController::Open);
    Child<RedDot>("Root/ExchangeButton/RedPoint").Watch(CanBuyPack);
    Child("Root/UniversalCardGroup").Require<WildCardRow>()->Bind(*Child("Root/UICardView").Require<CardCloseUp>());
    Child("Root/TimeGroup").Require<Countdown>()->Run([] {
        return CardCollectionActivityModel::Instance().GetActivityLeftTime();
    });
}

void UICardController::OnOpen() {
    CardFace::CloseWithAlbum(*this);
    const bool isRunning = CardCollectionModel::ThemeInUse().has_value();
    for (const char* part : {"Root/ExchangeButton", "Root/TimeGroup"}) Child(part).SetActive(isRunning);
    std::vector<CardCollectionCardThemeState> themes;
    for (int id : CardAlbum::Album().openThemeList)
        if (auto theme = CardCollectionModel::GetCardThemeState(id)) themes.push_back(*theme);
    const int current = CardCollectionActivityModel::Instance().Storage().themeId;
    std::ranges::stable_partition(themes, [current](const auto& theme) { return theme.Row().Id == current; });

    const std::vector<Node*> items =
        CardFace::ShowCopies(Child("Root/Scroll View/Viewport/Content/Card"), themes.size());
    for (size_t i = 0; i < items.size(); ++i) {
        items[i]->Child<Image>("Icon").SetSprite(themes[i].GetIconSprite());
        items[i]->Child("New").SetActive(themes[i].Row().Id == current);
        items[i]->Child("Back").SetActive(false);
        ShowTheme(*items[i], themes[i]);
        if (!CardArt::Instance().IsResReady(themes[i].Row().Id)) Fetch(*items[i], themes[i]);
    }
}

void UICardController::ShowTheme(Node& item, const CardCollectionCardThemeState& theme) {
    const int id = theme.Row().Id;
    item.Child("DownLoad").SetActive(!CardArt::Instance().IsResReady(id));
    item.Child("DownLoad/ProgressSlider").SetActive(false);
    item.Child("DownLoad/DownloadButton").SetActive(true);
    auto open = [this, &item, theme, id] {
        if (!CardArt::Instance().IsResReady(id)) return Fetch(item, theme);
        UICardMainController::Open(id);
        AnimCloseWindow();
    };
    BindClick("", open, &item);
    BindClick("DownLoad/DownloadButton", open, &item);
}

// A download that failed gives its button back.
void UICardController::Fetch(Node& item, const CardCollectionCardThemeState& theme) {
    Node& bar = item.Child("DownLoad/ProgressSlider");
    if (bar.IsActiveSelf()) return;
    bar.SetActive(true);
    item.Child("DownLoad/DownloadButton").SetActive(false);
    auto show = [&bar](float share, const std::string&) {
        bar.Child<Slider>("").SetValue(share);
        bar.Child<Text>("ProgressText").SetText(Format("{0}%", static_cast<int>(share * 100)));
    };
    show(0, {});
    CardArt::Instance().TryDownloadRes(theme.Row().Id, {&item, show}, {this, [this, item = Ref(&item), theme](bool) {
                                                                           if (item) ShowTheme(*item, theme);
                                                                       }});
}

}
