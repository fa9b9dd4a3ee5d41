/*
 * Checks turning, posing and reparenting of nodes by moving single points and comparing them with
 * results worked out by hand. The rotation functions are tried on plain vectors first. The later
 * cases need the scene fixture, because they create nodes and convert points between local and
 * world space.
 */
#include "engine/scene/node.hpp"
#include "tests/support/engine/near.hpp"
#include "tests/support/engine/scene_test.hpp"

namespace Orvessa {
namespace {

using Testing::IsNear;
using Pose = Testing::SceneTest;

TEST(Rotation, IsLeftHandedAndTurnsAboutZThenXThenY) {
    EXPECT_TRUE(IsNear(Euler(0, 90, 0) * kForward, kRight));
    EXPECT_TRUE(IsNear(Euler(90, 0, 0) * kForward, -kUp));
    // In the order Z, X, Y, right turns to up, up to forward, and forward back to right; another
    // order ends elsewhere.
    EXPECT_TRUE(IsNear(Euler(90, 90, 90) * kRight, kRight));
    for (const Vec3& angles : {Vec3(30, 45, 0), Vec3(350, 200, 10), Vec3(90, 40, 0)}) {
        EXPECT_TRUE(IsNear(EulerAngles(Euler(angles)), angles));
    }
}

TEST(Rotation, DegenerateDirectionsStillGiveARotation) {
    EXPECT_TRUE(IsNear(LookRotation(kUp) * kForward, kUp));
    EXPECT_TRUE(IsNear(LookRotation(Vec3(0)) * kForward, kForward));
    EXPECT_TRUE(IsNear(FromToRotation(kUp, -kUp) * kUp, -kUp));
    EXPECT_TRUE(IsNear(FromToRotation(kUp, Vec3(0)) * kUp, kUp));
}

TEST_F(Pose, ATurnedChildOfASquashedParentShears) {
    const Handle<Node> parent = Node::Create("grid");
    const Handle<Node> child = Node::Create("cell", parent);
    child->SetLocalRotation(Euler(0, 0, 45));
    EXPECT_TRUE(IsNear(child->ToWorld({2, 0, 0}), {1.414f, 1.414f, 0}));
    parent->SetLocalScale({1, 0.5f, 1});
    // The parent's scale acts after the child's turn and halves y from 1.414 to 0.707.
    EXPECT_TRUE(IsNear(child->ToWorld({2, 0, 0}), {1.414f, 0.707f, 0}));
    EXPECT_TRUE(IsNear(child->ToLocal({1.414f, 0.707f, 0}), {2, 0, 0}));
}

TEST_F(Pose, ReparentingKeepsThePoseThatIsAskedFor) {
    const Handle<Node> hand = Node::Create("hand");
    hand->SetLocalPose({5, 0, 0}, Euler(0, 90, 0), Vec3(2));
    const Handle<Node> sword = Node::Create("sword");
    sword->SetLocalPosition({0, 0, 1});

    sword->SetParent(hand, Keep::WorldPose);
    EXPECT_TRUE(IsNear(sword->ToWorld(kForward), {0, 0, 2}));
    EXPECT_TRUE(IsNear(sword->LocalScale(), Vec3(0.5f)));

    sword->SetParent({});
    // Without a Keep argument the local pose stays, so the offset (-5, 0, 1) from the hand, halved
    // by its scale and turned back by 90 degrees, becomes the world position.
    EXPECT_TRUE(IsNear(sword->Position(), {-0.5f, 0, -2.5f}));
    EXPECT_THROW(hand->SetParent(Node::Create("finger", hand)), std::invalid_argument);
}

}  // namespace
}  // namespace Orvessa
