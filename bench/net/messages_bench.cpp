/*
 * Measures the way from framed bytes through the protocol adapter to changed objects and their
 * callbacks. World builds the managers, declares the properties and adds 200 objects by the same
 * way that the messages take later. Each benchmark writes its whole stream beforehand, so that the
 * timed loop does nothing but play it.
 */
#include <benchmark/benchmark.h>

#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "net/protocol_adapter.h"

// From received bytes to changed objects, with a callback on each object. Goal: 10,000 messages with properties in
// under 10 ms.

struct Reader : Object {
  int64_t sum = 0;
  void OnChange(Ref<NetObject>, const std::string&, const Variant&, const Variant& now) { sum += now.GetInt(); }
  void OnMessage(SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& args) { sum += args.GetInt(0); }
};

struct World {
  World() {
    GameEventManager::CreateInstance();
    NetworkManager::CreateInstance();
    NetObjectManager::CreateInstance();
    names.DeclareProperties({{"Level", SC_TYPE_WORD}, {"HP", SC_TYPE_DWORD}, {"TargetObject", SC_TYPE_OBJECT}});
    // The table goes in before the messages that use its properties.
    Receive(write.PropertyTable());
    for (int id = 1; id <= 200; ++id) {
      Receive(write.AddSceneObject({.object = id}, {}));
      // Receive has run a frame by now, so the object can be looked up.
      NetObjectManager::GetSceneObject(id)->RegisterPropertyChange({reader.get(), &Reader::OnChange});
    }
  }
  ~World() { Scene::Stop(); }
  void Receive(const NetSender& message) {
    std::vector<uint8_t> framed;
    AppendFramed(message.Bytes(), framed);
    Play(framed);
  }
  void Play(std::span<const uint8_t> stream) {
    // Feeding and the frame stay together, so that work left for the frame is timed as well.
    adapter.FeedData(stream);
    Scene::Frame(0.03);
  }
  // Has to stay above write, whose initializer uses it.
  Declarations names;
  ServerMessages write{names};
  QXProtocolAdapter adapter;
  Ref<Reader> reader = New<Reader>();
};

static void ApplyProperties(benchmark::State& state) {
  World world;
  std::vector<uint8_t> stream;
  // Each object gets 50 messages, 200 apart, so HP and Level differ from its previous ones.
  // Message 450 goes to object 51 with HP 450 and Level 0.
  for (int i = 0; i < 10'000; ++i)
    AppendFramed(world.write
                     .ObjectProperty(ObjectReference::SceneObject(i % 200 + 1),
                         {{"HP", i}, {"Level", i % 90}, {"TargetObject", int64_t(i)}})
                     .Bytes(),
        stream);
  for (auto _ : state) world.Play(stream);
}
BENCHMARK(ApplyProperties)->Unit(benchmark::kMillisecond);

static void RunNumberedMessages(benchmark::State& state) {
  World world;
  NetworkManager::RegisterServerCustom(SERVER_CUSTOMMSG_MOVE, {world.reader.get(), &Reader::OnMessage});
  std::vector<uint8_t> stream;
  // One iteration plays 1,000 messages here, a tenth of those in ApplyProperties.
  for (int i = 0; i < 1000; ++i)
    AppendFramed(world.write.Custom(SERVER_CUSTOMMSG_MOVE, {int64_t(i), 1, 10.5, 3.0, -4.25, 90.0}).Bytes(), stream);
  for (auto _ : state) world.Play(stream);
}
BENCHMARK(RunNumberedMessages)->Unit(benchmark::kMillisecond);
