/*
 * Puts the state of the touch controls into words: labelled finger marks, a multi-line debug
 * panel, and one-line reports on covered screen area and on counters. These functions read the
 * router, the controls and the hero and change none of them. The tap self-test at the end checks
 * picking instead: once, a few seconds after its first tick, it picks at known points on the
 * enemies in view and logs how often the right one was found.
 */
#include "combat/diagnostics.hpp"

#include "combat/controls/hero_link.hpp"
#include "combat/controls/picking.hpp"
#include "combat/touch/touch_options.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/platform/screen.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright::Combat {

// ---- The controls in words

namespace {

std::string CapName(const Capture& capture, const HeroControls& controls) {
    switch (capture.cap) {
        case Cap::Skill:
            // Slots are shown from 1. Slot index 1, aimed with the pointer on the cancel button,
            // reads "NGẮM Ô2 → HỦY"; without an aim it is just "Ô2", whatever aimCancel holds.
            return fmt::format("{}Ô{}{}", capture.aiming ? "NGẮM " : "", capture.slot + 1,
                               capture.aiming && controls.aim.aimCancel ? " → HỦY" : "");
        case Cap::Joy:
            return "CẦN ĐIỀU KHIỂN";
        case Cap::Toggle:
            return "NÚT CHẾ ĐỘ";
        case Cap::Attack:
            // The two texts tell an attack that waits for the joystick's release from one being
            // held.
            return controls.attack.atkWaiting ? "ĐÁNH (chờ buông cần)" : "ĐÁNH (giữ)";
        case Cap::Target:
            return "MỤC TIÊU";
        case Cap::World:
            return "CHẠM THẾ GIỚI";
        default:
            return "None";
    }
}

Color ColorOf(Cap cap) {
    switch (cap) {
        case Cap::Skill:
            return {1, 0.8f, 0.3f, 0.55f};
        case Cap::Joy:
            return {0.4f, 0.75f, 1, 0.55f};
        case Cap::Attack:
            return {1, 0.35f, 0.3f, 0.55f};
        // Toggle, Target and World share this colour, so only the label tells them apart.
        default:
            return {0.6f, 1, 0.6f, 0.5f};
    }
}

FingerMark DebugMark(const Ptr& pointer, const PointerRouter& router,
                     const HeroControls& controls) {
    const std::string number = fmt::format("#{} ", pointer.id);
    const auto held = router.Captures().find(pointer.id);
    // A finger that no control has captured still gets a mark, in faint white, with its label
    // showing whether it has just been lifted.
    if (held == router.Captures().end()) {
        return {.at = pointer.pos,
                .color = {1, 1, 1, 0.35f},
                .label = number + (pointer.phase == Ptr::Ended ? "thả" : "—")};
    }
    return {.at = pointer.pos,
            .color = ColorOf(held->second.cap),
            .label = number + CapName(held->second, controls)};
}

std::string CaptureLines(const PointerRouter& router, const HeroControls& controls) {
    std::string lines;
    for (const auto& [id, capture] : router.Captures()) {
        lines += fmt::format("ngón #{}: {}\n", id, CapName(capture, controls));
    }
    // Never empty and always ended by a line break, because DbgText joins the parts without adding
    // any.
    return lines.empty() ? "(không ngón nào)\n" : lines;
}

std::string JoystickLine(Vec2 push) {
    // Degrees run anticlockwise from the right, so a push of (0, 0.5) gives 90. With no push atan2
    // yields 0, which would read as a push to the right, so the angle is then left out below.
    const int degrees = RoundToInt(glm::degrees(std::atan2(push.y, push.x)));
    return fmt::format("cần: {}{}\n", Format::Number(Length(push), "0.00"),
                       push == Vec2(0) ? "" : fmt::format(" {}°", degrees));
}

std::string ModeLine(const ModeKeeper& mode, const Sim::Unit& hero) {
    // A borrowed hero is shown as temporarily manual. The wording matters only while the hero
    // really is manual; the second half of the line is the player's preference, which may differ.
    const std::string_view manual = mode.tempManual ? "TẠM TAY" : "TAY";
    return fmt::format("chế độ: {} · ưa {}\n", hero.zarnManual ? manual : "TỰ ĐỘNG",
                       mode.autoPref ? "TỰ ĐỘNG" : "TAY");
}

std::string TargetLine(const Battle& sim, int lock, int followed) {
    // Alive is asked before NameOf, so a fallen or absent lock shows a dash and its name is not
    // looked up.
    return fmt::format("khoá: {} · theo: {}\n",
                       Alive(sim, lock) ? fmt::format("b{} {}", lock, NameOf(sim, lock)) : "—",
                       Alive(sim, followed) ? fmt::format("b{}", followed) : "—");
}

// The last part of the panel, hence no line break. Each optional part brings its own separator, so
// leaving one out leaves no gap.
std::string RulesLine(const HeroControls& controls) {
    return fmt::format("ĐÁNH {} · ngắm {}{}{}", MOB_ATK(), MOB_AIMLOCK() ? "khoá đi" : "vẫn đi",
                       controls.link.now() < controls.moves.atkPrioUntil ? " · ĐÁNH ưu tiên" : "",
                       controls.arbiter.sk24LockArmed ? " · PHÁ GIỚI khoá đi" : "");
}

std::string Percent(int part, int whole) {
    // Before any frame has been counted the whole is 0, and this avoids the division. Multiplying
    // by 100.0 first keeps the fraction: 1 of 8 gives 12.5, not 0.
    return whole < 1 ? "0" : Format::Number(100.0 * part / whole, "0.0");
}

std::string CoveredPercent(const HudView& view) {
    constexpr Int2 kSamples{96, 54};
    int covered = 0;
    for (int row = 0; row < kSamples.y; ++row) {
        for (int column = 0; column < kSamples.x; ++column) {
            // Samples lie in the middle of their grid cells. On a 1920 by 1080 screen they are 20
            // pixels apart and the first is at (10, 10). A point under two overlapping controls
            // counts once.
            const Vec2 point = (Vec2(column, row) + 0.5f) / Vec2(kSamples) * Screen::Size();
            covered += view.UnderControl(point) ? 1 : 0;
        }
    }
    // Each call tests 96 × 54 = 5184 points, so this suits an occasional report better than every
    // frame.
    return Percent(covered, kSamples.x * kSamples.y);
}

std::string DescribeControl(const LayoutRect& control, const Rect& safe) {
    const Rect area = control.WorldRect();
    // One pixel of slack absorbs rounding: with a safe edge at 1900, a control ending at 1900.8
    // passes and one ending at 1902 is flagged.
    const bool isInside = area.x >= safe.x - 1 && area.Right() <= safe.Right() + 1 &&
                          area.y >= safe.y - 1 && area.Top() <= safe.Top() + 1;
    return fmt::format(" | {} {}px@({},{}){}", control.GetNode()->Name(), RoundToInt(area.width),
                       RoundToInt(area.Center().x), RoundToInt(area.Center().y),
                       isInside ? "" : "!NGOAI_SAFE");
}

}  // namespace

