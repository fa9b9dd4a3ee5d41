/*
 * Stages a fixed series of blows on the scenery around the hero and takes pictures before and
 * after them. WorldReactBench pairs the chosen elements with nearby buildings for StrikeBuilding,
 * then has StrikeTree hit the nearest tree twice. Both deal their blows through Strike and wait
 * through HoldCamera, so the view stays on the target between pictures. Two spaces meet here: the
 * camera works in the 2D view, the blows in the 3D world, and ZARN_World3D converts between them.
 */
#include "autopilot/scenarios/effects/world_react_bench.hpp"

#include <algorithm>

#include "autopilot/scenarios/effects/bench_targets.hpp"
#include "base/camera/camera_controller.hpp"
#include "base/pieces/building_points.hpp"
#include "core/format.hpp"
#include "core/random.hpp"
#include "engine/scene/time.hpp"
#include "heroes/figure/char_3d.hpp"
#include "launch/option.hpp"
#include "skills/scenery/ground_marks.hpp"
#include "skills/scenery/world_reaction.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/react/world_react.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

using El = WorldImpact::El;

/// "all" strikes with five elements, and not three times with the hero's own.
constexpr TextOption Elements{"-zarnwrels", "hero"};

constexpr Vec3 kAboveFeet{0, 0.3f, 0};

// The element's number is the index, so the texts must keep the order of `El`; a number of 7 or
// more would read past the end.
std::string_view NameOf(El element) {
    constexpr std::string_view kNames[] = {"HOA", "BANG", "THUY", "DOC", "KIM", "THO", "LOI"};
    return kNames[static_cast<int>(element)];
}

bool StrikesWithAll() {
    return Elements() == "all";
}

// The braces list five different elements, while the parentheses make three copies of the hero's
// own.
std::vector<El> ChosenElements() {
    using enum El;
    return StrikesWithAll() ? std::vector{HOA, BANG, DOC, KIM, THO}
                            : std::vector(3, ZARN_WorldReact::HeroElement());
}

void Strike(El element, Vec3 at, Vec3 direction, std::string_view source) {
    ZARN_WorldReact::Impact({.element = element,
                             .force = WorldImpact::Force::SIGNATURE,
                             .position = at,
                             .direction = direction,
                             .radius = 1,
                             .source = source});
}

Steps StrikeBuilding(Autopilot& run, Handle<Building> building, Vec3 hero, El element,
                     std::string tag, float zoom) {
    const Vec3 centre = VisualCenter(*building);
    const Vec3 ground = ZARN_World3D::To3D(centre).value_or(Vec3(0));
    const Vec3 way(ground.x - hero.x, 0, ground.z - hero.z);
    // A hero within 1 cm of the target on the ground (1e-4 is a squared length) gives no usable
    // direction, and normalizing a zero vector would divide by zero.
    const Vec3 direction = LengthSquared(way) > 1e-4f ? Normalized(way) : kForward;
    const Vec3 view = centre + kAboveFeet;

    co_await HoldCamera(view, zoom, 0.8f);
    co_await run.Shot(tag + "_0_truoc");
    for (int blow = 0; blow < 3; ++blow) {
        Random& random = Random::Shared();
        const Vec3 aside(random.Range(-0.35f, 0.35f), 0.6f, random.Range(-0.35f, 0.35f));
        Strike(element, ground + aside, direction, "WRBENCH");
        // Only the first blow is pictured at once, one frame later, when it has had a frame to
        // show.
        if (blow == 0) {
            co_await NextFrame();
            co_await run.Shot(tag + "_1_cham");
        }
        co_await HoldCamera(view, zoom, 0.35f);
    }
    // Counted from the last blow, the holds put the three remaining pictures at about 0.35, 2.85
    // and 9.85 game seconds.
    co_await run.Shot(tag + "_2_05s");
    co_await HoldCamera(view, zoom, 2.5f);
    co_await run.Shot(tag + "_3_3s");
    co_await HoldCamera(view, zoom, 7);
    co_await run.Shot(tag + "_4_10s");
    run.L("WR {} xong | {} | impacts {} vat the {} decal {} ghi shader {}", NameOf(element),
          Data::ToString(building->id), ZARN_WorldReact::Impacts, Skills::WrObjCount(),
          Skills::WrActiveDecals(), ZARN_WorldReact::StateWrites);
}

