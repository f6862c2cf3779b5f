#include <optional>

#include "GameTest.h"
#include "config/KnownTables.h"
#include "debug/inspector/InspectedClass.h"
#include "framework/Registry.h"
#include "platform/core/Format.h"
#include "platform/data/Field.h"
#include "platform/input/Input.h"
#include "sdk/storage/records/Game.h"

using namespace Game;

namespace {

enum class Weather { Sun, Rain = 4, Fog };

struct Letter {
    Field<int> stamps{"stamps", 3};
};

struct Postbag {
    Field<int> id{"id"};
    Field<Weather> weather{"weather", Weather::Rain};
    Field<bool> isFull{"isFull"};
    Field<int8_t> parcels{"parcels", 7};
    Field<double> weight{"weight", 1.5};
    Field<std::string> town{"town", "Ashby"};
    Field<std::vector<int>> doors{"doors", {5, 6, 7}};
    Field<OrderedMap<int, std::shared_ptr<Letter>>> letters{"letters"};
    Field<std::shared_ptr<Letter>> answer{"answer"};
    Field<std::optional<int>> size{"size"};
    Field<int> nextBag{"nextBag"};
};

class Kettle : public Component {
public:
    int Heat() const { return heat; }
    void SetHeat(int degrees) { heat = std::min(degrees, 100); }
    void Drop(bool) { GetNode().Destroy(); }
    const Letter& Label() const { return label; }
    int cups = 2;

private:
    int heat = 20;
    Letter label;
};
class Samovar : public Kettle {};

// Puts a table of post bags among those of the game, and touches the inspector's controls by name.
class InspectorTest : public GameTest {
protected:
    void Inspect(size_t count) {
        GoToBoard();
        bags.resize(count);
        for (size_t i = 0; i < count; ++i) bags[i].id = 7'000'000 + static_cast<int>(i);
        Config::KnownTables::Instance().bySource["post/bags"] = {&bags, &fieldType<std::vector<Postbag>>};
        Open("post/bags");
        Tap("post/bags");
    }
    void Open(const std::string& type) {
        Play("option inspector on", "run 0.1");
        Enter("Input Type", type);
    }
    void Tap(const std::string& control) { Play(Format("tap inspector \"{0}\"", control), "run 0.1"); }
    void Enter(const std::string& control, const std::string& text) {
        Tap(control);
        Input::FeedText(text + '\n');
        Run(0.3);
    }
    bool Shows(const std::string& control) {
        const JsonValue shown = Show("inspector");
        for (const auto& entry : shown)
            if (entry.value.As<std::string>() == control) return true;
        return false;
    }

    std::vector<Postbag> bags;
};

}

TEST_F(InspectorTest, EachKindOfValueIsChangedInPlace) {
    Inspect(1);
    Tap("0");
    Postbag& bag = bags[0];
    Enter("parcels=", "44");
    EXPECT_EQ(bag.parcels, 44);
    for (const char* wrong : {"300", "12a", "\b"}) Enter("parcels=", wrong);
    EXPECT_EQ(bag.parcels, 44) << "what is no such number changes nothing";
    Enter("weight=", "2.25");
    EXPECT_EQ(bag.weight, 2.25);
    Enter("town=", "Elm \"End\"");
    EXPECT_EQ(bag.town, "Elm \"End\"");
    Tap("isFull=");
    EXPECT_TRUE(bag.isFull);
    Tap("weather=");
    Tap("Fog");
    EXPECT_EQ(bag.weather, Weather::Fog);

    // A field that is left for another one keeps what was typed.
    Tap("town=");
    Input::FeedText("Oak");
    Run(0.1);
    Tap("parcels=");
    EXPECT_EQ(bag.town, "Oak");
}

