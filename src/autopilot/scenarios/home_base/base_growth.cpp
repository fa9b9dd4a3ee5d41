// A new town's first hall levels: what each allows, and what it looks like.
#include <algorithm>
#include <map>

#include "autopilot/scenarios/home_base/phases.hpp"
#include "autopilot/scenarios/home_base/town_steps.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/login.hpp"
#include "base/home/ui_main.hpp"
#include "base/ui_build.hpp"
#include "base/ui_shop.hpp"
#include "base/upgrade/extra_options.hpp"
#include "base/upgrade/progression.hpp"
#include "base/upgrade/ui_building_upgrade.hpp"
#include "core/lookup.hpp"
#include "core/strings.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/scroll_view.hpp"
#include "home/buildings/visual_tier.hpp"
#include "screens/army/ui_train.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

using enum Data::BuildingID;

constexpr float kHallZoom = 3.6f;
// Moves the camera's target up from the hall's own position, so the view is not centred on its
// foot.
constexpr float kHallRaise = 1.2f;

// Ends the run if the cell is empty or holds another kind of building, so callers use the result
// without testing it.
Handle<Building> WallAt(Autopilot& run, Int2 cell) {
    const Handle<Building> there = UI_Main::instanse->_grid->GetBuildingAt(cell);
    if (!there || there->id != Data::BuildingID::wall) {
        run.Abort("khong thay tuong ({},{})", cell.x, cell.y);
    }
    return there;
}

Steps LookAtHall(Autopilot& run, float settle) {
    const Handle<Building> hall = NeedBuilding(run, townhall);
    co_await Cam(run, hall->GetNode()->Position() + kUp * kHallRaise, kHallZoom, settle);
}

// Turns the progress text into a single log line: "<b>A</b>" and "B" on two lines become "A | B".
std::string Prog() {
    std::string text = Strings::Replace(ZARN_BaseProgression::HudText(), "\n", " | ");
    for (const char* tag : {"<b>", "</b>"}) {
        text = Strings::Replace(text, tag, "");
    }
    return text;
}

/// The looks of the buildings, and the walls by their level.
std::string Tiers() {
    std::vector<std::string> entries;
    for (const Handle<Building>& house : Houses()) {
        const std::string entry =
            fmt::format("{} L{}={}", Data::ToString(house->id), house->level(), LookOf(house));
        // Buildings whose look is "-" are left out, and equal entries are listed once: three
        // houses of the same kind, level and look give one entry.
        if (LookOf(house) != "-" && !Includes(entries, entry)) {
            entries.push_back(entry);
        }
    }
    std::map<int, int> walls;
    for (const Data::Building& record : Player::instanse->data.buildings) {
        // Adding 0 still creates an entry for that level. With two walls at level 1 and a hall at
        // level 2, the map holds 1 -> 2 and 2 -> 0, which is why empty counts are skipped below.
        walls[record.level] += record.id == Data::BuildingID::wall ? 1 : 0;
    }
    for (const auto& [level, count] : walls) {
        if (count > 0) {
            entries.push_back(
                fmt::format("wall L{} x{}={}", level, count, ZARN_VisualTier::WallFamily(level)));
        }
    }
    return Strings::Join(entries, " | ");
}

/// Makes the wall a gate, or a gate a wall, by the options bar. `expect` begins the server's
/// answer.
Steps ToggleGateVia(Autopilot& run, Int2 cell, std::string expect) {
    const Handle<Building> wall = WallAt(run, cell);
    co_await Cam(run, wall->GetNode()->Position(), /*zoom=*/3.2f, /*settle=*/0.4f);
    wall->Selected();
    co_await Seconds(0.6f);
    // Made before the click, so that the state the server sends in reply counts as newer.
    const NewerState answered;
    // Read before the click, because the click is meant to change this tag and the log should name
    // the button as it was.
    const bool isGate = wall->data().zarnTag == Data::BuildingTag::kGate;
    run.Click(ExtraOptions::instance->optionButton.button,
              fmt::format("nut '{}' o ({},{})", isGate ? "Bo Cong" : "Lam Cong", cell.x, cell.y));
    co_await run.Wait(answered, 10, "server tra loi cong", /*fatal=*/true);
    Deselect(Building::selectedInstanse);
    const std::string message = Autopilot::S()->message;
    run.L("SERVER CONG ({},{}): '{}'", cell.x, cell.y, message);
    // Only the beginning is compared, so the rest of the server's sentence may vary. An expected
    // refusal is passed in the same way as an expected success.
    if (!message.starts_with(expect)) {
        run.Fail("KHONG DUNG KY VONG: {}", expect);
    }
    co_await Seconds(2);
}

