/*
 * Chooses each frame which aim to show: the enemy under the mouse first, otherwise the place of
 * the last order while its flash lasts.
 */
#include "realtime/war/marks/war_aim.hpp"

#include "engine/input/input.hpp"
#include "engine/scene/time.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/floor.hpp"
#include "realtime/war/control/war_camera.hpp"
#include "realtime/war/control/war_commander.hpp"
#include "realtime/war/war.hpp"
#include "services/quality/web_env.hpp"

namespace Orvessa::Keepwright {

// Only notes place and end; RefreshHud does the showing. A new call replaces an earlier flash and
// starts the time again.
void MpWarAim::KvAimFlash(MpPoint at) {
    constexpr float kSeconds = 1.2f;
    kvAimFlashAt = at;
    kvAimFlashT = Time::Unscaled() + kSeconds;
}

void MpWarAim::RefreshHud() {
    constexpr float kFlashRadius = 3.0f;
    constexpr float kIconHeight = 4.0f;
    if (!lab.Find<MpWar>()->kv || !lab.scene.root) {
        return;
    }
    std::optional<AimMark::Aim> aim = Hovered();
    if (!aim && Time::Unscaled() < kvAimFlashT) {
        aim = {.at = InRoom(kvAimFlashAt), .radius = kFlashRadius, .iconHeight = kIconHeight};
    }
    // Passed on even when empty, so the mark learns that there is nothing to aim at.
    mark_.Show(aim);
}

std::optional<AimMark::Aim> MpWarAim::Hovered() const {
    const MpWar& war = *lab.Find<MpWar>();
    const bool isSelected = war.general.kvHeroSel || war.armies.KvSelCount() > 0;
    // With touch there is no pointer that hovers, so only the flash can show.
    if (!isSelected || !Input::Touches().empty() || ZARN_WebEnv::Touch()) {
        return std::nullopt;
    }
    const Vec2 mouse = Input::MousePosition();
    const std::optional<MpPoint> ground = lab.Find<MpWarCamera>()->GroundOf(mouse);
    const std::optional<WarTarget> enemy =
        ground ? lab.Find<MpWarCommander>()->KvEnemyAt(*ground) : std::nullopt;
    // The icon follows the pointer on the screen, whereas the flash gives a height for it instead.
    return enemy ? std::optional(AimMark::Aim{.at = InRoom(enemy->at),
                                              .radius = enemy->rad,
                                              .icon = mouse + AimMark::kBesidePointer})
                 : std::nullopt;
}

}  // namespace Orvessa::Keepwright
