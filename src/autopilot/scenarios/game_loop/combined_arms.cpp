/*
 * Raids a town with a mixed army and logs how its defending hero and the troops fare. The run
 * finds a town, pictures it, places the hero, waits for the battle to start and then deploys the
 * army. From there one loop per frame feeds the defender's watch and the timed pictures until the
 * time is up, the battle is gone or the loot shows. The watch outlives that loop, so its totals
 * can be logged before the surrender.
 */
#include <set>
#include <string>

#include "autopilot/recording/perf_probe.hpp"
#include "autopilot/scenarios/game_loop/loop_steps.hpp"
#include "autopilot/scenarios/game_loop/phases.hpp"
#include "autopilot/scenarios/game_loop/troop_pictures.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/raid.hpp"
#include "battle/screen/ui_battle.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "data/constants.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "screens/hero/battle/loot_screen.hpp"
#include "session/player.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Follows the hero who defends a raided town: how far he strays from his post, and whom he picks.
class DefenderWatch {
public:
    /// Logs whether the battle at hand has such a hero.
    explicit DefenderWatch(Autopilot& run);

    /// Once a frame. True once, when he has just left his post.
    bool Tick(float elapsed);
    // Reads the stored totals alone, so it needs no battle.
    void LogSummary() const;

private:
    /// Null without one, or without a battle.
    const Battle::Building* Defender() const;
    // Called while the defender is alive; `strayed` is in cells and `elapsed` in seconds, both for
    // the log.
    void NoteTarget(const Battle& battle, const Battle::Building& defender, float strayed,
                    float elapsed);

    Autopilot& run_;
    // Position in the battle's building list, set once by the constructor; -1 means no defender,
    // and Tick then does nothing.
    int index_ = -1;
    bool hasMoved_ = false;
    float farthest_ = 0;  ///< cells
    // Index of the last unit picked, -1 before the first pick.
    int lastTarget_ = -1;
    // Changes after the first pick. Going back to an earlier target counts here again, but not in
    // `targets_`.
    int retargets_ = 0;
    std::set<int> targets_;
    // Health at the previous tick, which lets the fall to zero be logged once and not in every
    // later frame.
    float lastHealth_ = 0;
};

std::string Tenths(float value) {
    return Format::Number(value, "0.0");
}

std::string KindOfUnit(const Battle& battle, int unit) {
    return InRange(unit, battle._units) ? Data::ToString(battle._units[unit].unit.id) : "?";
}

DefenderWatch::DefenderWatch(Autopilot& run) : run_(run) {
    const auto battle = Probe::Sim();
    // Stops at the first building with the tag, since `index_` is then no longer negative. A null
    // battle skips the search.
    for (int i = 0; battle && index_ < 0 && i < Count(battle->_buildings); ++i) {
        const Data::Building& record = battle->_buildings[i].building;
        index_ = record.zarnTag == Data::BuildingTag::kDefendingMaster ? i : -1;
    }
    const Battle::Building* defender = Defender();
    if (defender == nullptr) {
        run_.L("nhan vat thu trong tran: khong");
        return;
    }
    // Starting from the real health lets the first tick already notice a defender who has fallen
    // by then.
    lastHealth_ = defender->health;
    run_.L("nhan vat thu trong tran: co (leash {}, toc {})",
           Format::Number(defender->building.zarnLeash),
           Format::Number(defender->building.zarnMoveSpeed));
}

const Battle::Building* DefenderWatch::Defender() const {
    const auto battle = Probe::Sim();
    // Looks the building up afresh on each call, so that no pointer into the list is kept between
    // frames.
    return battle && InRange(index_, battle->_buildings) ? &battle->_buildings[index_] : nullptr;
}

bool DefenderWatch::Tick(float elapsed) {
    constexpr float kStrayed = 1.5f;  // cells
    const Battle::Building* defender = Defender();
    if (defender == nullptr) {
        return false;
    }
    // Dividing by the cell size turns the distance into cells: two cell sizes from the post give
    // 2.0, beyond the limit of 1.5.
    const float strayed =
        defender->worldCenterPosition.DistanceTo(defender->zarnHome) / Data::gridCellSize;
    farthest_ = std::max(farthest_, strayed);
    const bool leaves = !hasMoved_ && strayed > kStrayed && defender->health > 0;
    if (leaves) {
        hasMoved_ = true;
        run_.L("NHAN VAT THU ROI CHO CANH {} o luc {}s | muc tieu {}", Tenths(strayed),
               Tenths(elapsed), defender->target);
    }
    if (defender->health > 0) {
        // The battle is there, because Defender() has just found a building in it.
        NoteTarget(*Probe::Sim(), *defender, strayed, elapsed);
    } else if (lastHealth_ > 0) {
        run_.L("NHAN VAT THU bi ha luc {}s", Tenths(elapsed));
    }
    lastHealth_ = defender->health;
    return leaves;
}

