#include "platform/assets/Bundle.h"

#include <algorithm>
#include <utility>

#include "platform/assets/Atlas.h"
#include "platform/assets/BundleFile.h"
#include "platform/core/Guard.h"
#include "platform/core/Letters.h"
#include "platform/core/Lockstep.h"
#include "platform/core/Log.h"
#include "platform/core/Threads.h"

namespace Platform {

namespace {

std::string runKey;
std::map<AssetKind, AssetMaker> makers;

// Textures are decoded on the thread that reads them. Everything else is decoded on the main thread.
Asset MakePicture(const BundleFile& file, int entry) {
    switch (file.Entries()[entry].kind) {
        case AssetKind::Atlas: return Atlas::Read(file, entry);
        case AssetKind::Texture: return ReadTexture(file, entry);
        default: return {};
    }
}

Asset MakeOther(const BundleFile& file, int entry, std::vector<uint8_t> bytes) {
    const BundleFormat::Entry& info = file.Entries()[entry];
    std::string text(bytes.begin(), bytes.end());
    if (info.kind == AssetKind::Text) return std::make_shared<TextAsset>(std::move(text));
    auto maker = makers.find(info.kind);
    if (maker == makers.end()) {
        Log::Error("nobody knows how to make {0} of {1}", info.name, file.Name());
        return {};
    }
    Asset made;
    Guarded("making an asset", [&] { made = maker->second(info.name, std::move(text)); });
    return made;
}

// Sprites belong to the bundle's atlas and keep it alive.
Asset SpriteOf(const Asset& asset, std::string_view name) {
    auto atlas = asset.As<Atlas>();
    if (!atlas) return {};
    for (const std::string& sprite : atlas->Names())
        if (EqualIgnoringCase(sprite, name)) return SpritePtr(atlas, atlas->Find(sprite).get());
    return {};
}

}

void SetAssetMaker(AssetKind kind, AssetMaker maker) {
    makers[kind] = std::move(maker);
}

void Bundle::SetKey(std::string key) {
    runKey = std::move(key);
}

BundlePtr Bundle::Open(const std::string& path) {
    auto file = BundleFile::Open(path, runKey);
    return file ? std::make_shared<Bundle>(std::move(file)) : nullptr;
}

BundlePtr Bundle::FromBytes(std::string bytes) {
    auto file = BundleFile::FromBytes(std::move(bytes), runKey);
    return file ? std::make_shared<Bundle>(std::move(file)) : nullptr;
}

Bundle::Bundle(std::shared_ptr<BundleFile> file) : file(std::move(file)) {}
Bundle::~Bundle() = default;

const std::string& Bundle::Name() const {
    return file->Name();
}
bool Bundle::IsDamaged() const {
    return file->IsDamaged();
}

bool Bundle::IsInUse() const {
    return weak_from_this().use_count() > 1 || std::any_of(slots.begin(), slots.end(), [](const auto& entry) {
               const Slot& slot = entry.second;
               return slot.thing.use_count() > (slot.kept ? 1 : 0) || !slot.waiting.empty();
           });
}

std::vector<std::string> Bundle::Names(AssetKind kind) const {
    std::vector<std::string> names;
    for (const BundleFormat::Entry& entry : file->Entries())
        if (kind == AssetKind::Any || entry.kind == kind) names.push_back(entry.name);
    return names;
}

std::string Bundle::AtlasName() const {
    std::vector<std::string> names = Names(AssetKind::Atlas);
    return names.empty() ? "" : names[0];
}

Asset Bundle::Find(int entry) const {
    Asset asset;
    auto slot = slots.find(entry);
    if (slot == slots.end()) return asset;
    asset.thing = slot->second.thing.lock();
    asset.kind = slot->second.kind;
    return asset;
}

Asset Bundle::Remember(int entry, Asset asset) {
    Slot& slot = slots[entry];
    slot.kind = asset.kind;
    slot.thing = asset.thing;
    // Parsed assets are cached, because they are copied often and rarely held in between.
    if (asset.kind == AssetKind::View || asset.kind == AssetKind::Effect || asset.kind == AssetKind::Controller)
        slot.kept = asset.thing;
    return asset;
}

Asset Bundle::Load(std::string_view name, AssetKind kind) {
    if (kind == AssetKind::Sprite) return SpriteOf(Load(AtlasName(), AssetKind::Atlas), name);
    int entry = file->Find(ToLower(name), kind);
    if (entry < 0) return {};
    if (Asset known = Find(entry)) return known;
    if (Asset picture = MakePicture(*file, entry)) return Remember(entry, std::move(picture));
    std::vector<uint8_t> bytes;
    if (slots[entry].isDamaged || !file->Read(entry, bytes)) return slots[entry].isDamaged = true, Asset();
    return Remember(entry, MakeOther(*file, entry, std::move(bytes)));
}

void Bundle::LoadInBackground(std::string_view name, AssetKind kind, std::function<void(Asset)> loaded) {
    if (kind == AssetKind::Sprite)
        return LoadInBackground(
            AtlasName(), AssetKind::Atlas,
            [loaded = std::move(loaded), name = std::string(name)](Asset atlas) { loaded(SpriteOf(atlas, name)); });
    int entry = file->Find(ToLower(name), kind);
    if (entry >= 0) {
        if (Asset known = Find(entry)) return loaded(std::move(known));
        slots[entry].waiting.push_back(std::move(loaded));
        if (slots[entry].waiting.size() > 1) return;
    } else {
        return RunOnMain([loaded = std::move(loaded)] { loaded({}); });
    }

    RunOnWorker([self = shared_from_this(), file = file, entry]() mutable {
        Asset picture = MakePicture(*file, entry);
        // Whoever loads in the background wants no pause later, so all pixels are unpacked here. During a Lockstep the
        // frames would wait for that, and many a page is never shown.
        if (!Lockstep::IsOn()) {
            if (auto texture = picture.As<Texture>()) texture->Pixels();
            if (auto atlas = picture.As<Atlas>())
                for (const std::string& sprite : atlas->Names()) atlas->Find(sprite)->texture->Pixels();
        }
        std::vector<uint8_t> bytes;
        bool whole = picture || file->Read(entry, bytes);
        RunOnMain(
            [self = std::move(self), entry, whole, picture = std::move(picture), bytes = std::move(bytes)]() mutable {
                Asset asset = self->Find(entry);  // a synchronous load may have finished first
                if (!asset && whole)
                    asset = self->Remember(
                        entry, picture ? std::move(picture) : MakeOther(*self->file, entry, std::move(bytes)));
                for (auto& waiting : std::exchange(self->slots[entry].waiting, {}))
                    Guarded("a listener for an asset", [&] { waiting(asset); });
            });
    });
}

}
