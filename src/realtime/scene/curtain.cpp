#include "realtime/scene/curtain.hpp"

#include "engine/scene/registry.hpp"
#include "screens/hero/battle/room_results.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

template <class... Parts>
bool HasAnyOf(const Handle<Node>& root) {
    return (... || bool(root->GetInTree<Parts>(Inactive::Include)));
}

/// The room itself uses them, or the connection does.
bool SpeaksAnywhere(const Handle<Canvas>& canvas) {
    return HasAnyOf<ToastLine, ZARN_ResultBanner, ZARN_RewardNotice, MessageBox>(
        canvas->GetNode()->Root());
}

}  // namespace

void MpCurtain::HideCameras(Handle<Camera> ofRoom) {
    for (const Handle<Camera>& camera : FindAll<Camera>()) {
        if (camera != ofRoom && camera->Enabled()) {
            camera->SetEnabled(false);
            offCams_.push_back(camera);
        }
    }
}

void MpCurtain::HideCanvases(Handle<Node> ofRoom) {
    for (const Handle<Canvas>& canvas : FindAll<Canvas>()) {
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
    offCams_.clear();
    offCanvas_.clear();
}

}  // namespace Orvessa::Keepwright
