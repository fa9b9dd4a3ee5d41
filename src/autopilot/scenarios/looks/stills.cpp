/*
 * Takes pictures for comparing how figures look, in four separate scenarios that each wait for the
 * town first. RunTroopSnap makes portraits of troops and RunGripShots photographs sect heroes with
 * a camera of its own. RunLook goes through the town, the army panel and a battle with the game's
 * camera, and Replay3D films the master in the newest replay. A figure that is missing is logged
 * and passed over, but a portrait missing from RunTroopSnap marks the run as failed, and a grip
 * picture that cannot be written aborts it.
 */
#include "autopilot/recording/camera_moves.hpp"
#include "autopilot/scenarios/looks/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/fight.hpp"
#include "autopilot/steps/raid.hpp"
#include "base/camera/camera_controller.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "core/files.hpp"
#include "core/strings.hpp"
#include "engine/math/color.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/light.hpp"
#include "figures/troops/npc_3d.hpp"
#include "heroes/figure/char_3d.hpp"
#include "heroes/figure/hero_anchors.hpp"
#include "heroes/figure/hero_models.hpp"
#include "home/home_hero.hpp"
#include "home/villagers/city_life.hpp"
#include "launch/option.hpp"
#include "screens/hero/slice_ui.hpp"
#include "sprites/look.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

// ---- Portraits of the troops

constexpr TextOption SnappedKinds{"-zarnsnapkinds",
                                  "SOLDIER,BANDIT,THICHKHACH,KHIENBINH,DAITUONG,PHATHANH"};

// One fixed moment and one fixed turn for every kind, so that the portraits can be compared.
void Pose(ZARN_Npc3D& figure) {
    figure.PoseForSnapshot(/*seconds=*/0.4f, /*yawDeg=*/200);
}

// Gives whether the portrait was written, which RunTroopSnap counts. The place stays the caller's
// to destroy.
StepsOf<bool> ShootFigure(Autopilot& run, Handle<Node> place, std::string kind) {
    constexpr int kSide = 512;
    const Handle<ZARN_Npc3D> figure = ZARN_Npc3D::AttachKind(place, nullptr, kind);
    if (!figure) {
        run.L("SNAP {}: khong dung duoc model", kind);
        co_return false;
    }
    co_await Seconds(0.6f);
    Pose(*figure);
    co_await NextFrame();
    // The frame in between lets the first pose reach what is drawn, and posing again undoes what
    // the figure's own motion may have changed in that frame.
    Pose(*figure);
    const std::filesystem::path file = run.PathFor(fmt::format("TROOP_{}_FULL.png", kind));
    const bool saved = figure->SaveSnapshot(file, kSide);
    run.L("SNAP {} -> {}", kind, saved ? file.string() : "THAT BAI");
    co_return saved;
}

// ---- How each sect's hero holds its weapon

/// The model codes of the sects' heroes.
constexpr TextOption PhotographedCodes{
    "-zarngripcodes",
    "TLC,TND,VDK,VD,NMK,NM,CLK,CL,TYD,TY,TVC,TV,DMT,DM,NDC,ND,MGL,MG,DTK,DT,CBC,CB,TN"};
/// "idle", "walk" or "run".
constexpr TextOption PhotographedStates{"-zarngripstates", "idle,walk"};
/// The side of a picture, in pixels.
constexpr NumberOption PictureSide{"-zarngripres", 640};
/// From the camera to the body, in heights of the figure.
constexpr NumberOption BodyDistance{"-zarngripdist", 1.9f};
/// How far the camera stands on the side of the figure's back; below 0, of its face.
constexpr NumberOption TowardBack{"-zarngripfront", -1};

/// Photographs one figure. Its room is where the others are filmed too, so it needs their lights
/// but not their camera.
class GripCamera {
public:
    explicit GripCamera(int side) : camera_(Node::Create("~TEST_gripcam")->Add<Camera>()) {
        // Switched off, the camera draws only when Photograph calls Render, and never in the
        // course of a normal frame.
        camera_->SetEnabled(false);
        camera_->background = {0.55f, 0.60f, 0.66f, 1};
        camera_->nearPlane = 0.01f;
        camera_->farPlane = 50;
        camera_->fieldOfView = 30;
        // Drawn into a square texture of its own, which ReadBack then copies out, so the game's
        // screen plays no part.
        camera_->target = std::make_shared<RenderTexture>(side, side);
    }
    ~GripCamera() { Destroy(camera_->GetNode()); }
    // A copy would hold the same node, and both destructors would destroy it.
    GripCamera(const GripCamera&) = delete;

