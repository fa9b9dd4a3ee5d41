/*
 * Shows skill effects and scenery reactions in a real battle, whatever the hero has learned, and
 * films them. RunBenchNm96 starts stage 1, finds the hero's 3D figure and a building at a good
 * distance, and then takes one of two paths: CastAgainAndAgain plays one skill at that building,
 * or WorldReactBench strikes several buildings and a tree with elements. Both hold the camera
 * themselves and use BenchTargets to find what to aim at. Points for the camera are in the 2D
 * view, while strikes are placed in the 3D world, so mind which of the two a Vec3 holds.
 */
#include "autopilot/scenarios/effects/skill_bench.hpp"

#include <algorithm>

#include "autopilot/driver/autopilot.hpp"
#include "autopilot/scenarios/effects/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/hud.hpp"
#include "autopilot/steps/presentation_film.hpp"
#include "base/building/building.hpp"
#include "base/camera/camera_controller.hpp"
#include "core/format.hpp"
#include "core/random.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/skill_release.hpp"
#include "heroes/figure/char_3d.hpp"
#include "launch/option.hpp"
#include "services/audio/audio_mix.hpp"
#include "skills/doan_thi/dodge_stance.hpp"
#include "skills/particles/skill_particles.hpp"
#include "skills/scenery/ground_marks.hpp"
#include "skills/scenery/world_reaction.hpp"
#include "skills/signatures.hpp"
#include "skills/skill_bench.hpp"
#include "skills/voz_eved/dragons.hpp"
#include "stage/battle_on_show.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Over the ground of the 3D world.
std::optional<float> GroundDistance(Vec3 from, Vec3 to) {
    // Takes points of the 2D view and converts them itself. Without a 3D place for one of them
    // there is no distance, and the caller passes that building over.
    const std::optional<Vec3> start = ZARN_World3D::To3D(from);
    const std::optional<Vec3> end = ZARN_World3D::To3D(to);
    if (!start || !end) {
        return std::nullopt;
    }
    return Distance(Vec3(start->x, 0, start->z), Vec3(end->x, 0, end->z));
}

using El = WorldImpact::El;

/// "all" strikes with five elements, and not three times with the hero's own.
constexpr TextOption Elements{"-zarnwrels", "hero"};

constexpr Vec3 kAboveFeet{0, 0.3f, 0};

// Indexed by the value of the element, so the names must keep the order of WorldImpact::El, and a
// new element there needs a name here.
std::string_view NameOf(El element) {
    constexpr std::string_view kNames[] = {"HOA", "BANG", "THUY", "DOC", "KIM", "THO", "LOI"};
    return kNames[static_cast<int>(element)];
}

bool StrikesWithAll() {
    return Elements() == "all";
}

// The number of elements also limits how many buildings are struck: five or three. The parentheses
// in the second case mean a count and a value, that is, three copies of the hero's element.
std::vector<El> ChosenElements() {
    using enum El;
    return StrikesWithAll() ? std::vector{HOA, BANG, DOC, KIM, THO}
                            : std::vector(3, ZARN_WorldReact::HeroElement());
}

// Force and radius are the same for each strike, so the pictures differ by element, place and
// direction alone. The position is a point of the 3D world.
void Strike(El element, Vec3 at, Vec3 direction, std::string_view source) {
    ZARN_WorldReact::Impact({.element = element,
                             .force = WorldImpact::Force::SIGNATURE,
                             .position = at,
                             .direction = direction,
                             .radius = 1,
                             .source = source});
}

/// Keeps the battle's camera on a point of the 2D view for some game seconds.
Steps HoldCamera(Vec3 point, float zoom, float seconds) {
    // Doubles as the pause between steps. The focus is set again in each frame, so that another
    // camera movement does not last.
    const float until = Time::Now() + seconds;
    while (Time::Now() < until) {
        CameraController::instanse->FocusCamera(point, zoom);
        co_await NextFrame();
    }
}

