// Skills that help their caster, on a field without a client.
#include "server/rooms/help.hpp"

#include <gtest/gtest.h>

#include "server/rooms/bot.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using namespace ZarnMpCore;

constexpr int kWide = 3;   ///< strikes everybody around for 42
constexpr int kCast = 16;  ///< ticks from the press until any skill has landed

/// Two heroes who stand beside each other. The first has the skill, in its first slot.
class HelpingSkill : public testing::Test {
protected:
    // Target and slot are fixed here, so a test names only the effects that it is about. With an
    // empty cast the hero has nothing to help him, which suits the foe.
    static HeroIdentity Who(const Data::ZarnHeroSlot& cast) {
        HeroIdentity who;
        who.skills[0] = {.id = "HELP", .cast = cast};
        who.skills[0].cast.targetMode = Data::ZarnTarget::SELF;
        who.skills[kWide] = {.id = "STRIKE"};
        return who;
    }

    // May be called again within a test for a fresh field. The old heroes are destroyed with the
    // old field, hence both pointers are set anew, but `events` and `castFor` go on from before.
    void Begin(const Data::ZarnHeroSlot& cast) {
        field.emplace(std::nullopt, 1);
        own = &field->Add(Who(cast), 0);
        foe = &field->Add(Who({}), 1);
        own->mover.x = foe->mover.x = 0.0f;
        own->mover.z = 3.0f;
        foe->mover.z = 4.0f;
    }

    // Only the field moves on here. No hero is stepped, so whatever runs in a mover, such as a
    // cooldown, stands still.
    void Pass(int ticks) {
        for (int i = 0; i < ticks; ++i) {
            field->Advance();
            for (const RoomEvent& event : std::exchange(field->events, {})) {
                ++events[event.kind];
                castFor = event.kind == MpCodes::EV_SKILL ? event.target : castFor;
            }
        }
    }

    void Press(RoomHero& hero, std::uint8_t buttons) {
        // A hero still locked by his last action would ignore the press.
        hero.mover.lck = 0;
        field->Step(hero, {.btn = buttons});
        Pass(kCast);
    }

    /// What the next blow of the foe takes.
    int Suffer() {
        const int before = own->health;
        // The cooldown is cleared so that a test can call for one blow right after another.
        SetCd(foe->mover, kWide, 0);
        Press(*foe, Button::Skill(kWide));
        return before - own->health;
    }

    std::optional<Field> field;
    // Both point into the field and are good only until the next Begin.
    RoomHero* own = nullptr;
    RoomHero* foe = nullptr;
    std::map<int, int> events;
    int castFor = 0;  ///< whom the last skill was for
};

TEST_F(HelpingSkill, HealsItsCasterStrikesNobodyAndCoolsDownAsItsCardSays) {
    Begin({.cooldown = 16, .healPct = 22});
    own->health = 50;
    Press(*own, Button::Skill(0));
    EXPECT_EQ(own->health, 72);
    EXPECT_EQ(foe->health, HP);
    // A skill for oneself strikes nobody, and that must not be reported as a blow that missed.
    EXPECT_EQ(events[MpCodes::EV_MISS], 0);
    EXPECT_EQ(castFor, own->ent);
    // Still whole after the 16 ticks of Press, because its single step started the cooldown and
    // the passing of the field does not shorten it.
    EXPECT_EQ(Cd(own->mover, 0), ToTicks(16));

    own->health = HP;
    SetCd(own->mover, 0, 0);
    Press(*own, Button::Skill(0));
    // The one event is that of the first heal, since the counts go on through the test.
    EXPECT_EQ(events[MpCodes::EV_ST], 1) << "a heal of nothing is no news";
}

TEST_F(HelpingSkill, ShieldsUntilItsShareIsUsedUpOrItsTimeIsOver) {
    const Data::ZarnHeroSlot shield{.shieldPct = 50, .shieldSec = 5};
    Begin(shield);
    Press(*own, Button::Skill(0));
    EXPECT_EQ(Suffer(), 0);
    // The shield holds 50. The first blow of 42 leaves 8 of it, and the second gets through with
    // 42 - 8 = 34.
    EXPECT_EQ(Suffer(), 34);
    Begin(shield);
    Press(*own, Button::Skill(0));
    Pass(ToTicks(5));  // no input comes meanwhile
    EXPECT_EQ(Suffer(), 42);
}

TEST_F(HelpingSkill, EvadesThroughADash) {
    Begin({.evadeSec = 2.5f});
    Press(*own, Button::Skill(0));
    field->Step(*own, {.btn = Button::kDash});
    // The dash has carried him off. He is put back within reach, or the blow would miss for the
    // wrong reason.
    own->mover.z = 3.0f;
    Pass(DASH_T);
    EXPECT_EQ(Suffer(), 0);
    EXPECT_GT(events[MpCodes::EV_DODGE], 0);
}

