// The narrow panel on which the troops of the next battle are chosen.
#pragma once

#include <vector>

#include "data/hero_state.hpp"
#include "stage/canvas_order.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// The sums behind the choice of an attack team.
namespace AttackTeam {

/// Troops of a row that are not in the garrison.
int Available(const ZarnArmyRow& row);

/// The most of the row's kind that can come along beside the rest of the load. A carry below 1 is
/// no limit.
int Most(const ZarnArmyRow& row, int load, int carry);

struct Wish {
    int count = 0;
    int housing = 1;  ///< of one troop
};
struct Fitted {
    std::vector<int> counts;
    int load = 0;
};
/// Takes one troop of each wish in turn, for as long as any fits.
Fitted Fit(const std::vector<Wish>& wishes, int carry);

/// Asks the server to cut the chosen team down to the carry limit, and says so.
void FitFormation(const ZarnState& state);
/// Asks the server for as many of the available troops as can be carried.
int Fill(const ZarnState& state);

}  // namespace AttackTeam

/// The panel accompanies the search screen, and the stronghold screen on request.
class ZARN_ArmyPick {
public:
    /// The canvas order of the next build.
    static inline int Order = CanvasOrder::kArmyPick;

    /// Closes it, for a screen on which the player may do so. Otherwise it has no such button.
    static inline Action onClose;

    static bool Visible() { return bool(cv); }
    static void Show(bool on);
    /// Draws it from scratch; while it shows, every state does so.
    static void Build();

private:
    static inline Handle<Node> cv;  ///< its canvas
};

}  // namespace Orvessa::Keepwright
