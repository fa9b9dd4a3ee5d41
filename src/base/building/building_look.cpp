/*
 * Keeps a building's nodes in step with its level, facing, footprint and placement state. Prepare
 * measures the angle of each facing, and Face picks from those measurements, so it has nothing to
 * turn until Prepare has run. ShowLevel sets the index that ShowWall, Face and Muzzle read through
 * ShownLevel; before that they do nothing or return an empty handle. Arrange, ShowBase and
 * TintBase all end in RefreshArt, which reads the base's active flag and colour as its state.
 */
#include "base/building/building_look.hpp"

#include <algorithm>

#include "base/town_sprites.hpp"
#include "engine/scene/copy_map.hpp"

namespace Orvessa::Keepwright {
namespace {

using Angles = BuildingLook::Angles;

constexpr Color kFits{0, 1, 0, 1};
constexpr Color kBlocked{1, 0, 0, 1};
constexpr Color kBlockedArt{1, 0.5f, 0.45f, 0.85f};

// A picture without children keeps angle 0 and has no muzzle or direction. With a single child,
// min(1, 0) is 0, so that child serves as both.
Angles FacingOf(Handle<Node> picture, Vec3 centre) {
    Angles facing{.renderer = picture};
    if (picture->ChildCount() > 0) {
        facing.muzzle = picture->Child(0);
        facing.direction = picture->Child(std::min(1, picture->ChildCount() - 1));
        facing.angle = BuildingLook::AngleOf(facing.direction->Position() - centre);
    }
    return facing;
}

/// Leaves the facing with the smallest angle on show.
void PrepareFacings(BuildingLook::Level& level, Vec3 centre) {
    level.angles.clear();
    std::optional<Angles> first;
    for (const Handle<Node>& picture : level._angles) {
        picture->SetActive(false);
        const Angles& facing = level.angles.emplace_back(FacingOf(picture, centre));
        // A facing without a direction is never the first choice. On equal angles the earlier one
        // stays.
        if (facing.direction && (!first || facing.angle < first->angle)) {
            first = facing;
        }
    }
    if (first) {
        first->renderer->SetActive(true);
    }
}

void Paint(Handle<Node> node, int order, Color color = kWhite) {
    if (!node) {
        return;
    }
    // Hidden nodes are painted too, so ShowLevel can switch levels without a repaint.
    for (const auto& picture : node->GetAllInTree<SpriteRenderer>(Inactive::Include)) {
        picture->sortingOrder = order;
        picture->color = color;
    }
}

}  // namespace

void ShowIfPresent(Handle<Node> node, bool shown) {
    if (node) {
        node->SetActive(shown);
    }
}

// The angle is measured from straight down, positive to the right, then shifted by 45. Left is
// -90, wraps to 270 and gives 225; down is 0, becomes -45 and wraps to 315.
float BuildingLook::AngleOf(Vec2 direction) {
    const float fromDown = Angle(-kUp, Vec3(direction, 0.0f)) * Sign(direction.x);
    const float angle = (fromDown < 0 ? fromDown + 360 : fromDown) - 45;
    return angle < 0 ? angle + 360 : angle;
}

void BuildingLook::Prepare(Vec3 centre) {
    for (const Handle<Node>& marker :
         {_selectEffects, _boostEffects, _rangeEffects, _blindRangeEffects, _constructionEffects}) {
        ShowIfPresent(marker, false);
    }
    for (Level& level : _levels) {
        PrepareFacings(level, centre);
    }
}

// A copied look starts with its source's handles, so a node handle added to the class needs an
// entry here. The derived `angles` are left out because Prepare rebuilds them from `_angles`.
void BuildingLook::Relink(const CopyMap& copies) {
    for (Handle<Node>* node : {&_center, &_selectEffects, &_rangeEffects, &_blindRangeEffects,
                               &_boostEffects, &_constructionEffects, &plot, &art}) {
        copies.Relink(*node);
    }
    copies.Relink(_baseArea);
    for (Level& level : _levels) {
        copies.Relink(level.elements);
        for (Handle<Node>& facing : level._angles) {
            copies.Relink(facing);
        }
        if (level.wall) {
            copies.Relink(level.wall->center);
            copies.Relink(level.wall->back);
            copies.Relink(level.wall->left);
        }
    }
}

void BuildingLook::Arrange(const CellLayout& layout, const Footprint& footprint) {
    const Vec2 size(footprint.columns, footprint.rows);
    // ToWorld includes the grid's origin; taking it off leaves an offset that can serve as a local
    // position.
    const Vec3 centre = layout.ToWorld(size / 2.0f) - layout.origin;
    // The side is the mean of both lengths. On a 3 by 3 footprint with `artCells` 2, the plot is
    // scaled by 3 and the art by 1.5, while the centre stays at 1.
    const float side = (size.x + size.y) / 2;
    for (const auto& [node, scale] :
         {std::pair{_center, 1.0f}, {plot, side}, {art, side / artCells}}) {
        if (node) {
            node->SetLocalPosition(centre);
            node->SetLocalScale(scale);
        }
    }
    standingOrder_ =
        TownSorting::Standing(layout.ToWorld(Vec2(footprint.x, footprint.y)).y + centre.y);
    RefreshArt();
}

void BuildingLook::ShowBase(bool shown) {
    ShowIfPresent(_baseArea, shown);
    RefreshArt();
}

void BuildingLook::TintBase(bool fits) {
    _baseArea->color = fits ? kFits : kBlocked;
    RefreshArt();
}

void BuildingLook::RefreshArt() const {
    const bool lifted = _baseArea->GetNode()->ActiveSelf();
    const int order = lifted ? TownSorting::kLifted : standingOrder_;
    // The art comes first because its tree can contain both effects, as it does in the templates.
    // The next two calls then raise them above it and turn them white again.
    Paint(art, order, lifted && _baseArea->color == kBlocked ? kBlockedArt : kWhite);
    Paint(_constructionEffects, order + 1);
    Paint(_boostEffects, order + 2);
}

void BuildingLook::ShowLevel(int level) {
    if (_levels.empty()) {
        return;
    }
    // What is not built yet looks like level 1.
    const auto match = std::ranges::find(_levels, level == 0 ? 1 : level, &Level::level);
    // A level without an entry falls back to the last one.
    levelIndex =
        match == _levels.end() ? Count(_levels) - 1 : static_cast<int>(match - _levels.begin());
    for (const Level& each : _levels) {
        // Compares nodes, not indices: levels that look alike share one node, and a later entry
        // would otherwise hide it again.
        ShowIfPresent(each.elements, each.elements == ShownLevel()->elements);
    }
}

void BuildingLook::ShowWall(bool joinsAlongX, bool joinsAlongY) const {
    const Level* level = ShownLevel();
    if (level != nullptr && level->elements && level->wall) {
        ShowIfPresent(level->wall->left, joinsAlongX);
        ShowIfPresent(level->wall->back, joinsAlongY);
        ShowIfPresent(level->wall->center, !joinsAlongX && !joinsAlongY);
    }
}

void BuildingLook::Face(Vec3 direction) {
    const Level* level = ShownLevel();
    if (level == nullptr || level->angles.empty()) {
        return;
    }
    _angle = AngleOf(Normalized(direction));
    const auto nearest = std::ranges::min_element(level->angles, {}, [this](const Angles& facing) {
        return std::abs(facing.angle - _angle);
    });
    _angleIndex = static_cast<int>(nearest - level->angles.begin());
    for (const Angles& facing : level->angles) {
        facing.renderer->SetActive(&facing == &*nearest);
    }
}

const BuildingLook::Level* BuildingLook::ShownLevel() const {
    return InRange(levelIndex, _levels) ? &_levels[levelIndex] : nullptr;
}

Handle<Node> BuildingLook::Muzzle() const {
    const Level* level = ShownLevel();
    // The index survives a change of level and is -1 before the first Face, so it is checked
    // against the shown level's own list.
    if (level == nullptr || !InRange(_angleIndex, level->angles)) {
        return {};
    }
    return level->angles[_angleIndex].muzzle;
}

}  // namespace Orvessa::Keepwright
