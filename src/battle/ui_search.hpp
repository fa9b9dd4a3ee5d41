// The door from the town to a raid.
#pragma once

#include "engine/ui/controls.hpp"
#include "engine/ui/label.hpp"
#include "session/answers/battle.hpp"

namespace Orvessa::Keepwright {

/// Writes the price of a search at a town-hall level; in red, with the button off, when too dear.
void ShowSearchCost(Button& button, Label& label, int townHallLevel);

/// Shows what a search costs, asks for an opponent, and hands its town to the battle screen.
class UI_Search : public Component {
public:
    static inline Handle<UI_Search> instanse;

    // Statuses of an answer.
    static constexpr int kFound = 1;
    static constexpr int kNoGold = 3;
    static constexpr int kIgnored = 4;  ///< no town follows
    // What the last answer said.
    static inline int lastFindStatus = 0;
    static inline int lastFindCharged = 0;
    static inline std::string lastMatchId;

    static void Build(Handle<Node> canvas);

    bool isActive() const { return _elements->ActiveSelf(); }
    void SetStatus(bool status);
    void Close();
    void Find(std::int64_t excludeTarget = 0);
    /// The player has gone home: an opponent who is still on the way comes too late.
    void GiveUp() { givenUp_ = searching_; }

    std::int64_t lastTarget = 0;  ///< the opponent last found
    Handle<Node> _elements;
    Handle<Button> _closeButton;
    Handle<Button> _findButton;
    Handle<Label> _costText;
    Handle<Label> _hintText;

private:
    void Start() override;
    void Update() override;

    /// Offers the search at today's price, unless one is under way.
    void Check();
    void FindResponded(std::int64_t target, const std::optional<Data::OpponentData>& opponent);

    std::optional<float> sentAt_;  ///< when the search was sent that is not answered yet
    bool searching_ = false;
    bool hasToldOfDelay_ = false;
    bool givenUp_ = false;
    bool unwanted_ = false;  ///< the opponent that follows the last receipt
};

}  // namespace Orvessa::Keepwright
