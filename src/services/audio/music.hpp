#pragma once

#include <array>
#include <string>

#include "core/periodic.hpp"
#include "engine/audio/audio_source.hpp"

namespace Orvessa::Keepwright {

/// The game's music: a full track for home and one for battle, or, by a launch option, a piece of
/// five stems whose mix follows the battle.
class ZARN_Music : public Component {
public:
    static constexpr std::array LAYERS{"BASE", "MELODY", "PERC", "TENSION", "HEROIC"};

    /// "wx" (the tracks), "auto" (stems), "a", "b", "c", "off" or "current".
    static std::string Mode();
    /// False when the sound manager is to play its own clip.
    static bool Intercept(bool isBattle);
    static Handle<ZARN_Music> Ensure();

    /// Lowers the music for some seconds of game time.
    static void Duck(float seconds);
    /// Brings in the heroic stem for some seconds of game time.
    static void HeroMoment(float seconds);

    /// Each fades in from silence, unless it is playing already.
    void PlayTrack(const std::string& id);
    void Play(const std::string& letter);
    void StopAll();

    static inline int Starts = 0;

private:
    using StemLevels = std::array<float, LAYERS.size()>;

    void OnCreated() override;
    void Update() override;
    void MixTrack();
    void MixStems();
    StemLevels StemTargets() const;
    float DuckFactor() const;

    static inline Handle<ZARN_Music> inst;

    Handle<AudioSource> track;
    std::array<Handle<AudioSource>, LAYERS.size()> src;
    std::string trackId;
    std::string piece;
    bool battle = false;
    float duckUntil = 0;
    float heroicUntil = 0;
    Periodic trace{.seconds = 0.5f};
};

/// Shapes the sound manager's own music: lower in battle than at home, and under loud moments.
class ZARN_MusicDuck : public Component {
public:
    static void Ensure();
    /// Lowers that music to `depth` for some seconds, and `ZARN_Music` by its own factor.
    static void Duck(float seconds, float depth);

    static inline int Ducks = 0;

private:
    void Update() override;

    static inline Handle<ZARN_MusicDuck> inst;

    float duckUntil = -1;  ///< in unscaled time
    float duckDepth = 1;
    float factor_ = 1;
    Handle<AudioSource> source_;
    float baseVol = 1;  ///< the source's volume when it was first seen
};

}  // namespace Orvessa::Keepwright
