/*
 * Records the hero's swings as a table, with pictures or without, and saves it beside the trace of
 * the blades. The trace is shared, so a film empties it at its start and `End` writes out what has
 * gathered since. `AwaitPlainBlows` readies the hero, and comes before the film so that the wait
 * is not on it.
 */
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

FilmedTable::Look WithPictures(FilmedTable::Look look) {
    look.pictures = !OnlyTable();
    return look;
}

}  // namespace

SwingFilm::SwingFilm(Autopilot& run, std::string_view columns, FilmedTable::Look look)
    : film_(run, "combo_battle", fmt::format("t,{},time", columns), WithPictures(look)),
      began_(Time::Now()) {
    SliceCsv.Clear();
}

void SwingFilm::AddRow(std::string_view values) {
    film_.Add(fmt::format("{},{},{}", Format::Number(Elapsed(), "0.000"), values,
                          Format::Number(Time::Now(), "0.000")));
}

void SwingFilm::End() {
    film_.End();
    film_.Save("slice.csv", SliceCsv.Text());
}

float SwingFilm::Elapsed() const {
    return Time::Now() - began_;
}

bool SwingFilm::HasFilmed(float seconds) const {
    // With pictures the frames are counted, not the clock: at 30 a second, 8 seconds are 240
    // frames.
    return OnlyTable() ? Elapsed() >= seconds
                       : film_.Count() >= RoundToInt(seconds * FilmedTable::kFramesPerSecond);
}

Steps AwaitPlainBlows(Autopilot& run, Data::Unit hero, int blows, std::string_view name) {
    constexpr float kPatience = 15;
    co_await SwitchAutoCastsOff(run, std::move(hero));
    // Also ends when the simulation is gone or after 15 seconds, so the caller cannot take the
    // blows for granted.
    co_await UntilOrAfter(
        kPatience, [blows] { return !Probe::Sim() || Probe::Sim()->stats.zarnHeroHits >= blows; });
    if (!ZARN_Char3D::Hero()) {
        run.Abort("{}: khong co 3D", name);
    }
}

}  // namespace Orvessa::Keepwright
