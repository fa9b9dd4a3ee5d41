/*
 * Queues damage numbers and shows them at the clip event of their blow. DeferNum puts a number
 * into numQ, or shows it at once when a contact of its kind has just passed; NumEvent releases
 * what waits for a contact. Three other ways out keep numbers from being stuck: CutSkill for a
 * skill cut short, and in NumTick the deadline and the idle check. Extras wait in extraQ behind
 * normal numbers. The queues and the two last contacts are shared by these functions until Clear
 * resets them.
 */
#include "skills/spear/spear_numbers.hpp"

#include <algorithm>
#include <limits>

#include "core/log.hpp"
#include "core/strings.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/attack_chain.hpp"
#include "skills/spear/counts.hpp"
#include "skills/spear/target.hpp"
#include "skills/spear/tv_vfx_3d.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright::SpearNumbers {
namespace {

using SpearSect::counts;

/// Damage numbers wait for the spear.
constexpr OnWhenOne Defers{"-zarntvnumdefer", true};

struct Num {
    HeroNumber number;
    float t = 0;   ///< when it came
    float dl = 0;  ///< the most seconds that it waits
};

/// The last blow of one kind, normal or of a skill.
struct Contact {
    // Far enough in the past that no number counts as just after it, even at time 0.
    float at = -9;
    int shows = 0;  ///< how many more numbers it may show
};

struct ContactEvent {
    std::string_view event;
    bool isSkill = false;
    int shows = std::numeric_limits<int>::max();
};
// The first hit of HOIPHONG shows one number and leaves the others to HIT2; the rest have no
// limit.
constexpr ContactEvent kContacts[] = {
    {.event = "TV_ATTACK_CONTACT"},
    {.event = "TV_SWEEP_CONTACT"},
    {.event = "TV_LIFT_CONTACT"},
    {.event = "TV_HOIPHONG_HIT1", .isSkill = true, .shows = 1},
    {.event = "TV_HOIPHONG_HIT2", .isSkill = true},
    {.event = "TV_DOANHON_CONTACT", .isSkill = true},
    {.event = "TV_BONLOI_CONTACT", .isSkill = true},
};

std::vector<Num> numQ;
std::vector<HeldNumbers::Show> extraQ;
Contact lastNormalContact;
Contact lastSkillContact;

Contact& LastContact(bool isSkill) {
    return isSkill ? lastSkillContact : lastNormalContact;
}

float LongestWait(const HeroNumber& number) {
    const std::string& id = number.skillId.empty() ? ZARN_TvVfx3D::curSkillKey : number.skillId;
    if (!number.isSkill) {
        return 0.95f;
    }
    return Strings::Contains(id, "38") ? 2.1f : 1.3f;
}

// A failure is caught for each number, so the others that are due still get shown.
void Release(const Num& held, std::string_view reason) {
    try {
        held.number.show();
    } catch (const std::exception& failure) {
        Log::Warning("[TVVFX] so loi {}", failure.what());
    }
    Log::Info("[TVNUM] {} {} giu {:.3f} frame={}", held.number.isSkill ? "CHIEU" : "THUONG", reason,
              Time::Now() - held.t, Time::FrameCount());
}

/// Shows those that are due, but only the first `most`. Gives what it has shown.
std::vector<Num> ReleaseThose(const std::function<bool(const Num&)>& isDue, std::string_view reason,
                              int most = std::numeric_limits<int>::max()) {
    // What a number offers as it shows is held anew.
    std::vector<Num> waiting;
    std::vector<Num> released;
    // The queue is emptied before anything is shown, because show() may end in DeferNum and push
    // to numQ during the loop.
    for (const Num& held : std::exchange(numQ, {})) {
        const bool shows = Count(released) < most && isDue(held);
        (shows ? released : waiting).push_back(held);
    }
    for (const Num& held : released) {
        Release(held, reason);
    }
    // Older numbers go back in front. With A and B queued and a limit of 1, A is shown; if that
    // queues C, the order is B, C.
    numQ.insert(numQ.begin(), waiting.begin(), waiting.end());
    return released;
}

void RunExtras() {
    // Taken out first, so an extra that is queued while these run is kept for the next round.
    for (const HeldNumbers::Show& show : std::exchange(extraQ, {})) {
        try {
            show();
        } catch (const std::exception& failure) {
            Log::Warning("[TVVFX] so loi {}", failure.what());
        }
    }
}

/// Shows the numbers whose blow no clip will bring.
void ReleaseIdle(Handle<ZARN_Char3D> hero) {
    // A number 0.2 s old stays even when no blow is pending, so a clip that starts slightly later
    // can still bring its contact.
    constexpr float kPatience = 0.35f;
    const bool normalIdle = !hero || !hero->Layers().chain->TvNormalPending();
    const bool skillIdle = !hero || !ZARN_TvVfx3D::PlaysBlow(hero);
    const auto isIdle = [=](const Num& held) {
        return (held.number.isSkill ? skillIdle : normalIdle) && Time::Now() - held.t > kPatience;
    };
    const std::string clip = hero ? hero->Layers().chain->TvAtkDebug() : "pt=null";
    counts.NumNoClip +=
        Count(ReleaseThose(isIdle, fmt::format("khong co don dang cho cham [{}]", clip)));
}

void ReactTo(const HeroNumber& normal) {
    const Handle<ZARN_Char3D> hero = PlayerTv();
    if (normal.at && hero && ZARN_TvVfx3D::On()) {
        SpearSect::NormalReact(hero, *normal.at);
    }
}

}  // namespace

