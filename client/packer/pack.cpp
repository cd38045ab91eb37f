#include "packer/pack.h"

#include <algorithm>
#include <mutex>
#include <ranges>

#include "base/text.h"
#include "core/config/config_manager.h"
#include "packer/parallel.h"
#include "packer/plan.h"
#include "platform/assets/kinds.h"
#include "platform/device/files.h"

namespace {
constexpr int stateVersion = 3;  // raise it when the file format of bundles changes

// What is kept between two runs, in OUT/packed.
struct PackState {
  FIELD(int, Version);
  FIELD(std::vector<PackedBundle>, Bundles);
};

PackState ReadState(const std::string& path) {
  PackState state;
  try {
    const std::string data = Files::Read(path);
    MsgReader in(data);
    Read(in, state);
  } catch (const std::exception&) {
    state = {};  // none yet, or damaged: everything is made anew
  }
  return state.Version == stateVersion ? state : PackState();
}

std::string PathOf(const PackOptions& options, const std::string& bundle) {
  return options.out + (bundle == "resources.bundle" ? "/" : "/Windows/") + bundle;
}

bool IsUnchanged(const PackPlan& plan, const PackedBundle& before) {
  return before.Key == MarkOf(plan.bundles.at(before.Name).key) &&
      std::ranges::all_of(before.Questions, [&](const Question& asked) {
    try {
      return plan.Mark(asked) == asked.Mark;
    } catch (const std::exception&) {  // a file that has gone
      return false;
    }
  });
}

// Bundles open after those they need, so none may need itself through others.
void CheckCircles(const std::map<std::string, PackedBundle>& bundles) {
  std::set<std::string> checked;
  std::vector<std::string> path;
  std::function<void(const std::string&)> visit = [&](const std::string& name) {
    if (std::ranges::find(path, name) != path.end()) {
      std::string circle;
      for (auto& each : path) circle += each + " -> ";
      throw std::runtime_error("bundles need each other in a circle: " + circle + name);
    }
    auto bundle = bundles.find(name);
    if (bundle == bundles.end() || !checked.insert(name).second) return;
    path.push_back(name);
    for (auto& needed : bundle->second.Dependencies) visit(needed);
    path.pop_back();
  };
  for (auto& [name, bundle] : bundles) visit(name);
}

void WriteManifest(const PackOptions& options, const std::map<std::string, PackedBundle>& bundles) {
  std::vector<AssetManifest::Entry> entries;
  for (auto& [name, bundle] : bundles) {
    if (bundle.IsCheck() || name == "resources.bundle") continue;  // always open, and not among the others
    auto& needed = entries.emplace_back(name, bundle.Dependencies).Dependencies;
    std::erase(needed, "resources.bundle");
  }
  MsgWriter out;
  Write(out, entries);
  BundleFile::Write(
      PathOf(options, "Windows"), std::vector<PackedAsset>{{"AssetBundleManifest", "AssetManifest", out.data}});
}

// The files that ship beside the bundles as they are: the configuration, the first server list.
void CopyPackaged(const PackOptions& options) {
  const Source source(options.content);
  for (const std::string& file : source.Files("packaged", "")) {
    const std::string text = source.Read(file), to = options.out + file.substr(std::string_view("packaged").size());
    if (!Files::Exists(to) || Files::Read(to) != text) Files::Write(to, text);
  }
}

// One run: what there is to make, what was there before and is there after it, and what is wrong. What can't be made is
// a mistake, and the run fails. What a check finds is a doubt: the game can be played all the same.
class Packing {
  using Place = std::pair<std::string, int>;                // file and line
  using Findings = std::map<std::string, std::set<Place>>;  // by what they say

 public:
  explicit Packing(const PackOptions& options) : options_(options), plan_(options.content) {}
  int Run() {
    AskMakers();
    for (PackedBundle& bundle : ReadState(options_.out + "/packed").Bundles) before_[bundle.Name] = bundle;
    MakeBundles();
    Guard([&] { CopyPackaged(options_); });
    // After a mistake, bundles that could not be made are still there as they were, and all others stay as well: a game
    // can start with that.
    if (HasMistakes())
      for (auto& [name, bundle] : before_)
        if (after_[name].Name.empty()) after_[name] = bundle;
    std::erase_if(after_, [](auto& entry) { return entry.second.Name.empty(); });
    const bool canOpen = Guard([&] { CheckCircles(after_); });
    if (!canOpen) after_.insert(before_.begin(), before_.end());  // the manifest that stays names them
    if (!IsAsBefore()) Keep(canOpen);  // else nothing is written anew, since games may be reading it
    Tell();
    return HasMistakes() ? 1 : 0;
  }

 private:
  template <class Step>
  bool Guard(Step&& step) {  // false after a mistake, which is noted
    try {
      step();
      return true;
    } catch (const ContentError& error) { Note({error}); } catch (const std::exception& error) {
      Note({{"", 0, error.what()}});
    }
    return false;
  }
  void Note(const std::vector<ContentError>& mistakes, bool isCheck = false) {
    const std::lock_guard lock(noting_);
    if (!isPlanned_) return;
    for (const ContentError& mistake : mistakes) {
      Findings& others = isCheck ? doubts_ : mistakes_;
      (mistake.isCause ? causes_ : others)[mistake.sentence].emplace(mistake.file, mistake.line);
    }
  }
  bool HasMistakes() const { return !causes_.empty() || !mistakes_.empty(); }

