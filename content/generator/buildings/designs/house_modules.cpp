/*
 * Builds one long house as three meshes, for base, wall and roof, and cuts each of them at the
 * bounds of the bays. The table of bays drives both steps: it places the doors and windows while
 * the house is built, and gives the cuts afterwards. The house is enlarged to metres as it is
 * built, so the cuts can use the table's widths directly. Each slice is then moved so that its bay
 * starts at x = 0.
 */
#include "content/generator/buildings/designs/house_modules.hpp"

#include <fmt/format.h>

#include "content/generator/buildings/pieces/props.hpp"
#include "content/generator/buildings/pieces/structure.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

/// The house is modelled at the scale of the other buildings, and enlarged to metres. The game fits
/// the long row into three cells, where only a tall one rises above the barrels.
constexpr Placement kInMetres{.scale = 3.2f, .stretch = {1, 1.6f, 1}};
constexpr float kDepth = 1.35f;
constexpr float kHeight = 0.95f;
constexpr float kOverhang = 0.33f;

enum class Opening { None, Window, Door };

struct Bay {
    std::string_view name;
    float metres;
    Opening opening;
};

/// From +x to -x, with the widths that the game lays them at.
constexpr Bay kBays[] = {{"END_L", 1.1454f, Opening::None},
                         {"WIN_L", 2.73f, Opening::Window},
                         {"DOOR", 3.52f, Opening::Door},
                         {"WIN_R", 2.7f, Opening::Window},
                         {"END_R", 1.4956f, Opening::None}};

/// The whole house, from x = 0 to x = -length.
struct LongHouse {
    Mesh base;
    Mesh wall;
    Mesh roof;
};

// Takes builders at the middle of the bay. A door bay gets a window at the back as well; the end
// bays get nothing here, as their windows belong to the gable ends.
void FurnishBay(const Builder& base, const Builder& wall, const Style& style, Opening opening) {
    const Builder front = wall.At(0, 0, -kDepth / 2);
    if (opening == Opening::Door) {
        // A step half as high as the plinth. The plinth stands out 0.15 from the wall and the step
        // begins at 0.14, so no gap shows between them.
        base.Box({.at = {0, 0, -kDepth / 2 - 0.24f},
                  .size = {0.7f, style.plinthHeight / 2, 0.2f},
                  .finish = kPaleStone});
        Door(front, style, {0.46f, 0.64f});
        Colonnade(front, style, 0.94f, kHeight, 2);
    } else if (opening == Opening::Window) {
        AddWindow(front, style, {0, 0.3f, 0}, 0.3f);
    }
    if (opening != Opening::None) {
        AddWindow(wall.At({.yaw = 180}), style, {0, 0.3f, -kDepth / 2}, 0.3f);
    }
}

LongHouse BuildLongHouse() {
    const Style style = StyleOf(2);
    LongHouse house;
    const Builder base = Builder(house.base).At(kInMetres);
    const Builder wall = Builder(house.wall).At(kInMetres).Above(style.plinthHeight);
    float length = 0;
    for (const Bay& bay : kBays) {
        // Undoes the enlargement along x, where the stretch is 1: the door bay of 3.52 metres is
        // modelled 1.1 wide.
        const float width = bay.metres / kInMetres.scale;
        const float middle = -length - width / 2;
        FurnishBay(base.At(middle, 0, 0), wall.At(middle, 0, 0), style, bay.opening);
        length += width;
    }
    base.Box({.at = {-length / 2, 0, 0},
              .size = {length + 0.3f, style.plinthHeight, kDepth + 0.3f},
              .finish = style.plinth});
    const Builder room = wall.At(-length / 2, 0, 0);
    room.Box({.size = {length, kHeight, kDepth}, .finish = style.wall});
    for (const glm::vec3& corner : CornersOf({length, kDepth})) {
        Post(room, style, corner, kHeight);
    }
    for (const float yaw : {-90.0f, 90.0f}) {
        AddWindow(room.At({.yaw = yaw}), style, {0, 0.3f, -length / 2}, 0.3f);
    }
    // The hips and the horns of the ridge must end within the end bays.
    Roof(Builder(house.roof).At(kInMetres).At(-length / 2, style.plinthHeight + kHeight, 0), style,
         {.eaves = glm::vec2(length, kDepth) + 2 * kOverhang,
          .rise = 0.8f,
          .top = {length - 0.4f, 0}});
    return house;
}

}  // namespace

std::vector<HouseModule> HouseModules() {
    constexpr float kBeyondTheEaves = 100;
    const LongHouse house = BuildLongHouse();
    const std::pair<std::string_view, const Mesh&> parts[] = {
        {"BASE", house.base}, {"WALL", house.wall}, {"ROOF", house.roof}};
    std::vector<HouseModule> modules;
    float start = 0;
    for (const Bay& bay : kBays) {
        // The last bay is known by its address, so the loop must take bays by reference. Both
        // outer cuts lie far outside the house, which leaves the overhanging eaves on the end
        // bays. The door bay is cut from -7.3954 to -3.8754, and moved by 3.8754.
        const float from = &bay == std::end(kBays) - 1 ? -kBeyondTheEaves : -start - bay.metres;
        const float to = &bay == std::begin(kBays) ? kBeyondTheEaves : -start;
        for (const auto& [part, whole] : parts) {
            // This reference holds only until the next module is added, which may move the
            // vector's contents.
            HouseModule& module = modules.emplace_back();
            module.asset = fmt::format("W_HM_{}_{}", bay.name, part);
            Builder(module.mesh).At(start, 0, 0).Add(SliceAlongX(whole, from, to));
        }
        start += bay.metres;
    }
    return modules;
}

}  // namespace Orvessa::Keepwright::Content::Models
