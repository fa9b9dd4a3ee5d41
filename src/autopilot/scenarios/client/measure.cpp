/*
 * Measures how the client performs and whether its memory grows. Measure times frames at home and
 * in a raid with nearly the whole army, then repeats a tiny raid and logs memory after each return
 * home. PlayEveryMode tours all modes in kModes for a number of rounds, takes a census after the
 * later ones and names the types that grew each time. Both depend on coming back to the home
 * screen between steps, so that the figures of different rounds describe the same place.
 */
#include "autopilot/driver/autopilot.hpp"
#include "autopilot/recording/perf_probe.hpp"
#include "autopilot/scenarios/client/phases.hpp"
#include "autopilot/scenarios/guilds/guild_steps.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/raid.hpp"
#include "autopilot/steps/ui_audit.hpp"
#include "autopilot/steps/widgets.hpp"
#include "battle/screen/ui_battle.hpp"
#include "battle/ui_scout.hpp"
#include "core/clock.hpp"
#include "core/numbers.hpp"
#include "engine/platform/memory.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "features/bandits/bandits.hpp"
#include "net/wire/rooms/modes.hpp"
#include "realtime/doors.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/land/war_villages.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Its memory, and how many objects of each great kind there are.
void LogMemory(Autopilot& run, std::string_view when) {
    // Sizes are divided as integers and so rounded down to whole megabytes.
    constexpr std::int64_t kMegabyte = 1 << 20;
    // Inactive components are counted as well, so hidden objects that pile up show in the figures
    // too.
    run.L("{}: resident {} MB, heap {} MB, {} components, {} assets, {} textures of {} MB", when,
          ResidentBytes() / kMegabyte, AllocatedBytes() / kMegabyte,
          FindAll<Component>(Inactive::Include).size(), Asset::All<Asset>().size(),
          Asset::All<Texture>().size(), GetRenderCounters().textureBytes / kMegabyte);
}

constexpr std::int64_t kMegabyte = 1 << 20;
constexpr float kTimedSeconds = 15;
constexpr float kSkirmishSeconds = 3;
/// For shaders to compile, and for what is left of a battle to fade.
constexpr float kSettleSeconds = 3;

// Reads the instance anew on each call, so that no reference to the battle screen is held across a
// co_await. It must exist by then.
UI_Battle& Raid() {
    return *UI_Battle::instanse;
}

Steps TimeFrames(Autopilot& run, std::string place) {
    // Settling comes before the probe and both counters start, so its frames are in none of the
    // figures.
    co_await RealSeconds(kSettleSeconds);
    const Handle<ZARN_PerfProbe> probe = ZARN_PerfProbe::Begin(place);
    const int firstFrame = Time::FrameCount();
    const double began = Clock::MachineSeconds();
    co_await RealSeconds(kTimedSeconds);
    // Divides by the time that really passed and not by kTimedSeconds, because the wait can end
    // late: 900 frames in 15.5 seconds are 58.1 a second, not 60.
    const double rate = (Time::FrameCount() - firstFrame) / (Clock::MachineSeconds() - began);
    // Draws and triangles are those of the last frame alone, not an average over the timed
    // stretch.
    const FrameCounters& frame = GetRenderCounters().lastFrame;
    run.L("{}: {:.1f} frames a second, {} draws, {} triangles", place, rate, frame.draws,
          frame.triangles);
    run.L("PERF {}", probe->End(run.outDir));
    // Comes after the probe has ended, since walking through all objects would otherwise weigh on
    // the recorded frames.
    LogMemory(run, place);
}

/// One of each card in turn, where the camera looks. The first starts the battle.
Steps Deploy(Autopilot& run, int count) {
    constexpr int kRow = 14;
    // Starts at column 14 and steps down until the battle accepts a unit there: if 14 and 13 are
    // refused and 12 is free, 12 is used. The search is made once, and all units are placed on
    // that one tile.
    int column = kRow;
    while (!Raid().Sim()->CanAddUnit(column, kRow)) {
        --column;
    }
    // The turn goes on even when a card cannot be selected, so a spent card is passed over, while
    // `count` falls only with a unit placed. Three cards are tried in the order 0, 1, 2, 0. A
    // count of zero or less places nothing.
    for (int turn = 0; count > 0 && Raid().bar.HaveUnitLeftToPlace(); ++turn) {
        Raid().UnitSelected(Raid().bar.units[turn % Count(Raid().bar.units)]->id);
        if (Raid().bar.Selected()) {
            Raid().PlaceUnit(column, kRow);
            --count;
        }
        // Suspends only until the battle runs. From then on nothing in the loop waits, so the
        // remaining units are placed in one go.
        if (!Raid().IsRunning()) {
            co_await run.Require([] { return Raid().IsRunning(); }, 20, "the battle starts");
        }
    }
}

