// The server's messages, from their bytes to the game's data.
#include <array>

#include "base/log.h"
#include "net/held_messages.h"
#include "platform/device/wall_clock.h"
#include "tests/net/listener.h"
#include "tests/net/session.h"

namespace {
using Custom = SERVER_CUSTOM_MESSAGE_ENUM;
class MessagesTest : public Session {};

TEST_F(MessagesTest, TheWorldIsMirrored) {
  EnterWorld();
  EXPECT_EQ(NetObjectManager::Scene()->ConfigID(), 2);
  ASSERT_EQ(MainPlayer()->ID(), 7);
  EXPECT_EQ(MainPlayer()->GetPropString("Name"), "Li");

  auto monster = ObjectReference::SceneObject(8), sword = ObjectReference::InView(VIEW_ID_TOOL, 3);
  Receive({write.ObjectProperty(monster, {{"Level", 5}}), write.ViewAdd(VIEW_ID_TOOL, 3, 500, {{"Amount", 2}}),
      write.RecordAddRows(sword, "bag_rec", 0, {{1, "a"}, {2, "b"}}),
      write.RecordSetValues(sword, "bag_rec", {{0, 1, "c"}, {2, 0, 9}}), write.RecordRemoveRow(sword, "bag_rec", 1),
      write.ViewProperty(VIEW_ID_TOOL, {{"Name", "bag"}}), write.SceneProperty({{"Level", 30}}),
      ServerMessages::Packed(
          write.ObjectProperties({{99, {{"Level", 1}, {"Name", "gone"}}}, {8, {{"Name", "Wolf"}}}}))});
  Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_TOOL);
  Ref<NetObject> thing = NetObjectManager::GetNetObject(VIEW_ID_TOOL, 3);
  EXPECT_EQ(NetObjectManager::GetSceneObject(8)->GetPropInt("Level"), 5);
  EXPECT_EQ(NetObjectManager::GetSceneObject(8)->GetPropString("Name"), "Wolf");
  EXPECT_EQ(NetObjectManager::Scene()->GetPropInt("Level"), 30);
  EXPECT_EQ(bag->GetPropString("Name"), "bag");
  EXPECT_EQ(bag->CountViewObjectConfigID(500), 2);
  EXPECT_EQ(NetObjectManager::GetViewObjectIndex(thing), 3);
  EXPECT_EQ(thing->GetRecordRowNum("bag_rec"), 2);
  EXPECT_EQ(thing->GetRecordValue("bag_rec", 0, 1).GetString(), "c");
  EXPECT_EQ(thing->GetRecordValue("bag_rec", 1, 0).GetInt(), 9);

  Receive({write.ViewChange(VIEW_ID_TOOL, 3, 4), write.RecordClear(ObjectReference::InView(VIEW_ID_TOOL, 4), "bag_rec"),
      write.AddSceneObjects({{{.object = 9}, {}}, {{.object = 10}, {{"Level", 2}}}}), write.RemoveSceneObject(8)});
  EXPECT_EQ(bag->GetViewObject(4), thing);
  EXPECT_EQ(thing->GetRecordRowNum("bag_rec"), 0);
  EXPECT_EQ(NetObjectManager::GetSceneObject(10)->GetPropInt("Level"), 2);
  EXPECT_EQ(NetObjectManager::SceneObjectCount(), 3);
  Receive({write.RemoveSceneObjects({9, 10}), write.ViewRemove(VIEW_ID_TOOL, 4), write.DeleteView(VIEW_ID_TOOL)});
  EXPECT_EQ(NetObjectManager::SceneObjectCount(), 1);
  EXPECT_EQ(bag->ChildCount(), 0);
  EXPECT_EQ(NetObjectManager::GetView(VIEW_ID_TOOL), nullptr);
}

