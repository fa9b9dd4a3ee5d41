// The wagons of a war, with other models than our own.
#include "realtime/battlefield/scene/carts.hpp"

#include "tests/support/heroes/borrowed_content.hpp"
#include "tests/support/realtime/war_scene_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::BorrowedContent;
using Testing::WarSceneTest;

constexpr const char* kWagon = "ZARN_LIFE/XELUONG.glb";

TEST_F(WarSceneTest, AWagonGoesAheadOnItsWheelsWhateverWayItsModelLooks) {
    const BorrowedContent content;
    // Swaps wheels 0 and 2 and wheels 1 and 3, as in a model that looks the other way. The X names
    // hold one pair meanwhile, or two nodes would share a name.
    content.CopyModel(kWagon, kWagon,
                      {{"WHEEL_0", "X2"},
                       {"WHEEL_1", "X3"},
                       {"WHEEL_2", "WHEEL_0"},
                       {"WHEEL_3", "WHEEL_1"},
                       {"X2", "WHEEL_2"},
                       {"X3", "WHEEL_3"}});
    MpScene scene;
    scene.root = root;
    BfCartFigure cart = BfCartFigure::KvCartModel(root, "cart", /*isOwn=*/true);
    ASSERT_TRUE(cart.wheels[0]);
    // Measured within the holder, so the wagon's own way drops out and a wheel that stays in its
    // place gives the same point.
    const auto hub = [&] { return cart.holder->ToLocal(cart.wheels[0]->Position()); };
    const Vec3 before = hub();
    EXPECT_GT(before.z, 0.5f);

    const Quat turn = cart.wheels[0]->LocalRotation();
    // Puts the wagon in its place. The next call moves it 0.4 ahead, which has to turn the wheels.
    cart.Move(scene, {10, 0, 10}, kForward);
    cart.Move(scene, {10, 0, 10.4f}, kForward);
    EXPECT_LT(glm::distance(hub(), before), 0.01f);
    // q and -q are the same rotation, hence the abs. Below 0.99 the wheel has turned by more than
    // about 16 degrees.
    EXPECT_LT(std::abs(glm::dot(cart.wheels[0]->LocalRotation(), turn)), 0.99f);
}

TEST_F(WarSceneTest, AWheelbarrowStandsInForAMissingWagon) {
    const BorrowedContent content;
    content.Remove(kWagon);
    const BfCartFigure cart = BfCartFigure::KvCartModel(root, "cart", /*isOwn=*/true);
    EXPECT_TRUE(cart.holder->FindDeep("W_WHEELBARROW"));
}

}  // namespace
}  // namespace Orvessa::Keepwright
