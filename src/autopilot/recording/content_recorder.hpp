// Films what the game draws, without loss.
#pragma once

#include <filesystem>
#include <memory>
#include <optional>

#include "autopilot/driver/autopilot.hpp"
#include "autopilot/recording/video_clip.hpp"
#include "engine/scene/component.hpp"
#include "engine/scene/time.hpp"
#include "services/audio/audio_rec.hpp"

namespace Orvessa::Keepwright {

/// Records one clip after the other. Meanwhile each frame of the game lasts one frame of the film,
/// so that it plays at true speed however slow the machine is:
///
///     ZARN_ContentRecorder::Begin(FilmFile(run, "tour"));
///     co_await Tour(run);
///     co_await ZARN_ContentRecorder::End();
///
/// With `-zarnrecreal 1` the game keeps to the clock, frames are left out or repeated, and the
/// sound is saved beside the clip. In golden mode nothing is recorded.
class ZARN_ContentRecorder : public Component {
public:
    /// Null until the first clip.
    static inline Handle<ZARN_ContentRecorder> I;
    /// The last clip that was ended.
    static inline std::filesystem::path LastFile;

    /// Does nothing while a clip is recorded. Throws when the encoder cannot start.
    static void Begin(const std::filesystem::path& file);
    /// Completes the clip. Throws when it is not whole, which ends the phase as failed.
    static Steps End();

    static bool Recording() { return I && I->on; }
    /// Of this clip, or else of the last one.
    static int Frames() { return I ? I->frames : 0; }
    static int Dropped() { return I ? I->dropped : 0; }
    /// How long this clip, or else the last one, plays.
    static float Seconds();

private:
    void StartRec(const std::filesystem::path& file);
    /// Throws when the file of the sound cannot be made.
    void OpenSound();
    /// On the real clock, pictures and sound begin and end at the same moment.
    Steps StartClock();
    Steps Grab();
    /// Takes the last finished frame, as often as it is due.
    void Film();
    /// How many frames of the film that frame stands for.
    int FramesDue() const;
    Steps StopRec();
    void StopClock();
    /// Gives whether the film is whole.
    bool Close();
    /// Quitting completes the film too.
    void OnDestroyed() override { Close(); }

    void LogBegin() const;
    void LogEnd() const;

    bool on = false;
    std::filesystem::path path;
    VideoFormat format_;
    std::unique_ptr<VideoClip> clip_;
    std::optional<FixedStep> step_;  ///< none on the real clock
    Handle<ZARN_RecAudioTap> tap;
    int frames = 0;  ///< repeated ones too
    int dropped = 0;
    int dupes = 0;      ///< repetitions
    double t0Real = 0;  ///< when the clip began, by the machine's clock
    /// None until the real clock starts. The same as a frame's time, which the sound keeps to where
    /// there is no device for it.
    std::optional<float> filmedFrom_;
};

/// The folder of the films: `-zarnrecdir`, or "rec" in the output folder.
std::filesystem::path RecDir(const Autopilot& run);
/// The film of that name there. Whatever `name` holds, it stays one name.
std::filesystem::path FilmFile(const Autopilot& run, std::string_view name);

/// Notes that `file`, a film's name without folder and ending, shows this from second `t` on.
void ShotLog(Autopilot& run, std::string_view file, float t, std::string_view kind, float zoom);
/// Saves all rows so far as "shots_<tag>.csv" in the folder of the films.
void FlushShots(const Autopilot& run, std::string_view tag);

}  // namespace Orvessa::Keepwright
