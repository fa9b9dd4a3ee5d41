// The strip of troops in training.
#pragma once

#include <deque>
#include <optional>

#include "data/army.hpp"
#include "screens/army/army_parts.hpp"

namespace Orvessa::Keepwright {

/// One troop in training: pending from the tap on a card, and confirmed once a sync has brought the
/// server's record.
class UI_UnitsTraining : public QueueTile {
public:
    /// Makes it pending. Without a row of its kind from the server it has no record, and stands
    /// still.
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

/// Holds a tile for each troop, but shows one for each run of a kind. Between syncs it advances
/// the first unfinished one by itself.
class TrainingQueue : public Component {
public:
    explicit TrainingQueue(const QueueStrip& strip) : strip_(strip) {}

    /// Adds a pending tile.
    void StartTrainUnit(Data::UnitID kind);
    /// A troop by the server's number: a sync gives it another tile.
    void Cancel(std::int64_t troop);
    void ClearTrainingItems();

    // A sync drops every confirmed tile, then makes tiles for the unfinished troops. One that was
    // on its way during a cancellation still lists the troop, and the next one no longer does.
    void RemoveTrainedItems();
    void UpdateTrainingList();

    std::vector<Handle<UI_UnitsTraining>> trainigItems;

private:
    void OnCreated() override;
    void Update() override;
    void TrainAnswered(bool accepted);
    std::vector<Handle<UI_UnitsTraining>>::reverse_iterator LastPending(Data::UnitID kind);
    Handle<UI_UnitsTraining> Append(Data::UnitID kind);
    void RemoveTrainingItem(Handle<UI_UnitsTraining> item);
    void SortByServerOrder();
    void ZarnGroupQueue();
    void FitStrip(int shownTiles);

    QueueStrip strip_;
    std::deque<Data::UnitID> awaited_;  ///< the taps that the server has not answered yet
};

}  // namespace Orvessa::Keepwright
