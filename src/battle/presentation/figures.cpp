/*
 * Gives the fighters of a raid their visible bodies. DecorateAll picks the guard buildings, hides
 * their renderers, attaches a sprite driver and a guard skin, then tries to put a 3D figure on the
 * driver; OnUnitSpawned does the like for attackers through Dress, with a longer path for the
 * hero. The sprite driver comes before the figure, which is attached with it, and without a driver
 * the later steps are skipped. OnUnitDied swaps a fallen unit for a corpse or a short falling
 * sprite. Counters and the master's skin are shared through ZARN_SliceBattle.
 */
#include "battle/presentation/figures.hpp"

#include "base/building/building.hpp"
#include "base/camera/camera_controller.hpp"
#include "battle/hooks.hpp"
#include "battle/presentation/shots.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "core/log.hpp"
#include "effects/modules/nga_mi_perf.hpp"
#include "effects/numbers/showcase.hpp"
#include "effects/overlay/vfx_qo.hpp"
#include "figures/troops/npc_3d.hpp"
#include "heroes/death.hpp"
#include "heroes/figure/char_3d.hpp"
#include "heroes/look/figure_reports.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "services/audio/sfx.hpp"
#include "session/slice_client.hpp"
#include "sprites/skins/unit_skin.hpp"
#include "sprites/temp_art.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/fight_end.hpp"
#include "stage/stage.hpp"
#include "ui/toast.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/zoom/zoom_read.hpp"

