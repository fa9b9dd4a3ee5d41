// The premium shop, which sells conveniences for the premium currency and for gold.
#pragma once

#include "data/premium_state.hpp"
#include "features/channel.hpp"
#include "features/page_parts.hpp"

namespace Orvessa::Keepwright {

/// Its panel is built once, and its contents after every answer. It outlives scenes.
class ZARN_BaoCac : public Component {
public:
    static constexpr std::size_t kRequestIdDigits = 24;

    static inline Handle<ZARN_BaoCac> I;
    static inline OrderLock lock{/*afterAnswer=*/1};
    static inline FeatureChannel<ZarnPremiumState> channel{RequestsID::BAOCAC, "", &lock};

    /// Of the last order.
    struct Outcome {
        bool lastOk = false;
        std::string lastMessage;
        std::string lastCode;
    };
    static inline OfAccount<Outcome> outcome;

    static void Install();

    /// `topUp` points the player to the gift codes.
    static void Open(bool topUp);
    static void Close();
    static bool IsOpen() { return I && I->panelCanvas && I->panelCanvas->GetNode()->ActiveSelf(); }
    static void AskState();

    bool Locked() const { return lock.IsOn(); }
    void Buy(std::string_view good);
    void ClaimMonth();
    void DevGrant(std::string_view pack);
    void Redeem();
    /// It has been redeemed. Whatever else is in the field by now stays there.
    static void ForgetCode(std::string_view typed);
    /// Builds an open shop again, at once or after the present press.
    void Rebuild();

    // For scenarios.
    static void TestSetCode(std::string_view code);
    static void TestRedeem();

private:
    static void Boot();
    static void OnAnswer(int operation, ZarnPremiumState answer);

    void Update() override;
    void Show(bool topUp);
    void Order(PremiumOperation operation, std::string_view id);

    Handle<Canvas> panelCanvas;
    bool wantTopup = false;
    bool isStale_ = false;
    Handle<ScrollView> goods_;
    KeptField codeField{{.name = "~KeepCode",
                         .placeholder = "ZARN-XXXX-XXXX-XXXX",
                         .limit = 32,
                         .keyboard = KeyboardLayout::Ascii}};
};

}  // namespace Orvessa::Keepwright
