/*
 * Hosts the hero panels on one persistent canvas and lets at most one be open, named by openPanel.
 * Open leaves the former panel, then calls the new one's OnOpening and Build, and a Build that
 * uses NewPanel draws onto an emptied canvas. A new server state or a change of the lock leads to
 * a rebuild if the panel follows the state, put off while the pointer is held down. LeavePanel is
 * the common way out, for a switch as well as for ClosePanel, and OnState also forces the choice
 * of a sect.
 */
#include "screens/hero/slice_ui.hpp"

#include "base/home/ui_main.hpp"
#include "engine/input/input.hpp"
#include "engine/scene/registry.hpp"
#include "engine/text/rich_text.hpp"
#include "heroes/preview/char_3d_preview.hpp"
#include "launch/option.hpp"
#include "net/wire/hero_codes.hpp"
#include "screens/hero/army_pick.hpp"
#include "screens/hero/panel_parts.hpp"
#include "services/audio/music.hpp"
#include "session/events.hpp"
#include "session/player.hpp"
#include "stage/canvas_order.hpp"
#include "stage/room.hpp"
#include "stage/stage.hpp"
#include "ui/dialogs/confirm_box.hpp"
#include "ui/layout/middle_page.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
using namespace HeroParts;
namespace {

/// The screens show internal ids beside names.
constexpr OnWhenGiven ShowsIds{"-zarndebug"};

constexpr Color kTitleInk{0.96f, 0.88f, 0.70f, 1.0f};
constexpr Color kMessageInk{1.0f, 0.85f, 0.5f, 1.0f};

/// What the server said about the last action, unless that simply succeeded.
std::string MessageLine() {
    // Any message ending in _OK counts as plain success and is not shown. Without a state the line
    // is empty too.
    const auto& state = ZARN_SliceClient::state;
    return state && !state->message.ends_with("_OK") ? Untagged(Human(state->message)) : "";
}

}  // namespace

void ZARN_SliceUI::Boot() {
    if (!I) {
        CreatePersistent<ZARN_SliceUI>("~ZARN_SliceUI");
    }
}

void ZARN_SliceUI::OnCreated() {
    I = this;
    ZARN_SliceClient::StateChanged.Connect(this, &ZARN_SliceUI::OnState);
    SessionEvents::ended.Connect(this, [this] { ClosePanel(false); });
    // Clearing the flag makes Update ask for the state again the next time the player is at home.
    SessionEvents::signedIn.Connect(this, [this] { requested = false; });
    SessionEvents::accountChanged.Connect(this, [this] {
        announcer_ = {};
        MakePanels();  // they keep what the last player chose
    });
    panelCanvas = AddCanvas("~ZARN_SlicePanel", CanvasOrder::kHeroPanels);
    panelCanvas->SetActive(false);
    // Closing the page from outside raises the close button's own event, so both ways do the same.
    // An inactive button blocks this way of closing as well.
    const auto close = [this] {
        if (btnClose->IsActive()) {
            btnClose->clicked.Raise();
        }
    };
    panelCanvas->Add<Stage::Page>(close, Stage::Panel::HeroScreens);
    MakePanels();
}

void ZARN_SliceUI::MakePanels() {
    for (const auto& [name, make] : makers_) {
        panels_[name] = make();
    }
}

Handle<Node> ZARN_SliceUI::AddCanvas(std::string name, int order) {
    const Handle<Node> canvas = Kit::MakeCanvas(std::move(name), order);
    canvas->SetParent(GetNode());
    return canvas;
}

void ZARN_SliceUI::Update() {
    // Catches up on a rebuild that was put off. Rebuild sets isStale_ again while the pointer is
    // still down, so this repeats each frame until it is released.
    if (isStale_) {
        Rebuild(openPanel);
    }
    const bool isLocked = ZARN_SliceClient::lock.IsOn();
    // The exchange remembers the new value and compares the old one, so panels are refreshed only
    // in the frame where the lock changes.
    if (std::exchange(isLocked_, isLocked) != isLocked) {
        FollowState();
    }
    if (AtHome()) {
        if (!std::exchange(requested, true)) {
            ZARN_SliceClient::RequestState();
        }
        ZARN_MusicDuck::Ensure();
    }
}

void ZARN_SliceUI::Open(std::string_view name) {
    using enum Stage::View;
    // During a fight, and for an unknown name, the call does nothing at all. Callers that depend
    // on the panel must look at openPanel afterwards, as OnState does.
    const bool isFighting = Stage::room.isOpen || Stage::AnyShowing({Battle, Scout});
    const auto panel = panels_.find(name);
    if (!isFighting && panel != panels_.end()) {
        Show(name);
        panel->second->OnOpening();
        panel->second->Build();
    }
}

void ZARN_SliceUI::Show(std::string_view name) {
    // Opening the panel that is already open does not close it first, so it gets OnOpening again
    // without an OnClosing in between.
    if (name != openPanel) {
        LeavePanel();
    }
    openPanel = name;
    ZARN_Char3DPreview::gearPanelOpen = name == "gear";
    panelCanvas->SetActive(true);
    if (UI_Main::instanse && UI_Main::instanse->isActive()) {
        UI_Main::instanse->SetStatus(false);
    }
}

