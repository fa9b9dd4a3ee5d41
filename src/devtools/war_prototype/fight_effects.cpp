/*
 * Turns the state of the squads into passing effects. Strike runs down a timer for each fighting
 * squad near the camera; when it ends, FxFight picks two men and rolls a blow, which lands at once
 * or first flies as a shot. Tick moves the shots, lands them as a spark and a number, and ages
 * those until their nodes go back to the idle lists. ShowBars stands apart from this and reads the
 * squads directly. The damage rolled here is only text and is not taken from a squad's health.
 */
#include "devtools/war_prototype/fight_effects.hpp"

#include <algorithm>

#include "effects/shots/arrow_3d.hpp"
#include "effects/shots/effect_sheet.hpp"
#include "engine/particles/trail_renderer.hpp"
#include "engine/render/assets/primitives.hpp"
#include "services/resources/res.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::string_view RANGED[] = {"ARCHER", "NOTHU", "XENO", "XEBANDA", "THUATSI", "YSU"};
constexpr Color kSparkColor{1, 0.75f, 0.35f};
constexpr float kSparkSeconds = 0.28f;
constexpr float kPopSeconds = 1;

// Made on the first call and then shared by the sparks and the trails of the arrows.
const Ref<Material>& SparkMat() {
    static const Ref<Material> spark = EffectMaterial(
        "KV_SPARK", ZARN_Res::Load<Texture>("ZARN_VFX/kn_spark_01"), /*additive=*/true);
    return spark;
}

Handle<Node> NewArrow(Handle<Node> root) {
    constexpr float kLength = 1.1f;
    const Handle<Node> arrow = AddWorldNode("ARROW", root);
    if (const Handle<Node> model = ZARN_Arrow3D::Model(arrow, kLength)) {
        model->SetLayerOfTree(arrow->Layer());
    }
    arrow->Add<TrailRenderer>(
        TrailLook{.time = 0.18f,
                  .width = 0.08f,
                  .widthAlong = Curve::Linear(1, 0),
                  .color = Gradient::Linear({1, 0.95f, 0.8f, 0.5f}, kWhite.WithAlpha(0))},
        SparkMat());
    return arrow;
}

}  // namespace

// Gives an empty handle when nothing is idle, and the caller then builds a new node. A reused node
// keeps its old place, scale and text, so the caller must set them again.
Handle<Node> FightEffects::Take(Idle& idle) {
    if (idle.empty()) {
        return {};
    }
    const Handle<Node> node = idle.back();
    idle.pop_back();
    node->SetActive(true);
    return node;
}

// The caller must drop its own record of the node as well, or the old effect would go on moving a
// node that a new one has taken.
void FightEffects::PutBack(Idle& idle, Handle<Node> node) {
    node->SetActive(false);
    idle.push_back(node);
}

void FightEffects::Strike(std::deque<SquadFigures>& squads, float seconds) {
    for (SquadFigures& squad : squads) {
        if (!squad.near || squad.squad.dead || !squad.squad.foe) {
            continue;
        }
        squad.fxT -= seconds;
        // A foe is matched by the address of its Squad. If no figures hold it, fxT stays at or
        // below zero, and the squad strikes as soon as they do.
        const auto foe = std::ranges::find_if(
            squads, [&](const SquadFigures& other) { return &other.squad == squad.squad.foe; });
        if (squad.fxT <= 0 && foe != squads.end()) {
            FxFight(squad, *foe);
        }
    }
}

