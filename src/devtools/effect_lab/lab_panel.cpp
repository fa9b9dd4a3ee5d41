/*
 * Draws a panel for trying effects by hand on two figures, and plays what is clicked. OnGui draws
 * the rows and handles their clicks in the same pass; the selected profile is what the buttons,
 * the status switches and the repeat work with. The whole skill goes through ZARN_Vfx, while the
 * buttons for its cast, weapon, projectile and impact call the modules directly, with fixed times
 * and places.
 */
#include "devtools/effect_lab/lab_panel.hpp"

#include "effects/playback/pool.hpp"
#include "effects/playback/registry.hpp"
#include "effects/vfx.hpp"
#include "engine/scene/time.hpp"
#include "engine/text/overlay.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Rect kArea{10, 10, 300, 560};
constexpr float kLineHeight = 24;
constexpr float kMargin = 8;

// These two are not cast at an enemy: they are played as an aura on the hero, followed by a
// reflected blow.
bool IsWard(const VfxProfile& profile) {
    return profile->id == "VFX_ALAHAN_AURA_01" || profile->id == "VFX_KIMCANG_GUARD_01";
}

}  // namespace

Rect LabPanel::Line(int number) {
    const float top = kArea.y + kMargin + kLineHeight * static_cast<float>(number + 1);
    return {kArea.x + kMargin, top, kArea.width - 2 * kMargin, kLineHeight - 2};
}

LabPanel::LabPanel(Lab& lab) {
    lab.stage.Clear();
    lab.stage.SetCam({-0.1f, 0.95f}, 1.9f);
    ic = lab.stage.Char(
        {.visual = LabCast::kSabreHero, .at = {-2, 0.1f}, .facing = {1.6f, 0}, .scale = 1.1f});
    it = lab.stage.Char({.visual = LabCast::kSwordsman, .at = {1.6f, 0}, .facing = {-2, 0.1f}});
}

void LabPanel::Repeat() {
    constexpr float kPause = 2;
    // The next time is set before playing. When the switch is turned on after a longer break, the
    // first play comes without a wait.
    if (repeat && Time::Now() > nextRepeat) {
        nextRepeat = Time::Now() + kPause;
        PlaySel();
    }
}

void LabPanel::OnGui() {
    // The methods share one signature, so a new button needs only a row here.
    static constexpr Part kParts[] = {
        {"Play FULL skill", &LabPanel::PlayWhole}, {"Cast only", &LabPanel::PlayCast},
        {"Weapon energy", &LabPanel::PlayWeapon},  {"Projectile only", &LabPanel::PlayMissile},
        {"Impact only", &LabPanel::PlayImpact},    {"Reflect event", &LabPanel::PlayReflect}};
    const Overlay overlay;
    // Counts the rows as they are drawn, so the order of the calls below is the order on the
    // panel.
    int line = 0;
    overlay.Box(kArea, "");
    overlay.Label(Line(-1), "MARTIAL VFX LAB (DEV)", {.bold = true, .align = TextAlign::Center});
    for (int i = 0; i < Count(ids); ++i) {
        // A click on the row already selected changes nothing, so one skill stays selected.
        if (overlay.Toggle(Line(line++), i == sel, ids[i])) {
            sel = i;
        }
    }
    // Looked up after the rows above, so a new choice counts in this same pass.
    const VfxProfile profile = ZARN_VfxDB::Get(ids[sel]);
    for (const Part& part : kParts) {
        // The button is asked first, so it is drawn even when the skill has no profile; then a
        // click does nothing.
        if (overlay.Button(Line(line++), part.caption) && profile) {
            (this->*part.play)(profile);
        }
    }
    for (int i = 0; i < Count(kStatuses); ++i) {
        // The toggle gives back the new state, and a difference from the stored one means a click.
        if (overlay.Toggle(Line(line++), stOn[i], kStatuses[i]) != stOn[i]) {
            ToggleStatus(i, profile);
        }
    }
    repeat = overlay.Toggle(Line(line++), repeat, "Repeat every 2 s");
    overlay.Label(Line(line++),
                  fmt::format("active={} particles={} pooled={}", ZARN_VfxPool::ActiveCount(),
                              ZARN_VfxPool::Particles(), ZARN_VfxPool::Objects()));
}

void LabPanel::PlaySel() {
    if (const VfxProfile profile = ZARN_VfxDB::Get(ids[sel])) {
        PlayWhole(profile);
    }
}

void LabPanel::PlayWhole(const VfxProfile& profile) {
    if (IsWard(profile)) {
        ZARN_Vfx::Aura(profile->id, ic);
        PlayReflect(profile);
    } else {
        LabStage::Anim(ic, SpriteAction::kAttack);
        ZARN_Vfx::PlaySkill(profile->id, {.caster = ic, .target = it, .at = it->Feet()});
    }
}

void LabPanel::PlayCast(const VfxProfile& profile) {
    ZARN_VfxModules::Cast(profile->cast.module, profile,
                          {.caster = ic, .to = it->Feet(), .time = profile->cast.time});
}

void LabPanel::PlayWeapon(const VfxProfile& profile) {
    ZARN_VfxModules::Weapon(profile, ic, /*duration=*/0.8f, /*intensity=*/1);
}

void LabPanel::PlayMissile(const VfxProfile& profile) {
    ZARN_VfxModules::Projectile(
        profile->projectile.module, profile,
        {.from = VfxU::Hand(ic, /*face=*/1), .to = it->Body(), .time = 0.35f});
}

void LabPanel::PlayImpact(const VfxProfile& profile) {
    ZARN_VfxModules::Impact(profile->impact.module, profile,
                            {.at = it->Feet(), .host = it, .lead = 0.3f});
}

void LabPanel::PlayReflect(const VfxProfile& profile) {
    ZARN_Vfx::Reflect(profile->id, /*defender=*/ic, /*attacker=*/it);
}

// Flips the stored state first and then acts on the new one. The profile chosen at that moment
// goes with the status; a later choice is passed on only by switching it off and on.
void LabPanel::ToggleStatus(int number, const VfxProfile& profile) {
    constexpr float kForLong = 999;
    const std::string_view status = kStatuses[number];
    stOn[number] = !stOn[number];
    if (stOn[number]) {
        // Only poison gets a tick, each half second.
        ZARN_Vfx::Status(status, profile, it, kForLong, status == "STATUS_POISON" ? 0.5f : 0);
    } else {
        ZARN_Vfx::ClearStatus(status, it);
    }
}

}  // namespace Orvessa::Keepwright
