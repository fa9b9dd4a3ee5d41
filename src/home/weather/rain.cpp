/*
 * Draws rain in one of two ways and runs the lightning and thunder that go with it. Rain::Fall
 * chooses on each call: with an active town it keeps two emitters there, drops and ground rings,
 * and otherwise one emitter hung from the camera and refitted to its view. Storm::Begin sets the
 * time of the first strike; after that Tick fires strikes, which queue thunder, and plays the
 * queued entries once game time reaches them. Rain::Stop ends the emitters and does not touch the
 * storm's timer or queue.
 */
#include "home/weather/rain.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/random.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/render/camera.hpp"
#include "engine/scene/time.hpp"
#include "home/ambient/town_space.hpp"
#include "home/weather/weather_life.hpp"
#include "launch/option.hpp"
#include "services/audio/audio_bus.hpp"
#include "services/audio/music.hpp"
#include "services/audio/sfx.hpp"
#include "world3d/fire/building_burn.hpp"
#include "world3d/post.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {

// ---- Rain

namespace {

/// Drops a second over the whole town.
constexpr NumberOption DropRate{"-zarnrainrate", 650};

/// With soft ends. It is hardly a pixel wide, so nearly all of its width counts.
float Streak(Vec2 point) {
    // Full out to |x| = 2/3, then down to 0 at the edge: at 0.8 it is 3 - 2.4 = 0.6. Along y the
    // cosine fades from the middle to both ends.
    return std::cos(point.y * kPi / 2) * Clamp01(3 - 3 * std::abs(point.x));
}

float Ring(Vec2 point) {
    // Brightest at a radius of 0.75 and gone 1/9 to either side, so the ring lies between about
    // 0.64 and 0.86 and does not touch the picture's border.
    return Clamp01(1 - 9 * std::abs(Length(point) - 0.75f));
}

// Leaves out the strip's size, the velocity and the drop size. Fall has Fit write them before it
// calls Play.
Handle<ParticleSystem> BuildRain(const Camera& camera) {
    constexpr int kBeforeTown = 29000;
    const auto node = Node::Create("~ZARN_Rain", camera.GetNode());
    node->SetLocalPosition({0, 0, 5});
    const ParticleEffect effect{
        .loops = true,
        .capacity = 1500,
        .space = ParticleSpace::Local,
        .emission = {.perSecond = 800},
        .shape = {.kind = ShapeKind::Box},
        .start = {.life = 0.55f, .color = Color{0.82f, 0.87f, 0.95f, 0.32f}},
        .look = {.form = ParticleForm::Stretched, .velocityScale = 0.05f, .lengthScale = 2.5f}};
    const auto drops = node->Add<ParticleSystem>(effect, Material::DefaultSprite());
    drops->sortingOrder = kBeforeTown;
    return drops;
}

/// The rain comes from a strip above the view, and is as large in every zoom.
void Fit(ParticleEffect& effect, const Camera& camera) {
    const float height = 2 * camera.orthographicSize;
    const float width = height * camera.Aspect();
    // In view heights a second. Without wind the drops slant to the left, which is why the strip
    // sits a tenth of the width to the right. They fall 1.87 to 2.2 heights a second for 0.55 s,
    // so about 1.03 to 1.21 heights from a start 0.6 above the middle, and die near the lower edge
    // at -0.5.
    const float aside = height * (0.3f * ZARN_BuildingBurn::Wind().x - 0.264f);
    effect.shape.size = {1.2f * width, 0.1f, 0};
    effect.shape.position = {0.1f * width, 0.6f * height, 0};
    effect.motion.velocity = {Vec3(aside, -2.2f * height, 0), Vec3(aside, -1.87f * height, 0)};
    effect.start.size = {0.0015f * height, 0.0025f * height};
}

Handle<ParticleSystem> BuildRain3D() {
    constexpr float kCells = 56;
    constexpr float kHeight = 9;
    static const Ref<Material> material =
        LifeMaterials::Picture("RAIN3D", PaintAlpha({8, 64}, Streak));
    const float side = TownSpace::Length(kCells);
    // The wind is read once, when the emitter is built, so a later change does not reach rain that
    // is already falling; Fit, in contrast, reads it on each call.
    const Vec3 drift = ZARN_BuildingBurn::Wind() * 2.5f;
    // At 13 to 15 m a second a life of 0.65 s covers 8.45 to 9.75 m, about the 9 m the drops start
    // at. The default rate keeps some 420 alive (650 × 0.65); the capacity would be reached near
    // 7700 a second.
    const ParticleEffect effect{.loops = true,
                                .capacity = 5000,
                                .emission = {.perSecond = DropRate()},
                                .shape = {.kind = ShapeKind::Box, .size = {side, 0.1f, side}},
                                .start = {.life = 0.65f,
                                          .size = {0.028f, 0.042f},
                                          .height = Between(0.32f, 0.5f),
                                          .color = Color{0.85f, 0.9f, 1, 0.6f}},
                                .motion = {.velocity = {drift - kUp * 15.0f, drift - kUp * 13.0f}}};
    Log::Info("[WEATHER] mua 3D: {} hat/s tren {} m", DropRate(), Format::Number(side, "0"));
    return TownSpace::Emit("~ZARN_Rain3D", TownSpace::Root(),
                           TownSpace::At(TownSpace::kMiddle, kHeight), effect, material);
}

Handle<ParticleSystem> BuildSplash() {
    constexpr float kCells = 52;
    constexpr float kHeight = 0.04f;
    static const Ref<Material> splashM =
        LifeMaterials::Picture("RAIN_SPLASH", PaintAlpha(Int2(64), Ring));
    const float side = TownSpace::Length(kCells);
    // About 42 rings live at once (120 × 0.35). One that starts with size 0.2 spreads from 0.06 to
    // 0.28 while it fades out.
    const ParticleEffect effect{
        .loops = true,
        .capacity = 400,
        .emission = {.perSecond = 120},
        .shape = {.kind = ShapeKind::Box, .size = {side, 0.01f, side}},
        .start = {.life = 0.35f, .size = {0.12f, 0.22f}, .color = Color{0.88f, 0.93f, 1, 0.55f}},
        .overLife = {.color = {.alpha = Curve::Linear(0.9f, 0)}, .size = Curve::Linear(0.3f, 1.4f)},
        .look = {.form = ParticleForm::Flat}};
    Log::Info("[WEATHER] giot mua bat tren dat");
    return TownSpace::Emit("~ZARN_RainSplash", TownSpace::Root(),
                           TownSpace::At(TownSpace::kMiddle, kHeight), effect, splashM);
}

void End(Handle<ParticleSystem>& particles) {
    if (particles) {
        HideAndDestroy(particles->GetNode());
    }
    // Fall takes an empty handle as the sign to build again. Together with the test above, this
    // also lets Stop be called repeatedly.
    particles = {};
}

}  // namespace