/// The numbers of a tour's first picture, by the hall's level.
int FirstPicture(int hall) {
    constexpr int kFirst[] = {1, 4, 8};
    // Levels outside 1 to 3 are pulled to the nearest end. Level 1 takes three pictures, 1 to 3;
    // level 2 takes four, 4 to 7; level 3 starts at 8 and ends at 11, and ShowThirdHall goes on
    // with 12. A picture added to BaseShots would shift into the next range.
    return kFirst[Clamp(hall, 1, Count(kFirst)) - 1];
}

Steps BaseShots(Autopilot& run, int hall) {
    // The lambda keeps its own counter and raises it with each call, so the order of the calls
    // sets the numbers. At level 2 the first name is "04_TH2_FULL_BASE" and the next begins with
    // "05".
    auto shot = [&run, hall, number = FirstPicture(hall)](std::string what) mutable {
        return run.Shot(fmt::format("{:02}_TH{}_{}", number++, hall, what));
    };
    co_await Cam(run, BaseCenter(), /*zoom=*/9.5f, /*settle=*/2.5f);
    run.L("TH{} TIERS: {}", hall, Tiers());
    run.L("TH{} HUD: {}", hall, Prog());
    co_await shot("FULL_BASE");
    co_await LookAtHall(run, /*settle=*/1.5f);
    co_await shot("TOWNHALL");
    co_await Cam(run, Cell(26, 17), /*zoom=*/4.2f, /*settle=*/1.5f);
    co_await shot("WALL_GATE");
    // Level 1 skips this picture, which is why its range of numbers is one shorter.
    if (hall >= 2) {
        co_await Cam(run, Cell(29, 22), /*zoom=*/5.5f, /*settle=*/1.5f);
        co_await shot("DEFENSE");
    }
}

/// The position at which the list shows that card in its middle, or as near to it as it goes.
float PositionOf(const UI_Building& card, const ScrollView& list) {
    // The part of the content that does not fit in the viewport, which is the distance the list
    // can scroll. With content 2000 wide and a viewport of 800 it is 1200.
    const float hidden = list.content->Width() - list.Viewport()->Width();
    const Rect place = card.GetNode()->Get<LayoutRect>()->RectIn(list.content->GetNode());
    // Measured from the content's left edge, since its own rectangle need not begin at 0.
    const float fromLeft = place.Center().x - list.content->LocalRect().x;
    // With 1200 hidden and a viewport of 800, a card centred at 1000 gives (1000 - 400) / 1200 =
    // 0.5. One centred at 300 would give less than 0 and is held at 0; one at 1900 is held at 1.
    // If nothing is hidden the answer is 0, which also avoids dividing by zero.
    return hidden > 0 ? Clamp01((fromLeft - list.Viewport()->Width() / 2) / hidden) : 0;
}

/// Brings the archer tower's card into view.
void ScrollToTower(Autopilot& run) {
    const auto& cards = UI_Shop::instanse->ui_buildings;
    const auto card = std::ranges::find(cards, archertower, &UI_Building::id);
    const auto list = UI_Shop::instanse->GetNode()->GetInTree<ScrollView>(Inactive::Include);
    // Without the card or the list the shop stays where it is. A missing card is logged as
    // position -1.
    if (card != cards.end() && list) {
        list->SetPosition(kHorizontal, PositionOf(**card, *list));
    }
    run.L("the Tru Ten o vi tri {}/{}", card != cards.end() ? card - cards.begin() : -1,
          cards.size());
}

Steps ShowBuildingLimit(Autopilot& run) {
    // The shop takes the place of the home screen here, and both are switched back at the end. The
    // steps that follow need the home screen.
    UI_Shop::instanse->SetStatus(true);
    UI_Main::instanse->SetStatus(false);
    co_await Seconds(1);
    ScrollToTower(run);
    co_await Seconds(0.8f);
    co_await run.Shot("16_BUILDING_LIMIT");
    const bool placing = UI_Shop::instanse->PlaceBuilding(archertower);
    run.L("THU DAT Vong Cung thu 2 o TH1 (client): {}",
          placing ? "CHO DAT (se bi server chan)" : "khong cho dat");
    // If the client did let the placing begin, it is cancelled, so that no half-placed tower stays
    // behind for the next steps.
    if (placing) {
        UI_Build::instanse->Cancel();
    }
    UI_Shop::instanse->SetStatus(false);
    UI_Main::instanse->SetStatus(true);
    co_await Seconds(1);
}

