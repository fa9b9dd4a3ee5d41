// The controller of the start scene.
#pragma once

#include <optional>

#include "engine/ui/controls.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/input_field.hpp"
#include "net/wire/packet.hpp"

namespace Orvessa::Keepwright {

class RecoveryForm;

/// Has the content patched, connects, gets the player a sign-in token if none is stored, and loads
/// the game scene behind a progress bar.
class StartLoading : public Component {
public:
    static inline Handle<StartLoading> instanse;
    /// Seconds of the machine that a connected server may take to greet.
    static inline double greetingLimit = 10;
    /// The bar has begun to fill. It takes its time, in which a listener can load ahead.
    static inline Signal<> barStarted;

    /// Makes the start scene's canvas, its panels and their controller.
    static void Build();

    /// The recovery panel or the terms are on show.
    bool ZarnNeedsInput() const;
    /// Goes on to the game scene, which signs in with what is stored.
    void ZarnAuthenticate();
    /// Shows the terms for reading only, above the account panel.
    void ZarnShowTerms();

    /// What makes an account in test mode, for the autopilot.
    struct NewAccountControls {
        Handle<Button> _buttonCreate;
        Handle<InputField> _inputName;
        Handle<Button> _buttonConfirm;
        Handle<Button> _buttonAccept;  ///< of the terms
    };
    NewAccountControls Controls() const;

    Handle<Image> progressBar;
    float minLoadTime = 2.0f;
    float realLoadPortion = 0.8f;  ///< of the bar; the rest only fills the minimum time

private:
    void BuildLoadingPanel(Handle<Node> canvas);
    void BuildTermsPanel(Handle<Node> canvas);

    void Start() override;
    void Update() override;
    void Connect();
    void ConnectionResponse(bool successful);
    void ReceivedPaket(Packet& packet);
    void ShowTerms(bool forReading);
    void AcceptTerms();
    void RejectTerms();
    Steps LoadGame();

    Handle<Node> loadingPanel_;
    Handle<Node> termsPanel_;
    Handle<Button> buttonReject_;
    Handle<Button> buttonAccept_;
    Handle<RecoveryForm> recovery_;
    bool zarnTermsOnly_ = false;
    std::optional<double> greetingDue_;  ///< while the connection's result is awaited
    RunningSteps loading_;
};

/// "Logo"; nothing when the picture is missing. The account panel shows it, too.
void AddLogo(Handle<Node> parent, const Placement& placement);

}  // namespace Orvessa::Keepwright
