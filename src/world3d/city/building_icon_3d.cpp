/*
 * Supplies one sprite for each building kind and model stage. Icon asks KitLibrary for the stage
 * and looks in the cache; on a miss it tries Painted, then Render. Render places the model in a
 * studio kept for this purpose, photographs it with the studio's own camera and light, and clears
 * up before it returns. The studio and the cache are shared by all calls, so one picture must be
 * finished and its model gone before the next begins.
 */
#include "world3d/city/building_icon_3d.hpp"

#include <map>

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "engine/render/light.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "services/resources/res.hpp"
#include "world3d/city/kit_library.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Takes a painted picture where there is one.
constexpr OnUnlessZero UsesPaintings{"-zarniconpaint"};

constexpr Vec3 STAGE{-9000, 0, -9000};
// The projection is orthographic, so the distance does not change the size in the picture. It only
// has to keep the whole model between the near and far planes, 0.1 and 400.
constexpr float kCameraDistance = 150;
constexpr float kMargin = 1.06f;

std::map<std::pair<Data::BuildingID, std::string>, Ref<Sprite>> cache;  ///< failures too
LogQuota logs(30);

/// Far from everything, with a camera and a light that are off between pictures.
struct Studio {
    Handle<Node> stage;
    Handle<Camera> cam;
    Handle<Light> key;
};

const Studio& TheStudio() {
    static Studio studio;
    if (studio.stage) {
        return studio;
    }
    // The camera sees and the light reaches this layer alone, which keeps the world out of the
    // picture and the studio's light off the world.
    const LayerMask layers = LayerBit(ZARN_BuildingIcon3D::LAYER);
    studio.stage = Node::Create("~ZARN_Icon3D");
    studio.stage->SetPosition(STAGE);
    studio.stage->KeepAcrossScenes();

    studio.cam = Node::Create("cam", studio.stage)->Add<Camera>();
    // It stays off: Photograph calls Render by hand when a picture is wanted.
    studio.cam->SetEnabled(false);
    studio.cam->orthographic = true;
    // Alpha 0 leaves the surroundings transparent, but the colour still blends into the smoothed
    // edges.
    studio.cam->background = {0.32f, 0.28f, 0.22f, 0};
    studio.cam->layers = layers;
    studio.cam->nearPlane = 0.1f;
    studio.cam->farPlane = 400;

    studio.key = AddDirectionalLight(
        "key", studio.stage, {.color = {1, 0.95f, 0.86f}, .intensity = 1.05f, .layers = layers});
    studio.key->SetEnabled(false);
    return studio;
}

/// The world's camera is aimed by its matrix alone.
Quat ViewRotation() {
    const Handle<Camera> world = ZARN_World3D::Cam3();
    // Icons show the side that the town shows. Until the world's camera has a view of its own, a
    // fixed angle stands in.
    return world && world->explicitView ? LookRotation(world->View().forward) : Euler(32, 45, 0);
}

Bitmap Photograph(const Studio& studio, const Bounds& box) {
    const Quat rotation = ViewRotation();
    // Turned into the camera's axes, the box's x and y are what the picture must hold. A cube with
    // sides of 2, seen at a yaw of 45 degrees, has a half width of 1.41, not 1.
    const Vec3 half = box.Transformed(glm::mat4_cast(Inverse(rotation))).extents;
    studio.cam->GetNode()->SetRotation(rotation);
    studio.cam->GetNode()->SetPosition(box.center - rotation * kForward * kCameraDistance);
    // The picture is square, so the larger half decides; 1.41 becomes 1.5 with the margin.
    studio.cam->orthographicSize = std::max(half.x, half.y) * kMargin;
    // Tied to the camera's yaw, so that the shading falls alike from whatever side the town is
    // seen.
    studio.key->GetNode()->SetRotation(Euler(48, EulerAngles(rotation).y - 35, 0));

    constexpr int kSide = ZARN_BuildingIcon3D::PX;
    studio.cam->target = RenderTexture::Temporary(kSide, kSide, {.samples = 4});
    // Left on, with the target still set, when this returns: ZARN_BuildingIcon3D::Render resets
    // both.
    studio.key->SetEnabled(true);
    studio.cam->Render();
    return studio.cam->target->ReadBack();
}

