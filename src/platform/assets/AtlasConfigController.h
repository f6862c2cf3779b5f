#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "platform/data/Field.h"

namespace Platform {

struct AtlasPathNode {
    Field<std::string> AtlasName{"AtlasName"};
    Field<std::string> HdPath{"HdPath"}, SdPath{"SdPath"};  // asset paths of the large and the small size
};

// Tells Assets where the atlases lie. The asset builder writes the list; a feature may append its own entries.
class AtlasConfigController {
public:
    static AtlasConfigController& Instance();  // read on first use, and again while it is missing
    static void Forget();                      // Assets calls this when its folders change.

    Field<std::vector<AtlasPathNode>> AtlasPathNodeList{"AtlasPathNodeList"};

    // Returns the first entry whose name is what follows the last "/", or null.
    const AtlasPathNode* GetAtlasPath(std::string_view atlasName) const;
};

}
