#include "screens/hero/sect/loadout_screen.hpp"

#include "core/unicode.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "screens/hero/parts/panel_parts.hpp"
#include "screens/hero/sect/skill_slots.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {

using namespace HeroParts;
using namespace SkillSlots;

void LoadoutScreen::OpenLoadout(std::string_view from) {
    LoadoutScreen& screen = ZARN_SliceUI::I->Panel<LoadoutScreen>();
    screen.loadoutFrom = from;
    screen.loadoutSelected.clear();
    screen.ClearPick();
    screen.list_ = {};
    ZARN_SliceUI::I->Open(kName);
}

void LoadoutScreen::BuildLoadout() {
    const Handle<Node> root = ZARN_SliceUI::I->NewPanel("VÕ CÔNG  ·  Ô CHIÊU");
    loadoutSkillButtons.clear();
    loadoutSlotButtons.clear();
    if (loadoutFrom == "sect" || loadoutFrom == "pve" || loadoutFrom == "gear") {
        AddButton(root, "Back", "QUAY LẠI", {30, 18, 250, 80}, {.primary = false},
                  [from = loadoutFrom] { ZARN_SliceUI::I->Open(from); });
    }
    const auto state = ZARN_SliceClient::state;
    if (!state || !state->sectChosen || !state->loadout) {
        AddWait(root);
        return;
    }
    AddSkills(root, *state);
    AddSlots(root, *state);
}

void LoadoutScreen::ClearPick() {
    loadoutPickKind.clear();
    loadoutPickIdx = -1;
}

void LoadoutScreen::LoadoutSelect(const std::string& skillId) {
    loadoutSelected = loadoutSelected == skillId ? "" : skillId;
    ClearPick();
    ZARN_SliceUI::I->Rebuild(kName);
}

void LoadoutScreen::LoadoutTapSlot(const std::string& kind, int index) {
    const auto state = ZARN_SliceClient::state;
    if (!state || !state->loadout) {
        return;
    }
    if (loadoutSelected.empty()) {
        PickOrSwap(kind, index);
    } else {
        PlaceSelected(*state, kind, index);
    }
}

void LoadoutScreen::PickOrSwap(const std::string& kind, int index) {
    if (loadoutPickKind != kind) {
        loadoutPickKind = kind;
        loadoutPickIdx = index;
    } else if (loadoutPickIdx == index) {
        ClearPick();
    } else {
        ZARN_SliceClient::Loadout(kind, ZARN_SliceClient::LOADOUT_SWAP, loadoutPickIdx, index);
        Log::Info("[ZARN_LOADOUT_UI] SWAP {} o{} <-> o{}", kind, loadoutPickIdx + 1, index + 1);
        ClearPick();
        return;
    }
    ZARN_SliceUI::I->Rebuild(kName);
}

void LoadoutScreen::PlaceSelected(const ZarnState& state, const std::string& kind, int index) {
    const ZarnSkillState* skill = Learned(state, loadoutSelected);
    if (skill && KindOf(*skill->def) != kind) {
        Toast(skill->def->name + " là võ công " + Unicode::ToLower(ClassName(skill->def->Class())) +
              " — không gắn vào ô này.");
        return;
    }
    ZARN_SliceClient::Loadout(kind, ZARN_SliceClient::LOADOUT_SET, index, -1, loadoutSelected);
    Log::Info("[ZARN_LOADOUT_UI] SET {} o{} = {}", kind, index + 1, loadoutSelected);
    loadoutSelected.clear();
}

void LoadoutScreen::LoadoutClear(const std::string& kind, int index) {
    ZARN_SliceClient::Loadout(kind, ZARN_SliceClient::LOADOUT_CLEAR, index, -1);
    Log::Info("[ZARN_LOADOUT_UI] CLEAR {} o{}", kind, index + 1);
    ClearPick();
}

}  // namespace Orvessa::Keepwright
