/*
 * Runs the brewing screen: cards order spells, tiles show the queue, and syncs from the server
 * correct both. A tap adds a pending tile at once and then sends the request; the next sync that
 * lists the spell gives that tile its record and id. Between syncs the first tile advances its own
 * clock, and a finished tile marks the spell ready in the player's data and leaves the queue. Each
 * tile's index must match its place in brewingItems, so additions by sync, sorting and removals
 * end in a renumbering.
 */
#include "screens/army/ui_spell.hpp"

#include "base/home/ui_main.hpp"
#include "core/lookup.hpp"
#include "data/progression.hpp"
#include "engine/scene/time.hpp"
#include "screens/army/troop_lab.hpp"
#include "screens/ui_info.hpp"
#include "services/audio/sound_manager.hpp"
#include "session/events.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "ui/assets_bank.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::SpellID;

// Cards are built in this order, and the grid is sized by the number of entries.
constexpr SpellID kSpellsAvailable[] = {
    SpellID::lightning, SpellID::healing,      SpellID::rage,
    SpellID::freeze,    SpellID::invisibility, SpellID::earthquake,
    SpellID::haste,     SpellID::skeleton,     SpellID::bat};

/// Null when the last sync did not list it.
Data::Spell* SyncedSpell(std::int64_t databaseID) {
    // The result points into the player's own list, so a change made through it is seen by later
    // syncs of the screen; it must not be kept once that list changes.
    std::vector<Data::Spell>& spells = Player::instanse->data.spells;
    return FindIn(spells, databaseID, &Data::Spell::databaseID);
}

}  // namespace

// ---- The cards

void UI_SpellItem::Initialize(const Data::ServerSpell& row) {
    const Player& player = *Player::instanse;
    _housingUnit = row.housing;
    _housingText->SetText(std::to_string(row.housing));
    ShowKind(Language::GetSpellName(id), AssetsBank::GetSpellIcon(id));
    canBrew = Data::IsSpellUnlocked(id, player.spellFactoryLevel, player.darkSpellFactoryLevel);
    // ShowCost stands first so that it runs for a locked kind too; after canBrew, && would skip it
    // and leave the price undrawn.
    _button->interactable = ShowCost(Price::ToMake(row)).IsMet() && canBrew;
}

void UI_SpellItem::Sync() {
    CountReady(Player::instanse->data.spells, id);
}

// The tile goes in before the request is sent, so the sync that brings the new spell finds a
// pending tile to adopt.
void UI_SpellItem::Clicked() {
    UI_Spell::instanse->StartBrewingSpell(id);
    SoundManager::Click();
    Requests::Brew(id);
}

void UI_SpellItem::Info() {
    SoundManager::Click();
    UI_Info::instanse->OpenSpellInfo(id);
}

// ---- The queue's tiles

void UI_SpellBrewing::Initialize(SpellID kind) {
    id = kind;
    _icon->sprite = AssetsBank::GetSpellIcon(kind);
    // Without a row for the researched level _spell stays empty: the tile shows its icon, counts
    // as pending and does not advance.
    if (const Data::ServerSpell* row = RowAt(kind, ResearchedLevel(kind))) {
        _spell = Data::Spell();
        _spell->id = kind;
        _spell->level = row->level;
        _spell->brewTime = row->brewTime;
    }
}

// Replaces the whole local copy, so time counted while pending gives way to the server's
// brewedTime.
void UI_SpellBrewing::Initialize(const Data::Spell& spell) {
    id = spell.id;
    _spell = spell;
    _bar->fillAmount = 0;
    _icon->sprite = AssetsBank::GetSpellIcon(id);
}

void UI_SpellBrewing::Update() {
    if (!_spell) {
        return;
    }
    const float total = static_cast<float>(_spell->brewTime);
    // Tiles further back wait their turn. With a brewTime of 60 and 15 seconds brewed the bar
    // stands at 0.25; the test for a positive total keeps the division valid.
    if (index == 0 && total > 0) {
        _spell->brewedTime += Time::Delta();
        _bar->fillAmount = std::min(_spell->brewedTime / total, 1.0f);
    }
    // A brewTime of zero finishes at once, whatever the tile's place.
    if (total < 1 || _spell->brewedTime >= total) {
        _bar->fillAmount = 1;
        // Marking the synced record ready keeps UpdateBrewingList from making a new tile for this
        // spell before the server reports it done. A pending tile has no record to mark.
        if (Data::Spell* synced = SyncedSpell(databaseID())) {
            synced->ready = true;
        }
        // Comes last, since it destroys this tile and moves the next one to place 0, where its
        // clock starts.
        UI_Spell::instanse->RemoveTrainingItem(index);
    }
}

void UI_SpellBrewing::Remove() {
    // The id is tested first, so a tap on a pending tile does not use up the one cancellation that
    // _remove allows.
    if (databaseID() > 0 && !std::exchange(_remove, true)) {
        SoundManager::Click();
        Requests::CancelBrew(databaseID());
        UI_Spell::instanse->RemoveTrainingItem(index);
    }
}

// ---- The screen

