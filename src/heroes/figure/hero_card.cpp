/*
 * Draws the hero's filmed picture on a quad under the unit's node, with a soft shadow and, where
 * settings allow, a cast one made from the same picture. In a frame `Lunge` moves the drawn offset
 * first, then `Place` puts the quad there and sorts the shadows by it. `HandOver` ends this: the
 * quad then belongs to the corpse, and `Place` must not be called again.
 */
#include "heroes/figure/hero_card.hpp"

#include <utility>

#include "engine/render/primitives.hpp"
#include "figures/figure_view.hpp"
#include "services/look/quality_jump.hpp"
#include "services/resources/res.hpp"
#include "sprites/temp_art.hpp"
#include "world3d/city/planar_shadow.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kShadowMetres = 0.95f;
constexpr Color kShadowColor{0, 0, 0, 0.42f};
constexpr Color kCastColor{0.05f, 0.04f, 0.06f, 0.42f};
constexpr float kLongestLunge = 3;
constexpr float kLungeSpeed = 10;  ///< world units a second

/// The picture, of side 1, laid on the ground with its feet at the origin.
const Ref<Mesh>& LyingQuad() {
    static const Ref<Mesh> mesh = [] {
        // This is a copy, so the shared quad keeps its corners. Adding 0.5 counts a corner from
        // the picture's lower left; what lies above the feet is then laid along `kLyingUp`.
        MeshData data = Primitives::Quad()->Data();
        for (Vec3& corner : data.positions) {
            const Vec2 fromFeet = Vec2(corner) + 0.5f - HeroRoom::Feet();
            corner = {Vec2(fromFeet.x, 0) + FigureView::kLyingUp * fromFeet.y, 0};
        }
        return std::make_shared<Mesh>(std::move(data));
    }();
    return mesh;
}

// Each call makes a new material, so the picture and tint of one quad don't reach another.
Ref<Material> QuadMaterial(bool premultiplied) {
    return std::make_shared<Material>(
        premultiplied ? ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_RTPremul") : nullptr);
}

}  // namespace

HeroCard::HeroCard(Handle<Node> host, float M, bool premultiplied)
    : host_(host),
      worldPerMetre_(M),
      castsShadow_((ZARN_QualityJump::On() || ZARN_W3DShadow::Flag()) &&
                   !FigureView::MobileNoCast()),
      quad_(Node::Create("~ZARN3D_Quad", host)
                ->Add<MeshRenderer>(Primitives::Quad(), QuadMaterial(premultiplied))),
      shadow_(
          Node::Create("~ZARN3D_Shadow", host)->Add<SpriteRenderer>(FigureView::ShadowSprite())) {
    shadow_->color = kShadowColor;
    // Until it has a picture it would be a white square.
    quad_->forcedOff = true;
    shadow_->forcedOff = true;
}

HeroCard::~HeroCard() {
    // After a hand-over the first two handles are empty, so the corpse keeps its parts and only
    // the cast shadow is still destroyed here.
    for (const Handle<Node> part : {Handle<Node>(quad_), {shadow_}, {castR_}}) {
        Destroy(part);
    }
}

void HeroCard::SetQuadTint(Color tint) const {
    if (quad_) {
        quad_->GetMaterial()->SetMainColor(tint);
    }
}

void HeroCard::Lunge(bool mayLunge, float dt) {
    // The age counts only while a lunge is set, and a skill that never clears it is cut off after
    // 3 seconds.
    lungeAge_ = LengthSquared(VisLunge) > 1e-6f ? lungeAge_ + dt : 0;
    if (lungeAge_ > kLongestLunge) {
        VisLunge = Vec3(0.0f);
        lungeAge_ = 0;
    }
    // The offset glides both out and home: at 10 units a second, a frame of 0.02 s moves it by at
    // most 0.2.
    lungeVis_ = MoveTowards(lungeVis_, mayLunge ? VisLunge : Vec3(0.0f), kLungeSpeed * dt);
}

void HeroCard::Place(const Ref<RenderTexture>& film, Handle<ZARN_DirSprite> driver) {
    quad_->forcedOff = false;
    quad_->GetMaterial()->SetMainTexture(film);
    quad_->GetNode()->SetLocalScale(ScaleUnder(host_, Side()));
    // The quad is placed by its centre, so it is shifted until the feet in the picture meet
    // `Feet()`.
    quad_->GetNode()->SetPosition(Feet() + Vec3((0.5f - HeroRoom::Feet()) * Side(), 0));
    // The quad takes the sprite's place in the drawing order; without a sprite, the height of the
    // unit in the view decides.
    if (const Handle<SpriteRenderer> sprite = driver ? driver->Renderer() : nullptr) {
        quad_->sortingLayer = sprite->sortingLayer;
        quad_->sortingOrder = sprite->sortingOrder;
    } else {
        quad_->sortingOrder =
            ZARN_TempArt::Order(host_->Position().y, driver ? driver->orderBias : 0);
    }

    shadow_->forcedOff = false;
    shadow_->sortingLayer = QuadLayer();
    // This reads the quad's order, so it has to follow the lines that set it. The shadow's
    // position is left alone, and a lunge does not carry it along.
    shadow_->sortingOrder = QuadOrder() - 1;
    shadow_->GetNode()->SetLocalScale(
        ScaleUnder(host_, worldPerMetre_ * kShadowMetres / FigureView::ShadowSprite()->Size().x));
    if (castsShadow_) {
        CastShadow(film);
    }
}

void HeroCard::HandOver(Handle<Node> corpse) {
    // The handle is emptied first, which makes `Quad()` empty and the order and layer 0 from here
    // on.
    std::exchange(quad_, {})->GetNode()->SetParent(corpse, Keep::WorldPose);
    std::exchange(shadow_, {})->GetNode()->SetParent(corpse, Keep::WorldPose);
    if (castR_) {
        castR_->SetEnabled(false);
    }
}

void HeroCard::CastShadow(const Ref<RenderTexture>& film) {
    if (!castR_) {
        castR_ = Node::Create("~ZARN3D_Cast", host_)
                     ->Add<MeshRenderer>(LyingQuad(), QuadMaterial(/*premultiplied=*/false));
        castR_->color = kCastColor;
    }
    castR_->GetMaterial()->SetMainTexture(film);
    castR_->GetNode()->SetLocalScale(ScaleUnder(host_, Side()));
    // The mesh already lies on the ground, so a turn of the unit must not tilt it.
    castR_->GetNode()->SetRotation(Quat());
    castR_->sortingLayer = QuadLayer();
    castR_->sortingOrder = QuadOrder() - 1;
}

}  // namespace Orvessa::Keepwright
