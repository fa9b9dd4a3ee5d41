/*
 * Takes one dragon from the gathering in the hand to the fire that it leaves, driven by the clock
 * of the `Seq` that operator() gets. Begin loads the body and sets a first target; Release then
 * fixes target, direction and way, on which Fly and Strike rely. Lane 0 leads: it alone draws the
 * charge, the release, the echoes and the burning ground, while the other lanes add a body and a
 * blow. Without a usable model the body stays idle, but the blows still fall on time.
 */
#include "skills/voz_eved/dragon_flight.hpp"

#include "base/building/building.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "core/unicode.hpp"
#include "heroes/figure/hero_anchors.hpp"
#include "services/resources/res.hpp"
#include "skills/skill_bench.hpp"
#include "skills/voz_eved/dragon_fire.hpp"
#include "skills/voz_eved/voz_eved.hpp"
#include "world3d/fx_ground.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// Null without its shader.
const Ref<Material>& DragonMaterial() {
    // Built at the first call and kept from then on. If the shader cannot be loaded then, later
    // dragons get null as well.
    static const Ref<Material> cbMat = [] {
        const auto shader = ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxDragonCB");
        const Ref<Material> material =
            shader ? std::make_shared<Material>(shader, "BENCH_CB_DRAGON") : nullptr;
        if (material) {
            material->SetFloat("_Glow", 1);
            material->SetFloat("_Rim", 0.8f);
            if (auto skin = ZARN_Res::Load<Texture>("ZARN_BENCH/CB_DRAGON/CB_DRAGON_basecolor")) {
                material->SetMainTexture(std::move(skin));
            }
        }
        return material;
    }();
    return cbMat;
}

/// The simpler model flies as the full one does.
const Ref<AnimationClip>& FlyClip() {
    static const Ref<AnimationClip> cbFly = [] {
        Ref<AnimationClip> fly;
        for (const auto& clip : ZARN_Res::LoadAll<AnimationClip>("ZARN_BENCH/CB_DRAGON")) {
            // The last clip whose name ends in FLY wins, in capitals or not. With none the result
            // is null, and the dragon is posed along its way without a clip.
            fly = Unicode::ToUpper(clip->Name()).ends_with("FLY") ? clip : fly;
        }
        return fly;
    }();
    return cbFly;
}

// Metres above the ground at which a dragon strikes.
constexpr float kTargetHeight = 0.9f;

}  // namespace

DragonBody::DragonBody(Seq& fx, DragonDetail detail, float length) {
    // Low detail is a wish: where the simpler model does not exist, the full one is used.
    const bool isSimple = detail == DragonDetail::Low && HasSk("CB_DRAGON_LOD");
    model_ = MakeSk(fx, isSimple ? "CB_DRAGON_LOD" : "CB_DRAGON", DragonMaterial());
    if (!model_) {
        return;
    }
    // This measures the bones as they rest, so it has to come before a clip or a pose moves them.
    spine_ = DragonSpine::RestSpine(model_.GetNode(), length);
    if (!spine_) {
        Log::Warning("[BENCH] CB rong: thieu xuong HEAD/ROOT/TAIL8");
    }
    model_.GetNode()->SetActive(false);
}

void DragonBody::Show() const {
    if (spine_) {
        model_.GetNode()->SetActive(true);
    }
}

void DragonBody::Fly(const FlightPath& path, float sHead, Vec3 flight, float seconds) {
    if (spine_ && model_.GetNode()->ActiveSelf()) {
        if (FlyClip()) {
            model_.Sample(FlyClip(), seconds, /*loops=*/true);
        }
        // The spine comes after the clip, so that its bones end up on the way. In the other order
        // the clip could pull them off it.
        spine_->PoseSpine(path, sHead, flight);
    }
}

std::string DragonBody::Describe() const {
    const Handle<Node> node = model_.GetNode();
    // Needs a loaded model with its ROOT bone; LogFirstFlights checks the body before it asks.
    const Bounds box = node->GetInTree<Renderer>()->WorldBounds();
    return fmt::format("sc {} bounds {} tam {} goc {}",
                       Format::Number(node->LocalScale().x, "0.000"),
                       Format::Vector(box.Size(), "0.0"), Format::Vector(box.center, "0.0"),
                       Format::Vector(node->FindDeep("ROOT")->Position(), "0.0"));
}

void DragonBody::Fade(float fade, float burst) const {
    if (!spine_) {
        return;
    }
    if (fade <= 0) {
        model_.GetNode()->SetActive(false);
    }
    model_.Set("_Fade", fade);
    model_.Set("_Burst", burst);
}

// `times_` is filled through Rules(), which reads `lane_`, so `lane_` has to stay declared before
// it.
DragonFlight::DragonFlight(const DragonLane& lane) : lane_(lane), times_(Rules().times) {
    constexpr int kFanRow = 5;  // the sixth of a fan sets out with the first
    // Lanes 0 to 4 of a fan set out one after another, lane 5 together with lane 0, and lane 7
    // with lane 2.
    const int turn = lane.kind == DragonKind::Fan ? lane.lane % kFanRow : lane.lane;
    const float later = times_.apart * turn;
    // Release and contact move by the same amount, so a later dragon flies for just as long.
    times_.rel += later;
    times_.con += later;
}

