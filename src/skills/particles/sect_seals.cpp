/*
 * Shows a sect's seal effect when a skill is cast. ShowFor finds the hero's sect and leaves the
 * seal out where the skill's own effect is to stand alone. HeroSkillSeal then takes the effect's
 * name from SealFor, checks that it loads and that the shared wait is over, and places it on the
 * 3D figure or, failing that, under the 2D sprite.
 */
#include "skills/particles/sect_seals.hpp"

#include "base/battle_pieces.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "effects/flat/fx.hpp"
#include "engine/render/camera.hpp"
#include "engine/scene/time.hpp"
#include "heroes/figure/char_3d.hpp"
#include "heroes/figure/hero_anchors.hpp"
#include "session/slice_client.hpp"
#include "skills/particles/particle_files.hpp"
#include "skills/signatures.hpp"
#include "skills/skill_bench.hpp"
#include "sprites/temp_art.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Skills light the sect's seal.
constexpr OnWhenOne SEAL_ON{"-zarnefkseal"};

constexpr float SEAL_CD = 2.4f;
float sealNext = 0;

/// Under the sprite of a hero that has no 3D figure.
bool PlayUnderSprite(const std::string& seal, Handle<Node> hero2D) {
    constexpr int kOnTheGround = -60;
    constexpr float kNearer = 0.5f;
    const Handle<Camera> camera = Camera::Main();
    if (!camera) {
        return false;
    }
    // The seal lies half a unit back along the forward axis from the feet, is turned the way the
    // camera looks, and is half as high as it is wide: 1.25 by 0.625 cells.
    const Vec3 feet = hero2D->Position();
    ZARN_EfkLab::Play(seal, {.at = feet - kForward * kNearer,
                             .rotation = LookRotation(camera->GetNode()->Forward()),
                             .scale = Vec3(1.25f, 0.625f, 1.25f) * ZARN_FX::CellSize(),
                             .order = ZARN_TempArt::Order(feet.y, kOnTheGround)});
    return true;
}

/// A replay may show another player's hero.
std::string SectOf(Handle<Node> hero2D) {
    // Outside a replay the unit stays empty, so the sect comes from the client's state. With
    // neither, the name is empty and no seal follows.
    const auto unit = Stage::IsReplay() ? hero2D->Get<BattleUnit>() : Handle<BattleUnit>();
    const auto& state = ZARN_SliceClient::state;
    return unit ? unit->data.zarnSect : state ? state->sectId : "";
}

}  // namespace

std::string SectSeals::SealFor(std::string_view sectId) {
    constexpr std::string_view kSect = "SECT_";
    if (sectId == "SECT_01") {
        return "GOLD_SEAL";
    }
    if (sectId == "SECT_02") {
        return "BLUE_SEAL";
    }
    // Exactly two characters must follow the prefix: "SECT_07" gives "S07_SEAL", while "SECT_7"
    // gives an empty name.
    const bool isSect = sectId.starts_with(kSect) && sectId.size() == kSect.size() + 2;
    return isSect ? fmt::format("S{}_SEAL", sectId.substr(kSect.size())) : "";
}

void SectSeals::HeroSkillSeal(Handle<Node> hero2D, const std::string& sectId) {
    constexpr float kHaloScale = 1.4548078f;
    if (!SEAL_ON() || !hero2D) {
        return;
    }
    const std::string seal = SealFor(sectId);
    const Handle<ZARN_Char3D> figure = ZARN_Char3D::Hero();
    Log::Info("[ZARN_EFK] SEAL goi sect={} v={} cd={} c3={} on={}", sectId, seal,
              Format::Number(sealNext - Time::Now(), "0.00"), Format::Bool(bool(figure)),
              Format::Bool(ZARN_Char3D::On()));
    // Comes before the wait is looked at, so a sect without an effect neither uses up the wait nor
    // counts as skipped.
    if (seal.empty() || !ZARN_EfkLab::Load(seal)) {
        return;
    }
    if (Time::Now() < sealNext) {
        ++SealSkipped;
        return;
    }
    // The wait starts before the seal is placed. Without a main camera the sprite path shows
    // nothing, and the 2.4 seconds run all the same.
    sealNext = Time::Now() + SEAL_CD;
    if (figure && ZARN_Char3D::On()) {
        HeroAnchors(figure->Rig()).EfkHeroHalo(seal, kHaloScale);
    } else if (!PlayUnderSprite(seal, hero2D)) {
        return;
    }
    ++SealPlays;
}

void SectSeals::ShowFor(Handle<Node> hero2D, std::string_view skillId) {
    constexpr float kRecent = 3;  // seconds
    const bool hasOwnEffect =
        skillId.empty() ? Time::Now() - Skills::LastSigTime() < kRecent : Skills::HasSig(skillId);
    // An own effect holds the seal back only while the skill bench is on; otherwise both may show.
    if (hero2D && !(ZARN_SkillBench::On() && hasOwnEffect)) {
        HeroSkillSeal(hero2D, SectOf(hero2D));
    }
}

}  // namespace Orvessa::Keepwright
