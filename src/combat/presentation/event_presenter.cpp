/*
 * Turns each combat event into something seen: a status effect, a floating word, a damage number
 * or a skill effect. OnEvent counts the event and offers it to HeroSkills::showEvent, and what is
 * not taken there goes to ShowPlainly, which sorts it by kind. An event's index means a building
 * for the statuses, the critical hit and the bell reflection, and a unit for the rest, so the kind
 * has to be settled before a node is looked up. IsDue keeps a last time for each kind, which thins
 * out words that would come too thickly.
 */
#include "combat/presentation/event_presenter.hpp"

#include <algorithm>

#include "core/format.hpp"
#include "core/log.hpp"
#include "effects/numbers/damage_feedback.hpp"
#include "effects/overlay/vfx_qo.hpp"
#include "effects/vfx.hpp"
#include "sprites/skins/guard_skin.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright::Combat {

namespace {

using namespace Sim::HeroEvent;

constexpr int kLifesteal = 11;

struct BuildingStatus {
    int kind = 0;
    std::string_view module{};
    std::string_view profile{};
    std::string_view text{};
    Color color{};
};
// Both ShowPlainly and WearSign search this table by kind, and being in it is what makes an
// event's index a building's. A row without text, such as kSlow, lays its sign but shows no word.
constexpr BuildingStatus kBuildingStatuses[] = {
    {.kind = kSlow, .module = "STATUS_SLOW", .profile = "VFX_NM_PHIEUTUYET_01"},
    {kPoison, "STATUS_POISON", "VFX_POISON_PALM_01", "TRÚNG ĐỘC", {0.55f, 1, 0.35f}},
    {kBurn, "STATUS_BURN", "VFX_PALM_FIRE_01", "BỎNG", {1, 0.55f, 0.2f}},
    {kStun, "STATUS_STUN", "VFX_FLYING_SWORD_01", "CHOÁNG", {1, 0.9f, 0.4f}},
    {.kind = kWeaken, .text = "SUY YẾU", .color = {0.75f, 0.6f, 1}},
    {.kind = kRoot, .text = "TRÓI", .color = {0.6f, 0.85f, 1}},
};

struct WordStyle {
    float height = 0;  ///< above the feet, in world units
    float size = 1;
    float scale = 1;
    float gap = 0;  ///< the least seconds between two of its kind
};
constexpr WordStyle kOnBuilding{.height = 2.1f, .size = 0.9f, .scale = 0.22f};
constexpr WordStyle kBoon{.height = 1.8f, .scale = 0.22f};
// The gap is shared as a length only: IsDue waits per kind, so a charge does not hold back a
// backstab.
constexpr WordStyle kTrait{.height = 1.5f, .size = 8, .scale = 0.42f, .gap = 0.7f};

// The text is a format pattern that ShowUnitWord fills with the rounded value: "HÚT MÁU +{}" with
// 12.4 reads "HÚT MÁU +12". A text without braces ignores the value, and a literal brace would
// have to be doubled.
struct UnitWord {
    int kind = 0;
    std::string_view text;
    Color color;
    WordStyle style;
};
constexpr UnitWord kUnitWords[] = {
    {kShield, "HỘ THỂ", {1, 0.85f, 0.45f}, kBoon},
    {kLifesteal, "HÚT MÁU +{}", {1, 0.35f, 0.35f}, {.height = 1.5f, .scale = 0.22f}},
    {kMoveBuff, "TĂNG TỐC", {0.55f, 0.9f, 1}, kBoon},
    {kCharge, "XUNG PHONG", {1, 0.78f, 0.35f}, kTrait},
    {kBackstab, "ÁM SÁT", {0.9f, 0.45f, 1}, kTrait},
    {kVolley, "LIÊN CHÂU", {0.7f, 0.95f, 1}, kTrait},
    {kGearDodge, "NÉ", {0.7f, 0.95f, 1}, {.height = 1.3f, .size = 1.1f, .scale = 0.42f}},
};

void ShowWord(Vec3 feet, std::string_view text, Color color, const WordStyle& style) {
    ZARN_FloatText::Spawn({.at = feet + kUp * style.height,
                           .text = text,
                           .color = color,
                           .size = style.size,
                           .scale = style.scale});
}

// The sign and the word both go through FigureOf, so on a guard who has left the post they stay
// together.
void ShowStatus(const BuildingStatus& status, Handle<Node> building, float seconds) {
    if (!building) {
        return;
    }
    WearSign(status.kind, BuildingHost(building), seconds);
    if (!status.text.empty()) {
        ShowWord(FigureOf(building)->Position(), status.text, status.color, kOnBuilding);
    }
}

/// The effect profile of the last skill in the slots that buffs.
std::string_view BuffProfileOf(const Sim::Unit& hero) {
    // Stays when no slot both buffs and names a profile. The loop does not break, so of two such
    // slots the later wins. The result is a view that may point into the hero's slots, so it must
    // not outlive them.
    std::string_view id = "VFX_NM_PHATQUANG_01";
    for (const Data::ZarnHeroSlot& skill : hero.unit.zarnSlots) {
        if (skill.buffSec > 0 && !skill.vfxProfile.empty()) {
            id = skill.vfxProfile;
        }
    }
    return id;
}

}  // namespace

