/*
 * Shows how a unit evades blows: a stance that lasts for a while, and a short answer to each
 * evaded blow. ShowEvasion takes the battle's events and passes them to LangBaStart, which plays a
 * LangBa effect, or to Dodge. The two meet in an LbState, which the effect owns and the list of
 * stances only watches; the effect writes its time there, and Dodge reads it to space out its
 * answers. Both leave frozen pictures of the hero, taken from one small pool of ghosts that is
 * used over and over.
 */
#include "skills/doan_thi/dodge_stance.hpp"

#include <algorithm>

#include "effects/numbers/float_text.hpp"
#include "engine/render/assets/render_texture.hpp"
#include "engine/render/graphics.hpp"
#include "engine/scene/time.hpp"
#include "heroes/figure/char_3d.hpp"
#include "heroes/figure/hero_anchors.hpp"
#include "services/audio/audio_mix.hpp"
#include "sim/state/hero_rules.hpp"
#include "skills/doan_thi/doan_thi.hpp"
#include "skills/quads/live_quads.hpp"
#include "skills/skill_bench.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/fight_end.hpp"
#include "stage/fight_time.hpp"
#include "world3d/fx_ground.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// How a picture begins that a fast hero leaves behind.
struct AfterImage {
    float alpha = 1;
    float life = 1;
    float grow = 0;   ///< by what share of its size
    float drift = 0;  ///< to the right, in sizes of the hero's picture
};

/// One such picture, frozen. It is used again and again.
class Ghost : public Component {
public:
    void Show(const MeshRenderer& quad, const Ref<RenderTexture>& film, const AfterImage& look);

private:
    void Update() override;
    void OnCreated() override { mr = GetNode()->Add<MeshRenderer>(); }
    /// Keeps what the hero's film shows now.
    void Freeze(const Ref<RenderTexture>& film);

    // Added when the component is created, so it is there before the first Show.
    Handle<MeshRenderer> mr;
    Ref<RenderTexture> rt;
    AfterImage look_;
    float t = 0;
    // Scale, place and drift as they were at Show. Update works from these and not from the last
    // frame, so errors do not add up.
    Vec3 s0{1};
    Vec3 p0{0};
    Vec3 drift{0};
};

// The order matters: the film is frozen first, because Freeze may replace the texture that the
// material is given further down.
void Ghost::Show(const MeshRenderer& quad, const Ref<RenderTexture>& film, const AfterImage& look) {
    Freeze(film);
    look_ = look;
    t = 0;
    const Handle<Node> hero = quad.GetNode();
    s0 = hero->WorldScale();
    p0 = hero->Position();
    // The drift is along the hero's own right and grows with its picture: 0.35 with a scale of 2
    // gives 0.7.
    drift = hero->Rotation() * kRight * (look.drift * s0.x);

    mr->mesh = quad.mesh;
    // A clone, since setting the frozen texture on the hero's own material would change the hero
    // too.
    mr->SetMaterial(quad.GetMaterial()->Clone());
    mr->GetMaterial()->SetMainTexture(rt);
    mr->sortingLayer = quad.sortingLayer;
    mr->sortingOrder = quad.sortingOrder - 1;
    GetNode()->SetLayer(hero->Layer());
    GetNode()->SetActive(true);
    GetNode()->SetLocalPose(p0, hero->Rotation(), s0);
    // Sets colour, size and place at once, so that a reused ghost does not show the last values of
    // its earlier life.
    Update();
}

void Ghost::Freeze(const Ref<RenderTexture>& film) {
    // A new texture is made only for the first picture or when the film's size has changed;
    // otherwise the old one is drawn over.
    if (!rt || rt->Width() != film->Width() || rt->Height() != film->Height()) {
        rt = std::make_shared<RenderTexture>(film->Width(), film->Height(),
                                             RenderTextureOptions{.depth = false});
        rt->SetName("DT_GHOST_RT");
    }
    Graphics::Blit(film, rt);
}

void Ghost::Update() {
    t += Time::Delta();
    // A look must have a life above 0, as it is the divisor here.
    const float share = t / look_.life;
    // Hiding the node is also what gives the ghost back to IdleGhost. The return keeps pow from
    // getting a negative base.
    if (share >= 1) {
        GetNode()->SetActive(false);
        return;
    }
    // It fades faster at first than at the end. With an alpha of 0.55, half of its life leaves
    // 0.354 * 0.55, about 0.19.
    mr->color = {0.55f, 0.9f, 1, std::pow(1 - share, 1.5f) * look_.alpha};
    GetNode()->SetLocalScale(s0 * (1 + look_.grow * share));
    // The square root throws it aside quickly and then slows it: after a quarter of its life it
    // has gone half the way.
    GetNode()->SetPosition(p0 + drift * std::sqrt(share));
}

