// The strip of troops in training.
#pragma once

#include <deque>

#include "screens/army/ui_units_training.hpp"

namespace Orvessa::Keepwright {

/// Holds a tile for each troop, but shows one for each run of a kind. Between syncs it advances
/// the first unfinished one by itself.
class TrainingQueue : public Component {
public:
    explicit TrainingQueue(const QueueStrip& strip) : strip_(strip) {}

    /// Adds a pending tile.
    void StartTrainUnit(Data::UnitID kind);
    void ClearTrainingItems();

    // A sync drops every tile whose troop it lists, then makes tiles for the unfinished troops.
    void RemoveTrainedItems();
    void UpdateTrainingList();

    std::vector<Handle<UI_UnitsTraining>> trainigItems;

private:
    void OnCreated() override;
    void Update() override;
    void TrainAnswered(bool accepted);
    std::vector<Handle<UI_UnitsTraining>>::reverse_iterator LastPending(Data::UnitID kind);
    Handle<UI_UnitsTraining> Append();
    void RemoveTrainingItem(Handle<UI_UnitsTraining> item);
    void SortByServerOrder();
    void ZarnGroupQueue();
    void FitStrip(int shownTiles);

    QueueStrip strip_;
    std::deque<Data::UnitID> awaited_;  ///< the taps that the server has not answered yet
};

}  // namespace Orvessa::Keepwright
