/*
 * Takes close-ups of the figures in a raid and films them frame by frame. Both start from one
 * enabled figure per kind; the stills go through the troops and then the heroes, while the film
 * shares its frames among the less common kinds. Before a film frame is captured, the camera turns
 * to a fire, a shot or a hero if the options ask for it, and otherwise to the followed troop. The
 * film holds a lowered camera limit throughout and a fixed game step while it captures.
 */
#include "autopilot/scenarios/game_loop/troop_pictures.hpp"

#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/camera.hpp"
#include "base/camera/camera_controller.hpp"
#include "battle/presentation/shots.hpp"
#include "core/lookup.hpp"
#include "core/strings.hpp"
#include "effects/shots/proj_fx.hpp"
#include "engine/scene/time.hpp"
#include "figures/troops/npc_3d.hpp"
#include "heroes/figure/char_3d.hpp"
#include "launch/option.hpp"
#include "services/audio/audio_mix.hpp"
#include "world3d/fire/building_burn.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr IntegerOption Frames{"-zarncapav"};
constexpr NumberOption Zoom{"-zarncapavzoom", 2.6f};
constexpr NumberOption Delay{"-zarncapavdelay"};            ///< seconds into the observation
constexpr NumberOption FrameTime{"-zarncapavdt", 0.0333f};  ///< game seconds
// What the camera prefers to the troops while there is any.
constexpr OnWhenOne FollowsShots{"-zarncapavshot"};
constexpr OnWhenOne FollowsFire{"-zarncapavburn"};
constexpr OnWhenOne FollowsHero{"-zarncapavhero"};

using Figure = Handle<ZARN_Npc3D>;

/// The first figure of each kind that is on show, or of that kind alone.
std::vector<Figure> OneOfEach(std::string_view only = "") {
    std::vector<Figure> found;
    for (const Figure& figure : ZARN_Npc3D::All()) {
        const bool isKnown = std::ranges::any_of(
            found, [&](const Figure& other) { return other->kind == figure->kind; });
        if (figure->Enabled() && !isKnown && (only.empty() || only == figure->kind)) {
            found.push_back(figure);
        }
    }
    return found;
}

std::vector<std::string> KindsOf(const std::vector<Figure>& figures) {
    std::vector<std::string> kinds;
    for (const Figure& figure : figures) {
        kinds.push_back(figure->kind);
    }
    return kinds;
}

// The three common kinds are left out, so a field of nothing else gives an empty list, and
// TroopFilm then takes no frame.
std::vector<std::string> KindsToFilm() {
    constexpr std::string_view kCommon[] = {"ARCHER", "BANDIT", "SOLDIER"};
    std::vector<std::string> kinds = KindsOf(OneOfEach());
    std::erase_if(kinds, [&](std::string_view kind) { return Includes(kCommon, kind); });
    return kinds;
}

std::vector<Handle<Node>> HeroesOnShow() {
    std::vector<Handle<Node>> heroes;
    for (const Handle<ZARN_Char3D>& hero : ZARN_Char3D::All()) {
        if (hero->GetNode()->ActiveInHierarchy()) {
            heroes.push_back(hero->GetNode());
        }
    }
    return heroes;
}

/// Something rarer than a troop that is to be seen now.
std::optional<Vec3> Highlight() {
    constexpr float kBlastSeconds = 1.5f;
    // The order is the priority: a fire, a blast of the last 1.5 game seconds, the last siege
    // shot, then the first hero.
    if (FollowsFire() && ZARN_BuildingBurn::HasFocus) {
        return ZARN_World3D::To2D(ZARN_BuildingBurn::Focus3);
    }
    if (FollowsShots() && Time::Now() - ZARN_ProjFx::LastBlastT < kBlastSeconds) {
        return ZARN_ProjFx::LastBlastAt;
    }
    if (FollowsShots() && ZARN_SiegeShot::last) {
        return ZARN_SiegeShot::last->GetNode()->Position();
    }
    const std::vector<Handle<Node>> heroes = HeroesOnShow();
    if (FollowsHero() && !heroes.empty()) {
        return heroes.front()->Position();
    }
    return std::nullopt;
}

/// One kind after the other, each for the same time.
class TroopFilm {
public:
    // kinds_ is declared before segment_, so it is ready when the frames are shared out: 300
    // frames over 4 kinds give 75 each. A segment has at least 30 frames, so 100 frames over 5
    // kinds film three in full, the fourth for 10 frames and the fifth not at all.
    TroopFilm(Autopilot& run, std::string_view tag)
        : run_(run),
          kinds_(KindsToFilm()),
          segment_(std::max(30, Frames() / std::max(1, Count(kinds_)))),
          pictures_(run.PathFor(fmt::format("cap_{}", tag)), {.digits = 4, .jpegQuality = 85}) {}

