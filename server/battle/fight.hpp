// The server's own run of one battle, and the report that repeats it.
#pragma once

#include <optional>
#include <vector>

#include "data/battle_report.hpp"
#include "data/building.hpp"
#include "server/town/goods.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright::Server {

/// What the attacker may put on the field.
struct Army {
    std::vector<Data::Unit> troops;
    std::vector<Data::Spell> spells;
    std::optional<Data::Unit> hero;
    int heroStartHealth = 0;  ///< 0 is full; below 0 the hero is knocked out
    int carry = 0;            ///< the housing of troops that one battle may take; 0: any
    bool isTester = false;    ///< may send the developer's commands
};

/// Knows no database. It stands still between inputs: the attacker's frames drive it.
class Fight {
public:
    /// `report` comes without frames, and with its buildings in town cells.
    Fight(Data::BattleReport report, Army army);

    /// Runs up to and through the input's frame, or the next one if that has passed. Whatever the
    /// attacker lacks, or puts where it may not stand, is dropped. Gives a verdict on every cast.
    std::vector<Sim::CastAck> Play(const Data::BattleFrame& input);
    /// Stops early when the town is razed or the time is up.
    void RunTo(int frame);
    /// Lets those on the field fight on without orders.
    void RunOut();

    const Battle& Field() const { return battle_; }
    /// What has not been deployed.
    const Army& Reserve() const { return reserve_; }
    /// All that was accepted, with full records; its buildings are in battle cells.
    const Data::BattleReport& Report() const { return report_; }
    std::vector<Data::BattleStartBuildingData> Lootable() const;
    Goods Looted() const;

private:
    bool IsOver() const;
    void Step();
    std::optional<Data::Unit> DrawUnit(std::int64_t id);
    std::vector<Data::ZarnCmd> TakeCommands(const Data::BattleFrame& input);
    void Deploy(const Data::BattleFrame& input, Data::BattleFrame& kept);

    Data::BattleReport report_;
    Army reserve_;
    int carried_ = 0;
    std::size_t commandsTaken_ = 0;
    Battle battle_;
};

/// The whole reserve of troops attacks along the middle of one side, with nobody at the controls.
void StormWithAll(Fight& fight, Data::TownSide from = Data::TownSide::South);

}  // namespace Orvessa::Keepwright::Server
