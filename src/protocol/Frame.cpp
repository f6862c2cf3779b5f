#include "protocol/Frame.h"

#include <google/protobuf/message.h>

#include <memory>
#include <vector>

#include "platform/core/Utf8.h"
#include "platform/data/Cipher.h"
#include "platform/data/Gzip.h"

namespace Protocol {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using Platform::ToUtf8;

// The entries of a map are messages, too.
static void MendTexts(Message& message) {
    const auto& access = *message.GetReflection();
    std::vector<const FieldDescriptor*> fields;
    access.ListFields(message, &fields);
    for (const FieldDescriptor* field : fields) {
        const bool isText = field->type() == FieldDescriptor::TYPE_STRING;
        const bool isMessage = field->type() == FieldDescriptor::TYPE_MESSAGE;
        for (int i = 0, count = field->is_repeated() ? access.FieldSize(message, field) : 0; i < count; ++i) {
            if (isText)
                access.SetRepeatedString(&message, field, i, ToUtf8(access.GetRepeatedString(message, field, i)));
            if (isMessage) MendTexts(*access.MutableRepeatedMessage(&message, field, i));
        }
        if (field->is_repeated()) continue;
        if (isText) access.SetString(&message, field, ToUtf8(access.GetString(message, field)));
        if (isMessage) MendTexts(*access.MutableMessage(&message, field));
    }
}

std::string ToBytes(const Message& message) {
    std::string bytes = message.SerializeAsString();
    // The other end reads them in the same way. That is far cheaper than to look at each text.
    const std::unique_ptr<Message> copy(message.New());
    if (copy->ParseFromString(bytes)) return bytes;
    copy->CopyFrom(message);
    MendTexts(*copy);
    return copy->SerializeAsString();
}

std::string SealFrame(std::string bytes, std::string_view secret, bool packed) {
    return Platform::Rc4(secret, packed ? Platform::Gzip(bytes) : std::move(bytes));
}

std::optional<std::string> OpenFrame(std::string bytes, std::string_view secret, bool packed) {
    bytes = Platform::Rc4(secret, std::move(bytes));
    if (!packed || bytes.empty()) return bytes;
    return Platform::Gunzip(bytes);
}

}
