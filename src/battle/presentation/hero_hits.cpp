/*
 * Draws what is seen when the attacking hero strikes a building and when a defending master uses a
 * skill. OnHeroHit packs a blow into one HeroHit, which then passes through the marks on the
 * building, the damage number and, for a skill, the choice of a drawing layer. Its flat fallback
 * borrows SkillSprites::Play, which OnMasterSkill also uses for masters with an effect key.
 * Targets that are already gone are replaced by another position, so the drawing can go on.
 * Tallies are raised on the way in ZARN_SliceBattle and, if there is one, in the battle strip.
 */
#include "battle/presentation/hero_hits.hpp"

#include "base/building/building.hpp"
#include "battle/hooks.hpp"
#include "battle/presentation/check_logs.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "combat/signals.hpp"
#include "core/unicode.hpp"
#include "effects/flat/frame_fx.hpp"
#include "effects/numbers/damage_feedback.hpp"
#include "effects/numbers/float_text.hpp"
#include "effects/numbers/held_numbers.hpp"
#include "figures/hits/hit_mat.hpp"
#include "figures/hits/hit_status.hpp"
#include "heroes/blade/building_contact.hpp"
#include "screens/hero/battle/battle_strip.hpp"
#include "session/slice_client.hpp"
#include "sprites/skins/unit_skin.hpp"
#include "stage/battle_on_show.hpp"
#include "world3d/fire/building_burn.hpp"
#include "world3d/post.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright {

