/*
 * A friendship is a row in each of two players' lists, so BecomeFriends and Part change both lists
 * together. A request waits in the list of the player who was asked, until Answer handles it or
 * Ask finds that both have asked each other. The rows hold copies of the friend's data:
 * TellFriends writes level, profession stage, guild and online state again after events, and
 * FollowNames corrects the names. Intimacy grows with flowers, and outlives a separation in
 * KeptCloseness. The handlers at the end connect commands and events to these steps.
 */
#include <pugixml.hpp>
#include <sstream>

#include "records/friends.h"
#include "sandbox/answers/activities/conditions.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/events/regulars.h"
#include "sandbox/answers/forge/forged.h"
#include "sandbox/answers/guild/guilds.h"
#include "sandbox/answers/marriage/couples.h"
#include "sandbox/answers/talk/chat.h"
#include "sandbox/answers/talk/follow_names.h"
#include "sandbox/answers/talk/inform.h"
#include "sandbox/answers/talk/letters.h"
#include "sandbox/answers/teams/teams.h"
#include "sandbox/world/callings.h"
#include "tables/named.h"

namespace sandbox {

// Friends, blocked players and contacts, and what players can see of each other.

// Keeps the intimacy with former friends, in case they become friends again.
struct CloseTo {
  // The guid rather than the name, so the entry still fits after the other player is renamed.
  FIELD(int64_t, role);
  FIELD(int, intimacy);
};
struct KeptCloseness {
  FIELD(std::vector<CloseTo>, all);
};
// Reads the intimacy from the player's friend row, so it must run before that row is removed.
// Without a row, or with intimacy 0, nothing is stored.
static void KeepCloseness(Player& p, const Player& who) {
  if (const auto known = Friends::Find(p, who.name); known && known->intimacy > 0)
    p.State<KeptCloseness>().all.push_back(CloseTo{who.guid, known->intimacy});
}
// Hands out the kept intimacy once. The entry is erased, so after another parting the search can't
// stop at an outdated value. Returns 0 if nothing is kept.
static int KeptWith(Player& p, const Player& who) {
  auto& all = p.State<KeptCloseness>().all;
  auto kept = std::ranges::find(all, who.guid, &CloseTo::role);
  if (kept == all.end()) return 0;
  // Copied first, because erase makes the iterator invalid.
  const int intimacy = kept->intimacy;
  all.erase(kept);
  return intimacy;
}

// Ends the friendship on both sides. Blocking calls it for strangers too; KeepCloseness then finds
// no row and stores nothing.
static void Part(Player& p, Player& who) {
  KeepCloseness(p, who);
  KeepCloseness(who, p);
  Friends::Of(p).RemoveOf(who.name);
  Friends::Of(who).RemoveOf(p.name);
}

// Writes only the list of `p`, so BecomeFriends calls it once for each direction. An existing row
// is left alone: a new one would take its intimacy from KeptWith, which gives 0 once the kept
// value is used up.
static void Befriend(Player& p, Player& who) {
  if (Friends::Has(p, who.name)) return;
  Blacklist::Of(p).RemoveOf(who.name);  // the player wants to hear from `who` again
  Friends::Of(p).Put({.name = who.name,
      .role = who.guid,
      .level = who.Get(prop::Level),
      .vipLevel = who.Get(prop::VIPLevel),
      .online = who.client != nullptr,
      .roleKey = who.Get(prop::RoleKey),
      .fightPower = who.Int(prop::FightPower),
      .guild = who.Get(prop::GuildName),
      .title = who.Get(prop::ShowTitleID),
      .profession = who.Get(prop::Prof),
      .transferStage = who.Get(prop::TransferProfessionLevel),
      .team = BindingTeam(who),
      .intimacy = KeptWith(p, who)});
  // Reached only when a row was added, so a repeated call for the same friend doesn't count again.
  Count(p, Condition::Friends);
}

// Changes only the list of the player who blocks. A friendship isn't ended here, so the caller
// must call Part first. Ask looks into this list to refuse requests from `who`.
static void Block(Player& p, const Player& who) {
  ReadTalkWith(p, who.name);  // otherwise the red point for unread whispers would stay
  Blacklist::Of(p).Put({.name = who.name,
      .role = who.guid,
      .level = who.Get(prop::Level),
      .vipLevel = who.Get(prop::VIPLevel),
      .roleKey = who.Get(prop::RoleKey),
      .fightPower = who.Int(prop::FightPower),
      .guild = who.Get(prop::GuildName),
      .title = who.Get(prop::ShowTitleID)});
}

// Describes a player for another one: everything about the gear, and properties that others see anyway.
static void Describe(pugi::xml_node node, const ServerObject& object, ServerObject::Audience audience) {
  pugi::xml_node properties = node.append_child("PropInfo");
  for (auto& [name, value] : object.Properties(audience))
    properties.append_attribute(std::string(name).c_str()) = value.ToString().c_str();
  pugi::xml_node records = node.append_child("TableInfo");
  for (auto& [name, rows] : object.AllRecords()) {
    // Others get only the records named in seenByAll. For worn items DocumentOf passes Owner, and
    // then no record is left out.
    if (audience == ServerObject::Others && !object.world.tables.seenByAll.contains(name)) continue;
    pugi::xml_node record = records.append_child(name.c_str());
    for (const RecordRow& row : rows) {
      pugi::xml_node cells = record.append_child("row");
      for (const Variant& value : row) cells.append_attribute("value") = value.ToString().c_str();
    }
  }
}
// Builds one XML text: PlayerInfo with what others may see, then EquipInfo with an entry for each
// worn item, each described by PropInfo and TableInfo.
static std::string DocumentOf(Player& who) {
  pugi::xml_document document;
  pugi::xml_node object = document.append_child("object");
  Describe(object.append_child("PlayerInfo"), who, ServerObject::Others);
  pugi::xml_node worn = object.append_child("EquipInfo");
  for (auto& [slot, item] : who.Bag(Worn).Items()) {
    pugi::xml_node piece = worn.append_child("item");
    piece.append_attribute("ConfigID") = item->configId;
    Describe(piece, *item, ServerObject::Owner);
    const ServerObject* gems = OwnerAt(who, slot);  // the gems of a weapon count for all weapons of the player
    // The item holds its gems itself, so Describe has written them already. Going on would add the
    // same attributes twice.
    if (gems == item.get()) continue;
    // The gems come from another item, so their Jewel properties are added to the PropInfo that
    // Describe has just made for this one.
    for (auto& [name, value] : gems->Properties(ServerObject::Owner))
      if (name.starts_with("Jewel"))
        piece.child("PropInfo").append_attribute(std::string(name).c_str()) = value.ToString().c_str();
  }
  std::ostringstream text;
  document.save(text, "", pugi::format_raw);
  return text.str();
}

// Checks both lists before changing either, so a full list can't leave a friendship with only one
// side. With 99 friends there is room for one more, with 100 there isn't. The notice goes to
// `one`, the player who is acting, even if the other list is the full one.
static bool BecomeFriends(Player& one, Player& other) {  // false if one of them has too many friends
  constexpr int mostFriends = 100;
  for (auto& [p, who] : {std::pair(&one, &other), std::pair(&other, &one)})
    if (Friends::Of(*p).Count() >= mostFriends) {
      one.Notice("friends_full");
      return false;
    }
  Befriend(one, other);
  Befriend(other, one);
  return true;
}
// The order decides the result: friends get no answer, a blocked player is refused, two requests
// that cross make a friendship at once, and only then is a new request stored.
static void Ask(Player& p, Player& who) {
  if (Friends::Has(p, who.name)) return;
  if (Blacklist::Has(who, p.name)) return p.Notice("chat_refused", {who.name});
  if (FriendRequests::Has(p, who.name)) {  // the other player has asked already
    // If a list is full, the request stays and can still be accepted later.
    if (!BecomeFriends(p, who)) return;
    FriendRequests::Of(p).RemoveOf(who.name);
    p.Notice("friends_agreed", {who.name});
    return Inform(who, "friends_agreed", {p.name});
  }
  // Asking again while a request waits changes nothing.
  if (!FriendRequests::Has(who, p.name))
    FriendRequests::Of(who).Put({.name = p.name, .level = p.Get(prop::Level), .fightPower = p.Int(prop::FightPower)});
}
// The function given to RemoveIf returns true for requests that are done. Those from roles that no
// longer exist go without a message. An accepted request stays if a list is full: with 99 friends
// and three requests from strangers who have room, accepting all makes one friend and keeps two
// requests.
static void Answer(Player& p, const std::string& name, bool all, bool agrees) {
  FriendRequests::Of(p).RemoveIf([&](const FriendRequests& request) {
    if (!all && request.name != name) return false;
    Ref<Player> who = p.world.accounts.Role(request.name);
    if (who && agrees && !BecomeFriends(p, *who)) return false;
    if (who) Inform(*who, agrees ? "friends_agreed" : "friends_refused", {p.name});
    return true;
  });
}

// Who has given the player flowers while the place was changing. A window would not open then.
struct Bouquets {
  using EndsWithServer = void;
  std::vector<Ref<Player>> givers;
};
static void ShowFlowers(Player& p, Player& giver) {
  // Only a connected player whose screen isn't shown has to wait. The handler for SceneEntered
  // calls this function again for the givers kept here.
  if (p.client && !p.IsShown()) return p.State<Bouquets>().givers.push_back(&giver);
  p.Send(FlowersArrived{FlowersArrived::Received, giver.guid});
  p.Notice("flowers_from", {giver.name});  // the window doesn't name the giver
}

// Gives a flower to a friend who is online. The friendship grows on both sides.
static void GiveFlower(Player& p, int64_t to, int flower) {
  // How much intimacy each kind of flower adds. Other items are refused below.
  const std::map<int, int> closer{{Named::FieldFlower, 1}, {Named::LotusBloom, 10}, {Named::Roses, 99}};
  const auto known = Friends::Find(p, &Friends::role, to);
  Ref<Player> who = known ? p.world.accounts.Role(known->name) : nullptr;
  // Covers both a player who isn't in the list and a friend whose role no longer exists.
  if (!who) return p.Notice("friends_parted");
  if (!closer.contains(flower)) return p.Error(NotPossibleNow);
  if (!IsThere(*who)) return p.Notice("team_away", {who->name});  // has just gone offline
  // Comes after all other checks, so a refused gift doesn't use up the flower.
  if (!Pay(p, {{flower, 1}})) return;
  Gets(p, "a closer friend");
  // Counted from the giver's row and written to both, so the two sides are equal afterwards. With
  // 30 before, roses make it 129 in both lists.
  const int now = known->intimacy + closer.at(flower);
  for (auto [one, other] : {std::pair(&p, who.get()), std::pair(who.get(), &p)})
    Friends::Of(*one).Set(Friends::Of(*one).IndexOf(other->name), &Friends::intimacy, now);
  p.Send(FlowersArrived{FlowersArrived::Given, to});
  ShowFlowers(*who, p);
}

// Does nothing, without a message, if the player isn't a friend, has no role any more or isn't
// connected.
static void ReturnKiss(Player& p, int64_t to) {
  const auto known = Friends::Find(p, &Friends::role, to);
  if (Ref<Player> who = known ? p.world.accounts.Role(known->name) : nullptr; who && who->client)
    who->Notice("flowers_kiss", {p.name});
}

static std::vector<Ref<Player>> FriendsOf(Player& p) {  // finds them by guid, because names in the list may be outdated
  std::vector<Ref<Player>> all;
  for (const Friends& each : Friends::Of(p))
    if (Ref<Player> who = p.world.accounts.WithGuid(each.role); who && !IsOfVillage(*who)) all.push_back(who);
  return all;
}

static void TellFriends(Player& p) {  // whether the player is online, the level, profession and guild
  for (const Ref<Player>& who : FriendsOf(p)) {
    auto friends = Friends::Of(who);
    // Searches by the present name, so it relies on FollowNames having corrected the friend's list
    // after a renaming.
    const int row = friends.IndexOf(p.name);
    friends.Set(row, &Friends::level, p.Get(prop::Level));
    friends.Set(row, &Friends::transferStage, p.Get(prop::TransferProfessionLevel));
    // Asks for the state at this moment, so the same function serves both entering a scene and
    // going away.
    friends.Set(row, &Friends::online, IsThere(p));
    friends.Set(row, &Friends::guild, p.Get(prop::GuildName));
  }
}

// Finds the player that the command names, and drops commands that name nobody or the sender, so
// the answers needn't check for that. An answer must be a function or a lambda without captures,
// because it is passed as a plain function pointer.
template <IsCommand Command>
static void OnFriend(void (*answer)(Player& p, Player& who)) {
  On<Command>([answer](Player& p, const Command& command) {
    if (Ref<Player> who = RoleOrWord(p, command.name); who && who != &p) answer(p, *who);
  });
}

// True for the player's partner. They must divorce first, because they share things by name.
static bool IsPartner(Player& p, const std::string& name) {
  // Tells the player the reason itself, so callers only have to return. They must ask before they
  // change any list.
  Ref<Player> partner = PartnerOf(p);
  const bool is = partner && partner->name == name;
  if (is) p.Notice("marriage_friends", {name});
  return is;
}

ANSWERS {
  OnFriend<AskForFriend>(Ask);
  On<DropFriend>([](Player& p, const DropFriend& his) {  // also removes friends whose role no longer exists
    if (IsPartner(p, his.name)) return;
    if (Ref<Player> who = p.world.accounts.Role(his.name)) Part(p, *who);
    else Friends::Of(p).RemoveOf(his.name);
  });
  OnFriend<BlockPlayer>([](Player& p, Player& who) {
    if (IsPartner(p, who.name)) return;
    // Also keeps the intimacy of both, so it comes back if they become friends again after the
    // block.
    Part(p, who);
    FriendRequests::Of(p).RemoveOf(who.name);
    FriendRequests::Of(who).RemoveOf(p.name);  // otherwise accepting it would undo the block
    Block(p, who);
    p.Notice("friends_blocked", {who.name});
  });
  On<UnblockPlayer>([](Player& p, const UnblockPlayer& his) { Blacklist::Of(p).RemoveOf(his.name); });
  On<SearchPlayer>([](Player& p, const SearchPlayer& wanted) {
    Ref<Player> who = p.world.accounts.Role(std::string(Trim(wanted.name)));
    // An unknown name and the player's own name get the same empty answer.
    if (!who || who == &p) return p.Send(PlayerFound());
    p.Send(PlayerFound{PlayerFound::Card{.name = who->name, .level = who->Get(prop::Level)}});
  });
  On<AcceptFriends>([](Player& p, const AcceptFriends& his) { Answer(p, his.name, his.all, true); });
  On<RefuseFriends>([](Player& p, const RefuseFriends& his) { Answer(p, his.name, his.all, false); });
  On<SeeNewFriends>([](Player& p) {  // players online who aren't friends yet
    constexpr size_t most = 8;
    FriendsToMake found;
    for (const Ref<Player>& who : p.world.accounts.Playing()) {
      // Once eight are found, the others are skipped.
      if (who == &p || found.players.size() >= most || Friends::Has(p, who->name) || Blacklist::Has(p, who->name))
        continue;
      found.players.push_back({.name = who->name,
          .level = who->Get(prop::Level),
          .vipLevel = who->Get(prop::VIPLevel),
          .roleKey = who->Get(prop::RoleKey),
          .fightPower = who->Int(prop::FightPower),
          .guild = who->Get(prop::GuildName),
          .title = who->Get(prop::ShowTitleID)});
    }
    p.Send(found);
  });
  On<HonourFriend>([](Player& p, const HonourFriend& his) {
    if (his.way == HonourFriend::Flower) GiveFlower(p, his.role, his.flower.value_or(0));
    else ReturnKiss(p, his.role);
  });
  On<SeePlayer>([](Player& p, const SeePlayer& his) {
    if (Ref<Player> who = SomebodyCalled(p, his.name)) p.Send(PlayerLooks{DocumentOf(*who)});
    else p.Notice("chat_nobody", {his.name});
  });
  When(SceneEntered, TellFriends);
  When(SceneEntered, [](Player& p) {
    constexpr double looksAround = 2;
    p.world.After(looksAround, {&p, [&p] {
      if (!p.IsShown()) return;  // comes again in the next place
      // The list is emptied before the loop, so each bouquet is taken from it once, and
      // ShowFlowers can't add to the vector that is being walked.
      for (const Ref<Player>& giver : std::exchange(p.State<Bouquets>().givers, {})) ShowFlowers(p, *giver);
    }});
  });
  When(WentAway, TellFriends);
  When(GuildChanged, TellFriends);
  When(CallingReached, TellFriends);
  When(LevelReached, [](Player& p, int level) {
    // If several levels are reported in a row, only the one that is still the present level is
    // written to the friends' lists.
    if (level == p.Get(prop::Level)) TellFriends(p);
  });
  FollowNames<&Friends::name>();
  FollowNames<&Blacklist::name>();
  FollowNames<&FriendRequests::name>();
  When(Renamed, [](Player& p, const std::string& before) {
    for (const Ref<Player>& who : FriendsOf(p)) Inform(*who, "friends_renamed", {before, p.name});
  });
  When(Deleted, [](Player& p) {
    // FollowNames removes this role from the lists of others, not the role's own list, so the
    // friends can still be found through it.
    for (const Ref<Player>& who : FriendsOf(p)) SendLetter(*who, "letter_gone", "letter_gone_text#" + p.name);
  });
}

}  // namespace sandbox
