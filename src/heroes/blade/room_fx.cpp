/*
 * Builds the particle systems and flash quads of a hero's room, and plays its placeholder clips.
 * Both kinds of effect hang on a new node in the room's layer and share one painted dot, but each
 * gets its own material. A speck's flags choose the values for its shader as well as its form and
 * fading.
 */
#include "heroes/blade/room_fx.hpp"

#include "engine/render/assets/painting.hpp"
#include "engine/render/assets/primitives.hpp"
#include "heroes/figure/hero_room.hpp"
#include "services/audio/audio_mix.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {

namespace RoomFx {

namespace {

// NewSpeckMaterial hands these values to the speck shader, one property for each field.
struct SpeckLook {
    float feather = 0;  ///< of the radius
    Color rim = kWhite;
    float heat = 0;
    bool pointed = false;
};
/// A chip of something. Its dark rim sets it off from a wall of its own colour.
constexpr SpeckLook kChip{
    .feather = 0.2f, .rim = {0.3f, 0.2f, 0.14f}, .heat = 0.35f, .pointed = true};
constexpr SpeckLook kSpark{.feather = 0.75f, .rim = {1, 0.7f, 0.2f}, .heat = 1};
constexpr SpeckLook kMote{.feather = 0.6f, .heat = 0.8f};

// A new material on every call, so that values set for one effect do not change another; only the
// texture is shared.
Ref<Material> NewDotMaterial(Ref<Shader> shader) {
    const auto material = std::make_shared<Material>(std::move(shader));
    material->SetMainTexture(Dot());
    return material;
}

Ref<Material> NewSpeckMaterial(const Specks& specks) {
    const SpeckLook& light = specks.stretch ? kSpark : kMote;
    // `solid` outranks `stretch` here: specks with both flags look like chips, though MakePS still
    // draws them stretched.
    const SpeckLook& look = specks.solid ? kChip : light;
    const Ref<Material> material =
        NewDotMaterial(ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_RoomSpeck"));
    material->SetFloat("_Feather", look.feather);
    material->SetColor("_Rim", look.rim);
    material->SetFloat("_Heat", look.heat);
    material->SetFloat("_Pointed", look.pointed ? 1 : 0);
    return material;
}

Handle<Node> NewNode(Handle<Node> room, std::string name) {
    const Handle<Node> node = Node::Create(std::move(name), room);
    node->SetLayer(HeroRoom::LAYER);
    return node;
}

}  // namespace

// Painted at the first call and kept for the rest of the program.
const Ref<Texture>& Dot() {
    static const Ref<Texture> dot = PaintAlpha({64, 64}, SoftDot);
    return dot;
}

Handle<ParticleSystem> MakePS(Handle<Node> room, const Specks& specks) {
    const float midAlpha = specks.stretch ? 0.8f : 0.6f;
    // A speck is born opaque, has faded to 0.8 if stretched or 0.6 if not at two fifths of its
    // life, and is clear at its end.
    const ParticleEffect effect{
        .capacity = 64,
        .motion = {.gravity = specks.gravity},
        .overLife = {.color = {.alpha = {{0, 1}, {0.4f, midAlpha}, {1, 0}}}},
        .look = {.form = specks.stretch ? ParticleForm::Stretched : ParticleForm::Billboard,
                 .velocityScale = 0.05f,
                 .lengthScale = 1.5f}};
    return NewNode(room, specks.name)->Add<ParticleSystem>(effect, NewSpeckMaterial(specks));
}

Handle<MeshRenderer> MakeFlash(Handle<Node> room, std::string name) {
    const auto flash =
        NewNode(room, std::move(name))
            ->Add<MeshRenderer>(Primitives::Quad(), NewDotMaterial(Shader::DefaultSprite()));
    flash->SetEnabled(false);
    return flash;
}

}  // namespace RoomFx

PlainClips::PlainClips(Handle<Node> node, int players, ZarnBus bus) : bus_(bus) {
    for (int i = 0; i < players; ++i) {
        players_.push_back(node->Add<AudioSource>());
    }
}

bool PlainClips::Play(const std::string& name, float volume) {
    const std::string path = "ZARN_SFX/TEMP_SLICE/" + name;
    // Asks whether the name was tried before, not whether it has a clip, so a failed load is not
    // repeated at each play.
    if (!clips_.contains(name)) {
        clips_[name] = ZARN_Res::Load<AudioClip>(path);
    }
    const Ref<AudioClip>& clip = clips_[name];
    if (!clip) {
        return false;
    }
    players_[played_++ % players_.size()]->PlayOneShot(clip, volume * ZARN_AudioBus::V(bus_));
    // The trace gets the volume as the caller gave it, without the share of the bus.
    ZARN_AudioMix::Trace(path, volume, /*pitch=*/1);
    return true;
}

}  // namespace Orvessa::Keepwright
