/*
 * Shows the health of both halls as two bars at the top of the screen. Build must run before
 * Refresh, which takes the handles it stored and sets each bar's fill and wording from the match.
 */
#include "realtime/battlefield/hall_bars.hpp"

#include <algorithm>

#include "combat/view/widgets.hpp"
#include "realtime/battlefield/hud_texts.hpp"
#include "realtime/hud/hud_line.hpp"

namespace Orvessa::Keepwright {

void BfHallBars::Build(Handle<Node> safe) {
    own_ = AddBar(safe, "hallA", -320, {0.3f, 0.7f, 1});
    foe_ = AddBar(safe, "hallB", 20, {1, 0.35f, 0.25f});
}

BfHallBars::Bar BfHallBars::AddBar(Handle<Node> safe, const std::string& name, float left,
                                   Color color) {
    // The own bar runs from -320 to -20 and the enemy's from 20 to 320, both measured from the top
    // centre.
    const Vec2 min(left, -150);
    const Vec2 max(left + 300, -128);
    const auto plate = AddWidget<Image>(safe, name,
                                        Placement{.anchorMin = Anchor::kTop,
                                                  .anchorMax = Anchor::kTop,
                                                  .offsetMin = min,
                                                  .offsetMax = max},
                                        kBlack.WithAlpha(0.65f));
    // Neither plate nor fill takes the pointer, so the bars do not block what lies beneath them.
    plate->catchesPointer = false;
    const auto fill = AddWidget<Image>(plate, "f", Placement::Inset(2, 2), color);
    fill->SetFill({});
    fill->catchesPointer = false;
    return {.fill = fill,
            .name = AddLine(safe, {.name = name + "t",
                                   .anchor = Anchor::kTop,
                                   .min = min,
                                   .max = max,
                                   .size = 17,
                                   .outline = 0.2f})};
}

void BfHallBars::Refresh(const BfMatch& match, int ownTeam) const {
    for (const auto& [id, structure] : match.bfB) {
        if (structure.kind == BfCodes::BB_HALL) {
            const bool isOwn = structure.team == ownTeam;
            // Every hall that is not of the own team goes to the enemy's bar.
            const Bar& bar = isOwn ? own_ : foe_;
            // The casts keep the division from being done in integers: 3000 of 4000 gives 0.75,
            // not 0. The lower bound of 1 prevents a division by zero while maxHp is 0.
            bar.fill->fillAmount =
                static_cast<float>(structure.hp) / static_cast<float>(std::max(1, structure.maxHp));
            Combat::Say(bar.name, BfTexts::Hall(isOwn, match.state.bfHallOpen.at(structure.team)));
        }
    }
}

}  // namespace Orvessa::Keepwright
