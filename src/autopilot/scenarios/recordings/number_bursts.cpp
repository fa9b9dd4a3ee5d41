/*
 * Stages damage numbers for filming and measures what they cost: five captioned boards over the
 * town, then bursts of many numbers at once, then a short hero battle. RunDamageFeedback drives
 * the whole run and needs at least one building on screen. Each board first sets its title and
 * captions, which live in static lists of ZARN_DfCaption, and then spawns numbers through Feedback
 * or ZARN_FloatText. The boards and the battle run under a fixed step, while the bursts between
 * them run without it because they time real frames.
 */
#include <string_view>
#include <vector>

#include "autopilot/recording/filmed_table.hpp"
#include "autopilot/scenarios/recordings/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/hero_orders.hpp"
#include "autopilot/steps/hud.hpp"
#include "autopilot/steps/presentation_film.hpp"
#include "base/home/ui_main.hpp"
#include "core/clock.hpp"
#include "effects/numbers/damage_feedback.hpp"
#include "effects/numbers/showcase.hpp"
#include "engine/platform/memory.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/camera.hpp"
#include "engine/scene/time.hpp"
#include "skills/spear/counts.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

using Feedback = ZARN_DamageFeedback;
using Kind = Feedback::Kind;

// The depth that the camera gives is dropped, so every point lies in the plane z = 0 where the
// numbers are laid out.
Vec3 AtViewport(float x, float y) {
    const Vec3 point = Camera::Main()->ViewportToWorld({x, y, 0});
    return {point.x, point.y, 0};
}

/// Point `slot` of a row of `count` across the screen.
Vec3 Board(int slot, int count) {
    constexpr float kLeft = 0.12f;  // of the screen's width
    constexpr float kWidth = 0.76f;
    constexpr float kHeight = 0.42f;
    // The row has count - 1 gaps: of seven slots, slot 0 lands at 0.12, slot 3 at 0.12 + 0.76 * 3
    // / 6 = 0.5 and slot 6 at 0.88. A row of one would divide by zero without the max, and its
    // slot then sits at the left end, not in the middle.
    const float gaps = static_cast<float>(std::max(count - 1, 1));
    return AtViewport(kLeft + kWidth * static_cast<float>(slot) / gaps, kHeight);
}

/// Up to that many buildings around the middle of the screen, from left to right.
std::vector<Handle<Node>> DfTargets(int count) {
    const Vec3 middle = AtViewport(0.5f, 0.45f);
    std::vector<Handle<Node>> targets;
    for (const Handle<Building>& building : UI_Main::instanse->_grid->buildings) {
        // Empty handles and buildings whose node is inactive are passed over, so the result may be
        // shorter than asked for, or empty.
        if (building && building->GetNode()->ActiveInHierarchy()) {
            targets.push_back(building->GetNode());
        }
    }
    // Two sorts do different work: this one ranks by distance from the middle to decide who stays,
    // the one after the cut puts the chosen ones in order from left to right.
    std::ranges::sort(targets, {}, [middle](Handle<Node> target) {
        return glm::distance(Vec2(target->Position()), Vec2(middle));
    });
    // Without the min, a town with fewer buildings would have the list padded with null handles.
    targets.resize(std::min<std::size_t>(targets.size(), count));
    std::ranges::sort(targets, {}, [](Handle<Node> target) { return target->Position().x; });
    return targets;
}

// Leaves the title standing, so a board can change its captions halfway, as ShowElements does
// between its two passes.
void ClearCaptions() {
    ZARN_DfCaption::Items.clear();
}

/// Names the board at the top of the screen, and clears the captions of the last.
void Title(std::string_view text) {
    ZARN_DfCaption::Title = text;
    ClearCaptions();
}

// Adds to the captions already up and copies the text, so a temporary string may be passed in.
void Caption(Vec3 at, std::string_view text) {
    ZARN_DfCaption::Items.push_back({.at = at, .text = std::string(text)});
}

/// One number of each kind on a row of seven, raised by `by`.
void DfSpawnBoard(float by) {
    // `by` raises the whole row, while x and y shift a single number away from its slot. With `by`
    // at -0.2 the element number, at y = 1.4, appears 1.2 above its board point.
    const auto at = [by](int slot, float x = 0, float y = 0) {
        return Board(slot, 7) + Vec3(x, by + y, 0);
    };
    Feedback::Hit(Kind::Normal, at(0), 100);
    Feedback::Hit(Kind::Skill, at(1), 250);
    Feedback::Hit(Kind::Crit, at(2), 500);
    ZARN_FloatText::Num({.kind = Kind::Element,
                         .at = at(3, 0.03f, 1.4f),
                         .text = "-30",
                         .rel = FloatKinds::E_NORMAL,
                         .element = 4});
    ZARN_FloatText::Num({.kind = Kind::Dot, .at = at(4, 0, 1.6f), .text = "-20", .dotKind = 1});
    Feedback::Heal(at(5, 0.45f, 0.2f), 120);
    Feedback::Reflect(at(6, -0.45f, 0.4f), 40);
}

