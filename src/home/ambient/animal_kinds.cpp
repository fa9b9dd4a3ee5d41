/*
 * Chooses which animal appears, loads its model and clips, and decides what it does next.
 * `PickAnimal` weighs the kinds by the time of day and the launch options. `ModelOf` loads a kind
 * once and shares it. `Behave` reads and updates the animal's `AnimalMind`, which carries all that
 * is remembered between calls, and returns the act to play; it may ask `ModelOf` which clips
 * exist.
 */
#include "home/ambient/animal_kinds.hpp"

#include "core/format.hpp"
#include "core/lookup.hpp"
#include "core/random.hpp"
#include "core/unicode.hpp"
#include "engine/animation/animation_graph.hpp"
#include "home/villagers/outfit.hpp"
#include "services/resources/res.hpp"
#include "world3d/weather_look.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {

// ---- Kinds

const AnimalKind* FindAnimal(std::string_view id) {
    const auto* const found = std::ranges::find(KINDS, id, &AnimalKind::id);
    return found != std::end(KINDS) ? found : nullptr;
}

namespace {

/// "0" keeps wolves and tigers away; "1" lets a wolf come at any time of day.
constexpr TextOption Wolves{"-zarnwolf"};
constexpr OnUnlessZero Tigers{"-zarntiger"};

const std::string kFolder = "ZARN_LIFE/";

// False for every kind while the weather is inactive, so then no tiger comes, and a wolf only by
// option.
bool IsTime(WeatherKind kind) {
    return worldWeather.Active && worldWeather.Now == kind;
}

float WolfChance() {
    // Either wish overrides the time of day: "1" gives 0.05 even at night, below the usual 0.08.
    if (const std::string wish = Wolves(); wish == "0" || wish == "1") {
        return wish == "1" ? 0.05f : 0;
    }
    if (IsTime(WeatherKind::NIGHT)) {
        return 0.08f;
    }
    return IsTime(WeatherKind::DUSK) ? 0.04f : 0;
}

float TigerChance() {
    return IsTime(WeatherKind::NIGHT) && Wolves() != "0" && Tigers() ? 0.03f : 0;
}

AnimalModel Load(const AnimalKind& kind) {
    const std::string path = kFolder + std::string(kind.mesh);
    AnimalModel model{.src = ZARN_Res::Load<Model>(path)};
    // Without a model the result stays empty, and a null `src` tells the callers so.
    if (model.src) {
        model.clips = LoadAnimalClips(kind.mesh);
        model.material = WorldMaterial("LIFE_" + std::string(kind.mesh), path + "_basecolor",
                                       FigureLight(*model.src));
    }
    return model;
}

/// The farthest that a clip turns any bone from how it stands at the clip's start, in degrees.
float LargestTurn(Handle<Node> model, const Ref<AnimationClip>& clip) {
    constexpr int kSamples = 5;
    AnimationGraph graph(model);
    graph.Sample(clip, 0);
    const std::vector<Handle<Node>> bones = model->Tree();
    std::vector<Quat> start;
    std::ranges::transform(bones, std::back_inserter(start),
                           [](const Handle<Node>& bone) { return bone->LocalRotation(); });
    float largest = 0;
    for (int sample = 1; sample < kSamples; ++sample) {
        graph.Sample(clip, clip->length * static_cast<float>(sample) / kSamples);
        for (std::size_t i = 0; i < bones.size(); ++i) {
            largest = std::max(largest, Angle(start[i], bones[i]->LocalRotation()));
        }
    }
    return largest;
}

}  // namespace

const AnimalKind& PickAnimal() {
    const float draw = Random::Shared().Value();
    const float wolf = WolfChance();
    // One draw is split between the hunters: at night, by default, below 0.08 is a wolf and from
    // there to 0.11 a tiger.
    if (draw < wolf) {
        return *FindAnimal("wolf");
    }
    if (draw < wolf + TigerChance()) {
        return *FindAnimal("tiger");
    }
    // A fresh draw, so the hunters' chances do not eat into the rabbit's share: 45% rabbits, 30%
    // boars, 25% deer. `KINDS` must have all five ids, as the results are dereferenced unchecked.
    const float common = Random::Shared().Value();
    return *FindAnimal(common < 0.45f ? "rabbit" : common < 0.75f ? "boar" : "deer");
}

AnimalClips LoadAnimalClips(std::string_view mesh) {
    AnimalClips clips;
    for (const auto& clip : ZARN_Res::LoadAll<AnimationClip>(kFolder + std::string(mesh))) {
        const std::string& name = clip->Name();
        // "Rig|Walk" becomes "WALK". Without a bar `rfind` gives `npos`, and adding 1 wraps to 0,
        // which keeps the whole name. Of two clips with the same key the later one stays.
        clips[Unicode::ToUpper(name.substr(name.rfind('|') + 1))] = clip;
    }
    return clips;
}

// Names are in capitals, as `LoadAnimalClips` stores them; null when there is no such clip.
Ref<AnimationClip> AnimalModel::Clip(std::string_view name) const {
    return ValueOr(clips, name, nullptr);
}

const AnimalModel& ModelOf(const AnimalKind& kind) {
    // The keys are views, so an id's text must outlive the map. Adding to a `std::map` moves no
    // entries, so references handed out earlier stay valid.
    static std::map<std::string_view, AnimalModel> models;
    AnimalModel& model = models[kind.id];
    // A load that failed is tried again at the next call.
    if (!model.src) {
        model = Load(kind);
    }
    return model;
}

