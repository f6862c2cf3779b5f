#include "debug/script/ScriptPlayer.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <csignal>
#include <iterator>
#include <ostream>

#include "debug/player/SimplePlayer.h"
#include "debug/script/ScriptHooks.h"
#include "debug/script/ScriptLines.h"
#include "debug/script/ScriptWorld.h"
#include "framework/Registry.h"
#include "framework/SceneFsm.h"
#include "platform/App.h"
#include "platform/LazyPicture.h"
#include "platform/core/Clock.h"
#include "platform/core/LoggedErrors.h"
#include "platform/core/Number.h"
#include "platform/core/Random.h"
#include "platform/core/Threads.h"
#include "platform/data/Json.h"
#include "platform/draw/DrawList.h"
#include "platform/draw/PictureFile.h"
#include "platform/draw/software/SoftwareScreen.h"
#include "platform/input/Input.h"
#include "platform/input/Pointer.h"
#include "platform/net/HttpInLockstep.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

// Words are parted by blanks; one in quotes may hold some.
std::vector<std::string> Split(const std::string& line) {
    std::vector<std::string> words;
    for (size_t at = 0; at < line.size();) {
        if (line[at] == ' ') {
            ++at;
            continue;
        }
        bool quoted = line[at] == '"';
        size_t begin = quoted ? at + 1 : at, end = std::min(line.find(quoted ? '"' : ' ', begin), line.size());
        words.push_back(line.substr(begin, end - begin));
        at = end + 1;
    }
    return words;
}

// Returns the words from `first` on as one text.
std::string Rest(const std::vector<std::string>& words, size_t first) {
    std::string text;
    for (size_t i = first; i < words.size(); ++i) text += (i > first ? " " : "") + words[i];
    return text;
}

bool IsIdle() {
    return !Input::IsLocked() &&
           std::ranges::none_of(Registry<BusyCheck>::All(), [](const BusyCheck& check) { return check.isBusy(); });
}

const std::string& At(const std::vector<std::string>& words, size_t index) {
    if (index >= words.size()) throw ScriptFailure("something is missing");
    return words[index];
}

bool Holds(const JsonValue& value, const std::string& wanted) {
    if (value.GetKind() < JsonValue::Kind::List) return value.As<std::string>().find(wanted) != std::string::npos;
    for (const auto& member : value)
        if (member.key == wanted || Holds(member.value, wanted)) return true;
    return false;
}

// "coins >= 50", "texts has Play", "nodes Shop/UIStore has Close".
struct Comparison {
    static constexpr std::string_view signs[] = {"=", "!=", ">", ">=", "<", "<=", "has"};
    std::string key, argument, sign, wanted;

    static bool IsSign(const std::string& word) {
        return std::find(std::begin(signs), std::end(signs), word) != std::end(signs);
    }
    Comparison(const std::vector<std::string>& words, size_t from) {
        size_t at = from;
        while (at < words.size() && !IsSign(words[at])) ++at;
        if (at == from || at + 1 >= words.size()) throw ScriptFailure("a comparison is a key, a sign and a value");
        key = words[from];
        for (size_t i = from + 1; i < at; ++i) argument += (argument.empty() ? "" : " ") + words[i];
        sign = words[at];
        for (size_t i = at + 1; i < words.size(); ++i) wanted += (wanted.empty() ? "" : " ") + words[i];
    }
    bool IsTrue(JsonValue& found) const {
        found = ScriptWorld::Read(key, argument);
        if (sign == "has") return Holds(found, wanted);
        std::string text = found.GetKind() < JsonValue::Kind::List ? found.As<std::string>() : WriteJson(found);
        auto left = ParseNumber<double>(text), right = ParseNumber<double>(wanted);
        if (sign == "=") return text == wanted || (left && right && *left == *right);
        if (sign == "!=") return text != wanted && !(left && right && *left == *right);
        if (!left || !right) throw ScriptFailure(text + " and " + wanted + " cannot be compared");
        return sign == ">"    ? *left > *right
               : sign == ">=" ? *left >= *right
               : sign == "<"  ? *left < *right
                              : *left <= *right;
    }
};

}