    bool GoesOn() const { return !kinds_.empty() && pictures_.Count() < Frames(); }

    Steps Frame() {
        const int frame = pictures_.Count();
        // The division can leave frames over, which stay with the last kind: 300 frames over 7
        // kinds give 42 each, and frames 294 to 299 would otherwise ask for an eighth.
        const std::string kind = kinds_[std::min(Count(kinds_) - 1, frame / segment_)];
        const bool isNew = frame % segment_ == 0;
        // Keeps to the same figure while it can, so the camera doesn't jump about within a
        // segment. If the kind has gone, followed_ is empty and the search is made again on the
        // next frame.
        if (isNew || !followed_ || !followed_->Enabled() || followed_->kind != kind) {
            const std::vector<Figure> figures = OneOfEach(kind);
            followed_ = figures.empty() ? Figure() : figures.front();
        }
        LookThere();
        co_await EndOfFrame();
        if (frame == 0) {
            ZARN_AudioMix::Trace("#FRAME0", /*volume=*/0, /*pitch=*/1);
        }
        if (isNew) {
            ZARN_AudioMix::Trace("#SEG_" + kind, /*volume=*/0, /*pitch=*/1);
        }
        run_.Capture(pictures_);
    }

    void LogEnd() const {
        run_.L("QUAY AV {} khung, {} loai: {}", pictures_.Count(), kinds_.size(),
               Strings::Join(kinds_, ","));
    }

private:
    void LookThere() const {
        std::optional<Vec3> place = Highlight();
        if (!place && followed_) {
            place = followed_->GetNode()->Position();
        }
        if (place) {
            CameraController::instanse->FocusCamera(*place, Zoom());
        }
    }

    Autopilot& run_;
    std::vector<std::string> kinds_;
    int segment_ = 0;  ///< frames for each kind
    FrameSeries pictures_;
    Figure followed_;
};

/// Lets the camera come nearer than players may, for as long as it lives.
class NearerCamera {
public:
    // Can lower the limit but not raise it: with a zoom of 2.6, a limit of 5 becomes 2.6 and one
    // of 2 stays 2.
    NearerCamera() { camera_->_zoomMin = std::min(before_, Zoom()); }
    ~NearerCamera() {
        if (camera_) {
            camera_->_zoomMin = before_;
        }
    }
    NearerCamera(const NearerCamera&) = delete;

private:
    const Handle<CameraController> camera_ = CameraController::instanse;
    const float before_ = camera_->_zoomMin;
};

}  // namespace

Steps ShootCloseUps(Autopilot& run, std::string tag) {
    constexpr float kZoom = 1.5f;
    constexpr float kSettle = 0.5f;
    const std::vector<std::string> kinds = KindsOf(OneOfEach());
    // The kinds are fixed by name and a figure is looked up afresh for each, as troops may fall
    // while the earlier pictures are taken.
    for (const std::string& kind : kinds) {
        if (const std::vector<Figure> figures = OneOfEach(kind); !figures.empty()) {
            co_await Cam(run, figures.front()->GetNode()->Position(), kZoom, kSettle);
            co_await run.Shot(fmt::format("{}_CU_{}", tag, kind));
        }
    }
    int number = 0;
    for (const Handle<Node>& hero : HeroesOnShow()) {
        if (hero) {
            co_await Cam(run, hero->Position(), kZoom, kSettle);
            co_await run.Shot(fmt::format("{}_CU_HERO{}", tag, number++));
        }
    }
    run.L("CAN 3D: {}", Strings::Join(kinds, ","));
}

Steps FilmTroops(Autopilot& run, std::string tag, float observedSince) {
    if (Frames() < 1) {
        co_return;
    }
    const NearerCamera nearer;
    // Waits out the delay in game seconds, or less if the battle ends first. The film is made
    // after this, so its kinds are those on show at that moment.
    co_await Until([=] { return Time::Now() - observedSince >= Delay() || !InBattle(); });
    TroopFilm film(run, tag);
    {
        // Lives in a block of its own, so the fixed step ends with the last frame and not with the
        // coroutine.
        const FixedStep step(FrameTime());
        while (film.GoesOn()) {
            co_await film.Frame();
        }
    }
    ZARN_AudioMix::TraceFlush();
    film.LogEnd();
}

}  // namespace Orvessa::Keepwright
