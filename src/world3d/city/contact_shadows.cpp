/*
 * Lays a flat, textured quad on the ground for each tracked building and for ground props of the
 * listed kinds. BlobsOf gathers them in cells, AddBlob turns them into corners through the city's
 * grid, and BuildShadows hangs the joined mesh below `cityRoot`. Buildings come from `lives`, so
 * they must be tracked first. Without the shadow material nothing is built or counted.
 */
#include "world3d/city/contact_shadows.hpp"

#include "core/log.hpp"
#include "services/resources/res.hpp"
#include "world3d/city/city_parts.hpp"
#include "world3d/city/ground_props.hpp"

namespace Orvessa::Keepwright {
namespace {

// Lifts the quads just off the ground, so that the two surfaces do not flicker through each other.
constexpr float kAboveGround = 0.015f;

// Sizes are in cells. A prop of a kind not listed here gets no blob.
const std::map<std::string, float> kPropSizes = {
    {"tree", 2.2f}, {"bush", 1.1f}, {"rock", 0.9f}, {"stone", 0.55f}};

/// In cells.
struct Blob {
    Vec2 foot;
    float shift = 0;  ///< of its middle along the shadows' direction
    float length = 0;
    float width = 0;
};

std::vector<Blob> BlobsOf(const City& city) {
    std::vector<Blob> blobs;
    for (const Live& live : city.lives) {
        const CellRect& foot = live.s.foot;
        // The long side lies along the shadows however the building is turned: a footprint of 4 by
        // 2 gives a blob 6.2 long and 2.7 wide, shifted by 0.88.
        blobs.push_back({.foot = foot.Center(),
                         .shift = 0.22f * foot.LongSide(),
                         .length = 1.55f * foot.LongSide(),
                         .width = 1.35f * foot.ShortSide()});
    }
    for (const GroundProp& prop : FindGroundProps().value_or(std::vector<GroundProp>())) {
        if (kPropSizes.contains(prop.kind)) {
            const float size = kPropSizes.at(prop.kind);
            blobs.push_back({.foot = prop.cell,
                             .shift = 0.35f * size,
                             .length = 1.5f * size,
                             .width = 0.9f * size});
        }
    }
    return blobs;
}

void AddBlob(MeshData& mesh, const City& city, const Blob& blob) {
    const Vec2 along = Normalized(ShadowDir);
    // A quarter turn from `along`. With both of unit length, the blob's length and width come out
    // as given.
    const Vec2 across(-along.y, along.x);
    const auto first = static_cast<std::uint32_t>(mesh.positions.size());
    for (const Vec2 uv : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)}) {
        const Vec2 corner = blob.foot + ShadowDir * blob.shift +
                            along * blob.length * (uv.x - 0.5f) +
                            across * blob.width * (uv.y - 0.5f);
        mesh.positions.push_back(city.PointOf(corner) + kUp * kAboveGround);
        mesh.uvs.push_back(uv);
    }
    mesh.AddQuad(first, first + 1, first + 2, first + 3);
}

}  // namespace

Ref<Material> ShadowMat() {
    // Kept between calls once it is made. A failed load is not remembered, so the next call tries
    // again.
    static Ref<Material> _shadowMat;
    if (_shadowMat) {
        return _shadowMat;
    }
    if (const Ref<Shader> shader = ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_ContactShadow")) {
        _shadowMat = std::make_shared<Material>(shader, "W3D_CONTACT");
        _shadowMat->SetMainTexture(ZARN_Res::Load<Texture>("ZARN_World3D/w3d_contact"));
        _shadowMat->SetColor("_Shade", {0.42f, 0.40f, 0.36f});
        _shadowMat->SetFloat("_Strength", 0.85f);
    }
    return _shadowMat;
}

void BuildShadows(City& city) {
    const Ref<Material> material = ShadowMat();
    if (!material) {
        return;
    }
    MeshData mesh;
    for (const Blob& blob : BlobsOf(city)) {
        AddBlob(mesh, city, blob);
        ++city.counts.StatShadowBlobs;
    }
    AddCityMesh("~W3D_shadows", city.cityRoot,
                std::make_shared<Mesh>(std::move(mesh), "w3d_shadows"), material);
    Log::Info("[W3DCITY] bong tiep xuc: {} vet, huong {}", city.counts.StatShadowBlobs,
              Format::Vector(ShadowDir));
}

}  // namespace Orvessa::Keepwright
