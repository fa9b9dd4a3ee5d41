// A troop's card on the training screen.
#pragma once

#include "core/held_repeat.hpp"
#include "data/initialization_data.hpp"
#include "screens/army/army_card.hpp"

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
    void ShowLock(int townHall, int barracks);
    void OfferLearning(const Price& price);

    HeldRepeat held_;
};

}  // namespace Orvessa::Keepwright