Ref<Sprite> WholeSprite(Ref<Texture> texture, std::string name) {
    auto sprite = std::make_shared<Sprite>(std::move(texture));
    sprite->SetName(std::move(name));
    return sprite;
}

Ref<Sprite> IconOf(Handle<Node> model, const std::string& name) {
    model->SetLayerOfTree(ZARN_BuildingIcon3D::LAYER);
    const std::optional<Bounds> box = ShownBounds(model);
    // A model with nothing to show has no box to frame, and so gets no icon.
    if (!box) {
        return nullptr;
    }
    auto texture =
        std::make_shared<Texture>(Photograph(TheStudio(), *box), Sampling{.mipmaps = true});
    texture->SetName(name);
    return WholeSprite(std::move(texture), name);
}

/// The stage's own name, then those of the stages below it, then the bare asset.
std::vector<std::string> PictureNames(const std::string& stage) {
    std::vector<std::string> names{Strings::Replace(stage, ":", "-")};
    // "W_FARM_L3" gives "W_FARM_L3", "W_FARM_L2", "W_FARM_L1" and "W_FARM", in that order. Without
    // a number after the mark, only the first name is tried.
    const std::size_t mark = stage.rfind("_L");
    const bool marked = mark != std::string::npos && mark > 0;
    if (const std::optional<int> level =
            marked ? Parse::Int(stage.substr(mark + 2)) : std::nullopt) {
        const std::string asset = stage.substr(0, mark);
        for (int lower = *level - 1; lower >= 1; --lower) {
            names.push_back(fmt::format("{}_L{}", asset, lower));
        }
        names.push_back(asset);
    }
    return names;
}

}  // namespace

Ref<Sprite> ZARN_BuildingIcon3D::Icon(Data::BuildingID kind, int level) {
    // With the option off nothing is cached, and the caller gets null just as for a kind without a
    // model.
    const std::optional<std::string> stage =
        On() ? KitLibrary::IconStage(kind, level) : std::nullopt;
    if (!stage) {
        return nullptr;
    }
    // Levels that share a stage share the entry. A null result stays in it, so a failed picture is
    // not tried again at each call.
    const auto [entry, isNew] = cache.try_emplace({kind, *stage});
    if (isNew) {
        const Ref<Sprite> painted = Painted(*stage);
        entry->second = painted ? painted : Render(kind, level, *stage);
    }
    return entry->second;
}

Ref<Sprite> ZARN_BuildingIcon3D::Painted(const std::string& stage) {
    if (!UsesPaintings()) {
        return nullptr;
    }
    // A painting of a lower stage wins over a rendering of the right one.
    for (const std::string& name : PictureNames(stage)) {
        if (Ref<Texture> picture = ZARN_Res::Load<Texture>("ZARN_BUILDING_ICON/" + name)) {
            return WholeSprite(std::move(picture), "ICONP_" + stage);
        }
    }
    return nullptr;
}

Ref<Sprite> ZARN_BuildingIcon3D::Render(Data::BuildingID kind, int level,
                                        const std::string& stage) {
    const float started = Time::Real();
    const Studio& studio = TheStudio();
    // Declared outside the try block, so that it can still be destroyed when taking the picture
    // throws.
    Handle<Node> model;
    Ref<Sprite> icon;
    try {
        model = KitLibrary::IconModel(kind, level, studio.stage);
        icon = model ? IconOf(model, "ICON3D_" + stage) : nullptr;
    } catch (const std::exception& error) {
        Log::Warning("[ICON3D] loi {}: {}", Data::ToString(kind), error.what());
    }

    // Reached after an exception too, so a failure cannot leave the light burning or the target
    // held.
    studio.key->SetEnabled(false);
    studio.cam->target = nullptr;
    if (model) {
        // At once, not at the end of the frame: another icon rendered in the same frame would have
        // this model in its picture.
        model->DestroyNow();
    }
    // The quota is asked only after a success, so failures do not use it up.
    if (icon && logs.Take()) {
        Log::Info("[ICON3D] {} cap {} -> {} | {} ms", Data::ToString(kind), level, stage,
                  Format::Number((Time::Real() - started) * 1000, "0"));
    }
    return icon;
}

}  // namespace Orvessa::Keepwright
