/*
 * Turns a blade's recent samples into a mesh that is filled anew. AgeTrail drops outdated samples,
 * SmoothTrail puts curved rows between the rest, and a RibbonBuilder writes the vertices of such
 * rows and joins neighbouring rows with triangles. The builder appends to whatever the mesh holds,
 * so ClearRibbon has to come before it when the old strip should go.
 */
#include "engine/render/ribbon_builder.hpp"

#include <algorithm>

namespace Orvessa {

// The cubic is nested, so u is multiplied in step by step. At u = 0 the result is `from`; at u = 1
// the three terms add up to 2 * to, which the half turns into `to`, so neighbouring pieces meet at
// the samples.
Vec3 CR(Vec3 before, Vec3 from, Vec3 to, Vec3 after, float u) {
    // Relative to `from`: a hero's room lies so far out that sums of its points lose centimetres.
    before -= from;
    to -= from;
    after -= from;
    const Vec3 linear = to - before;
    const Vec3 square = 2.0f * before + 4.0f * to - after;
    const Vec3 cubic = after - before - 3.0f * to;
    return from + 0.5f * u * (linear + u * (square + u * cubic));
}

std::vector<TrailRow> SmoothTrail(std::span<const TrailSample> samples, int steps) {
    std::vector<TrailRow> rows;
    // Without samples this is -1 and the loop makes no rows. Three samples with 4 steps give
    // lastRow = 8, hence 9 rows; row 6 has i = 1 and u = 0.5. `steps` must be positive.
    const int newest = Count(samples) - 1;
    const auto at = [&](int index) -> const TrailSample& {
        return samples[Clamp(index, 0, newest)];
    };
    const int lastRow = newest * steps;
    for (int row = 0; row <= lastRow; ++row) {
        const int i = row / steps;
        const float u = static_cast<float>(row % steps) / static_cast<float>(steps);
        const TrailSample between{
            .tip = CR(at(i - 1).tip, at(i).tip, at(i + 1).tip, at(i + 2).tip, u),
            .inner = CR(at(i - 1).inner, at(i).inner, at(i + 1).inner, at(i + 2).inner, u),
            .age = Lerp(at(i).age, at(i + 1).age, u),
            .strength = Lerp(at(i).strength, at(i + 1).strength, u),
            .life = at(i).life};
        const float along = lastRow > 0 ? static_cast<float>(row) / static_cast<float>(lastRow) : 1;
        rows.push_back({between, i, along});
    }
    return rows;
}

void AgeTrail(std::vector<TrailSample>& samples, float seconds) {
    for (TrailSample& sample : samples) {
        sample.age += seconds;
    }
    std::erase_if(samples, [](const TrailSample& sample) { return sample.age > sample.life; });
}

void RibbonBuilder::Row(std::initializer_list<RibbonVertex> across) {
    for (const RibbonVertex& vertex : across) {
        mesh_.positions.push_back(vertex.at);
        mesh_.colors.push_back(vertex.color);
        mesh_.uvs.push_back(vertex.uv);
    }
    // Counts this builder's own rows, so its first row is not joined to a strip already in the
    // mesh.
    if (++rows_ > 1) {
        JoinLastRows(Count(across));
    }
}

void RibbonBuilder::JoinLastRows(std::uint32_t width) {
    std::vector<std::uint32_t>& indices = mesh_.indices;
    // With width 2 and 6 positions, first is 2 and the triangles are 2, 4, 3 and 3, 4, 5. That
    // needs the last two rows to lie at the very end of the mesh.
    const std::uint32_t first = Count(mesh_.positions) - 2 * width;
    for (std::uint32_t older = first; older + 1 < first + width; ++older) {
        const std::uint32_t newer = older + width;
        indices.insert(indices.end(), {older, newer, older + 1, older + 1, newer, newer + 1});
        if (sides_ == RibbonSides::Both) {
            indices.insert(indices.end(), {older, older + 1, newer, older + 1, newer + 1, newer});
        }
    }
}

Handle<MeshRenderer> MakeRibbon(const RibbonPlace& place, Ref<Material> material) {
    const Handle<Node> node = Node::Create(place.name, place.parent);
    node->SetLayer(place.layer);
    node->SetPosition(Vec3(0));
    node->SetRotation(Quat());
    return node->Add<MeshRenderer>(std::make_shared<Mesh>(MeshData(), place.name),
                                   std::move(material));
}

MeshData& ClearRibbon(MeshRenderer& ribbon) {
    MeshData& mesh = ribbon.mesh->Edit();
    mesh.Clear();
    return mesh;
}

}  // namespace Orvessa
