/*
 * Loads the tables, place layouts and refused names of a content folder into memory, all in the
 * constructor. Properties and records are collected first and declared as a whole, because the
 * size checks build their messages from the finished declarations. Scenes then pull in the places
 * they name. Tables read with ReadAllRows must be complete for the server to start, while those
 * read with ReadRows can lose a faulty line.
 */
#include "sandbox/world/tables.h"

#include <algorithm>

#include "base/log.h"
#include "base/text.h"
#include "platform/device/files.h"
#include "records/rows.h"
#include "sandbox/world/rows.h"

namespace sandbox {

static uint8_t TypeNamed(std::string_view name) {
  static const std::map<std::string_view, uint8_t> types{{"byte", SC_TYPE_BYTE}, {"short", SC_TYPE_WORD},
      {"int", SC_TYPE_DWORD}, {"long", SC_TYPE_QWORD}, {"float", SC_TYPE_FLOAT}, {"double", SC_TYPE_DOUBLE},
      {"string", SC_TYPE_STRING}, {"object", SC_TYPE_OBJECT}};
  auto type = types.find(name);
  // Thrown while a property or record is being declared, so a misspelt type keeps the server from
  // starting.
  if (type == types.end()) throw std::runtime_error("no values of type " + std::string(name));
  return type->second;
}

static bool IsOwned(std::string_view& text) {  // removes the + from `text`, because clients don't know it
  const bool isOwned = text.ends_with('+');
  if (isOwned) text.remove_suffix(1);
  return isOwned;
}

// Clients ignore a longer table, and then can't read any other message.
static void CheckSize(const char* table, const NetSender& message) {
  // Only logs, so loading goes on with the table as it is.
  if (message.Bytes().size() > MaxBody)
    LogError(Format(
        "content/sandbox/{0}: {1} bytes, and a client reads {2}", {table, int(message.Bytes().size()), int(MaxBody)}));
}

// The persons of story/NAME walk on the ground of NAME.
static Place ReadPlace(const std::string& folder, const std::string& name) {
  constexpr std::string_view story = "story/";
  const std::string path = folder + name;
  Place place;
  try {
    place = Place::Read(ReadFile(path + ".json"));
  } catch (const std::exception& error) { throw std::runtime_error(path + ".json: " + error.what()); }
  if (const std::string walked = path + ".pbm"; Files::Exists(walked)) place.paths = Paths::Read(Files::Read(walked));
  // "story/forest" reads forest as well and takes over its ground and paths, even if the story has
  // a .pbm of its own. Everything else stays as story/forest.json has it.
  if (name.starts_with(story)) {
    Place itself = ReadPlace(folder, name.substr(story.size()));
    place.onGround = std::move(itself.onGround);
    place.paths = std::move(itself.paths);
  }
  return place;
}

Tables::Tables(const std::string& content) {
  const std::string folder = content + "/sandbox";
  auto seen = [&](const TextRow& row) {
    if (row.Text("seen by") == "all") seenByAll.emplace(row.Text("name"));
  };

  std::vector<QXPropertyEntry> properties;
  OnceOnly propertyNames, recordNames, viewNumbers, sceneIds, npcNames;
  ReadAllRows(folder, "properties", [&](const TextRow& row) {
    propertyNames.Add(row.Text("name"), row);
    std::string_view type = row.Text("type");
    // IsOwned also cuts the + off `type`, so it has to run before TypeNamed, which knows "int" but
    // not "int+".
    if (IsOwned(type)) owned.emplace(row.Text("name"));
    properties.push_back({std::string(row.Text("name")), TypeNamed(type)});
    seen(row);
  });
  names.DeclareProperties(std::move(properties));

  std::vector<QXRecordTableEntry> records;
  ReadAllRows(folder, "records", [&](const TextRow& row) {
    recordNames.Add(row.Text("name"), row);
    QXRecordTableEntry record{std::string(row.Text("name")), {}};
    // This `names` hides the member of the same name: inside this lambda it is the list of columns
    // of one record.
    std::vector<std::string>& names = columns[record.RecordName];
    for (std::string_view column : Split(row.Text("columns"), ',')) {
      // The size before the column is added is its number, counted from 0: in "int id,long gold+"
      // the second column is noted as 1. The + is gone before the name is stored.
      if (IsOwned(column)) ownedColumns[record.RecordName].insert(int(names.size()));
      names.emplace_back(Trim(column));
      // The type is the first word of the trimmed text. With the blank after a comma left in, the
      // first part would be empty.
      record.ColumnTypes.push_back(TypeNamed(Split(names.back(), ' ').front()));
    }
    // otherwise client and server would read different columns
    if (const std::string mistake = record_columns::Mistake(record.RecordName, names); !mistake.empty())
      throw std::runtime_error(mistake);
    records.push_back(std::move(record));
    seen(row);
  });
  names.DeclareRecords(std::move(records));
  CheckSize("properties.tsv", ServerMessages(names).PropertyTable());
  CheckSize("records.tsv", ServerMessages(names).RecordTable());

  ReadAllRows(folder, "views", [&](const TextRow& row) {
    viewNumbers.Add(row.Text("view"), row);
    views[row.Int("view")] = row.Int("capacity");
  });

  ReadRows(folder, "scenes", [&](const TextRow& row) {
    sceneIds.Add(row.Text("id"), row);
    SceneRow scene{
        .id = row.Int("id"), .place = std::string(row.Text("place")), .spawn = std::string(row.Text("spawn"))};
    scene.properties = row.Pairs("properties");
    scene.lives = row.Pairs("lives");
    scene.isCross = row.Text("kind").starts_with("cross");
    // "cross instance" sets both isCross and Instance. A kind with neither ending stays World, so
    // "cross" alone is a shared scene on the second port.
    if (row.Text("kind").ends_with("instance")) scene.kind = SceneRow::Instance;
    if (row.Text("kind").ends_with("ground")) scene.kind = SceneRow::Ground;
    // Scenes with the same place share one layout, read for the first of them. If reading throws,
    // no empty place is left behind, since the right side runs before the entry is made, and the
    // scene isn't added either.
    if (!places.contains(scene.place)) places[scene.place] = ReadPlace(content + "/places/", scene.place);
    scenes[scene.id] = std::move(scene);
  });

  ReadRows(folder, "npcs", [&](const TextRow& row) {
    npcNames.Add(row.Text("name"), row);
    npcs[std::string(row.Text("name"))] = {row.Int("config"), row.Real("speed"), std::string(row.Text("opens")),
        row.Int("level"), row.Pairs("properties")};
  });

  ReadRows(folder, "roles", [&](const TextRow& row) {
    const auto properties = row.Pairs("properties");  // read first, so that a faulty line adds nothing to the role
    // Lines with the same role key add up, so a role can be spread over several lines. Those
    // marked "all" go to everyRole instead.
    RoleRow& role = row.Text("role key") == "all" ? everyRole : roles[row.Int("role key")];
    role.properties.insert(role.properties.end(), properties.begin(), properties.end());
    for (auto& [config, amount] : row.Pairs("things")) role.things.emplace_back(ParseInt(config), ParseInt(amount, 1));
    if (!row.Text("heads").empty())
      for (std::string_view head : Split(row.Text("heads"), ',')) role.heads.push_back(ParseInt(Trim(head)));
  });

  ReadRows(folder, "refused_names", [&](const TextRow& row) { refusedNames_.insert(LowerCase(row.Text("name"))); });
  for (const std::string& file : Files::List(content + "/texts")) {
    const std::string texts = ReadFile(content + "/texts/" + file);
    // The key is what stands before the first tab; a line without a tab counts as a key as a
    // whole.
    for (std::string_view line : Split(texts, '\n')) textKeys_.emplace(line.substr(0, line.find('\t')));
  }

  ReadRows(folder, "auction_lots", [&](const TextRow& row) {
    auctionLots.push_back({.thing = row.Int("thing"), .count = row.Int("count", 1), .lowest = row.Int("lowest")});
  });
}

bool Tables::IsRefused(std::string_view name) const {
  // Refused names match in any case, because both sides are put in small letters. Keys of texts
  // must match exactly.
  return refusedNames_.contains(LowerCase(name)) || textKeys_.contains(name);
}

}  // namespace sandbox
