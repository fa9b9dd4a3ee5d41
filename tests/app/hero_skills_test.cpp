// The 3D effects of the hero's skills, in a real raid.
#include "skills/hero_skills.hpp"

#include <set>

#include "battle/screen/ui_battle.hpp"
#include "effects/vfx.hpp"
#include "engine/scene/registry.hpp"
#include "engine/text/world_text.hpp"
#include "sim/damage/hits.hpp"
#include "sim/state/hero_rules.hpp"
#include "skills/signatures.hpp"
#include "skills/skill_bench.hpp"
#include "tests/app/hero_control_test.hpp"
#include "tests/support/app/hero_casts.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;

// Each parameter is a hero's route. The derived fixture changes only which skills he brings and
// inherits the casting.
class HeroSkills3D : public HeroControl, public testing::WithParamInterface<const char*> {
protected:
    /// What the player sees of a skill, at the raid's own zoom.
    void KeepStrip(const std::string& name) {
        std::vector<Bitmap> moments;
        // Twelve pictures, each followed by three steps of the fight, so the last one shows the
        // skill 33 steps after the first.
        for (int i = 0; i < 12; ++i) {
            const Bitmap screen = Draw();
            const Int2 middle(screen.Width() / 2, screen.Height() / 2);
            // The hero stands below the middle.
            moments.push_back(screen.Cropped({middle.x - 240, middle.y - 220, 480, 320}));
            FightFor(3);
        }
        KeepPicture(Strip(moments, 4), name);
    }

    // Casts the slotted skills that have an effect of their own, one after another, and keeps a
    // strip of each. The route has to be set before this is called, since the hero takes the field
    // in here.
    void CastAll() {
        // The spearmen's own renderer would come first.
        TakeTheField({"-zarntvvfx3d", "0"});
        LookAt({7, 9}, View().ZarnZoomMax());
        const auto& slots = Hero().unit.zarnSlots;
        for (int slot = 0; slot < Count(slots); ++slot) {
            const std::string id = slots[slot].skillId;
            if (!Skills::HasEffect(id)) {
                continue;
            }
            // Both counters are running totals, so they are read before the cast and compared
            // after it. If SeqCasts stands at 3, the wait ends at 4, while skillsPlayed must not
            // move: a rise would mean that the general profile has played as well as the effect.
            const int effects = ZARN_SkillBench::counts.SeqCasts;
            const int profiles = ZARN_Vfx::skillsPlayed;
            ShowCast(slot);
            FightUntil([&] { return ZARN_SkillBench::counts.SeqCasts > effects; });
            KeepStrip("raid_" + id);
            EXPECT_EQ(ZARN_Vfx::skillsPlayed, profiles) << id;
            // Leaves the effect time to pass, so that it does not reach into the pictures of the
            // next skill.
            FightFor(60);
        }
    }
};

TEST_P(HeroSkills3D, PlayInPlaceOfTheirProfiles) {
    route = GetParam();
    CastAll();
}

/// A hero learns more skills than he can use in one raid.
class LaterHeroSkills3D : public HeroSkills3D {
protected:
    // Fills the loadout from slot 0 upwards with learned skills that have an effect and were not
    // slotted at first. CastAll then shows those that the base fixture does not reach.
    void PrepareHero() override {
        const auto slots = [] { return ZARN_SliceClient::state->loadout->active; };
        // Copies, since each answer brings a new state.
        const std::vector<std::string> first = slots();
        int slot = 0;
        const std::vector<ZarnSkillState> skills = ZARN_SliceClient::state->skills;
        for (const ZarnSkillState& skill : skills) {
            const std::string id = skill.def->id;
            // Compares with the loadout as it was before the first change. If that held a and b,
            // and c and d are learned too, c goes into slot 0 and d into slot 1, while a and b are
            // passed over.
            if (skill.learned && Skills::HasEffect(id) && std::ranges::count(first, id) == 0) {
                ZARN_SliceClient::Loadout("ACTIVE", ZARN_SliceClient::LOADOUT_SET, slot, -1, id);
                // Each change is awaited before the next is sent. The new skills must not
                // outnumber the slots, because at() throws past the end.
                Await([&] { return slots().at(slot) == id; });
                ++slot;
            }
        }
        // Without a single change the test would only repeat the casts of the base fixture.
        EXPECT_GT(slot, 0);
    }
};

TEST_P(LaterHeroSkills3D, PlayToo) {
    route = GetParam();
    CastAll();
}

