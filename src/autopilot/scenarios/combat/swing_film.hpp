// Films the hero's blows: a picture and a row for every frame, in the folder "combo_battle".
#pragma once

#include "autopilot/recording/filmed_table.hpp"
#include "data/unit.hpp"

namespace Orvessa::Keepwright {

class SwingFilm {
public:
    /// While it lives, every frame lasts a thirtieth of a second, unless "-zarncombonocap 1" leaves
    /// the pictures out and the clock alone. `columns` lie between "fi,t" and "time".
    SwingFilm(Autopilot& run, std::string_view columns, FilmedTable::Look look);

    /// At the end of a frame, with the values of its columns.
    void AddRow(std::string_view values);
    /// Saves the table, and what the blades have traced since this was made.
    void End();

    float Elapsed() const;
    /// So many seconds are on film.
    bool HasFilmed(float seconds) const;

private:
    FilmedTable film_;
    const float began_;
};

/// Leaves the hero only its plain blows, and waits until it has landed that many. Without a 3D
/// figure the run ends as failed; `name` begins the line.
Steps AwaitPlainBlows(Autopilot& run, Data::Unit hero, int blows, std::string_view name);

}  // namespace Orvessa::Keepwright
