// The scripture library: the manuals in the bag, and those on sale.
#pragma once

#include <map>
#include <string>

#include "engine/ui/scroll_view.hpp"
#include "screens/hero/slice_ui.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// What can be learned or bought, and why not, is the server's verdict.
class LibraryScreen : public HeroPanel {
public:
    static constexpr const char* kName = "tangkinh";

    void Build() override { BuildTangKinh(); }

    /// Of the manuals on the page, by item id.
    std::map<std::int64_t, Handle<Button>> learnButtons;
    /// Of the offers, by item key.
    std::map<std::string, Handle<Button>> buyButtons;

private:
    void BuildTangKinh();
    void AddBag(Handle<Node> root, const ZarnState& state);
    void AddPager(Handle<Node> root, int pages);
    void AddManual(Handle<Node> root, const ZarnItem& manual, int index);
    void AddShop(Handle<Node> root, const ZarnState& state);
    void AddOffer(Handle<Node> list, const ZarnShopView& offer, float y);

    int manPage = 0;  ///< of the bag's manuals
    Handle<ScrollView> offers_;
};

}  // namespace Orvessa::Keepwright
