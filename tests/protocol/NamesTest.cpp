#include "protocol/Names.h"

#include <gtest/gtest.h>

#include "protocol/AnalyticsNames.h"
#include "protocol/account.pb.h"
#include "protocol/common.pb.h"
#include "protocol/error_code.pb.h"
#include "protocol/fernhold_bi.pb.h"
#include "protocol/profile.pb.h"
#include "protocol/ua_platform_api.pb.h"

using namespace Protocol;

TEST(Names, EnumValuesAsHeadersAndAnalyticsShowThem) {
    EXPECT_EQ(NameOf(PLATFORM_GOOGLE), "Google");
    EXPECT_EQ(NameOf(PLATFORM_WP8), "Wp8");
    EXPECT_EQ(NameOf(FACEBOOK_ALREADY_BINDED_ERROR), "FacebookAlreadyBindedError");
    EXPECT_EQ(NameOf(FIX_TYPE_SET), "FixTypeSet") << "a shorter stem is no prefix";
    EXPECT_EQ(NameOf(SLogin::PREPARE_MAINTAINING), "PrepareMaintaining");
    EXPECT_EQ(NameOf(AdFormatTypeUnknown), "Unknown");
    EXPECT_EQ(NameOf(RewardedVideoAd), "RewardedVideoAd");
    EXPECT_EQ(NameOf(BiEventFernhold::GAME_EVENT_DAY2GIFT_SHOWDAY1), "GameEventDay2GiftShowday1");
    EXPECT_EQ(NameOf(static_cast<ErrorCode>(10)), "10") << "the server may send any number";
}

static_assert(static_cast<int>(GAME_EVENT_FTUE_ENTER_LOGIN_CLICK) ==
              BiEventFernhold::GAME_EVENT_FTUE_ENTER_LOGIN_CLICK);
