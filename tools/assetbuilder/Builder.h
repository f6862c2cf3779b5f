#pragma once
// Turns the authors' folder into bundles. Reads and checks everything first; then builds, on all cores, the bundles whose
// ingredients have changed. What each bundle was made from is kept in a small list beside them.
#include <functional>
#include <string>
#include <vector>

#include "Art.h"
#include "Source.h"

class Builder {
public:
    Builder(std::string source, std::string target, std::string key);
    bool Run();  // false: there are problems, and nothing was written

private:
    struct Job {
        std::string bundle;  // "configs/merge.ab"
        uint64_t recipe = 0;
        std::function<Platform::BundleWriter()> build;
        std::string md5;
        size_t size = 0;
    };

    void PlanAtlases();
    void PlanFolders();
    void AddJob(std::string bundle, const std::string& recipe, std::function<Platform::BundleWriter()> build);
    void BuildChanged();

    std::string target, key;
    std::string toolStamp;  // of this program and the emoji font: a new version builds everything anew
    Source source;
    Art art;
    std::vector<Job> jobs;
};
