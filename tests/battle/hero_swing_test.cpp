// The 3D hero's swing against the simulation's blows, on a town made by hand.
#include <gmock/gmock.h>

#include "effects/numbers/float_text.hpp"
#include "engine/render/light.hpp"
#include "engine/scene/registry.hpp"
#include "heroes/attack/combo_phrases.hpp"
#include "heroes/attack/mx_numbers.hpp"
#include "heroes/attack/sect_contact.hpp"
#include "heroes/attack/skill_release.hpp"
#include "heroes/death.hpp"
#include "heroes/figure/char_3d.hpp"
#include "heroes/hooks.hpp"
#include "heroes/plus/plus_weapon.hpp"
#include "session/slice_client.hpp"
#include "sprites/skins/unit_skin.hpp"
#include "stage/battle_on_show.hpp"
#include "tests/support/battle/presented_raid_test.hpp"
#include "tests/support/heroes/hero_test.hpp"
#include "tests/support/sim/builders.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

// Compares the swing that is drawn with the blow that the simulation deals. StepUntil runs frames
// and gives the simulation as many steps as game time has earned, so both can be read at the same
// moment. Attack signs in and then calls RaidAs, in that order, since RaidAs writes into the
// signed-in player's data.
class HeroSwing : public PresentedRaidTest {
protected:
    // The models are reached without an instance, so what they hold would outlast the fixture. It
    // is dropped even when a test ends early.
    ~HeroSwing() override { HeroModels::Forget(); }

    /// The hero stands at a cannon that does not shoot back, and strikes it every 1.5 seconds.
    Handle<ZARN_Char3D> Attack(const std::string& code, std::vector<std::string> options = {}) {
        SignIn({.options = std::move(options)});
        return RaidAs(code);
    }

    /// Sets a hero of that code to attack, once signed in.
    Handle<ZARN_Char3D> RaidAs(const std::string& code) {
        // Replaces the whole army with one ready unit.
        Player::instanse->data.units = {{.ready = true}};
        auto state = std::make_shared<ZarnState>();
        state->sectId = "SECT_01";
        ZARN_SliceClient::state = state;
        // Set before the battle is shown and the hero is added, because the figure is built then.
        // EveryHero checks that the figure reports this same code, the empty one included.
        HeroModels::DevSectOverride = code;
        // The cannon is the only building, and its 9000 health is what later tests compare with:
        // Health() below 9000 means that a blow has been dealt.
        const auto town =
            Samples::Town({Samples::House(Data::BuildingID::cannon, 20, 20, 3, 9000)});
        // EXPECT and not ASSERT, since ASSERT returns without a value and this method has to
        // return a handle.
        EXPECT_TRUE(Raid().Display({}, town, 7, Data::BattleType::normal));
        RunFrames(5);
        Data::Unit hero = Samples::Hero({Samples::Skill(0)});
        hero.attackSpeed = 1.5f;
        hero.zarnVisual = "VYP:a11:h11:w7";
        Raid().Sim()->AddUnit(hero, 18, 21, Raid().field.UnitCallbacks());
        // The hero's unit on the stage appears through the field's callbacks, so its node may be
        // asked for a figure only after this wait.
        StepUntil([] { return Stage::HeroUnit() != nullptr; });
        return Stage::HeroNode()->Get<ZARN_Char3D>();
    }

    /// The simulation keeps pace with game time.
    void StepUntil(const std::function<bool()>& condition) {
        // On a timeout ASSERT leaves only this method. The calling test goes on with its next
        // line, and has already been marked as failed.
        ASSERT_TRUE(RunUntil([&] {
            // Each frame adds its time, and whole steps are taken off. With a frame of 0.02 s and
            // a step of 0.05 s the sum goes 0.02, 0.04, 0.06; then one step runs and 0.01 is kept
            // for the next frame.
            for (behind_ += kFrameSeconds; behind_ >= Data::battleFrameRate;
                 behind_ -= Data::battleFrameRate) {
                Raid().Sim()->ExecuteFrame();
            }
            return condition();
        }));
    }

