/*
 * Films one clip at a time through a coroutine that takes a picture at the end of each frame while
 * `on` is set. Normally `step_` fixes the game's time step, and each picture is filmed once. On
 * the real clock `step_` stays empty, and the time since `filmedFrom_` decides how often a picture
 * is repeated or whether it is left out. Ending clears `on`, waits a frame for the coroutine to
 * notice, and only then closes the clip and logs its figures.
 */
#include "autopilot/recording/content_recorder.hpp"

#include "autopilot/driver/driver.hpp"
#include "core/clock.hpp"
#include "core/files.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "core/numbers.hpp"
#include "engine/audio/audio_source.hpp"
#include "engine/platform/screen.hpp"
#include "engine/platform/window.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "services/quality/quality_settings.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Frames a second of the films.
constexpr IntegerOption FrameRate{"-zarnrecfps", 60, 0};

/// "ffv1", "x264rgb" or "nvenc".
constexpr TextOption Codec{"-zarnreccodec", "ffv1"};

/// Films keep to the real clock, and have sound.
constexpr OnWhenOne KeepsRealClock{"-zarnrecreal"};

// Clearing the lowest bit rounds an odd side down, so a screen of 1367x769 is filmed as 1366x768.
VideoFormat ChosenFormat() {
    // Encoders want even sides.
    const VideoFormat format{.width = Screen::Width() & ~1,
                             .height = Screen::Height() & ~1,
                             .fps = FrameRate(),
                             .codec = Codec()};
    if (format.fps <= 0) {
        throw std::runtime_error("-zarnrecfps must be a whole number above 0");
    }
    return format;
}

/// The folder of the films.
constexpr TextOption FilmFolder{"-zarnrecdir"};

}  // namespace

void ZARN_ContentRecorder::Begin(const std::filesystem::path& file) {
    if (!I) {
        I = CreatePersistent<ZARN_ContentRecorder>("~ZARN_ContentRecorder");
    }
    I->StartRec(file);
}

Steps ZARN_ContentRecorder::End() {
    if (I) {
        co_await I->StopRec();
    }
}

float ZARN_ContentRecorder::Seconds() {
    return I ? static_cast<float>(I->frames) / static_cast<float>(I->format_.fps) : 0;
}

void ZARN_ContentRecorder::StartRec(const std::filesystem::path& file) {
    if (on || Autopilot::Golden()) {
        return;
    }
    path = std::filesystem::absolute(file);
    frames = 0;
    dropped = 0;
    dupes = 0;
    format_ = ChosenFormat();
    // Held in a local until the sound is open too, so that a throw from either leaves `clip_` and
    // `on` as they were.
    auto clip = std::make_unique<VideoClip>(path, format_);
    if (KeepsRealClock()) {
        clip->fillsGaps = true;
        filmedFrom_.reset();
        OpenSound();
    } else {
        step_.emplace(1.0f / static_cast<float>(format_.fps));
    }
    clip_ = std::move(clip);
    Window::ShowPointer(false);
    on = true;
    t0Real = Clock::MachineSeconds();
    LogBegin();
    Run(Grab());
}

Steps ZARN_ContentRecorder::StartClock() {
    // What is drawn for the first time takes seconds, which would be missing from the film.
    clip_->WarmUp();
    co_await NextFrame();
    // StopRec may have run during the wait. Then `filmedFrom_` stays empty, which tells StopClock
    // to take no last picture.
    if (on) {
        filmedFrom_ = Time::Unscaled();
        if (tap) {
            tap->Listen();
        }
    }
}

void ZARN_ContentRecorder::OpenSound() {
    const Handle<AudioListener> listener = FindFirst<AudioListener>();
    if (!listener) {
        Log::Info("[CONTENTREC] khong co AudioListener");
        return;
    }
    tap = listener->GetNode()->Add<ZARN_RecAudioTap>();
    tap->Open(std::filesystem::path(path).replace_extension(".wav"));
}

Steps ZARN_ContentRecorder::Grab() {
    if (!step_) {
        co_await StartClock();
    }
    while (on) {
        co_await EndOfFrame();
        // Asked again because the recording may have ended while this waited for the end of the
        // frame.
        if (on) {
            Film();
        }
    }
}

void ZARN_ContentRecorder::Film() {
    // Or the pixels would cost the game whole seconds.
    const SlowedClock stopped(0);
    if (const int due = FramesDue(); due > 0) {
        // One of the frames due is the picture itself, so only the others count as repetitions.
        dupes += due - 1;
        frames += due;
        clip_->Add(due);
    } else {
        // Nothing is due when the game runs faster than the film, but pictures asked for earlier
        // still have to move on to the queue.
        clip_->Drain();
    }
    dropped = clip_->dropped;
}

