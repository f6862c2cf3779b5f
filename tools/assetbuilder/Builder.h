#pragma once
// Turns the authors' folder into bundles. Reads and checks everything first; then builds, on all cores, the bundles whose
// ingredients have changed. What each bundle was made from is kept in a small list beside them.
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "Atlas.h"
#include "Part.h"
#include "Problems.h"
#include "Sheet.h"

class Builder {
public:
    Builder(std::string source, std::string target, std::string key);
    bool Run();  // false: there are problems, and nothing was written

private:
    struct Job {
        std::string bundle;  // "configs/merge.ab"
        uint64_t recipe = 0;
        std::function<std::string()> build;
        std::string md5;
        size_t size = 0;
    };

    void ReadFiles();
    void PlanAtlases();
    void PlanFolders();
    void AddJob(std::string bundle, const std::string& recipe, std::function<std::string()> build);
    void BuildChanged();
    const Sheet* FindSheet(const std::string& file);

    std::string source, target, key;
    std::string toolStamp;  // of this program and the emoji font: a new version builds everything anew
    std::map<std::string, std::string> files;  // by path below the source folder
    std::map<std::string, Sheet> sheets;
    std::map<std::string, Part> parts;
    std::map<std::string, AtlasPlan> atlases;
    std::vector<Job> jobs;
    Problems problems;
};
