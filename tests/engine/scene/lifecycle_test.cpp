/*
 * Checks the life of nodes and components: the order of callbacks, delayed and immediate
 * destruction, handles, signals, the registry, copies and scene changes. Probe components append
 * their callbacks to one text that the fixture owns, and the tests compare it after running
 * frames. TakeStory empties the text between steps, so the next comparison sees just what happened
 * since.
 */
#include <map>

#include "engine/scene/copy_map.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/scene/time.hpp"
#include "tests/support/engine/scene_test.hpp"

namespace Orvessa {
namespace {

/// Writes its callbacks into a shared text, and runs a test's own code in some.
class Probe : public Component {
public:
    // The story is held by reference, and copies of a probe write into the same one.
    Probe(std::string& story, std::string tag, int order = 0)
        : story_(story), tag_(std::move(tag)), order_(order) {}

    std::function<void()> onUpdate = [] {};
    std::function<void()> onDestroyed = [] {};
    Handle<Node> link;

private:
    void Note(const char* what) { story_ += tag_ + ":" + what + " "; }
    void OnCreated() override { Note("created"); }
    void OnEnabled() override { Note("enabled"); }
    void Start() override { Note("start"); }
    void Update() override {
        Note("update");
        onUpdate();
    }
    void LateUpdate() override { Note("late"); }
    void OnDisabled() override { Note("disabled"); }
    void OnDestroyed() override {
        Note("destroyed");
        onDestroyed();
    }
    int ExecutionOrder() const override { return order_; }
    std::unique_ptr<Component> Copy() const override { return std::make_unique<Probe>(*this); }
    // A plain copy still points at the original's target; the map redirects the link when that
    // target was copied along.
    void Relink(const CopyMap& copies) override { copies.Relink(link); }

