/*
 * Draws the cinematic look over the main camera's picture. A persistent driver looks up the main
 * camera in every frame, puts the effect on it if it has none, and fits a cloud of drifting motes
 * to its view. The effect draws the bright parts of the finished picture into a small texture,
 * blurs them, and blends them back in a last pass that also gets the focus, haze and grade values.
 * Without the shader it copies the picture unchanged.
 */
#include "services/quality/quality_jump.hpp"

#include "engine/particles/particle_system.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "services/resources/res.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {
namespace {

// Blit takes these as pass numbers, so their order must match the passes in the shader.
enum Pass { kBrightPass, kBlurPass, kComposePass };

// A picture of 1920 by 1080 gets a bloom of 480 by 270, a sixteenth of the pixels to blur.
constexpr int kBloomShrink = 4;
constexpr int kBlurRounds = 2;
constexpr float kBlurStep = 1.5f;
constexpr float kPerspectiveViewHeight = 10;

/// See `BattleZoom`.
constexpr NumberOption FarthestBattleZoom{"-zarnqjzoom", 1.2f};

// A shader property and the option that sets it, with its default. SetParameters goes through the
// table for each picture, so a further property of the shader needs just one more entry.
struct Knob {
    const char* property;
    NumberOption value;
};

constexpr Knob kKnobs[] = {
    {"_Threshold", {"-zarnqjthr", 0.78f}}, {"_BloomK", {"-zarnqjbloom", 0.55f}},
    {"_Vignette", {"-zarnqjvig", 0.55f}},  {"_Contrast", {"-zarnqjcon", 1.16f}},
    {"_Sat", {"-zarnqjsat", 1.06f}},       {"_FocusK", {"-zarnqjfocus", 0.26f}},
    {"_FocusR", {"-zarnqjfocr", 0.34f}},   {"_CloudK", {"-zarnqjcloud", 0.3f}},
    {"_HazeK", {"-zarnqjhaze", 0.34f}},
};

/// A little above the hero's feet, pulled towards the middle.
Vec2 FocusOf(const Camera& camera) {
    constexpr Vec2 kMiddle{0.5f, 0.45f};
    constexpr Vec2 kAboveFeet{0, 0.05f};
    constexpr float kFollow = 0.85f;
    if (!Stage::HeroNode()) {
        return kMiddle;
    }
    const Vec3 hero = camera.WorldToViewport(Stage::HeroNode()->Position());
    // A hero behind the camera counts as none. One at (0.7, 0.4) is lifted to (0.7, 0.45), which
    // is 0.2 to the right of the middle; 0.85 of that puts the focus at (0.67, 0.45).
    return hero.z < 0 ? kMiddle : kMiddle + (Vec2(hero) + kAboveFeet - kMiddle) * kFollow;
}

/// Keeps the cinematic look on whichever camera is the main one, and motes of light drifting
/// through the view.
class ZARN_QJDriver : public Component {
private:
    void OnCreated() override { MakeMotes(); }
    void LateUpdate() override;
    void MakeMotes();
    void FitMotesTo(const Camera& camera);

    Handle<ParticleSystem> motes;
};

constexpr int kOverAllSprites = 32000;
// The box is a tenth larger than the view, so motes also start just outside its edges.
constexpr float kBeyondView = 1.1f;

// In heights of the view.
constexpr Between<float> kMoteSize{0.006f, 0.016f};
constexpr Between<Vec3> kMoteDrift{{0.004f, -0.01f, 0}, {0.02f, 0.006f, 0}};
constexpr float kMoteSwirl = 0.012f;

// Falls off steeply: 1 in the centre, 0.125 halfway out and 0 from distance 1 on, where the clamp
// keeps the base from going negative.
float Mote(Vec2 point) {
    return std::pow(Clamp01(1 - Length(point)), 3.0f);
}

void ZARN_QJDriver::MakeMotes() {
    // A copy, so that the texture does not land on the shared default material.
    const Ref<Material> material = Material::DefaultSprite()->Clone();
    material->SetMainTexture(PaintAlpha(Int2(32), Mote));
    // At 14 a second and at most 9 seconds of life about 126 motes are alive, which stays under
    // the capacity. Size, drift and box are left out, as FitMotesTo sets them.
    const ParticleEffect effect{
        .loops = true,
        .capacity = 160,
        .emission = {.perSecond = 14},
        .shape = {.kind = ShapeKind::Box},
        .start = {.life = {5, 9},
                  .color = {Color{1, 0.93f, 0.72f, 0.55f}, Color{1, 0.98f, 0.9f, 0.3f}}},
        .motion = {.noise = {.frequency = 0.25f, .scroll = 0.2f}},
        .overLife = {.color = {.alpha = {{0, 0}, {0.25f, 1}, {0.7f, 1}, {1, 0}}}},
    };
    motes = Node::Create("~ZARN_QJ_Motes", GetNode())->Add<ParticleSystem>(effect, material);
    motes->sortingOrder = kOverAllSprites;
}

void ZARN_QJDriver::LateUpdate() {
    const Handle<Camera> camera = Camera::Main();
    if (!camera) {
        return;
    }
    // The main camera can change, so this is asked in every frame; an effect that is already there
    // is kept.
    camera->GetNode()->GetOrAdd<ZARN_QualityJump>();
    // Fitted before Play, so that the first motes already have their size and box.
    FitMotesTo(*camera);
    motes->Play();
}

void ZARN_QJDriver::FitMotesTo(const Camera& camera) {
    // The camera holds half the height. At 5 the view is 10 units high and a mote 0.06 to 0.16
    // units wide; everything grows with the view, so a zoom does not change how large the motes
    // look.
    const float height = 2 * camera.orthographicSize;
    motes->GetNode()->SetPosition(Vec3(Vec2(camera.GetNode()->Position()), 0));
    ParticleEffect& effect = motes->effect;
    effect.shape.size = Vec3(Vec2(camera.Aspect(), 1) * height * kBeyondView, 1);
    effect.start.size = {kMoteSize.low * height, kMoteSize.high * height};
    effect.motion.velocity = {kMoteDrift.low * height, kMoteDrift.high * height};
    effect.motion.noise.strength = kMoteSwirl * height;
    // The motes follow the hero's sprite into its sorting layer; without a hero they stay in the
    // last one.
    if (const auto sprite =
            Stage::HeroNode() ? Stage::HeroNode()->GetInTree<SpriteRenderer>() : nullptr) {
        motes->sortingLayer = sprite->sortingLayer;
    }
}

}  // namespace