    Bitmap Photograph(Vec3 eye, Vec3 point) const {
        camera_->GetNode()->SetPosition(eye);
        camera_->GetNode()->LookAt(point);
        camera_->Render();
        return camera_->target->ReadBack();
    }

private:
    Handle<Camera> camera_;
};

// Any other word, "idle" among them, forces no motion, so a misspelt state is photographed as the
// figure stands.
HeroMotion::Forced MotionOf(std::string_view state) {
    if (state == "walk") {
        return HeroMotion::Forced::Walk;
    }
    return state == "run" ? HeroMotion::Forced::Run : HeroMotion::Forced::None;
}

Bounds BoundsOfModel(const HeroRig& rig) {
    // Begins with the box of the first part. An empty box at the origin to begin with would
    // stretch the result all the way from there to the figure.
    std::optional<Bounds> bounds;
    for (const Handle<Renderer>& part : rig.model->GetAllInTree<Renderer>()) {
        if (bounds) {
            bounds->Encapsulate(part->WorldBounds());
        } else {
            bounds = part->WorldBounds();
        }
    }
    // A model without any parts gives a box without size at its feet.
    return bounds.value_or(Bounds{.center = rig.RoomGround()});
}

struct GripPictures {
    Bitmap body;
    Bitmap hand;
};

GripPictures Photograph(const GripCamera& camera, const HeroRig& rig) {
    const Bounds figure = BoundsOfModel(rig);
    // Never below 0.1, so that the eye keeps some distance from the point it looks at even if the
    // box has no size.
    const float height = std::max(figure.Size().y, 0.1f);
    const Vec3 back = kForward * TowardBack();
    const Vec3 hand = HeroAnchors(rig).HandRoom();
    // Only the direction counts here; the distance is given in heights, so small and large figures
    // fill the picture alike. With the default of 1.9, a figure 2 high is seen from 3.8 away, and
    // its hand from 1.2 away, with the view aimed 0.24 below the hand.
    const Vec3 towardBodyEye = Normalized(kRight * 0.5f + back);
    const Vec3 towardHandEye = Normalized(kRight * 0.8f + back * 0.6f + kUp * 0.15f);
    return {
        .body = camera.Photograph(figure.center + towardBodyEye * height * BodyDistance(),
                                  figure.center),
        .hand =
            camera.Photograph(hand + towardHandEye * height * 0.6f, hand - kUp * height * 0.12f),
    };
}

void Save(Autopilot& run, const Bitmap& picture, const std::string& name) {
    const std::filesystem::path file = run.PathFor("grip") / Files::SafeName(name + ".png");
    if (!picture.Save(file)) {
        run.Abort("SAI: khong ghi duoc {}", file.string());
    }
}

Steps PhotographHero(Autopilot& run, const GripCamera& camera, std::string code) {
    const Handle<Node> host = Node::Create("~GRIP_" + code);
    // Far below the origin, so that the host is out of the way of the town.
    host->SetPosition(kUp * -200.0f);
    const Handle<ZARN_Char3D> figure = ZARN_Char3D::AttachCode(host, /*mul=*/1.1f, code);
    if (!figure) {
        run.L("GRIP {}: khong dung duoc", code);
        // The host was made before the figure, so it has to be removed on this way out too.
        host->Destroy();
        co_return;
    }
    for (const std::string& state : Strings::Split(PhotographedStates(), ',')) {
        // Stays in force until the next state replaces it. The wait after it lets the figure pass
        // fully into the new motion before it is measured.
        figure->Rig().motion.forcedState = MotionOf(state);
        co_await Seconds(1.2f);
        // Both pictures are taken without a wait between them, so body and hand show the same
        // instant of the motion.
        const GripPictures pictures = Photograph(camera, figure->Rig());
        Save(run, pictures.body, fmt::format("{}_{}_body", code, state));
        Save(run, pictures.hand, fmt::format("{}_{}_hand", code, state));
    }
    run.L("GRIP {}: chup xong", code);
    host->Destroy();
    // Gives the destroyed figure a frame to go before the next code's figure is built.
    co_await NextFrame();
}

// ---- The same light on all

constexpr float kCloseZoom = 1.4f;
/// Above the place of a hero's feet. Seen from so near, his head would else be above the picture.
constexpr Vec3 kWaist{0, 0.7f, 0};

