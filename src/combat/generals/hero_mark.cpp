/*
 * Puts a general's looks on a troop's node: ring, nameplate, figure and a burst of effects on
 * arrival. Setup creates the aura_ and plate_ that LateUpdate then animates, so it has to be
 * called before the first LateUpdate. The sizes of ring, plate and figure are given in cells and
 * multiplied by ZARN_FX::CellSize(), so the dressing keeps its proportion to the board.
 */
#include "combat/generals/hero_mark.hpp"

#include "base/battle_pieces.hpp"
#include "effects/flat/fx.hpp"
#include "engine/render/camera.hpp"
#include "engine/scene/time.hpp"
#include "sprites/general/mzr_anim.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

namespace {

// Cells.
constexpr float kAuraSize = 1.85f;
constexpr float kPlateHeight = 5.05f;
constexpr float kBodyHeight = 4.4f;

constexpr int kAuraOrder = 700;
constexpr int kBodyOrder = 855;
constexpr int kPlateOrder = 900;

Vec3 AuraScale(float swell) {
    const float width = kAuraSize * ZARN_FX::CellSize() * swell;
    return {width, ZARN_FxSprite::ISO_SQUASH * width, 1};
}

}  // namespace

void ZARN_HeroMark::Setup(Color color, std::string_view generalName) {
    // Has to come first: it switches off the sprites below this node, and would take the new aura
    // and picture with them.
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
    constexpr float kPixelsPerCell = 62;
    const float cell = ZARN_FX::CellSize();
    plate_ =
        AddRect(GetNode(), "~ZARN_Nameplate", Placement::At(Anchor::kCenter, {0, 0}, {420, 96}));
    plate_->Add<Canvas>(kPlateOrder, CanvasSpace::World);
    plate_->SetLocalPosition(kUp * kPlateHeight * cell);
    // Brings 62 plate units to one cell, so the 420 by 96 plate covers about 6.8 by 1.5 cells.
    plate_->SetLocalScale(cell / kPixelsPerCell);
    Kit::Panel(plate_, "Bg", "zarn_white", {}, {0.06f, 0.05f, 0.06f, 0.86f});
    Kit::Panel(plate_, "Edge", "zarn_white",
               {.anchorMax = Anchor::kBottomRight, .offsetMax = {0, 5}}, color.WithAlpha(1));
    Kit::Text(plate_, "T", generalName, 40, {0.98f, 0.92f, 0.8f}, TextAlign::Center,
              {.offsetMin = {6, 8}, .offsetMax = {-6, -6}}, Kit::kBold);
}

void ZARN_HeroMark::AddFigure() const {
    const float cell = ZARN_FX::CellSize();
    // With neither an animation nor a picture the troop gets just the aura and the plate.
    if (ZARN_MzrAnim::Available()) {
        const auto figure = GetNode()->Add<ZARN_MzrAnim>();
        figure->Build(cell);
        if (const auto unit = GetNode()->Get<BattleUnit>()) {
            unit->zarnAnim = figure;
        }
    } else if (const Ref<Sprite> picture = ZARN_Art::S("zarn_mzr_body")) {
        const Handle<Node> body = Node::Create("~ZARN_Body", GetNode());
        body->Add<SpriteRenderer>(picture)->sortingOrder = kBodyOrder;
        body->SetLocalScale(kBodyHeight * cell / picture->Size().y);
        // Raised by half its height, so a picture with a centred pivot stands on the node's
        // origin.
        body->SetLocalPosition(kUp * (kBodyHeight / 2 * cell));
    }
}

void ZARN_HeroMark::LateUpdate() {
    constexpr float kDegreesASecond = 22;
    constexpr float kBreathDepth = 0.07f;
    constexpr float kBreathRate = 2.2f;
    age_ += Time::Delta();
    aura_->SetRotation(Euler(0, 0, kDegreesASecond * age_));
    // Swings between 0.93 and 1.07 of the size, about once in 2.9 seconds.
    aura_->SetLocalScale(AuraScale(1 + kBreathDepth * std::sin(kBreathRate * age_)));
    if (const Handle<Camera> camera = Camera::Main()) {
        // Turning as the camera does keeps the name readable from its angle.
        plate_->SetRotation(camera->GetNode()->Rotation());
    }
}

}  // namespace Orvessa::Keepwright
