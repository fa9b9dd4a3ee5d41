#include "autopilot/scenarios/combat/swing_film.hpp"

#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/hud.hpp"
#include "engine/scene/time.hpp"
#include "heroes/blade/trace_log.hpp"
#include "heroes/figure/char_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The table alone: no pictures, and the clock runs as it did.
constexpr OnWhenOne OnlyTable{"-zarncombonocap"};

constexpr int kFramesPerSecond = 30;

}  // namespace

SwingFilm::SwingFilm(Autopilot& run, std::string_view columns, FrameSeries::Style style)
    : run_(run),
      folder_(run.PathFor("combo_battle")),
      pictures_(folder_, std::move(style)),
      table_(fmt::format("fi,t,{},time\n", columns)),
      began_(Time::Now()) {
    SliceCsv.Clear();
    if (!OnlyTable()) {
        step_.emplace(1.0f / kFramesPerSecond);
    }
}

void SwingFilm::TakePicture() {
    if (step_) {
        run_.Capture(pictures_);
    }
}

void SwingFilm::AddRow(std::string_view values) {
    table_ += fmt::format("{},{},{},{}\n", frames_++, Format::Number(Elapsed(), "0.000"), values,
                          Format::Number(Time::Now(), "0.000"));
}

void SwingFilm::End() {
    step_.reset();
    run_.Save(folder_ / "timing.csv", table_);
    run_.Save(folder_ / "slice.csv", SliceCsv.Text());
}

float SwingFilm::Elapsed() const {
    return Time::Now() - began_;
}

bool SwingFilm::HasFilmed(float seconds) const {
    return step_ ? frames_ >= RoundToInt(seconds * kFramesPerSecond) : Elapsed() >= seconds;
}

Steps AwaitPlainBlows(Autopilot& run, Data::Unit hero, int blows, std::string_view name) {
    constexpr float kPatience = 15;
    co_await SwitchAutoCastsOff(run, std::move(hero));
    co_await UntilOrAfter(
        kPatience, [blows] { return !Probe::Sim() || Probe::Sim()->stats.zarnHeroHits >= blows; });
    if (!ZARN_Char3D::Hero()) {
        run.Abort("{}: khong co 3D", name);
    }
}

}  // namespace Orvessa::Keepwright
