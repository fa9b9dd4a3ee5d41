/*
 * Picks the troop that plays the general and answers the raid's events with its effects. `Install`
 * connects the handlers; each time a battle is displayed the shared state is reset, then spawns
 * lead to `Promote`, either at once or through a delayed fallback. From then on attacks and damage
 * are matched against `generalUnit`, while spells are matched against the general's definition.
 * The ultimate's effect, `ZARN_Hich`, is a timed sequence on its own node that uses the dust, ring
 * and shake helpers and ends by destroying that node.
 */
#include "combat/generals/general_presenter.hpp"

#include "combat/generals/battle_hud.hpp"
#include "combat/generals/ultimate.hpp"
#include "core/golden_angle.hpp"
#include "effects/flat/fx.hpp"
#include "engine/scene/node.hpp"
#include "services/language/i18n.hpp"
#include "sprites/general/mzr_anim.hpp"
#include "sprites/motion/shake.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/fight_end.hpp"
#include "stage/raid.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {
namespace {

/// What the general's ultimate looks like where it lands: dust gathers, bursts, and rolls outward
/// in a wave that rallies the troops. It lives on a node of its own, for a second or until the
/// battle closes.
class ZARN_Hich : public Component {
public:
    // The definition is kept by reference, so it must outlive the effect.
    ZARN_Hich(const ZARN_GeneralDef& general, Vec3 at);

    /// Nothing outside a raid.
    static void Play(const ZARN_GeneralDef& general, Vec3 at);

private:
    struct DustRing;

    void OnCreated() override;
    // The timeline of the effect. Its stages run in order with waits between them, about a second
    // in total.
    Steps Proclaim();

    void Gather() const;
    void Erupt() const;
    void Shock() const;
    void ThrowDebris() const;
    void RallyTroops() const;
    void Strike() const;
    void Settle() const;

    void RaiseDust(const DustRing& ring) const;

