/*
 * Turns the order that `SceneChoice` gives for a frame into a scene that is kept, built or
 * destroyed, and hides the change behind a loading cover. `Update` drops a lost scene, asks for
 * the order, carries it out and then marks the battle or home screen as attended to. `LateUpdate`
 * holds the cover for as long as the built scene does not fit the screen, then lets the scene
 * follow the main camera. The two cover checks complement each other: `Unattended` compares the
 * screen with those marks, `Pending` with the scene itself.
 */
#include "world3d/scene/world_director.hpp"

#include "base/home/ui_main.hpp"
#include "core/log.hpp"
#include "engine/input/input.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "services/language/i18n_runner.hpp"
#include "services/patch/patch_screen.hpp"
#include "session/account/login.hpp"
#include "session/start/start_loading.hpp"
#include "sprites/temp_art.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/room.hpp"
#include "stage/stage.hpp"
#include "ui/dialogs/conn_dialog.hpp"
#include "ui/dialogs/message_box.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/post.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Logs the memory before and after each scene.
constexpr OnWhenOne CountsMemory{"-zarnmemcount"};

/// For comparisons, the 3D view and the flat one take turns of so many seconds.
constexpr NumberOption TurnSeconds{"-zarnw3dab"};

using Work = SceneOrder::Work;
using Reason = LoadingCover::Reason;

// The steps are differences between neighbouring cells, so the origin drops out: with cell (0, 0)
// at (2, 3) and cell (1, 0) at (3, 3.5), `stepX` is (1, 0.5). A main camera must exist.
WorldMapping MappingOf(const BuildGrid& grid) {
    const Vec3 origin = grid.CellToWorld(0, 0);
    return WorldMapping::Of({.origin = origin,
                             .stepX = grid.CellToWorld(1, 0) - origin,
                             .stepY = grid.CellToWorld(0, 1) - origin,
                             .worldPerPixel = ZARN_TempArt::WorldPerPx(),
                             .cameraZ = Camera::Main()->GetNode()->Position().z});
}

bool BattleUp() {
    return Stage::IsShowing(Stage::View::Battle);
}

/// A room with a scene of its own hides the town.
bool IsAway() {
    return Stage::room.isOpen && !Stage::room.inWorld;
}

/// A question or a failure is on show, which the cover must not hide.
bool PlayerIsAsked() {
    return ZARN_Login::IsOpen() || ZARN_ConnDialog::IsOpen() || MessageBox::isActive() ||
           FindFirst<PatchScreen>() || FindFirst<LanguageChooser>();
}

std::optional<Reason> UnlessAsked(std::optional<Reason> reason) {
    return reason && !PlayerIsAsked() ? reason : std::nullopt;
}

}  // namespace

void WorldDirector::Update() {
    // The engine's scene took the root with it. The object has to go before `choice_` is asked, or
    // `built` would be true for a scene that is no longer there.
    if (scene_ && scene_->IsLost()) {
        Clear();
    }
    // Must come before `Attend`, which marks a new battle or home screen as done and would leave
    // nothing to report here.
    cover_.Want(UnlessAsked(Unattended()));

    const SceneOrder order = choice_.Choose({.built = bool(scene_),
                                             .homeMode = scene_ && scene_->homeMode,
                                             .hasSites = !ZARN_W3DCity::Sites().empty()});
    if (order.work == Work::Clear) {
        Clear();
    } else if (order.work == Work::Build) {
        if (order.comesHome) {
            // The first frame has only the new ground, and still the other town's sprites.
            cover_.Hold(UnlessAsked(Reason::Home));
        }
        Build(*order.kind);
    }
    // Holds in frames without work too, as long as a town is on show. The calls below use `scene_`
    // unchecked, so an order may name a kind only when a scene stands.
    if (order.kind) {
        Attend(*order.kind);
        ReadViewSwitches();
    }
}

void WorldDirector::LateUpdate() {
    if (!Stage::room.prototypeRuns) {
        cover_.Hold(UnlessAsked(Pending()));
        cover_.Draw();
    }
    // `Scene()` tests for loss once more, since the engine's scene may have gone after `Update`.
    if (WorldScene* scene = Scene()) {
        scene->Follow();
        if (!scene->homeMode) {
            // Measured after `Follow`, when the 3D camera has this frame's view.
            alignment_.Measure(*scene);
        }
    }
}

void WorldDirector::Clear() {
    scene_.reset();
    ZARN_Post::Disable();
}

