/*
 * Turns the events of a raid into sounds, gestures, numbers and falls, for units that attack or
 * are hurt or healed and for buildings that attack, are damaged or are destroyed. The handlers
 * look up the skin or figure that was put on a node at its arrival and skip the steps whose
 * component is missing. Healing leads back into attacking: OnUnitHealed picks a nearby healer and
 * shows the cast through OnUnitAttack. BattleSounds gathers positions and records from the stage
 * and passes them to ZARN_BattleSfx.
 */
#include "battle/presentation/reactions.hpp"

#include <limits>

#include "base/building/building.hpp"
#include "battle/hooks.hpp"
#include "battle/presentation/check_logs.hpp"
#include "battle/presentation/figures.hpp"
#include "battle/presentation/shots.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "effects/flat/fx.hpp"
#include "effects/flat/heal_fx.hpp"
#include "effects/numbers/damage_feedback.hpp"
#include "effects/vfx.hpp"
#include "engine/scene/time.hpp"
#include "figures/hits/hit_mat.hpp"
#include "figures/troops/npc_3d.hpp"
#include "heroes/attack/fixed_skills.hpp"
#include "heroes/blade/building_contact.hpp"
#include "heroes/figure/char_3d.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/sects.hpp"
#include "launch/option.hpp"
#include "services/audio/battle_sfx.hpp"
#include "services/audio/sfx.hpp"
#include "skills/hero_skills.hpp"
#include "sprites/skins/unit_skin.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/hero_figure.hpp"
#include "ui/toast.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Describes the field on show to `ZARN_BattleSfx`, which knows no view.
namespace BattleSounds {

using Spot = ZARN_BattleSfx::BuildingSpot;

// The field only views the spots. They belong to the vector in UnitAttack, which lives until the
// sound call returns, so the field must not be kept beyond that. Without a running battle
// metalTuning is false.
ZARN_BattleSfx::Field FieldOf(std::span<const Spot> buildings) {
    const std::shared_ptr<Battle>& battle = Stage::RunningBattle();
    return {.cellSize = ZARN_FX::CellSize(),
            .buildings = buildings,
            .metalTuning = battle && battle->switches.zarnKim};
}

ZARN_BattleSfx::HeroFigure FigureOn(Handle<Node> unit) {
    using enum ZARN_BattleSfx::HeroFigure;
    const Handle<ZARN_Char3D> figure = unit->Get<ZARN_Char3D>();
    if (!figure) {
        return None;
    }
    // Index 0 is a skill too, so only a negative index counts as Idle. None is kept for units
    // without a 3D hero.
    return figure->Layers().fixedSkills->SkillIdx() >= 0 ? Casting : Idle;
}

ZARN_BattleSfx::Troop TroopOf(Handle<BattleUnit> unit) {
    return {.at = unit->GetNode()->Position(),
            .data = &unit->data,
            .isHero = unit->GetNode() == Stage::HeroNode(),
            .figure = FigureOn(unit)};
}

void UnitAttack(Handle<BattleUnit> attacker, Vec3 target) {
    std::vector<Spot> spots;
    for (const Stage::BattlePiece& piece : Stage::Buildings()) {
        if (piece.node) {
            spots.push_back(
                {.at = piece.node->Position(),
                 .kind = Stage::RunningBattle()->_buildings.at(piece.index).building.id});
        }
    }
    ZARN_BattleSfx::UnitAttack(FieldOf(spots), TroopOf(attacker), target);
}

/// The target may be gone.
void BuildingAttack(const Building& attacker, Handle<BattleUnit> target) {
    // A target that is gone is passed as nullopt, and the attacker's sound is still requested.
    ZARN_BattleSfx::BuildingAttack(FieldOf({}), attacker.GetNode()->Position(), &attacker.data(),
                                   target ? std::optional(TroopOf(target)) : std::nullopt);
}

}  // namespace BattleSounds

}  // namespace

