/*
 * Lays flat pictures on the ground as marks, a round hole or a hand print, and lets each fade by
 * itself. Crater and HandPrint pass a place, size, heading and life to their own Prints, which
 * loads its material on first use, creates a node under the city's root and gives it a CraterFade.
 * From then on the node goes when its fade runs out, when newer marks push it out of the queue, or
 * when ClearGroundMarks removes it.
 */
#include "skills/scenery/craters.hpp"

#include <algorithm>
#include <deque>

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/math/directions.hpp"
#include "engine/render/assets/primitives.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/time.hpp"
#include "services/resources/res.hpp"
#include "skills/quads/quad.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

class CraterFade : public Component {
public:
    explicit CraterFade(float seconds) : life(seconds) {}

private:
    void Update() override {
        constexpr float kFadeIn = 0.15f;
        constexpr float kFadeOutShare = 0.35f;
        t += Time::Delta();
        // With a life of 2 the alpha climbs to 1 in 0.15 s, then follows (2 - t) / 0.7. That stays
        // above 1 until t is 1.3 and is clamped, so the mark holds fully visible and fades over
        // its last 0.7 s.
        const float alpha = t < kFadeIn ? t / kFadeIn : (life - t) / (kFadeOutShare * life);
        GetNode()->Get<MeshRenderer>()->color.a = Clamp01(alpha);
        if (t >= life) {
            GetNode()->Destroy();
        }
    }

    float life;
    float t = 0;
};

/// Decals with one picture, of which only the newest are kept.
class Prints {
public:
    Prints(std::string name, std::size_t most) : name_(std::move(name)), most_(most) {}

    /// False while the picture is missing; it is looked for again at each call.
    bool Leave(Vec3 at, float size, float turn, float life) {
        constexpr float kLift = 0.02f;
        const Ref<Material>& material = FindMaterial();
        if (!material) {
            return false;
        }
        const Handle<Node> node = Node::Create("~TLW_" + name_, ZARN_W3DCity::Root());
        node->SetLayer(ZARN_World3D::LAYER);
        node->SetPosition({at.x, kLift, at.z});
        node->SetRotation(Euler(90, turn, 0));
        node->SetLocalScale(size);
        // Starts invisible, because the fade sets the alpha only from its first Update on;
        // otherwise the mark could flash up at full strength.
        node->Add<MeshRenderer>(Primitives::Quad(), material)->color.a = 0;
        node->Add<CraterFade>(life);
        prints_.push_back(node);
        // Each call adds one print, so taking away one is enough to stay within the limit.
        if (prints_.size() > most_) {
            Remove(prints_.front());
            prints_.pop_front();
        }
        return true;
    }

    std::size_t Size() const { return prints_.size(); }

    void Clear() {
        std::ranges::for_each(prints_, Remove);
        prints_.clear();
    }

private:
    // The fade may have destroyed the node already while its handle stayed in the queue, so the
    // handle is tested first.
    static void Remove(Handle<Node> print) {
        if (print) {
            print->Destroy();
        }
    }

    const Ref<Material>& FindMaterial() {
        if (!material_) {
            if (const auto picture = ZARN_Res::Load<Texture>("ZARN_BENCH/" + name_)) {
                material_ = std::make_shared<Material>(
                    ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxTexAlpha"), name_);
                material_->SetMainTexture(picture);
            } else {
                Log::Warning("[TLWOW] thieu {}", name_);
            }
        }
        return material_;
    }

    std::string name_;  ///< the picture's
    std::size_t most_;
    Ref<Material> material_;
    std::deque<Handle<Node>> prints_;  ///< oldest first
};

Prints craters("TL_CRATER", /*most=*/30);
Prints handPrints("TL_HANDPRINT", /*most=*/4);

}  // namespace

void Crater(Vec3 at, float diameter, float life) {
    if (craters.Leave(at, diameter, kAnyAngle(), life)) {
        const Handle<Node> city = ZARN_W3DCity::Root();
        Log::Info("[TLWOW] ho lun tai ({}, {}, {}) | cha {} | song {}", Format::Number(at.x, "0.0"),
                  Format::Number(at.y, "0.0"), Format::Number(at.z, "0.0"),
                  city ? city->Name() : "GOC (khong thanh 3D)", craters.Size());
    }
}

void HandPrint(Vec3 at, float size, Vec3 fingers, float life) {
    const float turn = HeadingOf(fingers);
    if (!handPrints.Leave(at, size, turn, life)) {
        Crater(at, 0.8f * size, life);
    }
}

void ClearGroundMarks() {
    craters.Clear();
    handPrints.Clear();
}

}  // namespace Orvessa::Keepwright::Skills