struct ScriptPlayer::Command {
    const char* name;
    std::string (ScriptPlayer::*run)(const Words&);
};
const ScriptPlayer::Command ScriptPlayer::table[] = {
    {"run", &ScriptPlayer::RunTime},     {"until", &ScriptPlayer::Until},   {"clock", &ScriptPlayer::LetTimePass},
    {"tap", &ScriptPlayer::Tap},         {"drag", &ScriptPlayer::DragNode}, {"type", &ScriptPlayer::Type},
    {"back", &ScriptPlayer::Back},       {"shot", &ScriptPlayer::Shot},     {"show", &ScriptPlayer::Show},
    {"expect", &ScriptPlayer::Expect},   {"option", &ScriptPlayer::Option}, {"server", &ScriptPlayer::Server},
    {"pause", &ScriptPlayer::PauseGame}, {"resume", &ScriptPlayer::Resume}, {"quit", &ScriptPlayer::Quit},
    {"kill", &ScriptPlayer::Kill},       {"hold", &ScriptPlayer::Hold},     {"release", &ScriptPlayer::Release},
    {"allow", &ScriptPlayer::Allow},     {"launch", &ScriptPlayer::Launch}, {"set-clock", &ScriptPlayer::SetClock},
    {"finger", &ScriptPlayer::Finger},
};

int ScriptPlayer::Run(std::istream& commands, std::ostream& answers) {
    bool hasStarted = false;
    ScriptLines lines(commands);
    for (std::string line; !ended && lines.Next(line);) {
        const int number = lines.Number();
        bool mayFail = line.starts_with("try ");
        try {
            if (line.starts_with("repeat ")) {
                lines.Repeat(ScriptInteger(line.substr(7)));
                continue;
            }
            if (!line.starts_with("allow ") && !std::exchange(hasStarted, true) && line != "launch") WaitForLoading();
            std::string value = Do(mayFail ? line.substr(4) : line);
            if (!line.starts_with("allow ")) CheckLog();  // a script can begin by allowing errors of the start
            answers << (value.empty() ? "ok" : "ok ") << value << std::endl;
            if (isKilled) std::raise(SIGKILL);
        } catch (const std::exception& failure) {
            answers << "fail in line " << number << ", " << line << ": " << failure.what() << std::endl;
            if (!mayFail) return 1;
        }
    }
    return 0;
}

void ScriptPlayer::WaitForLoading() {
    auto isPassed = [](const BoardShortcut& step) {
        return step.order != BoardShortcut::Order::Login || step.advance();
    };
    auto isAsked = [] {
        return std::ranges::any_of(ScriptWorld::Windows(), [](const auto& window) {
            return window.first != UINameConst::UILogin && window.first != UINameConst::UIWaiting;
        });
    };
    while (!std::ranges::all_of(Registry<BoardShortcut>::All(), isPassed) && !isAsked() && !ended) Step();
}

// As a script's first command, it leaves the whole start to the script. It shows the first frame.
std::string ScriptPlayer::Launch(const Words&) {
    Step();
    return {};
}

void ScriptPlayer::CheckLog() {
    for (const std::string& error : Log::TakeErrors()) {
        auto allows = [&](const std::string& part) { return error.find(part) != std::string::npos; };
        if (std::ranges::none_of(allowedErrors, allows)) throw ScriptFailure("an error was logged: " + error);
    }
}

std::string ScriptPlayer::Allow(const Words& words) {
    if (At(words, 1) != "error" || words.size() < 3) throw ScriptFailure("expected allow error TEXT");
    allowedErrors.push_back(Rest(words, 2));
    return {};
}

std::string ScriptPlayer::Do(const std::string& line) {
    Words words = Split(line);
    for (const Command& command : table)
        if (At(words, 0) == command.name) return (this->*command.run)(words);
    throw ScriptFailure("there is no command " + words[0]);
}

