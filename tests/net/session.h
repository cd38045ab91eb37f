#pragma once
#include <gtest/gtest.h>

#include "net/cross_manager.h"
#include "net/disconnected_manager.h"
#include "net/login.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "net/protocol_adapter.h"
#include "net/server_time_manager.h"

// The managers of the connection, created in the same order as in the game. The server's messages arrive as bytes,
// without a socket.
class Session : public testing::Test {
 protected:
  void SetUp() override {
    GameEventManager::CreateInstance();
    NetworkManager::CreateInstance();
    NetObjectManager::CreateInstance();
    ServerTimeManager::CreateInstance();
    DisconnectedManager::CreateInstance();
    CrossManager::CreateInstance();
    server.DeclareProperties({{"Level", SC_TYPE_WORD}, {"Name", SC_TYPE_STRING}, {"Amount", SC_TYPE_DWORD},
        {"MainID", SC_TYPE_DWORD}, {"Odd", SC_TYPE_WIDESTR}});
    server.DeclareRecords({{"bag_rec", {SC_TYPE_DWORD, SC_TYPE_STRING}}, {"odd_rec", {SC_TYPE_WIDESTR, SC_TYPE_BYTE}},
        {"wide_rec", std::vector<uint8_t>(200, SC_TYPE_DWORD)}});
  }
  void TearDown() override { ::Scene::Stop(); }

  void Frame(double seconds = 0.03) { ::Scene::Frame(seconds); }

  // Receives each message in its own frame.
  void Receive(std::initializer_list<NetSender> messages) {
    for (const NetSender& message : messages) {
      std::vector<uint8_t> framed;
      AppendFramed(message.Bytes(), framed);
      std::span<const uint8_t> rest = framed;
      adapter.FeedData(rest);
      EXPECT_TRUE(rest.empty());
      Frame();
    }
  }
  // Adds the main player 7, a monster 8, and the bag.
  void EnterWorld() {
    Receive({write.PropertyTable(), write.RecordTable(), write.EnterScene(7, 2, {}),
        write.AddSceneObject({.object = 7}, {{"Name", "Li"}}),
        write.AddSceneObject({.object = 8, .configId = 1001}, {}), write.CreateView(VIEW_ID_TOOL, 40)});
  }

  Declarations server;
  ServerMessages write{server};
  QXProtocolAdapter adapter;
};
