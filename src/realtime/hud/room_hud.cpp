/*
 * Builds the widgets of a room's HUD once and rewrites them each frame from the state that
 * ZARN_MpLab holds. The constructor makes the canvas with the nodes safe and controls, and Start
 * fills them, so the widgets exist only after Start. RefreshHud then writes the lines, unless a
 * mode does so, and passes the input on to the buttons and the stick. Presses come in through
 * PressButtonAt, which maps a point to a button. What hangs under controls vanishes with it at a
 * result, while the rest of safe stays.
 */
#include "realtime/hud/room_hud.hpp"

#include "combat/view/widgets.hpp"
#include "core/numbers.hpp"
#include "engine/ui/widget_effects.hpp"
#include "realtime/control/aim.hpp"
#include "realtime/control/auto_attack.hpp"
#include "realtime/control/mouse.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/chest_field.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"
#include "stage/canvas_order.hpp"
#include "stage/room.hpp"
#include "ui/kit.hpp"
#include "ui/tools.hpp"

namespace Orvessa::Keepwright {
using namespace Combat;
namespace {

constexpr std::string_view kScoreLine =
    "{} <color=#7FD8FF>{}</color>  :  <color=#FF7A66>{}</color> {}";

constexpr std::string_view kMouseHint =
    "BẤM CHUỘT LÊN ĐẤT: ĐI TỚI\nBẤM LÊN ĐỊCH: TỰ CHẠY TỚI ĐÁNH\n"
    "PHÍM: WASD ĐI · SPACE ĐÁNH · 1-4 CHIÊU · SHIFT KHINH CÔNG";

}  // namespace

// Both anchors are the same point, so min and max alone fix the box and it does not stretch with
// safe: the score's {-330, -72} and {330, -12} give 660 by 60.
Handle<Label> AddLine(Handle<Node> safe, const MpHudLine& line) {
    constexpr Color kOutline = kBlack.WithAlpha(220.0f / 255);
    const auto label = Kit::Text(safe, line.name, "", line.size, line.color, line.align,
                                 {.anchorMin = line.anchor,
                                  .anchorMax = line.anchor,
                                  .offsetMin = line.min,
                                  .offsetMax = line.max},
                                 Kit::kBold);
    label->SetWrap(false);
    if (line.outline > 0.0f) {
        label->SetOutline(line.outline, kOutline);
    }
    return label;
}

void MpStick::Build(Handle<Node> safe) {
    constexpr float kBase = 280;
    constexpr float kKnob = 116;
    joyBase = AddRect(safe, "joy", Placement::At(Anchor::kBottomLeft, {260, 250}, Vec2(kBase)));
    Img(joyBase, "bg",
        {.sprite = Disc(), .size = Vec2(kBase), .color = {0.05f, 0.04f, 0.04f, 0.45f}});
    Img(joyBase, "ring",
        {.sprite = Ring(), .size = Vec2(kBase), .color = Kit::GOLD.WithAlpha(0.55f)});
    // A child of the base, anchored at its centre: moving the base takes the knob along, and an
    // offset of zero is the position of rest.
    joyKnob = AddRect(joyBase, "knob", Placement::At(Anchor::kCenter, {}, Vec2(kKnob)));
    Img(joyKnob, "k",
        {.sprite = Disc(), .size = Vec2(kKnob), .color = {0.95f, 0.88f, 0.72f, 0.75f}});
    Img(joyKnob, "kr", {.sprite = Ring(), .size = Vec2(kKnob), .color = Kit::GOLD});
    Tx(joyBase, "lbl",
       {.text = "DI CHUYỂN",
        .at = {0, -160},
        .box = {kBase, 30},
        .size = 18,
        .color = {1, 0.93f, 0.8f, 0.8f}});
}

void MpStick::Refresh(Vec2 joy) {
    constexpr float kReach = 95;
    constexpr float kEase = 0.5f;  // of the way, each frame
    const Vec2 place = joyKnob->AnchoredPosition();
    // Goes half of the remaining way per call. From the centre, with joy at {1, 0}, the knob
    // stands at 47.5, then 71.25, then 83.125, nearing 95 without a jump. A joy of zero brings it
    // back in the same way.
    joyKnob->SetAnchoredPosition(place + (joy * kReach - place) * kEase);
}

// The members are initialised in the order in which the header declares them, and each needs the
// one before: safe hangs on the canvas, and controls on safe.
MpHud::MpHud(ZARN_MpLab& owner)
    : MpLayer(owner),
      hud(Kit::MakeCanvas("~MpHud", CanvasOrder::kRoom)),
      safe(AddRect(Kit::Root(hud), "safe")),
      controls(AddRect(safe, "controls")) {
    ZARN_NoTheme::Mark(hud);
    lab.scene.hud = hud;
}

void MpHud::Start() {
    BuildLines();
    BuildLeave();
    BuildAuto();
    BuildMouseHint();
    // The stick goes under safe and the action buttons under controls, so hiding controls takes
    // away only the buttons. MouseHud hides the stick itself.
    stick.Build(safe);
    actions.Build(controls, lab.controls.myDefs, lab.controls.learned);
}

void MpHud::BuildLines() {
    constexpr Vec2 kTop = Anchor::kTop;
    constexpr Vec2 kCorner = Anchor::kTopLeft;
    const auto bar = AddWidget<Image>(safe, "topbar",
                                      Placement{.anchorMin = kTop,
                                                .anchorMax = kTop,
                                                .offsetMin = {-340, -118},
                                                .offsetMax = {340, -10}},
                                      Color{0.06f, 0.045f, 0.04f, 0.8f});
    bar->catchesPointer = false;
    bar->GetNode()->Add<Outline>(Kit::GOLD_D, Vec2(2, -2));
    AddRelief(bar, /*edge=*/0.5f);
    // The score's box ends at -72, where the objective's begins, so the two share the bar from
    // -118 to -10 without overlapping.
    scoreT = AddLine(safe, {"score", kTop, {-330, -72}, {330, -12}, 46});
    objT = AddLine(safe, {"obj", kTop, {-330, -114}, {330, -72}, 27, Kit::GOLD});
    timerT = AddLine(safe, {"timer", kCorner, {24, -52}, {420, -12}, 26, kWhite, TextAlign::Left});
    netT = AddLine(
        safe, {"net", kCorner, {24, -96}, {640, -56}, 18, {0.78f, 0.88f, 0.78f}, TextAlign::Left});
    deadT = AddLine(safe, {.name = "dead",
                           .anchor = Anchor::kCenter,
                           .min = {-460, 60},
                           .max = {460, 150},
                           .size = 52,
                           .color = {1, 0.5f, 0.4f},
                           .outline = 0.2f});
    bfTgtT = AddLine(safe, {.name = "tgt",
                            .anchor = Anchor::kBottom,
                            .min = {-300, 20},
                            .max = {300, 56},
                            .size = 24,
                            .color = {1, 0.55f, 0.45f},
                            .outline = 0.22f});
    bfTgtT->GetNode()->Add<Untranslated>();  // it may hold a player's name
}

void MpHud::BuildLeave() {
    constexpr Vec2 kSize(110);
    // This box of 120 is what PressButtonAt tests, five units wider on each side than the disc of
    // 110. It hangs under safe, so it stays when ShowResult hides the controls.
    leaveBtn = AddRect(safe, "leave", Placement::At(Anchor::kTopRight, {-90, -70}, {120, 120}));
    Img(leaveBtn, "bg", {.sprite = Disc(), .size = kSize, .color = {0.07f, 0.055f, 0.05f, 0.85f}});
    Img(leaveBtn, "ring", {.sprite = Ring(), .size = kSize, .color = {0.85f, 0.35f, 0.25f, 0.95f}});
    Tx(leaveBtn, "t", {.text = "RỜI", .box = {110, 40}, .size = 26, .color = {1, 0.85f, 0.75f}});
}

void MpHud::BuildAuto() {
    bfAutoBtn = AddRoundButton(controls, {.name = "auto",
                                          .place = {-630, 270},
                                          .size = 120,
                                          .disc = {0.18f, 0.12f, 0.03f, 0.88f},
                                          .ring = {1, 0.8f, 0.35f, 0.95f}});
    // Empty until RefreshHud writes the state of the automatic attack into it, which it does each
    // frame.
    bfAutoT = Tx(bfAutoBtn, "t", {.box = {120, 70}, .size = 19, .color = {1, 0.92f, 0.7f}});
}

void MpHud::BuildMouseHint() {
    mouseHintT = AddLine(controls, {.name = "mouseHint",
                                    .anchor = Anchor::kBottomLeft,
                                    .min = {40, 40},
                                    .max = {760, 160},
                                    .size = 20,
                                    .color = {1, 0.93f, 0.8f, 0.85f},
                                    .align = TextAlign::BottomLeft,
                                    .outline = 0.22f});
    mouseHintT->SetText(kMouseHint);
}

void MpHud::SwitchAuto() {
    MpAutoAttack& attack = *lab.Find<MpAutoAttack>();
    // Switched before the test below, so bfAuto is already the new state there and turning it off
    // brings no message.
    attack.ToggleAuto();
    // Monsters it seeks by itself.
    if (attack.bfAuto && !lab.fightsMonsters && !std::exchange(hasToldOfAuto_, true)) {
        // The exchange stands last in the condition, so the hint is used up only when it is really
        // shown. Switching on among monsters leaves it for a later fight.
        ToastOfFight("TỰ ĐÁNH: tới đánh địch ở gần.");
    }
}

// Knows a button by its child "ring", not by a list, so layers can add buttons without telling
// this class. Such a widget has to be a direct child of safe or controls. The stick's base has a
// ring too and counts as well.
bool MpHud::HasButtonAt(Vec2 point) const {
    const auto isHit = [point](Handle<Node> widget) {
        return widget->Find("ring") && Combat::InRect(widget->Get<LayoutRect>(), point);
    };
    return std::ranges::any_of(safe->GetNode()->Children(), isHit) ||
           std::ranges::any_of(controls->GetNode()->Children(), isHit);
}

MpButton MpHud::PressButtonAt(Vec2 point) {
    using Combat::InRect;
    if (InRect(bfAutoBtn, point)) {
        // A press that Switches refuses still returns Other below, so it is not reported as None.
        if (autoSwitched_.Switches()) {
            SwitchAuto();
        }
        return {.kind = MpButton::Other};
    }
    if (InRect(leaveBtn, point)) {
        return {.kind = MpButton::Leave};
    }
    if (InRect(actions.atkBtn, point)) {
        return {.kind = MpButton::Attack};
    }
    // The slot is the index in skBtns: the third button gives slot 2.
    for (int slot = 0; slot < Count(actions.skBtns); ++slot) {
        if (InRect(actions.skBtns[slot], point)) {
            return {.kind = MpButton::Skill, .slot = slot};
        }
    }
    return {.kind = InRect(actions.dashBtn, point) ? MpButton::Dash : MpButton::None};
}

// ---- Each frame

void MpHud::RefreshHud() {
    const MpControls& controls = lab.controls;
    // A mode that sets the flag has to fill the score, objective, timer, network and defeat lines
    // itself. The target line and the automatic button below are refreshed in either case.
    if (!modeWritesLines) {
        WriteLines();
    }
    actions.Refresh(lab.hero.pred, controls.atkHeld || controls.atkLatch);
    stick.Refresh(lab.scene.ToView(controls.joy));

    bfTgtT->SetText(lab.Find<MpAim>()->TargetText());
    Combat::Say(bfAutoT, lab.Find<MpAutoAttack>()->bfAuto ? "TỰ ĐÁNH\nBẬT" : "TỰ ĐÁNH\nTẮT");
    MouseHud();
}

void MpHud::WriteLines() const {
    const RoomObjective& chest = lab.entities.objective;
    scoreT->SetText(ScoreLine(lab.link.myTeam, chest.score0, chest.score1));
    Combat::Say(objT, Objective());
    // Before the room is joined the timer keeps its last text, while objT says what the player is
    // waiting for.
    if (lab.link.joined) {
        timerT->SetText(Timer());
    }
    netT->SetText(Network(fmt::format(" · sửa vị trí {}", lab.hero.corrections)));
    deadT->SetText(lab.hero.myDead ? ZARN_I18N::T("BỊ HẠ — CHỜ HỒI SINH") : "");
}

void MpHud::MouseHud() const {
    const bool byMouse = MpMouse::MouseMode();
    const bool isPlaying = controls->GetNode()->ActiveSelf();
    ToastLine::MoveTo(isPlaying ? messagePlace : ToastLine::Place::NearBottom);
    // The stick is not under controls, so it has to be hidden here along with them; playing by
    // mouse and a war hide it too. The mouse hint does hang under controls, so for it the test of
    // the mouse is enough.
    stick.joyBase->GetNode()->SetActive(isPlaying && !byMouse && !Stage::room.isWar);
    mouseHintT->GetNode()->SetActive(byMouse);
}

std::string MpHud::ScoreLine(int team, int score0, int score1) {
    const bool isFirst = team == 0;
    // For team 1 with the scores 2 and 3 this gives 3 before the colon and 2 after it. Any team
    // other than 0 is read as the second one.
    return fmt::format(kScoreLine, ZARN_I18N::T("TA"), isFirst ? score0 : score1,
                       isFirst ? score1 : score0, ZARN_I18N::T("ĐỊCH"));
}

const Ent* MpHud::Rival() const {
    const Ent* rival = nullptr;
    for (const auto& [number, entity] : lab.entities.ents) {
        // The loop does not stop at the first hit: with several opponents the last one in the
        // order of ents is returned. The result is null while everybody there is of the own team.
        rival = entity.team != lab.link.myTeam ? &entity : rival;
    }
    return rival;
}

std::string_view MpHud::WhyAway(std::string_view entering) const {
    // Tested first, so somebody who has left is told of the way back to town even if the link also
    // counts as returning.
    if (lab.link.HasLeft()) {
        return "ĐANG VỀ LÀNG…";
    }
    return lab.link.IsReturning() ? "ĐANG NỐI LẠI…" : entering;
}

std::string MpHud::Objective() const {
    // The first case that fits wins: no place in the room, the own hero carrying the chest, the
    // chest gone, the rival carrying it. Whatever remains asks the player to pick it up.
    if (!lab.link.joined) {
        return std::string(WhyAway("ĐANG VÀO PHÒNG…"));
    }
    const std::string_view flag = kTeamFlags.at(lab.link.myTeam);
    if (lab.hero.pred.carry) {
        return fmt::format("MANG RƯƠNG VỀ {}", flag);
    }
    const RoomObjective& chest = lab.entities.objective;
    if (chest.state == MpCodes::CHEST_GONE) {
        return "RƯƠNG MỚI SẮP XUẤT HIỆN";
    }
    const Ent* rival = Rival();
    // The carrier is compared only in the carried state, and the null test must come before
    // rival->ent, since the room may hold no rival yet.
    const bool rivalHasIt =
        chest.state == MpCodes::CHEST_CARRIED && rival != nullptr && rival->ent == chest.carrier;
    return rivalHasIt ? "CHẶN NGƯỜI MANG RƯƠNG" : fmt::format("NHẶT RƯƠNG → MANG VỀ {}", flag);
}

std::string MpHud::Timer() const {
    // Milliseconds since firstEnterMs, so 125000 gives 125 seconds. It counts up from the entry,
    // not down to an end, and goes on while the second player is awaited.
    const int seconds = ToInt((ZARN_MpLab::Now() - ZARN_MpLab::firstEnterMs) / 1000.0);
    const bool waits = Rival() == nullptr;
    return Tools::MinutesAndSeconds(seconds, 2) + (waits ? "   chờ người thứ 2…" : "");
}

std::string MpHud::Network(std::string_view more) const {
    // Whole numbers are enough here: a ping of 41.6 shows as 42. The text in more follows
    // directly, so it has to bring its own separator.
    return fmt::format("ping {:.0f} ms · {:.0f} fps{}{}", lab.clock.rttLast, lab.statistics.fpsLast,
                       more, ZARN_MpLab::Bot ? " · MÁY TỰ CHƠI" : "");
}

}  // namespace Orvessa::Keepwright