std::vector<FingerMark> MarkFingers(const PointerSource& source, const PointerRouter& router,
                                    const HeroControls& controls, bool debug) {
    std::vector<FingerMark> marks;
    // Debugging marks all pointers with labels; otherwise only the simulated ones are marked,
    // without text.
    for (const Ptr& pointer : debug ? source.ptrs : source.simPtrs) {
        marks.push_back(debug ? DebugMark(pointer, router, controls)
                              : FingerMark{.at = pointer.pos});
    }
    return marks;
}

std::string DbgText(const PointerRouter& router, const HeroControls& controls,
                    const Sim::Unit& hero) {
    return "<b>TOUCH DEBUG (DEV)</b>\n" + CaptureLines(router, controls) +
           JoystickLine(router.joyVec) + ModeLine(controls.mode, hero) +
           TargetLine(*controls.link.sim, controls.targeting.lockB, hero.zarnIntentB) +
           fmt::format("ý định cuối: {}\n", controls.link.record.lastIntent) + RulesLine(controls);
}

std::string DescribeOcclusion(const HudView& view, const TouchRecord& record) {
    const Rect& safe = view.lastSafe;
    // The two frame percentages share occFrames as their whole, which is printed last to show how
    // much they rest on. The covered area is measured afresh from the current layout.
    std::string report = fmt::format(
        "man {}x{} safe (x:{:.2f}, y:{:.2f}, width:{:.2f}, height:{:.2f}) | nut che {}% man | "
        "tuong duoi nut {}% khung | muc tieu khoa duoi nut {}% khung ({} khung)",
        Screen::Width(), Screen::Height(), safe.x, safe.y, safe.width, safe.height,
        CoveredPercent(view), Percent(record.occHeroFrames, record.occFrames),
        Percent(record.occLockFrames, record.occFrames), record.occFrames);
    for (const Handle<LayoutRect>& control : view.Controls()) {
        report += DescribeControl(*control, safe);
    }
    return report;
}

