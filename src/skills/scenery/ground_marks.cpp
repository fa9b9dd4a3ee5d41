/*
 * Leaves two kinds of marks where blows land. WrGround picks a picture by element, lays it as a
 * short-lived quad through LayDecal and, for stronger blows, adds embers, fumes or dust; those
 * quads share one queue, which MakeRoom trims. Crater and HandPrint instead create scene nodes,
 * tilted to the slope, which two Prints queues hold and a CraterFade ends. The two kinds are
 * cleared apart: ClearDecals ends the quads, ClearGroundMarks removes the nodes.
 */
#include "skills/scenery/ground_marks.hpp"

#include <algorithm>
#include <deque>

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/math/directions.hpp"
#include "engine/render/assets/primitives.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/time.hpp"
#include "services/resources/res.hpp"
#include "skills/quads/live_quads.hpp"
#include "skills/scenery/cells.hpp"
#include "skills/toolkit/aim.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/fx_ground.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr int WR_DECAL_MAX = 56;
// Caps the lives that MarkOf gives: a burn of 25 s or a crack of 30 s lasts 14 s, while frost
// keeps its 4 s and water its 9 s.
constexpr float kLongestLife = 14;

std::deque<QuadRef> wrDecals;  ///< oldest first

struct Mark {
    Picture cell;
    float life = 0;
    float from = 0;  ///< its size at first and at last, as shares of the blow's
    float to = 0;
    Color color = kWhite;
};

Mark MarkOf(WorldImpact::El element, float strength) {
    using enum WorldImpact::El;
    switch (element) {
        case HOA:
            return {W_BURN, 25, 0.8f, 1, kWhite.WithAlpha(0.95f)};
        case LOI:
            return {W_BURN, 18, 0.8f, 1, kWhite.WithAlpha(0.7f)};
        case BANG:
            return {W_FROST, 4, 0.5f, 0.7f, {0.75f, 0.9f, 1, 0.55f}};
        case THUY:
            return {W_WET, 9, 0.8f, 1.1f, kWhite.WithAlpha(0.85f)};
        case DOC:
            return {W_POISON, 16, 0.6f, 0.9f, kWhite.WithAlpha(0.9f)};
        case THO:
            // Below full strength this element leaves the same crack as KIM, through the return
            // after the switch.
            if (strength >= 1) {
                return {W_CRATER, 30, 0.7f, 1.15f, kWhite.WithAlpha(0.92f)};
            }
            break;
        case KIM:
            break;
    }
    return {W_CRACK, 30, 0.7f, 0.85f, kWhite.WithAlpha(0.92f)};
}

/// On the ground, up to so many metres away.
Vec3 Near(Vec3 at, float metres, float height) {
    const Vec3 aside = InBall() * metres;
    return {at.x + aside.x, height, at.z + aside.z};
}

/// Beyond the most there may be, the oldest fade away early.
void MakeRoom() {
    constexpr float kFadesFrom = 0.92f;  // of its life
    // Quads that have ended by themselves go first, so that the front of the queue in the loop
    // below is a live one.
    std::erase_if(wrDecals, [](const QuadRef& decal) { return !decal; });
    while (WrActiveDecals() > WR_DECAL_MAX) {
        const QuadRef oldest = wrDecals.front();
        // Moves the age forward, never back: a mark with a life of 14 jumps to 12.88 and has 1.12
        // s left, but one already at 13.5 stays there.
        oldest->t = std::max(oldest->t, kFadesFrom * oldest->life);
        // Once out of the queue the mark no longer counts, though its quad lives on to fade. So
        // each turn lowers the count by one and the loop ends.
        wrDecals.pop_front();
    }
}

void Smoulder(Vec3 at, float size) {
    for (int i = 0; i < 2; ++i) {
        const Vec3 aside = InBall() * (0.35f * SZ() * size);
        LiveQuads::Add(FK::BILL, WR_EMBER,
                       {.at = at + aside + kUp * 0.05f,
                        .life = 4,
                        .size = {0.025f, 0.035f},
                        .color = {1, 0.45f, 0.15f, 0.85f},
                        .fin = 0.1f,
                        .hold = 0.5f});
    }
    LiveQuads::Add(FK::BILL, L_SMOKE,
                   {.at = at + kUp * 0.4f,
                    .life = 3.5f,
                    .size = {0.1f, 0.3f},
                    .color = {0.6f, 0.58f, 0.55f, 0.3f},
                    .alpha = true,
                    .fin = 0.2f,
                    .v = kUp * 0.25f});
}

void Fume(Vec3 at) {
    LiveQuads::Add(FK::BILL, ND_CLOUD,
                   {.at = at + kUp * 0.15f,
                    .life = 2.5f,
                    .size = {0.12f, 0.25f},
                    .color = {0.7f, 1, 0.6f, 0.25f},
                    .alpha = true,
                    .fin = 0.25f,
                    .v = kUp * 0.1f});
}

void Dust(Vec3 at, float strength) {
    for (int i = 0; i < 2; ++i) {
        LiveQuads::Add(FK::BILL, W_DUST,
                       {.at = Near(at, 0.3f, 0.15f),
                        .life = 1.1f,
                        .size = {0.08f, 0.22f * strength},
                        .color = {1, 0.95f, 0.88f, 0.55f},
                        .alpha = true,
                        .fin = 0.1f,
                        .rot = kAnyAngle,
                        .v = kUp * 0.4f + InBall() * 0.3f});
    }
}

