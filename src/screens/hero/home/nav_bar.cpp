/*
 * Builds the row of buttons at the foot of the home screen and keeps it laid out, and also writes
 * the hero's level into the home screen's labels. BuildHome and AddFeatures describe each button
 * as an Entry; AddItem makes it and records in `nav` what is needed later. Update shows or hides
 * the whole canvas and, while it shows, lays the row out at intervals, asks for the daily quests
 * and refreshes the dots. The order of the AddItem calls is the order on the screen.
 */
#include "screens/hero/home/nav_bar.hpp"

#include "base/building/building.hpp"
#include "base/home/ui_main.hpp"
#include "base/hooks.hpp"
#include "base/ui_building_options.hpp"
#include "data/progression.hpp"
#include "engine/scene/time.hpp"
#include "screens/hero/daily.hpp"
#include "screens/hero/panel_parts.hpp"
#include "screens/hero/slice_ui.hpp"
#include "screens/hooks.hpp"
#include "screens/tower.hpp"
#include "services/language/i18n.hpp"
#include "session/events.hpp"
#include "session/slice_client.hpp"
#include "stage/canvas_order.hpp"
#include "stage/room.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kLayoutSeconds = 0.5f;
constexpr float kDailyAskSeconds = 60;
// Has no width of its own: it gives the left edge, the top and the height, and each entry brings
// its width.
constexpr Edges kFirstButton{250, 948, 250, 1048};
constexpr float kGap = 14;
constexpr Color kDotColor{0.86f, 0.12f, 0.08f, 1.0f};

bool OptionsShowing() {
    return Building::selectedInstanse && UI_BuildingOptions::instanse &&
           UI_BuildingOptions::instanse->_elements->ActiveSelf();
}

bool BarShows() {
    const auto& state = ZARN_SliceClient::state;
    return ZARN_SliceUI::AtHome() && !Stage::room.isOpen && state && state->sectChosen &&
           !Stage::AnyOpen(&Stage::PanelRow::hidesNavBar) && !ZARN_SliceUI::TemplateModal() &&
           !OptionsShowing();
}

/// Counts a timer down. True, and started again, when it has run out.
bool RunsOut(float& timer, float period) {
    // Time passes only while this is called, so timers behind a hidden bar stand still. The
    // restart takes the full period and drops any overshoot.
    timer -= Time::UnscaledDelta();
    if (timer > 0) {
        return false;
    }
    timer = period;
    return true;
}

bool Never() {
    return false;
}

// An empty text is what makes ShowDots hide the dot, so zero must not be written as "0".
std::string ClaimableQuests() {
    const int claimable = ZARN_Daily::Claimable();
    return claimable > 0 ? std::to_string(claimable) : "";
}

/// For the button "BtnDaily" the dot "DailyDot", hidden at first. Gives its text, whose parent it
/// is.
Handle<Label> AddDot(Handle<Node> root, std::string_view button) {
    // Cuts three characters without looking at them, so a button with a dot needs a name that
    // begins with "Btn".
    button.remove_prefix(std::string_view("Btn").size());
    const Handle<Image> dot =
        Kit::Box(root, fmt::format("{}Dot", button), "zarn_white", {}, kDotColor);
    dot->GetNode()->SetActive(false);
    return Kit::Text(dot, "N", "", 24, kWhite, TextAlign::Center, {}, Kit::kBold);
}

void PutLabelBeside(Handle<Button> button, Label& label, const Ref<Sprite>& icon, float inset) {
    constexpr Vec2 kClearOfRim{8, 0};
    constexpr float kSmallestShare = 0.6f;
    const float size = label.GetFormat().size;
    Kit::BtnIcon(button, icon, inset);
    // Two words read better on two lines than shrunk to one.
    label.SetWrap(true);
    // The text may shrink to 60 percent: a label of size 20 goes down to 12.
    label.SetAutoSize(kSmallestShare * size, size);
    label.GetRect()->SetOffsetMax(label.GetRect()->OffsetMax() - kClearOfRim);
}

}  // namespace

struct NavBar::Entry {
    const char* name;
    const char* label;
    float size = 24;
    float width = 190;
    Ref<Sprite> icon;
    float inset = 6;
    Action action;
    std::function<bool()> show = nullptr;          ///< absent: always
    std::function<std::string()> calls = nullptr;  ///< absent: never has a dot
};

