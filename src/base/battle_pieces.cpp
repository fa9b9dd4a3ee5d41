/*
 * Moves and turns the figures, shots and spell areas of a battle. A shot is started by Initialize,
 * and its Update then flies it until it destroys its own node. A unit's Update either glides
 * towards the target that was set for it or, when a hook drives the figure, only turns it to match
 * the movement. Pieces are copied from templates, and Relink then points a copy's handles at its
 * own nodes.
 */
#include "base/battle_pieces.hpp"

#include "base/building/building_look.hpp"
#include "base/home/ui_main.hpp"
#include "base/hooks.hpp"
#include "base/town_sprites.hpp"
#include "core/random.hpp"
#include "engine/math/directions.hpp"
#include "engine/math/rotation.hpp"
#include "engine/scene/copy_map.hpp"
#include "engine/scene/time.hpp"
#include "sprites/general/mzr_anim.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::SpellID;

/// How fast they close on their way. The hero settles faster, so that it stops when told to.
constexpr float kGlideRate = 20;
constexpr float kStandingHeroRate = 30;

}  // namespace

// This is the peak above the straight line, in world units: 1 for the mortor, and 0, a straight
// flight, for other kinds.
float UI_Projectile::GetCutveHeight(Data::BuildingID kind) {
    return kind == Data::BuildingID::mortor ? 1.0f : 0.0f;
}

// Gives p0 at t = 0 and p3 at t = 1. Halfway, the four points weigh 1/8, 3/8, 3/8 and 1/8.
Vec3 UI_Projectile::CubeBezier3(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t) {
    const float rest = 1 - t;
    return rest * rest * rest * p0 + 3 * rest * rest * t * p1 + 3 * rest * t * t * p2 +
           t * t * t * p3;
}

Quat UI_Projectile::LookAtTarget(Vec2 direction) {
    return Euler(0, 0, DegreesOf(direction));
}

void UI_Projectile::Initialize(Vec3 start, Handle<Node> target, float speed, float curveHeight) {
    if (!target) {
        return;
    }
    _launchHeight = std::max(curveHeight, 0.0f);
    _target = target;
    _start = start;
    _lastKnowPosition = target->Position();
    timer = 0;
    // The duration is fixed at launch: 6 units at speed 3 take 2 seconds, even if the target moves
    // meanwhile. With a speed of 0 the shot arrives in its first Update.
    time = speed > 0 ? Length(_lastKnowPosition - start) / speed : 0;
    active = true;
    GetNode()->SetPosition(start);
    GetNode()->SetRotation(LookAtTarget(_lastKnowPosition - start));
}

void UI_Projectile::Update() {
    if (!active) {
        return;
    }
    // Once the target is gone, the shot flies on to where it was last seen.
    if (_target) {
        _lastKnowPosition = _target->Position();
    }
    timer = std::min(timer + Time::Delta(), time);
    const float t = time > 0 ? timer / time : 1;
    const Vec3 way = _lastKnowPosition - _start;
    const Vec3 rise = kUp * 4.0f * _launchHeight;
    // The factor 4t(1 - t) is 0 at both ends and 1 halfway, so the arc peaks at exactly
    // `_launchHeight`.
    GetNode()->SetPosition(_start + way * t + rise * t * (1 - t));
    // This is the derivative of the position by t, so the picture tilts along the arc: upwards at
    // launch, level with the straight way at the middle, downwards at the end.
    GetNode()->SetRotation(LookAtTarget(way + rise * (1 - 2 * t)));
    if (t >= 1) {
        GetNode()->Destroy();
    }
}

void BattleUnit::OnCreated() {
    ShowIfPresent(moveEffect, false);
}

void BattleUnit::OnDestroyed() {
    Orvessa::Destroy(Handle<Node>(healthBar));
}

// A node handle added to UnitLook belongs in this list too, or a copy would go on switching the
// template's node.
void BattleUnit::Relink(const CopyMap& copies) {
    for (Handle<Node>* node :
         {&front, &back, &right, &left, &targetPoint, &shootPoint, &baseTransform, &moveEffect}) {
        copies.Relink(*node);
    }
}

void BattleUnit::Initialize(int simIndex, std::int64_t unitID, const Data::Unit& record) {
    constexpr float kScatterCells = 0.45f;
    const float scatter = kScatterCells * UI_Main::instanse->_grid->cellSize;
    // With a cell size of 1 the offset lies between -0.45 and 0.45 on each axis. Walk adds it
    // last, so `positionTarget` stays exact.
    positionOffset.x = Random::Shared().Range(-scatter, scatter);
    positionOffset.y = Random::Shared().Range(-scatter, scatter);
    data = record;
    _id = unitID;
    i = simIndex;
    // The node must already stand in its place, or the first FaceMovement would take the jump
    // there for a step.
    lastPosition = GetNode()->Position();
    ShowSide(front);
}

