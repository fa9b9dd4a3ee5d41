// The window of the own clan's past wars.
#pragma once

#include "data/clan_war.hpp"
#include "screens/parts/rows.hpp"

namespace Orvessa::Keepwright {

class UI_WarReportItem : public Component {
public:
    static constexpr const char* kName = "UI_WarReportItem";
    static constexpr float kLength = 104;

    void Initialize(const Data::ClanWarData& war);
    /// Asks for the war's report.
    void Clicked();

    Data::ClanWarData _data;
    Handle<Button> _detailsButton;
    Handle<Label> _result, _stars;
    Handle<Image> _background;
    Handle<Node> _victory, _defeate, _draw;

private:
    void OnCreated() override;
};

class WarHistoryPanel : public Component {
public:
    /// Asks for the list; its answer shows the window.
    static void WarHistoryOpen();

    void OpenWarHistoryList(const std::vector<Data::ClanWarData>& wars);
    void CloseWarHistoryList();

    Rows<UI_WarReportItem> warHistoryItems;
    Handle<Button> _profileWarHistoryClose;

private:
    void OnCreated() override;

    Handle<Node> emptyNote_;
};

}  // namespace Orvessa::Keepwright
