/*
 * Reads figures.json into a FigureList, and reports what it can't read as a ContentError. Read
 * hands the controllers to ReadFigure, which needs them to choose a figure's default controller.
 * Text later turns a figure back into one line.
 */
#include "packer/models/figure_list.h"

#include <nlohmann/json.hpp>

using FigureJson = nlohmann::ordered_json;

static std::vector<std::string> Words(const std::string& text) {
  std::vector<std::string> words;
  for (std::string_view word : Split(text, ' '))
    if (!word.empty()) words.emplace_back(word);
  return words;
}

// Reads a model such as "villager_aunt head_ponytail does villager". Without "does", its controller has the model's own
// name, if there is one.
static FigureList::Figure ReadFigure(const std::string& name, const FigureJson& from, const FigureJson& controllers) {
  FigureList::Figure figure{name, {}, controllers.contains(name) ? name : "", {}};
  if (from.is_object()) {
    for (auto& [part, file] : from.items()) figure.parts.push_back({part, file});
    return figure;
  }
  figure.files = Words(from);
  // From "a b does c", `files` keeps a and b, and c becomes the controller. The words are cut off
  // last, since `does` points into them.
  auto does = std::ranges::find(figure.files, "does");
  if (does + 1 < figure.files.end()) figure.controller = does[1];
  figure.files.erase(does, figure.files.end());
  if (figure.files.empty()) throw ContentError(FigureList::file, 0, name + " has no files");
  return figure;
}

FigureList FigureList::Read(std::string_view text) {
  try {
    const FigureJson json = FigureJson::parse(text);
    // Each section must be there, even if it is empty: `at` throws for a missing key, which ends
    // below as a ContentError without a line.
    const FigureJson& controllers = json.at("controllers");
    FigureList list;
    auto read = [&](const char* kind, std::vector<Figure>& figures) {
      for (auto& [name, from] : json.at(kind).items()) figures.push_back(ReadFigure(name, from, controllers));
    };
    read("models", list.models);
    read("worn", list.worn);
    read("skeletons", list.skeletons);
    for (auto& [name, does] : controllers.items()) {
      std::vector<std::string> words = Words(does);
      if (words.size() != 2) throw ContentError(file, 0, "controller " + name + " needs a graph and a file with clips");
      list.controllers.push_back({name, words[0], words[1]});
    }
    for (auto& [stem, owners] : json.at("skills").items()) list.skillOwners[stem] = Words(owners);
    for (auto& [stem, clips] : json.at("events").items())
      for (auto& [clip, events] : clips.items())
        for (const FigureJson& event : events)  // [seconds, function, value]
          list.events[stem][clip].push_back({.name = event.at(1), .time = event.at(0), .value = event.at(2)});
    for (auto& [stem, clips] : json.at("travels").items())
      for (auto& [clip, speed] : clips.items()) list.travels[stem][clip] = speed;
    return list;
  } catch (const FigureJson::parse_error& error) {
    // Parse errors are caught before `exception`, their base class, because they also know the
    // place in the text.
    throw MistakeInJson(file, text, error.byte, error.what());
  } catch (const FigureJson::exception& error) { throw ContentError(file, 0, error.what()); }
}

std::string FigureList::Figure::Text() const {
  // Contains every field, because the functions that make the bundles hold a copy of the figure. A
  // change in a field left out here would not change the key.
  std::string text = name + " " + controller;
  for (auto& each : files) text += " " + each;
  for (auto& [part, each] : parts) text += " " + part + ":" + each;
  return text;
}
