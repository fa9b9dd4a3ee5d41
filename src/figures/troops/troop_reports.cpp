/*
 * Logs how the troop figures move, draw and fail, and takes square portraits of them. The counters
 * in troopStats and the speed sums of each motion are filled elsewhere while figures run; the
 * reports here read them, and LogPerformance also empties those it prints. A portrait takes two
 * steps: TakeSnapshot films the body with its room's camera, and CropToFigure cuts the picture
 * down to what shows.
 */
#include "figures/troops/troop_reports.hpp"

#include <algorithm>
#include <utility>

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "figures/hits/hit_status.hpp"
#include "figures/troops/troop_library.hpp"
#include "figures/troops/troop_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Bool;
using Format::Number;
using Format::Vector;

// Both quotas are shared by all figures, so a failure that returns every frame cannot flood the
// log.
LogQuota failureLines(5);
LogQuota fireLines(8);

PixelRect BoxOfFigure(const Bitmap& picture) {
    constexpr int kFaintestAlpha = 8;
    PixelRect box;
    for (int y = 0; y < picture.Height(); ++y) {
        for (int x = 0; x < picture.Width(); ++x) {
            // Pixels with an alpha of 8 or less count as background, so a faint haze does not
            // widen the box.
            if (picture.At(x, y).a > kFaintestAlpha) {
                const PixelRect pixel{.x = x, .y = y, .width = 1, .height = 1};
                box = box.IsEmpty() ? pixel : box.Union(pixel);
            }
        }
    }
    return box;
}

}  // namespace

void TroopStats::LogPerformance(int frames, int figures) {
    // Reading a total also empties it, so the next line covers only its own frames. 450 ms over
    // 300 frames print as 1.50.
    const auto perFrame = [frames](Duration& total) {
        return Format::Number(std::exchange(total, {}).count() / frames, "0.00");
    };
    Log::Info(
        "[NPC3D] ve {} / bo qua (ngoai man hinh) {} | PERF ms/khung: dong tac {} ve {} tong {} | "
        "{} linh",
        std::exchange(RenderedN, 0), std::exchange(SkippedN, 0), perFrame(TkEval),
        perFrame(TkRender), perFrame(TkAll), figures);
}

Bitmap TakeSnapshot(const TroopRoom& room, TroopBody& body, int side) {
    const Handle<Camera> camera = room.GetCamera();
    const int layer = body.Model()->Layer();
    // A model in the 3D world is on another layer, and an unseen one may be forced off, so both
    // are set for the camera. The layer is put back afterwards; the forced-off state is not. The
    // body must have a model.
    body.Model()->SetLayerOfTree(TroopLibrary::LAYER);
    body.SetForcedOff(false);

    const auto film =
        std::make_shared<RenderTexture>(side, side, RenderTextureOptions{.samples = 4});
    // The room's own film is put back after the render, because Picture() hands out whatever the
    // camera has as its target.
    const Ref<RenderTexture> ownFilm = std::exchange(camera->target, film);
    camera->Render();
    camera->target = ownFilm;

    body.Model()->SetLayerOfTree(layer);
    return film->ReadBack();
}

Bitmap CropToFigure(const Bitmap& picture) {
    constexpr float kMargin = 1.12f;
    const PixelRect box = BoxOfFigure(picture);
    if (box.width <= 1 || box.height <= 1) {
        return picture;
    }
    const int whole = picture.Width();
    // A box of 100 by 200 at (50, 20) in a picture of 256 gives a side of 224. Centred, it would
    // start at (-12, 8), and the clamp makes that (0, 8). Limiting the side to the whole picture
    // keeps the clamp's upper end from going below 0.
    const int side = std::min(RoundToInt(std::max(box.width, box.height) * kMargin), whole);
    const auto start = [&](int from, int length) {
        return Clamp(from + (length - side) / 2, 0, whole - side);
    };
    return picture.Cropped({.x = start(box.x, box.width),
                            .y = start(box.y, box.height),
                            .width = side,
                            .height = side});
}

std::string ZARN_Npc3D::SpeedReport() {
    float sum = 0;
    int samples = 0;
    for (const Handle<ZARN_Npc3D>& figure : All()) {
        sum += figure->Motion().speedSum;
        samples += figure->Motion().speedSamples;
    }
    if (samples < 1) {
        return "-";
    }
    // The mean is over frames, not figures: 300 frames at 2 m/s and 100 at 4 m/s give 2.50.
    return fmt::format("{} m/s ({} khung)", Number(sum / samples, "0.00"), samples);
}

void ZARN_Npc3D::RunSharedDuties() const {
    constexpr int kFramesBetweenReports = 300;
    ZARN_HitStatus::DemoTick();
    // The two reports come half a period apart, at phases 0 and 150. Each call in such a frame
    // logs again, so one figure a frame should make it.
    const int phase = Time::FrameCount() % kFramesBetweenReports;
    if (phase == 0) {
        const TroopAssets& assets = AssetsOf(kind);
        Log::Info("[NPC3D] toc do di chuyen TB {} | sai chay {} m, di {} m | tieng a {}",
                  SpeedReport(), Number(assets.strideRun, "0.00"),
                  Number(assets.strideWalk, "0.00"), troopStats.hurtN);
    } else if (phase == kFramesBetweenReports / 2 && !InWorld()) {
        // The period is also the divisor, since the totals were last emptied that many frames ago.
        troopStats.LogPerformance(kFramesBetweenReports, Count(All()));
    }
}

void ZARN_Npc3D::LogFire(Vec2 direction) const {
    if (!fireLines.Take()) {
        return;
    }
    const TroopHeading& heading = Motion().Heading();
    const Handle<Node> model = parts_->body.Model();
    Log::Info("[NPC3D] XE BAN {} world={} yaw={} -> muc tieu yaw {} | huong 2D {} | model fwd {}",
              kind, Bool(InWorld()), Number(heading.Yaw(), "0"),
              Number(heading.YawFor(direction, GetNode()->Position(), InWorld()), "0"),
              Vector(Normalized(direction)), model ? Vector(model->Forward()) : "-");
}

void ZARN_Npc3D::LogAtlasCell() const {
    // Of figures of one kind with ids 4, 7 and 9, all in cells, only 4 logs. The line reads the
    // card, so it is for figures outside the 3D world.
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
    Log::Info("[NPC3D] ATLAS R {} o {} quadVis {} room {} |{}", kind, parts_->room.Cell(),
              Bool(parts_->card->IsOnScreen()), Vector(WorldPos()), meshes);
}

void ZARN_Npc3D::LogFailure(const std::exception& failure) const {
    if (!failureLines.Take()) {
        return;
    }
    // The failure may come from a missing piece, so the line tells which ones exist. The parts
    // themselves must have been built, as they are read without a test.
    const auto has = [](const auto& part) { return Bool(static_cast<bool>(part)); };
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
