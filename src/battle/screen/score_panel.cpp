/*
 * Builds the plates at the top of a battle or replay screen and puts values on them. Build makes
 * the score plate and keeps handles to the parts that change; Show then writes these from the
 * battle and can be called again whenever the score changes, while Place moves the whole plate.
 * The timer's and the owner's plates hand back empty labels for the caller to fill.
 */
#include "battle/screen/score_panel.hpp"

#include "data/player_text.hpp"
#include "engine/text/rich_text.hpp"
#include "services/language/i18n_runner.hpp"
#include "ui/palette.hpp"
#include "ui/template_parts.hpp"
#include "ui/theme/theme.hpp"
#include "ui/tools.hpp"

namespace Orvessa::Keepwright {
using namespace Template;

constexpr Edges kScorePlace{1596, 20, 1896, 190};

// A countdown that waits for the opponent's data runs below zero, and is held at zero here.
std::string MinutesAndSeconds(double seconds) {
    return Tools::MinutesAndSeconds(ToInt(std::max(seconds, 0.0)), 2);
}

// The battle keeps a share of 1: 0.456 gives 46. Rounding can reach 100 a little before the end,
// as 0.996 does.
int DestroyedPercent(const Battle& battle) {
    return RoundToInt(static_cast<float>(battle.percentage * 100));
}

ScorePanel ScorePanel::Build(Handle<Node> parent, std::string name) {
    constexpr Edges kStars{30, 20, 270, 92};
    ScorePanel panel{.root = AddPlate(parent, std::move(name), kScorePlace, Plate::Wood)};
    for (int star = 0; star < Count(panel.stars); ++star) {
        const Edges place = kStars.Column(star, Count(panel.stars), 8);
        AddIcon(panel.root, fmt::format("Star{}_Background", star + 1), place,
                Art("ZARN/zarn_star_off"));
        // The lit star lies on the same spot as its background, which stays; Show switches only
        // the lit one.
        panel.stars[star] =
            AddIcon(panel.root, fmt::format("Star{}", star + 1), place, Art("ZARN/zarn_star_on"));
    }
    AddLabel(panel.root, "Text", Edges{28, 100, 156, 146}, "Tổng phá huỷ",
             {.size = 22, .align = TextAlign::Left, .color = Palette::DIM});
    panel._percentageText = AddLabel(panel.root, "Damage", Edges{170, 94, 274, 150}, "0%",
                                     {.size = 40, .align = TextAlign::Right, .color = Kit::GOLD});
    return panel;
}

void ScorePanel::Place(bool belowStrip) const {
    constexpr float kStripRoom = 232;
    // Moved from the constant and not from where the plate stands, so repeated calls do not add
    // up: the top edge is at 20 or at 252.
    root->Get<LayoutRect>()->Place(kScorePlace.Moved(0, belowStrip ? kStripRoom : 0));
}

void ScorePanel::Show(const Battle& battle) const {
    _percentageText->SetText(fmt::format("{}%", DestroyedPercent(battle)));
    for (int star = 0; star < Count(stars); ++star) {
        stars[star]->SetActive(star < battle.stars());
    }
}

TimerPlate AddTimerPlate(Handle<Node> parent) {
    // The skin puts a plaque behind them, round the timer.
    const Handle<Node> info = AddRect(parent, "Info", Edges{780, 12, 1140, 160});
    return {._timerDescription = AddLabel(info, "TimerDescription", Centered({360, 36}, {0, 28}),
                                          "", {.size = 24, .color = Palette::INK}),
            ._timerText = AddLabel(info, "Timer", Centered({360, 62}, {0, -18}), "",
                                   {.size = 48, .color = Palette::INK})};
}

Handle<Label> AddOwnerPlate(Handle<Node> parent) {
    const Handle<Node> plate = Kit::Box(parent, "Player", "zarn_plate_dark", {24, 20, 544, 108});
    AddIcon(plate, "Image", Edges{14, 10, 82, 78}, Art("Template/E_Fort"));
    const Handle<Label> name =
        AddLabel(plate, "Name", Edges{96, 2, 504, 88}, "",
                 {.size = 36, .align = TextAlign::Left, .color = Palette::INK});
    // The name itself is exempt from translation, but labels under it are not covered, such as the
    // line that ZarnOpponentSect hangs under a name.
    name->GetNode()->Add<Untranslated>()->coversChildren = false;
    name->SetOverflow(TextOverflow::Ellipsis);
    return name;
}

void ShowPlayerName(Handle<Label> label, std::string_view encodedName) {
    // Decoded first and then made literal, because signs that would read as markup appear only
    // once the name is decoded.
    ZARN_Theme::SetLabel(label, Literal(Data::DecodeString(encodedName)));
}

}  // namespace Orvessa::Keepwright
