// The panel in which the allies of a war talk.
#pragma once

#include <array>

#include "engine/ui/controls.hpp"
#include "engine/ui/input_field.hpp"
#include "engine/ui/label.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// `MpTeamChat` speaks and hears; this only shows it.
class MpWarChat : public MpLayer {
public:
    using MpLayer::MpLayer;

    static constexpr std::array<std::string_view, 6> KV_QUICK = {
        "Tập trung đánh!", "Cứu làng!", "Phá tường!", "Giữ cầu!", "Theo tôi!", "Rút về!"};

    /// The list of ready phrases.
    void OpenQuick(bool open);

private:
    void RefreshHud() override;

    void BuildKvChat();
    void AddInput();
    void AddPhrases();
    void KvChatRefresh() const;

    Handle<LayoutRect> kvChatPanel;
    Handle<Node> kvChatBody;  ///< all but the button that folds it
    Handle<Node> kvChatQuick;
    Handle<Label> kvChatFeed;
    Handle<Label> foldLabel_;
    Handle<InputField> kvChatField;
    bool kvChatMin = false;
    bool kvChatQuickOn = false;
};

}  // namespace Orvessa::Keepwright
