/*
 * Fits the options bar with extra buttons that suit the selected building. The first call of
 * OnOptions attaches the component to the bar's node, and OnCreated then copies the research entry
 * once for each button. Every call hides all of these buttons, and OfferFor shows the ones that
 * apply. An entry holds its current action and passes it to UI_BuildingOptions::Press, so the
 * action receives its building at the press and none is stored here.
 */
#include "base/upgrade/extra_options.hpp"

#include <algorithm>

#include "base/home/ui_main.hpp"
#include "base/hooks.hpp"
#include "base/upgrade/added_buildings.hpp"
#include "base/upgrade/progression.hpp"
#include "session/slice_client.hpp"
#include "ui/template_parts.hpp"
#include "ui/theme/theme.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;
using enum Data::BuildingID;

struct ScreenButton {
    BuildingID kind;
    std::string_view label;
    const char* icon = nullptr;  ///< none for the one of the entry that was copied
    bool standsIn = false;       ///< only while the town lacks the screen's own building
};

constexpr ScreenButton kScreenButtons[] = {
    {voduong, "Môn Phái", "ui2_nav_monphai"},
    {.kind = townhall, .label = "Môn Phái", .icon = "ui2_nav_monphai", .standsIn = true},
    {armycamp, "Quân Đội", "ui2_nav_quandoi"},
    {.kind = barracks, .label = "Quân Đội", .icon = "ui2_nav_quandoi", .standsIn = true},
    {donthu, "Trú Quân", "ui2_nav_quandoi"},
    {tangkinh, "Bí Kíp"},
    {cho, "Chợ", "ui2_mk_cho"},
};

}  // namespace

void ExtraOptions::Entry::Show(std::string_view text, UI_BuildingOptions::Act action) {
    ZARN_Theme::SetLabel(label, text);
    act = action;
    root->SetActive(true);
}

void ExtraOptions::OnCreated() {
    instance = this;
    Make(removeButton, "~ZARN_WallRemove");
    Make(cancelButton, "~ZARN_CancelBuild");
    Make(rotateButton, "~ZARN_Rotate");
    Make(optionButton, "~ZARN_BuildingAction");
    // The research picture is kept because optionButton changes its icon with the building and
    // must be able to go back to it.
    optionIconDefault_ = optionButton.icon->sprite;
    removeButton.icon->sprite = Template::Art("ZARN_UI2/ui2_hud_tools");
    cancelButton.icon->sprite = Template::Art("ZARN_UI2/ui2_hud_close");
    rotateButton.icon->sprite = Template::Art("Icons/turn");
}

void ExtraOptions::Make(Entry& entry, std::string name) {
    const Handle<Node> research = GetNode()->Get<UI_BuildingOptions>()->researchPanel;
    entry.root = research->Copy(research->Parent());
    entry.root->SetName(std::move(name));
    // Takes the index that research holds at this moment, so the order of the Make calls sets the
    // order of the buttons.
    entry.root->SetSiblingIndex(research->SiblingIndex());
    entry.button = entry.root->Find<Button>("Button");
    entry.label = entry.root->Find<Label>("Button/Text");
    entry.icon = entry.root->Find<Image>("Button/Image");
    // Captures the entry and not its action, so Show can swap the action without connecting again.
    // The entry must keep its address, which it does as a member of this component.
    entry.button->clicked.Connect(this, [&entry] { UI_BuildingOptions::Press(entry.act); });
}

void ExtraOptions::OnOptions(const UI_BuildingOptions& bar, bool shown) {
    ExtraOptions& self = *bar.GetNode()->GetOrAdd<ExtraOptions>();
    for (const Entry* entry :
         {&self.removeButton, &self.cancelButton, &self.rotateButton, &self.optionButton}) {
        // Without this, buttons offered for the building selected before would stay on the bar.
        entry->root->SetActive(false);
    }
    if (shown && Building::selectedInstanse && UI_Main::instanse && UI_Main::instanse->isActive()) {
        self.OfferFor(Building::selectedInstanse);
    }
}

void ExtraOptions::OfferFor(Handle<Building> building) {
    const Data::Building& record = building->data();
    const bool isNew = record.level < 1;
    if (record.isConstructing && building->id != obstacle) {
        cancelButton.Show(isNew ? "Huỷ Xây" : "Huỷ Nâng Cấp", [](Building& it) {
            ZARN_Buildings::AskCancelBuild(it.databaseID, it.level() < 1);
        });
    }
    // A wall stops here: it gets neither a turn nor a screen, and OfferWall uses optionButton for
    // the gate instead.
    if (Progress::IsWall(building)) {
        OfferWall(record);
        return;
    }
    if (record.databaseID > 0 && UpgradeHooks::hasModel(building->id)) {
        rotateButton.Show("Xoay", [](Building& it) { ZARN_Buildings::RotateBuilding(&it); });
    }
    if (!isNew && ZARN_Buildings::CanOpen(building->id)) {
        OfferScreen(building->id);
    }
}

void ExtraOptions::OfferWall(const Data::Building& record) {
    const bool isGate = record.zarnTag == Data::BuildingTag::kGate;
    // A gate is not offered for removal until it has been turned back into a plain wall.
    if (!isGate) {
        removeButton.Show("Tháo Tường",
                          [](Building& it) { ZARN_Buildings::AskRemoveWall(it.databaseID); });
    }
    optionButton.icon->sprite = optionIconDefault_;
    optionButton.Show(isGate ? "Bỏ Cổng" : "Làm Cổng", [](Building& it) {
        UI_BuildingOptions::instanse->SetStatus(false);
        ZARN_SliceClient::ToggleGate(it.databaseID);
    });
}

void ExtraOptions::OfferScreen(BuildingID kind) {
    const auto* row = std::ranges::find(kScreenButtons, kind, &ScreenButton::kind);
    // With barracks selected and one army camp in the town, Fallback returns an empty string and
    // no button appears; with neither an army camp nor a donthu it returns a name, and the button
    // shows.
    if (row == std::end(kScreenButtons) ||
        (row->standsIn && ZARN_Buildings::Fallback(kind).empty())) {
        return;
    }
    optionButton.icon->sprite = row->icon ? ZARN_Art::U(row->icon) : optionIconDefault_;
    optionButton.Show(row->label, [](Building& it) { ZARN_Buildings::Open(it.id); });
}

}  // namespace Orvessa::Keepwright
