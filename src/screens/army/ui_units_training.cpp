/*
 * Shows one training tile and moves its progress on between syncs. A tile starts from a bare unit
 * kind and later takes a full record through the other `Initialize`. From then on `UpdateStatus`
 * adds the elapsed seconds to the tile's own copy in `_unit`, and `ZarnPct` redraws bar and label
 * from it. A finished or cancelled tile hides itself.
 */
#include "screens/army/ui_units_training.hpp"

#include "screens/army/army_rows.hpp"
#include "services/audio/sound_manager.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "ui/assets_bank.hpp"

namespace Orvessa::Keepwright {

void UI_UnitsTraining::OnCreated() {
    QueueTile::OnCreated();
    _zarnCnt = Kit::Text(GetNode(), "~ZARN_TrainCnt", "", 26, {1, 0.9f, 0.55f, 1}, TextAlign::Left,
                         {.anchorMin = {0, 1},
                          .anchorMax = {0.6f, 1},
                          .offsetMin = {16, -46},
                          .offsetMax = {16, -12}},
                         Kit::kBold);
    _zarnCnt->SetAutoSize(12, 28);
    _zarnCnt->SetOutline(0.3f, Color32{0, 0, 0, 230}.ToColor());

    _zarnPct = Kit::Text(_bar->GetNode()->Parent(), "~ZARN_TrainPct", "", 18, kWhite,
                         TextAlign::Center, Placement::Inset(0, -7), Kit::kBold);
    _zarnPct->SetAutoSize(10, 22);
    _zarnPct->SetOutline(0.25f, Color32{0, 0, 0, 220}.ToColor());
}

void UI_UnitsTraining::Initialize(Data::UnitID kind) {
    id = kind;
    _icon->sprite = AssetsBank::GetUnitIcon(kind);
    // With no row `_unit` is left as it was, empty on a fresh tile, so `done()` stays false.
    if (const Data::ServerUnit* row = RowAt(kind, ResearchedLevel(kind))) {
        _unit = Data::Unit();
        _unit->id = kind;
        _unit->level = row->level;
        _unit->trainTime = row->trainTime;
    }
}

void UI_UnitsTraining::Initialize(const Data::Unit& unit) {
    _unit = unit;
    id = unit.id;
    _icon->sprite = AssetsBank::GetUnitIcon(id);
    ZarnPct(Progress());
}

float UI_UnitsTraining::Progress() const {
    const float total = static_cast<float>(_unit->trainTime);
    // A total of 0 skips the division. 30 of 120 seconds gives 0.25.
    return total > 0 ? std::min(_unit->trainedTime / total, 1.0f) : 1;
}

void UI_UnitsTraining::UpdateStatus(float seconds) {
    // Needs a record, as `_unit` is read unchecked. The cap keeps 19.5 + 1 of 20 seconds at 20.
    _unit->trainedTime =
        std::min(_unit->trainedTime + seconds, static_cast<float>(_unit->trainTime));
    ZarnPct(Progress());
    // A full bar is not enough: until the record also says trained, the tile stays on show.
    if (done() && isTrained()) {
        Player::RushSync();
        GetNode()->SetActive(false);
    }
}

void UI_UnitsTraining::ZarnPct(float fill) {
    _bar->fillAmount = fill;
    _zarnPct->SetText(fill >= 1 ? "XONG" : fmt::format("{}%", std::max(0, ToInt(100 * fill))));
}

void UI_UnitsTraining::ZarnCount(int count) {
    _zarnCnt->SetText("x" + std::to_string(count));
}

void UI_UnitsTraining::Remove() {
    // A pending tile has no server id to cancel by, so the tap does nothing.
    if (IsConfirmed()) {
        SoundManager::Click();
        Requests::CancelTrain(databaseID());
        GetNode()->SetActive(false);
    }
}

}  // namespace Orvessa::Keepwright