/// One that does not show. Empty when all are in use.
Handle<Ghost> IdleGhost() {
    constexpr int kMost = 10;
    static std::vector<Handle<Ghost>> ghosts;
    // The ghosts' nodes end with their fight while this list stays, so dead handles must go before
    // the search looks into them.
    std::erase_if(ghosts, [](const Handle<Ghost>& ghost) { return !ghost; });
    const auto idle = std::ranges::find_if(
        ghosts, [](const Handle<Ghost>& ghost) { return !ghost->GetNode()->ActiveSelf(); });
    // A reused ghost counts as idle until Show makes its node active, so the caller has to show it
    // before asking for another.
    if (idle != ghosts.end()) {
        return *idle;
    }
    if (Count(ghosts) == kMost) {
        return {};
    }
    ghosts.push_back(Stage::EndWithFight(Node::Create(fmt::format("~DT_ghost_{}", ghosts.size())))
                         ->Add<Ghost>());
    return ghosts.back();
}

/// Leaves a picture just behind the hero, unless ten show already.
void SpawnGhost(ZARN_Char3D& hero, const AfterImage& look) {
    const HeroAnchors anchors(hero.Rig());
    const Handle<MeshRenderer> quad = anchors.GhostQuad();
    const Ref<RenderTexture> film = anchors.GhostRT();
    // A hero whose picture is not drawn now, or who has none, leaves no ghost.
    if (!quad || !film || !quad->Enabled() || quad->forcedOff) {
        return;
    }
    if (const Handle<Ghost> ghost = IdleGhost()) {
        ghost->Show(*quad, film, look);
        ++ZARN_SkillBench::counts.LbGhosts;
    }
}

constexpr Color CYAN{0.6f, 0.92f, 1};
constexpr float kRushing = 1.5f;  // metres a second

/// What an evaded blow must know of a stance.
struct LbState {
    Handle<Node> u;
    Handle<ZARN_Char3D> c3;  ///< empty for a unit without a 3D figure
    // The effect's own time, written by LangBa at each step.
    float t = 0;
    // Far enough back that a blow evaded at time 0 passes the gap in Dodge.
    float lastDodge = -9;
};
/// In the order in which they began. They belong to their effects.
std::vector<std::weak_ptr<LbState>> lbs;

std::shared_ptr<LbState> StanceOf(Handle<Node> unit) {
    // Ended stances go first, so that lock() in the search below gives a state to look into.
    std::erase_if(lbs, [](const auto& stance) { return stance.expired(); });
    const auto found = std::find_if(
        lbs.rbegin(), lbs.rend(), [unit](const auto& stance) { return stance.lock()->u == unit; });
    return found != lbs.rend() ? found->lock() : nullptr;
}

std::optional<Vec3> Feet3(Handle<Node> unit) {
    return unit ? FxGround::ToFlat(unit->Position()) : std::nullopt;
}

/// Heroes of other sects evade blows too, and have another name for it.
bool IsWaveStep(Handle<ZARN_Char3D> figure) {
    // A figure is asked for its own route. Without one the stage's hero unit is asked, and with no
    // such unit the answer is no.
    if (figure) {
        return figure->Rig().sect.route.starts_with("SECT_12");
    }
    const Sim::Unit* hero = Stage::HeroUnit();
    return hero != nullptr && hero->unit.zarnSect == "SECT_12";
}

bool IsDrawn() {
    return ZARN_SkillBench::On() && AtlasSheet::Of(DT_ATLAS) != nullptr;
}

void Leave(const LbState& stance, const AfterImage& look) {
    if (stance.c3) {
        SpawnGhost(*stance.c3, look);
    }
}

/// Around a unit that has just evaded a blow.
void Splash(Vec3 feet) {
    // Added to the live quads directly, as Dodge runs outside any effect and has no Seq.
    LiveQuads::Add(FK::BILL, D_SPLASH,
                   {.at = feet + kUp * 0.7f,
                    .life = 0.35f,
                    .size = {0.2f, 0.45f},
                    .color = CYAN,
                    .fin = 0.03f,
                    .rot = kAnyAngle});
    LiveQuads::Add(FK::BILL, D_DROPS,
                   {.at = feet + kUp * 0.8f,
                    .life = 0.5f,
                    .size = {0.2f, 0.35f},
                    .color = CYAN,
                    .v = kUp * 0.4f});
}

