#pragma once
// Makes the views, atlases and configuration files of the rooms from the folder rooms/ (see assets/README.md).
// The constructor only plans: pictures are drawn when their bundles are built.
#include <map>
#include <string>
#include <vector>

#include "assetbuilder/TableRow.h"

class Art;

class Rooms {
public:
    Rooms(Source& source, Art& art);

    std::vector<GeneratedFile> files;

private:
    struct Item {
        const TableRow* row;      // of items.tsv
        const TableRow* picture;  // of furniture.tsv
    };
    using Nodes = std::vector<std::vector<Item>>;  // in the order of the table

    std::string AddSprite(const std::string& atlas, const TableRow& picture);
    void AddBackground(const std::string& room, const std::vector<const TableRow*>& pictures);
    void AddItemView(const TableRow& picture);
    void AddConfiguration(const std::string& room, const Nodes& nodes);
    std::string Sparkle(const Item& item) const;

    Art& art;
    std::map<std::string, std::string> familyColors;  // as JSON
};
