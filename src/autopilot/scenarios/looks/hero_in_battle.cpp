/*
 * Shows the hero fighting on the stage, in three phases: a tour of its walk, attacks and skills,
 * close looks at the moment a blow lands, and the frame rate with more and more heroes. Each
 * enters the stage, drives the hero by switching between manual and automatic play, and ends the
 * battle. Films run beside the steps that follow them, so the waits also decide what a film shows.
 * The figure may be missing or go away, so the helpers that read it have an answer for that.
 */
#include "autopilot/scenarios/looks/hero_stage.hpp"
#include "autopilot/scenarios/looks/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/hero_orders.hpp"
#include "autopilot/steps/hud.hpp"
#include "battle/presentation/figures.hpp"
#include "heroes/blade/legacy_fx.hpp"
#include "heroes/gait/weapon_carry.hpp"
#include "heroes/look/hero_look.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Of the eight directions on the screen, from down and clockwise.
constexpr std::string_view kWays[] = {"XUONG", "XUONG_TRAI", "TRAI", "LEN_TRAI",
                                      "LEN",   "LEN_PHAI",   "PHAI", "XUONG_PHAI"};

/// The frame rate that a probe logs between these two lines is the hero's, who walks by itself.
Steps MarkFpsWindow(Autopilot& run, bool is3D) {
    run.L("FPS_WINDOW BAT DAU ({})", is3D ? "3D" : "sprite");
    co_await Seconds(6.5f);
    run.L("FPS_WINDOW KET THUC");
}

Steps FilmWalk(Autopilot& run) {
    // Not awaited: the film goes on while the stills below are taken.
    StartFilm(run, "3d_gif_HERO_WALK", 40, 0.05f);
    co_await Seconds(1);
    co_await run.Shot("3d_02_WALK_GAME");
    co_await Seconds(1.2f);
    co_await run.Shot("3d_03_WALK_UP_BACK");
}

Steps FilmAttack(Autopilot& run) {
    // The film waits for a blow, so that it does not begin with the hero still on its way.
    co_await WaitForBlow(run, "don danh dau tien");
    StartFilm(run, "3d_gif_HERO_ATTACK", 36, 0.05f);
    co_await Seconds(0.35f);
    co_await run.Shot("3d_05_ATTACK_SCALE");
    co_await Seconds(2.5f);
}

// "-" stands for a hero without a 3D figure, so the log line can be written either way.
std::string LeanOf(Handle<ZARN_Char3D> figure) {
    return figure ? Format::Number(figure->Layers().lowCarry->UprightLean(), "0.0") : "-";
}

/// One step in each direction.
Steps WalkAllWays(Autopilot& run, Handle<ZARN_Char3D> figure) {
    // Manual play comes first, or the hero would follow its own aims instead of the steering.
    SetManual(true);
    co_await Seconds(0.5f);
    StartFilm(run, "3d_gif_HERO_8DIR_MOVE", 110, 0.07f);
    // Looked at before every step, because the hero can fall in the middle of the round.
    for (int way = 0; way < Count(kWays) && Probe::HeroU() != nullptr; ++way) {
        // `way` picks both the direction and its name, so kWays has to keep the order of DirVec.
        SteerOnScreen(UnitFigures::DirVec(way));
        co_await Seconds(0.85f);
        run.L("DI {} | lung nghieng {} do", kWays[way], LeanOf(figure));
        run.L("{}", Probe::HeroStr());
        // Even numbers are the four straight ways: 0 down, 2 left, 4 up and 6 right. The slanting
        // ones are in the film and the log.
        if (way % 2 == 0) {
            co_await run.Shot(fmt::format("3d_move_{}_{}", way, kWays[way]));
        }
    }
    Steer({0, 0});
    co_await Seconds(0.8f);
    co_await run.Shot("3d_01_IDLE_GAME");
}

/// The hero does as it likes, with every skill.
Steps FilmSkills(Autopilot& run) {
    SetManual(false);
    SetAutoCasts(true);
    StartFilm(run, "3d_gif_HERO_SKILLS", 50, 0.06f);
    co_await Seconds(4);
    co_await run.Shot("3d_07_SKILL_OR_ATTACK");
}

/// Seconds into the figure's attack; below 0 without one.
float AttackTime(Handle<ZARN_Char3D> figure) {
    // A figure that is gone counts as one that is not attacking, so the waits built on this run
    // out instead of reading it.
    return figure ? figure->Rig().action.atkT : HeroAction::kNone;
}

/// Whether the next blow lands. With the oldest effects, which a new attack may cut short, that is
/// when they show it.
Autopilot::Condition NextContact(Handle<ZARN_Char3D> figure) {
    if (HeroSwitches::FxMode() == 1) {
        // The count is copied now, so the condition asks for a contact later than this call.
        return [before = LegacyFx::FxContacts] { return LegacyFx::FxContacts > before; };
    }
    // Counts as landed 0.02 seconds early: a blow at 0.40 is met from 0.38 on. BlowTime reads the
    // figure at once, so it has to be there; ShootBlow checks that first.
    return [figure, contact = BlowTime(*figure) - 0.02f] { return AttackTime(figure) >= contact; };
}

