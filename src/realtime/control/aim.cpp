/*
 * Chooses the foe that the own hero faces and marks it on the ground. Each question builds a new
 * list with `Targets`, so a foe that has fallen or left is missing from the next answer. `Steer`
 * settles `marked` for the frame, the locked foe before the nearest, and `Draw` looks it up again
 * by its code before placing the ring. A lock is held as a code, not as a pointer, and goes to the
 * server whenever it is set.
 */
#include "realtime/control/aim.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "core/unicode.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/control/targets.hpp"
#include "realtime/effects/overhead.hpp"
#include "realtime/entities/entity.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/chest_field.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/scene/scene_kit.hpp"
#include "services/language/i18n.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kHeroSight = 8.0f;  // metres
constexpr float kHeroMark = 1.7f;

MpTarget TargetOf(const Ent& hero) {
    return {.code = hero.ent,
            .kind = MpTarget::Hero,
            .at = hero.vis,
            .sight = kHeroSight,
            .markWidth = kHeroMark};
}

}  // namespace

std::vector<MpTarget> MpAim::Targets() const {
    std::vector<MpTarget> targets;
    for (const auto& [number, entity] : lab.entities.ents) {
        if (entity.team != lab.link.myTeam && !entity.IsDown()) {
            targets.push_back(TargetOf(entity));
        }
    }
    lab.EachLayer([&](MpLayer& layer) { layer.AddTargets(targets); });
    for (MpTarget& target : targets) {
        // With `bfAcq` at 2 a hero is seen from 16 m instead of 8. A structure keeps its sight,
        // but its `chase` grows like that of the others.
        target.sight *= target.kind == MpTarget::Structure ? 1.0f : bfAcq;
        target.chase *= bfAcq;
    }
    return targets;
}

std::optional<MpTarget> MpAim::BfResolve(int code) const {
    const std::vector<MpTarget> targets = Targets();
    const auto found = std::ranges::find(targets, code, &MpTarget::code);
    // A copy, since the list ends with this call.
    return found != targets.end() ? std::optional(*found) : std::nullopt;
}

std::optional<MpTarget> MpAim::BfTarget() {
    if (bfLock != MpTargetCode::kNone) {
        if (const std::optional<MpTarget> locked = BfResolve(bfLock)) {
            return locked;
        }
        // Asking for the target thus changes state: a lock on somebody who is gone is released,
        // the server is told, and the nearest foe is chosen in the same call.
        BfSetLock(MpTargetCode::kNone);
    }
    const std::vector<MpTarget> targets = Targets();
    const MpTarget* nearest = MpTargetChoice::Nearest(targets, InRoom(lab.hero.pred.Place()));
    return nearest != nullptr ? std::optional(*nearest) : std::nullopt;
}

std::optional<Vec3> MpAim::SkillTarget(int slot, Vec3 from) {
    const float reach = MpTargeting::AimReachOf(slot);
    // Where only heroes fight, it is the nearest, whoever is locked.
    const bool fightsOthers = lab.fightsMonsters || MpBattlefield::BfActive();
    const std::optional<MpTarget> target = fightsOthers ? BfTarget() : std::nullopt;
    // Anything but a hero is hit at its edge, not its centre: a reach of 6, a radius of 1 and a
    // `target->reach` of 0.5 allow 7.5 in all.
    const float edge =
        target && target->kind != MpTarget::Hero ? target->radius + target->reach : 0;
    if (target && Distance(OnFloor(from), OnFloor(target->at)) <= reach + edge) {
        return target->at;
    }
    const std::vector<MpTarget> targets = Targets();
    // A target too far away does not waste the skill. Another foe within reach of `from` is taken,
    // and the lock stays.
    const MpTarget* nearest = MpTargetChoice::NearestOfAll(targets, from, reach);
    return nearest != nullptr ? std::optional(nearest->at) : std::nullopt;
}

std::optional<MpTarget> MpAim::NextFoe() const {
    constexpr float kAtHand = 4.0f;  // metres
    std::vector<MpTarget> targets = Targets();
    std::erase_if(targets,
                  [](const MpTarget& target) { return target.kind == MpTarget::Structure; });
    const MpTarget* next =
        MpTargetChoice::NearestOfAll(targets, InRoom(lab.hero.pred.Place()), kAtHand);
    return next != nullptr ? std::optional(*next) : std::nullopt;
}

