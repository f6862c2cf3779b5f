#include "events/racing/solo/SoloScoreBar.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "platform/scene/Node.h"
#include "sdk/core/Utils.h"

namespace Game {

float SoloScoreBar::Widths::OfMyHalf(Scores scores) const {
    float sum = static_cast<float>(scores.mine) + static_cast<float>(scores.robot);
    return sum > 0 ? std::clamp(total * static_cast<float>(scores.mine) / sum, least, most) : total / 2;
}

void SoloScoreBar::Bind(Text& myLabel, Text& robotLabel, Widths barWidths) {
    mine = &myLabel;
    robot = &robotLabel;
    widths = barWidths;
    Show({});
}

void SoloScoreBar::Show(Scores scores) {
    counting.Kill();
    shown = scores;
    Draw(scores, widths.OfMyHalf(scores));
}

float SoloScoreBar::CountTo(Scores to) {
    constexpr float seconds = 0.5f;
    if (to == shown) return 0;
    Scores from = std::exchange(shown, to);
    auto step = [this, from, to](float share) {
        auto count = [share](double a, double b) { return static_cast<int>(std::lround(a + (b - a) * share)); };
        Draw({count(from.mine, to.mine), count(from.robot, to.robot)},
             std::lerp(widths.OfMyHalf(from), widths.OfMyHalf(to), share));
    };
    counting.Kill();
    counting = Tween::Float(0, 1, seconds, {this, step});
    return seconds;
}

void SoloScoreBar::Draw(Scores scores, float myWidth) {
    if (!mine || !robot) return;
    mine->SetText(Utils::FormatNumber(scores.mine));
    robot->SetText(Utils::FormatNumber(scores.robot));
    mine->GetNode().Parent()->SetInset(Node::Edge::Left, 0, myWidth);
    robot->GetNode().Parent()->SetInset(Node::Edge::Right, 0, widths.total - myWidth);
}

}