void ScriptPlayer::Step() {
    if (isPaused) {
        Clock::PassPaused(frameSeconds);
    } else {
        constexpr int drawnEvery = 30;  // frames; enough to meet a picture that cannot be drawn
        if (isUnwatched && Clock::FrameNumber() % drawnEvery != 0) PutOffNextPicture();
        auto begin = std::chrono::steady_clock::now();
        App::Frame(frameSeconds);
        ScriptWorld::frameMs =
            std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count();
    }
    WaitForWorkers();  // What the frame saved is on disk before a script can kill the program.
    if (onFrame) onFrame();
    if (App::QuitRequested()) ended = true;
}

void ScriptPlayer::Pass(double seconds) {
    for (double end = Clock::RealTime() + seconds - frameSeconds / 2; Clock::RealTime() < end && !ended;) Step();
}

void ScriptPlayer::Press(Vec2 at, Vec2 slip) {
    Input::Feed(0, TouchPhase::Began, at);
    Step();
    Step();
    Input::Feed(0, TouchPhase::Ended, at + slip);
    Step();
    Step();
}

// A thumb lands beside the middle and slips, but stays on the widget that it means.
void ScriptPlayer::PressByThumb(Vec2 middle, Random& dice) {
    constexpr float farthest = 40, longestSlip = 11;  // layout units, along each axis
    auto stray = [&](float most) {
        return Vec2{dice.Float(-most, most), dice.Float(-most, most)} * Screen::PixelsPerUnit();
    };
    const Vec2 at = middle + stray(farthest), slip = stray(longestSlip);
    const std::vector<Hit> meant = HitAll(middle);
    auto isMeant = [&](Vec2 spot) { return std::ranges::equal(HitAll(spot), meant, {}, &Hit::node, &Hit::node); };
    !meant.empty() && isMeant(at) && isMeant(at + slip) ? Press(at, slip) : Press(middle);
}

void ScriptPlayer::Drag(Vec2 from, Vec2 to) {
    constexpr double seconds = 0.2;
    int steps = std::max(static_cast<int>(std::lround(seconds / frameSeconds)), 2);
    Input::Feed(0, TouchPhase::Began, from);
    Step();
    for (int i = 1; i <= steps; ++i) {
        Input::Feed(0, TouchPhase::Moved, from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)));
        Step();
    }
    held = to;
}

std::string ScriptPlayer::Release(const Words&) {
    Input::Feed(0, TouchPhase::Ended, held);
    Step();
    Step();
    return {};
}

std::string ScriptPlayer::RunTime(const Words& words) {
    Pass(ScriptNumber(At(words, 1)));
    return {};
}

std::string ScriptPlayer::Until(const Words& words) {
    Words condition(words.begin() + 1, words.end());
    const std::string& kind = At(condition, 0);
    bool isPlain = kind == "window" || kind == "node" || kind == "state" || kind == "idle";
    size_t length = !isPlain ? condition.size() : kind == "node" ? 3 : kind == "idle" ? 1 : 2;
    double seconds = 30;
    if (condition.size() > length)
        seconds = ScriptNumber(condition[length]);
    else if (!isPlain && condition.size() > 3 && !Comparison::IsSign(condition[condition.size() - 2]))
        if (auto limit = ParseNumber<double>(condition.back())) seconds = *limit, condition.pop_back();

    std::string reason;
    auto holds = [&] {
        reason.clear();
        if (kind == "idle") return IsIdle();
        if (kind == "state") return ScriptWorld::Read("state", "").As<std::string>() == At(condition, 1);
        try {
            if (kind == "window") return ScriptWorld::FindNode(At(condition, 1), "").IsActive();
            if (kind == "node") return ScriptWorld::IsFree(ScriptWorld::FindNode(At(condition, 1), At(condition, 2)));
        } catch (const ScriptFailure& missing) {
            reason = missing.what();
            return false;
        }
        JsonValue found;
        bool answer = Comparison(condition, 0).IsTrue(found);
        if (!answer) reason = "it is " + WriteJson(found);
        return answer;
    };
    for (double end = Clock::RealTime() + seconds; !holds(); Step())
        if (Clock::RealTime() > end || ended)
            throw ScriptFailure("not within " + std::to_string(int(seconds)) + " s" +
                                (reason.empty() ? "" : ": " + reason));
    return {};
}

