#include "events/kit/model/RunText.h"

#include "platform/data/Files.h"

namespace Game {

namespace {

std::string PathOf(std::string_view event) {
    return Platform::Files::Join(Platform::Files::DataFolder(), "events/" + std::string(event));
}

}

RunText RunText::Read(std::string_view event) {
    const std::string bytes = Platform::Files::Read(PathOf(event)).value_or("");
    const size_t end = bytes.find('\n');
    return end == std::string::npos ? RunText() : RunText{bytes.substr(0, end), bytes.substr(end + 1)};
}

void RunText::Write(std::string_view event) const {
    const std::string bytes = run + '\n' + text;
    if (Platform::Files::Read(PathOf(event)) != bytes) Platform::Files::Write(PathOf(event), bytes);
}

void RunText::Forget(std::string_view event) {
    Platform::Files::Delete(PathOf(event));
}

}
