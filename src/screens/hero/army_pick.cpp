/*
 * Draws the panel for choosing troops and does the sums behind it. Build replaces the canvas and
 * fills it from the state that ZARN_SliceClient holds; the buttons do not change the drawing
 * themselves but pass their wish to the client, and StateChanged leads back to Build. The
 * AttackTeam functions are pure sums except for Fill and FitFormation, which send the fitted
 * counts. The canvas, the close action and the number of trained units are static, so there is one
 * panel at a time.
 */
#include "screens/hero/army_pick.hpp"

#include <algorithm>
#include <utility>

#include "screens/hero/panel_parts.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"
#include "ui/palette.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {

using namespace HeroParts;

namespace AttackTeam {
namespace {

/// Fits what `wanted` gives for each row, and sends the counts that differ. Gives the load.
int SendFitted(const std::vector<ZarnArmyRow>& rows, int carry, int (*wanted)(const ZarnArmyRow&)) {
    std::vector<Wish> wishes;
    for (const ZarnArmyRow& row : rows) {
        wishes.push_back({wanted(row), ZARN_SliceClient::HousingOf(row.unitType)});
    }
    const Fitted fitted = Fit(wishes, carry);
    for (std::size_t i = 0; i < rows.size(); ++i) {
        const std::string& kind = rows[i].unitType;
        // The count is compared with what the client gives now, not with row.formation, as the row
        // may come from a state that was captured earlier.
        if (fitted.counts[i] != ZARN_SliceClient::FormationOf(kind)) {
            ZARN_SliceClient::SetFormation(kind, fitted.counts[i]);
        }
    }
    return fitted.load;
}

}  // namespace

int Available(const ZarnArmyRow& row) {
    // A garrison larger than the total gives 0 rather than a negative count.
    return std::max(0, row.total - row.garrison);
}

int Most(const ZarnArmyRow& row, int load, int carry) {
    if (carry < 1) {
        return Available(row);
    }
    // The load already includes this row's own troops, so what still fits is added to its
    // formation. With carry 30, load 24, housing 4 and formation 3, the 6 free places take 6 / 4 =
    // 1 more, which makes 4 unless fewer are available. An overloaded team gets no more, yet its
    // present count stands. The housing is a divisor and must not be 0.
    const int more = std::max(0, carry - load) / ZARN_SliceClient::HousingOf(row.unitType);
    return std::min(Available(row), std::max(0, row.formation) + more);
}

Fitted Fit(const std::vector<Wish>& wishes, int carry) {
    Fitted fitted{.counts = std::vector<int>(wishes.size())};
    // Each pass clears the flag and goes on to another only if it took a troop. As no count passes
    // its wish, this ends even without a carry limit. A kind too big for the remaining room is
    // passed over, while smaller ones may still fill it.
    for (bool added = true; std::exchange(added, false);) {
        for (std::size_t i = 0; i < wishes.size(); ++i) {
            const bool fits = carry < 1 || fitted.load + wishes[i].housing <= carry;
            if (fits && fitted.counts[i] < wishes[i].count) {
                ++fitted.counts[i];
                fitted.load += wishes[i].housing;
                added = true;
            }
        }
    }
    return fitted;
}

void FitFormation(const ZarnState& state) {
    // Without a limit there is nothing to cut, so neither a count nor a toast goes out.
    if (state.armyCarry >= 1) {
        const int load = SendFitted(state.army, state.armyCarry, [](const ZarnArmyRow& row) {
            return ZARN_SliceClient::FormationOf(row.unitType);
        });
        Toast(fmt::format("Đã chia Đội Công vừa {} / {} chỗ", load, state.armyCarry));
    }
}

int Fill(const ZarnState& state) {
    std::vector<ZarnArmyRow> rows = state.army;
    // Kinds without troops are dropped first, so no count is sent for them.
    std::erase_if(rows, [](const ZarnArmyRow& row) { return row.total < 1; });
    return SendFitted(rows, state.armyCarry, Available);
}

}  // namespace AttackTeam

// ---- The panel

