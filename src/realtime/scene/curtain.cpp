/*
 * Silences and hides the town while a room is open, and brings it back afterwards. MpCurtain notes
 * just the cameras and canvases that it switched off itself, so Lift leaves alone whatever was off
 * before. MpMusic notes each looping track with its position, stops it, plays the room's track and
 * later resumes the others.
 */
#include "realtime/scene/curtain.hpp"

#include "engine/scene/registry.hpp"
#include "launch/option.hpp"
#include "screens/hero/battle/room_results.hpp"
#include "services/audio/audio_bus.hpp"
#include "services/audio/music.hpp"
#include "services/resources/res.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

template <class... Parts>
bool HasAnyOf(const Handle<Node>& root) {
    // Inactive parts count as well, so a canvas whose message is hidden for now is still
    // recognised.
    return (... || bool(root->GetInTree<Parts>(Inactive::Include)));
}

/// The room itself uses them, or the connection does.
bool SpeaksAnywhere(const Handle<Canvas>& canvas) {
    // The search starts at the root of the tree, so a canvas is also spared for a part that sits
    // beside it.
    return HasAnyOf<ToastLine, ZARN_ResultBanner, ZARN_RewardNotice, MessageBox>(
        canvas->GetNode()->Root());
}

/// How loud a room's music is, of 1.
constexpr NumberOption MusicLevel{"-zarnmpmusic", 0.5f};

constexpr std::string_view kClip = "ZARN_MP/MP_BATTLE_BANGCHIEN";
/// A shorter clip that loops is a noise, and goes on.
constexpr float kShortestMusic = 20.0f;

bool IsMusic(const Handle<AudioSource>& source) {
    // The clip is tested before its length is asked for. A loop of exactly 20 seconds still counts
    // as noise.
    return source->IsPlaying() && source->Loops() && source->Clip() &&
           source->Clip()->Length() > kShortestMusic;
}

}  // namespace

void MpCurtain::HideCameras(Handle<Camera> ofRoom) {
    for (const Handle<Camera>& camera : FindAll<Camera>()) {
        // Cameras that are already off are passed over, so repeated calls do not note one twice
        // and Lift does not switch on what the town had off.
        if (camera != ofRoom && camera->Enabled()) {
            camera->SetEnabled(false);
            offCams_.push_back(camera);
        }
    }
}

void MpCurtain::HideCanvases(Handle<Node> ofRoom) {
    for (const Handle<Canvas>& canvas : FindAll<Canvas>()) {
        // Without a node for the room, no canvas counts as the room's own.
        const bool isOfRoom = ofRoom && canvas->GetNode()->IsInside(ofRoom);
        if (canvas->IsRoot() && canvas->Enabled() && !isOfRoom && !SpeaksAnywhere(canvas)) {
            canvas->SetEnabled(false);
            offCanvas_.push_back(canvas);
        }
    }
}

void MpCurtain::Lift() {
    for (const Handle<Camera>& camera : offCams_) {
        if (camera) {
            camera->SetEnabled(true);
        }
    }
    for (const Handle<Canvas>& canvas : offCanvas_) {
        if (canvas) {
            canvas->SetEnabled(true);
        }
    }
    // Once the lists are empty, a second Lift changes nothing and the next room starts afresh.
    offCams_.clear();
    offCanvas_.clear();
}

void MpMusic::StartMusic(Handle<Node> node) {
    // This comes before the room's own source is added, which would otherwise be found and stopped
    // too. It also comes before the test for muting, so a muted run still stops the town's music.
    for (const Handle<AudioSource>& source : FindAll<AudioSource>()) {
        if (IsMusic(source)) {
            pausedMusic_.push_back({.source = source, .position = source->Position()});
            source->Stop();
        }
    }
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
            if (paused.source->GetNode()->Get<ZARN_Music>()) {
                paused.source->SetVolume(0);  // it fades in by itself
            }
            paused.source->Seek(paused.position);
            paused.source->Play();
        }
    }
    // Forgotten once resumed, or another StopMusic would throw the tracks back to their old
    // positions.
    pausedMusic_.clear();
}

}  // namespace Orvessa::Keepwright
