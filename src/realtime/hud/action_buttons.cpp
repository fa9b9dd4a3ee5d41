/*
 * Builds the round buttons for attack, skills and dash at the bottom right of the screen, then
 * shows their cooldowns. Build must come first: it stores the handles of the shades, numbers and
 * attack ring, and Refresh writes to them without a check. Refresh turns the ticks left of the own
 * hero into shares and seconds. Presses are not handled here; the button handles are public for
 * that.
 */
#include "realtime/hud/action_buttons.hpp"

#include "combat/view/widgets.hpp"
#include "core/format.hpp"
#include "core/unicode.hpp"
#include "engine/scene/time.hpp"
#include "screens/hero/hero_art.hpp"
#include "ui/art.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
using namespace Combat;
using namespace ZarnMpCore;
namespace {

// From the bottom right of the screen.
constexpr Vec2 kAttackPlace{-230, 190};
constexpr float kAttackSize = 240;
constexpr Vec2 kDashPlace{-630, 120};
constexpr float kDashSize = 120;
// Places and sizes are both indexed by slot, so a change to one slot needs a look at both arrays.
constexpr std::array<Vec2, kSlots> kSkillPlaces{
    {{-480, 140}, {-470, 330}, {-330, 480}, {-125, 500}}};
constexpr std::array<float, kSlots> kSkillSizes{140, 140, 140, 150};
constexpr int kUltimate = 3;

constexpr Color kPlate{0.07f, 0.055f, 0.05f, 0.88f};
constexpr Color kSkillRing{0.55f, 0.8f, 1.0f, 0.95f};
constexpr Color kUltimateRing{1.0f, 0.75f, 0.3f, 0.95f};

Handle<LayoutRect> AddButton(Handle<Node> safe, std::string name, Vec2 place, float size) {
    return AddRect(safe, std::move(name), Placement::At(Anchor::kBottomRight, place, Vec2(size)));
}

}  // namespace

Handle<LayoutRect> AddRoundButton(Handle<Node> safe, const MpRoundLook& look) {
    const Vec2 size(look.size);
    const auto button = AddButton(safe, look.name, look.place, look.size);
    Img(button, "bg", {.sprite = Disc(), .size = size, .color = look.disc});
    Img(button, "ring", {.sprite = Ring(), .size = size, .color = look.ring});
    return button;
}

// Starts at zero, so the button looks ready until the first Refresh. The shade is a disc cut
// radially from the top.
Handle<Image> AddSweep(Handle<Node> button, float size) {
    constexpr Color kShade{0, 0, 0, 0.62f};
    const auto sweep = Img(button, "cd", {.sprite = Disc(), .size = Vec2(size), .color = kShade});
    sweep->SetFill({.method = FillMethod::Radial, .origin = FillOrigin::Top, .clockwise = false});
    sweep->fillAmount = 0.0f;
    return sweep;
}

void MpActionButtons::Build(Handle<Node> safe, const Defs& skills, int learned) {
    BuildAttack(safe);
    for (int slot = 0; slot < kSlots; ++slot) {
        // Being locked matters only for a slot without a skill. With two learned, an empty slot 1
        // reads "TRỐNG", while empty slots 2 and 3 read "CHƯA HỌC".
        BuildSkill(safe, slot, skills[slot], slot >= learned);
    }
    BuildDash(safe);
}

void MpActionButtons::BuildAttack(Handle<Node> safe) {
    const Vec2 whole(kAttackSize);
    atkBtn = AddButton(safe, "atk", kAttackPlace, kAttackSize);
    Img(atkBtn, "bg", {.sprite = Disc(), .size = whole, .color = {0.32f, 0.07f, 0.05f, 0.88f}});
    atkRingImg = Img(atkBtn, "ring", {.sprite = Ring(), .size = whole, .color = Kit::GOLD});
    // The picture may be missing; the word then moves from below the swords to the middle of the
    // button.
    const Ref<Sprite> swords = ZARN_Art::U("ui2_attack_swords");
    if (swords) {
        Img(atkBtn, "sw", {.sprite = swords, .at = {0, 14}, .size = Vec2(180)})->keepAspect = true;
    }
    Tx(atkBtn, "t",
       {.text = "ĐÁNH",
        .at = {0, swords ? -66.0f : 0.0f},
        .box = {kAttackSize, 36},
        .size = 26,
        .color = {1, 0.93f, 0.8f}});
}

