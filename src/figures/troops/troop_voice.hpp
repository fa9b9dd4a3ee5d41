// The sounds of one troop figure.
#pragma once

#include "figures/troops/troop_body.hpp"
#include "figures/troops/troop_poser.hpp"

namespace Orvessa::Keepwright {

/// An army must not drown the battle: each attack sounds once, most kinds at most every 0.6 s,
/// and all troops together at most three times in 0.1 s.
class TroopVoice {
public:
    static constexpr float ARCHER_RELEASE_S = 1.375f;  ///< when the arrow leaves the bow

    TroopVoice(const std::string& kind, const TroopBody& body);

    /// Once a frame: the attack's release and a horse's gallop.
    void Follow(TroopAction& action, bool isMoving);
    void Strike() const;
    /// Half of the time.
    void Hurt() const;

    /// Plays the clip "ZARN_SFX2/<name>", or else that of `fallback`.
    void Sfx(const std::string& name, float volume, const std::string& fallback = "") const;

private:
    struct AttackSound;

    const TroopBody& body_;
    const AttackSound* attack_;  ///< null for a kind that attacks in silence
    bool gallops_;
    float nextGallop_ = 0;
};

}  // namespace Orvessa::Keepwright
