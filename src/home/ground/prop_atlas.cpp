/*
 * Turns the props' description and atlas picture into sprites sorted by kind, then shows props
 * made from them, either as a node each or together in one mesh. LoadProps reads both resources
 * and hands each frame to Add, after which Pick gives a random sprite of a kind. A prop's position
 * is its foot: Add puts the sprite's pivot there, so the scaling and mirroring in ScaleOf leave
 * the foot where it was. The order of kNames ties a kind to its name and to its list of sprites.
 */
#include "home/ground/prop_atlas.hpp"

#include <algorithm>

#include "core/log.hpp"
#include "data/json.hpp"
#include "engine/assets/text_asset.hpp"
#include "services/resources/res.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {
namespace {

// In the order of PropKind, since NameOf indexes it by kind and Add uses a name's position as the
// index into byKind_.
constexpr std::string_view kNames[] = {"tree", "bush", "rock", "tuft", "flower", "stone"};
constexpr Color kTreeTint{0.92f, 0.94f, 0.9f, 1};

/// The world size of one unit of a prop's sprite.
float PropScale() {
    return ZARN_TempArt::WorldPerPx() * FrameSet::kPixelsPerUnit * 0.95f;
}

Vec2 ScaleOf(const Prop& prop) {
    return Vec2(prop.flip ? -1 : 1, 1) * prop.scale * PropScale();
}

std::optional<PJson> ReadDescription() {
    const Ref<TextAsset> file = ZARN_Res::Load<TextAsset>("ZARN_VS/vs_props");
    try {
        return file ? std::optional(Data::FromJson<PJson>(file->text)) : std::nullopt;
    } catch (const Data::RecordError&) {
        return std::nullopt;
    }
}

}  // namespace

std::string_view NameOf(PropKind kind) {
    return kNames[static_cast<int>(kind)];
}

std::optional<PropKind> ChooseProp(float draw, std::initializer_list<PropOdds> odds) {
    for (const PropOdds& each : odds) {
        if (draw < each.below) {
            return each.kind;
        }
    }
    return std::nullopt;
}

// Keeps clear of the cell's edges: draws from 0 to 1 land between 0.15 and 0.85 of its width.
Vec2 CellPos(const CellLayout& cells, Int2 cell, Random& random) {
    constexpr float kJitter = 0.7f;
    const Vec2 draws{random.Value(), random.Value()};
    return cells.ToWorld(Vec2(cell) + 0.5f + (draws - 0.5f) * kJitter);
}

void AddStandingProp(Handle<Node> root, std::string_view prefix, const Prop& prop, int bias) {
    const Handle<Node> node = Node::Create(std::string(prefix).append(NameOf(prop.kind)), root);
    node->SetLocalPose({prop.foot, 0.0f}, Quat(), {ScaleOf(prop), 1.0f});
    const auto picture = node->Add<SpriteRenderer>(prop.sprite);
    picture->sortingOrder = ZARN_TempArt::Order(prop.foot.y, bias);
    picture->color = prop.kind == PropKind::Tree ? kTreeTint : kWhite;
}

MeshData FlatMesh(std::vector<Prop> props) {
    std::ranges::stable_sort(props, std::greater(), [](const Prop& prop) { return prop.foot.y; });
    MeshData mesh;
    for (const Prop& prop : props) {
        const Rect area = prop.sprite->LocalRect();
        const Rect uv = prop.sprite->UvRect();
        const Vec2 scale = ScaleOf(prop);
        const std::uint32_t first = mesh.positions.size();
        for (const Vec2 corner : {Vec2(0, 0), {0, 1}, {1, 1}, {1, 0}}) {
            mesh.positions.emplace_back(prop.foot + (area.Min() + area.Size() * corner) * scale, 0);
            mesh.uvs.push_back(uv.Min() + uv.Size() * corner);
        }
        mesh.AddQuad(first, first + 1, first + 2, first + 3);
    }
    return mesh;
}

std::optional<PropAtlas> PropAtlas::LoadProps(std::string_view logTag) {
    const std::optional<PJson> description = ReadDescription();
    PropAtlas props;
    // The picture is set before any frame is added, as Add measures the frames against it.
    props.atlas = ZARN_Res::Load<Texture>("ZARN_VS/vs_props_atlas");
    if (!description || !props.atlas) {
        Log::Warning("{} thieu vs_props", logTag);
        return std::nullopt;
    }
    for (const PFrame& frame : description->frames) {
        props.Add(frame);
    }
    return props;
}

void PropAtlas::Add(const PFrame& frame) {
    const auto* name = std::ranges::find(kNames, frame.cat);
    // Comparing w with what is left of the width, not x + w with the whole, keeps huge values from
    // overflowing. In an atlas 256 wide, a frame at x 200 may be up to 56 wide.
    const bool fits = frame.x >= 0 && frame.y >= 0 && frame.w > 0 && frame.h > 0 &&
                      frame.w <= atlas->Width() - frame.x && frame.h <= atlas->Height() - frame.y;
    if (name == std::end(kNames) || !fits) {
        return;
    }
    // Frames count their rows from the top, the sprite's rect from the bottom: in an atlas 1024
    // high, y 100 and h 200 give 724.
    const Vec2 corner(frame.x, atlas->Height() - frame.y - frame.h);
    const SpriteOptions options{
        .rect = Rect::Between(corner, corner + Vec2(frame.w, frame.h)),
        .pivot = {0.5f, Clamp01(1 - static_cast<float>(frame.footY) / frame.h)}};
    byKind_[name - kNames].push_back(std::make_shared<Sprite>(atlas, options));
}

Ref<Sprite> PropAtlas::Pick(PropKind kind, Random& random) const {
    const std::vector<Ref<Sprite>>& sprites = byKind_[static_cast<int>(kind)];
    return sprites.empty() ? nullptr : sprites[random.Range(0, Count(sprites))];
}

}  // namespace Orvessa::Keepwright
