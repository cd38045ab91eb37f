#include "sandbox/answers/talk/red_packets.h"

#include <numeric>

#include "records/red_packets.h"
#include "sandbox/answers/forge/luck.h"
#include "sandbox/answers/guild/guilds.h"
#include "sandbox/answers/talk/letters.h"
#include "tables/red_packets.h"

namespace sandbox {

// Red packets: gold for a guild, divided into shares of random size. Each member can open one share. Until the second
// midnight members see who got how much. Then the packet ends, and its giver gets back what is left. Packets from the
// guild itself are for those who were members then: unopened shares come by letter.

struct RedPacketLeft {
  FIELD(int, shares);
  FIELD(int, money);
  FIELD(int, type);
  FIELD(int64_t, guild);
  FIELD(std::vector<int64_t>, roles);  // members who have opened it
  FIELD(std::vector<int>, given);  // the gold that each of them got
};
struct RedPacketSent {
  FIELD(int64_t, giver);
  FIELD(int, day);
};
struct RedPackets {
  FIELD(int, last);  // number of the latest packet
  FIELD(ById<RedPacketLeft>, all);
  FIELD(ById<RedPacketSent>, sent);
};

static constexpr int OfGuild = 1, OfPlayers = 100;

static RedPacketLeft* FindPacket(Player& p, int id) {
  auto& all = p.world.State<RedPackets>().all;
  auto found = all.find(id);
  return found == all.end() || found->second.guild != p.Get(prop::GuildGuid) ? nullptr : &found->second;
}

static void ForGuild(World& world, int64_t guild, const std::function<void(Player&)>& step) {
  for (auto& [name, who] : world.accounts.AllRoles())
    if (who->Get(prop::GuildGuid) == guild) step(*who);
}

static int GivenOf(const RedPacketLeft& packet) { return std::accumulate(packet.given.begin(), packet.given.end(), 0); }

// For packets of older versions, finds the giver in the members' lists. Their days count from now on.
static RedPacketSent SentOf(World& world, int id) {
  RedPackets& packets = world.State<RedPackets>();
  auto [sent, isUnknown] = packets.sent.try_emplace(id);
  if (!isUnknown) return sent->second;
  sent->second.day = world.Today();
  ForGuild(world, packets.all.at(id).guild, [&](Player& who) {
    if (Ref<Player> giver = world.accounts.Role(GuildPackets::Find(who, id)->sender)) sent->second.giver = giver->guid;
  });
  return sent->second;
}

// At most twice the average, and at least one piece for everybody who comes later.
static int NextShare(const RedPacketLeft& packet) {
  const int left = packet.shares - int(packet.given.size()), rest = packet.money - GivenOf(packet);
  return left == 1 ? rest : std::clamp(Roll(1, rest / left * 2), 1, rest - (left - 1));
}
static bool TakeShare(Player& p, int id) {  // false if the player has had a share, or nothing is left
  RedPacketLeft& packet = p.world.State<RedPackets>().all.at(id);
  if (std::ranges::count(packet.roles, p.guid) > 0 || int(packet.given.size()) >= packet.shares) return false;
  const int share = NextShare(packet);
  packet.roles.push_back(p.guid);
  packet.given.push_back(share);
  Give(p, {{packet.type == OfPlayers ? Gold : BoundGold, share}});
  return true;
}
// Sends the share of a packet from the guild, if the player hasn't opened it.
static void SendShare(Player& p, int id) {
  if (GuildPackets::Has(p, id)) SendEarned(p, "name_redpoctet_1", [&] { TakeShare(p, id); });
}

static void End(World& world, int id) {
  RedPackets& packets = world.State<RedPackets>();
  if (packets.all.at(id).type == OfGuild)
    ForGuild(world, packets.all.at(id).guild, [&](Player& who) { SendShare(who, id); });
  const RedPacketLeft packet = packets.all.at(id);
  const int64_t giver = SentOf(world, id).giver;
  packets.all.erase(id);
  packets.sent.erase(id);
  ForGuild(world, packet.guild, [&](Player& who) { GuildPackets::Of(who).RemoveOf(id); });
  Ref<Player> who = world.accounts.WithGuid(giver);
  if (const int rest = packet.money - GivenOf(packet); who && rest > 0 && packet.type == OfPlayers)
    SendLetter(*who, "letter_redpacket", "letter_redpacket_text", {{Gold, rest}});
}
static void EndOld(World& world) {
  constexpr int days = 2;
  std::vector<int> old;
  for (auto& [id, packet] : world.State<RedPackets>().all)
    // Compared without sign, because the clock may have been wrong.
    if (std::abs(world.Today() - SentOf(world, id).day) >= days) old.push_back(id);
  for (int id : old) End(world, id);
}
// True if the guild can have another packet. Members get the whole list, so its length is limited. The oldest empty
// packet makes room.
static bool HasRoom(World& world, int64_t guild) {
  constexpr int most = 100;
  int count = 0, empty = 0;
  for (auto& [id, packet] : world.State<RedPackets>().all) {
    if (packet.guild != guild) continue;
    ++count;
    if (empty == 0 && int(packet.given.size()) == packet.shares) empty = id;
  }
  if (count >= most && empty) End(world, empty);
  return count < most || empty;
}

static void Leave(Player& p, int money, int shares, int type) {
  RedPackets& packets = p.world.State<RedPackets>();
  const int id = ++packets.last;
  RedPacketLeft& packet = packets.all[id];
  packet.shares = shares;
  packet.money = money;
  packet.type = type;
  packet.guild = p.Get(prop::GuildGuid);
  packets.sent[id].giver = p.guid;
  packets.sent[id].day = p.world.Today();
  ForGuild(p.world, packet.guild, [&](Player& who) {
    GuildPackets::Of(who).Put({.packet = id,
        .shares = shares,
        .money = money,
        .sender = p.name,
        .profession = p.Get(prop::Prof),
        .type = type,
        .left = shares,
        .time = p.world.LocalDate()});
    who.Send(RedPacketCame());
  });
}

void LeaveForGuild(World& world, int64_t guild, int goldForEach) {
  const Ref<Player> leader = LeaderOf(world, guild);
  const int members = int(MembersOf(world, guild).size());
  if (!leader) return;
  HasRoom(world, guild);  // rewards also come if the guild has too many packets
  Leave(*leader, goldForEach * members, members, OfGuild);
}

static void ShowLeft(World& world, int id, const RedPacketLeft& packet) {
  ForGuild(world, packet.guild, [&](Player& who) {
    auto list = GuildPackets::Of(who);
    list.Set(list.IndexOf(id), &GuildPackets::left, packet.shares - int(packet.given.size()));
  });
}
void LeavePackets(Player& p) {
  for (auto& [id, packet] : p.world.State<RedPackets>().all)
    if (packet.guild == p.Get(prop::GuildGuid) && packet.type == OfGuild) {
      SendShare(p, id);
      ShowLeft(p.world, id, packet);
    }
  GuildPackets::Of(p).Clear();
}

static void Open(Player& p, int id) {
  RedPacketLeft* packet = FindPacket(p, id);
  if (packet && std::ranges::count(packet->roles, p.guid) > 0)  // a second tap, before the first answer
    return p.Send(RedPacketOpened{.hasShare = true});
  if (!packet || !GuildPackets::Has(p, id) || !TakeShare(p, id)) return p.Send(RedPacketOpened());
  ShowLeft(p.world, id, *packet);
  auto mine = GuildPackets::Of(p);
  mine.Set(mine.IndexOf(id), &GuildPackets::opened, 1);
  p.Send(RedPacketOpened{.hasShare = true});
}

// Shows new members the packets that are still there. The lists of the others have them.
static void ShowPackets(Player& p) {
  if (p.Get(prop::GuildGuid) == 0) return;
  bool isAnyLeft = false;  // packets that the player can open
  auto mine = GuildPackets::Of(p);
  ForGuild(p.world, p.Get(prop::GuildGuid), [&](Player& who) {
    if (&who == &p) return;
    for (GuildPackets known : GuildPackets::Of(who)) {
      const RedPacketLeft* packet = FindPacket(p, known.packet);
      if (!packet || packet->type == OfGuild || mine.Has(known.packet)) continue;
      known.opened = std::ranges::count(packet->roles, p.guid) > 0;
      mine.Put(known);
      isAnyLeft |= known.CanOpen();
    }
  });
  if (isAnyLeft) p.Send(RedPacketCame());
}

ANSWERS {
  When(GuildChanged, ShowPackets);
  On<GiveRedPacket>([](Player& p, const GiveRedPacket& his) {
    constexpr int fromVip = 4;
    const auto [money, shares] = his;
    if (p.Get(prop::GuildGuid) == 0 || p.Get(prop::VIPLevel) < fromVip || shares < 1 || shares > MostShares ||
        money < shares || !HasRoom(p.world, p.Get(prop::GuildGuid)) || !CanPay(p, {{Gold, money}}))
      return p.Error(NotPossibleNow);
    p.Add(prop::GoldCoin, -money);  // other players get the gold, so it doesn't count as spent
    Leave(p, money, shares, OfPlayers);
    GivesAway(p);
  });
  On<OpenRedPacket>([](Player& p, const OpenRedPacket& his) { Open(p, his.packet); });
  On<SeeRedPacket>([](Player& p, const SeeRedPacket& wish) {
    const RedPacketLeft* packet = FindPacket(p, wish.packet);
    RedPacketShares told;
    for (size_t i = 0; packet && i < packet->given.size(); ++i) {
      Ref<Player> who = i < packet->roles.size() ? p.world.accounts.WithGuid(packet->roles[i]) : nullptr;
      RedPacketShares::Share& share = told.shares.emplace_back();
      share.money = packet->given[i];
      if (who) share = {share.money, int(who->guid), who->name, who->Get(prop::Prof)};
    }
    p.Send(told);
  });
  When(Midnight, EndOld);
  When(Renamed, [](Player& p, const std::string& before) {
    ForGuild(p.world, p.Get(prop::GuildGuid), [&](Player& who) {
      auto list = GuildPackets::Of(who);
      for (int row = 0; row < list.Count(); ++row)
        if (list[row].sender == before) list.Set(row, &GuildPackets::sender, p.name);
    });
  });
  Word("redpacket MONEY SHARES: makes a red packet from the player's guild, in bound gold",
      [](Player& p, Args a) { Leave(p, a.Int(0, 100), a.Int(1, 1), OfGuild); });
}

}  // namespace sandbox