void FightEffects::FxFight(SquadFigures& figures, const SquadFigures& foe) {
    constexpr float kCriticalShare = 0.15f;
    constexpr float kCriticalFactor = 2.2f;
    constexpr float kSecondsShown = 6;  // the damage of so long is in one number
    const Squad& squad = figures.squad;
    const int men = std::max(squad.Alive(), 1);
    const float strength = std::min(static_cast<float>(men) / Squad::kMostFigures, 1.0f);
    // The fuller the squad, the shorter the pause: at kMostFigures men it is 0.35 s and at half of
    // that 0.625 s, each then varied by a fifth either way.
    figures.fxT = (0.9f - 0.55f * strength) * random_.Range(0.8f, 1.2f);

    Blow blow{.critical = random_.Chance(kCriticalShare), .onOurs = foe.squad.team == 0};
    // One man's share of the squad's damage. With dps 100, 10 men and a roll of 1 it is 10, shown
    // as 60 for six seconds, or as 132 when critical.
    const float damage = squad.dps / static_cast<float>(men) * random_.Range(0.85f, 1.15f);
    blow.damage = RoundToInt((blow.critical ? kCriticalFactor : 1) * damage * kSecondsShown);

    const auto manOf = [this](const SquadFigures& side) {
        // The max keeps the range from being empty when the last man has fallen. `men` must then
        // still hold its first figure.
        const int man = random_.Range(0, std::max(side.squad.Alive(), 1));
        return side.men[man]->Position() - KharuScene::ORIGIN;
    };
    const Vec3 from = manOf(figures) + kUp * 1.3f;
    const Vec3 to = manOf(foe) + kUp * 1.1f;
    if (std::ranges::count(RANGED, squad.kind) > 0) {
        Fire(from, to, blow);
    } else {
        Land(to, blow.critical ? 2.2f : 1.4f, blow);
    }
}

void FightEffects::Fire(Vec3 from, Vec3 to, const Blow& blow) {
    // Without an arrow to show, the blow appears at its target at once, so no number is lost.
    if (!ZARN_Arrow3D::Ready()) {
        SparkAt(to, 1.2f);
        PopAt(to + kUp, blow);
        return;
    }
    Handle<Node> arrow = Take(arrowPool_);
    arrow = arrow ? arrow : NewArrow(scene_.root);
    arrow->SetLocalPosition(from);
    // A reused arrow still has the trail of its last flight, which would draw a streak from there
    // to the new start.
    arrow->Get<TrailRenderer>()->Clear();
    shots_.push_back({.arrow = arrow, .from = from, .to = to, .blow = blow});
}

float FightEffects::Shot::Length() const {
    // Tick divides by this, so the floor prevents a division by zero when both men stand on one
    // spot. It also keeps the shortest flight at 2 / 38 of a second.
    constexpr float kShortest = 2;
    return std::max(glm::distance(from, to), kShortest);
}

/// A flat arc.
Vec3 FightEffects::Shot::At(float along) const {
    // The sine is 0 at both ends and 1 halfway, so the arrow starts and lands exactly on its
    // points. A shot of 38 metres rises 4.56 above the straight line.
    constexpr float kRise = 0.12f;  // of its length
    return Lerp(from, to, along) + kUp * (std::sin(kPi * along) * Length() * kRise);
}

void FightEffects::Land(Vec3 at, float sparkSize, const Blow& blow) {
    SparkAt(at, sparkSize);
    PopAt(at + kUp * 0.8f, blow);
}

void FightEffects::SparkAt(Vec3 at, float size) {
    Handle<Node> spark = Take(sparkPool_);
    spark = spark ? spark : AddWorldMesh("SPARK", scene_.root, Primitives::Quad(), SparkMat());
    spark->SetLocalPosition(at);
    // Tick enlarges a spark as it ages, so a reused one must get its starting size back.
    spark->SetLocalScale(size);
    const auto roll = static_cast<float>(random_.Range(0, 360));
    // Takes the camera's rotation so that the flat quad faces the view, with a random roll to make
    // sparks differ. It is set once and does not follow the camera later.
    spark->SetRotation(scene_.cam->GetNode()->Rotation() * Euler(0, 0, roll));
    sparks_.push_back({.shown = spark->Get<Renderer>()});
}

void FightEffects::PopAt(Vec3 at, const Blow& blow) {
    constexpr Color kCritical{1, 0.55f, 0.1f};
    constexpr Color kOnOurs{1, 0.35f, 0.3f};
    constexpr Color kOnTheirs{1, 0.97f, 0.9f};
    Handle<Node> pop = Take(popPool_);
    if (!pop) {
        pop = AddRect(scene_.ui, "POP", Placement::At(Anchor::kBottomLeft, Vec2(0), {200, 60}));
        pop->SetAsFirstSibling();
        Txt(pop, "", 30)->SetOutline(0.3f);
    }
    const auto text = pop->GetInTree<Label>();
    text->SetText(std::to_string(blow.damage));
    // A critical blow has its own colour whichever side it hits.
    text->color = blow.critical ? kCritical : blow.onOurs ? kOnOurs : kOnTheirs;
    const Vec3 aside{random_.Range(-1.2f, 1.2f), random_.Range(0.0f, 0.8f),
                     random_.Range(-1.2f, 1.2f)};
    pops_.push_back({.text = text, .at = at + aside});
}

