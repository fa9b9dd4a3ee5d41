/*
 * Swaps the music that already plays for a room's own looping clip, and later brings the former
 * back where it left off. Starting notes the position of each source that it stops, and stopping
 * seeks there before it plays them again, so the two calls belong together as a pair.
 */
#include "realtime/scene/music.hpp"

#include "engine/scene/registry.hpp"
#include "launch/option.hpp"
#include "services/audio/audio_bus.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

/// How loud a room's music is, of 1.
constexpr NumberOption MusicLevel{"-zarnmpmusic", 0.5f};

constexpr std::string_view kClip = "ZARN_MP/MP_BATTLE_BANGCHIEN";
/// A shorter clip that loops is a noise, and goes on.
constexpr float kShortestMusic = 20.0f;

bool IsMusic(const Handle<AudioSource>& source) {
    return source->IsPlaying() && source->Loops() && source->Clip() &&
           source->Clip()->Length() > kShortestMusic;
}

}  // namespace

void MpMusic::StartMusic(Handle<Node> node) {
    // This runs before the room's own source is added, or that one would be stopped and listed
    // too.
    for (const Handle<AudioSource>& source : FindAll<AudioSource>()) {
        if (IsMusic(source)) {
            pausedMusic_.push_back({.source = source, .position = source->Position()});
            source->Stop();
        }
    }
    // A muted run still stops the other music, and StopMusic still brings it back.
    if (TestRun::IsMuted()) {
        return;
    }
    if (const Ref<AudioClip> clip = ZARN_Res::Load<AudioClip>(kClip)) {
        music_ = node->Add<AudioSource>();
        music_->SetClip(clip);
        music_->SetLoop(true);
        ZARN_AudioBus::Track(music_, ZarnBus::Music, MusicLevel());
        music_->Play();
    }
}

void MpMusic::StopMusic() {
    if (music_) {
        music_->Stop();
    }
    for (const Paused& paused : pausedMusic_) {
        if (paused.source) {
            paused.source->Seek(paused.position);
            paused.source->Play();
        }
    }
    pausedMusic_.clear();
}

}  // namespace Orvessa::Keepwright