void MpActionButtons::BuildSkill(Handle<Node> safe, int slot, const ZarnSkillDef* skill,
                                 bool isLocked) {
    const float size = kSkillSizes[slot];
    const Vec2 whole(size);
    const Handle<LayoutRect> button =
        AddButton(safe, fmt::format("sk{}", slot), kSkillPlaces[slot], size);
    skBtns[slot] = button;
    Img(button, "bg", {.sprite = Disc(), .size = whole, .color = kPlate});
    // A skill without an icon still gets its plate, ring and name.
    if (const Ref<Sprite> icon = skill != nullptr ? HeroArt::IconOf(*skill) : nullptr) {
        Img(button, "icon", {.sprite = icon, .at = {0, 4}, .size = 0.66f * whole})->keepAspect =
            true;
    }
    skFills[slot] = AddSweep(button, size);
    Img(button, "ring",
        {.sprite = Ring(), .size = whole, .color = slot == kUltimate ? kUltimateRing : kSkillRing});
    skCdTs[slot] = Tx(button, "sec", {.box = {size, 60}, .size = 38});
    // The shade and the number are made even for an empty slot and only hidden, since Refresh
    // writes to those of every slot.
    if (skill == nullptr) {
        // The hero may still wait for what he had there under another route.
        skFills[slot]->GetNode()->SetActive(false);
        skCdTs[slot]->GetNode()->SetActive(false);
        Img(button, "lock", {.sprite = Disc(), .size = whole, .color = {0, 0, 0, 0.55f}});
    }
    // The name stands just below the button: 12 under its edge, so at -82 for a size of 140.
    Tx(button, "name",
       {.text = skill != nullptr ? Unicode::ToUpper(skill->name)
                : isLocked       ? "CHƯA HỌC"
                                 : "TRỐNG",
        .at = {0, -size / 2 - 12},
        .box = {200, 22},
        .size = 13,
        .color = {0.85f, 0.93f, 1}});
}

void MpActionButtons::BuildDash(Handle<Node> safe) {
    const Vec2 whole(kDashSize);
    dashBtn = AddButton(safe, "dash", kDashPlace, kDashSize);
    Img(dashBtn, "bg", {.sprite = Disc(), .size = whole, .color = {0.05f, 0.12f, 0.1f, 0.88f}});
    dashFill = AddSweep(dashBtn, kDashSize);
    Img(dashBtn, "ring", {.sprite = Ring(), .size = whole, .color = {0.55f, 1, 0.75f, 0.95f}});
    Tx(dashBtn, "t",
       {.text = "KHINH\nCÔNG",
        .at = {0, 2},
        .box = {kDashSize, 70},
        .size = 22,
        .color = {0.85f, 1, 0.9f}});
    dashCdT = Tx(dashBtn, "sec", {.at = {0, -76}, .box = {kDashSize, 40}, .size = 34});
}

// Has to run steadily, also while the skills are ready: that is how it learns when a cooldown
// began.
void MpActionButtons::Refresh(const Mover& own, bool attacks) {
    for (int slot = 0; slot < kSlots; ++slot) {
        const int ticks = Cd(own, slot);
        // While a skill is ready, this moves along with the clock; once it cools down, it stays at
        // the last ready moment.
        readyAt_[slot] = ticks < 1 ? Time::Unscaled() : readyAt_[slot];
        const float passed = Time::Unscaled() - readyAt_[slot];
        const float left = static_cast<float>(ticks) * DT;
        // Time passed and time left add up to the whole wait, so its length need not be known: 3 s
        // after use with 5 s left, the shade covers 5 / 8 = 0.625. A ready skill skips the
        // division, which could be 0 / 0.
        skFills[slot]->fillAmount = ticks < 1 ? 0.0f : left / (left + passed);
        // Rounded up, so that the last 0.2 s still read 1 and not 0.
        skCdTs[slot]->SetText(
            ticks < 1 ? "" : fmt::format("{:.0f}", std::ceil(static_cast<float>(ticks) * DT)));
    }
    // The dash has one fixed cooldown, so its share comes straight from the ticks. The cast keeps
    // this from being a whole-number division.
    dashFill->fillAmount = static_cast<float>(own.dashCd) / DASH_CD;
    const float rest = static_cast<float>(own.dashCd) * DT;
    dashCdT->SetText(own.dashCd < 1 ? "" : Format::Number(rest, "0.0"));
    atkRingImg->color = attacks ? kWhite : Kit::GOLD;
}

}  // namespace Orvessa::Keepwright
