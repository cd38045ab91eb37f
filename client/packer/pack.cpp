#include "packer/pack.h"

#include <algorithm>
#include <mutex>
#include <ranges>

#include "base/text.h"
#include "core/config/config_manager.h"
#include "packer/documents/check_document.h"
#include "packer/parallel.h"
#include "packer/plan.h"
#include "platform/assets/kinds.h"
#include "platform/device/files.h"

namespace {
constexpr int stateVersion = 3;  // increase it when the file format of bundles changes

// Data that is kept for the next run, in OUT/packed.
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
    state = {};  // missing or damaged: make all bundles again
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
    } catch (const std::exception&) {  // a file has been deleted
      return false;
    }
  });
}

// Throws if bundles need each other in a circle. The game opens the needed bundles first, so it couldn't open these.
void CheckCircles(const std::map<std::string, PackedBundle>& bundles) {
  std::set<std::string> checked;
  std::vector<std::string> path;
  std::function<void(const std::string&)> visit = [&](const std::string& name) {
    if (std::ranges::find(path, name) != path.end()) {
      std::string circle;
      for (auto& each : path) circle += each + " -> ";
      throw std::runtime_error("these bundles need each other: " + circle + name);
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
    if (bundle.IsCheck() || name == "resources.bundle") continue;  // always open, so it isn't in the manifest
    auto& needed = entries.emplace_back(name, bundle.Dependencies).Dependencies;
    std::erase(needed, "resources.bundle");
  }
  MsgWriter out;
  Write(out, entries);
  BundleFile::Write(
      PathOf(options, "Windows"), std::vector<PackedAsset>{{"AssetBundleManifest", "AssetManifest", out.data}});
}

// A run of the packer: the plan, the bundles before and after, and the findings. Mistakes make the run fail. Doubts are
// found by checks; the game works in spite of them.
class Packing {
  using Place = std::pair<std::string, int>;  // file and line
  using Findings = std::map<std::string, std::set<Place>>;  // by their sentence

 public:
  explicit Packing(const PackOptions& options) : options_(options), plan_(options.content) {}
  int Run() {
    for (PackedBundle& bundle : ReadState(options_.out + "/packed").Bundles) before_[bundle.Name] = bundle;
    AskMakers();
    MakeBundles();
    CopyPackaged();
    // If there are mistakes, the old versions of bundles that couldn't be made stay, and so do all others. The game can
    // still start with them.
    if (HasMistakes())
      for (auto& [name, bundle] : before_)
        if (after_[name].Name.empty()) after_[name] = bundle;
    std::erase_if(after_, [](auto& entry) { return entry.second.Name.empty(); });
    const bool canOpen = Guard([&] { CheckCircles(after_); });
    if (!canOpen) after_.insert(before_.begin(), before_.end());  // keep the bundles that the old manifest names
    if (!IsAsBefore()) Keep(canOpen);  // otherwise write nothing, because a running game may be reading the files
    Tell();
    return HasMistakes() ? 1 : 0;
  }

 private:
  template <class Step>
  bool Guard(Step&& step) {  // returns false after a mistake, which it notes
    try {
      step();
      return true;
    } catch (const ContentError& error) { Note({error}); } catch (const FileError&) {
      throw;  // such as a full disk, which would stop all others, too
    } catch (const std::exception& error) { Note({{"", 0, error.what()}}); }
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
    if (!causes_.empty()) {  // they explain all other mistakes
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
  static std::string NumberOf(const Findings& findings, const std::string& what) {  // returns ", 2 mistakes"
    const size_t number = findings.size();
    return number ? ", " + std::to_string(number) + " " + what + (number == 1 ? "" : "s") : "";
  }
  // Logs each finding once, with its first place, even if several bundles have it.
  static void TellAll(const Findings& findings, void (*log)(std::string_view)) {
    std::map<Place, std::vector<std::pair<std::string, std::set<Place>>>> told;  // by their first place
    for (auto& [sentence, places] : findings) told[*places.begin()].emplace_back(sentence, places);
    for (auto& [first, here] : told)
      for (auto& [sentence, places] : here) {
        const auto& [file, line] = first;
        log(file.empty() ? sentence : ContentError(file, line, sentence).what() + Others(places));
      }
  }
  // Returns " (and in content/tables/a.tsv:3 and 5 more places)".
  static std::string Others(const std::set<Place>& places) {
    constexpr size_t listed = 4;
    std::string text;
    size_t number = 0;
    for (auto& [file, line] : places)
      if (number++ > 0 && number <= listed)
        text += (text.empty() ? " (and in content/" : ", content/") + file + (line ? ":" + std::to_string(line) : "");
    if (number > listed) text += Format(" and {0} more places", {int(number - listed)});
    return text.empty() ? "" : text + ")";
  }

  // Calls all makers. If planning fails, only its mistakes are reported, because all others would follow from them.
  void AskMakers() {
    const auto ask = [&](void (Maker::*step)(Packer&)) {
      for (const ClassInfo* info : ClassesOf(typeid(Maker))) Guard([&] { plan_.Ask(*info->Make().As<Maker>(), step); });
    };
    ask(&Maker::Plan);
    if (HasMistakes() || !plan_.mistakes.empty()) KeepUnplanned();
    ask(&Maker::Complete);
    Note(plan_.mistakes);
    isPlanned_ = !HasMistakes();
  }
  // If a maker fails, the plan lacks some assets. Their old versions stay, because other bundles may refer to them.
  void KeepUnplanned() {
    for (auto& [name, bundle] : before_) {
      const auto planned = plan_.bundles.find(name);
      if (bundle.IsCheck() || (planned != plan_.bundles.end() && bundle.Key == MarkOf(planned->second.key))) continue;
      try {
        const BundleFile old(PathOf(options_, name));
        for (const BundleEntry& entry : old.Entries()) plan_.Keep(name, {entry.Name, entry.Kind});
      } catch (const std::runtime_error&) {}  // missing or damaged
    }
  }

  void MakeBundles() {
    std::vector<std::string> names;
    for (auto& [name, bundle] : plan_.bundles) {
      names.push_back(name);
      after_[name];  // add the entry here, because threads must not change the map itself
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
  // Marks the bundles as unfinished. If this run is interrupted, the next one makes them again, even if their content
  // is back to what it was.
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
      making.result.Key.clear();  // so that the next run reports them again
    }
    if (!making.result.IsCheck()) BundleFile::Write(PathOf(options_, name), making.assets);
    after_.at(name) = making.result;
    ++made_;
  }

  // Copies the files that aren't packed: the configuration, and the first server list.
  void CopyPackaged() {
    for (const std::string& file : plan_.Files("packaged", ""))
      Guard([&] {
        const std::string text = plan_.Read(file), to = options_.out + file.substr(std::string_view("packaged").size());
        CheckReadable(file, text);  // otherwise the last readable version stays
        if (!Files::Exists(to) || Files::Read(to) != text) Files::Write(to, text);
      });
  }

  bool IsAsBefore() const {
    return !HasMistakes() && made_ == 0 && std::ranges::equal(std::views::keys(before_), std::views::keys(after_)) &&
        Files::Exists(PathOf(options_, "Windows"));
  }

  // Writes the manifest, and the data for the next run.
  void Keep(bool canOpen) {
    // Without a new manifest, the old one still names the old bundles, and the next run must try again.
    if (canOpen && !Guard([&] { WriteManifest(options_, after_); })) return;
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
  if (!Files::FolderExists(options.content)) throw std::runtime_error("there is no content folder " + options.content);
  const FileWriter alone(options.out + "/packing");  // waits while another packer works in this folder
  struct NoTables {
    NoTables() { ConfigManager::off = true; }
    ~NoTables() { ConfigManager::off = false; }
  } noTables;
  // Builds the lists now, so that all threads can read them.
  for (const ClassInfo* info : AllClasses()) info->Declared();
  return Packing(options).Run();
}