  void Tell() {
    if (!causes_.empty()) {  // they explain all others
      mistakes_ = causes_;
      doubts_.clear();
    }
    std::erase_if(doubts_, [&](auto& doubt) { return mistakes_.contains(doubt.first); });
    TellAll(mistakes_, LogError);
    TellAll(doubts_, LogWarning);
    const std::string wrong = NumberOf(mistakes_, "mistake"), doubtful = NumberOf(doubts_, "doubt");
    LogInfo(std::to_string(plan_.bundles.size()) + " bundles, " + std::to_string(made_) + " made anew" + wrong +
        doubtful + (wrong.empty() && doubtful.empty() ? "" : " in the content") +
        (isPlanned_ && causes_.empty() ? "" : ". Fix these first: there may be more"));
  }
  static std::string NumberOf(const Findings& findings, const std::string& what) {  // ", 2 mistakes"
    const size_t number = findings.size();
    return number ? ", " + std::to_string(number) + " " + what + (number == 1 ? "" : "s") : "";
  }
  // Each once, with its first place, however many bundles meet it.
  static void TellAll(const Findings& findings, void (*log)(std::string_view)) {
    std::map<Place, std::vector<std::pair<std::string, std::set<Place>>>> told;  // by their first places
    for (auto& [sentence, places] : findings) told[*places.begin()].emplace_back(sentence, places);
    for (auto& [first, here] : told)
      for (auto& [sentence, places] : here) {
        const auto& [file, line] = first;
        log(file.empty() ? sentence : ContentError(file, line, sentence).what() + Others(places));
      }
  }
  static std::string Others(const std::set<Place>& places) {  // " (and in content/tables/a.tsv:3 and 5 more places)"
    constexpr size_t listed = 4;
    std::string text;
    size_t number = 0;
    for (auto& [file, line] : places)
      if (number++ > 0 && number <= listed)
        text += (text.empty() ? " (and in content/" : ", content/") + file + (line ? ":" + std::to_string(line) : "");
    if (number > listed) text += Format(" and {0} more places", {int(number - listed)});
    return text.empty() ? "" : text + ")";
  }

  // What is wrong here is told alone: others miss what isn't planned, and would all tell of the same cause.
  void AskMakers() {
    for (auto step : {&Maker::Plan, &Maker::Complete})
      for (const ClassInfo* info : ClassesOf(typeid(Maker))) Guard([&] { plan_.Ask(*info->Make().As<Maker>(), step); });
    Note(plan_.mistakes);
    isPlanned_ = !HasMistakes();
  }

  void MakeBundles() {
    std::vector<std::string> names;
    for (auto& [name, bundle] : plan_.bundles) {
      names.push_back(name);
      after_[name];  // here: threads may fill the map's entries, but not add any
    }
    ForEachOnAllThreads(names.size(), [&](size_t i) {
      if (auto known = before_.find(names[i]); known != before_.end() && IsStillRight(known->second))
        after_.at(names[i]) = known->second;
    });
    std::erase_if(names, [&](const std::string& name) { return !after_.at(name).Name.empty(); });
    Forget(names);
    ForEachOnAllThreads(names.size(), [&](size_t i) { Guard([&] { MakeBundle(names[i]); }); });
  }
  bool IsStillRight(const PackedBundle& before) const {
    return !options_.all && (before.IsCheck() || Files::Exists(PathOf(options_, before.Name))) &&
        IsUnchanged(plan_, before);
  }
  // If this run is broken off, the next one makes these anew, even if their content has been changed back by then.
  void Forget(const std::vector<std::string>& names) const {
    std::map<std::string, PackedBundle> left = before_;
    bool isChanged = false;
    for (const std::string& name : names)
      if (auto known = left.find(name); known != left.end()) {
        known->second.Key.clear();
        isChanged = true;
      }
    if (isChanged) KeepState(left);
  }
  void MakeBundle(const std::string& name) {
    const auto known = before_.find(name);
    Making making(plan_, name);
    making.Make();
    Note(making.mistakes, making.result.IsCheck());
    if (!making.mistakes.empty()) {
      if (making.result.IsCheck() ||
          !making.KeepRest(PathOf(options_, name), known == before_.end() ? PackedBundle() : known->second))
        return;
      making.result.Key.clear();  // so that the next run tells of them, too
    }
    if (!making.result.IsCheck()) BundleFile::Write(PathOf(options_, name), making.assets);
    after_.at(name) = making.result;
    ++made_;
  }

  bool IsAsBefore() const {
    return !HasMistakes() && made_ == 0 && std::ranges::equal(std::views::keys(before_), std::views::keys(after_)) &&
        Files::Exists(PathOf(options_, "Windows"));
  }

  // The manifest, and for the next run what there is now.
  void Keep(bool canOpen) {
    if (canOpen) Guard([&] { WriteManifest(options_, after_); });
    for (auto& [name, bundle] : before_)
      if (!after_.contains(name) && !bundle.IsCheck()) Files::Delete(PathOf(options_, name));
    KeepState(after_);
  }
  void KeepState(const std::map<std::string, PackedBundle>& bundles) const {
    PackState state{.Version = stateVersion};
    for (auto& [name, bundle] : bundles) state.Bundles.push_back(bundle);
    MsgWriter out;
    Write(out, state);
    Files::Write(options_.out + "/packed", out.data);
  }

  const PackOptions& options_;
  PackPlan plan_;
  std::map<std::string, PackedBundle> before_, after_;
  std::mutex noting_;
  Findings causes_, mistakes_, doubts_;
  bool isPlanned_ = true;
  std::atomic<int> made_ = 0;
};
}  // namespace

int PackAll(const PackOptions& options) {
  struct NoTables {
    NoTables() { ConfigManager::off = true; }
    ~NoTables() { ConfigManager::off = false; }
  } noTables;
  for (const ClassInfo* info : AllClasses()) info->Declared();  // listed here, they can be read on all threads
  return Packing(options).Run();
}
