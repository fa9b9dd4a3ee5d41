// Leaves pictures/hero_room_effects.png: qi, the skill light, and the sparks of a skill's contact.
#include "heroes/room_effects/room_effects.hpp"

#include "engine/math/random_points.hpp"
#include "heroes/attack/skill/fixed_skills.hpp"
#include "heroes/death/hero_corpse.hpp"
#include "heroes/figure/hero_anchors.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

constexpr Color kQi{1, 0.8f, 0.45f, 0.9f};

class RoomEffectsTest : public HeroTest {
protected:
    // Sums the red channel alone, which serves here because kQi has its red at full. The result
    // means something only against another picture of the same size.
    static int Brightness(const Bitmap& picture) {
        int sum = 0;
        for (const Color32 pixel : picture.Pixels()) {
            sum += pixel.r;
        }
        return sum;
    }

    /// Only the second motion set marks the tip of its blade.
    static Hero AtContact(const std::string& fxMode, int skill) {
        Launch({"-zarn3dmotion", "m2", "-zarn3dfx", fxMode});
        const Hero hero = Deploy();
        RunFrames(2);
        hero->Layers().fixedSkills->PlaySkill(skill, {.SkillTarget = {4, -1, 0}});
        // Stops on the frame of the contact, before the sparks have had time to age. After 60
        // frames it gives up and still returns the hero, so a caller that depends on the contact
        // has to check contactDone.
        for (int frame = 0; frame < 60 && !hero->Rig().action.contactDone; ++frame) {
            RunFrames();
        }
        return hero;
    }
};

TEST_F(RoomEffectsTest, AFixedSkillThrowsItsOwnNumberOfSparksUnlessTheyAreSwitchedOff) {
    // An empty mode and "1" both give sparks, while "0" gives none although the contact itself
    // must still happen.
    const struct {
        const char* fxMode;
        int skill, sparks;
    } cases[] = {{"", 0, 16}, {"1", 1, 6}, {"", 2, 12}, {"0", 0, 0}};
    for (const auto& c : cases) {
        const Hero hero = AtContact(c.fxMode, c.skill);
        ASSERT_TRUE(hero->Rig().action.contactDone);
        EXPECT_EQ(hero->Layers().roomEffects->RoomParticles(), c.sparks) << c.skill;
    }
}

TEST_F(RoomEffectsTest, TheOlderFamiliesThirdSkillLandsAtItsOwnTime) {
    for (const auto& [night, contact] : {std::pair{"", 0.933f}, {"1", 0.933f}, {"3", 0.433f}}) {
        // The hero is built under the default options. The second launch then changes only what is
        // read from PlaySkill onwards.
        Launch({});
        const Hero hero = Deploy();
        RunFrames(2);
        // The modular hero stands in for their models.
        Launch({"-zarn3dnative", "", "-zarn3dnight", night});
        hero->Layers().fixedSkills->PlaySkill(2, {.SkillTarget = {4, -1, 0}});
        ASSERT_TRUE(RunUntil([&] { return hero->Rig().action.contactDone; }, 2));
        EXPECT_NEAR(hero->Rig().action.atkT, contact, 0.001f) << night;
    }
}

TEST_F(RoomEffectsTest, QiIsCappedAndADeadHeroMakesNone) {
    const Hero hero = Deploy();
    RoomEffects& effects = *hero->Layers().roomEffects;
    const QiMote mote{.from = hero->Rig().RoomGround(), .life = 1, .size = 0.1f};
    // No frame runs inside the loop, so no mote can expire and the count of 160 comes from the cap
    // alone: 40 of the 200 requests add nothing to it.
    for (int i = 0; i < 200; ++i) {
        effects.EmitQiRoom(mote);
    }
    EXPECT_EQ(effects.RoomParticles(), 160);

    ASSERT_TRUE(HeroCorpse::PlayDeathAndDetach(hero->Rig()));
    effects.EmitQiRoom(mote);
    effects.SetSkillLight({.intensity = 1});
    effects.ContactSkill(0);
    // Zero here means two things: the death cleared the 160 motes already in flight, and none of
    // the calls after it added a new one.
    EXPECT_EQ(effects.RoomParticles(), 0);
}

TEST_F(RoomEffectsTest, QiLightAndSparksShowInThePicture) {
    LookAtMeadow(5);
    const Hero hero = Deploy();
    RunFrames(2);
    RoomEffects& effects = *hero->Layers().roomEffects;
    const Vec3 hand = HeroAnchors(hero->Rig()).HandRoom() - 0.4f * kForward;
    std::vector<Bitmap> pictures;
    // The 0.01 picture is the nearly unlit one that later brightness is measured against. The 2.8
    // picture is kept for the strip but not compared.
    for (const float intensity : {0.01f, 1.2f, 2.8f, 4.5f}) {
        effects.SetSkillLight(
            {.roomPos = hand, .color = kQi, .intensity = intensity, .range = 2.2f});
        pictures.push_back(Portrait(hero));
    }
    EXPECT_GT(Brightness(pictures[3]), Brightness(pictures[1]));
    EXPECT_GT(Brightness(pictures[1]), Brightness(pictures[0]));

    effects.SetSkillLight({});
    for (int frame = 1; frame <= 16; ++frame) {
        for (int mote = 0; mote < 3; ++mote) {
            // Normalizing puts each start on a sphere of radius 1 around the hand, so the motes
            // draw inwards. Three a frame for 16 frames makes 48 at most, well under the cap.
            const Vec3 from = hand + Normalized(RandomInSphere());
            effects.EmitQiRoom(
                {.from = from, .to = hand, .life = 0.4f, .size = 0.09f, .color = kQi});
        }
        RunFrames();
        if (frame % 4 == 0) {
            pictures.push_back(Portrait(hero));
        }
    }
    EXPECT_GT(Brightness(pictures.back()), Brightness(pictures[0]));

    // The first hero has to go before the next is deployed, or it could stand in the striker's
    // portraits.
    hero->GetNode()->Destroy();
    const Hero striker = AtContact("1", 0);
    for (int frame = 0; frame < 4; ++frame) {
        pictures.push_back(Portrait(striker));
        RunFrames(2);
    }
    KeepPicture(Strip(pictures, 4), "hero_room_effects");
}

}  // namespace
}  // namespace Orvessa::Testing