std::string ScriptPlayer::LetTimePass(const Words& words) {
    const double seconds = ScriptNumber(At(words, 1));
    if (seconds < 0) throw ScriptFailure("time only passes forwards; set-clock puts the device's clock back");
    Clock::Sleep(seconds);
    Step();
    return {};
}

std::string ScriptPlayer::SetClock(const Words& words) {
    Clock::Shift(static_cast<int64_t>(ScriptNumber(At(words, 1)) * 1000));
    Step();
    return {};
}

std::string ScriptPlayer::Tap(const Words& words) {
    if (const TouchTarget* target = Registry<TouchTarget>::Find(&TouchTarget::name, At(words, 1))) {
        Press(target->locate(target->numberOf(At(words, 2))));
        return {};
    }
    Node& node = ScriptWorld::FindNode(words[1], words.size() > 2 ? words[2] : "");
    Press(ScriptWorld::Middle(node));
    return {};
}

std::string ScriptPlayer::DragNode(const Words& words) {
    Hold(words);
    return Release(words);
}

// A drag that does not let go.
std::string ScriptPlayer::Hold(const Words& words) {
    if (const TouchTarget* target = Registry<TouchTarget>::Find(&TouchTarget::name, At(words, 1))) {
        Drag(target->locate(target->numberOf(At(words, 2))), target->locate(target->numberOf(At(words, 3))));
        return {};
    }
    Vec2 from = ScriptWorld::Middle(ScriptWorld::FindNode(words[1], At(words, 2)));
    Vec2 way{static_cast<float>(ScriptNumber(At(words, 3))), static_cast<float>(ScriptNumber(At(words, 4)))};
    Drag(from, from + way * Screen::PixelsPerUnit());
    return {};
}

// Lets no time pass, so that several fingers can meet the screen in one frame.
std::string ScriptPlayer::Finger(const Words& words) {
    const std::string& deed = At(words, 2);
    const TouchPhase phase = deed == "down"   ? TouchPhase::Began
                             : deed == "move" ? TouchPhase::Moved
                             : deed == "up"   ? TouchPhase::Ended
                                              : throw ScriptFailure("a finger goes down or up, or moves");
    const auto x = static_cast<float>(ScriptNumber(At(words, 3))), y = static_cast<float>(ScriptNumber(At(words, 4)));
    Input::Feed(ScriptInteger(At(words, 1)), phase, {x, static_cast<float>(Screen::Height()) - y});
    return {};
}

std::string ScriptPlayer::Type(const Words& words) {
    std::string text = At(words, 1);
    for (size_t i = 2; i < words.size(); ++i) text += " " + words[i];
    Input::FeedText(text);
    Step();
    return {};
}

std::string ScriptPlayer::Back(const Words&) {
    Input::FeedBack();
    Step();
    return {};
}

std::string ScriptPlayer::Shot(const Words& words) {
    SoftwareScreen picture(Screen::Width(), Screen::Height());
    picture.Clear();
    picture.Draw(App::LastFrame());
    if (!WritePng(At(words, 1), picture)) throw ScriptFailure("cannot write " + words[1]);
    return {};
}

std::string ScriptPlayer::Show(const Words& words) {
    return WriteJson(ScriptWorld::Read(At(words, 1), Rest(words, 2)));
}

std::string ScriptPlayer::Expect(const Words& words) {
    JsonValue found;
    if (!Comparison(words, 1).IsTrue(found)) throw ScriptFailure("it is " + WriteJson(found));
    return {};
}

