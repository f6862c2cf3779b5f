#include "events/kit/ranks/CommonLeaderBoardPlayer.h"

#include <algorithm>

#include "config/global/ProfileTables.h"
#include "events/kit/ranks/CommonLeaderBoardUtils.h"
#include "platform/core/Utf8.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "protocol/leaderboard_common.pb.h"
#include "sdk/storage/records/Common.h"

namespace Game {
namespace {

// Other players' clients write the cards, so a name may be anything. It is cut to what the settings allow.
std::string ReadName(const JsonValue& json) {
    constexpr int mostLetters = 20;
    const std::string text = json.As<std::string>();
    std::string name;
    size_t at = 0;
    for (int letters = 0; letters < mostLetters && at < text.size(); ++letters) {
        const size_t start = at;
        if (NextCodePoint(text, at) >= U' ') name.append(text, start, at - start);
    }
    return name;
}

uint64_t LocalPlayerId() {
    return SavedCommon().playerId;
}

}

// ---- The card

CommonLeaderBoardPlayer::Card CommonLeaderBoardPlayerServerStruct::OfLocalPlayer(
    const StorageCommonLeaderBoard& record) {
    const AvatarViewState me = HeadIconUtils::GetMyViewState();
    const Config::TableAvatarFrame* frame = HeadIconUtils::GetUserAvatarFrame(me);
    return {.StarCount = record.starCount,
            .StarUpdateTime = record.starUpdateTime,
            .PlayerId = LocalPlayerId(),
            .PlayerName = me.UserName,
            .AvatarIconId = me.HeadIconId,
            .AvatarIconFrameId = frame ? static_cast<int>(frame->id) : 0,
            .ViewState = me};
}

CommonLeaderBoardPlayer::Card CommonLeaderBoardPlayerServerStruct::HandleServerRobotData(
    const Protocol::LeaderboardEntry& entry) {
    JsonValue json;
    const bool isReadable =
        !entry.extra().empty() && ReadJson(entry.extra(), json, {.source = "a player's card"}) && json.IsObject();
    CommonLeaderBoardPlayerServerStruct card{.IsFake = !isReadable || json["IsFake"].As<bool>()};
    if (card.IsFake) {
        card.StarCount = static_cast<int>(entry.score());
        card.PlayerId = ParseNumber<uint64_t>(entry.leaderboard_entry_id()).value_or(0);
        card.PlayerName = "Robot" + entry.leaderboard_entry_id();
        card.AvatarIconId = HeadIconUtils::GetRandomHead();
        card.AvatarIconFrameId = HeadIconUtils::GetRandomHeadFrame();
    } else {
        card.StarCount = json["StarCount"].As<int>();
        card.StarUpdateTime = json["StarUpdateTime"].As<uint64_t>();
        card.PlayerId = json["PlayerId"].As<uint64_t>();
        card.PlayerName = ReadName(json["PlayerName"]);
        card.AvatarIconId = json["AvatarIconId"].As<int>();
        card.AvatarIconFrameId = json["AvatarIconFrameId"].As<int>();
    }

    // Every client posts its own view with IsMe set, so the id decides.
    const bool isMe = card.PlayerId == LocalPlayerId();
    if (const JsonValue& view = json["ViewState"]; view.IsObject())
        card.ViewState = {view["HeadIconId"].As<int>(), view["HeadIconFrameId"].As<int>(), ReadName(view["UserName"]),
                          isMe};
    else
        card.ViewState = {card.AvatarIconId, card.AvatarIconFrameId, card.PlayerName, isMe};
    return card;
}

std::string CommonLeaderBoardPlayerServerStruct::ToJson() const {
    JsonValue json;
    json.Set("IsFake", IsFake);
    json.Set("StarCount", StarCount);
    json.Set("StarUpdateTime", StarUpdateTime);
    json.Set("PlayerId", PlayerId);
    json.Set("PlayerName", PlayerName);
    json.Set("AvatarIconId", AvatarIconId);
    json.Set("AvatarIconFrameId", AvatarIconFrameId);
    if (ViewState) {
        JsonValue view;
        view.Set("HeadIconId", ViewState->HeadIconId);
        view.Set("HeadIconFrameId", ViewState->HeadIconFrameId);
        view.Set("UserName", ViewState->UserName);
        view.Set("IsMe", ViewState->IsMe);
        json.Set("ViewState", std::move(view));
    }
    return WriteJson(json);
}

// ---- The player

AvatarViewState CommonLeaderBoardPlayer::GetAvatarViewState() const {
    return IsMe() ? HeadIconUtils::GetMyViewState() : ownCard.ViewState.value_or(AvatarViewState());
}

ResList CommonLeaderBoardPlayer::Rewards() const {
    return CommonLeaderBoardUtils::GetRewardsByRank(ranking.StorageWeek(), Rank);
}

void CommonLeaderBoardPlayer::UpdateStateWithServerData(const Protocol::LeaderboardEntry& entry) {
    Update(Card::HandleServerRobotData(entry), static_cast<int>(entry.rank()));
}

void CommonLeaderBoardPlayer::Update(Card card, int rank) {
    ownCard = std::move(card);
    Rank = rank;
    RefreshValue();
}

void CommonLeaderBoardPlayer::RefreshValue() {
    if (toldCard == ownCard && toldRank == Rank) return;
    toldCard = ownCard;
    toldRank = Rank;
    ranking.OnRankChange(*this);
}

CommonLeaderBoardPlayerMe::CommonLeaderBoardPlayerMe(CommonLeaderBoardPlayerSortController& controller, Card card)
    : CommonLeaderBoardPlayer(controller) {
    ownCard = std::move(card);
    Rank = std::max<int>(controller.StorageWeek()->lastRank, 1);
}

bool CommonLeaderBoardPlayerOtherRealPeople::IsMe() const {
    return ownCard.PlayerId == LocalPlayerId();
}

}