namespace {

using AttackTeam::Available;
using Palette::DIM;

constexpr Color CARD{0.07f, 0.055f, 0.05f, 0.985f};
constexpr Color kRow{0.13f, 0.10f, 0.08f, 1.0f};
constexpr Color kTaken{1.0f, 0.85f, 0.40f, 1.0f};
constexpr float kRowsTop = 230;

int Taken(const ZarnArmyRow& row) {
    // Troops may have gone to the garrison since they were chosen: of 10 with 4 in the garrison, a
    // formation of 8 shows as 6.
    return std::min(row.formation, Available(row));
}

void AddSubtitle(Handle<Node> root, int carry) {
    const std::string limit =
        carry < 1 ? "."
                  : fmt::format(
                        " — mỗi trận mang tối đa <color=#FFD660>{} chỗ</color>, mỗi loại "
                        "chiếm số chỗ khác nhau.",
                        carry);
    AddText(
        root, "PickSub",
        "Chọn số lính mỗi loại cho trận này" + limit + " Lính không mang đi ở lại nhà, không mất.",
        {50, 178, 544, 224}, {.size = 17, .color = DIM, .align = TextAlign::TopLeft});
}

/// Many kinds leave each a low row.
bool IsTight(float pitch) {
    // With the 654 units that AddTroops shares out, this begins at 11 kinds: 654 / 11 is about
    // 59.5, while 10 kinds still get 65.4.
    return pitch < 60;
}

void AddKind(Handle<Node> root, const ZarnArmyRow& row, float y, float pitch) {
    const std::string& kind = row.unitType;
    const std::string home = row.garrison < 1 ? "" : fmt::format(" (+{} trú quân)", row.garrison);
    AddRow(root, "Row" + kind, {42, y, 548, y + pitch - 8}, kRow);
    AddLine(root, "N" + kind,
            fmt::format("{}  <size=75%><color=#E8C878>{} chỗ</color></size>", row.name,
                        ZARN_SliceClient::HousingOf(kind)),
            {54, y + 4, 290, y + 0.55f * pitch}, {.color = kPageInk, .bold = true});
    AddText(root, "H" + kind, fmt::format("có {}{}", Available(row), home),
            {54, y + 0.5f * pitch, 310, y + pitch - 10}, {.size = 16, .color = DIM})
        ->SetAutoSize(13, 16);  // in the lowest rows it reaches over its box
}

void AddStepper(Handle<Node> root, const ZarnArmyRow& row, float y, float pitch, int most) {
    // Low rows get thinner margins so that the buttons stay high enough to press: at a pitch of
    // 54.5 they are 42.5 high, where the wide margins would leave 26.5.
    const float top = y + (IsTight(pitch) ? 4 : 10);
    const float bottom = y + pitch - (IsTight(pitch) ? 8 : 18);
    const std::string& kind = row.unitType;
    const int taken = Taken(row);
    // Tells the two reasons for a disabled plus apart: troops are left but the carry is used up,
    // or no troops are left.
    const bool hasMore = taken < Available(row);
    const auto add = [&kind, most](int more) {
        // The inner lambda copies the kind, because the row belongs to a local list of AddTroops
        // that is gone when the button is pressed.
        return [=] { ZARN_SliceClient::AddToFormation(kind, more, most); };
    };
    AddButton(root, "M" + kind, "−", {330, top, 390, bottom},
              {.size = 28,
               .primary = false,
               .enabled = taken > 0,
               .whyNot = "Bạn không mang lính loại này.",
               .repeats = true},
              add(-1));
    AddText(
        root, "V" + kind, std::to_string(taken), {390, top + 2, 460, bottom - 2},
        {.size = 28, .color = taken > 0 ? kTaken : DIM, .align = TextAlign::Center, .bold = true});
    AddButton(
        root, "P" + kind, "+", {460, top, 520, bottom},
        {.size = 28,
         .enabled = taken < most,
         .whyNot = hasMore ? "Không còn chỗ để mang thêm." : "Không còn lính loại này để mang.",
         .repeats = true},
        add(1));
}

void AddTotal(Handle<Node> root, int troops, int load, int carry) {
    const bool over = carry > 0 && load > carry;
    AddText(root, "Total",
            fmt::format("Mang đi: {} lính · <color={}>{}{} chỗ</color>", troops,
                        over ? "#FF6A55" : "#7CE07C", load,
                        carry < 1 ? "" : fmt::format(" / {}", carry)),
            {54, 900, 340, 940}, {.color = kPageInk, .bold = true});
    AddButton(root, "All", "MANG TỐI ĐA", {350, 892, 536, 946}, {.size = 22}, [load] {
        const auto state = ZARN_SliceClient::state;
        // The state is read at the press, not at the drawing. If the fitted load equals the one
        // drawn, the figures on the panel would not move, so a toast answers the press instead.
        if (state && AttackTeam::Fill(*state) == load) {
            Toast("Đã mang nhiều nhất có thể.");
        }
    });
}

void AddTroops(Handle<Node> root, const ZarnState& state) {
    std::vector<ZarnArmyRow> rows = state.army;
    std::erase_if(rows, [](const ZarnArmyRow& row) { return row.total < 1; });
    AddSubtitle(root, state.armyCarry);
    if (rows.empty()) {
        AddText(root, "None", "Chưa có lính — vào HUẤN LUYỆN để luyện quân.", {40, 400, 550, 470},
                {.color = kPageInk, .align = TextAlign::Center});
        return;
    }
    int troops = 0;
    int load = 0;
    // The load has to be complete before the first row is drawn, since the most of one kind
    // depends on what all the others take up.
    for (const ZarnArmyRow& row : rows) {
        troops += Taken(row);
        load += Taken(row) * ZARN_SliceClient::HousingOf(row.unitType);
    }
    // Up to 6 kinds get the full 96; from 7 on they share 654, so the last row ends by 884, above
    // the total line and its button.
    const float pitch = std::min(96.0f, 654 / static_cast<float>(rows.size()));
    float y = kRowsTop;
    for (const ZarnArmyRow& row : rows) {
        AddKind(root, row, y, pitch);
        AddStepper(root, row, y, pitch, AttackTeam::Most(row, load, state.armyCarry));
        y += pitch;
    }
    AddTotal(root, troops, load, state.armyCarry);
}

/// Troops that the town had when the state was last asked for.
std::ptrdiff_t trained = -1;

/// Lives on the list's canvas: training goes on while that is open.
class TrainingWatch : public Component {
    void Update() override {
        // After Show(true) the stored count is -1, which no real count equals, so the first update
        // asks for a state. The count lives outside the component because every new state rebuilds
        // the canvas and this watch with it; a fresh count each time would ask again without end.
        const auto now = std::ranges::count_if(Player::instanse->data.units, &Data::Unit::ready);
        if (std::exchange(trained, now) != now) {
            ZARN_SliceClient::RequestState();
        }
    }
};

}  // namespace

