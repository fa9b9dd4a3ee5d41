// Leaves pictures/hero_room_effects.png: qi, the skill light, and the sparks of a skill's contact.
#include "heroes/room_effects/room_effects.hpp"

#include "engine/math/random_points.hpp"
#include "engine/render/graphics.hpp"
#include "heroes/attack/fixed_skills.hpp"
#include "heroes/death.hpp"
#include "heroes/figure/hero_anchors.hpp"
#include "heroes/room_effects/dharma.hpp"
#include "tests/support/engine/content_files.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

constexpr Color kQi{1, 0.8f, 0.45f, 0.9f};

class RoomEffectsTest : public HeroTest {
protected:
    // Only red is added up, the channel in which kQi is at full strength. Compare sums of equally
    // large pictures only, since the total grows with the number of pixels.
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
        // Ends on the very frame the contact is marked, so the sparks can be counted while they
        // are fresh. If 60 frames pass without a contact the hero is returned all the same, which
        // is why the spark test asserts contactDone first.
        for (int frame = 0; frame < 60 && !hero->Rig().action.contactDone; ++frame) {
            RunFrames();
        }
        return hero;
    }
};

TEST_F(RoomEffectsTest, AFixedSkillThrowsItsOwnNumberOfSparksUnlessTheyAreSwitchedOff) {
    const struct {
        const char* fxMode;
        // The skills differ in their counts, 16, 6 and 12, so a mix-up between them would show.
        // The last case repeats skill 0 with the effects off: its contact must still come, but
        // without sparks.
        int skill, sparks;
    } cases[] = {{"", 0, 16}, {"1", 1, 6}, {"", 2, 12}, {"0", 0, 0}};
    for (const auto& c : cases) {
        const Hero hero = AtContact(c.fxMode, c.skill);
        ASSERT_TRUE(hero->Rig().action.contactDone);
        EXPECT_EQ(hero->Layers().roomEffects->RoomParticles(), c.sparks) << c.skill;
    }
}

TEST_F(RoomEffectsTest, TheOlderFamiliesThirdSkillLandsAtItsOwnTime) {
    // The first pair spells out its type so that the bare braces after it can be converted to the
    // same one.
    for (const auto& [night, contact] : {std::pair{"", 0.933f}, {"1", 0.933f}, {"3", 0.433f}}) {
        // Options are launched twice: the hero is deployed under the defaults, and the night mode
        // is set only afterwards, in time for PlaySkill.
        Launch({});
        const Hero hero = Deploy();
        RunFrames(2);
        // The modular hero stands in for their models.
        Launch({"-zarn3dnative", "", "-zarn3dnight", night});
        hero->Layers().fixedSkills->PlaySkill(2, {.SkillTarget = {4, -1, 0}});
        ASSERT_TRUE(RunUntil([&] { return hero->Rig().action.contactDone; }, 2));
        // The run stops at the contact, so atkT still holds the attack's time at that moment.
        EXPECT_NEAR(hero->Rig().action.atkT, contact, 0.001f) << night;
    }
}

TEST_F(RoomEffectsTest, QiIsCappedAndADeadHeroMakesNone) {
    const Hero hero = Deploy();
    RoomEffects& effects = *hero->Layers().roomEffects;
    const QiMote mote{.from = hero->Rig().RoomGround(), .life = 1, .size = 0.1f};
    // All 200 motes are asked for within one frame and live for a second, so none can run out
    // before the count. The last 40 requests leave the total at 160.
    for (int i = 0; i < 200; ++i) {
        effects.EmitQiRoom(mote);
    }
    EXPECT_EQ(effects.RoomParticles(), 160);

    ASSERT_TRUE(HeroCorpse::PlayDeathAndDetach(hero->Rig()));
    // Each of these calls must do no harm on a dead hero and add no particle. The zero also proves
    // that the 160 earlier motes went with the hero.
    effects.EmitQiRoom(mote);
    effects.SetSkillLight({.intensity = 1});
    effects.ContactSkill(0);
    EXPECT_EQ(effects.RoomParticles(), 0);
}

