/*
 * Lays out sample numbers and captions for pictures. Places are given as shares of the camera's
 * view and turned into world points at the time of the call, so a row spans the screen whatever
 * the camera shows. Title and Caption fill the shared state of ZARN_DfCaption, which stays until
 * it is replaced or cleared.
 */
#include "autopilot/scenarios/recordings/number_boards.hpp"

#include "base/home/ui_main.hpp"
#include "effects/numbers/df_caption.hpp"
#include "engine/render/camera.hpp"

namespace Orvessa::Keepwright {
namespace {

using Kind = ZARN_DamageFeedback::Kind;

Vec3 AtViewport(float x, float y) {
    const Vec3 point = Camera::Main()->ViewportToWorld({x, y, 0});
    return {point.x, point.y, 0};
}

}  // namespace

Vec3 Board(int slot, int count) {
    constexpr float kLeft = 0.12f;  // of the screen's width
    constexpr float kWidth = 0.76f;
    constexpr float kHeight = 0.42f;
    // The first and last slots sit on the two ends, so seven slots have six gaps: slot 3 lands at
    // 0.12 + 0.76 * 3 / 6 = 0.5. The lower bound of 1 keeps a single slot from dividing by zero.
    const float gaps = static_cast<float>(std::max(count - 1, 1));
    return AtViewport(kLeft + kWidth * static_cast<float>(slot) / gaps, kHeight);
}

std::vector<Handle<Node>> DfTargets(int count) {
    const Vec3 middle = AtViewport(0.5f, 0.45f);
    std::vector<Handle<Node>> targets;
    for (const Handle<Building>& building : UI_Main::instanse->_grid->buildings) {
        if (building && building->GetNode()->ActiveInHierarchy()) {
            targets.push_back(building->GetNode());
        }
    }
    // Sorted twice: by distance from the middle to choose which buildings stay, then by x so that
    // the answer runs from left to right. Fewer than count come back when there are not enough.
    std::ranges::sort(targets, {}, [middle](Handle<Node> target) {
        return glm::distance(Vec2(target->Position()), Vec2(middle));
    });
    targets.resize(std::min<std::size_t>(targets.size(), count));
    std::ranges::sort(targets, {}, [](Handle<Node> target) { return target->Position().x; });
    return targets;
}

void Title(std::string_view text) {
    ZARN_DfCaption::Title = text;
    // Captions belong to the board before, so a new title drops them.
    ClearCaptions();
}

void ClearCaptions() {
    ZARN_DfCaption::Items.clear();
}

void Caption(Vec3 at, std::string_view text) {
    ZARN_DfCaption::Items.push_back({.at = at, .text = std::string(text)});
}

void DfSpawnBoard(float by) {
    // Offsets are added to the slot's place: with by at 1, at(3, 0.03f, 1.4f) lies 2.4 above slot
    // 3.
    const auto at = [by](int slot, float x = 0, float y = 0) {
        return Board(slot, 7) + Vec3(x, by + y, 0);
    };
    ZARN_DamageFeedback::Hit(Kind::Normal, at(0), 100);
    ZARN_DamageFeedback::Hit(Kind::Skill, at(1), 250);
    ZARN_DamageFeedback::Hit(Kind::Crit, at(2), 500);
    ZARN_FloatText::Num({.kind = Kind::Element,
                         .at = at(3, 0.03f, 1.4f),
                         .text = "-30",
                         .rel = FloatKinds::E_NORMAL,
                         .element = 4});
    ZARN_FloatText::Num({.kind = Kind::Dot, .at = at(4, 0, 1.6f), .text = "-20", .dotKind = 1});
    ZARN_DamageFeedback::Heal(at(5, 0.45f, 0.2f), 120);
    ZARN_DamageFeedback::Reflect(at(6, -0.45f, 0.4f), 40);
}

}  // namespace Orvessa::Keepwright