using Film = std::shared_ptr<FrameGrabber>;

/// Only "1" leaves the film on.
constexpr OnWhenOne Films{"-zarndfcap", true};
constexpr TextOption FilmTag{"-zarntag", "df"};

// Hands over the building as well as its position, unlike the numbers on the boards, which belong
// to no target.
void HitOn(Handle<Node> target, Kind kind, float damage) {
    Feedback::Hit(kind, target->Position(), damage, "", target);
}

// ---- The boards

Steps ShowKinds(Autopilot& run) {
    // The names follow the slots of DfSpawnBoard one for one, and their count must stay at the
    // seven used there, or the captions drift away from their numbers.
    constexpr std::string_view kNames[] = {"NORMAL 100", "HEAVY 250", "CRIT 500 (chi hinh)",
                                           "ELEMENT 30", "DOT 20",    "HEAL 120",
                                           "REFLECT 40"};
    constexpr int kCount = std::size(kNames);
    Title("A · NGON NGU SO SAT THUONG (ZARN_DAMAGE_FEEDBACK_V1)");
    for (int slot = 0; slot < kCount; ++slot) {
        Caption(Board(slot, kCount) + kUp * 0.7f, kNames[slot]);
    }
    for (int pass = 0; pass < 3; ++pass) {
        DfSpawnBoard(-0.2f);
        co_await Seconds(0.42f);
        // Photographed in the second of three passes, 0.42 seconds after the spawn.
        if (pass == 1) {
            co_await run.Shot("01_DAMAGE_NUMBER_LANGUAGE");
        }
        co_await Seconds(1.4f);
    }
}

// The list is taken by value, so the coroutine keeps its own copy across its waits.
Steps CompareSizes(const std::vector<Handle<Node>> targets) {
    const struct {
        std::string_view name;
        Kind kind;
        float damage;
        float pause;
    } hits[] = {{"NORMAL", Kind::Normal, 100, 0.35f},
                {"HEAVY", Kind::Skill, 250, 0.35f},
                {"CRIT", Kind::Crit, 500, 1.3f}};
    Title("B · NORMAL vs HEAVY vs CRIT");
    // Each target takes the caption of the hit with the same index, so there may be no more
    // targets than the three hits. DfTargets(3) keeps to that.
    for (std::size_t i = 0; i < targets.size(); ++i) {
        Caption(targets[i]->Position() - kUp * 0.5f, hits[i].name);
    }
    for (int pass = 0; pass < 4; ++pass) {
        for (std::size_t i = 0; i < std::size(hits); ++i) {
            // With fewer than three buildings the missing hits are left out but their pauses still
            // run, so a pass lasts 0.35 + 0.35 + 1.3 = 2 seconds in either case.
            if (i < targets.size()) {
                HitOn(targets[i], hits[i].kind, hits[i].damage);
            }
            co_await Seconds(hits[i].pause);
        }
    }
}

/// Many numbers over one building, which have to step aside for each other.
Steps Stack(Handle<Node> target) {
    Title("C · DA DON (Hoi Phong 2 nhat) + DON DAP 10 SO / 1 MUC TIEU (o A-B-C-D quay vong)");
    Caption(target->Position() - kUp * 0.5f, "1 muc tieu");
    // Two heavy hits 0.45 seconds apart, twice over, before the quick series below.
    for (int pass = 0; pass < 2; ++pass) {
        HitOn(target, Kind::Skill, 186);
        co_await Seconds(0.45f);
        HitOn(target, Kind::Skill, 187);
        co_await Seconds(1.5f);
    }
    for (int hit = 0; hit < 10; ++hit) {
        // The remainder applies to 7 * hit, before 90 is added: hits 0 to 4 give 90, 97, 104, 111
        // and 95. All ten values differ, so each number can be told apart on the film.
        HitOn(target, Kind::Normal, static_cast<float>(90 + 7 * hit % 23));
        co_await Seconds(0.09f);
    }
    co_await Seconds(1.6f);
}

