/*
 * Builds the lab's corner of the world around the origin O and removes it again, with the log and
 * the moving components that it uses. Char and Static hang their nodes under the root and note
 * them in spawned; Src makes free nodes that survive a scene change, advance in their own Update
 * and destroy themselves when over. Clear therefore has two ways to find things: the spawned list,
 * and a search by type for the sources.
 */
#include "devtools/effect_lab/lab_stage.hpp"

#include "core/clock.hpp"
#include "core/log.hpp"
#include "effects/playback/pool.hpp"
#include "effects/vfx.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/canvas.hpp"
#include "sprites/beauty_raw.hpp"
#include "sprites/dir_sprite.hpp"
#include "ui/art.hpp"

namespace Orvessa::Keepwright {
namespace {

float SheetScale() {
    return ZARN_TempArt::WorldPerPx() * FrameSet::kPixelsPerUnit;
}

}  // namespace

bool LabLog::Open(const std::filesystem::path& file) {
    std::error_code ignored;
    // An error here needs no check of its own, since the file then fails to open and Open returns
    // false.
    std::filesystem::create_directories(file.parent_path(), ignored);
    log.open(file);
    return log.is_open();
}

void LabLog::Write(std::string_view text) {
    Log::Info("[ZARN_VFXLAB] {}", text);
    if (log.is_open()) {
        // Flushed line by line, so that the file is complete up to the last line if the program
        // dies.
        log << Clock::Now().Format("HH:mm:ss.fff") << "  " << text << '\n' << std::flush;
    }
}

void LabSrc::Update() {
    t += Time::Delta();
    if (travel > 0) {
        GetNode()->SetPosition(glm::mix(from, to, Clamp01(t / travel)));
    }
    const int frame = FloorToInt(t * LabStage::kSheetFrameRate);
    if (IsOver(frame)) {
        GetNode()->Destroy();
        return;
    }
    if (const int index = frame % a->fpd + a->fpd * dir; InRange(index, a->frames)) {
        sr->sprite = a->frames[index];
    }
    sr->sortingOrder = ZARN_TempArt::Order(GetNode()->Position().y, bias);
}

// A travelling effect ends on arrival, whatever loop says, and wraps its frames on the way. One
// that stays and does not loop ends after a single pass: 9 frames at 18 a second last half a
// second.
bool LabSrc::IsOver(int frame) const {
    return travel > 0 ? t >= travel : !loop && frame >= a->fpd;
}

void LabWalker::Update() {
    GetNode()->SetPosition(GetNode()->Position() + vel * Time::Delta());
}

LabStage::LabStage(Handle<Node> root, LabLog& log) : root_(root), log_(log), CH(ZARN_Vfx::CharH()) {
    root_->SetPosition(O);
    cam = Node::Create("~ZARN_VFX_LAB_CAM", root_)->Add<Camera>();
    cam->orthographic = true;
    cam->depth = 100;
    cam->background = {0.16f, 0.2f, 0.16f};
    cam->nearPlane = 0.1f;
    cam->farPlane = 100;
    SetCam({0, 0.95f}, 1.9f);
    Ground();
}

void LabStage::SetCam(Vec2 local, float halfHeight) {
    constexpr float kDistance = 10;
    // Figures stand at z 0 and the ground at z 5, so they are 10 and 15 units away, between the
    // near and far planes.
    cam->GetNode()->SetPosition(O + Vec3(local, -kDistance));
    cam->orthographicSize = halfHeight;
}

void LabStage::Ground() {
    constexpr float kWidth = 16;
    const Ref<Sprite> picture = ZARN_Art::S("zarn_ground");
    const auto ground = Node::Create("ground", root_)->Add<SpriteRenderer>(picture);
    ground->sortingOrder = -32000;
    if (picture) {
        const float scale = kWidth / picture->Size().x;
        ground->GetNode()->SetLocalScale({scale, scale, 1});
    }
    ground->GetNode()->SetPosition(O + Vec3(0, 1, 5));
}

void LabStage::DisableOthers() {
    // Works on what exists at the time of the call; cameras and canvases made later stay as they
    // are.
    for (const Handle<Camera>& camera : FindAll<Camera>()) {
        camera->SetEnabled(camera == cam);
    }
    for (const Handle<Canvas>& canvas : FindAll<Canvas>()) {
        if (canvas->Space() == CanvasSpace::Overlay) {
            canvas->SetEnabled(false);
        }
    }
}

Handle<ZARN_VfxHost> LabStage::Char(const LabFigure& figure) {
    const Handle<Node> node = Node::Create("host_" + std::string(figure.visual), root_);
    node->SetPosition(O + Vec3(figure.at, 0));
    spawned.push_back(node);
    if (const auto driver =
            ZARN_DirSprite::Attach(node, std::string(figure.visual), figure.scale)) {
        // FaceScreen gets a direction, not a place: from (-2, 0.1) to (1.6, 0) it is (3.6, -0.1).
        driver->FaceScreen(figure.facing - figure.at);
        driver->SetLoop(figure.loop);
    } else {
        log_.L("THIEU HINH {}", figure.visual);
    }
    const Handle<ZARN_VfxHost> host = ZARN_VfxHost::Of(node);
    // A figure at scale 1.1 gets 1.05 times CH, and one at scale 1 gets about 0.95 times.
    host->height = CH * figure.scale / 1.1f * 1.05f;
    return host;
}

Handle<Node> LabStage::Static(std::string_view visual, Vec2 at) {
    const Handle<Node> node = Node::Create("bld_" + std::string(visual), root_);
    node->SetPosition(O + Vec3(at, 0));
    spawned.push_back(node);
    const auto frames = ZARN_TempArt::Load(visual, SpriteAction::kStand);
    if (frames && !frames->frames.empty()) {
        const auto picture = node->Add<SpriteRenderer>(frames->frames.front());
        picture->sortingOrder = ZARN_TempArt::Order(node->Position().y);
        node->SetLocalScale({SheetScale(), SheetScale(), 1});
    }
    return node;
}

Handle<LabSrc> LabStage::Src(const LabSheet& sheet) {
    const auto frames = ZARN_TempArt::Load(sheet.visual, sheet.action);
    if (!frames) {
        log_.L("THIEU nguon {}_{}", sheet.visual, sheet.action);
        return {};
    }
    const Handle<Node> node = Node::Create(fmt::format("src_{}_{}", sheet.visual, sheet.action));
    // The game may come from its start screen to the town meanwhile.
    node->KeepAcrossScenes();
    node->SetPosition(sheet.at);
    node->SetLocalScale({SheetScale(), SheetScale(), 1});

    const Handle<LabSrc> source = node->Add<LabSrc>();
    source->a = frames;
    source->sr = node->Add<SpriteRenderer>();
    source->sr->SetMaterial(ZARN_TempArt::Additive());
    // The component still ages and moves while its picture is switched off, so the timing stays
    // the same.
    source->sr->SetEnabled(!ZARN_BeautyRaw::On());
    source->loop = sheet.loop;
    source->from = sheet.at;
    source->to = sheet.moveTo.value_or(sheet.at);
    source->travel = sheet.travel;
    source->bias = sheet.bias;
    if (frames->dirs >= 2) {
        // A negative result of DirN falls back to row 0, which a set with one direction uses too.
        source->dir = std::max(ZARN_TempArt::DirN(Vec2(sheet.direction), frames->dirs), 0);
    }
    return source;
}

void LabStage::Clear() {
    ZARN_VfxPool::ReleaseAll();
    for (const Handle<LabSrc>& source : FindAll<LabSrc>()) {
        source->GetNode()->Destroy();
    }
    // The list is emptied before the nodes go, and a node that has gone already is passed over.
    for (const Handle<Node>& node : std::exchange(spawned, {})) {
        if (node) {
            node->Destroy();
        }
    }
}

float LabStage::SrcSpeed(float pixelsPerFrame) {
    // 40 pixels a frame make 720 pixels a second, which WorldPerPx then turns into world units.
    return pixelsPerFrame * kSheetFrameRate * ZARN_TempArt::WorldPerPx();
}

void LabStage::Anim(Handle<ZARN_VfxHost> host, std::string_view action) {
    if (host && host->dir) {
        host->dir->PlayOnce(action);
    }
}

void LabStage::Tint(Handle<ZARN_VfxHost> host, Color color) {
    if (host && host->body) {
        host->body->color = color;
    }
}

}  // namespace Orvessa::Keepwright
