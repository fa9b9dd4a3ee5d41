#include "realtime/control/aim.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "core/log.hpp"
#include "core/unicode.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "net/sender.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/fire.hpp"
#include "realtime/control/targets.hpp"
#include "realtime/effects/overhead.hpp"
#include "realtime/entities/entity.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/chest_field.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/scene/scene_kit.hpp"
#include "services/language/i18n.hpp"
#include "sim/hero/self_cast.hpp"
#include "sim/rooms/mp_core.hpp"
#include "sim/rooms/self_help.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace ZarnMpCore;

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

void MpAim::Start() {
    bfAuto = ZARN_MpLab::TestAuto;
}

// ---- The target

std::vector<MpTarget> MpAim::Targets() const {
    std::vector<MpTarget> targets;
    for (const auto& [number, entity] : lab.entities.ents) {
        if (entity.team != lab.link.myTeam && !entity.IsDown()) {
            targets.push_back(TargetOf(entity));
        }
    }
    lab.EachLayer([&](MpLayer& layer) { layer.AddTargets(targets); });
    for (MpTarget& target : targets) {
        target.sight *= target.kind == MpTarget::Structure ? 1.0f : bfAcq;
        target.chase *= bfAcq;
    }
    return targets;
}

std::optional<MpTarget> MpAim::BfResolve(int code) const {
    const std::vector<MpTarget> targets = Targets();
    const auto found = std::ranges::find(targets, code, &MpTarget::code);
    return found != targets.end() ? std::optional(*found) : std::nullopt;
}

std::optional<MpTarget> MpAim::BfTarget() {
    if (bfLock != MpTargetCode::kNone) {
        if (const std::optional<MpTarget> locked = BfResolve(bfLock)) {
            return locked;
        }
        BfSetLock(MpTargetCode::kNone);
    }
    const std::vector<MpTarget> targets = Targets();
    const MpTarget* nearest = MpTargetChoice::Nearest(targets, InRoom(lab.hero.pred.Place()));
    return nearest != nullptr ? std::optional(*nearest) : std::nullopt;
}

std::optional<Vec3> MpAim::SkillTarget(int slot, Vec3 from) {
    const float reach = MpTargeting::AimReachOf(slot);
    const std::optional<MpTarget> target = BfTarget();
    const float edge =
        target && target->kind != MpTarget::Hero ? target->radius + target->reach : 0;
    if (target && Distance(OnFloor(from), OnFloor(target->at)) <= reach + edge) {
        return target->at;
    }
    const std::vector<MpTarget> targets = Targets();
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
    bfLock = code;
    SendRequest(RequestsID::ROOM_CMD, MpCodes::CMD_LOCK, code);
    lab.log.L(fmt::format("BF_LOCK,{},{}", F(lab.SrvNow()), code));
}

int MpAim::BfPick(Vec2 screen) const {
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
    if (isLeftHalf && lab.controls.joyFinger < 0) {
        return false;  // it becomes the stick
    }
    BfTapLock(pointer.position);
    return true;
}

/// A second tap on the locked target lets it go.
void MpAim::BfTapLock(Vec2 screen) {
    if (const int picked = BfPick(screen); picked != MpTargetCode::kNone) {
        BfSetLock(picked == bfLock ? MpTargetCode::kNone : picked);
    }
}

void MpAim::ToggleAuto() {
    bfAuto = !bfAuto;
    lab.log.L(fmt::format("BF_AUTO,{},{}", F(lab.SrvNow()), bfAuto ? 1 : 0));
}

bool MpAim::KvFoeNear(float metres) const {
    const Vec3 own = InRoom(lab.hero.pred.Place());
    return std::ranges::any_of(Targets(), [&](const MpTarget& target) {
        return target.kind != MpTarget::Structure && glm::distance(target.at, own) < metres;
    });
}

std::string MpAim::TargetText() const {
    if (!target_) {
        return "";
    }
    const Ent* hero = target_->kind == MpTarget::Hero ? lab.entities.Find(target_->code) : nullptr;
    return ZARN_I18N::T(bfLock != MpTargetCode::kNone ? "KHOÁ: " : "MỤC TIÊU: ") +
           (hero != nullptr ? BfName(*hero) : Unicode::ToUpper(ZARN_I18N::T(target_->name)));
}

void MpAim::Draw(float /*dt*/) {
    if (target_) {
        target_ = BfResolve(target_->code);  // it has moved since
    }
    BfTgtMarker();
}

void MpAim::BfTgtMarker() {
    constexpr float kOverRings = 0.02f;  // metres
    if (!bfTgtRing && target_) {
        bfTgtRing =
            MpKit::GlowDisc(lab.scene.root, {.name = "bfTarget", .color = {1.0f, 0.25f, 0.15f}});
    }
    if (!bfTgtRing) {
        return;
    }
    bfTgtRing->SetActive(target_.has_value());
    if (target_) {
        const float breath = 1.0f + 0.08f * std::sin(6.0f * Time::Unscaled());
        const float width = target_->markWidth * breath;
        MpKit::LayDisc(lab.scene, bfTgtRing, target_->at + kUp * kOverRings, width / 2);
        bfTgtRing->SetLocalScale({width, width, 1.0f});
    }
}

