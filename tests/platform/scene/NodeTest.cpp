// The family of nodes, finding, and copies.
#include "platform/SceneTest.h"
#include "platform/scene/StandIn.h"

using namespace Platform;

namespace {

int born = 0;

// Counts its creations in born and holds one reference of each sort a copy must handle: to a node
// in the copied tree, to a component there, and to something outside.
class Label : public Component {
public:
    void OnCreate() override { ++born; }
    // Runs on the copy's label, whose references come over still meaning the source's objects.
    // Follow turns a reference to something that was copied into one to its counterpart, and
    // leaves a reference to anything else as it is, which is why outside goes through it too.
    void OnCopied(const CopyMap& map) override {
        map.Follow(inside);
        map.Follow(sibling);
        map.Follow(outside);
    }
    std::string text;
    Ref<Node> inside, outside;
    Ref<Label> sibling;
};

class NodeTest : public SceneTest {
protected:
    // The counter is a global that outlives a test, so it starts from zero here.
    NodeTest() { born = 0; }
    // "a/b (1)/c" below the root.
    Node* Build(std::string path) {
        Node* node = &root;
        // Takes one name off the front per round and reuses a child that already has it, so
        // building "Root/Box" after "Root/Box (1)" adds a second child to the same Root, and
        // Build("a") twice gives the same node.
        for (size_t end; !path.empty(); path.erase(0, end + 1)) {
            end = std::min(path.find('/'), path.size());
            Node* next = node->Find(path.substr(0, end));
            node = next ? next : Node::Create(path.substr(0, end), node);
            if (end == path.size()) break;
        }
        return node;
    }
};

}

TEST_F(NodeTest, FindsByExactPath) {
    Node* text = Build("Root/Box (1)/Text ");
    Build("Root/Box");
    // A hidden node must still be found.
    text->SetActive(false);
    struct {
        const char* path;
        Node* expected;
    } const cases[] = {
        {"Root/Box (1)/Text ", text},
        {"Root/Box (1)/Text /", text},
        {"Root/Box (1)/Text", nullptr},
        {"root/Box (1)", nullptr},
        {"Root/Box (2)", nullptr},
        {"Root//Box", nullptr},
        {"", &root},
    };
    // Names match to the letter, including the space at the end and the case. A closing slash is
    // allowed, an empty path means the node itself, and a miss is a plain null without an error.
    for (auto [path, expected] : cases) EXPECT_EQ(root.Find(path), expected) << path;
    EXPECT_EQ(root.FindDeep("Text "), text);
    EXPECT_EQ(Errors(), 0u);
}

TEST_F(NodeTest, SiblingsAndParents) {
    Node *a = Build("a"), *b = Build("b"), *c = Build("c");
    // The index is the place after the move: a leaves {a, b, c} and is put at 1 of {b, c}. Indexes
    // beyond either end are clamped, as 99 and -1 show.
    a->SetSibling(1);
    EXPECT_THAT(root.Children(), testing::ElementsAre(b, a, c));
    b->SetSibling(99);
    EXPECT_THAT(root.Children(), testing::ElementsAre(a, c, b));
    b->SetSibling(-1);
    EXPECT_EQ(b->SiblingIndex(), 0);
    a->SetParent(b);
    // A cycle is refused with one error, and b keeps its old parent.
    b->SetParent(a);  // below its own child
    EXPECT_EQ(b->Parent(), &root);
    EXPECT_EQ(Errors(), 1u);
    b->SetActive(false);
    EXPECT_TRUE(a->IsActiveSelf() && !a->IsActive());
    // Without a parent the node is outside the tree, so it counts as inactive although its own
    // flag is set. The root no longer reaches it, hence the destruction by hand.
    a->SetParent(nullptr);
    EXPECT_FALSE(a->IsActive());
    a->DestroyNow();
}

// A damaged view may lack both a list and the row that is copied into it.
TEST_F(NodeTest, CopiesOfAMissingRowInAMissingListDoNotGrow) {
    for (int row = 0; row < 3; ++row) Node::Copy(StandInNode(), &StandInNode());
    EXPECT_TRUE(Node::Copy(StandInNode(), &root)->Children().empty());
}

