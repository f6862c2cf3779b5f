#include "game/merge/screen/TakeOffer.h"

#include "common/events/EventEnum.h"
#include "game/economy/BuyResourceManager.h"
#include "game/economy/RewardedVideos.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/board/MergeBoardItem.h"
#include "game/merge/guide/MergeGuideLogic.h"
#include "game/merge/rules/SpeedUp.h"
#include "sdk/storage/records/Game.h"
#include "services/audio/AudioManager.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

namespace {

void LeadToShop(const CellOffer& offer, int itemId) {
    const char* lacksFor = offer.kind == CellOffer::Unlock ? "diamond_lack_spider"
                           : offer.kind == CellOffer::SpeedUp && offer.wait == SpeedUpType::active
                               ? "diamond_lack_box_cd"
                               : "diamond_lack_building_cd";
    BuyResourceManager::Instance().TryShowBuyResource(UserData::Diamond, "", std::to_string(itemId), lacksFor);
}

void Show(MergeBoard& board, int cell, const CellOffer& offer, bool byVideo) {
    MergeBoardItem* view = board.GetItem(cell);
    if (!view) return;
    if (offer.kind == CellOffer::Unlock)
        view->PlayAnimator("Lock_Open");
    else if (offer.kind == CellOffer::OpenBubble)
        view->PlayBubbleAnimation("disappear");
    else
        view->PlaySpeedUpAnimator(byVideo, {view, [view] { view->UpdateData(); }});
}

}

void TakeOffer(MergeBoard& board, int cell, bool byVideo) {
    CellOffer offer = BoardRules::FindOffer(board.BoardId(), cell);
    if (offer.kind == CellOffer::None) return;
    bool taken = BoardRules::Take(board.BoardId(), cell, offer, byVideo);
    if (offer.gems > 0 && !byVideo) AudioManager::PlaySound(SoundId::SpeedUpPaid);
    if (!taken) return LeadToShop(offer, MergeManager::Instance().GetBoardItem(cell, board.BoardId())->id);
    Show(board, cell, offer, byVideo);
    if (offer.kind == CellOffer::OpenBubble) {
        MergeManager::Instance().ResumAllCdTime(board.BoardId());
        EventEnum::BreakBubble.Post();
    }
    board.SelectFocus(cell, {.motion = SelectOptions::Motion::None});  // another one may have been selected

    GuideSubSystem& guide = GuideSubSystem::Instance();
    for (auto target :
         {GuideTargetType::BoxSpeedUp, GuideTargetType::CdProductSpeedUp, GuideTargetType::BubbleProductSpeedUp})
        guide.FinishCurrent(target);
    MergeGuideLogic::Instance().CheckChoseItemGuide();
    MergeGuideLogic::Instance().CheckProductFinish();
}

void BindVideoButtons(MergeBoard& board, Node& speedUp, Node& openBubble, Query<int> selected) {
    struct Place {
        Node& button;
        std::string_view placement;
        CellOffer::Kind kind;
    };
    for (Place place : {Place{speedUp, ADConstDefine::RV_BULIDING_CD, CellOffer::SpeedUp},
                        {openBubble, ADConstDefine::RV_BUBBLE_OPEN, CellOffer::OpenBubble}}) {
        auto cell = std::make_shared<int>(-1);  // that the video is watched for
        auto done = [&board, cell](bool watched) {
            MergeManager::Instance().ResumAllCdTime(board.BoardId());
            if (watched) TakeOffer(board, *cell, /*byVideo=*/true);
        };
        auto check = [&board, selected, kind = place.kind] {
            CellOffer offer = BoardRules::FindOffer(board.BoardId(), selected());
            return offer.kind == kind && offer.forVideo;
        };
        auto pressed = [&board, selected, cell] {
            *cell = selected();
            MergeManager::Instance().PauseAllCdTime(board.BoardId());  // no bubble bursts behind the video
        };
        RewardedVideos::Get().MakeButton(place.button, {.placement = place.placement,
                                                        .done = {&board, done},
                                                        .check = {&board, check},
                                                        .pressed = {&board, pressed}});
    }
}

}
