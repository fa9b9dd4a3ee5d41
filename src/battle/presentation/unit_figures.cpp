/*
 * Gives arriving attackers their bodies and leaves something behind when they fall. An arrival
 * gets a sprite driver and a skin if its visual has frames, and on top of these a 3D figure where
 * one can be attached; the hero is also registered with the stage and given auras and an
 * announcement. The skin doubles as the sign that a unit was dressed, and a death without one is
 * passed over. The battle's shared tally keeps the war cry to the first troop and counts the
 * deaths.
 */
#include "battle/presentation/unit_figures.hpp"

#include "battle/presentation/defender_figures.hpp"
#include "battle/presentation/hooks.hpp"
#include "battle/presentation/siege.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "effects/modules/nga_mi_perf.hpp"
#include "effects/numbers/showcase.hpp"
#include "effects/overlay/vfx_qo.hpp"
#include "figures/troops/npc_3d.hpp"
#include "heroes/death.hpp"
#include "heroes/figure/char_3d.hpp"
#include "heroes/look/figure_reports.hpp"
#include "services/audio/sfx.hpp"
#include "session/slice_client.hpp"
#include "sprites/skins/unit_skin.hpp"
#include "sprites/temp_art.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/stage.hpp"
#include "ui/toast.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/zoom/zoom_read.hpp"

