// A whole connection: the client's managers read the bytes of a server as in the game.
#include "fuzz/fuzz.h"
#include "net/cross_manager.h"
#include "net/disconnected_manager.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "net/protocol_adapter.h"
#include "net/server_time_manager.h"

// Plays one input as a whole session: creates the managers, feeds the bytes frame by frame, checks
// the outcome and stops the scene.
static void Feed(std::span<const uint8_t> input) {
  GameSocket::offline = true;  // because the bytes may tell the client to connect to another server
  GameEventManager::CreateInstance();
  NetworkManager::CreateInstance();
  NetObjectManager::CreateInstance();
  ServerTimeManager::CreateInstance();
  DisconnectedManager::CreateInstance();
  CrossManager::CreateInstance();
  QXProtocolAdapter adapter;
  // FeedData moves the start of input past what it has taken, and the rest is offered again after
  // a frame. Bytes that are still left after 1000 frames fail the check below, which is how a
  // connection that gets stuck shows up.
  for (int frames = 0; frames < 1000 && !input.empty(); ++frames) {
    adapter.FeedData(input);
    Scene::Frame(0.03);
  }
  // Gives work that the last bytes have put off to later frames a chance to run before the check.
  for (int i = 0; i < 3; ++i) Scene::Frame(0.03);
  Expect(input.empty() && NetObjectManager::Scene() != nullptr);
  Scene::Stop();
}

// Builds four sessions with a common beginning: the two tables, the scene, the player as object 7
// and view 2. The tables come first because they declare the properties and records that later
// messages use.
static std::vector<Bytes> Seeds() {
  Declarations names;
  names.DeclareProperties({{"Level", SC_TYPE_WORD}, {"Name", SC_TYPE_STRING}, {"Amount", SC_TYPE_DWORD}});
  names.DeclareRecords({{"bag_rec", {SC_TYPE_DWORD, SC_TYPE_STRING}}});
  ServerMessages write(names);
  // These must agree with the messages: 7 is the object added at the beginning, and place 3 of
  // view 2 is filled by ViewAdd. In the second stream ViewChange moves the thing from place 3 to
  // 4, so ViewRemove names 4.
  auto player = ObjectReference::SceneObject(7), thing = ObjectReference::InView(2, 3);
  std::vector<std::vector<NetSender>> streams = {
      {write.ObjectProperty(player, {{"Level", 5}}), write.ViewAdd(2, 3, 500, {{"Amount", 2}}),
          write.RecordAddRows(thing, "bag_rec", 1, {{1, "a"}, {2, "b"}}),
          write.RecordSetValues(thing, "bag_rec", {{0, 1, "c"}}), write.RecordRemoveRow(thing, "bag_rec", 1),
          write.RecordClear(thing, "bag_rec")},
      {write.ViewAdd(2, 3, 500, {{"Amount", 2}}), write.ViewChange(2, 3, 4), write.ViewRemove(2, 4),
          write.DeleteView(2)},
      {ServerMessages::Packed(write.ObjectProperties({{7, {{"Level", 1}}}, {8, {{"Name", "Wolf"}}}})),
          write.AddSceneObjects({{{.object = 9}, {}}}), write.RemoveSceneObjects({9, 7}), write.EnterScene(7, 3, {})},
      {write.Custom(SERVER_CUSTOMMSG_VIRTUAL_RECORD_ADD, {"vir_rec", 0, 2, 1, "a"}),
          write.Custom(SERVER_CUSTOMMSG_VIRTUAL_RECORD_FINISH, {"vir_rec", 0, 2, 2, "b"}),
          write.Custom(SERVER_CUSTOMMSG_SEND_SERVER_TIME, {int64_t(1), int64_t(2), 3})}};
  std::vector<Bytes> seeds;
  for (auto& stream : streams) {
    // The reference holds only until the next emplace_back, so each seed is completed within its
    // own round.
    Bytes& seed = seeds.emplace_back();
    for (const NetSender& message : {write.PropertyTable(), write.RecordTable(), write.EnterScene(7, 2, {}),
             write.AddSceneObject({.object = 7}, {{"Name", "Li"}}), write.CreateView(2, 40)})
      AppendFramed(message.Bytes(), seed);
    for (const NetSender& message : stream) AppendFramed(message.Bytes(), seed);
  }
  return seeds;
}

static const FuzzTarget target("session", Feed, Seeds);
