#include "game/post/ContactUsModel.h"

#include "common/events/EventEnum.h"
#include "common/time/Calendar.h"
#include "game/economy/ExperenceModel.h"
#include "game/post/ContactUsConfigManager.h"
#include "platform/core/Log.h"
#include "protocol/Names.h"
#include "protocol/error_code.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/core/DeviceHelper.h"
#include "sdk/native/SableNativeBridge.h"
#include "sdk/storage/records/Common.h"

namespace Game {

namespace {

// Support also learns who is writing, and on what device.
Protocol::UserComplainMessage NewComplaint(const std::string& email, const std::string& text) {
    const auto& common = SavedCommon();
    Protocol::UserComplainMessage message;
    message.set_message(text);
    message.set_message_type(Protocol::UserComplainMessage::COMPLAIN);
    message.set_player_id(common.playerId);
    message.set_created_at(static_cast<uint64_t>(CommonUtils::GetTimeStamp()));
    message.set_email(email);
    message.set_revenue_usd_cents(common.revenueUSDCents);
    message.set_device_type(DeviceHelper::GetDeviceType());
    message.set_device_model(DeviceHelper::GetDeviceModel());
    message.set_device_memory(std::to_string(DeviceHelper::GetTotalMemory()));
    message.set_network_type(DeviceHelper::GetNetworkStatus());
    message.set_res_version(common.resVersion.Get());
    message.set_native_version(std::to_string(SableNativeBridge::GetVersionCode()));
    message.set_platform(DeviceHelper::GetPlatform());
    message.set_last_level(static_cast<uint32_t>(ExperenceModel::Instance().GetLevel()));
    return message;
}

}

void ContactUsModel::GetMessageList(Callback<> resultCB, Callback<> errorCB) {
    APIManager::Instance().Send<Protocol::CListUserComplainMessage, Protocol::SListUserComplainMessage>(
        {},
        {this,
         [this, resultCB](const auto& response) {
             *MessageList = response;
             resultCB();
         }},
        {this, [errorCB](Protocol::ErrorCode error, const std::string& text, const auto*) {
             errorCB();
             Log::Error("ContactUs get messageList failed errno = {0} errmsg = {1}", Protocol::NameOf(error), text);
         }});
}

void ContactUsModel::SenMyMessage(const std::string& email, const std::string& message, Callback<> resultCB,
                                  Callback<> errorCB) {
    Protocol::CSendUserComplainMessage request;
    *request.mutable_message() = *TempSendMessage = NewComplaint(email, message);
    APIManager::Instance().Send<Protocol::CSendUserComplainMessage, Protocol::SSendUserComplainMessage>(
        request,
        {this,
         [this, resultCB, sent = *TempSendMessage](const auto&) {
             *TempSendMessage = sent;
             resultCB();
         }},
        {this, [errorCB](Protocol::ErrorCode error, const std::string& text, const auto*) {
             Log::Error("ContactUs send message failed errno = {0} errmsg = {1}", Protocol::NameOf(error), text);
             errorCB();
         }});
}

void ContactUsModel::SendQuestion(int id, const std::string& locale) {
    Protocol::CAutoSendUserComplainMessage request;
    request.set_id(static_cast<uint32_t>(id));
    request.set_locale(locale);
    APIManager::Instance().Send<Protocol::CAutoSendUserComplainMessage, Protocol::SAutoSendUserComplainMessage>(
        request,
        [](const Protocol::SAutoSendUserComplainMessage& response) {
            const auto* entry = ContactUsConfigManager::Instance().GetEntry(static_cast<int>(response.id()));
            if (entry && entry->Successor != 0) EventEnum::FAQ_QUESTION_SERVER_BACK.Post(entry->Successor);
        },
        [](Protocol::ErrorCode error, const std::string& text, const Protocol::SAutoSendUserComplainMessage*) {
            Log::Error("CAutoSendUserComplainMessage erro code = {0} message = {1}", Protocol::NameOf(error), text);
        });
}

std::string ContactUsModel::GetSubscribeEmailAddress() {
    const auto& common = SavedCommon();
    return common.email.empty() ? common.facebookEmail.Get() : common.email.Get();
}

}
