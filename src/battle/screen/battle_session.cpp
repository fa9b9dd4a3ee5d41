// A session from its opening to its result.
#include "battle/screen/battle_session.hpp"

#include "battle/screen/sim_clock.hpp"
#include "core/clock.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "data/serialize.hpp"
#include "engine/scene/time.hpp"
#include "session/requests.hpp"

namespace Orvessa::Keepwright {
namespace {

/// True once, when the answer to a request of that time is overdue.
bool GivesUpOn(std::optional<float>& sentAt) {
    constexpr float kPatienceSeconds = 12;
    if (!sentAt || Time::Unscaled() - *sentAt <= kPatienceSeconds) {
        return false;
    }
    sentAt.reset();
    return true;
}

}  // namespace

void BattleSession::Open(Setup setup) {
    *this = {};
    battle = std::move(setup.battle);
    _battleType = setup.type;
    target = setup.target;
    startbuildings = std::move(setup.buildings);
    unitCallbacks_ = std::move(setup.unitCallbacks);
    spellCallbacks_ = std::move(setup.spellCallbacks);
    baseTime = Clock::Now();
    SetOpData();
    Enter(Phase::Preparing);
}

void BattleSession::Enter(Phase phase) {
    phase_ = phase;
    Stage::raid.phase = phase;
}

void BattleSession::SetOpData() {
    const Data::OpponentData opponent{.id = target, .buildings = startbuildings};
    packing_ = std::async(std::launch::async,
                          [opponent] { return Data::Compress(Data::Serialize(opponent)); });
}

bool BattleSession::HasOpponentBytes() {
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

void BattleSession::Start(std::string_view matchId) {
    baseTime = ZARN_SimClock::Mark();
    startSentT_ = Time::Unscaled();
    Enter(Phase::Starting);
    Requests::BattleStart(opponentBytes, _battleType, matchId);
}

bool BattleSession::Confirm(const Answers::BattleStart& answer) {
    if (phase_ != Phase::Starting) {
        return false;
    }
    if (!answer.confirmed) {
        Log::Info("Battle is not confirmed by the server.");
        Enter(Phase::Refused);
        return true;
    }
    battle->winTrophies = answer.winTrophies;
    battle->loseTrophies = answer.loseTrophies;
    if (answer.buildings) {
        AdoptLoot(*answer.buildings);
    }
    Enter(Phase::Running);
    return true;
}

void BattleSession::AdoptLoot(const std::vector<Data::BattleStartBuildingData>& amounts) {
    for (Battle::Building& building : battle->_buildings) {
        const auto loot = std::ranges::find(amounts, building.building.databaseID,
                                            &Data::BattleStartBuildingData::databaseID);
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

void BattleSession::Step() {
    SendInput();
    battle->ExecuteFrame();
    Stage::RaidEvents::stepped.Raise();
    if (!battle->zarnAcks.empty()) {
        Stage::RaidEvents::castsJudged.Raise(std::exchange(battle->zarnAcks, {}));
    }
}

void BattleSession::EndIfOver(bool troopsLeft) {
    constexpr double kNearlyAll = 0.0001;
    const int frame = battle->frameCount;
    const bool alive = battle->IsAliveUnitsOnGrid();
    if (battle->duration <= battle->Time() || std::abs(battle->percentage - 1) <= kNearlyAll) {
        Log::Info("[ZARN_END] het gio/100% f={} pct={}", frame, Format::Number(battle->percentage));
        EndBattle(/*surrendered=*/false, frame);
    } else if (surrender || (!alive && !troopsLeft)) {
        Log::Info("[ZARN_END] surrender={} alive={} left={} f={}", Format::Bool(surrender),
                  Format::Bool(alive), Format::Bool(troopsLeft), frame);
        EndBattle(/*surrendered=*/true, frame);
    }
}

void BattleSession::EndBattle(bool surrendered, int surrenderFrame) {
    battle->end = true;
    battle->surrender = surrendered;
    Enter(Phase::Ended);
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
    zarnEndSentT.reset();
    return true;
}

bool BattleSession::ResultTimedOut() {
    return phase_ == Phase::Ended && GivesUpOn(zarnEndSentT);
}

bool BattleSession::StartTimedOut() {
    return phase_ == Phase::Starting && GivesUpOn(startSentT_);
}

bool BattleSession::SearchTimedOut() {
    return phase_ == Phase::Searching && GivesUpOn(searchSentT_);
}

}  // namespace Orvessa::Keepwright
