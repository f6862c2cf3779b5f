#include "events/kit/model/RunText.h"

#include "platform/data/BackgroundFiles.h"
#include "platform/data/Files.h"

namespace Game {

namespace {

using Platform::BackgroundFiles;

std::string PathOf(std::string_view event) {
    return Platform::Files::Join(Platform::Files::DataFolder(), "events/" + std::string(event));
}

// A schedule can bring the texts of all events at once, and most of them are known.
void Replace(const std::string& path, std::string bytes) {
    if (BackgroundFiles::Read(path) != bytes) BackgroundFiles::Write(path, std::move(bytes));
}

}

RunText RunText::Read(std::string_view event) {
    const std::string bytes = BackgroundFiles::Read(PathOf(event));
    const size_t end = bytes.find('\n');
    return end == std::string::npos ? RunText() : RunText{bytes.substr(0, end), bytes.substr(end + 1)};
}

void RunText::Write(std::string_view event) const {
    Replace(PathOf(event), run + '\n' + text);
}

void RunText::Forget(std::string_view event) {
    Replace(PathOf(event), {});
}

}
