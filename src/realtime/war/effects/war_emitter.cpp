/*
 * Puts particles and ground marks into the scene, each on a node of its own from AddNode. An
 * emitter's node is removed by a timer if one is given; AddGroundMark sets no end, so its caller
 * must. AddFadingMark lays a grid of quads over the land through PointOnGround and gives it to a
 * GroundMark, whose colour GroundMarkFade then changes until it destroys the node.
 */
#include "realtime/war/effects/war_emitter.hpp"

#include "engine/render/record/draw_queue.hpp"
#include "engine/scene/time.hpp"
#include "world3d/city/kit_library.hpp"

namespace Orvessa::Keepwright {
namespace {

// `at` is a place in the world: it is set before the node gets its parent, and the world pose is
// kept through that change. Without a parent the node stands alone.
Handle<Node> AddNode(const char* name, Handle<Node> parent, Vec3 at) {
    const Handle<Node> node = Node::Create(name);
    node->SetLayer(KitLibrary::Layer);
    node->SetPosition(at);
    if (parent) {
        node->SetParent(parent, Keep::WorldPose);
    }
    return node;
}

/// A picture that follows the land. As it is no mesh, marks of one kind share a draw.
class GroundMark final : public Renderer {
public:
    /// Quads in the world, around the middle of the picture.
    GroundMark(std::vector<Vertex> quads, Vec3 middle, const Ref<Material>& material)
        : quads_(std::move(quads)), bounds_{.center = middle, .extents = Vec3(0)} {
        materials = {material};
        for (const Vertex& vertex : quads_) {
            // The largest distance on each axis, so the box covers all corners even on a slope:
            // heights from 1 below to 3 above the middle give an extent of 3.
            bounds_.extents = glm::max(bounds_.extents, glm::abs(vertex.position - middle));
        }
    }

    Bounds WorldBounds() const override { return bounds_; }

private:
    void Submit(DrawQueue& queue) override {
        // The count is in quads, so `quads_` must hold whole groups of four.
        const std::span<Vertex> shown = queue.AddQuads({}, quads_.size() / 4);
        for (std::size_t i = 0; i < shown.size(); ++i) {
            shown[i] = quads_[i];
            // Two fades meet here: each corner's own colour carries the shore and the renderer's
            // colour carries the age, so neither overwrites the other.
            shown[i].color = Color32::From(quads_[i].color.ToColor() * color);
        }
    }

    std::vector<Vertex> quads_;
    Bounds bounds_;
};

/// The part of a mark at `uv` of its picture.
Vertex PointOnGround(const WarSpot& spot, const FadingMark& mark, const Quat& turn, Vec2 uv) {
    constexpr float kShore = 0.1f;  // metres over the water, in which the mark ends
    const Vec2 aside = (uv - 0.5f) * mark.side;
    const Vec3 flat = spot.at + turn * Vec3(aside.x, 0, aside.y);
    if (spot.land == nullptr) {
        return {.position = flat + kUp * (mark.above * spot.unit), .uv = uv};
    }
    // The land is asked in the parent's own space, and the lift is added there too, before the way
    // back to the world applies the parent's scale.
    Vec3 place = spot.parent->ToLocal(flat);
    const float ground = spot.land->HeightAt(place.x, place.z);
    // 0 at sea level and 1 from 0.1 m above it, so ground 0.05 m over the water shows the mark at
    // half strength.
    const float dry = InverseLerp(0, kShore, ground - spot.land->SeaLevel);
    place.y = ground + mark.above;
    return {.position = spot.parent->ToWorld(place),
            .uv = uv,
            .color = Color32::From(kWhite.WithAlpha(dry))};
}

/// Shows a mark for most of its life, fades it over the rest, and removes it.
class GroundMarkFade final : public Component {
public:
    GroundMarkFade(float life, float alpha) : life_(life), alpha_(alpha) {}

private:
    // Sets the right alpha before the first update. It needs the node's renderer, which must
    // therefore be added before this component.
    void OnCreated() override { Show(); }

