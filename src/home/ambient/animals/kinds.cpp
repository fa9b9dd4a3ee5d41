/*
 * Picks which animal comes next and loads what is needed to show it. PickAnimal weighs the rare
 * kinds by weather and launch options before it turns to the common ones. ModelOf loads a kind's
 * model, clips and material on first use and keeps them in a map that later calls share.
 * ClipReport poses a temporary copy to measure the clips.
 */
#include "home/ambient/animals/kinds.hpp"

#include "core/format.hpp"
#include "core/lookup.hpp"
#include "core/random.hpp"
#include "core/unicode.hpp"
#include "engine/animation/animation_graph.hpp"
#include "home/villagers/props.hpp"
#include "launch/option.hpp"
#include "services/resources/res.hpp"
#include "world3d/city/city_parts.hpp"
#include "world3d/weather_look.hpp"

namespace Orvessa::Keepwright {
namespace {

/// "0" keeps wolves and tigers away; "1" lets a wolf come at any time of day.
constexpr TextOption Wolves{"-zarnwolf"};
// Zero keeps tigers away but leaves wolves as they are.
constexpr OnUnlessZero Tigers{"-zarntiger"};

const std::string kFolder = "ZARN_LIFE/";

bool IsTime(WeatherKind kind) {
    return worldWeather.Active && worldWeather.Now == kind;
}

// A wish of "1" fixes the chance at 0.05, which is more than at dusk but less than the 0.08 of
// night. Any wish other than "0" or "1" leaves it to the time of day.
float WolfChance() {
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
    // Clips and material stay empty when the model is missing, so callers must test src before
    // using them.
    AnimalModel model{.src = ZARN_Res::Load<Model>(path)};
    if (model.src) {
        model.clips = LoadAnimalClips(kind.mesh);
        model.material =
            LitMaterial("LIFE_" + std::string(kind.mesh), path + "_basecolor", kFigureLight);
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
        // Samples fall at fifths of the length and leave out the very end: a clip of 2 s is read
        // at 0.4, 0.8, 1.2 and 1.6 s.
        graph.Sample(clip, clip->length * static_cast<float>(sample) / kSamples);
        for (std::size_t i = 0; i < bones.size(); ++i) {
            largest = std::max(largest, Angle(start[i], bones[i]->LocalRotation()));
        }
    }
    return largest;
}

}  // namespace

const AnimalKind* FindAnimal(std::string_view id) {
    const auto* const found = std::ranges::find(KINDS, id, &AnimalKind::id);
    return found != std::end(KINDS) ? found : nullptr;
}

const AnimalKind& PickAnimal() {
    const float draw = Random::Shared().Value();
    const float wolf = WolfChance();
    if (draw < wolf) {
        return *FindAnimal("wolf");
    }
    // One draw serves both rare kinds, with the tiger's band on top of the wolf's. At night
    // without options, below 0.08 is a wolf and from there to 0.11 a tiger, so 0.09 brings a
    // tiger.
    if (draw < wolf + TigerChance()) {
        return *FindAnimal("tiger");
    }
    // A fresh draw keeps the shares at 45% rabbit, 30% boar and 25% deer, whatever the rare kinds
    // took. The names must exist in KINDS, as the result of FindAnimal is used without a test.
    const float common = Random::Shared().Value();
    return *FindAnimal(common < 0.45f ? "rabbit" : common < 0.75f ? "boar" : "deer");
}

AnimalClips LoadAnimalClips(std::string_view mesh) {
    AnimalClips clips;
    for (const auto& clip : ZARN_Res::LoadAll<AnimationClip>(kFolder + std::string(mesh))) {
        const std::string& name = clip->Name();
        // "Rig|Walk" becomes "WALK". Without a "|", rfind gives npos, and adding 1 wraps to 0,
        // which keeps the whole name. If two clips end up with the same name, the later one
        // replaces the earlier.
        clips[Unicode::ToUpper(name.substr(name.rfind('|') + 1))] = clip;
    }
    return clips;
}

Ref<AnimationClip> AnimalModel::Clip(std::string_view name) const {
    return ValueOr(clips, name, nullptr);
}

const AnimalModel& ModelOf(const AnimalKind& kind) {
    static std::map<std::string_view, AnimalModel> models;
    AnimalModel& model = models[kind.id];
    // A model that failed to load is tried again on the next call. References handed out earlier
    // stay valid, since a map does not move its entries.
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

}  // namespace Orvessa::Keepwright
