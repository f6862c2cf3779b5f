#pragma once
// The small subsystems of the start-up itself.
#include <map>
#include <string>

#include "framework/Game.h"
#include "framework/SubSystem.h"
#include "platform/core/Object.h"
#include "platform/scene/Node.h"

namespace Game {

class AppleAccountSubSystem : public GlobalSystem<AppleAccountSubSystem> {
public:
    bool SupportAppleLogin() const { return false; }
};

// Measures downloads in whole seconds of game time.
class DownloadRecorder : public GlobalSystem<DownloadRecorder> {
public:
    void Start(const std::string& key);
    int GetDownloadTime(const std::string& key) const;  // 0 for an unknown key
    int End(const std::string& key);

private:
    std::map<std::string, int> startDownloadTime;
};

// Keeps templates of shop cells.
class PreloadSubSystem : public GlobalSystem<PreloadSubSystem>, public IInitable {
public:
    enum class TemplateName {
        UIShopBaseBundleItem,
        UIShopBaseCommodityItem,
        UIShopBaseCommodityAbbreviationItem,
        UIShopBaseBundleCommodityItem1,
        UIShopTimeLimitedActivityBundleItem1,
        UIShopTimeLimitedActivityBundleItem2,
    };
    Node* GetTemplate(TemplateName name) const;  // null if none is stored
    int ExceptTag() const;
    void SetExceptTag(int tag);

    void Init() override {}
    void Release() override;

    std::map<TemplateName, Ref<Node>> PreloadTemplates;
};

// Tells which unit of the game a node of the scene belongs to.
class GameplayInfoManager : public GlobalSystem<GameplayInfoManager> {
public:
    enum class GameInfoType { Unit, MatNode };
    struct GameplayInfo {
        int id = 0;
        GameInfoType type = GameInfoType::Unit;
    };

    void Register(const Node& node, GameplayInfo info);
    void UnRegister(const Node& node) { infos.erase(&node); }
    // These look at a node and its parents, `queryDeep` nodes in all, and return null if none is registered.
    const GameplayInfo* QueryByTransform(const Node* node, int queryDeep) const;
    const GameplayInfo* QueryByRaycast(Vec2 screenPoint, int queryDeep) const;

private:
    struct Entry {
        Ref<const Node> node;  // tells a destroyed node from a new one at its address
        GameplayInfo info;
    };
    std::map<const Node*, Entry> infos;
};

}
