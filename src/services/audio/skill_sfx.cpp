/*
 * Plays single skill clips at a slightly varied pitch on eight sources in rotation, which are
 * created with the first clip that is found.
 */
#include "services/audio/skill_sfx.hpp"

#include "core/random.hpp"
#include "engine/scene/registry.hpp"
#include "launch/option.hpp"
#include "services/audio/audio_bus.hpp"
#include "services/audio/audio_mix.hpp"

namespace Orvessa::Keepwright::ZARN_TLSkillFx {
namespace {

/// The sounds of fights.
constexpr OnUnlessZero FightsSound{"-zarn3dsfx"};

constexpr float kGain = 0.9f;
constexpr float kPitchSpread = 0.04f;

/// Sources that are used in turn, so that a new pitch seldom bends a clip that still sounds.
class Sources : public Component {
public:
    // Pitch belongs to the source, not to the clip, so the ninth call, which returns to the first
    // source, also bends whatever still plays there.
    AudioSource& Next() { return *sources_[next_++ % sources_.size()]; }

private:
    void OnCreated() override {
        // The sources share one persistent node and must exist before Next is called, which
        // dereferences them unchecked.
        std::ranges::generate(sources_, [this] { return GetNode()->Add<AudioSource>(); });
    }

    std::array<Handle<AudioSource>, 8> sources_;
    std::size_t next_ = 0;
};

Handle<Sources> pool;

}  // namespace

bool SfxOn() {
    return FightsSound();
}

void Sfx(const std::string& name, float volume) {
    if (!SfxOn()) {
        return;
    }
    for (const Ref<AudioClip>& clip : ZARN_AudioMix::Set("@" + name)) {
        if (!pool) {
            pool = CreatePersistent<Sources>("~TLSKILL_Audio");
        }
        AudioSource& source = pool->Next();
        // Gives a pitch between 0.96 and 1.04.
        source.SetPitch(1 + Random::Shared().Range(-kPitchSpread, kPitchSpread));
        source.PlayOneShot(clip, volume * kGain * ZARN_AudioBus::V(ZarnBus::Skills));
        ++SfxPlayed;
        // The trace holds the volume without the bus: 0.5 is traced as 0.45 whatever the bus
        // level.
        ZARN_AudioMix::Trace("ZARN_SFX/" + name, volume * kGain, source.Pitch());
    }
}

}  // namespace Orvessa::Keepwright::ZARN_TLSkillFx
