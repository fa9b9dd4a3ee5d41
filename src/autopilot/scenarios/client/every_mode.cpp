/*
 * Plays a fixed tour of the game's modes again and again and logs which kinds of object grow in
 * number from round to round. PlayEveryMode runs PlayAll once a round, logs memory after it and,
 * once the caches have had time to fill, keeps a census. PlayAll goes through kModes in order and
 * waits for the home screen after each mode, so the next one starts from there. When all rounds
 * are done, LogGrowth compares the kept censuses.
 */
#include "autopilot/audits/census.hpp"
#include "autopilot/scenarios/client/memory_log.hpp"
#include "autopilot/scenarios/client/phases.hpp"
#include "autopilot/scenarios/guilds/guild_steps.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/raid.hpp"
#include "autopilot/steps/widgets.hpp"
#include "battle/screen/ui_battle.hpp"
#include "battle/viewer/ui_scout.hpp"
#include "engine/platform/memory.hpp"
#include "features/bandits/bandits.hpp"
#include "realtime/doors.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/village/war_villages.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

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

// The key is taken by value because a coroutine outlives the call that creates it: the copy lives
// in its frame, where a reference to a temporary would dangle at the first suspension.
Steps EnterRoom(Autopilot& run, std::string key) {
    EnterWorldRoom(key);
    co_await run.Require(&ZARN_MpLab::ArenaReady, kPatience, key);
    co_await Seconds(kStay);
}

// Enters, stays and leaves at once. A mode with more to wait for inside the room calls EnterRoom
// and exits by itself, as FightAWar does.
Steps VisitRoom(Autopilot& run, std::string key) {
    co_await EnterRoom(run, std::move(key));
    ZARN_MpLab::Exit();
}

// Not a coroutine itself: it hands on the steps of VisitRoom, which own the key built here. A
// player with id 7 gets "ttt1_7@ttt".
Steps ClimbTheTower(Autopilot& run) {
    return VisitRoom(run, fmt::format("ttt1_{}@ttt", Player::instanse->data.id));
}
Steps PlayThreeAgainstThree(Autopilot& run) {
    return VisitRoom(run, "rounds@thuai");
}
Steps FightABattlefield(Autopilot& run) {
    return VisitRoom(run, "rounds@bf");
}

Steps FightAWar(Autopilot& run) {
    co_await EnterRoom(run, "rounds@kv");
    const auto areBuilt = [] { return ZARN_MpLab::I->Find<MpWarVillages>()->AreBuilt(); };
    // Marked as not fatal, so that the room is still left through the Exit below if the villages
    // take too long.
    co_await run.Wait(areBuilt, kPatience, "20 villages", /*fatal=*/false);
    ZARN_MpLab::Exit();
}

// The battle screen is closed only after the enemy's base has loaded and stood for kStay, so the
// loaded base is part of what the round's memory figures cover.
Steps ScoutInTheGuildWar(Autopilot& run) {
    co_await GwarPanel(run, "");
    co_await GwarSelectFirst();
    co_await PbClick(run, FindButton("DScout"), "scout");
    co_await run.Require(OpponentLoaded, kPatience, "the enemy's base");
    co_await Seconds(kStay);
    UI_Battle::instanse->ZarnCloseBattle();
}

// Each action waits for the state that the one before it brings about: bandits in sight before the
// fight, the scout screen before Back, the reward before it is closed.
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

// One stop of the tour. `play` is a plain function pointer, which lets the table be constexpr, and
// the name serves only the log. A new mode must start from home and leave by itself, since PlayAll
// does no more than wait for home afterwards.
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
        // The shift turns bytes into whole megabytes, rounding down. The figure is read before
        // home is reached, so it can still include what the mode has yet to release.
        run.L("{}: resident {} MB", mode.name, ResidentBytes() >> 20);
        co_await run.Require(Autopilot::Home, kPatience, "home");
        co_await Autopilot::Settle(kStay);
    }
}

/// Names what has grown from each round to the next. A leak does; a cache or a pool rests at times.
void LogGrowth(Autopilot& run, std::vector<std::map<std::string, int>> rounds) {
    for (const auto& [type, last] : rounds.back()) {
        // True for a pair of rounds without growth, so finding no such pair means strict growth
        // throughout: 5, 6, 8 is reported as from 5 to 8, while 5, 6, 6 is not. A type absent from
        // a round is inserted with 0 by the brackets, which is why the rounds come in as a copy
        // that may be changed.
        const auto hasNotGrown = [&](auto& before, auto& after) {
            return after[type] <= before[type];
        };
        if (std::ranges::adjacent_find(rounds, hasNotGrown) == rounds.end()) {
            run.L("grew in every round: {}, from {} to {}", type, rounds.front()[type], last);
        }
    }
}

}  // namespace

Steps PlayEveryMode(Autopilot& run) {
    const int rounds = ToInt(run.NumberOption("-zarnrounds", 10));
    std::vector<std::map<std::string, int>> counts;
    for (int round = 1; round <= rounds; ++round) {
        co_await PlayAll(run);
        LogMemory(run, fmt::format("round {}", round));
        // Round 3 is the first to be kept and serves as the baseline; ten rounds give eight
        // censuses.
        if (round >= kRoundsToFillCaches) {
            counts.push_back(Census());
        }
    }
    // Growth needs at least one pair to compare. With a single census LogGrowth would find no pair
    // without growth and would name every type.
    if (counts.size() > 1) {
        LogGrowth(run, std::move(counts));
    }
}

}  // namespace Orvessa::Keepwright
