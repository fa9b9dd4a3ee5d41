/*
 * Drives one raid from its preparation to its result. Open resets the session and packs the
 * opponent's record on another thread; Start sends it and starts the clock, and Confirm lets the
 * battle run. From then on the caller asks IsStepDue and calls Step, which first turns the queued
 * troops, commands and spells into one numbered frame for both the server and the local
 * simulation. EndIfOver or the server's result closes the battle. An end that was sent is also
 * kept in the preferences until it is answered or repeated at sign-in.
 */
#include "battle/screen/battle_session.hpp"

#include <optional>
#include <ranges>

#include "combat/agency.hpp"
#include "core/clock.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "core/numbers.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "data/constants.hpp"
#include "data/serialize.hpp"
#include "engine/platform/preferences.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "session/events.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The battle's clock follows game time, for runs that pass it faster or slower.
constexpr OnWhenOne AsksForGameTime{"-zarnsimgameclock"};

// Empty until the first question, so the option is read and logged once.
std::optional<bool> followsGameTime;
DateTime lastBaseTime;
// The game time that belongs to lastBaseTime; the two change together.
double gameTimeAtBase = 0;

bool FollowsGameTime() {
    if (!followsGameTime) {
        followsGameTime = AsksForGameTime();
        if (*followsGameTime) {
            Log::Info("[ZARN] the battle clock follows game time");
        }
    }
    return *followsGameTime;
}

/// The preference that repeats the end of a battle while the player awaits its result. So it
/// outlives the game, which he may close meanwhile.
std::string AwaitedResult() {
    return fmt::format("zarn_awaited_result_{}", Player::instanse->initializationData.accountID);
}

void ForgetAwaitedResult() {
    Preferences::Delete(AwaitedResult());
    Preferences::Save();
}

/// A server may still hold the battle, and then ends it by this.
void AskForAwaitedResult() {
    // The three fields that EndBattle writes: "1 842 37" asks again for a surrender at frame 842
    // with 37 frames sent. Anything without three fields is ignored.
    const std::vector<std::string> end =
        Strings::Split(Preferences::GetString(AwaitedResult()), ' ');
    if (end.size() == 3) {
        const auto number = [&](int field) { return Parse::Int(end.at(field)).value_or(0); };
        Requests::BattleEnd(number(0) == 1, number(1), number(2));
        ForgetAwaitedResult();
    }
}

/// True once, when the answer to a request of that time is overdue.
bool GivesUpOn(std::optional<float>& sentAt) {
    constexpr float kPatienceSeconds = 12;
    // Sent at 100, it is still in time at 112 and overdue just after. The reset makes the next
    // call return false. Unscaled time keeps the wait the same when the game is slowed or stopped.
    if (!sentAt || Time::Unscaled() - *sentAt <= kPatienceSeconds) {
        return false;
    }
    sentAt.reset();
    return true;
}

/// The record of a troop that the player puts down. None for an id that he does not own, and for a
/// hero who cannot fight.
std::optional<Data::Unit> RecordToDeploy(std::int64_t id) {
    // The hero is looked up by a reserved id, apart from the army.
    if (id == Data::zarnHeroDatabaseID) {
        std::optional<Data::Unit> hero = ZARN_SliceClient::battleHero;
        return hero && !Stage::RaidHooks::refusesHero(*hero) ? hero : std::nullopt;
    }
    const std::vector<Data::Unit>& army = Player::instanse->data.units;
    const auto unit = std::ranges::find(army, id, &Data::Unit::databaseID);
    return unit == army.end() ? std::nullopt : std::optional(*unit);
}

}  // namespace

// ---- The clock

DateTime ZARN_SimClock::Mark() {
    lastBaseTime = Clock::Steady();
    gameTimeAtBase = Time::Now();
    return lastBaseTime;
}

