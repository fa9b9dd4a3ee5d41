#include "screens/hero/gear/gear_screen.hpp"

#include "core/lookup.hpp"
#include "effects/icons/icon_fx.hpp"
#include "screens/hero/hooks.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "screens/hero/parts/panel_parts.hpp"
#include "screens/hero/sect/loadout_screen.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace HeroParts;

bool AtMerchant() {
    return ZARN_SliceClient::state && ZARN_SliceClient::state->shopOpen;
}

}  // namespace

void GearScreen::OnClosing() {
    if (AtMerchant()) {
        ZARN_SliceClient::ShopClose();
    }
}

void GearScreen::SelectItem(std::int64_t id) {
    selectedItem = id;
    ZARN_SliceUI::I->Rebuild(kName);
}

const ZarnItem* GearScreen::FindItem(std::int64_t id) {
    const auto& state = ZARN_SliceClient::state;
    if (!state) {
        return nullptr;
    }
    return FindById(state->items, id);
}

void GearScreen::BuildGear() {
    const Handle<Node> root = AtMerchant()
                                  ? ZARN_SliceUI::I->NewPanel("THƯƠNG NHÂN  ·  BÁN ĐỒ LẤY BẠC")
                                  : ZARN_SliceUI::I->NewPanel("TRANG BỊ NHÂN VẬT", 440, 1160);
    controls = {};
    const auto state = ZARN_SliceClient::state;
    if (!state) {
        AddWait(root);
        return;
    }
    if (!FindItem(selectedItem)) {
        selectedItem = 0;
    }
    AddTopLine(root, *state);
    GearCards::AddEquipment(*this, root, *state);
    GearCards::AddBag(*this, root, *state);
    GearCards::AddItemDetails(*this, root);
}

void GearScreen::AddTopLine(Handle<Node> root, const ZarnState& state) {
    AddText(root, "Silver", fmt::format("Bạc: {}", state.silver), {40, 26, 520, 72},
            {.size = 28, .color = GearCards::kSilverInk, .bold = true});
    if (state.shopOpen) {
        return;
    }
    if (state.sectChosen) {
        AddButton(root, "OpenLoadoutG", "VÕ CÔNG", {1440, 18, 1690, 80}, {},
                  [] { LoadoutScreen::OpenLoadout(kName); });
    }
    AddButton(root, "OpenForge", "TINH LUYỆN", {1170, 18, 1426, 80}, {}, [this] {
        ZARN_SliceUI::I->ClosePanel(true);
        HeroHooks::openForge(selectedItem);
    });
}

void GearCards::Decorate(Handle<Node> cell, const ZarnItem& item) {
    ZARN_IconRarityFx::Attach(cell, item.rarity);
    ZARN_IconPlusFire::Attach(cell, item.plus, item.rarity);
}

}  // namespace Orvessa::Keepwright
