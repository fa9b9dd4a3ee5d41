/*
 * Small helpers for recordings that read the running battle, find the hero's figure, steer the
 * hero and format seconds. Battle readings go through Probe::Sim(), and each reader has its own
 * answer for when there is no battle.
 */
#include "autopilot/scenarios/recordings/opening.hpp"

#include "autopilot/steps/battle_probes.hpp"

namespace Orvessa::Keepwright {

// A battle that has gone also ends the wait, instead of using up the whole time.
Wait UntilHeroHits(int hits, float seconds) {
    return UntilOrAfter(seconds, [hits] { return !Probe::Sim() || HeroHits() >= hits; });
}

int HeroHits() {
    return Probe::Sim() ? Probe::Sim()->stats.zarnHeroHits : 0;
}

// Gives -1 without a battle, where HeroHits gives 0, so "no battle" differs from "no hits".
int CastHits() {
    return Probe::Sim() ? Probe::Sim()->stats.zarnCastHits : -1;
}

int SimFrame() {
    return Probe::Sim() ? Probe::Sim()->frameCount : -1;
}

Handle<ZARN_Char3D> NeedFigure(Autopilot& run, std::string_view name) {
    const Handle<ZARN_Char3D> figure = ZARN_Char3D::Hero();
    if (!figure) {
        run.Fail("{}: khong co 3D", name);
    }
    return figure;
}

// Only the direction counts: (3, 4) is sent as (600, 800). A vector of almost no length is sent as
// (0, 0), which avoids dividing by zero.
void Steer(Vec2 direction) {
    constexpr float kThousandths = 1000;
    const Vec2 way = Length(direction) > 0.00001f ? direction / Length(direction) : Vec2(0);
    TestPort::RawCmd({.type = Data::ZarnCmdType::kSteer,
                      .dx = RoundToInt(kThousandths * way.x),
                      .dy = RoundToInt(kThousandths * way.y)});
}

std::string Precise(float seconds) {
    return Format::Number(seconds, "0.000");
}

}  // namespace Orvessa::Keepwright