std::string ClipReport(std::string_view id) {
    const AnimalKind* kind = FindAnimal(id);
    if (!kind) {
        return fmt::format("khong co loai {}", id);
    }
    const AnimalModel& model = ModelOf(*kind);
    if (!model.src) {
        return fmt::format("khong co {}", kind->mesh);
    }
    const Handle<Node> copy = model.src->Instantiate();
    std::string report;
    for (const auto& [name, clip] : model.clips) {
        report +=
            fmt::format("{} {}s legacy=False goc {} | ", name, Format::Number(clip->length, "0.00"),
                        Format::Number(LargestTurn(copy, clip), "0.0"));
    }
    copy->DestroyNow();
    return report;
}

// ---- Habits

namespace {

/// A kind of animal that walks and stands by turns. Times are in seconds.
struct Stroller {
    std::string_view id;
    float settles = 0;  ///< before its first stop
    float stretch[2]{};
    float stopChance = 1;
    float stop[2]{};
    bool walksAfterStop = false;  ///< the next stretch is counted from the stop's end
    std::string_view walks;
    AnimalAct stands;
};

constexpr Stroller kStrollers[] = {
    {.id = "rabbit",
     .settles = 2,
     .stretch = {1.5f, 3},
     .stopChance = 0.5f,
     .stop = {1.5f, 3},
     .walksAfterStop = true,
     .walks = "HOP",
     .stands = {.clip = "IDLE"}},
    {.id = "boar",
     .settles = 4,
     .stretch = {6, 10},
     .stopChance = 0.7f,
     .stop = {2.5f, 4},
     .walks = "TROT",
     .stands = {.clip = "ROOT", .call = "wl_boar_grunt", .callVolume = 0.45f, .callChance = 0.5f}},
    {.id = "tiger",
     .settles = 3,
     .stretch = {5, 8},
     .stopChance = 0.6f,
     .stop = {2, 3.5f},
     .walks = "WALK",
     .stands = {.clip = "IDLE", .call = "wl_tiger_growl", .callVolume = 0.4f, .callChance = 0.3f}},
};

// Both times are set together at the start of a stretch. A boar at 10 that draws a stretch of 8
// and a stop of 3 stands until 13 and trots until 18.
AnimalAct WalkAndRest(const Stroller& habit, float speed, AnimalMind& mind, float now) {
    if (now >= mind.pauseUntil && mind.t > habit.settles && now >= mind.stepUntil) {
        mind.stepUntil = now + RandomBetween(habit.stretch[0], habit.stretch[1]);
        if (Random::Shared().Chance(habit.stopChance)) {
            mind.pauseUntil = now + RandomBetween(habit.stop[0], habit.stop[1]);
            // A rabbit's stop can be as long as its stretch and would swallow it. At 10, with 2
            // for each, it stands until 12 and hops until 14.
            mind.stepUntil += habit.walksAfterStop ? mind.pauseUntil - now : 0;
        }
    }
    return now < mind.pauseUntil ? habit.stands : AnimalAct{.clip = habit.walks, .speed = speed};
}

/// A deer walks, listens, and bolts.
AnimalAct WalkAsDeer(const AnimalKind& kind, AnimalMind& mind, float now) {
    constexpr float kListens = 3;
    // The limit is drawn anew at each call, so with frequent calls the deer tends to stop soon
    // after 5.
    if (mind.phase == AnimalMood::Calm && mind.t > RandomBetween(5, 7)) {
        mind.phase = AnimalMood::Alert;
        mind.pauseUntil = now + kListens;
    } else if (mind.phase == AnimalMood::Alert && now >= mind.pauseUntil) {
        mind.phase = AnimalMood::Startled;
    }
    switch (mind.phase) {
        case AnimalMood::Calm:
            return {.clip = "WALK", .speed = kind.walk};
        case AnimalMood::Alert:
            return {.clip = "IDLE"};
        // Nothing here leads back from this mood, so the deer keeps running.
        default:
            return {.clip = "RUN", .speed = kind.run, .call = "wl_deer_alert", .callVolume = 0.4f};
    }
}

AnimalAct Flee(const AnimalKind& kind) {
    constexpr float kHaste = 1.3f;
    const std::string_view gait = kind.id == "rabbit" ? "HOP" : "TROT";
    // The gait stands in for a model that has no "RUN" clip.
    return {.clip = ModelOf(kind).Clip("RUN") ? "RUN" : gait, .speed = kind.run * kHaste};
}

}  // namespace

AnimalAct Behave(const AnimalKind& kind, AnimalMind& mind, float now) {
    constexpr float kWolfWalks = 5;
    // Comes first, so that flight overrides every habit and leaves the mind's timers alone.
    if (mind.phase == AnimalMood::Fleeing) {
        return Flee(kind);
    }
    const auto* const stroller = std::ranges::find(kStrollers, kind.id, &Stroller::id);
    if (stroller != std::end(kStrollers)) {
        return WalkAndRest(*stroller, kind.walk, mind, now);
    }
    if (kind.id == "deer") {
        return WalkAsDeer(kind, mind, now);
    }
    // For the kinds without a habit above, such as the wolf: a short walk, then a run. Without a
    // "WALK" clip it runs from the start.
    return mind.t < kWolfWalks && ModelOf(kind).Clip("WALK")
               ? AnimalAct{.clip = "WALK", .speed = kind.walk}
               : AnimalAct{.clip = "RUN", .speed = kind.run};
}

}  // namespace Orvessa::Keepwright
