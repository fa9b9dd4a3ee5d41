/*
 * Checks the sprites that WowLayer stages round a cast, from charge to release and impact, and
 * that none of them stays behind. Caster launches with the staging on and deploys one hero; the
 * tests then call the steps by hand, or in the last test let ChargedCrescent drive them, and count
 * what shows. The counts come from shared statics and from a search of the whole scene, so they
 * are taken as differences or once earlier sprites have gone.
 */
#include "effects/vfx.hpp"
#include "engine/scene/registry.hpp"
#include "heroes/crescent/charged_crescent.hpp"
#include "heroes/death.hpp"
#include "heroes/room_effects/dharma.hpp"
#include "heroes/room_effects/wow_layer.hpp"
#include "heroes/room_effects/wow_looks.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

class WowTest : public HeroTest {
protected:
    const WowWave kWave{.end = {5, 0, 0}, .flight = 0.16f};

    static Hero Caster(std::vector<std::string> options = {}) {
        // Goes in last on purpose: the case that passes "-zarnwow", "true" expects no sprites, so
        // the first mention of an option wins, and true is not taken for 1.
        options.insert(options.end(), {"-zarnwow", "1"});
        Launch(std::move(options));
        const Hero hero = Deploy();
        RunFrames(2);
        return hero;
    }

    static std::vector<Handle<SpriteRenderer>> Showing(const Ref<Sprite>& picture) {
        std::vector<Handle<SpriteRenderer>> all = FindAll<SpriteRenderer>();
        // Matches by picture over the whole scene, whichever hero a sprite belongs to.
        std::erase_if(all, [&](const auto& renderer) { return renderer->sprite != picture; });
        return all;
    }

    /// How many sprites a release shows in all.
    int SpritesOfRelease(Hero hero) const {
        const int before = WowLayer::WowSprites;
        hero->Layers().wow->WowRelease(kWave);
        RunFor(0.7f);
        return WowLayer::WowSprites - before;
    }
};

TEST_F(WowTest, TheOptionsChooseWhatAReleaseShows) {
    const struct {
        std::vector<std::string> options;
        int sprites;
    } cases[] = {{{}, 11},
                 {{"-zarnwowv", "1"}, 10},
                 {{"-zarnwowlayers", "world,travels"}, 1},
                 {{"-zarnsk24", "0"}, 0},
                 {{"-zarnwow", "true"}, 0}};
    for (const auto& c : cases) {
        EXPECT_EQ(SpritesOfRelease(Caster(c.options)), c.sprites);
    }
}

TEST_F(WowTest, AReleaseHardOnTheLastIsReduced) {
    const Hero hero = Caster();
    const int skips = WowLayer::WowHeroSkips;
    EXPECT_EQ(SpritesOfRelease(hero), 11);
    // Starts 0.7 s after a full release and is cut to 6. The third starts 0.7 s after this one but
    // 1.4 s after the full one, and is whole again, so a reduced release does not hold back the
    // next.
    EXPECT_EQ(SpritesOfRelease(hero), 6);
    EXPECT_EQ(SpritesOfRelease(hero), 11);
    EXPECT_EQ(WowLayer::WowHeroSkips - skips, 1);
}

TEST_F(WowTest, WithoutAStripTheCrackRunsThreeUnitsAlongTheFacing) {
    const Hero hero = Caster();
    // The facing has a length of 2, yet the crack ends at 3 and not at 6, so only its direction
    // counts. The near end starts at 0.35 of the hero's height.
    hero->Rig().action.sk24Face = {0, -2};
    hero->Layers().wow->WowRelease({.flight = 0.16f});
    RunFor(0.2f);
    const Bounds crack = Showing(WowArt::Crack()).at(0)->WorldBounds();
    EXPECT_NEAR(crack.Min().y, -3, 0.01f);
    EXPECT_NEAR(crack.Max().y, -0.35f * ZARN_Vfx::CharH(), 0.01f);
}

