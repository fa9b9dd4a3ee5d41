// What the two scenarios of the charged crescent have in common.
#pragma once

#include "autopilot/steps/crescent_counts.hpp"
#include "autopilot/steps/presentation_film.hpp"
#include "data/unit.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

class CrescentTrial {
public:
    /// Without the hero or the skill the run ends as failed. `name` begins its lines.
    CrescentTrial(Autopilot& run, const Data::Unit& hero, std::string_view name);

    /// Keeps the hero fighting until the skill is ready, then aims at the nearest building.
    Steps Prepare();
    /// Gives whether the HUD let it through.
    bool Press() const;
    /// Sent past the HUD's own check, for the server to refuse.
    void Force() const;
    /// A press in each of so many frames.
    Steps PressEachFrame(int times) const;

    /// The end, with its traces.
    Steps End();

    CrescentCounts Counts() const { return CrescentCounts::Now(slot); }
    /// Casts that no player asked for.
    std::string AutoCasts() const;

    const int slot;
    PresentationFilm film;

private:
    Autopilot& run_;
    Vec2 direction_{1, 0};
};

}  // namespace Orvessa::Keepwright
