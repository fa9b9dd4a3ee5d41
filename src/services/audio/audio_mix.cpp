/*
 * Turns named events of a fight into sounds on a limited pool of voices. `Event` waits out a
 * delay, weakens or drops the request by distance, quiets lesser sounds just after a player's
 * action, and then lets `Admit` find a voice and `Start` play a random clip on it. The pool, the
 * times of the last plays and the counters are shared by all events. Two optional tables record
 * the requests with their results and the clips started. Apart from this, two lookups give the
 * recorded sets that replace generated sounds.
 */
#include "services/audio/audio_mix.hpp"

#include <filesystem>
#include <fstream>

#include "core/format.hpp"
#include "core/random.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "services/audio/audio_bus.hpp"
#include "services/audio/audio_rec.hpp"
#include "services/audio/sfx.hpp"
#include "services/audio/voices.hpp"
#include "stage/runner.hpp"

namespace Orvessa::Keepwright {

// ---- The mixer

namespace {

/// A table that a launch option switches on, written to its file in chunks.
class CsvLog {
public:
    struct Options {
        std::string file;  ///< none when empty; "auto" is `autoName` in the run's output folder
        const char* autoName;
        const char* header;
        std::size_t mostBuffered;
    };

    explicit CsvLog(const Options& options)
        : path_(options.file), mostBuffered_(options.mostBuffered) {
        if (path_ == "auto") {
            path_ = std::filesystem::path(TestRun::OutputFolder.Or(".")) / options.autoName;
        }
        // Goes through `Add`, so a table that is switched off buffers nothing, not even its
        // header.
        Add(options.header);
    }

    bool IsOn() const { return !path_.empty(); }

    void Add(std::string_view row) {
        if (!IsOn()) {
            return;
        }
        buffer_.append(row).push_back('\n');
        // Rows below this size stay in memory until `Flush` is called, so the end of a run needs a
        // last flush.
        if (buffer_.size() > mostBuffered_) {
            Flush();
        }
    }

    /// Rows that could not be written wait for the next time.
    void Flush() {
        // The file is opened for appending each time, so an existing one grows and gets another
        // header. `std::flush` brings a failed write to light before the buffer is cleared.
        if (IsOn() && std::ofstream(path_, std::ios::app) << buffer_ << std::flush) {
            buffer_.clear();
        }
    }

private:
    std::filesystem::path path_;
    std::string buffer_;
    std::size_t mostBuffered_;
};

/// The mixer of fights, with its limits on voices.
constexpr OnWhenOne MixesFights{"-zarnaudio2"};

/// A table of the sounds asked for and what became of each: its file, or "auto".
constexpr TextOption RequestTable{"-zarnaudiolog"};

/// A table of the clips that were started: its file.
constexpr TextOption PlayTable{"-zarnaudiotrace"};

// A delay up to this long is not worth scheduling, and the sound starts at once.
constexpr float kShortestDelay = 0.005f;
constexpr float kOffScreenRel = 1.15f;
constexpr float kDemotedRel = 0.7f;
constexpr float kActionDuckSeconds = 0.25f;
constexpr float kActionDuckVolume = 0.7f;
constexpr float kPitchSpread = 0.03f;
constexpr float kVolumeSpread = 0.1f;
constexpr int kNoVariant = -1;

/// An event on its way through the rules.
struct Request {
    // Refers to the caller's string, so a request must not outlive the call to `Event` that made
    // it.
    const std::string& event;
    Vec3 at;
    ZarnPrio priority;
    float volume;
    float rel = 0;

