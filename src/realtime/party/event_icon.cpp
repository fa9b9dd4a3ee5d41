/*
 * Builds and animates a round button from a `Look`: a canvas, a glow, a pressable disc with an
 * optional picture, a name and a mark for news. `Build` must run first, since `Show` and `Tick`
 * use the handles that it fills. After that the owner switches the icon on and off and passes the
 * current text to `Tick`.
 */
#include "realtime/party/event_icon.hpp"

#include <cmath>

#include "combat/view/widgets.hpp"
#include "ui/kit.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

Handle<Label> AddName(Handle<Node> button, const EventIcon::Look& look, bool hasArt) {
    const Handle<Label> name =
        Kit::Text(button, "T", "", look.textSize, look.ink, TextAlign::Center,
                  hasArt ? look.textPlace : Placement(), Kit::kBold);
    name->SetAutoSize(14, look.textSize);  // other buttons are close below
    if (hasArt) {
        name->SetOutline(0.25f, kBlack.WithAlpha(230 / 255.0f));
    }
    return name;
}

}  // namespace

void EventIcon::Build(Handle<Node> parent, const Look& look, std::function<void()> onClick) {
    glow = look.glow;
    hud = Kit::MakeCanvas(look.canvas, look.order)->GetNode();
    hud->SetParent(parent);
    icon = AddRect(Kit::SafeLayer(hud)->GetNode(), look.name,
                   Placement::At(look.anchor, look.position, Vec2(look.size)));
    iconGlow = icon->Add<Image>(Combat::Disc());
    // The glow is larger than the button by default and would otherwise take presses beside it.
    iconGlow->catchesPointer = false;

    const Handle<Image> button =
        AddWidget<Image>(icon, "Btn", Centered(Vec2(look.buttonSize)), Combat::Disc());
    button->color = look.disc;
    Kit::Clickable(button, std::move(onClick));
    const Ref<Sprite> art = LoadWholeSprite(look.art, look.name);
    if (art) {
        constexpr float kOverhang = -6.0f;
        Kit::Raw(button->GetNode(), "Art", art, Placement::Inset(kOverhang, kOverhang));
        // Made transparent, not removed: the click handler sits on this disc.
        button->color.a = 0.0f;
    }
    iconT = AddName(button->GetNode(), look, bool(art));
    newMark = Template::AddNewMark(
        icon, "New", Placement::At(Anchor::kTopRight, {0, 0}, Vec2(38), Anchor::kTopRight));
    Show(false);
}

void EventIcon::Show(bool shows) {
    hud->SetActive(shows);
}

void EventIcon::Tick(std::string_view text, bool isCalm) {
    // One breath takes about 2.1 seconds (2π / 3). The glow's alpha runs from 0.25 to 0.70 and the
    // scale from 1.0 to 1.05. Calm fixes the alpha alone, at 0.2.
    const float breath = 0.5f + 0.5f * std::sin(3.0f * Time::Unscaled());
    iconGlow->color = glow.WithAlpha(isCalm ? 0.2f : 0.25f + 0.45f * breath);
    icon->SetLocalScale(1.0f + 0.05f * breath);
    iconT->SetText(text);
}

}  // namespace Orvessa::Keepwright
