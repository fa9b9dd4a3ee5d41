/*
 * Drives one battle through a fixed show and films it into a single table: a walk out and back,
 * five seconds with manual control off, then a press of each listed skill. The steps share one
 * film; each names a segment and then holds, and holding is what adds the rows, one per frame. Two
 * logs kept elsewhere in the program are emptied when the film starts and saved beside it at the
 * end, so the closing call has to come after the last hold.
 */
#include "autopilot/recording/filmed_table.hpp"
#include "autopilot/scenarios/recordings/opening.hpp"
#include "autopilot/scenarios/recordings/phases.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/hero_orders.hpp"
#include "combat/controls/battle_coordinates.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/combo/combo_phrases.hpp"
#include "heroes/crescent/crescent_log.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kReelSkills[] = {21, 24, 26, 1241};
constexpr int kCrescent = 24;

class Reel {
public:
    Reel(Autopilot& run, Handle<ZARN_Char3D> figure)
        : figure_(figure),
          film_(run, "reel", "time,segment,coreT,sk24T,state", {.digits = 4, .jpegQuality = 88}) {
        // Both logs outlive a reel, so they are emptied here; otherwise End would also save what
        // was written before the film.
        SliceCsv.Clear();
        CrescentStats::Sk24Log.Clear();
    }

    /// Names what is filmed from now on.
    void Segment(std::string name) { segment_ = std::move(name); }

    Steps Hold(float seconds) {
        const float until = Time::Now() + seconds;
        while (Time::Now() < until) {
            co_await EndOfFrame();
            film_.Add(Row());
        }
    }

    /// Gives the number of frames.
    int End() {
        film_.End();
        film_.Save("slice.csv", SliceCsv.Text());
        film_.Save("sk24.csv", CrescentStats::Sk24Log.Text());
        return film_.Count();
    }

private:
    std::string Row() const {
        // Without a figure the row still has its five columns: -1 for coreT and sk24T, and an
        // empty state after the last comma.
        if (!figure_) {
            return fmt::format("{},{},-1.000,-1.000,", Precise(Time::Now()), segment_);
        }
        return fmt::format("{},{},{},{},{}", Precise(Time::Now()), segment_,
                           Precise(figure_->Rig().CoreT()), Precise(figure_->Rig().action.sk24T),
                           figure_->Layers().combo->ComboStateName());
    }

    Handle<ZARN_Char3D> figure_;
    FilmedTable film_;
    std::string segment_ = "BAT_DAU";
};

/// There and back, with a rest between.
Steps Walk(Reel& reel) {
    const Vec2 away = Combat::ScreenDirToBattle({1, -0.4f});
    reel.Segment("DI_BO");
    Steer(away);
    co_await reel.Hold(1.8f);
    reel.Segment("DUNG_THU");
    Steer({0, 0});
    co_await reel.Hold(1.3f);
    reel.Segment("DI_BO");
    Steer(-away);
    co_await reel.Hold(1.8f);
    Steer({0, 0});
}

Steps ShowSkill(Autopilot& run, Reel& reel, int slot, int skill) {
    constexpr float kPatience = 6;
    if (slot < 0) {
        run.L("REEL: khong co chieu {}", skill);
        co_return;
    }
    // Waits in short holds, so the wait is filmed too, still under the name of the segment before.
    // After six seconds the slot is pressed even if it is not ready.
    for (const float from = Time::Now(); Time::Now() - from < kPatience && !IsReady(slot);) {
        co_await reel.Hold(0.1f);
    }
    reel.Segment(fmt::format("CHIEU_{}", skill));
    // Both counts are taken before the tap, so that the line after the hold can give the
    // difference.
    const int before = Probe::C(slot);
    const int shownBefore = Probe::VfxPlays();
    TestPort::TestTap(slot);
    run.L("REEL chieu {} o{}", skill, slot + 1);
    co_await reel.Hold(skill == kCrescent ? 2.6f : 2.0f);
    run.L("REEL chieu {} casts {} | hien +{}", skill, Probe::C(slot) - before,
          Probe::VfxPlays() - shownBefore);
}

}  // namespace

Steps ReelBattle(Autopilot& run, Data::Unit hero) {
    co_await SwitchAutoCastsOff(run, hero);
    co_await UntilHeroHits(1, 15);
    const Handle<ZARN_Char3D> figure = NeedFigure(run, "REEL");
    if (!figure) {
        co_return;
    }
    Reel reel(run, figure);
    if (!Probe::HeroIsManual()) {
        SetManual(/*manual=*/true);
    }
    co_await reel.Hold(0.6f);
    co_await Walk(reel);
    reel.Segment("CHUOI_DANH");
    SetManual(/*manual=*/false);
    co_await reel.Hold(5);
    for (const int skill : kReelSkills) {
        co_await ShowSkill(run, reel, SlotOf(hero, fmt::format("SKILL_SL_DAO_{}", skill)), skill);
    }
    reel.Segment("KET");
    co_await reel.Hold(1);
    run.L("REEL xong {} khung", reel.End());
}

}  // namespace Orvessa::Keepwright
