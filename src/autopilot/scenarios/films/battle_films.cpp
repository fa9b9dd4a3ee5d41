/*
 * Takes the game from home into a stronghold battle and records it as a film, with an optional
 * film of the town first. FilmStronghold is the whole route; ContentBattle films a battle that is
 * already under way. BattleFilm runs the recording frame by frame: its director chooses the
 * camera's shot from the state of the fight, and the director's counters feed both the shot log
 * and the closing report. Hero and army are sent out before filming starts, because the director
 * takes the hero's place and the cast count when it is constructed.
 */
#include "autopilot/scenarios/films/battle_films.hpp"

#include <algorithm>

#include "autopilot/recording/battle_director.hpp"
#include "autopilot/recording/content_recorder.hpp"
#include "autopilot/recording/golden_stills.hpp"
#include "autopilot/scenarios/combat/run_combat.hpp"
#include "autopilot/scenarios/films/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/hud.hpp"
#include "base/battle_pieces.hpp"
#include "battle/screen/ui_battle.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "session/slice_client.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Game seconds that the film lasts, if the battle does.
constexpr NumberOption FilmSeconds{"-zarnctsec", 24};

/// The zooms of the fight and of the hero.
constexpr NumberOption WideZoom{"-zarnwide", 6.4f};
constexpr NumberOption MediumZoom{"-zarnmed", 4.6f};

std::optional<Vec3> HeroPlace() {
    const Handle<Node> hero = Stage::HeroNode();
    return hero ? std::optional(hero->Position()) : std::nullopt;
}

// The mean position of the troops, so two at x 2 and x 6 give x 4. Without troops there is no
// place, which also avoids a division by zero.
std::optional<Vec3> ArmyPlace() {
    const std::vector<Handle<BattleUnit>> troops = FindAll<BattleUnit>();
    Vec3 sum(0.0f);
    for (const Handle<BattleUnit>& troop : troops) {
        sum += troop->GetNode()->Position();
    }
    return troops.empty() ? std::nullopt : std::optional(sum / static_cast<float>(troops.size()));
}

// Zero while there is no simulation to ask.
int Casts() {
    return Probe::Sim() ? Probe::Sim()->stats.zarnCastOk : 0;
}

/// One film of a fight.
class BattleFilm {
public:
    explicit BattleFilm(Autopilot& run) : run_(run) {}

    Steps Play();

private:
    std::string FilmName() const { return "battle_" + tag; }
    float Elapsed() const { return Time::Now() - began_; }
    BattleMoment Moment() const;
    void SendSecondWave();
    void Direct();
    Steps TakeStills();
    void Report();
    /// Notes in the shot log what the film shows from here on.
    void Note(std::string_view kind, float zoom);

    Autopilot& run_;
    const std::string tag = BattleTag();
    // Must stay above director_, which is built from it: members are initialised in the order of
    // their declaration.
    const BattleDirector::Plan plan_{FilmSeconds(), WideZoom(), MediumZoom()};
    // Reads the battle at construction. Without a hero on the field, the cell (22, 14) stands in
    // for its place.
    BattleDirector director_{plan_, HeroPlace().value_or(Cell(22, 14)), Casts()};
    BattleStills stills_;
    bool waveSecond = false;
    // Set by Play when recording begins; Elapsed means nothing before that.
    float began_ = 0;
};

// The panels are hidden and the camera is cut to its first shot a frame before recording begins,
// so the film does not open on the old view. The loop ends at the planned length or with the
// battle, whichever comes first, and the panels return only after the recorder has finished.
Steps BattleFilm::Play() {
    HudVisible(/*show=*/false, /*worldToo=*/false);
    CutTo(director_.Shot());
    co_await NextFrame();
    ZARN_ContentRecorder::Begin(FilmFile(run_, FilmName()));
    began_ = Time::Now();
    Note("WIDE_TACTICAL", plan_.wide);
    while (Elapsed() < plan_.seconds && InBattle()) {
        SendSecondWave();
        Direct();
        if (Autopilot::Golden()) {
            co_await TakeStills();
        }
        co_await NextFrame();
    }
    co_await ZARN_ContentRecorder::End();
    Report();
    HudVisible(/*show=*/true, /*worldToo=*/false);
}

BattleMoment BattleFilm::Moment() const {
    return {.time = Elapsed(),
            .step = Time::Delta(),
            .hero = HeroPlace(),
            .army = ArmyPlace(),
            .casts = Casts()};
}

// Due after 35% of the planned length, which is 8.4 s of the default 24. The flag is set first so
// that later frames do not send it again. The steps are handed to Run instead of being awaited, so
// filming goes on while the troops are placed.
void BattleFilm::SendSecondWave() {
    constexpr float kShareBefore = 0.35f;
    if (!waveSecond && Elapsed() > plan_.seconds * kShareBefore) {
        waveSecond = true;
        run_.Run(DeployMixedArmy(run_, /*ofEach=*/2));
        Note("WAVE2", director_.Shot().zoom);
    }
}

void BattleFilm::Direct() {
    // Follow may start a close shot and then raises medShots. Comparing the count before and after
    // the call notes each such shot once, not in every frame it lasts.
    const int before = director_.medShots;
    Aim(director_.Follow(Moment()));
    if (director_.medShots > before) {
        Note("MEDIUM_SKILL", plan_.medium);
    }
    // Again in every frame, since a battle opens panels.
    HudVisible(/*show=*/false, /*worldToo=*/false);
}