class HeroSupport : public HeroControl {
protected:
    /// The words that rise over the hero when a skill of his has that outcome.
    static std::set<std::string> WordsAfter(int kind, float value) {
        const auto words = [] {
            std::set<std::string> shown;
            for (const Handle<WorldText>& text : FindAll<WorldText>()) {
                shown.insert(text->Text());
            }
            return shown;
        };
        // Only what is new is returned, so words still in the air from an earlier call do not
        // count. For the same reason a text equal to one that is still shown would be missed, and
        // calls close to each other need different words.
        const std::set<std::string> before = words();
        const CombatEvent event{
            .kind = kind, .index = UI_Battle::instanse->Sim()->ZarnHeroIndex(), .value = value};
        // The event is handed straight to the hook, without a step of the fight. The words have to
        // be up when Offer returns, since no frame is run before they are read.
        EXPECT_TRUE(HeroSkills::showEvent.Offer(event));
        std::set<std::string> added = words();
        std::erase_if(added, [&before](const auto& word) { return before.contains(word); });
        return added;
    }
};

TEST_F(HeroSupport, IsToldInWords) {
    route = "SECT_02_R1";
    LandHero();
    using namespace Sim::HeroEvent;
    using Words = std::set<std::string>;
    EXPECT_EQ(WordsAfter(kRevived, 120), Words{"PHẬT QUANG HỘ MỆNH"});
    // The fraction is not shown: 12.5 reads as 12 and not as 13.
    EXPECT_EQ(WordsAfter(kMana, 12.5f), Words{"NỘI LỰC +12%"});
    EXPECT_EQ(WordsAfter(kSelfSkillHeal, 40), Words{}) << "each heal has a number already";
}

class HealingHero : public HeroControl, public testing::WithParamInterface<const char*> {};

TEST_P(HealingHero, HasAnAuraThatOutlastsTheOtherEffects) {
    route = GetParam();
    LandHero();
    // Nothing has been cast yet, so what plays here is the aura that came with the landing. It has
    // to outlast ClearAll, and ends only when the hero's node is switched off.
    EXPECT_TRUE(ZARN_SkillBench::IsPlaying());
    ZARN_SkillBench::ClearAll();
    EXPECT_TRUE(ZARN_SkillBench::IsPlaying());

    Stage::HeroNode()->SetActive(false);
    RunFrames(2);
    EXPECT_FALSE(ZARN_SkillBench::IsPlaying());
}

// Twenty-four runs, two routes for each of twelve sects. The function at the end names a run after
// its route, so a failure can be found without counting through the list.
INSTANTIATE_TEST_SUITE_P(Sects, HeroSkills3D,
                         testing::Values("SECT_01_R1", "SECT_01_R2", "SECT_02_R1", "SECT_02_R2",
                                         "SECT_03_R1", "SECT_03_R2", "SECT_04_R1", "SECT_04_R2",
                                         "SECT_05_R1", "SECT_05_R2", "SECT_06_R1", "SECT_06_R2",
                                         "SECT_07_R1", "SECT_07_R2", "SECT_08_R1", "SECT_08_R2",
                                         "SECT_09_R1", "SECT_09_R2", "SECT_10_R1", "SECT_10_R2",
                                         "SECT_11_R1", "SECT_11_R2", "SECT_12_R1", "SECT_12_R2"),
                         [](const auto& route) { return std::string(route.param); });

// Only routes whose hero has learned a skill with an effect beyond his first loadout belong here,
// as PrepareHero fails without one.
INSTANTIATE_TEST_SUITE_P(Sects, LaterHeroSkills3D,
                         testing::Values("SECT_01_R1", "SECT_01_R2", "SECT_02_R1", "SECT_02_R2",
                                         "SECT_06_R2"),
                         [](const auto& route) { return std::string(route.param); });

INSTANTIATE_TEST_SUITE_P(Sects, HealingHero, testing::Values("SECT_02_R1", "SECT_06_R1"),
                         [](const auto& route) { return std::string(route.param); });

class DodgingHero : public HeroControl {};

TEST_F(DodgingHero, StepsOnWaves) {
    route = "SECT_12_R1";
    TakeTheField();
    // The skill that is cast on the hero himself is the one under test, and it is found by its
    // target, so the order of the slots does not matter.
    const int slot = SlotWith(Data::ZarnTarget::SELF);
    FightUntil([&] { return ZARN_CombatHud::TestState(slot) == BtnState::READY; });
    Click(Hud().view.btns[slot].rt);
    // A reference, so that the waits and the check below see the counts as they change.
    const Skills::SkillCounts& counts = ZARN_SkillBench::counts;
    FightUntil([&] { return counts.LbStarts > 0; });
    FightFor(6);
    Battle& battle = *Stage::RunningBattle();
    // The blow is dealt to the hero directly, without waiting for a tower to aim at him. Just one
    // is struck, and the check expects exactly one dodge.
    Sim::ZarnHitUnit(battle, {.source = "D:tower", .target = battle.ZarnHeroIndex(), .damage = 5});
    FightFor(2);
    EXPECT_EQ(counts.LbDodges, 1);
    Photograph("raid_dodging_hero");
}

}  // namespace
}  // namespace Orvessa::Keepwright