// Elements count from 1 to 5, hence the - 1 for both the name and the slot. A main hit of 180 is
// shown just below the slot and the smaller element number up and to the right of it: a tenth of
// the hit with the advantage, a twentieth without.
void ShowElement(int element, bool advantage) {
    constexpr std::string_view kNames[] = {"KIM", "MOC", "THUY", "HOA", "THO"};
    const Vec3 slot = Board(element - 1, std::size(kNames));
    Caption(slot + kUp * 0.7f,
            fmt::format("{}{}", kNames[element - 1], advantage ? " khac" : " bi khac"));
    Feedback::Hit(Kind::Normal, slot - kUp * 0.2f, 180);
    ZARN_FloatText::Num({.kind = Kind::Element,
                         .at = slot + Vec3(0.55f, 1, 0),
                         .text = advantage ? "-18" : "-9",
                         .rel = FloatKinds::E_NORMAL,
                         .element = element,
                         .advantage = advantage});
}

Steps ShowElements(Autopilot& run) {
    constexpr int kElements = 5;
    Title("D · SO PHU NGU HANH (chinh -180, phu -18 / -9) · khac = mau he · bi khac = xin");
    for (const bool advantage : {true, false}) {
        // The second pass uses the same five slots, so its captions would otherwise be written
        // over those of the first.
        ClearCaptions();
        for (int element = 1; element <= kElements; ++element) {
            ShowElement(element, advantage);
        }
        co_await Seconds(0.3f);
        if (advantage) {
            co_await run.Shot("04b_ELEMENT_BOARD");
        }
        co_await Seconds(1.6f);
    }
}

Steps ShowSlowNumbers() {
    Title("E · DOT (doc / bong, gop 1 s) · HOI · PHAN");
    constexpr std::string_view kNames[] = {"DOT doc / bong", "HEAL", "REFLECT"};
    // Numbers and captions share this base, which lies 0.2 below the board point. The captions
    // therefore end up 0.7 above that point, as on the other boards.
    const auto place = [](int slot) { return Board(slot, 3) - kUp * 0.2f; };
    for (int slot = 0; slot < 3; ++slot) {
        Caption(place(slot) + kUp * 0.9f, kNames[slot]);
    }
    for (int pass = 0; pass < 4; ++pass) {
        ZARN_FloatText::Num({.kind = Kind::Dot,
                             .at = place(0) + Vec3(-0.35f, 1, 0),
                             .text = "-20",
                             .dotKind = pass % 2 == 0 ? 1 : 2});
        Feedback::Heal(place(1), 120);
        Feedback::Reflect(place(2), 40);
        co_await Seconds(1);
    }
    co_await Seconds(1);
}

Steps ShowBoards(Autopilot& run, Film film, std::vector<Handle<Node>> targets) {
    // The capture switch stays off unless the option is given, but the boards play and the marks
    // are set all the same. Each mark comes before its board, so it stands at the board's
    // beginning.
    film->dfCap = Films();
    film->DfMark("A");
    co_await ShowKinds(run);
    film->DfMark("B");
    co_await CompareSizes(targets);
    film->DfMark("C");
    // With three buildings this is the middle one, since they are ordered from left to right. The
    // list must not be empty.
    co_await Stack(targets[targets.size() > 1 ? 1 : 0]);
    film->DfMark("D");
    co_await ShowElements(run);
    film->DfMark("E");
    co_await ShowSlowNumbers();
    // An empty title also takes down the last board's captions, so neither stays up during the
    // bursts.
    Title("");
    film->dfCap = false;
    film->DfMark("A-E xong");
}

// ---- Many at once

struct FrameTimes {
    double sum = 0;
    double worst = 0;
    int count = 0;

    void Add(double milliseconds) {
        sum += milliseconds;
        worst = std::max(worst, milliseconds);
        ++count;
    }
};

// Each time runs from one resumption to the next on the machine's clock, with no gaps between
// them. The deadline is checked only between frames, so a long last frame counts in full and the
// total may exceed `seconds`.
StepsOf<FrameTimes> TimeFrames(double seconds) {
    FrameTimes times;
    const double until = Clock::MachineSeconds() + seconds;
    for (double before = Clock::MachineSeconds(); before < until;) {
        co_await NextFrame();
        const double now = Clock::MachineSeconds();
        times.Add(1000 * (now - before));
        before = now;
    }
    co_return times;
}

void SpawnBurst(int count, const std::vector<Handle<Node>>& targets) {
    for (int i = 0; i < count; ++i) {
        // The critical test comes first and wins where both match: i = 16 has 16 % 7 = 2 and 16 %
        // 3 = 1 and becomes a Crit, not a Skill.
        const Kind kind = i % 7 == 2 ? Kind::Crit : i % 3 == 1 ? Kind::Skill : Kind::Normal;
        // Spreads the hits over five places from -0.6 to 0.6 in steps of 0.3. The target is picked
        // by remainder, so the list must hold at least one building.
        const Vec3 aside(0.3f * static_cast<float>(i % 5) - 0.6f, 0, 0);
        Feedback::Hit(kind, targets[i % targets.size()]->Position() + aside,
                      static_cast<float>(80 + 3 * i));
    }
}

