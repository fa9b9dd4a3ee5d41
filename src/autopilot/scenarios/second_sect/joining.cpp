/*
 * Walks a new account into SECT_02 and logs what the server says of it, then tries on gear that
 * fits and gear that does not, and later logs the same facts again after a server restart. The
 * small text helpers each turn part of the current client state into one piece of a log line,
 * while the phases drive panels, take shots and wait. JoinNgami has to run first, since the later
 * phases describe the sect chosen there. Refusals are provoked by sending the request directly to
 * the client session and watching its state version.
 */
#include <string>

#include "autopilot/driver/autopilot.hpp"
#include "autopilot/scenarios/second_sect/phases.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/item_card.hpp"
#include "autopilot/steps/loadout.hpp"
#include "autopilot/steps/login.hpp"
#include "core/strings.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

/// "SECT_02 Nga Mi | hinh ... | he ...".
std::string SectLine() {
    // The state is dereferenced unchecked, so a caller must already have one from the server.
    const auto state = Autopilot::S();
    return fmt::format("phai {} {} | hinh {} | he {}", state->sectId, state->sectName,
                       state->heroVisual, state->heroElementName);
}

/// "True,False,...": which skills are cast by themselves.
std::string AutoList() {
    // Without a loadout the list stays empty and the log shows "auto[]".
    std::vector<std::string> words;
    if (const auto state = Autopilot::S(); state->loadout) {
        for (const bool isAuto : state->loadout->activeAuto) {
            words.emplace_back(Format::Bool(isAuto));
        }
    }
    return Strings::Join(words, ",");
}

std::string SectOnOffer(const ZarnSectDef& sect) {
    return fmt::format("{} {} {} {} he{}", sect.id, sect.displayName,
                       sect.playable ? "PLAYABLE" : "chua mo", sect.allowedGender, sect.element);
}

// A learned skill reads like "ID Lv3" and a locked one "ID KHOA"; a skill without a definition has
// "-" in place of its id.
std::string SkillKnown(const ZarnSkillState& skill) {
    const std::string id = skill.def ? skill.def->id : "-";
    return skill.learned ? fmt::format("{} Lv{}", id, skill.level) : id + " KHOA";
}

std::string HeroReach() {
    const auto state = Autopilot::S();
    return state->hero ? fmt::format("{} o, dan {}", Format::Number(state->hero->attackRange),
                                     Format::Number(state->hero->rangedSpeed))
                       : "-";
}

// Describes the slots from the hero in the state, so the log can set them beside the server's
// loadout. Without a hero it is "-".
std::string SlotsShown() {
    const auto state = Autopilot::S();
    return !state->hero ? "-" : JoinEach(state->hero->zarnSlots, " | ", [](const auto& slot) {
        return fmt::format("{} tm={} auto={}", slot.name, Combat::TargetModeName(slot.targetMode),
                           Format::Bool(slot.autoCast));
    });
}

/// Asks the server itself to put on what the gear screen would not offer.
Steps TryUnfitting(Autopilot& run, std::string key) {
    const auto state = Autopilot::S();
    const auto item = std::ranges::find(state->items, key, &ZarnItem::key);
    if (item == state->items.end()) {
        run.L("khong co {}", key);
        co_return;
    }
    // The id is kept because it finds the very same item again in the state that comes back,
    // whatever else shares its key.
    const std::int64_t id = item->id;
    run.L("UI: {} compatible={} (nut MAC {})", key, Format::Bool(item->compatible),
          item->compatible ? "bat" : "tat");
    // The version has to be read before the request goes out; read afterwards, a quick answer
    // could already be counted in it and the wait would never see a change. Any new state ends the
    // wait, not just one about this item.
    const int version = ZARN_SliceClient::stateVersion;
    ZARN_SliceClient::Equip(id, item->slot);
    co_await run.Wait([version] { return ZARN_SliceClient::stateVersion != version; }, 8,
                      "server tra loi mac " + key, /*fatal=*/true);
    const auto after = Autopilot::S();
    // Looks the item up in the new state, so the log shows whether the server really put it on and
    // not merely what its message says.
    const bool isWorn = std::ranges::any_of(
        after->items, [id](const ZarnItem& each) { return each.id == id && each.equipped; });
    run.L("SERVER (mac {}): {} | con mac: {}", key, after->message, Format::Bool(isWorn));
}

// Puts on the two fitting pieces first, so the first shot can look for a worn armour. The second
// shot looks among unworn items too, because a refused armour is not equipped.
Steps ShowGear(Autopilot& run) {
    co_await OpenGearPanel(run);
    co_await EquipKey(run, "ITEM_F_ARMOR_T1");
    co_await EquipKey(run, "ITEM_F_HELM_T1");
    co_await SelectAndShot(run, "ITEM_F_ARMOR_T1", "03_NGAMI_GEAR", /*equippedOnly=*/true);
    for (const char* key : {"ITEM_ARMOR_T1", "ITEM_DAO_T1"}) {
        co_await TryUnfitting(run, key);
    }
    co_await SelectAndShot(run, "ITEM_ARMOR_T1", "04_NGAMI_EQUIP_REJECT", /*equippedOnly=*/false);
    co_await CloseToHome(run);
}

}  // namespace

Steps JoinNgami(Autopilot& run) {
    co_await run.Require([] { return IsPanelOpen("choose"); }, 10, "man chon mon phai hien ra");
    co_await Seconds(2);
    // The offer is logged before choosing, while the choice is still open.
    run.L("DANH SACH PHAI (server): {}", JoinEach(Autopilot::S()->sects, " | ", SectOnOffer));
    co_await run.Shot("01_SELECT_SECT");
    co_await ChooseFirstSect(run, "SECT_02");
    run.L("SAU KHI CHON: {} | vu khi {} | {}", SectLine(), Autopilot::S()->weaponType, Look());
}

Steps TryNgamiGear(Autopilot& run) {
    // This line and the one in ShowKeptNgami use the same helpers, so sect and loadout can be
    // compared before and after the restart.
    run.L("STATE: {} | danh {} | loadout {} | vo cong: {}", SectLine(), HeroReach(), LoadoutStr(),
          JoinEach(Autopilot::S()->skills, ", ", SkillKnown));
    ZARN_SliceUI::I->OpenSect();
    co_await Seconds(1.8f);
    co_await run.Shot("02_NGAMI_VO_DUONG");
    co_await ShowGear(run);

    co_await OpenLoadoutPanel(run, "O VO CONG");
    co_await Seconds(1.2f);
    co_await run.Shot("05_NGAMI_LOADOUT");
    run.L("LOADOUT (server): {} auto[{}] | HUD se la: {}", LoadoutStr(), AutoList(), SlotsShown());
    co_await CloseToHome(run);
    co_await Seconds(1.5f);
    co_await run.Shot("06_NGAMI_HOME");
}

Steps ShowKeptNgami(Autopilot& run) {
    // Nothing is chosen or equipped in this phase: whatever it logs has to come from what the
    // server kept.
    run.L("SAU KHOI DONG LAI SERVER: {} | loadout {} auto[{}] | {}", SectLine(), LoadoutStr(),
          AutoList(), Look());
    ZARN_SliceUI::I->OpenSect();
    co_await Seconds(1.5f);
    co_await run.Shot("16_RESTART_NGAMI");
}

}  // namespace Orvessa::Keepwright