namespace UnitReactions {
namespace {

/// A troop that fights hand to hand is not shown striking at what is farther away than this.
constexpr NumberOption FarMeleeCells{"-zarnfarmelee", 3.2f};
constexpr OnUnlessZero HidesFarBlows{"-zarnfarmeleeguard"};

using Data::UnitID;

/// The game times at which its unit last showed a heal.
struct HealTimes : Component {
    // Minus infinity makes the time since the last showing infinite, so a unit's first heal passes
    // any pause.
    float healFxT = -std::numeric_limits<float>::infinity();
    float healCastT = -std::numeric_limits<float>::infinity();
};

bool IsFarMelee(const BattleUnit& attacker, Vec3 target) {
    // Measured in two dimensions, so height plays no part. At the default limit a melee troop 3
    // cells away is shown striking and one 3.5 cells away is not; the hero is exempt.
    const float distance = Length(Vec2(target - attacker.GetNode()->Position()));
    return attacker.data.attackRange <= 0 && attacker.data.id != UnitID::chuongmon &&
           distance > FarMeleeCells() * ZARN_FX::CellSize() && HidesFarBlows();
}

/// The basic attack of a hero who fights from afar.
void PlayHeroShot(Handle<BattleUnit> hero, Vec3 target) {
    constexpr float kShortestFlight = 0.08f;
    constexpr float kLongestFlight = 1.2f;
    constexpr float kQuickCast = 0.05f;
    constexpr float kThrowingCast = 0.2f;
    const Data::Unit& record = hero->data;
    if (record.rangedSpeed <= 0 || !ZARN_VfxDB::Get(record.zarnBasicVfx)) {
        return;
    }
    // The floor keeps the division below away from a speed near zero. At 5 cells per second a
    // target 10 cells away takes 2 seconds, which the clamps later cut to 1.2.
    const float speed = std::max(record.rangedSpeed * ZARN_FX::CellSize(), 0.1f);
    const float flight = Distance(hero->GetNode()->Position(), target) / speed;
    const bool throws = SectHeroOf(HeroModels::FighterCode()).throwsDarts;
    // A dart is tried only for sects that throw; if throwDart returns false, the hero's basic
    // effect is played instead.
    if (throws &&
        HeroSkills::throwDart(hero, target, std::clamp(flight, kShortestFlight, kLongestFlight))) {
        return;
    }
    // A longer cast is paid for by the flight: with a flight of 0.5, a cast of 0.2 leaves 0.35,
    // and the sum stays 0.55 as with the quick cast, as long as no clamp applies.
    const float cast = throws && ZARN_TLSkillFx::Hero() ? kThrowingCast : kQuickCast;
    ZARN_Vfx::PlaySkill(
        ZARN_Vfx::OldOr(record.zarnBasicVfx),
        {.caster = ZARN_VfxHost::Of(hero),
         .at = target,
         .flight = std::clamp(flight - (cast - kQuickCast), kShortestFlight, kLongestFlight),
         .scale = 0.6f,
         .castTime = cast});
}

// The heal event names only the patient, so the nearest other ysu is taken as its source. The
// patient is left out, and the result is empty if there is no other. Squared distances are enough
// for comparing.
Handle<BattleUnit> NearestHealer(Handle<Node> patient) {
    Handle<BattleUnit> nearest;
    float least = std::numeric_limits<float>::max();
    for (const Stage::BattlePiece& piece : Stage::Units()) {
        const auto unit =
            piece.node && piece.node != patient ? piece.node->Get<BattleUnit>() : nullptr;
        if (unit && unit->data.id == UnitID::ysu) {
            const float distance = LengthSquared(piece.node->Position() - patient->Position());
            if (distance < least) {
                least = distance;
                nearest = unit;
            }
        }
    }
    return nearest;
}

void ShowHealerCast(Handle<BattleUnit> healer, Vec3 patient) {
    // An attackSpeed of 1 gives a pause of 0.8 seconds; 0.4 would give 0.32 and is raised to 0.5.
    const float pause = std::max(0.8f * healer->data.attackSpeed, 0.5f);
    // A reference into the healer's own component, so writing to it restarts that healer's pause
    // and no one else's.
    float& lastCast = healer->GetNode()->GetOrAdd<HealTimes>()->healCastT;
    if (Time::Now() - lastCast >= pause) {
        lastCast = Time::Now();
        OnUnitAttack(healer, patient);
    }
}

}  // namespace

void OnUnitAttack(Handle<BattleUnit> attacker, Vec3 target) {
    const Handle<Node> node = attacker;
    BattleSounds::UnitAttack(attacker, target);
    // An attack that ZARN_Siege takes over ends here, after its sound: no sprite gesture, no hero
    // shot and no distance log.
    if (ZARN_Siege::OnAttack(attacker, target)) {
        if (const auto figure = node->Get<ZARN_Npc3D>()) {
            figure->VehicleFire(target);
        }
        return;
    }
    // Only the gesture is withheld from a far blow. Its sound has already been requested, and the
    // distance is still logged below.
    if (IsFarMelee(*attacker, target)) {
        ++ZARN_SliceBattle::totals.FarMeleeHidden;
    } else if (const auto skin = node->Get<ZARN_UnitSkin>()) {
        skin->Attack(target);
    }
    if (attacker->data.id == UnitID::chuongmon) {
        PlayHeroShot(attacker, target);
    } else {
        CheckLogs::LogAttackDistance(*attacker, target);
    }
}

void OnUnitDamaged(std::int64_t id) {
    constexpr float kHurtVolume = 0.55f;
    const Handle<Node> node = Stage::UnitNode(id);
    if (!node) {
        return;
    }
    ZARN_BattleSfx::UnitHit(node->Position());
    ZARN_HitMat::UnitHit(id, node->Position());
    if (const auto skin = node->Get<ZARN_UnitSkin>()) {
        skin->Hit();
        ++ZARN_SliceBattle::tally.unitHits;
    }
    if (const auto figure = node->Get<ZARN_Npc3D>()) {
        figure->Hit();
    }
    if (node == Stage::HeroNode()) {
        HeroSkills::ringGoldenBell(node);
        ZARN_Sfx::At2D("hero_hurt", node->Position(), ZarnPrio::DangerEnemy, kHurtVolume);
    }
}

void OnUnitHealed(std::int64_t id, float amount) {
    constexpr float kLeastHeal = 0.5f;
    constexpr float kHealNumberSize = 0.9f;
    constexpr float kSecondsBetweenRings = 0.7f;
    const Handle<Node> patient = Stage::UnitNode(id);
    // Heals under 0.5 show nothing at all: no number, no ring and no healer's cast.
    if (amount < kLeastHeal || !patient) {
        return;
    }
    ZARN_DamageFeedback::Heal(patient->Position(), amount, kHealNumberSize, patient);
    float& lastRing = patient->GetOrAdd<HealTimes>()->healFxT;
    // Limits the ring alone: two heals 0.3 seconds apart give two numbers but one ring. The time
    // is kept on the patient, apart from the healer's cast time.
    if (Time::Now() - lastRing > kSecondsBetweenRings) {
        lastRing = Time::Now();
        ZarnHealFx::Spawn(patient);
    }
    if (const Handle<BattleUnit> healer = NearestHealer(patient)) {
        ShowHealerCast(healer, patient->Position());
    }
}

Vec3 AttackVisualPoint(const BattleUnit& attacker, const Building& target) {
    Vec3 point = VisualCenter(target);
    // Only walls need the search below; other buildings are struck at their own centre.
    if (target.id != Data::BuildingID::wall) {
        return point;
    }
    // The target's centre is the point to beat, and a standing wall nearer to the attacker
    // replaces it. With the target 5 cells away and another wall at 3, the blow is shown at 3; if
    // none is nearer, the target's centre stays.
    const Vec3 from = attacker.GetNode()->Position();
    for (const Stage::BattlePiece& piece : Stage::Buildings()) {
        const Battle::Building& state = Stage::RunningBattle()->_buildings.at(piece.index);
        if (piece.node && state.IsWall() && state.IsStanding()) {
            const Vec3 wall = CellCenter(*piece.node->Get<Building>());
            if (LengthSquared(wall - from) < LengthSquared(point - from)) {
                point = wall;
            }
        }
    }
    return point;
}

}  // namespace UnitReactions

