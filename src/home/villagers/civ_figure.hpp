// One person of the town, as they are seen.
#pragma once

#include "engine/animation/animation_graph.hpp"
#include "home/villagers/crowd.hpp"
#include "home/villagers/outfit.hpp"

namespace Orvessa::Keepwright {

/// Moves a person's limbs by what they do. Walking goes by the distance covered, so that feet do
/// not slide.
class CivPoser {
public:
    /// For a capsule, which has no clips.
    CivPoser() = default;
    CivPoser(const Civ& civ, Handle<Node> model);

    void Pose(const Civ& civ, bool isMoving);

private:
    /// What can be shown: failing the wanted one, walking or standing.
    std::optional<CivClip> Shown(CivClip wanted, bool isMoving) const;
    float TimeOf(CivClip slot, const Civ& civ) const;

    Ref<BlendMixer> mixer_;
    std::array<Ref<ClipPlayer>, NCLIP> cp{};
    AnimationGraph graph_;
    float modelScale_ = 1;
};

/// The stool and the bowl of someone who eats. They are there for as long as this is.
class MealProps {
public:
    MealProps(Handle<Node> model, const CivBones& bones, float height);
    ~MealProps();
    MealProps(const MealProps&) = delete;
    MealProps& operator=(const MealProps&) = delete;

private:
    Handle<Node> stool_;
    Handle<Node> bowl_;
};

/// How closely a figure is animated.
enum class FigureTier {
    Near,
    Mid,  ///< small, or at the edge of the picture: 15 times a second
    Far,  ///< out of sight: not at all
};

class CivFigure {
public:
    CivFigure(const Civ& civ, Handle<Node> crowd);

    /// Brings it up to date after a step of `seconds`.
    void Show(const Civ& civ, float metresPerCell, float seconds);

    Handle<Node> Root() const { return go; }
    FigureTier Tier() const { return tier; }

    /// Of everyone's models since the start.
    static inline int StatTris = 0;

private:
    void DressModel(const Civ& civ);
    void AddContactShadow();
    void PlaceAt(const Civ& civ, float metresPerCell) const;
    FigureTier ChooseTier() const;
    bool IsPoseDue(float seconds);
    void ShowBelongings(const Civ& civ);
    void PlayCues(const Civ& civ) const;
    /// Lays the hands on a door.
    void Reach(const HandReach& reach, float metresPerCell) const;

    Handle<Node> go;
    Handle<Node> shadow_;  ///< the soft one at the feet
    Handle<Node> model;
    CivBones bones_;
    Handle<Node> tool;
    std::unique_ptr<CarriedLoad> prop;
    std::unique_ptr<MealProps> meal_;
    CivPoser poser_;
    float height_ = 1.7f;  ///< metres
    FigureTier tier = FigureTier::Near;
    float animAcc = 0;  ///< since it was last posed
};

}  // namespace Orvessa::Keepwright
