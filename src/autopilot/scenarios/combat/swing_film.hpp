// Films the hero's blows: a picture and a row for every frame, in the folder "combo_battle".
#pragma once

#include <optional>

#include "autopilot/driver/autopilot.hpp"
#include "data/unit.hpp"
#include "engine/scene/fixed_step.hpp"

namespace Orvessa::Keepwright {

class SwingFilm {
public:
    /// While it lives, every frame lasts a thirtieth of a second, unless "-zarncombonocap 1" leaves
    /// the pictures out and the clock alone. `columns` lie between "fi,t" and "time".
    SwingFilm(Autopilot& run, std::string_view columns, FrameSeries::Style style);

    /// At the end of a frame: the picture.
    void TakePicture();
    /// And the values of its columns.
    void AddRow(std::string_view values);
    /// Saves the table, and what the blades have traced since this was made.
    void End();

    float Elapsed() const;
    /// So many seconds are on film.
    bool HasFilmed(float seconds) const;

private:
    Autopilot& run_;
    const std::filesystem::path folder_;
    FrameSeries pictures_;
    std::optional<FixedStep> step_;  ///< only with pictures
    std::string table_;
    const float began_;
    int frames_ = 0;
};

/// Leaves the hero only its plain blows, and waits until it has landed that many. Without a 3D
/// figure the run ends as failed; `name` begins the line.
Steps AwaitPlainBlows(Autopilot& run, Data::Unit hero, int blows, std::string_view name);

}  // namespace Orvessa::Keepwright