std::string ScriptPlayer::Option(const Words& words) {
    const std::string& name = At(words, 1);
    // These let frames pass, which only the script player can do.
    if (name == "play") return LetSimplePlayerPlay(ScriptNumber(At(words, 2)), WhenTired::TakeBreak);
    if (name == "sitting") return LetSimplePlayerPlay(ScriptNumber(At(words, 2)), WhenTired::Stop);
    if (name == "frame-rate") {  // a slow phone, or hours of play in less time
        frameSeconds = 1 / std::max(ScriptNumber(At(words, 2)), 1.0);
        return {};
    }
    if (name == "home") {
        GoHome();
        return {};
    }
    if (name == "board") {
        GoToBoard();
        return {};
    }
    const OptionEntry* option = Registry<OptionEntry>::Find(&OptionEntry::name, name);
    if (!option || !option->set) throw ScriptFailure("there is no option " + name + " that can be set");
    option->set(Rest(words, 2));
    Step();
    return {};
}

void ScriptPlayer::GoHome() {
    WaitForLoading();
    if (SceneFsm::Current() != StatusType::Game) return;
    SceneFsm::Get()->BackHome();
    Reach("home", SceneFsm::IsAtHome);
}

void ScriptPlayer::GoToBoard() {
    auto isDone = [](const BoardShortcut& step) { return step.advance(); };
    Reach("the board", [&] { return std::ranges::all_of(Registry<BoardShortcut>::All(), isDone); });
}

void ScriptPlayer::Reach(const std::string& place, const std::function<bool()>& isThere) {
    constexpr double patience = 60;  // seconds
    for (double end = Clock::RealTime() + patience; Clock::RealTime() < end && !ended; Step())
        if (isThere() && !Input::IsLocked()) return;
    throw ScriptFailure(place + " was not reached; the windows are " + WriteJson(ScriptWorld::Read("windows", "")));
}

std::string ScriptPlayer::LetSimplePlayerPlay(double seconds, WhenTired whenTired) {
    if (!HasBelongings()) WaitForLoading();
    auto unwatched = [this](auto gesture) {
        return [this, gesture](auto... args) {
            isUnwatched = true;
            gesture(args...);
            isUnwatched = false;
        };
    };
    auto drag = [this](Vec2 from, Vec2 to) {
        Drag(from, to);
        Release({});
    };
    auto watch = [this] {
        if (ended) throw ScriptFailure("the program ended during the play");
        Step();
    };
    Random thumb(Random::NewSeed());
    auto press = [&](Vec2 at) { PressByThumb(at, thumb); };
    SimplePlayer player({.press = unwatched(press), .drag = unwatched(drag), .watch = unwatched(watch)});
    return WriteJson(player.Play(seconds, whenTired));
}

std::string ScriptPlayer::Server(const Words& words) {
    if (!Registry<ServerSwitchEntry>::Find(&ServerSwitchEntry::name, At(words, 1)))
        throw ScriptFailure("the servers have no switch " + words[1]);
    for (const ServerSwitchEntry& handler : Registry<ServerSwitchEntry>::All())
        if (handler.name == words[1]) handler.set(Rest(words, 2));
    auto isOnItsWay = [](const ServerNews& news) { return news.isOnItsWay(); };
    while (!ended && !isPaused && std::ranges::any_of(Registry<ServerNews>::All(), isOnItsWay)) Step();
    return {};
}

std::string ScriptPlayer::PauseGame(const Words&) {
    App::Pause(isPaused = true);
    StepHttpInLockstep();  // What the game sends on its way out arrives, since the network has a thread of its own.
    return {};
}

std::string ScriptPlayer::Resume(const Words&) {
    App::Pause(isPaused = false);
    Step();
    return {};
}

std::string ScriptPlayer::Quit(const Words&) {
    ended = true;
    return {};
}

std::string ScriptPlayer::Kill(const Words&) {
    isKilled = true;
    return {};
}

}
