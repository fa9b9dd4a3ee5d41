#include "autopilot/scenarios/looks/gear_look.hpp"

#include "autopilot/scenarios/looks/hero_stage.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "core/strings.hpp"
#include "heroes/look/hero_look.hpp"
#include "heroes/preview/char_3d_preview.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The slots and the parts that are shown, without what only one of the two models has.
std::string Resolved(const std::string& info) {
    const std::size_t start = info.find("| ");
    const std::size_t end = info.rfind("| tris");
    if (start == std::string::npos || end == std::string::npos || start >= end) {
        return info;
    }
    return std::string(Strings::Trim(info.substr(start, end - start)));
}

Steps ShootFromAside(Autopilot& run, Handle<ZARN_Char3D> figure, std::string name) {
    FaceOnScreen(figure, {1, -0.6f});
    co_await Seconds(0.8f);
    co_await run.Shot(name);
    ReleaseFacing(figure);
}

}  // namespace

Steps EnterTown(Autopilot& run) {
    co_await run.Require([] { return Autopilot::Home() && Autopilot::S(); }, 30, "vao thanh");
}

Steps E2SetGear(Autopilot& run, Outfit gear) {
    co_await OpenGearPanel(run);
    const std::pair<std::string, std::string> wanted[] = {
        {"ao", gear.ao}, {"non", gear.non}, {"vukhi", gear.vukhi}};
    for (const auto& [slot, key] : wanted) {
        const ZarnItem* worn = Eq(slot);
        if (key.empty() && worn != nullptr) {
            co_await UnequipSlot(run, slot);
        } else if (!key.empty() && (worn == nullptr || worn->key != key)) {
            co_await EquipKey(run, key);
        }
    }
    co_await Seconds(1.5f);
}

StepsOf<BattleLook> E2Step(Autopilot& run, std::string tag, std::string expectVis) {
    co_await CloseToHome(run);
    run.L("E2 {} | server hinh {} | mong doi {} | {}", tag, Autopilot::S()->heroVisual, expectVis,
          Look());
    co_await EnterStage(run, {.rest = 2});

    const Handle<ZARN_Char3D> figure = ZARN_Char3D::Hero();  // the town's defender has one too
    if (!figure) {
        run.Fail("E2 {} KHONG CO 3D", tag);
        co_await run.Shot(fmt::format("e2_{}_game", tag));
        co_await EndBattle(run, "e2_" + tag);
        co_return {};
    }
    const HeroLook& look = *figure->Layers().look;
    const std::string unitVisual = BattleHero(run).zarnVisual;
    const BattleLook seen{.matches = look.ModVisual == expectVis && unitVisual == expectVis,
                          .lastBattleInfo = look.ModInfo};
    run.L("E2_RESULT {} {} | don vi tran {} | 3D {}", tag, seen.matches ? "PASS" : "FAIL",
          unitVisual, seen.lastBattleInfo);
    co_await run.Shot(fmt::format("e2_{}_game", tag));
    co_await ShootFromAside(run, figure, fmt::format("e2_{}_3q", tag));
    co_await EndBattle(run, "e2_" + tag);
    co_return seen;
}

StepsOf<bool> E2Case(Autopilot& run, GearCase gearCase) {
    const std::string& tag = gearCase.tag;
    co_await E2SetGear(run, gearCase.gear);
    const PreviewRoom* room = ZARN_Char3DPreview::Current();
    const bool hasPreview = room != nullptr;
    const std::string preview = hasPreview ? room->ModInfo : "KHONG CO PREVIEW";
    co_await run.Shot(fmt::format("xc_{}_CHARACTER_SCREEN", tag));
    run.L("XC {} EXPECTED body={} head={} weapon={} | server {}", tag, gearCase.expBody,
          gearCase.expHead, gearCase.expWpn, Autopilot::S()->heroVisual);
    run.L("XC {} CHARACTER_SCREEN {}", tag, preview);

    const BattleLook battle = co_await E2Step(run, "xc_" + tag, gearCase.expectVis);
    const std::string onScreen = Resolved(preview);
    const std::string inBattle = Resolved(battle.lastBattleInfo);
    const bool found = Strings::Contains(preview, gearCase.expBody) &&
                       Strings::Contains(preview, gearCase.expHead) &&
                       Strings::Contains(preview, gearCase.expWpn);
    const bool passed = found && hasPreview && onScreen == inBattle &&
                        Autopilot::S()->heroVisual == gearCase.expectVis;
    run.L("XC_RESULT {} {} | CHARACTER_SCREEN [{}] | BATTLE [{}] | expected_ids_found={}", tag,
          passed ? "PASS" : "FAIL", onScreen, inBattle, Format::Bool(found));
    co_return passed&& battle.matches;
}

}  // namespace Orvessa::Keepwright
