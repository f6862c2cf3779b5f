#include "game/merge/board/MergePromptManager.h"

#include "game/merge/board/MergeBoardFullController.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/Node.h"
#include "platform/views/Views.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "services/settings/SettingManager.h"
#include "services/view/PlayAnimation.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIRoot.h"

namespace Game {

void MergePromptManager::Place(Node& window, Vec3 position, float scale) {
    if (auto* animator = window.Get<Animator>()) animator->Play("idle");  // back from where it has drifted to
    window.SetActive(false);
    window.SetPosition(position);
    window.SetLocalScale(scale * UIRoot::Instance().mWorldUIRoot->LocalScale().x);  // as large as what it explains
    window.SetActive(true);
}

void MergePromptManager::ShowTextPrompt(const std::string& content, Vec3 position, float scale) {
    ShakeManager::ShakeLight();
    UIManager::Open<MergeBoardFullController>({content, position, scale});
}

void MergePromptManager::ShowKey(std::string_view key, Vec3 position, float scale) {
    ShowTextPrompt(Localized(key), position, scale);
}

void MergePromptManager::ShowRankLevelTip(Vec3 position) {
    UIWindow* screen = UIManager::Instance().GetOpenedWindowByPath(UINameConst::MergeMain);
    Node* tip =
        screen ? Views::TryCreate("Prefabs/Activity/LevelRanking/PopRewardTips", UIRoot::Instance().mUIRoot) : nullptr;
    if (!tip) return;
    tip->SetPosition(position);
    tip->Require<Canvas>()->SetOrder(screen->GetCanvas()->Order() + 1);
    tip->Child<Text>("Text").SetText("+1");
    XUtility::PlayAnimation(tip->Get<Animator>(), "appear", {tip, &Node::Destroy});
}

UIWindow* MergePromptManager::ShowPrompt(Vec3 position, float scale, Node* parent) {
    ShakeManager::ShakeLight();
    auto& windows = UIManager::Instance();
    if (windows.GetOpenedWindowByPath(UINameConst::UIStore)) return nullptr;
    UIWindow* window = windows.OpenHomeWindow(UINameConst::MergeResource);
    if (!window) return nullptr;
    Place(window->GetNode(), position, scale);
    if (parent) window->GetNode().SetParent(parent, Keep::World);
    return window;
}

void MergePromptManager::HidePrompt() {
    auto& windows = UIManager::Instance();
    // What it points at may be hidden by now, and the hand with it.
    if (UIWindow* window = windows.GetWindowByPath(UINameConst::MergeResource)) {
        window->GetNode().SetParent(UIRoot::Instance().mUIRoot);
        window->GetNode().SetPosition({});
        window->GetNode().SetLocalScale(1);
    }
    windows.CloseWindow(UINameConst::MergeResource);
}

}

template class Framework::Manager<Game::MergePromptManager>;