TEST_F(NodeTest, CopyIsDeepAndRefersToItself) {
    Node* source = Node::Create("Card");  // a template outside the tree
    Node* icon = Node::Create("Icon", source);
    // Attached without running OnCreate, as in a template, so the source's labels do not add to
    // born.
    auto* label = static_cast<Label*>(source->AttachUncreated(TypeOf<Label>()));
    auto* iconLabel = static_cast<Label*>(icon->AttachUncreated(TypeOf<Label>()));
    label->text = "milk";
    label->inside = icon;
    label->outside = &root;
    label->sibling = iconLabel;
    icon->SetActive(false);
    icon->SetAnchoredPosition({3, 4});

    Node* copy = Node::Copy(*source, &root);
    // The source goes before anything is checked, so a reference that still meant its nodes would
    // show up as dead.
    source->DestroyNow();
    Frame();
    ASSERT_EQ(root.Find("Card (Copy)"), copy);
    Node* newIcon = copy->Find("Icon");
    auto* newLabel = copy->Get<Label>();
    EXPECT_EQ(newLabel->text, "milk");
    EXPECT_TRUE(newLabel->inside == newIcon && newLabel->sibling == newIcon->Get<Label>() &&
                newLabel->outside == &root);
    EXPECT_EQ(newIcon->AnchoredPosition(), (Vec2{3, 4}));
    EXPECT_FALSE(newIcon->IsActive());
    EXPECT_EQ(born, 1);  // the hidden icon's waits until it is shown

    // A copy of a living node has what was attached meanwhile, and a hidden source gives a hidden copy.
    newIcon->Attach<Label>()->text = "late";
    copy->SetActive(false);
    born = 0;
    // The second copy has three labels, one on the card and two on the icon. Being hidden, it
    // creates none of them until EnsureCreated, which also reaches the hidden icon; showing the
    // nodes afterwards must not create them again.
    Node* second = Node::Copy(*copy, &root);
    EXPECT_FALSE(second->IsActive());
    EXPECT_EQ(second->Find("Icon")->GetInChildren<Label>().back()->text, "late");
    EXPECT_EQ(born, 0);
    second->EnsureCreated();
    EXPECT_EQ(born, 3);
    second->SetActive(true);
    second->Find("Icon")->SetActive(true);
    EXPECT_EQ(born, 3);
}

TEST_F(NodeTest, ACallThroughADeadReferenceEndsOnlyItsStep) {
    Ref<Node> gone = Build("a");
    gone->DestroyNow();
    bool wentOn = false;
    CallbackList<> listeners;
    // The lambda holds its own copy of the reference, which is dead by the time it runs. Using it
    // ends this listener with one logged error, and the next listener is still called.
    listeners.Add(Callback<>(Unowned([=] { gone->SetActive(false); })));
    listeners.Add(Callback<>(Unowned([&] { wentOn = true; })));
    listeners.Raise();
    EXPECT_TRUE(wentOn);
    EXPECT_EQ(Errors(), 1u);
}

TEST_F(NodeTest, ClassesAreAttachedByName) {
    // Attaching by name finds registered classes, so this has to come first. An unknown name gives
    // null and one error.
    RegisterComponents<Label>();
    EXPECT_NE(dynamic_cast<Label*>(Build("a")->Attach("Label")), nullptr);
    EXPECT_EQ(Build("a")->Attach("Lable"), nullptr);
    EXPECT_EQ(Errors(), 1u);
}

TEST_F(NodeTest, DestroyAfterSomeTime) {
    Ref<Node> a = Build("a");
    a->DestroyAfter(0.5);
    // 0.4 seconds are short of the 0.5 asked for; the next frame brings the sum to 0.6.
    Frame(0.4);
    EXPECT_TRUE(a);
    Frame(0.2);
    EXPECT_FALSE(a);
}
