/*
 * Turns the states of the burning buildings into sound. Once a frame `Tick` weighs the fires into
 * `cand`, lets the voices follow the heaviest of them, and gives the bed the weight that the
 * voices do not carry. Volumes creep towards targets worked out anew each frame, so nothing jumps
 * when a fire starts, dies or scrolls away. The helpers share the file-level sources and
 * candidates, which `Tick` sets up when there is no host and `Reset` drops.
 */
#include "world3d/fire/fire_audio.hpp"

#include "engine/scene/time.hpp"
#include "services/audio/audio_bus.hpp"
#include "services/audio/sfx.hpp"
#include "world3d/fire/building_burn.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kBurning = 0.01f;  ///< the least level that counts as a fire
// Above this a voice counts as heard, and must fade before it may change its building.
constexpr float kAudible = 0.02f;
// A source plays above this and is stopped at or below it, so faded sources do not run on.
constexpr float kSilent = 0.001f;
/// A voice may ring on for so long after its fire.
constexpr float kGraceSeconds = 2.5f;

// Fades, in volume a second.
constexpr float kFadeIn = 0.25f;
// A voice at 0.08 needs (0.08 - 0.02) / 0.12 = 0.5 seconds to sink to `kAudible` and be free.
constexpr float kFadeOut = 0.12f;
constexpr float kFadeOrphan = 0.6f;
constexpr float kFadeBed = 0.08f;

struct Candidate {
    Handle<Node> building;
    float weight = 0;
};

struct FireVoice {
    Handle<AudioSource> source;
    Handle<Node> building;  ///< the one that it follows
    float offSince = 0;     ///< since when it has sounded without a fire; below 0 while that burns
};

Handle<Node> host;
std::array<FireVoice, FireAudio::VOICES> voices;
Handle<AudioSource> bed;
std::vector<Candidate> cand;

Handle<AudioSource> Src(Handle<Node> holder) {
    const Handle<AudioSource> source = AmbientSound::Loop(holder, "fire_burn_loop_01");
    if (source) {
        source->SetVolume(0);
    }
    return source;
}

void SetUp(Handle<Node> parent) {
    host = Node::Create("~FIRE_audio", parent);
    for (FireVoice& voice : voices) {
        voice = {.source = Src(host), .building = {}};
    }
    bed = Src(host);
    // The bed comes from the same loop as the voices, so `Tick` takes its absence to mean that
    // there is nothing to play.
    if (!bed) {
        return;
    }
    if (const Ref<AudioClip> rumble = AmbientSound::Clip("amb_fire_bed_01")) {
        bed->SetClip(rumble);
    } else {
        bed->SetPitch(0.82f);
    }
}

/// Sorts the fires into `cand`, loudest first, and gives the sum of their weights.
float GatherFires() {
    cand.clear();
    float total = 0;
    for (const auto& [building, state] : ZARN_BuildingBurn::States()) {
        if (const float level = FireAudio::Level(state); building && level > kBurning) {
            cand.push_back({building, level * FireAudio::Att(ZARN_World3D::Cam3(), state.pos)});
            total += cand.back().weight;
        }
    }
    // Fires of equal weight keep the order in which they were gathered, so a tie does not
    // reshuffle them by itself.
    std::ranges::stable_sort(cand, std::greater(), &Candidate::weight);
    return total;
}

// The bus volume is part of the target, so a change of that setting fades in too. With a rate of
// 0.25 and a frame of 0.02 seconds, the volume moves by at most 0.005.
void Fade(AudioSource& source, float loudness, float rate) {
    const float target = loudness * ZARN_AudioBus::V(ZarnBus::Ambience);
    source.SetVolume(MoveTowards(source.Volume(), target, rate * Time::UnscaledDelta()));
    if (source.Volume() > kSilent && !source.IsPlaying()) {
        source.Play();
    } else if (source.Volume() <= kSilent && source.IsPlaying()) {
        source.Stop();
    }
}

/// False while it must fade out, to be free for a louder fire.
bool Assign(FireVoice& voice, std::span<const Candidate> loudest) {
    if (std::ranges::count(loudest, voice.building, &Candidate::building) > 0) {
        return true;
    }
    if (voice.source->Volume() > kAudible) {
        return false;
    }
    // The list is sorted, so the first fire that no voice holds is the loudest one left. If there
    // is none, the voice is left without a building.
    const auto unheard = std::ranges::find_if(loudest, [](const Candidate& fire) {
        return std::ranges::count(voices, fire.building, &FireVoice::building) == 0;
    });
    voice.building = unheard != loudest.end() ? unheard->building : Handle<Node>();
    return true;
}

