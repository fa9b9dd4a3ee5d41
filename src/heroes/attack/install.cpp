/*
 * Registers the modular hero and the sect hero as holders of damage numbers. Each gets functions
 * to offer a number, offer an extra, tick and clear. The two adapters unpack a HeroNumber into the
 * arguments that each hero's own code takes.
 */
#include "heroes/attack/install.hpp"

#include "effects/numbers/number_holders.hpp"
#include "heroes/attack/modular/mx_numbers.hpp"
#include "heroes/attack/sect/sect_numbers.hpp"

namespace Orvessa::Keepwright {
namespace {

bool OfferToModularHero(const HeroNumber& number) {
    // A skill's number is refused before the modular code sees it, so it is neither counted nor
    // held there.
    return !number.isSkill && MxNumbers::MxPresentHit(number.show, number.targetId);
}

bool OfferToSectHero(const HeroNumber& number) {
    return !number.isSkill && SectNumbers::SectDeferNum(number.show);
}

}  // namespace

void InstallHeroAttacks() {
    using enum NumberHolders::Place;
    // Both heroes are registered together; each offer function decides for itself whether it takes
    // a number.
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

}  // namespace Orvessa::Keepwright
