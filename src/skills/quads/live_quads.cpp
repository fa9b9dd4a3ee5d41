#include "skills/quads/live_quads.hpp"

#include <algorithm>
#include <stdexcept>

#include "skills/quads/atlas_sheet.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

std::vector<Fx> fxs;  ///< sorted by id
int lastId = 0;

Fx* Find(int id) {
    const auto found = std::ranges::lower_bound(fxs, id, {}, &Fx::id);
    return found != fxs.end() && found->id == id ? &*found : nullptr;
}

}  // namespace

QuadRef::operator bool() const {
    return Find(id_) != nullptr;
}

Fx* QuadRef::operator->() const {
    if (Fx* quad = Find(id_)) {
        return quad;
    }
    throw std::logic_error("this quad has faded away");
}

QuadRef LiveQuads::Add(FK kind, const Picture& picture, const QuadLook& look) {
    AtlasSheet* sheet = AtlasSheet::Of(*picture.atlas);
    const float life = look.life();
    if (sheet == nullptr || life <= 0) {
        return {};
    }
    fxs.push_back({.id = ++lastId,
                   .k = kind,
                   .sheet = sheet,
                   .picture = picture,
                   .p = look.at,
                   .v = look.v,
                   .d = look.d,
                   .c = look.color,
                   .life = life,
                   .s0 = look.size.from(),
                   .s1 = look.size.to(),
                   .rot = look.rot(),
                   .spin = look.spin(),
                   .len = look.len,
                   .fin = look.fin,
                   .hold = look.hold,
                   .floor = look.floor,
                   .fbFps = look.fps,
                   .fbT0 = picture.IsFilm() ? Random::Shared().Value() : 0,
                   .alpha = picture.atlas->covers.value_or(look.alpha),
                   .grav = look.grav,
                   .flipX = look.flipX});
    return QuadRef(lastId);
}

void LiveQuads::Tick(float seconds) {
    for (Fx& quad : fxs) {
        quad.t += seconds;
    }
    std::erase_if(fxs, [](const Fx& quad) { return quad.life <= quad.t; });
    for (Fx& quad : fxs) {
        quad.Move(seconds);
    }
}

void LiveQuads::Clear() {
    fxs.clear();
}

bool LiveQuads::AnyAboveGround() {
    return !fxs.empty() && (!GroundOn() || std::ranges::any_of(fxs, [](const Fx& quad) {
        return quad.k != FK::GROUND;
    }));
}

const std::vector<Fx>& LiveQuads::All() {
    return fxs;
}

}  // namespace Orvessa::Keepwright::Skills