TEST_F(InspectorTest, ListsGrowAndReferencesAreFollowed) {
    Inspect(3);
    bags[0].letters[12] = std::make_shared<Letter>();
    bags[0].letters[3] = std::make_shared<Letter>();
    bags[0].nextBag = bags[2].id;
    Tap("0");
    Tap("doors");
    Enter("Size=", "4");
    EXPECT_EQ(bags[0].doors, (std::vector{5, 6, 7, 0}));
    Tap("doors");

    Tap("answer");
    ASSERT_TRUE(bags[0].answer);
    const Letter& answer = *bags[0].answer;
    Tap("answer-");
    EXPECT_EQ(answer.stamps, 0) << "a record that the game may hold is emptied";
    Tap("size");
    Enter("size=", "9");
    Tap("size-");
    EXPECT_FALSE(bags[0].size);
    Tap("letters");
    Tap("12");
    Enter("stamps=", "9");
    EXPECT_EQ(bags[0].letters[12]->stamps, 9);
    Tap("letters");

    // The number is the id of a row, which unfolds below it.
    Tap("nextBag");
    Tap("post/bags");
    EXPECT_FALSE(Shows("Size=")) << "rows would move";
}

TEST_F(InspectorTest, NumbersThatStandForAnEnumAreChosenByName) {
    Inspect(0);
    Enter("Input Type", "StorageGame");
    for (const char* line : {"StorageGame", "mergeBoards", "0", "items", "0, ...", "1"}) Tap(line);
    Tap("state=");
    Tap("bubble");
    EXPECT_EQ(SavedGame().mergeBoards.Get(0)->items[1]->state, 2);
}

TEST_F(InspectorTest, ABoardKeepsTheCellsOfItsSize) {
    Inspect(0);
    Enter("Input Type", "StorageGame");
    for (const char* line : {"StorageGame", "mergeBoards", "0"}) Tap(line);
    Enter("width=", "3");
    EXPECT_EQ(SavedGame().mergeBoards.Get(0)->width, 7);
    Tap("items");
    EXPECT_FALSE(Shows("Size="));
    Tap("items");
    Tap("bags");
    EXPECT_TRUE(Shows("Size="));
}

TEST_F(InspectorTest, ALongTableIsFoldedInBucketsAndSearched) {
    Inspect(901);
    bags[640].town = "Quarry";
    EXPECT_TRUE(Shows("0, ..."));
    EXPECT_TRUE(Shows("900, ..."));
    Tap("0, ...");
    EXPECT_TRUE(Shows("30, ..."));
    Enter("Search: ", "Quarry");
    Run(0.2);
    EXPECT_TRUE(Shows("640"));
    EXPECT_FALSE(Shows("0, ..."));
}

TEST_F(InspectorTest, RunningObjectsAreChangedThroughTheirMembers) {
    GoToBoard();
    Registry<InspectedClass>::Add(InspectedClass::Of<Kettle>({
        {"heat", &Kettle::Heat, &Kettle::SetHeat},
        {"leak", [](const Kettle&) -> int { throw std::runtime_error("the kettle leaks"); }},
        {"label", &Kettle::Label},
        {"cups", &Kettle::cups},
        {"dropped", [](const Kettle&) { return false; }, &Kettle::Drop},
    }));
    Ref<Node> hob = Node::Create("Hob", &Node::Root());
    const Samovar& samovar = *hob->Attach<Samovar>();
    Open("Kettle");
    Tap("Hob");
    Tap("Samovar");
    Enter("heat=", "250");
    EXPECT_EQ(samovar.Heat(), 100);
    Enter("cups=", "12");
    EXPECT_EQ(samovar.cups, 12);
    Tap("label");
    Enter("stamps=", "9");
    EXPECT_EQ(samovar.Label().stamps, 3) << "it has no setter";
    Tap("enabled=");
    EXPECT_FALSE(samovar.IsEnabled()) << "a field of the base class";
    Tap("dropped=");
    EXPECT_FALSE(hob);
}

TEST_F(InspectorTest, AManagerIsFoundByItsName) {
    GoToBoard();
    Open("UserData");
    Tap("UserData");
    Enter("coins=", "777");
    Play("expect coins = 777");
}
