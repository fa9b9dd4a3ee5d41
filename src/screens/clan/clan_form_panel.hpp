// The form that founds a clan, or edits the own one.
#pragma once

#include "net/wire/clan.hpp"
#include "screens/clan/clan_badge.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {

class ClanFormPanel : public Component {
public:
    /// It starts from the clan last shown in the profile, if there is one.
    void CreateOpen(bool edit);
    /// Whether the player may confirm, which his rank or his silver decides.
    void ShowRights();
    /// The form stays open until the answer.
    void CreateConfirm();
    void CreateResponse(CharterStatus status);
    void EditResponse(CharterStatus status);

    bool editingProfile = false;
    Data::Clan clanToSave;  ///< all but the name, which is in the input
    Handle<InputField> nameInput;
    Handle<Button> _createConfirm, _createCancel;
    Template::CostTag cost;

private:
    /// A whole number that goes round between two ends.
    struct Range {
        int least;
        int most;
        int step = 1;
    };

    void OnCreated() override;
    void BuildBadgeCard();
    void BuildSettings();
    /// "<name>/{ButtonPrev,Text,ButtonNext}". `stepped` gets 1 or -1.
    Handle<Label> AddStepper(Handle<Node> parent, std::string name, const Edges& edges,
                             const std::function<void(int)>& stepped);
    Handle<Label> AddStepper(Handle<Node> parent, std::string name, const Edges& edges,
                             int Data::Clan::* field, Range range);
    static int Stepped(int value, int direction, Range range);

    void PickColor(Color current, std::string Data::Clan::* field);
    void ShowChoices();
    void ShowCost();

    ClanBadge badge_;
    Handle<Label> patternText_, joinTypeText_, trophiesText_, hallText_;
    Handle<Node> costPanel_;
    Handle<Label> _rightsText;  ///< why a plain member cannot confirm
};

}  // namespace Orvessa::Keepwright
