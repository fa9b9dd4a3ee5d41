// What floats over a building: the collect button and the construction bar.
#include "base/building/building.hpp"
#include "base/home/town_queries.hpp"
#include "base/widgets/ui_bar.hpp"
#include "base/widgets/ui_button.hpp"
#include "base/widgets/world_anchor.hpp"
#include "data/constants.hpp"
#include "engine/scene/time.hpp"
#include "services/audio/sound_manager.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "ui/tools.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;

constexpr float kCollectPauseSeconds = 60;
constexpr float kCollectVolume = 0.9f;
constexpr float kCollectSoundGap = 0.25f;

/// The mine holds enough, and the town has room for it.
bool IsWorthCollecting(BuildingID mine, const Data::Building& record, const Player& player) {
    // One free unit of room is enough, but a full store keeps the button hidden however much the
    // mine holds. The default case takes every other kind for the dark mine, so callers check
    // IsMine first.
    switch (mine) {
        case BuildingID::goldmine:
            return record.goldStorage >= Data::minGoldCollect && player.gold < player.maxGold;
        case BuildingID::elixirmine:
            return record.elixirStorage >= Data::minElixirCollect &&
                   player.elixir < player.maxElixir;
        default:
            return record.darkStorage >= Data::minDarkElixirCollect &&
                   player.darkElixir < player.maxDarkElixir;
    }
}

}  // namespace

void Building::AdjustUI(bool checkLevel) {
    if (checkLevel) {
        CheckLevel();
    }
    if (collectButton && !scout) {
        AdjustCollectButton();
    }
    ShowIfPresent(look._boostEffects, _data.boost > Player::instanse->data.nowTime);
    AdjustConstruction();
}

void Building::AdjustCollectButton() {
    // While the pause runs the button is left as Collect set it, hidden. The frame after the timer
    // runs out only clears the flag; the button is judged again on the next one.
    if (collectTimeout) {
        if (collectTimer > 0) {
            collectTimer -= Time::Delta();
        } else {
            collectTimeout = false;
        }
        return;
    }
    if (IsMine(id)) {
        ShowIfPresent(collectButton, !collecting && !_data.isConstructing &&
                                         IsWorthCollecting(id, _data, *Player::instanse));
    }
    // Set anew at each pass, as the button lies on the canvas and has to follow the building's
    // place on screen.
    collectButton->rect->SetAnchoredPosition(ScreenAnchorOf(this));
}

void Building::AdjustConstruction() {
    bool underway = _data.isConstructing && _data.buildTime > 0;
    const TimeSpan remaining = _data.constructionTime - Player::instanse->data.nowTime;
    if (underway && remaining <= TimeSpan{}) {
        // Clearing the flag at once makes the level rise a single time, although this runs every
        // frame. The level is raised here without waiting for the server, and a sync is then
        // requested.
        _data.isConstructing = false;
        ++_data.level;
        lastChange = Clock::Now();
        Player::RushSync();
        underway = false;
    }
    if (underway && buildBar) {
        const double seconds = remaining.TotalSeconds();
        buildBar->texts.at(0)->SetText(Tools::SecondsToTimeFormat(seconds));
        // With a build time of 200 seconds and 50 remaining, the bar is at 1 - 0.25 = 0.75. If
        // more than the build time remains, abs keeps the fill positive. `underway` has already
        // ruled out a division by zero.
        buildBar->bar->fillAmount = static_cast<float>(std::abs(1 - seconds / _data.buildTime));
        buildBar->rect->SetAnchoredPosition(ScreenAnchorOf(this));
    }
    ShowIfPresent(buildBar, underway);
    ShowIfPresent(look._constructionEffects, underway);
}

// Sets two separate locks: `collecting` waits for the server's answer, and the timer holds the
// button back for the whole pause even if the answer comes sooner.
void Building::Collect() {
    ShowIfPresent(collectButton, false);
    collecting = true;
    collectTimeout = true;
    collectTimer = kCollectPauseSeconds;
    Requests::Collect(_data.databaseID);
    // Collecting from any other kind makes no sound here.
    if (SoundManager::instanse && (id == BuildingID::goldmine || id == BuildingID::elixirmine)) {
        SoundManager::instanse->PlayZarn(
            id == BuildingID::goldmine ? "ui_gold_collect" : "ui_food_collect", kCollectVolume,
            kCollectSoundGap);
    }
}

}  // namespace Orvessa::Keepwright
