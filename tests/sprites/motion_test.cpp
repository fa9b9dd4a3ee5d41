/*
 * Covers the small motions laid over nodes: camera shake, tweens and the sprite animator. The
 * shake tests compare the camera with a home worked out beforehand, also while the camera is being
 * panned. The tween test stops game time to tell apart what runs on real time.
 */
#include "engine/audio/audio_source.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/widget_effects.hpp"
#include "sprites/beauty_raw.hpp"
#include "sprites/motion/shake.hpp"
#include "sprites/motion/sprite_animator.hpp"
#include "sprites/motion/tweens.hpp"
#include "tests/support/sprites/sprite_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using Motion = Testing::SpriteTest;

TEST_F(Motion, AWeakerShakeKeepsTheStrengthAndTheCameraComesHome) {
    const Handle<Node> camera = LookAtMeadow(5);
    const Vec3 home = camera->LocalPosition();
    ZARN_Shake::Play(0.5f, 1);
    RunFor(0.2f);
    ZARN_Shake::Play(0.01f, 0.5f);
    RunFrames();
    // Well above the 0.01 of the second call, so the first call's strength still holds.
    EXPECT_GT(Distance(camera->LocalPosition(), home), 0.3f);
    RunFor(0.5f);
    // The second call does set the end: 0.2 + 0.5 s is past, while the first shake alone would
    // have lasted 1 s.
    EXPECT_EQ(camera->LocalPosition(), home);

    Launch({"-zarnbeautyraw", "1"});
    ZARN_BeautyRaw::Init();
    ZARN_Shake::Play(0.5f, 1);
    RunFrames();
    EXPECT_EQ(camera->LocalPosition(), home);
    EXPECT_EQ(AudioListener::Volume(), 0);
    // The volume is shared by the whole program and would stay muted for later tests.
    AudioListener::SetVolume(1);
}

TEST_F(Motion, AShakeStaysWhereThePlayerLooks) {
    const Handle<Node> camera = LookAtMeadow(5);
    ZARN_Shake::Play(0.1f, 0.5f);
    RunFor(1);
    const auto pan = [&](Vec3 way) { camera->SetLocalPosition(camera->LocalPosition() + way); };
    // Home after both pans below, one before the shake and one in the midst of it. Returning to a
    // place remembered earlier would end short of it.
    const Vec3 home = camera->LocalPosition() + 2.0f * kRight;

    pan(kRight);
    ZARN_Shake::Play(0.1f, 0.5f);
    RunFor(0.2f);
    pan(kRight);
    RunFrames();
    EXPECT_LT(Distance(camera->LocalPosition(), home), 0.2f);
    RunFor(1);
    EXPECT_LT(Distance(camera->LocalPosition(), home), 0.001f);
}

TEST_F(Motion, OnlyRisingStopsWithGameTime) {
    const auto pop = AddWidget<ZARN_PopIn>({}, "Card");
    const Handle<Node> card = pop;
    pop->delay = 0.2f;
    const Handle<Node> riser = NodeAt({0, 0})->Add<ZARN_Rise>();
    const Handle<Node> spinner = NodeAt({0, 0})->Add<ZARN_Spin>();
    const Handle<Node> floater = NodeAt({0, 50})->Add<ZARN_Float>();
    const Handle<Node> pulser = NodeAt({0, 0})->Add<ZARN_Pulse>();

    RunFor(0.34f);
    // The card is 0.34 - 0.2 = 0.14 s into its motion, which is halfway.
    EXPECT_NEAR(card->Get<CanvasGroup>()->alpha, 0.5f, 0.01f);
    EXPECT_NEAR(card->Get<LayoutRect>()->AnchoredPosition().x, -5, 0.1f);

    Time::SetScale(0);
    Vec2 highest(0);
    for (int frame = 0; frame < 100; ++frame) {
        RunFrames();
        highest = glm::max(highest, {floater->Position().y, pulser->LocalScale().x});
    }
    // The floater peaks 9 above its start at 50, and the pulser grows to 1.05, both with game time
    // stopped.
    EXPECT_LT(Distance(highest, {59, 1.05f}), 0.02f);
    EXPECT_NEAR(riser->Position().y, 0.34f, 0.001f);
    // The 100 frames add 2 s of real time: 8 degrees a second for 0.34 + 2 s. The riser has kept
    // its 0.34.
    EXPECT_NEAR(EulerAngles(spinner->Rotation()).z, 8 * 2.34f, 0.1f);
    // The tween removes itself when done and leaves the card at full size and opacity.
    EXPECT_TRUE(!pop && card->LocalScale() == Vec3(1) && card->Get<CanvasGroup>()->alpha == 1);
}

TEST_F(Motion, ACopiedAnimatorCyclesItsOwnRendererAndSkipsGaps) {
    const std::vector<Ref<Sprite>> frames{Testing::PlainSprite(kWhite), nullptr,
                                          Testing::PlainSprite(kBlack)};
    const Handle<Node> original = NodeAt({0, 0});
    original->Add<SpriteAnimator>(original->Add<SpriteRenderer>(), frames);
    // The animator was given the original's renderer; its copy has to drive the copied one
    // instead.
    const auto renderer = original->Copy()->Get<SpriteRenderer>();
    original->SetActive(false);
    // Index 1 is null and is passed over, so the cycle goes from 0 to 2 and back.
    for (const int shown : {0, 2, 0}) {
        RunFrames(2);
        EXPECT_EQ(renderer->sprite, frames[shown]);
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
