/*
 * Films the skills of the 3D hero on a battle stage and logs what came of them. Vr3DSkill drives
 * one FixedSkillFilm through real casts, windows of the frame rate and previews without the
 * server; the dragon and dharma scenarios start their effects straight on the figure. Counters
 * such as Casts, Contacts and PeakFx are shared by everything that plays effects, so a step notes
 * them beforehand and logs the difference, or zeroes them first. The battle runs on during each
 * wait, so figures are checked or asked for again afterwards. Each scenario enters the stage first
 * and ends the battle last.
 */
#include <optional>

#include "autopilot/scenarios/looks/hero_stage.hpp"
#include "autopilot/scenarios/looks/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/hud.hpp"
#include "devtools/dragon_study.hpp"
#include "heroes/attack/attack_chain.hpp"
#include "heroes/attack/fixed_skills.hpp"
#include "heroes/look/hero_look.hpp"
#include "heroes/room_effects/room_effects.hpp"
#include "launch/option.hpp"
#include "services/audio/battle_sfx.hpp"
#include "services/audio/sfx.hpp"
#include "skills/timeline/move_timeline.hpp"
#include "skills/timeline/pieces.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace Moves = ZARN_TLSkillFx;
namespace {

// The id finds the slot in the hero's loadout, the clip picks both the animation and its moment in
// SK_CONTACT, and the name goes into the log and the names of the pictures.
struct FixedSkill {
    int clip;  ///< counted from SK_A
    std::string_view id;
    std::string name;
    float previewMetres;  ///< to the target of its preview
};

const FixedSkill kSkills[] = {{0, "SKILL_SL_DAO_21", "A_PHUCMA", 1.6f},
                              {1, "SKILL_SL_DAO_24", "B_PHAGIOI", 4.5f},
                              {2, "SKILL_SL_DAO_1241", "C_DAITHUA", 4.0f}};

/// Tells the pictures with the skills' effects from those without.
std::string EffectTag() {
    constexpr OnUnlessZero ShowsEffects{"-zarn3dfx"};
    return ShowsEffects() ? "VFX" : "NOVFX";
}

std::string SlotFacts(const Data::ZarnHeroSlot& skill) {
    return fmt::format("{} {} tm={} cd={} tam={} cast={}", skill.skillId, skill.name,
                       Combat::TargetModeName(skill.targetMode), Format::Number(skill.cooldown),
                       Format::Number(skill.castRange), Format::Number(skill.castTime));
}

// Gives 0 while there is no combat HUD, so it can be asked for at any time.
int HeroCastHits() {
    return ZARN_CombatHud::I ? ZARN_CombatHud::I->castPresenter.fixedSkills.Hero3DHits : 0;
}

/// Four stills around the moment at which the clip strikes.
Steps ShootClip(Autopilot& run, Handle<ZARN_Char3D> figure, int clip, std::string name) {
    // The other moments are derived from the contact: one at 0.6 seconds gives stills at 0.21,
    // 0.48, 0.63 and 0.9. They are awaited one after another, so they must rise, which holds for a
    // contact later than about 0.19.
    const float contact = SK_CONTACT().at(clip);
    co_await ShotAtT(run, figure, 0.35f * contact, name + "_1_anticipation");
    co_await ShotAtT(run, figure, contact - 0.12f, name + "_2_precontact");
    co_await ShotAtT(run, figure, contact + 0.03f, name + "_3_contact");
    co_await ShotAtT(run, figure, contact + 0.3f, name + "_4_follow");
}

/// The three skills of the modular hero that have a clip of their own.
class FixedSkillFilm {
public:
    // Keeps its own copy of the unit, so slots are looked up in the loadout as it was when the
    // film began. The tag is read once, so that all pictures of one run carry the same one.
    FixedSkillFilm(Autopilot& run, Handle<ZARN_Char3D> figure, Data::Unit hero)
        : run_(run), figure_(figure), hero_(std::move(hero)), tag_(EffectTag()) {}