/// Along the ground.
float DistanceTo(Handle<Node> tree, Vec3 hero) {
    const Vec3 at = tree->Position();
    return Distance(Vec3(at.x, 0, at.z), Vec3(hero.x, 0, hero.z));
}

// Skips empty handles and keeps the earlier of two equally near trees. The result is empty when
// there is no tree at all.
Handle<Node> NearestTree(Vec3 hero) {
    Handle<Node> nearest;
    for (const Handle<Node>& tree : ZARN_W3DCity::VegGos()) {
        if (tree && (!nearest || DistanceTo(tree, hero) < DistanceTo(nearest, hero))) {
            nearest = tree;
        }
    }
    return nearest;
}

/// From both sides, so that it leans one way and then the other.
Steps StrikeTree(Autopilot& run, Handle<Node> tree, float zoom) {
    const Vec3 at = tree->Position();
    const Vec3 view = ZARN_World3D::To2D(at);
    const El own = ZARN_WorldReact::HeroElement();
    // The blow lands beside the tree and points back at its trunk: side (0.9, 0.3, 0.4) gives a
    // direction of about (-0.91, 0, -0.41).
    const auto strikeFrom = [at](El element, Vec3 side) {
        Strike(element, at + side, -Normalized(Vec3(side.x, 0, side.z)), "WRBENCH_TREE");
    };
    co_await HoldCamera(view, zoom, 0.8f);
    co_await run.Shot("wr_6_CAY_0_truoc");
    strikeFrom(StrikesWithAll() ? El::HOA : own, {0.9f, 0.3f, 0.4f});
    co_await HoldCamera(view, zoom, 0.12f);
    co_await run.Shot("wr_6_CAY_1_nghieng");
    co_await HoldCamera(view, zoom, 2.5f);
    strikeFrom(StrikesWithAll() ? El::DOC : own, {-0.8f, 0.3f, 0.5f});
    co_await HoldCamera(view, zoom, 3);
    co_await run.Shot("wr_6_CAY_2_3s");
}

}  // namespace

// Focuses again in each frame until the time is up. With zero seconds it returns without touching
// the camera.
Steps HoldCamera(Vec3 point, float zoom, float seconds) {
    const float until = Time::Now() + seconds;
    while (Time::Now() < until) {
        CameraController::instanse->FocusCamera(point, zoom);
        co_await NextFrame();
    }
}

Steps WorldReactBench(Autopilot& run, Handle<Node> hero, float zoom) {
    const Vec3 from = ZARN_World3D::To3D(hero->Position()).value_or(Vec3(0));
    const std::vector<BenchTarget> targets =
        BenchTargets(hero->Position(), 2, 12, {Data::BuildingID::guard});
    const std::vector<El> elements = ChosenElements();
    run.L("WR BENCH: {} cong trinh ung vien | phai {} | he {} | che do {}", targets.size(),
          ZARN_Char3D::SectCode(), NameOf(ZARN_WorldReact::HeroElement()), Elements());
    // The nearest building gets the first element, and the shorter list ends the loop: with "all"
    // and two buildings, only HOA and BANG are struck.
    for (std::size_t i = 0; i < std::min(elements.size(), targets.size()); ++i) {
        // The list was made before the first strike, and each strike lasts over 11 game seconds,
        // so a handle may be empty by now. Its element is then skipped too, which leaves a gap in
        // the picture numbers.
        if (targets[i].building) {
            co_await StrikeBuilding(run, targets[i].building, from, elements[i],
                                    fmt::format("wr_{}_{}", i + 1, NameOf(elements[i])), zoom);
        }
    }
    const Handle<Node> tree = NearestTree(from);
    const std::string found = tree ? fmt::format("{} cach {} m", tree->Name(),
                                                 Format::Number(DistanceTo(tree, from), "0.0"))
                                   : "KHONG CO";
    run.L("WR cay gan nhat: {} | tong cay {}", found, ZARN_W3DCity::VegGos().size());
    if (tree) {
        co_await StrikeTree(run, tree, zoom);
    }
    if (hero) {
        co_await HoldCamera(hero->Position(), 1.6f * zoom, 1);
    }
    co_await run.Shot("wr_9_toan_canh");
}

}  // namespace Orvessa::Keepwright
