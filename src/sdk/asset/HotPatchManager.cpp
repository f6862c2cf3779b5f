#include "sdk/asset/HotPatchManager.h"

#include <algorithm>
#include <sstream>

#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "platform/data/Base64.h"
#include "platform/data/Cipher.h"
#include "platform/device/DeviceFacts.h"
#include "sdk/core/ConfigurationController.h"

namespace Sdk {

void HotPatchManager::Clear() {
    PatchRuntime* runtime = PatchRuntime::Find();
    if (!runtime) return;
    // The last one goes first, since it may have taken over from an earlier one.
    for (; !runtime->applied.empty(); runtime->applied.pop_back()) runtime->Unload(runtime->applied.back());
}

void HotPatchManager::Init() {
    PatchRuntime* runtime = PatchRuntime::Find();
    if (!runtime) return;
    Clear();
    constexpr size_t signatureLength = 64;
    auto key = Platform::FromBase64(ConfigurationController::Instance().PatchPublicKey);
    auto list = Platform::Assets::Load<Platform::TextAsset>("Patches/patchlist");
    if (!list || !key) return;

    std::istringstream names(list->text);
    for (std::string name; std::getline(names, name);) {
        std::string module = name.substr(0, name.rfind(".patch"));
        if (name.empty() || std::ranges::count(runtime->applied, module)) continue;
        auto file = Platform::Assets::Load<Platform::TextAsset>("Patches/" + name);
        if (!file) continue;
        std::string_view patch = file->text;
        if (patch.size() <= signatureLength ||
            !Platform::IsSignedBy(*key, patch.substr(signatureLength), patch.substr(0, signatureLength))) {
            Platform::Log::Error("the patch {0} is not signed by us", name);
            continue;
        }
        patch.remove_prefix(signatureLength);
        const size_t firstLine = patch.find('\n');
        if (Platform::ParseNumber<int>(patch.substr(0, firstLine)) != Platform::DeviceFacts::Get().versionCode) {
            Platform::Log::Info("the patch {0} is for another version of the program", name);
            continue;
        }
        runtime->Load(module, std::string(patch.substr(firstLine + 1)));
        runtime->applied.push_back(module);
    }
}

}