int ZARN_ContentRecorder::FramesDue() const {
    if (step_) {
        return 1;
    }
    const float filmed = Time::Unscaled() - filmedFrom_.value();
    // The 1 is for the first frame, which is due at second 0. At 60 frames a second and 0.11 s,
    // floor(6.6) + 1 = 7 frames should exist; if 4 do, 3 are due.
    return FloorToInt(filmed * static_cast<float>(format_.fps)) + 1 - frames;
}

Steps ZARN_ContentRecorder::StopRec() {
    if (!on) {
        co_return;
    }
    // Cleared before anything is awaited, so that Grab takes no more pictures and a second End
    // returns at once.
    on = false;
    if (!step_) {
        StopClock();
    }
    // Lets Grab, which may still be waiting for the end of the frame, see that `on` is cleared
    // before Close takes the clip away.
    co_await NextFrame();
    const bool isWhole = Close();
    LogEnd();
    if (!isWhole) {
        throw std::runtime_error("[CONTENTREC] the film is not whole: " + path.string());
    }
}

void ZARN_ContentRecorder::StopClock() {
    // One more picture fills the film up to this moment, just before the sound is closed, so that
    // both end together.
    if (filmedFrom_) {
        Film();
    }
    if (tap) {
        tap->Close();
    }
    Log::Info("[CONTENTREC] khung lap {}/{}", dupes, frames);
}

bool ZARN_ContentRecorder::Close() {
    // Also reached from OnDestroyed, when the clip may have been closed already or never begun.
    if (!clip_) {
        return true;
    }
    const SlowedClock stopped(0);
    const bool isWhole = clip_->Finish();
    // Read after Finish, whose last draining can still drop frames, and before the clip is gone.
    dropped = clip_->dropped;
    clip_.reset();
    step_.reset();
    Window::ShowPointer(true);
    LastFile = path;
    return isWhole;
}

void ZARN_ContentRecorder::LogBegin() const {
    const QualitySettings& quality = Quality::Get();
    Log::Info(
        "[CONTENTREC] BEGIN {} | {}x{} @{} | codec {} | quality {} | AA {} | shadows {} dist {}"
        " | aniso {} | lodBias {} | tex mip {}",
        path.string(), format_.width, format_.height, format_.fps, format_.codec, quality.levelName,
        quality.antiAliasing, NameOf(quality.shadows), Format::Number(quality.shadowDistance),
        quality.anisotropic ? "Enable" : "Disable", Format::Number(quality.lodBias),
        quality.textureMipLimit);
}

void ZARN_ContentRecorder::LogEnd() const {
    std::error_code missing;
    // With an error code, a file that is not there is logged as MISSING instead of throwing before
    // StopRec can report the failure.
    const std::uintmax_t bytes = std::filesystem::file_size(path, missing);
    const std::string size =
        missing ? "MISSING" : Format::Number(static_cast<double>(bytes) / 1e6, "0") + " MB";
    // The rate below is that of the machine, not of the film: 240 frames in 8 s give 30. At least
    // 0.01 s is assumed, so that it never divides by zero.
    const double elapsed = Clock::MachineSeconds() - t0Real;
    Log::Info(
        "[CONTENTREC] END {} | frames {} ({} s video) | dropped {} | real {} s -> render {} fps"
        " | size {}",
        path.string(), frames, Format::Number(Seconds(), "0.0"), dropped,
        Format::Number(elapsed, "0.0"), Format::Number(frames / std::max(elapsed, 0.01), "0.0"),
        size);
}

std::filesystem::path RecDir(const Autopilot& run) {
    const std::string chosen = FilmFolder();
    return chosen.empty() ? run.outDir / "rec" : std::filesystem::path(chosen);
}

std::filesystem::path FilmFile(const Autopilot& run, std::string_view name) {
    return RecDir(run) / (Files::SafeName(name) + ".mkv");
}

void ShotLog(Autopilot& run, std::string_view file, float t, std::string_view kind, float zoom) {
    run.shotCsv += fmt::format("{},{},{},{}\n", Files::SafeName(file), Format::Number(t, "0.00"),
                               kind, Format::Number(zoom, "0.00"));
}

void FlushShots(const Autopilot& run, std::string_view tag) {
    const std::string name = Files::SafeName(fmt::format("shots_{}.csv", tag));
    // The rows are not cleared, so a later flush holds the earlier ones too.
    if (!Files::WriteText(RecDir(run) / name, run.shotCsv)) {
        Log::Error("[CONTENT] khong ghi duoc shots csv ({}) — Web / Android khong co duong dan PC",
                   name);
    }
}

}  // namespace Orvessa::Keepwright
