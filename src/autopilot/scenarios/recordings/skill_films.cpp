/*
 * Holds three filmed runs of a battle: one long reel of walking, fighting and skills, one short
 * film for each audited slot, and repeated casts of the crescent skill from different sides of the
 * defending hero. Each run waits until the hero hits, settles who controls it, and then alternates
 * between giving an order and adding a row per frame. The crescent run walks to a place, picks a
 * direction by a score, casts, and films until the skill has been idle for a while. The crescent
 * log is shared by the reel and the casts, so each of them empties it before filming.
 */
#include "autopilot/recording/filmed_table.hpp"
#include "autopilot/scenarios/recordings/fight_facts.hpp"
#include "autopilot/scenarios/recordings/phases.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/crescent_counts.hpp"
#include "autopilot/steps/fingers.hpp"
#include "autopilot/steps/hero_orders.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "combat/controls/picking.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "effects/flat/fx_pool.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/combo_phrases.hpp"
#include "heroes/crescent/crescent_log.hpp"
#include "heroes/room_effects/wow_layer.hpp"
#include "services/audio/audio_mix.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kReelSkills[] = {21, 24, 26, 1241};
constexpr int kCrescent = 24;

/// One film of all that the hero is told to do, with a table of what its figure did.
class Reel {
public:
    Reel(Autopilot& run, Handle<ZARN_Char3D> figure)
        : figure_(figure),
          film_(run, "reel", "time,segment,coreT,sk24T,state", {.digits = 4, .jpegQuality = 88}) {
        // The logs are shared with the code that writes them, so they start empty here and End
        // saves what came in during this reel.
        SliceCsv.Clear();
        CrescentStats::Sk24Log.Clear();
    }

    /// Names what is filmed from now on.
    void Segment(std::string name) { segment_ = std::move(name); }