std::string DescribeCounters(const TouchRecord& record) {
    // Values are matched to the text by position alone. Two swapped counters would still compile
    // and be printed under each other's label, so a new counter must be added at the same place in
    // both lists.
    return fmt::format(
        "danh {} (khong muc tieu {}, B cho {}, giu doi muc tieu {}) | khoa {} doi {} | de TU DONG "
        "{} tu dong lai {} | mat cham {} | Pha Gioi khoa di {} | khong co duong {} | xep hang DANH "
        "{} | gui lai CASTING {}/{} | dem lenh {} gui {} het han {}",
        record.mobAttacks, record.mobAttackNoTarget, record.mobAttackBlockedB,
        record.mobHoldRetargets, record.mobLocks, record.mobCycles, record.mobOverrides,
        record.mobResumes, record.mobTouchLost, record.mobSk24MoveLocks, record.mobUnreachable,
        record.mobAtkQueued, record.mobCastRetry, record.mobCastRetrySent, record.mobBuffered,
        record.mobBufferFired, record.mobBufferExpired);
}

// ---- TapSelfTest

namespace {

/// Makes this test.
constexpr OnWhenOne TestsTaps{"-zarntaptest"};

/// Of one kind of enemy.
struct Probes {
    std::string_view name;
    std::vector<float> heights;  ///< cells above its foot
    int made = 0;
    int hits = 0;
};

void Probe(const Battle& sim, int building, Probes& probes, std::string& misses) {
    constexpr std::size_t kMostLetters = 399;
    const Vec2 centre = ToVec(sim._buildings[building].worldCenterPosition);
    const Vec2 foot = FeetOnScreen(sim, building);
    // The width of one battle cell on the screen, measured at this very building, so that probe
    // heights follow the current view. At 40 pixels a cell, a height of 1.9 is 76 pixels above the
    // foot.
    const float cell =
        Distance(BattleToScreen(centre), BattleToScreen(centre + Vec2(Sim::kCell, 0)));
    for (const float height : probes.heights) {
        const int picked = ScreenPick(sim, foot + Vec2(0, cell * height));
        ++probes.made;
        // Only this exact building counts. If another one is picked in front of it, that is a
        // miss, and the report shows which one was returned.
        if (picked == building) {
            // The length is tested before adding, so the last entry may run past the limit. Misses
            // beyond it are left out of the text, but they still show in the gap between hits and
            // made.
            ++probes.hits;
        } else if (misses.size() <= kMostLetters) {
            misses += fmt::format(" b{}({} k{}->b{})", building, probes.name,
                                  Format::Number(height, "0.0"), picked);
        }
    }
}

void ProbeAll(const Battle& sim) {
    // Three probes for a figure and two for a house: 4 figures and 3 houses in view make 12 and 6.
    Probes figures{.name = "nguoi", .heights = {0.1f, 1, 1.9f}};
    Probes houses{.name = "nha", .heights = {0.2f, 1.1f}};
    int onScreen = 0;
    std::string misses;
    for (int index = 0; index < Count(sim._buildings); ++index) {
        const Sim::Building& building = sim._buildings[index];
        const Vec2 foot = FeetOnScreen(sim, index);
        // Only the foot has to be on the screen, so the higher probes of a building near the top
        // may lie outside it.
        if (sim.Stands(index) && Rect::Between({0, 0}, Screen::Size()).Contains(foot)) {
            ++onScreen;
            Probe(sim, index, building.IsZarnMaster() ? figures : houses, misses);
        }
    }
    Log::Info("[TAPTEST] nguoi {}/{} | nha {}/{} | tren man hinh {} muc tieu | {}x{} | sai:{}",
              figures.hits, figures.made, houses.hits, houses.made, onScreen, Screen::Width(),
              Screen::Height(), misses);
}

}  // namespace

void TapSelfTest::Tick(const Battle& sim, float now) {
    constexpr float kSettleSeconds = 6;
    // After the one run, and without the launch option, a tick ends here.
    if (tapTested_ || !TestsTaps()) {
        return;
    }
    // The first tick only sets the time. If it comes at 10 seconds, the probes run on the first
    // tick at or after 16.
    if (!tapTestAt_) {
        tapTestAt_ = now + kSettleSeconds;
    } else if (now >= *tapTestAt_) {
        tapTested_ = true;
        ProbeAll(sim);
    }
}

}  // namespace Orvessa::Keepwright::Combat
