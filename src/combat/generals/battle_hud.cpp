/*
 * Builds and drives what marks the general on screen during a raid, in two independent components.
 * `ZARN_BattleHUD` is a lazily created single instance that builds its canvas once, then each
 * frame decides whether the canvas shows and how opaque the toast is; `Announce` merely sets the
 * text and restarts the countdown that `Update` runs down. `ZARN_HeroMark` sits on the promoted
 * troop's node: `Setup` has to run before its first `LateUpdate`, which moves the aura and the
 * nameplate created there.
 */
#include "combat/generals/battle_hud.hpp"

#include "base/battle_pieces.hpp"
#include "combat/generals/general_presenter.hpp"
#include "effects/flat/fx.hpp"
#include "engine/render/camera.hpp"
#include "engine/scene/time.hpp"
#include "services/language/i18n.hpp"
#include "sprites/general/mzr_anim.hpp"
#include "sprites/motion/tweens.hpp"
#include "stage/canvas_order.hpp"
#include "stage/raid.hpp"
#include "stage/stage.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

float FadeInAndOut(float done, float shown, float leaving) {
    // One ramp up less one ramp down, which relies on `InverseLerp` staying within 0 and 1. With
    // the toast's 0.12 and 0.72, a `done` of 0.06 gives 0.5, the stretch between gives 1, 0.86
    // gives 0.5 again, and 1 gives 0.
    return InverseLerp(0, shown, done) - InverseLerp(leaving, 1, done);
}

// ---- ZARN_BattleHUD

namespace {

constexpr float kToastSeconds = 2;

std::string_view GlyphOf(Data::SpellID spell) {
    if (spell == Data::SpellID::lightning) {
        return "zarn_gl_bolt";
    }
    // Spells other than lightning and rage share the water glyph.
    return spell == Data::SpellID::rage ? "zarn_gl_banner" : "zarn_gl_water";
}

}  // namespace

void ZARN_BattleHUD::Ensure() {
    if (!instance_) {
        instance_ = Node::Create("~ZARN_BattleHUD")->Add<ZARN_BattleHUD>();
    }
}

void ZARN_BattleHUD::Announce(std::string_view message, Color color) {
    Ensure();
    // `toast_` is used right after `Ensure`, so creating the component must already have built the
    // toast.
    instance_->toast_->SetText(ZARN_I18N::T(message));
    instance_->toast_->color = color;
    instance_->toastLeft_ = kToastSeconds;
}

void ZARN_BattleHUD::OnCreated() {
    // The canvas is a child of this component's node, so switching the canvas off leaves `Update`
    // running to switch it on again. The builders below hang their parts on it and must come after
    // it.
    canvas_ = Kit::MakeCanvas("~ZARN_BattleHUD_Canvas", CanvasOrder::kGeneralsHud);
    canvas_->GetNode()->SetParent(GetNode());
    ZARN_NoTheme::Mark(canvas_);
    BuildBadge();
    BuildUltimateButton();
    BuildToast();
    canvas_->GetNode()->SetActive(false);
}

void ZARN_BattleHUD::BuildBadge() const {
    const auto badge =
        AddRect(canvas_, "GeneralBadge",
                Placement::At(Anchor::kTopRight, {-24, -20}, {196, 248}, Anchor::kTopRight));
    Kit::Pic(badge, "Ring", ZARN_Art::S("zarn_ring_normal"), {14, 0, 182, 168});
    // The face is inset by 16 on each side of the ring: 30 to 166 across within 14 to 182.
    Kit::Pic(badge, "Face", ZARN_Art::S(fmt::format("zarn_face_{}", def_.key)), {30, 16, 166, 152});
    Kit::Txt(badge, "Name", def_.name, 21, {0.98f, 0.92f, 0.8f}, TextAlign::Center,
             {0, 176, 196, 204}, Kit::kBold);
    Kit::Txt(badge, "Title", def_.title, 15, {0.8f, 0.72f, 0.58f}, TextAlign::Center,
             {0, 204, 196, 226});
}