TEST_F(RoomEffectsTest, QiLightAndSparksShowInThePicture) {
    LookAtMeadow(5);
    const Hero hero = Deploy();
    RunFrames(2);
    RoomEffects& effects = *hero->Layers().roomEffects;
    // One point serves both as the light's position and as the goal of the motes, so the two
    // halves of the picture can be compared.
    const Vec3 hand = HeroAnchors(hero->Rig()).HandRoom() - 0.4f * kForward;
    std::vector<Bitmap> pictures;
    for (const float intensity : {0.01f, 1.2f, 2.8f, 4.5f}) {
        effects.SetSkillLight(
            {.roomPos = hand, .color = kQi, .intensity = intensity, .range = 2.2f});
        pictures.push_back(Portrait(hero));
    }
    EXPECT_GT(Brightness(pictures[3]), Brightness(pictures[1]));
    EXPECT_GT(Brightness(pictures[1]), Brightness(pictures[0]));

    // The light returns to its defaults first, so the brightness measured below is down to the
    // motes and not to the 4.5 just used.
    effects.SetSkillLight({});
    for (int frame = 1; frame <= 16; ++frame) {
        for (int mote = 0; mote < 3; ++mote) {
            // A random direction at length 1 from the hand: every mote starts equally far away and
            // flies inwards during its 0.4 seconds.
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

    // Removed before AtContact deploys another, so that the two heroes do not share a portrait.
    hero->GetNode()->Destroy();
    const Hero striker = AtContact("1", 0);
    for (int frame = 0; frame < 4; ++frame) {
        pictures.push_back(Portrait(striker));
        RunFrames(2);
    }
    // Four pictures each of light, qi and sparks make three rows of four.
    KeepPicture(Strip(pictures, 4), "hero_room_effects");
}

class DharmaTest : public HeroTest {
protected:
    // A quad that cannot be found counts as hidden, so the check can be asked of a hero whose
    // overlay has not been made.
    static bool IsShown(Hero hero) {
        const Handle<MeshRenderer> quad = QuadOf(hero);
        return quad && quad->Enabled();
    }

    static Handle<MeshRenderer> QuadOf(Hero hero) {
        return hero->GetNode()->Find<MeshRenderer>("~ZARN3D_Dharma");
    }
};

TEST_F(DharmaTest, TheHistoryLagsByItsDelayAndStartsAnewAtAnotherSize) {
    FrameHistory history;
    // Feeds the history one plain film and returns the red of what comes out as a value from 0 to
    // 255, so the delay can be read off as a number.
    const auto redAfter = [&](int side, int red) {
        const auto film = std::make_shared<RenderTexture>(side, side);
        Graphics::Blit(PlainSprite({static_cast<float>(red) / 255, 0, 0})->texture, film);
        return dynamic_cast<RenderTexture&>(*history.Delayed(film, 2)).ReadBack().At(0, 0).r;
    };
    // With a delay of 2, the third call is the first to return a real frame, the one of red 10.
    // The calls before it must return black.
    for (int frame = 1; frame <= 5; ++frame) {
        EXPECT_EQ(redAfter(4, 10 * frame), 10 * std::max(frame - 2, 0));
    }
    // Without a fresh start the film of red 40 would be due now, though it has the wrong size.
    EXPECT_EQ(redAfter(8, 60), 0);
}

TEST_F(DharmaTest, TheBuddhaPulsesOnlyAtAContactAndGoesOutWithTheHero) {
    Launch({"-zarn3ddharma", "3"});
    const Hero hero = Deploy();
    DharmaOverlay& dharma = *hero->Layers().dharma;
    dharma.Dharma(0);
    RunFrames(2);
    EXPECT_FALSE(IsShown(hero));

    dharma.Dharma(5);
    RunFor(1);
    const Ref<Material> material = QuadOf(hero)->GetMaterial();
    // Taken before the test sets any contact, this is the resting strength that the pulse is added
    // to.
    EXPECT_FLOAT_EQ(material->GetFloat("_Alpha"), 0.72f);
    EXPECT_EQ(QuadOf(hero)->sortingOrder, hero->Rig().card.QuadOrder() - 8);
    // Both times are on the overlay's own clock. Making them equal puts the contact at this
    // instant, where the strength would be 0.72 + 0.55 = 1.27, and the next frame sees the first
    // step of its decay.
    dharma.DharmaContactT = dharma.dharmaT;
    RunFrames();
    EXPECT_NEAR(material->GetFloat("_Alpha"), 0.72f + 0.55f * std::exp(-9 * kFrameSeconds), 1e-4);

    HeroCorpse::PlayDeathAndDetach(hero->Rig());
    EXPECT_FALSE(IsShown(hero));
}

TEST_F(DharmaTest, EachStyleStandsAboveTheHeroAndEndsOnTime) {
    constexpr int kPictures = 8;
    constexpr int kFramesApart = 7;
    LookAtMeadow(6);
    std::vector<Bitmap> pictures;
    for (const char* style : {"1", "2", "3"}) {
        Launch({"-zarn3ddharma", style});
        const Hero hero = Deploy("", {0, -2});
        RunFrames(2);
        hero->Layers().fixedSkills->PlaySkill(1, {.SkillTarget = {4, -4, 0}});
        hero->Layers().dharma->DharmaContactT = 0.68f;
        // Four frames longer than the 56 that are pictured, so every picture shows the overlay
        // alive and the 5 frames run later carry it past its end.
        hero->Layers().dharma->Dharma((kPictures * kFramesApart + 4) * kFrameSeconds);
        for (int frame = 1; frame <= kPictures * kFramesApart; ++frame) {
            RunFrames();
            hero->Rig().room.GetCamera()->Render();  // for the history
            if (frame % kFramesApart == 0) {
                pictures.push_back(Draw().Cropped({480, 180, 320, 360}));
            }
        }
        // Counting back four from the end gives the picture of frame 35, past the middle of the
        // effect. More than a tenth of this patch must no longer be meadow.
        const Bitmap aboveHero = pictures[pictures.size() - 4].Cropped({90, 190, 140, 40});
        EXPECT_LT(CountPixels(aboveHero, kMeadow), 140 * 40 * 9 / 10) << style;
        RunFrames(5);
        EXPECT_FALSE(IsShown(hero)) << style;
        hero->GetNode()->Destroy();
    }
    KeepPicture(Strip(pictures, kPictures), "hero_dharma");
}

TEST_F(DharmaTest, WithoutItsShaderEveryStyleIsThePlainEcho) {
    Launch({"-zarn3ddharma", "3"});
    const Hero hero = Deploy();
    RunFrames(2);
    // Comes after Deploy so that the hero itself is built normally. It stays in force to the end
    // of the test, as the overlay starts under it.
    const TemporaryContent nothing({});
    hero->Layers().dharma->Dharma(2);
    RunFor(0.5f);
    ASSERT_TRUE(IsShown(hero));
    // Style 3 was asked for, yet the quad must have the echo's width of 2.2 times the hero's card,
    // which tells the fallback from a missing effect.
    EXPECT_FLOAT_EQ(QuadOf(hero)->GetNode()->LocalScale().x,
                    2.2f * hero->Rig().card.Quad()->GetNode()->LocalScale().x);
}

}  // namespace
}  // namespace Orvessa::Testing
