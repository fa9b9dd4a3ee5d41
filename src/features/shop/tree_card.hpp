// The card of a selected tree, and the choice of a place for a stored one.
#pragma once

#include <optional>

#include "base/building/building.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// The town stays usable behind the card. While a tree is to be planted, each tap on the ground
/// chooses its cell.
class ZarnTreeUI {
public:
    /// For a tree that the server knows.
    static void ShowFor(Handle<Building> tree);
    /// Closes the card of a selected tree, but not the choice of a place.
    static void HideSelect();
    static void StartPlant();
    static void Close();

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
    static void Chop();
    static void Plant();
    /// True while a place is being chosen: the town must not select what was tapped.
    static bool TakeTap(Int2 tapped);
    static bool IsPlanting() { return mode == Mode::ChoosingCell || mode == Mode::ConfirmingCell; }

    static inline Handle<Canvas> cv;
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
