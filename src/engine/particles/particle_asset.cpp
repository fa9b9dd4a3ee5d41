/*
 * Reads particle effects from JSON and plays them. `FromFile` hands each entry of the list to
 * `ReadEmitter`, which loads the material, sets defaults and lets the `Read` overloads write over
 * them, one overload for each kind of value, down through the nested settings. A name that is not
 * known, or an asset that is missing, throws, so a faulty file gives no asset at all.
 * `ParticlePlayer` then adds one system for each emitter to its node, passes its calls on to them,
 * and destroys the node when none is live.
 */
#include "engine/particles/particle_asset.hpp"

#include <numeric>

#include <nlohmann/json.hpp>

#include "engine/assets/resource_source.hpp"

namespace Orvessa {
namespace {

using Json = nlohmann::json;

/// The fields of one JSON object.
class Fields {
public:
    explicit Fields(const Json& json) : json_(json) {}

    template <class Value>
    void Take(const char* name, Value& value);

    // Call it after the last `Take`, since those calls fill `known_`; a name not yet taken would
    // throw. The entries of an array go by their indices here, so an array with entries in place
    // of an object is refused too.
    void RejectOthers() const {
        for (const auto& [name, value] : json_.items()) {
            if (std::ranges::count(known_, name) == 0) {
                throw std::runtime_error(fmt::format("unknown particle setting {}", name));
            }
        }
    }

private:
    // Only a reference, so the JSON must outlive this object.
    const Json& json_;
    // Views of the names given to `Take`, which are string literals from `TAKE_FIELD` and so last
    // long enough.
    std::vector<std::string_view> known_;
};

void Read(const Json& json, bool& value) {
    value = json.get<bool>();
}

void Read(const Json& json, int& value) {
    value = json.get<int>();
}

void Read(const Json& json, float& value) {
    value = json.get<float>();
}

void Read(const Json& json, Color& color) {
    color = Color::Parse(json.get<std::string>()).value();
}

template <int N>
void Read(const Json& json, glm::vec<N, float>& vector) {
    // A list with fewer than N numbers throws.
    const auto axes = json.get<std::array<float, N>>();
    std::ranges::copy(axes, &vector.x);
}

/// Both ends, or one value for both.
template <class Value>
void Read(const Json& json, Between<Value>& between) {
    // A vector is itself an array, so its pairs are told by their first entry: [0, 1, 0] is one
    // value for both ends, while [[0, 1, 0], [0, 2, 0]] is two. A number or a colour is not
    // written as an array, so for those [1, 2] is already a pair.
    const bool isSimple = std::is_same_v<Value, float> || std::is_same_v<Value, Color>;
    const bool isPair = json.is_array() && (isSimple || json.at(0).is_array());
    Read(isPair ? json.at(0) : json, between.low);
    Read(isPair ? json.at(1) : json, between.high);
}

void Read(const Json& json, CurveKey& key) {
    key = {json.at(0).get<float>(), json.at(1).get<float>()};
}

void Read(const Json& json, ColorKey& key) {
    key.time = json.at(0).get<float>();
    Read(json.at(1), key.color);
}

// The member's name is also the key in the file, so renaming a member changes what files must say.
#define TAKE_FIELD(name) fields.Take(#name, settings.name);
/// Reads those fields of a type, which JSON calls by the same names.
#define READS_FIELDS(Type, ...)                                            \
    void Read(const Json& json, Type& settings) {                          \
        Fields fields(json);                                               \
        NLOHMANN_JSON_EXPAND(NLOHMANN_JSON_PASTE(TAKE_FIELD, __VA_ARGS__)) \
        fields.RejectOthers();                                             \
    }                                                                      \
    static_assert(true)

READS_FIELDS(Burst, time, count, extra);
READS_FIELDS(SpeedLimit, speed, dampen);
READS_FIELDS(ParticleFloor, height, bounce, dampen);

template <class Value>
void Read(const Json& json, std::optional<Value>& value) {
    // Being present in the file is what fills the optional. It starts from the type's own
    // defaults, so an empty object is enough to switch such a setting on.
    Read(json, value.emplace());
}

// `Read` for an entry's type must be declared above this template. Those overloads sit in an
// unnamed namespace, where a lookup by argument type at the point of use does not find them.
template <class Value>
void Read(const Json& json, std::vector<Value>& list) {
    // A list in the file replaces the default one instead of adding to it.
    list.clear();
    for (const Json& entry : json) {
        Read(entry, list.emplace_back());
    }
}

// The keys keep the order of the file, so their times must rise there for `Curve::At` to find the
// right pair. The lines between them are straight.
void Read(const Json& json, Curve& curve) {
    std::vector<CurveKey> keys;
    Read(json, keys);
    curve = Curve(std::move(keys));
}

template <class Choice>
void ReadChoice(const Json& json, Choice& choice,
                std::initializer_list<std::pair<std::string_view, Choice>> choices) {
    const auto word = json.get<std::string>();
    const auto* found = std::ranges::find(choices, word, [](const auto& c) { return c.first; });
    if (found == choices.end()) {
        throw std::runtime_error(fmt::format("unknown particle setting {}", word));
    }
    choice = found->second;
}

void Read(const Json& json, ParticleSpace& space) {
    using enum ParticleSpace;
    ReadChoice(json, space, {{"World", World}, {"Local", Local}, {"Plane", Plane}});
}

void Read(const Json& json, ParticleForm& form) {
    using enum ParticleForm;
    ReadChoice(json, form, {{"Billboard", Billboard}, {"Flat", Flat}, {"Stretched", Stretched}});
}

void Read(const Json& json, ShapeKind& kind) {
    using enum ShapeKind;
    ReadChoice(
        json, kind,
        {{"Point", Point}, {"Box", Box}, {"Sphere", Sphere}, {"Cone", Cone}, {"Circle", Circle}});
}

READS_FIELDS(Emission, perSecond, perDistance, bursts);
READS_FIELDS(EmitterShape, kind, size, radius, angle, position, rotation);
READS_FIELDS(ParticleStart, life, speed, size, color, rotation, tumble);
READS_FIELDS(ParticleNoise, strength, frequency, scroll);
READS_FIELDS(ParticleMotion, gravity, velocity, force, drag, limit, noise, spin, tumbleSpin, floor);
READS_FIELDS(Gradient, colors, alpha);
READS_FIELDS(ParticleOverLife, color, size);
READS_FIELDS(ParticleSheet, columns, rows, firstCell, cycles);
READS_FIELDS(ParticleLook, form, velocityScale, lengthScale, maxScreenShare);
// `scaling` is not in this list, so a file that names it is refused and the value set by
// `ReadEmitter` stands.
READS_FIELDS(ParticleEffect, duration, loops, prewarm, capacity, space, emission, shape, start,
             motion, overLife, sheet, look);

// Defined below the `Read` overloads so that it can see them all. A field that the file leaves out
// keeps the value it had, which is how defaults survive.
template <class Value>
void Fields::Take(const char* name, Value& value) {
    known_.emplace_back(name);
    if (const auto found = json_.find(name); found != json_.end()) {
        Read(*found, value);
    }
}

template <Loadable T>
Ref<T> LoadNamed(const Json& description, const char* field, const ResourceFile& file) {
    const std::string path = description.value(field, "");
    // An empty path yields null without an error; only a path that was given and does not load
    // throws.
    if (path.empty()) {
        return nullptr;
    }
    Ref<T> asset = file.source.Load<T>(path);
    if (!asset) {
        throw std::runtime_error(fmt::format("its {} {} is missing", field, path));
    }
    return asset;
}

ParticleAsset::Emitter ReadEmitter(Json description, const ResourceFile& file) {
    const auto material =
        std::make_shared<Material>(LoadNamed<Shader>(description, "shader", file));
    material->SetMainTexture(LoadNamed<Texture>(description, "texture", file));
    // `Read` would reject these two as unknown settings, so they are taken out first. That is why
    // the description is passed by value.
    description.erase("shader");
    description.erase("texture");
    // Without further words it is one picture, which follows the whole effect.
    ParticleEffect effect{.duration = 0.1f,
                          .space = ParticleSpace::Plane,
                          .scaling = ParticleScaling::ShapeSizeAndSpeed};
    // Decided before the file is read: an emission of the file's own, say with just `perSecond`,
    // must not get this single particle as well.
    if (!description.contains("emission")) {
        effect.emission.bursts = {{.count = 1}};
    }
    Read(description, effect);
    return {.effect = std::move(effect), .material = material};
}

}  // namespace

Ref<ParticleAsset> ParticleAsset::FromFile(const ResourceFile& file) {
    const auto asset = std::make_shared<ParticleAsset>();
    for (const Json& description : Json::parse(file.bytes)) {
        asset->emitters.push_back(ReadEmitter(description, file));
    }
    return asset;
}

void ParticlePlayer::OnCreated() {
    // The systems keep the order of the emitters, from the back, on which `SetSortingOrder`
    // relies.
    for (const ParticleAsset::Emitter& emitter : asset_->emitters) {
        systems_.push_back(GetNode()->Add<ParticleSystem>(emitter.effect, emitter.material));
        systems_.back()->Play();
    }
}

// It reaches the systems that `OnCreated` has made, so a call before that changes nothing.
void ParticlePlayer::SetSpeed(float speed) {
    for (const Handle<ParticleSystem>& system : systems_) {
        system->playbackSpeed = speed;
    }
}

void ParticlePlayer::SetSortingOrder(int lowest) {
    for (const Handle<ParticleSystem>& system : systems_) {
        // From 5, three emitters get 5, 6 and 7, the rearmost the lowest.
        system->sortingOrder = lowest++;
    }
}

void ParticlePlayer::Stop() {
    for (const Handle<ParticleSystem>& system : systems_) {
        system->Stop();
    }
}

int ParticlePlayer::ParticleCount() const {
    return std::accumulate(systems_.begin(), systems_.end(), 0, [](int sum, const auto& system) {
        return sum + system->ParticleCount();
    });
}

void ParticlePlayer::Update() {
    // This also holds for an empty list, so an asset without emitters removes its node at the
    // first update.
    if (std::ranges::none_of(systems_, [](const auto& system) { return system->IsLive(); })) {
        GetNode()->Destroy();
    }
}

}  // namespace Orvessa
