/*
 * Builds the attack and target buttons once and recolours them from a `Look`. `Build` must run
 * before `Refresh`, which writes to the images and the label kept from it. Whether the swords'
 * picture loads decides where the attack captions go.
 */
#include "combat/view/touch_buttons.hpp"

#include "combat/view/round_sprites.hpp"
#include "services/resources/res.hpp"
#include "services/translation/i18n.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright::Combat {

namespace {

// From the bottom right.
constexpr Vec2 ATK_POS{-170, 170};
constexpr Vec2 ATK_SIZE{220, 220};
constexpr Vec2 MOB_TGT_POS{-430, 72};
constexpr Vec2 TGT_SIZE{112, 112};

}  // namespace

void TouchButtons::Build(Handle<Node> safe) {
    atkRt = AddRect(safe, "Attack", Placement::At(Anchor::kBottomRight, ATK_POS, ATK_SIZE));
    atkBg_ = Img(atkRt, "Bg", {.sprite = Disc(), .size = ATK_SIZE});
    atkRing_ = Img(atkRt, "Ring", {.sprite = Ring(), .size = ATK_SIZE});
    BuildAttackCaptions();

    tgtRt = AddRect(safe, "TargetBtn", Placement::At(Anchor::kBottomRight, MOB_TGT_POS, TGT_SIZE));
    tgtBg_ = Img(tgtRt, "Bg", {.sprite = Disc(), .size = TGT_SIZE});
    // Not kept in a member, since `Refresh` leaves this ring's colour alone.
    Img(tgtRt, "Ring", {.sprite = Ring(), .size = TGT_SIZE, .color = {1, 0.8f, 0.3f, 0.9f}});
    Tx(tgtRt, "Txt", {.text = "MỤC\nTIÊU", .box = {112, 89.6f}, .size = 20, .color = Kit::GOLD});
}

// Without the picture the title fills the middle in large letters; with it, the title shrinks from
// 46 to 26 and moves down to clear the swords.
void TouchButtons::BuildAttackCaptions() {
    Caption title{
        .text = "ĐÁNH", .at = {0, 8}, .box = {220, 60}, .size = 46, .color = {1, 0.93f, 0.8f}};
    Caption target{.at = {0, -42}, .box = {198, 26}, .size = 17, .color = {1, 0.85f, 0.6f}};
    if (const auto swords = ZARN_Res::Load<Sprite>("ZARN_UI2/ui2_attack_swords")) {
        Img(atkRt, "Swords", {.sprite = swords, .at = {0, 14}, .size = 0.78f * ATK_SIZE})
            ->keepAspect = true;
        title.at.y = -62;
        title.box.y = 34;
        title.size = 26;
        target.at.y = -122;  // under the ring, where it can be read
    }
    Tx(atkRt, "Txt", title);
    atkSub_ = Tx(atkRt, "Sub", target);
}

void TouchButtons::Refresh(const Look& look) {
    constexpr Color kReady{0.32f, 0.07f, 0.05f, 0.88f};
    constexpr Color kWaiting{0.25f, 0.22f, 0.2f, 0.88f};
    constexpr Color kLocked{0.45f, 0.32f, 0.06f, 0.9f};
    constexpr Color kUnlocked{0.07f, 0.055f, 0.05f, 0.85f};
    // Scales the whole node, so disc, ring and captions shrink together: 220 becomes about 205
    // pixels while pressed.
    atkRt->GetNode()->SetLocalScale(look.pressed ? kPressedScale : 1.0f);
    atkRing_->color = look.pressed ? kWhite : Kit::GOLD;
    atkBg_->color = look.waiting ? kWaiting : kReady;
    // The mark is put on after the translation, so that the lookup gets the bare name.
    atkSub_->SetText((look.locked ? "▶ " : "") + ZARN_I18N::T(look.target));
    tgtBg_->color = look.locked ? kLocked : kUnlocked;
}

}  // namespace Orvessa::Keepwright::Combat