// Pictures one building before, during and after three blows. The pictures share a tag and carry a
// rising number, so they sort in order of time.
Steps StrikeBuilding(Autopilot& run, const FrameGrabber& film, Handle<Building> building, Vec3 hero,
                     El element, std::string tag, float zoom) {
    const Vec3 centre = VisualCenter(*building);
    // The camera keeps the 2D centre, while the blows need this 3D one. Without a 3D place the
    // origin stands in.
    const Vec3 ground = ZARN_World3D::To3D(centre).value_or(Vec3(0));
    const Vec3 way(ground.x - hero.x, 0, ground.z - hero.z);
    // Hero and building less than 0.01 apart on the ground have no usable direction, and
    // normalising would divide by almost nothing; a fixed one is taken instead.
    const Vec3 direction = LengthSquared(way) > 1e-4f ? Normalized(way) : kForward;
    const Vec3 view = centre + kAboveFeet;

    co_await HoldCamera(view, zoom, 0.8f);
    co_await run.Shot(tag + "_0_truoc");
    film.DfMark(tag + " truoc");
    for (int blow = 0; blow < 3; ++blow) {
        Random& random = Random::Shared();
        // Up to 0.35 to the sides, so the three blows do not land on the same spot, and 0.6 above
        // the ground.
        const Vec3 aside(random.Range(-0.35f, 0.35f), 0.6f, random.Range(-0.35f, 0.35f));
        Strike(element, ground + aside, direction, "WRBENCH");
        // Only the first blow is pictured at contact, one frame later, so that its effect has had
        // a frame to appear.
        if (blow == 0) {
            co_await NextFrame();
            co_await run.Shot(tag + "_1_cham");
        }
        co_await HoldCamera(view, zoom, 0.35f);
    }
    co_await run.Shot(tag + "_2_05s");
    // The last two names round the time since the final blow: 0.35 + 2.5 = 2.85, and with 7 more
    // 9.85.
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
    // Here hero is already a point of the 3D world, like the tree's own position; nothing is
    // converted.
    const Vec3 at = tree->Position();
    return Distance(Vec3(at.x, 0, at.z), Vec3(hero.x, 0, hero.z));
}

// Passes over empty handles, keeps the first of two trees at the same distance, and gives an empty
// handle when there is none.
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
    // The blow lands at an offset from the tree and points back at it along the ground. A side of
    // (0.9, 0.3, 0.4) gives a direction of about (-0.91, 0, -0.41), and the second strike, from
    // negative x, pushes the other way.
    const auto strikeFrom = [at](El element, Vec3 side) {
        Strike(element, at + side, -Normalized(Vec3(side.x, 0, side.z)), "WRBENCH_TREE");
    };
    co_await HoldCamera(view, zoom, 0.8f);
    co_await run.Shot("wr_6_CAY_0_truoc");
    strikeFrom(StrikesWithAll() ? El::HOA : own, {0.9f, 0.3f, 0.4f});
    // Held very briefly, so that the picture catches the tree while it still leans.
    co_await HoldCamera(view, zoom, 0.12f);
    co_await run.Shot("wr_6_CAY_1_nghieng");
    co_await HoldCamera(view, zoom, 2.5f);
    strikeFrom(StrikesWithAll() ? El::DOC : own, {-0.8f, 0.3f, 0.5f});
    co_await HoldCamera(view, zoom, 3);
    co_await run.Shot("wr_6_CAY_2_3s");
}