/// Gives the weight of the fire that it carries.
float Follow(FireVoice& voice, std::span<const Candidate> loudest) {
    const bool wanted = Assign(voice, loudest);
    if (!voice.building) {
        Fade(*voice.source, 0, kFadeOrphan);
        return 0;
    }
    const BurnState& state = ZARN_BuildingBurn::Of(voice.building);
    const Handle<Camera> camera = ZARN_World3D::Cam3();
    if (camera) {
        const float across = camera->WorldToViewport(state.pos).x - 0.5f;
        // The middle of the screen gives 0 and its right edge 1.3 * 0.5 = 0.65. The limit of 0.8
        // is met about 0.62 from the middle, already off the screen.
        voice.source->SetPan(Clamp(1.3f * across, -0.8f, 0.8f));
    }
    const float level = FireAudio::Level(state);
    const float share = FireAudio::Att(camera, state.pos);
    // A voice that is wanted and has a building found it in `loudest`, so the root is never of 0.
    // The division keeps several fires from adding up in full: level 3 at share 1 gives 0.22
    // alone, but about 0.127 for each of three.
    const float loudness = wanted && level > kBurning
                               ? (0.05f * level + 0.07f) * share / std::sqrt(loudest.size())
                               : 0;
    Fade(*voice.source, loudness, loudness > voice.source->Volume() ? kFadeIn : kFadeOut);
    // Goes by the target, not by the volume reached so far, so the bed begins to give way while
    // the voice is still fading in.
    return loudness > kAudible ? level * share : 0;
}

void Measure(FireVoice& voice) {
    const float volume = voice.source->Volume();
    if (volume <= kAudible) {
        return;
    }
    ++FireAudio::Audible;
    FireAudio::LoudestVol = std::max(FireAudio::LoudestVol, volume);
    FireAudio::SumVol += volume;
    // The clock starts in the first audible frame without a fire. Once the grace is over, each
    // further frame adds one to `Phantom`.
    if (FireAudio::LevelOf(voice.building) > kBurning) {
        voice.offSince = -1;
    } else if (voice.offSince < 0) {
        voice.offSince = Time::Now();
    } else if (Time::Now() - voice.offSince > kGraceSeconds) {
        ++FireAudio::Phantom;
    }
}

}  // namespace

void FireAudio::Tick(Handle<Node> parent) {
    if (!parent) {
        return;
    }
    if (!host) {
        SetUp(parent);
    }
    const float total = GatherFires();
    Audible = 0;
    LoudestVol = 0;
    SumVol = 0;
    if (!bed) {
        return;
    }

    float heard = 0;
    for (FireVoice& voice : voices) {
        heard += Follow(voice, std::span(cand).first(std::min(Count(cand), VOICES)));
        Measure(voice);
    }
    MaxVoices = std::max(MaxVoices, Audible);

    // With a total of 9 of which 6 are heard, the bed aims at 0.025 * 3 = 0.075. It is full at
    // 0.09, from a rest of 3.6 on.
    Fade(*bed, Clamp(0.025f * (total - heard), 0.0f, 0.09f), kFadeBed);
    BedVol = bed->Volume();
    SumVol += BedVol;
    if (total <= kBurning && BedVol > 2 * kAudible) {
        ++Phantom;
    }
}

// `MaxVoices` and `Phantom` are kept, since they count across frames.
void FireAudio::Reset() {
    Destroy(std::exchange(host, {}));
    voices = {};
    bed = {};
    LoudestVol = 0;
    Audible = 0;
    BedVol = 0;
}

// Stages 0 to 2 give 1 to 3. Ash starts at 1 and falls evenly to 0, so it is at 0.5 after 3
// seconds. Without an emitting flame the level is 0, whatever the stage.
float FireAudio::Level(const BurnState& state) {
    if (!state.lit || state.VisibleFires() == 0) {
        return 0;
    }
    return state.ash ? Clamp01(1 - (Time::Now() - state.ashT) / BurnState::kGlowSeconds)
                     : Clamp(state.stage + 1, 0, 3);
}

float FireAudio::LevelOf(Handle<Node> building) {
    const auto& states = ZARN_BuildingBurn::States();
    return building && states.contains(building) ? Level(states.at(building)) : 0;
}

// The middle gives 1, the middle of an edge 1.15 - 1.1 * 0.5 = 0.6, a corner about 0.37. The cut
// for fires off the screen starts at 0.55, a little past the edge: at 0.6 the share of 0.49 drops
// to about 0.17.
float FireAudio::Att(Handle<Camera> camera, Vec3 point) {
    constexpr float kWithoutCamera = 0.6f;
    constexpr float kBehind = 0.1f;
    constexpr float kOffScreen = 0.35f;
    constexpr float kLeast = 0.08f;
    if (!camera) {
        return kWithoutCamera;
    }
    const Vec3 seen = camera->WorldToViewport(point);
    if (seen.z < 0) {
        return kBehind;
    }
    const Vec2 fromMiddle = glm::abs(Vec2(seen) - 0.5f);
    const float share = Clamp01(1.15f - 1.1f * Length(fromMiddle));
    const bool onScreen = std::max(fromMiddle.x, fromMiddle.y) < 0.55f;
    return std::max(onScreen ? share : kOffScreen * share, kLeast);
}

}  // namespace Orvessa::Keepwright
