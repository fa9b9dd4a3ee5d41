/*
 * Creates the widgets of the combat HUD and writes given values into them. HudView::Build makes
 * the canvas and a "Safe" rectangle, and hangs the controls on that, so that FitToSafeArea can
 * move them together by changing its anchors. The Show methods then copy the hero, mode, joystick,
 * cancel button and message into the widgets, and need Build to have run. Controls gathers the
 * pressable rectangles, and UnderControl tests a point against them. The touch buttons and the
 * debug text exist in the touch layout only, so isTouch_ also decides which handles may be used.
 */
#include "combat/view/hud_view.hpp"

#include "combat/touch/touch_options.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/canvas.hpp"
#include "services/language/i18n.hpp"
#include "services/resources/res.hpp"
#include "stage/canvas_order.hpp"
#include "stage/raid.hpp"
#include "ui/kit.hpp"
#include "ui/layout/safe_area.hpp"

namespace Orvessa::Keepwright::Combat {

// ---- TouchOverlay

void TouchOverlay::Build(Handle<Canvas> canvas, Handle<LayoutRect> safe, bool isTouch) {
    constexpr Vec2 kPanel{620, 300};
    constexpr int kSides = 4;
    // Kept before the early return, because DrawFingers hangs its dots on it in either layout.
    safe_ = safe;
    if (!isTouch) {
        return;
    }
    const auto panel = AddRect(safe, "TouchDbg", Placement::At(Anchor::kTop, {40, -330}, kPanel));
    dbgTx_ = Tx(panel, "T", {.box = kPanel, .color = {0.7f, 1, 0.75f}});
    dbgTx_->SetFormat({.size = 18, .align = TextAlign::TopLeft, .wrap = false});
    // The label is made even when the option is off and only hidden, so ShowText has something to
    // write to throughout the touch layout.
    panel->GetNode()->SetActive(TOUCHDBG());

    for (int side = 0; side < kSides && ZARN_SafeArea::Simulated(); ++side) {
        // Children of the canvas and not of the safe rectangle, since they cover what lies outside
        // it. Their order, 0 to 3, is that of the rectangles in PlaceBands.
        unsafeBands_.push_back(
            Img(canvas, fmt::format("Unsafe{}", side), {.color = {0, 0, 0, 0.82f}})->GetRect());
    }
}

TouchOverlay::Finger TouchOverlay::AddFinger() const {
    const auto dot =
        Img(safe_, fmt::format("Finger{}", fingers_.size()), {.sprite = Disc(), .size = {64, 64}});
    return {.dot = dot,
            .label = Tx(dot, "L", {.at = {0, 50}, .box = {260, 26}, .color = {0.6f, 1, 0.7f}})};
}

void TouchOverlay::DrawFingers(std::span<const FingerMark> marks) {
    // Dots are pooled: the list grows to the most marks seen and is not cut back. After three
    // marks and then one, the second and third dots are merely hidden.
    while (fingers_.size() < marks.size()) {
        fingers_.push_back(AddFinger());
    }
    for (std::size_t index = 0; index < fingers_.size(); ++index) {
        const auto& [dot, label] = fingers_[index];
        dot->GetNode()->SetActive(index < marks.size());
        if (index < marks.size()) {
            dot->GetNode()->SetPosition(Vec3(marks[index].at, 0));
            dot->color = marks[index].color;
            label->SetText(marks[index].label);
        }
    }
}

void TouchOverlay::PlaceBands(const Rect& safe) {
    // Left, right, top and bottom, as shares of the screen. With a safe area from 0.05 to 0.95
    // across, the left band spans 0 to 0.05 and the right one 0.95 to 1, both at full height.
    const Rect bands[] = {
        Rect::Between({0, 0}, {safe.x, 1}), Rect::Between({safe.Right(), 0}, {1, 1}),
        Rect::Between({0, safe.Top()}, {1, 1}), Rect::Between({0, 0}, {1, safe.y})};
    for (std::size_t side = 0; side < unsafeBands_.size(); ++side) {
        unsafeBands_[side]->Place({.anchorMin = bands[side].Min(), .anchorMax = bands[side].Max()});
        // A side without a notch gives a band of no width or height, which is switched off.
        unsafeBands_[side]->GetNode()->SetActive(!bands[side].IsEmpty());
    }
}

// ---- TouchButtons

namespace {

// From the bottom right.
constexpr Vec2 ATK_POS{-170, 170};
constexpr Vec2 ATK_SIZE{220, 220};
constexpr Vec2 MOB_TGT_POS{-430, 72};
constexpr Vec2 TGT_SIZE{112, 112};

}  // namespace

void TouchButtons::Build(Handle<Node> safe) {
    atkRt = AddRect(safe, "Attack", Placement::At(Anchor::kBottomRight, ATK_POS, ATK_SIZE));
    atkBg_ = Img(atkRt, "Bg", {.sprite = Disc(), .size = ATK_SIZE});
    atkRing_ = Img(atkRt, "Ring", {.sprite = Ring(), .size = ATK_SIZE});
    BuildAttackCaptions();

    tgtRt = AddRect(safe, "TargetBtn", Placement::At(Anchor::kBottomRight, MOB_TGT_POS, TGT_SIZE));
    tgtBg_ = Img(tgtRt, "Bg", {.sprite = Disc(), .size = TGT_SIZE});
    Img(tgtRt, "Ring", {.sprite = Ring(), .size = TGT_SIZE, .color = {1, 0.8f, 0.3f, 0.9f}});
    Tx(tgtRt, "Txt", {.text = "MỤC\nTIÊU", .box = {112, 89.6f}, .size = 20, .color = Kit::GOLD});
}

void TouchButtons::BuildAttackCaptions() {
    // These places and sizes are for a button without a picture. If the swords can be loaded, the
    // title shrinks from 46 to 26 and moves below them, and the target's name moves further down
    // to make room.
    Caption title{
        .text = "ĐÁNH", .at = {0, 8}, .box = {220, 60}, .size = 46, .color = {1, 0.93f, 0.8f}};
    Caption target{.at = {0, -42}, .box = {198, 26}, .size = 17, .color = {1, 0.85f, 0.6f}};
    if (const auto swords = ZARN_Res::Load<Sprite>("ZARN_UI2/ui2_attack_swords")) {
        Img(atkRt, "Swords", {.sprite = swords, .at = {0, 14}, .size = 0.78f * ATK_SIZE})
            ->keepAspect = true;
        title.at.y = -62;
        title.box.y = 34;
        title.size = 26;
        target.at.y = -88;
    }
    Tx(atkRt, "Txt", title);
    atkSub_ = Tx(atkRt, "Sub", target);
}

void TouchButtons::Refresh(const Look& look) {
    constexpr Color kReady{0.32f, 0.07f, 0.05f, 0.88f};
    constexpr Color kWaiting{0.25f, 0.22f, 0.2f, 0.88f};
    constexpr Color kLocked{0.45f, 0.32f, 0.06f, 0.9f};
    constexpr Color kUnlocked{0.07f, 0.055f, 0.05f, 0.85f};
    atkRt->GetNode()->SetLocalScale(look.pressed ? kPressedScale : 1.0f);
    atkRing_->color = look.pressed ? kWhite : Kit::GOLD;
    atkBg_->color = look.waiting ? kWaiting : kReady;
    // Only the name is translated; the mark for a locked target is put before the result.
    atkSub_->SetText((look.locked ? "▶ " : "") + ZARN_I18N::T(look.target));
    tgtBg_->color = look.locked ? kLocked : kUnlocked;
}

// ---- HudView

namespace {

// From the bottom right; the joystick from the bottom left.
constexpr Vec2 BARS_POS{-660, 115};
constexpr Vec2 TOGGLE_POS{-660, 215};
constexpr Vec2 TOGGLE_SIZE{250, 78};
constexpr Vec2 CANCEL_POS{-150, 590};
constexpr Vec2 MOB_CANCEL_POS{-640, 540};
constexpr Vec2 kMessagePlace{-420, 560};
constexpr Vec2 kTouchMessagePlace{-480, 650};
constexpr Vec2 CANCEL_SIZE{150, 150};
constexpr Vec2 JOY_POS{430, 390};
constexpr float KNOB_R = 56;

std::string StatusOf(const Sim::Unit& hero) {
    // In order of precedence, as the first with time left is the only one shown: a hero both
    // rooted and slowed reads as rooted. The cast lock comes last, and without its seconds.
    const std::pair<std::string_view, double> hindrances[] = {
        {"CHOÁNG", hero.zarnStun}, {"BỊ TRÓI", hero.zarnRoot}, {"BỊ LÀM CHẬM", hero.zarnSlow}};
    for (const auto& [name, seconds] : hindrances) {
        if (seconds > 0) {
            return fmt::format("{} {}s", name, WrittenNumber(Format::Number(seconds, "0.0")));
        }
    }
    return hero.zarnCastLock > 0 ? "ĐANG VẬN CÔNG…" : "";
}

/// A trough and its fill, which is given back.
Handle<Image> AddBar(Handle<Node> bars, const std::string& name, const Shape& bar) {
    constexpr Vec2 kRim{4, 6};
    const auto trough =
        Img(bars, name + "Bg", {.at = bar.at, .size = bar.size, .color = {0, 0, 0, 0.55f}});
    // Smaller than the trough by the rim: a bar of 300 by 26 gets a fill of 296 by 20. ShowHero
    // later sets how much of it is seen.
    const auto fill = Img(trough, name + "Fill", {.size = bar.size - kRim, .color = bar.color});
    fill->SetFill({});
    return fill;
}

}  // namespace

void HudView::Build(Handle<Node> owner, bool isTouch) {
    // Set before anything is built, since BuildCancel already reads it to choose its place.
    isTouch_ = isTouch;
    canvas = Kit::MakeCanvas("~ZARN_CombatHudCanvas", CanvasOrder::kCombatHud);
    canvas->GetNode()->SetParent(owner);
    // Scales the layout by the screen's height alone. LeftOfBars relies on this when it works out
    // the same scale without a canvas.
    canvas->GetNode()->Get<CanvasScaler>()->match = 1;
    ZARN_NoTheme::Mark(canvas);
    safe = AddRect(canvas, "Safe");

    BuildToggle();
    BuildBars();  // their line of status reaches over the mode button
    for (int slot = 0; slot < Sim::kHeroSlots; ++slot) {
        btns[slot].Build(safe, slot, isTouch);
    }
    BuildCancel();
    BuildJoystick();
    constexpr Vec2 kLine{620, 40};
    msgTxt_ = Tx(AddControl("Msg", isTouch ? kTouchMessagePlace : kMessagePlace, kLine), "T",
                 {.box = kLine, .size = 24});
    // Without the touch layout these handles stay empty, which is why Controls asks for isTouch_
    // before it adds them.
    if (isTouch) {
        touch.Build(safe);
    }
    overlay.Build(canvas, safe, isTouch);
}

Handle<LayoutRect> HudView::AddControl(std::string name, Vec2 position, Vec2 size) const {
    return AddRect(safe, std::move(name), Placement::At(Anchor::kBottomRight, position, size));
}

void HudView::BuildBars() {
    const Shape health{.at = {0, 20}, .size = {300, 26}, .color = {0.86f, 0.22f, 0.18f}};
    const Shape force{.at = {0, -14}, .size = {300, 22}, .color = {0.3f, 0.62f, 1}};
    const auto bars = AddControl("Bars", BARS_POS, {300, 74});
    hpFill_ = AddBar(bars, "Hp", health);
    hpTxt_ = Tx(bars, "HpTxt", {.at = health.at, .box = health.size, .size = 18, .bold = false});
    mpFill_ = AddBar(bars, "Mp", force);
    mpTxt_ = Tx(bars, "MpTxt", {.at = force.at, .box = force.size, .size = 16, .bold = false});
    statusTxt_ = Tx(bars, "Status",
                    {.at = {0, 52}, .box = {320, 30}, .size = 22, .color = {1, 0.55f, 0.35f}});
}

void HudView::BuildToggle() {
    toggleRt = AddControl("Toggle", TOGGLE_POS, TOGGLE_SIZE);
    toggleImg_ = Img(toggleRt, "Bg", {.size = TOGGLE_SIZE});
    Img(toggleRt, "Edge", {.at = {0, -36}, .size = {240, 4}, .color = Kit::GOLD_D});
    toggleTxt_ = Tx(toggleRt, "Txt", {.box = TOGGLE_SIZE, .size = 24, .color = Kit::GOLD});
    modeSub_ = Tx(toggleRt, "Sub",
                  {.at = {0, 54}, .box = {330, 24}, .size = 16, .color = {0.75f, 0.88f, 1}});
}

void HudView::BuildCancel() {
    cancelRt = AddControl("Cancel", isTouch_ ? MOB_CANCEL_POS : CANCEL_POS, CANCEL_SIZE);
    cancelImg_ = Img(cancelRt, "Bg", {.sprite = Disc(), .size = CANCEL_SIZE});
    Img(cancelRt, "Ring", {.sprite = Ring(), .size = CANCEL_SIZE, .color = {1, 0.5f, 0.45f, 0.9f}});
    Tx(cancelRt, "Txt", {.text = "HỦY", .box = {150, 40}, .size = 30});
    // Hidden until ShowCancel asks for it, which also keeps it out of Controls.
    cancelRt->GetNode()->SetActive(false);
}

void HudView::BuildJoystick() {
    const Vec2 size(2 * JOY_R);
    joyBase = AddRect(safe, "Joy", Placement::At(Anchor::kBottomLeft, JOY_POS, size));
    joyBaseImg_ = Img(joyBase, "Bg", {.sprite = Disc(), .size = size});
    Img(joyBase, "Ring", {.sprite = Ring(), .size = size, .color = {0.95f, 0.8f, 0.5f, 0.75f}});
    joyKnob =
        Img(joyBase, "Knob",
            {.sprite = Disc(), .size = Vec2(2 * KNOB_R), .color = {0.95f, 0.82f, 0.55f, 0.9f}})
            ->GetRect();
    Tx(joyBase, "Lbl",
       {.text = "DI CHUYỂN", .at = {0, 143}, .box = {240, 26}, .color = {1, 0.92f, 0.75f, 0.9f}});
    joyBase->GetNode()->SetActive(false);
}

float HudView::LeftOfBars() {
    constexpr float kReferenceHeight = 1080;
    // Half of the 320 that BuildBars gives the status line; the two have to change together.
    constexpr float kHalfWidth = 160;  // of the widest of them
    constexpr float kGap = 10;
    const float scale = Screen::Size().y / kReferenceHeight;
    // The offset is in layout units and the safe area in pixels, so only the offset is scaled. It
    // is -660 - 160 - 10 = -830, which on a screen 2160 high becomes -1660 pixels from the safe
    // area's right edge.
    return ZARN_SafeArea::Rect().Right() + (BARS_POS.x - kHalfWidth - kGap) * scale;
}

void HudView::FitToSafeArea() {
    const Rect area = isTouch_ ? MobSafeRect() : ZARN_SafeArea::Rect();
    // Anchors are touched only when the area has changed. A screen of no width would divide by
    // zero below; as lastSafe is not updated then, a later call tries again.
    if (area != lastSafe && Screen::Size().x > 0) {
        lastSafe = area;
        // Anchors are shares of the screen: an area from 96 to 1824 on a width of 1920 becomes
        // 0.05 to 0.95.
        const auto share = Rect::Between(area.Min() / Screen::Size(), area.Max() / Screen::Size());
        safe->SetAnchors(share.Min(), share.Max());
        overlay.PlaceBands(share);
    }
}

void HudView::FitJoystick() {
    constexpr float kFitGap = 0.5f;
    const auto& bar = Stage::deployBar;
    // Nothing is done for a stamp already handled, within half a second of the last fit, or while
    // the joystick is hidden. None of these exits records the stamp, so a change that arrives too
    // early is caught by a later call.
    if (joyFitFor_ == bar.BarSet || Time::Real() <= joyFitT_ ||
        !joyBase->GetNode()->ActiveInHierarchy()) {
        return;
    }
    joyFitT_ = Time::Real() + kFitGap;
    joyFitFor_ = bar.BarSet;
    // A negative stamp is noted but moves nothing.
    if (bar.BarSet >= 0) {
        KeepJoyAbove(bar.BarTop, bar.BarL, bar.BarR);
    }
}

void HudView::KeepJoyAbove(float top, float left, float right) {
    constexpr float kClearance = 0.18f;  // of its height
    constexpr float kCeiling = 0.66f;    // of the screen's
    // Back to its usual place first, or the lift would be measured from an earlier lift. The
    // canvases must then be updated before WorldRect is read, so that it reflects this move.
    joyBase->SetAnchoredPosition(JOY_POS);
    Canvas::UpdateAll();
    const Rect area = joyBase->WorldRect();
    // The smaller of what clears the bar and what the ceiling allows. At scale 1 on a height of
    // 1080, a joystick from 265 to 515 over a bar with its top at 300 needs 300 + 45 - 265 = 80,
    // and the ceiling leaves 712.8 - 515 = 197.8, so it rises by 80.
    const float lift =
        std::min(top + kClearance * area.height - area.y, kCeiling * Screen::Size().y - area.Top());
    // A bar wholly to one side, or one already cleared, leaves the joystick at its usual place.
    if (area.Right() >= left && area.x <= right && lift > 0) {
        // The lift was measured in screen pixels, while the anchored position is in layout units.
        joyBase->SetAnchoredPosition(JOY_POS + Vec2(0, lift / Scale()));
        Log::Info("[ZARN] can dieu khien day len tren hang o quan {} px",
                  Format::Number(lift, "0"));
    }
}

void HudView::ShowHero(const Sim::Unit& hero) {
    const float mostForce = hero.unit.zarnResourceMax;
    // The lower bound of 1 keeps a maximum of zero from being a divisor.
    hpFill_->fillAmount = Clamp01(hero.health / std::max(hero.MaxHealth(), 1.0f));
    // Rounded up, so that a hero with 0.4 health left does not read as having none.
    Say(hpTxt_, fmt::format("MÁU {} / {}", WrittenNumber(CeilToInt(hero.health)),
                            WrittenNumber(hero.unit.health)));
    mpFill_->fillAmount = mostForce > 0 ? Clamp01(hero.zarnResource / mostForce) : 0;
    // Rounded down, unlike health: 29.9 reads as 29, so the text does not promise force that is
    // not there yet.
    Say(mpTxt_,
        fmt::format("NỘI LỰC {} / {}", FloorToInt(hero.zarnResource), RoundToInt(mostForce)));
    Say(statusTxt_, StatusOf(hero));
}

void HudView::ShowMode(bool manual, std::optional<float> resumesIn) {
    constexpr Color kManual{0.22f, 0.36f, 0.55f, 0.92f};
    constexpr Color kBorrowed{0.16f, 0.25f, 0.36f, 0.9f};
    constexpr Color kAutomatic{0.1f, 0.08f, 0.07f, 0.85f};
    // Borrowed control still reads as automatic, because it returns to that by itself; the colour
    // and the countdown below tell the two apart.
    Say(toggleTxt_, manual && !resumesIn ? "TỰ ĐIỀU KHIỂN" : "TỰ ĐỘNG");
    if (resumesIn) {
        // A countdown decides the colour here, whatever `manual` says.
        toggleImg_->color = kBorrowed;
        Say(modeSub_, fmt::format("đang tạm tay · tự động lại sau {} s",
                                  WrittenNumber(Format::Number(*resumesIn, "0.0"))));
    } else {
        toggleImg_->color = manual ? kManual : kAutomatic;
        // Clears the countdown that a borrowed control may have left behind.
        modeSub_->SetText("");
    }
}

void HudView::ShowJoystick(bool manual, bool held, Vec2 keys) {
    constexpr Color kJoystickBase{0.05f, 0.04f, 0.04f};
    constexpr float kKeyReach = 0.8f * JOY_R;
    constexpr float kKeptEachFrame = 0.6f;
    const float touchAlpha = manual ? 0.5f : 0.32f;
    const float desktopAlpha = held ? 0.62f : 0.45f;
    // The touch layout keeps the joystick in automatic mode too, only fainter; elsewhere it
    // appears with manual control alone.
    joyBase->GetNode()->SetActive(manual || isTouch_);
    joyBaseImg_->color = kJoystickBase.WithAlpha(isTouch_ ? touchAlpha : desktopAlpha);
    if (keys != Vec2(0)) {
        // A key vector of length 1 puts the knob 100 units from the middle, 0.8 of the base's
        // radius of 125.
        joyKnob->SetAnchoredPosition(keys * kKeyReach);
    } else if (!held) {
        // Eases back by a share for each call and not by time: from 100 to 60, then 36. A held
        // knob without keys is left where it is.
        joyKnob->SetAnchoredPosition(joyKnob->AnchoredPosition() * kKeptEachFrame);
    }
}

void HudView::ShowCancel(bool shown, bool hovered) {
    constexpr Color kHovered{0.85f, 0.12f, 0.1f, 0.92f};
    constexpr Color kIdle{0.35f, 0.06f, 0.05f, 0.75f};
    cancelRt->GetNode()->SetActive(shown);
    cancelImg_->color = hovered ? kHovered : kIdle;
}

void HudView::ShowMessage(const MessageLine& message) {
    constexpr Color kWarning{1, 0.6f, 0.5f};
    constexpr Color kNotice{1, 0.92f, 0.7f};
    constexpr float kFadeSeconds = 0.4f;
    Say(msgTxt_, message.msgT > 0 ? std::string_view(message.text) : "");
    // Full strength until the last 0.4 seconds, then fading in proportion: with 0.2 seconds left
    // the alpha is 0.5.
    msgTxt_->color =
        (message.bad ? kWarning : kNotice).WithAlpha(Clamp01(message.msgT / kFadeSeconds));
}

std::vector<Handle<LayoutRect>> HudView::Controls() const {
    // Gathered anew on each call, since the cancel button comes and goes.
    std::vector<Handle<LayoutRect>> controls;
    for (const SkillBtn& button : btns) {
        controls.push_back(button.rt);
    }
    if (isTouch_) {
        controls.insert(controls.end(), {touch.atkRt, touch.tgtRt});
    }
    controls.insert(controls.end(), {toggleRt, joyBase});
    if (cancelRt->GetNode()->ActiveSelf()) {
        controls.push_back(cancelRt);
    }
    return controls;
}

bool HudView::UnderControl(Vec2 point) const {
    return std::ranges::any_of(Controls(), [&](Handle<LayoutRect> control) {
        // The mode button alone is tested as a rectangle. The others are tested as circles, so the
        // corners of their boxes do not count as pressed.
        return control == toggleRt ? InRect(control, point) : InCircle(control, point, 1);
    });
}

}  // namespace Orvessa::Keepwright::Combat
