/*
 * Walks from the player's scene over the objects shown in it to his own containers and their
 * items. One Add writes the properties of an object and passes its records to the other, which
 * writes a line for each row. Sorting tears neighbours apart, so every line begins with the full
 * path of what it belongs to.
 */
#include <algorithm>

#include "sandbox/answers/answers.h"
#include "sandbox/answers/tasks/quests.h"

namespace sandbox {

// Lists everything that a player's client should know now, one line each, sorted. Tests compare the list with what the
// client really knows.

using Lines = std::vector<std::string>;

// A row with the values 5 and 7 at index 0 becomes "NAME 0: 5 7". Without rows there is no line.
static void Add(Lines& lines, const std::string& record, const std::vector<RecordRow>& rows) {
  for (size_t i = 0; i < rows.size(); ++i) {
    std::string line = record + " " + std::to_string(i) + ":";
    for (const Variant& value : rows[i]) line += " " + value.ToString();
    lines.push_back(std::move(line));
  }
}
static void Add(Lines& lines, const std::string& what, const ServerObject& object, ServerObject::Audience audience) {
  for (auto& [name, value] : object.Properties(audience))
    lines.push_back(what + " " + std::string(name) + "=" + value.ToString());
  // The owner gets all records, others only those that the tables mark as seen by all. Properties
  // are already chosen by audience above.
  for (auto& [name, rows] : object.AllRecords())
    if (audience == ServerObject::Owner || object.world.tables.seenByAll.contains(name))
      Add(lines, what + " " + name, rows);
}

ANSWERS {
  Word("state: lists everything that the player's client should know", [](Player& p, Args) {
    Lines lines;
    Ref<Scene> scene = p.scene.Get();
    if (!scene) return std::string("not in the world");
    // Until the client has loaded the scene, a list would name things that it can't know yet.
    if (!p.IsShown()) return std::string("the client loads the scene");
    lines.push_back("scene " + std::to_string(scene->row.id));
    Add(lines, "scene", *scene, ServerObject::Owner);
    // Depends on this player's quests. The key is a configId, so objects that share one get the
    // same marks.
    const auto marks = Quests(p).MarksOfPeople();
    for (auto& object : scene->Objects()) {
      // Only the player's own object is listed with what its owner may see.
      const bool isSelf = object.get() == &p;
      if (!object->IsShown()) continue;
      const std::string name = "object " + std::to_string(object->id);
      lines.push_back(name + " " + std::to_string(object->configId));
      Add(lines, name, *object, isSelf ? ServerObject::Owner : ServerObject::Others);
      if (auto its = marks.find(object->configId); its != marks.end()) {
        Add(lines, name + " TaskCanAccept", its->second.gives);
        Add(lines, name + " TaskCanSubmit", its->second.takes);
      }
    }
    for (auto& [id, view] : p.Views()) {
      const std::string name = "view " + std::to_string(id);
      lines.push_back(name + " " + std::to_string(view->capacity));
      Add(lines, name, *view, ServerObject::Owner);
      for (auto& [slot, item] : view->Items()) {
        lines.push_back(name + "/" + std::to_string(slot) + " " + std::to_string(item->configId));
        Add(lines, name + "/" + std::to_string(slot), *item, ServerObject::Owner);
      }
    }
    // Makes the result independent of the order in which the containers were walked. It is the
    // order of text, so "view 10" comes before "view 2".
    std::ranges::sort(lines);
    std::string all;
    for (const std::string& line : lines) all += (all.empty() ? "" : "\n") + line;
    return all;
  });
}

}  // namespace sandbox
