/*
 * Shows a large apparition behind the hero for a set time: a delayed, enlarged echo of the hero's
 * own picture, or a buddha. Dharma starts the clock, and DharmaFrame advances it, makes the quad
 * when it is first needed and hands over to one of three looks. Which look runs depends on the
 * launch style and on whether the newer shader loads; without it the plain echo is shown. The two
 * echoes take their picture from FrameHistory.
 */
#include "heroes/room_effects/dharma.hpp"

#include "core/numbers.hpp"
#include "engine/render/assets/primitives.hpp"
#include "engine/render/graphics.hpp"
#include "engine/scene/time.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "launch/option.hpp"
#include "services/resources/res.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr TextOption Style{"-zarn3ddharma", "1"};

}  // namespace

// A ring of delay + 1 pictures: the slot after the newest is the oldest. With a delay of 2 and the
// newest in slot 0, slot 1 holds the picture from two calls ago. The delay thus counts calls, not
// seconds.
Ref<Texture> FrameHistory::Delayed(const Ref<RenderTexture>& film, int delay) {
    if (Count(hist_) != delay + 1 || hist_.front()->Width() != film->Width()) {
        FreeHist();
        for (int frame = 0; frame <= delay; ++frame) {
            hist_.push_back(std::make_shared<RenderTexture>(film->Width(), film->Height(),
                                                            RenderTextureOptions{.depth = false}));
        }
    }
    newest_ = (newest_ + 1) % Count(hist_);
    Graphics::Blit(film, hist_[newest_]);
    return hist_[(newest_ + 1) % Count(hist_)];
}

bool DharmaOverlay::DHARMA_V2() {
    return Style() == "2" || DHARMA_BUDDHA();
}

// The buddha is a variant of the second version, so DHARMA_V2 is true for it as well.
bool DharmaOverlay::DHARMA_BUDDHA() {
    return Style() == "3" || WowOptions().WL("hero");
}

DharmaOverlay::DharmaOverlay(HeroRig& rig) : rig_(rig), isBuddha_(DHARMA_BUDDHA()) {}

DharmaOverlay::~DharmaOverlay() {
    Destroy(Handle<Node>(dharmaQ_));
}

void DharmaOverlay::Dharma(float seconds) {
    dharmaT = 0;
    dharmaDur = seconds;
}

// Does nothing while no film exists, and the clock stands still too.
void DharmaOverlay::DharmaFrame(float dt) {
    constexpr Color kAmber{1, 0.6f, 0.22f};
    constexpr int kOrderBehindHero = 8;
    constexpr float kUnseenUpTo = 0.01f;
    constexpr float kFadeIn = 0.35f;   // seconds
    constexpr float kFadeOut = 0.45f;  // seconds
    if (!Runs() || !rig_.room.Film()) {
        return;
    }
    dharmaT += dt;
    if (dharmaT >= dharmaDur) {
        PutOut();
        return;
    }
    if (!dharmaQ_) {
        MakeQuad();
    }
    const float in = SmoothStep(0, 1, dharmaT / kFadeIn);
    // With a duration of 2 seconds this climbs from 0 at 1.55 to 1 at 2, and the alpha falls with
    // it.
    const float out = InverseLerp(dharmaDur - kFadeOut, dharmaDur, dharmaT);
    const float shimmer = 1 + 0.12f * std::sin(9 * dharmaT);
    dharmaM_->SetMainColor(kAmber.WithAlpha(0.5f * in * (1 - out) * shimmer));
    if (!dharmaV2Live_) {
        ShowEcho(in, out);
    } else if (isBuddha_) {
        ShowBuddha();
    } else {
        ShowRisingEcho();
    }
    dharmaQ_->sortingLayer = rig_.card.QuadLayer();
    dharmaQ_->sortingOrder = rig_.card.QuadOrder() - kOrderBehindHero;
    // The newer looks fade through their shader's own values, so the quad stays on until the time
    // is up.
    dharmaQ_->SetEnabled(dharmaV2Live_ || in * (1 - out) > kUnseenUpTo);
}

void DharmaOverlay::PutOut() {
    dharmaT = -1;
    if (dharmaQ_) {
        dharmaQ_->SetEnabled(false);
    }
}

// The shader found here decides between the old and the new looks for as long as this quad lives.
void DharmaOverlay::MakeQuad() {
    const Ref<Shader> shader =
        DHARMA_V2() ? ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_DharmaV2") : nullptr;
    dharmaV2Live_ = shader != nullptr;
    dharmaM_ = shader ? std::make_shared<Material>(shader) : ZARN_TempArt::Additive()->Clone();
    dharmaQ_ =
        Node::Create("~ZARN3D_Dharma", rig_.host)->Add<MeshRenderer>(Primitives::Quad(), dharmaM_);
    if (isBuddha_) {
        buddhaTex_ = ZARN_Res::Load<Texture>("ZARN_FX/TEMP_AI_ART_buddha");
    }
}

void DharmaOverlay::ShowEcho(float in, float out) {
    // It goes on growing as it fades.
    PlaceEcho(Lerp(1.4f, DharmaScale, in) + 0.5f * out, /*lift=*/0);
}

