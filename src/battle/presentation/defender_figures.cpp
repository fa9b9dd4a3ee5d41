/*
 * Turns each guard building into a figure that stands on its cell. `Decorate` hides the building's
 * own renderers, attaches a directional sprite as the driver, sets up a `ZARN_GuardSkin` on it and
 * then tries to put a 3D body over it; where no body can be had, the sprite remains. The skin must
 * be set up before the body, because `GiveGuardABody` reads its sprite, visual and scale. A
 * defending master is also kept in `ZARN_SliceBattle::masterSkin`.
 */
#include "battle/presentation/defender_figures.hpp"

#include "base/building/building.hpp"
#include "base/camera/camera_controller.hpp"
#include "battle/presentation/hooks.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "core/log.hpp"
#include "data/guild_war_state.hpp"
#include "figures/troops/npc_3d.hpp"
#include "heroes/figure/char_3d.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "session/slice_client.hpp"
#include "world3d/zoom/zoom_read.hpp"

namespace Orvessa::Keepwright::DefenderFigures {
namespace {

/// In test mode: the sect of every master who defends, and how they look.
constexpr TextOption ForcedSect{"-zarndevremotesect"};
// Read only when a sect is forced as well; alone it changes nothing.
constexpr TextOption ForcedVisual{"-zarndevremotevis", "VYP:a6:h8:w19"};

using namespace Data::BuildingTag;

constexpr int kDefenders = 2;
constexpr float kMasterScale = 1.1f;
constexpr float kGuildBossScale = 1.7f;  ///< it faces a whole clan
constexpr float kGuardScale = 0.9f;
constexpr float kBarRise = 2;  ///< for each unit of scale beyond that of the masters, whom bars fit
constexpr float kMasterRing = 0.65f;  ///< metres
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

RemoteHero LookOf(const Data::Building& record) {
    const std::string forced = ZARN_Device::TestMode() ? ForcedSect() : "";
    if (forced.empty()) {
        return {.sect = record.zarnSect, .visual = record.zarnVisual, .route = record.zarnRoute};
    }
    // The route still comes from the record, since no option replaces it.
    return {.sect = forced, .visual = ForcedVisual(), .route = record.zarnRoute};
}

bool IsOwnHero(std::string_view sect, std::string_view owner) {
    const auto& state = ZARN_SliceClient::state;
    // The name must close the owner's text after a space: a hero `Kim` matches `Master Kim`, but
    // neither `MasterKim` nor `Kim` alone. An empty name is refused first, or any owner ending in
    // a space would match.
    return state && state->sectId == sect && !state->heroName.empty() &&
           owner.ends_with(" " + state->heroName);
}

float MasterScale() {
    const bool isGuildBoss =
        ZARN_SliceClient::inPve && ZARN_SliceClient::battleStage == GBOSS_STAGE;
    return isGuildBoss ? kGuildBossScale : kMasterScale;
}

/// The first that can be had: another player's hero, one's own, a boss; or else the sprite stays.
void GiveMasterABody(const Data::Building& record, Handle<ZARN_DirSprite> driver) {
    const RemoteHero look = LookOf(record);
    // A failed attachment falls through to the next choice, so the order of these blocks is the
    // order of preference. An empty sect skips this one.
    if (!look.sect.empty() && ZARN_Char3D::AttachRemote(driver, driver, MasterScale(), look.sect,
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

/// An unknown one who keeps to his post is a bandit.
std::string GuardKind(int tag, const std::string& visual) {
    const std::string troop = ZARN_Npc3D::KindOfVisual(visual);
    // A visual that reads as a soldier but has `ARCHER` in its name becomes an archer, whatever
    // the tag. Other soldiers stay soldiers only under `kGarrisonMaster`; the rest turn into
    // bandits. Any other kind is kept as it is.
    if (troop == "SOLDIER" && visual.find("ARCHER") != std::string::npos) {
        return "ARCHER";
    }
    return tag == kGarrisonMaster || troop != "SOLDIER" ? troop : "BANDIT";
}

void GiveGuardABody(int tag, const ZARN_GuardSkin& skin) {
    const std::string kind = GuardKind(tag, skin.visual);
    // Without a figure there is nothing to give a side to, and the guard stays a sprite.
    if (const auto figure = ZARN_Npc3D::AttachKind(skin.ds, skin.ds, kind, skin.scaleMul)) {
        figure->side = kDefenders;
    }
}

void Decorate(Handle<Building> building, int index) {
    const Data::Building& record = building->data();
    const bool isMaster = record.zarnTag == kDefendingMaster;
    const bool walks = isMaster || record.zarnTag == kGarrisonMaster;
    const std::string visual = record.zarnVisual.empty() ? kPlainVisual : record.zarnVisual;
    const float scale = isMaster ? MasterScale() : kGuardScale;

    // Done before the driver is attached, so that it concerns the building's own renderers alone.
    ZARN_SliceBattle::HideRenderers(building);
    const Handle<ZARN_DirSprite> driver = ZARN_DirSprite::Attach(building, visual, scale);
    if (!driver) {
        return;
    }
    driver->GetNode()->SetPosition(CellCenter(*building));
    driver->FaceScreen({0, -1});

    const Handle<ZARN_GuardSkin> skin = building->GetNode()->Add<ZARN_GuardSkin>();
    // Those who walk pass their index among the buildings; -1 stands for one who keeps to his
    // post.
    skin->Setup(driver, visual, scale, walks ? index : -1);
    // Taller figures need their bar higher. A guild boss at 1.7 lifts it by 2 * 0.6 = 1.2, a
    // master at 1.1 by nothing, and a guard at 0.9 lowers it by 0.4.
    const Vec3 rise = kUp * kBarRise * (scale - kMasterScale);
    // Called after this function has returned, so the bar's handle and the rise are captured by
    // value. The bar may be gone by then, hence the check.
    skin->placeHealthBar = [bar = building->healthBar, rise](Vec3 point) {
        if (bar) {
            bar->rect->SetAnchoredPosition(CameraController::instanse->WorldToScreen(point + rise));
        }
    };
    if (isMaster) {
        // There is room for one skin only: a second master would replace the first.
        ZARN_SliceBattle::masterSkin = skin;
        skin->Label(record.zarnOwner);
        ZARN_ZoomRead::Track(driver, kDefenders, kMasterRing);
        GiveMasterABody(record, driver);
    } else {
        GiveGuardABody(record.zarnTag, *skin);
    }
}

}  // namespace

void DecorateAll(const std::vector<BuildingOnGrid>& buildings) {
    for (const auto& [id, index, building] : buildings) {
        // Handles that are empty and buildings of other kinds are passed over.
        if (building && building->data().id == Data::BuildingID::guard) {
            Decorate(building, index);
        }
    }
}

void AttachBoss(Handle<Node> host, Handle<ZARN_DirSprite> driver, std::string_view sect) {
    const std::string kind = BossKind(sect);
    // The growth multiplies the master's scale: a general stands at 1.1 * 1.25 = 1.375, a boss of
    // the table at 1.1 * 1.4 = 1.54.
    const float growth = kind == kGeneral ? kGeneralGrowth : kBossGrowth;
    ZARN_Npc3D::AttachKind(host, driver, kind, kMasterScale * growth);
}

std::string BossKind(std::string_view sect) {
    for (const auto& [bossSect, kind] : kBosses) {
        // A sect in the table is not enough; its model must be there too. `SECT_TEMP_K` gives
        // `BOSS11` when that model is found, and otherwise the general, as does an unknown or
        // empty sect.
        if (sect == bossSect && ZARN_Npc3D::SourceModel(kind)) {
            return kind;
        }
    }
    return kGeneral;
}

}  // namespace Orvessa::Keepwright::DefenderFigures