/// Pictures go to both sides in turn.
float NextSide() {
    // Shared by all units and by both callers, so a dodge also changes the side of the stance's
    // next picture.
    static float ghostSide = 1;
    ghostSide = -ghostSide;
    return ghostSide;
}

// The step of one stance. Its end is measured in the fight's time, while everything it draws is
// timed by the effect's own clock.
struct LangBa {
    std::shared_ptr<LbState> state;
    float until = 0;  ///< in the fight's time, by which the unit evades
    float nextGhost = 0;
    float nextStep = 0;
    int step = 0;
    Vec3 lastFeet{0};

    bool operator()(Seq& fx) {
        // Written before any return, so that Dodge sees the current time even in a step that draws
        // nothing.
        state->t = fx.t;
        const std::optional<Vec3> feet = Feet3(state->u);
        const float left = until - Stage::FightTime();
        // A unit that is gone has no feet, so the last ripple shows only when the time has run
        // out.
        if (!state->u || left <= 0) {
            if (feet) {
                Ripple(fx, *feet, 0.6f, {0.5f, 0.9f}, 0.5f, 0.1f);
            }
            return false;
        }
        // The stance goes on without drawing until the feet can be placed again.
        if (!feet) {
            return true;
        }
        fx.BiasAt(*feet);
        if (fx.First()) {
            Begin(fx, *feet);
        }
        // The way since the last step is held against the time since then: in 0.02 seconds more
        // than 0.03 metres is a rush. This must come before lastFeet is replaced.
        const bool rushes = Distance(*feet, lastFeet) > kRushing * (fx.t - fx.t0);
        lastFeet = *feet;
        LeaveImages(fx, rushes);
        LeaveFootprints(fx, rushes);
        DrawSilk(fx, left);
        return true;
    }

private:
    static void Ripple(Seq& fx, Vec3 feet, float life, const Sizes& size, float alpha, float fin) {
        fx.Ground(D_RIPPLE, {.at = Gd(feet),
                             .life = life,
                             .size = size,
                             .color = CYAN.WithAlpha(alpha),
                             .fin = fin});
    }

    void Begin(Seq& fx, Vec3 feet) {
        // Without this the first step would measure its way from the origin and could take it for
        // a rush.
        lastFeet = feet;
        Ripple(fx, feet, 0.7f, {0.2f, 1.1f}, 1, 0.05f);
        fx.Bill(D_SPLASH, {.at = feet + kUp * 0.5f,
                           .life = 0.45f,
                           .size = {0.25f, 0.55f},
                           .color = CYAN,
                           .fin = 0.04f});
        fx.Bill(D_GLOW, {.at = feet + kUp * 0.9f,
                         .life = 0.3f,
                         .size = {0.3f, 0.6f},
                         .color = {0.7f, 0.95f, 1, 0.7f},
                         .fin = 0.05f});
        Leave(*state, {.alpha = 0.55f, .life = 0.5f, .grow = 0.35f});
    }

    /// One who rushes leaves them where it was, one who stands throws them aside.
    void LeaveImages(const Seq& fx, bool rushes) {
        constexpr float kPatience = 0.25f;
        // One who stands waits a further 0.25 seconds. After a picture at 1.0 the next may come at
        // 1.16, so a standing unit leaves it just after 1.41, while one who starts to rush at 1.2
        // leaves it at once.
        if (fx.t < nextGhost || (!rushes && fx.t - nextGhost <= kPatience)) {
            return;
        }
        const float side = NextSide();
        Leave(*state, {.alpha = 0.5f, .life = 0.45f, .drift = rushes ? 0 : 0.35f * side});
        nextGhost = fx.t + (rushes ? 0.08f : 0.16f);
    }

    void LeaveFootprints(Seq& fx, bool rushes) {
        if (fx.t < nextStep) {
            return;
        }
        nextStep = fx.t + (rushes ? 0.2f : 0.45f);
        // The count goes up first, so odd prints are ripples, beginning with the first, and even
        // ones are lotuses.
        const bool isLotus = ++step % 2 == 0;
        fx.Ground(isLotus ? D_LOTUS : D_RIPPLE, {.at = Gd(lastFeet),
                                                 .life = 0.9f,
                                                 .size = {0.18f, isLotus ? 0.32f : 0.55f},
                                                 .color = CYAN.WithAlpha(0.85f),
                                                 .rot = kAnyAngle});
    }

