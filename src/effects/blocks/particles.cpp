/*
 * Builds a particle system whose colour and size over life come from a look, then feeds it births
 * that the caller places one by one. VfxRate decides how many births a frame owes: the caller adds
 * to it, then calls Take until it comes back empty.
 */
#include "effects/blocks/particles.hpp"

namespace Orvessa::Keepwright {

VfxParticles::VfxParticles(Handle<Node> parent, const VfxParticlesLook& look, std::string name) {
    const ParticleEffect effect{
        .capacity = look.max,
        .motion = {.gravity = look.gravity, .drag = std::max(look.drag, 0.0f)},
        .overLife = {.color = VfxU::Grad(look.fade),
                     .size = VfxU::Curve({0, look.size.birth, 1, look.size.death})},
        .look = {.form = look.stretch ? ParticleForm::Stretched : ParticleForm::Billboard,
                 .velocityScale = 0.06f,
                 .lengthScale = 1.2f,
                 .maxScreenShare = 5}};
    ps = Node::Create(std::move(name), parent)
             ->Add<ParticleSystem>(effect, ZARN_VfxMat::Get(look.texture, look.blend, look.boost));
    if (look.sheet > 1) {
        Sheet({.columns = look.sheet, .rows = look.sheet});
    }
}

VfxParticles& VfxParticles::Sheet(const VfxSheet& sheet) {
    ParticleSheet& cells = ps->effect.sheet;
    // Replaces the whole sheet, so nothing of an earlier call survives.
    cells = {.columns = sheet.columns, .rows = sheet.rows};
    if (sheet.animate) {
        cells.cycles = std::max(Round(sheet.cycles), 1.0f);
    } else {
        // Ends just under the cell count: 4 by 4 cells give 0 to 15.99, which never reaches 16,
        // one past the last cell.
        cells.firstCell = {0, static_cast<float>(sheet.columns * sheet.rows) - 0.01f};
    }
    return *this;
}

void VfxParticles::Emit(const VfxBirth& birth) {
    ps->Emit({.position = birth.at,
              .velocity = birth.velocity,
              .life = birth.life,
              .size = birth.size,
              .height = birth.height > 0 ? birth.height : birth.size,
              .color = birth.color,
              .rotation = birth.turn});
}

// After adding 2.5, two calls give numbers 0 and 1, a third gives nothing, and 0.5 stays for the
// next frame.
std::optional<int> VfxRate::Take() {
    if (acc_ < 1) {
        return std::nullopt;
    }
    acc_ -= 1;
    return born_++;
}

}  // namespace Orvessa::Keepwright