Steps ShowWallLimit(Autopilot& run) {
    const Handle<Building> wall = WallAt(run, {21, 17});
    co_await Cam(run, wall->GetNode()->Position(), kHallZoom, /*settle=*/1);
    wall->Selected();
    co_await Seconds(1);
    run.L("NHAN O TUONG: {}", LabelOf(wall));
    co_await run.Shot("17_WALL_LIMIT");
    // The wall is let go again so that the hall can be the selected building in the upgrade that
    // follows.
    Deselect(wall);
}

/// Frames in which the client was ahead of the server.
struct Haste {
    int levels = 0;
    int looks = 0;
};

// Watches frame by frame until the server's hall level passes 1 or the time is up. Frames where
// the hall already has level 2 count as levels, and those among them with a changed look also
// count as looks. If the client is ahead for 30 frames and the look changes in the last 4, the
// result is 30 and 4. The limit runs on unscaled time, so the speed of the game does not stretch
// it.
StepsOf<Haste> WatchForHaste(Handle<Building> hall, std::string look, float limit) {
    Haste haste;
    const float end = Time::Unscaled() + limit;
    while (ZARN_VisualTier::serverTownHall <= 1 && Time::Unscaled() < end) {
        if (hall->level() >= 2) {
            ++haste.levels;
            haste.looks += LookOf(hall) != look ? 1 : 0;
        }
        // Gives the game a frame to run. Without it the loop would hold everything up, and the
        // server's level could not arrive.
        co_await NextFrame();
    }
    co_return haste;
}

// Takes the amounts from before and shows the change in brackets: gold that went from 1000 to 400
// reads "400 (-600)".
std::string GoodsText(int gold, int elixir) {
    const Player& player = *Player::instanse;
    return fmt::format("vang {} ({}) duoc {} ({})", player.gold, player.gold - gold, player.elixir,
                       player.elixir - elixir);
}

/// The hall may only look the part once the server has said so.
Steps UpgradeHall(Autopilot& run) {
    const Handle<Building> hall = NeedBuilding(run, townhall);
    // The look and the goods are noted before the upgrade is asked for, since the later checks
    // compare against them. The upgrade panel must already be open for the hall.
    const std::string look = LookOf(hall);
    const int gold = Player::instanse->gold;
    const int elixir = Player::instanse->elixir;
    UI_BuildingUpgrade::instanse->Upgrade();
    run.L("NANG CAP Nha Chinh 1 -> 2 | vang {} duoc {} | hinh {}", gold, elixir, look);
    const float asked = Time::Unscaled();
    co_await Seconds(1.5f);
    run.L("DANG XAY: level (server) = {} | hinh = {} (khong duoc doi truoc server)",
          DataLevel(townhall), LookOf(hall));
    // A changed look is wrong only while the server is still below level 2. If the server was
    // quick and has confirmed within this pause, the new look is right.
    if (LookOf(hall) != look && ZARN_VisualTier::serverTownHall < 2) {
        run.Fail("LOI: hinh doi truoc khi server xong");
    }

    const Haste haste = co_await WatchForHaste(hall, look, Driver::Patience(90));
    run.L(
        "server xac nhan Nha Chinh cap {} sau {}s | so frame client tu tang cap truoc server: {} "
        "| frame hinh doi truoc server: {}",
        ZARN_VisualTier::serverTownHall, Format::Number(Time::Unscaled() - asked, "0.0"),
        haste.levels, haste.looks);
    // Running out of time leaves the server's level below 2 and fails here too. Frames in which
    // only the level ran ahead are logged but do not fail the run; a look that ran ahead does.
    if (ZARN_VisualTier::serverTownHall < 2 || haste.looks > 0) {
        run.Fail("SAI: Nha Chinh khong theo server");
    }
    co_await Seconds(2);
    run.L("SAU NANG CAP: {} | hinh {} | {}", GoodsText(gold, elixir), LookOf(hall), Prog());
    // The look is tested after a pause, so the new one has time to appear once the server has
    // confirmed.
    if (LookOf(hall) != "BUILDING_TOWNHALL_TIER_02") {
        run.Fail("SAI: Nha Chinh cap 2 khong co hinh moi");
    }
}

}  // namespace

