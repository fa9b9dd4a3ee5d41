#include "skills/particles/skill_particles.hpp"

#include <algorithm>
#include <iterator>

#include "effects/flat/fx.hpp"
#include "heroes/attack/skill_release.hpp"
#include "skills/entry/particle_parts.hpp"
#include "skills/particles/luc_mach_fx.hpp"
#include "skills/particles/particle_bridge.hpp"
#include "skills/particles/sects/sequences.hpp"

namespace Orvessa::Keepwright::SkillParticles {

using namespace ZARN_EfkNC;

namespace {

struct FirstSkill {
    std::string_view id;
    Steps (*play)(Shot shot);
};
constexpr FirstSkill kFirstSkills[] = {
    {"SKILL_DM_72", Dm72V2}, {"SKILL_DM_74", Dm74},   {"SKILL_CB_128", Cb128},
    {"SKILL_CB_131", Cb131}, {"SKILL_MG_194", Mg194}, {"SKILL_MG_202", Mg202},
};

void Run(Steps steps) {
    ParticleBridge::Ensure().Run(std::move(steps));
}

bool SectSkill(const Shot& shot) {
    const auto* found = std::ranges::find(kFirstSkills, shot.skillId, &FirstSkill::id);
    if (found == std::end(kFirstSkills)) {
        return false;
    }
    if (shot.figure && !shot.figure->Layers().skills->SkillJustStarted(shot.skillId)) {
        shot.figure->Layers().skills->SectPlaySkill(shot.skillId, shot.to);
    }
    ++counts.SectSkillPlays;
    Run(found->play(shot));
    return true;
}

bool SixSwords(const Shot& shot) {
    constexpr float kShortestCast = 0.3f;
    ZARN_LucMachFx::Play(
        {.from = HandOf(shot.figure, shot.from), .to = shot.to, .cell = ZARN_FX::CellSize()},
        std::max(shot.castTime, kShortestCast));
    return true;
}

}  // namespace

bool Play(const HeroCast& cast, Vec3 from, Vec3 to) {
    constexpr float kShortestCast = 0.05f;
    const std::string& id = cast.skill.skillId;
    const Shot shot{.figure = cast.figure->Get<ZARN_Char3D>(),
                    .skillId = id,
                    .feet = cast.figure->Position(),
                    .from = from,
                    .to = to,
                    .castTime = std::max(cast.skill.castTime, kShortestCast)};
    if (IsSectSkill1(id)) {
        return SectSkill(shot);
    }
    if (id == "SKILL_DM_72" && On("dm72")) {
        ++counts.Dm72Plays;
        Run(Dm72(shot));
        return true;
    }
    if (id == "SKILL_DT_223" && On("dt6m")) {
        return SixSwords(shot);
    }
    if (id == "SKILL_NM_96" && On("nm96")) {
        ++counts.Nm96Plays;
        Run(ZARN_Char3D::NmMotion2() ? Nm96Hand(shot) : Nm96(shot));
        return true;
    }
    const bool anySpear = On("tvall") || On("tv38") || On("tv41") || On("tv823x");
    return id.starts_with("SKILL_TV_") && anySpear && TvSkill(shot);
}

bool DmDart(Handle<Node> hero, Vec3 target, float flight) {
    constexpr float kThrow = 0.15f;
    constexpr float kShortest = 0.08f;
    const Handle<ZARN_Char3D> figure = hero ? hero->Get<ZARN_Char3D>() : nullptr;
    if (!figure || !On("dmatk")) {
        return false;
    }
    ++counts.DmDarts;
    Run(DartAttack(figure, target, std::max(flight - kThrow, kShortest)));
    return true;
}

void PreviewNm96Old(Handle<Node> hero, Vec3 to) {
    Run(Nm96Hand({.figure = hero ? hero->Get<ZARN_Char3D>() : nullptr,
                  .from = hero ? hero->Position() : to,
                  .to = to}));
}

}  // namespace Orvessa::Keepwright::SkillParticles
