/*
 * Decides when a troop makes a sound and thins out the sounds of a whole army. Follow watches the
 * action and the gait each frame, while Strike and Hurt answer single events. All of them pass
 * through Sfx, which drops what should not be heard and lowers the volume in war. What is left
 * goes to the one Chorus, which holds the limits, the loaded clips and the audio source that
 * troops share.
 */
#include "figures/troops/troop_voice.hpp"

#include <map>
#include <set>

#include "core/format.hpp"
#include "core/random.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "figures/troops/troop_reports.hpp"
#include "services/audio/audio_bus.hpp"
#include "services/audio/audio_mix.hpp"
#include "services/resources/res.hpp"
#include "sprites/beauty_raw.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {

struct TroopVoice::AttackSound {
    float delay = 0;   ///< seconds into the clip
    std::string name;  ///< without its number
    int variants = 1;
    float volume = 0.38f;
    std::string fallback{};
    bool waitsForKind = true;  ///< silent when its kind has just sounded
};

namespace {

const std::string kFolder = "ZARN_SFX2/";
constexpr float kKindGap = 0.6f;
constexpr float kWindowSeconds = 0.1f;
constexpr int kSoundsInWindow = 3;
constexpr float kWarVolume = 0.55f;

/// What the voices of all troops share. It lives on a node, beside the source that plays them.
class Chorus : public Component {
public:
    // Makes the shared object at the first call, and again whenever the handle no longer points to
    // one.
    static Chorus& Get() {
        static Handle<Chorus> instance;
        if (!instance) {
            instance = CreatePersistent<Chorus>("~ZARN_Npc3DSfx");
        }
        return *instance;
    }

    // Asking also books: a yes at 10.0 s keeps the kind silent until 10.6 s, even if the sound is
    // then dropped further on. A new kind starts at 0 and is free at once.
    bool KindSfxFree(const std::string& sound) {
        float& freeAt = freeAt_[sound];
        const bool isFree = Time::Now() >= freeAt;
        if (isFree) {
            freeAt = Time::Now() + kKindGap;
        }
        return isFree;
    }

    // The place in the window is taken before the clip is looked up, so a sound without a clip
    // uses one up too.
    void Play(const std::string& name, float volume, const std::string& fallback) {
        if (!HasRoom()) {
            return;
        }
        const bool fallsBack = !ClipNamed(name) && !fallback.empty();
        const std::string& played = fallsBack ? fallback : name;
        const Ref<AudioClip> clip = ClipNamed(played);
        // Each requested name is logged once, with the length of the clip that stands in for it if
        // its own is absent.
        if (reported_.insert(name).second) {
            Log::Info("[NPC3D] SFX {} {}", name,
                      clip ? "OK " + Format::Number(clip->Length(), "0.00") + "s" : "THIEU");
        }
        if (!clip) {
            return;
        }
        troopStats.hurtN += name.starts_with("vo_hurt") ? 1 : 0;
        volume *= ZARN_AudioBus::V(ZarnBus::Combat);
        GetNode()->GetOrAdd<AudioSource>()->PlayOneShot(clip, volume);
        ZARN_AudioMix::Trace(kFolder + played, volume, 1);
    }

private:
    bool HasRoom() {
        // The window opens with a request, not on a fixed beat. If it opens at 5.00 s, requests at
        // 5.02 and 5.05 still play, one at 5.08 is dropped, and one at 5.11 opens the next window.
        if (Time::Now() - windowStart_ > kWindowSeconds) {
            windowStart_ = Time::Now();
            soundsInWindow_ = 0;
        }
        return ++soundsInWindow_ <= kSoundsInWindow;
    }

    Ref<AudioClip> ClipNamed(const std::string& name) {
        // A failed load is kept as an empty entry, so a missing clip is not searched for again at
        // every request.
        const auto [clip, isNew] = clips_.try_emplace(name);
        if (isNew) {
            clip->second = ZARN_Res::Load<AudioClip>(kFolder + name);
        }
        return clip->second;
    }

