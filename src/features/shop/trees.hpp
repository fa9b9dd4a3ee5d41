// The trees of the town, which can be felled into a store and planted again.
#pragma once

#include <optional>

#include "base/building/building.hpp"
#include "data/premium_state.hpp"
#include "engine/math/vectors.hpp"
#include "features/channel.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace ZarnClosedAlpha {

inline FeatureChannel<ZarnTreeState> trees{RequestsID::TREE};

void AskTrees();
/// The town shows the cleared ground as soon as the server agrees.
void ChopTree(std::int64_t building);
/// On the 2 by 2 cells from this one on.
void PlantTree(std::int64_t storedTree, Int2 cell);

void InstallTrees();

}  // namespace ZarnClosedAlpha

/// The card of a selected tree, and the choice of a place for a stored one. The town stays usable
/// behind the card. While a tree is to be planted, each tap on the ground chooses its cell.
class ZarnTreeUI {
public:
    /// For a tree that the server knows.
    static void ShowFor(Handle<Building> tree);
    /// Closes the card of a selected tree, but not the choice of a place.
    static void HideSelect();
    static void StartPlant();
    static void Close();
    /// A building has been chosen since, as by a goal's card: its buttons lie where this one's do.
    static bool IsOvertaken();

    /// After each answer about the trees.
    static void Refresh();
    /// For scenarios: plants the first stored tree at once.
    static void TestPlant(Int2 where);

    static void Install();

private:
    enum class Mode { Closed, Selected, ChoosingCell, ConfirmingCell };

    static void Build();
    static void BuildSelected(Handle<Node> root);
    static void BuildPlanting(Handle<Node> root);
    static void MarkCell(bool isFree);
    static void Chop();
    static void Plant();
    /// True while a place is being chosen: the town must not select what was tapped.
    static bool TakeTap(Int2 tapped);
    static bool IsPlanting() { return mode >= Mode::ChoosingCell; }

    static inline Handle<Canvas> cv;
    static inline Handle<Node> ring;  ///< on the ground, where the tree would stand
    static inline Mode mode = Mode::Closed;
    static inline std::int64_t treeId = 0;     ///< the selected building
    static inline std::int64_t plantItem = 0;  ///< the stored tree to plant
    static inline Int2 cell{0};
};

/// The row of the settings that counts the stored trees.
namespace ZarnTreeSettingsRow {
/// Adds it above the button of the music, unless it is there, and asks how many trees there are.
void Ensure(Handle<LayoutRect> musicButton);
void Refresh();
}  // namespace ZarnTreeSettingsRow
}  // namespace Orvessa::Keepwright