    std::string& story_;
    std::string tag_;
    int order_;
};

class SpecialProbe : public Probe {
    using Probe::Probe;
};

struct Story {
    std::string story;
};

/// The story comes first, so that it outlives the scene.
class Lifecycle : protected Story, public Testing::SceneTest {
protected:
    Handle<Probe> Make(const std::string& tag, Handle<Node> parent = {}, int order = 0) {
        return Node::Create(tag, parent)->Add<Probe>(story, tag, order);
    }
    std::string TakeStory() { return std::exchange(story, ""); }
};

TEST_F(Lifecycle, CallbacksComeInOrderAndFollowTheActiveFlag) {
    const Handle<Probe> a = Make("a");
    Make("b", a, -1);
    // Created and enabled run at once, inside Make. The execution order counts from Start on,
    // where b with -1 goes before a.
    EXPECT_EQ(TakeStory(), "a:created a:enabled b:created b:enabled ");
    RunFrames();
    EXPECT_EQ(TakeStory(), "b:start a:start b:update a:update b:late a:late ");

    // Disabling the parent takes b with it. c is made under an inactive parent, so it is created
    // but neither enabled nor started, and the frame updates none of them.
    a->GetNode()->SetActive(false);
    Make("c", a);
    RunFrames();
    EXPECT_EQ(TakeStory(), "a:disabled b:disabled c:created ");
}

TEST_F(Lifecycle, DestroyWaitsForTheEndOfTheFrameAndLeavesHandlesSafe) {
    const Handle<Probe> parent = Make("a");
    const Handle<Probe> child = Make("b", parent);
    const std::map<Handle<Probe>, int> scores = {{child, 7}};
    parent->onUpdate = [&] {
        // The second call must not destroy anything twice. Both probes still get their late
        // update, since the destruction waits for the end of the frame.
        parent->GetNode()->Destroy();
        parent->GetNode()->Destroy();
    };
    RunFrames();
    EXPECT_TRUE(story.ends_with("a:late b:late a:disabled a:destroyed b:disabled b:destroyed "));

    // New objects take the freed slots, and must not revive the old handles.
    Make("c", Make("d"));
    EXPECT_FALSE(child);
    EXPECT_THROW(child->GetNode(), EmptyHandle);
    // The dead handle still finds its entry, so the order of handles must not depend on the object
    // being alive.
    EXPECT_EQ(scores.at(child), 7);
}

TEST_F(Lifecycle, TimedDestroyFollowsGameTime) {
    const Handle<Node> node = Node::Create("spark");
    node->DestroyAfter(0.1f);
    // RunFor gets through its second even at scale 0, while the timer counts scaled time and
    // stands still. Afterwards 0.12 seconds outlast the 0.1.
    Time::SetScale(0);
    RunFor(1);
    EXPECT_TRUE(node);
    Time::SetScale(1);
    RunFor(0.12f);
    EXPECT_FALSE(node);
}

TEST_F(Lifecycle, CallbacksMayThrowOrDestroyTheirOwnTree) {
    const int before = Object::LivingCount();
    const Handle<Node> root = Node::Create("root");
    const Handle<Probe> first = Make("a", root);
    const Handle<Probe> second = Make("b", root);
    Make("c", root);
    first->onUpdate = [] { throw std::runtime_error("broken"); };
    // b destroys its node in the middle of its own update, and its onDestroyed then destroys the
    // whole tree while b is still being taken down. The rest of the tree must go exactly once.
    second->onUpdate = [&] { second->GetNode()->DestroyNow(); };
    second->onDestroyed = [&] { root->DestroyNow(); };
    // The exception from a is counted, and the frame goes on to b.
    expectedExceptions = 1;
    RunFrames();
    EXPECT_TRUE(story.ends_with("b:destroyed a:disabled a:destroyed c:disabled c:destroyed "));
    // The handles to the tree are still in scope here, yet they keep none of its objects alive.
    EXPECT_EQ(Object::LivingCount(), before);
}

TEST_F(Lifecycle, SignalsCallASnapshotAndForgetDestroyedOwners) {
    Signal<int> signal;
    const Handle<Node> owner = Node::Create("owner");
    // Raise calls the listeners that were there when it began, so the one that adds 4 is connected
    // but not heard. The owner's end silences 2, and the exception does not stop the last
    // listener, which adds the raised 3.
    signal.Connect([&](int) {
        story += "1";
        signal.Connect([&](int) { story += "4"; });
        owner->DestroyNow();
        throw std::runtime_error("broken");
    });
    signal.Connect(owner.Get(), [&](int) { story += "2"; });
    signal.Connect([&](int value) { story += std::to_string(value); });
    expectedExceptions = 1;
    signal.Raise(3);
    EXPECT_EQ(story, "13");
}

TEST_F(Lifecycle, TheRegistryListsDerivedClassesInCreationOrder) {
    const Handle<Probe> first = Make("a");
    const Handle<Probe> second = Node::Create("b")->Add<SpecialProbe>(story, "b");
    const Handle<Probe> hidden = Make("c");
    hidden->GetNode()->SetActive(false);
    Make("d")->DestroyNow();
    // The hidden probe is listed on request alone; d was destroyed at once and is in neither list.
    EXPECT_EQ(FindAll<Probe>(), (std::vector{first, second}));
    EXPECT_EQ(FindAll<Probe>(Inactive::Include), (std::vector{first, second, hidden}));
    EXPECT_EQ(FindAll<SpecialProbe>().size(), 1U);
}

TEST_F(Lifecycle, ACopyPointsIntoItselfButKeepsLinksThatLeadOut) {
    const Handle<Node> outside = Node::Create("outside");
    const Handle<Probe> root = Make("root");
    const Handle<Probe> child = Make("child", root);
    root->link = child;
    child->link = outside;

    // The copy is placed below a child of its own original, so copying must not run on into the
    // copy being made.
    const Handle<Node> copy = root->GetNode()->Copy(child);
    EXPECT_EQ(copy->Path(), "root/child/root");
    // The root's link led to a node inside the tree and now leads to that node's copy; the child's
    // link led outside and stays as it was.
    EXPECT_EQ(copy->Get<Probe>()->link, copy->Find("child"));
    EXPECT_EQ(copy->Find<Probe>("child")->link, outside);
}

TEST_F(Lifecycle, AHeldSceneWaitsAndSparesWhatIsKept) {
    Scenes::Define(1, "Game", [] { Node::Create("Town"); });
    const Handle<Node> menu = Node::Create("Menu");
    const Handle<Probe> kept = CreatePersistent<Probe>("~Kept", story, "k");

    SceneLoad load = Scenes::LoadHeld(1);
    RunFrames(3);
    // A held load stops at 0.9 until Activate, and the old scene lives on meanwhile.
    EXPECT_FLOAT_EQ(load.Progress(), 0.9f);
    EXPECT_TRUE(menu);

    load.Activate();
    RunFrames();
    // Activation removes the menu, runs the function defined for scene 1 and spares the persistent
    // probe.
    EXPECT_TRUE(load.IsDone() && kept && !menu && Node::FindActive("Town"));
}

}  // namespace
}  // namespace Orvessa