TEST_F(WowTest, TheSealOfACloseTargetLiesBehindTheHero) {
    const struct {
        const char* closeFix;
        float distance;
        int order;
    } cases[] = {{"1", 1.3f, -1}, {"1", 1.5f, 9}, {"0", 1.3f, 9}};
    for (const auto& c : cases) {
        const Hero hero = Caster({"-zarnclosefix", c.closeFix});
        hero->Layers().wow->WowImpact(NodeAt({c.distance * ZARN_Vfx::CharH(), 0}), 1);
        EXPECT_EQ(Showing(WowArt::Seal()).at(0)->sortingOrder,
                  hero->Rig().card.QuadOrder() + c.order);
        EXPECT_EQ(hero->Layers().dharma->DharmaDipUntil > 0, c.order < 0);
        // Lets this seal fade, or the next case could find it in place of its own.
        RunFor(0.6f);
    }
}

TEST_F(WowTest, AChargeThatIsNeverReleasedFadesAway) {
    const Hero hero = Caster();
    hero->Layers().wow->WowCharge(0);
    // Charging again must not lay a second seal.
    hero->Layers().wow->WowCharge(0);
    EXPECT_EQ(Showing(WowArt::Seal()).size(), 1u);
    EXPECT_TRUE(hero->Layers().dharma->Runs());
    RunFor(0.3f);
    EXPECT_TRUE(Showing(WowArt::Seal()).empty());
    EXPECT_FALSE(hero->Layers().dharma->Runs());
}

TEST_F(WowTest, AHeroThatDiesOrIsRemovedGivesEverySpriteBack) {
    // Taken before any cast, as the pool has to come back to just this number both after a death
    // and after a removal.
    const int lent = ZARN_FxPool::Total();
    for (const bool dies : {true, false}) {
        const Hero hero = Caster();
        WowLayer& wow = *hero->Layers().wow;
        wow.WowCharge(1);
        wow.WowRelease(kWave);
        for (int target = 1; target <= 10; ++target) {  // more than the pool will lend
            wow.WowImpact(NodeAt({4, 0}), target);
        }
        RunFrames();
        EXPECT_GT(ZARN_FxPool::Total(), lent);
        if (dies) {
            HeroCorpse::PlayDeathAndDetach(hero->Rig());
        } else {
            hero->GetNode()->Destroy();
        }
        RunFrames();
        EXPECT_EQ(ZARN_FxPool::Total(), lent);
    }
}

TEST_F(WowTest, AWeaponsEnergyShedsMotesEvenWithoutTheStaging) {
    // Launched directly, since Caster would switch the staging on.
    Launch({"-zarnmodvis", "VYP:w11"});
    Deploy();
    RunFor(2);
    EXPECT_FALSE(Showing(WowArt::Dot()).empty());
}

TEST_F(WowTest, ARealCastIsStagedFromItsChargeToItsImpactAndLeavesNothing) {
    LookAtMeadow(6);
    const Hero hero = Caster();
    std::vector<Bitmap> pictures;
    const auto film = [&](int count, int framesApart) {
        for (int picture = 0; picture < count; ++picture) {
            RunFrames(framesApart);
            pictures.push_back(Draw().Cropped({500, 240, 540, 340}));
        }
    };
    ChargedCrescent& crescent = *hero->Layers().crescent;
    const CrescentTarget target{.obj = NodeAt({4.5f, -0.75f})};
    crescent.Sk24Accept(Vec3(0), {6, -1, 0});
    crescent.Sk24Confirm({&target, 1}, /*damage=*/120);

    // The division rounds down, so the four pictures end at the release or a few frames before it,
    // while the seal of the charge still shows.
    film(4, FloorToInt(crescent.SK_RELEASE_T() / kFrameSeconds) / 4);
    EXPECT_EQ(Showing(WowArt::Seal()).size(), 1u);
    EXPECT_TRUE(hero->Layers().dharma->Runs());
    film(8, 2);
    EXPECT_EQ(Showing(WowArt::Crack()).size(), 2u);
    EXPECT_EQ(Showing(WowArt::Chip()).size(), 7u);
    film(4, 8);
    RunFor(1);
    EXPECT_FALSE(Node::FindActive("~WOW"));
    EXPECT_FALSE(hero->Layers().dharma->Runs());
    KeepPicture(Strip(pictures, 4), "hero_wow");
}

}  // namespace
}  // namespace Orvessa::Testing