    Steps Hold(float seconds) {
        // The time is looked at before each frame, so a hold ends up to one frame late, and one of
        // zero seconds adds no row.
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
        // The handle is tested for each row, since the figure can go while the film runs. The row
        // keeps five columns then, with -1 twice and an empty state.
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
    // Ends the walk back; without it the hero would go into the next segment still under this
    // order.
    Steer({0, 0});
}

// Films one press. A negative slot means that the hero lacks the skill, which is reported and
// skipped without failing the run.
Steps ShowSkill(Autopilot& run, Reel& reel, int slot, int skill) {
    constexpr float kPatience = 6;
    if (slot < 0) {
        run.L("REEL: khong co chieu {}", skill);
        co_return;
    }
    // These holds add rows under the previous segment's name. When six seconds have passed, the
    // press is made anyway.
    for (const float from = Time::Now(); Time::Now() - from < kPatience && !IsReady(slot);) {
        co_await reel.Hold(0.1f);
    }
    reel.Segment(fmt::format("CHIEU_{}", skill));
    const int before = Probe::C(slot);
    const int shownBefore = Probe::VfxPlays();
    TestPort::TestTap(slot);
    run.L("REEL chieu {} o{}", skill, slot + 1);
    // The crescent skill gets 0.6 seconds more on film than the others.
    co_await reel.Hold(skill == kCrescent ? 2.6f : 2.0f);
    run.L("REEL chieu {} casts {}", skill, Probe::C(slot) - before);
    run.L("REEL chieu {} hien +{}", skill, Probe::VfxPlays() - shownBefore);
}

/// The slots to press, counted from 0, in that order.
constexpr TextOption Order{"-zarnauditorder", "2,1,3,0"};

std::vector<int> SlotsToAudit(Autopilot& run) {
    std::vector<int> slots;
    for (const std::string& word : Strings::Split(Order(), ',')) {
        const std::optional<int> slot = Parse::Int(word);
        // The test for a value has to come first, as the two comparisons read it.
        if (!slot || *slot < 0 || *slot >= Sim::kHeroSlots) {
            run.Abort("SAI: {} = {}", Order.word, Order());
        }
        slots.push_back(*slot);
    }
    return slots;
}

int HitsShown() {
    return ZARN_SliceBattle::tally.heroSkillShown + ZARN_SliceBattle::totals.heroSkill2Shown;
}

/// Films two seconds around a press of the slot.
Steps Audit(Autopilot& run, int slot, std::string skill) {
    constexpr int kFrames = 60;
    constexpr int kPressAt = 12;
    // Ends early when the hero is gone, as the slot would not become ready then.
    co_await UntilOrAfter(20, [slot] { return IsReady(slot) || !Probe::HeroU(); });

    FilmedTable film(run, fmt::format("audit_s{}_{}", slot + 1, skill),
                     "t_since_tap,sim_frame,fx_played,hit_shown,casts_slot,cast_hits", {});
    const int effectsBefore = ZARN_SliceBattle::tally.fxPlayed;
    const int hitsBefore = HitsShown();
    const int shownBefore = Probe::VfxPlays();
    float pressedAt = 0;
    while (film.Count() < kFrames) {
        // Frames are counted by rows: 12 rows before the tap, then 48 from the tap on. The tap
        // precedes the wait, so its own frame is row 12.
        if (film.Count() == kPressAt) {
            TestPort::TestTap(slot);
            pressedAt = Time::Now();
        }
        co_await EndOfFrame();
        film.Add(fmt::format(
            "{},{},{},{},{},{}", Precise(film.Count() < kPressAt ? -1 : Time::Now() - pressedAt),
            SimFrame(), ZARN_SliceBattle::tally.fxPlayed - effectsBefore, HitsShown() - hitsBefore,
            Probe::Sim() ? Probe::C(slot) : -1, CastHits()));
    }
    film.End();
    run.L("AUDIT o{} {} xong | {}", slot + 1, skill, CoStat());
    run.L("AUDIT o{} hien +{}", slot + 1, Probe::VfxPlays() - shownBefore);
    co_await Seconds(1);
}

/// Aims at a single target, in place of as many as possible.
constexpr OnWhenOne AimsAtOne{"-zarnsk24single"};

// The defending hero is worth two more targets: 3 targets with it score 5 and beat 4 without it.
int ScoreOfAll(const StraightAim& aim) {
    return aim.bestN + (aim.hitsMaster ? 2 : 0);
}

// A direction that hits no target or several scores 0, so a single target wins with 10, or with 12
// if the defending hero is hit.
int ScoreOfOne(const StraightAim& aim) {
    if (aim.bestN != 1) {
        return 0;
    }
    return aim.hitsMaster ? 12 : 10;
}

/// The last defending hero that stands; -1 without one.
int FindMaster() {
    const auto battle = Probe::Sim();
    int found = -1;
    // A null battle ends the loop before its first turn and leaves -1. A later match replaces an
    // earlier one.
    for (int index = 0; battle && index < Count(battle->_buildings); ++index) {
        const Battle::Building& building = battle->_buildings[index];
        found = building.IsZarnMaster() && building.health > 0 ? index : found;
    }
    return found;
}

// Needs a running battle and a valid index; FindMaster's -1 must be sorted out before the call, as
// NameOfMaster does.
Vec2 CentreOf(int building) {
    return Combat::ToVec(Probe::Sim()->_buildings[building].worldCenterPosition);
}

std::string NameOfMaster(int master) {
    if (master < 0) {
        return "KHONG CO";
    }
    const Vec2 at = CentreOf(master);
    return fmt::format("b{} @{},{}", master, Format::Number(at.x, "0.0"),
                       Format::Number(at.y, "0.0"));
}

/// Tells when somebody who walks gets no further.
class Progress {
public:
    bool IsStuck(Vec2 at) {
        constexpr float kStep = 0.1f;  // cells
        constexpr float kPatience = 1.2f;
        // Distance is measured from the last place that counted, not from the last look, so slow
        // steps add up. Pacing to and fro within 0.1 cells still counts as stuck after 1.2
        // seconds.
        if (glm::distance(at, last_) > kStep) {
            last_ = at;
            since_ = Time::Now();
        }
        return Time::Now() - since_ > kPatience;
    }

private:
    // Place and clock start when the object is made, so it has to be made right before the walk.
    Vec2 last_ = Probe::HeroPos();
    float since_ = Time::Now();
};

/// Walks to a place beside the defending hero, from another side in each burst.
Steps Approach(Autopilot& run, int master, int burst, float distance) {
    constexpr float kSides[] = {225, 315, 135, 45};  // degrees
    constexpr float kNear = 0.4f;                    // cells
    constexpr float kLongest = 9;                    // seconds
    if (!Probe::McAlive(master)) {
        co_return;
    }
    // Bursts 0 to 3 take the four diagonals and burst 4 starts again at 225 degrees. With a
    // distance of 3, burst 0 aims for about (-2.1, -2.1) from the centre.
    const float angle = glm::radians(kSides[burst % std::size(kSides)]);
    const Vec2 goal = CentreOf(master) + distance * Vec2(std::cos(angle), std::sin(angle));
    const float until = Time::Now() + kLongest;
    Progress progress;
    // The walk ends on arrival within 0.4 cells, when stuck, after nine seconds, or when the hero
    // is gone. None of these is a failure; the cast is made from wherever the hero got to.
    while (Time::Now() < until && Probe::HeroU() != nullptr) {
        const Vec2 at = Probe::HeroPos();
        if (glm::distance(at, goal) <= kNear) {
            break;
        }
        if (progress.IsStuck(at)) {
            run.L("SK24: ket duong, dung tai ({}, {})", Format::Number(at.x, "0.0"),
                  Format::Number(at.y, "0.0"));
            break;
        }
        // The direction is worked out again every 0.2 seconds, so a detour around an obstacle is
        // corrected.
        Steer(goal - at);
        co_await Seconds(0.2f);
    }
    // Reached from every way out of the loop, so the hero stands still before the aim is chosen.
    Steer({0, 0});
    co_await Seconds(0.5f);
}

/// Until the skill has been over for a while, but not for ever.
class Burst {
public:
    static constexpr int kPressAt = 12;  ///< frame

