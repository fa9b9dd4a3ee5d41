/*
 * Turns a `Look`, the slot's condition for one frame, into the colours, texts and motion of a
 * round button. `Build` makes the widgets and must come first; `Refresh` then belongs in each
 * frame once, since its timers fall by the frame's time. `ShowState` stores the new state for the
 * cooldown and the animation to read, and starts the flash that `Animate` plays. Icon and name are
 * looked up again when the skill's id changes or `ForgetSkill` has cleared the remembered one.
 */
#include "combat/view/skill_button.hpp"

#include "combat/view/widgets.hpp"
#include "core/format.hpp"
#include "engine/scene/time.hpp"
#include "screens/hero/hero_art.hpp"
#include "services/language/i18n.hpp"
#include "session/slice_client.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright::Combat {

namespace {

/// From the bottom right.
constexpr std::array<Vec2, Sim::kHeroSlots> BTN_POS{
    {{-165, 165}, {-415, 150}, {-350, 350}, {-150, 420}}};
constexpr std::array<float, Sim::kHeroSlots> BTN_SIZE{200, 158, 158, 158};
/// On touch, an arc around the attack button.
constexpr std::array<Vec2, Sim::kHeroSlots> MOB_BTN_POS{
    {{-436, 217}, {-371, 351}, {-244, 430}, {-96, 430}}};
constexpr float MOB_BTN = 150;

constexpr float kShakeSeconds = 0.3f;

// The defaults are a full look of their own: `{}` below takes them unchanged, and the other
// entries name just their differences.
struct Colors {
    Color bg{0.07f, 0.055f, 0.05f, 0.88f};
    Color ring = Kit::GOLD;
    Color icon = kWhite;
    Color tag{1, 0.85f, 0.5f};
};

/// In the order of `BtnState`.
constexpr Colors kColors[] = {
    {.bg = {0.05f, 0.05f, 0.05f, 0.55f},
     .ring = {0.5f, 0.45f, 0.4f, 0.6f},
     .icon = {1, 1, 1, 0.2f}},
    {},
    {.ring = {0.55f, 0.45f, 0.3f}, .icon = {0.6f, 0.6f, 0.6f}},
    {.ring = {0.35f, 0.55f, 1}, .icon = {0.45f, 0.55f, 0.85f}, .tag = {0.55f, 0.78f, 1}},
    {.ring = {0.85f, 0.4f, 0.3f}, .icon = {0.75f, 0.65f, 0.6f}, .tag = {1, 0.62f, 0.45f}},
    {.bg = {0.12f, 0.12f, 0.12f, 0.9f}, .ring = {0.4f, 0.4f, 0.4f}, .icon = {0.35f, 0.35f, 0.35f}},
};

}  // namespace

const ZarnSkillDef* FindDef(std::string_view skillId) {
    if (!ZARN_SliceClient::state || skillId.empty()) {
        return nullptr;
    }
    for (const ZarnSkillState& learned : ZARN_SliceClient::state->skills) {
        if (learned.def && learned.def->id == skillId) {
            return &*learned.def;
        }
    }
    return nullptr;
}

