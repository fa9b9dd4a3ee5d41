/*
 * Gives the rest of the game static access to the one 3D scene. `Boot` makes a persistent
 * component, whose frame callbacks drive the `WorldDirector` that owns the scene and the mapping.
 * The statics reach both through `_i`, and fall back to a neutral answer or do nothing when what
 * they need is absent.
 */
#include "world3d/world_3d.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/registry.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/stage.hpp"
#include "world3d/scene/world_director.hpp"

namespace Orvessa::Keepwright {

ZARN_World3D::ZARN_World3D() : director_(std::make_unique<WorldDirector>()) {}
// Defined here because the header only declares `WorldDirector`, and `unique_ptr` needs the whole
// type to delete it.
ZARN_World3D::~ZARN_World3D() = default;

void ZARN_World3D::Boot() {
    // A repeated call keeps the existing instance. Either option alone is enough to make one.
    if (_i || !(On() || HomeOn())) {
        return;
    }
    _i = CreatePersistent<ZARN_World3D>("~ZARN_World3D");
    Log::Info("[W3D] 3D BAT (chi trinh bay) | tran -zarnworld3d {} | nha -zarnhome3d {}",
              Format::Bool(On()), Format::Bool(HomeOn()));
}

void ZARN_World3D::Update() {
    director_->Update();
}

void ZARN_World3D::LateUpdate() {
    director_->LateUpdate();
}

void ZARN_World3D::OnDestroyed() {
    director_->Clear();
}

WorldScene* ZARN_World3D::Scene() {
    return _i ? _i->director_->Scene() : nullptr;
}

bool ZARN_World3D::Shown() {
    return Scene() && Scene()->Shown();
}

bool ZARN_World3D::InHome() {
    return Scene() && Scene()->homeMode;
}

bool ZARN_World3D::IsUp() {
    return Shown() || InHome();
}

Handle<Camera> ZARN_World3D::Cam3() {
    return Scene() ? Scene()->camera->GetCamera() : nullptr;
}

Handle<Camera> ZARN_World3D::FxCam() {
    return Scene() ? Scene()->effects.GetCamera() : nullptr;
}

std::shared_ptr<Battle> ZARN_World3D::LiveSim() {
    return Stage::IsShowing(Stage::View::Scout) ? nullptr : Stage::LiveBattle();
}

void ZARN_World3D::SetShow(bool on) {
    if (WorldScene* scene = Scene()) {
        scene->SetShow(on);
    }
}

void ZARN_World3D::SetOverlay(bool on) {
    if (WorldScene* scene = Scene()) {
        scene->SetOverlay(on);
    }
}

void ZARN_World3D::FxWant() {
    if (WorldScene* scene = Scene()) {
        scene->effects.Want();
    }
}

void ZARN_World3D::WeatherLight() {
    if (WorldScene* scene = Scene()) {
        scene->lights.ApplyWeather();
    }
}

// The reference can outlive the call even without an instance, since `none` is static.
const WorldMapping& ZARN_World3D::Mapping() {
    static const WorldMapping none;
    return _i ? _i->director_->Mapping() : none;
}

Vec3 ZARN_World3D::To2D(Vec3 point) {
    return _i ? Mapping().To2D(point) : point;
}

std::optional<Vec3> ZARN_World3D::To3D(Vec3 point, float height) {
    if (!Scene()) {
        return std::nullopt;
    }
    // A height other than 0 is taken as given and bypasses the terrain.
    if (height != 0 || !GroundH) {
        return Mapping().To3D(point, height);
    }
    // The terrain may itself map points, and gets flat ground for those.
    GroundHeight terrain = std::exchange(GroundH, nullptr);
    // Stays empty if no ground point is found. While `GroundH` is moved out, a nested `To3D` at
    // height 0 takes the flat branch above instead of recursing into the terrain.
    std::optional<Vec3> settled;
    Guarded([&] { settled = Mapping().OntoGround(point, terrain); });
    GroundH = std::move(terrain);
    return settled;
}

Vec2 ZARN_World3D::ScreenDir(Vec3 direction) {
    // Needs only the instance, unlike `ScreenVec`, which also needs a scene. The fallback keeps x
    // and y and drops z.
    return _i ? Mapping().ScreenDir(direction) : Vec2(direction);
}

Vec3 ZARN_World3D::ScreenVec(float dx, float dy) {
    return Scene() ? Mapping().ScreenVec(dx, dy) : Vec3(dx, dy, 0);
}

Vec3 ZARN_World3D::TowardCam() {
    return Scene() ? Mapping().TowardCam() : Vec3(0.0f);
}

}  // namespace Orvessa::Keepwright
