#include "ui/windows/WindowCatalogue.h"

#include "ui/windows/UINameConst.h"

namespace Game {

std::span<const WindowRow> AllWindowMeta() {
    using Layer = UIWindowLayer;
    using Kind = UIWindowType;
    static constexpr WindowInfo Backdrop{.addUIMask = true};
    static constexpr WindowRow rows[] = {
        {UINameConst::UINotice, {.windowLayer = Layer::Notice}},
        {UINameConst::UINotice1, {.windowLayer = Layer::Notice}},
        {UINameConst::UIPopupChooseProgress, {.windowType = Kind::PopupTip, .windowLayer = Layer::Max}},
        {UINameConst::UIPopupConfirmProgress, {.windowType = Kind::PopupTip, .windowLayer = Layer::Max}},
        {UINameConst::UIPopupLuckyBalloon, Backdrop},
        {UINameConst::UIWaiting, {.windowLayer = Layer::Notice}},
        {UINameConst::UIPaymentSheet, {.windowLayer = Layer::Notice}},
        {UINameConst::UIPopupWelcome, {.windowType = Kind::PopupTip, .addUIMask = true}},
        {UINameConst::UIPopupWelcomeBack, {.windowType = Kind::PopupTip, .addUIMask = true}},
        {UINameConst::UICurrencyGroup, {.windowLayer = Layer::Currency}},
        {UINameConst::UIPopupSet, Backdrop},
        {UINameConst::UIMainHome, {.windowLayer = Layer::Under}},
        {UINameConst::UIPopupDaily, Backdrop},
        {UINameConst::UIContactUs, Backdrop},
        {UINameConst::UIPopupLanguage, Backdrop},
        {UINameConst::UIPopupRateUs, {.windowType = Kind::PopupTip}},
        {UINameConst::UIPopupLikeUs, {.windowType = Kind::PopupTip}},
        {UINameConst::UIPopupBox, {.windowType = Kind::PopupTip}},
        {UINameConst::UIPopupNoMoney, {.windowType = Kind::PopupTip, .addUIMask = true}},
        {UINameConst::UIPopupMailList, Backdrop},
        {UINameConst::UIOpeningStory, {.windowType = Kind::PopupTip, .addUIMask = true}},
        {UINameConst::UIPopupCompensate, {.windowType = Kind::PopupTip}},
        {UINameConst::UIBuyEnergy, Backdrop},
        {UINameConst::UIBuyDiamond, Backdrop},
        {UINameConst::UIBuyResources, Backdrop},
        {UINameConst::UIPopupSetHead, Backdrop},
        {UINameConst::MergeMain, {.windowLayer = Layer::Under}},
        {UINameConst::MergeInformationTips, Backdrop},
        {UINameConst::UIPopupMergePackage, Backdrop},
        {UINameConst::UIPopupMergeLevelTips, Backdrop},
        {UINameConst::UIPopupMergeLevelTipsShow, Backdrop},
        {UINameConst::UIPopupMergeInformation, Backdrop},
        {UINameConst::UIPopupMergeInformationExplain, Backdrop},
        {UINameConst::MergeBoardFull, {.windowType = Kind::Fixed}},  // a few words, and the player goes on below them
        {UINameConst::UIPopupEnergyTorrentStart, Backdrop},
        {UINameConst::UIPopupEnergyTorrentMain, Backdrop},
        {UINameConst::UIPopupMergeCopy, Backdrop},
        {UINameConst::UIPopupMergeIncreaseLevel, Backdrop},
        {UINameConst::UIPopupMergeInSplitLevel, Backdrop},
        {UINameConst::UIPopupHintTips, {.windowLayer = Layer::Max}},
        {UINameConst::UIPopupTipRewardMain, {.windowType = Kind::PopupTip}},
    };
    return rows;
}

}