    const ZARN_GeneralDef& general_;
    Vec3 at_;
    float cell_;
};

constexpr Color kGold{0.98f, 0.84f, 0.55f};
constexpr Color kDust{0.8f, 0.74f, 0.6f};

/// A sprite whose size is given in cells.
Handle<ZARN_FxSprite> Show(std::string_view sprite, FxSpriteLook look) {
    // `look` is a copy, so a caller can reuse its own for many sprites, as `ThrowDebris` does. Its
    // position stays in world units.
    look.size.birth *= ZARN_FX::CellSize();
    look.size.death *= ZARN_FX::CellSize();
    return ZARN_FxSprite::Spawn(sprite, look);
}

void DriftDust(const FxSpriteLook& look, Vec3 velocity, float damp) {
    // `velocity` is in world units a second, unlike the size in `look`, so callers multiply it by
    // the cell's size. The sprite's handle may be empty and is checked before use.
    if (const auto puff = Show("zarn_fx_dust", look)) {
        puff->Drift(velocity, damp);
    }
}

/// Puffs on a circle of the ground, drifting outward. Lengths are cells.
struct ZARN_Hich::DustRing {
    int count = 0;
    float radius = 0;
    float turn = 0;  ///< radians
    float alpha = 0;
    VfxGrowth size{};
    float life = 0;
    float lifeStep = 0;  ///< each of four in a row lives this much longer
    int order = 0;
    float speed = 0;
    float damp = 0;
};

ZARN_Hich::ZARN_Hich(const ZARN_GeneralDef& general, Vec3 at)
    : general_(general), at_(at), cell_(ZARN_FX::CellSize()) {}

void ZARN_Hich::Play(const ZARN_GeneralDef& general, Vec3 at) {
    if (Stage::IsShowing(Stage::View::Battle)) {
        // `EndWithFight` ties the node to the battle, so that closing it midway also ends the
        // sequence.
        Stage::EndWithFight(Node::Create("~ZARN_Hich"))->Add<ZARN_Hich>(general, at);
    }
}

void ZARN_Hich::OnCreated() {
    Run(Proclaim());
}

Steps ZARN_Hich::Proclaim() {
    Gather();
    co_await Seconds(0.3f);
    // 0.3 seconds in. Gathered dust lives for 0.34, so it is still fading as the burst begins.
    Erupt();
    co_await Seconds(0.12f);
    ZARN_FX::Ring(at_, kGold, /*toCells=*/4.6f, /*life=*/0.55f);
    co_await Seconds(0.05f);
    ZARN_FX::Ring(at_, general_.color, /*toCells=*/7, /*life=*/0.75f);
    co_await Seconds(0.05f);
    // 0.52 seconds in: the widest ring follows the gold and the coloured one, which start 0.1 and
    // 0.05 seconds earlier.
    Shock();
    co_await Seconds(0.13f);
    // 0.65 seconds in; the strike follows at 0.72 and the settling dust at 0.97.
    RallyTroops();
    co_await Seconds(0.07f);
    Strike();
    co_await Seconds(0.25f);
    Settle();
    // The node goes right after the last dust is raised. Those puffs are given a life of 0.9
    // seconds of their own.
    GetNode()->Destroy();
}

void ZARN_Hich::Gather() const {
    // The speed is negative, so the puffs start 1.15 cells out and are drawn inward while they
    // shrink.
    RaiseDust({.count = 8,
               .radius = 1.15f,
               .alpha = 0.32f,
               .size = {0.45f, 0.12f},
               .life = 0.34f,
               .order = 788,
               .speed = -1.15f,
               .damp = 0.9f});
    ZARN_FX::Ring(at_, general_.color, /*toCells=*/1.7f, /*life=*/0.32f);
}

void ZARN_Hich::Erupt() const {
    constexpr int kColumnPuffs = 12;
    Show("zarn_fx_glow", {.at = at_ + kUp * 2.4f * cell_,
                          .color = kGold.WithAlpha(0.85f),
                          .size = {0.6f, 4.2f},
                          .life = 0.3f,
                          .order = 872});
    for (int puff = 0; puff < kColumnPuffs; ++puff) {
        // The cosine of golden-angle steps scatters the puffs within 0.55 cells to either side
        // without a visible row. The same value sets their sideways drift below, so the column
        // widens as it rises.
        const float aside = 0.55f * std::cos(kGoldenAngle * static_cast<float>(puff));
        DriftDust({.at = at_ + cell_ * Vec3(aside, 0.2f, 0),
                   .color = kDust.WithAlpha(0.42f),
                   .size = {0.5f, 1.8f},
                   .life = 0.85f + 0.08f * static_cast<float>(puff % 3),
                   .order = 800},
                  cell_ * Vec3(1.4f * aside, 2.6f, 0), /*damp=*/0.5f);
    }
    ZARN_FX::Crack(at_, {0.9f * kDust.r, 0.85f * kDust.g, 0.7f * kDust.b}, /*cells=*/3.4f);
    ZARN_Shake::Play(0.13f * cell_, /*duration=*/0.32f);
    RaiseDust({.count = 18,
               .radius = 0.5f,
               .alpha = 0.55f,
               .size = {0.3f, 1.5f},
               .life = 0.75f,
               .lifeStep = 0.05f,
               .order = 792,
               .speed = 3.4f,
               .damp = 0.55f});
}

void ZARN_Hich::Shock() const {
    ZARN_FX::Ring(at_, kDust, /*toCells=*/9.5f, /*life=*/0.95f);
    RaiseDust({.count = 22,
               .radius = 1.2f,
               .alpha = 0.5f,
               .size = {0.35f, 2.2f},
               .life = 0.9f,
               .order = 794,
               .speed = 6.5f,
               .damp = 0.45f});
    ThrowDebris();
    ZARN_FX::Embers(at_, kGold, /*count=*/26, /*spread=*/1.6f, /*life=*/1.1f);
}

void ZARN_Hich::ThrowDebris() const {
    constexpr int kClods = 14;
    constexpr float kGravity = 7;
    const FxSpriteLook look{.at = at_,
                            .color = {0.42f, 0.36f, 0.28f, 0.9f},
                            .size = {0.09f, 0.05f},
                            .life = 0.65f,
                            .order = 812};
    for (int index = 0; index < kClods; ++index) {
        const float angle = kGoldenAngle * static_cast<float>(index);
        // Three speeds in turn, 2.2, 2.9 and 3.6 cells a second, keep the clods from flying as one
        // ring.
        const float speed = 2.2f + 0.7f * static_cast<float>(index % 3);
        // The upward share runs from 0.35 to 0.9 and is never negative, so every clod is thrown up
        // before gravity pulls it back.
        const Vec3 way(std::cos(angle), 0.35f + 0.55f * std::abs(std::sin(angle)), 0);
        if (const auto clod = Show("zarn_fx_dust", look)) {
            clod->Ballistic(speed * cell_ * way, kGravity * cell_);
        }
    }
}

void ZARN_Hich::RallyTroops() const {
    constexpr float kReach = 9;
    constexpr float kCellsASecond = 13;
    for (const Stage::BattlePiece& unit : Stage::Units()) {
        if (!unit.node) {
            continue;
        }
        if (const float cells = Distance(unit.node->Position(), at_) / cell_; cells <= kReach) {
            // The second argument is the time a wave at 13 cells a second needs to get there: 0.5
            // seconds for a troop 6.5 cells away, about 0.69 at the edge of the reach. The glow
            // below is shown without that wait.
            ZARN_Rally::Apply(unit.node, cells / kCellsASecond);
            Show("zarn_fx_glow", {.at = unit.node->Position() + kUp * 0.6f * cell_,
                                  .color = kGold.WithAlpha(0.42f),
                                  .size = {0.2f, 1.5f},
                                  .life = 0.45f,
                                  .order = 806});
        }
    }
}

void ZARN_Hich::Strike() const {
    ZARN_Shake::Play(0.24f * cell_, /*duration=*/0.5f);
    Show("zarn_fx_impact", {.at = at_ + kUp * 0.4f * cell_,
                            .color = {1, 0.95f, 0.82f, 0.7f},
                            .size = {1, 4},
                            .life = 0.28f,
                            .spin = 30,
                            .order = 868});
    // The name is announced here and not when the spell is cast, so that it appears with the
    // impact.
    ZARN_BattleHUD::Announce(general_.ultimateName, kGold);
}

void ZARN_Hich::Settle() const {
    RaiseDust({.count = 10,
               .radius = 2.4f,
               .turn = 0.3f,
               .alpha = 0.28f,
               .size = {0.8f, 1.9f},
               .life = 0.9f,
               .order = 786,
               .speed = 1.2f,
               .damp = 0.4f});
}

void ZARN_Hich::RaiseDust(const DustRing& ring) const {
    for (int puff = 0; puff < ring.count; ++puff) {
        const float angle =
            ring.turn + 2 * kPi * static_cast<float>(puff) / static_cast<float>(ring.count);
        // Halving the height turns the circle into the ellipse of a ground seen at a slant. With 8
        // puffs and no turn, puff 2 is at 90 degrees, so a radius of 1.15 puts it 0.575 cells up.
        // Position and velocity share this vector, so the ring keeps its shape as it grows.
        const Vec3 outward = cell_ * Vec3(std::cos(angle), std::sin(angle) / 2, 0);
        DriftDust({.at = at_ + ring.radius * outward,
                   .color = kDust.WithAlpha(ring.alpha),
                   .size = ring.size,
                   .life = ring.life + ring.lifeStep * static_cast<float>(puff % 4),
                   .order = ring.order},
                  ring.speed * outward, ring.damp);
    }
}

}  // namespace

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
    // Fixed for the whole battle, so that a choice made later does not change the general halfway
    // through.
    def_ = &ZARN_Generals::Selected();
}

