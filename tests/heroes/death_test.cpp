/*
 * Checks what happens to a figure after ZARN_Death3D::TrySpawn has turned it into a corpse. The
 * corpse takes over the hero's room and model, falls, lies for a while, fades and then removes
 * everything, whether or not the unit is still there. With the death clip switched off, a still
 * picture topples instead. The tests keep handles to bones, room and shadow from before the death
 * and follow them through it.
 */
#include "heroes/death.hpp"

#include "engine/scene/registry.hpp"
#include "heroes/attack/flinch.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;

using HeroDeath = HeroTest;

// The whole life of a corpse: 1.875 s before the hold, then the hold and the fade. The tests place
// their checks relative to this end.
constexpr float kCorpseLife = 1.875f + HeroCorpse::HOLD + HeroCorpse::FADE;

TEST_F(HeroDeath, EveryHeroFallsAndLeavesNothingWhetherItsUnitStaysOrGoes) {
    LookAtMeadow(5);
    std::vector<std::string> codes(std::begin(kSectCodes), std::end(kSectCodes));
    codes.push_back("");
    for (int i = 0; i < Count(codes); ++i) {
        const Hero hero = Deploy(codes[i]);
        const Handle<Node> unit = hero->GetNode();
        const Handle<Node> head = hero->Rig().FindT("Head");
        const Handle<Node> room = hero->Rig().room.GetNode();
        hero->Rig().driver->PlayOnce("at01");
        RunFrames(i);  // from before its first frame to the middle of a swing
        ASSERT_TRUE(ZARN_Death3D::TrySpawn(unit)) << codes[i];
        EXPECT_FALSE(ZARN_Death3D::TrySpawn(unit)) << "it dies once";
        // A weak pointer does not keep the material alive, so it shows at the end whether the
        // corpse has really let go of it.
        const std::weak_ptr quadMaterial =
            Node::FindActive("~ZARN3D_Corpse/~ZARN3D_Quad")->Get<Renderer>()->GetMaterial();
        // Even passes lose their unit at once and odd ones keep it, so both ways are covered
        // across the codes.
        if (i % 2 == 0) {
            unit->Destroy();
        }

        RunFor(kCorpseLife - 0.1f);
        EXPECT_LT(head->Position().y - room->Position().y, 0.7f) << codes[i];
        RunFor(0.3f);
        EXPECT_FALSE(room || FindFirst<HeroCorpse>() || !quadMaterial.expired()) << codes[i];
        Destroy(unit);
    }
}

TEST_F(HeroDeath, ACorpseIsSeenUntilItFades) {
    LookAtMeadow(6);
    std::vector<Bitmap> frames;
    for (const char* code : {"", "TV", "NM", "DM"}) {
        const Hero hero = Deploy(code);
        March(hero, {1.4f, -0.3f}, 0.4f);
        hero->GetNode()->SetPosition(Vec3(0));
        hero->Layers().flinch->HitFlinch({1, 0}, 1, kRed);
        RunFrames();
        ASSERT_TRUE(Node::FindActive("~ZARN3D_HitLight"));
        ZARN_Death3D::TrySpawn(hero->GetNode());
        // The hit light has to go in the call itself, as no frame has run since.
        EXPECT_FALSE(Node::FindActive("~ZARN3D_HitLight"));
        hero->GetNode()->Destroy();
        for (const float step : {0.02f, 0.2f, 0.2f, 0.2f, 0.3f, 1.0f, 2.9f}) {
            RunFor(step);
            frames.push_back(Draw().Cropped({540, 310, 200, 190}));
        }
        // The last picture is taken 4.82 s after the death, and at least 1000 of its 38000 pixels
        // must still show something other than meadow.
        EXPECT_LT(CountPixels(frames.back(), kMeadow), 200 * 190 - 1000) << code;
        HeroCorpse::ClearCorpses();
        RunFrames(2);
        EXPECT_EQ(CountPixels(Draw(), kMeadow), 1280 * 720);
    }
    KeepPicture(Strip(frames, 7), "hero_deaths");
}

TEST_F(HeroDeath, ACorpseKeepsToTheGroundWithItsWeaponAndItsShadowFadesWithIt) {
    const Hero hero = Deploy("VD");
    RunFor(0.3f);  // in which the game turns its sword upright
    const HeroRig& rig = hero->Rig();
    const Handle<Node> hips = rig.FindT("Hips");
    const Handle<Node> sword = rig.FindT("WEAPON_SPEAR");
    const Handle<SpriteRenderer> shadow = rig.card.Shadow();
    const float shade = shadow->color.a;
    ZARN_Death3D::TrySpawn(hero->GetNode());
    RunFor(1.2f);
    const float down = hips->Position().y;
    // Fifty frames are one second. The hips may neither sink nor jump while the body lies there.
    for (int frame = 0; frame < 50; ++frame) {
        RunFrames();
        ASSERT_NEAR(hips->Position().y, down, 0.01f) << frame;
    }
    EXPECT_NEAR(Angle(sword->Up(), kUp), 90, 5);
    // 1.2 s and the 50 frames make the 2.2 s already spent, so this stops halfway through the
    // fade, where the shadow has half its alpha.
    RunFor(kCorpseLife - 2.2f - HeroCorpse::FADE / 2);
    EXPECT_NEAR(shadow->color.a, shade / 2, 0.02f);
}

TEST_F(HeroDeath, WithoutTheClipItsLastPictureTopples) {
    Launch({"-zarnherodeath", "0"});
    LookAtMeadow(6);
    EXPECT_FALSE(ZARN_Death3D::TrySpawn(NodeAt({0, 0})));
    const Hero hero = Deploy("TV");
    RunFrames(2);
    ASSERT_TRUE(ZARN_Death3D::TrySpawn(hero->GetNode()));
    hero->GetNode()->Destroy();
    EXPECT_TRUE(ShowsFigure(Draw(), {0, 0.9f}));

    const Handle<Node> still = Node::FindActive("~ZARN_Death3D");
    // The picture tips to 86 degrees, settles back to 82 and has gone after about three seconds.
    RunFor(0.53f);
    EXPECT_NEAR(Angle(still->Up(), kUp), 86, 0.5f);
    RunFor(0.2f);
    EXPECT_NEAR(Angle(still->Up(), kUp), 82, 0.01f);
    RunFor(2.3f);
    EXPECT_FALSE(still);
}

}  // namespace
}  // namespace Orvessa::Keepwright