void DefenderWatch::NoteTarget(const Battle& battle, const Battle::Building& defender,
                               float strayed, float elapsed) {
    // A negative target is no pick and leaves `lastTarget_` alone, so 4, -1, 4 logs one pick and
    // no change.
    if (defender.target < 0 || defender.target == lastTarget_) {
        return;
    }
    // Picks of 4, 7 and 4 again give two changes and two different targets.
    retargets_ += lastTarget_ >= 0 ? 1 : 0;
    targets_.insert(defender.target);
    run_.L("NHAN VAT THU {} muc tieu -> #{} ({}) luc {}s | cach cho canh {} o",
           lastTarget_ >= 0 ? "DOI" : "CHON", defender.target, KindOfUnit(battle, defender.target),
           Tenths(elapsed), Tenths(strayed));
    lastTarget_ = defender.target;
}

void DefenderWatch::LogSummary() const {
    run_.L("NHAN VAT THU di xa cho canh toi da {} o | doi muc tieu {} lan | {} muc tieu khac nhau",
           Tenths(farthest_), retargets_, targets_.size());
}

constexpr TextOption Army{"-zarnarmy", "archer:10"};
constexpr OnWhenOne InBlock{"-zarncluster"};
constexpr OnWhenOne MeasuresFrames{"-zarncaperf"};
constexpr NumberOption Observed{"-zarncasec", 40};  ///< seconds
constexpr OnWhenOne TakesCloseUps{"-zarnclose3d"};
// Seconds for which the result stays on show before the loot is confirmed.
constexpr NumberOption Hold{"-zarncahold"};

struct ZarnCaExt {
    /// "sword x2", "bow x1": one text for each distinct word, in the order in which they come.
    static std::vector<std::string> GroupByCount(const std::vector<std::string>& words) {
        std::vector<std::string> groups;
        for (auto word = words.begin(); word != words.end(); ++word) {
            // Searches just the words before this one; finding none means a first occurrence. For
            // sword, bow, sword the third word is skipped, which leaves "sword x2", "bow x1".
            if (std::find(words.begin(), word, *word) == word) {
                groups.push_back(
                    fmt::format("{} x{}", *word, std::count(word, words.end(), *word)));
            }
        }
        return groups;
    }
};

void LogReadyTroops(Autopilot& run) {
    std::vector<std::string> kinds;
    for (const Data::Unit& unit : Player::instanse->data.units) {
        if (unit.ready) {
            kinds.push_back(Data::ToString(unit.id));
        }
    }
    run.L("QUAN SAN SANG: {}", Strings::Join(ZarnCaExt::GroupByCount(kinds), ", "));
}

Steps LookOver(Autopilot& run, TownBox town, std::string tag) {
    // Halfway between the two corner cells, then lowered by 1.5 to shift the view.
    const Vec3 middle =
        (Cell(town.min.x, town.min.y) + Cell(town.max.x, town.max.y)) / 2.0f - kUp * 1.5f;
    co_await Cam(run, middle, /*zoom=*/6.5f, /*settle=*/1);
    co_await run.Shot(tag + "_0_BASE");
}

/// The archers come last, behind the others.
Steps DeployInTwoRows(Autopilot& run, TownBox town) {
    const std::vector<TroopOrder> army = ParseArmy(run, Army());
    // One line serves both passes, so the archers carry on from the slots where the others
    // stopped.
    ArmyLine line(town, Total(army), InBlock());
    // Goes over the army twice: "archer:6,giant:4" puts the giants in slots 0 to 3 and the archers
    // in 4 to 9, whatever the order in the text.
    for (const bool archers : {false, true}) {
        for (const TroopOrder& order : army) {
            if ((order.kind == Data::UnitID::archer) != archers) {
                continue;
            }
            const int placed = co_await line.Deploy(order);
            // Fewer than ordered means that this kind ran out; the next orders still go ahead.
            if (placed < order.count) {
                run.L("het quan {} sau {}", Data::ToString(order.kind), placed);
            }
        }
        co_await Seconds(archers ? 0 : 1);
    }
    run.L("THA {} quan ({}) o hang y={}", line.Placed(), Army(), town.Line());
}

std::string Destroyed() {
    const auto battle = Probe::Sim();
    // The simulation keeps a fraction, so 0.5 is written as "50".
    return battle ? Format::Number(100 * battle->percentage, "0") : "?";
}

