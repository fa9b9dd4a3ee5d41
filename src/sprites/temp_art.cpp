#include "sprites/temp_art.hpp"

#include "data/troop_tables.hpp"
#include "services/resources/res.hpp"
#include "sprites/hooks.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::UnitID;

constexpr float kNoDirectionSquared = 1e-8f;
constexpr int kOrderAtZero = 5000;
constexpr float kOrdersPerUnit = 100;
constexpr float kPixelsPerGridStep = 32;
constexpr float kWorldPerPxWithoutGrid = 0.0156f;

}  // namespace

const OrderedMap<UnitID, std::string> ZARN_TempArt::TROOP_VISUAL{
    {UnitID::barbarian, "TEMP_TROOP_DAO_01"},
    {UnitID::archer, "TEMP_TROOP_ARCHER_01"},
    {UnitID::siegecatapult, "TEMP_SIEGE_CATAPULT_01"},
    {UnitID::siegeballista, "TEMP_SIEGE_BALLISTA_01"},
    {UnitID::khienbinh, "TEMP_TROOP_KHIEN_01"},
    {UnitID::phathanh, "TEMP_TROOP_PHATHANH_01"},
    {UnitID::santac, "TEMP_TROOP_SANTAC_01"},
    {UnitID::thuongbinh, "TEMP_TROOP_THUONG_01"},
    {UnitID::kybinh, "TEMP_TROOP_KYBINH_01"},
    {UnitID::ysu, "TEMP_TROOP_YSU_01"},
    {UnitID::xungxa, "TEMP_TROOP_XUNGXA_01"},
    {UnitID::nothu, "TEMP_TROOP_NOTHU_01"},
    {UnitID::thichkhach, "TEMP_TROOP_THICHKHACH_01"},
    {UnitID::thuatsi, "TEMP_TROOP_THUATSI_01"},
    {UnitID::daituong, "TEMP_TROOP_DAITUONG_01"},
};

bool ZARN_TempArt::IsVy(std::string_view visual) {
    return visual.starts_with(VYP) || visual.starts_with(VYPF);
}

int ZARN_TempArt::DirN(Vec2 direction, int sectors) {
    if (!(LengthSquared(direction) >= kNoDirectionSquared) || sectors < 1) {
        return -1;
    }
    const float fromDown = std::atan2(direction.y, direction.x) * -kRadToDeg - 90.0f;
    const int sector = RoundToInt(fromDown / (360.0f / static_cast<float>(sectors)));
    return (sector % sectors + sectors) % sectors;
}

int ZARN_TempArt::Order(float worldY, int bias) {
    return ToInt(static_cast<double>(bias + kOrderAtZero) - Round(worldY * kOrdersPerUnit));
}

float ZARN_TempArt::WorldPerPx() {
    const std::optional<float> step = SpriteHooks::gridStepX();
    return step ? std::abs(*step) / kPixelsPerGridStep : kWorldPerPxWithoutGrid;
}

const Ref<Material>& ZARN_TempArt::Additive() {
    static const auto material =
        std::make_shared<Material>(ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_Additive"));
    return material;
}

const Ref<Material>& ZARN_TempArt::Normal() {
    static const auto material = std::make_shared<Material>(nullptr);
    return material;
}

std::string ZARN_TempArt::TroopName(UnitID id) {
    if (id == UnitID::barbarian) {
        return "ĐAO BINH";
    }
    if (id == UnitID::archer) {
        return "CUNG THỦ";
    }
    const auto* definition = Data::ZarnTroopDef(id);
    return definition ? std::string(definition->nameVI) : "";
}

std::string ZARN_TempArt::VsCc0(std::string_view name) {
    if (name == "vs_grass_a" || name == "vs_grass_b" || name == "vs_grass_c") {
        return "ZARN_World3D/w3d_grass_ground";
    }
    if (name == "vs_dirt") {
        return "ZARN_World3D/w3d_aerial_mud_1";
    }
    if (name == "vs_pave") {
        return "ZARN_World3D/w3d_stony_dirt_path";
    }
    return "ZARN_VS/" + std::string(name);
}

}  // namespace Orvessa::Keepwright
