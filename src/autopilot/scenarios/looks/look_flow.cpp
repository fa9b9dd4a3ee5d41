// Reference pictures of how the 3D figures are lit, in the town and in battle.
#include "autopilot/recording/camera_moves.hpp"
#include "autopilot/scenarios/looks/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/fight.hpp"
#include "engine/math/color_text.hpp"
#include "engine/render/light.hpp"
#include "figures/troops/npc_3d.hpp"
#include "heroes/figure/char_3d.hpp"
#include "home/hero/home_hero.hpp"
#include "home/villagers/city_life.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "sprites/look.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kCloseZoom = 1.4f;

Steps ShootTownsfolk(Autopilot& run) {
    constexpr float kSettle = 1.2f;
    if (ZARN_HomeHero::Exists()) {
        co_await Cam(run, ZARN_HomeHero::Pos2D(), kCloseZoom, kSettle);
        co_await run.Shot("look_home_HERO");
    }
    // Kept until the end, to show the same node again. It may be empty, and then there is nothing
    // to hide or to restore.
    const Handle<Node> hero = ZARN_HomeHero::Tr();
    if (hero) {
        hero->SetActive(false);  // or it stands before the others
    }
    for (const std::string kind : {"ARCHER", "GUARD"}) {
        if (const std::optional<Vec3> place = ZARN_CityLife::FindKind(kind)) {
            CutTo({.point = *place, .zoom = kCloseZoom});
            co_await Autopilot::Settle(kSettle);
            co_await run.Shot("look_home_" + kind);
        } else {
            run.L("KHONG THAY {} o nha", kind);
        }
    }
    // Without this the hero would stay hidden in the town after the pictures.
    if (hero) {
        hero->SetActive(true);
    }
}

// The panel gets 1.5 seconds to open before the still, and 0.8 to close before the script moves
// on.
Steps ShootArmyPanel(Autopilot& run) {
    ZARN_SliceUI::I->OpenArmy();
    co_await Seconds(1.5f);
    co_await run.Shot("look_army_panel");
    ZARN_SliceUI::I->ClosePanel(true);
    co_await Seconds(0.8f);
}

Steps DeployEscort(Autopilot& run) {
    constexpr int kOfEach = 3;
    constexpr RowShape kRow{.pause = 0.08f};
    // Counts what `DeployRows` reports for both kinds: six at most, as three of each are asked
    // for.
    int count = co_await DeployRows(Data::UnitID::barbarian, kOfEach, {20, 11}, kRow);
    count += co_await DeployRows(Data::UnitID::archer, kOfEach, {20, 9}, kRow);
    run.L("tha {} linh (dao binh + cung thu neu co)", count);
    co_await Seconds(2.5f);
}

// The first of that kind in the list, or an empty handle, which `ShootTroop` logs and skips.
Handle<ZARN_Npc3D> TroopOf(std::string_view kind) {
    const std::vector<Handle<ZARN_Npc3D>>& all = ZARN_Npc3D::All();
    const auto troop = std::ranges::find_if(
        all, [kind](const Handle<ZARN_Npc3D>& each) { return each->kind == kind; });
    return troop != all.end() ? *troop : Handle<ZARN_Npc3D>();
}

Steps ShootTroop(Autopilot& run, std::string kind) {
    constexpr int kPortraitSide = 512;
    const Handle<ZARN_Npc3D> troop = TroopOf(kind);
    if (!troop) {
        run.L("KHONG THAY {} trong tran", kind);
        co_return;
    }
    co_await Cam(run, troop->GetNode()->Position(), kCloseZoom, /*settle=*/0.6f);
    co_await run.Shot("look_battle_" + kind);
    const std::filesystem::path portrait = run.PathFor(fmt::format("TROOP_{}_FULL.png", kind));
    // The troop may have fallen during the camera move and the still, so it is tested again before
    // the portrait.
    run.L("chup chan dung {} {}", kind,
          Format::Bool(troop && troop->SaveSnapshot(portrait, kPortraitSide)));
}

Steps ShootMaster(Autopilot& run) {
    const Handle<Node> master = MasterFigure();
    if (!master) {
        run.L("KHONG CO tuong thu");
        co_return;
    }
    co_await Cam(run, master->Position(), /*zoom=*/1.3f, /*settle=*/0.6f);
    co_await run.Shot("look_battle_MASTER");
    // The pointer is there only to name the type: `Figure` is deduced from it, and it is never
    // read. Inactive figures count too, so one that is hidden at the moment is still reported.
    const auto wears = [master]<class Figure>(const Figure*) {
        return Format::Bool(master && master->GetInTree<Figure>(Inactive::Include));
    };
    run.L("tuong thu: 3D={} npc3D={}", wears(static_cast<const ZARN_Char3D*>(nullptr)),
          wears(static_cast<const ZARN_Npc3D*>(nullptr)));
}

}  // namespace

Steps RunLook(Autopilot& run) {
    // Reaching home is required, but the wait for a living town isn't fatal: after 25 seconds the
    // pictures are taken of whatever is there.
    co_await run.Require(Autopilot::Home, 60, "vao thanh");
    const auto townLives = [] { return ZARN_World3D::InHome() && ZARN_CityLife::Count() > 0; };
    co_await run.Wait(townLives, 25, "nha 3D + dan", /*fatal=*/false);
    co_await Seconds(4);
    run.L("{} | phai {} | ambient {}", ZARN_Look::Line(), HeroModels::SectCode(),
          Format::Rgba(Ambient().sky));
    co_await ShootTownsfolk(run);
    co_await ShootArmyPanel(run);

    // The town has to be done by now, since the battle takes its place.
    co_await StartHeroBattle(run, /*stage=*/1, /*decoys=*/0);
    // The camera has to stay on the troops and the master that are framed below, not on the hero.
    run.camFollow = false;
    co_await DeployEscort(run);
    // These names are matched against the figures on the field. A kind that isn't there costs one
    // log line, and the others still get their pictures.
    for (const std::string kind : {"ARCHER", "SOLDIER", "BANDIT"}) {
        co_await ShootTroop(run, kind);
    }
    co_await ShootMaster(run);
    // The same value as was logged in the town, so that the light of both can be compared.
    run.L("ambient tran {}", Format::Rgba(Ambient().sky));
    co_await EndBattle(run, "look");
}

}  // namespace Orvessa::Keepwright