namespace Orvessa::Keepwright {

namespace DefenderFigures {
namespace {

/// In test mode: the sect of every master who defends, and how they look.
constexpr TextOption ForcedSect{"-zarndevremotesect"};
// Read only when a sect is forced as well: LookOf ignores this option as long as ForcedSect is
// empty.
constexpr TextOption ForcedVisual{"-zarndevremotevis", "VYP:a6:h8:w19"};

using namespace Data::BuildingTag;

// The side number handed to figures and to ZARN_ZoomRead for defenders; attackers use 1.
constexpr int kDefenders = 2;
constexpr float kMasterScale = 1.1f;
constexpr float kGeneralGrowth = 1.25f;
constexpr float kBossGrowth = 1.4f;
constexpr const char* kPlainVisual = "TEMP_DEFENDER_ARCHER_01";
constexpr const char* kGeneral = "DAITUONG";
constexpr std::pair<std::string_view, const char*> kBosses[] = {
    {"SECT_TEMP_J", "BOSS10"}, {"SECT_TEMP_K", "BOSS11"}, {"SECT_TEMP_L", "BOSS12"}};

/// How another player's hero looks.
struct RemoteHero {
    std::string sect;
    std::string visual;
    std::string route;
};

// The forced look counts only in test mode, and replaces sect and visual together. The route still
// comes from the record in both cases.
RemoteHero LookOf(const Data::Building& record) {
    const std::string forced = ZARN_Device::TestMode() ? ForcedSect() : "";
    if (forced.empty()) {
        return {.sect = record.zarnSect, .visual = record.zarnVisual, .route = record.zarnRoute};
    }
    return {.sect = forced, .visual = ForcedVisual(), .route = record.zarnRoute};
}

// The owner must end in a space and the hero's name. For a hero "An", the owner "Elder An" matches
// but "Elder Lan" does not, and neither does a bare "An". An unnamed hero matches nobody;
// otherwise the suffix would be a lone space.
bool IsOwnHero(std::string_view sect, std::string_view owner) {
    const auto& state = ZARN_SliceClient::state;
    return state && state->sectId == sect && !state->heroName.empty() &&
           owner.ends_with(" " + state->heroName);
}

/// The kind of troop figure that stands for a master of the sect.
std::string BossKind(std::string_view sect) {
    // A sect's own boss is chosen only if its model can be had, so a listed sect can still end up
    // with kGeneral.
    for (const auto& [bossSect, kind] : kBosses) {
        if (sect == bossSect && ZARN_Npc3D::SourceModel(kind)) {
            return kind;
        }
    }
    return kGeneral;
}

/// A troop figure that stands taller than the troops, for one who has no 3D hero.
void AttachBoss(Handle<Node> host, Handle<ZARN_DirSprite> driver, std::string_view sect) {
    const std::string kind = BossKind(sect);
    // Growth multiplies the master's scale: the general stands at 1.1 x 1.25 = 1.375, a sect's
    // boss at 1.1 x 1.4 = 1.54.
    const float growth = kind == kGeneral ? kGeneralGrowth : kBossGrowth;
    ZARN_Npc3D::AttachKind(host, driver, kind, kMasterScale * growth);
}

/// The first that can be had: another player's hero, one's own, a boss; or else the sprite stays.
void GiveMasterABody(const Data::Building& record, Handle<ZARN_DirSprite> driver) {
    const RemoteHero look = LookOf(record);
    // The driver is passed both as host and as driver, so the body hangs on the sprite's node and
    // not on the building's. Decorate and the building reactions look for ZARN_Npc3D there.
    if (!look.sect.empty() && ZARN_Char3D::AttachRemote(driver, driver, kMasterScale, look.sect,
                                                        look.visual, look.route)) {
        return;
    }
    if (IsOwnHero(look.sect, record.zarnOwner) && ZARN_Char3D::On() &&
        ZARN_Char3D::Attach(driver, driver, kMasterScale)) {
        return;
    }
    if (ZARN_Npc3D::On()) {
        AttachBoss(driver, driver, look.sect);
        Log::Info(
            "[ZARN] tuong thu PvE (khong phai) -> 3D BANDIT x1.15 (truoc: sprite 2D QO giua tran "
            "3D)");
    }
}

// Garrison masters take their kind from the visual through ZARN_Npc3D. For other guards the name
// is searched: "TEMP_DEFENDER_ARCHER_01" gives ARCHER, and a name without that word gives BANDIT.
// Since Decorate fills an empty visual with kPlainVisual, a plain guard without one becomes an
// ARCHER.
std::string GuardKind(int tag, const std::string& visual) {
    if (tag == kGarrisonMaster) {
        return ZARN_Npc3D::KindOfVisual(visual);
    }
    return visual.find("ARCHER") != std::string::npos ? "ARCHER" : "BANDIT";
}

void GiveGuardABody(int tag, const ZARN_GuardSkin& skin) {
    const std::string kind = GuardKind(tag, skin.visual);
    if (const auto figure = ZARN_Npc3D::AttachKind(skin.ds, skin.ds, kind, skin.scaleMul)) {
        figure->side = kDefenders;
    }
}

void Decorate(Handle<Building> building, int index) {
    constexpr float kGuardScale = 0.9f;
    constexpr float kMasterRing = 0.65f;  // metres
    const Data::Building& record = building->data();
    const bool isMaster = record.zarnTag == kDefendingMaster;
    const bool walks = isMaster || record.zarnTag == kGarrisonMaster;
    const std::string visual = record.zarnVisual.empty() ? kPlainVisual : record.zarnVisual;
    const float scale = isMaster ? kMasterScale : kGuardScale;

    ZARN_SliceBattle::HideRenderers(building);
    const Handle<ZARN_DirSprite> driver = ZARN_DirSprite::Attach(building, visual, scale);
    if (!driver) {
        return;
    }
    driver->GetNode()->SetPosition(CellCenter(*building));
    driver->FaceScreen({0, -1});

    // The skin sits on the building's node while the sprite has its own driver. Reactions to
    // attacks, damage and destruction find the skin through the building, then reach the body
    // through skin->ds.
    const Handle<ZARN_GuardSkin> skin = building->GetNode()->Add<ZARN_GuardSkin>();
    // Masters of both kinds pass their grid index; a guard that stays put passes -1 instead.
    skin->Setup(driver, visual, scale, walks ? index : -1);
    // The lambda keeps its own handle to the bar and tests it at each call, because the skin can
    // ask for a new position after the bar is gone.
    skin->placeHealthBar = [bar = building->healthBar](Vec3 point) {
        if (bar) {
            bar->rect->SetAnchoredPosition(CameraController::instanse->WorldToScreen(point));
        }
    };
    if (isMaster) {
        // There is one slot for the whole raid: with several defending masters, the last in the
        // list holds it. OnBuildingDestroyed empties it when a defending master falls.
        ZARN_SliceBattle::masterSkin = skin;
        skin->Label(record.zarnOwner);
        ZARN_ZoomRead::Track(driver, kDefenders, kMasterRing);
        GiveMasterABody(record, driver);
        if (const auto boss = driver->GetNode()->Get<ZARN_Npc3D>()) {
            skin->scaleMul = boss->mul;  // he stands taller than his sprite
        }
    } else {
        GiveGuardABody(record.zarnTag, *skin);
    }
}

}  // namespace

// Empty handles are tested before the record is read, and buildings other than guards keep their
// own look.
void DecorateAll(const std::vector<BuildingOnGrid>& buildings) {
    for (const auto& [id, index, building] : buildings) {
        if (building && building->data().id == Data::BuildingID::guard) {
            Decorate(building, index);
        }
    }
}

}  // namespace DefenderFigures

namespace UnitFigures {
namespace {

constexpr int kAttackers = 1;
constexpr float kHeroScale = 1.1f;
constexpr float kSiegeScale = 1;
constexpr float kTroopScale = 0.9f;

/// Gives the unit a sprite driver and a skin. Empty for a visual that has no frames.
Handle<ZARN_DirSprite> Dress(Handle<BattleUnit> unit, const std::string& visual, float scale) {
    // An empty visual never reaches Attach. The renderers are hidden only once a driver exists, so
    // a unit without frames keeps the look it came with.
    const auto driver = visual.empty() ? nullptr : ZARN_DirSprite::Attach(unit, visual, scale);
    if (driver) {
        ZARN_SliceBattle::HideRenderers(unit);
        const Handle<ZARN_UnitSkin> skin = unit->GetNode()->Add<ZARN_UnitSkin>();
        skin->scaleMul = scale;
        // The skin asks through this callback whether the unit is moving, so it follows later
        // changes without being told of them.
        skin->Setup([unit] { return unit->moving; }, driver, visual);
    }
    return driver;
}

void SpawnTroop(Handle<BattleUnit> troop) {
    constexpr float kWarCryVolume = 0.55f;
    // The exchange sets the flag and returns its old value, so the cry sounds for the first troop
    // only. The hero takes another path and neither triggers nor uses it up.
    if (!std::exchange(ZARN_SliceBattle::tally.warCried, true)) {
        AmbientSound::OneShot("war_cry_01", kWarCryVolume);
    }
    const Data::UnitID kind = troop->data.id;
    const std::string* visual = ZARN_TempArt::TROOP_VISUAL.Find(kind);
    const float scale = ZARN_Siege::Is(kind) ? kSiegeScale : kTroopScale;
    // A kind missing from TROOP_VISUAL passes an empty name, for which Dress returns no driver,
    // and the 3D figure is then not tried either.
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
    const std::string route = ZARN_Char3D::RouteOf(unit);
    // One difference is enough to fail: the same sect and visual with another route count as
    // another hero. Only the Scout view acts on this, by building the figure from the unit's
    // record instead of the session.
    const bool isAsNow = state && state->sectId == unit.zarnSect && state->routeId == route &&
                         state->heroVisual == unit.zarnVisual;
    if (Stage::IsShowing(Stage::View::Scout) && !isAsNow) {
        return ZARN_Char3D::AttachRemote(hero, driver, kHeroScale, unit.zarnSect, unit.zarnVisual,
                                         route);
    }
    // An empty handle tells the caller that no hero model came, so it can go on to the substitute
    // body.
    return state && ZARN_Char3D::HasModelFor(state->sectId)
               ? ZARN_Char3D::Attach(hero, driver, kHeroScale)
               : Handle<ZARN_Char3D>();
}

void GiveHeroABody(Handle<BattleUnit> hero, Handle<ZARN_DirSprite> driver) {
    if (ZARN_Char3D::On() && AttachHero(hero, driver)) {
        return;
    }
    // A sprite without pixels would leave the hero unseen: it borrows a body, as a master does.
    if (ZARN_TempArt::IsDriver(ZARN_TempArt::Load(driver->visual, SpriteAction::kStand))) {
        // The unit itself is the host here, whereas a master's host is his driver. OnUnitDied
        // accordingly looks for the figure on the unit's node.
        DefenderFigures::AttachBoss(hero, driver, /*sect=*/"");
    }
}

void StartAuras(Handle<BattleUnit> hero) {
    constexpr float kAuraSeconds = 600;
    const Handle<ZARN_VfxHost> host = ZARN_VfxHost::Of(hero);
    if (hero->data.zarnAuraDotPct > 0) {
        ZARN_VfxQo::AuraLoop("VFX_ND_VOHINH_AURA_01", host, kAuraSeconds);
    }
    // The flat loop is the fallback: it plays only if there is regeneration to show and startAura
    // returns false. The damage aura above has no such alternative, and a hero with both values
    // gets both auras.
    if (hero->data.zarnAuraRegenPct > 0 && !HeroSkills::startAura(hero, hero->data.zarnSect)) {
        ZARN_VfxQo::AuraLoop("VFX_TY_TUYETANH_AURA_01", host, kAuraSeconds);
    }
}

void SpawnHero(Handle<BattleUnit> hero) {
    constexpr float kHeroRing = 0.65f;  // metres
    constexpr Color kArrivalInk{0.98f, 0.86f, 0.55f, 1};
    const Handle<ZARN_DirSprite> driver = Dress(hero, hero->data.zarnVisual, kHeroScale);
    if (!driver) {
        return;
    }
    ZARN_ZoomRead::Track(hero, kAttackers, kHeroRing);
    GiveHeroABody(hero, driver);
    // Hits, the hurt sound and the fall message recognise the hero by Stage::HeroNode. It is set
    // only after Dress has succeeded, so the node registered here carries a ZARN_UnitSkin.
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
    constexpr Color kFallInk{0.95f, 0.5f, 0.45f, 1};
    const Handle<Node> node = unit;
    const Handle<ZARN_UnitSkin> skin = node->Get<ZARN_UnitSkin>();
    // No skin means that Dress gave this unit no sprite; it then falls without a corpse and is not
    // counted.
    if (!skin) {
        return;
    }
    ++ZARN_SliceBattle::tally.unitDeaths;
    // A troop figure leaves its own corpse. Failing that, the 3D death is tried, and the flat
    // falling sprite comes last, only while the 3D world is not shown.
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
    constexpr float kLongestFall = 4;
    // The node is tied to the end of the fight, so a fall in progress does not outlive it.
    const Handle<Node> node = Stage::EndWithFight(Node::Create("~ZARN_Death"));
    node->SetPosition(at);
    const Handle<ZARN_DirSprite> driver = ZARN_DirSprite::Attach(node, visual, scale);
    if (!driver || !driver->Has(SpriteAction::kDie)) {
        node->DestroyNow();
        return;
    }
    driver->FaceScreen(DirVec(direction));
    // The sprite goes when its one animation ends; DestroyAfter below is the upper limit of 4
    // seconds, should that end not come.
    driver->destroyAfterOnce = true;
    driver->PlayOnce(SpriteAction::kDie);
    node->DestroyAfter(kLongestFall);
}

Vec2 DirVec(int direction) {
    // Direction 0 gives -90 degrees, which is (0, -1) or straight down; 2 gives -180 degrees, or
    // left; 4 gives -270 degrees, or up. Screen y therefore grows upward.
    const float angle = (-45.0f * static_cast<float>(direction) - 90) * kDegToRad;
    return {std::cos(angle), std::sin(angle)};
}

}  // namespace UnitFigures

}  // namespace Orvessa::Keepwright
