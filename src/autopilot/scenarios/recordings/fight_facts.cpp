/*
 * Reads hits and frames from the running simulation, if there is one, and finds the hero's figure.
 */
#include "autopilot/scenarios/recordings/fight_facts.hpp"

#include "autopilot/steps/battle_probes.hpp"

namespace Orvessa::Keepwright {

Wait UntilHeroHits(int hits, float seconds) {
    // A missing simulation ends the wait too, since it can bring no more hits.
    return UntilOrAfter(seconds, [hits] { return !Probe::Sim() || Probe::HeroHits() >= hits; });
}

int CastHits() {
    return Probe::Sim() ? Probe::Sim()->stats.zarnCastHits : -1;
}

int SimFrame() {
    return Probe::Sim() ? Probe::Sim()->frameCount : -1;
}

Handle<ZARN_Char3D> NeedFigure(Autopilot& run, std::string_view name) {
    const Handle<ZARN_Char3D> figure = ZARN_Char3D::Hero();
    // The empty handle is still returned, so the caller has to check it.
    if (!figure) {
        run.Fail("{}: khong co 3D", name);
    }
    return figure;
}

std::string Precise(float seconds) {
    return Format::Number(seconds, "0.000");
}

}  // namespace Orvessa::Keepwright
