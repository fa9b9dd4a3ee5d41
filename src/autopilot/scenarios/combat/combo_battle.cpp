/*
 * Films a fight and writes, frame by frame, the blows the simulation has counted beside those the
 * 3D figure's combo has shown. ComboBattle waits for plain blows, takes one snapshot as the
 * baseline, and then gives each row the counts since it. The combo log is cleared before filming
 * and saved after the film ends.
 */
#include "autopilot/scenarios/combat/phases.hpp"
#include "autopilot/scenarios/combat/swing_film.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/combo/combo_phrases.hpp"
#include "heroes/attack/modular/mx_stats.hpp"
#include "heroes/figure/char_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace ComboStats;

/// Blows since the film began: those of the simulation, and those that the figure has shown.
struct Blows {
    // These initialisers run on construction, so making a `Blows` is what reads the live counters;
    // -1 means there was no simulation to read.
    int simulated = Probe::Sim() ? Probe::Sim()->stats.zarnHeroHits : -1;
    int phrasesB = CbHits0;
    int phrasesN1 = CbHits1;
    int requests = CbRequests;

    Blows Since(const Blows& before) const {
        // With 12 hits before and 15 now this gives 3, while a missing simulation stays -1 and is
        // not subtracted from.
        return {.simulated = simulated < 0 ? -1 : simulated - before.simulated,
                .phrasesB = phrasesB - before.phrasesB,
                .phrasesN1 = phrasesN1 - before.phrasesN1,
                .requests = requests - before.requests};
    }
};

std::string RowOf(const Blows& since) {
    const Handle<ZARN_Char3D> figure = ZARN_Char3D::Hero();
    return fmt::format("{},{},{},{},{},{}",
                       Format::Number(figure ? figure->Rig().CoreT() : -1, "0.000"),
                       figure ? figure->Layers().combo->ComboStateName() : "-", since.simulated,
                       since.phrasesB, since.phrasesN1, since.requests);
}

/// What the modular hero's own swings have counted.
std::string ModularStat() {
    return HeroSwitches::MX_DOWN()
               ? fmt::format(" | MX {} | {}", MxStats::MxStat(), MxStats::MxPerfStat())
               : "";
}

}  // namespace

Steps ComboBattle(Autopilot& run, Data::Unit hero) {
    const float seconds = run.NumberOption("-zarncombosec", 8);
    co_await AwaitPlainBlows(run, std::move(hero), 2, "COMBO");
    CbLog.Clear();
    SwingFilm film(run, "coreT,state,heroHits,cbHitsB,cbHitsN1,requests", {.jpegQuality = 88});
    const Blows before;
    int lastBlow = before.simulated;
    while (!film.HasFilmed(seconds)) {
        co_await EndOfFrame();
        const Blows now;
        // `exchange` stores the new count and returns the old one, so a frame that takes the count
        // from 3 to 5 logs one line, not two.
        if (std::exchange(lastBlow, now.simulated) != now.simulated) {
            CbLog.AppendLine(fmt::format("#SIMHIT,{}", Format::Number(Time::Now(), "0.000")));
        }
        film.AddRow(RowOf(now.Since(before)));
    }
    film.End();
    run.Save(run.PathFor("combo_battle") / "combo.csv", CbLog.Text());

    const Blows since = Blows().Since(before);
    // CbBuffered, CbLate, CbChains and CbStops are printed as they stand, not as differences from
    // the baseline.
    run.L(
        "COMBO xong {}s | don mo phong {} | yeu cau 3D {} | B {} N1 {} | dem {} muon {} noi {} ve "
        "thu {} | combo {}{}",
        Format::Number(seconds), since.simulated, since.requests, since.phrasesB, since.phrasesN1,
        CbBuffered, CbLate, CbChains, CbStops, ComboOptions::CHAIN() ? "MOI" : "CU", ModularStat());
}

}  // namespace Orvessa::Keepwright
