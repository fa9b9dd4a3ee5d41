// One line of the chat.
#pragma once

#include "data/clan.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// It is as high as its text needs. Its options report the message and block the sender.
class UI_ChatItem : public Component {
public:
    static constexpr const char* kName = "UI_ChatItem";
    static constexpr float kLength = 120;  ///< until it is laid out

    static constexpr Color _yourColor = Color::Hex(0xF3DDA6);
    static constexpr Color _othersColor = Color::Hex(0xE9DABA);
    static constexpr Color _allyColor = Color::Hex(0xD3DDB4);

    /// The line of a blocked sender hides itself.
    void Inirialize(const Data::CharMessage& message);
    /// Also tells the own clan's members from strangers.
    void UpdareColor();
    std::int64_t id() const { return _data.id; }
    std::int64_t SenderId() const { return _data.accountID; }

    void OptionsClicked() { ShowOptions(!_options->ActiveSelf()); }
    void CancelClicked() { ShowOptions(false); }
    /// Asks the player first.
    void ReportClicked();

    Data::CharMessage _data;
    Handle<Image> _background;
    Handle<Label> _nameText, _messageText, _timeText;
    Handle<Node> _options;
    Handle<Button> _buttonOptions, _buttonReport, _buttonCancel;

private:
    void OnCreated() override;
    void BuildHeader();
    void BuildOptions();
    void ShowOptions(bool shown);
};

}  // namespace Orvessa::Keepwright
