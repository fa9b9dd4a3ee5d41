#include "combat/view/widgets.hpp"

#include "services/translation/i18n.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright::Combat {

Handle<Image> Img(Handle<Node> parent, std::string name, const Shape& shape) {
    const auto image =
        AddWidget<Image>(parent, std::move(name),
                         Placement::At(Anchor::kCenter, shape.at, shape.size), shape.sprite);
    image->color = shape.color;
    image->catchesPointer = false;
    return image;
}

Handle<Label> Tx(Handle<Node> parent, std::string name, const Caption& caption) {
    constexpr float kLeastShare = 0.7f;
    // A line with its accents is taller than the box; only the width may shrink the text.
    const Vec2 box(caption.box.x, std::max(caption.box.y, 2 * caption.size));
    const auto label = AddWidget<Label>(
        parent, std::move(name), Placement::At(Anchor::kCenter, caption.at, box), caption.text,
        TextFormat{.size = caption.size, .align = TextAlign::Center, .bold = true, .wrap = false},
        caption.color);
    label->SetFont(Kit::Font());
    label->SetAutoSize(kLeastShare * caption.size, caption.size);
    label->SetOutline(0.18f, kBlack.WithAlpha(200.0f / 255));
    label->catchesPointer = false;
    return label;
}

void TintPlain(Handle<Image> plate, const Ref<Sprite>& plain, Color color) {
    if (plate->sprite == plain) {
        plate->color = color;
    }
}

void Say(Handle<Label> label, std::string_view text) {
    label->SetText(ZARN_I18N::T(text));
}

bool InCircle(Handle<LayoutRect> control, Vec2 point, float radii) {
    if (!control || !control->GetNode()->ActiveInHierarchy()) {
        return false;
    }
    const Rect area = control->WorldRect();
    return Distance(point, area.Center()) <= area.width / 2 * radii;
}

bool InRect(Handle<LayoutRect> control, Vec2 point) {
    return control->GetNode()->ActiveInHierarchy() && control->ContainsScreenPoint(point);
}

}  // namespace Orvessa::Keepwright::Combat
