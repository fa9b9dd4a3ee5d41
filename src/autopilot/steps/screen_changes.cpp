/*
 * Records what is on show while screens change. XferBurst takes a picture about every tenth of a
 * second and logs XferState beside it, so that each image can be matched with the battle, home and
 * town state of its moment.
 */
#include "autopilot/steps/screen_changes.hpp"

#include "battle/screen/ui_battle.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "realtime/mp_lab.hpp"
#include "stage/battle_on_show.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

/// How long each change is filmed, in real seconds.
constexpr NumberOption Length{"-zarnxferburstsec", 2.5f};
constexpr float kGap = 0.1f;  // real seconds

/// The town's buildings, counted by model.
std::string CountSites() {
    std::vector<std::pair<std::string, int>> counts;
    for (const Site& site : ZARN_W3DCity::Sites()) {
        // Sites without an object in the scene are not on show, and decoration would only blur the
        // count.
        if (!site.go || site.decor) {
            continue;
        }
        const std::string& model = site.asset.empty() ? site.type : site.asset;
        auto entry = std::ranges::find(counts, model, &std::pair<std::string, int>::first);
        if (entry == counts.end()) {
            // New models go to the end, so the text follows the order of first sight: house, wall,
            // house gives "housex2 wallx1 ".
            entry = counts.insert(entry, {model, 0});
        }
        ++entry->second;
    }
    std::string text;
    for (const auto& [model, count] : counts) {
        text += fmt::format("{}x{} ", model, count);
    }
    return text;
}

}  // namespace

std::string XferState() {
    const auto flag = [](bool value) { return value ? "True" : "False"; };
    const Handle<UI_Battle> battle = UI_Battle::instanse;
    return fmt::format(
        "tran={} nha={} serial={} mp={}/{} | ten={} | nha3D: {}",
        flag(battle && battle->isActive()), flag(Autopilot::Home()), Stage::battleSerial(),
        flag(ZARN_MpLab::WorldActive()), flag(ZARN_MpLab::ArenaReady()),
        battle && battle->_playerNameText ? battle->_playerNameText->Text() : "-", CountSites());
}

Steps XferBurst(Autopilot& run, std::string tag) {
    const float start = Time::Unscaled();
    // With a length of 2.5 and a gap of 0.1 this makes at most about 25 pictures, fewer when
    // frames are slow.
    for (int frame = 0; Time::Unscaled() - start < Length(); ++frame) {
        // Waiting for the end of the frame lets it be drawn before it is captured.
        co_await EndOfFrame();
        const std::string name = fmt::format("xfer_{}_{:02}", tag, frame);
        run.Capture(run.PathFor(name + ".png"));
        run.L("{} t+{:.2f} {}", name, Time::Unscaled() - start, XferState());
        co_await RealSeconds(kGap);
    }
}

}  // namespace Orvessa::Keepwright
