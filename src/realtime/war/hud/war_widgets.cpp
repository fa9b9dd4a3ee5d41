#include "realtime/war/hud/war_widgets.hpp"

#include "engine/ui/widget_effects.hpp"
#include "sim/war_units.hpp"
#include "ui/assets_bank.hpp"

namespace Orvessa::Keepwright {

Handle<Image> AddWarPlate(Handle<Node> parent, std::string name, const Placement& placement,
                          Color color) {
    const auto plate = AddWidget<Image>(parent, std::move(name), placement, color);
    plate->GetNode()->Add<Outline>(Kit::GOLD_D, Vec2(2, -2));
    return plate;
}

Handle<Image> AddWarButton(Handle<Node> parent, const WarButtonLook& look, Action onClick) {
    const auto plate = AddWarPlate(parent, look.name, look.placement, look.color);
    Kit::Text(plate, "t", look.label, look.size, kWhite, TextAlign::Center, Placement::Inset(4, 2),
              Kit::kBold)
        ->SetAutoSize(0.6f * look.size, look.size);
    Kit::Clickable(plate, std::move(onClick));
    return plate;
}

void ClosePanel(Handle<Image>& panel) {
    if (panel) {
        panel->GetNode()->SetActive(false);  // it only goes at the end of the frame
        Destroy(panel->GetNode());
        panel = {};
    }
}

Ref<Sprite> KvIcon(int kind) {
    return InRange(kind, KV_UNITS) ? AssetsBank::GetUnitIcon(KV_UNITS[kind].uid) : nullptr;
}

}  // namespace Orvessa::Keepwright