    void Report(std::string_view result) const {
        ZARN_AudioMix::Log(event, kNoVariant, priority, volume, rel, result);
    }
};

// Kept for each event from its last start. `Admit` uses the time to keep repeats apart,
// `PickVariant` the clip to avoid repeating it.
struct LastPlay {
    float time = 0;
    int variant = 0;
};

Handle<VoicePool> pool;
SoundSets sets;
std::map<std::string, LastPlay> lastPlays;
float duckUntil = 0;
std::optional<CsvLog> log;
std::optional<CsvLog> trace;

/// False when it is too far to be heard.
bool ApplyDistance(Request& request) {
    request.rel = Hearing::Rel(request.at);
    // Priorities from `DangerEnemy` up are never dropped or demoted for distance, though the
    // falloff still lowers their volume.
    const bool mayFade = request.priority < ZarnPrio::DangerEnemy;
    if (request.rel > kOffScreenRel && mayFade) {
        return false;
    }
    request.volume *= Hearing::Falloff(request.rel, kOffScreenRel);
    // At a distance of 0.9 such a sound is still played, but one priority lower, and the later
    // steps see only the lowered one. At 1.2 it would have been dropped above.
    if (request.rel > kDemotedRel && mayFade && request.priority > ZarnPrio::Ambience) {
        request.priority = static_cast<ZarnPrio>(static_cast<int>(request.priority) - 1);
    }
    return true;
}

/// Null when the event is dropped.
VoicePool::Voice* Admit(const Request& request) {
    const EventLimit limit = LimitOf(request.event);
    const auto last = lastPlays.find(request.event);
    // Measured from the last start, not the last request, so a stream of dropped requests does not
    // keep an event silent.
    if (last != lastPlays.end() && Time::Now() - last->second.time < limit.interval) {
        request.Report("DROP_INTERVAL");
        ++ZARN_AudioMix::DropConc;
    } else if (sets.Of(request.event).empty()) {
        // Reported but not added to a drop counter. The test also ensures that `Start` has at
        // least one clip to choose from.
        request.Report("MISSING");
    } else if (pool->CountOf(request.event) >= limit.voices) {
        request.Report("DROP_CONCURRENCY");
        ++ZARN_AudioMix::DropConc;
    } else if (VoicePool::Voice* voice = pool->Find(request.priority)) {
        return voice;
    } else {
        request.Report("DROP_BUDGET");
        ++ZARN_AudioMix::DropBudget;
    }
    return nullptr;
}

/// Never the same clip twice in a row, where there is a choice.
int PickVariant(const std::string& event, int count) {
    int variant = Random::Shared().Range(0, count);
    const auto last = lastPlays.find(event);
    if (count > 1 && last != lastPlays.end() && variant == last->second.variant) {
        // Steps on by 1 to `count` - 1 places, which cannot lead back to the same clip: with 3
        // clips and 2 drawn again, the step of 1 or 2 gives 0 or 1.
        variant = (variant + Random::Shared().Range(1, count)) % count;
    }
    // Also stamps the time that `Admit` compares with the interval.
    lastPlays[event] = {.time = Time::Now(), .variant = variant};
    return variant;
}

float AboutOne(float spread) {
    return Random::Shared().Range(1 - spread, 1 + spread);
}

void Start(VoicePool::Voice& voice, const Request& request) {
    // Must be asked before the voice is given its new end below.
    const bool stolen = voice.IsBusy();
    const SoundSets::Clips& clips = sets.Of(request.event);
    const int variant = PickVariant(request.event, Count(clips));

    AudioSource& source = *voice.source;
    source.Stop();
    source.SetClip(clips[variant]);
    source.SetPitch(AboutOne(kPitchSpread));
    // The bus is applied after the clamp, so a loud request cannot make up for a lowered bus. It
    // is read once: these sources are not tracked, and a later change of volume reaches only the
    // next sound.
    source.SetVolume(Clamp01(request.volume * ZARN_AudioMix::GAIN * AboutOne(kVolumeSpread)) *
                     ZARN_AudioBus::V(ZARN_AudioBus::OfSet(request.event)));
    source.SetPan(Hearing::Pan(request.at));
    source.Play();
    voice.priority = request.priority;
    voice.event = request.event;
    // Pitch changes the playing time: a clip of 2 s at 0.97 lasts about 2.06 s.
    voice.end = Time::Now() + source.Clip()->Length() / source.Pitch();

    ++ZARN_AudioMix::Played;
    ZARN_AudioMix::Stolen += stolen ? 1 : 0;
    ZARN_AudioMix::Trace(SoundSets::TracePath(request.event, *source.Clip()), source.Volume(),
                         source.Pitch());
    // Variants are counted from 1 in the table, and requests that started nothing show -1.
    ZARN_AudioMix::Log(request.event, variant + 1, request.priority, source.Volume(), request.rel,
                       stolen ? "STEAL" : "PLAY");
}

}  // namespace

bool ZARN_AudioMix::On() {
    return MixesFights();
}

void ZARN_AudioMix::Init() {
    // The pool doubles as the sign that everything here is set up, so `Event` and `Mark` can call
    // this each time.
    if (pool) {
        return;
    }
    pool = CreatePersistent<VoicePool>("~ZARN_AudioMix");
    log.emplace(CsvLog::Options{.file = RequestTable(),
                                .autoName = "audio_log.csv",
                                .header = "t,evt,variant,prio,vol,rel,result",
                                .mostBuffered = 4096});
    ZARN_AudioRec::EnsureFromArgs();
}

void ZARN_AudioMix::Event(const std::string& evt, Vec3 at, ZarnPrio priority, float volume,
                          float delay, bool screen) {
    // With effects off, a request is neither counted nor logged.
    if (!ZARN_TLSkillFx::SfxOn()) {
        return;
    }
    if (delay > kShortestDelay) {
        // The capture copies the event's name, since the caller's string may be gone by then. The
        // delay is passed as 0 so that the second call plays, and the volume without its gain,
        // which that call applies.
        ZARN_TLSkillFx::Runner::After(delay, [=] { Event(evt, at, priority, volume, 0, screen); });
        return;
    }
    Init();
    ++Req;
    Request request{.event = evt, .at = at, .priority = priority, .volume = volume * GainOf(evt)};
    // A screen event skips the distance rules and keeps `rel` at 0.
    if (!screen && !ApplyDistance(request)) {
        request.Report("DROP_OFFSCREEN");
        ++DropOff;
        return;
    }
    // Affects only sounds that start within the quarter second after a player's action: 0.5
    // becomes 0.35. What already plays keeps its volume.
    if (request.priority < ZarnPrio::ImportantImpact && Time::Now() < duckUntil) {
        request.volume *= kActionDuckVolume;
    }
    if (VoicePool::Voice* voice = Admit(request)) {
        Start(*voice, request);
        // Set only once the action has a voice, so a dropped one quiets nothing.
        if (request.priority == ZarnPrio::PlayerAction) {
            duckUntil = Time::Now() + kActionDuckSeconds;
        }
    }
}

void ZARN_AudioMix::StopAll() {
    if (pool) {
        pool->StopAll();
    }
}

const SoundSets::Clips& ZARN_AudioMix::Set(const std::string& evt) {
    return sets.Of(evt);
}

void ZARN_AudioMix::OnReflect(Vec3 at) {
    constexpr float kClangVolume = 0.32f;
    constexpr float kClangDelay = 0.03f;
    // Counted even when the mixer is off and no sound follows.
    ++Reflects;
    if (On()) {
        Event("kim_reflect", at, ZarnPrio::ImportantImpact, kClangVolume, kClangDelay);
    }
}

void ZARN_AudioMix::Log(std::string_view evt, int variant, ZarnPrio priority, float volume,
                        float rel, std::string_view result) {
    // Does nothing before `Init` has made the table or when no file was asked for.
    if (log && log->IsOn()) {
        log->Add(fmt::format("{},{},{},{},{},{},{}", Format::Number(Time::Now(), "F3"), evt,
                             variant, NameOf(priority), Format::Number(volume, "F2"),
                             Format::Number(rel, "F2"), result));
    }
}

void ZARN_AudioMix::Mark(std::string_view text) {
    if (ZARN_TLSkillFx::SfxOn()) {
        // Makes sure the table exists, so a mark can come before the first event.
        Init();
        Log(text, kNoVariant, ZarnPrio::Ambience, 0, 0, "MARK");
    }
}

void ZARN_AudioMix::Trace(std::string_view resPath, float volume, float pitch) {
    // Made on first use rather than in `Init`, because ambient sounds are traced without the mixer
    // having been set up.
    if (!trace) {
        trace.emplace(CsvLog::Options{.file = PlayTable(),
                                      .autoName = "audio_trace.csv",
                                      .header = "t,res,vol,pitch",
                                      .mostBuffered = 2048});
    }
    if (trace->IsOn()) {
        trace->Add(fmt::format("{},{},{},{}", Format::Number(Time::Now(), "F4"), resPath,
                               Format::Number(volume, "F3"), Format::Number(pitch, "F3")));
    }
}

void ZARN_AudioMix::Flush() {
    if (log) {
        log->Flush();
    }
}

// Writes out both tables, while `Flush` writes only the one of requests.
void ZARN_AudioMix::TraceFlush() {
    if (trace) {
        trace->Flush();
    }
    Flush();
}

std::string ZARN_AudioMix::Stats() {
    // The first drop figure joins the interval and voice limits. Events without clips are in none
    // of the figures, so the drops and plays may add up to less than the requests.
    return fmt::format(
        "req {} play {} bo(trần/khoảng) {} bo(ngân sách) {} bo(ngoài màn) {} cướp {}", Req, Played,
        DropConc, DropBudget, DropOff, Stolen);
}

// ---- Sets that take the place of generated sounds

namespace {

using Table = std::map<std::string_view, std::string>;

const Table kSlashSets = {
    {"TEMP_PROC_cloth", "sl_cloth"},
    {"TEMP_PROC_edge_whoosh", "sl_edge"},
    {"TEMP_PROC_dadao_whoosh_low", "sl_swing_light"},
    {"TEMP_PROC_dadao_whoosh_low_heavy", "sl_swing_heavy"},
    {"TEMP_PROC_impact_wood", "sl_impact_wood"},
    {"TEMP_PROC_impact_low_body", "sl_impact_body"},
    {"TEMP_PROC_foot_plant", "sl_foot"},
    {"TEMP_PROC_effort_light", ""},
    {"TEMP_PROC_effort_heavy", ""},
};

// Some old names are in both tables with different sets, such as the cloth sound, so the caller
// picks the table by calling `Remap` or `RemapSk24`.
const Table kCrescentSets = {
    {"TEMP_PROC_cloth", "sk24_charge"},
    {"TEMP_PROC_dadao_whoosh_low_heavy", "sk24_commit"},
    {"TEMP_PROC_energy_release", "sk24_release"},
    {"TEMP_PROC_impact_general", "sk24_impact_body"},
    {"TEMP_PROC_impact_building", "sk24_impact_wood"},
};

// Returns a copy of the row's text, or nullopt when the name has no row, so callers can tell a
// sound that has no replacement listed.
std::optional<std::string> Find(const Table& table, std::string_view name) {
    const auto row = table.find(name);
    return row == table.end() ? std::nullopt : std::optional(row->second);
}

}  // namespace

std::optional<std::string> ZARN_AudioMix::Remap(std::string_view old) {
    return Find(kSlashSets, old);
}

std::optional<std::string> ZARN_AudioMix::RemapSk24(std::string_view old) {
    return Find(kCrescentSets, old);
}

}  // namespace Orvessa::Keepwright
