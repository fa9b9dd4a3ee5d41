/*
 * Loads and spawns particle effects, and wraps this for skills in the 2D view. `ZARN_EfkLab`
 * caches assets by name and lists the players it spawned. `ZARN_EfkNC` works on top of it:
 * `Facing`, `Rolled` and `Stretched` turn cells and directions into a rotation and a scale, and
 * its `Play` picks a variant, moves the point towards the viewer, spawns the effect, then asks for
 * screenshots and logs it. Launch options set which parts are on, their size and their variant.
 */
#include "skills/particles/particle_files.hpp"

#include <map>
#include <numeric>

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "effects/flat/fx.hpp"
#include "engine/math/directions.hpp"
#include "engine/render/camera.hpp"
#include "engine/scene/time.hpp"
#include "heroes/figure/hero_anchors.hpp"
#include "services/resources/res.hpp"
#include "skills/particles/blow_effects.hpp"
#include "skills/particles/effect_shots.hpp"
#include "sprites/beauty_raw.hpp"
#include "stage/fight_end.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::string_view kSkills = "NC/";

// Skill files repeat their name as folder and file: "NC/SK24_HIT" gives
// "ZARN_EFK/NC/SK24_HIT/SK24_HIT". For other names the folder is what precedes the first
// underscore, or the whole name if it has none.
std::string PathOf(std::string_view name) {
    if (name.starts_with(kSkills)) {
        return fmt::format("ZARN_EFK/{}/{}", name, name.substr(kSkills.size()));
    }
    return fmt::format("ZARN_EFK/{}/ZARN_PYRELIGHT_HALO_TEST_01_{}", name.substr(0, name.find('_')),
                       name);
}

void Complain(std::string_view name) {
    if (name.starts_with(kSkills)) {
        Log::Warning("[ZARN_EFKNC] KHONG TIM THAY {}", name.substr(kSkills.size()));
    } else {
        Log::Warning("[ZARN_EFK] thieu asset {}", name);
    }
}

/// The skills and hits that are drawn with particle files: names with commas between, or "all".
constexpr TextOption ParticleParts{"-zarnefknc"};
/// Multiplies the size of what is drawn with particle files.
constexpr NumberOption SC{"-zarnefkncscale", 1};
/// Five of them have variants, which end in "_" and this word.
constexpr TextOption Variant{"-zarnefkncvar"};

constexpr int kOverUnits = 29000;  // their sorting order

/// The variant's name, if it was asked for and exists.
std::string VariantOf(const std::string& name) {
    constexpr std::string_view kHaveVariants[] = {"SL_IMPACT", "SK24_HIT", "SK24_PEEL",
                                                  "NM_WATER_HIT", "NM96_BOLT"};
    const std::string word = Variant();
    // Names outside the list return before any load, so the option causes no warnings about
    // variants for them.
    if (word.empty() || std::ranges::count(kHaveVariants, name) == 0) {
        return name;
    }
    const std::string variant = fmt::format("{}_{}", name, word);
    // With the word "B", "SL_IMPACT" becomes "SL_IMPACT_B" if that file loads. If not, the plain
    // name is used, and the warning comes once, as `Load` remembers the failure.
    return ZARN_EfkLab::Load("NC/" + variant) ? variant : name;
}

}  // namespace

Ref<ParticleAsset> ZARN_EfkLab::Load(const std::string& name) {
    static std::map<std::string, Ref<ParticleAsset>> cache;
    const auto [entry, isNew] = cache.try_emplace(name);
    if (isNew) {
        // A null result stays in the cache as well, so a missing file costs one attempt and one
        // warning for the whole run.
        entry->second = ZARN_Res::Load<ParticleAsset>(PathOf(name));
        if (!entry->second) {
            Complain(name);
        }
    }
    return entry->second;
}

Handle<ParticlePlayer> ZARN_EfkLab::Play(const std::string& name, const Placing& placing) {
    // Only plays by name are counted in `Plays`. `ZARN_EfkNC::Play` passes the asset itself and
    // leaves the count alone.
    const Handle<ParticlePlayer> playing = Play(Load(name), placing);
    Plays += playing ? 1 : 0;
    return playing;
}

Handle<ParticlePlayer> ZARN_EfkLab::Play(const Ref<ParticleAsset>& effect, const Placing& placing) {
    if (!effect || ZARN_BeautyRaw::On()) {
        return {};
    }
    const Handle<Node> node = Stage::EndWithFight(Node::Create("~" + effect->Name()));
    node->SetLocalPose(placing.at, placing.rotation, placing.scale);
    node->SetLayer(placing.layer);
    const Handle<ParticlePlayer> playing = node->Add<ParticlePlayer>(effect);
    playing->SetSortingOrder(placing.order);
    // Drops the players that have gone since the last play. Between plays the list may hold empty
    // handles, so every reader of `Live` has to test them.
    std::erase_if(Live, [](const Handle<ParticlePlayer>& ended) { return !ended; });
    Live.push_back(playing);
    return playing;
}

void ZARN_EfkLab::StopAll() {
    // `Live` is empty before the first node is destroyed, and the loop runs over the list that was
    // taken out.
    for (const Handle<ParticlePlayer>& playing : std::exchange(Live, {})) {
        if (playing) {
            playing->GetNode()->Destroy();
        }
    }
}

