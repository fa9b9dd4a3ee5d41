// Plays the sounds of the charged crescent: through the mixer, or else as plain clips.
#pragma once

#include "heroes/blade/plain_clips.hpp"
#include "heroes/figure/hero_rig.hpp"

namespace Orvessa::Keepwright {

class CrescentSounds {
public:
    CrescentSounds(HeroRig& rig, bool isOn) : rig_(rig), isOn_(isOn) {}

    void Sk24Sfx(const std::string& name, float volume);

private:
    void PlayEvent(const std::string& event, float volume) const;

    HeroRig& rig_;
    const bool isOn_;
    std::optional<PlainClips> skAud_;
};

}  // namespace Orvessa::Keepwright
