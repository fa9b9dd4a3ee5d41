#include "combat/generals/general_presenter.hpp"

#include "combat/generals/battle_hud.hpp"
#include "combat/generals/hero_mark.hpp"
#include "combat/generals/proclamation.hpp"
#include "effects/flat/fx.hpp"
#include "services/translation/i18n.hpp"
#include "sprites/general/mzr_anim.hpp"
#include "stage/raid.hpp"

namespace Orvessa::Keepwright {

void ZARN_GeneralPresenter::Install() {
    using namespace Stage::RaidEvents;
    displayed.Connect([] {
        BattleReset();
        ZARN_BattleHUD::Ensure();
    });
    unitSpawned.Connect(OnUnitSpawned);
    unitAttacked.Connect(OnUnitAttack);
    unitDamaged.Connect(OnUnitDamaged);
    spellSpawned.Connect(OnSpellSpawned);
}

void ZARN_GeneralPresenter::BattleReset() {
    generalUnit = {};
    fallbackStarted_ = false;
    def_ = &ZARN_Generals::Selected();
}

const ZARN_GeneralDef& ZARN_GeneralPresenter::Def() {
    return def_ != nullptr ? *def_ : ZARN_Generals::Selected();
}

void ZARN_GeneralPresenter::OnUnitSpawned(Handle<Node> unit) {
    if (!ZARN_Generals::HISTORICAL_ENABLED || !unit) {
        return;
    }
    const Handle<BattleUnit> figure = unit->Get<BattleUnit>();
    if (!generalUnit && figure->id == Def().unit) {
        Promote(figure);
    } else if (!std::exchange(fallbackStarted_, true)) {
        // On the figure itself, so that the wait cannot outlive its battle.
        figure->Run(PromoteFallback(figure));
    }
}

Steps ZARN_GeneralPresenter::PromoteFallback(Handle<BattleUnit> firstSpawned) {
    constexpr float kPatience = 1.2f;
    const bool hadGeneral = static_cast<bool>(generalUnit);
    co_await Seconds(kPatience);
    if (!hadGeneral && !generalUnit) {
        Promote(firstSpawned);
    }
}

void ZARN_GeneralPresenter::Promote(Handle<BattleUnit> unit) {
    const ZARN_GeneralDef& general = Def();
    generalUnit = unit;
    unit->GetNode()->Add<ZARN_HeroMark>()->Setup(general.color, general.name);
    ZARN_BattleHUD::Announce(fmt::format("{}  ·  {}", general.name, ZARN_I18N::T(general.title)),
                             {0.98f, 0.9f, 0.74f});
}

void ZARN_GeneralPresenter::OnUnitAttack(Handle<Node> unit, Vec3 target) {
    if (generalUnit && unit == generalUnit->GetNode()) {
        ZARN_FX::Slash(unit->Position(), target, Def().color);
    }
}

void ZARN_GeneralPresenter::OnUnitDamaged(std::int64_t id) {
    if (generalUnit && generalUnit->_id == id && generalUnit->zarnAnim) {
        generalUnit->zarnAnim->PlayHit();
    }
}

void ZARN_GeneralPresenter::OnSpellSpawned(Data::SpellID spell, Vec3 at) {
    if (!ZARN_Generals::HISTORICAL_ENABLED) {
        return;
    }
    const ZARN_GeneralDef& general = Def();
    if (spell == general.ultimate) {
        if (generalUnit && generalUnit->zarnAnim) {
            generalUnit->zarnAnim->PlaySkill();
        }
        ZARN_Hich::Play(general, at);
    } else if (spell == general.skill1 || spell == general.skill2) {
        ZARN_FX::Ring(at, general.color, /*toCells=*/3.6f, /*life=*/0.8f);
        ZARN_FX::Embers(at, general.color, /*count=*/16, /*spread=*/1.1f, /*life=*/1);
        ZARN_BattleHUD::Announce(spell == general.skill1 ? general.skill1Name : general.skill2Name,
                                 general.color);
    }
}

}  // namespace Orvessa::Keepwright
