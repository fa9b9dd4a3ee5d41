// The modular hero's heal: a hand seal held for a moment, over whatever its legs do.
#pragma once

#include "heroes/crescent/flash_sprites.hpp"

namespace Orvessa::Keepwright {

class HealSeal {
public:
    /// After `Locomotion`, whose two empty inputs it fills.
    explicit HealSeal(HeroRig& rig);

    /// From its beginning, also when it plays already. It needs no verdict.
    void Sk26Play();
    bool Sk26Active() const { return sk26T_ >= 0; }
    float Weight() const { return sk26W_; }

    /// After `LocoTick`.
    void Sk26Tick(float dt);
    /// At the hero's death.
    void PutOut();

private:
    void Sk26Connect(int baseInput);
    void Advance(float dt);
    void Sk26Vfx();

    HeroRig& rig_;
    FlashSprites flashes_;
    std::optional<int> sk26In_;  ///< the base clip's input, before the seal's; none: unusable
    float sk26T_ = HeroAction::kNone;
    float sk26W_ = 0;
    bool sk26Fired_ = false;
};

}  // namespace Orvessa::Keepwright
