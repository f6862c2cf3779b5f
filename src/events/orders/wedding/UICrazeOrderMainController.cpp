#include "events/orders/wedding/UICrazeOrderMainController.h"

#include <algorithm>
#include <iterator>
#include <numeric>
#include <string>

#include "events/orders/wedding/CrazeOrderModel.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/RewardRow.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizeText.h"
#include "services/player/HeadIconUtils.h"

namespace Game {

namespace {

// The table is longer for the first courses.
constexpr float CourseLengths[] = {3, 3, 3, 2, 2};
static_assert(std::size(CourseLengths) == Config::CrazeOrderConfigManager::StagesOnTable);

// Where a course ends on the table. The last prize stands at the end of the table, whichever course is the last.
float EndOf(int course) {
    return std::accumulate(CourseLengths, CourseLengths + course, 0.f);
}

// How much of the table is laid when so many orders are served. The course that is open still lacks one, even if new
// sheets ask for no more than are served.
float LaidBy(int served) {
    if (const auto* open = CrazeOrderModel::Instance().GetStageConfig()) served = std::min(served, open->OrderNum - 1);
    float laid = 0;
    int before = 0;
    const auto& stages = CrazeOrderModel::Stages();
    for (const CrazeOrderModel::Stage& stage : stages) {
        const float end = EndOf(stage.Id);
        if (served < stage.OrderNum)
            return laid +
                   (end - laid) * static_cast<float>(served - before) / static_cast<float>(stage.OrderNum - before);
        laid = end;
        before = stage.OrderNum;
    }
    return EndOf(std::ssize(CourseLengths));
}

}

CrazeOrderModel& UICrazeOrderMainController::Wedding() const {
    return Owner<CrazeOrderModel>();
}

void UICrazeOrderMainController::PrivateAwake() {
    for (const char* button : {"Root/Button", "Root/ButtonClose"}) BindClick(button, [this] { OnCloseClicked(); });
}

void UICrazeOrderMainController::OnOpen() {
    if (SpritePtr head = HeadIconUtils::GetMyHead())
        Child<Image>("Root/RewardGroup/Slider/Current/gril/headMask/head").SetSprite(head);
    FillCards();
    float laid = LaidBy(Wedding().AnimStage());
    Child<Slider>("Root/RewardGroup/Slider").SetValue(laid);
    ShowReached(laid);
    ShowState();
    laying.Stop();
    if (Wedding().AnimStage() != Wedding().CompleteNum()) laying = Start(this, LayTable());
}

void UICrazeOrderMainController::FillCards() {
    auto fill = [this](size_t number, const std::string& label, const ResList& rewards) {
        for (const char* face : {"Normal", "Finish"}) {
            const Node& card = Child(Format("Root/RewardGroup/{0}/{1}", number, face));
            card.Child<RewardRow>("Reward").Show(rewards, {.info = PrizeInfo::Nothing});
            if (Node* text = card.Find("Lv/Text")) text->Child<Text>("").SetText(label);
        }
    };
    for (const CrazeOrderModel::Stage& stage : CrazeOrderModel::Stages())
        fill(static_cast<size_t>(int{stage.Id}), Utils::FormatNumber(stage.OrderNum), CrazeOrderModel::PrizeOf(stage));
    fill(std::size(CourseLengths) + 1, "", Wedding().FinalRewards());
    for (int course = 1; course <= std::ssize(CourseLengths); ++course)
        Child(Format("Root/RewardGroup/{0}", course)).SetActive(CrazeOrderModel::Stages().Find(course) != nullptr);
}

// Ticks the courses off as far as the table is laid, and the last prize with the last of them.
void UICrazeOrderMainController::ShowReached(float laid) {
    constexpr float nearly = 0.01f;
    const float end = EndOf(std::ssize(CourseLengths));
    auto show = [&](int number, float place) {
        const Node& card = Child(Format("Root/RewardGroup/{0}", number));
        bool isReached = laid > place - nearly;
        card.Child("Normal").SetActive(!isReached);
        card.Child("Finish").SetActive(isReached);
    };
    for (int course = 1; course <= std::ssize(CourseLengths); ++course) show(course, EndOf(course));
    show(std::ssize(CourseLengths) + 1, end);

    const Node& feast = Child("Root/RewardGroup/Slider/Feast");
    const float reached = feast.LocalRect().width * (laid / end - 0.5f);  // from the middle of the table
    for (Node* dish : feast.Children()) dish->SetActive(dish->AnchoredPosition().x < reached);
}

// Marta has the last word when the time is up or all is served.
void UICrazeOrderMainController::ShowState() {
    const bool isOn = TimeLeft() > 0;
    if (!isOn) Wedding().NoteGoodbye();
    for (const char* part : {"Root/TimeGroup", "Root/Hint"}) Child(part).SetActive(isOn);
    auto say = [this](const char* label, const char* key) { Child(label).Require<LocalizeText>()->SetTerm(key); };
    say("Root/Button/Text", isOn ? "event_button_play" : "UI_button_ok");
    say("Root/Host/Speech/Text", isOn ? "wedding_host" : Wedding().IsComplete() ? "wedding_won" : "wedding_late");
}

Routine UICrazeOrderMainController::LayTable() {
    constexpr float secondsPerOrder = 0.2f;
    Busy busy = StayOpen();
    co_await Seconds(0.5);
    StorageCrazeOrder& record = Wedding().Storage();
    float seconds = secondsPerOrder * static_cast<float>(record.completeNum - record.animStage);
    record.animStage = record.completeNum;
    auto& table = Child<Slider>("Root/RewardGroup/Slider");
    Tween::Value(table, LaidBy(record.animStage), seconds).SetEase(Ease::Linear).OnStep({this, [this, &table] {
                                                                                             ShowReached(table.Value());
                                                                                         }});
    co_await Seconds(seconds);
    ShowReached(LaidBy(Wedding().AnimStage()));
    busy.reset();
    const Callback<> collected = Unowned([expected = args.expected] { expected.Release(); });
    if (Wedding().IsComplete())
        CommonRewardManager::Instance().PopCommonReward(Wedding().FinalRewards(), Grant::AlreadyDone, {}, {}, collected,
                                                        "wedding_title");
}

int64_t UICrazeOrderMainController::TimeLeft() const {
    return Wedding().GetJoinLeftTime();
}

// Served in time or not, the table may be looked at until another wedding takes its place.
void UICrazeOrderMainController::OnTimeUp() {
    if (!Wedding().IsJoin()) return EventWindow::OnTimeUp();
    Wedding().CheckJoinEnd();
    ShowState();
}

}