    // Films at least 102 frames and at most 312, and in between stops after 20 idle ones. If the
    // skill last plays in frame 150, frames 151 to 170 are idle and the film has 171 frames.
    bool Goes(int frames) const {
        constexpr int kFewest = 102;
        constexpr int kMost = kPressAt + 300;
        constexpr int kIdleFrames = 20;
        return frames < kFewest || (frames < kMost && idleAfter_ < kIdleFrames);
    }

    void Watch(int frame, bool plays) {
        // Idle frames count from frame 18 on, which leaves the skill a few frames after the press
        // to start. If it never starts, the fewest frames decide the length.
        if (frame > kPressAt + 5) {
            idleAfter_ = plays ? 0 : idleAfter_ + 1;
        }
    }

private:
    int idleAfter_ = 0;
};

Steps FilmCast(Autopilot& run, int slot, int number, Vec2 direction) {
    const std::string name = fmt::format("sk24_{}", number);
    CrescentStats::Sk24Log.Clear();
    FilmedTable film(run, name, "t_since_tap,sim_frame,sk24T,casts,cast_hits", {.jpegQuality = 88});
    const Handle<ZARN_Char3D> figure = ZARN_Char3D::Hero();
    float pressedAt = 0;
    for (Burst burst; burst.Goes(film.Count());) {
        // Kept for the whole turn, so that the press, the watch and the row speak of the same
        // frame although a wait lies between them.
        const int frame = film.Count();
        if (frame == Burst::kPressAt) {
            // A refused cast is reported, but the film still runs its course.
            const bool passes = TestPort::CastDirDirect(slot, direction);
            pressedAt = Time::Now();
            run.L("SK24 bam {}", passes ? "OK" : "BI CHAN TAI CLIENT");
        }
        co_await EndOfFrame();
        // Leaves a silent mark in the audio trace with the film's name, so that the sounds can be
        // lined up with its first frame.
        if (frame == 0) {
            ZARN_AudioMix::Trace("#FRAME0_" + name, /*volume=*/0, /*pitch=*/1);
        }
        // A lost figure counts as idle, so the film still comes to an end.
        burst.Watch(frame, figure && figure->Rig().action.Sk24Active());
        film.Add(fmt::format("{},{},{},{},{}",
                             Precise(frame < Burst::kPressAt ? -1 : Time::Now() - pressedAt),
                             SimFrame(), Precise(figure ? figure->Rig().action.sk24T : -1),
                             Probe::Sim() ? Probe::C(slot) : -1, CastHits()));
    }
    film.End();
    film.Save("sk24.csv", CrescentStats::Sk24Log.Text());
    CrescentStats::Sk24Log.Clear();
    ZARN_AudioMix::TraceFlush();
}

Steps PlayBurst(Autopilot& run, Data::ZarnHeroSlot skill, int slot, int number) {
    co_await UntilOrAfter(20, [slot] { return IsReady(slot) || !Probe::HeroU(); });
    // The wait ends for a ready slot as well as for a lost hero, so this has to be asked again.
    if (Probe::HeroU() == nullptr) {
        co_return;
    }
    // Chosen after the walk, because the best direction depends on where the hero now stands.
    const StraightAim aim = McBestDir(skill, AimsAtOne() ? ScoreOfOne : ScoreOfAll);
    run.L("SK24 lan {}: huong ({}, {}) du kien {} muc tieu{}", number,
          Format::Number(aim.direction.x, "0.00"), Format::Number(aim.direction.y, "0.00"),
          aim.bestN, aim.hitsMaster ? " (co Tuong thu)" : "");
    co_await FilmCast(run, slot, number, aim.direction);

    run.L("FXPOOL {} | close_impacts {}", ZARN_FxPool::Stats(), WowLayer::WowCloseImpacts);
    const CrescentCounts counts = CrescentCounts::Now(slot);
    run.L("SK24 lan {} xong | release {} cham hien {} huy {} | danh sach trung {}/{} muc tieu | {}",
          number, counts.released, counts.impacts, counts.cancelled, counts.hitLists,
          counts.hitTargets, CoStat());
    co_await Seconds(0.8f);
}

}  // namespace

