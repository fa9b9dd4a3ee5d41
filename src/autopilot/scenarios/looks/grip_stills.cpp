/*
 * Photographs the figures of the chosen codes, in each chosen state, once as a whole and once
 * close to the hand. A single camera serves the whole run, while each figure gets a host node of
 * its own that is destroyed before the next is built. Distances are measured in heights of the
 * figure, so that large and small ones fill the picture alike. A code that gives no figure is
 * logged and skipped, but a picture that cannot be saved ends the run.
 */
#include "autopilot/scenarios/looks/phases.hpp"
#include "core/files.hpp"
#include "core/strings.hpp"
#include "engine/render/camera.hpp"
#include "heroes/figure/char_3d.hpp"
#include "heroes/figure/hero_anchors.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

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
        // Switched off, so that it draws just when Photograph calls Render().
        camera_->SetEnabled(false);
        camera_->background = {0.55f, 0.60f, 0.66f, 1};
        camera_->nearPlane = 0.01f;
        camera_->farPlane = 50;
        camera_->fieldOfView = 30;
        camera_->target = std::make_shared<RenderTexture>(side, side);
    }
    // The camera sits on the node made in the constructor, and goes with it.
    ~GripCamera() { Destroy(camera_->GetNode()); }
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

HeroMotion::Forced MotionOf(std::string_view state) {
    if (state == "walk") {
        return HeroMotion::Forced::Walk;
    }
    // Any other word, "idle" among them, forces nothing and leaves the figure to its own motion.
    return state == "run" ? HeroMotion::Forced::Run : HeroMotion::Forced::None;
}

Bounds BoundsOfModel(const HeroRig& rig) {
    std::optional<Bounds> bounds;
    for (const Handle<Renderer>& part : rig.model->GetAllInTree<Renderer>()) {
        // The first part sets the bounds and the others widen them. Starting from an empty box
        // would draw the world's origin in, far from a figure that stands 200 below.
        if (bounds) {
            bounds->Encapsulate(part->WorldBounds());
        } else {
            bounds = part->WorldBounds();
        }
    }
    // Without parts, a box of no size on the ground; the least height of 0.1 in Photograph keeps
    // the camera off its target then.
    return bounds.value_or(Bounds{.center = rig.RoomGround()});
}

struct GripPictures {
    Bitmap body;
    Bitmap hand;
};

GripPictures Photograph(const GripCamera& camera, const HeroRig& rig) {
    const Bounds figure = BoundsOfModel(rig);
    const float height = std::max(figure.Size().y, 0.1f);
    const Vec3 back = kForward * TowardBack();
    const Vec3 hand = HeroAnchors(rig).HandRoom();
    // With the default of -1 the eye is in front of the figure and half as far to its right. A
    // figure 2 high is seen from 3.8 away, and its hand from 1.2, aimed 0.24 below the hand.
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
    // The host is set far below the town, and the figure is measured and photographed there.
    host->SetPosition(kUp * -200.0f);
    const Handle<ZARN_Char3D> figure = ZARN_Char3D::AttachCode(host, /*mul=*/1.1f, code);
    if (!figure) {
        run.L("GRIP {}: khong dung duoc", code);
        host->Destroy();
        co_return;
    }
    for (const std::string& state : Strings::Split(PhotographedStates(), ',')) {
        figure->Rig().motion.forcedState = MotionOf(state);
        // Gives the figure time to take up the new motion before it is photographed.
        co_await Seconds(1.2f);
        const GripPictures pictures = Photograph(camera, figure->Rig());
        Save(run, pictures.body, fmt::format("{}_{}_body", code, state));
        Save(run, pictures.hand, fmt::format("{}_{}_hand", code, state));
    }
    run.L("GRIP {}: chup xong", code);
    host->Destroy();
    // Lets a frame pass after the host is destroyed, before the next figure is built.
    co_await NextFrame();
}

}  // namespace

Steps RunGripShots(Autopilot& run) {
    constexpr int kSmallestSide = 256;
    constexpr int kLargestSide = 2048;
    co_await run.Require(Autopilot::Home, 25, "ve thanh");
    // A side of 100 becomes 256 and one of 4096 becomes 2048; the default of 640 stays.
    const GripCamera camera(Clamp(ToInt(PictureSide()), kSmallestSide, kLargestSide));
    for (const std::string& code : Strings::Split(PhotographedCodes(), ',')) {
        co_await PhotographHero(run, camera, code);
    }
}

}  // namespace Orvessa::Keepwright