int ZARN_EfkLab::Instances() {
    return std::accumulate(Live.begin(), Live.end(), 0, [](int sum, const auto& playing) {
        return sum + (playing ? playing->ParticleCount() : 0);
    });
}

int ZARN_EfkLab::Playing() {
    return static_cast<int>(std::ranges::count_if(Live, [](const auto& p) { return bool(p); }));
}

bool ZARN_EfkNC::On(std::string_view part) {
    const std::string parts = ParticleParts();
    static bool logged = false;
    // Logged on the first call alone, along with the part that call happened to ask about.
    if (!std::exchange(logged, true)) {
        Log::Info("[ZARN_EFKNC] co -zarnefknc = '{}' (hoi {})", parts, part);
    }
    // "all" counts only as the entire option. In "all,edge" it is just one more name in the list,
    // and of those two only "edge" matches a part of that name.
    if (parts == "all") {
        return part != "edge" && part != "water";
    }
    return std::ranges::count(Strings::Split(parts, ','), part) > 0;
}

float ZARN_EfkNC::ScaledCell() {
    return ZARN_FX::CellSize() * SC();
}

Quat ZARN_EfkNC::FaceRollZ(float degrees) {
    const Handle<Camera> camera = Camera::Main();
    const Quat face = camera ? LookRotation(camera->GetNode()->Forward()) : Quat();
    // The order matters: the roll is applied first, about the effect's own axis, and the result is
    // then turned to the camera's direction. Without a camera only the roll remains.
    return face * Euler(0, 0, degrees);
}

ZARN_EfkNC::Look ZARN_EfkNC::Facing(float cells) {
    return {.rotation = FaceRollZ(0), .scale = Vec3(cells * ScaledCell())};
}

ZARN_EfkNC::Look ZARN_EfkNC::Rolled(Vec2 towards, float cells) {
    return {.rotation = FaceRollZ(DegreesOf(towards)), .scale = Vec3(cells * ScaledCell())};
}

ZARN_EfkNC::Look ZARN_EfkNC::Stretched(Vec2 along, float cells) {
    constexpr float kShortest = 0.2f;
    Look look = Rolled(along, cells);
    // The width is the vector's own length, free of both `cells` and the scale option, so the
    // effect spans the real distance: {3, 4} gives 5. The other two axes keep the size in cells.
    look.scale.x = std::max(Length(along), kShortest);
    return look;
}

Handle<ParticlePlayer> ZARN_EfkNC::Play(const std::string& name, Vec3 at, const Look& look) {
    const std::string chosen = VariantOf(name);
    const Handle<ParticlePlayer> playing = ZARN_EfkLab::Play(
        ZARN_EfkLab::Load("NC/" + chosen),
        {.at = InFront(at), .rotation = look.rotation, .scale = look.scale, .order = kOverUnits});
    if (!playing) {
        return {};
    }
    const Handle<Camera> camera = Camera::Main();
    // Taken from the point as given, before it is moved forward. Without a camera it is 0,0, which
    // affects just the screenshots and the log.
    const Vec2 screen = camera ? camera->WorldToScreen(at) : Vec3(0.0f);
    EffectShots::ShotAfter(chosen, screen);
    // The load probe spawns impacts in bursts, and a log line for each would weigh on what it
    // measures.
    if (!ImpactProbe::On()) {
        Log::Info("[ZARN_EFKNC] PLAY {} t={:.3f} screen={},{} scale={:.2f}", chosen, Time::Now(),
                  RoundToInt(screen.x), RoundToInt(screen.y), look.scale.x);
    }
    return playing;
}

Vec3 ZARN_EfkNC::InFront(Vec3 point) {
    // `Play` and `MoveTo` both apply this, so give them the plain point, or it is shifted twice.
    // Code that sets a node's pose itself has to call it.
    return point - kForward;
}

void ZARN_EfkNC::MoveTo(Handle<ParticlePlayer> effect, Vec3 point) {
    if (effect) {
        // Changes the position alone; rotation and scale stay as `Play` set them.
        effect->GetNode()->SetPosition(InFront(point));
    }
}

void ZARN_EfkNC::Stop(Handle<ParticlePlayer> effect) {
    if (effect) {
        // Removes the node with its particles at once, unlike the player's own `Stop`, which
        // `BladeEffects` uses at the end of a swing.
        effect->GetNode()->Destroy();
    }
}

Vec3 ZARN_EfkNC::HandOf(Handle<ZARN_Char3D> figure, Vec3 fallback) {
    // The fallback serves two cases: no figure, and a rig that yields no right hand.
    return figure ? HeroAnchors(figure->Rig()).RightHandWorld().value_or(fallback) : fallback;
}

std::string ZARN_EfkNC::Stats() {
    return fmt::format("impact {} edge {} peel {} sk24hit {} water {} | inst {}", counts.Impacts,
                       counts.EdgeStarts, counts.Peels, counts.Sk24Hits, counts.Waters,
                       ZARN_EfkLab::Instances());
}

}  // namespace Orvessa::Keepwright
