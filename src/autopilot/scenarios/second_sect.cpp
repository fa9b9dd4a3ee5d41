/*
 * Takes a hero into the sect SECT_02 and shows that its gear, its loadout and its skills work, at
 * home and in two battles. At home each change is asked of the server, and the step goes on once a
 * newer state has come. In battle the steps act through taps and drags on the HUD, then read the
 * effect from the client's simulation and from the HUD's own counters, so that the log sets the
 * sources side by side. Most findings are only logged or pictured, and the battle steps keep
 * checking whether the battle is over, because it may end during any wait.
 */
#include "autopilot/scenarios/second_sect.hpp"

#include <string>

#include <fmt/ranges.h>

#include "autopilot/driver/autopilot.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/bag.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/hud.hpp"
#include "autopilot/steps/learning.hpp"
#include "autopilot/steps/login.hpp"
#include "battle/screen/ui_battle.hpp"
#include "core/strings.hpp"
#include "engine/scene/time.hpp"
#include "screens/hero/sect/loadout_screen.hpp"
#include "screens/hero/slice_ui.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

/// "SECT_02 Nga Mi | hinh ... | he ...".
std::string SectLine() {
    const auto state = Autopilot::S();
    return fmt::format("phai {} {} | hinh {} | he {}", state->sectId, state->sectName,
                       state->heroVisual, state->heroElementName);
}

/// "True,False,...": which skills are cast by themselves.
std::string AutoList() {
    std::vector<std::string> words;
    // Without a loadout the list stays empty, and the callers print empty brackets.
    if (const auto state = Autopilot::S(); state->loadout) {
        for (const bool isAuto : state->loadout->activeAuto) {
            words.emplace_back(Format::Bool(isAuto));
        }
    }
    return Strings::Join(words, ",");
}

std::string SectOnOffer(const ZarnSectDef& sect) {
    return fmt::format("{} {} {} {} he{}", sect.id, sect.displayName,
                       sect.playable ? "PLAYABLE" : "chua mo", sect.allowedGender, sect.element);
}

std::string SkillKnown(const ZarnSkillState& skill) {
    const std::string id = skill.def ? skill.def->id : "-";
    // A learned skill reads like "SKILL_NM_835 Lv3", an unlearned one like "SKILL_NM_835 KHOA";
    // "-" stands in for the id when the definition is absent.
    return skill.learned ? fmt::format("{} Lv{}", id, skill.level) : id + " KHOA";
}

std::string HeroReach() {
    const auto state = Autopilot::S();
    return state->hero ? fmt::format("{} o, dan {}", Format::Number(state->hero->attackRange),
                                     Format::Number(state->hero->rangedSpeed))
                       : "-";
}

std::string SlotsShown() {
    const auto state = Autopilot::S();
    // These slots come from the hero in the server's state, not from the HUD, so they can be
    // logged at home before a battle exists.
    return !state->hero ? "-" : JoinEach(state->hero->zarnSlots, " | ", [](const auto& slot) {
        return fmt::format("{} tm={} auto={}", slot.name, Combat::TargetModeName(slot.targetMode),
                           Format::Bool(slot.autoCast));
    });
}

/// Asks the server itself to put on what the gear screen would not offer.
Steps TryUnfitting(Autopilot& run, std::string key) {
    const auto state = Autopilot::S();
    const auto item = std::ranges::find(state->items, key, &ZarnItem::key);
    if (item == state->items.end()) {
        run.L("khong co {}", key);
        co_return;
    }
    // Kept by itself, since the same item has to be found again in the state that the answer
    // brings.
    const std::int64_t id = item->id;
    run.L("UI: {} compatible={} (nut MAC {})", key, Format::Bool(item->compatible),
          item->compatible ? "bat" : "tat");
    // Made before the request goes out, so that the state which answers it counts as newer.
    const NewerState answered;
    ZARN_SliceClient::Equip(id, item->slot);
    co_await run.Wait(answered, 8, "server tra loi mac " + key, /*fatal=*/true);
    const auto after = Autopilot::S();
    // Reads the state after the answer, not the one from the top. An item is worn only if the same
    // id is also marked as equipped; the finding is logged beside the server's message.
    const bool isWorn = std::ranges::any_of(
        after->items, [id](const ZarnItem& each) { return each.id == id && each.equipped; });
    run.L("SERVER (mac {}): {} | con mac: {}", key, after->message, Format::Bool(isWorn));
}