/// Straight up from the slope there.
Vec3 UpOfLand(Vec3 at, float radius) {
    const auto rise = [&](Vec3 way) {
        return FxGround::OntoLand(at + way * radius) - FxGround::OntoLand(at - way * radius);
    };
    return Normalized(Cross(rise(kForward), rise(kRight)));
}

class CraterFade : public Component {
public:
    explicit CraterFade(float seconds) : life(seconds) {}

private:
    void Update() override {
        constexpr float kFadeIn = 0.15f;
        constexpr float kFadeOutShare = 0.35f;
        t += Time::Delta();
        // The first branch fades in over 0.15 s. The second exceeds 1 until 65% of the life has
        // passed and is clamped, so a life of 10 holds full until 6.5 s and then fades to 0 at 10
        // s.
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
    Prints(std::string picture, std::string node, std::size_t most, float lift)
        : name_(std::move(picture)), node_(std::move(node)), most_(most), lift_(lift) {}

    /// False while the picture is missing; it is looked for again at each call.
    bool Leave(Vec3 at, float size, float turn, float life) {
        const Ref<Material>& material = FindMaterial();
        if (!material) {
            return false;
        }
        const Handle<Node> node = Node::Create(node_, ZARN_W3DCity::Root());
        node->SetLayer(ZARN_World3D::LAYER);
        node->SetPosition(FxGround::OntoLand({at.x, lift_, at.z}));
        // The right-hand rotation applies first: it lays the quad flat and turns it to its
        // heading, and the left one then tilts it to the slope. Half the size as radius makes the
        // samples span the mark's own width.
        node->SetRotation(FromToRotation(kUp, UpOfLand(at, size / 2)) * Euler(90, turn, 0));
        node->SetLocalScale(size);
        // Invisible until the first Update of the fade, which would otherwise come after a flash
        // at full strength.
        node->Add<MeshRenderer>(Primitives::Quad(), material)->color.a = 0;
        node->Add<CraterFade>(life);
        prints_.push_back(node);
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
    // A print may have faded and destroyed itself while its handle still waits in the queue.
    static void Remove(Handle<Node> print) {
        if (print) {
            print->Destroy();
        }
    }

    const Ref<Material>& FindMaterial() {
        // The material is made once and shared by all prints of this kind; while it is null, each
        // call tries the load again.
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
    std::string node_;  ///< the name of each
    std::size_t most_;
    float lift_;  ///< metres over the ground
    Ref<Material> material_;
    std::deque<Handle<Node>> prints_;  ///< oldest first
};

// The lifts differ, so a hand print over a crater does not share its plane and flicker against it.
// WrGround's marks are lifted higher still, by 0.041.
Prints craters("TL_CRATER", "~TLW_crater", /*most=*/30, /*lift=*/0.02f);
Prints handPrints("TL_HANDPRINT", "~TLW_handprint", /*most=*/4, /*lift=*/0.025f);

}  // namespace

void WrGround(const WorldImpact& impact, float strength, Vec3 at) {
    constexpr float kLift = 0.041f;
    constexpr float kUsualRadius = 0.5f;
    constexpr float kStirs = 0.7f;  // the least strength that raises more than the mark
    if (AtlasSheet::Of(WR_ATLAS) == nullptr) {
        return;
    }
    const float radius = impact.radius > 0 ? impact.radius : kUsualRadius;
    // A strength of 1 gives a factor of 1.1; if radius / SZ() is 0.5, the clamp passes 0.4 and the
    // size is 0.44. The clamp keeps tiny blows visible and wide ones from covering the street: at
    // strength 1.4 the size ends at 1.3 * 0.6 = 0.78.
    const float size = (0.5f * strength + 0.6f) * Clamp(radius / SZ() * 0.8f, 0.12f, 0.6f);
    const Vec3 middle = Near(at, 0.15f, kLift);
    const Mark mark = MarkOf(impact.element, strength);
    LayDecal(mark.cell, {.at = middle,
                         .life = std::min(mark.life, kLongestLife),
                         .size = {mark.from * size, mark.to * size},
                         .color = mark.color.WithAlpha(0.75f * mark.color.a),
                         .alpha = true,
                         .fin = 0.02f,
                         .hold = 0.55f,
                         .rot = kAnyAngle});
    // Light blows, at 0.35, leave the mark alone; from 0.7 on dust rises for every element, and
    // fire and poison add their own.
    if (strength >= kStirs) {
        if (impact.element == WorldImpact::El::HOA) {
            Smoulder(middle, size);
        } else if (impact.element == WorldImpact::El::DOC) {
            Fume(middle);
        }
        Dust(at, strength);
    }
}

void LayDecal(const Picture& picture, const QuadLook& look) {
    // The new mark joins before room is made, so the limit already includes it when LayDecal
    // returns.
    wrDecals.push_back(LiveQuads::Add(FK::GROUND, picture, look));
    ++ZARN_WorldReact::Decals;
    MakeRoom();
}

int WrActiveDecals() {
    return static_cast<int>(
        std::ranges::count_if(wrDecals, [](const QuadRef& decal) { return bool(decal); }));
}

void ClearDecals() {
    for (const QuadRef& decal : wrDecals) {
        if (decal) {
            // Sets the age to the end of the life rather than removing the quad here; the queue
            // then lets go of it.
            decal->t = decal->life;
        }
    }
    wrDecals.clear();
}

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
    // Without the hand's picture a round hole of 80% of the size stands in, so the blow still
    // leaves something.
    if (!handPrints.Leave(at, size, turn, life)) {
        Crater(at, 0.8f * size, life);
    }
}

void ClearGroundMarks() {
    craters.Clear();
    handPrints.Clear();
}

}  // namespace Orvessa::Keepwright::Skills
