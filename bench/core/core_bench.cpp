#include <benchmark/benchmark.h>

#include "core/config/config_manager.h"
#include "core/game_event_manager.h"
#include "platform/assets/kinds.h"

// A table as most are: a dozen columns, texts among them.
struct WareCfg {
  FIELD(int, ID);
  FIELD(std::string, Name);
  FIELD(std::string, Icon);
  FIELD(std::string, DescriptionKey);
  FIELD(int, Level);
  FIELD(int, Color);
  FIELD(int, Type);
  FIELD(int, MaxAmount, 1);
  FIELD(int64_t, Price);
  FIELD(float, Weight);
  FIELD(bool, CanSell);
  FIELD(std::vector<int>, Parts);
};

struct WareLoader : ConfigLoaderBase {
  void OnLoad() override { ReadBinary<WareCfg>("ware_cfg", {this, &WareLoader::ReadRow}); }
  void ReadRow(WareCfg& row) { rows.Set(row.ID, std::move(row)); }
  TableOf<int, WareCfg> rows;
};

static std::string Packed(int rows) {
  MsgWriter out;
  out.WriteArraySize(rows);
  for (int i = 0; i < rows; ++i)
    Write(out, WareCfg{.ID = 10'000 + i * 7, .Name = "ware_" + std::to_string(i), .Icon = "icon_ware_" + std::to_string(i % 50),
                       .DescriptionKey = "ware_description_" + std::to_string(i), .Level = i % 100, .Color = i % 6, .Type = 3,
                       .Price = i * 1000, .Weight = 0.5f, .CanSell = true, .Parts = {1001, 1002}});
  return out.data;
}

// Aim: 200,000 rows in 400 tables in 150 ms on one core, and twice the rows in 2.3 times that.
static void Tables(benchmark::State& state) {
  const int tables = 400, rows = int(state.range(0)) / tables;
  Ref<TextAsset> asset = New<TextAsset>();
  asset->text = Packed(rows);
  ConfigManager::SetSource([&](auto&, auto&) { return asset; });
  for (auto _ : state) {
    std::vector<Ref<WareLoader>> loaders;
    for (int i = 0; i < tables; ++i) {
      loaders.push_back(New<WareLoader>());
      loaders.back()->OnLoad();
      loaders.back()->DoUnpacker();
    }
    if (loaders.back()->rows.Count() != rows) state.SkipWithError("rows are missing");
    state.PauseTiming();
    loaders.clear();
    state.ResumeTiming();
  }
  ConfigManager::SetSource(nullptr);
}
BENCHMARK(Tables)->Arg(200'000)->Arg(400'000)->Unit(benchmark::kMillisecond);

static int heard = 0;

// Aim: a million events a second from one thread, queued and raised.
static void QueuedEvents(benchmark::State& state) {
  GameEventManager::RegisterEvent(GameEventTypes::EngineMove, +[](GameEventTypes, QuickVarList& args) { heard += args.Count(); });
  Ref<Object> message = New<Box<int>>(0);
  for (auto _ : state) {
    std::thread socket([&] { for (int i = 0; i < 100'000; ++i) GameEventManager::RaiseEventSocket(GameEventTypes::EngineMove, message); });
    for (heard = 0; heard < 100'000; ) Scene::Frame(0.01);
    socket.join();
  }
  state.SetItemsProcessed(state.iterations() * 100'000);
  Scene::Stop();
}
BENCHMARK(QueuedEvents)->Unit(benchmark::kMillisecond)->UseRealTime();
