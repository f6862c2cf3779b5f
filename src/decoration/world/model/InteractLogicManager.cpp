#include "decoration/world/model/InteractLogicManager.h"

#include "config/decoration/DecorationConfigManager.h"
#include "decoration/world/model/DecoManager.h"
#include "platform/animation/Animator.h"
#include "services/view/PlayAnimation.h"

namespace Game {

using DecoTables::DecorationConfigManager;

namespace {

const DecoTables::TableInteractLogic* FindLogic(int logicId) {
    return logicId < 1 ? nullptr : DecorationConfigManager::InteractLogicList.Find(logicId);
}

}

void InteractLogicManager::LoadElement(int worldId) {
    elements.Clear();
    const DecoWorld* world = DecoManager::Instance().CurrentWorld();
    const Node* content = world ? world->Graphic().Content() : nullptr;
    if (!content) return;

    auto& states = SavedDecoration().interactElements;
    for (const DecoTables::TableInteractElement& row : DecorationConfigManager::InteractElementList) {
        const Node* node = row.worldId == worldId ? content->Find(row.path) : nullptr;
        if (!node) continue;
        Animator* animator = node->Get<Animator>();
        if (!elements.Add(row.id, animator)) {
            Log::Error("Key 重复 {0}", row.id);
            continue;
        }
        states.TryAdd(row.id, row.defaultAnim);
        if (!animator) continue;
        animator->resumes = true;
        animator->Play(states.Get(row.id));
    }
}

void InteractLogicManager::Interact(int logicId) {
    if (const auto* logic = FindLogic(logicId)) ChangeElementAnim(logic->elementId, logic->startAnim, logic->endAnim);
}

void InteractLogicManager::SaveOutcome(int logicId) {
    const auto* logic = FindLogic(logicId);
    if (logic && elements.Has(logic->elementId) && !logic->endAnim.empty())
        UpdateElementValue(logic->elementId, logic->endAnim);
}

void InteractLogicManager::ChangeElementAnim(int elementId, const std::string& startAnim, const std::string& endAnim) {
    const Ref<Animator>* animator = elements.Find(elementId);
    if (!animator) return;
    Start(this, CommonUtils::PlayAnimation(*animator, startAnim, endAnim, nullptr, AnimationSound::Play));
    if (!endAnim.empty()) UpdateElementValue(elementId, endAnim);
}

void InteractLogicManager::UpdateElementValue(int elementId, const std::string& state) {
    SavedDecoration().interactElements.Set(elementId, state);
}

}