TEST_F(MessagesTest, ASceneIsLeftForAnother) {
  EnterWorld();
  Ref<NetObject> before = NetObjectManager::Scene();
  Receive({write.EnterScene(7, 3, {{"MainID", 12}, {"Level", 4}})});
  EXPECT_EQ(NetObjectManager::Scene()->ConfigID(), 12);
  EXPECT_EQ(NetObjectManager::Scene()->GetPropInt("Level"), 4);
  EXPECT_NE(NetObjectManager::Scene(), before);
  EXPECT_EQ(before->GetPropInt("MainID"), 12);
  EXPECT_EQ(NetObjectManager::SceneObjectCount(), 0);
  EXPECT_EQ(MainPlayer(), nullptr);
  EXPECT_NE(NetObjectManager::GetView(VIEW_ID_TOOL), nullptr);
  Receive({write.EnterScene(7, 3, {{"MainID", 0}}), write.AddSceneObject({.object = 7}, {})});
  EXPECT_EQ(NetObjectManager::Scene()->ConfigID(), 3);
  EXPECT_TRUE(NetObjectManager::IsMainPlayer(MainPlayer()));

  // The server removes the player for a moment. Open screens go on showing the old object until the player is back.
  const Ref<NetObject> player = MainPlayer();
  Receive({write.RemoveSceneObjects({7})});
  EXPECT_EQ(MainPlayer(), player);
  Receive({write.AddSceneObject({.object = 7}, {})});
  EXPECT_EQ(MainPlayer(), NetObjectManager::GetSceneObject(7));
  EXPECT_NE(MainPlayer(), player);
}

