/*
 * Drives the figure of a guard or a master through its directional sprite. `Setup` has to come
 * first, as attacks, labels and following need the driver. Each late update runs the attack timer
 * down, lets a master follow his simulated building and then reports the health bar's place.
 * `Follow` keeps the smoothed way in `path_`, moves the figure along it and picks the walking or
 * standing loop.
 */
#include "sprites/skins/guard_skin.hpp"

#include "core/format.hpp"
#include "engine/scene/time.hpp"
#include "engine/text/rich_text.hpp"
#include "services/language/i18n_runner.hpp"
#include "stage/battle_on_show.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kAttackSeconds = 0.6f;
constexpr float MOVE_EPS = 0.01f;  ///< a shorter step is no walking
constexpr float kNoStepSquared = 1e-10f;
constexpr float kWalksOnFor = 0.2f;  ///< seconds after a step
constexpr float kFollowRate = 20;
constexpr float kHealthBarHeight = 1.7f;

constexpr float kNameHeight = 1.9f;
constexpr float kNameScale = 0.3f;
constexpr TextFormat kNameFormat{.size = 3.2f, .align = TextAlign::Center};
constexpr Color kNameColor{1, 0.85f, 0.5f, 1};
constexpr int kNameOrder = 9000;

}  // namespace

void ZARN_GuardSkin::Setup(Handle<ZARN_DirSprite> driver, std::string key, float scale,
                           int battleIndex) {
    ds = driver;
    visual = std::move(key);
    scaleMul = scale;
    simIndex = battleIndex;
    logs_ = GuardLog();
    if (ds) {
        ds->SetLoop(SpriteAction::kStand);
    }
}

void ZARN_GuardSkin::Attack(Vec3 target) {
    if (!ds) {
        return;
    }
    ds->FaceScreen(target - ds->GetNode()->Position());
    ds->PlayOnce(SpriteAction::kAttack);
    attackT_ = kAttackSeconds;
}

void ZARN_GuardSkin::Label(std::string_view text) {
    if (text.empty() || !ds) {
        return;
    }
    // Hangs beside the figure, not under it, so it does not inherit the figure's motion and
    // `Follow` has to place it.
    const Handle<Node> node = Node::Create("~ZARN_Name", ds->GetNode()->Parent());
    node->SetLocalScale(kNameScale);
    node->Add<Untranslated>();
    label_ = node->Add<WorldText>(Literal(text), kNameFormat);
    label_->SetFont(Kit::Font());
    label_->color = kNameColor;
    label_->sortingOrder = kNameOrder;
}

void ZARN_GuardSkin::LateUpdate() {
    if (attackT_ > 0) {
        attackT_ -= Time::Delta();
    }
    const std::shared_ptr<Battle> battle = Stage::RunningBattle();
    // A guard's index of -1 is out of range, so he is not moved here.
    if (battle && ds && InRange(simIndex, battle->_buildings)) {
        Follow(battle->_buildings[simIndex]);
    }
    // Comes after `Follow`, so that the bar gets this frame's place.
    if (ds && placeHealthBar) {
        placeHealthBar(ds->GetNode()->Position() + kUp * kHealthBarHeight);
    }
}

void ZARN_GuardSkin::Path::NoteStep(Vec3 sim) {
    const Vec3 step = sim - lastSim;
    // The limit is a squared length, so it stands for a step of 0.00001. Returning early leaves
    // `lastSimT` to age, which is what ends the walk in `Follow`.
    if (LengthSquared(step) < kNoStepSquared) {
        return;
    }
    simStep = Length(step);
    // A step of 0.01 or less still renews the place and time, but keeps the old direction.
    if (simStep > MOVE_EPS) {
        simDir = step;
    }
    lastSim = sim;
    lastSimT = Time::Now();
}

void ZARN_GuardSkin::Follow(const Sim::Building& master) {
    const Handle<Node> figure = ds->GetNode();
    const Vec3 sim = Stage::SimToWorld(master.worldCenterPosition);
    if (!path_) {
        // The offset is taken from the building's home, not its present centre. A figure 0.3 above
        // its home keeps 0.3, even if the building has already walked off by the first call.
        path_ = Path{.simOffset = figure->Position() - Stage::SimToWorld(master.zarnHome),
                     .smooth = figure->Position(),
                     .lastSim = sim};
    }
    Path& path = *path_;
    path.NoteStep(sim);

    // Kept because the figure moves by the difference alone: smoothing from 1.00 to 1.08 shifts it
    // by 0.08, wherever it stands.
    const Vec3 before = path.smooth;
    const Vec3 goal = path.walk.Follow(sim, Time::Delta(), Data::battleFrameRate) + path.simOffset +
                      positionOffset;
    path.smooth = Lerp(before, goal, ClosingShare(kFollowRate, Time::Delta()));
    // By its step only: a skill may be holding the figure off its place.
    figure->SetPosition(figure->Position() + path.smooth - before);
    if (label_) {
        label_->GetNode()->SetPosition(path.smooth + kUp * kNameHeight);
    }
    if (logs_) {
        LogPlace(sim, master.zarnMoving, Distance(before, path.smooth));
    }

    // The simulation moves in steps, and frames between two of them see no change. Walking on for
    // 0.2 s bridges these gaps, where the figure would otherwise flicker between walking and
    // standing.
    if (master.zarnMoving && path.simStep > MOVE_EPS && Time::Now() - path.lastSimT < kWalksOnFor) {
        ds->FaceScreen(path.simDir);
        ds->SetLoop(SpriteAction::kWalk);
    } else if (attackT_ <= 0) {
        ds->SetLoop(SpriteAction::kStand);
    }
}

void ZARN_GuardSkin::LogPlace(Vec3 sim, bool isMoving, float distance) const {
    const auto fine = [](float value) { return Format::Number(value, "0.000"); };
    Log::Info("[ZARN_GUARDLOG] f={} t={} sim={},{} mov={} drawn={},{} d={} dir={} atk={}",
              Time::FrameCount(), fine(Time::Now()), fine(sim.x), fine(sim.y), isMoving ? 1 : 0,
              fine(path_->smooth.x), fine(path_->smooth.y), Format::Number(distance, "0.0000"),
              Dir(), Format::Number(attackT_, "0.00"));
}

}  // namespace Orvessa::Keepwright
