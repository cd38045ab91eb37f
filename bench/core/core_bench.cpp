/*
 * Measures how fast packed tables are read, by hand and through WareLoader, and how fast events
 * get from a second thread to their listener. Both table benchmarks pass Run a reader that builds
 * 400 tables from the same bytes, so their times can be compared. The event benchmark raises on
 * one thread and drives frames on the other until the count is full.
 */
#include <benchmark/benchmark.h>

#include <deque>
#include <unordered_map>

#include "bench/core/ware.h"
#include "core/game_event_manager.h"

static void Run(benchmark::State& state, const std::string& data, auto read) {
  for (auto _ : state) {
    auto tables = read(data);
    state.PauseTiming();
    // Frees the tables while the clock stands, so that only reading is measured.
    tables.clear();
    state.ResumeTiming();
  }
}

// 200,000 rows in 400 tables, read by hand: field after field in the packed order, into a list with an index.
struct HandRead {
  // A deque leaves its rows in place when it grows at the end, so the pointers in byId stay valid.
  std::deque<WareCfg> rows;
  std::unordered_map<int, WareCfg*> byId;
  explicit HandRead(std::string_view data) {
    MsgReader in(data);
    const size_t count = in.ReadArraySize();
    byId.reserve(count);
    while (rows.size() < count) {
      WareCfg& row = rows.emplace_back();
      // Each row starts with a size of its own. It isn't used, but must be read, or the fields
      // after it would shift.
      in.ReadArraySize();
      row.CanSell = in.ReadInt() != 0;
      row.Color = int(in.ReadInt());
      row.DescriptionKey = in.ReadText();
      row.Icon = in.ReadText();
      row.ID = int(in.ReadInt());
      row.Level = int(in.ReadInt());
      row.MaxAmount = int(in.ReadInt());
      row.Name = in.ReadText();
      row.Parts.resize(in.ReadArraySize());
      for (int& part : row.Parts) part = int(in.ReadInt());
      row.Price = in.ReadInt();
      row.Type = int(in.ReadInt());
      row.Weight = float(in.ReadDouble());
      // If an ID came twice, both rows would stay in the list and the index would point to the
      // later one.
      byId[row.ID] = &row;
    }
  }
};
static void TablesByHand(benchmark::State& state) {
  Run(state, PackedWares(int(state.range(0)) / 400), [](auto& data) {
    std::vector<std::unique_ptr<HandRead>> tables;
    for (int i = 0; i < 400; ++i) tables.push_back(std::make_unique<HandRead>(data));
    return tables;
  });
}
BENCHMARK(TablesByHand)->Arg(200'000)->Unit(benchmark::kMillisecond);

// The same with their loader. Goals: no slower than by hand, and twice the rows in 2.3 times as long.
static void Tables(benchmark::State& state) {
  Ref<TextAsset> asset = New<TextAsset>();
  asset->text = PackedWares(int(state.range(0)) / 400);
  // The source gives the same asset for every name. It holds a reference to the local variable, so
  // it must be reset before this function ends.
  ConfigManager::SetSource([&](auto&, auto&) { return asset; });
  Run(state, "", [&](auto&) {
    std::vector<Ref<WareLoader>> loaders;
    for (int i = 0; i < 400; ++i) {
      loaders.push_back(New<WareLoader>());
      loaders.back()->OnLoad();
      loaders.back()->DoUnpacker();
    }
    // Checks the last table only: 400,000 rows in 400 tables make 1000 in each.
    if (loaders.back()->rows.Count() != state.range(0) / 400) state.SkipWithError("rows are missing");
    return loaders;
  });
  ConfigManager::SetSource(nullptr);
}
BENCHMARK(Tables)->Arg(200'000)->Arg(400'000)->Unit(benchmark::kMillisecond);

static int heard = 0;

// Goal: a million events a second from one thread, queued and raised.
static void QueuedEvents(benchmark::State& state) {
  GameEventManager::RegisterEvent(
      GameEventTypes::EngineMove, +[](GameEventTypes, QuickVarList& args) { heard += args.Count(); });
  Ref<Object> message = New<Box<int>>(0);
  for (auto _ : state) {
    std::thread socket([&] {
      for (int i = 0; i < 100'000; ++i) GameEventManager::RaiseEventSocket(GameEventTypes::EngineMove, message);
    });
    // The listener adds the number of arguments, so the loop ends after 100,000 events with one
    // argument each.
    for (heard = 0; heard < 100'000;) Scene::Frame(0.01);
    socket.join();
  }
  state.SetItemsProcessed(state.iterations() * 100'000);
  Scene::Stop();
}
BENCHMARK(QueuedEvents)->Unit(benchmark::kMillisecond)->UseRealTime();
