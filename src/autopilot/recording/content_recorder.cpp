#include "autopilot/recording/content_recorder.hpp"

#include "autopilot/driver/autopilot.hpp"
#include "autopilot/driver/slowed_clock.hpp"
#include "core/clock.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "core/numbers.hpp"
#include "engine/audio/audio_listener.hpp"
#include "engine/platform/screen.hpp"
#include "engine/platform/window.hpp"
#include "engine/scene/registry.hpp"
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
    clip_ = std::make_unique<Clip>(path, format_);
    if (KeepsRealClock()) {
        clip_->fillsGaps = true;
        StartSound();
    } else {
        step_.emplace(1.0f / static_cast<float>(format_.fps));
    }
    Window::ShowPointer(false);
    on = true;
    t0Real = Clock::Seconds();
    LogBegin();
    Run(Grab());
}

void ZARN_ContentRecorder::StartSound() {
    const Handle<AudioListener> listener = FindFirst<AudioListener>();
    if (!listener) {
        Log::Info("[CONTENTREC] khong co AudioListener");
        return;
    }
    tap = listener->GetNode()->Add<ZARN_RecAudioTap>();
    tap->Open(std::filesystem::path(path).replace_extension(".wav"));
}

Steps ZARN_ContentRecorder::Grab() {
    while (true) {
        co_await EndOfFrame();
        if (!on) {
            co_return;
        }
        // Or the pixels would cost the game whole seconds.
        const SlowedClock stopped(0);
        if (const int due = FramesDue(); due > 0) {
            dupes += due - 1;
            frames += due;
            clip_->Add(due);
        } else {
            clip_->Drain();
        }
        dropped = clip_->dropped;
    }
}

int ZARN_ContentRecorder::FramesDue() const {
    if (step_) {
        return 1;
    }
    return FloorToInt((Clock::Seconds() - t0Real) * format_.fps) + 1 - frames;
}

Steps ZARN_ContentRecorder::StopRec() {
    if (!on) {
        co_return;
    }
    on = false;
    co_await NextFrame();
    const bool isWhole = Close();
    LogEnd();
    if (!isWhole) {
        throw std::runtime_error("[CONTENTREC] the film is not whole: " + path.string());
    }
}

bool ZARN_ContentRecorder::Close() {
    if (!clip_) {
        return true;
    }
    const SlowedClock stopped(0);
    if (tap) {
        tap->Close();
    }
    if (!step_) {
        Log::Info("[CONTENTREC] khung lap {}/{}", dupes, frames);
    }
    const bool isWhole = clip_->Finish();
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
    const std::uintmax_t bytes = std::filesystem::file_size(path, missing);
    const std::string size =
        missing ? "MISSING" : Format::Number(static_cast<double>(bytes) / 1e6, "0") + " MB";
    const double elapsed = Clock::Seconds() - t0Real;
    Log::Info(
        "[CONTENTREC] END {} | frames {} ({} s video) | dropped {} | real {} s -> render {} fps"
        " | size {}",
        path.string(), frames, Format::Number(Seconds(), "0.0"), dropped,
        Format::Number(elapsed, "0.0"), Format::Number(frames / std::max(elapsed, 0.01), "0.0"),
        size);
}

}  // namespace Orvessa::Keepwright
