/*
 * Plays the game's own music and lowers it for a while when other sounds need room. Intercept
 * picks a single track or a piece made of parallel stems from the launch mode; starting one stops
 * the other, so at most one of `trackId` and `piece` is set. Sources start silent, and Update
 * moves their volumes towards targets built from gain, ducking and bus levels. A second component
 * does the same for the music source of SoundManager, with a level for town or battle, and passes
 * its ducks on to the first.
 */
#include "services/audio/music.hpp"

#include "core/format.hpp"
#include "core/unicode.hpp"
#include "engine/audio/mixer.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "services/audio/audio_bus.hpp"
#include "services/audio/audio_mix.hpp"
#include "services/audio/sound_manager.hpp"
#include "services/resources/res.hpp"
#include "sim/battle.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {
namespace {

/// See `ZARN_Music::Mode`.
constexpr TextOption ChosenMode{"-zarnmusic", "wx"};

/// Plays the tracks even when the player has muted the music.
constexpr OnWhenOne PlaysWhenMuted{"-zarnmusicforce"};

constexpr float BASE_VOL = 0.34f;
const OrderedMap<std::string, float> PIECE_GAIN = {{"A", 1.9f}, {"B", 2.3f}, {"C", 1.05f}};
const OrderedMap<std::string, float> TRACK_GAIN = {{"WX_HOME", 0.36f}, {"WX_BATTLE", 0.31f}};

constexpr float kFadePerSecond = 0.35f;
constexpr float kDucked = 0.72f;
constexpr float kStemLeadSeconds = 0.3f;  ///< time for all stems to be ready for the same sample

struct BattleMood {
    double destroyed = 0;
    float seconds = 0;
    float heroHealth = 1;
};

BattleMood ReadBattleMood() {
    const std::shared_ptr<const Battle> battle = Stage::LiveBattle();
    if (!battle) {
        return {};
    }
    BattleMood mood{.destroyed = battle->percentage, .seconds = battle->Time()};
    for (const auto& troop : battle->_units) {
        // Without such a unit the health stays at 1, so no tension is reported. A maximum below 1
        // counts as 0 health, which also avoids dividing by zero.
        if (troop.unit.id == Data::UnitID::chuongmon) {
            mood.heroHealth = troop.MaxHealth() < 1 ? 0 : troop.health / troop.MaxHealth();
        }
    }
    return mood;
}

void Fade(AudioSource& source, float target) {
    // Changes by at most 0.35 a second: a track with a target of 0.36 needs about one second to
    // rise from silence.
    source.SetVolume(MoveTowards(source.Volume(), target, kFadePerSecond * Time::Delta()));
}

/// The music makes room for skills and announcements.
constexpr OnUnlessZero MakesRoom{"-zarnduck"};

/// How loud the music is in the town and in a battle, of 1.
constexpr NumberOption HomeLevel{"-zarnhomemusic", 0.75f};
constexpr NumberOption BattleLevel{"-zarnbattlemusic", 0.55f};

constexpr float kFallSeconds = 0.12f;
constexpr float kRiseSeconds = 1.2f;

}  // namespace

std::string ZARN_Music::Mode() {
    return Unicode::ToLower(ChosenMode());
}

bool ZARN_Music::Intercept(bool isBattle) {
    const std::string mode = Mode();
    if (mode == "current") {
        return false;
    }
    // Made even for "off" and for unknown modes; only "current" leaves before this.
    Ensure()->battle = isBattle;
    // "auto" gives C in a battle and A elsewhere, and a mode such as "b" names its piece directly.
    const std::string letter = mode == "auto" ? (isBattle ? "C" : "A") : Unicode::ToUpper(mode);
    if (mode == "off") {
        inst->StopAll();
    } else if (mode == "wx") {
        inst->PlayTrack(isBattle ? "WX_BATTLE" : "WX_HOME");
    } else if (PIECE_GAIN.Contains(letter)) {
        inst->Play(letter);
    } else {
        // An unknown mode is reported like "current", as not handled.
        return false;
    }
    return true;
}

