// Films a phase beside it, with a line of the hero's state for each picture, so that what a player
// would have seen can be laid beside what the battle did. Also the traces that go with it.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {

/// The film runs for as long as this lives, and the frame under way is its last. Every frame lasts
/// a thirtieth of a second, unless "-zarnpanocap 1" leaves the pictures out and the clock alone.
class PresentationFilm {
public:
    /// The pictures are "cap_<phase>/f0000.jpg" and so on, with the table "frames.csv".
    explicit PresentationFilm(Autopilot& run);
    ~PresentationFilm() { reel_->paCap = false; }
    PresentationFilm(const PresentationFilm&) = delete;
    PresentationFilm& operator=(const PresentationFilm&) = delete;

    /// Names what happens from this frame on.
    void Mark(std::string event) { reel_->paEv = std::move(event); }
    /// Ends it, and waits until its table is written.
    Steps End();

private:
    struct Reel {
        std::string paEv = "BAT_DAU";
        bool paCap = true;
    };

    static Steps PaCapture(Autopilot& run, std::shared_ptr<const Reel> reel);

    const std::shared_ptr<Reel> reel_ = std::make_shared<Reel>();
};

// What the whole run has traced so far, each as a file of the phase.

/// "latency_<phase>.csv": each order on its way from the input to what is seen of it.
void SaveLatencies(Autopilot& run);
/// "sk24_<phase>.csv": the charged crescent.
void SaveCrescentLog(Autopilot& run);
/// "slice_<phase>.csv": the blade.
void SaveSliceTrace(Autopilot& run);

/// Films for as long as it is told to.
class FrameGrabber {
public:
    /// The pictures are "cap_<name>/f00000.jpg" and so on.
    FrameGrabber(Autopilot& run, std::string_view name);

    /// Logs how far the film has come.
    void DfMark(std::string_view seg) const;
    int dfFrame() const { return series_.Count(); }

    bool dfCap = false;  ///< frames are saved

private:
    friend Steps DfCapture(std::shared_ptr<FrameGrabber> film);

    Autopilot& run_;
    FrameSeries series_;
};

/// Run it beside the phase. From then on, every frame lasts a thirtieth of a second.
Steps DfCapture(std::shared_ptr<FrameGrabber> film);

}  // namespace Orvessa::Keepwright
