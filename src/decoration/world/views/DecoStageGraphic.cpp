#include "decoration/world/views/DecoStageGraphic.h"

#include "decoration/world/model/DecoArea.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"

namespace Game {

void DecoStageGraphic::OnLoad() {
    for (DecoNode& node : stage.NodeDic()) {
        if (Node* child = parentNode ? parentNode->Find(std::to_string(node.Id())) : nullptr)
            node.LoadGraphic(child);
        else
            Log::Warning("## Node [{0}] not found in [{1}] area prefab ##", node.Id(), stage.Area().Id());
    }
}

}
