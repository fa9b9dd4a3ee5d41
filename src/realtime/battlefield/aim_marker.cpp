/*
 * Finds the enemy under the mouse or a finger and marks it, anew at each HUD refresh. `FindAim`
 * gets a target code, from the mouse directly or through `Touched`, and `BfCodePos` resolves it to
 * a place and a ring radius. `AimMark::Show` then draws that, or hides the mark when there is
 * nothing. The code is what is remembered between frames, not the place, so the mark follows a
 * target that moves.
 */
#include "realtime/battlefield/aim_marker.hpp"

#include "combat/view/widgets.hpp"
#include "engine/input/input.hpp"
#include "engine/scene/time.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/control/aim.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/ground_ring.hpp"
#include "realtime/scene/scene_kit.hpp"
#include "services/quality/web_env.hpp"
#include "stage/room.hpp"
#include "ui/art.hpp"

namespace Orvessa::Keepwright {
namespace {

// In metres.
constexpr float kHeroRing = 1.7f;
constexpr float kSoldierRing = 1.3f;
// Added to a structure's own radius: one of 3 metres gets a ring of radius 4, so 8 metres wide
// before the pulse.
constexpr float kWiderThanStructure = 1.0f;

}  // namespace

void AimMark::KvAimEnsure() {
    if (!kvAimIcon) {
        kvAimIcon = Combat::Img(lab_.scene.hud, "kvAim",
                                {.sprite = ZARN_Art::U("ui2_attack_swords"), .size = Vec2(60)});
        kvAimIcon->keepAspect = true;
        kvAimIcon->GetNode()->SetAsFirstSibling();  // behind the controls
    }
    if (!kvAimRing) {  // it goes with the scene
        constexpr Color kRed{1.0f, 60 / 255.0f, 45 / 255.0f};
        kvAimRing = KvRingGo(lab_.scene.root, "kvAimRing", MakeRingMaterial("KV_AIM_RING", kRed));
    }
}

void AimMark::Show(const std::optional<Aim>& aim) {
    constexpr float kRingHeight = 0.24f;  // metres over other rings
    KvAimEnsure();
    kvAimIcon->GetNode()->SetActive(aim.has_value());
    kvAimRing->SetActive(aim.has_value());
    // Both nodes are switched off by now, so their old place and size do not matter until the next
    // aim sets them.
    if (!aim) {
        return;
    }
    const float pulse = 1.0f + 0.12f * std::sin(10.0f * Time::Unscaled());
    const float width = 2.0f * aim->radius * pulse;
    const Vec3 over = lab_.scene.ScreenOf(aim->at, aim->iconHeight);
    kvAimIcon->GetRect()->SetAnchoredPosition(
        lab_.scene.OnHud(aim->icon ? Vec3(*aim->icon, 0.0f) : over));
    kvAimIcon->GetNode()->SetLocalScale(pulse);
    MpKit::LayDisc(lab_.scene, kvAimRing, aim->at + kUp * kRingHeight, width / 2);
    kvAimRing->SetLocalScale({width, width, 1.0f});
}

void MpAimMarker::RefreshHud() {
    // The scene root is tested because `Show` hangs the ring under it. A war room does not get its
    // mark from here.
    if (lab.Find<MpBattlefield>()->bf && !Stage::room.isWar && ZARN_MpLab::World &&
        lab.scene.root) {
        mark_.Show(FindAim());
    }
}

// ---- At whom

std::optional<AimMark::Aim> MpAimMarker::FindAim() {
    // The mouse counts only while no finger is down and the environment does not report touch. Its
    // pick is live, so the mark goes as soon as the pointer leaves the enemy, while a touched one
    // lingers.
    const bool hasMouse = Input::Touches().empty() && !ZARN_WebEnv::Touch();
    const int code = hasMouse ? lab.Find<MpAim>()->BfPick(Input::MousePosition()) : Touched();
    std::optional<AimMark::Aim> aim = BfCodePos(code);
    if (aim && hasMouse) {
        // Only the mouse sets `icon`. After a touch it stays empty, and `Show` puts the swords
        // above the target instead.
        aim->icon = Input::MousePosition() + AimMark::kBesidePointer;
    }
    if (const Ent* own = lab.entities.Find(lab.link.myEnt); !aim && BfAimTestOn && own != nullptr) {
        aim = AimMark::Aim{.at = own->vis, .radius = kHeroRing};
    }
    return aim;
}

int MpAimMarker::Touched() {
    constexpr float kStays = 1.2f;  // seconds
    // The first finger that hits an enemy wins. While it stays there, each refresh renews the
    // time, so the countdown really begins when it lifts or slides off.
    for (const Touch& touch : Input::Touches()) {
        const int code =
            IsOnControls(touch.position) ? 0 : lab.Find<MpAim>()->BfPick(touch.position);
        if (code != MpTargetCode::kNone) {
            bfAimFlashCode = code;
            bfAimFlashT = Time::Unscaled() + kStays;
            break;
        }
    }
    // An enemy last touched at 10.0 stays marked until 11.2, unless another is touched before.
    // Touching empty ground does not clear it.
    return Time::Unscaled() < bfAimFlashT ? bfAimFlashCode : MpTargetCode::kNone;
}

// Tests the attack, dash and skill buttons. Any further button that must not pick the enemy behind
// it has to be added here.
bool MpAimMarker::IsOnControls(Vec2 point) const {
    const MpActionButtons& actions = lab.Find<MpHud>()->actions;
    return Combat::InRect(actions.atkBtn, point) || Combat::InRect(actions.dashBtn, point) ||
           std::ranges::any_of(actions.skBtns, [point](const Handle<LayoutRect>& button) {
               return Combat::InRect(button, point);
           });
}

// A code that no longer resolves gives nothing, which hides the mark even if `Touched` still holds
// that code.
std::optional<AimMark::Aim> MpAimMarker::BfCodePos(int code) const {
    const std::optional<MpTarget> target = lab.Find<MpAim>()->BfResolve(code);
    if (!target) {
        return std::nullopt;
    }
    switch (target->kind) {
        case MpTarget::Hero:
            return AimMark::Aim{.at = target->at, .radius = kHeroRing};
        case MpTarget::Creature:
            return AimMark::Aim{.at = target->at, .radius = kSoldierRing};
        default:
            return AimMark::Aim{.at = target->at, .radius = target->radius + kWiderThanStructure};
    }
}

}  // namespace Orvessa::Keepwright
