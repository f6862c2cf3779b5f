#include "tutorial/GuideRoom.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <numbers>
#include <ranges>
#include <string>

#include "common/view/ScreenShape.h"
#include "platform/draw/Drawable.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/scene/Stage.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "ui/windows/UIWindow.h"

namespace Game {

namespace {

// Lengths are in layout units.
constexpr float TopMargin = 60, BottomMargin = 24, SideMargin = 16;
constexpr float WordMargin = 6, SubjectMargin = 12;
constexpr float LargestPicture = 0.08f, LargestPanel = 0.97f;  // of the screen; what is larger is a background

constexpr GuideRoom::Worth Kept{100'000, 100'000}, Word{600, 600}, Count{60, 240}, Picture{0, 120};
constexpr GuideRoom::Worth ButtonFace{60, 240};  // half a button is nothing to press
constexpr float MostForPictures = 130;           // however many: a board full of things is not worth a long way

constexpr float DistanceCost = 1, AsideCost = 0.15f;  // per unit

constexpr float HeightCost = 0.8f;                                   // per unit that a narrower tip is higher
constexpr Vec2 TagCorners[] = {{1, -1}, {-1, -1}, {1, 1}, {-1, 1}};  // of the tip, where the tag hangs
constexpr float TagInset = 24, TagOverlap = 14, TagAboveCost = 20;

// The hand as it is drawn, with its fingertip at 0,0. It may come from any side, best from below.
constexpr Rect HandPicture{-30, -112, 90, 118};
constexpr float HandAngles[] = {0, 45, 90, -45, -90, 135, 180};
constexpr float LostHandCost = 1500, TurnCost = 0.6f, LeftCost = 25, ReachCost = 40;

float Area(const Rect& rect) {
    return rect.width * rect.height;
}

float Gap(float low, float high, float otherLow, float otherHigh) {
    return std::max({0.f, otherLow - high, low - otherHigh});
}

Rect Moved(const Rect& rect, Vec2 by) {
    return {rect.x + by.x, rect.y + by.y, rect.width, rect.height};
}

Rect AreaOf(const DrawItem& item) {
    return item.toScreen.Bounds(item.drawable->GetNode().LocalRect()).Intersect(item.clip);
}

// Bubbles do not count: they go away by themselves.
const UIWindow* FrontWindow(const Node& view) {
    constexpr float leastPanel = 0.2f;  // of the screen
    const float screen = static_cast<float>(Screen::Width()) * static_cast<float>(Screen::Height());
    for (const DrawItem& item : Stage::All() | std::views::reverse) {
        const Node& node = item.drawable->GetNode();
        if (Area(AreaOf(item)) > leastPanel * screen && !node.IsDescendantOf(&view))
            return node.GetInParents<UIWindow>();
    }
    return nullptr;
}

}

Rect Joined(const Rect& a, const Rect& b) {
    const float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
    return {x, y, std::max(a.Right(), b.Right()) - x, std::max(a.Top(), b.Top()) - y};
}

// Words have three letters in a row.
bool HasWords(const std::string& text) {
    int letters = 0;
    for (const char character : text) {
        const auto byte = static_cast<unsigned char>(character);
        if (byte >= 0x80 && byte < 0xC0) continue;  // goes on with a letter
        letters = std::isalpha(byte) || byte >= 0xC0 ? letters + 1 : 0;
        if (letters == 3) return true;
    }
    return false;
}

GuideRoom::GuideRoom(const Node& view, const Node* target) : screen(view.LocalRect()) {
    const float unit = screen.height / static_cast<float>(Screen::Height());
    const UIWindow* front = target ? target->GetInParents<UIWindow>() : FrontWindow(view);
    Look(view, front ? &front->GetNode() : nullptr);
    const float top = TopMargin + static_cast<float>(ScreenShape::TopInset()) * unit;
    screen = {screen.x + SideMargin, screen.y + BottomMargin, screen.width - 2 * SideMargin,
              screen.height - BottomMargin - top};
}

void GuideRoom::Look(const Node& view, const Node* front) {
    const float unit = screen.height / static_cast<float>(Screen::Height());
    bool isBehind = front != nullptr;
    for (const DrawItem& item : Stage::All()) {
        const Node& node = item.drawable->GetNode();
        if (isBehind && !node.IsDescendantOf(front)) continue;
        isBehind = false;
        if (item.inWorld || item.opacity * item.drawable->Alpha() < 0.1f || node.IsDescendantOf(&view)) continue;

        auto* text = dynamic_cast<const Text*>(item.drawable);
        auto* image = dynamic_cast<const Image*>(item.drawable);
        if (text ? text->GetText().empty() : !image || !image->GetSprite() || image->drawsNothing) continue;
        const Rect seen = text ? item.toScreen.Bounds(text->Fit().bounds).Intersect(item.clip) : AreaOf(item);
        const Rect area{screen.x + seen.x * unit, screen.y + seen.y * unit, seen.width * unit, seen.height * unit};
        if (Area(area) < 1) continue;
        if (front && node.IsDescendantOf(front) && Area(area) < LargestPanel * Area(screen))
            window = Area(window) > 0 ? Joined(window, area) : area;
        if (text)
            Add(Grown(area, WordMargin), HasWords(text->GetText()) ? Word : Count);
        else if (IsPicture(area))
            Add(area, node.Get<Button>() ? ButtonFace : Picture);
    }
}

bool GuideRoom::IsPicture(const Rect& area) const {
    return Area(area) < LargestPicture * Area(screen);
}

bool GuideRoom::IsFreeOfWords(const Rect& area) const {
    return std::ranges::none_of(
        things, [&](const Thing& thing) { return thing.touched == Word.touched && thing.area.Overlaps(area); });
}

float GuideRoom::CostOf(const Rect& area) const {
    float cost = 0, pictures = 0;
    for (const Thing& thing : things) {
        if (!thing.area.Overlaps(area)) continue;
        const float share = Area(thing.area.Intersect(area)) / Area(thing.area);
        (thing.touched > 0 ? cost : pictures) += thing.touched + thing.covered * share;
    }
    return cost + std::min(pictures, MostForPictures);
}

GuideRoom::Place GuideRoom::Find(std::span<const Rect> rects, const Rect& subject, float limit) const {
    constexpr int columns = 8;
    constexpr float rowHeight = 10;
    Rect all = rects.front();
    for (const Rect& rect : rects) all = Joined(all, rect);
    const Vec2 first = Vec2{screen.x, screen.y} - Vec2{all.x, all.y};
    const Vec2 room{std::max(0.f, screen.width - all.width), std::max(0.f, screen.height - all.height)};
    const int rows = std::max(1, static_cast<int>(room.y / rowHeight));
    const bool isNear = Area(subject) > 0;
    const float wanted = std::clamp((isNear ? subject : screen).Center().x, first.x, first.x + room.x);

    Place best{{}, limit};
    for (int row = 0; row <= rows; ++row)
        for (int column = -1; column < columns; ++column) {
            const float share = static_cast<float>(column) / (columns - 1);
            const Vec2 middle{column < 0 ? wanted : first.x + room.x * share,
                              first.y + room.y * static_cast<float>(row) / static_cast<float>(rows)};
            const Rect body = Moved(rects.front(), middle);
            float cost = std::abs(middle.x - wanted) * AsideCost;
            if (isNear)
                cost += DistanceCost * (Gap(body.x, body.Right(), subject.x, subject.Right()) +
                                        Gap(body.y, body.Top(), subject.y, subject.Top()));
            for (const Rect& rect : rects) {
                if (cost >= best.cost) break;
                cost += CostOf(Moved(rect, middle));
            }
            if (cost < best.cost) best = {middle, cost};
        }
    return best;
}

// Returns the best hand from each side.
std::vector<GuideRoom::Hand> GuideRoom::FindHands(const Rect& target) const {
    constexpr int steps = 3;  // from the target's middle to its edge
    std::vector<Hand> hands;
    for (float angle : HandAngles) {
        const float turn = angle * std::numbers::pi_v<float> / 180;
        const Rect picture =
            Affine{std::cos(turn), std::sin(turn), -std::sin(turn), std::cos(turn)}.Bounds(HandPicture);
        Hand best;
        for (int y = -steps; y <= steps; ++y)
            for (int x = -steps; x <= steps; ++x) {
                const Vec2 share = Vec2{static_cast<float>(x), static_cast<float>(y)} * (0.45f / steps);
                const Vec2 fingertip{target.width * share.x, target.height * share.y};
                const Rect area = Moved(picture, target.Center() + fingertip);
                const float lost = 1 - Area(area.Intersect(screen)) / Area(area);
                const float cost = lost * LostHandCost + std::abs(angle) * TurnCost + (angle < 0 ? LeftCost : 0) +
                                   share.Length() * ReachCost;
                if (cost >= best.cost) continue;
                if (const float whole = cost + CostOf(area); whole < best.cost) best = {fingertip, angle, whole, area};
            }
        hands.push_back(best);
    }
    std::ranges::sort(hands, {}, &Hand::cost);
    return hands;
}

GuideLayout GuideRoom::Arrange(const GuideParts& parts) {
    const bool hasHand = Area(parts.target) > 0, hasTag = Area(Around({}, parts.tagSize)) > 0;
    const std::vector<Hand> hands = hasHand ? FindHands(parts.target) : std::vector{Hand{.cost = 0}};
    if (Area(parts.subject) > 0) Add(Grown(parts.subject, SubjectMargin), Kept);

    GuideLayout layout{.tipSize = parts.tipSizes.front()};
    float least = std::numeric_limits<float>::max();
    for (const Hand& hand : hands) {
        if (hasHand) Add(hand.area, Kept);
        for (Vec2 size : parts.tipSizes) {
            const float shapeCost = (size.y - parts.tipSizes.front().y) * HeightCost;
            for (Vec2 corner : TagCorners) {
                std::vector<Rect> rects{Around({}, size)};
                if (Area(parts.speaker) > 0) rects.push_back(parts.speaker);
                const Vec2 tag{corner.x * ((size.x - parts.tagSize.x) / 2 - TagInset),
                               corner.y * ((size.y + parts.tagSize.y) / 2 - TagOverlap)};
                if (hasTag) rects.push_back(Around(tag, parts.tagSize));
                const float cost = hand.cost + shapeCost + (corner.y > 0 ? TagAboveCost : 0);
                if (const Place place = Find(rects, parts.subject, least - cost); place.cost < least - cost) {
                    least = place.cost + cost;
                    layout = {place.middle, size, place.middle + tag, hand.fingertip, hand.angle};
                }
                if (!hasTag) break;
            }
        }
        if (hasHand) things.pop_back();
    }
    return layout;
}

}
