// The bodies that the people of the town share.
#pragma once

#include <array>
#include <map>
#include <string>

#include "engine/render/model.hpp"

namespace Orvessa::Keepwright {

/// A body's clips, which are also the inputs of a figure's mixer.
enum CivClip : int {
    C_IDLE,
    C_WALK,
    C_RUN,
    C_CARRY,
    C_WORK,
    C_PICK,
    C_DROP,
    C_TALK,
    C_SCARED,
    NCLIP
};

/// The model of one kind of body, and all that goes with it. Shared, so never change any of it.
struct Body {
    /// The body of a key such as "MALE" or "NPC_SOLDIER": loaded on first use, and kept. `src` is
    /// null when the content lacks it.
    static std::shared_ptr<const Body> Load(const std::string& key);

    /// The clip of a trade or pastime, such as "DIG"; null for a body that does not know it.
    Ref<AnimationClip> Knows(const std::string& key) const;
    /// The same; failing that, the body's usual work.
    Ref<AnimationClip> Work(const std::string& key) const;

    Ref<Model> src{};
    std::array<Ref<AnimationClip>, NCLIP> clips{};  ///< any may be missing
    std::map<std::string, Ref<AnimationClip>> work{};
    // The ground that one cycle covers, in the model's own units.
    float strideWalk = 1.3f;
    float strideRun = 2.4f;
    float strideCarry = 1.1f;
    float height = 1.7f;  ///< what the model is taken to measure
    Ref<Material> mat{};
    Ref<Material> wpn{};  ///< for what a soldier's model holds
};

/// Sorts a clip in by its name: "Idle" is a slot, and "Villager_Work_Dig" is the work "DIG".
void SortIn(Body& body, const Ref<AnimationClip>& clip, bool isSoldier);

}  // namespace Orvessa::Keepwright
