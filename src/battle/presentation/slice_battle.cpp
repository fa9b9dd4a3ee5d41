/*
 * Prepares the presentation when a battle or a replay comes on show, and winds it down afterwards.
 * Both paths hook the effect handlers into the simulation's callbacks, dress the defenders and fit
 * the camera to the buildings that can be attacked; a live battle also resets the tally, warms up
 * effects and starts the weather. The client's `inPve` flag travels through here: a battle that is
 * not a quest clears it on display, and closing the battle reads and clears it to decide whether
 * fresh state is requested.
 */
#include "battle/presentation/slice_battle.hpp"

#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "battle/hooks.hpp"
#include "battle/presentation/boss_warnings.hpp"
#include "battle/presentation/check_logs.hpp"
#include "battle/presentation/figures.hpp"
#include "battle/presentation/hero_hits.hpp"
#include "battle/presentation/shots.hpp"
#include "battle/screen/bar_look.hpp"
#include "battle/screen/ui_battle.hpp"
#include "effects/flat/kim_reflect_fx.hpp"
#include "effects/numbers/damage_feedback.hpp"
#include "effects/numbers/float_text.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "heroes/figure/char_3d.hpp"
#include "home/weather/weather.hpp"
#include "services/audio/music.hpp"
#include "session/slice_client.hpp"
#include "stage/battle_on_show.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Int2 kStrongholdFocus{22, 16};
constexpr float kStrongholdZoom = 3.6f;

void Listen(Battle& battle) {
    // Dropped first, so that a new battle or replay does not start with the master of the one
    // before.
    ZARN_SliceBattle::masterSkin = {};
    battle.callbacks.heroHitCallback = HeroHits::OnHeroHit;
    battle.callbacks.masterSkillCallback = SkillSprites::OnMasterSkill;
    battle.callbacks.zarnSlamCallback = BossWarnings::OnSlam;
    battle.callbacks.zarnCanCallback = BossWarnings::OnCan;
    battle.callbacks.zarnUltCallback = BossWarnings::OnUlt;
    battle.callbacks.reflectCallback = ZARN_KimReflectFx::OnReflect;
}

void FrameStronghold(const UI_Battle& screen) {
    screen.loot._winTrophiesText->SetText("0");
    screen.loot._looseTrophiesText->SetText("0");
    const Vec3 middle =
        UI_Main::instanse->_grid->GetCenterPosition(kStrongholdFocus.x, kStrongholdFocus.y, 1, 1);
    CameraController::instanse->FocusCamera(middle, kStrongholdZoom);
}

/// All that can be attacked, on the screen's plane. Trees may stand far from the town.
Rect TownArea(const BattleField& field) {
    const BuildGrid& grid = *UI_Main::instanse->_grid;
    // Inverted on purpose, so that the first corner replaces both bounds. The rectangle means
    // something only if at least one building can be attacked.
    Vec2 least{std::numeric_limits<float>::max()};
    Vec2 most{std::numeric_limits<float>::lowest()};
    for (const BuildingOnGrid& shown : field.buildingsOnGrid) {
        if (!Battle::IsBuildingCanBeAttacked(shown.building->id)) {
            continue;
        }
        const Footprint place = shown.building->GetFootprint();
        // All four corners count, because the grid's axes need not run parallel to the screen's;
        // two opposite corners could then miss the outermost points.
        for (const Int2 corner : {Int2(0, 0), Int2(place.columns, 0), Int2(0, place.rows),
                                  Int2(place.columns, place.rows)}) {
            const Vec2 at = grid.CellToWorld(place.x + corner.x, place.y + corner.y);
            least = glm::min(least, at);
            most = glm::max(most, at);
        }
    }
    return Rect::Between(least, most);
}

struct View {
    Vec3 centre;
    float zoom = 0;
};

/// The area with some ground around it, raised by a share of the zoom.
View ViewOf(const Rect& area, float groundAround, float rise) {
    // Half of what the view must span in height, where a wide area counts by its width over the
    // aspect. An area 20 wide and 8 high at an aspect of 2 gives max(8, 10) / 2 = 5, and 4 of
    // ground around make it 9.
    const float zoom =
        std::max(area.height, area.width / Camera::Main()->Aspect()) / 2 + groundAround;
    // Lowering the centre lifts the area on the screen. With a zoom of 9 and a rise of 0.08 the
    // centre goes down by 0.72; a negative rise moves it up instead.
    return {.centre = Vec3(area.Center() - Vec2(0, rise * zoom), 0), .zoom = zoom};
}

/// Troops are put down around the town, so that ground has to be in view, too.
void ShowWholeTown(const UI_Battle& screen) {
    constexpr float kGroundAround = 4;
    constexpr float kRise = 0.08f;  // the cards hide more than the clock
    const View view = ViewOf(TownArea(screen.field), kGroundAround, kRise);
    CameraController::instanse->FocusCamera(view.centre, view.zoom);
}

}  // namespace