    /// As the player casts it, and the server allows it.
    Steps Cast(FixedSkill skill) {
        const int slot = SlotOf(hero_, skill.id);
        // The hero need not carry the skill. Its clip is then shown by Preview alone, which needs
        // no slot.
        if (slot < 0) {
            run_.L("THIEU O {} -> chi xem truoc", skill.id);
            co_return;
        }
        co_await GetReady(slot, 9, "");
        // Noted after the wait for readiness and before the tap: any later, and a cast that is
        // confirmed at once would be missing from the differences.
        const int casts = Moves::Casts;
        const int hits = HeroCastHits();
        const int numbers = Moves::DeferredShown;
        run_.L("RA CHIEU {} o{} tap={}", skill.name, slot + 1,
               Format::Bool(TestPort::TestTap(slot)));
        // A cast that is not confirmed in 9 seconds does not end the run. The stills are taken all
        // the same, and the result then logs 0 casts.
        co_await run_.Wait([casts] { return Moves::Casts > casts; }, 9,
                           "server ACK + dien chieu " + skill.name, /*fatal=*/false);
        const std::string name = fmt::format("sk_{}_{}", skill.name, tag_);
        // Not awaited, so the film is recorded while ShootClip takes its stills.
        StartFilm(run_, name + "_GAME", 42, 0);
        co_await ShootClip(run_, figure_, skill.clip, name);
        // Leaves time for late hits and deferred numbers to be counted before the result is
        // logged.
        co_await Seconds(3);
        // Casts, hits and numbers are those since the tap. The sounds and the peak of effects are
        // logged as they stand, with whatever was counted before.
        run_.L("KET QUA {}: dien={} trung(server)={} so hien dung khung cham={} am={} fx dinh={}",
               skill.name, Moves::Casts - casts, HeroCastHits() - hits,
               Moves::DeferredShown - numbers, Moves::SfxPlayed, Moves::PeakFx);
    }

    /// The frame rate meanwhile.
    Steps MeasureCast(FixedSkill skill) {
        // A missing skill is passed over without a word, as Cast has logged it already.
        const int slot = SlotOf(hero_, skill.id);
        if (slot < 0) {
            co_return;
        }
        co_await GetReady(slot, 6, " (fps)");
        // Zeroed after the approach and right before the tap, so that the peak belongs to this
        // window.
        Moves::PeakFx = 0;
        TestPort::TestTap(slot);
        co_await FpsWindow(run_, "FPS_CHIEU_" + skill.name, 2.6f);
        // The hero may have fallen during the window; without a figure the room's particles are
        // logged as 0.
        run_.L("  fx dinh {} | hat phong 3D {}", Moves::PeakFx,
               figure_ ? figure_->Layers().roomEffects->RoomParticles() : 0);
    }

    Steps MeasureStress() {
        if (Probe::HeroU() == nullptr) {
            co_return;
        }
        Moves::PeakFx = 0;
        // Runs beside the measurement. Awaited, the effects would be played before the window
        // opens.
        run_.Run(StressFx(figure_, 8));
        co_await FpsWindow(run_, "FPS_STRESS_8xC", 2.4f);
        run_.L("  STRESS fx dinh {}", Moves::PeakFx);
    }

    /// The clip alone, without the server.
    Steps Preview(FixedSkill skill, StageView view) {
        FaceOnScreen(figure_, view.direction);
        co_await Seconds(0.6f);
        // The figure may have gone during the wait, and it is dereferenced next.
        if (!figure_) {
            co_return;
        }
        PlayAtGround(*figure_, skill.clip, view.direction, skill.previewMetres);
        const std::string name = fmt::format("pv_{}_{}_{}", skill.name, tag_, view.name);
        StartFilm(run_, name, 40, 0);
        co_await ShootClip(run_, figure_, skill.clip, name);
        co_await Seconds(2.4f);
    }

private:
    // Walks up to something the skill can be used on, then waits for the slot. After 16 seconds
    // the caller goes on and taps anyway. Slots count from 0 in the code and from 1 in the log.
    Steps GetReady(int slot, float approachSeconds, std::string note) {
        co_await Approach(run_, slot, approachSeconds);
        co_await run_.Wait([slot] { return IsReady(slot); }, 16,
                           fmt::format("o {} san sang{}", slot + 1, note), /*fatal=*/false);
    }