Steps ShowGear(Autopilot& run) {
    co_await OpenGearPanel(run);
    co_await EquipKey(run, "ITEM_F_ARMOR_T1");
    co_await EquipKey(run, "ITEM_F_HELM_T1");
    co_await SelectAndShot(run, "ITEM_F_ARMOR_T1", "03_NGAMI_GEAR", /*equippedOnly=*/true);
    for (const char* key : {"ITEM_ARMOR_T1", "ITEM_DAO_T1"}) {
        co_await TryUnfitting(run, key);
    }
    // The piece was refused, so it has to be looked for among the items that are not worn as well.
    co_await SelectAndShot(run, "ITEM_ARMOR_T1", "04_NGAMI_EQUIP_REJECT", /*equippedOnly=*/false);
    co_await CloseToHome(run);
}

/// The nearest building within five cells; walls only when there is nothing else.
int BuildingNearby() {
    // The half cell of minimum distance applies to this first search only. If both searches find
    // nothing the result is negative, which DragFirstSkill takes as having no target.
    const int building = Probe::NearestBuilding({.nonWalls = true, .maxDist = 5, .minDist = 0.5f});
    return building >= 0 ? building
                         : Probe::NearestBuilding({.walls = true, .nonWalls = true, .maxDist = 5});
}

bool CanHealAlly() {
    // Needs a running simulation, an ally whom the skill would pick (an index of 0 or more) and a
    // skill that is ready. The simulation is tested first because the peek goes through it.
    return Probe::Sim() && Probe::Sim()->ZarnPeekAllyFor(kO2) >= 0 && IsReady(kO2);
}

/// The simulation's counters of what the sect does, in one line.
std::string NmStat() {
    const auto battle = Probe::Sim();
    if (!battle) {
        return "-";
    }
    const Sim::Statistics& stats = battle->stats;
    return fmt::format(
        "autoCasts {} (o {}) | castOk {} (o {}) | heal {} | slowed {} | buffed {} | tuKich {} | {}",
        stats.zarnAutoCasts, fmt::join(stats.zarnAutoBySlot, ","), stats.zarnCastOk,
        CastsBySlotStr(), RoundToInt(stats.zarnHealDone), stats.zarnSlowApplied,
        stats.zarnBuffApplied, stats.zarnAutoTriggers, Probe::HeroStr());
}

/// The HUD's: heals, slows, buffs and heals that came by themselves.
std::string HudEffects() {
    using namespace Sim::HeroEvent;
    // This is a copy, so the lookups below may add zeros for events that never came without
    // touching the presenter's own map. Without a HUD all four numbers are 0.
    auto events =
        ZARN_CombatHud::I ? ZARN_CombatHud::I->eventPresenter.counts : std::map<int, int>{};
    return fmt::format("hoi={} cham={} buff={} tuKich={}", events[kAllyHeal], events[kSlow],
                       events[kBuff], events[kAutoHeal]);
}

Steps SendNgamiHero(Autopilot& run, float zoom) {
    co_await Cam(run, Cell(22, 14), zoom, /*settle=*/0.4f);
    co_await DeployHero(run, {22, 11});
    // The steps that follow tap the HUD's badges and buttons, so they need it on the screen.
    co_await run.Wait(ZARN_CombatHud::Visible, 5, "HUD hien", /*fatal=*/true);
}

