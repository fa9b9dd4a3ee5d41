// The map of a running war, or the report of a past one, and what both read from a war's record.
#pragma once

#include "data/battle_report.hpp"
#include "data/clan.hpp"
#include "engine/math/color.hpp"
#include "screens/clan/war_map_layout.hpp"
#include "session/input_lock.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// Values of `Data::ClanWar::stage`.
namespace WarStage {
inline constexpr int kOver = 0;
inline constexpr int kPreparation = 1;
inline constexpr int kBattle = 2;
}  // namespace WarStage

/// What the map and the history read from a war's record.
namespace WarRecord {

/// Whether both clans are there, each with its war.
bool IsComplete(const Data::ClanWarData& war);

enum class Outcome { Draw, Victory, Defeat };

Outcome OutcomeFor(std::int64_t clanID, const Data::ClanWarData& war);
std::string NameOf(Outcome outcome);
/// Green, red, or `draw`.
Color ColorOf(Outcome outcome, Color draw);

/// "12 - 9".
std::string StarsText(const Data::ClanWarData& war);
/// "5 VS 5".
std::string SizeText(int members);

}  // namespace WarRecord

struct MemberStanding {
    int attacksDone = 0;
    std::optional<int> starsLost;  ///< to the best attack on the member's town, if there was one
};

/// One member's town on the war map.
class UI_WarMember : public Component {
public:
    static constexpr float kSide = 0.2f * kReferenceSize.y;

    void Initialize(const Data::ClanMember& member, const MemberStanding& standing, bool enemy);

    Data::ClanMember _data;
    int remainedAttacks = 0;
    Handle<Button> button;
    Handle<Image> _image;
    Handle<Label> _name;
    Handle<Node> selectedEffects;
    Handle<Node> attack1, attack2;  ///< one mark for each attack that is left
    Handle<Node> bestAttack;        ///< the stars that the town has lost
    std::array<Handle<Node>, 3> bestAttackStars;

private:
    void OnCreated() override;
};

class WarMapPanel : public Component, public WarMapWidgets {
public:
    /// After `Forget`, and only for a war that `IsComplete`.
    void Show(const Data::ClanWarData& war, bool isReport);
    /// Drops the war and its markers.
    void Forget();
    /// In every frame: writes the timer, and moves the war on when a stage has run out.
    void CountDown();

    /// A second press clears the selection.
    void SelectWarMember(Handle<UI_WarMember> marker);
    void Attack();
    void Scout();
    void AttackResponse(std::int64_t target, const std::optional<Data::OpponentData>& opponent);
    void EditLayout();

    std::optional<Data::ClanWarData> warData;
    bool _isReport = false;
    std::vector<Handle<UI_WarMember>> warMembers;
    Handle<UI_WarMember> selectedWarMember;
    int playerAttacksCount = 0;

private:
    void OnCreated() override;
    void BindSwitches();
    void AddMarkers(WarLands::Side side, const Data::Clan& clan, const Data::Clan& foe);
    void FillReport();
    void ShowResults(bool shown);
    void ShowTimer(std::string_view time, std::string_view caption = "");
    void DisableActions();

    InputLock attackLock_;
};

}  // namespace Orvessa::Keepwright