// ---- The attack

void MpAim::Steer(MpControls& controls) {
    if (lab.hero.myDead && bfLock != MpTargetCode::kNone) {
        BfSetLock(MpTargetCode::kNone);
    }
    target_ = lab.link.joined && !lab.hero.myDead ? BfTarget() : std::nullopt;
    BfAssist(controls);
}

void MpAim::BfAssist(MpControls& controls) {
    const MpPoint own = lab.hero.pred.Place();
    const BfFire fire(lab.Find<MpBattlefield>()->match, lab.link.myTeam);
    const bool isPlaced = lab.entities.Find(lab.link.myEnt) != nullptr;
    if (isPlaced && !fire.Reaches(own)) {
        refuge_ = own;
    }
    const bool usesStick = glm::length(controls.joy) > 0.1f;
    const bool goesByItself = !controls.atkHeld && bfLock == MpTargetCode::kNone;
    if (usesStick || lab.hero.myDead || !bfAuto || !goesByItself || Stage::room.isWar) {
        post_ = own;
    }
    if (lab.hero.myDead || usesStick || !(controls.atkHeld || bfAuto)) {
        return;
    }
    if (goesByItself) {
        if (refuge_ && fire.Threatens(own)) {
            post_ = own;  // no soldiers draw the fire any more; he waits at its edge for some
            WalkTo(controls, *refuge_);
            return;
        }
        std::vector<MpTarget> near = MpTargetChoice::NearPost(Targets(), own, post_);
        std::erase_if(near, [&](const MpTarget& target) {
            return fire.Threatens(own, MpTargetChoice::PlaceBefore(target, own));
        });
        const MpTarget* nearest = MpTargetChoice::Nearest(near, InRoom(own));
        if (nearest == nullptr) {
            return;
        }
        target_ = *nearest;
    }
    if (!target_) {
        return;
    }
    const float distance = Distance(own, OnFloor(target_->at));
    if (MpTargetChoice::IsInReach(*target_, distance)) {
        post_ = own;
        Strike(controls, *target_, distance);
    } else {
        const bool isBuilding = target_->kind == MpTarget::Structure;
        WalkTo(controls, OnFloor(target_->at),
               isBuilding ? MpTargetChoice::ReachOf(*target_) : 0.0f);
    }
}

void MpAim::Strike(MpControls& controls, const MpTarget& target, float distance) const {
    controls.atkHeld = true;
    const Mover& own = lab.hero.pred;
    if (!bfAuto || target.kind == MpTarget::Structure || own.carry) {
        return;
    }
    for (int slot = 0; slot < kSlots; ++slot) {
        const Data::ZarnHeroSlot& skill = controls.myCasts[slot];
        if (skill.autoCast && Cd(own, slot) == 0 && IsWorthCasting(skill, slot, distance)) {
            controls.skL[slot] = true;
            return;
        }
    }
}

bool MpAim::IsWorthCasting(const Data::ZarnHeroSlot& skill, int slot, float distance) const {
    if (Sim::Strikes(skill)) {
        return SafeReachOf(slot) > distance;
    }
    const Ent* own = lab.entities.Find(lab.link.myEnt);
    const float health =
        own != nullptr ? static_cast<float>(own->hp) / static_cast<float>(own->maxHp) : 1.0f;
    return IsWorthCastingOnSelf({.health = health,
                                 .isEngaged = true,
                                 .isSpent = CoolingSkills(lab.hero.pred) >= lab.controls.myN - 1},
                                skill);
}

void MpAim::WalkTo(MpControls& controls, MpPoint goal, float reach) {
    constexpr float kPathSeconds = 0.4f;
    constexpr float kThere = 0.1f;
    constexpr float kExactly = 0.01f;  // as he has to stand to get round some corners
    const MpPoint own = lab.hero.pred.Place();
    const int team = lab.link.myTeam;
    const ZarnMpGrid* grid = lab.Grid();
    if (grid != nullptr && !grid->Clear(own, goal, team)) {
        if (Time::Unscaled() > bfTgtPathT || Distance(own, bfTgtWp) < kThere) {
            bfTgtPathT = Time::Unscaled() + kPathSeconds;
            bfTgtWp = grid->PathStep(own, goal, team, reach - kThere).value_or(goal);
        }
        goal = bfTgtWp;
    }
    if (Distance(own, goal) > kExactly) {
        const MpPoint way = MpTargeting::StickTo(own, goal, Time::UnscaledDelta());
        controls.joy = {way.x, way.z};
        controls.atkHeld = false;
    }
}

}  // namespace Orvessa::Keepwright