    // Good for towns of one building, as RaidAs makes them.
    static float Health() { return Raid().Sim()->_buildings.front().health; }

private:
    // Game time not yet turned into steps. It is kept between calls of StepUntil, so that many
    // short waits do not slow the simulation down.
    float behind_ = 0;
};

// Lets the first swing pass, notes the counters while nothing plays, and then follows the second
// swing from before its blow to its end.
TEST_F(HeroSwing, TheSabreIsSwungAheadSoThatItLandsWithTheBlow) {
    const Handle<ZARN_Char3D> hero = Attack("");
    const HeroAction& action = hero->Rig().action;
    // A hero's first blow comes at once, and so cannot be foreseen.
    StepUntil([&] { return action.Plays(); });
    StepUntil([&] { return !action.Plays(); });

    using namespace MxStats;
    // The number may be counted at the contact or just after it. Either is right, so the two are
    // added up.
    const auto shown = [] { return MxDmgAtContact + MxDmgJustAfter; };
    const std::array before = {MxStarts, MxContacts, MxMatCount.back(), shown()};
    // The health is captured once, when the lambda is made, and each check reads it anew. The wait
    // ends in the frame of the next blow.
    StepUntil([health = Health()] { return Health() < health; });
    // The swing is already about 0.4 along when the health falls, which shows that it began before
    // the blow. The tolerance leaves room for the length of frames and steps.
    EXPECT_NEAR(action.atkT, 0.4f, 0.08f);
    StepUntil([&] { return !action.Plays(); });
    EXPECT_THAT((std::array{MxStarts, MxContacts, MxMatCount.back(), shown()}),
                testing::ElementsAre(before[0] + 1, before[1] + 1, before[2] + 1, before[3] + 1))
        << "one swing, one contact, on metal, with its number";
}

TEST_F(HeroSwing, SteeringWithTheStickCutsTheSwingAndStartsNoOther) {
    // Otherwise a request would just wait for the hero to stop.
    const Handle<ZARN_Char3D> hero = Attack("", {"-zarnstopfirst", "0"});
    const HeroAction& action = hero->Rig().action;
    // The swing has to be under way first, or the wait for its end below would be over at once.
    StepUntil([&] { return action.atkT > 0.1f; });
    // The stick has to read as held while the commands below are carried out, so the hook answers
    // with a value until it is emptied at the end.
    HeroHooks::touchJoystick.Fill([] { return std::optional(1.0f); });
    Raid().Sim()->ZarnQueueCmd({.type = Data::ZarnCmdType::kControlMode, .slot = 1});
    Raid().Sim()->ZarnQueueCmd({.type = Data::ZarnCmdType::kSteer, .dx = -1000});
    const float begun = Time::Now();
    StepUntil([&] { return !action.Plays(); });
    EXPECT_LT(Time::Now() - begun, 0.5f);

    const int skips = MxStats::MxSteerSkips;
    // Asks for another swing the way the flat sprite does, by its attack clip. The request must be
    // counted as skipped and start nothing.
    Stage::HeroNode()->Get<ZARN_UnitSkin>()->ds->PlayOnce("at01");
    RunFrames(2);
    EXPECT_EQ(MxStats::MxSteerSkips, skips + 1);
    EXPECT_FALSE(action.Plays());
    // The hook is shared, and a stick left held would steer the hero of the next test.
    HeroHooks::touchJoystick.Fill({});
}

TEST_F(HeroSwing, AShoveCutsTheSwingAtOnce) {
    const Handle<ZARN_Char3D> hero = Attack("");
    const HeroAction& action = hero->Rig().action;
    StepUntil([&] { return action.atkT > 0.1f; });
    // The shoves add up: 0.01 of a cell, then 0.02 more, each with one frame to notice it. The
    // swing outlives the first and ends with the second, so small jitter is forgiven.
    for (const auto& [cells, swingsOn] : {std::pair{0.01f, true}, {0.02f, false}}) {
        Raid().Sim()->_units.front().position.y += cells * Data::gridCellSize;
        RunFrames();
        EXPECT_EQ(action.Plays(), swingsOn);
    }
}

