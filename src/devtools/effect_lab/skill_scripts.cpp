/*
 * Films each known skill as a short scene, either through its profile's effects or with the older
 * sprite frames. Seq clears the stage, looks up the script by the skill's id, awaits it, and waits
 * for the recorder before clearing again. A script places its figures, starts the recording beside
 * itself and keeps time with co_await, so its waits have to fit within the seconds it gives to
 * Film. In most scripts the profile form hands over to one PlaySkill call, while the older form
 * launches, lands and tints by hand.
 */
#include "devtools/effect_lab/skill_scripts.hpp"

#include <algorithm>

#include "devtools/effect_lab/crowd.hpp"
#include "effects/vfx.hpp"

namespace Orvessa::Keepwright {
namespace {

/// One filming of a skill.
struct LabTake {
    bool source = false;  ///< with the older frame sets instead of the profile's effects
    std::string tag{};    ///< names the recording
};

/// Starts the recording of a take, in seconds of game time.
void Film(Lab& lab, const LabTake& take, float seconds) {
    // Runs under the lab's owner and is not awaited, so the scene goes on while it is filmed; Seq
    // waits for the end by asking the recorder.
    lab.owner.Run(lab.recorder.Rec(take.tag, seconds));
}

/// Missiles of the older form, side by side.
struct LabVolley {
    std::string_view visual;
    float pixelsPerFrame = 0;
    int count = 1;
    float apart = 0;  ///< in characters' heights
};

/// Sends them off, and gives the seconds that they fly.
float Shoot(Lab& lab, const LabVolley& volley, Vec3 from, Vec3 to) {
    // Each volley has to set pixelsPerFrame above its default of 0, since the flight time is the
    // distance divided by the speed drawn from it.
    const float flight = Length(to - from) / LabStage::SrcSpeed(volley.pixelsPerFrame);
    // Half steps matter for even counts: two shots get offsets -0.5 and 0.5, so an apart of 0.12
    // puts them 0.06 of a character's height below and above the line.
    const float middle = static_cast<float>(volley.count - 1) / 2;
    for (int shot = 0; shot < volley.count; ++shot) {
        const float offset = static_cast<float>(shot) - middle;
        const Vec3 lift = kUp * (ZARN_Vfx::CharH() * volley.apart * offset);
        lab.stage.Src({.visual = volley.visual,
                       .action = "fly",
                       .at = from + lift,
                       .direction = to - from,
                       .moveTo = to + lift,
                       .travel = flight});
    }
    return flight;
}

/// The hit of the older form, on a place.
void Land(Lab& lab, std::string_view visual, Vec3 at) {
    lab.stage.Src({.visual = visual, .action = "impact", .at = at});
}

/// The colours of the older form for what befalls a target.
namespace LabTints {
constexpr Color GREEN3{0.55f, 1, 0.55f};  // poison
constexpr Color CYAN{0.55f, 1, 1};        // cold, and a struck area
constexpr Color GOLD{1, 0.9f, 0.45f};     // burns
}  // namespace LabTints

using LabTargets = std::vector<Handle<ZARN_VfxHost>>;

/// Colours them for some seconds of game time.
Steps TintFor(LabTargets targets, Color color, float seconds) {
    for (const auto& target : targets) {
        LabStage::Tint(target, color);
    }
    // The list is a copy held by the coroutine, which needs it again after this wait, when the
    // caller's own may be gone.
    co_await Seconds(seconds);
    for (const auto& target : targets) {
        LabStage::Tint(target, kWhite);
    }
}

// ---- Wards that turn blows back

constexpr std::string_view kAlaHan = "VFX_ALAHAN_AURA_01";
constexpr std::string_view kKimCang = "VFX_KIMCANG_GUARD_01";

Handle<ZARN_VfxHost> PlaceDefender(Lab& lab) {
    return lab.stage.Char(
        {.visual = LabCast::kSabreHero, .at = {-0.4f, 0.1f}, .facing = {1.2f, 0}, .scale = 1.1f});
}

Handle<ZARN_VfxHost> PlaceAttacker(Lab& lab, Vec2 at) {
    return lab.stage.Char({.visual = LabCast::kSwordsman, .at = at, .facing = {-0.4f, 0.1f}});
}

// The ward is up before filming starts. Three blows then fall on the hero at about 0.6, 1.4 and
// 2.2 s, and the last wait ends near 3.0 s, inside the 3.6 s filmed. The ally wears the ward but
// is not attacked.
Steps SeqAlaHan(Lab& lab, LabTake take) {
    const auto hero = PlaceDefender(lab);
    const auto ally =
        lab.stage.Char({.visual = "VYP:a12:h12:w7", .at = {-1.9f, 0.45f}, .facing = {1.2f, 0}});
    const auto first = PlaceAttacker(lab, {0.8f, -0.05f});
    const auto second = PlaceAttacker(lab, {0.55f, 0.65f});
    if (take.source) {
        for (const auto& warded : {hero, ally}) {
            lab.stage.Src({.visual = "TEMP_FX_SRC_25",
                           .action = "aura",
                           .at = warded->Feet(),
                           .loop = true,
                           .bias = -60});
        }
    } else {
        ZARN_Vfx::Aura(kAlaHan, hero);
        ZARN_Vfx::Aura(kAlaHan, ally, /*team=*/true);
    }
    Film(lab, take, 3.6f);
    co_await Seconds(0.6f);
    for (const auto& attacker : {first, second, first}) {
        Attack(lab,
               {.attacker = attacker, .defender = hero, .source = take.source, .profile = kAlaHan});
        co_await Seconds(0.8f);
    }
}

// Shows a blow before the guard and blows against it: the first falls at 0.35 s, the guard comes
// at 0.9 s, and the others follow at 1.45, 2.2 and 2.95 s. The scene ends near 3.7 s of the 4.2 s
// filmed.
Steps SeqKimCang(Lab& lab, LabTake take) {
    const auto hero = PlaceDefender(lab);
    const auto first = PlaceAttacker(lab, {0.8f, -0.05f});
    const auto second = PlaceAttacker(lab, {0.6f, 0.65f});
    Film(lab, take, 4.2f);
    co_await Seconds(0.35f);
    // Names no profile, because the guard is not up yet.
    Attack(lab, {.attacker = first, .defender = hero, .source = take.source});
    co_await Seconds(0.55f);
    if (take.source) {
        lab.stage.Src(
            {.visual = "TEMP_FX_SRC_1201", .action = "state", .at = hero->Body(), .loop = true});
    } else {
        // The hero is both caster and target. PlaySkill plays the cast, and Aura with the same
        // profile puts the ward on the same figure.
        ZARN_Vfx::PlaySkill(kKimCang, {.caster = hero, .target = hero, .at = hero->Feet()});
        ZARN_Vfx::Aura(kKimCang, hero);
    }
    co_await Seconds(0.55f);
    for (const auto& attacker : {second, first, second}) {
        Attack(
            lab,
            {.attacker = attacker, .defender = hero, .source = take.source, .profile = kKimCang});
        co_await Seconds(0.75f);
    }
}

// ---- Missiles

/// A skill that throws missiles at one target.
struct LabMissile {
    std::string_view profile;
    std::string_view caster;
    std::string_view action;
    LabVolley volley;
    // Seconds from the cast pose to the launch, in the older form only; the profile form does not
    // read it.
    float castDelay = 0;
    float burns = 0;  ///< seconds
    float films = 0;  ///< seconds
};

Steps SeqProjectile(Lab& lab, LabTake take, LabMissile skill) {
    const auto caster = lab.stage.Char(
        {.visual = skill.caster, .at = {-2, 0.1f}, .facing = {1.6f, 0}, .scale = 1.1f});
    const auto target =
        lab.stage.Char({.visual = LabCast::kSwordsman, .at = {1.6f, 0}, .facing = {-2, 0.1f}});
    Film(lab, take, skill.films);
    co_await Seconds(0.35f);
    LabStage::Anim(caster, skill.action);
    // The profile form needs nothing more from the scene, which ends here while the recording runs
    // on.
    if (!take.source) {
        ZARN_Vfx::PlaySkill(skill.profile,
                            {.caster = caster, .target = target, .at = target->Feet()});
        co_return;
    }
    co_await Seconds(skill.castDelay);
    // Shoot launches at once and returns the flight time; waiting that long makes the hit appear
    // as the missiles arrive.
    co_await Seconds(Shoot(lab, skill.volley, caster->Feet(), target->Feet()));
    Land(lab, skill.volley.visual, target->Feet());
    LabStage::Anim(target, SpriteAction::kHit);
    if (skill.burns > 0) {
        co_await TintFor({target}, LabTints::GOLD, skill.burns);
    }
}

/// Sends the older missile at a walking target, and waits for it to land.
Steps FreezeInOldForm(Lab& lab, Handle<ZARN_VfxHost> caster, Handle<ZARN_VfxHost> target) {
    constexpr LabVolley kIceSword{.visual = "TEMP_FX_SRC_111", .pixelsPerFrame = 40};
    constexpr float kWalksMeanwhile = 0.165f;
    co_await Seconds(0.26f);
    // Leads the target, which walks left: 0.165 is what its speed of 0.55 in SeqSlow covers in 0.3
    // s. Changing that speed means changing this lead and the 0.3025 in FreezeWithProfile, which
    // is 0.55 times 0.55 s.
    const Vec3 aim = target->Feet() - kRight * kWalksMeanwhile;
    co_await Seconds(Shoot(lab, kIceSword, caster->Feet(), aim));
    // Lands at the target's feet as they are now, not at the aim, so the burst sits on the figure
    // even when the lead is a little off.
    Land(lab, kIceSword.visual, target->Feet());
    LabStage::Tint(target, LabTints::CYAN);
}

Steps FreezeWithProfile(Handle<ZARN_VfxHost> caster, Handle<ZARN_VfxHost> target) {
    constexpr float kWalksMeanwhile = 0.3025f;
    ZARN_Vfx::PlaySkill(
        "VFX_ICE_SWORD_01",
        {.caster = caster, .target = target, .at = target->Feet() - kRight * kWalksMeanwhile});
    // PlaySkill is not awaited, so this wait alone holds back the hit pose and the slowing that
    // SeqSlow does next.
    co_await Seconds(0.76f);
}

Steps SeqThienTruc(Lab& lab, LabTake take) {
    // Not a coroutine itself: it returns the steps of SeqProjectile, which takes the skill and the
    // take by value and so does not depend on this call's locals. With burns left at 0 the target
    // gets no tint.
    return SeqProjectile(
        lab, std::move(take),
        {.profile = "VFX_THIENTRUC_BLADE_01",
         .caster = LabCast::kSabreHero,
         .action = SpriteAction::kAttack,
         .volley = {.visual = "TEMP_FX_SRC_27", .pixelsPerFrame = 40, .count = 2, .apart = 0.12f},
         .castDelay = 0.3f,
         .films = 3});
}

Steps SeqPalmDragon(Lab& lab, LabTake take) {
    return SeqProjectile(lab, std::move(take),
                         {.profile = "VFX_PALM_DRAGON_01",
                          .caster = LabCast::kPalmHero,
                          .action = SpriteAction::kMagic,
                          .volley = {.visual = "TEMP_FX_SRC_128", .pixelsPerFrame = 60},
                          .castDelay = 0.36f,
                          .burns = 2,
                          .films = 3.6f});
}

Steps SeqSlow(Lab& lab, LabTake take) {
    const auto caster = lab.stage.Char(
        {.visual = LabCast::kSwordHero, .at = {-2.2f, 0.1f}, .facing = {1.6f, 0}, .scale = 1.1f});
    const auto target = lab.stage.Char({.visual = LabCast::kSwordsman,
                                        .at = {2.4f, 0.05f},
                                        .facing = {-2, 0.1f},
                                        .loop = SpriteAction::kWalk});
    const auto walker = target->GetNode()->Add<LabWalker>(Vec2(-0.55f, 0));
    Film(lab, take, 3.8f);
    co_await Seconds(0.3f);
    LabStage::Anim(caster, SpriteAction::kMagic);
    // Only the chosen coroutine is created. Both finish at the moment of the hit, so the steps
    // below serve either form.
    co_await (take.source ? FreezeInOldForm(lab, caster, target)
                          : FreezeWithProfile(caster, target));

    LabStage::Anim(target, SpriteAction::kHit);
    // Slows the walk from 0.55 to 0.275 for 1.5 s; the doubling then brings back exactly the old
    // speed.
    walker->vel /= 2.0f;
    co_await Seconds(1.5f);
    walker->vel *= 2.0f;
    LabStage::Tint(target, kWhite);
}

Steps SeqSword(Lab& lab, LabTake take) {
    constexpr LabVolley kSwords{
        .visual = "TEMP_FX_SRC_171", .pixelsPerFrame = 70, .count = 3, .apart = 0.1f};
    const auto caster = lab.stage.Char(
        {.visual = LabCast::kSwordHero, .at = {-1.9f, 0.1f}, .facing = {1.2f, 0}, .scale = 1.1f});
    const auto target =
        lab.stage.Char({.visual = LabCast::kSwordsman, .at = {1.3f, 0}, .facing = {-2, 0.1f}});
    Film(lab, take, 3.4f);
    co_await Seconds(0.3f);
    LabStage::Anim(caster, SpriteAction::kAttack);
    if (!take.source) {
        ZARN_Vfx::PlaySkill("VFX_FLYING_SWORD_01",
                            {.caster = caster, .target = target, .at = target->Feet()});
        co_return;
    }
    co_await Seconds(0.42f);
    co_await Seconds(Shoot(lab, kSwords, caster->Feet(), target->Feet()));
    Land(lab, kSwords.visual, target->Feet());
    LabStage::Anim(target, SpriteAction::kHit);
    const auto st = lab.stage.Src(
        {.visual = "TEMP_FX_SRC_STATE", .action = "stun", .at = target->Head(), .loop = true});
    co_await Seconds(1);
    // The state sprite loops, so the scene has to remove it; the handle is tested first in case
    // there is nothing to destroy.
    if (st) {
        st->GetNode()->Destroy();
    }
}

// ---- Skills that strike a place

Steps SeqPoison(Lab& lab, LabTake take) {
    const auto caster = lab.stage.Char(
        {.visual = LabCast::kPalmHero, .at = {-2, 0.1f}, .facing = {1.6f, 0}, .scale = 1.1f});
    const auto target =
        lab.stage.Char({.visual = LabCast::kSwordsman, .at = {1.4f, 0}, .facing = {-2, 0.1f}});
    // The older form waits 0.35, 0.22 and 4 s, which is 4.57 of the 5.2 s filmed.
    Film(lab, take, 5.2f);
    co_await Seconds(0.35f);
    LabStage::Anim(caster, SpriteAction::kMagic);
    if (!take.source) {
        ZARN_Vfx::PlaySkill("VFX_POISON_PALM_01",
                            {.caster = caster, .target = target, .at = target->Feet()});
        co_return;
    }
    co_await Seconds(0.22f);
    Land(lab, "TEMP_FX_SRC_86", target->Feet());
    LabStage::Anim(target, SpriteAction::kHit);
    co_await TintFor({target}, LabTints::GREEN3, 4);
}

Steps SeqAoE(Lab& lab, LabTake take) {
    constexpr Vec2 centre{1.5f, -0.05f};
    const Vec3 place = LabStage::O + Vec3(centre, 0);
    lab.stage.SetCam({0.1f, 0.95f}, 2.1f);
    const auto caster = lab.stage.Char(
        {.visual = LabCast::kPalmHero, .at = {-2.4f, 0.2f}, .facing = {1.6f, 0}, .scale = 1.1f});
    const auto troop = [&lab](std::string_view visual, Vec2 at) {
        return lab.stage.Char({.visual = visual, .at = at, .facing = {-2, 0}});
    };
    // These three stand close round the centre and are the ones that react; the archer placed
    // next, at (3.5, 0.5), is left out of the list.
    const LabTargets hits = {troop(LabCast::kSwordsman, {1.05f, 0.2f}),
                             troop(LabCast::kArcher, centre + Vec2(0.55f, 0.05f)),
                             troop(LabCast::kSwordsman, centre + Vec2(0.05f, -0.35f))};
    troop(LabCast::kArcher, centre + Vec2(2, 0.55f));  // stands clear of it
    Film(lab, take, 3.6f);
    co_await Seconds(0.3f);
    LabStage::Anim(caster, SpriteAction::kMagic);
    if (!take.source) {
        ZARN_Vfx::PlaySkill(
            "VFX_AOE_TUTUONG_01",
            {.caster = caster, .target = hits.front(), .at = place, .targets = hits});
        co_return;
    }
    co_await Seconds(0.36f);
    Land(lab, "TEMP_FX_SRC_99", place);
    co_await Seconds(0.1f);
    for (const auto& hit : hits) {
        LabStage::Anim(hit, SpriteAction::kHit);
    }
    co_await TintFor(hits, LabTints::CYAN, 1.5f);
}

struct SkillScript {
    std::string_view skill;
    Steps (*play)(Lab& lab, LabTake take);
};

// The order here is the order of FilmedSkills, and so of the full run. The ids are matched as
// whole text.
constexpr SkillScript kScripts[] = {
    {"25", SeqAlaHan}, {"27", SeqThienTruc}, {"128", SeqPalmDragon}, {"86", SeqPoison},
    {"111", SeqSlow},  {"171", SeqSword},    {"99", SeqAoE},         {"1201", SeqKimCang},
};

}  // namespace

std::vector<std::string> FilmedSkills() {
    std::vector<std::string> skills;
    for (const SkillScript& script : kScripts) {
        skills.emplace_back(script.skill);
    }
    return skills;
}

StepsOf<bool> Seq(Lab& lab, std::string skill, bool source) {
    lab.stage.Clear();
    lab.stage.SetCam({-0.1f, 0.95f}, 1.9f);
    const std::string tag = skill + (source ? "_SOURCE" : "_REMASTER");
    lab.log.L("seq {}", tag);

    // An unknown id records nothing and yields false, with the stage cleared all the same. For id
    // 25 the recordings are tagged 25_SOURCE and 25_REMASTER.
    const auto script = std::ranges::find(kScripts, skill, &SkillScript::skill);
    const bool isKnown = script != std::end(kScripts);
    if (isKnown) {
        co_await script->play(lab, {.source = source, .tag = tag});
        // The recording may outlast the scene.
        co_await Until([&lab] { return !lab.recorder.IsRecording(); });
    }
    // Comes after the wait, since clearing earlier would empty the last pictures.
    lab.stage.Clear();
    co_return isKnown;
}

}  // namespace Orvessa::Keepwright