Handle<ZARN_Music> ZARN_Music::Ensure() {
    if (!inst) {
        inst = CreatePersistent<ZARN_Music>("~ZARN_Music");
    }
    return inst;
}

void ZARN_Music::Duck(float seconds) {
    if (inst) {
        // Overlapping requests can extend the time but not shorten it: with 3 s left, a request
        // for 1 s changes nothing.
        inst->duckUntil = std::max(inst->duckUntil, Time::Now() + seconds);
    }
}

void ZARN_Music::HeroMoment(float seconds) {
    if (inst) {
        inst->heroicUntil = std::max(inst->heroicUntil, Time::Now() + seconds);
    }
}

void ZARN_Music::OnCreated() {
    const auto addLoop = [this] {
        const Handle<AudioSource> source = GetNode()->Add<AudioSource>();
        source->SetLoop(true);
        return source;
    };
    track = addLoop();
    std::ranges::generate(src, addLoop);
}

void ZARN_Music::StopAll() {
    // Goes over the node's sources, so it covers the track and the stems alike. Volume 0 makes
    // whatever starts next fade in.
    for (const Handle<AudioSource>& source : GetNode()->GetAll<AudioSource>()) {
        source->Stop();
        source->SetVolume(0);
    }
    piece.clear();
    trackId.clear();
}

void ZARN_Music::PlayTrack(const std::string& id) {
    // Asking again for the running track must not restart it. StopAll clears the id, so the new
    // one is set after it.
    if (id == trackId) {
        return;
    }
    StopAll();
    trackId = id;
    ++Starts;
    track->SetClip(ZARN_Res::Load<AudioClip>("ZARN_MUSIC/EL_" + id));
    // `trackId` stays set without a clip, so repeated requests for the same id return early
    // instead of loading and logging again.
    if (!track->Clip()) {
        Log::Info("[ZARN_MUSIC] MISSING EL_{}", id);
        return;
    }
    track->Play();
    ZARN_AudioMix::Trace("#MUSSTART:S" + id, 1, 0);
    Log::Info("[ZARN_MUSIC] eleven {} (che do {}, tran={})", id, Mode(), Format::Bool(battle));
}

void ZARN_Music::Play(const std::string& letter) {
    if (letter == piece) {
        return;
    }
    StopAll();
    piece = letter;
    ++Starts;
    for (std::size_t stem = 0; stem < src.size(); ++stem) {
        src[stem]->SetClip(
            ZARN_Res::Load<AudioClip>("ZARN_MUSIC/MUS_" + piece + "_" + LAYERS[stem]));
    }
    // One start time on the mixer's clock, a little ahead, keeps the stems aligned; starting them
    // one by one could let them drift apart.
    const double start = Mixer::Main().Clock() + kStemLeadSeconds;
    for (const Handle<AudioSource>& source : src) {
        source->PlayScheduled(start);
    }
    ZARN_AudioMix::Trace("#MUSSTART:" + piece, 1, kStemLeadSeconds);
    Log::Info("[ZARN_MUSIC] bai {} (che do {}, tran={})", piece, Mode(), Format::Bool(battle));
}

void ZARN_Music::Update() {
    if (!trackId.empty()) {
        MixTrack();
    } else if (!piece.empty()) {
        MixStems();
    }
}

void ZARN_Music::MixTrack() {
    const bool muted = ZARN_AudioBus::MusicMuted() && !PlaysWhenMuted();
    const float buses = ZARN_AudioBus::Raw(ZarnBus::Master) * ZARN_AudioBus::Raw(ZarnBus::Music);
    // The volume still fades to 0 when muted rather than stopping, so the track runs on and can
    // fade back in.
    Fade(*track, muted ? 0 : TRACK_GAIN.ValueOr(trackId, BASE_VOL) * DuckFactor() * buses);
    if (trace.IsDue(Time::Now())) {
        ZARN_AudioMix::Trace("#MUS:S" + trackId + ":TRACK", track->Volume(), 1);
    }
}

