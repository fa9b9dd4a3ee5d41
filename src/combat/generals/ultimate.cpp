/*
 * Shows a general's ultimate as a burst in the world and a banner over the screen, and gives
 * troops a flash with a hop. Play builds the banner whole and poses it at zero; from then on
 * Update turns its age into a share of 2.35 seconds, and Animate derives the fade, band, portrait
 * and title from that share alone. The rally keeps its own clock, which starts below zero to make
 * a figure wait.
 */
#include "combat/generals/ultimate.hpp"

#include "combat/generals/battle_hud.hpp"
#include "core/easing.hpp"
#include "effects/flat/fx.hpp"
#include "engine/scene/time.hpp"
#include "services/language/i18n.hpp"
#include "sprites/motion/tweens.hpp"
#include "stage/canvas_order.hpp"
#include "stage/fight_end.hpp"
#include "stage/stage.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kSeconds = 2.35f;

void Burst(Vec3 at, Color color) {
    ZARN_FX::Banner(at, color);
    ZARN_FX::Ring(at, color, /*toCells=*/5.5f, /*life=*/1);
    ZARN_FX::Crack(at, color, /*cells=*/3.2f);
    ZARN_FX::Dust(at, {0.86f, 0.79f, 0.66f}, /*count=*/12);
    ZARN_FX::Embers(at, color, /*count=*/46, /*spread=*/2, /*life=*/1.6f);
}

/// The whole width, between two shares of the height.
Placement Row(float bottom, float top, float left = 0, float right = 0) {
    return {.anchorMin = {0, bottom},
            .anchorMax = {1, top},
            .offsetMin = {left, 0},
            .offsetMax = {-right, 0}};
}

void AddEdges(Handle<Node> band) {
    constexpr float kThickness = 3;
    constexpr Color kBronze{0.42f, 0.31f, 0.16f};
    // Each offset is measured up from the band's own top or bottom. The gold top line fills -3 to
    // 0 and the bronze -9 to -6, so a gap of 3 lies between them, mirrored at the bottom.
    const struct {
        const char* name;
        float side;  ///< 1 is the top
        float offset;
        Color color;
    } edges[] = {{"EdgeT", 1, -3, Kit::GOLD},
                 {"EdgeB", 0, 0, Kit::GOLD},
                 {"EdgeT2", 1, -9, kBronze},
                 {"EdgeB2", 0, 6, kBronze}};
    for (const auto& edge : edges) {
        Placement line = Row(edge.side, edge.side);
        line.offsetMin.y = edge.offset;
        line.offsetMax.y = edge.offset + kThickness;
        Kit::Panel(band, edge.name, "zarn_white", line, edge.color);
    }
}

/// `slid` runs from 0, off the screen's left, to 1.
Placement PortraitPlace(float slid) {
    constexpr float kWidth = 460;
    // The left edge travels from -420 to 40 and the right from 40 to 500, which leaves 40 units
    // before the name and title at 540.
    const float right = 40 + kWidth * slid;
    return {.anchorMin = {0, 0.3f},
            .anchorMax = {0, 0.86f},
            .offsetMin = {right - kWidth, 0},
            .offsetMax = {right, 0}};
}

}  // namespace

void ZARN_Ultimate::Play(const ZARN_GeneralDef& general, Vec3 at) {
    if (!Stage::IsShowing(Stage::View::Battle)) {
        return;
    }
    Burst(at, general.color);
    const auto banner =
        Kit::MakeCanvas("~ZARN_Ultimate", CanvasOrder::kUltimate)->GetNode()->Add<ZARN_Ultimate>();
    banner->BuildBackdrop(general.color);
    banner->BuildGeneral(general);
    // Poses the banner before its first Update. It needs the group from OnCreated and the band,
    // portrait and title from both builds, so it comes last.
    banner->Animate(0);
}

void ZARN_Ultimate::OnCreated() {
    ZARN_NoTheme::Mark(GetNode());
    group_ = GetNode()->Add<CanvasGroup>();
    group_->interactable = false;
    group_->catchesPointer = false;
    Stage::EndWithFight(GetNode());
}

void ZARN_Ultimate::BuildBackdrop(Color color) {
    Kit::Panel(GetNode(), "Dim", "zarn_white", {}, {0.03f, 0.025f, 0.035f, 0.62f});
    Kit::Panel(GetNode(), "Vig", "zarn_vignette", {}, kWhite.WithAlpha(0.85f));
    const auto rays = Kit::Raw(GetNode(), "Rays", ZARN_Art::S("zarn_rays"),
                               Placement::At(Anchor::kLeft, {280, 0}, {920, 1040}));
    rays->color = color.WithAlpha(0.42f);
    rays->GetNode()->Add<ZARN_Spin>()->speed = 16;
    band_ = Kit::Panel(GetNode(), "Band", "zarn_white", Row(0.3f, 0.76f),
                       {0.055f, 0.045f, 0.05f, 0.9f});
    AddEdges(band_);
}

