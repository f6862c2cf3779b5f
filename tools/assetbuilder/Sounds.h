#pragma once
// All sounds and pieces of music, played from the recipes in sounds/*.xml. The program asks for
// "Audios/Sounds/sfx_button_m" and "Audios/BGM/lane-morning".
#include <map>
#include <string>
#include <vector>

#include "platform/assets/BundleWriter.h"
#include "soundmaker/RecipeReader.h"

struct Source;

class Sounds {
public:
    explicit Sounds(Source& source);
    bool Has(const std::string& name) const;

    struct Folder {
        std::string text;  // what it is made from
        std::vector<Recipe> recipes;
        Platform::BundleWriter Build(const std::string& bundle) const;
    };
    const std::map<std::string, Folder>& Folders() const { return folders; }  // by bundle

private:
    RecipeReader reader;  // owns the instruments that recipes point at
    std::map<std::string, Folder> folders;
};
