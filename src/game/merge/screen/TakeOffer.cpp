#include "game/merge/screen/TakeOffer.h"

#include "common/events/EventDispatcher.h"
#include "common/events/EventEnum.h"
#include "config/global/GlobalConfigManager.h"
#include "game/economy/BuyResourceManager.h"
#include "game/economy/RewardedVideos.h"
#include "game/economy/UserData.h"
#include "game/merge/board/BoardGuide.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/board/MergeBoardItem.h"
#include "game/merge/rules/SpeedUp.h"
#include "services/audio/AudioManager.h"

namespace Game {

namespace {

constexpr int paidSound = 32;

void LeadToShop(const CellOffer& offer) {
    const char* lacksFor = offer.kind == CellOffer::Unlock ? "diamond_lack_spider"
                           : offer.kind == CellOffer::SpeedUp && offer.wait == SpeedUpType::active
                               ? "diamond_lack_box_cd"
                               : "diamond_lack_building_cd";
    BuyResourceManager::Instance().TryShowBuyResource(UserData::Diamond, "", lacksFor);
}

void Show(MergeBoard& board, int cell, const CellOffer& offer, bool byVideo) {
    MergeBoardItem* view = board.GetItem(cell);
    if (!view) return;
    if (offer.kind == CellOffer::Unlock)
        view->PlayAnimator("Lock_Open");
    else if (offer.kind == CellOffer::OpenBubble)
        view->PlayBubbleAnimation("disappear");
    else
        view->PlaySpeedUpAnimator(byVideo, [item = Ref<MergeBoardItem>(view)] {
            if (item) item->UpdateData();
        });
}

}

void TakeOffer(MergeBoard& board, int cell, bool byVideo) {
    CellOffer offer = BoardRules::FindOffer(board.BoardId(), cell);
    if (offer.kind == CellOffer::None) return;
    bool taken = BoardRules::Take(board.BoardId(), cell, offer, byVideo);
    if (offer.gems > 0 && !byVideo) AudioManager::PlaySound(Config::GlobalConfigManager::GetSoundName(paidSound));
    if (!taken) return LeadToShop(offer);
    Show(board, cell, offer, byVideo);
    if (offer.kind == CellOffer::OpenBubble) {
        MergeManager::Instance().ResumAllCdTime(board.BoardId());
        EventDispatcher::Instance().DispatchEvent(EventEnum::BreakBubble);
    }
    board.SendSelected(cell);

    BoardGuide& guide = BoardGuide::Get();
    for (auto target :
         {GuideTargetType::BoxSpeedUp, GuideTargetType::CdProductSpeedUp, GuideTargetType::BubbleProductSpeedUp})
        guide.FinishCurrent(target);
    guide.CheckChoseItemGuide();
    guide.CheckProductFinish();
}

void BindVideoButtons(MergeBoard& board, Node& speedUp, Node& openBubble, std::function<int()> selected) {
    struct Place {
        Node& button;
        std::string_view placement;
        CellOffer::Kind kind;
    };
    for (Place place : {Place{speedUp, ADConstDefine::RV_BULIDING_CD, CellOffer::SpeedUp},
                        {openBubble, ADConstDefine::RV_BUBBLE_OPEN, CellOffer::OpenBubble}}) {
        auto cell = std::make_shared<int>(-1);  // that the video is watched for
        RewardedVideos::Get().MakeButton(
            place.button, {
                              .placement = place.placement,
                              .done =
                                  [board = Ref<MergeBoard>(&board), cell](bool watched) {
                                      if (!board) return;
                                      MergeManager::Instance().ResumAllCdTime(board->BoardId());
                                      if (watched) TakeOffer(*board, *cell, true);
                                  },
                              .check =
                                  [board = Ref<MergeBoard>(&board), selected, kind = place.kind] {
                                      if (!board) return false;
                                      CellOffer offer = BoardRules::FindOffer(board->BoardId(), selected());
                                      return offer.kind == kind && offer.forVideo;
                                  },
                              .pressed =
                                  [id = board.BoardId(), selected, cell] {
                                      *cell = selected();
                                      MergeManager::Instance().PauseAllCdTime(id);  // no bubble bursts behind it
                                  },
                          });
    }
}

}
