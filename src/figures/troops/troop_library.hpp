// The kinds of troop figure, and what all figures of a kind share.
#pragma once

#include <array>
#include <string>
#include <string_view>

#include "core/ordered_map.hpp"
#include "data/kinds.hpp"
#include "engine/render/assets/model.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// A kind's clip slots, which are also the inputs of a figure's mixer.
struct TroopClip {
    enum Slot { Idle, Run, Attack, Hit, Death, Attack2, Walk, kCount };
};

struct TroopMaterials {
    Ref<Material> body;
    Ref<Material> weapon;
};

/// Shared by every figure of the kind: never change any of it.
struct TroopAssets {
    static constexpr float RUN_STRIDE_M = 1.9f;

    Ref<Model> model;                                         ///< null for a kind that has none
    std::array<Ref<AnimationClip>, TroopClip::kCount> clips;  ///< any may be missing
    TroopMaterials materials;
    // The metres that one cycle covers; always above 0.
    float strideRun = RUN_STRIDE_M;
    float strideWalk = 1.4f;
};

/// A kind is a key such as "SOLDIER". Each is loaded on first use and kept.
class TroopLibrary {
public:
    static constexpr int LAYER = 27;            ///< of figures that are filmed in rooms
    static constexpr float SCALE = 1.7115386f;  ///< metres for each model unit

    /// The kind of each unit that has a figure.
    static const OrderedMap<Data::UnitID, std::string> KIND;

    /// Troops have 3D figures.
    static constexpr OnWhenOne On{"-zarnnpc3d"};

    static bool IsVeh(std::string_view kind) { return kind == "XUNGXA" || IsShooter(kind); }
    static bool IsShooter(std::string_view kind) { return kind == "XEBANDA" || kind == "XENO"; }
    /// "SOLDIER" for an unknown sprite visual, and for the bandit's.
    static std::string KindOfVisual(std::string_view visual);

    static const TroopAssets& AssetsOf(const std::string& kind);
    static Ref<Model> Load(const std::string& kind) { return AssetsOf(kind).model; }
    static Ref<Model> SourceModel(const std::string& kind) { return Load(kind); }
    static TroopMaterials SharedMats(const std::string& kind) { return AssetsOf(kind).materials; }

    static Ref<AnimationClip> RunClip(const std::string& kind);
    static Ref<AnimationClip> DieClip(const std::string& kind);
    /// Failing that, the second attack.
    static Ref<AnimationClip> AttackClip(const std::string& kind);
    /// Failing that, the run.
    static Ref<AnimationClip> WalkClip(const std::string& kind);

    /// For tests, once no figure is left: every kind is loaded again.
    static void Forget();
};

}  // namespace Orvessa::Keepwright
