/*
 * Logs each sound that is asked for and sends it by one of two ways. The mixer gets it when it is
 * on and has an event for the name; otherwise the plain clips from Setup play it, if Setup was
 * called.
 */
#include "heroes/blade/slice/slice_sounds.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "engine/scene/time.hpp"
#include "heroes/blade/trace_log.hpp"
#include "services/audio/audio_mix.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kPlayers = 10;
constexpr float kImpactVolume = 0.85f;
constexpr float kActionVolume = 0.75f;

void PlayEvent(const std::string& event, float volume, Vec3 at) {
    // The event's name, after the remapping, decides both priority and loudness: a volume of 0.8
    // becomes 0.68 for an impact and 0.6 for the rest.
    const bool isImpact = Strings::Contains(event, "impact");
    ZARN_AudioMix::Event(event, at, isImpact ? ZarnPrio::PlayerHitConfirm : ZarnPrio::PlayerAction,
                         volume * (isImpact ? kImpactVolume : kActionVolume), /*delay=*/0,
                         /*screen=*/true);
}

}  // namespace

void SliceSounds::Setup(Handle<Node> room) {
    slAud_.emplace(Node::Create("~SLICE_Audio", room), kPlayers, ZarnBus::Combat);
}

void SliceSounds::PlaySfx(const std::string& name, float volume, Vec3 at, float attackTime) {
    SliceCsv.AppendLine(fmt::format("#SFX,{},{},{},{}", Format::Number(attackTime, "0.000"), name,
                                    Format::Number(volume, "0.00"),
                                    Format::Number(Time::Now(), "0.000")));
    // Three outcomes: no value falls back to the clips, an empty event is silence, and a filled
    // one goes to the mixer.
    const auto event = ZARN_AudioMix::On() ? ZARN_AudioMix::Remap(name) : std::nullopt;
    if (!event) {
        if (slAud_ && !slAud_->Play(name, volume)) {
            Log::Info("[ZARN3D] SLICE thieu am {}", name);
        }
    } else if (!event->empty()) {
        PlayEvent(*event, volume, at);
    }
}

}  // namespace Orvessa::Keepwright
