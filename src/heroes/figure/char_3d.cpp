/*
 * Puts 3D hero figures onto unit nodes and runs their frames. Attach, AttachRemote and AttachCode
 * differ in how they choose a model and in what they refuse; all then go through Build, which adds
 * the component, gives it a rig and hides the driver's sprite last, so the sprite stays visible
 * when a build fails. Prewarm sends a throwaway node down the same path, far out of view.
 */
#include "heroes/figure/char_3d.hpp"

#include "core/log.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "heroes/figure/hero_models.hpp"
#include "launch/option.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Other players' heroes have 3D figures too.
constexpr OnUnlessZero ShowsOthers{"-zarnremote3d"};

/// Loads the hero's model before the first battle.
constexpr OnUnlessZero LoadsAhead{"-zarnheroprewarm"};

}  // namespace

Handle<ZARN_Char3D> ZARN_Char3D::Attach(Handle<Node> host, Handle<ZARN_DirSprite> driver,
                                        float mul) {
    const std::string code = SectCode();
    if (!Load(code)) {
        Log::Warning("[ZARN3D] thieu {}", RES(code));
        return {};
    }
    return Build(host, {.code = code, .driver = driver, .scaleMul = mul});
}

Handle<ZARN_Char3D> ZARN_Char3D::AttachRemote(Handle<Node> host, Handle<ZARN_DirSprite> driver,
                                              float mul, const std::string& sectId,
                                              const std::string& visual, const std::string& route) {
    if (!On() || !SECTPROD() || !ShowsOthers()) {
        return {};
    }
    const std::string code = SectOf(sectId, route);
    // An empty code is accepted only for SECT_01, and then only with the native and modular
    // switches on.
    if (code.empty() && !(sectId == "SECT_01" && NATIVE() && MODULAR(code))) {
        return {};
    }
    const Handle<ZARN_Char3D> figure = Build(
        host,
        {.code = code, .isInstance = true, .visual = visual, .driver = driver, .scaleMul = mul});
    if (figure) {
        Log::Info("[ZARN3D] REMOTE hero 3D sect={} code={} visual={}", sectId, code, visual);
    }
    return figure;
}

Handle<ZARN_Char3D> ZARN_Char3D::AttachCode(Handle<Node> host, float mul, const std::string& code,
                                            const std::string& visual) {
    if (!On() || !SECTPROD() || !SectHas(code)) {
        return {};
    }
    return Build(host, {.code = code, .isInstance = true, .visual = visual, .scaleMul = mul});
}

Steps ZARN_Char3D::Prewarm() {
    const auto state = ZARN_SliceClient::state;
    if (!On() || !LoadsAhead() || !state || !HasModelFor(state->sectId)) {
        co_return;
    }
    // Attach does its work in one go and holds up its frame, so it is kept apart from the frame in
    // which the caller started this.
    co_await NextFrame();

    const float started = Time::Real();
    const Handle<Node> stand = Node::Create("~ZARN3D_Prewarm");
    stand->SetPosition({-30000, -30000, 0});
    Handle<ZARN_Char3D> figure;
    // A failed trial build is only logged. The figure then stays empty, and the stand is removed
    // below.
    try {
        figure = Attach(stand, /*driver=*/{});
    } catch (const std::exception& failure) {
        Log::Warning("[ZARN3D] PREWARM loi {} {}", TypeName(typeid(failure)), failure.what());
    }
    Log::Info("[ZARN3D] PREWARM dung nhap tuong 3D {} ms (luc man che)",
              ToInt((Time::Real() - started) * 1000));

    if (!figure) {
        stand->Destroy();
        co_return;
    }
    // It sees itself out, so it goes even when the caller's steps end early.
    figure->Run([stand]() -> Steps {
        co_await NextFrame();
        co_await NextFrame();
        stand->Destroy();
    });
}

std::vector<Handle<ZARN_Char3D>> ZARN_Char3D::All() {
    return FindAll<ZARN_Char3D>(Inactive::Include);
}

Handle<ZARN_Char3D> ZARN_Char3D::Build(Handle<Node> host, const HeroRecipe& recipe) {
    const Ref<Model> source = Load(recipe.code);
    if (!source) {
        return {};
    }
    // The component comes before its rig, because the rig is built with a handle to it.
    const Handle<ZARN_Char3D> figure = host->Add<ZARN_Char3D>(recipe.isInstance);
    try {
        // If this throws, rig_ is still null and LateUpdate would dereference it, so the component
        // has to go at once and not at some later point.
        figure->rig_ = std::make_unique<HeroRig>(figure, recipe, *source);
    } catch (...) {
        // Nobody may meet half a figure.
        figure->DestroyNow();
        throw;
    }
    // The driver is optional: AttachCode passes none.
    if (recipe.driver && recipe.driver->Renderer()) {
        recipe.driver->Renderer()->SetEnabled(false);
    }
    return figure;
}

void ZARN_Char3D::LateUpdate() {
    // After HeroCorpse has taken the model and room, the component may still be on the unit, but
    // it must not run frames.
    if (rig_->IsAlive()) {
        RunHeroFrame(*rig_);
    }
}

}  // namespace Orvessa::Keepwright
