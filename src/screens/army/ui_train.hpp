// The screen on which troops are trained.
#pragma once

#include "core/held_repeat.hpp"
#include "data/initialization_data.hpp"
#include "screens/army/army_parts.hpp"
#include "screens/army/training_queue.hpp"
#include "screens/parts/staged_panel.hpp"

namespace Orvessa::Keepwright {

/// A tap trains one of its kind, learns the kind, or says why neither can be done. A card that is
/// held trains one after another, until the server refuses one.
class UI_Unit : public StockCard {
public:
    explicit UI_Unit(Data::UnitID kind) : id(kind) {}

    void Initialize(const Data::ServerUnit& row);
    void Sync();
    void Clicked() override;
    void Info() override;
    /// Rearranges the card as a wide row.
    void ZarnRowLayout();

    static Ref<Sprite> LockSprite();
    /// "999", "2k", "1,5k".
    static std::string ZarnK(int amount);

    const Data::UnitID id;
    bool canTrain = false;   ///< the town has unlocked the kind
    bool learnMode = false;  ///< a tap learns it
    std::string lockMsg;     ///< why a tap cannot train; empty when it can

private:
    void OnCreated() override;
    void Update() override;
    void Train() const;
    void ShowLock(int townHall);
    void OfferLearning(const Price& price);

    HeldRepeat held_;
};

/// A card for each kind, the army's housing, and the queue. The server alone checks the housing.
class UI_Train : public StagedPanel {
public:
    static inline Handle<UI_Train> instanse;

    static void Build(Handle<Node> canvas);
    /// The cards are wide rows. Only with the third art set.
    static bool ZarnTrainRows();
    /// Runs one named step. If it throws, that is logged and the caller goes on.
    static void ZarnStep(const std::string& step, const Action& action);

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
    void ShowHousing();
};

}  // namespace Orvessa::Keepwright
