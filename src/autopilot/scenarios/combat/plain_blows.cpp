#include "autopilot/recording/filmed_table.hpp"
#include "autopilot/scenarios/combat/phases.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/fingers.hpp"
#include "autopilot/steps/hud.hpp"
#include "data/army.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/combo_phrases.hpp"
#include "heroes/attack/mx_numbers.hpp"
#include "heroes/blade/trace_log.hpp"
#include "heroes/figure/char_3d.hpp"

namespace Orvessa::Keepwright {
using namespace ComboStats;
namespace {

using Probe::HeroHits;

/// Films the hero's swings, with a row of the table for each frame.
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

/// The table alone: no pictures, and the clock runs as it did.
constexpr OnWhenOne OnlyTable{"-zarncombonocap"};

FilmedTable::Look WithPictures(FilmedTable::Look look) {
    look.pictures = !OnlyTable();
    return look;
}

SwingFilm::SwingFilm(Autopilot& run, std::string_view columns, FilmedTable::Look look)
    : film_(run, "combo_battle", fmt::format("t,{},time", columns), WithPictures(look)),
      began_(Time::Now()) {
    SliceCsv.Clear();
}

void SwingFilm::AddRow(std::string_view values) {
    film_.Add(fmt::format("{},{},{}", Format::Number(Elapsed(), "0.000"), values,
                          Format::Number(Time::Now(), "0.000")));
}

void SwingFilm::End() {
    film_.End();
    film_.Save("slice.csv", SliceCsv.Text());
}

float SwingFilm::Elapsed() const {
    return Time::Now() - began_;
}

bool SwingFilm::HasFilmed(float seconds) const {
    return OnlyTable() ? Elapsed() >= seconds
                       : film_.Count() >= RoundToInt(seconds * FilmedTable::kFramesPerSecond);
}

/// Leaves the hero only its plain blows, and waits until it has landed that many. Without a 3D
/// figure the run ends as failed; `name` begins the line.
Steps AwaitPlainBlows(Autopilot& run, Data::Unit hero, int blows, std::string_view name) {
    constexpr float kPatience = 15;
    co_await SwitchAutoCastsOff(run, std::move(hero));
    co_await UntilOrAfter(
        kPatience, [blows] { return !Probe::Sim() || Probe::Sim()->stats.zarnHeroHits >= blows; });
    if (!ZARN_Char3D::Hero()) {
        run.Abort("{}: khong co 3D", name);
    }
}

/// Blows since the film began: those of the simulation, and those that the figure has shown.
struct Blows {
    int simulated = Probe::Sim() ? Probe::Sim()->stats.zarnHeroHits : -1;
    int phrasesB = CbHits0;
    int phrasesN1 = CbHits1;
    int requests = CbRequests;

    Blows Since(const Blows& before) const {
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

/// Sends the hero on whenever it has nothing left to strike.
class Taskmaster {
public:
    /// Every frame with a living hero. Gives the building of a new order, or -1.
    int Tick(const Battle& battle);
    int cmds = 0;

private:
    bool IsIdle(const Battle& battle) const;

    int lastHits_ = HeroHits();
    float lastHitT_ = Time::Now();
    float lastCmdT_ = -99;
};

bool Taskmaster::IsIdle(const Battle& battle) const {
    constexpr float kLongestPause = 2.2f;
    return !Probe::McAlive(battle._units[battle.ZarnHeroIndex()].target) ||
           Time::Now() - lastHitT_ > kLongestPause;
}

int Taskmaster::Tick(const Battle& battle) {
    constexpr float kBetweenOrders = 2;
    if (std::exchange(lastHits_, HeroHits()) != HeroHits()) {
        lastHitT_ = Time::Now();
    }
    if (!IsIdle(battle) || Time::Now() - lastCmdT_ <= kBetweenOrders) {
        return -1;
    }
    const int building = MxNearestAlive(battle);
    if (building >= 0) {
        TestPort::RawCmd({.type = Data::ZarnCmdType::kAttack, .slot = 0, .b = building});
        lastCmdT_ = Time::Now();
        ++cmds;
    }
    return building;
}

std::string RowOf(int hits, int ordered) {
    const int target = Probe::HeroU()->target;
    return fmt::format("{},{},{},{}", hits, target, Probe::KindOf(target),
                       ordered >= 0 ? fmt::format("ATTACK_{}", ordered) : "");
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
        if (std::exchange(lastBlow, now.simulated) != now.simulated) {
            CbLog.AppendLine(fmt::format("#SIMHIT,{}", Format::Number(Time::Now(), "0.000")));
        }
        film.AddRow(RowOf(now.Since(before)));
    }
    film.End();
    run.Save(run.PathFor("combo_battle") / "combo.csv", CbLog.Text());

    const Blows since = Blows().Since(before);
    run.L(
        "COMBO xong {}s | don mo phong {} | yeu cau 3D {} | B {} N1 {} | dem {} muon {} noi {} ve "
        "thu {} | combo {}{}",
        Format::Number(seconds), since.simulated, since.requests, since.phrasesB, since.phrasesN1,
        CbBuffered, CbLate, CbChains, CbStops, ComboOptions::CHAIN() ? "MOI" : "CU", ModularStat());
}

Steps MxSpamBattle(Autopilot& run, Data::Unit hero) {
    const int want = ToInt(run.NumberOption("-zarnmxspamn", 55));
    const float longest = run.NumberOption("-zarnmxspamsec", 85);
    co_await AwaitPlainBlows(run, std::move(hero), 1, "MXSPAM");
    SwingFilm film(run, "heroHits,target,targetId,cmd", {.digits = 4, .jpegQuality = 85});
    const int hitsBefore = HeroHits();
    const auto landed = [hitsBefore] { return HeroHits() - hitsBefore; };
    Taskmaster taskmaster;
    while (film.Elapsed() < longest && Probe::Sim() && !Probe::Sim()->end && landed() < want) {
        co_await EndOfFrame();
        if (Probe::HeroU() == nullptr || !Probe::HeroU()->IsAlive()) {
            run.L("MXSPAM: nhan vat nga / mat sau {} nhat", landed());
            break;
        }
        const int ordered = taskmaster.Tick(*Probe::Sim());
        if (ordered >= 0) {
            run.L("MXSPAM lenh danh {} ({}) sau {} nhat", ordered, Probe::KindOf(ordered),
                  landed());
        }
        film.AddRow(RowOf(landed(), ordered));
    }
    const float seconds = film.Elapsed();
    film.End();
    run.L("MXSPAM xong {} nhat mo phong trong {} s | lenh {} | MX {} | {}",
          Probe::Sim() ? landed() : -1, Format::Number(seconds, "0.0"), taskmaster.cmds,
          MxStats::MxStat(), MxStats::MxPerfStat());
}

}  // namespace Orvessa::Keepwright
