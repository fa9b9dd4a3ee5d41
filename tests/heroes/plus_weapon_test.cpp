/*
 * Follows an equipped weapon's enhancement level and rarity to what the player sees: a glow on the
 * blade, and trails and sparks in a swing. The tests write a client state, give the running
 * watcher time to turn it into a tier, and then look at materials, trails and named particle
 * nodes. The watcher has to be started first, by Boot or by installing the heroes. It keeps the
 * tier in static members, which the fixtures put back at the end.
 */
#include "heroes/plus/plus_weapon.hpp"

#include "heroes/install.hpp"
#include "heroes/plus/plus_tier.hpp"
#include "heroes/plus/plus_trails.hpp"
#include "stage/room.hpp"
#include "tests/support/heroes/hero_test.hpp"
#include "tests/support/world3d/world_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

using Hero = Handle<ZARN_Char3D>;

/// The player's state, with a weapon in the bag and that one in hand.
void Wield(int plus, const std::string& rarity) {
    // The first weapon is +15 but not equipped. Taking the first or the strongest one in the bag
    // would therefore give a wrong tier.
    ZarnState state;
    state.items.resize(2);
    for (ZarnItem& item : state.items) {
        item.slot = "vukhi";
    }
    state.items[0].plus = 15;
    state.items[1].plus = plus;
    state.items[1].rarity = rarity;
    state.items[1].equipped = true;
    ZARN_SliceClient::state = std::make_shared<ZarnState>(state);
    // The new state is not noticed at once; 0.6 s is enough for the watcher to look again.
    SceneTest::RunFor(0.6f);
}

bool Glows(Hero hero) {
    // The glow is the last material of a part, laid over the part's own. Hidden parts do not
    // count, and a visible one needs at least one material.
    return std::ranges::any_of(
        hero->Rig().model->GetAllInTree<MeshRenderer>(), [](const auto& part) {
            return part->Enabled() && part->materials.back()->Name() == "PLUS_BLADE_AURA";
        });
}

class Enhancement : public HeroTest {
protected:
    // Both values are static and would reach the tests that follow.
    ~Enhancement() override {
        PlusAuraRunner::Off = false;
        PlusAuraRunner::OwnTier = 0;
    }
};

TEST_F(Enhancement, TheTierFollowsTheEquippedWeaponUnlessOptionsForceIt) {
    PlusAuraRunner::Boot();
    // The steps as tested: +6 gives no tier, +7 and +8 the first, +10 the second, +11 the third
    // and +14 the fourth. The colour comes from the rarity and stays the same throughout.
    for (const auto& [plus, tier] : {std::pair(6, 0), {7, 1}, {8, 1}, {10, 2}, {11, 3}, {14, 4}}) {
        Wield(plus, "trang");
        EXPECT_EQ(PlusAuraRunner::Own(), (PlusLook{tier, {0.82f, 0.9f, 1}})) << plus;
    }
    // The forced level of 9 replaces the weapon's 0 and gives tier 2. With the second option
    // added, the result is the top tier whatever the level.
    Launch({"-zarnplusforce", "9"});
    Wield(0, "trang");
    EXPECT_EQ(PlusAuraRunner::OwnTier, 2);
    Launch({"-zarnplusforce", "9", "-zarnplusauraforce", "1"});
    Wield(0, "trang");
    EXPECT_EQ(PlusAuraRunner::OwnTier, 4);
}

TEST_F(Enhancement, OnlyThePlayersOwnHeroShowsIt) {
    PlusAuraRunner::Boot();
    const Hero own = Deploy("DM");
    const Hero other = ZARN_Char3D::AttachCode(NodeAt({2, 0}), 1.1f, "DM");
    Wield(9, "trang");
    EXPECT_TRUE(Glows(own));
    EXPECT_FALSE(Glows(other));
    EXPECT_FALSE(PlusProjStart(other, Vec3(0)));

    const Handle<TrailRenderer> trail = PlusProjStart(own, Vec3(0));
    // An ended trail is left to fade: it still exists after 0.2 s and is gone by 0.3 s.
    PlusProjEnd(trail);
    RunFor(0.2f);
    EXPECT_TRUE(trail);
    RunFor(0.1f);
    EXPECT_FALSE(trail);

    // One frame as the room's own figure is enough for the other hero to take on the glow. It
    // keeps the glow after the room is reset, until it is detached.
    Stage::room.ownFigure = other;
    RunFrames();
    Stage::room = {};
    EXPECT_TRUE(Glows(other));
    other->Layers().plus->PlusFxDetach();
    EXPECT_FALSE(Glows(other));

    Wield(0, "trang");
    EXPECT_FALSE(Glows(own));
}