void UI_Spell::Build(Handle<Node> canvas) {
    const ArmyFrame screen = AddArmyFrame(canvas, "Spell", "Luyện trận pháp", Stage::Panel::Spell);
    UI_Spell& panel = *screen.root->Add<UI_Spell>();
    panel._elements = screen.elements;
    panel._closeButton = screen.close;
    panel.strip_ = AddQueueStrip(screen.elements);
    const Handle<Node> grid = AddCardGrid(screen.elements, {.cards = Count(kSpellsAvailable)});
    for (const SpellID kind : kSpellsAvailable) {
        panel.uiSpells.push_back(
            AddWidget<UI_SpellItem>(grid, "UI_SpellItem_" + Data::ToString(kind), {}, kind));
    }
    screen.close->clicked.Connect(&panel, &UI_Spell::Close);
}

void UI_Spell::OnCreated() {
    instanse = this;
    SessionEvents::spellSynced.Connect(this, &UI_Spell::Sync);
}

void UI_Spell::SetStatus(bool status) {
    // Drops pending tiles too. On opening, Sync rebuilds the queue from the spells that are not
    // ready.
    ClearBrewingItems();
    if (status) {
        UI_Main::instanse->SetStatus(false);
        // Gives the cards their housing per spell before Sync adds up what they hold.
        Initialize();
        Sync();
    }
    Show(status);
}

void UI_Spell::Close() {
    SetStatus(false);
    UI_Main::instanse->SetStatus(true);
}

void UI_Spell::Initialize() {
    const auto& rows = Player::instanse->initializationData.serverSpells;
    for (const Handle<UI_SpellItem>& card : uiSpells) {
        // A card whose kind has no row keeps what it showed before.
        if (const Data::ServerSpell* row = FindById(rows, card->id)) {
            card->Initialize(*row);
        }
    }
}

void UI_Spell::Sync() {
    int used = 0;
    for (const Handle<UI_SpellItem>& card : uiSpells) {
        // The card recounts its ready spells before its housing is added, or the sum would lag one
        // sync behind.
        card->Sync();
        used += card->housing();
    }
    const Data::Building* factory =
        FindById(Player::instanse->data.buildings, Data::BuildingID::spellfactory);
    strip_.housingText->SetText(fmt::format("{}/{}", used, factory ? factory->capacity : 0));

    // Runs from the back because a removal shifts the later places down. Pending tiles are spared,
    // as the server may not have listed them yet; confirmed ones go when their spell is ready or
    // gone.
    for (int place = Count(brewingItems) - 1; place >= 0; --place) {
        const std::int64_t spell = brewingItems[place]->databaseID();
        const Data::Spell* synced = SyncedSpell(spell);
        if (spell > 0 && (!synced || synced->ready)) {
            RemoveTrainingItem(place);
        }
    }
    UpdateBrewingList();
}

void UI_Spell::UpdateBrewingList() {
    using Item = Handle<UI_SpellBrewing>;
    for (const Data::Spell& spell : Player::instanse->data.spells) {
        const auto holdsIt = [&](const Item& item) {
            return item->databaseID() == spell.databaseID;
        };
        const auto awaitsIt = [&](const Item& item) {
            return item->id == spell.id && item->databaseID() < 1;
        };
        if (!spell.ready && std::ranges::none_of(brewingItems, holdsIt)) {
            // Takes the last pending tile of the kind, or a new one if none waits. With two
            // pending tiles A and B and new ids 7 and 8, B takes 7 and A takes 8; the sort below
            // then puts B first.
            const auto pending = std::find_if(brewingItems.rbegin(), brewingItems.rend(), awaitsIt);
            (pending == brewingItems.rend() ? Append(spell.id) : *pending)->Initialize(spell);
        }
    }
    // Pending tiles are adopted from the last, and the server brews in the order of its ids.
    std::ranges::stable_sort(brewingItems, {}, [](const Item& item) {
        // False sorts before true, so confirmed tiles lead by id. Pending ones all compare equal,
        // and the stable sort keeps them in the order of the taps.
        return std::pair(item->databaseID() < 1, item->databaseID());
    });
    ResetBrewingItemsIndex();
}

/// Named after its kind, as the tiles of troops are.
Handle<UI_SpellBrewing> UI_Spell::Append(SpellID kind) {
    return brewingItems.emplace_back(
        strip_.AddTile<UI_SpellBrewing>("UI_SpellBrewing_" + Data::ToString(kind)));
}

void UI_Spell::StartBrewingSpell(SpellID kind) {
    Append(kind)->Initialize(kind);
}

void UI_Spell::ResetBrewingItemsIndex() {
    for (int place = 0; place < Count(brewingItems); ++place) {
        // The index decides which tile advances and which one a removal hits; the sibling index
        // makes the strip show the same order.
        brewingItems[place]->index = place;
        brewingItems[place]->GetNode()->SetSiblingIndex(place);
    }
}

void UI_Spell::RemoveTrainingItem(int place) {
    if (!InRange(place, brewingItems)) {
        return;
    }
    // Taken before the erase, which drops the list's own handle to the tile.
    const Handle<Node> tile = brewingItems[place];
    tile->SetActive(false);
    tile->Destroy();
    brewingItems.erase(brewingItems.begin() + place);
    ResetBrewingItemsIndex();
}

void UI_Spell::ClearBrewingItems() {
    strip_.grid->GetNode()->DestroyChildren();
    brewingItems.clear();
}

}  // namespace Orvessa::Keepwright