void ZARN_SliceUI::Rebuild(std::string_view name) {
    if (name.empty() || name != openPanel) {
        return;
    }
    // A rebuild may replace the very button being pressed, and the click would be lost. So with
    // the pointer down the panel is only marked as stale.
    isStale_ = Input::IsPointerDown();
    if (!isStale_) {
        panels_.at(openPanel)->Build();
    }
}

Handle<Node> ZARN_SliceUI::NewPanel(std::string_view title, float titleL, float titleR) {
    // This ends every node of the previous build, so handles that a panel kept from it must be set
    // anew or cleared.
    panelCanvas->DestroyChildren();
    Kit::Veil(panelCanvas, "BG", Palette::BG);
    const Handle<Node> root = MiddlePage::AddRoot(panelCanvas);
    AddEdgedTitleBar(root);
    AddText(root, "Title", title, {titleL, 20, titleR, 80},
            {.size = 42, .color = kTitleInk, .align = TextAlign::Center, .bold = true});
    btnClose = AddButton(root, "Close", "ĐÓNG", {1700, 18, 1890, 80}, {.primary = false},
                         [] { I->ClosePanel(true); });
    AddText(root, "Msg", MessageLine(), {0, 1010, 1920, 1060},
            {.color = kMessageInk, .align = TextAlign::Center})
        ->GetNode()
        ->Add<AfterToast>();
    return root;
}

/// Whatever comes after it: another panel, the town or a battle.
void ZARN_SliceUI::LeavePanel() {
    isStale_ = false;
    if (!openPanel.empty()) {
        // The name is emptied before OnClosing runs, so a Rebuild requested from there finds no
        // open panel and does nothing.
        panels_.at(std::exchange(openPanel, ""))->OnClosing();
    }
    // The army pick was borrowed for one panel, so its order and its callback are put back to
    // their defaults, and only once.
    if (std::exchange(pveArmyPick, false)) {
        ZARN_ArmyPick::Show(false);
        ZARN_ArmyPick::Order = CanvasOrder::kArmyPick;
        ZARN_ArmyPick::onClose = {};
    }
}

void ZARN_SliceUI::ClosePanel(bool restoreHome) {
    ConfirmBox::CloseConfirm();
    // Read before LeavePanel clears the name. The home screen returns only if a panel was really
    // open, so a needless close leaves it alone.
    const bool wasOpen = !openPanel.empty();
    LeavePanel();
    ZARN_Char3DPreview::gearPanelOpen = false;
    panelCanvas->SetActive(false);
    if (restoreHome && wasOpen && UI_Main::instanse && !Stage::IsShowing(Stage::View::Battle)) {
        UI_Main::instanse->SetStatus(true);
    }
}

void ZARN_SliceUI::OnState() {
    if (const auto state = ZARN_SliceClient::state) {
        announcer_.Tell(*state);
        if (state->message == HeroCodes::SHOP_OPEN && openPanel != "gear") {
            OpenGear();
            // Opening can be refused, for example in a fight. The shop is then closed again
            // through the client, as there is no panel to show it.
            if (openPanel != "gear") {
                ZARN_SliceClient::ShopClose();
            }
        }
        // The choice panel has just been opened or closed, so there is nothing left to refresh.
        if (FollowSectChoice(*state)) {
            return;
        }
    }
    FollowState();
}

void ZARN_SliceUI::FollowState() {
    if (!openPanel.empty() && panels_.at(openPanel)->FollowsState()) {
        Rebuild(openPanel);
    }
}

/// A player without a sect gets nothing but the choice. True when it was opened or closed.
bool ZARN_SliceUI::FollowSectChoice(const ZarnState& state) {
    const bool choosing = openPanel == "choose";
    // Once a sect is chosen the choice panel closes itself. Without one it replaces whatever panel
    // is open, except during a battle or before the home screen exists.
    if (state.sectChosen && choosing) {
        ClosePanel(true);
        return true;
    }
    if (!state.sectChosen && !choosing && UI_Main::instanse &&
        !Stage::IsShowing(Stage::View::Battle)) {
        OpenChoose();
        return true;
    }
    return false;
}

bool ZARN_SliceUI::AtHome() {
    // The player's data must have arrived, which a non-empty list of buildings shows, and the home
    // screen must be active. An open hero panel hides that screen, so it does not count as being
    // at home.
    return Player::instanse && !Player::instanse->data.buildings.empty() && UI_Main::instanse &&
           UI_Main::instanse->isActive() && !Stage::IsShowing(Stage::View::Battle);
}

bool ZARN_SliceUI::TemplateModal() {
    return Stage::AnyOpen(&Stage::PanelRow::isModal);
}

bool ZARN_SliceUI::DebugIds() {
    return ShowsIds();
}

}  // namespace Orvessa::Keepwright
