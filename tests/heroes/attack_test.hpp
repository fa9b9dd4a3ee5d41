// Tests of a hero's attacks, without a battle.
#pragma once

#include "engine/scene/time.hpp"
#include "heroes/attack/mx_numbers.hpp"
#include "heroes/attack/sect_contact.hpp"
#include "heroes/figure/hero_clips.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Testing {

class AttackTest : public HeroTest {
protected:
    ~AttackTest() override {
        Keepwright::MxNumbers::Clear();
        Keepwright::SectNumbers::Clear();
    }

    /// As its unit does, and a frame in which the figure takes it up.
    static void Request(Hero hero, std::string_view action = "at01") {
        hero->Rig().driver->PlayOnce(action);
        RunFrames();
    }

    /// The clip in the attack slot, while it plays.
    static std::string Playing(Hero hero) {
        const Keepwright::HeroRig& rig = hero->Rig();
        const Keepwright::Clip& clip = rig.clips.slots[Keepwright::HeroSlot::ATTACK];
        return std::string(rig.action.PlaysAttackSlot() ? Keepwright::ShortName(clip) : "");
    }

    static float TimeOf(Hero hero) { return hero->Rig().action.atkT; }

    static void Remove(Hero hero) {
        hero->GetNode()->Destroy();
        RunFrames();
    }

    Subscriber listener;
};

}  // namespace Orvessa::Testing
