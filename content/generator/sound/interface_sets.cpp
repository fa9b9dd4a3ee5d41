// The sounds of screens and of the town. Those with a tune are in the key of the home music.
#include "content/generator/sound/gestures.hpp"
#include "content/generator/sound/sets.hpp"

namespace Orvessa::Keepwright::Content::Sound {

std::vector<SoundSet> InterfaceSets() {
    constexpr Manner kFlick = {.beatSeconds = 0.055f, .ringSeconds = 0.4f};
    constexpr Manner kChime = {.beatSeconds = 0.11f, .ringSeconds = 0.9f};
    return {
        {"ui_tap", Tap(), 4, Loud::kTap},
        {"ui_click", Tap().Pitched(1.33f), 3, Loud::kTap},
        {"ui_open", Tune(Zither, "D4 G4", kFlick) + Cloth().Gain(0.25f), 1, Loud::kTap},
        {"ui_close", Tune(Zither, "G4 D4", kFlick) + Cloth().Gain(0.25f), 1, Loud::kTap},
        {"ui_notify", Tune(Bell, "B5 E6", kChime), 1, Loud::kChime},
        {"ui_troop_deploy", MarchingDrum(), 6, Loud::kFaint},
        {"bld_upgrade_start", Hammering(), 1, Loud::kChime},
        {"mk_open", Tune(WoodBlock, "A5 A5 D6", kFlick).Gain(0.6f) + CoinsFalling().After(0.16f), 1,
         Loud::kChime},
        {"eco_gift", Tune(Zither, "G4 A4 B4 D5 E5 G5", kFlick) + Blessing().After(0.25f), 1,
         Loud::kChime},
    };
}

}  // namespace Orvessa::Keepwright::Content::Sound