Steps ShootBlow(Autopilot& run, Handle<ZARN_Char3D> figure, int blow) {
    if (!figure) {
        run.Abort("SAI: khong con nhan vat 3D");
    }
    co_await run.Wait(NextContact(figure), 8, fmt::format("cham {}", blow), /*fatal=*/false);
    // Kept for the wait further down, which knows the end of this attack by its time falling below
    // this value.
    const float seen = AttackTime(figure);
    co_await run.Shot(fmt::format("hit_contact_{}", blow), /*rest=*/0);
    co_await Seconds(0.25f);
    co_await run.Shot(fmt::format("hit_after_{}", blow), /*rest=*/0);
    // A hero that strikes on goes straight from one attack into the next.
    co_await run.Wait([figure, seen] { return AttackTime(figure) < seen; }, 4,
                      fmt::format("het don {}", blow), /*fatal=*/false);
    // Passes at once if the next attack has begun already. None of the waits here is fatal, so a
    // blow that does not come costs time but not the run.
    co_await run.Wait([figure] { return AttackTime(figure) >= 0; }, 6,
                      fmt::format("don ke {}", blow), /*fatal=*/false);
}

int Figures() {
    return Count(ZARN_Char3D::All());
}

/// Copies of the hero that walk on the spot, in rows below it. They go when this does.
class HeroCopies {
public:
    explicit HeroCopies(Vec3 hero) : hero_(hero) {}
    ~HeroCopies() {
        for (const Handle<Node>& node : nodes_) {
            Destroy(node);
        }
    }
    HeroCopies(const HeroCopies&) = delete;
    HeroCopies& operator=(const HeroCopies&) = delete;

    /// Until there are so many heroes in all.
    void GrowTo(Autopilot& run, int figures) {
        // Counts the figures that exist, the hero's among them, and not just the copies. It only
        // adds, so the numbers asked for have to rise.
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
            // Has to end the run: without a new figure the count would not grow, and the loop in
            // GrowTo would not end.
            run.Abort("KHONG DUNG DUOC NHAN VAT 3D");
        }
        figure->Rig().motion.forcedState = HeroMotion::Forced::Walk;
    }

    Vec3 PlaceOf(int number) const {
        constexpr int kInRow = 5;
        constexpr float kAside = 1.5f;  // cells
        constexpr float kBelow = 1.2f;
        const Vec3 cell = Cell(1, 0) - Cell(0, 0);
        // Columns run from -2 to 2. Copies 1 to 4 stand in the first row at -1 to 2; copy 5 starts
        // the second at -2, which is 3 cell widths to the left and 2.4 cell lengths below the
        // hero.
        const auto column = static_cast<float>(number % kInRow - kInRow / 2);
        const auto row = static_cast<float>(number / kInRow + 1);
        return hero_ + kRight * (cell.x * column * kAside) - kUp * (kBelow * Length(cell) * row);
    }

    const Vec3 hero_;
    std::vector<Handle<Node>> nodes_;
};

}  // namespace

Steps Vr3D(Autopilot& run) {
    co_await EnterStage(run, {.manual = false, .rest = 0.3f});
    const Handle<ZARN_Char3D> figure = ZARN_Char3D::Hero();
    run.L("3D: {}", figure ? figure->Layers().look->Info : "KHONG CO NHAN VAT 3D");
    co_await run.Shot("3d_00_DEPLOY");
    co_await MarkFpsWindow(run, static_cast<bool>(figure));
    co_await FilmWalk(run);
    co_await FilmAttack(run);
    // Without 3D figures there is no turning to show, and the phase goes on to its end after the
    // walk and the attack.
    if (!ZARN_Char3D::On()) {
        run.L("ban sprite: bo qua phan xoay 3D");
    } else if (Probe::HeroU() != nullptr) {
        co_await WalkAllWays(run, figure);
        co_await FilmSkills(run);
    }
    run.L("KET: {}", Probe::HeroStr());
    co_await EndBattle(run, "3d");
}

Steps Vr3DHit(Autopilot& run) {
    co_await EnterStage(run, {.manual = false});
    const Handle<ZARN_Char3D> figure = NeedFigureOnStage(run, "KHONG CO 3D");
    SetManual(false);
    // Waits for an attack to begin, so that the film and the first contact start from a running
    // one.
    co_await run.Wait([figure] { return AttackTime(figure) >= 0; }, 30, "bat dau don danh",
                      /*fatal=*/false);
    StartFilm(run, "hit_gif", 190, 0.033f);
    for (int blow = 0; blow < 3; ++blow) {
        co_await ShootBlow(run, figure, blow);
    }
    run.L("FX contacts {} | {}", LegacyFx::FxContacts, Probe::HeroStr());
    co_await Seconds(1);
    // The hero stops fighting by itself and the camera lets go of it before the battle is ended.
    SetManual(true);
    run.camFollow = false;
    co_await EndBattle(run, "hit");
}

Steps Vr3DPerf(Autopilot& run) {
    co_await EnterStage(run, {.keepsCasting = true, .followed = false, .rest = 1});
    const Handle<Node> hero = Stage::HeroNode();
    if (!hero) {
        run.Abort("KHONG CO NHAN VAT");
    }
    {
        // The block ends the crowd's life before EndBattle, so the copies are gone when the battle
        // closes. They are placed from where the hero stands now and do not follow it.
        HeroCopies crowd(hero->Position());
        // With only the hero's figure on the stage, the first round adds none, the second 4 and
        // the third 5.
        for (const int figures : {1, 5, 10}) {
            crowd.GrowTo(run, figures);
            // Keeps the cost of building the new copies out of the five seconds that are measured.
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
