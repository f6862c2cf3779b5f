#pragma once
#include <string>
#include <vector>

#include "decoration/room/view_config/VectorCfg.h"

namespace Platform {
class Node;
}

namespace Game {

// The state of one node of an effect. A path begins with the effect's own name: "Sparkle/Stars".
struct TransformVariant {
    Field<std::string> path{"path"};
    Field<bool> active{"active"};
    Field<VectorCfg> pos{"pos"}, rot{"rot"}, scale{"scale"};
};

// The settings of one particle system that differ from its template; see ParticleSystemVariantUtils.
struct ParticleSystemVariant {
    Field<std::string> path{"path"};
    Field<std::string> json{"json"};
};

// An effect on a room item: which shared view it is, and how this instance differs from it.
struct AnimItemEffect {
    Field<std::string> prefabName{"prefabName"};
    Field<std::string> objectName{"objectName"};
    Field<std::vector<TransformVariant>> transformVariants{"transformVariants"};
    Field<std::vector<ParticleSystemVariant>> particleSystemVariants{"particleSystemVariants"};

    void Cover(Node& instance) const;  // applies the variants; a broken one is logged and skipped
    static Node* GetNode(Node& instance, std::string_view path);
    void Variants(Node* source, Node* main);  // records how `main` differs from `source`, two levels deep
};

}
