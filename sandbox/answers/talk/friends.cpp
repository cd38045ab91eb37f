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

ANSWERS {
  On(CLIENT_CUSTOMMSG_FRIEND, 0, [](Player& p, Args a) {
    if (Ref<Player> who = p.world.accounts.Role(a.Text(1)); who && who != &p) Put(p.Record("friend_rec"), *who, true);
  });
  On(CLIENT_CUSTOMMSG_FRIEND, 2, [](Player& p, Args a) {
    Ref<Player> who = p.world.accounts.Role(a.Text(1));
    if (!who || who == &p) return;
    p.Record("friend_rec").Remove(p.Record("friend_rec").Find(0, who->name));
    Put(p.Record("blacklist_rec"), *who, false);
  });
  On(CLIENT_CUSTOMMSG_OTHER_ROLE_INFO, [](Player& p, Args a) {
    if (Ref<Player> who = p.world.accounts.Role(a.Text(0))) p.Send(SERVER_CUSTOMMSG_CHECK_ROLE_INFO, {DocumentOf(*who)});
  });
}

}  // namespace sandbox