// The opponent must be loaded before Deploy, which asks the battle's simulation where a unit may
// stand.
Steps StartRaid(Autopilot& run, int troops) {
    co_await PbFind(run, "measure");
    co_await run.Require(OpponentLoaded, 20, "an opponent");
    co_await Deploy(run, troops);
}

// Ends the raid by surrender, so its length is set by the caller and not by how the fight goes.
// When it returns, the town is back and memory can be compared with that of other rounds.
Steps GoHome(Autopilot& run) {
    Raid().Surrender();
    co_await run.Require([] { return Raid()._endPanel->ActiveInHierarchy(); }, 20, "the result");
    co_await run.Settle(1);  // it takes no press at once
    run.Click(Raid()._okButton, "home");
    co_await run.Require(Autopilot::Home, 20, "home");
    co_await RealSeconds(kSettleSeconds);
    // On a busy machine that wait can end in the very frame that rebuilds the town, when the
    // raid's objects are still there to be counted.
    co_await NextFrame();
}

constexpr float kStay = 2;       ///< seconds in each mode
constexpr float kPatience = 90;  ///< with a busy machine
/// What is made once and kept: pictures, sounds, pools.
constexpr int kRoundsToFillCaches = 3;

Steps RaidATown(Autopilot& run) {
    co_await PbFind(run, "raid");
    co_await PbStart(run);
    co_await Seconds(kStay);
    co_await PbEndAndClose(run, "raid");
}

Steps TakeAStronghold(Autopilot& run) {
    co_await EnterStronghold(run, 1);
    co_await DeployHero(run, {22, 12});
    co_await Seconds(kStay);
    co_await EndBattle(run, "stronghold");
}

// Returns while still inside the room; leaving is up to the caller. The key is held by value,
// since the coroutine's frame must keep it through the waits.
Steps EnterRoom(Autopilot& run, std::string key) {
    EnterWorldRoom(key);
    co_await run.Require(&ZARN_MpLab::ArenaReady, kPatience, key);
    co_await Seconds(kStay);
}

Steps VisitRoom(Autopilot& run, std::string key) {
    co_await EnterRoom(run, std::move(key));
    ZARN_MpLab::Exit();
}

// This and the next two only build a key and pass on VisitRoom's steps. The key is moved into
// those steps, so it outlives this function.
Steps ClimbTheTower(Autopilot& run) {
    return VisitRoom(run, GameModes::FloorKey(1, Player::instanse->data.id));
}
Steps PlayThreeAgainstThree(Autopilot& run) {
    return VisitRoom(run, GameModes::kPassDefence.RoomKey("rounds"));
}
Steps FightABattlefield(Autopilot& run) {
    return VisitRoom(run, GameModes::kBattlefield.RoomKey("rounds"));
}

Steps FightAWar(Autopilot& run) {
    co_await EnterRoom(run, GameModes::kWar.RoomKey("rounds"));
    const auto areBuilt = [] { return ZARN_MpLab::I->Find<MpWarVillages>()->AreBuilt(); };
    // The wait is not fatal, so villages that are late do not keep the tour from leaving the room.
    // This extra wait is why the war does not go through VisitRoom.
    co_await run.Wait(areBuilt, kPatience, "20 villages", /*fatal=*/false);
    ZARN_MpLab::Exit();
}

Steps ScoutInTheGuildWar(Autopilot& run) {
    co_await GwarPanel(run, "");
    co_await GwarSelectFirst();
    co_await PbClick(run, FindButton("DScout"), "scout");
    co_await run.Require(OpponentLoaded, kPatience, "the enemy's base");
    co_await Seconds(kStay);
    UI_Battle::instanse->ZarnCloseBattle();
}