void ZARN_Ultimate::BuildGeneral(const ZARN_GeneralDef& general) {
    const Handle<Node> root = GetNode();
    const int source = static_cast<int>(general.source);
    portrait_ =
        Kit::Raw(root, "Portrait", ZARN_Art::S(fmt::format("zarn_hero_{}", general.key)), {})
            ->GetRect();
    Kit::Text(root, "Name", general.name, 54, {0.96f, 0.9f, 0.78f}, TextAlign::Left,
              Row(0.58f, 0.68f, 540, 60), Kit::kBold);
    title_ = Kit::Text(root, "Ultimate", general.ultimateName, 92, Kit::GOLD, TextAlign::Left,
                       Row(0.44f, 0.58f, 540, 60), Kit::kBold);
    // The letters start spread at 26 and close to 6; with wrapping, a long name could break in two
    // at first and then jump back.
    title_->SetWrap(false);
    Kit::Text(root, "Quote", fmt::format("“{}”", ZARN_I18N::T(general.ultimateQuote)), 30,
              {0.85f, 0.8f, 0.7f}, TextAlign::Left, Row(0.34f, 0.44f, 544, 60));
    Kit::Text(root, "Badge", ZARN_Generals::SourceLabel(source), 26,
              ZARN_Generals::SourceColor(source), TextAlign::Left, Row(0.68f, 0.74f, 544, 60),
              Kit::kBold);
}

void ZARN_Ultimate::Update() {
    // Tested before the age grows, so the frame that passes the end is still drawn, and the node
    // goes on the next one.
    if (age_ >= kSeconds) {
        GetNode()->Destroy();
        return;
    }
    age_ += Time::Delta();
    Animate(age_ / kSeconds);
}

void ZARN_Ultimate::Animate(float done) {
    group_->alpha = FadeInAndOut(done, /*shown=*/0.1f, /*leaving=*/0.8f);
    band_->SetLocalScale({1, Lerp(0.15f, 1.0f, InverseLerp(0, 0.16f, done)), 1});
    portrait_->Place(PortraitPlace(Easing::OutCubic(InverseLerp(0, 0.22f, done))));

    // The title waits for the first tenth, then shrinks from 1.35 and tightens between 0.235 and
    // 0.658 seconds.
    const float settled = InverseLerp(0.1f, 0.28f, done);
    title_->GetNode()->SetLocalScale(Lerp(1.35f, 1.0f, Easing::OutQuad(settled)));
    title_->SetCharacterSpacing(Lerp(26.0f, 6.0f, settled));
}

void ZARN_Rally::Apply(Handle<Node> figure, float delay) {
    // A second rally would note the lit colours as the sprites' own and leave the figure tinted at
    // its end.
    if (figure && !figure->Get<ZARN_Rally>()) {
        figure->Add<ZARN_Rally>(delay);
    }
}

void ZARN_Rally::Start() {
    for (const auto& sprite : GetNode()->GetAllInTree<SpriteRenderer>(Inactive::Include)) {
        if (sprite->Enabled()) {
            targets_.push_back({sprite, sprite->color});
        }
    }
}

void ZARN_Rally::Update() {
    constexpr float kSeconds = 0.85f;
    constexpr float kPeak = 0.18f;  // both as shares of those
    constexpr float kLanded = 0.45f;
    constexpr float kFallPower = 1.6f;
    constexpr float kHop = 0.09f;

    age_ += Time::Delta();
    if (age_ < 0) {
        return;
    }
    const float done = Clamp01(age_ / kSeconds);
    Brighten(done < kPeak ? done / kPeak : std::pow(InverseLerp(1, kPeak, done), kFallPower));
    // The hop is a half sine: 9% taller at 0.19 seconds, back to full size at 0.38.
    GetNode()->SetLocalScale({1, 1 + kHop * std::sin(kPi * InverseLerp(0, kLanded, done)), 1});
    if (done >= 1) {
        Destroy();
    }
}

void ZARN_Rally::Brighten(float glow) const {
    constexpr Vec3 kWarmth{0.55f, 0.42f, 0.22f};
    constexpr float kBrightest = 1.6f;
    for (const auto& [sprite, own] : targets_) {
        // A sprite may be destroyed during the flash. At full glow a white one becomes 1.55, 1.42,
        // 1.22, under the cap of 1.6; at zero its noted colour returns untouched.
        if (sprite) {
            const Vec3 lit = glm::min(Vec3(own.r, own.g, own.b) + glow * kWarmth, kBrightest);
            sprite->color = glow > 0 ? Color{lit.x, lit.y, lit.z, own.a} : own;
        }
    }
}

}  // namespace Orvessa::Keepwright
