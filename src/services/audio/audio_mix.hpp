#pragma once

#include <optional>
#include <string>

#include "engine/math/vectors.hpp"
#include "services/audio/sound_manager.hpp"
#include "services/audio/voices.hpp"

namespace Orvessa::Keepwright {

/// Turns named sound events into played clips: it thins out what is dense, far or unimportant, so
/// that callers need not. All its times are game time.
class ZARN_AudioMix {
public:
    static constexpr float GAIN = 0.6f;

    /// Callers that still have an older way to sound go through the mixer.
    static bool On();

    /// Builds the voices, once. The first event calls it.
    static void Init();

    /// Plays one clip of the set `evt` at a point of the 2D view, or drops it. With `screen` the
    /// caller has judged the distance itself.
    static void Event(const std::string& evt, Vec3 at, ZarnPrio priority, float volume,
                      float delay = 0, bool screen = false);
    /// Silences the voices; events that wait still come.
    static void StopAll();
    static const SoundSets::Clips& Set(const std::string& evt);

    /// The set for a placeholder name of the hero figure: none if there is no set, empty for
    /// silence.
    static std::optional<std::string> Remap(std::string_view old);
    static std::optional<std::string> RemapSk24(std::string_view old);

    /// The clang of reflected damage.
    static void OnReflect(Vec3 at);

    // ---- For the test tools

    /// A row of the table of sounds asked for.
    static void Log(std::string_view evt, int variant, ZarnPrio priority, float volume, float rel,
                    std::string_view result);
    static void Mark(std::string_view text);
    /// A row of the table of sounds played.
    static void Trace(std::string_view resPath, float volume, float pitch);
    /// Writes out the log.
    static void Flush();
    /// Writes out both.
    static void TraceFlush();
    static std::string Stats();

    static inline int Req = 0;
    static inline int Played = 0;
    static inline int DropConc = 0;    ///< too dense
    static inline int DropBudget = 0;  ///< no voice to be had
    static inline int DropOff = 0;     ///< off the screen
    static inline int Stolen = 0;
    static inline int Reflects = 0;
};

}  // namespace Orvessa::Keepwright
