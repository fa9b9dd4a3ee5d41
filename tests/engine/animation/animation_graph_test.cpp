/*
 * Exercises the animation graph by giving it hand-made clips and reading the bones it has posed.
 * Clips enter through a single player, a blend mixer or layers; Evaluate or Sample then writes the
 * result into the nodes' local poses, where the tests read it at once. Tracks name bones by their
 * path below the model, which ties a clip to the small skeleton that each test gets afresh.
 * Expected values follow from keys, weights and the rest pose.
 */
#include "engine/animation/animation_graph.hpp"

#include "tests/support/engine/near.hpp"
#include "tests/support/engine/scene_test.hpp"

namespace Orvessa::Testing {
namespace {

Ref<AnimationClip> ClipOf(std::vector<BoneTrack> tracks) {
    const auto clip = std::make_shared<AnimationClip>();
    clip->tracks = std::move(tracks);
    // Looping cases wrap by this length: 2.75 s becomes 0.75 s.
    clip->length = 2;
    return clip;
}

BoneTrack HeldAt(std::string path, Vec3 position) {
    // A single key holds its value at any time, so such clips do not depend on the clock.
    return {.path = std::move(path), .position = {.times = {0}, .values = {position}}};
}

BoneTrack TurnedBy(std::string path, float yaw) {
    return {.path = std::move(path), .rotation = {.times = {0}, .values = {Euler(0, yaw, 0)}}};
}

float YawOf(Handle<Node> bone) {
    return EulerAngles(bone->LocalRotation()).y;
}

class Animation : public SceneTest {
protected:
    Animation() { hand->SetLocalPosition({0, 0, 1}); }