// Only one base is remembered. For another one, such as Open's, game time is counted back from
// now: if the base lies 10 s back on the wall and game time is 50, it is set at 40. The span then
// starts at 10 and goes on in game time.
TimeSpan ZARN_SimClock::Span(DateTime baseTime) {
    const TimeSpan onTheWall = Clock::Steady() - baseTime;
    if (!FollowsGameTime()) {
        return onTheWall;
    }
    if (baseTime != lastBaseTime) {
        lastBaseTime = baseTime;
        gameTimeAtBase = Time::Now() - onTheWall.TotalSeconds();
    }
    return TimeSpan::FromSeconds(std::max(0.0, Time::Now() - gameTimeAtBase));
}

int ZARN_SimClock::FramesDue(double seconds) {
    // On a fixed step, time often falls on a frame exactly, which is then never due yet.
    constexpr double kRounding = 0.001;
    // If a frame took 0.05 s, then 1 s would give 20 - 0.001, so 19 frames; the 20th is due a
    // moment later.
    return FloorToInt(seconds / static_cast<double>(Data::battleFrameRate) - kRounding);
}

// ---- The phases

void BattleSession::Install() {
    Answers::battleEnded.Connect([](const Answers::BattleEnd&) { ForgetAwaitedResult(); });
    SessionEvents::signedIn.Connect(AskForAwaitedResult);
}

// The assignment clears the queues, the counters and the timers of the last battle, so everything
// else must be set after it.
void BattleSession::Open(Setup setup) {
    *this = {};
    battle = std::move(setup.battle);
    _battleType = setup.type;
    target = setup.target;
    startbuildings = std::move(setup.buildings);
    unitCallbacks_ = std::move(setup.unitCallbacks);
    spellCallbacks_ = std::move(setup.spellCallbacks);
    baseTime = Clock::Steady();
    // Step takes a frame with this number as already sent, and the last battle's number could
    // match one of this battle's.
    Stage::raid.sentFrame = 0;
    // Copies target and startbuildings, which must be set by now.
    SetOpData();
    Enter(Phase::Preparing);
}

// Each change of phase goes through here, so that the copy in Stage::raid agrees.
void BattleSession::Enter(Phase phase) {
    phase_ = phase;
    Stage::raid.phase = phase;
}

void BattleSession::SetOpData() {
    // The thread gets its own copy and touches nothing of the session, which may be reset
    // meanwhile. Replacing a future from std::async whose task still runs waits for that task.
    const Data::OpponentData opponent{.id = target, .buildings = startbuildings};
    packing_ = std::async(std::launch::async,
                          [opponent] { return Data::Compress(Data::Serialize(opponent)); });
}

bool BattleSession::HasOpponentBytes() {
    // Taking the result makes the future invalid, so this happens once and later calls only look
    // at the bytes. get() rethrows what the packing threw; the bytes then stay empty.
    if (packing_.valid() && Data::IsReady(packing_)) {
        Guarded([this] { opponentBytes = packing_.get(); });
    }
    return !opponentBytes.empty();
}

void BattleSession::Search() {
    searchSentT_ = Time::Unscaled();
    Enter(Phase::Searching);
}

double BattleSession::Elapsed() const {
    return ZARN_SimClock::Span(baseTime).TotalSeconds();
}

// Call it once HasOpponentBytes is true. The new base drops the time of the preparation.
void BattleSession::Start(std::string_view matchId) {
    baseTime = ZARN_SimClock::Mark();
    startSentT_ = Time::Unscaled();
    matchId_ = _battleType == Data::BattleType::normal ? matchId : "";
    // Before the request, so that its answer finds the phase that Confirm demands.
    Enter(Phase::Starting);
    Requests::BattleStart(opponentBytes, _battleType, matchId_);
}

// The time that the answer took already counts as battle time, so the first steps catch up with
// it.
bool BattleSession::Confirm(const Answers::BattleStart& answer) {
    if (phase_ != Phase::Starting) {
        return false;
    }
    battle->winTrophies = answer.winTrophies;
    battle->loseTrophies = answer.loseTrophies;
    battle->switches.mendedFallsAndHeals = answer.moveLock > 1;
    if (answer.buildings) {
        AdoptLoot(*answer.buildings);
    }
    Enter(Phase::Running);
    return true;
}