void Rain::Fall() {
    const Handle<Node> town = TownSpace::Root();
    if (town && town->ActiveInHierarchy()) {
        End(rain);
        // The splash stands for both town emitters: they are built together here and ended
        // together in Stop, so testing one is enough.
        if (!splash) {
            splash = BuildSplash();
            rain3d = BuildRain3D();
        }
        return;
    }
    const Handle<Camera> camera = Camera::Main();
    if (camera) {
        rain = rain ? rain : BuildRain(*camera);
        // Runs on each call, not just after building, so the strip follows changes of zoom, aspect
        // and wind.
        Fit(rain->effect, *camera);
        rain->Play();
    }
}

void Rain::Stop() {
    End(rain);
    End(rain3d);
    End(splash);
}

// ---- Storm

namespace {

constexpr Color kLightning{0.85f, 0.9f, 1};

}  // namespace

// Also drops thunder left from an earlier spell. Until this is called boltT is 0, so a Tick would
// strike at once.
void Storm::Begin() {
    boltT = Time::Now() + RandomBetween(4, 8);
    thunderQ.clear();
}

void Storm::Tick(Handle<Node> host) {
    if (Time::Now() >= boltT) {
        Strike();
    }
    // The predicate does the work: it plays each due entry once and then has it erased. The whole
    // queue is searched because entries need not be in order of time. Sound must not add to
    // thunderQ, as the vector is being rearranged while it runs.
    std::erase_if(thunderQ, [host](const Thunder& thunder) {
        const bool isDue = Time::Now() >= thunder.due;
        if (isDue) {
            Sound(thunder, host);
        }
        return isDue;
    });
}

void Storm::Strike() {
    const float now = Time::Now();
    const bool isNear = Random::Shared().Chance(0.2f);
    boltT = now + RandomBetween(9, 18);
    ZARN_Post::Flash(kLightning, isNear ? 0.2f : 0.08f);
    // Half of the near strikes, so one in ten of all, flash again 0.12 s later. The entry keeps
    // pitch 0, which Sound takes as the mark for a flash.
    if (isNear && Random::Shared().Chance(0.5f)) {
        thunderQ.push_back({.due = now + 0.12f});
    }
    // Near thunder follows its flash almost at once, far thunder up to 2.5 s later.
    const float delay = isNear ? RandomBetween(0.1f, 0.35f) : RandomBetween(0.6f, 2.5f);
    thunderQ.push_back({.due = now + delay, .isNear = isNear, .pitch = RandomBetween(0.85f, 1.1f)});
}

void Storm::Sound(const Thunder& thunder, Handle<Node> host) {
    // Returning here also keeps a pitch of 0 out of the division at the end.
    if (thunder.pitch <= 0) {
        ZARN_Post::Flash(kLightning, 0.12f);
        return;
    }
    const Ref<AudioClip> clip =
        AmbientSound::Clip(thunder.isNear ? "thunder_near_01" : "thunder_far_01");
    // Checked before the ducking, so the music is not lowered for a clap that cannot be heard.
    if (!clip) {
        return;
    }
    if (thunder.isNear) {
        ZARN_MusicDuck::Duck(2.2f, /*depth=*/0.4f);
    }
    const float volume = thunder.isNear ? RandomBetween(0.55f, 0.7f) : RandomBetween(0.18f, 0.35f);
    const auto source = host->Add<AudioSource>();
    source->SetClip(clip);
    source->SetPitch(thunder.pitch);
    source->SetVolume(volume * ZARN_AudioBus::V(ZarnBus::Ambience));
    source->Play();
    // Pitch changes the playing time: 4 s at pitch 0.85 last about 4.7 s. The extra 0.2 s keeps
    // the source until the clip has ended. Each clap has a source of its own, so claps can
    // overlap.
    source->DestroyAfter(clip->Length() / thunder.pitch + 0.2f);
}

}  // namespace Orvessa::Keepwright
