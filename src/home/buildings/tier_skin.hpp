// The pictures that stand in for a building's own art.
#pragma once

#include "core/periodic.hpp"
#include "home/buildings/visual_tier.hpp"
#include "home/town_on_show.hpp"
#include "sprites/frame_set.hpp"

namespace Orvessa::Keepwright {

/// Shows the tier map's art for its building's level and the player's sect.
class ZARN_TierSkin : public Component {
public:
    const std::string& Visual() const { return visual_; }
    int Tier() const { return tier_; }

private:
    void OnCreated() override { b = GetNode()->Get<Building>(); }
    void LateUpdate() override;
    /// False while the row's art is missing.
    bool Show(const TierRow& row, int level);
    void Place(const BuildGrid& grid) const;

    Handle<Building> b;
    Handle<SpriteRenderer> sr;
    std::string shown;  ///< the key of its frame set
    Ref<const SetJ> description_;
    float width = 1;
    std::string visual_;
    int tier_ = 0;
};

/// One fixed picture for an added kind of building. A template may carry it; no code adds it.
class ZARN_BuildingSkin : public Component {
    void Start() override;
    void LateUpdate() override;

    Handle<Building> b;
    Handle<SpriteRenderer> sr;
};

/// Gives new buildings their tier skins.
class ZARN_TierScanner : public Component {
public:
    static void Boot();
    /// Without waiting for the next scan.
    static void ScanNow();
    /// Not to a wall, a guard post, or a kind that the map does not list.
    static void Attach(Handle<Building> building);

private:
    static inline Handle<ZARN_TierScanner> _i;

    void Update() override;

    Periodic timer{.seconds = 0.25f};
};

}  // namespace Orvessa::Keepwright
