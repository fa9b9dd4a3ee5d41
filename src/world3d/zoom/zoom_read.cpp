#include "world3d/zoom/zoom_read.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "stage/stage.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/zoom/name_tags.hpp"
#include "world3d/zoom/team_rings.hpp"

namespace Orvessa::Keepwright {
namespace {

/// See `ZARN_CamZoom::Min`. One that is too small does not count.
constexpr NumberOption AskedMinZoom{"-zarnzoommin"};

/// See `ZARN_ZoomRead::Far`, which always lies beyond `Near`.
constexpr NumberOption AskedFar{"-zarnzoomfar", 7.5f};

constexpr float kUsualMinZoom = 2.5f;
constexpr float kLeastMinZoom = 0.5f;
constexpr float kLeastSpan = 0.5f;
constexpr float kFarGrowth = 0.3f;
constexpr float kLeastLoggedK = 0.01f;

}  // namespace

float ZARN_CamZoom::Min() {
    const float asked = AskedMinZoom();
    return asked > kLeastMinZoom ? asked : kUsualMinZoom;
}

struct ZARN_ZoomRead::Parts {
    const float nearZoom = Near();
    const float farZoom = Far();
    TeamRings rings{};
    NameTags tags{};
    Periodic logT{.seconds = 10};
};

ZARN_ZoomRead::ZARN_ZoomRead() : parts_(std::make_unique<Parts>()) {}
ZARN_ZoomRead::~ZARN_ZoomRead() = default;

float ZARN_ZoomRead::Far() {
    return std::max(AskedFar(), Near() + kLeastSpan);
}

float ZARN_ZoomRead::UnitK() {
    // While it is off there is no instance, and `K` stays 0.
    return 1 + kFarGrowth * K;
}

void ZARN_ZoomRead::Ensure() {
    if (inst || !On()) {
        return;
    }
    inst = CreatePersistent<ZARN_ZoomRead>("~ZARN_ZoomRead");
    Log::Info(
        "[ZOOMREAD] bat: gan {} -> xa {} | linh x1.3 + vong phe + nhan nha | "
        "cham 2 lan = bo cuc / can canh",
        Format::Number(Near(), "0.0"), Format::Number(Far(), "0.0"));
}

void ZARN_ZoomRead::Track(Handle<Node> unit, int side, float radius) {
    if (unit && On()) {
        Ensure();
        inst->parts_->rings.Track({.unit = unit, .side = side, .radius = radius});
    }
}

int ZARN_ZoomRead::ExecutionOrder() const {
    // Tags are placed through the 3D camera, once that has moved.
    return ZARN_World3D::kExecutionOrder + 1;
}

void ZARN_ZoomRead::LateUpdate() {
    const Handle<Camera> main = Camera::Main();
    const float zoom = main && main->orthographic ? main->orthographicSize : 0;
    K = SmoothStep(0, 1, InverseLerp(parts_->nearZoom, parts_->farZoom, zoom));

    const bool inBattle = Stage::IsShowing(Stage::View::Battle);
    const bool show = ZARN_World3D::IsUp() && (inBattle || Stage::IsShowing(Stage::View::Home));
    const int rings = parts_->rings.Show(GetNode(), show ? K : 0, UnitK());
    const int tags = parts_->tags.Show(GetNode(), show ? ZARN_World3D::Cam3() : nullptr, inBattle);

    if (K > kLeastLoggedK && parts_->logT.IsDue(Time::Unscaled())) {
        Log::Info("[ZOOMREAD] zoom {} K {} | vong {} | nhan {}{}", Format::Number(zoom, "0.00"),
                  Format::Number(K, "0.00"), rings, tags, inBattle ? " (tran)" : " (nha)");
    }
}

}  // namespace Orvessa::Keepwright
