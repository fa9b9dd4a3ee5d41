// The 3D effects of the hero's skills, in a real raid.
#include "effects/vfx.hpp"
#include "sim/damage/hits.hpp"
#include "skills/dispatch/signatures.hpp"
#include "skills/layer/skill_bench.hpp"
#include "tests/app/hero_control_test.hpp"
#include "tests/support/app/hero_casts.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;

class HeroSkills3D : public HeroControl, public testing::WithParamInterface<const char*> {
protected:
    /// What the player sees of a skill, at the raid's own zoom.
    void KeepStrip(const std::string& name) {
        std::vector<Bitmap> moments;
        for (int i = 0; i < 12; ++i) {
            const Bitmap screen = Draw();
            const Int2 middle(screen.Width() / 2, screen.Height() / 2);
            moments.push_back(screen.Cropped({middle.x - 240, middle.y - 160, 480, 320}));
            FightFor(3);
        }
        KeepPicture(Strip(moments, 4), name);
    }
};

TEST_P(HeroSkills3D, PlayInPlaceOfTheirProfiles) {
    route = GetParam();
    TakeTheField();
    LookAt({7, 9}, View().ZarnZoomMax());
    const auto& slots = Hero().unit.zarnSlots;
    for (int slot = 0; slot < Count(slots); ++slot) {
        const std::string id = slots[slot].skillId;
        if (!Skills::HasEffect(id)) {
            continue;
        }
        const int effects = ZARN_SkillBench::counts.SeqCasts;
        const int profiles = ZARN_Vfx::skillsPlayed;
        ShowCast(slot);
        FightUntil([&] { return ZARN_SkillBench::counts.SeqCasts > effects; });
        KeepStrip("raid_" + id);
        EXPECT_EQ(ZARN_Vfx::skillsPlayed, profiles) << id;
        FightFor(60);
    }
}

INSTANTIATE_TEST_SUITE_P(Sects, HeroSkills3D,
                         testing::Values("SECT_02_R1", "SECT_04_R1", "SECT_04_R2", "SECT_05_R1",
                                         "SECT_05_R2", "SECT_07_R1", "SECT_07_R2", "SECT_09_R1",
                                         "SECT_09_R2", "SECT_10_R1", "SECT_10_R2", "SECT_11_R1",
                                         "SECT_11_R2", "SECT_12_R1", "SECT_12_R2"),
                         [](const auto& route) { return std::string(route.param); });

class DodgingHero : public HeroControl {};

TEST_F(DodgingHero, StepsOnWaves) {
    route = "SECT_12_R1";
    TakeTheField();
    const int slot = SlotWith(Data::ZarnTarget::SELF);
    FightUntil([&] { return ZARN_CombatHud::TestState(slot) == BtnState::READY; });
    Click(Hud().view.btns[slot].rt);
    const Skills::SkillCounts& counts = ZARN_SkillBench::counts;
    FightUntil([&] { return counts.LbStarts > 0; });
    FightFor(6);
    Battle& battle = *Stage::RunningBattle();
    Sim::ZarnHitUnit(battle, {.source = "D:tower", .target = battle.ZarnHeroIndex(), .damage = 5});
    FightFor(2);
    EXPECT_EQ(counts.LbDodges, 1);
    Photograph("raid_dodging_hero");
}

}  // namespace
}  // namespace Orvessa::Keepwright
