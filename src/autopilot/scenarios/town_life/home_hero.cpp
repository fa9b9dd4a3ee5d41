/*
 * Tests the hero at home in two phases: one films him walking under each sect code, the other
 * clicks beside him and shoots the effects. Both arrive in town first, log a RESULT row and then
 * quit the application. The walk phase sets the static TestCode, waits for the hero's node, sends
 * him off and renders him with a camera of its own.
 */
#include "home/hero/home_hero.hpp"

#include "autopilot/scenarios/town_life/phases.hpp"
#include "autopilot/steps/arrival.hpp"
#include "core/strings.hpp"
#include "effects/flat/click_fx.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/screen.hpp"
#include "sprites/look.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The sects whose walk is filmed.
constexpr TextOption WalkingSects{
    "-zarnhwcodes", "VD,VDK,TV,TVC,CB,CBC,DM,DMT,TN,TND,CL,CLK,MG,MGL,DT,DTK,ND,NDC,TL,TLC,NM"};

constexpr int kFrames = 8;

/// Films the hero alone, from close by.
class WalkCamera {
public:
    WalkCamera() {
        camera_->SetEnabled(false);
        camera_->target = std::make_shared<RenderTexture>(360, 480);
        camera_->layers = LayerBit(ZARN_Look::CHAR_LAYER);
        camera_->background = {0.36f, 0.4f, 0.33f};
        camera_->fieldOfView = 32;
        camera_->nearPlane = 0.1f;
        camera_->farPlane = 200;
    }
    // The camera's node belongs to this object alone, which is why copying is ruled out.
    ~WalkCamera() { Destroy(camera_->GetNode()); }
    WalkCamera(const WalkCamera&) = delete;

    /// From the hero's right for the first half of the frames, and then from ahead.
    Bitmap Film(const Node& hero, int frame) const {
        // Straight ahead turned about 33 degrees to the hero's right, and brought to length 1 so
        // that the factor 4.6 below is the true distance.
        const Vec3 ahead = Normalized(0.85f * hero.Forward() + 0.55f * hero.Right());
        const Vec3 from = frame < kFrames / 2 ? hero.Right() : ahead;
        const Vec3 chest = hero.Position() + kUp;
        camera_->GetNode()->SetPosition(chest + 4.6f * from + 0.25f * kUp);
        camera_->GetNode()->LookAt(chest);
        camera_->Render();
        return camera_->target->ReadBack();
    }

private:
    Handle<Camera> camera_ = Node::Create("~HW_CAM")->Add<Camera>();
};

void SendOff() {
    constexpr Vec2 kWays[] = {{9, 0}, {-9, 0}, {0, 9}, {0, -9}, {6, 6}, {-6, -6}};
    // WalkTo both asks and acts: the first way it accepts is already being walked when any_of
    // stops.
    const auto isWay = [](Vec2 way) { return ZARN_HomeHero::WalkTo(ZARN_HomeHero::Cell() + way); };
    if (!std::ranges::any_of(kWays, isWay)) {
        ZARN_HomeHero::TestWalkStraight({7, 0});
    }
}

Steps FilmWalk(Autopilot& run, const WalkCamera& camera, std::string code) {
    const Vec2 from = ZARN_HomeHero::Cell();
    SendOff();
    co_await Seconds(0.8f);
    // Asks for the node again before each picture, so the loop ends when the hero is gone.
    for (int frame = 0; frame < kFrames && ZARN_HomeHero::Tr(); ++frame) {
        co_await Seconds(0.11f);
        co_await EndOfFrame();
        const std::string file = fmt::format("hw_{}_{}.png", code, frame);
        if (!camera.Film(*ZARN_HomeHero::Tr(), frame).Save(run.PathFor(file))) {
            // A picture that can't be saved aborts the run, so a full disk doesn't pass for a good
            // walk.
            run.Abort("FAIL khong ghi duoc {}", file);
        }
    }
    run.L("HW {}: di duoc {} o", code,
          Format::Number(glm::distance(from, ZARN_HomeHero::Cell()), "0.0"));
    run.L("HW {}: chup {} khung | di co", code, kFrames);
    co_await Seconds(0.3f);
}

Vec2 BesideHero() {
    const Handle<Camera> camera = ZARN_World3D::Cam3();
    // Both handles are needed for the projection; if one is empty, the fixed share of the screen
    // below serves instead.
    if (const Handle<Node> hero = ZARN_HomeHero::Tr(); hero && camera) {
        return camera->WorldToScreen(hero->Position() + Vec3(3, 0, -2));
    }
    return Screen::Size() * Vec2(0.55f, 0.45f);
}

}  // namespace

Steps HomeWalkV1(Autopilot& run) {
    co_await ArriveInTown(run, 4);
    const WalkCamera camera;
    int failures = 0;
    for (const std::string& code : Strings::Words(WalkingSects(), ",")) {
        ZARN_HomeHero::TestCode = code;
        // Time for the hero to appear under the new code. If there is still no node after it, the
        // code counts as a failure and the next one has its turn.
        co_await Seconds(2.5f);
        if (ZARN_HomeHero::Tr()) {
            co_await FilmWalk(run, camera, code);
        } else {
            run.L("HW {}: khong co nhan vat", code);
            ++failures;
        }
    }
    // Cleared before the result, so that the last code of the list doesn't stay on the hero.
    ZARN_HomeHero::TestCode.reset();
    run.L("RESULT: {}", failures == 0 ? "PASS" : fmt::format("FAIL {}", failures));
    // The application quits only after this short wait, which follows the last row of the log.
    co_await Seconds(0.5f);
    Application::Quit();
}

Steps ClickFxV1(Autopilot& run) {
    co_await ArriveInTown(run, 4);
    const Vec2 point = BesideHero();
    const std::optional<Vec2> cell = ZARN_HomeHero::ScreenToCell(point);
    // Without a cell, WalkTo is not called and the phase ends as a failure, though the effects are
    // still shown and shot.
    const bool walks = cell && ZARN_HomeHero::WalkTo(*cell);
    ZARN_ClickFx::Move(point);
    run.L("CLICKFX cham {} -> o {} di {}", Format::Vector(point, "0"),
          Format::Vector(cell.value_or(Vec2(0.0f)), "0.0"), Format::Bool(walks));
    co_await Seconds(0.06f);
    co_await run.Shot("CLICKFX_1");
    co_await Seconds(0.05f);
    co_await run.Shot("CLICKFX_2");
    ZARN_ClickFx::Attack(Screen::Size() * Vec2(0.35f, 0.5f));
    co_await Seconds(0.1f);
    co_await run.Shot("CLICKFX_3");
    co_await Seconds(1.5f);
    run.L("RESULT: {}", walks ? "PASS" : "FAIL (khong di duoc)");
    Application::Quit();
}

}  // namespace Orvessa::Keepwright