Steps ShootTownsfolk(Autopilot& run) {
    constexpr float kSettle = 1.2f;
    if (ZARN_HomeHero::Exists()) {
        co_await Cam(run, ZARN_HomeHero::Pos2D() + kWaist, kCloseZoom, kSettle);
        co_await run.Shot("look_home_HERO");
    }
    // May be empty when there is no hero in the town; then there is nothing to hide or to bring
    // back.
    const Handle<Node> hero = ZARN_HomeHero::Tr();
    if (hero) {
        hero->SetActive(false);  // or it stands before the others
    }
    for (const std::string kind : {"ARCHER", "GUARD"}) {
        // Somebody of that kind need not be about; this is logged and the next kind is tried.
        if (const std::optional<Vec3> place = ZARN_CityLife::FindKind(kind)) {
            CameraController::instanse->ZarnSetZoom(kCloseZoom);
            CutTo({.point = *place, .zoom = kCloseZoom});
            co_await Autopilot::Settle(kSettle);
            co_await run.Shot("look_home_" + kind);
        } else {
            run.L("KHONG THAY {} o nha", kind);
        }
    }
    if (hero) {
        // Brought back on the way out, since the hiding was only for these pictures.
        hero->SetActive(true);
    }
}

Steps ShootArmyPanel(Autopilot& run) {
    ZARN_SliceUI::I->OpenArmy();
    co_await Seconds(1.5f);
    co_await run.Shot("look_army_panel");
    ZARN_SliceUI::I->ClosePanel(true);
    co_await Seconds(0.8f);
}

Steps DeployEscort(Autopilot& run) {
    // Two kinds of three make six at most. DeployRows gives how many were really put down, and
    // this sum is logged, so a kind that the player lacks only lowers it.
    constexpr int kOfEach = 3;
    constexpr RowShape kRow{.pause = 0.08f};
    int count = co_await DeployRows(Data::UnitID::barbarian, kOfEach, {20, 11}, kRow);
    count += co_await DeployRows(Data::UnitID::archer, kOfEach, {20, 9}, kRow);
    run.L("tha {} linh (dao binh + cung thu neu co)", count);
    co_await Seconds(2.5f);
}

Handle<ZARN_Npc3D> TroopOf(std::string_view kind) {
    const std::vector<Handle<ZARN_Npc3D>>& all = ZARN_Npc3D::All();
    const auto troop = std::ranges::find_if(
        all, [kind](const Handle<ZARN_Npc3D>& each) { return each->kind == kind; });
    // The first of that kind, or an empty handle if there is none on the field. It is a copy, so
    // it does not hang on the list, which can change during the caller's waits.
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
    // Checked again, because the troop can fall while the camera settles and the still is taken.
    // The file has the same name and side as the one from ShootFigure.
    run.L("chup chan dung {} {}", kind,
          Format::Bool(troop && troop->SaveSnapshot(portrait, kPortraitSide)));
}

Steps ShootMaster(Autopilot& run) {
    const Handle<Node> master = MasterFigure();
    if (!master) {
        run.L("KHONG CO tuong thu");
        co_return;
    }
    co_await Cam(run, master->Position() + kWaist, /*zoom=*/1.3f, /*settle=*/0.6f);
    co_await run.Shot("look_battle_MASTER");
    // The pointer only carries the type to look for, so a null one will do and is never read. The
    // master is checked at each call, as it may have gone since the still.
    const auto wears = [master]<class Figure>(const Figure*) {
        return Format::Bool(master && master->GetInTree<Figure>(Inactive::Include));
    };
    run.L("tuong thu: 3D={} npc3D={}", wears(static_cast<const ZARN_Char3D*>(nullptr)),
          wears(static_cast<const ZARN_Npc3D*>(nullptr)));
}

// ---- The town's master, in a replay

constexpr float kZoom = 2.2f;

void LogDefenders(Autopilot& run, const Data::BattleReport& report) {
    for (const Data::Building& figure : DefendersIn(report.buildings)) {
        run.L("RP3D SNAPSHOT: {} sect {} | {}", figure.zarnOwner, figure.zarnSect,
              figure.zarnVisual);
    }
}

Steps FindMaster(Autopilot& run) {
    const Handle<Node> master = MasterFigure();
    if (!master) {
        run.L("RP3D: khong co chu thanh trong replay");
        co_return;
    }
    co_await Cam(run, master->Position(), kZoom, /*settle=*/0.3f);
    const bool isSolid = master && master->GetInTree<ZARN_Char3D>(Inactive::Include);
    // The figure is asked for once more before its skin is read, because the replay has run on
    // during the camera's move.
    run.L("RP3D: chu thanh 3D={} visual {}", Format::Bool(isSolid),
          MasterFigure() ? ZARN_SliceBattle::masterSkin->visual : "-");
}

