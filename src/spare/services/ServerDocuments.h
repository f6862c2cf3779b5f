#pragma once
// Records in the shape of the server's documents for claims, complaints and letters.
#include <cstdint>
#include <string>

#include "platform/data/Field.h"

namespace Sdk {

using Platform::Field;

struct ClaimRewards {
    Field<std::string> id{"id"};
    Field<bool> status{"status"};
};

struct ComplainMsg {
    Field<std::string> _id{"_id"}, updateAt{"updateAt"}, createdAt{"createdAt"};
    Field<std::string> user_message{"user_message"}, reply_message{"reply_message"}, PT{"PT"}, email{"email"};
    Field<float> IAP{"IAP"};
    Field<std::string> LevelId{"LevelId"}, FBID{"FBID"}, FBName{"FBName"};
    Field<std::string> DeviceModule{"DeviceModule"}, OSVersion{"OSVersion"}, CPU{"CPU"}, MemorySize{"MemorySize"};
    Field<int> sourceType{"sourceType"};
    Field<std::string> _serverDate{"_serverDate"};
    Field<int64_t> _svrTs{"_svrTs"};
    Field<int> PID{"PID"}, revision{"__v"};
};

struct LetterRewards {
    struct RewardContent {
        Field<int> energy{"energy"}, diamond{"diamond"}, coin{"coin"};
    };
    struct Info {
        Field<std::string> title{"title"}, message{"message"};
    };
    Field<std::string> _id{"_id"}, updatedAt{"updatedAt"}, createdAt{"createdAt"};
    Field<int> playerId{"playerId"};
    Field<RewardContent> content{"content"};
    Field<Info> info{"info"};
    Field<int> type{"type"}, status{"status"}, revision{"__v"};
};

}
