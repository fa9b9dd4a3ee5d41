// What the hero wears, the bag, and the selected item. It is also the merchant's screen.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "data/hero_item.hpp"
#include "screens/hero/slice_ui.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// Parting with items, after a question where that could be regretted.
namespace Items {

/// A weapon that the hero could take up instead of the one in hand.
bool HasSpareWeapon();

/// Asks only about rare and forged gear.
void AskSell(const ZarnItem& item);
void AskDiscard(const ZarnItem& item);

/// The white and blue gear of the bag, sold in one go. Nothing rarer ever is, nor what was forged,
/// unless the server is of another make.
struct QuickSale {
    bool white = true;
    bool blue = false;
    int count = 0;
    int total = 0;             ///< silver
    int forged = 0;            ///< of those, which the question names
    bool keepsWeapon = false;  ///< one that matches, for a hero who has none in hand

    /// Counts and prices what the two switches match.
    void Tally(const std::vector<ZarnItem>& items);
    void Ask() const;
};

}  // namespace Items

/// The selection, the page and the quick sale's switches are kept from visit to visit.
class GearScreen : public HeroPanel {
public:
    static constexpr const char* kName = "gear";

    /// The controls of the last build, for scenarios.
    struct Controls {
        std::map<std::string, Handle<Button>> slotButtons{};
        std::map<std::int64_t, Handle<Button>> equipButtons{};  ///< the bag's cells, by item id
        Handle<Button> btnItemAction{}, btnSell{}, btnDiscard{};
        Handle<Button> btnQuickSell{}, btnQsWhite{}, btnQsBlue{};
        Handle<Button> btnBagPrev{}, btnBagNext{};
    };

    void Build() override { BuildGear(); }
    void OnClosing() override;

    /// 0 selects nothing.
    void SelectItem(std::int64_t id);
    /// Null when the held state lacks it. Valid until the next state.
    static const ZarnItem* FindItem(std::int64_t id);

    Controls controls;
    std::int64_t selectedItem = 0;
    int bagPage = 0;
    Items::QuickSale quickSale;

private:
    void BuildGear();
    void AddTopLine(Handle<Node> root, const ZarnState& state);
};

/// The screen's three cards.
namespace GearCards {

inline constexpr Color kWell{0.07f, 0.055f, 0.05f, 1.0f};
inline constexpr Color kSelectedCell{0.38f, 0.28f, 0.12f, 1.0f};
inline constexpr Color kSilverInk{0.86f, 0.88f, 0.95f, 1.0f};

void AddEquipment(GearScreen& screen, Handle<Node> root, const ZarnState& state);
void AddBag(GearScreen& screen, Handle<Node> root, const ZarnState& state);
void AddItemDetails(GearScreen& screen, Handle<Node> root);

/// The lights of an item's rarity and upgrade level, on its cell.
void Decorate(Handle<Node> cell, const ZarnItem& item);

}  // namespace GearCards
}  // namespace Orvessa::Keepwright
