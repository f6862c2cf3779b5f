#include "sdk/asset/HotPatchManager.h"

#include <gtest/gtest.h>
#include <openssl/evp.h>

#include <filesystem>
#include <map>

#include "ExpectError.h"
#include "platform/assets/Assets.h"
#include "platform/assets/BundleWriter.h"
#include "platform/data/Base64.h"
#include "platform/data/Files.h"
#include "platform/device/DeviceFacts.h"
#include "sdk/asset/RoomResSystem.h"
#include "sdk/asset/SharedLibraryPatches.h"
#include "sdk/core/ConfigurationController.h"

namespace {

struct Runtime : Sdk::PatchRuntime {
    std::string story;
    void Load(const std::string& module, const std::string& bytes) override { story += "+" + module + "=" + bytes; }
    void Unload(const std::string& module) override { story += "-" + module; }
};

class HotPatchManagerTest : public testing::Test {
protected:
    HotPatchManagerTest() {
        std::string publicKey(32, '\0');
        size_t length = publicKey.size();
        EVP_PKEY_get_raw_public_key(key, reinterpret_cast<unsigned char*>(publicKey.data()), &length);
        Sdk::ConfigurationController::Instance().PatchPublicKey = Platform::ToBase64(publicKey);
    }
    ~HotPatchManagerTest() override {
        Platform::Assets::SetFolders({});
        std::filesystem::remove_all(folder);
        EVP_PKEY_free(key);
    }

    std::string Signed(const std::string& library, int version = Platform::DeviceFacts::Get().versionCode) const {
        const std::string text = std::to_string(version) + "\n" + library;
        std::string signature(64, '\0');
        size_t size = signature.size();
        EVP_MD_CTX* context = EVP_MD_CTX_new();
        EVP_DigestSignInit(context, nullptr, nullptr, nullptr, key);
        EVP_DigestSign(context, reinterpret_cast<unsigned char*>(signature.data()), &size,
                       reinterpret_cast<const unsigned char*>(text.data()), text.size());
        EVP_MD_CTX_free(context);
        return signature + text;
    }
    void Publish(const std::map<std::string, std::string>& files) const {
        Platform::BundleWriter writer("patches.ab");
        for (const auto& [name, bytes] : files) writer.Add(Platform::AssetKind::Text, name, bytes);
        Platform::Files::Write(folder + "/patches.ab", writer.Bytes());
        Platform::Assets::SetFolders({folder});
    }

    EVP_PKEY* const key = EVP_PKEY_Q_keygen(nullptr, nullptr, "ED25519");
    const std::string folder = testing::TempDir() + "patches-" + std::to_string(getpid());
};

TEST_F(HotPatchManagerTest, OnlyWhatWeSignedForThisVersionIsApplied) {
    ExpectError("forged.patch");
    ExpectError("renewed.patch");
    const int version = Platform::DeviceFacts::Get().versionCode;
    const std::string old = Signed("old", version - 1);
    Publish({{"patchlist", "board.patch\n\nforged.patch\nmissing.patch\nold.patch\nrenewed.patch\nboard.patch\n"},
             {"board.patch", Signed("good")},
             {"forged.patch", Signed("good").replace(66, 4, "evil")},
             {"old.patch", old},
             {"renewed.patch", old.substr(0, 64) + std::to_string(version) + "\nold"}});
    Runtime runtime;
    runtime.Use();
    Sdk::HotPatchManager::Init();
    Sdk::HotPatchManager::Init();
    Sdk::HotPatchManager::Clear();
    EXPECT_EQ(runtime.story, "+board=good-board+board=good-board");
}

TEST_F(HotPatchManagerTest, ASignedLibraryChangesAnAnswerUntilItLeavesTheList) {
    ExpectError("is not signed by us");
    ExpectError("the patch for junk cannot be loaded");
    struct Rooms : Sdk::RoomResIds {
        std::optional<int> Of(int) const override { return 1; }
    } rooms;
    rooms.Use();
    Sdk::SharedLibraryPatches runtime;
    runtime.Use();
    const std::string library =
        Platform::Files::Read(std::filesystem::canonical("/proc/self/exe").parent_path() / "libsample_patch.so")
            .value();
    const std::pair<std::string, int> answerByList[] = {
        {"unsigned.patch", 1}, {"junk.patch\nrooms.patch", 99}, {"rooms.patch", 99}, {"", 1}};
    for (const auto& [list, answer] : answerByList) {
        Publish({{"patchlist", list},
                 {"rooms.patch", Signed(library)},
                 {"junk.patch", Signed("no library")},
                 {"unsigned.patch", std::string(64, 'x') + library}});
        Sdk::HotPatchManager::Init();
        EXPECT_EQ(Sdk::RoomResIds::Get().Of(5), answer) << list;
    }
}

}