void SkillBtn::Build(Handle<Node> safe, int slot, bool isTouch) {
    const float size = isTouch ? MOB_BTN : BTN_SIZE.at(slot);
    const Vec2 whole(size);
    const Vec2 underIcon(0, -0.33f * size);
    slot_ = slot;
    // `at` throws for a slot outside the tables, on touch too, where the size does not depend on
    // the slot.
    home_ = (isTouch ? MOB_BTN_POS : BTN_POS).at(slot);
    rt = AddRect(safe, fmt::format("Skill{}", slot + 1),
                 Placement::At(Anchor::kBottomRight, home_, whole));
    // At 1.22 times the disc it stands out by 11% of the size on either side: 22 pixels for a
    // button of 200.
    glow_ = Img(rt, "Glow", {.sprite = Disc(), .size = 1.22f * whole, .color = kClear});
    bg_ = Img(rt, "Bg", {.sprite = Disc(), .size = whole});
    icon_ = Img(rt, "Icon", {.at = {0, 0.05f * size}, .size = 0.58f * whole});
    icon_->keepAspect = true;
    cd_ = Img(rt, "Cd", {.sprite = Disc(), .size = whole, .color = {0, 0, 0, 0.66f}});
    cd_->SetFill({.method = FillMethod::Radial, .origin = FillOrigin::Top, .clockwise = false});
    ring_ = Img(rt, "Ring", {.sprite = Ring(), .size = whole});
    sec_ =
        Tx(rt, "Sec", {.at = {0, 0.04f * size}, .box = {size, 0.4f * size}, .size = 0.3f * size});
    name = Tx(rt, "Name",
              {.at = underIcon,
               .box = {0.9f * size, 26},
               .size = slot == 0 ? 20.0f : 18.0f,
               .color = {1, 0.95f, 0.85f}});
    // Shares its place with the name, so `ShowState` hides the name while there is a tag.
    tag_ = Tx(rt, "Tag", {.at = underIcon, .box = {0.95f * size, 24}, .size = 16});
    BuildCorners(size, isTouch);
    // The handler holds `this`, so the button must stay at its address while connected. The new
    // language appears with the next `Refresh`.
    ZARN_I18N::changed.Connect(rt.Get(), [this] { ForgetSkill(); });
}

void SkillBtn::BuildCorners(float size, bool isTouch) {
    constexpr Color kAutoOn{0.2f, 0.45f, 0.2f, 0.92f};
    constexpr Color kAutoOff{0.25f, 0.22f, 0.2f, 0.92f};
    constexpr Vec2 kNumber{34, 34};
    constexpr Vec2 kBadge{52, 26};
    // In the tight arc of the touch layout, the next button would cover the top right corner.
    // The second button's name lies over the top of the first.
    const Vec2 touchNumberAt = slot_ == 0 ? Vec2(-0.48f, 0.14f) : Vec2(-0.06f, 0.5f);
    // Shares of the size, counted from the centre: for a button of 158, -0.36 and 0.36 put the
    // number 57 pixels to the left and up.
    const Vec2 numberAt = isTouch ? touchNumberAt : Vec2(-0.36f, 0.36f);
    const Vec2 badgeAt = isTouch ? Vec2(-0.36f, 0.4f) : Vec2(0.34f, 0.4f);
    const auto key = Img(rt, "NumBg",
                         {.sprite = Disc(),
                          .at = size * numberAt,
                          .size = kNumber,
                          .color = {0.12f, 0.09f, 0.07f, 0.95f}});
    Tx(key, "Num",
       {.text = std::to_string(slot_ + 1), .box = kNumber, .size = 20, .color = Kit::GOLD});
    // The plate itself has the colour for "off". A green one of the same size lies on it, and
    // `ShowBadge` switches just that one.
    autoRt = Img(rt, "Badge", {.at = size * badgeAt, .size = kBadge, .color = kAutoOff})->GetRect();
    autoBg_ = Img(autoRt, "AutoBg", {.size = kBadge, .color = kAutoOn});
    autoTx_ = Tx(autoRt, "AutoTx", {.box = kBadge, .size = 16});
}

// `ShowState` has to run before `ShowCooldown` and `Animate`, or both would work with the state of
// the frame before.
void SkillBtn::Refresh(const Look& look) {
    ShowSkill(look.skill);
    ShowState(look);
    ShowCooldown(look);
    Animate();
    ShowBadge(look);
}

// Starts the time afresh instead of adding to it, so repeated calls do not make the shake longer.
void SkillBtn::Shake() {
    shake_ = kShakeSeconds;
}