TEST_F(Enhancement, APhonesBrowserGetsFewerSparks) {
    // Both calls below feed the same emitter, so the sums are 12 + 10 = 22 particles, or 14 with
    // the phone option.
    for (const auto& [phone, expected] : {std::pair("0", 12 + 10), {"1", 9 + 5}}) {
        Launch({"-zarnios", phone});
        const Handle<Node> owner = NodeAt({});
        PlusSparks sparks(owner);
        sparks.PalmBurst({.tier = 4}, Vec3(0), /*scale=*/1);
        sparks.PlusParticles({.tier = 4}, Vec3(0), kUp, /*swing=*/0, /*seconds=*/1);
        const auto stars = Node::FindActive("~PLUS_SPARK")->Get<ParticleSystem>();
        EXPECT_EQ(stars->ParticleCount(), expected);
        owner->Destroy();
        // Destroy does not act at once. Without these frames the next round could find the old
        // emitter by its name.
        RunFrames(2);
    }
}

class EnhancementInTheWorld : public WorldTest {
protected:
    // Loaded models and the tier outlive the scene, so they are dropped here.
    ~EnhancementInTheWorld() override {
        HeroModels::Forget();
        PlusAuraRunner::OwnTier = 0;
    }

    void InstallModules() override {
        WorldTest::InstallModules();
        InstallHeroes();
    }

    static int Alive(std::string_view particles) {
        const Handle<Node> node = Node::FindActive(particles);
        // A node that does not exist counts as no particles, so a case without sparks needs no
        // check of its own.
        return node ? node->Get<ParticleSystem>()->ParticleCount() : 0;
    }

    static Bitmap CloseUp(Hero hero) {
        const Int2 feet(Camera::Main()->WorldToScreen(hero->Rig().Position()));
        return Draw().Cropped({feet.x - 150, feet.y - 50, 340, 290});
    }
};

TEST_F(EnhancementInTheWorld, EachTierCutsItsSlashAndLeavesNothingBehind) {
    SignIn();
    constexpr Int2 kOpenGround{8, 8};
    LookAt(kOpenGround, 5);
    const struct {
        std::string code;
        int plus;
        std::string rarity;
        // With a weapon, sparks begin at +11: the cases at +7 and +9 have none. DT, which also
        // shows the palm effect, sparks at +9 already.
        bool sparks, palms;
        std::string visual{};
    } cases[] = {{"VD", 7, "trang", false, false},
                 {"CBC", 9, "xanh", false, false},
                 {"CL", 11, "tim", true, false},
                 {"TND", 12, "vang", true, false},
                 {"DT", 9, "tim", true, true},
                 {"", 9, "xanh", false, false, "VYP:w7"},
                 {"", 11, "tim", true, false, "VYP:w11"},
                 {"", 12, "vang", true, false}};
    std::vector<Bitmap> pictures;
    for (const auto& c : cases) {
        SCOPED_TRACE(c.code);
        LaunchWith({"-zarnmodvis", c.visual});
        HeroModels::DevSectOverride = c.code;
        const Handle<Node> unit = Node::Create("unit");
        unit->SetPosition(Grid().GetCenterPosition(kOpenGround.x, kOpenGround.y, 1, 1));
        const Hero hero = ZARN_Char3D::Attach(unit, {});
        HeroRig& rig = hero->Rig();
        // A fixed heading shows each hero from the same side, so the pictures can be compared.
        rig.motion.forceYaw = true;
        rig.motion.forcedYawDeg = 110;
        Wield(c.plus, c.rarity);
        EXPECT_TRUE(Glows(hero));
        pictures.push_back(CloseUp(hero));

        // A static count of trail samples; its growth during the swing is what is checked.
        const int samples = PlusSlash::PlusTrailFrames;
        // DT strikes later than the others. Its pictures are taken at 0.67, 0.75 and 0.87 s, those
        // of the others at 0.42, 0.5 and 0.62 s.
        const float strike = c.code == "DT" ? 0.67f : 0.42f;
        bool sparked = false;
        rig.action.Start();
        for (const float moment : {0.0f, 0.08f, 0.2f}) {
            // Stops when the swing ends early too, or the loop would wait for a time that is not
            // reached.
            while (rig.action.Plays() && rig.action.atkT < strike + moment) {
                RunFrames();
                // Looked for in each frame, as sparks may have died by the moment of the next
                // picture.
                sparked |= Alive("~PLUS_SPARK") > 0;
            }
            pictures.push_back(CloseUp(hero));
        }
        EXPECT_GT(PlusSlash::PlusTrailFrames, samples + 2);
        EXPECT_EQ(sparked, c.sparks);
        EXPECT_EQ(Alive("~PLUS_SOFT") > 0, c.palms);

        unit->Destroy();
        // The effect nodes have to go together with the unit. Any left over would also be found by
        // name in the next case.
        RunFrames(2);
        for (const char* name : {"~PLUS_SLASH", "~PLUS_SPARK", "~PLUS_SOFT"}) {
            EXPECT_FALSE(Node::FindActive(name));
        }
    }
    KeepPicture(Strip(pictures, 4), "plus_tiers");
}

}  // namespace
}  // namespace Orvessa::Testing
