/*
 * Waits until the player has been at home for a short while without a break, then decides whether
 * to put up a notice about raids. Update makes that decision: it counts the time, checks the state
 * and hands it to Build, which writes the lines and adds the buttons. The flag `shown` ends the
 * waiting, and Restart clears it for another account or a scenario. Each button ends in Close,
 * which takes the canvas down but leaves `shown` set, so the notice does not come back by itself.
 */
#include "screens/hero/home/away_report.hpp"

#include "base/hooks.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "core/verbatim.hpp"
#include "data/player_text.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "screens/hero/home/loot_chest.hpp"
#include "screens/hero/panel_parts.hpp"
#include "screens/hero/slice_ui.hpp"
#include "services/audio/sfx.hpp"
#include "services/language/i18n.hpp"
#include "session/events.hpp"
#include "session/revenge.hpp"
#include "session/telemetry/funnel.hpp"
#include "stage/canvas_order.hpp"
#include "stage/room.hpp"
#include "ui/palette.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
using namespace HeroParts;
namespace {

/// Reports the raids that a player missed.
constexpr OnUnlessZero Reports{"-zarnaway"};

constexpr float kSettleSeconds = 2.5f;
constexpr Color kVeil{0.02f, 0.015f, 0.02f, 0.70f};
constexpr Color kBreached{0.78f, 0.16f, 0.12f, 1.0f};
constexpr Color kCard{0.08f, 0.05f, 0.04f, 0.96f};

bool SwitchedOn() {
    const std::string phase = TestRun::Phase();
    return Reports() && (phase.empty() || phase == "away");
}

// 3 won of 3 is a full defence, 2 of 3 is not. Zero of zero would pass too, but Update builds
// nothing without an attack.
bool AllRepelled(const ZarnState& state) {
    return state.awayWin >= state.awayAtk;
}

std::string AttacksLine(const ZarnState& state) {
    std::string line =
        fmt::format("Căn cứ bị tấn công <color=#FF6A4D>{} lần</color>", state.awayAtk);
    if (state.awayWin >= 1) {
        line += fmt::format("  ·  thủ thắng <color=#8FE07A>{}</color>", state.awayWin);
    }
    return line;
}

bool WasLooted(const ZarnState& state) {
    return state.awayGold > 0 || state.awayElixir > 0;
}

// Tells three cases apart: something was taken, the attacks failed, or a breach cost nothing. The
// first names both amounts even if one of them is 0.
std::string LossLine(const ZarnState& state) {
    if (WasLooted(state)) {
        return fmt::format(
            "Bị cướp: <color=#FFD54A>{} Vàng</color>  ·  <color=#E8C79A>{} Lương thực</color>",
            WrittenNumber(state.awayGold), WrittenNumber(state.awayElixir));
    }
    return AllRepelled(state) ? "Thủ thành vững — không mất gì!" : "Kho may mắn không mất gì.";
}

std::string RaiderLine(const ZarnState& state) {
    if (state.awayFoeBattle > 0 && !state.awayFoe.empty()) {
        // Decoding comes first, so that angle brackets it yields are replaced too. Left in the
        // name, they could be read as markup like the colour tags around it.
        const std::string decoded = Data::DecodeString(state.awayFoe);
        const std::string name =
            Verbatim(Strings::Replace(Strings::Replace(decoded, "<", "‹"), ">", "›"));
        return WasLooted(state)
                   ? fmt::format(
                         "Kẻ cướp đậm nhất: <color=#FF6A4D>{}</color> — đánh trả ngay để "
                         "lấy lại!",
                         name)
                   : fmt::format("<color=#FF6A4D>{}</color> đã phá thành của bạn — đánh trả ngay!",
                                 name);
    }
    return AllRepelled(state) ? "" : "Nâng tường, đặt lính thủ để giữ kho.";
}

}  // namespace

void ZARN_AwayReport::Boot() {
    if (!I) {
        I = CreatePersistent<ZARN_AwayReport>("~ZARN_AwayReport");
    }
}

void ZARN_AwayReport::OnCreated() {
    SessionEvents::accountChanged.Connect(this, [this] { Restart(0); });
}

// Starting at the full waiting time lets the next Update pass its time check. Away from home that
// head start is lost, since Update sets homeT back to 0.
void ZARN_AwayReport::TestShow() {
    if (I) {
        I->Restart(kSettleSeconds);
    }
}