std::optional<float> ZARN_QualityJump::BattleZoom() {
    if (!On() || !Stage::IsShowing(Stage::View::Battle)) {
        return std::nullopt;
    }
    return FarthestBattleZoom();
}

void ZARN_QualityJump::Boot() {
    if (On()) {
        CreatePersistent<ZARN_QJDriver>("~ZARN_QualityJump");
        Log::Info("[ZARN QJ] bat");
    }
}

void ZARN_QualityJump::OnCreated() {
    const Ref<Shader> shader = ZARN_Res::Load<Shader>("Hidden/ZARN_QJ_Post");
    if (!shader) {
        Log::Warning("[ZARN QJ] thieu shader");
        return;
    }
    mat = std::make_shared<Material>(shader);
    // The grade is constant, so it is set once here, with cool shadows and warm highlights.
    // SetParameters handles what can change from picture to picture.
    mat->SetVector("_Shadow", {0.72f, 0.8f, 1.02f, 1});
    mat->SetVector("_Mid", {1, 0.98f, 0.95f, 1});
    mat->SetVector("_High", {1.16f, 1.02f, 0.82f, 1});
}

void ZARN_QualityJump::SetParameters() {
    // The effect must sit on a node that has a camera, which holds for those the driver adds.
    const Camera& cam = *GetNode()->Get<Camera>();
    const float height = cam.orthographic ? 2 * cam.orthographicSize : kPerspectiveViewHeight;
    const Vec2 view{height * cam.Aspect(), height};
    mat->SetVector("_Focus", Vec4(FocusOf(cam), cam.Aspect(), 0));
    // The lower left corner, then the size, in world units. An orthographic size of 5 at an aspect
    // of 1.6, with the camera at the origin, gives (-8, -5, 16, 10).
    mat->SetVector("_WorldRect", Vec4(Vec2(GetNode()->Position()) - view / 2.0f, view));
    mat->SetFloat("_Time2", Time::Now());
    for (const Knob& knob : kKnobs) {
        mat->SetFloat(knob.property, knob.value());
    }
}

void ZARN_QualityJump::Apply(const Ref<RenderTexture>& source,
                             const Ref<RenderTexture>& destination) {
    if (!mat) {
        Graphics::Blit(source, destination);
        return;
    }
    SetParameters();
    const auto borrow = [&] {
        // A side under 4 pixels would divide to 0, hence the minimum. The format follows the
        // source, so a picture with half floats keeps its range in the bloom.
        return RenderTexture::Temporary(std::max(source->Width() / kBloomShrink, 1),
                                        std::max(source->Height() / kBloomShrink, 1),
                                        {.depth = false, .halfFloat = source->Options().halfFloat});
    };
    const Ref<RenderTexture> bloom = borrow();
    const Ref<RenderTexture> scratch = borrow();
    Graphics::Blit(source, bloom, mat, kBrightPass);
    // Each round blurs along one axis into scratch and along the other back into bloom, as a
    // texture should not be read while it is drawn to. The result thus ends up in bloom.
    for (int round = 0; round < kBlurRounds; ++round) {
        mat->SetVector("_BlurDir", {kBlurStep, 0, 0, 0});
        Graphics::Blit(bloom, scratch, mat, kBlurPass);
        mat->SetVector("_BlurDir", {0, kBlurStep, 0, 0});
        Graphics::Blit(scratch, bloom, mat, kBlurPass);
    }
    mat->SetTexture("_Bloom", bloom);
    Graphics::Blit(source, destination, mat, kComposePass);
    mat->SetTexture("_Bloom", nullptr);  // back to the pool
}

}  // namespace Orvessa::Keepwright