void ZARN_Music::MixStems() {
    // Read anew here, so the stems follow the view even when Intercept is not called again.
    battle = Stage::IsShowing(Stage::View::Battle);
    // Asked once before the loop, so that the rows of all stems come from the same update.
    const bool traced = trace.IsDue(Time::Now());
    const float gain =
        PIECE_GAIN.ValueOr(piece, 1) * BASE_VOL * DuckFactor() * ZARN_AudioBus::V(ZarnBus::Music);
    const StemLevels target = StemTargets();
    for (std::size_t stem = 0; stem < src.size(); ++stem) {
        if (traced) {
            ZARN_AudioMix::Trace("#MUS:" + piece + ":" + LAYERS[stem], src[stem]->Volume(), 1);
        }
        Fade(*src[stem], gain * target[stem]);
    }
}

ZARN_Music::StemLevels ZARN_Music::StemTargets() const {
    constexpr double kHeroicShare = 0.5;
    constexpr float kDrumsAfterSeconds = 4;
    constexpr float kTenseHealth = 0.4f;
    // Only piece C in a battle is layered; otherwise the stems play at full level.
    if (piece != "C" || !battle) {
        return {1, 1, 1, 1, 1};
    }
    const BattleMood mood = ReadBattleMood();
    const bool heroic = Time::Now() < heroicUntil || mood.destroyed > kHeroicShare;
    const float melody = heroic ? 1 : 0.55f;
    const float percussion = mood.seconds > kDrumsAfterSeconds ? 1 : 0;
    const float tension = mood.heroHealth < kTenseHealth ? 1 : 0.25f;
    // At the start of a calm battle this is {1, 0.55, 0, 0.25, 0}. After 4 s the percussion joins,
    // and a heroic moment raises the melody and the last stem to 1.
    return {1, melody, percussion, tension, heroic ? 1.0f : 0.0f};
}

float ZARN_Music::DuckFactor() const {
    return Time::Now() < duckUntil ? kDucked : 1;
}

void ZARN_MusicDuck::Ensure() {
    if (!inst) {
        inst = CreatePersistent<ZARN_MusicDuck>("~ZARN_MusicDuck");
    }
}

void ZARN_MusicDuck::Duck(float seconds, float depth) {
    if (!MakesRoom()) {
        return;
    }
    Ensure();
    ++Ducks;
    // Taken before `duckUntil` is extended, or each duck would seem to be running. While one runs,
    // the deeper value wins: 0.4 during a duck to 0.6 gives 0.4, but 0.8 leaves it at 0.6. After
    // it has ended, the new depth applies as it is.
    const bool running = Time::Unscaled() <= inst->duckUntil;
    inst->duckDepth = running ? std::min(inst->duckDepth, depth) : depth;
    inst->duckUntil = std::max(inst->duckUntil, Time::Unscaled() + seconds);
    ZARN_Music::Duck(seconds);
}

void ZARN_MusicDuck::Update() {
    if (!SoundManager::instanse) {
        return;
    }
    // The base volume is read once per source, before this component first writes to it. Reading
    // it every frame would multiply the factor in again and again.
    if (source_ != SoundManager::instanse->musicSource) {
        source_ = SoundManager::instanse->musicSource;
        baseVol = source_->Volume();
    }
    const float level = Stage::IsShowing(Stage::View::Battle) ? BattleLevel() : HomeLevel();
    const float target = level * (Time::Unscaled() < duckUntil ? duckDepth : 1);
    // The times are for a full step of 1, and falling is ten times as fast as rising: a drop of
    // 0.3 takes 0.036 s, the way back 0.36 s.
    const float seconds = target < factor_ ? kFallSeconds : kRiseSeconds;
    factor_ = MoveTowards(factor_, target, Time::UnscaledDelta() / seconds);
    source_->SetVolume(factor_ * baseVol * ZARN_AudioBus::Raw(ZarnBus::Master) *
                       ZARN_AudioBus::Raw(ZarnBus::Music));
}

}  // namespace Orvessa::Keepwright
