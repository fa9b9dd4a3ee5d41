/*
 * Saves numbered pictures while `dfCap` is set and logs how many there are. `DfCapture` has no end
 * of its own and shares ownership of the film.
 */
#include "autopilot/steps/frame_grabber.hpp"

#include "services/audio/audio_mix.hpp"

namespace Orvessa::Keepwright {

FrameGrabber::FrameGrabber(Autopilot& run, std::string_view name)
    : run_(run),
      series_(run.PathFor(fmt::format("cap_{}", name)), {.digits = 5, .jpegQuality = 85}) {}

void FrameGrabber::DfMark(std::string_view seg) const {
    run_.L("DF {} | frame {}", seg, dfFrame());
}

Steps DfCapture(std::shared_ptr<FrameGrabber> film) {
    constexpr float kStep = 1.0f / 30;
    const FixedStep step(kStep);
    while (true) {
        co_await EndOfFrame();
        if (!film->dfCap) {
            continue;
        }
        if (film->dfFrame() == 0) {
            // Marks picture 0 in the sound trace, just before that picture is taken.
            ZARN_AudioMix::Trace("#FRAME0", /*volume=*/0, /*pitch=*/1);
        }
        film->run_.Capture(film->series_);
    }
}

}  // namespace Orvessa::Keepwright
