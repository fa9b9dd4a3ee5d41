/*
 * Draws the table in which each kind of troop has its total, its garrison, what is available and
 * its place in the attack team. BuildArmy takes the held state, lays out one Band per row and
 * hands each row to the helpers, which only read that state. The steppers and the fit button pass
 * changes on to ZARN_SliceClient or AttackTeam instead of altering the rows. Below the table come
 * the lines on the post, the chosen team and the carry limit, the last of these only when there is
 * such a limit.
 */
#include "screens/hero/army_screen.hpp"

#include <algorithm>

#include "base/upgrade/progression.hpp"
#include "data/enumeration.hpp"
#include "screens/hero/army_pick.hpp"
#include "screens/hero/hero_art.hpp"
#include "screens/hero/panel_parts.hpp"
#include "sprites/temp_art.hpp"
#include "ui/hooks.hpp"

namespace Orvessa::Keepwright {
using namespace HeroParts;
using namespace Palette;
namespace {

using enum TextAlign;

constexpr float kFullRow = 205;
constexpr Color kRowColor{0.12f, 0.09f, 0.07f, 1.0f};
constexpr Color kTeamColor{1.0f, 0.6f, 0.45f, 1.0f};

/// The measures of one row. Rows shrink so that every kind fits the card.
struct Band {
    // Up to 2 kinds get the full pitch of 205; 3 or more share 560 units, so the rows end by 790,
    // above the line on the post at 800. With 8 kinds the pitch is 70 and the scale about 0.34.
    // The number of rows must be at least 1.
    Band(int index, int rows)
        : pitch(std::min(kFullRow, 560.0f / static_cast<float>(rows))),
          top(230 + static_cast<float>(index) * pitch) {}

    // The order of these members matters: they are initialised from top to bottom, and each of the
    // later ones is worked out from those above it.
    float pitch;
    float top;
    float scale = pitch / kFullRow;
    // Text stops shrinking at 0.62 so that it stays readable in rows that are lower still.
    float textScale = std::max(scale, 0.62f);
    float height = pitch - 15 * scale;
    float bottom = top + height;

