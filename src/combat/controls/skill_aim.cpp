/*
 * Turns a key press or a drag into a cast command: the aimed path keeps a direction and a share of
 * the range in the object's fields, and the tapped path lets the simulation's targets decide. A
 * key press on an aimable skill starts an aim, mouse updates refresh it, and the release casts it.
 * Both paths offer the press to the buffer first, then run the pre-check, and only then build and
 * send a command. A buffered press comes back later through Repeat.
 */
#include "combat/controls/skill_aim.hpp"

#include "combat/controls/picking.hpp"
#include "core/log.hpp"
#include "engine/math/directions.hpp"
#include "sim/hero/aim.hpp"

namespace Orvessa::Keepwright::Combat {

namespace {

// A point on the very rim of the range could be rounded out of it.
constexpr float kMostOfRange = 0.995f;
// Subtracted in the same unit as castRange, unlike kMostOfRange, which is a share of it.
constexpr float kRimMargin = 0.05f;

}  // namespace

void SkillAim::KeyDown(int slot, const Sim::Unit& hero) {
    const Data::ZarnHeroSlot* skill = Combat::SlotOf(hero, slot);
    if (skill == nullptr || !Aimable(*skill)) {
        Tap(hero, slot);
        return;
    }
    Begin(slot, /*fromMouse=*/true);
    Log::Info("[ZARN_HUD] NGAM (phim {})", slot + 1);
}

void SkillAim::KeyUp(int slot, const Sim::Unit& hero) {
    // A release counts only for the slot that a key is aiming. After a cancel aimSlot is -1, so
    // letting go of the key then casts nothing.
    if (slot == aimSlot && aimFromMouse) {
        CastAimed(hero, slot);
        // Must follow CastAimed, which still reads aimFromMouse to label the command.
        EndAim();
    }
}

void SkillAim::UpdateMouseAim(const Sim::Unit& hero, Vec2 mouse) {
    const Vec2 position = ToVec(hero.position);
    aimDir = mouse - BattleToScreen(position);
    if (const Data::ZarnHeroSlot* skill = Combat::SlotOf(hero, aimSlot)) {
        const float distance = Distance(ScreenToBattle(mouse), position);
        // With a range of 10, a pointer 4 away gives 0.4 and one 15 away gives 1. A skill without
        // a range takes 1, which also avoids dividing by zero.
        aimDist01 = skill->castRange > 0 ? Clamp01(distance / skill->castRange) : 1;
    }
}

void SkillAim::Begin(int slot, bool fromMouse) {
    // Direction and distance are left as they were, so they hold the previous aim until the next
    // update.
    aimSlot = slot;
    aimCancel = false;
    aimFromMouse = fromMouse;
}

void SkillAim::CancelAim(std::string_view cause) {
    ++cancels;
    Log::Info("[ZARN_HUD] HUY ngam slot{} ({}) — khong gui lenh, khong ton hoi chieu / noi luc",
              aimSlot + 1, cause);
    link_.Msg("Đã hủy — không tốn hồi chiêu");
    // Comes last because the log line above needs aimSlot, which this sets to -1.
    EndAim();
}

void SkillAim::EndAim() {
    aimSlot = -1;
    aimFromMouse = false;
}

Vec2 SkillAim::Direction() const {
    return DirectionOr(ScreenDirToBattle(aimDir), moves_.lastBattleDir);
}

Vec2 SkillAim::GroundPoint(const Sim::Unit& hero, const Data::ZarnHeroSlot& skill) const {
    // A full drag with a range of 10 lands 9.95 from the hero, while a share of 0.5 gives 5
    // unchanged.
    return ToVec(hero.position) + Direction() * skill.castRange * std::min(aimDist01, kMostOfRange);
}

void SkillAim::CastAimed(const Sim::Unit& hero, int slot) {
    // The press carries its own aim, so that a buffered one can be replayed after the fields have
    // changed.
    const SkillPress press{.slot = slot, .aimed = true, .aimDir = aimDir, .aimDist01 = aimDist01};
    // If the buffer takes the press, the pre-check is not run. The slot is dereferenced below
    // without a null test, so the pre-check has to come first.
    if (buffer_.MobTryBuffer(hero, press) || !casts_.PreCheck(hero, slot)) {
        return;
    }
    const Data::ZarnHeroSlot& skill = *Combat::SlotOf(hero, slot);
    Data::ZarnCmd cast{.type = Data::ZarnCmdType::kCast, .slot = slot};
    if (Sim::IsAimedAtGround(skill.targetMode)) {
        SetGroundPoint(cast, GroundPoint(hero, skill));
    } else {
        SetDirection(cast, Direction());
    }
    casts_.Send(cast, aimFromMouse ? "PHIM+CHUOT" : "KEO-THA");
}

void SkillAim::Tap(const Sim::Unit& hero, int slot) {
    // Only the slot is buffered: when Repeat brings the press back, the target is chosen afresh.
    if (buffer_.MobTryBuffer(hero, {.slot = slot}) || !casts_.PreCheck(hero, slot)) {
        return;
    }
    const Data::ZarnHeroSlot& skill = *Combat::SlotOf(hero, slot);
    Data::ZarnCmd cast{.type = Data::ZarnCmdType::kCast, .slot = slot};
    if (ChooseTarget(hero, skill, cast)) {
        casts_.Send(cast, "CHAM");
        return;
    }
    casts_.Reject(slot, Battle::ZARN_REJ_TARGET, /*local=*/true);
    if (skill.targetMode == Data::ZarnTarget::TARGET_ALLY) {
        link_.Msg("Không có đồng minh bị thương trong tầm", kBad);
    } else if (Sim::IsAimedAtGround(skill.targetMode)) {
        link_.Msg("Không có mục tiêu trong tầm — giữ và kéo để chọn vùng", kBad);
    }
}

void SkillAim::Repeat(const Sim::Unit& hero, SkillPress press) {
    if (!press.aimed) {
        Tap(hero, press.slot);
        return;
    }
    // CastAimed reads its aim from the fields, so the press's aim is swapped in. The local copy of
    // the press then holds the player's current aim, which is put back after the cast.
    std::swap(aimDir, press.aimDir);
    std::swap(aimDist01, press.aimDist01);
    CastAimed(hero, press.slot);
    aimDir = press.aimDir;
    aimDist01 = press.aimDist01;
}

bool SkillAim::ChooseTarget(const Sim::Unit& hero, const Data::ZarnHeroSlot& skill,
                            Data::ZarnCmd& cast) const {
    using namespace Data::ZarnTarget;
    const int target = link_.sim->ZarnPeekTarget(cast.slot);
    // A directional skill can be cast at nothing, so this branch succeeds even without a target.
    if (Sim::IsAimedByDirection(skill.targetMode)) {
        SetDirection(cast, DirectionOr(TappedDirection(hero, skill, target), {1, 0}));
        return true;
    }
    if (Sim::IsAimedAtGround(skill.targetMode) && target >= 0) {
        Vec2 way = Toward(hero, target);
        // With a range of 10, a target 12 away is replaced by a point 9.95 away on the same line;
        // a target 7 away is hit at its centre.
        if (Length(way) > skill.castRange) {
            way = Normalized(way) * (skill.castRange - kRimMargin);
        }
        SetGroundPoint(cast, ToVec(hero.position) + way);
        return true;
    }
    switch (skill.targetMode) {
        case SELF:
            return true;
        case AUTO_TARGET:
            return target >= 0;
        // Here the target is written into the command. AUTO_TARGET and TARGET_ALLY only test that
        // one exists.
        case TARGET_ENEMY:
            cast.b = target;
            return target >= 0;
        case TARGET_ALLY:
            return link_.sim->ZarnPeekAllyFor(cast.slot) >= 0;
        default:
            return false;
    }
}

Vec2 SkillAim::TappedDirection(const Sim::Unit& hero, const Data::ZarnHeroSlot& skill,
                               int target) const {
    constexpr float kLockReach = 1.15f;  // of the skill's length
    // A line of length 8 accepts a lock up to 9.2 away; beyond that MobLockIn gives -1 and the
    // next candidate is tried.
    const int lock = targeting_.MobLockIn(kLockReach * skill.lineLength);
    for (const int building : {lock, target, hero.target}) {
        if (link_.sim->Stands(building)) {
            return Toward(hero, building);
        }
    }
    return moves_.lastBattleDir;
}

Vec2 SkillAim::Toward(const Sim::Unit& hero, int building) const {
    return ToVec(link_.sim->_buildings[building].worldCenterPosition - hero.position);
}

}  // namespace Orvessa::Keepwright::Combat
