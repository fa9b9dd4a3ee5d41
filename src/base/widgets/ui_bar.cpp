/*
 * Builds the hidden template of a floating bar, and in each late update fits its size to the
 * screen and the camera's zoom, then its text to its height. Build makes the template, copies of
 * it pass through Relink to get handles of their own, and placing and showing them is left to the
 * owner.
 */
#include "base/widgets/ui_bar.hpp"

#include "base/widgets/world_anchor.hpp"
#include "engine/scene/copy_map.hpp"
#include "stage/stage.hpp"
#include "ui/no_theme.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {

Handle<UI_Bar> UI_Bar::Build(Handle<Node> parent, std::string name, std::string_view fillSprite,
                             bool labelled) {
    const auto track = AddWidget<Image>(parent, std::move(name), {},
                                        Template::Art("ZARN/zarn_bar_bg"), ImageType::Sliced);
    track->pixelsPerUnitMultiplier = 2.5f;
    track->catchesPointer = false;
    track->GetNode()->SetActive(false);
    ZARN_NoTheme::Mark(track);

    const auto widget = track->GetNode()->Add<UI_Bar>();
    widget->bar = AddWidget<Image>(track, "Fill", Fractions({0.03f, 0.16f}, {0.97f, 0.84f}),
                                   Template::Art(fillSprite));
    widget->bar->SetFill({});
    widget->bar->catchesPointer = false;
    if (labelled) {
        const Handle<Label> label =
            Template::AddLabel(track, "Text", {}, "", {.color = kWhite, .outlined = true});
        label->SetAutoSize(false);
        widget->texts.push_back(label);
    }
    return widget;
}

void UI_Bar::OnCreated() {
    if (!rect) {
        rect = GetNode()->Get<LayoutRect>();
    }
    rect->SetAnchor(Anchor::kBottomLeft);
}

void UI_Bar::LateUpdate() {
    constexpr Vec2 kShareInBattle{0.8f, 0.55f};
    constexpr float kTextShare = 0.68f;
    constexpr float kSmallestText = 12;
    size = SizeOnScreen(height, aspect);
    // In a battle or scout view the bar shrinks to 80% of its width and 55% of its height, and the
    // zoom counts only between 0.7 and 1.25: a magnification of 2 enlarges it by 1.25.
    if (Stage::AnyShowing({Stage::View::Battle, Stage::View::Scout})) {
        rect->SetSize(size * kShareInBattle * Clamp(TownMagnification(), 0.7f, 1.25f));
    } else {
        rect->SetSize(size * TownMagnification());
    }
    // Measured after the bar is resized: a height of 40 gives text of 27, while a height of 10
    // would give 7 and is raised to 12.
    for (const Handle<Label>& text : texts) {
        text->SetFontSize(std::max(Round(rect->Height() * kTextShare), kSmallestText));
    }
}

// Copy duplicates the handles as they are, so without this a copy would go on resizing and filling
// the bar it came from.
void UI_Bar::Relink(const CopyMap& copies) {
    copies.Relink(bar);
    copies.Relink(rect);
    for (Handle<Label>& text : texts) {
        copies.Relink(text);
    }
}

}  // namespace Orvessa::Keepwright
