// Films a town, and writes down beside it how its people are.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "autopilot/recording/perf_probe.hpp"
#include "engine/scene/fixed_step.hpp"
#include "launch/option.hpp"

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
    /// Writes the table, and logs what the frames have cost.
    void End();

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

}  // namespace Orvessa::Keepwright