// Three counters tell the story: a swing is predicted, the real blow then uses up that prediction,
// and no further swing is requested in between. A blow that did not recognise its prediction would
// swing twice.
TEST_F(HeroSwing, TheComboIsSwungAheadToo) {
    Attack("", {"-zarn3dmx", "0", "-zarncoreseq", "B:7-29#17,A:10-28#17"});
    StepUntil([] { return Health() < 9000; });
    const int confirmed = ComboStats::CbPreConsumed;
    StepUntil([predicted = ComboStats::CbPre] { return ComboStats::CbPre > predicted; });
    const int requests = ComboStats::CbRequests;
    // The prediction is made about 0.55 short of the 1.5 seconds between blows, so the timer
    // should read near 0.95.
    EXPECT_NEAR(Stage::HeroUnit()->attackTimer, 1.5 - 0.55, 0.11);
    StepUntil([&] { return ComboStats::CbPreConsumed > confirmed; });
    EXPECT_EQ(ComboStats::CbRequests, requests);
}

TEST_F(HeroSwing, ASkillsWindUpHurriesToTheSimulationsRelease) {
    const Handle<ZARN_Char3D> hero = Attack("VD");
    SkillRelease& skills = *hero->Layers().skills;
    skills.SectPlaySkill("SKILL_VD_159", Vec3(0));
    ASSERT_TRUE(RunUntil([&] { return skills.PlaysSkillClip(); }));
    // What the clip still has to play before its release, from where it stands now.
    const float left = skills.RelT(skills.ClipOf("VD_159")) - hero->Rig().action.atkT;
    const struct {
        float releasesIn, speed;
    } cases[] = {{left, 1}, {left / 2, 2}, {0, 3}, {-0.34f, 1}};
    // The speed is the clip's remaining time over the simulation's. If 0.6 is left and the
    // simulation releases in 0.3, the clip plays at 2. With no time left the ratio would have no
    // bound, and 3 is the limit; once the release is 0.34 past, the clip plays at its normal pace.
    for (const auto& c : cases) {
        // The lock also covers the time after the release, so a release in x seconds is a lock of
        // ZARN_SKILL_POST + x.
        Raid().Sim()->_units.front().zarnCastLock = Battle::ZARN_SKILL_POST + c.releasesIn;
        EXPECT_NEAR(skills.SkillWindupDt(1), c.speed, 0.01f) << c.releasesIn;
    }
}

// The damage is done first and its number is held back. It comes up only when the swing's clock
// reaches about 0.44.
TEST_F(HeroSwing, ASectsNumberWaitsForItsBlade) {
    const Handle<ZARN_Char3D> hero = Attack("VD");
    StepUntil([] { return Health() < 9000; });
    EXPECT_EQ(ZARN_FloatText::Live, 0);
    StepUntil([] { return ZARN_FloatText::Live > 0; });
    EXPECT_NEAR(hero->Rig().action.atkT, 0.44f, 0.03f);
}

TEST_F(HeroSwing, TheBlowThatFellsABuildingIsSwungToo) {
    const Handle<ZARN_Char3D> hero = Attack("VD");
    const HeroAction& action = hero->Rig().action;
    StepUntil([&] { return action.Plays(); });
    StepUntil([&] { return !action.Plays(); });
    // Taken after the first swing, when the hero already faces the cannon.
    const float facing = hero->Rig().motion.yaw;
    const int onContact = SectNumbers::SectNumOnContact;

    // Leaves so little that the next blow must fell the cannon.
    Raid().Sim()->_buildings.front().health = 1;
    StepUntil([] { return Health() <= 0; });
    RunFor(0.6f);
    // The target is gone, yet the swing goes on, keeps its direction within 5 degrees and brings
    // out its number at the contact.
    EXPECT_TRUE(action.Plays());
    EXPECT_NEAR(DeltaAngle(hero->Rig().motion.yaw, facing), 0, 5);
    EXPECT_EQ(SectNumbers::SectNumOnContact, onContact + 1);
}

/// Each hero in turn, with a weapon that shows all its effects.
class EveryHero : public HeroSwing {
protected:
    // Adds the empty code after the sects' codes, for a hero without an override. The list is
    // filled by its own initialiser before this body runs.
    EveryHero() { codes.emplace_back(); }

