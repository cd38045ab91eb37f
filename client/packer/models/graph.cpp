/*
 * Parses the text of a graph line by line into a ControllerData and checks the names in it. Lines
 * without an indent declare parameters, layers, states and groups; indented lines add transitions
 * to what was declared last. The list from_ links the two: it holds the names of the current
 * states, or nothing after a "from" line, when transitions go to the last group. Groups are merged
 * into their states after the last line, because they may name states that follow later, and the
 * check comes after that. A reader serves for one text, as its result is moved out.
 */
#include "packer/models/graph.h"

#include "base/variant.h"

namespace {
using Controller = AnimatorController;

class GraphReader {
 public:
  GraphReader(const std::string& file) : file_(file) {}

  ControllerData Read(std::string_view text) {
    for (std::string_view line : Split(text, '\n')) {
      ++line_;
      // Without a '#', find returns npos and substr keeps the whole line.
      line = line.substr(0, line.find('#'));
      std::vector<std::string> words;
      for (std::string_view word : Split(Trim(line), ' '))
        if (!word.empty()) words.emplace_back(word);
      if (words.empty()) continue;
      // Only the words were trimmed, so the line still has its indent. It can't be empty here,
      // because it has at least one word.
      if (line.front() == ' ') ReadWay(words);
      else ReadLine(words);
    }
    // This comes first so that the transitions of groups are checked too.
    AddGeneralWays();
    Check();
    return std::move(graph_);
  }

 private:
  [[noreturn]] void Fail(const std::string& sentence) const { throw ContentError(file_, line_, sentence); }

  void ReadLine(const std::vector<std::string>& words) {
    const std::string& first = words[0];
    if (first == "flags") return AddParameters(words, ParameterKind::Flag);
    if (first == "triggers") return AddParameters(words, ParameterKind::Trigger);
    if (first == "numbers") return AddParameters(words, ParameterKind::Number);
    // Layers and "from" lines leave this empty, while states and skills fill it again. Parameter
    // lines have returned above, so they don't change it.
    from_.clear();
    if (first == "layer") {
      if (words.size() < 2) Fail("a layer needs a name");
      graph_.layers.push_back({.name = words[1], .adds = words.size() > 2 && words[2] == "adds"});
      return;
    }
    if (graph_.layers.empty()) Fail("\"" + first + "\" must come after the first layer");
    if (first == "skills") return AddSkills();
    // The layer is kept as an index, because the list of layers may grow and move. The line is
    // kept for mistakes that are only found at the end.
    if (first == "from") general_.push_back({graph_.layers.size() - 1, line_, {words.begin() + 1, words.end()}, {}});
    else AddState(words);
  }

  void AddParameters(const std::vector<std::string>& words, ParameterKind kind) {
    for (size_t i = 1; i < words.size(); ++i) {
      // "skill_speed=1" gives a number that starts at 1; a name alone starts at 0.
      auto parts = Split(words[i], '=');
      float value = parts.size() > 1 ? float(ParseDouble(parts[1])) : 0.0f;
      graph_.parameters.push_back({.name = std::string(parts[0]), .kind = kind, .value = value});
    }
  }

  void AddState(const std::vector<std::string>& words) {
    // The clip has the name of the state unless "clip=" says otherwise. "clip=none" leaves it
    // empty, so that no clip is looked up for it.
    Controller::State state{.name = words[0], .clip = words[0]};
    for (size_t i = 1; i < words.size(); ++i) {
      auto parts = Split(words[i], '=');
      std::string value(parts.back());
      if (parts[0] == "clip") state.clip = value == "none" ? "" : value;
      else if (parts[0] == "speed") state.speed = value;
      else if (parts[0] == "does") state.behaviours.push_back(value);
      else Fail("a state has no \"" + words[i] + "\"");
    }
    graph_.layers.back().states.push_back(state);
    from_ = {state.name};
  }