/// Taps the first skill's badge, after which it is cast by hand only.
Steps SwitchFirstSkillOff(Autopilot& run, float pause, std::string note, std::string expected) {
    if (Probe::McOver()) {
        co_return;
    }
    co_await TapAt(401, TestPort::AutoBadgeScreen(kO1));
    co_await Seconds(pause);
    // The flag is read from the simulation, so the line shows whether the tap had its effect there
    // and not just on the badge.
    run.L("O1 tu dung sau khi cham nhan{}: {}{}", note,
          Format::Bool(Probe::NeedSim(run).ZarnAutoFlag(kO1)), expected);
    // The skill may have cast itself shortly before the tap; the drag that follows needs it ready
    // again.
    co_await CooledDown(run, kO1, /*extra=*/0.2f);
}

/// Drags the first skill towards a building nearby.
Steps DragFirstSkill(Autopilot& run) {
    constexpr float kDrag = 130;
    // A battle that is over and a field without a near building both give a negative number and
    // end the step early.
    const int building = Probe::McOver() ? -1 : BuildingNearby();
    StartFilm(run, "gif_10_NGAMI_MANUAL", 30, 0.07f);
    if (building < 0) {
        co_return;
    }
    // Taken before the drag, so that the wait can tell this cast from the earlier ones.
    const int casts = Probe::C(kO1);
    // Only the direction counts, not the distance. A building 300 pixels across and 400 down from
    // the hero gives (0.6, 0.8), and at scale 1 the drag ends 78 and 104 pixels from the button.
    const Vec2 way = Normalized(Probe::BScreen(building) - Probe::HeroScreen());
    const Vec2 button = TestPort::ButtonScreen(kO1);
    co_await DragAt(402, button, button + way * kDrag * ZARN_CombatHud::Scale(), /*seconds=*/0.35f,
                    /*hold=*/0.3f);
    co_await WaitCastResolved(run, kO1, 3, casts);
}

/// Waits for an ally whom the second skill could heal.
Steps AwaitWoundedAlly(Autopilot& run, float patience, std::string what) {
    // Also ends when the battle does, and running out of patience is not fatal; callers therefore
    // ask again before they tap.
    co_await run.Wait([] { return CanHealAlly() || Probe::McOver(); }, patience, std::move(what),
                      /*fatal=*/false);
}

/// Taps the second skill.
Steps HealAlly(Autopilot& run) {
    // The counter runs over the whole battle, so the gain is a difference: from 1200 to 1450 is
    // logged as +250. Other heals that land in the same moments are included.
    const float healed = Probe::NeedSim(run).stats.zarnHealDone;
    const int casts = Probe::C(kO2);
    co_await TapAt(403, TestPort::ButtonScreen(kO2));
    co_await WaitCastResolved(run, kO2, 3, casts);
    co_await Seconds(0.6f);
    // The simulation is fetched anew here rather than held across the waits above.
    run.L("TAY O2 hoi: +{} mau", RoundToInt(Probe::NeedSim(run).stats.zarnHealDone - healed));
    co_await run.Shot("11_NGAMI_HEAL");
}

void LogHero(Autopilot& run) {
    // These are the values the battle itself was given for the hero, against which the state
    // logged at home can be compared.
    const Data::Unit hero = BattleHero(run);
    const auto describe = [](const Data::ZarnHeroSlot& skill) {
        return fmt::format("{} tm={} cd={} nl={} cham={} hoi={} buff={} auto={}", skill.name,
                           Combat::TargetModeName(skill.targetMode), Format::Number(skill.cooldown),
                           Format::Number(skill.cost), Format::Number(skill.slowSec),
                           Format::Number(skill.healPct), Format::Number(skill.buffPct),
                           Format::Bool(skill.autoCast));
    };
    run.L(
        "NHAN VAT (server gui): {} | Cong {} Mau {} | tam {} dan {} | he {} | o: {} | tu kich hoi "
        "{}% duoi {}",
        hero.zarnVisual, Format::Number(hero.damage), hero.health, Format::Number(hero.attackRange),
        Format::Number(hero.rangedSpeed), hero.zarnElement,
        JoinEach(hero.zarnSlots, " | ", describe), Format::Number(hero.zarnAutoHealPct),
        Format::Number(hero.zarnAutoHealBelow));
}

int AutoShown() {
    return ZARN_CombatHud::I ? ZARN_CombatHud::I->castPresenter.autoShown : 0;
}

