/*
 * Opens and closes the hero's panels, changes gear, and reads gear and skills from the held state
 * for other steps. Putting on and taking off differ in the item, the log texts and the condition
 * for success; `ChangeGear` does the rest, from selecting the item to waiting for the server and
 * logging the new look.
 */
#include "autopilot/steps/hero_panels.hpp"

#include <fmt/ranges.h>

#include "autopilot/steps/answers.hpp"
#include "core/lookup.hpp"
#include "screens/hero/gear/gear_screen.hpp"
#include "screens/hero/slice_ui.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kAnswerLimit = 10;

// Waits for a held state too, so that what follows can read it. A panel that is already open is
// not opened again, but the wait still applies.
Steps ShowPanel(Autopilot& run, std::string name, std::string what) {
    if (!IsPanelOpen(name)) {
        ZARN_SliceUI::I->Open(name);
    }
    co_await run.Wait([name] { return IsPanelOpen(name) && Autopilot::S(); }, kAnswerLimit, what,
                      /*fatal=*/true);
}

struct GearChange {
    std::int64_t item = 0;
    std::string click;   ///< what the log calls the press
    std::string wait;    ///< and the wait for the server
    std::string report;  ///< the start of the closing line
    Autopilot::Condition done;
};

Steps ChangeGear(Autopilot& run, GearChange change) {
    GearScreen& gear = ZARN_SliceUI::I->Panel<GearScreen>();
    gear.SelectItem(change.item);
    co_await Seconds(0.5f);
    // Made before the press, so that an answer arriving at once still counts.
    const NewerState answered;
    run.Click(gear.controls.btnItemAction, change.click);
    // A newer state alone is not enough, as something else may have caused it; the change itself
    // has to show.
    co_await run.Wait([&] { return answered() && change.done(); }, kAnswerLimit, change.wait,
                      /*fatal=*/true);
    run.L("{}: {}", change.report, Look());
    co_await Seconds(2.8f);
}

// Several pieces may share a key, so `worn` chooses between those in use and those in the bag;
// nullptr when none fits.
const ZarnItem* FindByKey(const ZarnState& state, std::string_view key, bool worn) {
    return FindWhere(state.items, [&](const ZarnItem& item) {
        return item.key == key && item.equipped == worn;
    });
}

}  // namespace

bool IsPanelOpen(std::string_view name) {
    return ZARN_SliceUI::I && ZARN_SliceUI::I->OpenPanelName() == name;
}

Steps OpenPanel(Autopilot& run, std::string name) {
    co_await ShowPanel(run, name, "man " + name);
    co_await Seconds(1.2f);
}

Steps OpenGearPanel(Autopilot& run, std::string what) {
    co_await ShowPanel(run, GearScreen::kName, std::move(what));
    co_await Seconds(1);
}

Steps CloseToHome(Autopilot& run) {
    // With no panel open there is nothing to press, but the wait for home still follows.
    if (!ZARN_SliceUI::I->OpenPanelName().empty()) {
        run.Click(ZARN_SliceUI::I->btnClose, "DONG");
    }
    co_await run.Wait(Autopilot::Home, kAnswerLimit, "ve thanh", /*fatal=*/true);
    co_await Seconds(0.8f);
}

Steps EquipKey(Autopilot& run, std::string key) {
    const auto state = Autopilot::S();
    // The bag is searched first, so a spare piece is put on even if one with this key is worn. If
    // just a worn one is found, the step is logged as done already; with neither it fails.
    const ZarnItem* item = FindByKey(*state, key, /*worn=*/false);
    if (item == nullptr) {
        if (FindByKey(*state, key, /*worn=*/true) != nullptr) {
            run.L("{} da mac san (tai khoan thu dung lai) -> bo qua", key);
        } else {
            run.Fail("khong co {} trong tui", key);
        }
        co_return;
    }
    // Keeps the id, not the pointer, and looks the item up on each check, since the pointer
    // belongs to the state before the press.
    const auto isWorn = [id = item->id] {
        const ZarnItem* now = GearScreen::FindItem(id);
        return now != nullptr && now->equipped;
    };
    co_await ChangeGear(run, {.item = item->id,
                              .click = fmt::format("MAC {}#{} -> o {}", key, item->id, item->slot),
                              .wait = "server xac nhan mac " + key,
                              .report = "SAU KHI MAC " + key,
                              .done = isWorn});
}

Steps UnequipSlot(Autopilot& run, std::string slot) {
    const ZarnItem* item = Eq(slot);
    if (item == nullptr) {
        run.Fail("o {} dang trong", slot);
        co_return;
    }
    co_await ChangeGear(run, {.item = item->id,
                              .click = fmt::format("THAO {} ({})", slot, item->key),
                              .wait = "server xac nhan thao " + slot,
                              .report = "SAU KHI THAO " + slot,
                              .done = [slot] { return Eq(slot) == nullptr; }});
}

const ZarnItem* Eq(std::string_view slot) {
    return ZARN_SliceClient::Equipped(slot);
}

// Needs a held state, which it does not test for. Entries without a definition are passed over.
const ZarnSkillState* SkillOf(std::string_view skillId) {
    for (const ZarnSkillState& skill : Autopilot::S()->skills) {
        if (skill.def && skill.def->id == skillId) {
            return &skill;
        }
    }
    return nullptr;
}

// The -1 sets an unlisted skill apart from one at level 0.
int SkillLevel(std::string_view skillId) {
    const ZarnSkillState* skill = SkillOf(skillId);
    return skill != nullptr ? skill->level : -1;
}

// False both for an unlisted skill and for a listed one not yet learned.
bool KnowsSkill(std::string_view skillId) {
    const ZarnSkillState* skill = SkillOf(skillId);
    return skill != nullptr && skill->learned;
}

std::string Look() {
    const auto state = Autopilot::S();
    if (!state) {
        return "-";
    }
    std::vector<std::string> worn;
    std::vector<std::string> bag;
    for (const ZarnItem& item : state->items) {
        if (item.equipped) {
            worn.push_back(fmt::format("{}={}#{}", item.slot, item.key, item.id));
        } else {
            bag.push_back(fmt::format("{}#{}", item.key, item.id));
        }
    }
    // A state without a hero still gives a full line, with attack and health at 0.
    return fmt::format(
        "Cong {} (goc {} + TB {}) | Mau {} (goc {} + TB {}) | hinh {} | mac: {} | tui: {}",
        Format::Number(state->hero ? state->hero->damage : 0.0f), state->heroBaseAttack,
        state->heroWeaponAttack, state->hero ? state->hero->health : 0, state->heroBaseHealth,
        state->heroArmorHealth, state->heroVisual, fmt::join(worn, ", "), fmt::join(bag, ", "));
}

}  // namespace Orvessa::Keepwright
