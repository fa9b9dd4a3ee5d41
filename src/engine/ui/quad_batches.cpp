#include "engine/ui/quad_batches.hpp"

#include <algorithm>

#include "engine/scene/time.hpp"

namespace Orvessa {
namespace {

/// How many batches a run may sink past; it bounds the cost of a screen with many textures.
constexpr std::size_t kLookBack = 32;

Rect ExtentOf(std::span<const Vertex> vertices) {
    Vec2 min = vertices.front().position;
    Vec2 max = min;
    for (const Vertex& vertex : vertices) {
        min = glm::min(min, Vec2(vertex.position));
        max = glm::max(max, Vec2(vertex.position));
    }
    return Rect::Between(min, max);
}

bool SameBrush(const ScreenBrush& a, const ScreenBrush& b) {
    return a.material == b.material && a.texture == b.texture && a.clip == b.clip;
}

bool Touches(const QuadBatches::Batch& batch, const Rect& extent) {
    const auto overlaps = [&](const Rect& run) { return run.Overlaps(extent); };
    // The latest runs are the likeliest to lie under a new one.
    return overlaps(batch.extent) && std::any_of(batch.runs.rbegin(), batch.runs.rend(), overlaps);
}

/// Of a picture that is copied to the shared page.
constexpr int kMostPixels = 160 * 128;
/// A full page is not emptied sooner than this after the last time.
constexpr float kSecondsBetweenRenewals = 10;

bool IsSmallAndPlain(const Texture& picture) {
    return picture.IsFromFile() && TexturePage::Suits(picture) &&
           picture.Width() * picture.Height() <= kMostPixels;
}

}  // namespace

void QuadBatches::Add(const ScreenBrush& brush, std::span<const Vertex> vertices) {
    if (vertices.empty()) {
        return;
    }
    const Rect whole = ExtentOf(vertices);
    const Rect extent = brush.clip ? whole.Intersection(*brush.clip) : whole;
    if (extent.IsEmpty()) {
        return;
    }
    Batch& batch = BatchFor(brush, extent);
    batch.vertices.insert(batch.vertices.end(), vertices.begin(), vertices.end());
    batch.extent = batch.runs.empty() ? extent : batch.extent.Union(extent);
    batch.runs.push_back(extent);
}

void QuadBatches::Clear() {
    for (Batch& batch : std::span(batches_).first(used_)) {
        batch.brush = {};
        batch.vertices.clear();
        batch.runs.clear();
    }
    used_ = 0;
}

QuadBatches::Batch& QuadBatches::BatchFor(const ScreenBrush& brush, const Rect& extent) {
    std::size_t place = used_;
    for (; place > 0 && used_ - place < kLookBack; --place) {
        Batch& batch = batches_[place - 1];
        if (SameBrush(batch.brush, brush)) {
            return batch;
        }
        if (Touches(batch, extent)) {
            break;
        }
    }
    if (used_ == batches_.size()) {
        batches_.emplace_back();
    }
    // As early as it may be, so that what is painted over it can still join the later ones.
    const auto batches = std::span(batches_).first(++used_).subspan(place);
    std::ranges::rotate(batches, batches.end() - 1);
    batches.front().brush = brush;
    return batches.front();
}

PicturePage& PicturePage::Shared() {
    static PicturePage page;
    return page;
}

void PicturePage::Renew() {
    if (page_.IsFull() && std::abs(Time::Unscaled() - renewedAt_) > kSecondsBetweenRenewals) {
        *this = {};
        renewedAt_ = Time::Unscaled();
    }
}

void PicturePage::Redirect(ScreenBrush& brush, std::span<Vertex> vertices) {
    if ((brush.material && brush.material != Material::DefaultUi()) ||
        (brush.texture && !IsSmallAndPlain(*brush.texture))) {
        return;
    }
    const std::optional<Rect> place = PlaceOf(brush.texture ? *brush.texture : *Texture::White());
    if (!place) {
        return;
    }
    if (!brush.texture) {
        TexturePage::MoveToCenter(*place, vertices);
    } else if (!TexturePage::MoveTo(*place, vertices)) {
        return;
    }
    brush.material = nullptr;
    brush.texture = page_.GetTexture();
}

std::optional<Rect> PicturePage::PlaceOf(const Texture& picture) {
    const auto [known, isNew] = places_.try_emplace(picture.Id());
    if (isNew) {
        known->second = page_.Add(picture.Pixels());
    }
    return known->second;
}

}  // namespace Orvessa
