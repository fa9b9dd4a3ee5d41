// The ranking of all players, a page at a time.
#pragma once

#include "data/player.hpp"
#include "screens/parts/lists.hpp"
#include "screens/parts/staged_panel.hpp"

namespace Orvessa::Keepwright {

/// One player of the ranking.
class UI_PlayerRank : public Component {
public:
    static constexpr const char* kName = "UI_PlayerRank";
    static constexpr float kLength = 104;

    void Initialize(const Data::PlayerRank& player);

    Data::PlayerRank _clan;  ///< the player shown
    Handle<Label> _rankText, _nameText, _levelText, _trophiesText;

private:
    void OnCreated() override;
};

class UI_PlayersRanking : public StagedPanel {
public:
    static inline Handle<UI_PlayersRanking> instanse;

    static void Build(Handle<Node> canvas);

    /// The server chooses the first page shown.
    void Open();
    void Close();
    void OpenResponse(const Data::PlayersRanking& ranking);

    Rows<UI_PlayerRank> items;
    Handle<Pager> pager;

private:
    void OnCreated() override { instanse = this; }

    Handle<Node> emptyNote_;
};

}  // namespace Orvessa::Keepwright
