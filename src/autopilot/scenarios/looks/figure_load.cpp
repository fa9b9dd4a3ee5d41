/*
 * Marks a five-second window in the log for 1, 5 and 10 hero figures in one battle, so that their
 * cost can be compared. The crowd only grows from one window to the next, and the marks carry the
 * number of figures that really exist. Its block ends before the battle does, which removes the
 * copies first.
 */
#include "autopilot/scenarios/looks/hero_stage.hpp"
#include "autopilot/scenarios/looks/stage_phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/camera.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

int Figures() {
    return Count(ZARN_Char3D::All());
}

/// Copies of the hero that walk on the spot, in rows below it. They go when this does.
class Crowd {
public:
    explicit Crowd(Vec3 hero) : hero_(hero) {}
    ~Crowd() {
        for (const Handle<Node>& node : nodes_) {
            Destroy(node);
        }
    }
    Crowd(const Crowd&) = delete;
    Crowd& operator=(const Crowd&) = delete;

    /// Until there are so many heroes in all.
    void GrowTo(Autopilot& run, int figures) {
        // The hero's own figure counts, so a target of 5 adds four copies to it. Add aborts when
        // no figure comes up, or this would never end.
        while (Figures() < figures) {
            Add(run);
        }
    }

private:
    void Add(Autopilot& run) {
        const int number = Count(nodes_) + 1;
        nodes_.push_back(Node::Create(fmt::format("~ZARN3D_Perf{}", number)));
        nodes_.back()->SetPosition(PlaceOf(number));
        const Handle<ZARN_Char3D> figure = ZARN_Char3D::Attach(nodes_.back(), /*driver=*/{});
        if (!figure) {
            run.Abort("KHONG DUNG DUOC NHAN VAT 3D");
        }
        figure->Rig().motion.forcedState = HeroMotion::Forced::Walk;
    }

    // Columns run from -2 to 2 and rows start below the hero. Number 1 gives column 1 - 2 = -1 in
    // row 1; number 5 gives column -2 in row 2.
    Vec3 PlaceOf(int number) const {
        constexpr int kInRow = 5;
        constexpr float kAside = 1.5f;  // cells
        constexpr float kBelow = 1.2f;
        const Vec3 cell = Cell(1, 0) - Cell(0, 0);
        const auto column = static_cast<float>(number % kInRow - kInRow / 2);
        const auto row = static_cast<float>(number / kInRow + 1);
        return hero_ + kRight * (cell.x * column * kAside) - kUp * (kBelow * Length(cell) * row);
    }

    // A copy of the place, so that later rows line up with earlier ones even if the hero moves.
    const Vec3 hero_;
    std::vector<Handle<Node>> nodes_;
};

}  // namespace

Steps Vr3DPerf(Autopilot& run) {
    co_await EnterStage(run, {.keepsCasting = true, .followed = false, .rest = 1});
    const Handle<Node> hero = Stage::HeroNode();
    if (!hero) {
        run.Abort("KHONG CO NHAN VAT");
    }
    {
        Crowd crowd(hero->Position());
        for (const int figures : {1, 5, 10}) {
            crowd.GrowTo(run, figures);
            // Keeps the building of the new figures out of the window.
            co_await Seconds(1.5f);
            run.L("PERF_WINDOW BAT DAU n={} {}", Figures(),
                  HeroSwitches::LOD100K() ? "LOD100K" : "FULL");
            co_await Seconds(5);
            run.L("PERF_WINDOW KET THUC n={}", Figures());
        }
    }
    co_await EndBattle(run, "perf");
}

}  // namespace Orvessa::Keepwright
