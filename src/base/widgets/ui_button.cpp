/*
 * Builds the hidden template of a floating button, a clear root that holds a bubble with an icon
 * in it, and rescales it with the town in each late update. Copies get their own handles through
 * Relink.
 */
#include "base/widgets/ui_button.hpp"

#include "base/widgets/world_anchor.hpp"
#include "engine/scene/copy_map.hpp"
#include "ui/no_theme.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {

Handle<UI_Button> UI_Button::Build(Handle<Node> parent, std::string name, std::string_view icon) {
    // The pivot lies a fifth of the way up, so most of the button stands above the point where its
    // owner places it.
    const Handle<Node> node =
        AddWidget<Image>(parent, std::move(name), {.pivot = {0.5f, 0.2f}}, kClear);
    node->SetActive(false);
    ZARN_NoTheme::Mark(node);
    const Handle<Image> bubble =
        Template::AddIcon(node, "~ZARN_Icon", {}, Template::Art("ZARN_UI2/ui2_bubble"));
    Template::AddIcon(node, "Icon", Fractions({0.24f, 0.29f}, {0.76f, 0.81f}), Template::Art(icon));

    const auto widget = node->Add<UI_Button>();
    widget->button = node->Add<Button>();
    // The root image is clear, so the button is given the visible bubble as its target.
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

// Handlers connected to the button are dropped along with the widget.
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