TEST_F(HelpingSkill, SurvivesOneLethalBlow) {
    Begin({.reviveSec = 8, .revivePct = 40});
    own->health = 10;
    Press(*own, Button::Skill(0));
    Suffer();
    // The blow of 42 would have killed him at 10. Instead he goes on with the 40 percent of the
    // skill.
    EXPECT_EQ(own->health, 40);
    own->health = 10;
    // The rescue is spent with its first use, although its eight seconds are not over.
    Suffer();
    EXPECT_TRUE(own->IsDown());
}

TEST_F(HelpingSkill, ReturnsBlowsAndHalvesThoseFromNowhere) {
    Begin({.alahanSec = 6});
    Press(*own, Button::Skill(0));
    EXPECT_EQ(Suffer(), 42);
    // The caster takes the blow in full, and half of its 42 goes back to the striker.
    EXPECT_EQ(foe->health, HP - 21);
    // Here there is no striker to return anything to, so the damage itself is halved.
    EXPECT_EQ(Withstand(*own, 20), 10);
    foe->health = 5;
    Suffer();
    EXPECT_TRUE(foe->IsDown());
}

TEST_F(HelpingSkill, ReturnsBlowsOnlyAsFarAsTheStrikerCanBeHurt) {
    Begin({.alahanSec = 60});
    Press(*own, Button::Skill(0));
    foe->help.Begin({.shieldPct = 10, .shieldSec = 60});
    Suffer();
    // Of the 21 returned, the shield of the foe takes 10 and 11 reach him.
    EXPECT_EQ(foe->health, HP - 11);
    // While this runs he cannot be hurt at all, so his health stays where the last blow left it.
    foe->shieldedTicks = ToTicks(5);
    Suffer();
    EXPECT_EQ(foe->health, HP - 11);

    // Two return the same blow, and one fells the striker.
    foe->shieldedTicks = 0;
    foe->health = 5;
    own->health = HP;
    RoomHero& mate = field->Add(Who({}), 0);
    mate.mover.x = 0.0f;
    // The mate stands on the other side of the foe, so one wide strike hits both of them and each
    // returns it.
    mate.mover.z = 5.0f;
    mate.help.Begin({.alahanSec = 60});
    Suffer();
    EXPECT_LT(mate.health, HP);
    // The first return of 21 fells a foe with 5 health. The second finds him down already and must
    // not report another death.
    EXPECT_EQ(events[MpCodes::EV_DEATH], 1);
}

TEST_F(HelpingSkill, MakesBlowsHarderAndQuicker) {
    Begin({.hastePct = 25, .buffPct = 50, .buffSec = 6});
    Press(*own, Button::Skill(0));
    own->mover.lck = 0;
    field->Step(*own, {.btn = Button::kAttack});
    // Read straight after the step that set it, with no later step to shorten it.
    EXPECT_LT(own->mover.atkCd, ATK_CD);
    Pass(kCast);
    EXPECT_EQ(foe->health, HP - 18);
}

TEST_F(HelpingSkill, ShortensTheOtherCooldowns) {
    Begin({.cooldown = 16, .manaPct = 40});
    SetCd(own->mover, kWide, 100);
    Press(*own, Button::Skill(0));
    // Forty percent of 100 ticks are taken off. The tolerance of one leaves room for the step of
    // the press itself.
    EXPECT_NEAR(Cd(own->mover, kWide), 60, 1);
    // The skill does not shorten its own cooldown.
    EXPECT_EQ(Cd(own->mover, 0), ToTicks(16));
}

TEST_F(HelpingSkill, EndsWithItsHero) {
    Begin({.shieldPct = 50, .shieldSec = 60});
    Press(*own, Button::Skill(0));
    // The shield would last a minute, so only the revival can have ended it. The hero is then put
    // back beside the foe to be struck.
    field->Revive(*own);
    own->mover.x = 0.0f;
    own->mover.z = 3.0f;
    EXPECT_EQ(Suffer(), 42);
}

TEST_F(HelpingSkill, WaitsUntilABotNeedsIt) {
    Begin({.healPct = 22});
    const auto presses = [this] {
        // Seeded anew at each call, so both counts start from the same random numbers and differ
        // only through the health.
        Random random(1);
        int count = 0;
        for (int i = 0; i < 1000; ++i) {
            count += PressForFoe(random, *own, 1.0f, {.skills = 1}) == Button::Skill(0) ? 1 : 0;
        }
        return count;
    };
    EXPECT_EQ(presses(), 0);
    own->health = 40;
    EXPECT_GT(presses(), 10);
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
