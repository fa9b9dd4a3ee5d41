// The start scene's panel for test mode.
#pragma once

#include <string>

#include "core/date_time.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/input_field.hpp"
#include "engine/ui/label.hpp"
#include "net/wire/packet.hpp"

namespace Orvessa::Keepwright {

/// Makes an account from nothing but a name, or recovers one by a code sent to its e-mail address.
class RecoveryForm : public Component {
public:
    /// Hidden at first.
    static Handle<RecoveryForm> Build(Handle<Node> canvas);

    /// Shows the panel at its first step.
    void RecoveryPanel();
    /// Stores the chosen name, with which the game scene's sign-in makes the account.
    void CreateAccount();

    void RecoverSendResponse(Packet& packet);
    void RecoverConfirmResponse(Packet& packet);

    /// A valid name was entered: the terms come next.
    Signal<> nameChosen;
    /// A name or a token is stored.
    Signal<> finished;

private:
    friend class StartLoading;

    void Update() override;
    void CreateNew();
    void RecoverAccount();
    void RecoverConfirm();
    void RecoverCancel();
    void ConfirmCreate();
    void SendEmail();
    void SendCode();

    void HideAll();
    /// Shows only that input, with confirm and cancel, all usable.
    void AskFor(Handle<InputField> input);
    void SetUsable(Handle<InputField> input, bool usable);
    void Say(const char* english, const char* persian = nullptr);

    Handle<Button> buttonCreate_;
    Handle<Button> buttonRecover_;
    Handle<Button> buttonConfirm_;
    Handle<Button> buttonCancel_;
    Handle<InputField> inputName_;
    Handle<InputField> inputEmail_;
    Handle<InputField> inputCode_;
    Handle<Label> textLog_;

    bool creatingNew_ = false;
    bool waitingForCode_ = false;
    DateTime expireTime_;
    std::string email_;
    std::string createName_;
};

}  // namespace Orvessa::Keepwright