    Autopilot& run_;
    const Handle<ZARN_Char3D> figure_;
    const Data::Unit hero_;
    const std::string tag_;
};

// No earlier values are taken off here, so the totals cover more than the films of this scenario
// if anything played before them.
void LogTotals(Autopilot& run) {
    run.L("AM THANH LINH/THAP: phat {} | chan chong on {} | tong am {}", ZARN_BattleSfx::Played,
          ZARN_BattleSfx::Throttled, Moves::SfxPlayed);
    run.L("TLSKILL TONG: dien {} cham {} trung server {} so hoan {} am {}", Moves::Casts,
          Moves::Contacts, HeroCastHits(), Moves::DeferredShown, Moves::SfxPlayed);
}

// The name is more than a label: in the view called "to_target" FilmDragon turns the figure to its
// goal, in any other it leaves the figure in the view's direction.
constexpr StageView kViews[] = {{"to_target", {1, -0.6f}}, {"side", {1, 0.25f}}};

// The defaults describe the point ahead that FindGoal falls back on: no building, 4 metres away.
struct Goal {
    Vec3 at{0};  ///< in the 2D view
    std::string name = "none";
    float metres = 4;
};

/// The nearest building that leaves the dragon some way to fly, a wall as well; or else a point
/// that way.
Goal FindGoal(const HeroRig& hero, Vec2 direction) {
    constexpr float kNearest = 3.5f;  // metres
    std::optional<Goal> nearest;
    for (const Stage::BattlePiece& piece : Stage::Buildings()) {
        if (!piece.node) {
            continue;
        }
        // M is the length of one metre in the 2D view. If it were 0.5, a building 3 units away
        // would be at 6 metres.
        const float metres = Distance(piece.node->Position(), hero.Position()) / hero.M;
        // Buildings at 3.5 metres or less do not count, even if there are no others. Of three at
        // 2, 5 and 9 metres, the one at 5 is taken.
        if (metres > kNearest && (!nearest || metres < nearest->metres)) {
            nearest = {.at = piece.node->Position(), .name = piece.node->Name(), .metres = metres};
        }
    }
    Goal ahead;
    // Normalized, because the directions of the views are not of length 1; otherwise the point
    // would lie farther off than the metres that are logged.
    ahead.at = hero.Position() + Normalized(Vec3(direction, 0)) * ahead.metres * hero.M;
    return nearest.value_or(ahead);
}

/// Until its blade is about to land.
Steps StartSkill(Handle<ZARN_Char3D> figure, Vec3 target, Vec2 way) {
    // Returns 0.05 seconds before the contact of clip 0, so that the dragon, which the caller
    // starts next, sets out as the blade lands.
    constexpr int kCut = 0;
    figure->Layers().fixedSkills->PlaySkill(
        kCut, {.SkillTarget = target, .SkillDir = Vec3(way, 0), .SkillLen = 5, .SkillRadius = 1});
    co_await Seconds(SK_CONTACT().at(kCut) - 0.05f);
}

// Mode 1 coils with only a sound of charging before it. The other mode follows a real skill clip
// towards the goal, and its film is shorter, 44 pictures instead of 60.
Steps FilmDragon(Autopilot& run, int mode, StageView view) {
    const bool coils = mode == 1;
    FaceOnScreen(NeedFigureOnStage(run), view.direction);
    co_await Seconds(0.8f);

    // Measured only now, since the hero may have moved during the wait.
    const Goal goal = FindGoal(NeedFigureOnStage(run)->Rig(), view.direction);
    const Handle<ZARN_Char3D> figure = NeedFigureOnStage(run);
    const Vec2 way = Normalized(Vec2(goal.at - figure->Rig().Position()));
    if (view.name == std::string_view("to_target")) {
        FaceOnScreen(figure, way);
    }
    run.L("DRAGON D{} {} target {} dist {}m", mode, view.name, goal.name,
          Format::Number(goal.metres, "0.0"));
    // Taken before the skill starts, so that the contacts of the skill itself are counted too.
    const int contactsBefore = ContactsShown();
    if (coils) {
        ZARN_TLSkillFx::Sfx("sfx_qi_charge", 0.6f);
    } else {
        co_await StartSkill(figure, goal.at, way);
    }
    ZARN_DragonStudy::Play(NeedFigureOnStage(run), mode, goal.at);
    co_await GifFrames(run, fmt::format("dr_D{}_{}", mode, view.name), coils ? 60 : 44,
                       /*every=*/0);
    run.L("DRAGON D{} {} chieu cham {}", mode, view.name, ContactsShown() - contactsBefore);
    co_await Seconds(0.8f);
}

constexpr StageView kStudyViews[] = {{"to_target", {1, -0.6f}}, {"side", {1, 0}}};

/// Gives when its blow lands.
float StartSwing(ZARN_Char3D& figure, Vec2 direction) {
    // Model "3" plays the slam clip, with its blow set at 0.8 here. The others play the normal
    // attack, and BlowTime is asked after it has been triggered.
    constexpr int kSlam = 2;
    if (HeroSwitches::NightModel() != "3") {
        figure.Layers().chain->TriggerAttackPreview();
        return BlowTime(figure);
    }
    PlayAtGround(figure, kSlam, direction);
    return 0.8f;
}

Steps FilmStudy(Autopilot& run, bool avatar, StageView view) {
    const Handle<ZARN_Char3D> figure = NeedFigureOnStage(run);
    FaceOnScreen(figure, view.direction);
    // The aim is a field apart from the way the body faces, so both are set to the view's
    // direction.
    figure->Layers().fixedSkills->aim.SkillDir = Normalized(Vec3(view.direction, 0));
    co_await Seconds(0.8f);

    // The reference is used only up to the next wait; after GifFrames nothing touches it, as the
    // hero may be gone by then.
    ZARN_Char3D& hero = *NeedFigureOnStage(run);
    const int contactsBefore = ContactsShown();
    const float contact = StartSwing(hero, view.direction);
    // Follows the swing without a wait between them, because the contact is counted from the start
    // of the swing.
    ZARN_TLSkillFx::DharmaStudy(hero, avatar, contact);
    const std::string name = fmt::format("{}_{}", avatar ? "AVATAR" : "PLAIN", view.name);
    co_await GifFrames(run, "dh_" + name, 54, /*every=*/0);
    run.L("DHARMA {} cham {}", name, ContactsShown() - contactsBefore);
    co_await Seconds(1);
}

}  // namespace

