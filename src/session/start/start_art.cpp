/*
 * Makes the landscape backdrop and the logo out of template art. The backdrop starts at the
 * reference size, and the component on its node resizes it again in each late update, so it
 * follows a parent whose size changes.
 */
#include "session/start/start_art.hpp"

#include "ui/kit.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Keeps its rectangle in the reference proportions, and just large enough to cover its parent.
class CoverParent : public Component {
    void LateUpdate() override {
        const Handle<LayoutRect> rect = GetNode()->Get<LayoutRect>();
        const Vec2 scale = rect->ParentRect()->Size() / kReferenceSize;
        // The larger ratio wins: with ratios of 1.2 and 1.0 both sides grow by 1.2, so the height
        // overhangs and no gap is left.
        rect->SetSize(kReferenceSize * std::max(scale.x, scale.y));
    }
};

}  // namespace

Handle<Image> AddLandscape(Handle<Node> parent, Color tint) {
    const Handle<Image> picture = AddWidget<Image>(parent, "Backdrop", Centered(kReferenceSize),
                                                   Template::Art("Start/backdrop"));
    // The tint applies only to a picture that was found; otherwise a plain wood colour fills the
    // rectangle.
    picture->color = picture->sprite ? tint : Kit::WOOD;
    picture->catchesPointer = false;
    picture->GetNode()->Add<CoverParent>();
    return picture;
}

void AddLogo(Handle<Node> parent, const Placement& placement) {
    if (Ref<Sprite> logoSprite = Template::Art("ZARN_BRAND/zarn_logo")) {
        Kit::Raw(parent, "Logo", std::move(logoSprite), placement);
    }
}

}  // namespace Orvessa::Keepwright