TEST_F(MessagesTest, WhatNobodyCanReadIsLoggedAndTheGameGoesOn) {
  EnterWorld();
  auto player = ObjectReference::SceneObject(7);
  auto body = [](Opcodes id, std::initializer_list<int> bytes) {
    NetSender message(id);
    for (int byte : bytes) message.WriteInt8(uint8_t(byte));
    return message;
  };
  struct Case {
    NetSender message;
    std::string error;
  } cases[] = {
      {body(StocSceneProperty, {1, 0, 99, 0, 5}), "Property index:99 not found"},
      {body(StocSceneProperty, {1, 0, 4, 0, 5}), "_RefreshProperty prop:Odd type not define:8"},
      {body(StocSceneProperty, {2, 0, 0, 0, 5, 0, 0, 0, 5}), "ReadInt16 message:108 is read end:8 length:9"},
      {body(StocRecordAddRow, {0, 7, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 2, 0, 5, 6}),
          "record odd_rec column 0 type not define:8"},
      {write.RecordSetValues(player, "wide_rec", {{60'000, 0, 9}}), "too many cells for wide_rec"},
      {body(Opcodes(150), {1}), "Msg redirecting not defined 150"},
      {body(StocCpCustom, {1, 2, 3}), "message 204 cannot be decompressed"},
      {body(StocCustom, {4, 13}), "read unkown type: MSG_NUMBER_UINT64"},
  };
  for (auto& [message, error] : cases) {
    ResetLogCounts();
    Receive({message});
    EXPECT_EQ(CountedLogs().errors, 1);
    EXPECT_NE(CountedLogs().lastError.find(error), std::string::npos) << CountedLogs().lastError;
  }
  EXPECT_EQ(MainPlayer()->GetRecordValue("odd_rec", 1, 1).GetInt(), 6) << "the unknown column alone is empty";
  Receive({write.ObjectProperty(ObjectReference::SceneObject(99), {{"Level", 1}}),
      write.ObjectProperty(player, {{"Level", 6}})});
  EXPECT_EQ(MainPlayer()->GetPropInt("Level"), 6);
  EXPECT_EQ(NetObjectManager::Scene()->GetPropInt("Level"), 5) << "applied before the message ended";
}

TEST_F(MessagesTest, OverlongMessagesAreDropped) {
  for (auto [id, size, expected] :
      {std::tuple{124, 10241, "message is too long:10240"}, std::tuple{204, 8193, "message is too long:8192"}}) {
    std::vector<uint8_t> bytes(size + 1, 1);
    bytes[0] = uint8_t(id);
    bytes.insert(bytes.end(), {0xEE, 0xEE});
    std::span<const uint8_t> rest = bytes;
    adapter.FeedData(rest);
    EXPECT_EQ(CountedLogs().lastError, expected);
  }
}

TEST_F(MessagesTest, NothingIsReadPastADeclarationUntilItIsHandled) {
  std::vector<uint8_t> stream;
  for (const NetSender& message : {write.PropertyTable(), write.RecordTable(), write.SceneProperty({{"Level", 5}})})
    AppendFramed(message.Bytes(), stream);
  std::span<const uint8_t> rest = stream;
  GameEventManager::EnableEventFiring = false;
  for (int i = 0; i < 3; ++i) {
    adapter.FeedData(rest);
    Frame();
  }
  EXPECT_GT(rest.size(), 0u);
  GameEventManager::EnableEventFiring = true;
  for (int i = 0; i < 3; ++i) {
    Frame();
    adapter.FeedData(rest);
  }
  Frame();
  EXPECT_TRUE(rest.empty());
  EXPECT_EQ(NetObjectManager::Scene()->GetPropInt("Level"), 5);
}

TEST_F(MessagesTest, VirtualRecordsComeInPieces) {
  EnterWorld();
  auto record = [](Custom message, int first, std::vector<int> ids) {
    std::vector<Variant> values{"vir_rec", first, 2};
    for (int id : ids) values.insert(values.end(), {id, "x"});
    return std::pair(message, values);
  };
  Ref<Listener> listener = New<Listener>();
  MainPlayer()->RegisterRecordChange("vir_rec", {listener.get(), &Listener::OnRecord});
  auto ids = [&] {
    std::string text;
    for (int i = 0; i < MainPlayer()->GetRecordRowNum("vir_rec"); ++i)
      text += MainPlayer()->GetRecordValue("vir_rec", i, 0).ToString() + " ";
    return text;
  };
  struct Case {
    std::pair<Custom, std::vector<Variant>> message;
    std::string after;
    bool refreshed;
  } cases[] = {
      {record(SERVER_CUSTOMMSG_VIRTUAL_RECORD_ADD, 0, {1}), "1 ", false},
      {record(SERVER_CUSTOMMSG_VIRTUAL_RECORD_ADD, 0, {5, 6, 7}), "5 6 7 ", false},
      {record(SERVER_CUSTOMMSG_VIRTUAL_RECORD_ADD, 30, {8}), "5 6 7 8 ", false},
      {record(SERVER_CUSTOMMSG_VIRTUAL_RECORD_FINISH, 0, {9}), "9 ", true},
      {record(SERVER_CUSTOMMSG_VIRTUAL_RECORD_CLEAR, 0, {}), "", false},
  };
  for (auto& [message, after, refreshed] : cases) {
    Receive({write.Custom(message.first, message.second)});
    EXPECT_EQ(ids(), after);
    EXPECT_EQ(listener->Take().back() == "vir_rec refresh -1 -1 ", refreshed);
  }
}

// ---- numbered messages

struct Handler : Object {
  std::string heard;
  double milliseconds = 0;
  void On(Custom message, QuickVarList& args) {
    heard += Format("{0}:{1} ", {int(message), args.GetString(0)});
    for (Stopwatch watch; watch.Seconds() * 1000 < milliseconds;) {}
  }
};

TEST_F(MessagesTest, NumberedMessagesKeepTheirOrderAndSlowOnesGetAFrameEach) {
  Ref<Handler> handler = New<Handler>();
  NetworkManager::RegisterServerCustom(SERVER_CUSTOMMSG_CHAT, {handler.get(), &Handler::On});
  handler->milliseconds = 4.1;
  GameEventManager::EnableEventFiring = false;
  for (const char* text : {"a", "b", "c"}) Receive({write.Custom(SERVER_CUSTOMMSG_CHAT, {text})});
  GameEventManager::EnableEventFiring = true;
  for (const char* heard : {"711:a ", "711:a 711:b ", "711:a 711:b 711:c "}) {
    Frame();
    EXPECT_EQ(handler->heard, heard);
  }
}

TEST_F(MessagesTest, HeldMessagesComeInTheirOrderBeforeAllOthers) {
  Ref<Handler> handler = New<Handler>();
  for (Custom kind : {SERVER_CUSTOMMSG_CHAT, SERVER_CUSTOMMSG_GUILD})
    NetworkManager::RegisterServerCustom(kind, {handler.get(), &Handler::On});
  HeldMessages::Hold(std::array{SERVER_CUSTOMMSG_CHAT});
  for (const char* text : {"a", "b", "c"}) Receive({write.Custom(SERVER_CUSTOMMSG_CHAT, {text})});
  EXPECT_EQ(handler->heard, "");
  HeldMessages::LetGo();
  Receive({write.Custom(SERVER_CUSTOMMSG_GUILD, {"z"})});
  const std::string guild = std::to_string(int(SERVER_CUSTOMMSG_GUILD));
  EXPECT_EQ(handler->heard, "711:a 711:b 711:c " + guild + ":z ");
}

TEST_F(MessagesTest, CallbacksOfNumberedMessagesStandAlone) {
  Ref<Handler> handler = New<Handler>();
  CustomMessageCallback callback{handler.get(), &Handler::On};
  NetworkManager::RegisterServerCustom(
      SERVER_CUSTOMMSG_CHAT, {handler.get(), [](Custom, QuickVarList&) { throw std::runtime_error("no"); }});
  NetworkManager::RegisterServerCustom(SERVER_CUSTOMMSG_CHAT, callback);
  NetworkManager::RegisterServerCustom(SERVER_CUSTOMMSG_CHAT, callback);
  Receive({write.Custom(SERVER_CUSTOMMSG_CHAT, {"a"})});
  EXPECT_EQ(std::exchange(handler->heard, ""), "711:a 711:a ");
  NetworkManager::UnregisterServerCustom(SERVER_CUSTOMMSG_CHAT, callback);
  Receive({write.Custom(SERVER_CUSTOMMSG_GUILD, {"z"}), write.Custom(SERVER_CUSTOMMSG_CHAT, {"b"})});
  EXPECT_EQ(handler->heard, "711:b ");
  EXPECT_THROW(NetworkManager::SendCustom(CLIENT_CUSTOMMSG_CHAT, {1}), WireError) << "there was no Connect yet";
}

TEST_F(MessagesTest, ObjectsOfTheClientHaveIdsOfTheirOwn) {
  Ref<NetObject> first = NetObjectManager::CreateClientObject(5);
  EXPECT_EQ(first->ID(), -2147483647);
  EXPECT_TRUE(NetObjectManager::IsClientObject(first->ID()));
  EXPECT_FALSE(NetObjectManager::IsClientObject(7));
}

// ---- the server's clock

TEST_F(MessagesTest, TheServersClockFollowsItsAnswers) {
  int64_t now = 1000;
  WallClock::SetSource([&] { return now; }, 3600);
  auto answer = [&](int64_t asked, int64_t time, int offset) {
    Receive({write.Custom(SERVER_CUSTOMMSG_SEND_SERVER_TIME, {asked, time, offset})});
  };
  answer(1000, 5'000'000, 28'800);
  now = 3000;
  EXPECT_EQ(ServerTimeManager::GetServerTime(), 5'002'000);
  EXPECT_EQ(ServerTimeManager::GetCurrFormatTime(), "09:23:22");
  answer(3001, 1, 0);  // the answer to a request from before this machine's clock was set back
  EXPECT_EQ(ServerTimeManager::GetServerTime(), 5'002'000);
  EXPECT_EQ(ServerTimeManager::ConvertLongToDateTime(1999).ToString("yyyy-MM-dd HH:mm:ss"), "1970-01-01 08:00:01");
  EXPECT_EQ(ServerTimeManager::ConvertDoubleToDateTime(1.5).ToString("yyyy-MM-dd HH"), "1899-12-31 12");
  EXPECT_EQ(ServerTimeManager::TimeSpanToString(TimeSpan::FromSeconds(((3 * 24 + 2) * 60 + 3) * 60 + 4)), "74:03:04");
  EXPECT_EQ(ServerTimeManager::TimeSpanToString(TimeSpan::FromSeconds(5)), "00:00:05");
  WallClock::SetSource(nullptr);
}
}  // namespace