Steps Vr3DSkill(Autopilot& run) {
    co_await EnterStage(run, {.rest = 1.5f});
    const Handle<ZARN_Char3D> figure = NeedFigureOnStage(run);
    const Data::Unit hero = BattleHero(run);
    run.L("O CHIEU: {}", JoinEach(hero.zarnSlots, " | ", SlotFacts));
    run.L("CLIP: {}", figure->Layers().look->Info);
    // The frame rate before any skill is cast, to compare the later windows with.
    co_await FpsWindow(run, "FPS_NEN", 3);

    FixedSkillFilm film(run, figure, hero);
    for (const FixedSkill& skill : kSkills) {
        co_await film.Cast(skill);
    }
    for (const FixedSkill& skill : kSkills) {
        co_await film.MeasureCast(skill);
    }
    co_await film.MeasureStress();
    for (const FixedSkill& skill : kSkills) {
        for (const StageView& view : kClipViews) {
            // Asked before each view, because the hero can fall during any of the films before it.
            if (Probe::HeroU() != nullptr) {
                co_await film.Preview(skill, view);
            }
        }
    }
    ReleaseFacing(figure);
    run.camFollow = false;
    LogTotals(run);
    co_await EndBattle(run, "skill");
}

Steps Vr3DDragon(Autopilot& run) {
    co_await EnterStage(run, {.rest = 1.5f});
    // Two modes in two views give four films.
    for (const int mode : {1, 2}) {
        for (const StageView& view : kViews) {
            co_await FilmDragon(run, mode, view);
        }
    }
    ReleaseFacing(ZARN_Char3D::Hero());
    run.camFollow = false;
    run.L("DRAGON plays {}", ZARN_DragonStudy::Plays);
    run.L("DRAGON trung {}", ZARN_DragonStudy::Strikes);
    co_await EndBattle(run, "dragon");
}

Steps Vr3DDharma(Autopilot& run) {
    co_await EnterStage(run, {.rest = 1.5f});
    // The plain blow comes first, as the measure for the one with the avatar.
    for (const bool avatar : {false, true}) {
        for (const StageView& view : kStudyViews) {
            co_await FilmStudy(run, avatar, view);
        }
    }
    ReleaseFacing(ZARN_Char3D::Hero());
    co_await EndBattle(run, "dharma");
}

}  // namespace Orvessa::Keepwright
