// The server reads these bytes: numbers and types of fields, not their names, are the agreement with it.
#include <google/protobuf/text_format.h>
#include <gtest/gtest.h>

#include "protocol/Frame.h"
#include "protocol/bi.pb.h"
#include "protocol/root.pb.h"
#include "protocol/shop.pb.h"

using namespace Protocol;

namespace {

std::string Hex(const std::string& bytes) {
    std::string hex;
    for (unsigned char byte : bytes) hex += "0123456789abcdef"[byte >> 4], hex += "0123456789abcdef"[byte & 15];
    return hex;
}

template <class Message>
std::string Encoded(const char* fields) {
    Message message;
    EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(fields, &message)) << fields;
    return Hex(message.SerializeAsString());
}

}

TEST(Wire, FieldsWithUnusualNumbers) {
    EXPECT_EQ(Encoded<SBindApple>("apple_account_id: 'a'"), "8a010161");
    EXPECT_EQ(Encoded<CDeleteAccount>("confirm: true is_from_app: false"), "0801");
    EXPECT_EQ(Encoded<SGetConfig>("config {}"), "4200") << "a present message is written though it is empty";
    EXPECT_EQ(Encoded<SUpdateProfile>("profile { json: 'a' }"), "12030a0161");
    EXPECT_EQ(Encoded<Payment>("localized_price: 'a'"), "9a010161");
    EXPECT_EQ(Encoded<ShopSaleConfig>("shop_sale_data1: -1"), "20ffffffffffffffffff01");
    EXPECT_EQ(Encoded<Gift>("gift_info {}"), "3a00");
    EXPECT_EQ(Encoded<Request>("c_heart_beat {}"), "820400");
    EXPECT_EQ(Encoded<Response>("err_no: TOKEN_EXPIRE_ERROR"), "0810");
}

// Nobody could read the message otherwise.
TEST(Wire, TextsThatAreNoUtf8AreMendedWhereverTheyStand) {
    BiEvent event;
    event.set_payload("\xFF");  // bytes may be anything
    event.mutable_common()->set_device_model("MedBook\xAE");
    (*event.mutable_common()->mutable_abtest_map())["\xFC"] = "b\xFC";
    CSendEvents batch;
    *batch.add_bi_events() = event;
    CSendEvents read;
    ASSERT_TRUE(read.ParseFromString(ToBytes(batch)));
    const BiEvent& arrived = read.bi_events(0);
    EXPECT_EQ(arrived.payload(), "\xFF");
    EXPECT_EQ(arrived.common().device_model(), "MedBook\uFFFD");
    EXPECT_EQ(arrived.common().abtest_map().at("\uFFFD"), "b\uFFFD");
}