const ZARN_GeneralDef& ZARN_GeneralPresenter::Def() {
    // Until the first reset there is no fixed definition, and the current choice serves.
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
    // Noted before the wait, because the wait can also start after a general was promoted. If that
    // general is gone 1.2 seconds later, the empty handle alone would let a second one be
    // promoted.
    const bool hadGeneral = static_cast<bool>(generalUnit);
    co_await Seconds(kPatience);
    if (!hadGeneral && !generalUnit) {
        Promote(firstSpawned);
    }
}

void ZARN_GeneralPresenter::Promote(Handle<BattleUnit> unit) {
    const ZARN_GeneralDef& general = Def();
    // Set before the announcement, since the HUD stays hidden while this handle is empty.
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
    // This event carries an id instead of a node. `zarnAnim` is empty when the general is shown as
    // a still picture, and then no hit is played.
    if (generalUnit && generalUnit->_id == id && generalUnit->zarnAnim) {
        generalUnit->zarnAnim->PlayHit();
    }
}

void ZARN_GeneralPresenter::OnSpellSpawned(Data::SpellID spell, Vec3 at) {
    if (!ZARN_Generals::HISTORICAL_ENABLED) {
        return;
    }
    const ZARN_GeneralDef& general = Def();
    // Tested before the skills, so a spell that is both counts as the ultimate. The effect does
    // not depend on a promoted troop; only the figure's motion does.
    if (spell == general.ultimate) {
        if (generalUnit && generalUnit->zarnAnim) {
            generalUnit->zarnAnim->PlaySkill();
        }
        ZARN_Hich::Play(general, at);
    } else if (spell == general.skill1 || spell == general.skill2) {
        ZARN_FX::Ring(at, general.color, /*toCells=*/3.6f, /*life=*/0.8f);
        ZARN_FX::Embers(at, general.color, /*count=*/16, /*spread=*/1.1f, /*life=*/1);
        // If both skills use the same spell, the first one's name is announced.
        ZARN_BattleHUD::Announce(spell == general.skill1 ? general.skill1Name : general.skill2Name,
                                 general.color);
    }
}

}  // namespace Orvessa::Keepwright
