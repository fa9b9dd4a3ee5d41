#include "realtime/figures/world_acts.hpp"

#include "combat/presentation/plain_cast.hpp"
#include "core/log.hpp"
#include "core/random.hpp"
#include "effects/weight/hit_stop.hpp"
#include "engine/math/directions.hpp"
#include "engine/render/graphics.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/attack_chain.hpp"
#include "heroes/attack/skill_release.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/control/aim.hpp"
#include "realtime/control/targets.hpp"
#include "realtime/entities/entity.hpp"
#include "realtime/mp_lab.hpp"
#include "services/audio/sfx.hpp"
#include "services/quality/web_env.hpp"
#include "sim/rooms/mp_core.hpp"
#include "skills/doan_thi/dodge_stance.hpp"
#include "skills/signatures.hpp"
#include "skills/spear/tv_vfx_3d.hpp"
#include "skills/vo_dang/sword_rain.hpp"
#include "skills/voz_eved/dragons.hpp"

namespace Orvessa::Keepwright {
using namespace ZarnMpCore;
namespace {

/// The two skills that are cast at many at once.
namespace MpStaged {

using Skills::FanTarget;

/// The sword rain falls on many, and the dragons come as a fan.
constexpr OnUnlessZero RainOn{"-zarnvkrain"};
constexpr OnUnlessZero Cb18On{"-zarncb18"};
/// How many dragons the fan has; 0 leaves it to the platform.
constexpr IntegerOption FanSize{"-zarncb18n"};

/// In test mode, the first castings are filmed.
constexpr OnWhenOne FilmsSkills{"-zarnvkshot"};

Steps SkillShotCo(std::string tag) {
    constexpr int kPictures = 40;
    constexpr float kGap = 0.08f;  // seconds
    const std::string folder = TestRun::OutputFolder();
    for (int i = 0; i < kPictures && !folder.empty(); ++i) {
        co_await Seconds(kGap);
        co_await EndOfFrame();
        Graphics::CaptureScreen().Save(fmt::format("{}/{}_{:02}.png", folder, tag, i));
    }
}

void Film(ZARN_MpLab& lab, std::string_view tag, int targets) {
    constexpr int kFilms = 2;
    constexpr int kLeastTargets = 3;
    static int vkShots = 0;
    if (ZARN_Device::TestMode() && FilmsSkills() && vkShots < kFilms && targets >= kLeastTargets) {
        lab.Run(SkillShotCo(fmt::format("{}{}", tag, ++vkShots)));
    }
}

FanTarget InView(const ZARN_MpLab& lab, const MpTarget& foe) {
    return {.to2 = lab.scene.P2(foe.at), .follow = foe.host};
}

/// Toward the nearest foe, or where the caster walks.
Vec3 AxisOf(const Ent& caster, const std::vector<MpTarget>& near) {
    constexpr float kStands = 0.01f;  // metres
    const Vec3 toFoe = near.empty() ? Vec3(0.0f) : Normalized(near.front().at - caster.vis);
    return toFoe != Vec3(0.0f) ? toFoe : MpFoes::WalksToward(caster, kStands).value_or(kForward);
}

bool IsAhead(const MpTarget& foe, Vec3 from, Vec3 axis) {
    constexpr float kTouching = 0.8f;
    constexpr float kFanDegrees = 140.0f;  // in which a dragon goes for a foe
    const Vec3 way = foe.at - from;
    return Length(way) <= kTouching || Angle(way, axis) <= kFanDegrees / 2;
}

/// The i-th of the dragons without a foe. Neighbours in time are far apart.
Vec3 FreeFlight(int i, int count, Vec3 axis) {
    constexpr int kStride = 7;
    constexpr float kSpreadDegrees = 124.0f;  // over which those without a foe fly
    const float share =
        count < 2 ? 0.5f : static_cast<float>(kStride * i % count) / static_cast<float>(count - 1);
    const float turn = (Clamp01(share) - 0.5f) * kSpreadDegrees;
    return Euler(0, turn, 0) * axis * Random::Shared().Range(6.5f, 8.5f);
}

int DragonCount() {
    const int usual = ZARN_WebEnv::IOS() ? 8 : 18;
    return FanSize() > 0 ? FanSize() : usual;
}

/// Swords rain on everybody round the caster.
bool VkRain(ZARN_MpLab& lab, const Ent& caster) {
    constexpr float kRainRadius = 7.0f;  // metres
    constexpr std::size_t kMostSwords = 24;
    if (!RainOn()) {
        return false;
    }
    std::vector<MpTarget> foes = MpFoes::Within(MpFoes::Foes(lab, caster), caster.vis, kRainRadius);
    foes.resize(std::min(foes.size(), kMostSwords));
    std::vector<FanTarget> targets;
    for (const MpTarget& foe : foes) {
        targets.push_back(InView(lab, foe));
    }
    if (!Skills::VdVanKiemRain(caster.c3, targets, kRainRadius * lab.scene.U())) {
        return false;
    }
    Log::Info("[VK] Van Kiem Quy Tong kiem vu: dich trong 7 m {}", Count(foes));
    Film(lab, "vk", Count(foes));
    return true;
}

/// Dragons fly out like a fan, and go for those ahead.
bool CbDragonFan(ZARN_MpLab& lab, const Ent& caster) {
    constexpr float kFanRadius = 9.0f;
    if (!Cb18On()) {
        return false;
    }
    std::vector<MpTarget> foes = MpFoes::Within(MpFoes::Foes(lab, caster), caster.vis, kFanRadius);
    const Vec3 axis = AxisOf(caster, foes);
    std::erase_if(foes, [&](const MpTarget& foe) { return !IsAhead(foe, caster.vis, axis); });

    const int count = DragonCount();
    std::vector<FanTarget> fan;
    for (int i = 0; i < count; ++i) {
        fan.push_back(i < Count(foes) ? InView(lab, foes[i])
                                      : FanTarget{.to2 = lab.scene.P2(caster.vis +
                                                                      FreeFlight(i, count, axis))});
    }
    Skills::CbDragonFan(caster.c3, fan);
    Log::Info("[CB18] Hang Long Thap Bat: {} rong 3D | quai trong quat {}", count, Count(foes));
    Film(lab, "cb", Count(foes));
    return true;
}

}  // namespace MpStaged

/// Every sect's skills show their effects.
constexpr OnWhenOne AllSectsShow{"-zarnmpsigall", true};
/// How many of the other players' show at once.
constexpr IntegerOption MostOfOthers{"-zarnmpsigothers", 2};

constexpr float kEffectSeconds = 2.4f;

/// When the effects of other players will be over.
std::array<float, 8> sigUntil{};

/// False when too many play already.
bool TakeEffectSlot() {
    const float now = Time::Now();
    const auto plays = [now](float until) { return until > now; };
    if (std::ranges::count_if(sigUntil, plays) >= MostOfOthers()) {
        ++MpWorldActs::SigSkipped;
        return false;
    }
    const auto free = std::ranges::find_if_not(sigUntil, plays);
    if (free != sigUntil.end()) {
        *free = now + kEffectSeconds;
    }
    return true;
}

bool MayShowEffect(const Ent& actor, bool isOwn) {
    constexpr std::string_view kCostly[] = {"DT", "VD", "TY"};
    if (!AllSectsShow() && std::ranges::count(kCostly, SectFamily2(actor.sect)) > 0) {
        return false;
    }
    return isOwn || TakeEffectSlot();
}

/// Skills whose look lies in particle files or in a profile, and so is that of raids.
struct PlainLook {
    std::string_view id;
    std::string_view profile;
};
constexpr PlainLook kPlainLooks[] = {{"SKILL_NM_103", "VFX_NM_PHONGSUONG_01"},
                                     {"SKILL_DM_72", "VFX_DM_TIEULY_01"},
                                     {"SKILL_CB_128", "VFX_PALM_DRAGON_01"}};

/// Null for a skill with another look.
const PlainLook* PlainLookOf(std::string_view id) {
    const auto* look = std::ranges::find(kPlainLooks, id, &PlainLook::id);
    return look != std::end(kPlainLooks) ? look : nullptr;
}

/// The clip, too.
void ShowAsInRaids(const Ent& actor, const PlainLook& look, const Skills::SkillCast& cast) {
    Combat::ShowPlainCast(
        {.skill = {.skillId = std::string(look.id), .vfxProfile = std::string(look.profile)},
         .figure = actor.host,
         .building = cast.target,
         .origin = actor.host->Position(),
         .point = cast.to2});
}

/// The events of its clip light it.
bool IsLitByClip(std::string_view id) {
    return ZARN_TvVfx3D::On() && ZARN_TvVfx3D::Handles(id);
}

/// A cast at somebody out of reach. Bells, beams and dragons need a target.
void ShowEffectAtEdge(const std::string& id, const Skills::SkillCast& cast) {
    if (Skills::HasSig(id)) {
        Skills::Sig(id, cast);
    } else if (!Skills::IsSpecial(id)) {
        Skills::PlayEffects(id, cast);
    }
}

void ShowEffect(ZARN_MpLab& lab, const Ent& actor, const std::string& id,
                const Skills::SkillCast& cast) {
    const bool isStaged = (id == "SKILL_VD_852" && MpStaged::VkRain(lab, actor)) ||
                          (id == "SKILL_CB_131" && MpStaged::CbDragonFan(lab, actor));
    if (isStaged) {
        return;
    }
    if (Skills::HasSig(id)) {
        Skills::Sig(id, cast);
    } else {
        Skills::PlayEffects(id, cast);
    }
}

/// Skills of others, and those out of view, neither move the camera nor stop the clock, whenever
/// they land.
bool IsMuted(const ZARN_MpLab& lab, const Ent& actor) {
    return actor.ent != lab.link.myEnt || !lab.Find<MpBattlefield>()->Sees(actor.vis) ||
           Hearing::Rel(actor.host->Position()) > 1;
}

/// The skill strikes all round the hero, wherever it is aimed.
bool IsAreaSkill(int slot, std::string_view id) {
    return ShapeOf(slot) == Shape::Around && id != "SKILL_VD_167" && !id.starts_with("SKILL_DM_");
}

/// An area skill is aimed at the middle of all whom it strikes, unless that lies quite elsewhere
/// than the nearest of them.
std::optional<Vec3> AimArea(Vec3 from, float reach, std::optional<Vec3> middle,
                            std::optional<Vec3> aim) {
    constexpr float kSameWay = 0.5f;  // the cosine
    const Vec3 toMiddle = middle ? Normalized(Level(*middle - from)) : Vec3(0.0f);
    const Vec3 toAim = aim ? Normalized(Level(*aim - from)) : Vec3(0.0f);
    const bool disagree =
        toMiddle != Vec3(0.0f) && toAim != Vec3(0.0f) && glm::dot(toMiddle, toAim) < kSameWay;
    if (middle && !disagree) {
        return middle;
    }
    return aim ? std::optional(from + ClampLength(Level(*aim - from), reach / 2)) : std::nullopt;
}

constexpr float kBlowAimsWithin = 6.0f;  ///< metres

/// Where soldiers and houses are struck too, an act is for none of the heroes when the nearest is
/// far off.
bool IsMeant(int fired, const Ent& actor, const Ent& target) {
    const float reach =
        Fired::IsSkill(fired) ? MpTargeting::AimReachOf(Fired::SlotOf(fired)) : kBlowAimsWithin;
    return !MpBattlefield::BfActive() || Length(Level(target.vis - actor.vis)) <= reach;
}

}  // namespace

void MpWorldActs::Acted(const MpAct& act) {
    const Ent* actor = lab.entities.Find(act.ent);
    if (!ZARN_MpLab::World || actor == nullptr || act.fired == Fired::kDash) {
        return;
    }
    const Ent* target = lab.entities.Find(act.target);
    if (target == nullptr) {
        target = MpTargeting::NearestTo2(lab.entities.ents, *actor);
    }
    const bool isMeant =
        act.IsForItself() || (target != nullptr && IsMeant(act.fired, *actor, *target) &&
                              !StrikesMarkedOther(act.fired, *actor));
    toldWay_ = actor->ent == lab.link.myEnt ? Vec3(0.0f) : act.way;
    WorldAct(*actor, act.fired, isMeant ? target : nullptr);
}

void MpWorldActs::WorldAct(const Ent& actor, int fired, const Ent* target) {
    if (!actor.c3) {
        return;
    }
    if (Fired::IsSkill(fired)) {
        CastSkill(actor, Fired::SlotOf(fired), target);
    } else {
        Attack(actor, target);
    }
}

void MpWorldActs::Attack(const Ent& actor, const Ent* target) {
    const std::optional<Vec3> at = target != nullptr ? target->vis : BlowAim(actor);
    actor.c3->Layers().chain->MpNormalAttack(lab.scene.P2(at.value_or(actor.vis)), at.has_value());
}

/// The player has a soldier or a house marked, and his hero reaches it, whoever stands nearer.
bool MpWorldActs::StrikesMarkedOther(int fired, const Ent& actor) const {
    const std::optional<MpTarget>& marked = lab.Find<MpAim>()->marked;
    return actor.ent == lab.link.myEnt && marked && marked->kind != MpTarget::Hero &&
           Length(Level(marked->at - actor.vis)) <= RangeOf(fired) + marked->radius;
}

/// The own hero strikes the target that the player sees marked.
std::optional<Vec3> MpWorldActs::BlowAim(const Ent& actor) const {
    const std::optional<MpTarget>& marked = lab.Find<MpAim>()->marked;
    const bool strikesMarked =
        actor.ent == lab.link.myEnt && marked &&
        Length(Level(marked->at - actor.vis)) <= kBlowAimsWithin + marked->radius;
    return strikesMarked ? marked->at : MpFoes::FreeAim(lab, actor, kBlowAimsWithin, toldWay_);
}

void MpWorldActs::CastSkill(const Ent& actor, int slot, const Ent* target) {
    constexpr float kBeyond = 0.5f;  // metres past its reach that the skill still goes for
    const std::string& id = actor.skills.at(slot);
    if (id.empty()) {
        actor.c3->Layers().chain->TriggerAttackPreview();
        return;
    }
    if (target == &actor) {
        CastOnSelf(actor, slot);
        return;
    }
    const bool isOwn = actor.ent == lab.link.myEnt;
    const MutedPunch muted(IsMuted(lab, actor));
    const float reach = SK_R[slot] + kBeyond;
    const Vec3 way = target != nullptr ? Level(target->vis - actor.vis) : Vec3(0.0f);
    const bool isFar = Length(way) > reach;
    const Vec3 at = target != nullptr ? actor.vis + ClampLength(way, reach)
                                      : AimOf(actor, slot, id).value_or(actor.vis);

    Skills::SkillCast cast{.hero = actor.c3, .to2 = lab.scene.P2(at)};
    if (!isFar && target != nullptr) {
        cast.target = target->host;
    }
    const PlainLook* plain = PlainLookOf(id);
    if (plain != nullptr && MayShowEffect(actor, isOwn)) {
        ShowAsInRaids(actor, *plain, cast);
        return;
    }
    const bool hasClip = actor.c3->Layers().skills->SectPlaySkill(id, cast.to2) > 0.0f;
    if (!hasClip) {
        actor.c3->Layers().chain->TriggerAttackPreview();
    }
    if (hasClip && IsLitByClip(id)) {
        return;
    }
    if (isFar) {
        ShowEffectAtEdge(id, cast);
    } else if (MayShowEffect(actor, isOwn)) {
        ShowEffect(lab, actor, id, cast);
    }
}

/// As in raids. What the skills of others do is not told.
void MpWorldActs::CastOnSelf(const Ent& actor, int slot) const {
    constexpr const char* kUsualProfile = "VFX_KIMCANG_GUARD_01";
    const bool isOwn = actor.ent == lab.link.myEnt;
    const MutedPunch muted(IsMuted(lab, actor));
    const Vec3 at = actor.host->Position();
    if (!MayShowEffect(actor, isOwn)) {
        actor.c3->Layers().skills->SectPlaySkill(actor.skills.at(slot), at);
        return;
    }
    Data::ZarnHeroSlot skill =
        isOwn ? lab.controls.myCasts.at(slot)
              : Data::ZarnHeroSlot{.skillId = actor.skills.at(slot), .vfxProfile = kUsualProfile};
    skill.targetMode = Data::ZarnTarget::SELF;
    Combat::ShowPlainCast({.skill = skill, .figure = actor.host, .origin = at, .point = at});
    if (skill.evadeSec > 0.0f) {
        Skills::LangBaStart(actor.host, skill.evadeSec);
    }
}

/// The own hero goes for the target that the player sees marked.
std::optional<Vec3> MpWorldActs::MonsterAim(const Ent& actor, float range) {
    const bool isOwn = actor.ent == lab.link.myEnt;
    const std::optional<MpTarget> marked = isOwn ? lab.Find<MpAim>()->BfTarget() : std::nullopt;
    return marked ? std::optional(marked->at) : MpFoes::FreeAim(lab, actor, range, toldWay_);
}

std::optional<Vec3> MpWorldActs::AimOf(const Ent& actor, int slot, const std::string& skillId) {
    constexpr float kAimsBeyond = 3.0f;
    if (!lab.fightsMonsters) {
        const bool isOwn = actor.ent == lab.link.myEnt;
        const auto at = isOwn ? lab.Find<MpAim>()->SkillTarget(slot, actor.vis) : std::nullopt;
        return at ? at : MpFoes::FreeAim(lab, actor, MpTargeting::AimReachOf(slot), toldWay_);
    }
    const float reach = SK_R[slot] + (ShapeOf(slot) == Shape::Around ? 0.3f : 0.0f);
    const std::optional<Vec3> aim = MonsterAim(actor, reach + kAimsBeyond);
    if (!IsAreaSkill(slot, skillId)) {
        return aim;
    }
    const auto struck = MpFoes::Within(MpFoes::Foes(lab, actor), actor.vis, reach);
    return AimArea(actor.vis, reach, MpFoes::MiddleOf(struck), aim);
}

}  // namespace Orvessa::Keepwright
