#include <benchmark/benchmark.h>

#include <map>
#include <thread>

#include "bench/clock.h"
#include "bench/core/ware.h"
#include "core/config/language_pack.h"

// The tables of a full game, 316 with 500 rows each, and 100,000 texts in three packs, while the loading panel
// moves. Aims: a second, and no frame longer than 20 ms; also on two cores, where the main thread fills them.

namespace {
template <int number>
struct NumberedLoader : WareLoader {
  static std::string Name() { return "ware_cfg_" + std::to_string(number); }
  void OnLoad() override { ReadBinary<WareCfg>(Name(), {this, &WareLoader::ReadRow}); }
};
template <int... numbers>
void RegisterAll(std::integer_sequence<int, numbers...>) {
  static const std::string names[] = {NumberedLoader<numbers>::Name()...};
  (AddClass({names[numbers], &typeid(NumberedLoader<numbers>), &typeid(ConfigLoaderBase), sizeof(NumberedLoader<numbers>),
             [](void* place) -> Object* { return place ? ::new (place) NumberedLoader<numbers> : new NumberedLoader<numbers>; },
             [](const Object& object) { return dynamic_cast<const NumberedLoader<numbers>*>(&object) != nullptr; }}), ...);
}

std::string PackOfTexts(int pack, int count) {
  MsgWriter out(Encoding::Plain);
  for (int i = 0; i < count; ++i)
    out.WriteText(Format("text_{0}_{1}", {pack, i})), out.WriteText(Format("Somebody has {0} things to say about the ferry.", {i}));
  return std::move(out.data);
}

Ref<TextAsset> Asset(std::string text) {
  Ref<TextAsset> asset = New<TextAsset>();
  asset->text = std::move(text);
  return asset;
}

void FullStart(benchmark::State& state) {
  static const bool registered = (RegisterAll(std::make_integer_sequence<int, 316>()), true);
  static_cast<void>(registered);
  MsgWriter languages;
  languages.WriteArraySize(1);
  Write(languages, LanguageData{"names;talks;tasks"});
  const Ref<TextAsset> wares = Asset(PackedWares(500));
  std::map<std::string, Ref<TextAsset>> others{{"language", Asset(languages.data)}, {"rule_list", Asset("{}")}};
  for (int pack = 0; const char* name : {"names", "talks", "tasks"}) others[name] = Asset(PackOfTexts(pack++, 33'334));
  const Ref<TextAsset> empty = Asset("");
  ConfigManager::SetSource([&](auto&, auto& name) {
    auto other = others.find(name);
    return name.starts_with("ware_cfg_") ? wares : other == others.end() ? empty : other->second;
  });
  ConfigManager::UseWorkers(state.range(0));
  double longest = 0;
  int frames = 0;
  for (auto _ : state) {
    for (frames = 0; !ConfigManager::isDone(); ++frames) {
      const double begin = Now();
      Scene::Frame(1 / 30.0);
      longest = std::max(longest, Now() - begin);
      if (state.range(0)) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    if (ConfigManager::Get<LanguagePackLoader>()->GetConfig("text_2_33333").empty()) state.SkipWithError("texts are missing");
    state.PauseTiming();
    Scene::Stop();
    state.ResumeTiming();
  }
  state.counters["frames"] = frames;
  state.counters["longest frame, ms"] = longest;
  ConfigManager::UseWorkers(true);
  ConfigManager::SetSource(nullptr);
}
BENCHMARK(FullStart)->ArgName("workers")->Arg(1)->Arg(0)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(10);
}  // namespace
