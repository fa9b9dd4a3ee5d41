/*
 * Picks the advice for a player who presses the ground with no card chosen. TellWhatToPress goes
 * from the most urgent case to the least: put somebody down, lead the living hero, send the
 * remaining troops, or learn that the hero is out. It reads the session's phase and the bar's
 * counts and changes neither.
 */
#include "battle/screen/deploy_advice.hpp"

#include <fmt/ranges.h>

#include "combat/controls/hero_link.hpp"
#include "engine/platform/platform_facts.hpp"
#include "session/hero_injury.hpp"
#include "stage/battle_on_show.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::string_view kHowToDeploy =
    "Chọn nhân vật hoặc lính ở góc dưới, rồi bấm xuống đất để thả quân.";
constexpr std::string_view kHowToDeployTroops =
    "Chọn lính ở góc dưới, rồi bấm xuống đất để thả quân.";
constexpr std::string_view kHowToDeployHero =
    "Chọn nhân vật ở góc dưới, rồi bấm xuống đất để ra trận.";

std::string_view HowToDeploy(const DeployBar& bar) {
    if (!HasHeroToPlace(bar)) {
        return kHowToDeployTroops;
    }
    return bar.HaveTroopLeftToPlace() ? kHowToDeploy : kHowToDeployHero;
}

/// Also which skills go where the mouse points, for the others find their own target.
std::string HowToLead(const Sim::Unit& hero) {
    // Keys count from 1: aimed skills in slots 0 and 2 are listed as "1, 3".
    std::vector<int> keys;
    for (int slot = 0; slot < Count(hero.unit.zarnSlots); ++slot) {
        const Data::ZarnHeroSlot* skill = Combat::SlotOf(hero, slot);
        if (skill != nullptr && Combat::Aimable(*skill)) {
            keys.push_back(slot + 1);
        }
    }
    std::string text = "Nhấp chuột phải vào đất để nhân vật đi tới đó.";
    if (!keys.empty()) {
        text +=
            fmt::format(" Chiêu ngắm bằng chuột (giữ phím rồi thả): {}.", fmt::join(keys, ", "));
    }
    return text;
}

}  // namespace

bool HasHeroToPlace(const DeployBar& bar) {
    return bar.HaveHeroLeftToPlace() && !ZARN_HeroInjuryUI::IsOutOfAction();
}

void TellWhatToPress(const BattleSession& session, const DeployBar& bar) {
    const Sim::Unit* hero = Stage::HeroUnit();
    // In a running battle this holds until something was sent, and after that as long as the hero
    // can still be placed.
    if (session.readyToStart() ||
        (session.isStarted() && (!session.HasSent() || HasHeroToPlace(bar)))) {
        Toast(HowToDeploy(bar));
    } else if (!session.isStarted()) {
        return;
    } else if (hero != nullptr && hero->IsAlive()) {
        // Elsewhere a living hero gets no advice, as the text speaks of mouse and keys.
        if (Platform().IsDesktop()) {
            Toast(HowToLead(*hero));
        }
    } else if (bar.HaveTroopLeftToPlace()) {
        // Reached only with no hero alive on the field.
        Toast(kHowToDeployTroops);
    } else if (hero != nullptr || ZARN_HeroInjuryUI::IsOutOfAction()) {
        Toast("Nhân vật đã trọng thương. Lính tự đánh tiếp.");
    }
}

}  // namespace Orvessa::Keepwright