void NavBar::Boot() {
    ZARN_SliceUI::I->GetNode()->GetOrAdd<NavBar>();
}

void NavBar::OnCreated() {
    instance = this;
    // The new account's first request is timed from kFirstDailyAsk, not from what is left of the
    // old account's minute.
    SessionEvents::accountChanged.Connect(this, [this] { dailyAskT = kFirstDailyAsk; });
    BuildHome();
}

void NavBar::BuildHome() {
    homeCanvas = ZARN_SliceUI::I->AddCanvas("~ZARN_SliceHome", CanvasOrder::kNavBar);
    const Handle<Node> root = Kit::Root(homeCanvas);
    const auto forPanel = [&](const char* name, const char* label, const char* icon,
                              const char* panel) {
        // Takes the pointer by value, because `panel` is gone when forPanel returns while the
        // action lives on in the button. The name it points to must last as long, as a literal
        // does.
        const auto open = [panel] { ZARN_SliceUI::I->Open(panel); };
        return Entry{.name = name, .label = label, .icon = ZARN_Art::U(icon), .action = open};
    };
    // The sect, the army and the merchant are reached through buildings; only scenarios press
    // their buttons.
    const auto hidden = [](Entry entry) {
        entry.width = 200;
        entry.show = Never;
        return entry;
    };
    btnSect = AddItem(root, hidden(forPanel("BtnSect", "MÔN PHÁI", "ui2_nav_monphai", "sect")));
    btnPve = AddItem(root, forPanel("BtnPve", "CỨ ĐIỂM", "ui2_nav_cudiem", "pve"));
    btnGear = AddItem(root, forPanel("BtnGear", "TRANG BỊ", "ui2_nav_trangbi", "gear"));
    btnArmy = AddItem(root, hidden(forPanel("BtnArmy", "QUÂN ĐỘI", "ui2_nav_quandoi", "army")));
    btnMerchant = AddItem(root, hidden({.name = "BtnShop",
                                        .label = "THƯƠNG\nNHÂN",
                                        .size = 22,
                                        .icon = ZARN_Art::U("ui2_nav_thuongnhan"),
                                        .action = ZARN_SliceClient::ShopOpen}));
    Entry daily = forPanel("BtnDaily", "NHIỆM VỤ", "ui2_nav_nhiemvu", "daily");
    daily.calls = ClaimableQuests;
    btnDaily = AddItem(root, daily);
    AddFeatures(root);
    // Stays hidden until Update finds that the bar may show.
    homeCanvas->SetActive(false);
}

void NavBar::AddFeatures(Handle<Node> root) {
    const auto add = [&](const char* name, const char* label, float width,
                         const HeroHooks::Feature& feature, std::function<bool()> show = nullptr) {
        AddItem(root, {.name = name,
                       .label = label,
                       .size = 20,
                       .width = width,
                       .icon = feature.icon,
                       .inset = 4,
                       .action = feature.open,
                       .show = std::move(show)});
    };
    add("BtnTower", "THÔNG THIÊN\nTHÁP", 200,
        {.icon = ZARN_Tower::Icon(), .open = ZARN_Tower::Open}, ZARN_Tower::Visible);
    // forge() and bank() are called once, here, so their icons and actions are fixed when the bar
    // is built.
    add("BtnForge", "TINH\nLUYỆN", 190, HeroHooks::forge());
    add("BtnBank", "TIỀN\nTRANG", 190, HeroHooks::bank());
    // The market's hooks are looked up late: the lambda reads openMarket at the press, and
    // std::cref refers to marketCalls instead of copying it, so a handler set after the bar was
    // built is still used.
    AddItem(root, {.name = "BtnMarket",
                   .label = "CHỢ",
                   .size = 26,
                   .width = 150,
                   .icon = ZARN_Art::U("ui2_mk_cho"),
                   .inset = 8,
                   .action = [] { UpgradeHooks::openMarket(); },
                   .calls = std::cref(HeroHooks::marketCalls)});
}

