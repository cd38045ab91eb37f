#include "packer/pack.h"

#include <algorithm>
#include <ranges>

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
    if (name == "resources.bundle") continue;  // always open, and not among the others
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
}  // namespace

int PackAll(const PackOptions& options) {
  struct NoTables {
    NoTables() { ConfigManager::off = true; }
    ~NoTables() { ConfigManager::off = false; }
  } noTables;
  for (const ClassInfo* info : AllClasses()) info->Declared();  // listed here, they can be read on all threads

  PackPlan plan(options.content);
  std::atomic<int> mistakes = 0;
  auto guarded = [&](auto&& step) {
    try {
      step();
    } catch (const std::exception& error) {
      LogError(error.what());
      ++mistakes;
    }
  };
  for (auto step : {&Maker::Plan, &Maker::Complete})
    for (const ClassInfo* info : ClassesOf(typeid(Maker)))
      guarded([&] { plan.Ask(*info->Make().As<Maker>(), step); });

  std::map<std::string, PackedBundle> before, after;
  for (PackedBundle& bundle : ReadState(options.out + "/packed").Bundles) before[bundle.Name] = bundle;

  std::vector<std::string> names;
  // the map no longer grows
  for (auto& [name, bundle] : plan.bundles) {
    names.push_back(name);
    after[name];
  }
  std::atomic<int> made = 0;
  ForEachOnAllThreads(names.size(), [&](size_t i) {
    guarded([&] {
      const std::string& name = names[i];
      auto known = before.find(name);
      if (!options.all && known != before.end() && Files::Exists(PathOf(options, name)) &&
          IsUnchanged(plan, known->second)) {
        after[name] = known->second;
        return;
      }
      Making making(plan, name);
      making.Make();
      for (const std::string& mistake : making.mistakes) {
        LogError(mistake);
        ++mistakes;
      }
      if (!making.mistakes.empty()) return;
      BundleFile::Write(PathOf(options, name), making.assets);
      after[name] = making.result;
      ++made;
    });
  });

  if (!mistakes) guarded([&] { CheckCircles(after); });
  guarded([&] { CopyPackaged(options); });
  const bool isAsBefore = !mistakes && made == 0 &&
      std::ranges::equal(std::views::keys(before), std::views::keys(after)) &&
      Files::Exists(PathOf(options, "Windows"));
  // others may be reading them
  if (isAsBefore) {
    LogInfo(std::to_string(names.size()) + " bundles, 0 made anew");
    return 0;
  }
  if (!mistakes) {
    WriteManifest(options, after);
    for (auto& [name, bundle] : before)
      if (!after.contains(name)) Files::Delete(PathOf(options, name));
  }
  if (mistakes)  // those that could not be made are still there as they were
    for (auto& [name, bundle] : before) if (after[name].Name.empty()) after[name] = bundle;
  PackState state{.Version = stateVersion};
  for (auto& [name, bundle] : after) if (!bundle.Name.empty()) state.Bundles.push_back(bundle);
  MsgWriter out;
  Write(out, state);
  Files::Write(options.out + "/packed", out.data);
  LogInfo(std::to_string(names.size()) + " bundles, " + std::to_string(made) + " made anew" +
          (mistakes ? ", " + std::to_string(mistakes) + " mistakes in the content" : ""));
  return mistakes ? 1 : 0;
}
