/*
 * Draws skills as frame-set effects chosen by an effect key: a cast at the caster, a flight, and
 * an impact at the target. For a defending master, the ids from the simulation become nodes and
 * positions, the slot picks the key from the building's record, and a record without a key gets a
 * plain blow and a generic label instead. The key and action of the player's own skills come from
 * the client's state, which may be absent, so both lookups have a fallback.
 */
#include "battle/presentation/skill_sprites.hpp"

#include "base/building/building.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "core/unicode.hpp"
#include "effects/flat/frame_fx.hpp"
#include "effects/numbers/float_text.hpp"
#include "session/slice_client.hpp"
#include "stage/battle_on_show.hpp"
#include "world3d/post.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright::SkillSprites {
namespace {

constexpr const char* kPlainBlade = "TEMP_FX_DAO_01";
constexpr float kImpactLift = 0.2f;
constexpr float kLabelScale = 0.35f;

void StrikeScenery(Vec3 from, Vec3 to, bool splashes) {
    constexpr float kNoWaySquared = 0.0001f;
    // The blow needs a point in the 3D world to land on; without one the scenery does not react.
    const std::optional<Vec3> target = ZARN_World3D::To3D(to);
    if (!target) {
        return;
    }
    // The factor (1, 0, 1) drops the height, so the push runs along the ground. When `from` has no
    // 3D point, the target stands in for it, the way becomes zero and `kForward` is used, since a
    // zero vector cannot be normalized.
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
    // A splash of 2 cells gives 1.8, or 0.99 under the post effect.
    const float scale = (1 + 0.4f * splash) * (blooms ? 0.55f : 1);
    if (const auto impact =
            ZARN_Fx::Play(kPlainBlade, "impact", {.at = at + kUp * kImpactLift, .scale = scale})) {
        impact->GetNode()->Get<SpriteRenderer>()->color = blooms ? kDull : kBright;
    }
}

void PlayNameless(Vec3 from, Vec3 to, float splash) {
    // The scenery reacts only with both switches on. With the post effect alone, the flat impact
    // is drawn in its small, dull form. The label appears either way.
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
    if (skin && !action.empty() && skin->ds->Has(action)) {
        skin->ds->PlayOnce(action);
    }
}

}  // namespace

std::string SkillEffect() {
    const auto& state = ZARN_SliceClient::state;
    if (state && !state->skills.empty()) {
        const std::optional<ZarnSkillDef>& first = state->skills.front().def;
        if (first && !first->effectId.empty()) {
            return first->effectId;
        }
    }
    return kPlainBlade;
}

// The first skill with a matching key wins. For a master's effect that none of the player's skills
// share, the result is empty, and `PlayMasterAction` then leaves the figure as it is.
std::string SkillAnim(const std::string& effect) {
    if (const auto& state = ZARN_SliceClient::state) {
        for (const ZarnSkillState& skill : state->skills) {
            if (skill.def && skill.def->effectId == effect) {
                return skill.def->animationId;
            }
        }
    }
    return "";
}

// All three parts are started in the same call, and no delay is passed for the impact. A splash of
// 2 scales the impact to 2.2, no splash to 1.
void Play(const std::string& effect, Vec3 from, Vec3 to, float splash) {
    ZARN_Fx::Play(effect, "cast", {.at = from + kUp * 0.1f});
    ZARN_Fx::Play(effect, "fly",
                  {.at = from + kUp * 0.5f,
                   .screenDir = Vec2(to - from),
                   .scale = 1.2f,
                   .moveTo = to + kUp * 0.3f,
                   .travel = 0.25f});
    ZARN_Fx::Play(effect, "impact",
                  {.at = to + kUp * kImpactLift, .scale = splash > 0 ? 1.3f + 0.45f * splash : 1});
}

void OnMasterSkill(std::int64_t buildingId, std::int64_t unitId, float splash, int slot) {
    // Counted before any lookup, so nameless skills are in this number, while `defenderSkillShown`
    // below leaves them out.
    ++ZARN_SliceBattle::tally.masterSkills;
    const Handle<Building> master = ZARN_SliceBattle::FindBuilding(buildingId);
    const Handle<Node> victim = Stage::UnitNode(unitId);
    const Vec3 from = master ? VisualCenter(*master) : Vec3(0.0f);
    // A victim that is already gone puts the blow on the caster's own spot.
    const Vec3 to = victim ? victim->Position() : from;
    // A local copy, because `effect` and `name` refer into it until the end. The early return on
    // an empty key also has to stay ahead of the use of `*master`, which a missing master does not
    // survive.
    const Data::Building record = master ? master->data() : Data::Building{};
    const std::string& effect = slot == 2 ? record.zarnSkill2Fx : record.zarnSkillFx;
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

}  // namespace Orvessa::Keepwright::SkillSprites
