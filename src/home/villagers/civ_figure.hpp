// One person of the town, as they are seen.
#pragma once

#include "home/villagers/civ_poser.hpp"
#include "home/villagers/loads.hpp"
#include "home/villagers/outfit.hpp"

namespace Orvessa::Keepwright {

/// They are there for as long as this is.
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
    void AddContactShadow() const;
    void PlaceAt(const Civ& civ, float metresPerCell) const;
    FigureTier ChooseTier() const;
    bool IsPoseDue(float seconds);
    void ShowBelongings(const Civ& civ);
    void PlayCues(const Civ& civ) const;
    /// Lays the hands on a door.
    void Reach(const HandReach& reach, float metresPerCell) const;

    Handle<Node> go;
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