namespace SkillSprites {
namespace {

constexpr const char* kPlainBlade = "TEMP_FX_DAO_01";
constexpr float kImpactLift = 0.2f;
constexpr float kLabelScale = 0.35f;

void StrikeScenery(Vec3 from, Vec3 to, bool splashes) {
    constexpr float kNoWaySquared = 0.0001f;
    const std::optional<Vec3> target = ZARN_World3D::To3D(to);
    if (!target) {
        return;
    }
    // Flattened to the ground plane. If the start has no 3D point, the target stands in for it and
    // the way is zero; such a way, or one shorter than 0.01, cannot be normalized sensibly and
    // becomes kForward.
    const Vec3 way = (*target - ZARN_World3D::To3D(from).value_or(*target)) * Vec3(1, 0, 1);
    ZARN_WorldReact::Impact(
        {.element = WorldImpact::El::KIM,
         .force = splashes ? WorldImpact::Force::HEAVY : WorldImpact::Force::MEDIUM,
         .position = *target,
         .direction = LengthSquared(way) > kNoWaySquared ? Normalized(way) : kForward,
         .radius = splashes ? 0.9f : 0.5f,
         .source = "defender"});
}

/// Smaller and duller under the post effect, whose bloom makes up for it.
void PlayPlainImpact(Vec3 at, float splash) {
    constexpr Color kBright{1, 0.45f, 0.4f, 1};
    constexpr Color kDull{0.85f, 0.4f, 0.32f, 0.75f};
    const bool blooms = ZARN_Post::Flag();
    // A splash of 1 gives 1.4, or 1.4 x 0.55 = 0.77 under the post effect; without splash the
    // values are 1 and 0.55.
    const float scale = (1 + 0.4f * splash) * (blooms ? 0.55f : 1);
    if (const auto impact =
            ZARN_Fx::Play(kPlainBlade, "impact", {.at = at + kUp * kImpactLift, .scale = scale})) {
        impact->GetNode()->Get<SpriteRenderer>()->color = blooms ? kDull : kBright;
    }
}

void PlayNameless(Vec3 from, Vec3 to, float splash) {
    // The scenery reacts only if both the post effect and the world reactions are on. The label
    // below appears either way.
    if (ZARN_Post::Flag() && ZARN_WorldReact::On()) {
        StrikeScenery(from, to, splash > 0);
    } else {
        PlayPlainImpact(to, splash);
    }
    ZARN_FloatText::Spawn({.at = to + kUp * 1.4f,
                           .text = "CHIÊU PHÒNG THỦ",
                           .color = {1, 0.5f, 0.45f, 1},
                           .size = 2.6f,
                           .scale = kLabelScale});
}

void PlayMasterAction(const Building& master, const std::string& action) {
    const Handle<ZARN_GuardSkin> skin = master.GetNode()->Get<ZARN_GuardSkin>();
    // An action that the sprite has no frames for is skipped, as is a master without a skin; the
    // effect itself still plays.
    if (skin && !action.empty() && skin->ds->Has(action)) {
        skin->ds->PlayOnce(action);
    }
}

/// The effect key of the player's first skill, or the plain blade's.
std::string SkillEffect() {
    const auto& state = ZARN_SliceClient::state;
    if (state && !state->skills.empty()) {
        // Only the first skill is looked at: if it has no definition or no effect key, the plain
        // blade is used and later skills are not tried.
        const std::optional<ZarnSkillDef>& first = state->skills.front().def;
        if (first && !first->effectId.empty()) {
            return first->effectId;
        }
    }
    return kPlainBlade;
}

/// The action that goes with an effect key among the player's skills; else empty.
std::string SkillAnim(const std::string& effect) {
    if (const auto& state = ZARN_SliceClient::state) {
        // The first skill with this key decides, even if its animation is empty. Masters are
        // looked up here too, so a master whose key is not among the player's skills makes no
        // gesture.
        for (const ZarnSkillState& skill : state->skills) {
            if (skill.def && skill.def->effectId == effect) {
                return skill.def->animationId;
            }
        }
    }
    return "";
}

/// The key's cast, flight and impact. `splash` is in cells.
void Play(const std::string& effect, Vec3 from, Vec3 to, float splash) {
    ZARN_Fx::Play(effect, "cast", {.at = from + kUp * 0.1f});
    ZARN_Fx::Play(effect, "fly",
                  {.at = from + kUp * 0.5f,
                   .screenDir = Vec2(to - from),
                   .scale = 1.2f,
                   .moveTo = to + kUp * 0.3f,
                   .travel = 0.25f});
    // Without splash the impact keeps scale 1; a splash of 2 cells gives 1.3 + 0.45 x 2 = 2.2.
    ZARN_Fx::Play(effect, "impact",
                  {.at = to + kUp * kImpactLift, .scale = splash > 0 ? 1.3f + 0.45f * splash : 1});
}

}  // namespace

void OnMasterSkill(std::int64_t buildingId, std::int64_t unitId, float splash, int slot) {
    ++ZARN_SliceBattle::tally.masterSkills;
    const Handle<Building> master = ZARN_SliceBattle::FindBuilding(buildingId);
    const Handle<Node> victim = Stage::UnitNode(unitId);
    // A missing master puts the start at the origin, and a missing victim puts the end at the
    // start, so both points are always set.
    const Vec3 from = master ? VisualCenter(*master) : Vec3(0.0f);
    const Vec3 to = victim ? victim->Position() : from;
    const Data::Building record = master ? master->data() : Data::Building{};
    const std::string& effect = slot == 2 ? record.zarnSkill2Fx : record.zarnSkillFx;
    // Besides choosing the nameless look, this return stands between a missing master, who has
    // only a blank record, and the *master read below.
    if (effect.empty()) {
        PlayNameless(from, to, splash);
        return;
    }
    ++ZARN_SliceBattle::totals.defenderSkillShown;
    PlayMasterAction(*master, SkillAnim(effect));
    Play(effect, from, to, splash);
    const std::string& name = slot == 2 ? record.zarnSkill2Name : record.zarnSkillName;
    ZARN_FloatText::Spawn({.at = from + kUp * 1.8f,
                           .text = Unicode::ToUpper(name),
                           .color = {1, 0.55f, 0.45f, 1},
                           .size = 2.8f,
                           .scale = kLabelScale});
}

}  // namespace SkillSprites