namespace BuildingReactions {

void OnBuildingAttack(Handle<Building> attacker, Handle<BattleUnit> target) {
    BattleSounds::BuildingAttack(*attacker, target);
    const Handle<ZARN_GuardSkin> skin = attacker->GetNode()->Get<ZARN_GuardSkin>();
    if (!skin) {
        return;
    }
    BattleTally& tally = ZARN_SliceBattle::tally;
    ++(skin->IsMaster() ? tally.masterAttacks : tally.guardAttacks);
    // With no target left, the guard strikes at a point just below itself, so the gesture still
    // has a direction.
    skin->Attack(target ? target->GetNode()->Position() : attacker->GetNode()->Position() - kUp);
    // The probe runs only for attacks on the hero, and not in a replay.
    if (target && target->GetNode() == Stage::HeroNode() && !Stage::IsReplay()) {
        RaidLayers::probeHeroAttacked(attacker);
    }
}

void OnBuildingDamaged(Handle<Building> building) {
    // A recent blade contact on this building takes the place of the general material hit, so one
    // blow is not marked twice. The figure below flinches either way.
    if (!BuildingContact::RecentBladeContact(building->databaseID)) {
        ZARN_HitMat::BuildingHit(building);
    }
    if (const Handle<ZARN_GuardSkin> skin = building->GetNode()->Get<ZARN_GuardSkin>()) {
        if (const auto figure = skin->ds->GetNode()->Get<ZARN_Npc3D>()) {
            figure->Hit();
        }
    }
}

void OnBuildingDestroyed(Handle<Building> building) {
    constexpr Color kMasterDownInk{1, 0.8f, 0.4f, 1};
    const Handle<ZARN_GuardSkin> skin = building->GetNode()->Get<ZARN_GuardSkin>();
    if (!skin) {
        return;
    }
    // The body is the driver's node, not the building's: that is where the figure was attached and
    // where the fall must appear.
    const Handle<Node> body = skin->ds;
    if (const auto figure = body->Get<ZARN_Npc3D>()) {
        ZARN_Npc3D::SpawnCorpse(figure);
        // The living figure is hidden once its corpse has been made, so that the two are not seen
        // together.
        figure->Hide();
    } else if (!ZARN_World3D::Shown()) {
        UnitFigures::SpawnDeath(skin->visual, body->Position(), skin->Dir(), skin->scaleMul);
    }
    const Data::Building& record = building->data();
    if (record.zarnTag == Data::BuildingTag::kDefendingMaster) {
        const std::string who =
            record.zarnOwner.empty() ? "CHƯỞNG MÔN PHÒNG THỦ" : "NHÂN VẬT CHỦ THÀNH";
        Announce(who + " ĐÃ BỊ HẠ", kMasterDownInk);
        // Lets go of the skin that Decorate stored, so that later code does not take a fallen
        // master for the current one.
        ZARN_SliceBattle::masterSkin = {};
    }
}

}  // namespace BuildingReactions

}  // namespace Orvessa::Keepwright