namespace Orvessa::Keepwright::UnitFigures {
namespace {

constexpr int kAttackers = 1;
constexpr float kHeroScale = 1.1f;
constexpr float kSiegeScale = 1;
constexpr float kTroopScale = 0.9f;
constexpr float kHeroRing = 0.65f;  ///< metres
constexpr float kWarCryVolume = 0.55f;
constexpr float kAuraSeconds = 600;
// Seconds after which a falling sprite's node goes, even if its animation has not ended.
constexpr float kLongestFall = 4;
constexpr Color kArrivalInk{0.98f, 0.86f, 0.55f, 1};
constexpr Color kFallInk{0.95f, 0.5f, 0.45f, 1};

/// Gives the unit a sprite driver and a skin. Empty for a visual that has no frames.
Handle<ZARN_DirSprite> Dress(Handle<BattleUnit> unit, const std::string& visual, float scale) {
    // The driver comes first, because only its success allows the template's art to be hidden. The
    // other way round, a unit without frames would be invisible.
    const auto driver = visual.empty() ? nullptr : ZARN_DirSprite::Attach(unit, visual, scale);
    if (driver) {
        ZARN_SliceBattle::HideRenderers(unit);
        const Handle<ZARN_UnitSkin> skin = unit->GetNode()->Add<ZARN_UnitSkin>();
        skin->scaleMul = scale;
        // The skin asks for the movement through this function, so it sees the unit's current
        // state and not the one at its arrival.
        skin->Setup([unit] { return unit->moving; }, driver, visual);
    }
    return driver;
}

void SpawnTroop(Handle<BattleUnit> troop) {
    // The exchange sets the flag and returns its old value, so only the first troop since the
    // tally was reset is heard. The hero's arrival does not count.
    if (!std::exchange(ZARN_SliceBattle::tally.warCried, true)) {
        AmbientSound::OneShot("war_cry_01", kWarCryVolume);
    }
    const Data::UnitID kind = troop->data.id;
    const std::string* visual = ZARN_TempArt::TROOP_VISUAL.Find(kind);
    const float scale = ZARN_Siege::Is(kind) ? kSiegeScale : kTroopScale;
    // A kind without a visual passes an empty name, gets no driver, and so no 3D figure either.
    if (const auto driver = Dress(troop, visual ? *visual : "", scale)) {
        if (const auto figure = ZARN_Npc3D::Attach(troop, driver, kind, scale)) {
            figure->side = kAttackers;
        }
    }
}

/// In a replay it may be another player's hero, or one's own as it was then.
Handle<ZARN_Char3D> AttachHero(Handle<BattleUnit> hero, Handle<ZARN_DirSprite> driver) {
    const auto& state = ZARN_SliceClient::state;
    const Data::Unit& unit = hero->data;
    // True only if the client's state is known and both the sect and the visual match the hero on
    // show.
    const bool isAsNow =
        state && state->sectId == unit.zarnSect && state->heroVisual == unit.zarnVisual;
    // A hero who differs from the player's present one is built from the unit's own data. The
    // local state would give him the wrong body.
    if (Stage::IsShowing(Stage::View::Scout) && !isAsNow) {
        return ZARN_Char3D::AttachRemote(hero, driver, kHeroScale, unit.zarnSect, unit.zarnVisual,
                                         /*route=*/"");
    }
    // Empty without state or without a model for the sect, which sends the caller on to the
    // sprite.
    return state && ZARN_Char3D::HasModelFor(state->sectId)
               ? ZARN_Char3D::Attach(hero, driver, kHeroScale)
               : Handle<ZARN_Char3D>();
}

void GiveHeroABody(Handle<BattleUnit> hero, Handle<ZARN_DirSprite> driver) {
    // The attachment happens within the condition: with 3D figures off it is not even tried, and a
    // failed one falls through to the sprite's check.
    if (ZARN_Char3D::On() && AttachHero(hero, driver)) {
        return;
    }
    // A sprite without pixels would leave the hero unseen: it borrows a body, as a master does.
    if (ZARN_TempArt::IsDriver(ZARN_TempArt::Load(driver->visual, SpriteAction::kStand))) {
        DefenderFigures::AttachBoss(hero, driver, /*sect=*/"");
    }
}

void StartAuras(Handle<BattleUnit> hero) {
    const Handle<ZARN_VfxHost> host = ZARN_VfxHost::Of(hero);
    if (hero->data.zarnAuraDotPct > 0) {
        ZARN_VfxQo::AuraLoop("VFX_ND_VOHINH_AURA_01", host, kAuraSeconds);
    }
    // The flat loop is only the fallback for when `startAura` reports that it started nothing. It
    // is not asked at all unless the hero regenerates. Both auras may run at once.
    if (hero->data.zarnAuraRegenPct > 0 && !HeroSkills::startAura(hero, hero->data.zarnSect)) {
        ZARN_VfxQo::AuraLoop("VFX_TY_TUYETANH_AURA_01", host, kAuraSeconds);
    }
}

void SpawnHero(Handle<BattleUnit> hero) {
    const Handle<ZARN_DirSprite> driver = Dress(hero, hero->data.zarnVisual, kHeroScale);
    // Without a driver the rest is skipped too: no tracking, no auras and no announcement.
    if (!driver) {
        return;
    }
    ZARN_ZoomRead::Track(hero, kAttackers, kHeroRing);
    GiveHeroABody(hero, driver);
    // `OnUnitDied` compares against this node to tell the hero's fall from a troop's.
    Stage::SetHeroNode(hero);
    ZARN_NgaMiPerf::Ensure(hero);
    ZARN_ElemBoard::Ensure(hero);
    RaidLayers::probeHero(hero);
    StartAuras(hero);
    Announce("NHÂN VẬT MÔN PHÁI XUẤT TRẬN", kArrivalInk);
}

}  // namespace

void OnUnitSpawned(Handle<BattleUnit> unit) {
    ZARN_FpsProbe::Ensure();
    if (unit->data.id == Data::UnitID::chuongmon) {
        SpawnHero(unit);
    } else {
        SpawnTroop(unit);
    }
}

void OnUnitDied(Handle<BattleUnit> unit) {
    const Handle<Node> node = unit;
    const Handle<ZARN_UnitSkin> skin = node->Get<ZARN_UnitSkin>();
    // A unit that `Dress` left alone is neither counted nor given a corpse.
    if (!skin) {
        return;
    }
    ++ZARN_SliceBattle::tally.unitDeaths;
    // A troop's 3D figure leaves its own corpse. Otherwise `TrySpawn` has the first say, and the
    // falling sprite is used only if that fails and the 3D world is not on show.
    if (const auto figure = node->Get<ZARN_Npc3D>()) {
        ZARN_Npc3D::SpawnCorpse(figure);
    } else if (!ZARN_Death3D::TrySpawn(node) && !ZARN_World3D::Shown()) {
        SpawnDeath(skin->visual, skin->ds->GetNode()->Position(), skin->ds->dir, skin->scaleMul);
    }
    if (node == Stage::HeroNode()) {
        Announce("NHÂN VẬT TRỌNG THƯƠNG", kFallInk);
    }
}

void SpawnDeath(const std::string& visual, Vec3 at, int direction, float scale) {
    // A node of its own, since the unit's node is about to go and would take the animation with
    // it.
    const Handle<Node> node = Node::Create("~ZARN_Death");
    node->SetPosition(at);
    const Handle<ZARN_DirSprite> driver = ZARN_DirSprite::Attach(node, visual, scale);
    // The node was made before the visual could be tested, so it has to be removed here, or an
    // empty one would stay behind.
    if (!driver || !driver->Has(SpriteAction::kDie)) {
        node->DestroyNow();
        return;
    }
    driver->FaceScreen(DirVec(direction));
    driver->destroyAfterOnce = true;
    driver->PlayOnce(SpriteAction::kDie);
    node->DestroyAfter(kLongestFall);
    // The third way for it to end, besides the end of its animation and the time limit: a battle
    // that closes early takes it along.
    Stage::battleClosed.Connect(&*driver, [node] { node->Destroy(); });
}

Vec2 DirVec(int direction) {
    // Direction 0 gives -90 degrees, which is (0, -1), straight down. Direction 2 gives -180
    // degrees, which is (-1, 0), to the left.
    const float angle = (-45.0f * static_cast<float>(direction) - 90) * kDegToRad;
    return {std::cos(angle), std::sin(angle)};
}

}  // namespace Orvessa::Keepwright::UnitFigures