bool BattleSession::IsRefusedBy(const Answers::BattleStart& answer) const {
    // A refusal that names no type is taken as meant for this battle; one that does must match the
    // type and match id that Start sent.
    const bool isThis = !answer.refusedType ||
                        (answer.refusedType == _battleType && answer.refusedMatchId == matchId_);
    // Relies on the order of the phases.
    return phase_ >= Phase::Starting && !answer.confirmed && isThis;
}

void BattleSession::AdoptLoot(const std::vector<Data::BattleStartBuildingData>& amounts) {
    for (Battle::Building& building : battle->_buildings) {
        const auto loot = std::ranges::find(amounts, building.building.databaseID,
                                            &Data::BattleStartBuildingData::databaseID);
        // Relies on the order of BuildingID. A building without an entry in the answer keeps its
        // own amounts.
        const bool holdsLoot = building.building.id <= Data::BuildingID::darkelixirstorage;
        if (holdsLoot && loot != amounts.end()) {
            building.lootGoldStorage = loot->lootGoldStorage;
            building.lootElixirStorage = loot->lootElixirStorage;
            building.lootDarkStorage = loot->lootDarkStorage;
        }
    }
}

bool BattleSession::IsStepDue() const {
    return ZARN_SimClock::FramesDue(Elapsed()) > battle->frameCount;
}

bool BattleSession::Step() {
    const int frame = battle->frameCount + 1;
    // While a verdict is awaited, Step is called again for the same frame. Its input is sent only
    // the first time; what is queued meanwhile goes with the next frame.
    if (std::exchange(Stage::raid.sentFrame, frame) != frame) {
        SendInput();
    }
    // Leaves before frameCount moves on, so the next call tries this frame again.
    if (Stage::RaidHooks::awaitsVerdict()) {
        return false;
    }
    // A cast is queued once it is accepted, and so after the commands that were given later.
    std::ranges::stable_sort(battle->zarnCmds, {}, &Data::ZarnCmd::seq);
    battle->ExecuteFrame();
    Stage::RaidEvents::stepped.Raise();
    if (!battle->zarnAcks.empty()) {
        // The list is emptied before the listeners are called, so no cast is reported twice.
        Stage::RaidEvents::castsJudged.Raise(std::exchange(battle->zarnAcks, {}));
    }
    return true;
}

void BattleSession::EndIfOver(bool troopsLeft) {
    constexpr double kNearlyAll = 0.0001;
    const int frame = battle->frameCount;
    const bool alive = battle->IsAliveUnitsOnGrid();
    // Comes first, so a battle that is won or out of time is not reported as a surrender, even if
    // the player gave up in the same step. A share of 0.99995 counts as all.
    if (battle->duration <= battle->Time() || std::abs(battle->percentage - 1) <= kNearlyAll) {
        Log::Info("[ZARN_END] het gio/100% f={} pct={}", frame, Format::Number(battle->percentage));
        EndBattle(/*surrendered=*/false, frame);
    } else if (surrender || (!alive && !troopsLeft && toAddUnits.empty())) {
        Log::Info("[ZARN_END] surrender={} alive={} left={} f={}", Format::Bool(surrender),
                  Format::Bool(alive), Format::Bool(troopsLeft), frame);
        EndBattle(/*surrendered=*/true, frame);
    }
}

void BattleSession::EndBattle(bool surrendered, int surrenderFrame) {
    battle->end = true;
    battle->surrender = surrendered;
    Enter(Phase::Ended);
    // Saved before the request, so that a lost connection leaves something to repeat. The flag is
    // written as 1 or 0.
    Preferences::SetString(AwaitedResult(),
                           fmt::format("{:d} {} {}", surrendered, surrenderFrame, zarnDeploySeq));
    Preferences::Save();
    Requests::BattleEnd(surrendered, surrenderFrame, zarnDeploySeq);
    zarnEndSentT = Time::Unscaled();
}