void DharmaOverlay::ShowRisingEcho() {
    dharmaM_->SetFloat("_Reveal", Reveal());
    dharmaM_->SetFloat("_Dissolve", Dissolve());
    dharmaM_->SetFloat("_Alpha", 0.95f * (1 + 0.08f * std::sin(7 * dharmaT)));
    dharmaM_->SetFloat("_Occl", 0.85f);
    dharmaM_->SetFloat("_Y0", 0.08f);
    dharmaM_->SetFloat("_Y1", 0.85f);
    // Rises from 0.35 below its place while it is revealed, then drifts 0.25 further up as it
    // dissolves.
    PlaceEcho(Lerp(1.8f, DharmaScale, Reveal()), 0.25f * Dissolve() - 0.35f * (1 - Reveal()));
}

void DharmaOverlay::PlaceEcho(float scale, float lift) {
    constexpr Vec2 kEchoOffset{-0.06f, 0.14f};  // metres
    dharmaM_->SetMainTexture(history_.Delayed(rig_.room.Film(), DharmaDelay));
    const Handle<Node> hero = rig_.card.Quad()->GetNode();
    const Handle<Node> echo = dharmaQ_->GetNode();
    const Vec3 feet = rig_.Position();
    // Scaled about the feet, so the echo grows upwards from the ground: a middle 0.9 above the
    // feet is at 1.8 when the scale is 2.
    echo->SetPosition(feet + (hero->Position() - feet) * scale +
                      (Vec3(kEchoOffset, 0) + kUp * lift) * rig_.M);
    echo->SetLocalScale(hero->LocalScale() * scale);
    echo->SetRotation(hero->Rotation());
}

void DharmaOverlay::ShowBuddha() {
    constexpr float kBuddhaSide = 3.4f;     // metres
    constexpr float kBuddhaHeight = 1.25f;  // of its middle
    constexpr float kBuddhaRise = 0.6f;     // metres
    const bool isStaged = wow_.WL("hero");
    const std::optional<float> since = SinceContact();
    // Jumps to 1 at contact and dies away quickly; a tenth of a second later it is about 0.41.
    const float pulse = since ? std::exp(-9 * *since) : 0;
    dharmaM_->SetMainTexture(buddhaTex_);
    dharmaM_->SetFloat("_LumAlpha", 1);
    dharmaM_->SetFloat("_Reveal", Reveal());
    // On stage the fading is left to StagedAlpha, so the dissolve stays at 0.
    dharmaM_->SetFloat("_Dissolve", isStaged ? 0 : Dissolve());
    dharmaM_->SetFloat("_Alpha", isStaged ? StagedAlpha(pulse) : 0.72f + 0.55f * pulse);
    dharmaM_->SetFloat("_Occl", 0.9f);
    dharmaM_->SetFloat("_Y0", 0.05f);
    dharmaM_->SetFloat("_Y1", 0.95f);

    const Handle<Node> buddha = dharmaQ_->GetNode();
    // The middle climbs from 0.65 to 1.25 during the reveal, before the rig's scale is applied.
    const float height = kBuddhaHeight - kBuddhaRise * (1 - Reveal());
    const float side = kBuddhaSide * rig_.M;
    buddha->SetPosition(rig_.Position() + kUp * height * rig_.M);
    buddha->SetLocalScale(Vec3(side, side, 1) * (1 + 0.04f * pulse));
    buddha->SetRotation(Quat());
}

float DharmaOverlay::Reveal() const {
    constexpr float kRevealTime = 0.7f;  // seconds
    return SmoothStep(0, 1, dharmaT / kRevealTime);
}

float DharmaOverlay::Dissolve() const {
    constexpr float kDissolveTime = 0.5f;  // seconds
    return InverseLerp(dharmaDur - kDissolveTime, dharmaDur, dharmaT);
}

// Empty until the contact time is reached, and also when that time is 0 or less, which means no
// contact.
std::optional<float> DharmaOverlay::SinceContact() const {
    const bool hasLanded = DharmaContactT > 0 && dharmaT >= DharmaContactT;
    return hasLanded ? std::optional(dharmaT - DharmaContactT) : std::nullopt;
}

// Before contact it eases from 0.3 to 0.45, dimmed to 0.6 of that during a dip. At contact the
// parts add up to 0.42 + 0.25 + 0.75 = 1.42, or 1.17 in the second look, and then fade at their
// own speeds.
float DharmaOverlay::StagedAlpha(float pulse) const {
    constexpr float kStagedEase = 0.6f;  // seconds
    const std::optional<float> since = SinceContact();
    if (!since) {
        const float dip = Time::Now() < DharmaDipUntil ? 0.6f : 1;
        return Lerp(0.3f, 0.45f, dharmaT / kStagedEase) * dip;
    }
    const float afterglow = 0.25f * std::exp(-3.2f * *since);
    return Lerp(0.42f, 0, *since / kStagedEase) + afterglow +
           pulse * (wow_.IsSecondLook() ? 0.5f : 0.75f);
}

}  // namespace Orvessa::Keepwright
