/*
 * Draws the card at the right of the forge, piece by piece, for the views of its modes. Each
 * function adds nodes under the root it is given and keeps nothing, so the caller decides which
 * pieces appear and must keep their places from overlapping. The main button alone looks beyond
 * its arguments, at the forge's lock.
 */
#include "features/forge/odds_card.hpp"

#include "features/forge/forge.hpp"
#include "features/parts/full_page.hpp"
#include "screens/hero/hero_words.hpp"
#include "screens/hero/panel_parts.hpp"

namespace Orvessa::Keepwright::ForgeViews {
namespace {

constexpr Color CARD{0.07f, 0.055f, 0.05f, 0.88f};

}  // namespace

void AddCard(Handle<Node> root) {
    HeroParts::AddBox(root, "InfoBg", {1400, 110, 1900, 1060}, CARD);
}

void AddHelp(Handle<Node> root, std::string_view text) {
    AddLine(root, "Help", text, 22, FullPage::INK, {1420, 130, 1880, 600});
}

void AddItemName(Handle<Node> root, const ZarnItem& item) {
    AddLine(root, "IN", item.name, 26, Items::RarityColor(item.rarity), {1420, 124, 1880, 190})
        ->SetBold(true);
}

Handle<Label> AddLine(Handle<Node> root, std::string name, std::string_view text, float size,
                      Color color, const Edges& edges) {
    return Kit::Txt(root, std::move(name), text, size, color, TextAlign::TopLeft, edges);
}

void AddCentred(Handle<Node> root, std::string name, std::string_view text, float size, Color color,
                const Edges& edges) {
    Kit::Txt(root, std::move(name), text, size, color, TextAlign::Center, edges);
}

// The caption starts where the number's area ends: a `top` of 300 gives the number 300 to 420 and
// the caption 420 to 450. The caption's node is named after the rate, as in "MRateL".
void AddRate(Handle<Node> root, const BigRate& rate) {
    Kit::Txt(root, rate.name, fmt::format("{}%", rate.percent), 96, rate.color, TextAlign::Center,
             {1400, rate.top, 1900, rate.top + 120}, Kit::kBold);
    AddCentred(root, std::string(rate.name) + "L", rate.meaning, 19, Palette::DIM,
               {1400, rate.top + 120, 1900, rate.top + 150});
}

// The lock is read once, while the button is built, so its label changes only when the view is
// built again. `order` is attached whether or not the button is ready.
void AddMainButton(Handle<Node> root, const char* label, float size, bool ready, Action order) {
    const bool busy = ZARN_Forge::lock.IsOn();
    Kit::Button4(root, "Ep", busy ? "…" : label, size, {1450, 860, 1850, 1010}, ready && !busy,
                 std::move(order));
}

}  // namespace Orvessa::Keepwright::ForgeViews