bool BattleSession::TakeResult() {
    if (phase_ != Phase::Running && phase_ != Phase::Ended) {
        return false;
    }
    // The server may settle a battle that still runs here.
    battle->end = true;
    Enter(Phase::Ended);
    // Stops the wait, so ResultTimedOut stays false from here on.
    zarnEndSentT.reset();
    return true;
}

bool BattleSession::ResultTimedOut() {
    return phase_ == Phase::Ended && GivesUpOn(zarnEndSentT);
}

bool BattleSession::StartTimedOut() {
    // Confirm leaves startSentT_ set; the phase test keeps it from firing once the battle runs.
    return phase_ == Phase::Starting && GivesUpOn(startSentT_);
}

bool BattleSession::SearchTimedOut() {
    return phase_ == Phase::Searching && GivesUpOn(searchSentT_);
}

// ---- The player's input, on its way into the simulation and to the server

int BattleSession::ZarnSend(Data::ZarnCmd command) {
    if (!isStarted()) {
        return -1;
    }
    // The first command gets 1, so a number given here is never mistaken for the -1 of a dropped
    // one.
    command.seq = ++zarnSeq;
    zarnCmdOut.push_back(command);
    return command.seq;
}

void BattleSession::SendInput() {
    if (toAddUnits.empty() && toAddSpells.empty() && zarnCmdOut.empty()) {
        return;
    }
    // Numbered for the frame that Step is about to run.
    Data::BattleFrame frame{.frame = battle->frameCount + 1, .zarnSeq = ++zarnDeploySeq};
    ApplyUnits(frame);
    ApplyCommands(frame);  // after the units: the hero lands with an order
    ApplySpells(frame);
    Requests::BattleFrame(frame);
}

void BattleSession::ApplyCommands(Data::BattleFrame& frame) {
    frame.cmds = std::exchange(zarnCmdOut, {});
    for (const Data::ZarnCmd& command : frame.cmds) {
        // A cast waits for the server to accept it.
        if (command.type != Data::ZarnCmdType::kCast) {
            // A command joins the simulation now, but a cast only goes into the message.
            battle->ZarnQueueCmd(command);
        }
    }
    if (!frame.cmds.empty()) {
        Stage::RaidEvents::commandsSent.Raise(frame.frame, frame.cmds);
    }
}

void BattleSession::ApplyUnits(Data::BattleFrame& frame) {
    // The last one queued lands first: A, B, C are added as C, B, A. The message lists them in
    // that same order, and an id without a record is left out of both.
    for (const auto& [id, x, y] : std::views::reverse(toAddUnits)) {
        if (std::optional<Data::Unit> unit = RecordToDeploy(id)) {
            if (id == Data::zarnHeroDatabaseID) {
                // Changes the copy, so it must come before the copy is moved into the battle.
                ZARN_Agency::KeepCrescentManual(battle, *unit);
            }
            battle->AddUnit(std::move(*unit), x, y, unitCallbacks_);
            frame.units.push_back({.id = id, .x = x, .y = y});
        }
    }
    toAddUnits.clear();
}

void BattleSession::ApplySpells(Data::BattleFrame& frame) {
    std::vector<Data::Spell>& owned = Player::instanse->data.spells;
    for (const auto& [id, x, y] : std::views::reverse(toAddSpells)) {
        // A spell that the player does not own is left out of the battle and of the message.
        if (const auto spell = std::ranges::find(owned, id, &Data::Spell::databaseID);
            spell != owned.end()) {
            Player::instanse->AssignServerSpell(*spell);
            battle->AddSpell(*spell, x, y, spellCallbacks_);
            frame.spells.push_back({.id = id, .x = x, .y = y});
        }
    }
    toAddSpells.clear();
}

}  // namespace Orvessa::Keepwright
