/*
 * Replaces the people_of tags in a document by XML for the people of a layout. WithPeople copies
 * the text around the tags, and PeopleOf reads the layout of the named place and looks up each
 * person's number by name in the npcs.tsv tables. People without a number are left out.
 */
#include "packer/documents/people_of.h"

#include <map>
#include <nlohmann/json.hpp>

#include "base/math.h"
#include "base/text.h"
#include "core/config/table_text.h"

static std::map<std::string, std::string> NumbersOfPeople(NewBundle& bundle) {  // by their names in layouts
  // If a name occurs twice, emplace keeps the first number.
  std::map<std::string, std::string> numbers;
  for (const std::string& file : bundle.Files("sandbox", "/npcs.tsv")) {
    const std::string text = bundle.Read(file);
    const TableText rows(text);
    for (const TableText::Line& line : rows.Lines())
      if (line.cells.size() > 1) numbers.emplace(line.cells[0], line.cells[1]);
  }
  return numbers;
}

// In layouts, z points south. In rules, z points north, and angles are radians from east.
static std::string PeopleOf(std::string_view place, NewBundle& bundle) {
  std::string people;
  for (const std::string& file : bundle.Files("places", "/" + std::string(place) + ".json")) {
    const auto layout = nlohmann::json::parse(bundle.Read(file), nullptr, false);
    if (!layout.is_object()) continue;  // the maker of the place reports the mistake
    const auto numbers = NumbersOfPeople(bundle);
    // Raised before use, so the first ID is 101. People who are left out don't take one.
    int id = 100;
    for (auto& person : layout.at("people")) {
      auto number = numbers.find(person.at("name").get<std::string>());
      if (number == numbers.end()) continue;
      // With a layout size of 100, a z of 30 becomes 70. A turn of 90 degrees becomes 0, and 180
      // becomes about 1.57.
      const auto& at = person.at("at");
      people += Format(
          "<exe_create_npc ID=\"{0}\" x=\"{1}\" y=\"{2}\" z=\"{3}\" o=\"{4}\"><object_define_configid config=\"{5}\" "
          "/></exe_create_npc>\n",
          {++id, at[0].get<double>(), at[1].get<double>(), layout.at("size").get<double>() - at[2].get<double>(),
              double(glm::radians(person.at("turn").get<float>() - 90)), number->second});
    }
  }
  return people;
}

std::string WithPeople(const std::string& document, NewBundle& bundle) {
  constexpr std::string_view begin = "<people_of place=\"", end = "\" />";
  std::string whole;
  size_t at = 0;
  for (size_t from; (from = document.find(begin, at)) != document.npos;) {
    const size_t name = from + begin.size(), close = document.find(end, name);
    // Without its end, the tag and everything after it are copied unchanged.
    if (close == document.npos) break;
    whole += document.substr(at, from - at) + PeopleOf(std::string_view(document).substr(name, close - name), bundle);
    at = close + end.size();
  }
  return whole + document.substr(at);
}
