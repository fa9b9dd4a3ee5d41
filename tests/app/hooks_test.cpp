#include <set>

#include "core/hook.hpp"
#include "tests/support/app/game_test.hpp"

namespace Orvessa::Testing {
namespace {

/// Each stands for a layer that is not built yet. Sorted, one a line.
const std::set<std::string_view> kStillEmpty = {
    // clang-format off
    "autopilot.campSoldiers",
    "autopilot.closePremiumShop",
    "autopilot.premiumGoods",
    "base.hideTreeCard",
    "base.openMarket",
    "base.openPremiumShop",
    "base.roomClientExists",
    "base.showTreeCard",
    "battle.overrideHeroSkill",
    "battle.probeHero",
    "battle.probeHeroAttacked",
    "battle.ringGoldenBell",
    "battle.setBattleWeather",
    "battle.showSkillSeal",
    "battle.startSectAura",
    "battle.takeHeroSkill",
    "battle.throwDart",
    "city.crater",
    "city.registerGate",
    "city.spawnHomeHero",
    "combat.castBroken",
    "combat.castResolved",
    "combat.guardsCrescent",
    "effects.captureShots",
    "effects.deferToContact",
    "effects.skillLayerOn",
    "heroes.ownRoomFigure",
    "heroes.playAuthoredEffect",
    "screens.bank",
    "screens.ensureTreeRow",
    "screens.enterWorldRoom",
    "screens.fixTypedCharacter",
    "screens.forge",
    "screens.marketIsOpen",
    "screens.openForge",
    "screens.openGuildWar",
    "screens.roomIsAutomated",
    "services.civilianCount",
    "session.enterRoom",
    "session.maybeShowFirstNotice",
    "session.roomTakesDisconnect",
    "session.roomTakesScout",
    "sprites.sheetLoaded",
    "troops.inWarRoom",
    "world3d.resetScenery",
    "world3d.roomState",
    "world3d.strikeScenery",
    // clang-format on
};

TEST_F(GameTest, LeavesOnlyTheKnownHooksEmpty) {
    SignIn();
    std::set<std::string_view> listed = kStillEmpty;
    for (const std::string_view hook : Hooks::Empty()) {
        if (listed.erase(hook) == 0) {
            ADD_FAILURE() << "empty, but not listed: " << hook;
        }
    }
    for (const std::string_view hook : listed) {
        ADD_FAILURE() << "listed, but filled or gone: " << hook;
    }
}

}  // namespace
}  // namespace Orvessa::Testing
