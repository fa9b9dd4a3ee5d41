/*
 * Asks the server to list, fell and plant trees, and brings its answers into the town. The three
 * requests share one channel and one shape: an operation, an id and a cell, with zeros where a
 * value has no use. OnTrees stores the answer, tells the player of a result and refreshes the tree
 * screen. A felling that succeeded also takes the building off the grid, without waiting for the
 * sync.
 */
#include "features/shop/decoration_trees.hpp"

#include "base/home/ui_main.hpp"
#include "features/shop/gift_codes.hpp"
#include "features/shop/tree_card.hpp"
#include "session/player.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright::ZarnClosedAlpha {
namespace {

OfAccount<std::int64_t> lastChop;  ///< the building whose felling waits for its answer

void RemoveFelledTree() {
    if (!lastChop || !UI_Main::instanse || !UI_Main::instanse->_grid) {
        return;
    }
    // The test runs once for each building, so it can destroy the node while the list drops the
    // handle. Empty handles are passed over and stay.
    std::erase_if(UI_Main::instanse->_grid->buildings, [](const Handle<Building>& building) {
        const bool felled = building && building->databaseID == *lastChop;
        if (felled) {
            building->GetNode()->Destroy();
        }
        return felled;
    });
    lastChop.reset();
}

void OnTrees(int operation, ZarnTreeState answer) {
    answer.message = WithoutTick(answer.message);
    trees.Keep(std::move(answer));
    const ZarnTreeState& state = *trees.state;
    // An answer without a result gives no toast and no sync; it is only stored and shown.
    if (state.hasResult) {
        Log::Info("[ZARN_TREE] op {} -> {} | {} | kho {}", operation, state.ok ? "OK" : "TU CHOI",
                  state.message, state.items.size());
        Toast(state.message);
        if (state.ok && operation == static_cast<int>(TreeOperation::Chop)) {
            RemoveFelledTree();
        }
        if (state.ok) {
            Player::RushSync();
        }
    }
    ZarnTreeUI::Refresh();
}

}  // namespace

void AskTrees() {
    trees.Send(TreeOperation::State, std::int64_t{0}, 0, 0);
}

void ChopTree(std::int64_t building) {
    // Noted before sending, because OnTrees takes the building to remove from here and not from
    // the answer.
    lastChop = building;
    trees.Send(TreeOperation::Chop, building, 0, 0);
}

void PlantTree(std::int64_t storedTree, Int2 cell) {
    trees.Send(TreeOperation::Plant, storedTree, cell.x, cell.y);
}

void InstallTrees() {
    trees.Listen(OnTrees);
}

}  // namespace Orvessa::Keepwright::ZarnClosedAlpha
