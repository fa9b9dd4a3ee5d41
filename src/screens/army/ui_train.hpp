// The screen on which troops are trained.
#pragma once

#include "screens/army/training_queue.hpp"
#include "screens/army/ui_unit.hpp"
#include "screens/parts/staged_panel.hpp"

namespace Orvessa::Keepwright {

/// A card for each kind, the army's housing, and the queue. The server alone checks the housing.
class UI_Train : public StagedPanel {
public:
    static inline Handle<UI_Train> instanse;

    static void Build(Handle<Node> canvas);
    /// The cards are wide rows. Only with the third art set.
    static bool ZarnTrainRows();
    /// Runs one named step. If it throws, that is logged and the caller goes on.
    static void ZarnStep(const std::string& step, const Action& action);

    UI_Train() : StagedPanel(Stage::Panel::Train) {}

    void Open();
    void Close();
    /// Gives every card the server's row of its kind and level.
    void Initialize();
    void ZarnRefreshUnits() { Initialize(); }
    /// Redraws the counts, the housing and the queue from the last sync.
    void Sync();
    void StartTrainUnit(Data::UnitID kind) { queue->StartTrainUnit(kind); }

    std::vector<Handle<UI_Unit>> uiUnits;
    Handle<TrainingQueue> queue;
    Handle<Label> _housingText;

private:
    void OnCreated() override;
    void AddCards();
    void ShowHousing(int used);
};

}  // namespace Orvessa::Keepwright
