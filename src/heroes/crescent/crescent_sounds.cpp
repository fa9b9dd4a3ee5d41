/*
 * Sends each sound of the charged crescent to the mixer when that is on and has an event for the
 * name, and otherwise to a set of plain clips. When sounds are off, nothing is played or logged.
 */
#include "heroes/crescent/crescent_sounds.hpp"

#include "core/format.hpp"
#include "core/strings.hpp"
#include "heroes/crescent/crescent_log.hpp"
#include "services/audio/audio_mix.hpp"
#include "services/audio/music.hpp"
#include "services/audio/skill_audio.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kPlayers = 8;
constexpr float kEventVolume = 0.85f;
constexpr float kDuckSeconds = 0.7f;
constexpr float kHeroMomentSeconds = 6;

}  // namespace

void CrescentSounds::Sk24Sfx(const std::string& name, float volume) {
    if (!isOn_) {
        return;
    }
    Sk24Ev(rig_, fmt::format("SFX {} {}", name, Format::Number(volume, "0.00")));
    if (const auto event = ZARN_AudioMix::On() ? ZARN_AudioMix::RemapSk24(name) : std::nullopt) {
        PlayEvent(*event, volume);
        return;
    }
    // Made at the first sound that needs it, so a hero whose sounds all go through the mixer never
    // gets the extra node.
    if (!skAud_) {
        skAud_.emplace(Node::Create("~SK24_Audio", rig_.host), kPlayers, ZarnBus::Skills);
    }
    skAud_->Play(name, volume);
}

void CrescentSounds::PlayEvent(const std::string& event, float volume) const {
    const bool isImpact = Strings::Contains(event, "impact");
    ZARN_AudioMix::Event(event, rig_.Position(),
                         isImpact ? ZarnPrio::PlayerHitConfirm : ZarnPrio::PlayerAction,
                         volume * kEventVolume, /*delay=*/0, /*screen=*/true);
    // The commit gets a second, quieter event 0.04 s later, and the music gives way to it. This
    // happens only on the mixer's path.
    if (event == "sk24_commit" && ZARN_SkillAudio::On()) {
        ZARN_AudioMix::Event("sl_temple", rig_.Position(), ZarnPrio::PlayerAction, /*volume=*/0.32f,
                             /*delay=*/0.04f, /*screen=*/true);
        ZARN_Music::Duck(kDuckSeconds);
        ZARN_Music::HeroMoment(kHeroMomentSeconds);
    }
}

}  // namespace Orvessa::Keepwright
