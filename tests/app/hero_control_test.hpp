// A raid of the whole game against the server, with a hero of four skills.
#pragma once

#include "combat/combat_hud.hpp"
#include "combat/controls/picking.hpp"
#include "engine/input/input.hpp"
#include "stage/battle_on_show.hpp"
#include "tests/support/app/game_test.hpp"
#include "tests/support/battle/raid_test.hpp"
#include "tests/support/engine/widget_input.hpp"

namespace Orvessa::Keepwright {

class HeroControl : public Testing::RaidTest {
protected:
    using BtnState = ZARN_CombatHud::BtnState;

    static constexpr Int2 kLanding{6, 8};

    void InstallModules() override { InstallGame(); }
    void DefineScenes() override {}

    static ZARN_CombatHud& Hud() { return *ZARN_CombatHud::I; }
    static const Sim::Unit& Hero() { return *Stage::HeroUnit(); }
    static Vec2 HeroOnScreen() { return Combat::BattleToScreen(Combat::ToVec(Hero().position)); }

    void LandHero(std::vector<std::string> options = {}) {
        SignInToRaid(
            1, 3, {.seeds = {route, "veteran"}, .options = std::move(options), .login = "hero_99"});
        Await([] { return ZARN_SliceClient::PvpHero().has_value(); });
        PrepareHero();
        Search();
        RunFor(0.5f);
        LookAt(kLanding, 4);
        EXPECT_FALSE(ZARN_CombatHud::Visible());
        Deploy(Data::UnitID::chuongmon, kLanding);
        FightUntil(ZARN_CombatHud::Visible);
    }

    /// Leaves the hero standing under manual control, with no skill cast by itself.
    void TakeTheField(std::vector<std::string> options = {}) {
        LandHero(std::move(options));
        Testing::Click(Hud().view.toggleRt);
        for (const Combat::SkillBtn& button : Hud().view.btns) {
            FightFor(3);
            if (button.autoOn) {
                Testing::Click(button.autoRt);
            }
        }
        FightFor(3);
        ASSERT_TRUE(Hero().zarnManual);
    }

    static int SlotWith(int targetMode) {
        const auto& slots = Hero().unit.zarnSlots;
        return static_cast<int>(
            std::ranges::find(slots, targetMode, &Data::ZarnHeroSlot::targetMode) - slots.begin());
    }

    static void SetKey(Key key, bool down) {
        Input::Inject(KeyEvent{.key = key, .down = down});
        RunFrames();
    }

    /// Until the cast that was just given has been accepted and its cooldown shows.
    static void AwaitCooldown(int slot) {
        const auto& counters = Hud().controls.casts.counters;
        const int answered = counters.acksOk;
        FightUntil([&] { return counters.castsSent > answered; });
        Await([&] { return counters.acksOk + counters.acksReject > answered; });
        ASSERT_EQ(counters.lastReject, "");
        FightFor(2);
        FightUntil([&] { return ZARN_CombatHud::TestState(slot) == BtnState::COOLDOWN; });
    }

    /// At home, before the raid.
    virtual void PrepareHero() {}

    std::string route = "SECT_01_R1";  ///< the hero's sect and school
};

}  // namespace Orvessa::Keepwright
