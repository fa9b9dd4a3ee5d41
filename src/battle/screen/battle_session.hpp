// One raid as the server sees it: its phase, its clock, the player's input and the requests.
#pragma once

#include <cstdint>
#include <future>
#include <memory>
#include <vector>

#include "core/bytes.hpp"
#include "core/date_time.hpp"
#include "session/answers/battle.hpp"
#include "sim/battle.hpp"
#include "stage/raid.hpp"

namespace Orvessa::Keepwright {

/// The clock that a battle follows: the wall clock, or, for recordings, game time, which a hit can
/// stop.
class ZARN_SimClock {
public:
    /// A base time for this instant, in game time too, however late it is first asked about.
    static DateTime Mark();
    /// The time since `baseTime`.
    static TimeSpan Span(DateTime baseTime);
    /// How many frames of the simulation should have run after that many seconds.
    static int FramesDue(double seconds);
};

/// A deployment that waits for the next frame, on a cell of the home grid.
struct ItemToAdd {
    std::int64_t id = 0;
    int x = 0;
    int y = 0;
};

/// Knows no widget. Each input goes to the server with the number of the frame that applies it
/// here, so both ends play the same battle.
class BattleSession {
public:
    using Phase = Stage::RaidPhase;

    /// A result that a lost connection has taken is asked for over the next one. The player reads
    /// it at home.
    static void Install();

    struct Setup {
        std::shared_ptr<Battle> battle;
        Data::BattleType type = Data::BattleType::normal;
        std::int64_t target = 0;
        std::vector<Data::Building> buildings{};  ///< on the cells of the home grid
        Sim::UnitCallbacks unitCallbacks{};
        Sim::SpellCallbacks spellCallbacks{};
    };

    /// Begins the preparation.
    void Open(Setup setup);
    /// Ends it, to wait for another opponent.
    void Search();
    void Close() { Enter(Phase::Closed); }

    Phase phase() const { return phase_; }
    bool readyToStart() const { return phase_ == Phase::Preparing; }
    bool isStarted() const { return phase_ == Phase::Running; }
    /// Since the preparation began, or since the start was asked for.
    double Elapsed() const;
    /// The opponent's record is packed on another thread; nothing starts before that is done.
    bool HasOpponentBytes();

    /// Asks the server to start. The battle's clock runs from here.
    void Start(std::string_view matchId);
    /// The server's yes. False for one that nobody waits for.
    bool Confirm(const Answers::BattleStart& answer);
    /// False for a refusal of another battle, which has been left. One may come late: another
    /// player's troops have taken the town while this one only looked at it.
    bool IsRefusedBy(const Answers::BattleStart& answer) const;

    void QueueUnit(const ItemToAdd& item) { toAddUnits.push_back(item); }
    void QueueSpell(const ItemToAdd& item) { toAddSpells.push_back(item); }
    /// Gives the command's sequence number; -1, and drops it, unless the battle runs.
    int ZarnSend(Data::ZarnCmd command);
    /// Whether any troop, spell or command has left for the server.
    bool HasSent() const { return zarnDeploySeq > 0; }

    /// Whether the simulation lags the clock.
    bool IsStepDue() const;
    /// Sends what has been queued, and runs one frame. False while that frame waits for the verdict
    /// on a cast: the server lets it land there, and a frame later would be another fight.
    bool Step();
    /// Ends the battle when time is up, nothing stands, or the player gives up or has nobody left.
    void EndIfOver(bool troopsLeft);
    void EndBattle(bool surrendered, int surrenderFrame);

    /// False for a result that belongs to a battle which has been left.
    bool TakeResult();
    /// True once in a battle, when the result has been awaited for too long.
    bool ResultTimedOut();
    /// True once, when the answer to the start has been awaited for too long. It is still taken if
    /// it comes.
    bool StartTimedOut();
    /// True once, when the answer to `Search` has been awaited for too long.
    bool SearchTimedOut();

    std::shared_ptr<Battle> battle;
    Data::BattleType _battleType = Data::BattleType::normal;
    std::int64_t target = 0;  ///< the defender's account
    std::vector<Data::Building> startbuildings;
    Bytes opponentBytes;
    DateTime baseTime;
    bool surrender = false;  ///< the battle ends after its next step

private:
    void Enter(Phase phase);
    void SetOpData();
    void AdoptLoot(const std::vector<Data::BattleStartBuildingData>& amounts);
    void SendInput();
    void ApplyCommands(Data::BattleFrame& frame);
    void ApplyUnits(Data::BattleFrame& frame);
    void ApplySpells(Data::BattleFrame& frame);

    Phase phase_ = Phase::Closed;
    std::string matchId_;  ///< as the server was told it at the start
    std::future<Bytes> packing_;
    Sim::UnitCallbacks unitCallbacks_;
    Sim::SpellCallbacks spellCallbacks_;

    std::vector<ItemToAdd> toAddUnits;
    std::vector<ItemToAdd> toAddSpells;
    std::vector<Data::ZarnCmd> zarnCmdOut;
    int zarnSeq = 0;        ///< the last number given to a command
    int zarnDeploySeq = 0;  ///< the frames sent

    std::optional<float> searchSentT_;  ///< unscaled
    std::optional<float> startSentT_;   ///< unscaled
    std::optional<float> zarnEndSentT;  ///< unscaled; set while the result is awaited
};

}  // namespace Orvessa::Keepwright
