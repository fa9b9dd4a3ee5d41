/*
 * Records a town as numbered pictures with a table row beside each, and measures what the frames
 * cost. The caller makes a CityFilm, awaits Frame once per pass of its loop, and calls End when
 * done. With filming switched off, Frame just waits for the next frame, while the probe still
 * measures and End still saves the table, then with nothing but its heading.
 */
#include "autopilot/scenarios/town_life/city_film.hpp"

#include "engine/scene/time.hpp"
#include "home/hero/home_hero.hpp"
#include "home/villagers/city_life.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/fire/w3d_fx.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Saves pictures, and a line of the table for each.
constexpr OnWhenOne Films{"-zarnperfcap", true};

/// Films only each Nth frame.
constexpr IntegerOption FrameInterval{"-zarncitycapevery", 1};

// The order must match the values in Row; the caller's columns follow these.
constexpr std::string_view kCrowdColumns =
    "fi,t,alert,hidden,near,mid,far,flee,sheltered,work,carry";

}  // namespace

// The probe is given the member tag_, because the parameter has already been moved from. An
// interval below 1 is raised to 1, since Frame divides by it.
CityFilm::CityFilm(Autopilot& run, std::string tag, std::string kind, std::string_view columns)
    : run_(run),
      tag_(std::move(tag)),
      kind_(std::move(kind)),
      interval_(std::max(FrameInterval(), 1)),
      probe_(ZARN_PerfProbe::Begin(tag_)),
      table_(fmt::format("{},{}\n", kCrowdColumns, columns)),
      began_(Time::Now()) {
    constexpr float kStep = 1.0f / 30;
    if (Films()) {
        step_.emplace(kStep);
        pictures_.emplace(run.PathFor("cap_" + tag_),
                          FrameSeries::Style{.digits = 4, .jpegQuality = 82});
    }
}

float CityFilm::Elapsed() const {
    return Time::Now() - began_;
}

bool CityFilm::IsStatusDue() {
    // Starting from -1, the first call is due at once, even at time 0.
    if (Elapsed() - lastStatus_ < 1) {
        return false;
    }
    lastStatus_ = Elapsed();
    return true;
}

Steps CityFilm::Frame(std::string values) {
    if (!pictures_) {
        co_await NextFrame();
        co_return;
    }
    co_await EndOfFrame();
    // Counts from 0, so the first frame is filmed: an interval of 3 takes frames 0, 3 and 6.
    if (frames_++ % interval_ != 0) {
        co_return;
    }
    table_ += Row(values);
    run_.Capture(*pictures_);
}

std::string CityFilm::Row(std::string_view values) const {
    const CityCensus& census = ZARN_CityLife::Census();
    const auto in = [&](St state) { return census.StateCount.ValueOr(state); };
    return fmt::format("{},{},{},{},{},{},{},{},{},{},{},{}\n", pictures_->Count(),
                       Format::Number(Elapsed(), "0.000"), Data::ToString(ZARN_CityLife::Level()),
                       census.NHidden, census.NNear, census.NMid, census.NFar, in(St::FLEE),
                       in(St::SHELTERED), in(St::WORK), in(St::CARRY), values);
}

void CityFilm::End() {
    // Gives up the fixed time step before the slow work of saving.
    step_.reset();
    run_.Save(run_.PathFor(fmt::format("{}_{}.csv", kind_, tag_)), table_);
    const CityCounts& city = ZARN_W3DCity::Current().counts;
    run_.L(
        "PERF {} | dan {} | tris dan ~{} | cong trinh {}+{} decor, tris ~{} | cay {} (~{} tris) "
        "| fx song {} | nhan vat di {} m | khung {}",
        probe_->End(run_.outDir), ZARN_CityLife::Count(), CivFigure::StatTris, city.StatBuildings,
        city.StatDecor, city.StatTris, city.StatVeg, city.StatVegTris, ZARN_W3DFx::Live,
        Format::Number(ZARN_HomeHero::Walked, "0"), pictures_ ? pictures_->Count() : 0);
}

}  // namespace Orvessa::Keepwright
