#include "realtime/tower/monster.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr MonsterLook kLooks[] = {
    {.name = ""},
    {.name = "Nai", .animal = "W_ANI_DEER", .height = 1.5f},
    {.name = "Heo rừng", .animal = "W_ANI_BOAR", .height = 0.95f},
    {.name = "Sói", .animal = "W_ANI_WOLF", .height = 0.9f},
    {.name = "Hổ", .animal = "W_ANI_TIGER", .height = 1.05f},
    {.name = "Sơn tặc đao"},
    {.name = "Sơn tặc cung", .troop = "ARCHER"},
    {.name = "Lính đao", .troop = "KHIENBINH"},
    {.name = "Tinh anh", .animal = "W_ANI_TIGER", .height = 1.35f},
    {.name = "Trùm tầng"},
};
constexpr MonsterLook kUnknown{.name = "Quái"};

}  // namespace

const MonsterLook& LookOfMonster(int kind) {
    return kind >= 0 && kind < std::ssize(kLooks) ? kLooks[kind] : kUnknown;
}

std::string_view TMon::TttName() const {
    return boss ? "Trùm tầng" : LookOfMonster(kind).name;
}

}  // namespace Orvessa::Keepwright
