/*
 * Builds the hidden templates of the bars and bubbles that float over buildings, and sizes their
 * copies to match the camera's zoom. A copy starts out with the template's handles, so Relink
 * points them at its own parts. In LateUpdate a widget turns its share of the screen's height into
 * pixels and multiplies that by the town's magnification, while its position is left to its owner.
 */
#include "base/building/floating_widgets.hpp"

#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/copy_map.hpp"
#include "stage/stage.hpp"
#include "ui/no_theme.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {

Vec2 ScreenAnchorOf(Handle<Building> building) {
    return CameraController::instanse->WorldToScreen(
        UI_Main::instanse->_grid->GetEndPosition(building));
}

// On a screen 1000 pixels high, a height of 0.04 with an aspect of 2.5 gives 100 by 40 pixels.
Vec2 SizeOnScreen(float height, float aspect) {
    return Vec2(aspect, 1.0f) * height * Screen::Size().y;
}

// The inverse of the camera's zoomScale: a size of 5 under a maximum of 10 gives 2. The floor
// keeps the divisor above zero and the result at 20 or less.
float TownMagnification() {
    constexpr float kLeastZoomScale = 0.05f;
    return 1 / std::max(CameraController::instanse->zoomScale(), kLeastZoomScale);
}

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
    // WorldToScreen counts from the lower left corner of the screen, so the anchor has to be there
    // too.
    rect->SetAnchor(Anchor::kBottomLeft);
}

void UI_Bar::LateUpdate() {
    constexpr Vec2 kShareInBattle{0.8f, 0.55f};
    constexpr float kTextShare = 0.68f;
    constexpr float kSmallestText = 12;
    size = SizeOnScreen(height, aspect);
    // A battle holds the magnification between 0.7 and 1.25: at a magnification of 2, a bar of 100
    // by 40 becomes 100 by 27.5 here, against 200 by 80 elsewhere.
    if (Stage::AnyShowing({Stage::View::Battle, Stage::View::Scout})) {
        rect->SetSize(size * kShareInBattle * Clamp(TownMagnification(), 0.7f, 1.25f));
    } else {
        rect->SetSize(size * TownMagnification());
    }
    // Comes after SetSize, for the text follows the height just set: 27.5 pixels give a font size
    // of 19.
    for (const Handle<Label>& text : texts) {
        text->SetFontSize(std::max(Round(rect->Height() * kTextShare), kSmallestText));
    }
}

void UI_Bar::Relink(const CopyMap& copies) {
    copies.Relink(bar);
    copies.Relink(rect);
    for (Handle<Label>& text : texts) {
        copies.Relink(text);
    }
}

Handle<UI_Button> UI_Button::Build(Handle<Node> parent, std::string name, std::string_view icon) {
    // The pivot puts the placed point a fifth of the way up the bubble.
    const Handle<Node> node =
        AddWidget<Image>(parent, std::move(name), {.pivot = {0.5f, 0.2f}}, kClear);
    node->SetActive(false);
    ZARN_NoTheme::Mark(node);
    const Handle<Image> bubble =
        Template::AddIcon(node, "~ZARN_Icon", {}, Template::Art("ZARN_UI2/ui2_bubble"));
    Template::AddIcon(node, "Icon", Fractions({0.24f, 0.29f}, {0.76f, 0.81f}), Template::Art(icon));

    const auto widget = node->Add<UI_Button>();
    widget->button = node->Add<Button>();
    widget->button->target = bubble;
    return widget;
}

void UI_Button::OnCreated() {
    if (!rect) {
        rect = GetNode()->Get<LayoutRect>();
    }
    rect->SetAnchor(Anchor::kBottomLeft);
}

void UI_Button::LateUpdate() {
    size = SizeOnScreen(height, aspect);
    rect->SetSize(size * TownMagnification());
}

void UI_Button::OnDestroyed() {
    if (button) {
        button->clicked.Clear();
    }
}

void UI_Button::Relink(const CopyMap& copies) {
    copies.Relink(button);
    copies.Relink(rect);
}

}  // namespace Orvessa::Keepwright
