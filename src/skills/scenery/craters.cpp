#include "skills/scenery/craters.hpp"

#include <deque>

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/primitives.hpp"
#include "engine/scene/time.hpp"
#include "services/resources/res.hpp"
#include "skills/quads/quad.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr int kMostCraters = 30;

std::deque<Handle<Node>> craters;  ///< oldest first

class CraterFade : public Component {
public:
    explicit CraterFade(float seconds) : life(seconds) {}

private:
    void Update() override {
        constexpr float kFadeIn = 0.15f;
        constexpr float kFadeOutShare = 0.35f;
        t += Time::Delta();
        const float alpha = t < kFadeIn ? t / kFadeIn : (life - t) / (kFadeOutShare * life);
        GetNode()->Get<MeshRenderer>()->color.a = Clamp01(alpha);
        if (t >= life) {
            GetNode()->Destroy();
        }
    }

    float life;
    float t = 0;
};

/// Null while the picture is missing; it is looked for again at each call.
const Ref<Material>& CraterMaterial() {
    static Ref<Material> craterM;
    if (!craterM) {
        if (const auto picture = ZARN_Res::Load<Texture>("ZARN_BENCH/TL_CRATER")) {
            craterM = std::make_shared<Material>(
                ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxTexAlpha"), "TL_CRATER");
            craterM->SetMainTexture(picture);
        } else {
            Log::Warning("[TLWOW] thieu TL_CRATER");
        }
    }
    return craterM;
}

}  // namespace

void Crater(Vec3 at, float diameter, float life) {
    constexpr float kLift = 0.02f;
    const Ref<Material>& material = CraterMaterial();
    if (!material) {
        return;
    }
    const Handle<Node> city = ZARN_W3DCity::Root();
    const Handle<Node> node = Node::Create("~TLW_crater", city);
    node->SetLayer(ZARN_World3D::LAYER);
    node->SetPosition({at.x, kLift, at.z});
    node->SetRotation(Euler(90, kAnyAngle(), 0));
    node->SetLocalScale(diameter);
    node->Add<MeshRenderer>(Primitives::Quad(), material)->color.a = 0;
    node->Add<CraterFade>(life);

    craters.push_back(node);
    Log::Info("[TLWOW] ho lun tai ({}, {}, {}) | cha {} | song {}", Format::Number(at.x, "0.0"),
              Format::Number(at.y, "0.0"), Format::Number(at.z, "0.0"),
              city ? city->Name() : "GOC (khong thanh 3D)", craters.size());
    if (Count(craters) > kMostCraters) {
        if (craters.front()) {
            craters.front()->Destroy();
        }
        craters.pop_front();
    }
}

void ClearGroundMarks() {
    for (const Handle<Node>& crater : craters) {
        if (crater) {
            crater->Destroy();
        }
    }
    craters.clear();
}

}  // namespace Orvessa::Keepwright::Skills