bool DragonFlight::operator()(Seq& fx) {
    constexpr float kEndAfter = 3.6f;
    if (fx.First()) {
        Begin(fx);
    }
    // This asks `t0` and the flight below asks `t`. A frame that begins before the release and
    // ends after it does both, and Release then starts from the newest place of the hand.
    if (fx.t0 < times_.rel) {
        const bool isHandKnown = FollowHand(fx);
        if (IsLead() && Erupts() && fx.Once(0.18f)) {
            WarnOfEruption(fx, Gd(to3));
        }
        if (IsLead() && isHandKnown) {
            Charge(fx);
        }
    }
    // Release has to come before Fly and Strike: it builds the way, and for an eruption it also
    // moves the time of contact.
    if (fx.Once(times_.rel)) {
        Release(fx);
    }
    if (fx.t >= times_.rel) {
        Fly(fx);
        Strike(fx);
    }
    if (IsLead() && fx.t >= times_.con) {
        BurnGround(fx, to3, fx.t - times_.con);
    }
    return fx.t <= times_.con + kEndAfter;
}

void DragonFlight::Begin(Seq& fx) {
    to3 = Erupts() ? fx.aim.g : Gd(fx.aim.g, kTargetHeight);
    // Stands in for the hand until FollowHand finds it.
    from3 = to3;
    body_ = DragonBody(fx, lane_.detail, lane_.length);
    fx.BiasAt(fx.aim.from);
    ++ZARN_SkillBench::counts.CbCasts;
    Log::Info("[BENCH] CB{} bat dau | lan {}/{} | rong {}", Rules().name, lane_.lane, lane_.count,
              body_ ? "True" : "False");
    // What follows is shared by the whole group, so it is done once and not for each lane.
    if (!IsLead()) {
        return;
    }
    fx.Sound("cb_dragon_roar", {.priority = ZarnPrio::PlayerAction,
                                .volume = 0.9f,
                                .delay = Erupts() ? 0.3f : 0.2f,
                                .at = fx.aim.from,
                                .screen = false});
    if (fx.aim.cast.hero) {
        fx.Ground(C_RING, {.at = fx.aim.from,
                           .life = times_.rel,
                           .size = {0.75f, 0.3f},
                           .color = {1, 0.75f, 0.35f, 0.7f},
                           .fin = 0.3f,
                           .spin = 90});
    }
}

bool DragonFlight::FollowHand(const Seq& fx) {
    const Handle<ZARN_Char3D> hero = fx.aim.cast.hero;
    const std::optional<Vec3> hand = hero ? HeroAnchors(hero->Rig()).RightHandW3D() : std::nullopt;
    // When the hand is lost, the last known place stays.
    from3 = hand.value_or(from3);
    return hand.has_value();
}

void DragonFlight::Charge(Seq& fx) const {
    if (fx.Every(0.07f, {.to = times_.rel})) {
        // Grows from 0 to 1 until the release. Halfway, the glow starts at 0.08 + 0.22 * 0.5 =
        // 0.19.
        const float gathered = fx.t / times_.rel;
        fx.Bill(C_GLOW, {.at = from3,
                         .life = 0.12f,
                         .size = {0.08f + 0.22f * gathered, 0.1f + 0.25f * gathered},
                         .color = {1, 0.8f, 0.45f, 0.6f},
                         .fin = 0.3f});
        if (fx.t > 0.18f) {
            fx.Bill(C_EMBER, {.at = from3,
                              .life = 0.14f,
                              .size = {0.32f, 0.12f},
                              .color = {1, 0.85f, 0.5f, 0.8f},
                              .rot = 500 * fx.t,
                              .spin = 300});
        }
    }
}

void DragonFlight::Release(Seq& fx) {
    // The target may have moved since the cast, so its place is read again here. Without a target
    // the dragon keeps to the point aimed at in Begin.
    if (const Handle<Node> target = fx.aim.cast.target) {
        const Handle<Building> building = target->Get<Building>();
        const Vec3 at = building ? VisualCenter(*building) : target->Position();
        to3 = Gd(FxGround::ToFlat(at).value_or(to3), kTargetHeight);
    }
    const Vec3 way = Normalized(to3 - from3);
    // Hand and target can coincide, which leaves no direction; forward then stands in.
    dir = way == Vec3(0) ? kForward : way;
    // The effects of release and blow read their direction from the aim, so it has to be set
    // before they run.
    fx.aim.dir = dir;
    path_ = FindWay();
    if (Erupts()) {
        // Depends on the way, so it can only be known once FindWay has run.
        times_.con = times_.rel + SecondsToSurface();
    }
    if (body_) {
        body_.Show();
        ++ZARN_SkillBench::counts.CbDragonShown;
    }
    if (IsLead()) {
        FlashOfRelease(fx, from3, Erupts() ? std::optional(Gd(to3)) : std::nullopt);
    }
}