    // The model sits below Room, so a path counted from the scene's root would not fit the tracks.
    // ArmouredLeg begins with the letters of Arm, which shows up matching by bare prefix.
    const Handle<Node> model = Node::Create("Model", Node::Create("Room"));
    const Handle<Node> hips = Node::Create("Hips", model);
    const Handle<Node> arm = Node::Create("Arm", hips);
    const Handle<Node> hand = Node::Create("Hand", arm);
    const Handle<Node> leg = Node::Create("ArmouredLeg", hips);
};

TEST_F(Animation, AClipIsSampledAtAnyTimeInAnyOrder) {
    const Keyframes<Vec3> keys{.times = {0.5f, 1, 1, 2},
                               .values = {{1, 0, 0}, {3, 0, 0}, {10, 0, 0}, {20, 0, 0}}};
    // The model has no Hips/Tail; that track must be skipped without disturbing the Hips track,
    // which is tracks[1].
    const auto clip = ClipOf({HeldAt("Hips/Tail", kUp), {.path = "Hips", .position = keys}});
    // At 1.5 s the value is halfway from 10 to 20, and at the doubled key the later value, 10,
    // counts. Looping turns -0.5 into 1.5, but 2 stays on the last key and does not wrap to 0.
    const struct {
        float time;
        bool loops;
        bool stepped;
        float x;
    } cases[] = {{1.5f, false, false, 15}, {0.75f, false, false, 2}, {1, false, false, 10},
                 {-1, false, false, 1},    {9, false, false, 20},    {2.75f, true, false, 2},
                 {-0.5f, true, false, 15}, {2, true, false, 20},     {0.9f, false, true, 1},
                 {NAN, true, false, 1}};
    const auto player = std::make_shared<ClipPlayer>(clip);
    AnimationGraph graph(model, player);
    for (const auto& c : cases) {
        player->loops = c.loops;
        clip->tracks[1].position.stepped = c.stepped;
        player->time = c.time;
        graph.Evaluate();
        EXPECT_FLOAT_EQ(hips->LocalPosition().x, c.x) << c.time;
    }
}

TEST_F(Animation, WideKeysTurnEvenlyTheShortWayAsTheGraphMovesTimeOn) {
    // The negated quaternion is the same turn, but taken as it stands it would lead the long way
    // round. After 0.5 of 2 s the yaw is 160 / 4 = 40; a plain normalised blend would give about
    // 34.5.
    const Keyframes<Quat> keys{.times = {0, 2}, .values = {Quat(), -Euler(0, 160, 0)}};
    const auto mixer = std::make_shared<BlendMixer>(1);
    mixer->ConnectClip(0, ClipOf({{.path = "Hips", .rotation = keys}}));
    mixer->Solo(0);
    AnimationGraph graph(model, mixer);
    graph.Evaluate(0.25f);
    graph.Evaluate(0.25f);
    graph.Evaluate();
    EXPECT_NEAR(YawOf(hips), 40, 0.01f);
}

TEST_F(Animation, AMixerBlendsByWeightAndFillsUpWithTheRestPose) {
    hips->SetLocalPosition({0, 0, 8});
    const auto mixer = std::make_shared<BlendMixer>(3);
    mixer->ConnectClip(0, ClipOf({HeldAt("Hips", {4, 0, 0}), TurnedBy("Hips/Arm", 170)}));
    mixer->ConnectClip(1, ClipOf({HeldAt("Hips", {0, 4, 0}), TurnedBy("Hips/Arm", -170)}));
    EXPECT_FALSE(mixer->ConnectClip(2, nullptr));
    AnimationGraph graph(model, mixer);
    // Weights that sum to less than 1 are filled up with the rest pose: half of x 4 and half of
    // the resting z 8 give {2, 0, 4}. Sums above 1 are scaled down, and a negative weight counts
    // as 0.
    const struct {
        std::array<float, 3> weights;
        Vec3 position;
    } cases[] = {{{1, 0, 0}, {4, 0, 0}},       {{0.25f, 0.75f, 0}, {1, 3, 0}},
                 {{0.5f, 0, 0.5f}, {2, 0, 4}}, {{0, 0, 0}, {0, 0, 8}},
                 {{-1, 1, 0}, {0, 4, 0}},      {{3, 3, 0}, {2, 2, 0}}};
    for (const auto& c : cases) {
        for (int input = 0; input < 3; ++input) {
            mixer->SetWeight(input, c.weights[input]);
        }
        graph.Evaluate();
        EXPECT_TRUE(IsNear(hips->LocalPosition(), c.position));
    }
    EXPECT_TRUE(IsNear(arm->Forward(), -kForward)) << "the mean of 170 and -170 is 180";
    EXPECT_THROW(mixer->SetWeight(3, 1), std::out_of_range);
}

TEST_F(Animation, AReconnectedInputKeepsItsWeightAndTheOldClipsBonesComeToRest) {
    const auto mixer = std::make_shared<BlendMixer>(1);
    mixer->ConnectClip(0, ClipOf({HeldAt("Hips/Arm", kUp)}));
    mixer->Solo(0);
    AnimationGraph graph(model, mixer);
    graph.Evaluate();

    // Solo is not called again, so the leg reaches its full offset only if the input kept its
    // weight.
    mixer->ConnectClip(0, ClipOf({HeldAt("Hips/ArmouredLeg", kRight)}));
    graph.Evaluate();
    EXPECT_EQ(arm->LocalPosition(), Vec3(0));
    EXPECT_EQ(leg->LocalPosition(), kRight);
}

TEST_F(Animation, ALayerMovesOnlyTheBonesOfItsMaskThatItHasKeysFor) {
    // Hips/Arm and Hips/Arm/Hand match, Hips and ArmouredLeg do not: 2 of the 4 nodes below the
    // model.
    const BoneMask mask = BoneMask::Where(
        model, [](std::string_view path) { return BoneMask::IsInSubtree(path, "Arm"); });
    EXPECT_EQ(std::pair(mask.OnCount(), mask.NodeCount()), std::pair(2, 4));

    const auto base = std::make_shared<BlendMixer>(1);
    base->ConnectClip(0, ClipOf({TurnedBy("Hips/Arm", 20), TurnedBy("Hips/Arm/Hand", 20),
                                 TurnedBy("Hips/ArmouredLeg", 20)}));
    base->Solo(0);
    const auto layers = std::make_shared<LayerMixer>(2);
    layers->Connect(0, base);
    layers->Solo(0);
    // The hand is in the mask but has no key here, and the leg has a key but lies outside the
    // mask, so both keep the base layer's 20.
    layers->ConnectClip(1, ClipOf({TurnedBy("Hips/Arm", 100), TurnedBy("Hips/ArmouredLeg", 100)}));
    layers->SetMask(1, mask);
    AnimationGraph graph(model, layers);

    // The arm goes from 20 towards 100: weight 0.25 gives 20 + 0.25 * 80 = 40, and weight 5 acts
    // as 1.
    for (const auto [weight, armYaw] : {std::pair(0.0f, 20), {0.25f, 40}, {1, 100}, {5, 100}}) {
        layers->SetWeight(1, weight);
        graph.Evaluate();
        EXPECT_TRUE(IsNear({YawOf(arm), YawOf(hand), YawOf(leg)}, {armYaw, 20, 20}, 0.01f));
    }
}

TEST_F(Animation, BonesAreReadAtOnceAndStayOverwrittenUntilTheNextEvaluation) {
    const auto clip = ClipOf({TurnedBy("Hips/Arm", 90)});
    AnimationGraph graph(model);
    graph.Sample(clip, 0);
    EXPECT_TRUE(IsNear(hand->Position(), kRight));

    // A second quarter turn and the doubled scale put the hand at z -2, where it stays, since
    // running frames does not evaluate this graph.
    arm->SetLocalRotation(Euler(0, 90, 0) * arm->LocalRotation());
    arm->SetLocalScale(2);
    RunFrames(2);
    EXPECT_TRUE(IsNear(hand->Position(), {0, 0, -2}));

    graph.Evaluate();
    EXPECT_TRUE(IsNear(hand->Position(), {2, 0, 0})) << "no clip has keys for the scale";
}

TEST_F(Animation, CopiesShareAClipAndAGraphOutlivesItsNodes) {
    const auto clip = ClipOf({HeldAt("Hips/Arm", kUp), HeldAt("Hips/ArmouredLeg", kRight)});
    const Handle<Node> twin = model->Copy();
    AnimationGraph graph(model);
    graph.Sample(clip, 0);
    EXPECT_EQ(twin->Find("Hips/Arm")->LocalPosition(), Vec3(0));
    AnimationGraph(twin).Sample(clip, 0);
    EXPECT_EQ(twin->Find("Hips/Arm")->LocalPosition(), kUp);

    // Losing one bone must not keep the others from being posed; losing the model makes the graph
    // invalid, and sampling it must still not throw.
    arm->DestroyNow();
    leg->SetLocalPosition(Vec3(0));
    graph.Evaluate();
    EXPECT_EQ(leg->LocalPosition(), kRight);
    model->DestroyNow();
    EXPECT_FALSE(graph.IsValid());
    EXPECT_NO_THROW(graph.Sample(ClipOf({HeldAt("Hips", kUp)}), 0));
}

}  // namespace
}  // namespace Orvessa::Testing
