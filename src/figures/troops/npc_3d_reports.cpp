// The part of `ZARN_Npc3D` that writes to the log.
#include <algorithm>

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "figures/statuses/hit_status.hpp"
#include "figures/troops/npc_3d_parts.hpp"
#include "figures/troops/troop_stats.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Bool;
using Format::Number;
using Format::Vector;

constexpr int kFramesBetweenReports = 300;

LogQuota failureLines(5);
LogQuota fireLines(8);

}  // namespace

// Sums are pooled before dividing, so a figure that moved for longer weighs more. With 20 over 10
// samples and 30 over 30, the result is 50 / 40 = 1.25, not the 1.5 that averaging the two figures
// would give.
std::string ZARN_Npc3D::SpeedReport() {
    float sum = 0;
    int samples = 0;
    for (const Handle<ZARN_Npc3D>& figure : All()) {
        sum += figure->Motion().speedSum;
        samples += figure->Motion().speedSamples;
    }
    // Nobody has moved yet, or there are no figures; this also avoids dividing by zero.
    if (samples < 1) {
        return "-";
    }
    return fmt::format("{} m/s ({} khung)", Number(sum / samples, "0.00"), samples);
}

// Called each frame by the oldest figure. The strides it logs are those of its own kind, while the
// speed covers all.
void ZARN_Npc3D::RunSharedDuties() const {
    ZARN_HitStatus::DemoTick();
    // The two reports are half a period apart: speed at frames 0, 300 and 600, performance at 150
    // and 450.
    const int phase = Time::FrameCount() % kFramesBetweenReports;
    if (phase == 0) {
        const TroopAssets& assets = AssetsOf(kind);
        Log::Info("[NPC3D] toc do di chuyen TB {} | sai chay {} m, di {} m | tieng a {}",
                  SpeedReport(), Number(assets.strideRun, "0.00"),
                  Number(assets.strideWalk, "0.00"), troopStats.hurtN);
    } else if (phase == kFramesBetweenReports / 2 && !InWorld()) {
        troopStats.LogPerformance(kFramesBetweenReports, Count(All()));
    }
}

void ZARN_Npc3D::LogFire(Vec2 direction) const {
    // Asked first, so that nothing is worked out or formatted once the quota is spent.
    if (!fireLines.Take()) {
        return;
    }
    const TroopHeading& heading = Motion().Heading();
    const Handle<Node> model = parts_->body.Model();
    // Sets the present yaw beside the one that the target calls for, so the log shows how far the
    // vehicle has yet to turn.
    Log::Info("[NPC3D] XE BAN {} world={} yaw={} -> muc tieu yaw {} | huong 2D {} | model fwd {}",
              kind, Bool(InWorld()), Number(heading.Yaw(), "0"),
              Number(heading.YawFor(direction, GetNode()->Position(), InWorld()), "0"),
              Vector(Normalized(direction)), model ? Vector(model->Forward()) : "-");
}

void ZARN_Npc3D::LogAtlasCell() const {
    // A figure gives way to a living one of its kind with a lower id, but only if that one has a
    // cell. If 3 has none and 7 has one, 7 reports; otherwise the kind would go unreported.
    const bool isFirstOfKind = std::ranges::none_of(All(), [this](const auto& other) {
        return other->kind == kind && other.Id() < Id() && other->parts_->room.Cell() >= 0;
    });
    if (!isFirstOfKind) {
        return;
    }
    std::string meshes;
    for (const Handle<Renderer>& mesh : BodyRenderers()) {
        const Bounds bounds = mesh->WorldBounds();
        meshes += fmt::format(" {} en={} off={} vis={} b={}/{};", mesh->GetNode()->Name(),
                              Bool(mesh->Enabled()), Bool(mesh->forcedOff), Bool(mesh->IsVisible()),
                              Vector(bounds.center, "0.0"), Vector(bounds.Size(), "0.0"));
    }
    // Draw is the caller, and it runs only for figures with a card, so the card is read without a
    // check.
    Log::Info("[NPC3D] ATLAS R {} o {} quadVis {} room {} |{}", kind, parts_->room.Cell(),
              Bool(parts_->card->IsOnScreen()), Vector(WorldPos()), meshes);
}

void ZARN_Npc3D::LogFailure(const std::exception& failure) const {
    if (!failureLines.Take()) {
        return;
    }
    const auto has = [](const auto& part) { return Bool(static_cast<bool>(part)); };
    // Looks among the node's children by name, so it tells what is really there and not what the
    // parts believe.
    const auto hasChild = [&](std::string_view name) { return has(GetNode()->Find(name)); };
    Log::Error(
        "[NPC3D] LOI Tick {} o {} corpse {} model {} quad {} rends {} shadow {} driver {} cam {} "
        "RT {} | {}",
        kind, parts_->room.Cell(), Bool(Motion().IsDead()), has(parts_->body.Model()),
        hasChild("~ZARN_Npc3DQuad"), Bool(!BodyRenderers().empty()), hasChild("~ZARN_Npc3DShadow"),
        has(driver), has(parts_->room.GetCamera()), has(parts_->room.Picture().texture),
        failure.what());
}

}  // namespace Orvessa::Keepwright