void ZARN_BattleHUD::BuildUltimateButton() {
    const auto holder =
        AddRect(canvas_, "UltHolder",
                Placement::At(Anchor::kBottomRight, {-236, 26}, {190, 216}, Anchor::kBottomRight));
    const Handle<Node> button =
        Kit::Btn(holder, "UltButton", "", 1, {.offsetMin = {10, 48}, .offsetMax = {-10, 0}},
                 Kit::kPrimary, [this] { OnUltimate(); });
    // The button's own picture is made invisible; the ring and the glyph added to it are what the
    // player sees.
    button->Get<Image>()->color = kWhite.WithAlpha(0);
    Kit::Raw(button, "Ring", ZARN_Art::S("zarn_ring_ult"), {})->GetNode()->Add<ZARN_Pulse>()->amp =
        0.04f;
    Kit::Raw(button, "Gl", ZARN_Art::S(GlyphOf(def_.ultimate)), Placement::Inset(44, 44));
    Kit::Text(holder, "Lbl", def_.ultimateName, 18, {0.99f, 0.87f, 0.66f}, TextAlign::Center,
              {.anchorMax = Anchor::kBottomRight, .offsetMin = {-16, 4}, .offsetMax = {16, 46}},
              Kit::kBold);
}

void ZARN_BattleHUD::BuildToast() {
    const Handle<Node> strip =
        AddRect(canvas_, "Toast", {.anchorMin = {0, 0.7f}, .anchorMax = {1, 0.8f}});
    // One group for the strip, so that the band, its edges and the text fade together.
    toastGroup_ = strip->Add<CanvasGroup>();
    toastGroup_->alpha = 0;
    AddBandEdges(Kit::Panel(strip, "Bg", "zarn_white",
                            Placement::At(Anchor::kCenter, {0, 0}, {840, 68}),
                            {0.05f, 0.04f, 0.05f, 0.78f}));
    toast_ = Kit::Text(strip, "Txt", "", 44, Kit::GOLD, TextAlign::Center, {}, Kit::kBold);
}

void ZARN_BattleHUD::Update() {
    // Both are needed: the battle must be on show and a troop must hold the rank of general. The
    // toast's countdown below runs on regardless, so a message announced while the canvas is off
    // can expire unseen.
    canvas_->GetNode()->SetActive(Stage::IsShowing(Stage::View::Battle) &&
                                  ZARN_GeneralPresenter::generalUnit);
    toastLeft_ = MoveTowards(toastLeft_, 0, Time::Delta());
    // At rest `toastLeft_` is 0, which makes the share 1 and the opacity 0, so no separate flag is
    // needed to hide the toast.
    toastGroup_->alpha =
        FadeInAndOut(1 - toastLeft_ / kToastSeconds, /*shown=*/0.12f, /*leaving=*/0.72f);
}

void ZARN_BattleHUD::OnUltimate() const {
    // The selection comes first, because its outcome is read back from `selectedSpell`: a negative
    // index means that nothing was selected.
    Stage::RaidHooks::selectSpell(def_.ultimate);
    if (Stage::raid.selectedSpell < 0) {
        Announce(fmt::format("Chưa có {}", def_.ultimateName), {0.85f, 0.55f, 0.45f});
    } else {
        Announce("Chọn vị trí phát lệnh", def_.color);
    }
}

// ---- ZARN_HeroMark

namespace {

// Cells.
constexpr float kAuraSize = 1.85f;

// The still body's order, 855, lies between these two: the aura goes under it and the nameplate
// over it.
constexpr int kAuraOrder = 700;
constexpr int kPlateOrder = 900;

Vec3 AuraScale(float swell) {
    const float width = kAuraSize * ZARN_FX::CellSize() * swell;
    // The height is squashed so that the ring seems to lie on the slanted ground.
    return {width, ZARN_FxSprite::ISO_SQUASH * width, 1};
}

}  // namespace

void ZARN_HeroMark::Setup(Color color, std::string_view generalName) {
    // This must come first. The aura and the still body are sprites on child nodes too, and would
    // be switched off with the troop's own.
    HideOwnSprites();
    AddAura(color);
    AddNameplate(color, generalName);
    AddFigure();

    const Vec3 at = GetNode()->Position();
    ZARN_FX::Ring(at, color, /*toCells=*/3.2f, /*life=*/0.9f);
    ZARN_FX::Dust(at, {0.85f, 0.78f, 0.65f}, /*count=*/8);
    ZARN_FX::Embers(at, color, /*count=*/14, /*spread=*/0.8f, /*life=*/1.1f);
}