  void AddSkills() {
    // Makes 8 * 5 = 40 states and puts them all into from_, so the transitions below go to each.
    // The clip names must match those of MovementMaker::PlanPlaceholders.
    for (int skill = 0; skill < 8; ++skill)
      for (int action = 0; action < 5; ++action) {
        std::string name = Format("Skill_{0}.Action_{1}", {skill, action});
        graph_.layers.back().states.push_back(
            {.name = name, .clip = Format("dummy_skill{0}_action{1}", {skill, action}), .speed = "skill_speed"});
        from_.push_back(name);
      }
  }

  void ReadWay(const std::vector<std::string>& words) {
    if (words[0] != "to" || words.size() < 2) Fail("write a transition as: to STATE when FLAG");
    if (from_.empty() && general_.empty()) Fail("put this transition below a state");
    Controller::Way way{.to = words[1]};
    // "to run when run !mount in 0.2" gives two conditions, run set and mount not set, and a blend
    // of 0.2 s. "when" is skipped, and any word without a meaning of its own is taken for a
    // parameter, which Check must then find. That includes "at" or "in" as the last word.
    for (size_t i = 2; i < words.size(); ++i) {
      const std::string& word = words[i];
      const bool last = i + 1 == words.size();
      if (word == "when") continue;
      if (word == "at" && !last && words[i + 1] == "end") {
        way.atEnd = true;
        ++i;
      } else if (word == "in" && !last) way.seconds = float(ParseDouble(words[++i]));
      else way.when.push_back({.parameter = word.substr(word[0] == '!'), .set = word[0] != '!'});
    }
    if (from_.empty()) return general_.back().ways.push_back(way);
    // Each state gets its own copy of the transition.
    for (const std::string& name : from_) StateOf(graph_.layers.back(), name).ways.push_back(way);
  }

  Controller::State& StateOf(Controller::Layer& layer, const std::string& name) {
    auto state = std::ranges::find(layer.states, name, &Controller::State::name);
    if (state == layer.states.end()) Fail("layer " + layer.name + " has no state " + name);
    return *state;
  }

  // Puts the transitions for several states before those of the state itself.
  void AddGeneralWays() {
    // Each group goes to the front, so going backwards keeps the order of the file. With groups A
    // and B, B is inserted first and then A before it, which gives A, B and then the state's own.
    // Transitions for "any" are stored once, in the layer.
    for (auto group = general_.rbegin(); group != general_.rend(); ++group) {
      // Lets StateOf report the line of the group rather than the last line of the text.
      line_ = group->line;
      Controller::Layer& layer = graph_.layers[group->layer];
      for (const std::string& name : group->states) {
        std::vector<Controller::Way>& ways = name == "any" ? layer.ways : StateOf(layer, name).ways;
        ways.insert(ways.begin(), group->ways.begin(), group->ways.end());
      }
    }
  }

  // Checks that everything named exists. These mistakes have no line number.
  void Check() {
    line_ = 0;
    auto parameter = [&](const std::string& name) {
      if (std::ranges::find(graph_.parameters, name, &Controller::Parameter::name) == graph_.parameters.end())
        Fail("\"" + name + "\" is not a flag, trigger or number");
    };
    for (Controller::Layer& layer : graph_.layers) {
      // A transition can't leave its layer, so its target is only sought there.
      auto ways = [&](const std::vector<Controller::Way>& list) {
        for (auto& way : list) {
          if (std::ranges::find(layer.states, way.to, &Controller::State::name) == layer.states.end())
            Fail("a transition leads to " + way.to + ", but layer " + layer.name + " has no such state");
          for (auto& condition : way.when) parameter(condition.parameter);
        }
      };
      ways(layer.ways);
      for (auto& state : layer.states) {
        ways(state.ways);
        if (!state.speed.empty()) parameter(state.speed);
      }
    }
  }

  // Only a reference, so the name must outlive the reader. In ReadGraph it does, as the reader is
  // a temporary.
  const std::string& file_;
  int line_ = 0;
  ControllerData graph_;
  std::vector<std::string> from_;  // the states that the next transitions start from; if empty, those of the last group
  struct General {
    size_t layer;
    int line;
    std::vector<std::string> states;
    std::vector<Controller::Way> ways;
  };
  std::vector<General> general_;
};
}  // namespace

ControllerData ReadGraph(const std::string& file, std::string_view text) { return GraphReader(file).Read(text); }