/// What so many numbers at once cost.
Steps DfPerf(Autopilot& run, int count, const std::vector<Handle<Node>> targets) {
    // The counters are read before the burst so that the log can show only what this burst added.
    // PeakLive is the exception: it is logged as it stands.
    const int created = ZARN_FloatText::Created;
    const std::int64_t memory = AllocatedBytes();
    // Starts the burst on a fresh frame, apart from the work of the caller's frame.
    co_await NextFrame();
    const double began = Clock::MachineSeconds();
    SpawnBurst(count, targets);
    const double spawn = 1000 * (Clock::MachineSeconds() - began);
    const FrameTimes times = co_await TimeFrames(1.6);
    run.L(
        "DF PERF {} so cung luc | sinh {} ms | khung TB {} ms | khung dai nhat {} ms | GC gen0 +0 "
        "| mono +{} KB | object moi +{} | dinh song {}",
        count, Format::Number(spawn, "0.00"),
        Format::Number(times.sum / std::max(times.count, 1), "0.0"),
        Format::Number(times.worst, "0.0"), (AllocatedBytes() - memory) / 1024,
        ZARN_FloatText::Created - created, ZARN_FloatText::PeakLive);
    co_await Seconds(0.6f);
}

/// The hero casts what it can by itself.
Steps FilmBattle(Autopilot& run, Film film) {
    co_await StartHeroBattle(run, /*stage=*/1, /*decoys=*/0);
    // A battle that did not start leaves nothing to film, so neither the switch nor the marks are
    // touched.
    if (run.failed) {
        co_return;
    }
    SetAutoCasts(true);
    film->dfCap = Films();
    film->DfMark("F");
    co_await Seconds(16);
    film->dfCap = false;
    film->DfMark("F xong");
    // Feedback reports both before and after the battle is ended, so what the ending itself adds
    // can be seen as the difference.
    run.L("DF REPORT | {}", Feedback::Report());
    run.L("DF TV | {}", SpearSect::Stats());
    co_await EndBattle(run, "df");
    run.L("DF REPORT CUOI | {}", Feedback::Report());
}

}  // namespace

Steps RunDamageFeedback(Autopilot& run) {
    Node::Create("~ZARN_DfCaption")->Add<ZARN_DfCaption>();
    const auto film = std::make_shared<FrameGrabber>(run, fmt::format("df_{}", FilmTag()));
    co_await run.Require(Autopilot::Home, 60, "vao thanh");
    // Not fatal: the run goes on without the 3D home after 20 seconds, whereas the town itself is
    // required.
    co_await run.Wait(ZARN_World3D::InHome, 20, "nha 3D", /*fatal=*/false);
    co_await Seconds(3);
    ZARN_FloatText::Prewarm(24);
    // The camera is sent to the point it already looks at, so only the zoom changes.
    const Vec3 middle = Camera::Main()->ViewportToWorld({0.5f, 0.5f, 0});
    co_await Cam(run, {middle.x, middle.y, 0}, /*zoom=*/2.6f, /*settle=*/0.8f);
    run.L("man hinh {}x{}", ToInt(Screen::Size().x), ToInt(Screen::Size().y));

    // Must follow the camera move, because the buildings are chosen by their distance from the
    // middle of the view.
    const std::vector<Handle<Node>> targets = DfTargets(3);
    // The boards and bursts index the list without a check, so an empty one has to stop the run
    // here.
    if (targets.empty()) {
        run.Abort("DF: thanh khong co nha nao");
    }
    {
        // The block limits the fixed step to the boards. Under it, the frame times of the bursts
        // would not be taken at the ordinary pace.
        const FixedStep step(FilmedTable::kStep);
        // Started but not awaited, so it runs beside the boards. Both hold the film through the
        // shared pointer.
        run.Run(DfCapture(film));
        co_await ShowBoards(run, film, targets);
    }
    co_await Seconds(1.5f);
    // The run with no numbers comes first and gives the plain cost of a frame to compare the
    // others with.
    for (const int count : {0, 10, 30, 50}) {
        co_await DfPerf(run, count, targets);
    }
    const FixedStep step(FilmedTable::kStep);
    co_await FilmBattle(run, film);
}

}  // namespace Orvessa::Keepwright