void ZARN_AwayReport::Restart(float secondsAtHome) {
    shown = false;
    homeT = secondsAtHome;
    Close();
}

void ZARN_AwayReport::Close() {
    Dismiss(cv);
}

void ZARN_AwayReport::Update() {
    if (shown) {
        return;
    }
    const bool atHome = ZARN_SliceUI::AtHome() && !Stage::room.isOpen;
    homeT = atHome ? homeT + Time::UnscaledDelta() : 0;
    const auto state = ZARN_SliceClient::state;
    // The clock runs on while a missing state, an unchosen sect or an open chest holds the report
    // back, so no second wait follows once they give way.
    if (!state || homeT < kSettleSeconds || !state->sectChosen || ZARN_LootChest::Showing()) {
        return;
    }
    // Set before the attacks are looked at, so that finding none is a decision too: raids that a
    // later state brings do not open the notice.
    shown = true;
    if (state->awayAtk > 0 && SwitchedOn()) {
        Build(*state);
    }
}

void ZARN_AwayReport::Build(const ZarnState& state) {
    cv = Kit::MakeCanvas("~ZARN_AwayReportUI", CanvasOrder::kAwayReport);
    cv->Add<Stage::Page>([] {}, Stage::Panel::Notice);  // it wants an answer
    Kit::Veil(cv, "Dim", kVeil);
    const Handle<Node> root = AddRect(cv, "R", Centered(kReferenceSize));
    // Reaches 6 units beyond the card on each side, 556 against 562 and 1364 against 1358, and so
    // shows as a rim.
    AddBox(root, "E", {556, 286, 1364, 794}, AllRepelled(state) ? Kit::GOLD : kBreached);
    AddCard(root, "B", {562, 292, 1358, 788}, kCard);
    AddHeading(root, "T", "TRONG LÚC BẠN VẮNG MẶT", {562, 312, 1358, 372}, 40, TextAlign::Center)
        ->SetOutline(0.2f, kBlack.WithAlpha(0.9f));
    const auto ink = [](float size) { return TextLook{size, kPageInk, TextAlign::Center}; };
    AddText(root, "L1", AttacksLine(state), {582, 400, 1338, 450}, ink(30));
    AddText(root, "L2", LossLine(state), {582, 462, 1338, 510}, ink(28));
    AddText(root, "L3", RaiderLine(state), {582, 522, 1338, 600}, ink(26));
    AddButtons(root, state.awayFoeBattle);

    ZARN_Sfx::Ui("ui_open", 0.8f, 0.05f);
    Log::Info("[AWAY] bang vang mat: atk {} win {} gold {} elixir {} foe '{}' battle {}",
              state.awayAtk, state.awayWin, state.awayGold, state.awayElixir, state.awayFoe,
              state.awayFoeBattle);
}

// Both layouts centre on x = 960: three buttons span 600 to 1320, two span 700 to 1220. Only the
// battle counts here, not the raider's name, so revenge can be offered even where RaiderLine falls
// back to general advice.
void ZARN_AwayReport::AddButtons(Handle<Node> root, std::int64_t battle) {
    const auto between = [](float left, float right) { return Edges{left, 650, right, 740}; };
    const bool revenge = battle > 0;
    if (revenge) {
        AddButton(root, "Rev", "PHỤC THÙ", between(600, 860), {.size = 28},
                  [this, battle] { TakeRevenge(battle); });
    }
    AddButton(root, "Rep", "XEM BÁO CÁO", revenge ? between(880, 1120) : between(700, 950),
              {.size = 26, .primary = !revenge}, [this] { OpenReports(); });
    AddButton(root, "Later", "ĐỂ SAU", revenge ? between(1140, 1320) : between(970, 1220),
              {.size = 26, .primary = false}, [this] { Close(); });
}

void ZARN_AwayReport::TakeRevenge(std::int64_t battle) {
    Revenge::Take(battle);
    Toast("Đang tìm căn cứ kẻ cướp…");
    ZARN_Funnel::Ev("away_revenge");
    Close();
}

void ZARN_AwayReport::OpenReports() {
    Close();
    BaseHooks::openBattleReports();
    ZARN_Funnel::Ev("away_reports");
}

}  // namespace Orvessa::Keepwright
