// The screen on which spells are brewed.
#pragma once

#include <optional>

#include "data/army.hpp"
#include "screens/army/army_parts.hpp"
#include "screens/parts/staged_panel.hpp"

namespace Orvessa::Keepwright {

/// A spell's card. A tap brews one.
class UI_SpellItem : public StockCard {
public:
    explicit UI_SpellItem(Data::SpellID kind) : id(kind) {}

    void Initialize(const Data::ServerSpell& row);
    void Sync();
    void Clicked() override;
    void Info() override;

    const Data::SpellID id;
    bool canBrew = false;  ///< the town has unlocked the kind
};

/// One spell in the queue. Unlike a troop's tile, it outlives syncs and keeps its own time.
class UI_SpellBrewing : public QueueTile {
public:
    /// Pending, until a sync brings the server's record.
    void Initialize(Data::SpellID kind);
    void Initialize(const Data::Spell& spell);
    /// Only a confirmed one can be cancelled.
    void Remove() override;

    /// 0 while pending.
    std::int64_t databaseID() const { return _spell ? _spell->databaseID : 0; }

    Data::SpellID id = Data::SpellID::lightning;
    int index = -1;  ///< its place when the queue was last numbered; only 0 advances

private:
    void Update() override;

    std::optional<Data::Spell> _spell;
    bool _remove = false;
};

class UI_Spell : public StagedPanel {
public:
    static inline Handle<UI_Spell> instanse;

    static void Build(Handle<Node> canvas);

    /// Either way the queue starts afresh.
    void SetStatus(bool status);
    void Close();
    void Initialize();
    void Sync();
    void StartBrewingSpell(Data::SpellID kind);
    /// A place outside the queue is ignored.
    void RemoveTrainingItem(int place);

    std::vector<Handle<UI_SpellItem>> uiSpells;
    std::vector<Handle<UI_SpellBrewing>> brewingItems;

private:
    void OnCreated() override;
    Handle<UI_SpellBrewing> Append(Data::SpellID kind);
    void UpdateBrewingList();
    void ResetBrewingItemsIndex();
    void ClearBrewingItems();

    QueueStrip strip_;
};

}  // namespace Orvessa::Keepwright
