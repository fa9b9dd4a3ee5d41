// Plays the spear sect's skills on the player's hero, and leaves a strip of each in pictures/.
#include "effects/numbers/held_numbers.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/skill_release.hpp"
#include "heroes/signals.hpp"
#include "skills/hero_skills.hpp"
#include "skills/skill_bench.hpp"
#include "skills/spear/spear_numbers.hpp"
#include "skills/spear/tv_vfx_3d.hpp"
#include "stage/battle_on_show.hpp"
#include "tests/support/skills/skill_test.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using SpearSect::counts;

class SpearSkills : public SkillTest {
protected:
    // The spear options are added to those of the test, so a test names just what it needs
    // besides.
    void Enter(std::vector<std::string> options = {}) {
        options.insert(options.end(), {"-zarntvq", "1", "-zarntvvfx3d", "1"});
        SignIn({.options = options});
        ASSERT_TRUE(ZARN_TvVfx3D::On());
    }

    // Replaces the hero's figure with one of the spear sect on the same unit. The base must run
    // first, as it provides the hero. The unit is kept in a handle of its own, because the old
    // figure is destroyed before the new one is attached, and the stage is then told which node is
    // the hero's.
    void EnterTown() override {
        SkillTest::EnterTown();
        const Handle<Node> unit = hero->GetNode();
        const Int2 cell = CellOf(First(Data::BuildingID::townhall));
        unit->SetPosition(Grid().CellToWorld(cell.x - 1, cell.y - 6));
        hero->DestroyNow();
        hero = ZARN_Char3D::AttachCode(unit, 1.1f, "TV");
        Stage::SetHeroNode(unit);
    }

    // A result above zero means that the skill was taken up, so a skill that is refused fails here
    // and not in a later check.
    void Cast(const std::string& skill) const {
        EXPECT_GT(hero->Layers().skills->SectPlaySkill(skill, targetAt), 0) << skill;
    }

    // Frames run before each picture, so the start of the skill isn't in the strip. With 4 frames
    // of 0.05 seconds between them, the eight pictures cover 1.6 seconds.
    void Film(const std::string& skill, int framesApart) {
        std::vector<Bitmap> moments;
        for (int i = 0; i < 8; ++i) {
            RunFrames(framesApart);
            const Bitmap screen = Draw();
            const Int2 middle(screen.Width() / 2, screen.Height() / 2);
            moments.push_back(screen.Cropped({middle.x - 300, middle.y - 180, 600, 360}));
        }
        KeepPicture(Strip(moments, 4), "spear_" + skill);
    }

    /// Gives whether it is held or has been shown.
    bool Offer(bool isSkill, const std::string& skillId = "") {
        return NumberHolders::Offer(
            {.show = [this] { ++shown; }, .isSkill = isSkill, .skillId = skillId, .at = targetAt});
    }

    int shown = 0;
};

TEST_F(SpearSkills, AreDrawnAndLeaveNothing) {
    Enter({"-zarnbench", "1"});
    const FixedStep pace(0.05f);
    const Vec3 stands = target->Position();
    const struct {
        const char* id;
        int framesApart;
        SpearSect::Category look;
    } skills[] = {{"SKILL_TV_38", 4, SpearSect::CAT_LANCE},
                  {"SKILL_TV_41", 2, SpearSect::CAT_PHANTOM},
                  {"SKILL_TV_823", 2, SpearSect::CAT_BODY},
                  {"SKILL_TV_46", 6, SpearSect::CAT_AURA}};
    // The aura lasts longer than the other looks, so it gets 9 seconds after its film where they
    // get 2. By then no item may be left, or it would run into the next skill.
    for (const auto& skill : skills) {
        Cast(skill.id);
        Film(skill.id, skill.framesApart);
        EXPECT_GT(counts.CatVerts[skill.look], 0) << skill.id;
        RunFor(skill.look == SpearSect::CAT_AURA ? 9 : 2);
        EXPECT_TRUE(SpearSect::Items::All().empty()) << skill.id;
    }
    EXPECT_GT(counts.Reacts, 0);
    EXPECT_GT(counts.Glows, 0);
    // These two count once over four skills, so three of the skills must leave them alone.
    EXPECT_EQ(ZARN_SkillBench::counts.TvStarts, 1);
    EXPECT_EQ(ZARN_SkillBench::counts.TvContacts, 1);
    // The blows may shake the building, but it has to end up exactly where it stood.
    EXPECT_EQ(target->Position(), stands);
    EXPECT_LE(counts.DrawFxMax, 3) << SpearSect::Stats() << SpearSect::CatStats();
}

