#include "sdk/asset/HotPatchManager.h"

#include <gtest/gtest.h>
#include <openssl/evp.h>

#include <filesystem>
#include <fstream>

#include "ExpectError.h"
#include "platform/assets/Assets.h"
#include "platform/assets/BundleWriter.h"
#include "platform/data/Base64.h"
#include "sdk/core/ConfigurationController.h"

namespace {

struct Runtime : Sdk::PatchRuntime {
    std::string story;
    void Load(const std::string& module, const std::string& bytes) override { story += "+" + module + "=" + bytes; }
    void Unload(const std::string& module) override { story += "-" + module; }
};

TEST(HotPatchManager, OnlyWhatWeSignedIsApplied) {
    ExpectError("forged.patch");
    EVP_PKEY* key = EVP_PKEY_Q_keygen(nullptr, nullptr, "ED25519");
    std::string publicKey(32, '\0');
    size_t length = publicKey.size();
    EVP_PKEY_get_raw_public_key(key, reinterpret_cast<unsigned char*>(publicKey.data()), &length);
    auto sign = [&](const std::string& text) {
        std::string signature(64, '\0');
        size_t size = signature.size();
        EVP_MD_CTX* context = EVP_MD_CTX_new();
        EVP_DigestSignInit(context, nullptr, nullptr, nullptr, key);
        EVP_DigestSign(context, reinterpret_cast<unsigned char*>(signature.data()), &size,
                       reinterpret_cast<const unsigned char*>(text.data()), text.size());
        EVP_MD_CTX_free(context);
        return signature + text;
    };

    Platform::BundleWriter writer("patches.ab");
    writer.Add(Platform::AssetKind::Text, "patchlist", "board.patch\n\nforged.patch\nmissing.patch\nboard.patch\n");
    writer.Add(Platform::AssetKind::Text, "board.patch", sign("good"));
    writer.Add(Platform::AssetKind::Text, "forged.patch", sign("good").replace(64, 4, "evil"));
    std::string folder = testing::TempDir() + "patches-" + std::to_string(getpid());
    std::filesystem::create_directories(folder);
    std::ofstream(folder + "/patches.ab", std::ios::binary) << writer.Bytes();
    Platform::Assets::SetFolders({folder});
    Sdk::ConfigurationController::Instance().PatchPublicKey = Platform::ToBase64(publicKey);

    Runtime runtime;
    runtime.Use();
    Sdk::HotPatchManager::Init();
    Sdk::HotPatchManager::Init();
    Sdk::HotPatchManager::Clear();
    EXPECT_EQ(runtime.story, "+board=good-board+board=good-board");

    Platform::Assets::SetFolders({});
    std::filesystem::remove_all(folder);
    EVP_PKEY_free(key);
}

}