Handle<Button> NavBar::AddItem(Handle<Node> root, const Entry& entry) {
    // Each button starts at the place of the first; LayoutNav moves it to its own.
    const Handle<Button> button = Kit::Button4(
        root, entry.name, entry.label, entry.size,
        Edges::Sized(kFirstButton.l, kFirstButton.t, entry.width, kFirstButton.Height()),
        Kit::kPrimary, entry.action);
    Label& label = *button->GetNode()->Find<Label>("Label");
    PutLabelBeside(button, label, entry.icon, entry.inset);
    // The dot is a child of the root, not of the button, so LayoutNav has to move it along.
    nav.push_back({.rt = button->GetRect(),
                   .w = entry.width,
                   .show = entry.show,
                   .calls = entry.calls,
                   .dot = entry.calls ? AddDot(root, entry.name) : nullptr});
    return button;
}

// Writes one digit for each button, 1 if it is to show, and lays out only when that string
// changes. Shown buttons close up from the left: with widths of 190 the first spans 250 to 440,
// the next starts 14 further on at 454, and a hidden one leaves no gap.
void NavBar::LayoutNav() {
    std::string signature;
    for (const NavItem& item : nav) {
        signature += !item.show || item.show() ? '1' : '0';
    }
    // The exchange stores the new signature while comparing the old one, so the loop below can
    // read navSig.
    if (std::exchange(navSig, signature) == signature) {
        return;
    }
    Edges place = kFirstButton;
    for (std::size_t i = 0; i < nav.size(); ++i) {
        nav[i].rt->GetNode()->SetActive(navSig[i] == '1');
        if (navSig[i] == '1') {
            place.r = place.l + nav[i].w;
            nav[i].rt->Place(place);
            if (nav[i].dot) {
                // The handle is to the label, so its parent, the disc, is what gets placed. For a
                // button from 658 to 848 it spans 794 to 834 and rises 12 above the top edge.
                nav[i].dot->GetRect()->ParentRect()->Place(
                    Edges::Sized(place.r - 54, place.t - 12, 40, 40));
            }
            place.l = place.r + kGap;
        }
    }
}

void NavBar::Update() {
    const bool shows = BarShows();
    homeCanvas->SetActive(shows);
    // `shows` is tested first, so the timer is not touched while the bar is hidden.
    if (shows && RunsOut(navT, kLayoutSeconds)) {
        LayoutNav();
    }
    if (shows && RunsOut(dailyAskT, kDailyAskSeconds)) {
        ZARN_Daily::Ask();
    }
    if (shows) {
        ShowDots();
    }
}

void NavBar::ShowDots() const {
    for (const NavItem& item : nav) {
        if (item.dot) {
            // Only entries with `calls` were given a dot, so the function is present here.
            const std::string text = item.calls();
            item.dot->SetText(text);
            item.dot->GetNode()->Parent()->SetActive(!text.empty());
        }
    }
}

void ZARN_HeroLevelHud::Hook() {
    ZARN_SliceClient::StateChanged.Connect(Apply);
    UI_Main::playerShown.Connect(Apply);
}

void ZARN_HeroLevelHud::Apply() {
    constexpr float kSmallestSize = 10;
    const auto& state = ZARN_SliceClient::state;
    const Handle<UI_Main> home = UI_Main::instanse;
    if (!state || !home) {
        return;
    }
    // A capped hero has two texts: while the cap is below the last entry of ZARN_HERO_CAP the
    // label points to the town hall, and at that entry it says that the maximum is reached.
    const bool capped = state->heroLevel >= state->heroCap;
    std::string progress = " (tối đa)";
    if (!capped) {
        progress = fmt::format(" · {}/{} KN", WrittenNumber(state->heroXp),
                               WrittenNumber(state->heroXpNeed));
    } else if (state->heroCap < Data::ZARN_HERO_CAP.back()) {
        progress = " (nâng Nhà Chính)";
    }
    home->_levelText->SetText(std::to_string(state->heroLevel));
    home->_xpText->SetText(fmt::format("Cấp {}{}", state->heroLevel, progress));
    home->_xpText->SetAutoSize(kSmallestSize, home->_xpText->GetFormat().size);
    // At the cap no next level is left to measure against, so the bar is full.
    home->_xpBar->fillAmount = capped ? 1 : HeroParts::Share(state->heroXp, state->heroXpNeed);
}

}  // namespace Orvessa::Keepwright
