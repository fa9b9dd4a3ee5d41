#include "skills/spear/tv_vfx_3d.hpp"

#include <algorithm>

#include "core/log.hpp"
#include "core/strings.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "skills/spear/draw/screen_regions.hpp"
#include "skills/spear/flashes.hpp"
#include "skills/spear/occlusion_test.hpp"
#include "skills/spear/skill_table.hpp"
#include "skills/spear/spear_numbers.hpp"
#include "stage/battle_on_show.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {

using namespace SpearSect;

namespace {

/// How many times each skill of the player's plays at once, to measure what they cost; and whether
/// the copies play in full.
constexpr IntegerOption PerfN{"-zarntvvfxperf", 1};
constexpr OnWhenOne PerfFull{"-zarntvvfxperffull"};
/// "full", "medium" or "low": how much of the skill, and of its copies, is drawn.
constexpr TextOption PlayerLod{"-zarntvvfxlod", "full"};
constexpr TextOption PerfLod{"-zarntvvfxperflod", "low"};
/// Only the skills with these codes play: "hp", "dh", "bl", "cy".
constexpr TextOption Only{"-zarntvvfxonly"};

constexpr int kMostCopies = 20;
constexpr std::string_view LOD_NAME[] = {"TV_VFX_FULL", "TV_VFX_MEDIUM", "TV_VFX_LOW"};

int LodArg(const TextOption& option) {
    constexpr std::string_view kLevels[] = {"full", "medium", "low"};
    for (const std::string& wanted : {option(), std::string(option.usual)}) {
        if (const auto* level = std::ranges::find(kLevels, wanted); level != std::end(kLevels)) {
            return static_cast<int>(level - kLevels);
        }
    }
    return 0;
}

int Copies() {
    return std::clamp(PerfN(), 1, kMostCopies);
}

/// The copies stand in a spiral around the skill itself.
Vec3 PlaceOf(int copy) {
    if (copy == 0) {
        return Vec3(0);
    }
    const float angle = 2.39996f * static_cast<float>(copy);
    const float radius = 2.2f + 0.9f * std::sqrt(static_cast<float>(copy));
    return Vec3(std::cos(angle), 0, std::sin(angle)) * radius;
}

}  // namespace

bool ZARN_TvVfx3D::On() {
    return Flag() && ZARN_World3D::Shown();
}

bool ZARN_TvVfx3D::Handles(std::string_view skillId) {
    return std::ranges::count(kSkills, skillId, &SkillRow::skillId) > 0;
}

bool ZARN_TvVfx3D::HandlesSlot() {
    constexpr float kRecently = 2.5f;
    return Time::Now() - lastPlayerBegin < kRecently;
}

bool ZARN_TvVfx3D::PlaysBlow(Handle<ZARN_Char3D> hero) {
    return _i && std::ranges::any_of(_i->insts, [hero](const auto& inst) {
               return inst->IsReal() && inst->GetCast().h == hero && inst->GetCast().skill->strikes;
           });
}

ZARN_TvVfx3D& ZARN_TvVfx3D::Ensure() {
    if (!_i) {
        _i = CreatePersistent<ZARN_TvVfx3D>("~ZARN_TvVfx3D");
    }
    return *_i;
}

void ZARN_TvVfx3D::OnCreated() {
    Camera::preCull.Connect(this, [this](const Camera& camera) { PreCull(camera); });
    Log::Info("[TVVFX] VFX 3D Thien Vuong BAT | perf x{}{}", Copies(),
              PerfFull() ? " (tat ca FULL)" : "");
}

// ---- What plays

