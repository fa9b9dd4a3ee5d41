// The controls' logic on a hand-wound clock, with every command that it sends written down.
#pragma once

#include <gtest/gtest.h>

#include "combat/controls/hero_controls.hpp"
#include "stage/battle_on_show.hpp"
#include "tests/support/engine/scene_test.hpp"
#include "tests/support/sim/builders.hpp"

namespace Orvessa::Keepwright::Combat {

// Joins the real controls to a real battle, but keeps their commands in a list instead of
// delivering them. Time passes only when a test changes the clock or runs frames, and the two are
// independent of each other.
class HeroControlsTest : public Testing::SceneTest {
protected:
    // The battle on show is shared by the whole program and would otherwise remain for the next
    // test.
    ~HeroControlsTest() override { Stage::CloseBattle(); }

    /// The hero stands at (22.5, 22.5), under manual control, with its skills ready.
    void Start(std::vector<int> modes, std::vector<Data::Building> town = {
                                           Samples::House(Data::BuildingID::townhall, 2, 2)}) {
        std::vector<Data::ZarnHeroSlot> skills;
        for (const int mode : modes) {
            skills.push_back(Samples::Skill(mode));
        }
        const std::shared_ptr<Battle> battle = Samples::StartBattle(std::move(town));
        battle->AddUnit(Samples::Hero(skills), 20, 20);
        // One frame lets the hero join the battle before the command for manual control is queued.
        battle->ExecuteFrame();
        battle->ZarnQueueCmd({.type = Data::ZarnCmdType::kControlMode, .slot = 1});
        Samples::RunFrames(*battle, 120);
        // Set after the frames have run, so that tests can count on exact distances.
        battle->_units.front().position = {22.5f, 22.5f};
        Stage::ShowBattle({.battle = battle, .simToWorld = [](Sim::BattleVector2 point) {
                               return Vec3(point.x - point.y, (point.x + point.y) / 2, 0);
                           }});
        controls.Attach(battle);
        // Cleared last, so that the first command of a test has sequence 1 even if Attach or an
        // earlier Start sent some.
        sent.clear();
    }

    Sim::Unit& Hero() { return controls.link.sim->_units.front(); }
    BtnState State(int slot) { return controls.casts.StatusOf(Hero(), slot).state; }
    /// Taps the slot, and lets its command leave in the next frame.
    void Cast(int slot) {
        // The tap has to be accepted: if nothing was ever sent, at() throws.
        controls.aim.Tap(Hero(), slot);
        controls.casts.OnCmdsSent(controls.link.sim->frameCount + 1,
                                  {&sent.at(sent.size() - 1), 1});
    }

    float now = 10;
    std::vector<Data::ZarnCmd> sent;
    HeroControls controls{{.now = [this] { return now; },
                           .send =
                               [this](Data::ZarnCmd command) {
                                   // The number is taken before the command is stored, so it
                                   // equals the command's place in the list counted from 1.
                                   command.seq = Count(sent) + 1;
                                   sent.push_back(command);
                                   return command.seq;
                               }}};
};

}  // namespace Orvessa::Keepwright::Combat
