#include "heroes/attack/install.hpp"

#include "effects/hooks.hpp"
#include "heroes/attack/modular/mx_numbers.hpp"
#include "heroes/attack/sect/sect_numbers.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {

void InstallHeroAttacks() {
    constexpr int kModularHero = 10;
    constexpr int kSectHero = 20;
    EffectHooks::holdExtraNumber.Add(kModularHero, MxNumbers::MxDeferExtra);
    EffectHooks::holdExtraNumber.Add(kSectHero, SectNumbers::SectDeferExtra);
    EffectHooks::releaseHeldNumbers.Fill([] {
        // The modular hero looks after its own, but not once it has fallen in mid-swing.
        MxNumbers::MxHitQTick();
        SectNumbers::SectNumTick();
    });
    Stage::battleClosed.Connect([] {
        MxNumbers::Clear();
        SectNumbers::Clear();
    });
}

}  // namespace Orvessa::Keepwright
