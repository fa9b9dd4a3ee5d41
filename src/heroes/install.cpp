/*
 * Wires the 3D heroes into the rest of the game. `InstallHeroes` declares the hooks that heroes
 * call, registers who holds back damage numbers for modular and sect heroes, and connects the
 * aura's start and the clearing of corpses to their signals. It also fills the services' hook for
 * a hero's sect code.
 */
#include "heroes/install.hpp"

#include "effects/numbers/held_numbers.hpp"
#include "engine/platform/application.hpp"
#include "heroes/attack/mx_numbers.hpp"
#include "heroes/attack/sect_contact.hpp"
#include "heroes/death.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/hooks.hpp"
#include "heroes/plus/plus_tier.hpp"
#include "services/hooks.hpp"
#include "stage/fight_end.hpp"

namespace Orvessa::Keepwright {
namespace {

bool OfferToModularHero(const HeroNumber& number) {
    // A skill's number is turned down before `MxPresentHit` is asked, so it never enters that
    // queue.
    return !number.isSkill && MxNumbers::MxPresentHit(number.show, number.targetId);
}

bool OfferToSectHero(const HeroNumber& number) {
    // The target plays no part here, unlike for the modular hero; only the number's `show` is
    // handed on.
    return !number.isSkill && SectNumbers::SectDeferNum(number.show);
}

void InstallNumberHolders() {
    using enum NumberHolders::Place;
    NumberHolders::Set(ModularHero,
                       {.offer = OfferToModularHero,
                        .offerExtra = MxNumbers::MxDeferExtra,
                        // The hero looks after its own, but not once it has fallen in mid-swing.
                        .tick = MxNumbers::MxHitQTick,
                        .clear = MxNumbers::Clear});
    NumberHolders::Set(SectHero, {.offer = OfferToSectHero,
                                  .offerExtra = SectNumbers::SectDeferExtra,
                                  .tick = SectNumbers::SectNumTick,
                                  .clear = SectNumbers::Clear});
}

}  // namespace

void InstallHeroes() {
    Hooks::Declare({&HeroHooks::playAuthoredEffect, &HeroHooks::touchJoystick});
    InstallNumberHolders();
    Application::started.Connect(&PlusAuraRunner::Boot);
    // Corpses outlast the blow that made them and are cleared when the fight ends.
    Stage::fightEnded.Connect(&HeroCorpse::ClearCorpses);
    ServicesHooks::heroSectCode.Fill(HeroModels::FighterCode);
}

}  // namespace Orvessa::Keepwright