/// For 22 seconds the hero fights by itself. Its first cast is photographed.
Steps WatchAutoCasts(Autopilot& run) {
    constexpr float kWatched = 22;
    StartFilm(run, "gif_08_NGAMI_AUTO", 50, 0.1f);
    // The picture waits for the HUD's counter to rise above this value, so casts shown earlier do
    // not set it off.
    const int before = AutoShown();
    bool isPictured = false;
    // Adds up one frame's time per round. The quarter second and the picture inside the loop are
    // not added in full, so the real watch lasts a little longer than 22 seconds.
    for (float watched = 0; watched < kWatched && !Probe::McOver(); watched += Time::Delta()) {
        if (!isPictured && AutoShown() > before) {
            isPictured = true;
            // Gives the effect a moment to unfold before it is pictured.
            co_await Seconds(0.25f);
            co_await run.Shot("09_NGAMI_SKILL_VFX");
        }
        co_await NextFrame();
    }
    run.L("SAU 22s TU DONG: {} | HUD: tu dung={} {}", NmStat(), AutoShown(), HudEffects());
}

std::string DropStr(const ZarnItem& item) {
    return fmt::format("{} '{}' hop={}", item.key, item.name, Format::Bool(item.compatible));
}

/// `hudEffects` ends the HUD's line.
void LogEnd(Autopilot& run, std::string_view battle, std::string_view hudEffects) {
    // The text is put straight after the words, so a caller brings its own space: " 2" gives "CUOI
    // TRAN 2 (mo phong client)". This line tells what the simulation did, the next what the HUD
    // sent and what the server confirmed or refused.
    run.L("CUOI TRAN{} (mo phong client): {}", battle, NmStat());
    const Combat::CommandCounters count = HudCounters();
    run.L("HUD: lenh gui {} | server xac nhan OK {} / TU CHOI {} | lech du doan {}{}",
          count.cmdsSent, count.acksOk, count.acksReject, count.ackMismatch, hudEffects);
}

void LogResult(Autopilot& run) {
    // Without a result from the server nothing is logged, and the phase goes on.
    if (const auto& result = ZARN_SliceClient::lastResult) {
        run.L(
            "KET QUA (server): thang={} sao={} lan dau={} | do: {} | ngu hanh: {} | nhan vat ST {} "
            "({} don)",
            Format::Bool(result->victory), result->stars, Format::Bool(result->firstClear),
            JoinEach(result->items, ", ", DropStr), result->elementLine, result->heroDamage,
            result->heroHits);
    }
}

/// The last skill gets the last slot.
Steps SlotBuff(Autopilot& run) {
    co_await OpenLoadoutPanel(run, "O VO CONG");
    co_await Seconds(0.6f);
    LoadoutScreen& panel = ZARN_SliceUI::I->Panel<LoadoutScreen>();
    const NewerState answered;
    // The skill is selected first and the slot tapped second; the tap is what puts the selected
    // skill there.
    panel.LoadoutSelect("SKILL_NM_835");
    co_await Seconds(0.3f);
    panel.LoadoutTapSlot("ACTIVE", kO4);
    co_await run.Wait(answered, 8, "server gan Phat Quang vao O4", /*fatal=*/true);
    co_await Seconds(0.8f);
    // Logged only after the newer state has come, so it shows the loadout the server holds.
    run.L("LOADOUT MOI (server): {}", LoadoutStr());
    co_await run.Shot("05b_NGAMI_LOADOUT_BUFF");
    co_await CloseToHome(run);
}

int Tally(int Sim::Statistics::* counter) {
    // Takes a pointer to a counter, so one function serves several of them. Once the simulation is
    // gone it gives 0, which keeps the waits that call it every time from reading through nothing.
    return Probe::Sim() ? Probe::Sim()->stats.*counter : 0;
}

