#include "sdk/asset/HotPatchManager.h"

#include <sstream>

#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/data/Base64.h"
#include "platform/data/Cipher.h"
#include "sdk/core/ConfigurationController.h"

namespace Sdk {

void HotPatchManager::Clear() {
    PatchRuntime* runtime = PatchRuntime::Find();
    if (!runtime) return;
    for (const auto& [name, module] : runtime->applied) runtime->Unload(module);
    runtime->applied.clear();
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
        if (name.empty() || runtime->applied.contains(name)) continue;
        auto file = Platform::Assets::Load<Platform::TextAsset>("Patches/" + name);
        if (!file) continue;
        std::string_view patch = file->text;
        if (patch.size() <= signatureLength ||
            !Platform::IsSignedBy(*key, patch.substr(signatureLength), patch.substr(0, signatureLength))) {
            Platform::Log::Error("the patch {0} is not signed by us", name);
            continue;
        }
        std::string module = name.substr(0, name.rfind(".patch"));
        runtime->Load(module, std::string(patch.substr(signatureLength)));
        runtime->applied[name] = module;
    }
}

}