    /// Two ribbons that fly around the unit.
    void DrawSilk(Seq& fx, float left) const {
        // Comes in over 0.15 seconds of the effect's time and goes out over the last 0.4 of the
        // stance.
        const float shown = Clamp01(fx.t / 0.15f) * Clamp01(left / 0.4f);
        for (int ribbon = 0; ribbon < 2; ++ribbon) {
            // The ribbons are half a turn apart and go round in about 1.4 seconds. They last one
            // frame and are drawn anew at each step.
            const float angle = 180.0f * ribbon + 260 * fx.t;
            const float height = 0.7f + 0.25f * std::sin(5 * fx.t + ribbon);
            fx.Bill(D_SILK, {.at = lastFeet + kUp * height + Compass(angle) * 0.38f,
                             .life = kThisFrame,
                             .size = 0.34f,
                             .color = {0.7f, 0.97f, 1, 0.94f * shown},
                             .rot = 90.0f * ribbon + 0.6f * angle});
        }
    }
};

}  // namespace

void LangBaStart(Handle<Node> unit, float seconds) {
    constexpr float kShortest = 0.5f;
    if (!unit) {
        return;
    }
    const Handle<ZARN_Char3D> figure = unit->Get<ZARN_Char3D>();
    // The name is shown before the check for pictures, so it appears even when the stance itself
    // is not drawn.
    if (IsWaveStep(figure)) {
        ZARN_FloatText::Spawn({.at = unit->Position() + kUp * 1.9f,
                               .text = "LĂNG BA VI BỘ",
                               .color = CYAN,
                               .size = 14,
                               .scale = 0.45f});
    }
    const std::optional<Aim> aim = Aim::Of({.hero = figure, .to2 = unit->Position()});
    if (!IsDrawn() || !aim) {
        return;
    }
    ++ZARN_SkillBench::counts.LbStarts;
    // This pointer holds the state until the effect has its own. After that the effect keeps it
    // alive, and the list entry expires with it.
    const auto state = std::make_shared<LbState>(LbState{.u = unit, .c3 = figure});
    lbs.push_back(state);
    // A very short evasion is stretched: 0.1 seconds are shown as 0.5.
    const float until = Stage::FightTime() + std::max(seconds, kShortest);
    ZARN_SkillBench::Play(*aim, LangBa{.state = state, .until = until}, TickGroup::Stance);
    ZARN_AudioMix::Event("dt_lb_start", unit->Position(), ZarnPrio::PlayerAction, 0.8f);
}

void Dodge(Handle<Node> unit) {
    constexpr float kLeastGap = 0.18f;
    if (!unit) {
        return;
    }
    const std::shared_ptr<LbState> stance = StanceOf(unit);
    if (stance) {
        // Blows in quick succession give one answer: after one at 1.0, another at 1.1 is dropped
        // whole, without count, text or sound. A unit without a stance has no such limit.
        if (stance->t - stance->lastDodge < kLeastGap) {
            return;
        }
        stance->lastDodge = stance->t;
    }
    ++ZARN_SkillBench::counts.LbDodges;
    ZARN_FloatText::Spawn({.at = unit->Position() + kUp * 1.5f + kRight * Roll(-0.25f, 0.25f)(),
                           .text = "NÉ",
                           .color = {0.6f, 0.95f, 1},
                           .size = 14,
                           .scale = 0.4f});
    if (!IsDrawn()) {
        return;
    }
    if (const std::optional<Vec3> feet = Feet3(unit)) {
        Splash(*feet);
    }
    ZARN_AudioMix::Event("dt_lb_dodge", unit->Position(), ZarnPrio::PlayerHitConfirm, 0.7f);
    if (stance) {
        Leave(*stance, {.alpha = 0.75f, .life = 0.35f, .grow = 0.25f, .drift = 0.6f * NextSide()});
    }
}

// True means that the event was one of these two, even if its unit has no node and nothing was
// shown. For an evasion the event's value is its length in seconds.
bool ShowEvasion(const CombatEvent& event) {
    if (event.kind == Sim::HeroEvent::kEvasion) {
        LangBaStart(Stage::UnitNodeAt(event.index), event.value);
    } else if (event.kind == Sim::HeroEvent::kEvaded) {
        Dodge(Stage::UnitNodeAt(event.index));
    } else {
        return false;
    }
    return true;
}

}  // namespace Orvessa::Keepwright::Skills
