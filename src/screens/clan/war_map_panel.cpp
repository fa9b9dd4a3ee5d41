/*
 * Shows a clan war as a map of member towns, runs its clock, and turns presses on towns into
 * attack and scout requests. Show keeps the record in warData, places markers for both clans and
 * picks between map and results. Forget has to run before it, because Show adds markers without
 * removing old ones. CountDown reads the same record and moves its stage on when the time is up.
 * An attack goes out under a lock, and its answer returns through AttackResponse. The WarRecord
 * functions read a record without needing the panel.
 */
#include "screens/clan/war_map_panel.hpp"

#include "base/home/ui_main.hpp"
#include "data/constants.hpp"
#include "screens/clan/clan_rules.hpp"
#include "screens/clan/ui_clan.hpp"
#include "screens/clan/ui_war_layout.hpp"
#include "screens/parts/lists.hpp"
#include "screens/parts/prompts.hpp"
#include "services/audio/sound_manager.hpp"
#include "session/answers/battle.hpp"
#include "session/requests.hpp"
#include "stage/raid.hpp"
#include "ui/assets_bank.hpp"

namespace Orvessa::Keepwright {
using namespace Template;
using namespace WarRecord;
namespace {

constexpr Wording kEnded{"War has ended", "جنگ به پایان رسید"};

// An empty caption makes ShowTimer hide the label, so Russian, Spanish, French and Italian show
// the bare clock. A language without a case of its own gets the Vietnamese wording.
const char* PreparationCaption() {
    using enum Data::LanguageID;
    switch (Language::instanse()->language) {
        case persian:
            return "زمان آماده سازی";
        case arabic:
            return "وقت التحضير";
        case german:
            return "Vorbereitungszeit";
        case russian:
        case spanish:
        case french:
        case italian:
            return "";
        default:
            return "Ngày chuẩn bị";
    }
}

// Attacks made are counted in the own clan's war, attacks suffered are looked up in the foe's, so
// swapping the two arguments gives wrong figures without an error. Foe attacks of 1 and 3 stars on
// a member give starsLost = 3. A single attack of 0 stars gives 0, while no attack leaves it
// empty, and the marker shows these two cases differently.
MemberStanding StandingOf(std::int64_t memberID, const Data::ClanWar& own,
                          const Data::ClanWar& foe) {
    MemberStanding standing;
    standing.attacksDone =
        static_cast<int>(std::ranges::count(own.attacks, memberID, &Data::ClanWarAttack::attacker));
    for (const Data::ClanWarAttack& attack : foe.attacks) {
        if (attack.defender == memberID) {
            standing.starsLost = std::max(standing.starsLost.value_or(0), attack.stars);
        }
    }
    return standing;
}

/// Until the end of the war's present stage.
TimeSpan TimeLeft(const Data::ClanWar& war, DateTime now) {
    // Both stages are measured from war.start, so the battle's end includes the preparation hours.
    // If each stage took 24 hours and 30 had passed, a battle would have 48 - 30 = 18 left. The
    // result is zero or negative once the stage has run out, which CountDown relies on.
    const int hours = war.stage == WarStage::kPreparation
                          ? Data::clanWarPrepHours
                          : Data::clanWarPrepHours + Data::clanWarBattleHours;
    return TimeSpan{hours * TimeSpan::kTicksPerHour} - (now - war.start);
}

/// "07:05:09". Whole days are dropped.
std::string ClockText(TimeSpan span) {
    return fmt::format("{:02}:{:02}:{:02}", span.Hours(), span.Minutes(), span.Seconds());
}

}  // namespace

bool WarRecord::IsComplete(const Data::ClanWarData& war) {
    // The clans are tested before their wars are read, so a record that lacks one gives false
    // instead of a bad access.
    return war.clan1 && war.clan2 && war.clan1->war.id >= 1 && war.clan2->war.id >= 1;
}

WarRecord::Outcome WarRecord::OutcomeFor(std::int64_t clanID, const Data::ClanWarData& war) {
    // A winner below 1 stands for no winner. Otherwise a clan that is not the winner has lost, so
    // clanID should be one of the two clans in the war.
    if (war.winnerID < 1) {
        return Outcome::Draw;
    }
    return war.winnerID == clanID ? Outcome::Victory : Outcome::Defeat;
}

std::string WarRecord::NameOf(Outcome outcome) {
    // The entries follow the order of Outcome's values: Victory is 1 and takes the second. A new
    // outcome needs an entry here and in ColorOf, or at() throws.
    constexpr std::array<Wording, 3> kNames{
        {{"Draw", "مساوی"}, {"Victory", "پیروزی"}, {"Defeat", "شکست"}}};
    return Localized(kNames.at(static_cast<std::size_t>(outcome)));
}

Color WarRecord::ColorOf(Outcome outcome, Color draw) {
    // The caller picks the colour of a draw because the backgrounds differ: the report's title
    // uses white, the history's rows grey.
    const std::array colors{draw, Color{.g = 1}, Color{.r = 1}};
    return colors.at(static_cast<std::size_t>(outcome));
}

std::string WarRecord::StarsText(const Data::ClanWarData& war) {
    return fmt::format("{} - {}", war.clan1Stars, war.clan2Stars);
}

std::string WarRecord::SizeText(int members) {
    return fmt::format("{0} VS {0}", members);
}

void UI_WarMember::OnCreated() {
    constexpr float kCircle = 1.25f * kSide;
    constexpr float kMarkWidth = 0.02f * kReferenceSize.y;
    const Handle<Node> marker = GetNode();
    selectedEffects = AddIcon(marker, "Selected", Centered(Vec2(kCircle)), Art("Clan/selected"));
    button = AddPictureButton(marker, "Town", {}, Art("ZARN_UI2/ui2_nav_cudiem"));
    // This is the picture on the button's own node. Initialize swaps its sprite and mirrors it
    // without touching the name board, which hangs on the marker.
    _image = button->GetNode()->Get<Image>();

    const Handle<Node> board =
        AddPlate(marker, "Board", Placement::At(Anchor::kBottom, {0, -16}, {310, 54}), Plate::Slot);
    _name = AddName(board, Placement::Inset(14, 4), {.size = 28});

    const Handle<Node> marks =
        AddRect(marker, "Attacks", Placement::At(Anchor::kBottomRight, {26, 38}, Vec2(0.0f)));
    // The second mark sits one mark's width to the left of the first, so when one attack is left
    // it is the right-hand mark that stays.
    const auto addMark = [&](const char* name, float x) {
        return AddIcon(marks, name, Centered({kMarkWidth, 2 * kMarkWidth}, {x, 0}),
                       Art("Clan/attack"));
    };
    attack1 = addMark("Attack1", 0);
    attack2 = addMark("Attack2", -kMarkWidth);

    constexpr Edges kStars{33, -22, 183, 28};
    bestAttack = AddRect(marker, "BestAttack");
    // The lit star is a child of its unlit socket. Switching off a star leaves the socket visible,
    // while switching off bestAttack hides the whole row.
    for (int i = 0; i < Count(bestAttackStars); ++i) {
        const Handle<Node> socket =
            AddIcon(bestAttack, "Socket", kStars.Column(i, 3), Art("ZARN/zarn_star_off"));
        bestAttackStars[i] = AddIcon(socket, "Star", {}, Art("ZARN/zarn_star_on"));
    }
}

void UI_WarMember::Initialize(const Data::ClanMember& member, const MemberStanding& standing,
                              bool enemy) {
    _data = member;
    // Without a town hall icon the picture given in OnCreated stays.
    if (Ref<Sprite> hall = AssetsBank::GetBuildingIcon(Data::BuildingID::townhall)) {
        _image->sprite = std::move(hall);
    }
    // A negative x scale mirrors the enemy's towns. The name is on another node and stays
    // readable.
    _image->GetNode()->SetLocalScale({enemy ? -1.0f : 1.0f, 1.0f, 1.0f});
    selectedEffects->SetActive(false);
    // warPos counts from 0, so the member at position 0 is shown as number 1.
    _name->SetText(fmt::format("{}. {}", member.warPos + 1, Written(member.name)));

    // If two attacks were allowed and one was done, one remains: 1 > 0 keeps the first mark and 1
    // > 1 hides the second.
    remainedAttacks = Data::clanWarAttacksPerPlayer - standing.attacksDone;
    attack1->SetActive(remainedAttacks > 0);
    attack2->SetActive(remainedAttacks > 1);
    bestAttack->SetActive(standing.starsLost.has_value());
    for (int i = 0; i < Count(bestAttackStars); ++i) {
        // An empty optional compares as less than any number, so a town that was not attacked
        // lights nothing. With 2 stars lost, i = 0 and 1 light up and i = 2 stays dark.
        bestAttackStars[i]->SetActive(standing.starsLost > i);
    }
}

void WarMapPanel::OnCreated() {
    // The cast assigns just the widget handles of the base class and leaves the panel's other
    // state alone. It has to come first, as the connections below go through these handles.
    static_cast<WarMapWidgets&>(*this) = BuildWarMap(GetNode());
    _warMapBack->clicked.Connect([] { UI_Clan::instanse->Open(); });
    // The page's callback raises the back button's own signal, so both ways out run the same
    // handler.
    GetNode()->Add<Stage::Page>([this] { _warMapBack->clicked.Raise(); });
    _warSelectedAttack->clicked.Connect(this, &WarMapPanel::Attack);
    _warSelectedScout->clicked.Connect(this, &WarMapPanel::Scout);
    _warEditLayout->clicked.Connect(this, &WarMapPanel::EditLayout);
    _viewReportButton->clicked.Connect(this, [this] { ShowResults(true); });
    _confirmButton->clicked.Connect(this, [this] { ShowResults(false); });
    BindSwitches();
    Answers::warAttackResponse.Connect(this, &WarMapPanel::AttackResponse);
}

// A pressed switch hides itself before the slide, and the opposite one appears on arrival. While
// the lands move neither is offered, so a second slide cannot be started halfway from the
// switches.
void WarMapPanel::BindSwitches() {
    for (const auto& [button, side] :
         {std::pair{_warMapEnemy, WarLands::kEnemy}, {_warMapHome, WarLands::kHome}}) {
        button->clicked.Connect(this, [this, button, side] {
            button->GetNode()->SetActive(false);
            lands->SlideTo(side);
        });
    }
    lands->arrived.Connect(this, [this](WarLands::Side side) {
        (side == WarLands::kEnemy ? _warMapHome : _warMapEnemy)->GetNode()->SetActive(true);
    });
}

// Without warData CountDown returns at once, and without a selection Attack and Scout send
// nothing. The attack count goes back to 0 because AddMarkers sets it only when it meets the
// player's own member. The attack lock is left as it is, since a request may still be waiting for
// its answer.
void WarMapPanel::Forget() {
    warData.reset();
    warMembers.clear();
    selectedWarMember = {};
    playerAttacksCount = 0;
    lands->Reset();
}

void WarMapPanel::Show(const Data::ClanWarData& war, bool isReport) {
    // Has to be set before the markers and the report, which read the war from here.
    warData = war;
    _isReport = isReport;
    // Each side gets its own clan first and the opponent second, the order that StandingOf needs.
    AddMarkers(WarLands::kHome, *war.clan1, *war.clan2);
    AddMarkers(WarLands::kEnemy, *war.clan2, *war.clan1);
    headings[WarLands::kHome].Show(*war.clan1);
    headings[WarLands::kEnemy].Show(*war.clan2);

    _warMapSelectPanel->SetActive(false);
    _warMapEnemy->GetNode()->SetActive(true);
    _warMapHome->GetNode()->SetActive(false);
    _warEditLayout->GetNode()->SetActive(war.clan1->war.stage == WarStage::kPreparation);
    _viewReportButton->GetNode()->SetActive(isReport);
    // A running war starts with a blank timer, which CountDown fills on its next call.
    ShowTimer(isReport ? Localized(kEnded) : "");
    if (isReport) {
        FillReport();
    }
    ShowResults(isReport);
    GetNode()->SetActive(true);
}

void WarMapPanel::AddMarkers(WarLands::Side side, const Data::Clan& clan, const Data::Clan& foe) {
    for (const Data::ClanMember& member : clan.members) {
        // A clan's list also holds members who are not in this war, and they get no marker.
        if (member.warID != warData->id) {
            continue;
        }
        const Handle<Node> place = lands->PlaceOf(side, member.warPos);
        // A position without a place on the map costs that member the marker, but the others are
        // still placed.
        if (!place) {
            Log::Error("There is somthing wrong with positions.");
            continue;
        }
        const MemberStanding standing = StandingOf(member.id, clan.war, foe.war);
        // Attack compares this number with the limit per player.
        if (member.id == MyAccount().id) {
            playerAttacksCount = standing.attacksDone;
        }
        const auto marker =
            AddWidget<UI_WarMember>(place, "UI_WarMember", Centered(Vec2(UI_WarMember::kSide)));
        marker->Initialize(member, standing, /*enemy=*/side == WarLands::kEnemy);
        marker->button->clicked.Connect(this, [this, marker] { SelectWarMember(marker); });
        warMembers.push_back(marker);
    }
}

void WarMapPanel::FillReport() {
    // The outcome is seen from the player's clan, while the headings and the stars keep the
    // record's order of clan1 and clan2.
    const Outcome outcome = OutcomeFor(MyAccount().clanID, *warData);
    reportHeadings[WarLands::kHome].Show(*warData->clan1);
    reportHeadings[WarLands::kEnemy].Show(*warData->clan2);
    _reportTitle->SetText(NameOf(outcome));
    _reportTitle->color = ColorOf(outcome, kWhite);
    _reportStars->SetText(StarsText(*warData));
}

// The results and the map exclude each other. The back button is hidden with the results, so the
// player first confirms them and then leaves from the map.
void WarMapPanel::ShowResults(bool shown) {
    _mapReportPanel->SetActive(shown);
    _mapNormalPanel->SetActive(!shown);
    _warMapBack->GetNode()->SetActive(!shown);
}

void WarMapPanel::ShowTimer(std::string_view time, std::string_view caption) {
    _warTimer->SetText(time);
    _warTimerText->SetText(caption);
    _warTimerText->GetNode()->SetActive(!caption.empty());
}

void WarMapPanel::CountDown() {
    // A war that is over needs no clock. This also makes the ending below run once, because that
    // branch sets the stage to kOver itself.
    if (!warData || warData->clan1->war.stage <= WarStage::kOver) {
        return;
    }
    Data::ClanWar& war = warData->clan1->war;
    const bool preparing = war.stage == WarStage::kPreparation;
    const TimeSpan left = TimeLeft(war, MyAccount().nowTime);
    if (left.ticks > 0) {
        ShowTimer(ClockText(left), preparing ? PreparationCaption() : "");
    } else if (preparing) {
        // The stage is moved on here before the answer arrives. The next frame then counts towards
        // the battle's end, so the request is sent once and not in every frame.
        war.stage = WarStage::kBattle;
        Requests::OpenWar();
    } else {
        war.stage = WarStage::kOver;
        ShowTimer(Localized(kEnded));
        _mapNormalPanel->SetActive(false);
    }
}

void WarMapPanel::SelectWarMember(Handle<UI_WarMember> marker) {
    // The old highlight goes off first, whether the press picks another town or clears the
    // selection.
    if (selectedWarMember) {
        selectedWarMember->selectedEffects->SetActive(false);
    }
    // Pressing A and then B selects B, while pressing A twice leaves an empty handle and hides the
    // panel.
    selectedWarMember = selectedWarMember == marker ? Handle<UI_WarMember>() : marker;
    _warMapSelectPanel->SetActive(bool(selectedWarMember));
    if (!selectedWarMember) {
        return;
    }
    const Data::ClanMember& member = marker->_data;
    marker->selectedEffects->SetActive(true);
    _warSelectedName->SetText(Written(member.name));
    _warSelectedAttack->GetNode()->SetActive(member.clanID != MyAccount().clanID);
    // Attacks need the battle stage, a war that is still running and no attack waiting for its
    // answer. The number of attacks already made is checked in Attack.
    _warSelectedAttack->interactable =
        warData->clan1->war.stage == WarStage::kBattle && !_isReport && !attackLock_.IsOn();
    _warSelectedScout->interactable = member.id != MyAccount().id;
}

void WarMapPanel::Attack() {
    SoundManager::Click();
    // The lock is taken last, so a press without a selection or beyond the limit does not leave it
    // held with no request on its way.
    if (selectedWarMember && playerAttacksCount < Data::clanWarAttacksPerPlayer &&
        attackLock_.Take()) {
        DisableActions();
        Requests::WarAttack(selectedWarMember->_data.id);
    }
}

void WarMapPanel::Scout() {
    SoundManager::Click();
    if (selectedWarMember) {
        DisableActions();
        Requests::Scout(selectedWarMember->_data.id, Data::BattleType::war);
    }
}

// Both buttons stay off until SelectWarMember works out their state again for a selected town.
void WarMapPanel::DisableActions() {
    _warSelectedAttack->interactable = false;
    _warSelectedScout->interactable = false;
}

void WarMapPanel::AttackResponse(std::int64_t target,
                                 const std::optional<Data::OpponentData>& opponent) {
    // The lock hears of the answer before the result is looked at, so an answer without a target
    // ends the wait too.
    attackLock_.Answered();
    if (target < 1 || !opponent) {
        // A missing player or building list is replaced by an empty one. If display returns false,
        // the war is asked for again.
        Log::Info("No target found.");
    } else if (!Stage::RaidHooks::display(
                   opponent->data.value_or(Data::Player()),
                   opponent->buildings.value_or(std::vector<Data::Building>()), target,
                   Data::BattleType::war)) {
        Requests::OpenWar();
    }
}

void WarMapPanel::EditLayout() {
    SoundManager::Click();
    UI_WarLayout::instanse->SetStatus(true);
    UI_Clan::instanse->Close();
}

}  // namespace Orvessa::Keepwright