void ZARN_SliceBattle::Install() {
    using namespace RaidLayers;
    // Names the hook points this presentation calls into, such as `probeHero`, which runs when a
    // hero arrives.
    Hooks::Declare({&probeHero, &overrideHeroSkill, &probeHeroAttacked});
    HeroHits::Install();
    // A battle's controls lie where messages usually show, and so do the buttons of the result.
    Stage::battleShown.Connect([] { ToastLine::MoveTo(ToastLine::Place::UnderCalls); });
    Stage::RaidEvents::resultArrived.Connect(
        [](const auto&) { ToastLine::MoveTo(ToastLine::Place::Foot); });
    // Puts messages back in their usual place and lets go of the master, whose building belongs to
    // the field that closes.
    Stage::battleClosed.Connect([] {
        ToastLine::MoveTo(ToastLine::Place::NearBottom);
        masterSkin = {};
    });
}

bool ZARN_SliceBattle::IsPve() {
    return ZARN_SliceClient::inPve;
}

void ZARN_SliceBattle::OnBattleDisplayed(UI_Battle& screen, Data::BattleType type) {
    constexpr int kPrewarmedTexts = 24;
    // Reset before the callbacks are hooked up, since `OnMasterSkill` counts into it. This also
    // rearms the war cry of the first troop.
    tally = {};
    Listen(*screen.field.battle);
    // Set here and not in `Listen`, so a replay does not get it from this code.
    screen.field.battle->callbacks.zarnDotTickCallback = ZARN_DamageFeedback::OnDotTick;
    ZARN_DamageFeedback::ResetBattle();
    ZARN_FloatText::Prewarm(kPrewarmedTexts);

    BarDecoration::DecorateBar(screen.bar.units);
    screen.Run(screen.barFit.FitBarLater());
    screen.Run(ZARN_Char3D::Prewarm());
    ZARN_Weather::Begin(/*battle=*/true);
    ZARN_MusicDuck::Ensure();
    // A quest leaves `inPve` as it finds it. Any other type clears it, or a flag left over from
    // earlier would make `OnBattleClosed` ask for state after an ordinary raid.
    if (type == Data::BattleType::quest) {
        FrameStronghold(screen);
    } else {
        ZARN_SliceClient::inPve = false;
        ShowWholeTown(screen);
    }
    DefenderFigures::DecorateAll(screen.field.buildingsOnGrid);
}

void ZARN_SliceBattle::OnReplayDisplayed(const BattleField& field, std::optional<Int2> landing) {
    Listen(*field.battle);
    ++totals.replays;
    CheckLogs::LogReplay(field.buildingsOnGrid);
    DefenderFigures::DecorateAll(field.buildingsOnGrid);

    constexpr float kGroundAround = 1;
    constexpr float kRise = -0.12f;  // only the clock hides some of it
    Rect area = TownArea(field);
    // The area is stretched to take in the landing cell, which may lie well outside the town. A
    // cell already inside changes nothing.
    if (landing) {
        const Vec2 at = UI_Main::instanse->_grid->GetCenterPosition(landing->x, landing->y, 1, 1);
        area = Rect::Between(glm::min(area.Min(), at), glm::max(area.Max(), at));
    }
    const View view = ViewOf(area, kGroundAround, kRise);
    CameraController::instanse->CutTo(view.centre, view.zoom);
}

void ZARN_SliceBattle::OnBattleClosed() {
    ZARN_Weather::End();
    // Read and cleared in one step, so a second close does not send the request again.
    if (std::exchange(ZARN_SliceClient::inPve, false)) {
        ZARN_SliceClient::RequestState();
    }
}

// Empty both when no node has the id and when the node carries no building.
Handle<Building> ZARN_SliceBattle::FindBuilding(std::int64_t id) {
    const Handle<Node> node = Stage::BuildingNode(id);
    return node ? node->Get<Building>() : Handle<Building>();
}

void ZARN_SliceBattle::HideRenderers(Handle<Node> root) {
    // Inactive nodes are included, so that art which is switched on later stays hidden as well.
    // Renderers are disabled, not destroyed, and kinds other than sprites and meshes are left
    // alone. Whatever is added before this call needs the name prefix on its own node to stay
    // visible.
    for (const Handle<Renderer>& renderer : root->GetAllInTree<Renderer>(Inactive::Include)) {
        const bool isArt = renderer.As<SpriteRenderer>() || renderer.As<MeshRenderer>();
        if (isArt && !renderer->GetNode()->Name().starts_with("~ZARN")) {
            renderer->SetEnabled(false);
        }
    }
}

}  // namespace Orvessa::Keepwright
