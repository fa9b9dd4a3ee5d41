// The strip of troops in training.
#pragma once

#include <deque>
#include <optional>

#include "core/date_time.hpp"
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
    /// Hides it, until a sync that was asked for later still lists its troop.
    void Cancel();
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
    DateTime cancelled_;
};

/// Holds a tile for each troop, but shows one for each run of a kind. Between syncs it advances
/// the first unfinished one by itself.
class TrainingQueue : public Component {
public:
    explicit TrainingQueue(const QueueStrip& strip) : strip_(strip) {}

    /// Adds a pending tile.
    void StartTrainUnit(Data::UnitID kind);
    /// A troop by the server's number: it may have been trained since the player was asked.
    void Cancel(std::int64_t troop);
    void ClearTrainingItems();

    // A sync drops the tiles of troops that are no longer in training, then hands the others their
    // records. A tile that stays keeps the press that is on it.
    void RemoveTrainedItems();
    void UpdateTrainingList();

    std::vector<Handle<UI_UnitsTraining>> trainigItems;

private:
    void OnCreated() override;
    void Update() override;
    void TrainAnswered(bool accepted);
    std::vector<Handle<UI_UnitsTraining>>::reverse_iterator LastPending(Data::UnitID kind);
    Handle<UI_UnitsTraining> TileFor(const Data::Unit& unit);
    Handle<UI_UnitsTraining> Append(Data::UnitID kind);
    void RemoveTrainingItem(Handle<UI_UnitsTraining> item);
    void SortByServerOrder();
    void ZarnGroupQueue();
    void FitStrip(int shownTiles);

    QueueStrip strip_;
    std::deque<Data::UnitID> awaited_;  ///< the taps that the server has not answered yet
};

}  // namespace Orvessa::Keepwright
