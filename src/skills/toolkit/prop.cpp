/*
 * Makes models with bones for effects and poses them by time. Each model is loaded once with its
 * clips and kept by name; MakeSk then gives the effect its own instance and hands out an actor for
 * it. The actor keeps no time of its own: the caller passes the seconds whenever it wants another
 * pose. A missing model, shader or material ends in an empty actor, which callers can test.
 */
#include "skills/toolkit/prop.hpp"

#include <map>

#include "core/log.hpp"
#include "core/unicode.hpp"
#include "services/resources/res.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// Without what stands before the last "|": the armature, in some files.
std::string KeyOf(std::string_view clip) {
    // Without a "|" rfind gives npos, and npos + 1 wraps to 0, so the whole name stays. "Rig|Walk"
    // becomes "WALK".
    return Unicode::ToUpper(clip.substr(clip.rfind('|') + 1));
}

std::string KeysOf(const SkClips& clips) {
    std::vector<std::string> keys;
    for (const Ref<AnimationClip>& clip : clips) {
        keys.push_back(KeyOf(clip->Name()));
    }
    return fmt::format("{}", fmt::join(keys, ","));
}

/// A model, and the clips of all files in its folder.
struct SkDef {
    Ref<Model> src;
    SkClips clips;
};

/// Says once what it found.
const SkDef& LoadSk(const std::string& name) {
    static std::map<std::string, SkDef> known;
    // A model that was not found gets an entry too, so it is neither looked for nor logged again.
    // References to entries stay valid while the map grows.
    const auto [entry, isNew] = known.try_emplace(name);
    SkDef& sk = entry->second;
    if (isNew) {
        const std::string folder = "ZARN_BENCH/" + name;
        sk = {.src = ZARN_Res::Load<Model>(fmt::format("{}/{}", folder, name)),
              .clips = ZARN_Res::LoadAll<AnimationClip>(folder)};
        if (sk.src) {
            Log::Info("[BENCH] mesh xuong {} clip: {}", name, KeysOf(sk.clips));
        } else {
            Log::Warning("[BENCH] thieu mesh xuong {}", name);
        }
    }
    return sk;
}

/// Where in a clip of that length a time falls.
float TimeIn(float length, float seconds, bool loops) {
    if (!loops) {
        // Past its end a clip holds its last pose: 3 seconds into a clip of 2 give 2.
        return std::min(seconds, length);
    }
    // For a length of 2, 5 seconds give 5 - 2 * 2 = 1. Rounding down also brings a negative time
    // into the clip: -0.5 gives 1.5. A length of 0 must not reach the division.
    return length > 0 ? seconds - length * std::floor(seconds / length) : 0;
}

}  // namespace

SkA::SkA(Handle<Node> node, SkClips clips)
    : go(node), clips_(std::move(clips)), graph_(std::make_shared<AnimationGraph>(node)) {}

void SkA::Play(std::string_view clip, float seconds, bool loops) {
    // A default actor has no graph either, so this must come before Sample uses it.
    if (!go) {
        return;
    }
    if (const Ref<AnimationClip> found = FindClip(clip)) {
        Sample(found, seconds, loops);
    }
}

void SkA::Sample(const Ref<AnimationClip>& clip, float seconds, bool loops) {
    graph_->Sample(clip, TimeIn(clip->length, seconds, loops));
}

Ref<AnimationClip> SkA::FindClip(std::string_view name) const {
    const auto found = std::ranges::find_if(
        clips_, [key = KeyOf(name)](const auto& clip) { return KeyOf(clip->Name()) == key; });
    if (found != clips_.end()) {
        return *found;
    }
    // With several clips and no match the result is null, and Play leaves the pose as it was.
    return clips_.size() == 1 ? clips_.front() : nullptr;
}

void SkA::Fade(float alpha) const {
    if (go) {
        // Parts that are switched off are included, so that they have the right alpha if they are
        // shown later.
        for (const Handle<Renderer>& part : go->GetAllInTree<Renderer>(Inactive::Include)) {
            part->color.a = alpha;
        }
    }
}

void SkA::Set(PropertyId property, float value) const {
    Set(property, Color{value, 0, 0, 0});
}

void SkA::Set(PropertyId property, Color value) const {
    if (go) {
        for (const Handle<Renderer>& part : go->GetAllInTree<Renderer>(Inactive::Include)) {
            // This goes to the overrides of each renderer, since the material may be shared with
            // other actors.
            part->Overrides().SetColor(property, value);
        }
    }
}

bool HasSk(const std::string& name) {
    return LoadSk(name).src != nullptr;
}

SkA MakeSk(Seq& fx, const std::string& name, const Ref<Material>& material) {
    if (!material || !HasSk(name)) {
        return {};
    }
    const SkDef& sk = LoadSk(name);
    // The effect owns the instance and destroys it at its end; the actor only has a handle.
    const Handle<Node> node = fx.Own(sk.src->Instantiate());
    node->SetName("~SK_" + name);
    node->SetLayerOfTree(ZARN_World3D::FX_LAYER);
    for (const Handle<Renderer>& part : node->GetAllInTree<Renderer>(Inactive::Include)) {
        part->FillMaterials(material);
    }
    return {node, sk.clips};
}

SkA MakeSk(Seq& fx, const std::string& name, std::string_view shader) {
    static std::map<std::pair<std::string, std::string>, Ref<Material>> materials;
    // The key holds the shader too, so one model can appear with several. If the shader fails to
    // load, the entry stays null and the next call tries again.
    Ref<Material>& material = materials[{name, std::string(shader)}];
    if (!material) {
        if (const auto loaded = ZARN_Res::Load<Shader>(fmt::format("ZARN_World3D/{}", shader))) {
            material = std::make_shared<Material>(loaded, "BENCH_" + name);
            material->SetMainTexture(
                ZARN_Res::Load<Texture>(fmt::format("ZARN_BENCH/{0}/{0}_basecolor", name)));
        }
    }
    return MakeSk(fx, name, material);
}

}  // namespace Orvessa::Keepwright::Skills
