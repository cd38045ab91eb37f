#include <benchmark/benchmark.h>

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <set>
#include <thread>

#include "bench/clock.h"
#include "bench/core/ware.h"
#include "core/config/language_pack.h"
#include "game/memory/memory.h"
#include "platform/assets/bundle.h"

// Reads the tables of a full game, 316 with 500 rows each, and 100,000 texts in three packs from their bundle, while
// the loading panel moves. Goals: a second in all, and no frame longer than 20 ms. On two cores the main thread does
// part of the work, with the same goals.
// "first, ms" is what a player has just after the start; run only one of the two benchmarks for it. Goal without
// workers: 100 ms, not counting the thread that prepares the memory.

namespace {
template <int number>
struct NumberedLoader : WareLoader {
  static std::string Name() { return "ware_cfg_" + std::to_string(number); }
  void OnLoad() override { ReadBinary<WareCfg>(Name(), {this, &WareLoader::ReadRow}); }
};
template <int... numbers>
void RegisterAll(std::integer_sequence<int, numbers...>) {
  static const std::string names[] = {NumberedLoader<numbers>::Name()...};
  (AddClass(
       {names[numbers], &typeid(NumberedLoader<numbers>), &typeid(ConfigLoaderBase), sizeof(NumberedLoader<numbers>),
           [](void* place) -> Object* {
    return place ? ::new (place) NumberedLoader<numbers> : new NumberedLoader<numbers>;
  }, [](const Object& object) { return dynamic_cast<const NumberedLoader<numbers>*>(&object) != nullptr; }}),
      ...);
}

std::string PackOfTexts(int pack, int count) {
  MsgWriter out(Encoding::Plain);
  for (int i = 0; i < count; ++i) {
    out.WriteText(Format("text_{0}_{1}", {pack, i}));
    out.WriteText(Format("Somebody has {0} things to say about the ferry.", {i}));
  }
  return std::move(out.data);
}

double NewMemory() {  // memory that the program has got so far, in MB
  rusage usage;
  getrusage(RUSAGE_SELF, &usage);
  return double(usage.ru_minflt) * 4096 / 1e6;
}

void WriteBundle(const std::string& path) {
  MsgWriter languages;
  languages.WriteArraySize(1);
  Write(languages, LanguageData{"names;talks;tasks"});
  std::vector<PackedAsset> packed{{"language", "TextAsset", languages.data}, {"rule_list", "TextAsset", "{}"}};
  for (int pack = 0; const char* name : {"names", "talks", "tasks"})
    packed.push_back({name, "TextAsset", PackOfTexts(pack++, 33'334)});
  for (int i = 0; i < 316; ++i) packed.push_back({"ware_cfg_" + std::to_string(i), "TextAsset", PackedWares(500)});
  BundleFile::Write(path, packed);
}

void FullStart(benchmark::State& state) {
  static const bool registered = (RegisterAll(std::make_integer_sequence<int, 316>()), true);
  static_cast<void>(registered);
  const std::string path = std::filesystem::temp_directory_path() / ("full_start_" + std::to_string(getpid()));
  // In a process of its own, so that the game can't reuse its memory.
  if (const pid_t packer = fork()) waitpid(packer, nullptr, 0);
  else {
    WriteBundle(path);
    _exit(0);
  }
  PrepareMemory();
  std::this_thread::sleep_for(std::chrono::seconds(1));  // as long as the opening film
  Ref<Bundle> bundle = Bundle::Open("tables.bundle", path);
  const std::vector<std::string> all = bundle->AssetNames();
  const std::set<std::string, std::less<>> names(all.begin(), all.end());
  const Ref<TextAsset> empty = New<TextAsset>();
  ConfigManager::SetSource(
      [&](auto&, auto& name) { return names.contains(name) ? bundle->Load<TextAsset>(name) : empty; });
  ConfigManager::UseWorkers(state.range(0));
  double longest = 0, first = 0, memory = 0;
  int frames = 0;
  for (auto _ : state) {
    const double start = Now(), before = NewMemory();
    bundle = Bundle::Open("tables.bundle", path);
    for (frames = 0; !ConfigManager::isDone(); ++frames) {
      const double begin = Now();
      Scene::Frame(1 / 30.0);
      longest = std::max(longest, Now() - begin);
      if (state.range(0)) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    if (!first) {
      first = Now() - start;
      memory = NewMemory() - before;
    }
    if (ConfigManager::Get<LanguagePackLoader>()->GetConfig("text_2_33333").empty())
      state.SkipWithError("texts are missing");
    state.PauseTiming();
    Scene::Stop();
    state.ResumeTiming();
  }
  std::filesystem::remove(path);
  state.counters["frames"] = frames;
  state.counters["first, ms"] = first;
  state.counters["first, new MB"] = memory;
  state.counters["longest frame, ms"] = longest;
  ConfigManager::UseWorkers(true);
  ConfigManager::SetSource(nullptr);
}
BENCHMARK(FullStart)->ArgName("workers")->Arg(1)->Arg(0)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(10);
}  // namespace
