/*
 * Stages two skills, a poison palm and an area blow, each as a coroutine that places its figures,
 * starts the recording and then keeps time by waiting. With take.source false the show is handed
 * to PlaySkill and the scene ends early; otherwise the older sprites, hit poses and tints are
 * timed by hand.
 */
#include "devtools/effect_lab/script_steps.hpp"

namespace Orvessa::Keepwright {

Steps SeqPoison(Lab& lab, LabTake take) {
    const auto caster = lab.stage.Char(
        {.visual = LabCast::kPalmHero, .at = {-2, 0.1f}, .facing = {1.6f, 0}, .scale = 1.1f});
    const auto target =
        lab.stage.Char({.visual = LabCast::kSwordsman, .at = {1.4f, 0}, .facing = {-2, 0.1f}});
    // The recording runs beside the scene and has to outlast it: in the older form the waits add
    // up to 0.35 + 0.22 + 4 = 4.57 s, under the 5.2 s filmed.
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
    const LabTargets hits = {troop(LabCast::kSwordsman, {1.05f, 0.2f}),
                             troop(LabCast::kArcher, centre + Vec2(0.55f, 0.05f)),
                             troop(LabCast::kSwordsman, centre + Vec2(0.05f, -0.35f))};
    troop(LabCast::kArcher, centre + Vec2(2, 0.55f));  // stands clear of it
    Film(lab, take, 3.6f);
    co_await Seconds(0.3f);
    LabStage::Anim(caster, SpriteAction::kMagic);
    if (!take.source) {
        // The area skill gets one main target and also the full list of those hit.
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

}  // namespace Orvessa::Keepwright
