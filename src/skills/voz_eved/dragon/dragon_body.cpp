/*
 * Wraps the skinned model of a dragon and the spine that bends it. The constructor loads the
 * model, finds its spine and hides it; `Show` reveals it, `Fly` poses it along a path, and `Fade`
 * dims it and hides it again. An empty `spine_` marks a dragon that cannot be drawn.
 */
#include "skills/voz_eved/dragon/dragon_body.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// Null without its shader.
const Ref<Material>& DragonMaterial() {
    // Built on the first call and kept, so dragons share one material. A null result is kept as
    // well, and the shader is not tried again.
    static const Ref<Material> cbMat = [] {
        const auto shader = ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxDragonCB");
        const Ref<Material> material =
            shader ? std::make_shared<Material>(shader, "BENCH_CB_DRAGON") : nullptr;
        if (material) {
            material->SetFloat("_Glow", 1);
            material->SetFloat("_Rim", 0.8f);
            if (auto skin = ZARN_Res::Load<Texture>("ZARN_BENCH/CB_DRAGON/CB_DRAGON_basecolor")) {
                material->SetMainTexture(std::move(skin));
            }
        }
        return material;
    }();
    return cbMat;
}

}  // namespace

DragonBody::DragonBody(Seq& fx, DragonDetail detail, float length) {
    const bool isSimple = detail == DragonDetail::Low && HasSk("CB_DRAGON_LOD");
    model_ = MakeSk(fx, isSimple ? "CB_DRAGON_LOD" : "CB_DRAGON", DragonMaterial());
    if (!model_) {
        return;
    }
    // Has to come before any clip or pose, as the spine is measured from the model at rest.
    spine_ = DragonSpine::RestSpine(model_.GetNode(), length);
    if (!spine_) {
        Log::Warning("[BENCH] CB rong: thieu xuong HEAD/ROOT/TAIL8");
    }
    // Also reached without a spine, so a model that cannot be bent stays hidden.
    model_.GetNode()->SetActive(false);
}

void DragonBody::Show() const {
    if (spine_) {
        model_.GetNode()->SetActive(true);
    }
}

void DragonBody::Fly(const FlightPath& path, float sHead, Vec3 flight, float seconds) {
    if (spine_ && model_.GetNode()->ActiveSelf()) {
        model_.Play("FLY", seconds, /*loops=*/true);
        // Comes after the clip, so that the bend along the path is applied last.
        spine_->PoseSpine(path, sHead, flight);
    }
}

std::string DragonBody::Describe() const {
    const Handle<Node> node = model_.GetNode();
    const Bounds box = node->GetInTree<Renderer>()->WorldBounds();
    return fmt::format("sc {} bounds {} tam {} goc {}",
                       Format::Number(node->LocalScale().x, "0.000"),
                       Format::Vector(box.Size(), "0.0"), Format::Vector(box.center, "0.0"),
                       Format::Vector(node->FindDeep("ROOT")->Position(), "0.0"));
}

void DragonBody::Fade(float fade, float burst) const {
    if (!spine_) {
        return;
    }
    if (fade <= 0) {
        // From here on `Fly` does nothing until `Show` is called again.
        model_.GetNode()->SetActive(false);
    }
    model_.Set("_Fade", fade);
    model_.Set("_Burst", burst);
}

}  // namespace Orvessa::Keepwright::Skills