namespace HeroHits {
namespace {

// Cells.
constexpr float kLeastFire = 0.3f;
constexpr float kLeastDousing = 0.5f;

void CountDamage(float damage) {
    ZARN_SliceBattle::tally.heroDamageShown += damage;
    if (BattleStrip::instance) {
        BattleStrip::instance->tally.heroDamageShown += damage;
    }
}

void CountSkill(bool isSecond) {
    // The two counts live in different places: the second skill goes to totals, the first to
    // tally. The strip keeps both in its own tally.
    ++(isSecond ? ZARN_SliceBattle::totals.heroSkill2Shown
                : ZARN_SliceBattle::tally.heroSkillShown);
    if (const Handle<BattleStrip> strip = BattleStrip::instance) {
        ++(isSecond ? strip->tally.heroSkill2Shown : strip->tally.heroSkillShown);
    }
}

void MarkBuilding(Handle<Building> building, const HeroHit& hit) {
    using enum ZARN_WorldReact::El;
    PendingHit::Expect(building);
    ZARN_HitStatus::OnHeroHit(building, hit.IsSkill(), hit.splash);
    const ZARN_WorldReact::El element = ZARN_WorldReact::HeroElement();
    // HOA ignites only on a skill, whereas THUY and BANG douse on plain blows as well.
    if (element == HOA && hit.IsSkill()) {
        ZARN_BuildingBurn::IgniteAt2D(hit.at, std::max(hit.splash, kLeastFire));
    } else if (element == THUY || element == BANG) {
        ZARN_BuildingBurn::DouseAt2D(hit.at, std::max(hit.splash, kLeastDousing));
    }
    // Plain blows are left to the material hits, unless those are off.
    if (hit.IsSkill() || !ZARN_HitMat::On()) {
        ZARN_WorldReact::HeroHit(hit.at, hit.from, hit.IsSkill(), hit.splash);
    }
}

void ShowNumber(const HeroHit& hit, float damage, float fullHealth) {
    const auto kind = ZARN_DamageFeedback::Classify(damage, hit.IsSkill(), fullHealth, false);
    // Captures by value, because a holder may keep this function and run it after OnHeroHit has
    // returned and its HeroHit is gone.
    const std::function<void()> show = [=] {
        ZARN_DamageFeedback::Hit(kind, hit.at, damage, "", hit.target);
    };
    // An accepted offer hands the number over to the holder; a refused one is shown at once, so it
    // appears through one path only.
    if (!NumberHolders::Offer({.show = show,
                               .isSkill = hit.IsSkill(),
                               .targetId = hit.targetId,
                               .at = hit.target ? hit.target->Position() : hit.from})) {
        show();
    }
}

void DrawSkill(Handle<Node> hero, const HeroHit& hit) {
    const bool isSecond = hit.slot == 2;
    CountSkill(isSecond);
    const Data::Unit& record = hero->Get<BattleUnit>()->data;
    const std::string& ownKey = isSecond ? record.zarnSkill2Fx : record.zarnSkillFx;
    const std::string key = ownKey.empty() ? SkillSprites::SkillEffect() : ownKey;
    // Used below without a test: this relies on SpawnHero registering the hero node only after
    // Dress has added the skin.
    const Handle<ZARN_UnitSkin> skin = hero->Get<ZARN_UnitSkin>();
    if (const std::string action = SkillSprites::SkillAnim(key); !action.empty()) {
        skin->PlaySkillAnim(action);
    }
    // When the override returns true, it replaces the flat effect only. The gesture, the counts
    // and the flash happen in either case.
    if (!RaidLayers::overrideHeroSkill(hit)) {
        SkillSprites::Play(key, hit.from, hit.at, hit.splash);
    }
    ++ZARN_SliceBattle::tally.fxPlayed;
    skin->Flash();
}

void ShowSkill(Handle<Node> hero, const HeroHit& hit) {
    HeroSkills::showSeal(hero, /*skillId=*/"");
    const SkillLayer layer = HeroSkills::takeHit(hit);
    // None means that no other layer took the hit, so it is drawn flat and counted there. A hit
    // taken by SectRenderer is only counted, and for any other layer nothing is added here.
    if (layer == SkillLayer::None) {
        DrawSkill(hero, hit);
    } else if (layer == SkillLayer::SectRenderer) {
        CountSkill(/*isSecond=*/false);
    }
}

}  // namespace

void Install() {
    // The combat HUD shows the skills that are cast from slots, and counts them from 0.
    CastEvents::shown.Connect([] { ++ZARN_SliceBattle::tally.fxPlayed; });
    // Slot 1 here is the second skill, the same one that DrawSkill knows as slot 2.
    CastEvents::landed.Connect([](int slot) { CountSkill(/*isSecond=*/slot == 1); });
}

void OnHeroHit(std::int64_t /*heroId*/, std::int64_t buildingId, float damage, int slot,
               float splash) {
    // Comes before the test for a hero, so damage is counted even when there is no hero node to
    // draw from.
    CountDamage(damage);
    const Handle<Node> hero = Stage::HeroNode();
    if (!hero) {
        return;
    }
    CheckLogs::LogHeroHit(slot, damage);
    const Handle<Building> building = ZARN_SliceBattle::FindBuilding(buildingId);
    // If the building is gone, the blow is placed at the hero. Its number still appears, with a
    // full health of 0, but no building is marked.
    const HeroHit hit{.targetId = buildingId,
                      .target = building,
                      .from = hero->Position(),
                      .at = building ? VisualCenter(*building) : hero->Position(),
                      .slot = slot,
                      .splash = splash};
    if (building) {
        MarkBuilding(building, hit);
    }
    ShowNumber(hit, damage, building ? static_cast<float>(building->data().health) : 0);
    if (hit.IsSkill()) {
        ShowSkill(hero, hit);
    }
}

}  // namespace HeroHits

}  // namespace Orvessa::Keepwright
