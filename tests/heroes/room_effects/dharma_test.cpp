// Leaves pictures/hero_dharma.png: a row for each style.
#include "heroes/room_effects/dharma.hpp"

#include "engine/render/graphics.hpp"
#include "heroes/attack/skill/fixed_skills.hpp"
#include "heroes/death/hero_corpse.hpp"
#include "tests/support/engine/content_files.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

class DharmaTest : public HeroTest {
protected:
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
    const auto redAfter = [&](int side, int red) {
        // Each call fills a new film with a single red level and reads one pixel of what the
        // history returns, which is enough because the whole film has one colour.
        const auto film = std::make_shared<RenderTexture>(side, side);
        Graphics::Blit(PlainSprite({static_cast<float>(red) / 255, 0, 0})->texture, film);
        return dynamic_cast<RenderTexture&>(*history.Delayed(film, 2)).ReadBack().At(0, 0).r;
    };
    // Films of 10, 20, 30, 40 and 50 must come back as 0, 0, 10, 20 and 30: the first two calls
    // have no frame old enough, so they give black.
    for (int frame = 1; frame <= 5; ++frame) {
        EXPECT_EQ(redAfter(4, 10 * frame), 10 * std::max(frame - 2, 0));
    }
    // Had the 4-pixel frames been kept, this sixth call would give 40.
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
    EXPECT_FLOAT_EQ(material->GetFloat("_Alpha"), 0.72f);
    EXPECT_EQ(QuadOf(hero)->sortingOrder, hero->Rig().card.QuadOrder() - 8);
    // The contact is put at the overlay's present time, so after one frame the extra 0.55 has
    // faded by just one frame's length.
    dharma.DharmaContactT = dharma.dharmaT;
    RunFrames();
    EXPECT_NEAR(material->GetFloat("_Alpha"), 0.72f + 0.55f * std::exp(-9 * kFrameSeconds), 1e-4);

    // No frame runs before the check, so the death call itself has to hide the quad.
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
        // The overlay lasts 60 frames. The pictures take 56, and the 5 frames run after them reach
        // 61, just past its end.
        hero->Layers().dharma->Dharma((kPictures * kFramesApart + 4) * kFrameSeconds);
        for (int frame = 1; frame <= kPictures * kFramesApart; ++frame) {
            RunFrames();
            hero->Rig().room.GetCamera()->Render();  // for the history
            if (frame % kFramesApart == 0) {
                pictures.push_back(Draw().Cropped({480, 180, 320, 360}));
            }
        }
        // This is the fifth of the style's eight pictures, taken at frame 35. Of the 5600 pixels
        // above the hero fewer than 5040 may still be meadow.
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
    // Emptied only once the hero stands, so the loss touches what the overlay loads from here on
    // and not the building of the hero.
    const TemporaryContent nothing({});
    hero->Layers().dharma->Dharma(2);
    RunFor(0.5f);
    ASSERT_TRUE(IsShown(hero));
    EXPECT_FLOAT_EQ(QuadOf(hero)->GetNode()->LocalScale().x,
                    2.2f * hero->Rig().card.Quad()->GetNode()->LocalScale().x);
}

}  // namespace
}  // namespace Orvessa::Testing