TEST_F(SpearSkills, SurviveWhateverGoes) {
    Enter({"-zarntvvfxperf", "3"});
    const FixedStep pace(0.05f);
    // The mishap comes half a second into each skill, while its effects are under way, and a
    // second follows for them to trip over what is gone. The hero is asked for before each cast,
    // since the last round destroys it after the first skill.
    const auto playAll = [this](const std::function<void()>& mishap) {
        for (const char* skill : {"SKILL_TV_38", "SKILL_TV_41", "SKILL_TV_823", "SKILL_TV_46"}) {
            if (hero) {
                Cast(skill);
            }
            RunFor(0.5f);
            mishap();
            RunFor(1);
        }
    };
    // The world stays hidden from the first mishap on, so the other three skills are cast without
    // it and must still be taken up.
    playAll([] { ZARN_World3D::SetShow(false); });
    EXPECT_TRUE(SpearSect::Items::All().empty());
    ZARN_World3D::SetShow(true);
    playAll([this] {
        if (target) {
            target->Destroy();
        }
    });
    playAll([this] {
        if (hero) {
            hero->GetNode()->Destroy();
        }
    });
    EXPECT_GE(counts.PeakInst, 3);
}

TEST_F(SpearSkills, TheWhirlShowsAHalfOfItsNumberWithEachBlow) {
    Enter();
    const FixedStep pace(0.05f);
    Cast("SKILL_TV_38");
    EXPECT_EQ(HeroSkills::takeHit({.slot = 1}), SkillLayer::SectRenderer);
    EXPECT_TRUE(Offer(true, "SKILL_TV_38") && Offer(true, "SKILL_TV_38"));
    // Ticks the holders before it compares. The number has to match exactly: if both halves
    // appeared at once, shown would jump from 0 to 2 and the wait for 1 would fail.
    const auto waitFor = [this](int number) {
        return RunUntil([&] { return NumberHolders::Tick(), shown == number; }, 2);
    };
    EXPECT_TRUE(waitFor(1));
    EXPECT_EQ(logs.Count("[TVNUM] CHIEU cham TV_HOIPHONG_HIT1"), 1);
    EXPECT_TRUE(waitFor(2));
    EXPECT_EQ(logs.Count("[TVNUM] CHIEU cham TV_HOIPHONG_HIT2"), 1);

    RunFor(1);
    Cast("SKILL_TV_38");
    EXPECT_TRUE(Offer(true, "SKILL_TV_38") && Offer(true, "SKILL_TV_38"));
    EXPECT_TRUE(waitFor(3));
    // Casting another skill lets go of the half that still waits. It must show within the cast
    // itself, as neither a frame nor a tick follows.
    Cast("SKILL_TV_41");
    EXPECT_EQ(shown, 4) << "the second blow never comes";
}

TEST_F(SpearSkills, NumbersWaitForTheirOwnKindOfBlow) {
    Enter();
    const auto strike = [this](std::string_view event) {
        AttackEvents::spearEvent.Raise(hero->Rig(), event);
    };
    int extras = 0;
    const HeldNumbers::Show extra = [&extras] { ++extras; };
    // An extra can only ride along with a number that is held. With none waiting it is refused,
    // and after the next offer it is taken.
    EXPECT_FALSE(NumberHolders::OfferExtra(extra));
    EXPECT_TRUE(Offer(false));
    EXPECT_TRUE(NumberHolders::OfferExtra(extra));
    // This contact belongs to another kind of blow, so the plain number and its extra stay held
    // until the sweep lands.
    strike("TV_DOANHON_CONTACT");
    EXPECT_EQ(shown + extras, 0);
    strike("TV_SWEEP_CONTACT");
    EXPECT_EQ(shown, 1);
    EXPECT_EQ(extras, 1);
    EXPECT_TRUE(Offer(false));
    EXPECT_EQ(shown, 2) << "its blow has just landed";

    strike("TV_HOIPHONG_HIT1");
    EXPECT_TRUE(Offer(true) && Offer(true));
    EXPECT_EQ(shown, 3) << "the second half waits for the second blow";
    strike("TV_HOIPHONG_HIT2");
    EXPECT_EQ(shown, 4);

    // After 0.3 seconds the last contacts no longer count as fresh, so both numbers are held, and
    // a tick doesn't free them yet. Another 0.4 seconds later they show without a blow, so that no
    // number is lost.
    RunFor(0.3f);
    EXPECT_TRUE(Offer(false) && Offer(true));
    NumberHolders::Tick();
    EXPECT_EQ(shown, 4);
    RunFor(0.4f);
    NumberHolders::Tick();
    EXPECT_EQ(shown, 6) << "no blow is on its way";

    EXPECT_TRUE(Offer(true));
    // Clearing drops the held number without showing it, so even 2.5 seconds later the count stays
    // at 6.
    NumberHolders::Clear();
    RunFor(2.5f);
    NumberHolders::Tick();
    EXPECT_EQ(shown, 6) << "the battle has closed";
}

}  // namespace
}  // namespace Orvessa::Testing