void ZARN_HeroMark::HideOwnSprites() const {
    // Inactive nodes are included, so that a part of the old figure switched on later does not
    // appear beside the new one.
    for (const auto& sprite : GetNode()->GetAllInTree<SpriteRenderer>(Inactive::Include)) {
        if (sprite->GetNode() != GetNode()) {
            sprite->SetEnabled(false);
        }
    }
}

void ZARN_HeroMark::AddAura(Color color) {
    aura_ = Node::Create("~ZARN_Aura", GetNode());
    aura_->SetLocalPosition({0, 0.04f, 0});
    aura_->SetLocalScale(AuraScale(1));
    const auto ring = aura_->Add<SpriteRenderer>(ZARN_Art::S("zarn_fx_ring"));
    ring->color = color.WithAlpha(0.75f);
    ring->sortingOrder = kAuraOrder;
}

void ZARN_HeroMark::AddNameplate(Color color, std::string_view generalName) {
    constexpr float kPlateHeight = 5.05f;  // cells
    constexpr float kPixelsPerCell = 62;
    const float cell = ZARN_FX::CellSize();
    plate_ =
        AddRect(GetNode(), "~ZARN_Nameplate", Placement::At(Anchor::kCenter, {0, 0}, {420, 96}));
    plate_->Add<Canvas>(kPlateOrder, CanvasSpace::World);
    plate_->SetLocalPosition(kUp * kPlateHeight * cell);
    // 62 pixels of the plate make one cell, so its 420 by 96 pixels measure about 6.8 by 1.5
    // cells.
    plate_->SetLocalScale(cell / kPixelsPerCell);
    Kit::Panel(plate_, "Bg", "zarn_white", {}, {0.06f, 0.05f, 0.06f, 0.86f});
    Kit::Panel(plate_, "Edge", "zarn_white",
               {.anchorMax = Anchor::kBottomRight, .offsetMax = {0, 5}}, color.WithAlpha(1));
    Kit::Text(plate_, "T", generalName, 40, {0.98f, 0.92f, 0.8f}, TextAlign::Center,
              {.offsetMin = {6, 8}, .offsetMax = {-6, -6}}, Kit::kBold);
}

void ZARN_HeroMark::AddFigure() const {
    constexpr float kBodyHeight = 4.4f;  // cells
    constexpr int kBodyOrder = 855;
    const float cell = ZARN_FX::CellSize();
    if (ZARN_MzrAnim::Available()) {
        const auto figure = GetNode()->Add<ZARN_MzrAnim>();
        figure->Build(cell);
        if (const auto unit = GetNode()->Get<BattleUnit>()) {
            // Through this handle `ZARN_GeneralPresenter` plays the hit and skill motions. With
            // the still picture it is not set here.
            unit->zarnAnim = figure;
        }
    } else if (const Ref<Sprite> picture = ZARN_Art::S("zarn_mzr_body")) {
        const Handle<Node> body = Node::Create("~ZARN_Body", GetNode());
        body->Add<SpriteRenderer>(picture)->sortingOrder = kBodyOrder;
        body->SetLocalScale(kBodyHeight * cell / picture->Size().y);
        // Raised by half its height, so that a picture centred on its node stands with its feet at
        // the troop's position.
        body->SetLocalPosition(kUp * (kBodyHeight / 2 * cell));
    }
}

void ZARN_HeroMark::LateUpdate() {
    constexpr float kDegreesASecond = 22;
    constexpr float kBreathDepth = 0.07f;
    constexpr float kBreathRate = 2.2f;
    age_ += Time::Delta();
    aura_->SetRotation(Euler(0, 0, kDegreesASecond * age_));
    // The scale swings by 7 percent around the resting size, about 1.72 to 1.98 cells, once in
    // some 2.9 seconds.
    aura_->SetLocalScale(AuraScale(1 + kBreathDepth * std::sin(kBreathRate * age_)));
    if (const Handle<Camera> camera = Camera::Main()) {
        // The plate takes the camera's rotation, so that the name faces the viewer however the
        // camera is turned.
        plate_->SetRotation(camera->GetNode()->Rotation());
    }
}

}  // namespace Orvessa::Keepwright