    std::map<std::string, float> freeAt_;
    std::map<std::string, Ref<AudioClip>> clips_;
    std::set<std::string> reported_;
    float windowStart_ = 0;
    int soundsInWindow_ = 0;
};

// Numbers start at 1 and have two digits: six variants give _01 to _06, and a single variant gives
// _01.
std::string AnyOf(std::string_view name, int variants) {
    return fmt::format("{}_{:02}", name, Random::Shared().Range(1, variants + 1));
}

}  // namespace

// Keeps a reference to the body, which must therefore outlive the voice.
TroopVoice::TroopVoice(const std::string& kind, const TroopBody& body)
    : body_(body), gallops_(kind == "KYBINH") {
    // Static because attack_ points into it for the life of the voice. Fields that an entry leaves
    // out keep the defaults of AttackSound.
    static const OrderedMap<std::string, AttackSound> AtkSfx{
        {"DAITUONG", {.delay = 0.45f, .name = "dt_swing"}},
        {"KYBINH", {.delay = 0.15f, .name = "kb_neigh"}},
        {"THICHKHACH", {.delay = 0.30f, .name = "tk_slash"}},
        {"THUONG", {.delay = 0.50f, .name = "tb_thrust"}},
        {"THUATSI", {.delay = 0.25f, .name = "ts_cast"}},
        {"PHATHANH", {.delay = 0.50f, .name = "pt_smash"}},
        {"KHIENBINH", {.delay = 0.35f, .name = "kh_bash"}},
        {"YSU", {.delay = 0.40f, .name = "ys_heal"}},
        {"NOTHU",
         {.delay = 0.25f, .name = "nt_crossbow", .volume = 0.42f, .fallback = "bow_release_01"}},
        {"ARCHER",
         {.delay = ARCHER_RELEASE_S,
          .name = "bow_release",
          .variants = 6,
          .volume = 0.55f,
          .waitsForKind = false}},
    };
    attack_ = AtkSfx.Find(kind);
}

void TroopVoice::Follow(TroopAction& action, bool isMoving) {
    // The release is tested first, because KindSfxFree books the kind whenever it says yes. The
    // other way round, frames without a release would use up the gap and silence the attack.
    if (attack_ && action.Release(attack_->delay) &&
        (!attack_->waitsForKind || Chorus::Get().KindSfxFree(attack_->name))) {
        Sfx(AnyOf(attack_->name, attack_->variants), attack_->volume, attack_->fallback);
    }
    if (gallops_ && isMoving && Time::Now() > nextGallop_) {
        // The next time is drawn before the chance, so a gallop that loses the toss also waits 2.5
        // to 4 s instead of trying again in the next frame.
        nextGallop_ = Time::Now() + Random::Shared().Range(2.5f, 4.0f);
        if (Random::Shared().Chance(0.5f)) {
            Sfx("kb_gallop_01", 0.35f);
        }
    }
}

void TroopVoice::Strike() const {
    Sfx("xx_ram_hit_01", 0.7f, "tv_hammer_slam_01");
}

void TroopVoice::Hurt() const {
    if (Random::Shared().Chance(0.5f)) {
        Sfx(AnyOf("sl_impact_body", 4), 0.45f);
    }
}

void TroopVoice::Sfx(const std::string& name, float volume, const std::string& fallback) const {
    // Visibility counts only in the 3D world; elsewhere a figure is heard whether or not its body
    // is visible.
    const bool isOutOfView = Stage::room.inWorld && !body_.IsVisible();
    if ((ZARN_BeautyRaw::On() && !ZARN_BeautyRaw::Audio()) || isOutOfView) {
        return;
    }
    // War lowers the volume before the combat bus does: 0.38 becomes 0.209.
    Chorus::Get().Play(name, Stage::room.isWar ? volume * kWarVolume : volume, fallback);
}

}  // namespace Orvessa::Keepwright
