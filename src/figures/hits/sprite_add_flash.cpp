/*
 * Adds a short burst of light to a target by laying an additive copy over each visible sprite and
 * fading it out. Run clears the last flash, makes the copies and switches the component on;
 * LateUpdate keeps them in step with their sources until LIFE is over. Disabling the component
 * destroys the copies, so an interrupted flash leaves none behind.
 */
#include "figures/hits/sprite_add_flash.hpp"

#include "engine/scene/node.hpp"
#include "engine/scene/time.hpp"
#include "figures/hits/hit_flash.hpp"
#include "services/resources/res.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr char kCopyName[] = "~MXFLASH";
constexpr Color kLight{1, 0.97f, 0.92f};

bool CanFlare(const SpriteRenderer& source) {
    // Copies are themselves sprites within the target's tree, so without the name check a flash
    // could flare an older copy.
    return source.Enabled() && source.sprite && !source.GetNode()->Name().starts_with(kCopyName);
}

Handle<SpriteRenderer> CopyOver(const SpriteRenderer& source) {
    const auto copy = Node::Create(kCopyName, source.GetNode())->Add<SpriteRenderer>();
    copy->SetMaterial(ZARN_TempArt::Additive());
    copy->sortingLayer = source.sortingLayer;
    copy->sortingOrder = source.sortingOrder + 1;
    return copy;
}

}  // namespace

void ZarnSpriteAddFlash::Run(Handle<Node> target) {
    if (!target) {
        return;
    }
    if (!ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_Additive")) {
        HitFlash::Run(target);
        return;
    }
    const Handle<ZarnSpriteAddFlash> flash = target->GetOrAdd<ZarnSpriteAddFlash>();
    flash->Clear();
    for (const Handle<SpriteRenderer>& source : target->GetAllInTree<SpriteRenderer>()) {
        if (CanFlare(*source)) {
            flash->flares_.push_back({.source = source, .copy = CopyOver(*source)});
        }
    }
    flash->age_ = 0;
    flash->SetEnabled(true);
    ++Runs;
}

void ZarnSpriteAddFlash::LateUpdate() {
    age_ += Time::Delta();
    if (age_ >= LIFE) {
        SetEnabled(false);
        return;
    }
    // Squaring what is left makes the light drop fast at first: at 0.045 s left is 0.5, and the
    // brightness 0.55 * 0.25, about 0.14.
    const float left = 1 - age_ / LIFE;
    for (const auto& [source, copy] : flares_) {
        if (source && copy) {
            copy->sprite = source->sprite;
            copy->flipX = source->flipX;
            copy->flipY = source->flipY;
            copy->SetEnabled(source->Enabled());
            copy->color = kLight.Shaded(PEAK * left * left);
        }
    }
}

void ZarnSpriteAddFlash::Clear() {
    for (const Flare& flare : flares_) {
        Destroy<Node>(flare.copy);
    }
    flares_.clear();
}

}  // namespace Orvessa::Keepwright
