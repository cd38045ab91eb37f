#include <pugixml.hpp>
#include <sstream>

#include "sandbox/answers/answers.h"

namespace sandbox {

// Whom a player knows: friends, those he does not want to hear of, whom he has whispered to. And what one sees of another.

static void Put(Records list, const Player& who, bool withState) {
  if (list.Find(0, who.name) >= 0) return;
  RecordRow row{who.name, who.guid, who.Int("Level"), who.Int("VIPLevel")};
  if (withState) row.insert(row.end(), {int(who.client != nullptr), int64_t(0)});
  row.insert(row.end(), {who.Int("RoleKey"), who.Int("FightPower"), who.Text("GuildName"), who.Int("ShowTitleID")});
  if (withState) row.insert(row.end(), {who.Int("Prof"), who.Int("TransferProfessionLevel"), who.Int("TeamID"), 0});
  list.Add(row);
}

static void AddProperties(pugi::xml_node node, const Thing& thing) {
  pugi::xml_node properties = node.append_child("PropInfo");
  for (auto& [name, value] : thing.Properties(Thing::Others)) properties.append_attribute(std::string(name).c_str()) = value.ToString().c_str();
  node.append_child("TableInfo");
}
static std::string DocumentOf(Player& who) {
  pugi::xml_document document;
  pugi::xml_node object = document.append_child("object");
  AddProperties(object.append_child("PlayerInfo"), who);
  pugi::xml_node worn = object.append_child("EquipInfo");
  for (auto& [slot, item] : who.Bag(1).Items()) {
    pugi::xml_node piece = worn.append_child("item");
    piece.append_attribute("ConfigID") = item->configId;
    AddProperties(piece, *item);
  }
  std::ostringstream text;
  document.save(text, "", pugi::format_raw);
  return text.str();
}

static void Forget(Player& p, const char* record, const std::string& name) { p.Record(record).Remove(p.Record(record).Find(0, name)); }

static void BecomeFriends(Player& one, Player& other) {
  constexpr int mostFriends = 100;
  for (auto& [p, who] : {std::pair(&one, &other), std::pair(&other, &one)})
    if (p->Record("friend_rec").Count() >= mostFriends) return one.Notice("friends_full");
  Put(one.Record("friend_rec"), other, true);
  Put(other.Record("friend_rec"), one, true);
}
static void Ask(Player& p, Player& who) {
  if (p.Record("friend_rec").Find(0, who.name) >= 0 || who.Record("blacklist_rec").Find(0, p.name) >= 0) return;
  if (p.Record("friend_request_rec").Find(0, who.name) >= 0) {  // he has asked already
    Forget(p, "friend_request_rec", who.name);
    return BecomeFriends(p, who);
  }
  if (who.Record("friend_request_rec").Find(0, p.name) < 0) who.Record("friend_request_rec").Add({p.name, 0, p.Int("Level"), 0, 0, p.Int("FightPower")});
}
static void Answer(Player& p, const std::string& name, bool all, bool agrees) {
  Records requests = p.Record("friend_request_rec");
  for (int row = requests.Count() - 1; row >= 0; --row) {
    const std::string asker = requests.Get(row, 0).GetString();
    if (!all && asker != name) continue;
    requests.Remove(row);
    if (Ref<Player> who = p.world.accounts.Role(asker); who && agrees) BecomeFriends(p, *who);
  }
}

// One flower for a friend who is there: both grow closer.
static void GiveFlower(Player& p, int64_t to, int flower) {
  const std::map<int, int> closer{{20310007, 1}, {20310008, 10}, {20310009, 99}};
  Records friends = p.Record("friend_rec");
  const int row = friends.Find(1, to);
  Ref<Player> who = row < 0 ? nullptr : p.world.accounts.Role(friends.Get(row, 0).GetString());
  if (!who || !who->client || !closer.contains(flower) || !Pay(p, {{flower, 1}})) return;
  const int now = friends.Get(row, 13).GetInt() + closer.at(flower);
  friends.Set(row, 13, now);
  who->Record("friend_rec").Set(who->Record("friend_rec").Find(0, p.name), 13, now);
  p.Send(SERVER_CUSTOMMSG_ADD_DENSITY_OK, {1, to});
  who->Send(SERVER_CUSTOMMSG_ADD_DENSITY_OK, {-1, p.guid});
}

static void ReturnKiss(Player& p, int64_t to) {
  Records friends = p.Record("friend_rec");
  const int row = friends.Find(1, to);
  if (Ref<Player> who = row < 0 ? nullptr : p.world.accounts.Role(friends.Get(row, 0).GetString()); who && who->client)
    who->Notice("flowers_kiss", {p.name});
}

static void TellFriends(Player& p) {  // whether he is there, and his level
  for (auto& [name, who] : p.world.accounts.AllRoles()) {
    Records friends = who->Record("friend_rec");
    const int row = friends.Find(0, p.name);
    if (row < 0) continue;
    if (friends.Get(row, 2).GetInt() != p.Int("Level")) friends.Set(row, 2, p.Int("Level"));
    if (friends.Get(row, 4).GetInt() != int(p.client != nullptr)) friends.Set(row, 4, int(p.client != nullptr));
  }
}

template <int command> static void OnFriend(void (*answer)(Player& p, Player& who)) {
  static auto* run = answer;
  On(CLIENT_CUSTOMMSG_FRIEND, command, [](Player& p, Args a) {
    if (Ref<Player> who = p.world.accounts.Role(a.Text(1)); who && who != &p) run(p, *who);
  });
}

ANSWERS {
  OnFriend<0>(Ask);
  OnFriend<1>([](Player& p, Player& who) { Forget(p, "friend_rec", who.name), Forget(who, "friend_rec", p.name); });
  OnFriend<2>([](Player& p, Player& who) {
    Forget(p, "friend_rec", who.name), Forget(who, "friend_rec", p.name), Forget(p, "friend_request_rec", who.name);
    Put(p.Record("blacklist_rec"), who, false);
  });
  OnFriend<3>([](Player& p, Player& who) { Forget(p, "blacklist_rec", who.name); });
  On(CLIENT_CUSTOMMSG_FRIEND, 4, [](Player& p, Args a) {
    Ref<Player> who = p.world.accounts.Role(std::string(Trim(a.Text(1))));
    if (!who || who == &p) return p.Send(SERVER_CUSTOMMSG_SEARCH_RESULT, {});
    p.Send(SERVER_CUSTOMMSG_SEARCH_RESULT, {who->name, who->Int("Level"), 0, 0, 0, 0, 0, 0});
  });
  On(CLIENT_CUSTOMMSG_FRIEND, 5, [](Player& p, Args a) { Answer(p, a.Text(1), a.Int(2) == 1, true); });
  On(CLIENT_CUSTOMMSG_FRIEND, 6, [](Player& p, Args a) { Answer(p, a.Text(1), a.Int(2) == 1, false); });
  On(CLIENT_CUSTOMMSG_FRIEND, 7, [](Player& p, Args) {  // those who are there, and no friends yet
    constexpr size_t most = 8;
    std::vector<Variant> values;
    for (auto& [name, who] : p.world.accounts.AllRoles()) {
      if (who == &p || !who->client || values.size() >= most * 11 || p.Record("friend_rec").Find(0, name) >= 0 || p.Record("blacklist_rec").Find(0, name) >= 0) continue;
      values.insert(values.end(), {name, who->Int("Level"), who->Int("VIPLevel"), 1, who->Int("RoleKey"), who->Int("FightPower"), who->Text("GuildName"), who->Int("ShowTitleID"), 0, 0, 0});
    }
    p.Player::Send(p.world.write.Custom(SERVER_CUSTOMMSG_AROUND_PLAYER_RESULT, values));
  });
  On(CLIENT_CUSTOMMSG_FRIEND, 15, [](Player& p, Args a) { a.Int(1) == 1 ? GiveFlower(p, a.Long(2), a.Int(3)) : ReturnKiss(p, a.Long(2)); });
  On(CLIENT_CUSTOMMSG_OTHER_ROLE_INFO, [](Player& p, Args a) {
    if (Ref<Player> who = p.world.accounts.Role(a.Text(0))) p.Send(SERVER_CUSTOMMSG_CHECK_ROLE_INFO, {DocumentOf(*who)});
  });
  When(SceneEntered, TellFriends);
  When(WentAway, TellFriends);
}

}  // namespace sandbox
