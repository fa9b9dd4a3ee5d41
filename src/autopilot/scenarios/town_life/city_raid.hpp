#pragma once

#include <string>

#include "autopilot/driver/autopilot.hpp"
#include "autopilot/recording/perf_probe.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "world3d/city/site.hpp"

namespace Orvessa::Keepwright {

/// The name of the run's files.
inline constexpr TextOption FilmTag{"-zarnperftag"};

/// While it lives, time advances by a thirtieth of a second a frame, unless nothing is filmed.
class CityFilm {
public:
    /// `kind` begins the table's name. `columns` are the caller's own, after the crowd's.
    CityFilm(Autopilot& run, std::string tag, std::string kind, std::string_view columns);

    /// Game seconds since the start.
    float Elapsed() const;
    /// True once a second.
    bool IsStatusDue();

    /// Waits a frame, and films it if it is its turn. `values` go into the caller's columns.
    Steps Frame(std::string values);
    /// Writes the table, and logs what the frames have cost. `town` tells what stood in them.
    void End(std::string_view town);

private:
    std::string Row(std::string_view values) const;

    Autopilot& run_;
    std::string tag_;
    std::string kind_;
    int interval_ = 1;  ///< frames for each picture
    std::optional<FixedStep> step_;
    std::optional<FrameSeries> pictures_;
    Handle<ZARN_PerfProbe> probe_;
    std::string table_;
    float began_ = 0;
    float lastStatus_ = -1;
    int frames_ = 0;
};

/// Living attackers.
int Enemies();
/// The alarm and the crowd in one line.
std::string CityStat();

/// The first site that is no decoration and whose type holds that text; null without one.
const Site* LifeSite(std::string_view type);
/// The middle of the buildings' footprints; the origin without any.
Vec2 MiddleOfSites();

}  // namespace Orvessa::Keepwright