int LivingUnits() {
    // Gives -1 without a battle, to tell that apart from 0, an army that is dead.
    const auto battle = Probe::Sim();
    return battle ? static_cast<int>(std::ranges::count_if(
                        battle->_units, [](const Battle::Unit& unit) { return unit.health > 0; }))
                  : -1;
}

/// Pictures after 3, 8 and 15 seconds. The second brings the close ones and the film.
class TimedPictures {
public:
    TimedPictures(Autopilot& run, std::string tag) : run_(run), tag_(std::move(tag)) {}

    Steps Tick(float began) {
        constexpr int kTimes[] = {3, 8, 15};
        // The test of `taken_` comes first and keeps the index inside the array. The times are the
        // earliest ones: if filming lasts past second 15, the third picture follows on the next
        // call.
        if (taken_ == std::size(kTimes) ||
            Time::Now() - began < static_cast<float>(kTimes[taken_])) {
            co_return;
        }
        run_.L("t={}s | pha huy {}% | quan song {}", kTimes[taken_], Destroyed(), LivingUnits());
        // Raised before the shot, so the names end in _1 to _3, after the _0_BASE of LookOver.
        ++taken_;
        co_await run_.Shot(fmt::format("{}_{}", tag_, taken_));
        if (taken_ == 2) {
            if (TakesCloseUps()) {
                co_await ShootCloseUps(run_, tag_);
            }
            co_await FilmTroops(run_, tag_, began);
        }
    }

private:
    Autopilot& run_;
    const std::string tag_;
    std::size_t taken_ = 0;
};

Steps Observe(Autopilot& run, DefenderWatch& watch, std::string tag) {
    TimedPictures pictures(run, tag);
    const float began = Time::Now();
    while (Time::Now() - began < Observed() && InBattle() && !LootVisible()) {
        // Tick is true once at most, so this picture is taken no more than once. The loop waits
        // for the pictures, and the defender is not sampled meanwhile.
        if (watch.Tick(Time::Now() - began)) {
            co_await run.Shot(tag + "_DEFENDER_MOVING");
        }
        co_await pictures.Tick(began);
        co_await NextFrame();
    }
}

void LogDamage(Autopilot& run) {
    // Without a battle the list stays empty, and the result line shows "?" and -1.
    const auto battle = Probe::Sim();
    std::vector<std::string> sources;
    if (battle) {
        for (const auto& [source, damage] : battle->stats.zarnDmg) {
            sources.push_back(fmt::format("{}={}", source, RoundToInt(damage)));
        }
    }
    run.L("SAT THUONG (mo phong hien thi): {}", Strings::Join(sources, "; "));
    run.L("KET QUA (client hien) pha huy {}% sao {}", Destroyed(), battle ? battle->stars() : -1);
}

Steps GiveUpAndLeave(Autopilot& run) {
    SurrenderUnlessOver(run);
    // Not fatal: after 10 seconds without a result the damage is still logged.
    co_await run.Wait([] { return LootVisible() || EndShown() || !InBattle(); }, 10,
                      "ket qua server",
                      /*fatal=*/false);
    co_await Seconds(0.8f);
    LogDamage(run);
    co_await Seconds(Hold());
    // Asked again, because the wait also ends on the end screen, on leaving the battle or on its
    // time limit.
    if (LootVisible()) {
        run.Click(LootScreen::instance->btnLootOk, "NHAN");
    }
}

}  // namespace

Steps RunCombinedArms(Autopilot& run) {
    const std::string tag = LoopTag("CA");
    co_await BeginAtHome(run, 2);
    LogReadyTroops(run);
    co_await FindDefender(run, {.tries = 400, .pause = 0.3f});
    co_await Seconds(2);
    const TownBox town = TownBox::OnShow();
    co_await LookOver(run, town, tag);
    PlaceHero({town.Middle(), town.Line()});
    // Troops and the watch both need the running battle, so the run cannot go on without it.
    co_await run.Wait(BattleStarted, 15, "server xac nhan tran", /*fatal=*/true);
    co_await DeployInTwoRows(run, town);

    Handle<ZARN_PerfProbe> probe;
    if (MeasuresFrames()) {
        probe = ZARN_PerfProbe::Begin("ca_" + tag);
    }
    // Created after the battle has begun, because the constructor looks for the defender just
    // once.
    DefenderWatch watch(run);
    co_await Observe(run, watch, tag);
    if (probe) {
        run.L("PERF {}", probe->End(run.outDir));
    }
    watch.LogSummary();
    co_await GiveUpAndLeave(run);
}

}  // namespace Orvessa::Keepwright
