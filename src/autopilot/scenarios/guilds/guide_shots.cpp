/*
 * Takes the pictures for a guide to founding a clan, from the building to the war's screen. The
 * steps run in a fixed order because they share one form: ShowForm leaves it open, ShowRefusal
 * sends a rude name through it and clears the message, and ShowClan sends the real name.
 * AwaitFounding supplies the server's code for both attempts.
 */
#include "autopilot/scenarios/guilds/founding.hpp"
#include "autopilot/scenarios/guilds/guild_steps.hpp"
#include "autopilot/scenarios/guilds/phases.hpp"
#include "autopilot/steps/buildings.hpp"
#include "base/options/ui_building_options.hpp"
#include "base/upgrade/progression.hpp"
#include "launch/option.hpp"
#include "screens/clan/ui_clan.hpp"
#include "session/slice_client.hpp"
#include "ui/dialogs/message_box.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr TextOption GuildToFound{"-zarnguildname", kGoodName};

constexpr int kRude = 9;  ///< the server's code for a rude name

ClanFormPanel& Form() {
    return *UI_Clan::instanse->_createPanel;
}

Steps ShowHall(Autopilot& run) {
    const float zoom = run.NumberOption("-zarnguidezoom", 6);
    const Handle<Building> hall = HomeBuilding(Data::BuildingID::clancastle);
    // A missing building aborts the guide here, before the camera and the selection need it.
    if (!hall) {
        run.Abort("GUIDE: khong co nha Bang Hoi");
    }
    co_await LookAt(run, hall, zoom, /*settle=*/1.5f);
    hall->Selected();
    co_await Seconds(1.2f);
    run.L("GUIDE nha {} cap {}", ZARN_BaseProgression::Name(hall->id), hall->data().level);
    co_await run.Shot("GUIDE_BH_01_NHA");
    // Selecting the hall brought up its options; they are put away before the clan's screen is
    // opened.
    hall->Deselected();
    UI_BuildingOptions::instanse->SetStatus(false);
}

Steps ShowForm(Autopilot& run) {
    UI_Clan::instanse->Open();
    co_await Seconds(2.5f);
    co_await run.Shot("GUIDE_BH_02_DANH_SACH");
    // A new clan is being founded, so the form is not opened for editing. It is still open when
    // this step returns.
    Form().CreateOpen(/*edit=*/false);
    co_await Seconds(1);
    Form().nameInput->SetText(GuildToFound());
    co_await Seconds(0.8f);
    co_await run.Shot("GUIDE_BH_03_LAP_BANG");
}

Steps ShowRefusal(Autopilot& run) {
    Form().nameInput->SetText(kRudeName);
    co_await Seconds(0.3f);
    co_await AwaitFounding([] { Form().CreateConfirm(); });
    // A timeout leaves -1 in the code, which counts as a failure just like a wrong code.
    const bool refused = UI_Clan::ZarnLastCreate == kRude;
    run.L("GUIDE ten tho tuc -> ma {} {}", UI_Clan::ZarnLastCreate,
          refused ? "(CHAN dung)" : "(SAI)");
    // An earlier failure of the run is kept even when this refusal is right.
    run.failed = run.failed || !refused;
    co_await Seconds(0.8f);
    co_await run.Shot("GUIDE_BH_04_TEN_THO_TUC");
    // The message has to go before ShowClan types the next name into the form behind it.
    MessageBox::Close();
    co_await Seconds(0.5f);
}

Steps ShowClan(Autopilot& run) {
    Form().nameInput->SetText(GuildToFound());
    co_await AwaitFounding([] { Form().CreateConfirm(); });
    run.L("GUIDE lap bang '{}' -> ma {}", GuildToFound(), UI_Clan::ZarnLastCreate);
    co_await Seconds(3);
    // The state is asked for again after the founding, and gets two seconds to arrive before the
    // clan's page is shown.
    ZARN_SliceClient::RequestState();
    co_await Seconds(2);
    UI_Clan::instanse->Open();
    co_await Seconds(3);
    co_await run.Shot("GUIDE_BH_05_TRANG_BANG");
    UI_Clan::instanse->Close();
    co_await Seconds(0.5f);
}

}  // namespace

Steps GuideShotsV1(Autopilot& run) {
    co_await ArriveInTown(run, 4);
    co_await ShowHall(run);
    co_await ShowForm(run);
    co_await ShowRefusal(run);
    co_await ShowClan(run);
    co_await GwarPanel(run, "GUIDE_BC_01_BANG_CHIEN");
    ZARN_GuildWarUI::Close();
    co_await GiveVerdict(run);
}

}  // namespace Orvessa::Keepwright
