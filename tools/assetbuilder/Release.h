#pragma once
// What goes out together: the version's name, and the groups of bundles that the program downloads
// (settings/groups.tsv and groups.rows/).
#include <map>
#include <string>
#include <vector>

#include "platform/data/JsonValue.h"

struct Source;

class Release {
public:
    explicit Release(Source& source);
    const std::string& Version() const { return version; }  // "v1_0_0"
    const std::string& Code() const { return code; }        // "1"

    // The settings by which the program knows its own bundles.
    std::string Settings(const std::vector<std::string>& bundles) const;
    // The list that the resource server hands out, from the bundles' digests.
    std::string List(const std::map<std::string, std::string>& digests) const;

private:
    struct Group {
        std::string name;
        bool whole = false;
    };
    struct Rule {
        std::string folder;  // beginning of the bundles' names; * stands for anything
        std::string group;
        bool initial = false;
    };
    void ReadGroups(Source& source, const std::string& file);
    const Rule* RuleFor(const std::string& bundle) const;

    Platform::JsonValue settings;
    std::string version, code;
    std::vector<Group> groups;
    std::vector<Rule> rules;
    mutable std::map<std::string, const Rule*> chosen;  // by bundle; every group asks for each of them
};
