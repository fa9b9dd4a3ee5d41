// What strongholds, quests and chests give.
#pragma once

#include "server/hero/hero.hpp"
#include "server/town/goods.hpp"

namespace Orvessa::Keepwright::Server {

struct Reward {
    Goods goods;
    int silver = 0;
    int xp = 0;
    int voHoc = 0;  ///< martial-study points
};
RECORD(Reward, goods, silver, xp, voHoc);

/// "30 Bạc, 40 KN".
std::string TextOf(const Reward& reward);
/// The text of a reward of whose goods the town had room only for these.
std::string TextOf(const Reward& reward, const Goods& taken);
/// " (kho đầy, mất 300 Vàng)", to end such a text with; empty when nothing was missed.
std::string NoteOnMissed(const Goods& missed);

/// What this hero would keep of a reward: at his last level no experience, and at his hall's cap as
/// much as the bar has room for.
Reward CountingFor(const Hero& hero, Reward reward);
/// Gives the goods that the town had room for.
Goods GrantReward(Hero& hero, const Reward& reward);

/// What this drop is for this hero, whatever its chance. Gear and manuals need a sect.
std::optional<std::string> KeyOfDrop(const Hero& hero, const Drop& drop);
/// What this drop gives, or nothing when the luck is out.
std::optional<std::string> RollDrop(const Hero& hero, const Drop& drop);

/// Ends the newcomer's task and gives its blue weapon, once, for enough kills in one run on the
/// tower's first floor.
void CountNewbieKills(Hero& hero, int kills);

}  // namespace Orvessa::Keepwright::Server