Steps BattleFilm::TakeStills() {
    // An empty name means that no still is due in this frame.
    const std::string name(stills_.Due(Elapsed(), director_.onHero));
    if (!name.empty()) {
        co_await GoldenShot(run_, tag, name);
        co_await NextFrame();
    }
}

void BattleFilm::Report() {
    if (Autopilot::Golden()) {
        run_.L("GOLDEN TRAN {} | anh {}/4", tag, stills_.gStage);
    }
    FlushShots(run_, tag);
    const float close = director_.medTime;
    // The percentage is the share of close shots: 6 s of a 24 s film give 25. The divisor is at
    // least one second, so a battle that ends at once cannot divide by zero.
    run_.L("CONTENT TRAN {} | {} s | can vua {} lan, {} s ({}%) | ra chieu {}", tag,
           Format::Number(Elapsed(), "0.0"), director_.medShots, Format::Number(close, "0.0"),
           Format::Number(close * 100 / std::max(Elapsed(), 1.0f), "0"), Casts());
}

// Stamped with the recorder's own seconds, not with Elapsed, so the entries follow the clock of
// the film.
void BattleFilm::Note(std::string_view kind, float zoom) {
    ShotLog(run_, FilmName(), ZARN_ContentRecorder::Seconds(), kind, zoom);
}

/// The player's troops, of which each kind has one card. The hero goes by itself.
std::vector<Data::UnitID> KindsToDeploy() {
    std::vector<Data::UnitID> kinds;
    for (const Handle<UI_BattleUnit>& card : UI_Battle::instanse->bar.units) {
        if (card->id != Data::UnitID::chuongmon) {
            kinds.push_back(card->id);
        }
    }
    // Sorted by id, so the order of the cards in the bar does not change which kind lands where.
    std::ranges::sort(kinds);
    return kinds;
}

/// Two rows of 22, which are filled over and over.
Int2 LandingCell(int place) {
    constexpr int kRowLength = 22;
    // Division and remainder go from left to right: place 21 is (34, 10), 22 starts the second row
    // at (13, 9), and 44 is back at (13, 10).
    return {13 + place % kRowLength, 10 - place / kRowLength % 2};
}

/// Which stronghold is filmed.
constexpr IntegerOption FilmedStage{"-zarnctstage", 1};

/// The town is filmed before the fight.
constexpr OnWhenOne FilmsVillage{"-zarnctvillage", true};

/// Tells the log of one run from that of another.
constexpr TextOption RunTag{"-zarntag", "co"};

// Any stage below 2 takes the march to the first stronghold; higher ones are requested by number
// and then waited for.
Steps EnterStage(Autopilot& run, int stage) {
    co_await OpenStrongholds(run, 1);
    co_await Seconds(0.6f);
    if (stage < 2) {
        co_await MarchOn(run, 1);
    } else {
        // Its button may be locked; the server decides.
        ZARN_SliceClient::OpenStage(stage);
        run.L("XUAT QUAN cu diem {} (CONTENT)", stage);
        co_await AwaitStronghold(run);
    }
    co_await Seconds(1.2f);
}

Steps FilmVillageAndFight(Autopilot& run) {
    // From the first still to the last.
    std::optional<FixedStep> step;
    // The optional is declared outside this block so that the fixed step lasts until the function
    // ends; an object made inside would be gone at the closing brace.
    if (Autopilot::Golden()) {
        step.emplace(kGoldenStep);
    }
    if (FilmsVillage()) {
        co_await ContentVillage(run);
    }
    co_await SendHero(run);
    co_await DeployMixedArmy(run, /*ofEach=*/1);
    co_await ContentBattle(run);
}

}  // namespace

Steps ContentBattle(Autopilot& run) {
    BattleFilm film(run);
    co_await film.Play();
}

// Goes through the kinds one at a time, selecting each before placing it. The count of places runs
// on across kinds, so three kinds with two of each fill x 13 to 18 of the first row. Every call
// starts again at place 0, so a second wave uses the cells of the first.
Steps DeployMixedArmy(Autopilot& run, int ofEach) {
    const std::vector<Data::UnitID> kinds = KindsToDeploy();
    int placed = 0;
    for (const Data::UnitID kind : kinds) {
        UI_Battle::instanse->UnitSelected(kind);
        // A kind ends early when the battle is over or when no card is selected any more, shown by
        // a negative selectedUnit.
        for (int i = 0; i < ofEach && InBattle() && UI_Battle::instanse->bar.selectedUnit >= 0;
             ++i) {
            const Int2 cell = LandingCell(placed);
            UI_Battle::instanse->PlaceUnit(cell.x, cell.y);
            ++placed;
            co_await Seconds(0.12f);
        }
    }
    run.L("CONTENT quan tron: {} | loai {}", placed,
          JoinEach(kinds, ",", [](Data::UnitID kind) { return Data::ToString(kind); }));
}

Steps FilmStronghold(Autopilot& run) {
    co_await LeaveHome(run);
    co_await EnterStage(run, FilmedStage());
    ReportHero(run);
    co_await FilmVillageAndFight(run);
    co_await EndBattle(run, RunTag());
}

}  // namespace Orvessa::Keepwright