    void Update() override {
        age_ += Time::Delta();
        Show();
        if (age_ >= life_) {
            GetNode()->Destroy();
        }
    }

    void Show() {
        constexpr float kShareShown = 0.6f;
        // A mark with a life of 12 s stays whole until 7.2 s and is half faded at 9.6 s.
        const float faded = InverseLerp(kShareShown * life_, life_, age_);
        GetNode()->Get<Renderer>()->color = kWhite.WithAlpha(alpha_ * (1 - faded));
    }

    float life_;
    float alpha_;
    float age_ = 0;
};

}  // namespace

Handle<ParticleSystem> AddWarEmitter(Handle<Node> parent, Vec3 at, const Ref<Material>& material,
                                     ParticleEffect effect, std::optional<float> seconds) {
    const Handle<Node> node = AddNode("~kvfx", parent, at);
    const auto particles = node->Add<ParticleSystem>(std::move(effect), material);
    particles->Play();
    if (seconds) {
        node->DestroyAfter(*seconds);
    }
    return particles;
}

Handle<SpriteRenderer> AddGroundMark(Handle<Node> parent, Vec3 at, float side, float turn,
                                     const Ref<Material>& material) {
    const Handle<Node> node = AddNode("~kvmark", parent, at);
    node->SetRotation(Euler(90, turn, 0));
    // The node's scale is relative to its parent, so the parent's is divided out: 3 wide under a
    // parent scaled by 0.5 needs a local 6. The floor avoids dividing by zero.
    const float parentScale = parent ? std::max(parent->WorldScale().x, 0.0001f) : 1.0f;
    node->SetLocalScale({side / parentScale, side / parentScale, 1});
    // A sprite, unlike a mesh, shares its draw with the particles around it.
    const Ref<Texture> picture = material->MainTexture();
    // With as many pixels to a unit as the picture is wide, the sprite measures one unit, and the
    // node's scale is its width.
    const auto mark = node->Add<SpriteRenderer>(std::make_shared<Sprite>(
        picture, SpriteOptions{.pixelsPerUnit = static_cast<float>(picture->Width())}));
    mark->materials = {material};
    return mark;
}

void AddFadingMark(const WarSpot& spot, const FadingMark& mark) {
    constexpr float kStep = 0.75f;  // metres: the land's own squares have two
    const Quat turn = Euler(0, Random::Shared().Range(0.0f, 360.0f), 0);
    const auto pointAt = [&](Vec2 uv) { return PointOnGround(spot, mark, turn, uv); };
    // A mark of 4 m gets 6 steps and so up to 36 quads; a small one still gets a single quad.
    const int steps = std::max(CeilToInt(mark.side / spot.unit / kStep), 1);
    std::vector<Vertex> quads;
    for (int row = 0; row < steps; ++row) {
        for (int column = 0; column < steps; ++column) {
            std::array<Vertex, 4> quad;
            std::ranges::transform(kQuadCorners, quad.begin(), [&](Vec2 corner) {
                return pointAt((Vec2(column, row) + corner) / static_cast<float>(steps));
            });
            // One dry corner is enough to keep a quad, as its colour then fades out towards the
            // wet ones.
            if (std::ranges::any_of(quad, [](const Vertex& point) { return point.color.a > 0; })) {
                quads.insert(quads.end(), quad.begin(), quad.end());
            }
        }
    }
    // The mark lies wholly in water, so no node is made for it.
    if (quads.empty()) {
        return;
    }
    const Vec3 middle = pointAt(Vec2(0.5f)).position;
    const Handle<Node> node = AddNode("~kvmark", spot.parent, middle);
    node->Add<GroundMark>(std::move(quads), middle, mark.material);
    node->Add<GroundMarkFade>(mark.life, mark.alpha);
}

}  // namespace Orvessa::Keepwright