void ZARN_TvVfx3D::Begin(Handle<ZARN_Char3D> hero, std::string_view clip, Vec3 target) {
    const auto* skill = std::ranges::find_if(
        kSkills, [clip](const SkillRow& row) { return clip.find(row.clip) != clip.npos; });
    if (!On() || !hero || skill == std::end(kSkills) ||
        (!Only().empty() && !Strings::Contains(Only(), skill->code))) {
        return;
    }
    Ensure().CutThose([&](const Inst& inst) {
        // A new aura takes the place of the old one.
        const bool isSameAura = !skill->strikes && inst.GetCast().skill == skill;
        return inst.GetCast().h == hero && (!inst.OutlastsClip() || isSameAura);
    });
    _i->Play(*skill, hero, Tgt::FindTarget(target));
}

void ZARN_TvVfx3D::Play(const SkillRow& skill, Handle<ZARN_Char3D> hero, const Tgt& tgt) {
    const bool isPlayer = SpearNumbers::IsPlayer(hero);
    const int lod = isPlayer ? LodArg(PlayerLod) : 1;
    const int copyLod = PerfFull() ? 0 : LodArg(PerfLod);
    const int count = isPlayer ? Copies() : 1;
    lastPlayerBegin = isPlayer ? Time::Now() : lastPlayerBegin;
    for (int i = 0; i < count; ++i) {
        insts.push_back(skill.make({.skill = &skill,
                                    .h = hero,
                                    .tgt = tgt,
                                    .lod = i == 0 ? lod : copyLod,
                                    .off = PlaceOf(i)}));
    }
    counts.PeakInst = std::max(counts.PeakInst, Count(insts));
    const std::string copies =
        count > 1 ? fmt::format(" +{} ban sao {}", count - 1, LOD_NAME[copyLod]) : "";
    Log::Info("[TVVFX] BEGIN {} lod={}{} x{} target={} frame={}", skill.name, LOD_NAME[lod], copies,
              count, tgt.site ? tgt.type : (tgt.ok ? "cell" : "none"), Time::FrameCount());
}

void ZARN_TvVfx3D::OnEvent(Handle<ZARN_Char3D> hero, std::string_view event) {
    if (!Flag()) {
        return;
    }
    if (SpearNumbers::IsPlayer(hero)) {
        SpearNumbers::NumEvent(event);
    }
    if (!On() || !_i) {
        return;
    }
    for (const auto& inst : _i->insts) {
        if (inst->GetCast().h == hero && Strings::Contains(event, inst->GetCast().skill->event)) {
            inst->UpdateTip();
            inst->OnEvent(event);
        }
    }
}

void ZARN_TvVfx3D::ClipStart(Handle<ZARN_Char3D> hero) {
    constexpr float kOwnClip = 0.1f;  // that with which a skill has just begun
    if (_i) {
        _i->CutThose([hero](const Inst& inst) {
            return inst.GetCast().h == hero && !inst.OutlastsClip() && inst.t > kOwnClip;
        });
    }
}

void ZARN_TvVfx3D::CutThose(const std::function<bool(const Inst&)>& ends) {
    std::vector<Cast> cut;
    std::erase_if(insts, [&](const auto& inst) {
        const bool ended = ends(*inst);
        if (ended && inst->IsReal()) {
            cut.push_back(inst->GetCast());
        }
        return ended;
    });
    for (const Cast& cast : cut) {
        if (SpearNumbers::IsPlayer(cast.h)) {
            SpearNumbers::CutSkill(cast.skill->skillId);
        }
    }
}

void ZARN_TvVfx3D::Update() {
    const float seconds = Time::Delta();
    TickReacts(seconds);
    TickFlashes(seconds);
    if (!On()) {
        Items::Clear();
        insts.clear();
        return;
    }
    OccTest();
    Items::Tick(seconds);
    std::erase_if(insts, [seconds](const auto& inst) {
        inst->t += seconds;
        return !inst->GetCast().h || inst->t > inst->GetCast().skill->life;
    });
    for (const auto& inst : insts) {
        inst->Tick(seconds);
    }
    FxRects(insts);
    if (!Items::All().empty() || !insts.empty() || AnyReacts()) {
        ZARN_World3D::FxWant();
    }
}

}  // namespace Orvessa::Keepwright