/// The master walks, so the camera looks for it again every so many pictures.
Steps FilmMaster(Autopilot& run) {
    // With at least 0.066 seconds after each picture, the film takes some 10 seconds or more, and
    // the camera looks for the master 15 times.
    constexpr int kPictures = 150;
    constexpr int kPicturesBetweenLooks = 10;
    FrameSeries film(run.PathFor("cap_rp3d"), {.digits = 4, .jpegQuality = 82});
    while (film.Count() < kPictures) {
        co_await EndOfFrame();
        // Worked out before the capture, which raises the count: the first picture has 0 and so
        // looks at once, then the eleventh does with 10.
        const bool looksAgain = film.Count() % kPicturesBetweenLooks == 0;
        run.Capture(film);
        // A master who is not there leaves the camera where it is, and the next look tries again.
        if (const Handle<Node> master = MasterFigure(); master && looksAgain) {
            PointCamera(master->Position(), kZoom);
        }
        co_await Seconds(0.066f);
    }
}

}  // namespace

Steps RunTroopSnap(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 60, "ve thanh");
    co_await Seconds(1.5f);
    const std::vector<std::string> kinds = Strings::Split(SnappedKinds(), ',');
    std::size_t saved = 0;
    for (const std::string& kind : kinds) {
        const Handle<Node> place = Node::Create("~SNAP_" + kind);
        // Far outside the town, so that nothing else stands around the figure.
        place->SetPosition({-5000, -5000, 0});
        const bool isSaved = co_await ShootFigure(run, place, kind);
        saved += isSaved ? 1 : 0;
        // Destroyed whether or not the portrait was saved, so that no figure is left over for the
        // next kind.
        place->Destroy();
        co_await NextFrame();
    }
    run.L("TROOP_SNAP {}/{}", saved, kinds.size());
    // Keeps a failure from earlier on. With the six default kinds, five portraits are already too
    // few.
    run.failed = run.failed || saved < kinds.size();
}

Steps RunGripShots(Autopilot& run) {
    constexpr int kSmallestSide = 256;
    constexpr int kLargestSide = 2048;
    co_await run.Require(Autopilot::Home, 25, "ve thanh");
    // A side of 100 becomes 256 and one of 4000 becomes 2048. The one camera serves all codes and
    // goes when the run ends.
    const GripCamera camera(Clamp(ToInt(PictureSide()), kSmallestSide, kLargestSide));
    for (const std::string& code : Strings::Split(PhotographedCodes(), ',')) {
        co_await PhotographHero(run, camera, code);
    }
    run.L("RESULT: DONE");
}

Steps RunLook(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 60, "vao thanh");
    const auto townLives = [] { return ZARN_World3D::InHome() && ZARN_CityLife::Count() > 0; };
    // Not fatal: without the 3D town or its people the run goes on, and whoever is missing is
    // logged later.
    co_await run.Wait(townLives, 25, "nha 3D + dan", /*fatal=*/false);
    co_await Seconds(4);
    run.L("{} | phai {} | ambient {}", ZARN_Look::Line(), HeroModels::SectCode(),
          Format::Rgba(Ambient().sky));
    co_await ShootTownsfolk(run);
    co_await ShootArmyPanel(run);

    co_await StartHeroBattle(run, /*stage=*/1, /*decoys=*/0);
    // The camera is now moved from one figure to another, and following the hero would draw it
    // away from them.
    run.camFollow = false;
    co_await DeployEscort(run);
    for (const std::string kind : {"ARCHER", "SOLDIER", "BANDIT"}) {
        co_await ShootTroop(run, kind);
    }
    co_await ShootMaster(run);
    // The same figure was logged in the town, so the light of the two places can be compared in
    // the log.
    run.L("ambient tran {}", Format::Rgba(Ambient().sky));
    co_await EndBattle(run, "look");
}

Steps Replay3D(Autopilot& run) {
    co_await run.Require([] { return Autopilot::Home() && Autopilot::S(); }, 40, "vao thanh");
    // Logged before the replay starts, so the defenders in the report can be held against the
    // figure that is then shown.
    LogDefenders(run, co_await OpenNewestReplay(
                          run, "RP3D: KHONG CO BAO CAO TRAN tren thiet bi nay", "RP3D:"));
    PlayReplay();
    co_await Seconds(2);
    co_await FindMaster(run);
    // Filmed even if FindMaster found nobody, since the film keeps looking and picks up a master
    // who appears later.
    co_await FilmMaster(run);
    co_await run.Shot("rp3d_end");
}

}  // namespace Orvessa::Keepwright