/// After which the head, which slows down, has come out of the ground.
float DragonFlight::SecondsToSurface() const {
    constexpr float kUnseen = 0.25f;  // without a model
    // The inverse of the eruption's head curve in Fly, so the two must change together. There the
    // head is at Length * (1 - left * left); if `s1` is 0.51 of the length, `left` is 0.7 and the
    // head surfaces after 0.3 of the flight.
    return body_ ? times_.fl * (1 - std::sqrt(1 - Clamp01(path_.s1 / path_.Length()))) : kUnseen;
}

void DragonFlight::LogFirstFlights() const {
    constexpr int kLogged = 40;
    // All dragons share the count, so the log falls silent once more than forty have been shown.
    if (body_ && ZARN_SkillBench::counts.CbDragonShown <= kLogged) {
        Log::Info("[CB18DBG] lan {} {} from {} to {} s1 {}", lane_.lane, body_.Describe(),
                  Format::Vector(from3, "0.0"), Format::Vector(to3, "0.0"),
                  Format::Number(path_.s1, "0.0"));
    }
}

FlightPath DragonFlight::FindWay() const {
    if (Erupts()) {
        return BuildPathErupt(to3, lane_.laneSgn, lane_.phase);
    }
    // Further pairs swing wider and fly higher.
    const int place = lane_.kind == DragonKind::Fan ? lane_.lane % 3 : lane_.lane;
    const bool steep = lane_.kind == DragonKind::Triple;
    // Lanes 0 and 1 form the first pair and lane 2 opens the next. In a fan their widths are 1, 1
    // and 1.3, and their heights 1, 1.25 and 1.5.
    const int pair = place / 2;
    const float width = 1 + 0.3f * pair;
    return BuildPath(from3, to3,
                     {.side = lane_.laneSgn,
                      .width = steep ? 0.7f * width : width,
                      .height = 1 + (steep ? 0.15f : 0.25f) * place},
                     steep);
}

void DragonFlight::Fly(const Seq& fx) {
    constexpr float kRunOut = 2.5f;  // metres a second
    const float left = Clamp01(1 - (fx.t - times_.rel) / times_.fl);
    float after = std::max(fx.t - times_.con, 0.0f);
    // Fast at first, then slowing: after half the flight the head has covered about 0.69 of the
    // way to the target. Past the contact it runs on at a steady pace, and the fade of 0.3 s ends
    // after 0.75 m, well within the 3 m that BuildPath adds.
    float head = path_.s1 * (1 - std::pow(left, 1.7f)) + kRunOut * after;
    if (Erupts()) {
        // An eruption fades by the end of its climb and not by the contact, which comes earlier.
        // It begins 0.15 s before the climb ends and is over 0.1 s after it.
        after = std::max(fx.t - times_.rel - times_.fl + 0.15f, 0.0f);
        head = path_.Length() * (1 - left * left);
    }
    body_.Fly(path_, head, dir, fx.t - times_.rel);
    if (fx.Once(times_.rel)) {
        LogFirstFlights();
    }
    // The flare starts at 0.6 together with the fade and is gone after 0.15 s; at 0.05 s it is
    // 0.4.
    body_.Fade(1 - Clamp01(after / (Erupts() ? 0.25f : 0.3f)),
               after > 0 ? 0.6f * Clamp01(1 - after / 0.15f) : 0);
}

void DragonFlight::Strike(Seq& fx) {
    const DragonRules& rules = Rules();
    if (fx.Once(times_.con)) {
        // Of a fan, only a few are heard.
        const bool isHeard =
            lane_.kind != DragonKind::Fan || lane_.lane == 1 || lane_.lane % 5 == 0;
        // Lanes 0 and 1 of a fan smoke in full and the rest give a single puff, which keeps a wide
        // fan from drowning in smoke.
        const bool isSmall = lane_.kind == DragonKind::Fan && lane_.lane > 1;
        CbContact(fx, {.at = to3,
                       .q = IsLead() ? rules.leadStrength : rules.otherStrength,
                       .smokes = !isSmall,
                       .isHeard = isHeard});
        if (IsLead() && Erupts()) {
            FirePillar(fx, Gd(to3, 0));
        }
        if (IsLead()) {
            LightFlames(fx, Gd(to3, 0.02f));
        }
    }
    if (!IsLead() || rules.echoes == 0) {
        return;
    }
    // The first echo comes one interval after the blow. Three echoes 0.2 s apart would fall 0.2,
    // 0.4 and 0.6 s after it.
    const Series echoes{
        .from = times_.con + rules.echoApart, .every = rules.echoApart, .count = rules.echoes};
    for ([[maybe_unused]] const int echo : fx.Due(echoes)) {
        CbContact(fx, {.at = to3, .q = rules.echoStrength});
    }
}

}  // namespace Orvessa::Keepwright::Skills
