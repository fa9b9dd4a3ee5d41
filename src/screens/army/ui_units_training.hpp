// One troop in the training queue.
#pragma once

#include <optional>

#include "data/unit.hpp"
#include "screens/army/army_layout.hpp"

namespace Orvessa::Keepwright {

/// Pending from the tap on a card, confirmed once a sync has brought the server's record.
class UI_UnitsTraining : public QueueTile {
public:
    /// Pending. It has no record, and so stands still, when the server lists no row for it.
    void Initialize(Data::UnitID kind);
    void Initialize(const Data::Unit& unit);
    void UpdateStatus(float seconds);
    /// Only a confirmed one can be cancelled.
    void Remove() override;
    /// Shows for how many of its kind the tile stands.
    void ZarnCount(int count);

    /// 0 while pending, and -1 without a record.
    std::int64_t databaseID() const { return _unit ? _unit->databaseID : -1; }
    bool IsConfirmed() const { return databaseID() > 0; }
    bool done() const { return _unit && (_unit->ready || Progress() >= 1); }
    bool isTrained() const { return _unit && _unit->trained; }

    Data::UnitID id = Data::UnitID::barbarian;
    std::optional<Data::Unit> _unit;

private:
    void OnCreated() override;
    /// From 0 to 1. What takes no time is done.
    float Progress() const;
    void ZarnPct(float fill);

    Handle<Label> _zarnPct;
    Handle<Label> _zarnCnt;
};

}  // namespace Orvessa::Keepwright
