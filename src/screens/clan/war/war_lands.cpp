/*
 * Lays out the two scrolling halves of the war map and slides between them. BuildSide makes a
 * scroll view with a row of empty places for each side, and PlaceOf hands these out for towns to
 * stand on. SlideTo runs Slide as a coroutine, which moves both views through Pan and raises
 * arrived at the end.
 */
#include "screens/clan/war/war_lands.hpp"

#include "data/constants.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/rect_clip.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kMapHeight = 4 * kReferenceSize.y;
constexpr float kSlideSeconds = 1;

/// From the middle of the map's top edge. The towns stand along a road that swings to and fro;
/// the map's picture has that road.
Vec2 PositionOf(int warPos) {
    // The swing repeats after four towns. Town 5 takes entry 1, so x is 0, and y is -330 - 186 * 5
    // = -1260.
    constexpr std::array kSwing{-420.0f, 0.0f, 420.0f, 0.0f};
    constexpr float kFirst = 330;
    constexpr float kStep = 186;
    return {kSwing[warPos % kSwing.size()], -kFirst - kStep * static_cast<float>(warPos)};
}

}  // namespace

void WarLands::OnCreated() {
    GetNode()->Add<RectClip>();
    BuildSide(kHome);
    BuildSide(kEnemy);
}

void WarLands::BuildSide(Side side) {
    constexpr Color kHostileTint{1.0f, 0.8f, 0.72f, 1.0f};
    const float facing = side == kHome ? 1.0f : -1.0f;
    maps[side] = AddScrollView(GetNode(), side == kHome ? "Home" : "Enemy", {}, kVertical);
    const Handle<LayoutRect> content = maps[side]->content;
    content->SetHeight(kMapHeight);

    const auto land = Template::AddIcon(content, "Land", {}, Template::Art("Clan/war_land"));
    land->keepAspect = false;
    land->color = side == kHome ? kWhite : kHostileTint;
    // The picture is flipped for the enemy, and the places below have their x negated to match, so
    // the towns stay on the road.
    land->GetNode()->SetLocalScale({facing, 1.0f, 1.0f});
    for (int warPos = 0; warPos < Data::clanWarAvailableCounts.back(); ++warPos) {
        const Vec2 position = PositionOf(warPos) * Vec2(facing, 1);
        places_[side].push_back(
            AddRect(content, "Place", Placement::At(Anchor::kTop, position, Vec2(0.0f))));
    }
}

Handle<Node> WarLands::PlaceOf(Side side, int warPos) const {
    return InRange(warPos, places_[side]) ? places_[side][warPos] : Handle<Node>();
}

void WarLands::Reset() {
    for (const std::vector<Handle<Node>>& side : places_) {
        for (const Handle<Node>& place : side) {
            place->DestroyChildren();
        }
    }
    // A slide still running would move the views again on its next step, so it stops before Pan.
    slide_.Stop();
    Pan(0);
    maps[kHome]->content->SetAnchoredPosition(Vec2(0.0f));
}

void WarLands::SlideTo(Side side) {
    slide_.Stop();
    slide_ = Run(Slide(side));
}

Steps WarLands::Slide(Side side) {
    const Handle<LayoutRect> left = maps[side == kHome ? kEnemy : kHome]->content;
    for (float done = 0; done < 1;) {
        // Copied on every step, so scrolling the departing side during the slide carries over to
        // the arriving one.
        maps[side]->content->SetAnchoredPosition(left->AnchoredPosition());
        done = Clamp01(done + Time::Delta() / kSlideSeconds);
        Pan(side == kEnemy ? done : 1 - done);
        co_await NextFrame();
    }
    arrived.Raise(side);
}

void WarLands::Pan(float share) {
    maps[kHome]->GetRect()->SetAnchoredPosition({-share * kReferenceSize.x, 0});
    maps[kEnemy]->GetRect()->SetAnchoredPosition({(1 - share) * kReferenceSize.x, 0});
}

}  // namespace Orvessa::Keepwright
