#include "assetbuilder/Sounds.h"

#include <algorithm>
#include <cstdio>
#include <future>

#include "assetbuilder/Source.h"
#include "platform/core/Letters.h"
#include "soundmaker/Vorbis.h"

namespace {

// A sound named like "room801-show" is downloaded with that room.
std::string BundleOf(const Recipe& recipe) {
    if (int room = 0; std::sscanf(recipe.name.c_str(), "room%d-", &room) == 1)
        return "roomres/" + std::to_string(room) + "/sound/room" + std::to_string(room) + ".ab";
    return recipe.loop > 0 ? "audios/bgm.ab" : "audios/sounds.ab";
}

}

Sounds::Sounds(Source& source)
    : reader([&source](const std::string& file, int line, const std::string& problem) {
          source.problems.Add(file, line, problem);
      }) {
    std::string instruments;
    ForFiles(source, "sounds/", ".xml", [&](const std::string& file, const std::string& xml) {
        reader.ReadInstruments(xml, file);
        if (xml.find("<instrument") != xml.npos) instruments += xml;
    });
    ForFiles(source, "sounds/", ".xml", [&](const std::string& file, const std::string& xml) {
        for (Recipe& recipe : reader.Read(xml, file)) {
            if (Has(recipe.name)) source.problems.Add(file, 1, "the sound " + recipe.name + " is there twice");
            Folder& folder = folders[BundleOf(recipe)];
            if (folder.text.find(xml) == xml.npos) folder.text += xml;
            folder.recipes.push_back(std::move(recipe));
        }
    });
    for (auto& [bundle, folder] : folders) folder.text += instruments;
}

bool Sounds::Has(const std::string& name) const {
    return std::any_of(folders.begin(), folders.end(), [&](const auto& folder) {
        return std::any_of(folder.second.recipes.begin(), folder.second.recipes.end(),
                           [&](const Recipe& recipe) { return recipe.name == name; });
    });
}

Platform::BundleWriter Sounds::Folder::Build(const std::string& bundle) const {
    std::vector<std::future<std::string>> files;
    for (const Recipe& recipe : recipes)
        files.push_back(std::async(recipe.loop > 0 ? std::launch::async : std::launch::deferred,
                                   [&recipe] { return ToVorbis(recipe.Render(), recipe.loop > 0 ? 0.35f : 0.4f); }));
    Platform::BundleWriter writer(bundle);
    for (size_t i = 0; i < files.size(); ++i)
        writer.Add(Platform::AssetKind::Sound, Platform::ToLower(recipes[i].name), files[i].get());
    return writer;
}