Steps AwaitBuff(Autopilot& run) {
    StartFilm(run, "gif_13_NGAMI_BUFF", 36, 0.1f);
    // Compared with 0 and not with an earlier value, so a buff given before this step began also
    // satisfies it.
    co_await run.Wait([] { return Tally(&Sim::Statistics::zarnBuffApplied) > 0; }, 20,
                      "Phat Quang Chien Khi tu dung (buff quan)", /*fatal=*/false);
    co_await Seconds(0.3f);
    run.L("BUFF: {}", NmStat());
    co_await run.Shot("13_NGAMI_BUFF");
}

/// At a quarter of its health the hero heals itself.
Steps TriggerHeal(Autopilot& run) {
    constexpr int kWound = 5;
    // Health and count are both read before the wound, because the heal may follow at once and
    // would then go unnoticed.
    const float health = Probe::HeroU() != nullptr ? Probe::HeroU()->health : 0;
    const int triggers = Tally(&Sim::Statistics::zarnAutoTriggers);
    TestPort::DevStatus(kWound, 0);
    StartFilm(run, "gif_14_NGAMI_AUTOTRIGGER", 24, 0.08f);
    // Captures the old count by value and needs a strictly higher one, so earlier triggers in this
    // battle do not count.
    co_await run.Wait([=] { return Tally(&Sim::Statistics::zarnAutoTriggers) > triggers; }, 3,
                      "Bat Diet Bat Tuyet tu kich", /*fatal=*/false);
    co_await Seconds(0.3f);
    // The hero is looked up again because it may have fallen meanwhile; its health is then logged
    // as 0.
    run.L("TU KICH: mau {} -> 25% -> {} | {}", RoundToInt(health),
          RoundToInt(Probe::HeroU() != nullptr ? Probe::HeroU()->health : 0), NmStat());
    co_await run.Shot("14_NGAMI_AUTOTRIGGER");
}

}  // namespace

Steps JoinNgami(Autopilot& run) {
    co_await run.Require([] { return IsPanelOpen("choose"); }, 10, "man chon mon phai hien ra");
    co_await Seconds(2);
    run.L("DANH SACH PHAI (server): {}", JoinEach(Autopilot::S()->sects, " | ", SectOnOffer));
    co_await run.Shot("01_SELECT_SECT");
    co_await JoinForGood(run, "SECT_02", "server luu sectId");
    // Fetched only after joining, so the line shows what the server has kept of the choice.
    const auto state = Autopilot::S();
    run.L("SAU KHI CHON: phai {} {} | hinh {} | vu khi {} | he {} | {}", state->sectId,
          state->sectName, state->heroVisual, state->weaponType, state->heroElementName, Look());
}

Steps TryNgamiGear(Autopilot& run) {
    run.L("STATE: {} | danh {} | loadout {} | vo cong: {}", SectLine(), HeroReach(), LoadoutStr(),
          JoinEach(Autopilot::S()->skills, ", ", SkillKnown));
    ZARN_SliceUI::I->OpenSect();
    co_await Seconds(1.8f);
    co_await run.Shot("02_NGAMI_VO_DUONG");
    co_await ShowGear(run);

    co_await OpenLoadoutPanel(run, "O VO CONG");
    co_await Seconds(1.2f);
    co_await run.Shot("05_NGAMI_LOADOUT");
    // The loadout and the hero's slots are logged together, so a difference between what was
    // chosen and what the battle will use can be seen in one line.
    run.L("LOADOUT (server): {} auto[{}] | HUD se la: {}", LoadoutStr(), AutoList(), SlotsShown());
    co_await CloseToHome(run);
    co_await Seconds(1.5f);
    co_await run.Shot("06_NGAMI_HOME");
}

Steps ShowKeptNgami(Autopilot& run) {
    // Nothing is chosen or changed in this step, so the sect and the loadout it logs were kept
    // from before.
    run.L("SAU KHOI DONG LAI SERVER: {} | loadout {} auto[{}] | {}", SectLine(), LoadoutStr(),
          AutoList(), Look());
    ZARN_SliceUI::I->OpenSect();
    co_await Seconds(1.5f);
    co_await run.Shot("16_RESTART_NGAMI");
}

