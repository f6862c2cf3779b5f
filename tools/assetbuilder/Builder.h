#pragma once
// Turns the authors' folder into bundles. Reads and checks everything first; then builds, on all cores, the bundles
// whose ingredients have changed. What each bundle was made from is kept in a small list beside them.
//
// Beside the bundles lies the list that the resource server hands out, android/Version.CODE.txt: each bundle by group,
// with its digest. The bundle versionfile.ab holds the same list for the program itself.
#include <functional>
#include <list>
#include <map>
#include <string>
#include <vector>

#include "assetbuilder/Art.h"
#include "assetbuilder/BundleCache.h"
#include "assetbuilder/Release.h"
#include "assetbuilder/Sounds.h"
#include "assetbuilder/Source.h"
#include "assetbuilder/Tables.h"
#include "assetbuilder/World.h"

class Builder {
public:
    // `settings`: a file outside the sources with the servers, secrets and keys of a release; may be empty.
    Builder(std::string source, std::string target, const std::string& settings, BundleCache cache = BundleCache(),
            Audience audience = Audience::Developers);
    bool Run();  // false: there are problems, and nothing was written
    const std::vector<std::string>& Problems() const { return source.problems.Lines(); }  // "art/icons/lane.tsv:3: ..."

private:
    struct Ingredient {
        std::string name, file, content;
        Platform::AssetKind kind;
    };
    struct Job {
        std::string bundle;  // "configs/merge.ab"
        uint64_t recipe = 0;
        std::function<Platform::BundleWriter()> build;
        std::string md5;
        size_t size = 0;
    };

    void PlanWorlds();
    void PlanAtlases();
    void PlanPictures();
    void PlanFiles();
    void PlanTables();
    void PlanSettings();
    // An asset under the path by which the program asks for it. Its folder is the bundle.
    void Add(const std::string& path, Platform::AssetKind kind, const std::string& file, std::string content);
    void PlanFolders();
    void AddJob(std::string bundle, const std::string& recipe, std::function<Platform::BundleWriter()> build);

    std::string Make(const Job& job);
    void KeepEarlierVersions(const std::map<std::string, Job>& built);
    void BuildChanged();
    void Publish();

    std::string target, key;
    BundleCache cache;
    Platform::JsonValue releaseSettings;
    std::string toolStamp, soundToolStamp;  // Digests of our own code: a new version builds its bundles again.
    Source source;
    Art art;
    Sounds sounds;
    Texts texts;
    Release release;
    std::list<World> worlds;
    std::map<std::string, std::vector<Ingredient>> folders;  // by bundle
    std::vector<Job> jobs;
};