bool IsPlayer(Handle<ZARN_Char3D> hero) {
    return hero && hero->GetNode() == Stage::HeroNode();
}

Handle<ZARN_Char3D> PlayerTv() {
    const Handle<Node> unit = Stage::HeroNode();
    const auto hero = unit ? unit->Get<ZARN_Char3D>() : Handle<ZARN_Char3D>();
    return hero && hero->Rig().sect.isSpearman && ZARN_Char3D::TVQ() ? hero : nullptr;
}

bool DeferNum(const HeroNumber& number) {
    constexpr float kJustAfter = 0.15f;
    if (!ZARN_TvVfx3D::Flag() || !Defers() || !PlayerTv()) {
        return false;
    }
    // After a HIT1 that found nothing waiting, one skill number may still show at once within 0.15
    // s; the next is queued. The allowance drops before show(), so a number offered from within
    // sees the reduced count.
    Contact& last = LastContact(number.isSkill);
    if (last.shows > 0 && Time::Now() - last.at < kJustAfter) {
        --last.shows;
        ++counts.NumJustAfter;
        number.show();
        return true;
    }
    numQ.push_back({.number = number, .t = Time::Now(), .dl = LongestWait(number)});
    ++counts.NumQueued;
    return true;
}

bool DeferExtra(const HeldNumbers::Show& show) {
    const bool holdsNormal =
        std::ranges::any_of(numQ, [](const Num& held) { return !held.number.isSkill; });
    if (holdsNormal) {
        extraQ.push_back(show);
    }
    return holdsNormal;
}

void NumEvent(std::string_view event) {
    const auto* contact = std::ranges::find(kContacts, event, &ContactEvent::event);
    if (contact == std::end(kContacts)) {
        return;
    }
    const std::vector<Num> released =
        ReleaseThose([contact](const Num& held) { return held.number.isSkill == contact->isSkill; },
                     fmt::format("cham {}", event), contact->shows);
    counts.NumOnContact += Count(released);
    // Set only after the release, so numbers offered while others are shown are still measured
    // against the contact before. What the contact did not use up stays for latecomers.
    LastContact(contact->isSkill) = {.at = Time::Now(), .shows = contact->shows - Count(released)};
    if (!contact->isSkill) {
        for (const Num& held : released) {
            ReactTo(held.number);
        }
        RunExtras();
    }
}

// Numbers without an id cannot be told apart, so they go out with whichever skill is cut.
void CutSkill(std::string_view skillId) {
    const auto isOfSkill = [skillId](const Num& held) {
        return held.number.isSkill &&
               (held.number.skillId.empty() || held.number.skillId == skillId);
    };
    counts.NumCut += Count(ReleaseThose(isOfSkill, "chieu bi cat (clip moi)"));
}

void NumTick() {
    if (!numQ.empty()) {
        counts.NumTimeout += Count(ReleaseThose(
            [](const Num& held) { return Time::Now() - held.t > held.dl; }, "het han"));
        ReleaseIdle(PlayerTv());
    }
    // Extras wait here for the whole queue, skill numbers included; a normal contact runs them
    // sooner.
    if (numQ.empty()) {
        RunExtras();
    }
}

// Nothing is shown here. The contacts are reset too, so that no later number passes as just after
// an old blow.
void Clear() {
    numQ.clear();
    extraQ.clear();
    lastNormalContact = {};
    lastSkillContact = {};
}

}  // namespace Orvessa::Keepwright::SpearNumbers
