#include "tutorial/LessonFaults.h"

#include <algorithm>

#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/scene/Stage.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "tutorial/GuideMask.h"
#include "tutorial/GuideRoom.h"
#include "tutorial/GuideSubSystem.h"
#include "tutorial/UIGuidePortraitController.h"
#include "ui/windows/UIManager.h"

using namespace Game;

namespace {

constexpr float LargestTarget = 0.5f;  // of the screen; a larger one is spoken of as a whole

float Area(const Rect& rect) {
    return rect.width * rect.height;
}

// Returns the picture without its margin. The hand is no rectangle and taps to and fro.
Rect PlaceOf(const DrawItem& item, bool isHand) {
    const Rect area = item.toScreen.Bounds(item.drawable->GetNode().LocalRect());
    const Vec2 margin = area.Size() * (isHand ? 0.2f : 0.04f);
    return {area.x + margin.x, area.y + margin.y, area.width - 2 * margin.x, area.height - 2 * margin.y};
}

const UIWindow* WindowBelow(const UIWindow& lesson) {
    const UIWindow* below = nullptr;
    for (const UIWindow* shown : UIManager::Instance().ShownWindows())
        if (shown != &lesson && shown->uiWindowLayer != UIWindowLayer::Currency) below = shown;
    return below;
}

// The factor of the step's row suits buttons. It makes the light of a whole row wider than the row's window.
bool ShinesPastWindow(const UIWindow& lesson, const Node* target) {
    const auto masks = lesson.GetNode().GetInChildren<GuideMask>();
    if (!target || masks.empty()) return false;
    const float window = GuideRoom(lesson.GetNode(), target).Window().width;
    return masks.front()->AreaOf(*target).width <= window && masks.front()->Hole().size.x > window;
}

}

std::vector<std::string> FindLessonFaults() {
    const auto* lesson = UIManager::Opened<UIGuidePortraitController>();
    if (!lesson || lesson->IsAside()) return {};
    const Node* target = GuideSubSystem::Instance().CurrentTarget();
    const UIWindow* window = target ? target->GetInParents<UIWindow>() : WindowBelow(*lesson);

    struct Word {
        std::string path;
        Rect area;
    };
    std::vector<Word> words;
    std::vector<std::string> faults;
    if (ShinesPastWindow(*lesson, target))
        faults.push_back(Format("the light on {0} is wider than its window", target->Path()));
    Rect subject;
    bool isBehind = window != nullptr;
    for (const DrawItem& item : Stage::All()) {
        const Node& node = item.drawable->GetNode();
        if (isBehind && !node.IsDescendantOf(&window->GetNode())) continue;
        isBehind = false;
        if (item.inWorld || item.opacity * item.drawable->Alpha() < 0.5f) continue;
        if (!node.IsDescendantOf(&lesson->GetNode())) {
            if (&node == target) subject = item.toScreen.Bounds(node.LocalRect()).Intersect(item.clip);
            const auto* text = dynamic_cast<const Text*>(item.drawable);
            const Rect area = text ? item.toScreen.Bounds(text->Fit().bounds).Intersect(item.clip) : Rect{};
            if (text && Area(area) > 0 && HasWords(text->GetText())) words.push_back({node.Path(), area});
            continue;
        }
        const bool isHand = node.IsDescendantOf(lesson->GetNode().Find("Arrow"));
        if (&node == &lesson->GetNode() || !dynamic_cast<const Image*>(item.drawable) || node.Name() == "Ripple")
            continue;
        const Rect cover = PlaceOf(item, isHand);
        for (const Word& word : words)
            if (cover.Overlaps(word.area)) faults.push_back(Format("{0} lies on {1}", node.Path(), word.path));
        const float screen = static_cast<float>(Screen::Width()) * static_cast<float>(Screen::Height());
        if (!isHand && node.Name() != "Tail" && Area(subject) < LargestTarget * screen && cover.Overlaps(subject))
            faults.push_back(Format("{0} lies on what it explains, {1}", node.Path(), target->Path()));
    }
    return faults;
}