Steps NgamiBattle(Autopilot& run) {
    co_await EnterStronghold(run, 1);
    LogHero(run);
    co_await SendNgamiHero(run, /*zoom=*/2.6f);
    co_await Seconds(0.3f);
    int placed = co_await DeployRows(Data::UnitID::barbarian, 10, {19, 10});
    // Each call tells how many it really placed; the sum is 16 only if all ten and all six found
    // room.
    placed += co_await DeployRows(Data::UnitID::archer, 6, {20, 8}, {.length = 6});
    run.L("da tha {} quan (Dao Binh + Cung Thu) cung Nga Mi", placed);
    StartFollowCam(run);
    co_await Seconds(1.2f);
    co_await run.Shot("07_NGAMI_BATTLE_AUTO");
    co_await WatchAutoCasts(run);
    // The battle may have ended during the 22 seconds, and there would be nothing left to tap.
    if (Probe::McOver()) {
        run.L("tran ket thuc som");
    } else {
        co_await SwitchFirstSkillOff(run, /*pause=*/0.4f, /*note=*/"", /*expected=*/"");
        co_await DragFirstSkill(run);
        co_await AwaitWoundedAlly(run, /*patience=*/20, "co dong minh bi thuong + O2 san sang");
        // Asked again, since the wait may have ended through lost patience or the end of the
        // battle.
        if (IsReady(kO2) && !Probe::McOver()) {
            co_await HealAlly(run);
        }
    }

    constexpr float kLongestBattle = 100;
    co_await UntilOrAfter(kLongestBattle, LootVisible);
    // True when the step had to surrender; either way the battle is now over and the loot can be
    // awaited.
    if (SurrenderUnlessOver(run)) {
        run.L("dau hang (het thoi gian cho)");
    }
    co_await WaitForLoot(run);
    LogEnd(run, "", "");
    LogResult(run);
    co_await Seconds(1);
    co_await run.Shot("12_NGAMI_LOOT");
    co_await TakeLoot(run, /*pause=*/0);
}

Steps NgamiBattle2(Autopilot& run) {
    // Done at home, before the battle is entered: AwaitBuff later counts on this skill being among
    // the hero's slots.
    co_await SlotBuff(run);
    co_await EnterStronghold(run, 1);
    co_await SendNgamiHero(run, /*zoom=*/2.4f);
    // Four fighters against sixteen in the first battle leave more time for the buff and the
    // hero's own heal to show.
    const int placed = co_await DeployRows(Data::UnitID::barbarian, 4, {21, 10}, {.length = 4});
    run.L("da tha {} Dao Binh (it quan: tran dai hon)", placed);
    StartFollowCam(run);
    co_await AwaitBuff(run);
    co_await TriggerHeal(run);

    co_await SwitchFirstSkillOff(run, /*pause=*/0.5f, " TU/TAY", " (phai False)");
    const auto autoCasts = [] {
        // Counts only the first skill's casts that came by themselves, so the drag below, a cast
        // by hand, should not raise it.
        return Probe::Sim() ? Probe::Sim()->stats.zarnAutoBySlot[kO1] : 0;
    };
    // Read after the skill was switched off. If it is 7 here and still 7 three seconds after the
    // drag, the line says 0, as its text asks.
    const int before = autoCasts();
    co_await DragFirstSkill(run);
    co_await Seconds(3);
    run.L("O1 sau khi TAT tu dung: tu dung them {} lan (phai 0)", autoCasts() - before);
    co_await AwaitWoundedAlly(run, /*patience=*/15, "dong minh bi thuong + O2 san sang");
    if (CanHealAlly() && !Probe::McOver()) {
        co_await HealAlly(run);
    }

    // Unlike the first battle, this one is not played out: once the heal has had its turn, it is
    // given up unless already over.
    if (SurrenderUnlessOver(run)) {
        run.L("ket thuc tran (dau hang)");
    }
    co_await WaitForLoot(run);
    LogEnd(run, " 2", " | hud: " + HudEffects());
    co_await TakeLoot(run, /*pause=*/1);
}

}  // namespace Orvessa::Keepwright