    /// For a number or a button: in the middle of the row, and high enough for its text.
    Edges Cell(float left, float right) const {
        // A full row gives a cell of 70. With many kinds the text scale holds it at 43.4, and from
        // 11 rows on the row itself is the tighter bound: 12 rows are 43.2 high and leave 39.2.
        const float cell = std::min(70 * textScale, height - 4);
        return Edges::Sized(left, top + (height - cell) / 2, right - left, cell);
    }
};

bool CanGarrison(const ZarnArmyRow& row) {
    // These two kinds alone get a garrison stepper and an entry in the button maps of ArmyScreen.
    return row.unitType == "barbarian" || row.unitType == "archer";
}

struct TroopArt {
    std::string figure;
    std::string visual;
};

// Two kinds have fixed art; the others are looked up by their enumeration value. A kind that
// cannot be parsed gives two empty names, and AddPicture then leaves its place blank.
TroopArt ArtOf(const std::string& kind) {
    if (kind == "archer") {
        return {"ARCHER", "TEMP_TROOP_ARCHER_01"};
    }
    if (kind == "barbarian") {
        return {"SOLDIER", "TEMP_TROOP_DAO_01"};
    }
    const auto unit = Data::ParseEnum<Data::UnitID>(kind);
    if (!unit) {
        return {};
    }
    const std::string* visual = ZARN_TempArt::TROOP_VISUAL.Find(*unit);
    return {UiHooks::troopFigureKind(*unit), visual ? *visual : ""};
}

void AddPicture(Handle<Node> root, const std::string& kind, const Band& band) {
    const TroopArt art = ArtOf(kind);
    // The width never falls below 110, and at full scale the frame ends at 240, just before the
    // name at 250.
    const Edges frame{100, band.top - 6, std::max(140 * band.scale, 110.0f) + 100, band.bottom + 6};
    // The figure comes first, and the drawn portrait steps in when there is no figure name or no
    // icon came of it. The test for an empty name keeps a bare "_FULL" from being looked up.
    if (!art.figure.empty() &&
        AddIcon(root, "RowP" + kind, HeroArt::RosterArt3D("TROOP", art.figure + "_FULL"), frame)) {
        return;
    }
    if (!art.visual.empty()) {
        HeroArt::VyPortrait(
            root, "RowP" + kind, art.visual,
            {.centreX = 160, .feetY = band.bottom - 15 * band.scale, .scale = 1.3f * band.scale});
    }
}

// Compared with the height of a row, not its pitch: 8 kinds leave 64.9 and keep the role line, 9
// leave 57.7 and lose it.
constexpr float kRoomForTwoLines = 60;

std::string RoleOf(const ZarnArmyRow& row) {
    // A role from the state wins; this text fills in for archers that came without one.
    const bool plainArcher = row.role.empty() && row.unitType == "archer";
    return plainArcher ? "tầm xa — bắn từ sau tuyến đao binh" : row.role;
}

bool PostHasRoom(const ZarnState& state) {
    return state.donThuLevel >= 1 && state.garrisonUsed < state.garrisonCap;
}

/// Those who join the garrison come from neither it nor the attack team.
int MostInGarrison(const ZarnState& state, const ZarnArmyRow& row) {
    // Example: of 20 troops 5 are in the garrison and 8 in the team, so 7 are free. With 6 of 10
    // places used there is room for 4, and the most is 5 + 4 = 9. If the team and the garrison
    // together exceed the total, free is negative and the most stays at the present garrison.
    const int free = row.total - row.garrison - row.formation;
    const int room = PostHasRoom(state) ? state.garrisonCap - state.garrisonUsed : 0;
    return row.garrison + std::max(0, std::min(free, room));
}

void AddKind(Handle<Node> root, const ZarnArmyRow& row, const Band& band) {
    const std::string& kind = row.unitType;
    const std::string role = band.height < kRoomForTwoLines ? "" : RoleOf(row);
    // Without a role the name takes the whole height of the row and is centred in it.
    const float nameBottom = role.empty() ? band.bottom : band.top + 80 * band.scale;
    AddRow(root, "Row" + kind, {90, band.top, 1830, band.bottom}, kRowColor);
    AddPicture(root, kind, band);
    AddText(root, "RowN" + kind,
            fmt::format("{}  <size=72%><color=#E8C878>· {} chỗ/con</color></size>", row.name,
                        ZARN_SliceClient::HousingOf(kind)),
            {250, band.top, 650, nameBottom},
            {.size = band.scale < 0.5f ? 17 : 32 * band.textScale,
             .align = role.empty() ? Left : BottomLeft,
             .bold = true});
    AddText(root, "RowR" + kind, role, {250, nameBottom, 680, band.bottom},
            {.size = 17 * band.textScale, .color = DIM});
}

void AddCount(Handle<Node> root, std::string name, int count, const Edges& cell, const Band& band,
              Color color) {
    AddText(root, std::move(name), fmt::format("×{}", count), cell,
            {.size = 40 * band.textScale, .color = color, .align = Center, .bold = true});
}

/// A count between a minus and a plus button.
struct Stepper {
    // Begins the node names, which keeps the garrison and team steppers of one kind apart.
    std::string prefix;
    float left = 0;
    Color color;
    int count = 0;
    // The plus button is enabled while the count is below this, and it is passed on with each
    // step.
    int most = 0;
    // Set apart from the count, because a garrison also needs a standing post before it can be
    // lowered.
    bool canLower = false;
    std::string whyNotLower;
    std::string whyNotRaise;
    // Both AddToGarrison and AddToFormation fit this signature, so one stepper serves both
    // columns.
    void (*add)(std::string_view kind, int more, int most) = nullptr;
};
struct StepButtons {
    Handle<Button> minus, plus;
};

StepButtons AddStepper(Handle<Node> root, const std::string& kind, const Band& band,
                       const Stepper& stepper) {
    const float x = stepper.left;
    const float size = 40 * band.textScale;
    const auto adding = [&](int by) {
        // Everything is copied into the action, since the stepper is a temporary of BuildArmy and
        // is gone before the first press.
        return [kind, add = stepper.add, by, most = stepper.most] { add(kind, by, most); };
    };
    AddCount(root, stepper.prefix + kind, stepper.count, band.Cell(x + 80, x + 230), band,
             stepper.color);
    return {AddButton(root, stepper.prefix + "M" + kind, "−", band.Cell(x, x + 70),
                      {.size = size,
                       .primary = false,
                       .enabled = stepper.canLower,
                       .whyNot = stepper.whyNotLower,
                       .repeats = true},
                      adding(-1)),
            AddButton(root, stepper.prefix + "P" + kind, "+", band.Cell(x + 240, x + 310),
                      {.size = size,
                       .enabled = stepper.count < stepper.most,
                       .whyNot = stepper.whyNotRaise,
                       .repeats = true},
                      adding(1))};
}

/// The server tells of a post only once it stands.
bool IsPostBeingBuilt(const ZarnState& state) {
    // The state still gives level 0, while the town's own progress already counts the building.
    return state.donThuLevel < 1 && Progress::Count(Data::BuildingID::donthu) > 0;
}

std::string WhyNoMoreGarrison(const ZarnState& state, const ZarnArmyRow& row) {
    // The post is checked before the troops, because without room in it freeing troops from the
    // team would not help. Only when there is room does the advice to lower the team make sense.
    if (!PostHasRoom(state)) {
        return IsPostBeingBuilt(state) ? "Đồn Thủ đang xây."
               : state.donThuLevel < 1 ? "Chưa có Đồn Thủ."
                                       : "Đồn Thủ không còn chỗ.";
    }
    return row.formation > 0 ? "Bấm − ở Đội Công để có lính trú quân."
                             : "Không còn lính loại này để trú quân.";
}

Stepper GarrisonStepper(const ZarnState& state, const ZarnArmyRow& row) {
    return {.prefix = "RowG",
            .left = 910,
            .color = Kit::GOLD,
            .count = row.garrison,
            .most = MostInGarrison(state, row),
            .canLower = state.donThuLevel >= 1 && row.garrison > 0,
            .whyNotLower = "Không có lính loại này trú quân.",
            .whyNotRaise = WhyNoMoreGarrison(state, row),
            .add = ZARN_SliceClient::AddToGarrison};
}

Stepper TeamStepper(const ZarnArmyRow& row, int available, int most) {
    return {.prefix = "RowF",
            .left = 1460,
            .color = kTeamColor,
            .count = row.formation,
            .most = most,
            .canLower = row.formation > 0,
            .whyNotLower = "Bạn không mang lính loại này.",
            .whyNotRaise = row.formation < available ? "Không còn chỗ để mang thêm."
                                                     : "Không còn lính loại này để mang.",
            .add = ZARN_SliceClient::AddToFormation};
}

int TeamLoad(const ZarnState& state) {
    int load = 0;
    for (const ZarnArmyRow& row : state.army) {
        // A negative formation counts as none, so it cannot take weight off the other kinds.
        load += std::max(0, row.formation) * ZARN_SliceClient::HousingOf(row.unitType);
    }
    return load;
}

void AddTable(Handle<Node> root) {
    // The bounds go with the cells that BuildArmy places and with the left edges of the steppers;
    // a column is moved in both places. The garrison stepper, for one, runs from 910 to 1220
    // within 900 to 1230.
    constexpr struct {
        const char* text;
        float left, right;
    } kColumns[] = {{"LOẠI QUÂN", 230, 650},
                    {"TỔNG", 700, 880},
                    {"TRÚ QUÂN", 900, 1230},
                    {"KHẢ DỤNG", 1250, 1430},
                    {"ĐỘI CÔNG", 1450, 1780}};
    AddText(root, "Hint",
            "TỔNG = quân đã luyện.  TRÚ QUÂN = giữ thành (Đồn Thủ).  KHẢ DỤNG = Tổng − Trú quân.  "
            "ĐỘI CÔNG = quân bạn chọn mang đi đánh (trong phần khả dụng).",
            {40, 104, 1880, 138}, {.size = 20, .color = DIM, .align = Center});
    AddCard(root, "Card", {60, 160, 1860, 930});
    int index = 0;
    for (const auto& column : kColumns) {
        AddHeading(root, fmt::format("H{}", index++), column.text,
                   {column.left, 175, column.right, 215}, 24, Center);
    }
}

void AddOrderLines(Handle<Node> root, const ZarnState& state) {
    const bool hasPost = state.donThuLevel >= 1;
    AddText(root, "Cap",
            hasPost
                ? fmt::format("ĐỒN THỦ cấp {}: trú quân {} / {}   ·   Cung Thủ đứng cạnh tường, "
                              "Đao Binh xuất kích quanh Nhà Chính.",
                              state.donThuLevel, state.garrisonUsed, state.garrisonCap)
            : IsPostBeingBuilt(state)
                ? "Đồn Thủ đang xây."
                : "Chưa có ĐỒN THỦ — hãy xây Đồn Thủ (Cửa hàng) để phân Trú Quân.",
            {60, 800, 1860, 845}, {.color = hasPost ? INK : NO, .align = Center});
    AddText(root, "Form",
            state.formationSet
                ? "Đội Công đã chọn: khi xuất trận, thanh thả quân chỉ có quân của Đội Công."
                : "Chưa chọn Đội Công: mặc định mang toàn bộ quân khả dụng.",
            {60, 850, 1860, 890}, {.size = 20, .color = DIM, .align = Center});
}

void AddCarryLines(Handle<Node> root, const std::shared_ptr<const ZarnState>& state, int load) {
    const int carry = state->armyCarry;
    const bool over = load > carry;
    // The next level is mentioned only if it raises the limit.
    const std::string next =
        carry < state->armyCarryNext ? fmt::format(" · cấp sau {}", state->armyCarryNext) : "";
    const char* reserves =
        carry < CampCapacity() ? " — trại chứa nhiều hơn để dự trữ và trú quân." : "";
    AddText(root, "Carry",
            fmt::format("MỖI TRẬN MANG TỐI ĐA <color=#FFD660>{} chỗ</color> (Nhà Chính cấp {}{}){}",
                        carry, state->townHallLevel, next, reserves),
            {60, 892, 1860, 932}, {.size = 21, .align = Center});
    AddText(root, "Sel",
            fmt::format(
                "{}<color={}>{} / {} chỗ</color>{}",
                state->formationSet ? "ĐỘI CÔNG ĐÃ CHỌN: " : "ĐỘI CÔNG (MẶC ĐỊNH TOÀN BỘ QUÂN): ",
                over ? "#FF6A55" : "#7CE07C", load, carry,
                over ? "  — vượt sức mang: vào trận chỉ thả được phần vừa chỗ" : ""),
            {60, 945, 1500, 988}, {.size = 24, .align = Center});
    if (over) {
        // The action holds a share of the state, so the rows are still there at the press even if
        // the client has a newer state by then.
        AddButton(root, "FitBtn", "CHIA VỪA SỨC MANG", {1520, 940, 1840, 992}, {.size = 22},
                  [state] { AttackTeam::FitFormation(*state); });
    }
}

}  // namespace

void ArmyScreen::BuildArmy() {
    // Emptied before the early return, so that no handle from an earlier build is left while the
    // panel waits for a state.
    garrisonPlus = garrisonMinus = formationPlus = formationMinus = {};
    const Handle<Node> root = ZARN_SliceUI::I->NewPanel("QUÂN ĐỘI  ·  ĐỘI CÔNG  ·  TRÚ QUÂN");
    const auto state = HeroStateOrWait(root);
    if (!state) {
        return;
    }
    AddTable(root);
    // Summed over the whole army before the loop, because the most of each row depends on what the
    // other rows take up.
    const int load = TeamLoad(*state);
    for (int i = 0; i < Count(state->army); ++i) {
        const ZarnArmyRow& row = state->army[i];
        const std::string& kind = row.unitType;
        const Band band(i, Count(state->army));
        const int available = row.total - (CanGarrison(row) ? row.garrison : 0);
        const int most = AttackTeam::Most(row, load, state->armyCarry);
        AddKind(root, row, band);
        AddCount(root, "RowT" + kind, row.total, band.Cell(700, 880), band, INK);
        AddCount(root, "RowA" + kind, available, band.Cell(1250, 1430), band, OK);
        const StepButtons team = AddStepper(root, kind, band, TeamStepper(row, available, most));
        if (CanGarrison(row)) {
            const StepButtons home = AddStepper(root, kind, band, GarrisonStepper(*state, row));
            garrisonMinus[kind] = home.minus;
            garrisonPlus[kind] = home.plus;
            formationMinus[kind] = team.minus;
            formationPlus[kind] = team.plus;
        } else {
            // The dash stands where the count of a garrison stepper would be, and takes its node
            // name.
            AddText(root, "RowG" + kind, "—", band.Cell(990, 1140),
                    {.size = 34 * band.textScale, .color = DIM, .align = Center});
        }
    }
    AddOrderLines(root, *state);
    if (state->armyCarry >= 1) {
        AddCarryLines(root, state, load);
    }
}

}  // namespace Orvessa::Keepwright