void WorldDirector::Build(SceneKind kind) {
    const bool home = kind == SceneKind::Home;
    // Destroyed before the new one is made: its destructor clears the city and the shadows, which
    // scenes share, and gives the main camera back.
    scene_.reset();
    if (CountsMemory()) {
        memory_.Take(home);
    }

    // Battles and replays are placed by the home screen's grid as well, so `UI_Main` must exist
    // for every kind.
    const BuildGrid& grid = *UI_Main::instanse->_grid;
    mapping_ = MappingOf(grid);
    LogMapping(mapping_, grid);
    // The city and the weather already ask for the scene while it is being filled.
    scene_ = std::make_unique<WorldScene>(mapping_, home);
    scene_->Fill(SceneChoice::BuildingsOf(kind), groundCache_);

    if (home) {
        Log::Info("[W3D] NHA dung lai theo du lieu (chu ky {})", choice_.builtFor);
    } else if (kind == SceneKind::Replay) {
        Log::Info("[W3D] TRAN PHAT LAI dung 3D ({} cong trinh)", Stage::Buildings().size());
    }
}

// Sets the marks that `Unattended` reads: a new battle serial or another `UI_Main` object differs
// from them and calls for the cover again. A replay leaves both as they are.
void WorldDirector::Attend(SceneKind kind) {
    switch (kind) {
        case SceneKind::Battle:
            coverBattleDone = Stage::battleSerial();
            break;
        case SceneKind::Replay:
            replay_.Attend(*scene_, choice_.replaySerial);
            replayDiagnosis_.Tick();
            break;
        case SceneKind::Home:
            coverHomeDone = UI_Main::instanse.Id();
            homeDiagnosis_.Tick();
            break;
    }
}

void WorldDirector::ReadViewSwitches() {
    if (Input::Pressed(Key::F3)) {
        scene_->SetShow(!scene_->Shown());
    }
    if (Input::Pressed(Key::F4)) {
        scene_->SetOverlay(!scene_->OverlayOn());
    }

    const float period = TurnSeconds();
    if (period == 0) {
        return;
    }
    const float turns = Time::Now() / period;
    // With a period of 5, second 12 gives 2.4, cut to 2, which is even and means 3D; second 17
    // gives 3, the flat view. A quotient that is not finite counts as 3D and is never cast. While
    // turns are on, they overrule F3 in the same frame.
    const bool wanted = !std::isfinite(turns) || ToInt(turns) % 2 == 0;
    // Called on a change only, because `SetShow` writes to the log and restarts the census delay.
    if (wanted != scene_->Shown()) {
        scene_->SetShow(wanted);
    }
}

std::optional<Reason> WorldDirector::Unattended() const {
    if (BattleUp()) {
        const bool waits = ZARN_World3D::On() && coverBattleDone != Stage::battleSerial();
        return waits ? std::optional(Reason::Battle) : std::nullopt;
    }
    if (!ZARN_World3D::HomeOn() || IsAway()) {
        return std::nullopt;
    }
    const Handle<StartLoading> loader = StartLoading::instanse;
    if (loader && loader->IsActive() && !loader->ZarnNeedsInput()) {
        // A loader that needs input is passed over, and the home screen is then judged by the
        // check below.
        return Reason::Loading;
    }
    const bool waits = UI_Main::instanse && UI_Main::instanse.Id() != coverHomeDone;
    return waits ? std::optional(Reason::Home) : std::nullopt;
}

std::optional<Reason> WorldDirector::Pending() const {
    const bool hasHome = scene_ && scene_->homeMode;
    if (BattleUp()) {
        // `builtFor` may also hold a home signature, which could equal a serial by chance, so a
        // home scene is ruled out first.
        const bool fits = scene_ && !hasHome && choice_.builtFor == Stage::battleSerial();
        return ZARN_World3D::On() && !fits ? std::optional(Reason::Battle) : std::nullopt;
    }
    if (Stage::room.arenaPending) {
        return Reason::Arena;
    }
    const bool homeUp = UI_Main::instanse && UI_Main::instanse->isActive();
    // Even a home scene that stands keeps the cover up while `homeWait` is set.
    const bool waits =
        homeUp && !IsAway() && ZARN_World3D::HomeOn() && (!hasHome || choice_.homeWait);
    return waits ? std::optional(Reason::Home) : std::nullopt;
}

}  // namespace Orvessa::Keepwright