/// Strikes buildings and a tree with the elements, and pictures how they take it.
Steps WorldReactBench(Autopilot& run, const FrameGrabber& film, Handle<Node> hero, float zoom) {
    // For measuring to the tree and for the blows' direction. BenchTargets below gets the 2D
    // position instead, as it converts by itself.
    const Vec3 from = ZARN_World3D::To3D(hero->Position()).value_or(Vec3(0));
    const std::vector<BenchTarget> targets =
        BenchTargets(hero->Position(), 2, 12, {Data::BuildingID::guard});
    const std::vector<El> elements = ChosenElements();
    run.L("WR BENCH: {} cong trinh ung vien | phai {} | he {} | che do {}", targets.size(),
          ZARN_Char3D::SectCode(), NameOf(ZARN_WorldReact::HeroElement()), Elements());
    // Element i goes to the building that is i-th nearest. With five elements and three buildings
    // the last two elements are left out.
    for (std::size_t i = 0; i < std::min(elements.size(), targets.size()); ++i) {
        // Tested again, since a building may be gone after the time spent on the ones before it.
        if (targets[i].building) {
            co_await StrikeBuilding(run, film, targets[i].building, from, elements[i],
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
    // The strikes take long enough for the hero to be gone by now; the last picture is taken
    // either way.
    if (hero) {
        co_await HoldCamera(hero->Position(), 1.6f * zoom, 1);
    }
    co_await run.Shot("wr_9_toan_canh");
}

/// A skill, "TIEMLONG" for the diving dragons, or "WORLDREACT" for what blows do to the scenery.
constexpr TextOption Skill{"-zarnbenchskill", "SKILL_NM_96"};
/// Saves every frame.
constexpr OnUnlessZero SavesFrames{"-zarnbenchcap"};

constexpr std::string_view kPalm = "SKILL_NM_96";
constexpr std::string_view kWaveSteps = "SKILL_DT_219";
constexpr std::string_view kBell = "SKILL_TN_148";
constexpr std::string_view kDragons = "SKILL_CB_131";

// The table comes first, then the length of the skill's signature, and 2.2 for the rest.
// SKILL_DT_216 gives 2.4 from the table without asking for a signature.
float SecondsOf(std::string_view skill) {
    constexpr std::pair<std::string_view, float> kNoSignatures[] = {{kDragons, 5.2f},
                                                                    {"SKILL_CB_134", 5.2f},
                                                                    {kBell, 5.2f},
                                                                    {"SKILL_DT_219", 4.6f},
                                                                    {"SKILL_DT_216", 2.4f}};
    const auto* found =
        std::ranges::find(kNoSignatures, skill, &std::pair<std::string_view, float>::first);
    if (found != std::end(kNoSignatures)) {
        return found->second;
    }
    return Skills::HasSig(skill) ? Skills::SigDur(skill) : 2.2f;
}

/// What is cast each time.
struct BenchCast {
    std::string skill;
    std::string clip;   ///< the figure's, by the skill that it belongs to
    float seconds = 0;  ///< for which it is looked at
};

/// A skill's id, or a short name with a clip and a time of its own.
BenchCast CastOf(const std::string& name) {
    // The short names pair an effect with another skill's clip: "TN153" plays SKILL_TN_153 with
    // the clip of kBell for 3.4 seconds. The full id "SKILL_TN_153" misses these cases and gets
    // its own clip and the time from SecondsOf.
    if (name == "TIEMLONG") {
        return {"SKILL_CB_134", "SKILL_CB_134", 5.2f};
    }
    if (name == "TN153") {
        return {"SKILL_TN_153", std::string(kBell), 3.4f};
    }
    if (name == "TN156") {
        return {"SKILL_TN_156", std::string(kBell), 5.2f};
    }
    return {name, name, SecondsOf(name)};
}

/// The older palm stands in for every skill but these when the new effects are off.
bool ShowsOldPalm(std::string_view skill) {
    constexpr std::string_view kNothing[] = {kDragons, "SKILL_CB_134", "SKILL_DT_216",
                                             "SKILL_TN_153", "SKILL_TN_156"};
    return std::ranges::count(kNothing, skill) == 0;
}

// Nothing strikes the unit; the dodges are called directly, 0.55 apart, the last at 2.2 and so
// well within the 4.6 for which this skill is looked at.
Steps BenchFakeDodges(Handle<Node> unit) {
    for (int blow = 0; blow < 4; ++blow) {
        co_await Seconds(0.55f);
        Skills::Dodge(unit);
    }
}

/// What plays does not depend on what the hero has learned.
void PlayEffect(Autopilot& run, const std::string& skill, const Skills::SkillCast& cast) {
    // The first branch that fits wins. Sig both tries and plays, so true means that the effect is
    // already running. With the new effects on, a skill without one shows the palm's; with them
    // off, the older palm plays unless ShowsOldPalm excludes the skill.
    const Handle<Node> hero = cast.hero->GetNode();
    if (skill == kWaveSteps) {
        Skills::LangBaStart(hero, 3);
        run.Run(BenchFakeDodges(hero));
    } else if (Skills::Sig(skill, cast)) {
        return;
    } else if (ZARN_SkillBench::Flag()) {
        Skills::PlayEffects(Skills::HasEffect(skill) ? skill : kPalm, cast);
    } else if (ShowsOldPalm(skill)) {
        SkillParticles::PreviewNm96Old(hero, cast.to2);
    }
}

Steps CastAgainAndAgain(Autopilot& run, std::shared_ptr<FrameGrabber> film, BenchCast cast,
                        Handle<ZARN_Char3D> figure, Handle<Building> target, float zoom) {
    constexpr float kTowardsTarget = 0.45f;
    const int casts = RoundToInt(run.NumberOption("-zarnbenchn", 5));
    // Also ends early once the hero's figure or the target is gone, since both are read in each
    // round.
    for (int i = 0; i < casts && figure && target; ++i) {
        // Read anew for each cast, because the hero may have moved since the last one.
        const Vec3 hero = figure->GetNode()->Position();
        const Vec3 point = VisualCenter(*target);
        // The figure's movement follows the clip and the effect follows the skill; for the short
        // names these are two different ids.
        figure->Layers().skills->SectPlaySkill(cast.clip, point);
        PlayEffect(run, cast.skill,
                   {.hero = figure,
                    .to2 = point,
                    .target = target->GetNode(),
                    .cells = cast.skill == kBell ? 2.2f : 0,
                    .extraHits = cast.skill == kDragons ? Skills::HangLongCount(1) - 1 : 0});
        run.L("BENCH cast {} @ khung {}", i, film->dfFrame());
        // Looks a little nearer to the hero than to the target: with 4 between them, 1.8 from the
        // hero. The hold is also the gap before the next cast, so effects get their full time.
        co_await HoldCamera(Lerp(hero, point, kTowardsTarget) + kUp * 0.3f, zoom, cast.seconds);
    }
}

void LogCounts(Autopilot& run) {
    const Skills::SkillCounts& counts = ZARN_SkillBench::counts;
    run.L(
        "BENCH xong | casts {} cham {} | CB casts {} cham {} rong hien {} | dinh dinh FX {} | "
        "khung "
        "FX {} | WOW seq {}",
        counts.Casts, counts.Contacts, counts.CbCasts, counts.CbContacts, counts.CbDragonShown,
        counts.PeakVerts, counts.Frames, counts.SeqCasts);
}

/// Neither too near to see the effect nor too far for the screen.
Handle<Building> ChooseTarget(Autopilot& run, Vec3 hero) {
    // Of buildings at 3.2, 4.0 and 5.9 the second is taken, being 0.2 from the best distance.
    // Between equals the first wins, which is the nearer one, as the list is sorted.
    constexpr float kBest = 4.2f;
    const std::vector<BenchTarget> targets = BenchTargets(hero, 3, 6);
    const auto best = std::ranges::min_element(
        targets, {}, [](const BenchTarget& target) { return std::abs(target.distance - kBest); });
    if (best == targets.end()) {
        // Abort has to leave the function here, because the line after reads through best.
        run.Abort("KHONG TIM DUOC CONG TRINH 3-6 m");
    }
    return best->building;
}

}  // namespace

// Gives what can serve as a target, nearest first. Walls, decorations and obstacles are left out,
// and the caller can add further kinds, as the scenery bench does with guards.
std::vector<BenchTarget> BenchTargets(Vec3 hero, float nearest, float farthest,
                                      const std::vector<Data::BuildingID>& also) {
    using enum Data::BuildingID;
    std::vector<Data::BuildingID> others{wall, decoration, obstacle};
    others.insert(others.end(), also.begin(), also.end());

    std::vector<BenchTarget> targets;
    for (const Stage::BattlePiece& piece : Stage::Buildings()) {
        const auto building = piece.node ? piece.node->Get<Building>() : Handle<Building>();
        if (!building || std::ranges::count(others, building->id) > 0) {
            continue;
        }
        const std::optional<float> distance = GroundDistance(hero, VisualCenter(*building));
        // A building at exactly one of the bounds does not count: with 3 and 6, one at 3.0 is out.
        if (distance && *distance > nearest && *distance < farthest) {
            targets.push_back({building, *distance});
        }
    }
    // Stable, so buildings at the same distance keep the order of the stage.
    std::ranges::stable_sort(targets, {}, &BenchTarget::distance);
    return targets;
}

Steps RunBenchNm96(Autopilot& run) {
    const float zoom = run.NumberOption("-zarnbenchzoom", 2.6f);
    const std::string name = Skill();
    co_await run.Require(Autopilot::Home, 60, "vao thanh");
    co_await Seconds(2);
    co_await StartHeroBattle(run, /*stage=*/1, /*decoys=*/0);
    // HoldCamera steers from here on, and the run's own following would pull against it.
    run.camFollow = false;
    TestPort::RawCmd({.type = Data::ZarnCmdType::kControlMode, .slot = 1});
    co_await Seconds(1);

    const Handle<Node> hero = Stage::HeroNode();
    // The figure is asked for only if there is a hero; without either the handle is empty and the
    // run is aborted before the figure is used.
    const auto figure = hero ? hero->Get<ZARN_Char3D>() : Handle<ZARN_Char3D>();
    if (!figure) {
        run.Abort("KHONG CO NHAN VAT 3D");
    }
    // Chosen for both paths, so a battle without a building between 3 and 6 aborts the scenery
    // bench as well, although that one picks its own targets.
    const Handle<Building> target = ChooseTarget(run, hero->Position());
    run.L("BENCH {} | muc tieu {} | che do {} | zoom {}", name, Data::ToString(target->id),
          ZARN_SkillBench::Flag() ? "BENCHMARK" : "CU (EFK)", zoom);

    // Made even when no frames are saved, since the marks and the frame number in the log come
    // from it.
    const auto film = std::make_shared<FrameGrabber>(run, "qa");
    if (SavesFrames()) {
        run.Run(DfCapture(film));
        film->dfCap = true;
    }
    film->DfMark("bench start");
    const bool strikesScenery = name == "WORLDREACT";
    if (strikesScenery) {
        // A reference is enough here: film stays alive until this wait is over.
        co_await WorldReactBench(run, *film, hero, zoom);
    } else {
        co_await CastAgainAndAgain(run, film, CastOf(name), figure, target, zoom);
    }
    film->dfCap = false;
    film->DfMark("bench end");
    ZARN_AudioMix::TraceFlush();
    // Striking the scenery does not go through PlayEffect, so it reports the impacts and not the
    // cast counts.
    if (strikesScenery) {
        run.L("BENCH xong | WORLD REACTION | impacts {}", ZARN_WorldReact::Impacts);
    } else {
        LogCounts(run);
    }
}

}  // namespace Orvessa::Keepwright
