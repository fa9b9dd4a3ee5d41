#include "engine/render/record/effect_page.hpp"

#include <algorithm>
#include <utility>

#include "core/numbers.hpp"

namespace Orvessa {
namespace {

constexpr int kSide = 768;
constexpr int kLongestPicture = kSide / 2;

bool IsWhite(InstanceId picture) {
    return picture == Texture::White()->Id();
}

bool IsSmallAndPlain(const Texture& picture) {
    return TexturePage::Suits(picture) &&
           std::max(picture.Width(), picture.Height()) <= kLongestPicture;
}

bool DrawAlike(const Material& one, const Material& other) {
    // The cast compares only the properties, so shader and keywords need their own tests.
    return one.GetShader() == other.GetShader() && one.KeywordBits() == other.KeywordBits() &&
           static_cast<const Properties&>(one) == other;
}

}  // namespace

EffectPage& EffectPage::Shared() {
    static EffectPage page;
    return page;
}

EffectPage::EffectPage() : page_("EffectPage", kSide) {}

void EffectPage::Admit(const Material& material) {
    // Until there are effects to share with, plain sprites need no page.
    for (const Material* admitted : {&std::as_const(*Material::DefaultSprite()), &material}) {
        const Ref<Texture> own = admitted->MainTexture();
        const Texture& picture = own ? *own : *Texture::White();
        // The default sprite comes round on each call, but Place and StandInFor then find their
        // earlier entries and add nothing.
        if (Place(picture)) {
            materials_[admitted->Id()] = {.picture = picture.Id(),
                                          .standIn = StandInFor(*admitted)};
        }
    }
}

const Ref<Material>* EffectPage::Redirect(const Material& material, const Texture* picture,
                                          std::span<Vertex> vertices) const {
    const auto admitted = materials_.find(material.Id());
    if (admitted == materials_.end()) {
        return nullptr;
    }
    const auto place = places_.find(picture ? picture->Id() : admitted->second.picture);
    if (place == places_.end()) {
        return nullptr;
    }
    // White looks the same at any coordinates, so this branch cannot refuse as MoveTo can.
    if (IsWhite(place->first)) {
        TexturePage::MoveToCenter(place->second, vertices);
    } else if (!TexturePage::MoveTo(place->second, vertices)) {
        return nullptr;
    }
    // Points into a vector that Admit may grow, so it must not be kept past the next Admit.
    return &standIns_[admitted->second.standIn];
}

bool EffectPage::Place(const Texture& picture) {
    if (places_.contains(picture.Id())) {
        return true;
    }
    if (!IsWhite(picture.Id()) && !IsSmallAndPlain(picture)) {
        return false;
    }
    // With no room left this is empty, and the material goes on drawing with its own texture.
    const std::optional<Rect> place = page_.Add(picture.Pixels());
    if (place) {
        places_.emplace(picture.Id(), *place);
    }
    return place.has_value();
}

int EffectPage::StandInFor(const Material& material) {
    const Ref<Material> standIn = material.Clone();
    standIn->SetName("EffectPage");
    // Set before the comparison, so that differing pictures do not keep two materials apart.
    standIn->SetMainTexture(page_.GetTexture());
    for (int i = 0; i < Count(standIns_); ++i) {
        if (DrawAlike(*standIns_[i], *standIn)) {
            return i;
        }
    }
    standIns_.push_back(standIn);
    return Count(standIns_) - 1;
}

}  // namespace Orvessa