// Gives the building's own node back when it has no guard skin or that skin has no figure yet.
// CentreOf relies on this: a result that differs from the node means a guard.
Handle<Node> FigureOf(Handle<Node> building) {
    const auto guard = building ? building->Get<ZARN_GuardSkin>() : Handle<ZARN_GuardSkin>();
    return guard && guard->ds ? Handle<Node>(guard->ds) : building;
}

Handle<ZARN_VfxHost> BuildingHost(Handle<Node> building) {
    constexpr float kMostCharacterHeights = 1.4f;
    const Handle<ZARN_VfxHost> host = ZARN_VfxHost::Of(FigureOf(building));
    if (host) {
        host->isBuilding = true;
        // The cap is written to the host itself and stays there. With a character height of 2 the
        // cap is 2.8, so a host of 5 shrinks to 2.8 and one of 1.5 is left as it is; calling again
        // does not shrink it further.
        host->height = std::min(host->height, ZARN_Vfx::CharH() * kMostCharacterHeights);
    }
    return host;
}

void WearSign(int event, Handle<ZARN_VfxHost> host, float seconds) {
    const auto* status = std::ranges::find(kBuildingStatuses, event, &BuildingStatus::kind);
    if (status == std::end(kBuildingStatuses)) {
        return;
    }
    if (const VfxProfile profile = ZARN_VfxDB::Get(status->profile)) {
        ZARN_Vfx::Status(status->module, profile, host, seconds);
    }
}

void EventPresenter::OnEvent(const CombatEvent& event) {
    // Counted before the offer, so that events which are taken there are in the tally as well.
    ++counts[event.kind];
    if (!HeroSkills::showEvent.Offer(event)) {
        ShowPlainly(event);
    }
}

// The building kinds are tested first, because only the last branch may read the index as a
// unit's. An event for a unit without a node is dropped silently.
void EventPresenter::ShowPlainly(const CombatEvent& event) {
    const auto* status = std::ranges::find(kBuildingStatuses, event.kind, &BuildingStatus::kind);
    if (status != std::end(kBuildingStatuses)) {
        ShowStatus(*status, Stage::BuildingNodeAt(event.index), event.value);
    } else if (event.kind == kCritical) {
        ShowCritical(event);
    } else if (event.kind == kBellReflection) {
        ShowReflection(event);
    } else if (const Handle<Node> unit = Stage::UnitNodeAt(event.index)) {
        ShowOnUnit(event, unit);
    }
}

void EventPresenter::ShowCritical(const CombatEvent& event) const {
    if (Stage::BuildingNodeAt(event.index)) {
        const Vec3 at = CentreOf(event.index);
        ZARN_DamageFeedback::Hit(ZARN_DamageFeedback::Kind::Crit, at, event.value);
        ShowWord(at, "CHÍ MẠNG", {1, 0.55f, 0.2f}, {.height = 1.1f, .size = 14, .scale = 0.45f});
    }
    Log::Info("[CRIT] cong trinh {} sat thuong {} f={}", event.index, RoundToInt(event.value),
              link_.sim->frameCount);
}