void MpAim::BfSetLock(int code) {
    // Set before the message, so the lock holds here even if it could not be sent. The record is
    // written only for a lock that was.
    bfLock = code;
    if (lab.link.Say(RequestsID::ROOM_CMD, MpCodes::CMD_LOCK, code)) {
        lab.log.L(fmt::format("BF_LOCK,{},{}", F(lab.SrvNow()), code));
    }
}

void MpAim::Resumed() {
    // Sends the present lock once more, `kNone` included, so that the server holds the same one.
    BfSetLock(bfLock);
}

int MpAim::BfPick(Vec2 screen) const {
    // From the surest sign to the vaguest: a carried chest, a name tag, an overhead bar, and then
    // the places of the targets on the screen.
    if (const int carrier = lab.Find<MpChestField>()->CarrierUnder(screen)) {
        return carrier;  // the chest hides whoever is behind it
    }
    const int hero = lab.Find<MpNameTags>()->FoeUnder(screen);
    const int labelled =
        hero != MpTargetCode::kNone ? hero : lab.Find<MpOverheadBars>()->FoeUnder(screen);
    const std::vector<MpTarget> targets = Targets();
    const MpTarget* picked = MpTargetChoice::Picked(
        targets, screen, static_cast<float>(Screen::Height()),
        [this](Vec3 at, float up) { return lab.scene.ScreenOf(at, up); }, labelled);
    return picked != nullptr ? picked->code : MpTargetCode::kNone;
}

bool MpAim::TakesPress(const MpPointer& pointer) {
    const bool isLeftHalf = pointer.position.x < static_cast<float>(Screen::Width()) / 2;
    // The first finger on the left half is left to the stick. While one steers, a second finger
    // there can pick a target.
    if (isLeftHalf && lab.controls.joyFinger < 0) {
        return false;  // it becomes the stick
    }
    // The press counts as taken even if nobody is under it, and then the lock stays as it is.
    BfTapLock(pointer.position);
    return true;
}

/// A second tap on the locked target lets it go.
void MpAim::BfTapLock(Vec2 screen) {
    if (const int picked = BfPick(screen); picked != MpTargetCode::kNone) {
        BfSetLock(picked == bfLock ? MpTargetCode::kNone : picked);
    }
}

bool MpAim::KvFoeNear(float metres) const {
    const Vec3 own = InRoom(lab.hero.pred.Place());
    return std::ranges::any_of(Targets(), [&](const MpTarget& target) {
        return target.kind != MpTarget::Structure && glm::distance(target.at, own) < metres;
    });
}

std::string MpAim::TargetText() const {
    if (!marked) {
        return "";
    }
    // A hero can be gone from the entities by now, and then the name stored in the target is
    // shown.
    const Ent* hero = marked->kind == MpTarget::Hero ? lab.entities.Find(marked->code) : nullptr;
    return ZARN_I18N::T(bfLock != MpTargetCode::kNone ? "KHOÁ: " : "MỤC TIÊU: ") +
           (hero != nullptr ? BfName(*hero) : Unicode::ToUpper(ZARN_I18N::T(marked->name)));
}

void MpAim::Steer(MpControls& /*controls*/) {
    if (lab.hero.myDead && bfLock != MpTargetCode::kNone) {
        // Done before `BfTarget`, so that the hero does not revive with the old lock.
        BfSetLock(MpTargetCode::kNone);
    }
    marked = lab.link.joined && !lab.hero.myDead ? BfTarget() : std::nullopt;
}

void MpAim::Draw(float /*dt*/) {
    if (marked) {
        marked = BfResolve(marked->code);  // it has moved since
    }
    BfTgtMarker();
}

void MpAim::BfTgtMarker() {
    constexpr float kOverRings = 0.02f;  // metres
    // The ring is made for the first target and then kept, merely hidden while there is none.
    if (!bfTgtRing && marked) {
        bfTgtRing =
            MpKit::GlowDisc(lab.scene.root, {.name = "bfTarget", .color = {1.0f, 0.25f, 0.15f}});
    }
    if (!bfTgtRing) {
        return;
    }
    bfTgtRing->SetActive(marked.has_value());
    if (marked) {
        // Between 0.92 and 1.08 of the width, so the mark of a hero swings from about 1.56 to 1.84
        // m. `LayDisc` takes half of it, the scale all of it.
        const float breath = 1.0f + 0.08f * std::sin(6.0f * Time::Unscaled());
        const float width = marked->markWidth * breath;
        MpKit::LayDisc(lab.scene, bfTgtRing, marked->at + kUp * kOverRings, width / 2);
        bfTgtRing->SetLocalScale({width, width, 1.0f});
    }
}

}  // namespace Orvessa::Keepwright
