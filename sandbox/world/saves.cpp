/*
 * Keeps the world, the accounts and the roles in JSON files and restores them at the start. Begin
 * opens a round: it packs the world and the accounts and lists the roles that may have changed.
 * GoOn packs these in portions and then gives all changed data to another thread, where Write
 * makes JSON from it; the next Begin or SaveNow takes the result. A role still in the list must be
 * packed before it changes, so that all files of a round show the same moment. After a failed
 * write, TellHow forgets the marks of its files, and the next round writes them again.
 */
#include "sandbox/world/saves.h"

#include <chrono>
#include <deque>
#include <filesystem>
#include <nlohmann/json.hpp>
#include <set>

#include "base/log.h"
#include "base/text.h"
#include "platform/device/files.h"
#include "sandbox/world/moments.h"
#include "sandbox/world/packed_map.h"
#include "sandbox/world/world.h"

namespace sandbox {
using SavedJson = nlohmann::json;
namespace {

// Makes JSON from packed data. Runs on another thread, because the server's thread only packs.
template <class Json = nlohmann::ordered_json>
std::string TextOf(const std::string& packed, int indent = 1) {
  // The ordered type keeps the order of the packed keys, which AccountIn depends on. Invalid UTF-8
  // is replaced, because otherwise dump would throw and one bad text would stop the whole write.
  return Json::from_msgpack(packed).dump(indent, ' ', false, SavedJson::error_handler_t::replace);
}
void Put(MsgWriter& out, const Variant& value) {
  if (value.type() == VariantType::STRING) out.WriteText(value.GetString());
  else if (value.IsFloatNumber()) out.WriteDouble(value.GetDouble());
  else out.WriteInt(value.GetInt64());
}
Variant FromJson(const SavedJson& value) {
  if (value.is_string()) return value.get<std::string>();
  return value.is_number_float() ? Variant(value.get<double>()) : Variant(value.get<int64_t>());
}

const SavedJson& In(const SavedJson& saved, const char* name) {  // empty if there is none of that name
  // It has to be static, because a reference to it is returned. Callers can loop over the result
  // without checking whether the part exists.
  static const SavedJson nothing = SavedJson::object();
  auto found = saved.find(name);
  return found == saved.end() ? nothing : *found;
}

// Runs `step` for one part of a character. If it throws, only this part is lost.
template <class Step>
void Part(const std::string& whose, Step step) {
  try {
    step();
  } catch (const std::exception& error) {
    LogWarning("sandbox: " + whose + " comes back without something: " + error.what());
  }
}

// ---- properties and records

// False for properties that aren't saved. Object IDs change at every start. Others belong to a scene or a running step,
// which ends with the server, so nothing would ever reset them.
bool Lasts(const World& world, std::string_view property) {
  static const std::set<std::string_view> passing{"Anonymous", "CantBeAttack", "PKArea", "TransmitState"};
  const QXPropertyEntry* declared = world.tables.names.Property(world.tables.names.PropertyIndex(property));
  return !passing.contains(property) && (!declared || declared->PropType != SC_TYPE_OBJECT);
}

std::string Packed(const SavedJson& json) {
  std::string packed;
  SavedJson::to_msgpack(json, packed);
  return packed;
}
void SaveUndeclared(const ServerObject& object, const char* kind, PackedMap& out) {
  // Data that the tables don't declare goes back into the file as it came, so it is there again
  // when a later start declares it.
  if (auto found = object.undeclared.find(kind); found != object.undeclared.end())
    for (auto& [name, packed] : found->second) out[name].data += packed;
}

void Save(const ServerObject& object, PackedMap& out) {
  {
    PackedMap properties(out, "properties");
    for (auto& [name, value] : object.AllProperties())
      if (Lasts(object.world, name)) Put(properties[name], value);
    SaveUndeclared(object, "properties", properties);
  }
  PackedMap records(out, "records");
  for (auto& [name, rows] : object.AllRecords()) {
    if (rows.empty()) continue;
    PackedMap record(records[name]);
    // The names are saved with the rows, so that RestoreRecord can match them after columns were
    // added, removed or moved.
    const std::vector<std::string>& columns = object.world.tables.columns.at(name);
    MsgWriter& names = record["columns"];
    names.WriteArraySize(columns.size());
    for (const std::string& column : columns) names.WriteText(column);
    MsgWriter& lines = record["rows"];
    lines.WriteArraySize(rows.size());
    for (const RecordRow& row : rows) {
      lines.WriteArraySize(row.size());
      for (const Variant& value : row) Put(lines, value);
    }
  }
  SaveUndeclared(object, "records", records);
}

// Returns the column's name, and whether it holds text. All numbers are saved alike, so their types may change.
std::pair<std::string_view, bool> MeaningOf(std::string_view column) {
  // "string Name" becomes ("Name", true) and "int Level" becomes ("Level", false). Without a
  // space, find returns npos, npos + 1 is 0, and the whole text is the name.
  return {column.substr(column.find(' ') + 1), column.starts_with("string")};
}

void RestoreRecord(ServerObject& object, const std::string& name, const SavedJson& saved, const std::string& whose) {
  Records record = object.Record(name);
  const auto before = saved.at("columns").get<std::vector<std::string>>();
  const std::vector<std::string>& now = object.world.tables.columns.at(name);
  // For each column of today the index of the saved one, or -1. Saved "int A", "string B" and now
  // "string B", "int C", "int A" give 1, -1, 0; then C keeps the value of a new Variant.
  std::vector<int> from(now.size(), -1);
  for (size_t old = 0; old < before.size(); ++old) {
    size_t place = 0;  // several columns may have the same name
    while (place < now.size() && (MeaningOf(now[place]) != MeaningOf(before[old]) || from[place] >= 0)) ++place;
    if (place < now.size()) from[place] = int(old);
    else LogWarning(Format("sandbox: {0} comes back without the column \"{1}\" of {2}", {whose, before[old], name}));
  }
  std::vector<RecordRow> rows;
  for (const SavedJson& line : saved.at("rows")) {
    RecordRow& row = rows.emplace_back(now.size());
    for (size_t i = 0; i < now.size(); ++i)
      if (from[i] >= 0) row[i] = FromJson(line.at(size_t(from[i])));
  }
  // The old rows go only after all new ones have been built, so a damaged line throws before
  // anything is changed.
  record.Clear();
  record.AddRows(rows);
}

void Restore(ServerObject& object, const SavedJson& saved, const std::string& whose) {
  const Declarations& names = object.world.tables.names;
  for (auto& [name, value] : In(saved, "properties").items())
    Part(whose, [&] {
      // An unknown name is kept for the next save. A change between text and number throws, and
      // Part drops just this property.
      const QXPropertyEntry* declared = names.Property(names.PropertyIndex(name));
      if (!declared) object.undeclared["properties"][name] = Packed(value);
      else if ((declared->PropType == SC_TYPE_STRING) != value.is_string())
        throw std::runtime_error(name + " has changed its type");
      else if (Lasts(object.world, name)) object.Set(name, FromJson(value));
    });
  for (auto& [name, record] : In(saved, "records").items())
    Part(whose, [&] {
      if (names.Record(name)) RestoreRecord(object, name, record, whose);
      else object.undeclared["records"][name] = Packed(record);
    });
}

// ---- roles

std::string Packed(const Player& player) {
  MsgWriter packed;
  {
    PackedMap out(packed);
    constexpr int64_t minute = 60'000;
    out["day"].WriteInt(player.day);
    // Marks a role that was online, for WasCutOff at the next start. Full minutes keep the packed
    // data, and so its mark, the same between rounds: 125,000 becomes 120,000. With the exact
    // time, each round would write the file again.
    if (player.client) out["plays at"].WriteInt(player.world.Now() / minute * minute);
    out["account"].WriteText(player.account);
    out["name"].WriteText(player.name);
    out["slot"].WriteInt(player.slot);
    out["guid"].WriteInt(player.guid);
    out["role key"].WriteInt(player.Get(prop::RoleKey));
    if (const Player::Stay stay = player.Home(); stay.scene) {
      PackedMap home(out, "home");
      home["scene"].WriteInt(stay.scene);
      MsgWriter& at = home["at"];
      at.WriteArraySize(3);
      for (float part : {stay.at.x, stay.at.y, stay.at.z}) at.WriteDouble(part);
      home["orient"].WriteDouble(stay.orient);
    }
    Save(player, out);
    PackedMap views(out, "views");
    for (auto& [number, view] : player.Views()) {
      const std::string name = std::to_string(number);
      PackedMap saved(views, name);
      Save(*view, saved);
      if (view->Items().empty()) continue;
      MsgWriter& things = saved["things"];
      things.WriteArraySize(view->Items().size());
      for (auto& [slot, item] : view->Items()) {
        PackedMap thing(things);
        thing["slot"].WriteInt(slot);
        thing["config"].WriteInt(item->configId);
        Save(*item, thing);
      }
    }
    SaveUndeclared(player, "views", views);
    PackedMap states(out, "states");
    player.SaveStates(states);
  }
  return packed.data;
}

void RestoreView(View& view, const SavedJson& saved, const std::string& whose) {
  Restore(view, saved, whose);
  for (const SavedJson& thing : In(saved, "things"))
    Part(whose, [&] {
      const int config = thing.at("config"), slot = thing.at("slot");
      Restore(*view.Restore(slot, config), thing, whose);
    });
}

Ref<Player> RestoreRole(World& world, const SavedJson& saved) {
  const std::string name = saved.at("name");
  // Checked before anything is created: a second file for the same role goes the way of a damaged
  // one in `read`.
  if (world.accounts.AllRoles().contains(name) || world.accounts.WithGuid(saved.at("guid")))
    throw std::runtime_error("there is another role with that name or guid: " + name);
  Ref<Player> player =
      New<Player>(world, saved.at("account"), name, saved.at("slot"), saved.at("guid"), saved.at("role key"));
  Restore(*player, saved, name);
  if (saved.contains("day")) player->day = saved.at("day");
  if (saved.contains("home"))
    Part(name, [&] {
      const SavedJson& home = saved.at("home");
      const SavedJson& at = home.at("at");
      if (const SceneRow& row = world.Row(home.at("scene")); !row.IsVisited() && !row.isCross)
        player->SetHome({home.at("scene"), Vec3(at.at(0), at.at(1), at.at(2)), home.at("orient")});
    });
  for (auto& [number, view] : In(saved, "views").items())
    Part(name, [&] {
      if (world.tables.views.contains(ParseInt(number))) RestoreView(player->Bag(ParseInt(number)), view, name);
      else player->undeclared["views"][number] = Packed(view);
    });
  for (auto& [state, json] : In(saved, "states").items()) player->RestoreState(state, Packed(json));
  if (saved.contains("plays at")) WasCutOff(*player, saved.at("plays at"));
  // Registered last, so a role that throws above isn't found by name or guid when its copy is
  // tried.
  world.accounts.Restore(player);
  // world.json may be missing or older than the roles. If it says 10 and a role has 12, the next
  // new guid must come after 12.
  world.lastGuid = std::max(world.lastGuid, player->guid);
  return player;
}

// ---- the world

std::string Packed(const World& world) {
  MsgWriter packed;
  {
    PackedMap out(packed);
    out["last guid"].WriteInt(world.lastGuid);
    out["first day"].WriteInt(world.firstDay);
    out["day"].WriteInt(world.day);
    out["doubted day"].WriteInt(world.doubted);
    // In hours, so that the passing time changes the file at most once an hour.
    out["hour"].WriteInt(world.Now() / LengthOfHour);
    PackedMap states(out, "states");
    world.SaveStates(states);
  }
  return packed.data;
}

std::string Packed(const Accounts& accounts) {
  MsgWriter packed;
  {
    PackedMap digests(packed);
    accounts.Save(digests);
  }
  return packed.data;
}

void RestoreWorld(World& world, const SavedJson& saved) {
  world.lastGuid = saved.at("last guid");
  world.day = saved.at("day");
  world.doubted = saved.value("doubted day", int64_t(0));
  world.savedAt = saved.value("hour", int64_t(0)) * LengthOfHour;
  // older files have the time
  world.firstDay =
      saved.contains("first day") ? int64_t(saved["first day"]) : world.Local(saved.at("opened")) / LengthOfDay;
  for (auto& [name, state] : In(saved, "states").items()) world.RestoreState(name, Packed(state));
}

// ---- files

std::string AccountIn(std::string_view damaged) {  // the account stands near the beginning
  // With the space after the colon, as dump writes it with an indent. The file can't be parsed, so
  // it is searched as plain text.
  constexpr std::string_view before = "\"account\": \"";
  const size_t at = damaged.find(before);
  if (at == damaged.npos) return "";
  damaged.remove_prefix(at + before.size());
  return std::string(damaged.substr(0, damaged.find('"')));
}

// False for copies that somebody has made by hand, such as "5000000001_old.json".
bool IsOfRole(std::string_view name) {
  return name.ends_with(".json") && ToNumber<int64_t>(name.substr(0, name.size() - 5));
}
std::string FileOf(const Player& role) { return "roles/" + std::to_string(role.guid) + ".json"; }

// The files depend on each other: one player has sold an item, and another has it. So all new texts are first written
// into this one file. If the server is interrupted, the next start finds it and finishes the work.
constexpr const char* AccountsFile = "accounts.json";
constexpr const char* Unfinished = "/unfinished.json";
constexpr const char* Before = ".before";  // copies of the files as they were before the latest write

void KeepCopy(const std::string& file) {  // hard links are enough, because a file is always replaced as a whole
  std::error_code without;
  // Creating a link fails if its name is taken, so the older copy goes first. Errors are ignored:
  // a new role has no file to copy yet.
  std::filesystem::remove(file + Before, without);
  std::filesystem::create_hard_link(file, file + Before, without);
}

void Finish(const std::string& folder, const std::map<std::string, std::string>& texts) {
  // Can be repeated from the start after an interruption, because the file with all texts is
  // deleted last.
  for (auto& [name, text] : texts) {
    const std::string file = folder + "/" + name;
    if (!text.empty()) {
      KeepCopy(file);
      Files::Write(file, text, Files::Access::Owner);
    } else {  // the role was deleted
      for (const char* copy : {"", Before}) Files::Delete(file + copy);
    }
  }
  Files::Delete(folder + Unfinished);
}
// Returns false if it must be tried again.
bool Write(const std::string& folder, const std::map<std::string, std::string>& packed) {
  try {
    // All texts are ready before the first file is touched, so a failure while converting leaves
    // the folder as it was.
    std::map<std::string, std::string> texts;
    for (auto& [name, changed] : packed)
      texts[name] = changed.empty() ? ""
          : name == AccountsFile    ? TextOf<SavedJson>(changed)  // thousands of keys, which are sorted already
                                    : TextOf(changed);
    if (!Files::FolderExists(folder)) throw std::runtime_error(folder + " was deleted");
    Files::Write(folder + Unfinished, SavedJson(texts).dump(), Files::Access::Owner);
    Finish(folder, texts);
    return true;
  } catch (const std::exception& error) {
    LogError(std::string("sandbox: not saved: ") + error.what());
    return false;
  }
}
}  // namespace

// The order counts: RestoreWorld sets lastGuid, and only then may RestoreRole raise it. The hooks
// for saving are set at the end, when all roles are there.
Saves::Saves(World& world, std::string folder) : world_(world), folder_(std::move(folder)) {
  // Throws if the tables lack something that all roles have. No file may be set aside for that.
  for (auto& [roleKey, row] : world.tables.roles) New<Player>(world, "", "", 0, 0, roleKey);
  // The texts of an interrupted write, by file. On a full disk they can't replace the files yet, but they still count.
  std::map<std::string, std::string> unfinished;
  if (Files::Exists(folder_ + Unfinished))
    Guarded([&] {
      // If the text is cut off, parse throws while `unfinished` is still empty, and the files
      // themselves count. If Finish throws, the texts stay in it and are read in place of the
      // files.
      unfinished = SavedJson::parse(Files::Read(folder_ + Unfinished)).get<std::map<std::string, std::string>>();
      Finish(folder_, unfinished);
      unfinished.clear();
    });
  auto parse = [&](const std::string& name) {  // on another thread
    const auto its = unfinished.find(name);
    return std::async(
        std::launch::async, [file = folder_ + "/" + name, text = its == unfinished.end() ? "" : its->second] {
      return SavedJson::parse(text.empty() ? Files::Read(file) : text);
    });
  };
  // Returns false if all of it is lost.
  auto read = [&](const std::string& name, std::future<SavedJson> saved, auto restore) {
    const std::string file = folder_ + "/" + name;
    if (!Files::Exists(file) && !unfinished.contains(name)) return true;
    try {
      restore(saved.get(), false);
      return true;
    } catch (const FileError&) {
      throw;  // the file may be whole, but belong to another user
    } catch (const std::exception& error) { LogError("sandbox: " + file + " cannot be read: " + error.what()); }
    bool isRead = false;
    if (Files::Exists(file + Before))
      Guarded([&] {
        restore(SavedJson::parse(Files::Read(file + Before)), true);
        isRead = true;
      });
    Guarded([&] { Files::Move(file, file + ".unread"); });
    std::error_code without;
    // Makes the copy the current file, so that the next start can read it, too.
    if (isRead) std::filesystem::create_hard_link(file + Before, file, without);
    return isRead;
  };
  read("world.json", parse("world.json"), [&](const SavedJson& saved, bool) { RestoreWorld(world_, saved); });
  read(AccountsFile, parse(AccountsFile), [&](const SavedJson& saved, bool) {
    for (auto& [account, digest] : saved.items()) world_.accounts.Restore(account, digest.template get<std::string>());
  });

  constexpr size_t ahead = 8;
  Files::MakeFolders(folder_ + "/roles");
  std::vector<std::string> files;
  for (const std::string& name : Files::List(folder_ + "/roles"))
    if (IsOfRole(name) && !unfinished.contains("roles/" + name)) files.push_back("roles/" + name);
  for (auto& [name, text] : unfinished)
    if (text.empty()) kept_[name] = {};  // the role was deleted; Begin deletes its file
    else if (name.starts_with("roles/")) files.push_back(name);
  std::deque<std::future<SavedJson>> parsed;
  // The front of `parsed` belongs to files[i]. At the start, files 0 to 7 are parsed; when 0 is
  // done, 8 is added, so at most eight are parsed ahead while this thread restores.
  for (size_t i = 0; i < files.size(); ++i) {
    while (parsed.size() < ahead && i + parsed.size() < files.size()) parsed.push_back(parse(files[i + parsed.size()]));
    const bool isRead = read(files[i], std::move(parsed.front()), [&](const SavedJson& saved, bool isCopy) {
      // The role will be saved under the name that its guid gives. Under another name, the old
      // file would stay and be read again at each start.
      if (files[i] != "roles/" + std::to_string(saved.at("guid").get<int64_t>()) + ".json")
        throw std::runtime_error("it names another role");
      Ref<Player> role = RestoreRole(world_, saved);
      // Only a role from its own file gets its edits noted, so that Begin can pass over it while
      // it is unchanged. Others are written anew.
      if (isCopy) SetBack(*role);
      else if (!unfinished.contains(files[i])) kept_[files[i]].edits = role->edits;
    });
    if (!isRead) Guarded([&] { RoleLost(world_, AccountIn(Files::Read(folder_ + "/" + files[i] + ".unread"))); });
    parsed.pop_front();
  }
  world_.saveFirst = [this](Player& role) { Keep(role); };
  world_.saveNow = [this] { return SaveNow(); };
  BeginEvery(5);
}

Saves::~Saves() { SaveNow(); }

bool Saves::SaveNow() {
  // Finishes the round under way and waits for its write, because Begin would otherwise return at
  // once and the latest changes would be left out.
  GoOn(due_.size());
  if (writing_.valid()) writing_.wait();
  Begin();
  GoOn(due_.size());
  // Without changes GoOn starts no write, which counts as success.
  const bool isWritten = !writing_.valid() || writing_.get();
  TellHow(isWritten);
  return isWritten;
}

void Saves::BeginEvery(double seconds) {
  world_.After(seconds, {&world_, [=, this] {
    // The next turn is planned first, so an exception in this one doesn't end the series.
    BeginEvery(seconds);
    Begin();
    GoOn(AtOnce);
  }});
}

void Saves::Begin() {
  if (isUnderWay_) return;
  if (writing_.valid()) {
    if (writing_.wait_for(std::chrono::seconds(0)) == std::future_status::timeout) return;
    TellHow(writing_.get());
  }
  isUnderWay_ = true;
  ++round_;
  Keep("world.json", Packed(world_));
  Keep(AccountsFile, Packed(world_.accounts));
  for (auto& [name, role] : world_.accounts.AllRoles()) {
    Kept& kept = kept_[FileOf(*role)];
    kept.round = round_;
    // players who are online change all the time; they are saved once more after they leave
    const int64_t edits = role->client ? Kept::Unknown : role->edits;
    if (std::exchange(kept.edits, edits) == edits && !role->client) continue;
    role->awaitsSave = true;
    due_.push_back(role);
  }
  // Each file kept in this round has its number, also the two for the world and the accounts,
  // because Keep ran before. The empty text makes Finish delete the file.
  std::erase_if(kept_, [&](auto& entry) {
    const bool isGone = entry.second.round != round_;  // the role was deleted
    if (isGone) changed_[entry.first] = "";
    return isGone;
  });
}

// Tells players that their changes aren't saved, once a minute, and when saving works again.
void Saves::TellHow(bool isWritten) {
  constexpr int64_t pause = 60'000;
  // The empty entries have no mark, so Keep takes the same data for changed. The file of a deleted
  // role gets an entry again, too, which Begin finds without a role and deletes.
  if (!isWritten)
    for (const std::string& file : written_) kept_[file] = {};  // write them again
  if (isWritten ? failedAt_ == 0 : failedAt_ != 0 && RealNow() - failedAt_ < pause) return;
  failedAt_ = isWritten ? 0 : RealNow();
  for (const Ref<Player>& p : world_.accounts.Playing()) p->Notice(isWritten ? "saved_again" : "not_saved");
}

void Saves::Keep(const std::string& file, std::string packed) {
  Kept& kept = kept_[file];
  kept.round = round_;
  const size_t mark = std::hash<std::string>()(packed);
  // The mark is noted before the data is written, which works because TellHow clears it if the
  // write fails.
  if (std::exchange(kept.mark, mark) != mark) changed_[file] = std::move(packed);
}

void Saves::Keep(const Player& role) { Keep(FileOf(role), Packed(role)); }

void Saves::GoOn(size_t roles) {
  if (!isUnderWay_) return;
  for (; roles > 0 && !due_.empty(); --roles) {
    // A role whose flag is off was packed already, before a change, and must not be packed again
    // with its newer state.
    if (std::exchange(due_.back()->awaitsSave, false)) Keep(*due_.back());
    due_.pop_back();
  }
  if (!due_.empty()) return world_.After(0, {&world_, [this] { GoOn(AtOnce); }});
  isUnderWay_ = false;
  written_.clear();
  for (auto& [file, packed] : changed_) written_.push_back(file);
  if (changed_.empty()) return;
  try {
    // `changed_` is emptied for the next round, and `written_` keeps the names in case the write
    // fails.
    writing_ = std::async(std::launch::async,
        [folder = folder_, changed = std::exchange(changed_, {})] { return Write(folder, changed); });
  } catch (const std::system_error& error) {  // the machine has no thread left
    LogError(std::string("sandbox: not saved: ") + error.what());
    // A deferred result isn't a timeout for wait_for, so the next Begin takes the false and
    // TellHow has the files written again.
    writing_ = std::async(std::launch::deferred, [] { return false; });
  }
}

std::string SavedThing(const ServerObject& thing) {
  MsgWriter packed;
  {
    PackedMap saved(packed);
    Save(thing, saved);
  }
  return TextOf(packed.data, -1);
}
// Text that isn't JSON throws to the caller; a single bad property or record is only logged and
// left out.
void RestoreThing(ServerObject& thing, const std::string& saved) { Restore(thing, SavedJson::parse(saved), "a thing"); }

}  // namespace sandbox