void ZARN_ArmyPick::Show(bool on) {
    if (on) {
        trained = -1;  // the held state may be older than the last training
        Build();
    } else {
        Dismiss(cv);
    }
}

void ZARN_ArmyPick::Build() {
    // The old canvas has to go before cv is overwritten, as cv is the handle by which it is
    // dismissed. This call leaves the count of trained units alone.
    Show(false);
    cv = onClose ? Kit::MakePage("~ZARN_ArmyPick", Order, onClose)
                 : Kit::MakeCanvas("~ZARN_ArmyPick", Order);
    cv->Add<TrainingWatch>();
    ZARN_SliceClient::StateChanged.Connect(&*cv, [] { Redraw(cv->Get<Canvas>(), Build); });

    const Handle<Node> root = AddRect(cv, "R", Centered(kReferenceSize));
    AddRow(root, "PickBg", {30, 120, 560, 1000}, CARD)->catchesPointer = true;
    AddBox(root, "PickEdge", {30, 120, 560, 125}, Kit::GOLD_D);
    AddHeading(root, "PickH", "LÍNH MANG ĐI", {50, 134, 480, 176}, 30);
    if (onClose) {
        AddButton(root, "Close", "X", {496, 132, 550, 178}, {.size = 24}, onClose);
    }
    // While no state is held a waiting line stands here; the connection made above redraws the
    // panel once one arrives.
    if (const auto state = ZARN_SliceClient::state) {
        AddTroops(root, *state);
    } else {
        AddText(root, "Wait", "Đang tải…", {30, 400, 560, 440},
                {.size = 24, .color = kPageInk, .align = TextAlign::Center});
    }
}

}  // namespace Orvessa::Keepwright