// An empty slot counts as the id "". `lastSkill_` starts without a value, which differs from ""
// too, so the first call fills in the caption even for an empty slot.
void SkillBtn::ShowSkill(const Data::ZarnHeroSlot* skill) {
    const std::string_view id = skill != nullptr ? std::string_view(skill->skillId) : "";
    if (lastSkill_ == id) {
        return;
    }
    lastSkill_ = id;
    const ZarnSkillDef* def = FindDef(id);
    icon_->sprite = def != nullptr ? HeroArt::IconOf(*def) : nullptr;
    // An image without a sprite would show as a plain rectangle.
    icon_->SetEnabled(icon_->sprite != nullptr);
    // Translated first: half a name has no translation.
    name->SetText(skill != nullptr ? ShortName(ZARN_I18N::T(skill->name)) : "TRỐNG");
}

void SkillBtn::ShowState(const Look& look) {
    constexpr float kFlashSeconds = 0.45f;
    // Compares the old state with the new one, so it must stand before the assignment below. Only
    // the step from cooldown to ready flashes.
    if (state == BtnState::COOLDOWN && look.status.state == BtnState::READY) {
        flash_ = kFlashSeconds;
    }
    state = look.status.state;
    // The state is the index, so a new `BtnState` needs its entry in `kColors` at the same place.
    const Colors& colors = kColors[static_cast<int>(state)];
    if (bg_->sprite == Disc()) {  // the skin's medal has a colour of its own
        bg_->color = colors.bg;
    }
    ring_->color = look.pressed ? kWhite : colors.ring;
    icon_->color = colors.icon;
    tag_->color = colors.tag;
    Say(tag_, look.status.tag);
    name->SetEnabled(look.status.tag.empty());
    rt->GetNode()->SetLocalScale(look.pressed ? kPressedScale : 1.0f);
}

void SkillBtn::ShowCooldown(const Look& look) {
    if (state != BtnState::COOLDOWN) {
        // Clears what the last frame of a cooldown left behind.
        cd_->fillAmount = 0;
        sec_->SetText("");
        return;
    }
    const float left = look.status.cooldownLeft;
    // The dark sweep covers the share still to wait: 2 of 8 seconds left fill a quarter. The skill
    // is read unchecked here, so `COOLDOWN` must not come with a null skill.
    cd_->fillAmount = InverseLerp(0, look.skill->cooldown, left);
    // Whole seconds are rounded up, so 2.3 reads "3"; below one second tenths are shown, such as
    // "0.4".
    sec_->SetText(left >= 1 ? std::to_string(CeilToInt(left)) : Format::Number(left, "0.0"));
}

// An empty slot has no badge, and its `autoOn` is false whatever the look says.
void SkillBtn::ShowBadge(const Look& look) {
    autoOn = look.skill != nullptr && look.autoOn;
    autoRt->GetNode()->SetActive(look.skill != nullptr);
    autoBg_->GetNode()->SetActive(autoOn);
    Say(autoTx_, autoOn ? "TỰ" : "TAY");
}

void SkillBtn::Animate() {
    constexpr Color kGlow{1, 0.78f, 0.3f};
    constexpr float kFlashStrength = 1.6f;
    constexpr float kShakePixels = 9;
    constexpr float kShakeRate = 80;
    const float now = Time::Now();
    flash_ = MoveTowards(flash_, 0, Time::Delta());
    shake_ = MoveTowards(shake_, 0, Time::Delta());

    // Swings between 0.04 and 0.16. The slot shifts the phase, so that the buttons do not breathe
    // in step.
    const float breath = 0.1f + 0.06f * std::sin(4 * now + static_cast<float>(slot_));
    // The stronger of the two wins. A fresh flash of 0.45 seconds gives an alpha of about 0.72 and
    // outshines the breath until some 0.1 seconds are left.
    glow_->color =
        kGlow.WithAlpha(std::max(state == BtnState::READY ? breath : 0, kFlashStrength * flash_));
    // The swing dies down with the time left: up to 9 pixels at first, 4.5 after half of the 0.3
    // seconds.
    const float sway = shake_ / kShakeSeconds * kShakePixels * std::sin(kShakeRate * now);
    // Counted from `home_` and not from the present place, so the button cannot drift and comes to
    // rest where it was built.
    rt->SetAnchoredPosition(home_ + Vec2(sway, 0));
}

}  // namespace Orvessa::Keepwright::Combat