// The order is binding: the fight needs bandits in sight, Back needs the scout screen to be
// active, and CloseReward needs the reward to be shown.
Steps BeatOffBandits(Autopilot& run) {
    ZARN_Bandit::Request(BanditOperation::RaidNow);
    co_await run.Require([] { return ZARN_Bandit::visibleBandits > 0; }, kPatience, "bandits");
    ZARN_Bandit::I->FightWith(BanditTactic{});
    co_await run.Require([] { return UI_Scout::instanse->isActive(); }, kPatience, "the fight");
    co_await Seconds(kStay);
    UI_Scout::instanse->Back();
    co_await run.Require([] { return ZARN_Bandit::rewardVisible; }, kPatience, "the reward");
    ZARN_Bandit::I->CloseReward();
}

// Pairs a name for the log with the steps to play. The steps must leave their mode themselves,
// because PlayAll gives them no help beyond waiting for home.
struct Mode {
    std::string_view name;
    Steps (*play)(Autopilot&);
};
constexpr Mode kModes[] = {
    {"raid", RaidATown},
    {"stronghold", TakeAStronghold},
    {"tower", ClimbTheTower},
    {"3v3", PlayThreeAgainstThree},
    {"battlefield", FightABattlefield},
    {"war", FightAWar},
    {"guild war", ScoutInTheGuildWar},
    {"bandits", BeatOffBandits},
};

Steps PlayAll(Autopilot& run) {
    for (const Mode& mode : kModes) {
        co_await mode.play(run);
        run.L("{}: resident {} MB", mode.name, ResidentBytes() >> 20);
        // The next mode begins only from the home screen. The memory line above is logged earlier,
        // while the way back may still be under way.
        co_await run.Require(Autopilot::Home, kPatience, "home");
        co_await Autopilot::Settle(kStay);
    }
}

/// Names what has grown from each round to the next. A leak does; a cache or a pool rests at times.
void LogGrowth(Autopilot& run, std::vector<std::map<std::string, int>> rounds) {
    for (const auto& [type, last] : rounds.back()) {
        // Looks for a neighbouring pair that did not grow; finding none means growth in each step.
        // Counts of 0, 1, 2 are named, 4, 7, 7 are not. The brackets add a missing type as 0, so a
        // type that first appears later is compared as well, and the maps cannot be const.
        const auto hasNotGrown = [&](auto& before, auto& after) {
            return after[type] <= before[type];
        };
        if (std::ranges::adjacent_find(rounds, hasNotGrown) == rounds.end()) {
            run.L("grew in every round: {}, from {} to {}", type, rounds.front()[type], last);
        }
    }
}

}  // namespace

Steps Measure(Autopilot& run) {
    constexpr int kHeroAndOneTroop = 2;
    // Also decides how many troops the first raid holds back: with 220 units and 20 rounds, 200
    // are sent and 20 remain, one for each later round.
    const int rounds = ToInt(run.NumberOption("-zarnrounds", 20));

    co_await TimeFrames(run, "home");
    // The whole army, but for one troop for each later round.
    co_await StartRaid(run, Count(Player::instanse->data.units) - rounds);
    co_await TimeFrames(run, "raid");
    co_await GoHome(run);
    // The same small raid each time, with memory logged at home, so that a steady rise from round
    // to round stands out from the cost of the raid itself.
    for (int round = 1; round <= rounds; ++round) {
        co_await StartRaid(run, kHeroAndOneTroop);
        co_await RealSeconds(kSkirmishSeconds);
        co_await GoHome(run);
        LogMemory(run, fmt::format("round {}", round));
    }
    run.L("peak: resident {} MB", PeakResidentBytes() / kMegabyte);
}

Steps PlayEveryMode(Autopilot& run) {
    const int rounds = ToInt(run.NumberOption("-zarnrounds", 10));
    std::vector<std::map<std::string, int>> counts;
    for (int round = 1; round <= rounds; ++round) {
        co_await PlayAll(run);
        LogMemory(run, fmt::format("round {}", round));
        // The first two rounds are still filling caches, which would look like growth. The third
        // is the baseline, so at least four rounds are needed for a comparison.
        if (round >= kRoundsToFillCaches) {
            counts.push_back(Census());
        }
    }
    // LogGrowth reads the last census and needs a pair to compare: given only one it would name
    // every type, and given none it would have no last census to read.
    if (counts.size() > 1) {
        LogGrowth(run, std::move(counts));
    }
}

}  // namespace Orvessa::Keepwright