void FightEffects::Tick(float seconds) {
    constexpr float kArrowSpeed = 38;  // metres a second
    // Shots go first: those that land add their spark and number now, and the passes below age and
    // place them in this same tick.
    std::erase_if(shots_, [&](Shot& shot) {
        // The share grows with speed over length: 19 metres at 38 a second take half a second.
        shot.share += seconds * kArrowSpeed / shot.Length();
        const float along = std::min(shot.share, 1.0f);
        shot.arrow->SetLocalPosition(shot.At(along));
        // Aims at the point of the arc 2% further on, so the arrow turns with the curve.
        shot.arrow->SetLocalRotation(LookRotation(shot.At(along + 0.02f) - shot.At(along)));
        if (shot.share < 1) {
            return false;
        }
        Land(shot.to, shot.blow.critical ? 1.8f : 1, shot.blow);
        PutBack(arrowPool_, shot.arrow);
        return true;
    });

    std::erase_if(sparks_, [&](Spark& spark) {
        spark.age += seconds;
        const Handle<Node> node = spark.shown->GetNode();
        // Growth compounds: ticks of 0.02 s multiply the size by 1.06 each, a bit over double by
        // the spark's end.
        node->SetLocalScale(node->LocalScale() * (1 + 3 * seconds));
        spark.shown->color = kSparkColor.WithAlpha(Clamp01(1 - spark.age / kSparkSeconds));
        if (spark.age < kSparkSeconds) {
            return false;
        }
        PutBack(sparkPool_, node);
        return true;
    });

    std::erase_if(pops_, [&](Pop& pop) {
        constexpr float kRise = 1.6f;
        constexpr float kFadesFrom = 0.6f;
        constexpr float kShrinksUntil = 0.1f;
        pop.age += seconds;
        // The label sits on a child of the pooled node, and it is the parent that is placed,
        // scaled and put back.
        const Handle<Node> node = pop.text->GetNode()->Parent();
        if (pop.age >= kPopSeconds) {
            PutBack(popPool_, node);
            return true;
        }
        PlaceOnScreen(node, scene_.OnScreen(pop.at + kUp * (kRise * pop.age)), Vec2(100));
        // The number is half faded at 0.8 s and gone at 1 s.
        pop.text->color.a = 1 - InverseLerp(kFadesFrom, kPopSeconds, pop.age);
        node->SetLocalScale(Lerp(1.4f, 1, pop.age / kShrinksUntil));
        return false;
    });
}

void FightEffects::ShowBars(const std::deque<SquadFigures>& squads, const Squad* selected) {
    constexpr Color kEnemies{0.95f, 0.25f, 0.2f};
    constexpr Color kOwn{0.35f, 0.9f, 0.35f};
    constexpr Color kAllies{0.3f, 0.6f, 1};
    constexpr float kOverHeads = 3.2f;
    for (const SquadFigures& figures : squads) {
        const Squad& squad = figures.squad;
        // A living squad near the camera gets a bar when it fights, is selected or is hurt. With
        // 80 of 100 hp and no foe it still shows one.
        const bool wanted = !squad.dead && figures.near &&
                            (squad.foe || &squad == selected || squad.hp < squad.maxHp);
        // A bar is made when first wanted, then kept and only hidden. The key is the squad's
        // address, so squads must not move in memory; the colour is chosen just once, here.
        auto bar = bars_.find(&squad);
        if (bar == bars_.end()) {
            if (!wanted) {
                continue;
            }
            const Color color = squad.team == 1 ? kEnemies : squad.mine ? kOwn : kAllies;
            const Placement size = Placement::At(Anchor::kBottomLeft, Vec2(0), {78, 9});
            bar = bars_
                      .emplace(&squad,
                               ShareBar::Add(scene_.ui, "HPBAR", {0, 0, 0, 0.7f}, color, size))
                      .first;
            bar->second.frame->GetNode()->SetAsFirstSibling();
        }
        const Handle<Node> frame = bar->second.frame;
        if (!wanted) {
            frame->SetActive(false);
        } else if (PlaceOnScreen(frame, scene_.OnScreen(squad.at + kUp * kOverHeads), Vec2(100))) {
            bar->second.Show(squad.Health());
        }
    }
}

}  // namespace Orvessa::Keepwright