void BattleUnit::Update() {
    // A figure driven by the hook gets no position from here, only the side that fits how it has
    // moved.
    if (BaseHooks::drivesFigure(GetNode())) {
        FaceMovement();
    } else {
        Glide();
    }
    if (moveEffect) {
        moveEffect->SetActive(moving);
        ShowIfPresent(baseTransform, !moving);
    }
    if (zarnAnim) {
        zarnAnim->SetState(moving ? ZARN_MzrAnim::St::Walk : ZARN_MzrAnim::St::Idle);
    }
    // Stored last, since FaceMovement compares with the position of the frame before.
    lastPosition = GetNode()->Position();
}

Vec3 BattleUnit::Walk(float seconds) {
    return walk_.Follow(positionTarget, seconds, Data::battleFrameRate) + positionOffset;
}

void BattleUnit::Glide() {
    constexpr float kArrivedSquared = 1e-10f;
    const Vec3 position = GetNode()->Position();
    // Asked for before the check for arrival, so that the even walk also advances in frames in
    // which the figure stays put.
    const Vec3 goal = Walk(Time::Delta());
    const Vec3 way = goal - position;
    if (LengthSquared(way) < kArrivedSquared) {
        return;
    }
    SetLookDirection(goal);
    const float rate = !moving && Stage::HeroNode() == GetNode() ? kStandingHeroRate : kGlideRate;
    // Covers a share of the way that is left, not a fixed step, so the figure slows as it comes
    // near.
    GetNode()->SetPosition(position + way * ClosingShare(rate, Time::Delta()));
}

void BattleUnit::FaceMovement() {
    constexpr float kMovedSquared = 1e-8f;
    const Vec3 position = GetNode()->Position();
    if (LengthSquared(position - lastPosition) > kMovedSquared) {
        // Looks as far ahead as the last step was long: after moving from 3 to 3.2 it faces 3.4.
        SetLookDirection(position + position - lastPosition);
    }
}

// The longer axis decides: a way of (3, -1) shows `right`, and (1, -2) shows `front`. A tie goes
// to the vertical sides. A figure with `zarnAnim` keeps its side, and a balloon always shows its
// front.
void BattleUnit::SetLookDirection(Vec3 target) {
    if (zarnAnim) {
        return;
    }
    const Vec3 way = target - GetNode()->Position();
    if (id == Data::UnitID::balloon) {
        ShowSide(front);
    } else if (std::abs(way.x) > std::abs(way.y)) {
        ShowSide(way.x > 0 ? right : left);
    } else {
        ShowSide(way.y > 0 ? back : front);
    }
}

// Leaves exactly one side active. The sorting order follows the height on the screen, and is
// renewed only when this is called.
void BattleUnit::ShowSide(Handle<Node> side) {
    for (const Handle<Node>& each : {front, back, right, left}) {
        each->SetActive(each == side);
    }
    if (const auto picture = side->Get<SpriteRenderer>()) {
        picture->sortingOrder = TownSorting::Standing(GetNode()->Position().y);
    }
}

void BattleUnit::Attack(Vec3 point) {
    moving = false;
    SetLookDirection(point);
    Attack();
}

void BattleUnit::Attack() {
    // Without `zarnAnim` there is no strike to play, and the call does nothing.
    if (zarnAnim) {
        zarnAnim->PlayAttack();
    }
}

void UI_SpellEffect::Initialize(SpellID kind, std::int64_t databaseID, float radius) {
    ShowIfPresent(lightnignEffect, kind == SpellID::lightning);
    ShowIfPresent(healingEffect, kind == SpellID::healing);
    ShowIfPresent(rageEffect, kind == SpellID::rage);
    ShowIfPresent(freezeEffect, kind == SpellID::freeze);
    ShowIfPresent(invisibilityEffect, kind == SpellID::invisibility);
    _id = kind;
    _databaseID = databaseID;
    // Only x and y take the radius; the depth scale stays as it was.
    GetNode()->SetLocalScale({radius, radius, GetNode()->LocalScale().z});
}

void UI_SpellEffect::Pulse() {
    constexpr float kStrikeSeconds = 1;
    if (_id != SpellID::lightning || !lightnignPulse) {
        return;
    }
    // Each strike is a copy that removes itself after a second, so strikes may overlap.
    const Handle<Node> strike = lightnignPulse->Copy();
    strike->SetPosition(GetNode()->Position());
    strike->DestroyAfter(kStrikeSeconds);
}

void UI_SpellEffect::Relink(const CopyMap& copies) {
    for (Handle<Node>* area :
         {&lightnignEffect, &healingEffect, &rageEffect, &freezeEffect, &invisibilityEffect}) {
        // `lightnignPulse` is not in the list: it is a template to copy from, not a part of this
        // area.
        copies.Relink(*area);
    }
}

}  // namespace Orvessa::Keepwright
