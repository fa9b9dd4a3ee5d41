// What the two scenarios of the charged crescent have in common.
#pragma once

#include "autopilot/steps/presentation_film.hpp"
#include "data/unit.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// What the HUD, the simulation and the hero's figure have counted of the skill.
struct CrescentCounts {
    int sent = 0;
    int accepted = 0;
    int refused = 0;
    int merged = 0;  ///< presses that joined a cast on its way
    int simulated = 0;
    int hits = 0;      ///< of all skills
    int hitLists = 0;  ///< shown
    int committed = 0;
    int released = 0;
    int impacts = 0;
    int cancelled = 0;
    int restarted = 0;
    int ignored = 0;  ///< presses for which the figure saw no reason to swing anew

    static CrescentCounts Now(int slot);
    CrescentCounts Since(const CrescentCounts& before) const;
};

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
