/*
 * Plays frames of a sprite set on a node of its own, at one spot or on the way to another. Play
 * picks the facing and shows frame 0, then Update advances the clock, moves the node and either
 * swaps the frame or destroys the node. The node is also handed to the fight's end.
 */
#include "effects/flat/frame_fx.hpp"

#include <fmt/format.h>

#include "engine/scene/time.hpp"
#include "sprites/beauty_raw.hpp"
#include "sprites/temp_art.hpp"
#include "stage/fight_end.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kOrderBias = 80;
constexpr int kCyclesOnTheWay = 3;

}  // namespace

Handle<ZARN_Fx> ZARN_Fx::Play(std::string_view visual, std::string_view action,
                              const FramePlay& play) {
    const Ref<FrameSet> set = ZARN_BeautyRaw::On() ? nullptr : ZARN_TempArt::Load(visual, action);
    if (!set) {
        return {};
    }
    const Handle<Node> node =
        Stage::EndWithFight(Node::Create(fmt::format("~ZARN_Fx_{}_{}", visual, action)));
    const float scale = ZARN_TempArt::WorldPerPx() * FrameSet::kPixelsPerUnit * play.scale;
    node->SetLocalPose(play.at, Quat(), {scale, scale, 1});
    const Handle<ZARN_Fx> effect = node->Add<ZARN_Fx>();
    effect->set_ = set;
    effect->play_ = play;
    // Sets with one direction skip the lookup, and a negative answer falls back to the first
    // direction.
    effect->dir_ = set->dirs > 1 ? std::max(ZARN_TempArt::DirN(play.screenDir, set->dirs), 0) : 0;
    effect->sr_ = node->Add<SpriteRenderer>();
    if (set->additive) {
        effect->sr_->SetMaterial(ZARN_TempArt::Additive());
    }
    effect->Apply(0);
    return effect;
}

void ZARN_Fx::Update() {
    t_ += Time::Delta();
    const bool travels = play_.travel > 0;
    if (travels) {
        GetNode()->SetPosition(Lerp(play_.at, play_.moveTo.value_or(play_.at), t_ / play_.travel));
    }
    const int frame = FloorToInt(t_ * fps);
    // Both the frame count and the travel time must be over. At 16 frames a second and 8 frames to
    // a cycle, a standing effect ends after 0.5 seconds; a travelling one needs 24 frames, so it
    // lasts at least 1.5 seconds, or longer if the way takes longer.
    if (frame >= set_->fpd * (travels ? kCyclesOnTheWay : 1) && t_ >= play_.travel) {
        GetNode()->Destroy();
    } else {
        // The lower bound of 1 avoids a division by zero for a set with no frames to a direction.
        Apply(frame % std::max(set_->fpd, 1));
    }
}

void ZARN_Fx::Apply(int frame) const {
    // Directions follow one another in the list: with 8 frames each, frame 3 of direction 2 is
    // number 19. An index outside the list leaves the sprite as it was.
    if (const int index = frame + dir_ * set_->fpd; InRange(index, set_->frames)) {
        sr_->sprite = set_->frames[index];
    }
    // Taken anew each time, as travel can change the height that the order depends on.
    sr_->sortingOrder = ZARN_TempArt::Order(GetNode()->Position().y, kOrderBias);
}

}  // namespace Orvessa::Keepwright