Steps SettleNewTown(Autopilot& run) {
    co_await ChooseFirstSect(run, "SECT_01");
}

Steps GrowFirstHall(Autopilot& run) {
    co_await Seconds(2);
    co_await ToggleGateVia(run, {25, 17}, "Đã làm cổng");
    // The gate made just above comes first on purpose: this second one must meet the limit of a
    // level 1 hall, and the expected answer is the beginning of that refusal.
    co_await ToggleGateVia(run, {27, 17}, "Nhà Chính cấp 1 chỉ cho");
    // The pictures and limits of level 1 have to be done before UpgradeHall, which raises the hall
    // for good.
    co_await BaseShots(run, 1);
    co_await ShowBuildingLimit(run);
    co_await ShowWallLimit(run);

    co_await LookAtHall(run, /*settle=*/1);
    co_await OpenUpgradePanel(NeedBuilding(run, townhall));
    run.L("KHUNG NANG CAP cho: {}", Data::ToString(Building::selectedInstanse->id));
    co_await Seconds(1.2f);
    co_await run.Shot("14_UPGRADE_BEFORE");
    co_await UpgradeHall(run);
    Deselect(Building::selectedInstanse);
    co_await LookAtHall(run, /*settle=*/1.5f);
    co_await run.Shot("15_UPGRADE_AFTER");
}

Steps ShowSecondHall(Autopilot& run) {
    co_await Seconds(2);
    co_await BaseShots(run, 2);
}

Steps ShowThirdHall(Autopilot& run) {
    constexpr int kGarrison = 6;
    // The first number has to be accepted and the second refused as above the cap. The garrison
    // must then still hold 6.
    constexpr int kTooMany = 11;
    co_await Seconds(2);
    co_await BaseShots(run, 3);
    co_await Cam(run, Cell(26, 17), /*zoom=*/3.4f, /*settle=*/1.5f);
    co_await run.Shot("12_GATE_X");
    co_await Cam(run, Cell(35, 25), /*zoom=*/3.4f, /*settle=*/1.5f);
    co_await run.Shot("13_GATE_Y");

    co_await OpenViaBuilding(run, donthu, "army");
    NewerState answered;
    ZARN_SliceClient::SetGarrison("barbarian", kGarrison);
    // Waits for a newer state that also shows six in the garrison. The refusal below proves
    // something only if it starts from this known number.
    co_await run.Wait([&] { return answered() && Autopilot::S()->garrisonUsed == kGarrison; }, 10,
                      "server tru quan 6", /*fatal=*/true);
    // A fresh marker for the second request; the old one was already satisfied by the first answer
    // and would end the next wait at once.
    answered = NewerState();
    ZARN_SliceClient::SetGarrison("barbarian", kTooMany);
    co_await run.Wait(answered, 10, "server tra loi tru quan 11", /*fatal=*/true);
    const auto state = Autopilot::S();
    run.L("THU TRU QUAN 11 (tran {}): '{}' -> dang tru {}", state->garrisonCap, state->message,
          state->garrisonUsed);
    // Judged by the number in the garrison and not by the message, which is only logged.
    if (state->garrisonUsed != kGarrison) {
        run.Fail("SAI: tru quan vuot tran");
    }
    co_await Seconds(2.8f);
    co_await run.Shot("19_GARRISON_CAP");

    // The garrison panel is closed before the training screen opens. Picture 19 is therefore taken
    // before picture 18: the numbers set the order in the album, not the order of the steps.
    co_await CloseToHome(run);
    UI_Train::instanse->Open();
    co_await Seconds(1.5f);
    co_await run.Shot("18_ARMY_CAP");
    UI_Train::instanse->Close();
    co_await Seconds(0.8f);
}

// Logs the same texts and uses the same full view as BaseShots, so that they can be laid beside
// the earlier lines and pictures.
Steps VerifyGrowth(Autopilot& run) {
    co_await Seconds(2);
    run.L("SAU KHOI DONG LAI: {}", Tiers());
    run.L("HUD: {}", Prog());
    co_await Cam(run, BaseCenter(), /*zoom=*/9.5f, /*settle=*/2.5f);
    co_await run.Shot("20_RESTART_PERSISTENCE");
}

}  // namespace Orvessa::Keepwright