Steps ReelBattle(Autopilot& run, Data::Unit hero) {
    co_await SwitchAutoCastsOff(run, hero);
    co_await UntilHeroHits(1, 15);
    const Handle<ZARN_Char3D> figure = NeedFigure(run, "REEL");
    if (!figure) {
        co_return;
    }
    // Made after the waits, because making it empties the logs and opens the film.
    Reel reel(run, figure);
    if (!Probe::HeroIsManual()) {
        SetManual(/*manual=*/true);
    }
    co_await reel.Hold(0.6f);
    co_await Walk(reel);
    reel.Segment("CHUOI_DANH");
    // Manual control was needed for the walk; it is given up here so that the hero fights by
    // itself for five seconds.
    SetManual(/*manual=*/false);
    co_await reel.Hold(5);
    for (const int skill : kReelSkills) {
        co_await ShowSkill(run, reel, SlotOf(hero, fmt::format("SKILL_SL_DAO_{}", skill)), skill);
    }
    reel.Segment("KET");
    co_await reel.Hold(1);
    run.L("REEL xong {} khung", reel.End());
}

Steps SkillAuditBursts(Autopilot& run, Data::Unit hero) {
    const std::vector<int> order = SlotsToAudit(run);
    co_await UntilHeroHits(1, 10);
    co_await Seconds(0.8f);
    co_await TakeFullControl(run, hero);
    co_await Seconds(1.5f);
    const std::vector<int> filled = FilledSlots(hero);
    for (const int slot : order) {
        // An empty slot would be waited for in vain, and without a hero there is nothing to press.
        if (std::ranges::count(filled, slot) > 0 && Probe::HeroU() != nullptr) {
            co_await Audit(run, slot, hero.zarnSlots[slot].skillId);
        }
    }
}

Steps Sk24Bursts(Autopilot& run, Data::Unit hero) {
    const int bursts = ToInt(run.NumberOption("-zarnsk24n", 3));
    const float distance = run.NumberOption("-zarnsk24dist", 3);
    co_await UntilHeroHits(1, 10);
    co_await TakeFullControl(run, hero);
    const int slot = CrescentSlot(hero);
    if (slot < 0) {
        run.Fail("SK24: khong co o Pha Gioi");
        co_return;
    }
    const Data::ZarnHeroSlot& skill = hero.zarnSlots[slot];
    // Looked up once for all bursts. Should this hero fall, Approach returns at once and the
    // remaining bursts are cast from where the hero stands.
    const int master = FindMaster();
    run.L("SK24 o{} dai {}x{} cast {} | Tuong thu {}", slot + 1, Format::Number(skill.lineLength),
          Format::Number(skill.lineWidth), Format::Number(skill.castTime), NameOfMaster(master));
    for (int burst = 0; burst < bursts && Probe::HeroU() != nullptr; ++burst) {
        co_await Approach(run, master, burst, distance);
        // Sides are picked by the burst counted from 0, while films are numbered from 1.
        co_await PlayBurst(run, skill, slot, burst + 1);
    }
}

}  // namespace Orvessa::Keepwright
