#include "sandbox/world/saves.h"

#include <chrono>
#include <nlohmann/json.hpp>

#include "base/log.h"
#include "base/text.h"
#include "platform/device/files.h"
#include "sandbox/world/world.h"

namespace sandbox {
using SavedJson = nlohmann::ordered_json;
namespace {

SavedJson ToJson(const Variant& value) {
  if (value.type() == VariantType::STRING) return value.GetString();
  return value.IsFloatNumber() ? SavedJson(value.GetDouble()) : SavedJson(value.GetInt64());
}
Variant FromJson(const SavedJson& value) {
  if (value.is_string()) return value.get<std::string>();
  return value.is_number_float() ? Variant(value.get<double>()) : Variant(value.get<int64_t>());
}

const SavedJson& In(const SavedJson& saved, const char* name) {  // nothing when it has none of that name
  static const SavedJson nothing = SavedJson::object();
  auto found = saved.find(name);
  return found == saved.end() ? nothing : *found;
}
std::string TextOf(const SavedJson& json) { return json.dump(1, ' ', false, SavedJson::error_handler_t::replace); }

// Each part of a character is read by itself: a faulty one costs itself.
template <class Step> void Part(const std::string& whose, Step step) {
  try {
    step();
  } catch (const std::exception& error) {
    LogWarning("sandbox: " + whose + " comes back without something: " + error.what());
  }
}

// ---- properties and records

// Objects are numbered anew with every start, and nobody stays out of everybody's reach.
bool Lasts(const World& world, std::string_view property) {
  const Declarations& names = world.tables.names;
  return property != "CantBeAttack" && names.Property(names.PropertyIndex(property))->PropType != SC_TYPE_OBJECT;
}

void Save(const Thing& thing, SavedJson& out) {
  for (auto& [name, value] : thing.Properties(Thing::Owner))
    if (Lasts(thing.world, name)) out["properties"][std::string(name)] = ToJson(value);
  for (auto& [name, rows] : thing.AllRecords()) {
    if (rows.empty()) continue;
    SavedJson& record = out["records"][name];
    record["columns"] = thing.world.tables.columns.at(name);
    for (const RecordRow& row : rows) {
      SavedJson& line = record["rows"].emplace_back();
      for (const Variant& value : row) line.push_back(ToJson(value));
    }
  }
}

void RestoreRecord(Thing& thing, const std::string& name, const SavedJson& saved, const std::string& whose) {
  Records record = thing.Record(name);  // throws when there is none
  const auto before = saved.at("columns").get<std::vector<std::string>>();
  const std::vector<std::string>& now = thing.world.tables.columns.at(name);
  std::vector<int> from(now.size(), -1);
  for (size_t old = 0; old < before.size(); ++old) {
    size_t place = 0;  // several may be called the same
    while (place < now.size() && (now[place] != before[old] || from[place] >= 0)) ++place;
    if (place < now.size()) from[place] = int(old);
    else LogWarning(Format("sandbox: {0} comes back without the column \"{1}\" of {2}", {whose, before[old], name}));
  }
  std::vector<RecordRow> rows;
  for (const SavedJson& line : saved.at("rows")) {
    RecordRow& row = rows.emplace_back(now.size());
    for (size_t i = 0; i < now.size(); ++i) row[i] = from[i] < 0 ? Variant(0) : FromJson(line.at(size_t(from[i])));
  }
  record.Clear();
  record.AddRows(rows);
}

void Restore(Thing& thing, const SavedJson& saved, const std::string& whose) {
  const Declarations& names = thing.world.tables.names;
  for (auto& [name, value] : In(saved, "properties").items()) Part(whose, [&] {
    const QXPropertyEntry* declared = names.Property(names.PropertyIndex(name));
    if (declared && (declared->PropType == SC_TYPE_STRING) != value.is_string())
      throw std::runtime_error(name + " has changed its type");
    thing.Set(name, FromJson(value));
  });
  for (auto& [name, record] : In(saved, "records").items())
    Part(whose, [&] { RestoreRecord(thing, name, record, whose); });
}

// ---- characters

std::string RoleText(const Player& player) {
  SavedJson out{{"account", player.account}, {"name", player.name}, {"slot", player.slot}, {"guid", player.guid},
                {"role key", player.Int("RoleKey")}};
  if (const Player::Stay home = player.Home(); home.scene)
    out["home"] = {{"scene", home.scene}, {"at", {home.at.x, home.at.y, home.at.z}}, {"orient", home.orient}};
  Save(player, out);
  for (auto& [number, view] : player.Views()) {
    SavedJson saved = SavedJson::object();
    Save(*view, saved);
    for (auto& [slot, item] : view->Items()) {
      SavedJson& thing = saved["things"].emplace_back(SavedJson{{"slot", slot}, {"config", item->configId}});
      Save(*item, thing);
    }
    if (!saved.empty()) out["views"][std::to_string(number)] = std::move(saved);
  }
  for (auto& [name, state] : player.SavedStates()) out["states"][name] = SavedJson::parse(state);
  return TextOf(out);
}

void RestoreView(View& view, const SavedJson& saved, const std::string& whose) {
  Restore(view, saved, whose);
  for (const SavedJson& thing : In(saved, "things")) Part(whose, [&] {
    const int config = thing.at("config"), slot = thing.at("slot");
    Ref<Item> item = view.Restore(slot, config);
    if (!item) throw std::runtime_error(Format("no room for {0} in view {1}", {config, view.id}));
    Restore(*item, thing, whose);
  });
}

void RestoreRole(World& world, const SavedJson& saved) {
  const std::string name = saved.at("name");
  Ref<Player> player =
      New<Player>(world, saved.at("account"), name, saved.at("slot"), saved.at("guid"), saved.at("role key"));
  Restore(*player, saved, name);
  if (saved.contains("home")) Part(name, [&] {
    const SavedJson& home = saved.at("home");
    const SavedJson& at = home.at("at");
    if (const SceneRow& row = world.Row(home.at("scene")); !row.IsVisited() && !row.isCross)
      player->SetHome({home.at("scene"), Vec3(at.at(0), at.at(1), at.at(2)), home.at("orient")});
  });
  for (auto& [number, view] : In(saved, "views").items())
    Part(name, [&] { RestoreView(player->Bag(ParseInt(number)), view, name); });
  for (auto& [state, json] : In(saved, "states").items()) player->RestoreState(state, json.dump());
  world.accounts.Restore(player);
  world.lastGuid = std::max(world.lastGuid, player->guid);
}

// ---- the world

std::string WorldText(const World& world) {
  SavedJson out{{"last guid", world.lastGuid}, {"opened", world.opened}, {"day", world.day}};
  for (auto& [name, state] : world.SavedStates()) out["states"][name] = SavedJson::parse(state);
  return TextOf(out);
}

void RestoreWorld(World& world, const SavedJson& saved) {
  world.lastGuid = saved.at("last guid");
  world.opened = saved.at("opened");
  world.day = saved.at("day");
  for (auto& [name, state] : In(saved, "states").items()) world.RestoreState(name, state.dump());
}
}  // namespace

Saves::Saves(World& world, std::string folder) : world_(world), folder_(std::move(folder)) {
  auto read = [&](const std::string& name, auto restore) {
    if (!Files::Exists(folder_ + "/" + name)) return;
    try {
      const std::string text = Files::Read(folder_ + "/" + name);
      restore(SavedJson::parse(text));
      written_[name] = text;
    } catch (const std::exception& error) {
      LogError("sandbox: " + folder_ + "/" + name + " cannot be read: " + error.what());
      Guarded([&] { Files::Move(folder_ + "/" + name, folder_ + "/" + name + ".unread"); });
    }
  };
  read("world.json", [&](const SavedJson& saved) { RestoreWorld(world_, saved); });
  read("accounts.json", [&](const SavedJson& saved) {
    for (auto& [account, digest] : saved.items()) world_.accounts.Restore(account, digest.template get<std::string>());
  });
  Files::MakeFolders(folder_ + "/roles");
  for (const std::string& name : Files::List(folder_ + "/roles"))
    if (name.ends_with(".json")) read("roles/" + name, [&](const SavedJson& saved) { RestoreRole(world_, saved); });
  WriteEvery(5);
}

Saves::~Saves() {
  if (writing_.valid()) writing_.wait();
  Write();
  if (writing_.valid()) writing_.wait();
}

void Saves::WriteEvery(double seconds) {
  world_.After(seconds, {&world_, [=, this] {
    WriteEvery(seconds);
    Write();
  }});
}

void Saves::Write() {
  if (writing_.valid()) {
    if (writing_.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
    for (const std::string& file : writing_.get()) written_.erase(file);  // once more
  }
  std::map<std::string, std::string> now{
      {"world.json", WorldText(world_)}, {"accounts.json", TextOf(world_.accounts.Digests())}};
  for (auto& [name, role] : world_.accounts.AllRoles())
    now["roles/" + std::to_string(role->guid) + ".json"] = RoleText(*role);

  std::map<std::string, std::string> changed = now;
  for (auto& [name, text] : written_)
    if (auto same = changed.find(name); same == changed.end()) changed[name] = "";  // a deleted role
    else if (same->second == text) changed.erase(same);
  written_ = std::move(now);
  if (changed.empty()) return;
  writing_ = std::async(std::launch::async, [folder = folder_, changed = std::move(changed)] {
    std::vector<std::string> failed;
    for (auto& [name, text] : changed) {
      const std::string file = folder + "/" + name;
      try {
        if (text.empty()) {
          Files::Delete(file);
        } else {
          Files::Write(file, text, Files::Access::Owner);
        }
      } catch (const std::exception& error) {
        LogError(std::string("sandbox: not saved: ") + error.what());
        failed.push_back(name);
      }
    }
    return failed;
  });
}

std::string SavedThing(const Thing& thing) {
  SavedJson saved = SavedJson::object();
  Save(thing, saved);
  return saved.dump(-1, ' ', false, SavedJson::error_handler_t::replace);
}
void RestoreThing(Thing& thing, const std::string& saved) { Restore(thing, SavedJson::parse(saved), "a thing"); }

}  // namespace sandbox