    void SetUp() override {
        HeroSwing::SetUp();
        SignIn({.options = {"-zarnplusauraforce", "1"}});
        // Listed before any raid, so that whatever is found later and is not in this set was left
        // by a battle.
        home = Scenery();
        home.insert("~ZARN_ZoomRead");  // the first raid makes it, and the town shares it
    }

    /// Closes the battle, and names whatever of it still draws or shines.
    std::set<std::string> CloseAndList() const {
        Stage::RaidHooks::closeBattle();
        // Gives the closing time to take effect before the scene is listed.
        RunFrames(2);
        std::set<std::string> names = Scenery();
        std::erase_if(names, [&](const std::string& name) { return home.contains(name); });
        return names;
    }

    /// The names of such roots. Numbers live out their second, and are then kept for reuse.
    static std::set<std::string> Scenery() {
        std::set<std::string> names;
        for (const Handle<Node>& root : Node::Roots()) {
            // Inactive parts count too, since something merely hidden has still been left behind.
            const bool shows = !root->GetAllInTree<Renderer>(Inactive::Include).empty() ||
                               !root->GetAllInTree<Light>(Inactive::Include).empty();
            if (shows && !root->Get<ZARN_FloatText>()) {
                names.insert(root->Name());
            }
        }
        return names;
    }

    std::set<std::string> home;
    std::vector<std::string> codes{std::begin(kSectCodes), std::end(kSectCodes)};
};

TEST_F(EveryHero, IsBuiltStrikesAndFallsAndItsCorpseDoesNotComeHome) {
    for (const std::string& code : codes) {
        SCOPED_TRACE(code);
        const Handle<ZARN_Char3D> hero = RaidAs(code);
        ASSERT_TRUE(hero);
        EXPECT_EQ(hero->Rig().code, code);
        StepUntil([&] { return hero->Rig().action.atkT > 0.1f; });
        StepUntil([] { return ZARN_FloatText::Live > 0; });
        EXPECT_LT(Health(), 9000);

        // A weak pointer does not keep the film alive, so it expires only if the battle has let go
        // of every reference.
        const std::weak_ptr film = hero->Rig().room.Film();
        Raid().Sim()->_units.front().TakeDamage(1e6f);
        StepUntil([] { return static_cast<bool>(FindFirst<HeroCorpse>()); });
        RunFor(0.3f);
        EXPECT_THAT(CloseAndList(), testing::IsEmpty());
        EXPECT_TRUE(film.expired());
    }
}

// Unlike the test above, the hero is alive and a number is still held when the battle closes.
// Figure, film and number all have to go with it.
TEST_F(EveryHero, LeavesNothingBehindWhenTheBattleClosesInMidSwing) {
    for (const std::string& code : codes) {
        SCOPED_TRACE(code);
        const Handle<ZARN_Char3D> hero = RaidAs(code);
        StepUntil([&] { return hero->Rig().action.atkT > 0.3f; });
        EXPECT_EQ(hero->Layers().plus->WantedLook().tier, 4);
        const std::weak_ptr film = hero->Rig().room.Film();
        // Fails the test if it is ever called: a number held at the close must be dropped, not
        // shown late.
        const HeldNumbers::Show show = [] { ADD_FAILURE(); };
        // The spear sect holds none.
        EXPECT_EQ(MxNumbers::MxPresentHit(show, 1) || SectNumbers::SectDeferNum(show),
                  code != "TV");

        EXPECT_THAT(CloseAndList(), testing::IsEmpty());
        EXPECT_TRUE(film.expired());
        EXPECT_FALSE(hero);
        // With the battle closed there is no swing to wait for, so both must refuse.
        EXPECT_FALSE(MxNumbers::MxDeferExtra(show) || SectNumbers::SectDeferExtra(show));
        // Long enough for a forgotten number to come up and fail the test.
        RunFor(2);
        EXPECT_EQ(ZARN_FloatText::Live, 0);
    }
}

}  // namespace
}  // namespace Orvessa::Testing