void EventPresenter::ShowReflection(const CombatEvent& event) {
    constexpr WordStyle kStyle{.height = 0.8f, .size = 9, .scale = 0.45f, .gap = 0.5f};
    Log::Info("[ALAHAN] PHAN {} -> cong trinh {}", Format::Number(event.value, "0.0"), event.index);
    // The node is tested before IsDue, since IsDue starts a new wait when it says yes. The other
    // way round, a reflection on a building without a node would use up the wait and silence the
    // next visible one.
    if (Stage::BuildingNodeAt(event.index) && IsDue(event.kind, kStyle.gap)) {
        ShowWord(CentreOf(event.index),
                 fmt::format("phản {}", std::max(1, RoundToInt(event.value))), {1, 0.82f, 0.35f},
                 kStyle);
    }
}

void EventPresenter::ShowOnUnit(const CombatEvent& event, Handle<Node> unit) {
    switch (event.kind) {
        case kAutoHeal:
            ShowAutoHeal(unit, event.value);
            break;
        case kAllyHeal:
        case kAuraRegen:
            // The battle field already shows a number for every heal.
            break;
        case kBuff:
            ShowBuff(unit, event.value);
            break;
        default:
            ShowUnitWord(event, unit);
    }
}

void EventPresenter::ShowAutoHeal(Handle<Node> unit, float amount) const {
    const int gained = RoundToInt(amount);
    ShowWord(unit->Position(),
             gained > 0 ? fmt::format("BẤT DIỆT BẤT TUYỆT  +{}", gained) : "BẤT DIỆT BẤT TUYỆT",
             {0.55f, 1, 0.7f}, {.height = 1.9f, .size = 14, .scale = 0.45f});
    const Handle<ZARN_VfxHost> host = ZARN_VfxHost::Of(unit);
    ZARN_Vfx::PlaySkill(
        "VFX_NM_BATDIET_01",
        {.caster = host, .target = host, .at = host->Feet(), .flight = -1, .castTime = 0.05f});
    Log::Info("[ZARN_HUD] TU KICH hoi {} f={}", RoundToInt(amount), link_.sim->frameCount);
}

void EventPresenter::ShowBuff(Handle<Node> unit, float seconds) const {
    const VfxProfile profile =
        IsHero(unit) ? ZARN_VfxDB::Get(BuffProfileOf(*link_.Hero())) : nullptr;
    if (!profile) {
        ShowWord(unit->Position(), "CÔNG↑", {1, 0.85f, 0.4f},
                 {.height = 1.1f, .size = 1.4f, .scale = 0.45f});
    } else if (!ZARN_VfxQo::Has(profile)) {
        const std::string& own = profile->persistent.module;
        // A profile's own module is used only if it is a status: "STATUS_BURN" is kept, while any
        // name without that prefix, or the old effects being in use, falls back to the shield.
        const bool hasOwn = own.starts_with("STATUS_") && !ZARN_Vfx::UseOld();
        ZARN_Vfx::Status(hasOwn ? own : "STATUS_SHIELD", profile, ZARN_VfxHost::Of(unit), seconds);
    }
}

void EventPresenter::ShowUnitWord(const CombatEvent& event, Handle<Node> unit) {
    const auto* word = std::ranges::find(kUnitWords, event.kind, &UnitWord::kind);
    if (word != std::end(kUnitWords) &&
        (word->style.gap == 0 || IsDue(event.kind, word->style.gap))) {
        ShowWord(unit->Position(), fmt::format(fmt::runtime(word->text), RoundToInt(event.value)),
                 word->color, word->style);
    }
}

bool EventPresenter::IsHero(Handle<Node> unit) const {
    return link_.Hero() != nullptr && unit == Stage::UnitNodeAt(link_.sim->ZarnHeroIndex());
}

// A guard is found by his figure, which may stand away from his post; other buildings by their
// centre in the simulation. Callers first make sure that the index has a node.
Vec3 EventPresenter::CentreOf(int building) const {
    const Handle<Node> node = Stage::BuildingNodeAt(building);
    const Handle<Node> figure = FigureOf(node);
    return figure != node
               ? figure->Position()
               : Stage::SimToWorld(link_.sim->_buildings.at(building).worldCenterPosition);
}

bool EventPresenter::IsDue(int kind, float gap) {
    const auto last = lastWordAt_.find(kind);
    // A refused word leaves the stored time alone, so a steady stream still shows. With a gap of
    // 0.7 and a word at 10.0, one at 10.5 is refused and one at 10.8 passes.
    if (last != lastWordAt_.end() && link_.now() - last->second <= gap) {
        return false;
    }
    lastWordAt_[kind] = link_.now();
    return true;
}

}  // namespace Orvessa::Keepwright::Combat
