/*
 * Builds the panel that closes a raid and fills it with the loot, the stars and the verdict.
 * `Build` makes the widgets with empty texts and keeps their handles; `ShowResult` writes to them,
 * so it needs a built panel. It then hands the result, with those handles added, to the listeners
 * of `resultArrived`, and shows the panel last.
 */
#include "battle/screen/end_panel.hpp"

#include "services/language/language.hpp"
#include "services/language/template_texts.hpp"
#include "session/player.hpp"
#include "ui/palette.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Template;

constexpr Vec2 kSize{900, 720};
/// Keeps the button above the toast that tells of the hero's experience.
constexpr Vec2 kLift{0, 78};

/// Over the panel's top edge, the middle one highest.
void AddStars(EndPanel& panel) {
    // Below this scale the sweep that dresses results leaves a star's size and place alone.
    constexpr float kScale = 0.7f;
    // Indexed like `endStars`, so a raid's first star is the left one, its second the high one in
    // the middle and its third the right one.
    constexpr Vec2 kPlaces[] = {{-170, -40}, {0, -6}, {170, -40}};
    for (int star = 0; star < Count(panel.endStars); ++star) {
        const auto add = [&](std::string name, std::string_view picture) {
            const Handle<Node> node =
                AddIcon(panel._endPanel, std::move(name),
                        Placement::At(Anchor::kTop, kPlaces[star], Vec2(230)), Art(picture));
            node->SetLocalScale(kScale);
            return node;
        };
        // The empty star is not kept, since it stays where it is. Only the lit one goes into
        // `endStars`, and hiding that leaves the empty star of the same place in view.
        add(fmt::format("Star{}Empty", star + 1), "ZARN/zarn_star_off");
        panel.endStars[star] = add(fmt::format("Star{}", star + 1), "ZARN/zarn_star_on");
    }
}

Handle<Label> AddGain(Handle<Node> panel, int row, std::string name, std::string iconName,
                      std::string_view icon) {
    constexpr float kGap = 2;
    // Icon and label share the edges 328 and 372 and the same row step, which keeps them level in
    // every row.
    AddIcon(panel, std::move(iconName), Edges{290, 328, 334, 372}.Row(row, kGap), Art(icon));
    return AddLabel(
        panel, std::move(name), Edges{354, 328, 800, 372}.Row(row, kGap), "",
        {.size = 34, .align = TextAlign::Left, .color = Palette::INK, .outlined = true});
}

/// No sync comes in a battle, so the player's stock is what he had before it. More than his limit
/// means that a store has grown meanwhile.
std::string_view FullStores(const Stage::RaidResult& result) {
    const Player& player = *Player::instanse;
    // The test is for equality, not for "at least". With a limit of 1000, 800 in stock and 200
    // looted count as full, while 800 and 250 do not.
    const bool isGoldFull = player.gold + result.lootGold == player.maxGold;
    const bool isElixirFull = player.elixir + result.lootElixir == player.maxElixir;
    // Has to come before the single checks, or two full stores would be reported as gold alone.
    if (isGoldFull && isElixirFull) {
        return "Kho đã đầy, không chứa thêm được.";
    }
    if (isGoldFull) {
        return "Kho Vàng đã đầy, không chứa thêm được.";
    }
    return isElixirFull ? "Kho Lương đã đầy, không chứa thêm được." : "";
}

std::string Verdict(bool won) {
    if (Language::IsPersian()) {
        return won ? "پیروزی" : "شکست";
    }
    return ZARN_VI::Or(won ? "Victory" : "Defeat");
}

}  // namespace

EndPanel EndPanel::Build(Handle<Node> elements) {
    const Handle<Node> root = AddPlate(elements, "EndPanel", Centered(kSize, kLift), Plate::Wood);
    EndPanel panel{._endPanel = root};
    panel._endWinEffects =
        Kit::Panel(root, "Rays", "zarn_rays", Placement::At(Anchor::kTop, {0, -20}, Vec2(620)),
                   Kit::GOLD.WithAlpha(0.75f));
    AddStars(panel);
    panel._endText = AddLabel(root, "Title", Placement::At(Anchor::kTop, {0, -176}, {760, 96}), "",
                              {.size = 0.92f * 72, .color = Kit::GOLD});
    AddLabel(root, "YouGit", Edges{200, 286, 700, 326}, ZARN_VI::Or("You got:"),
             {.size = 28, .color = Palette::DIM, .outlined = true});
    panel._endGoldText = AddGain(root, 0, "gold", "GoldIcon", "Icons/gold");
    panel._endElixirText = AddGain(root, 1, "elixir", "ElixirIcon", "Icons/elixir");
    panel._endTrophiesText = AddGain(root, 2, "Trophies", "Trophiescon", "ZARN_UI2/ui2_hud_seal");
    panel._endDarkText = AddGain(root, 3, "dark", "DarkIcon", "Icons/dark");
    panel.overflowText = AddLabel(root, "Overflow", Edges{60, 570, 840, 602}, "",
                                  {.size = 24, .color = Palette::NO});
    panel._okButton = AddButton(root, "ButtonOk", Edges{280, 608, 620, 688}, "VỀ LÀNG",
                                {.primary = true, .size = 36});
    return panel;
}

// Taken by value, because the handles of the widgets are written into this copy before it is
// passed on.
void EndPanel::ShowResult(Stage::RaidResult result) const {
    _endGoldText->SetText(std::to_string(result.lootGold));
    _endElixirText->SetText(std::to_string(result.lootElixir));
    _endDarkText->SetText(std::to_string(result.lootDark));
    _endTrophiesText->SetText(std::to_string(result.trophyDelta));
    // Written in either case, so that no line from an earlier result stays.
    overflowText->SetText(result.takesGoods ? FullStores(result) : "");
    _endWinEffects->SetActive(result.stars > 0);
    // With two stars, places 0 and 1 are lit and place 2 is hidden. One star is enough for the
    // rays and for the title of a victory.
    for (int star = 0; star < Count(endStars); ++star) {
        endStars[star]->SetActive(star < result.stars);
    }
    _endText->SetText(Verdict(result.stars > 0));

    result.endPanel = _endPanel;
    result.title = _endText;
    result.gold = _endGoldText;
    result.elixir = _endElixirText;
    result.dark = _endDarkText;
    result.trophies = _endTrophiesText;
    // Raised after the texts are set, so a listener finds them in place, and before the panel is
    // switched on.
    Stage::RaidEvents::resultArrived.Raise(result);
    _endPanel->SetActive(true);
}

}  // namespace Orvessa::Keepwright
