#include "debug/panels/OptionMeanings.h"

#include <algorithm>
#include <span>

namespace Game {

namespace {

struct Meaning {
    std::string_view of, english;
};

constexpr Meaning categoryMeanings[] = {
    {"0_用户本地分层", "local ad group"},
    {"5_广告", "advertising"},
    {"热气球竞速", "hot-air balloon race"},
    {"气泡", "bubbles"},
    {"鼹鼠竞速", "mole race"},
    {"胡蝶工坊", "butterfly workshop"},
    {"扭蛋机", "capsule machine"},
    {"卡牌", "cards"},
    {"圣诞礼包", "winter hamper"},
    {"城市速递", "city express"},
    {"一站到底", "tower climb"},
    {"金币挑战", "coin challenge"},
    {"金币竞速", "coin race"},
    {"金币收集", "coin collection"},
    {"金币抽奖", "coin lottery"},
    {"连续充值", "consecutive top-ups"},
    {"CReport", "churn report"},
    {"每日礼包（可多次购买）", "daily gift pack"},
    {"单日活动", "one-day event"},
    {"World", "the lane"},
    {"钻石购买体力", "buying energy with diamonds"},
    {"关卡动态控制", "country, platform and user group"},
    {"8倍能量狂潮", "eight-fold energy frenzy"},
    {"绑定邮箱", "e-mail binding"},
    {"能量礼包", "energy gift pack"},
    {"能量竞速", "energy race"},
    {"养鱼", "fish culture"},
    {"冲房子", "cleaning game"},
    {"卡册狂热活动", "card album frenzy"},
    {"5花园宝藏", "garden treasure"},
    {"礼包链", "gift pack chain"},
    {"礼包链2", "gift pack chain 2"},
    {"进步礼包", "progress gift pack"},
    {"限时任务", "time-limited order"},
    {"限时任务链", "time-limited order chain"},
    {"订单狂热", "order craze"},
    {"幸运金蛋", "lucky golden egg"},
    {"3_Merge", "merge board"},
    {"拾光绘本 ", "picture book of moments"},
    {"神秘礼物", "mystery gift"},
    {"新手房间", "newcomer room"},
    {"礼包", "daily deals"},
    {"1+4", "one-plus-four pack chain"},
    {"1+1", "one-plus-one pack chain"},
    {"1+3", "one-plus-three pack chain"},
    {"1+2", "one-plus-two pack chain"},
    {"2_订单", "orders"},
    {"RRR熔岩挑战", "order race"},
    {"0付费分层", "pay-level tiers"},
    {"充值抽奖", "top-up lottery"},
    {"星星排行/回收金币", "star ranking"},
    {"4_房间", "rooms"},
    {"1v1竞速", "one-on-one race"},
    {"阶段奖励", "stage rewards"},
    {"星星助力", "star journey"},
    {"剧情 ", "story"},
    {"惊喜盒子", "surprise box"},
    {"主题装修", "theme decoration"},
    {"三合一礼包", "three-in-one gift pack"},
    {"1TipReward", "tip reward"},
    {"砸罐子活动", "smash-the-jars event"},
    {"1_界面", "player, save and windows"},
    {"小猪", "piggy bank"},
    {"小猫", "cat swim"},
    {"鱼塘", "fish pond"},
    {"侦探", "detective"},
    {"周卡", "weekly card"},
    {"战令一期", "battle pass 1"},
    {"战令2期", "battle pass 2"},
    {"战令三期", "battle pass 3"},
    {"战令四期", "battle pass 4"},
    {"战令五期", "battle pass 5"},
    {"夏日西瓜", "summer watermelon"},
    {"夏日西瓜2", "summer watermelon 2"},
    {"夏日西瓜3", "summer watermelon 3"},
    {"夏日西瓜4", "summer watermelon 4"},
    {"夏日西瓜5", "summer watermelon 5"},
    {"夏日西瓜6", "summer watermelon 6"},
};

constexpr Meaning optionMeanings[] = {
    {"EnergyUserGroup_1", "add a past day's payment"},
    {"EnergyUserGroup_2", "reset today's payment"},
    {"EnergyUserGroup_3", "clear past payments"},
    {"EnergyUserGroup_4", "clear past videos"},
    {"EnergyUserGroup_5", "clear past interstitials"},
    {"EnergyUserGroup_6", "the current group"},
    {"EnergyUserGroup_7", "add active days"},
    {"EnergyUserGroup_8", "add completed orders"},
    {"EnergyUserGroup_9", "add shop closings"},
    {"EnergyUserGroup_10", "add skipped videos"},
    {"EnergyUserGroup_11", "end the run of skipped videos"},
    {"EnergyUserGroup_12", "reset and choose the group anew"},
    {"EnergyUserGroup_13", "set the group"},
    {"EnergyUserGroup_14", "clear today's ads"},
    {"EnergyUserGroup_15", "clear today and all past days"},
    {"EnergyUserGroup_16", "add energy spent"},
    {"ResetEn", "reset the energy frenzy tutorial"},
    {"CheckGuideMergeId", "check the flash sale table"},
    {"Reset", "reset the lane and the rooms, and quit"},
    {"ResetAll", "reset all rooms, and quit"},
    {"DebugBubblRate", "always or never a bubble"},
    {"ClearTempBag", "empty the reward queue"},
    {"MysteryGiftShowLimitCount", "taken today"},
    {"MysteryGiftCompTaskCount", "shown today"},
};

std::string_view FindMeaning(std::span<const Meaning> meanings, std::string_view of) {
    const auto found = std::ranges::find(meanings, of, &Meaning::of);
    return found == meanings.end() ? "" : found->english;
}

}

std::string_view MeaningOfCategory(std::string_view category) {
    return FindMeaning(categoryMeanings, category);
}

std::string_view MeaningOfOption(std::string_view name) {
    return FindMeaning(optionMeanings, name);
}

}
