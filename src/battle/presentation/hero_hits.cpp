#include "battle/presentation/hero_hits.hpp"

#include "base/building/building.hpp"
#include "battle/presentation/check_logs.hpp"
#include "battle/presentation/hooks.hpp"
#include "battle/presentation/skill_sprites.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "combat/signals.hpp"
#include "effects/numbers/damage_feedback.hpp"
#include "effects/numbers/held_numbers.hpp"
#include "figures/hits/hit_mat.hpp"
#include "figures/hits/hit_status.hpp"
#include "heroes/blade/building_contact.hpp"
#include "screens/hero/battle/battle_strip.hpp"
#include "sprites/skins/unit_skin.hpp"
#include "stage/battle_on_show.hpp"
#include "world3d/fire/building_burn.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright::HeroHits {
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
    const std::function<void()> show = [=] {
        ZARN_DamageFeedback::Hit(kind, hit.at, damage, "", hit.target);
    };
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
    const Handle<ZARN_UnitSkin> skin = hero->Get<ZARN_UnitSkin>();
    if (const std::string action = SkillSprites::SkillAnim(key); !action.empty()) {
        skin->PlaySkillAnim(action);
    }
    if (!RaidLayers::overrideHeroSkill(hit)) {
        SkillSprites::Play(key, hit.from, hit.at, hit.splash);
    }
    ++ZARN_SliceBattle::tally.fxPlayed;
    skin->Flash();
}

void ShowSkill(Handle<Node> hero, const HeroHit& hit) {
    HeroSkills::showSeal(hero, /*skillId=*/"");
    const SkillLayer layer = HeroSkills::takeHit(hit);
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
    CastEvents::landed.Connect([](int slot) { CountSkill(/*isSecond=*/slot == 1); });
}

void OnHeroHit(std::int64_t /*heroId*/, std::int64_t buildingId, float damage, int slot,
               float splash) {
    CountDamage(damage);
    const Handle<Node> hero = Stage::HeroNode();
    if (!hero) {
        return;
    }
    CheckLogs::LogHeroHit(slot, damage);
    const Handle<Building> building = ZARN_SliceBattle::FindBuilding(buildingId);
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

}  // namespace Orvessa::Keepwright::HeroHits
