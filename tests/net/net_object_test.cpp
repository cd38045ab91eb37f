#include "net/net_object.h"

#include "net/fight_property.h"
#include "records/vip.h"
#include "tests/net/listener.h"
#include "tests/net/session.h"

namespace {
class NetObjectTest : public Session {
 protected:
  NetObjectTest() {
    object->RegisterPropertyChange({listener.get(), &Listener::OnProperty});
    for (const char* record : {"bag_rec", "own"})
      object->RegisterRecordChange(record, {listener.get(), &Listener::OnRecord});
  }
  Ref<NetObject> object = New<NetObject>(7, 1001);
  Ref<Listener> listener = New<Listener>();
};

TEST_F(NetObjectTest, TellsOfPropertiesThatChange) {
  object->SetPropInt("Level", 5);
  object->SetPropLong("Level", 5);  // another number type, but the same value
  object->SetProperty("Level", Variant());
  object->SetPropInt("Level", 6);
  object->RemoveProperty("Level");
  object->RemoveProperty("Level");
  EXPECT_EQ(listener->Take(), (Told{"Level:  -> 5", "Level: 5 -> 6", "Level: 6 -> "}));
  EXPECT_FALSE(object->HasProperty("Level"));
}

TEST_F(NetObjectTest, KeepsADefaultThatWasRead) {
  EXPECT_EQ(object->GetPropInt("Level", 1), 1);
  EXPECT_EQ(object->GetPropInt("Level", 9), 1);
  object->SetPropInt("Level", 1);
  object->SetPropInt("Level", 2);
  EXPECT_EQ(listener->Take(), Told{"Level: 1 -> 2"});
}

TEST_F(NetObjectTest, AThrowingCallbackHarmsNobodyElse) {
  Ref<Listener> angry = New<Listener>();
  angry->then = [] { throw std::runtime_error("angry"); };
  Ref<NetObject> other = New<NetObject>();
  other->RegisterPropertyChange({angry.get(), &Listener::OnProperty});
  other->RegisterPropertyChange({listener.get(), &Listener::OnProperty});
  other->SetPropInt("A", 1);
  EXPECT_EQ(listener->Take(), Told{"A:  -> 1"});
}

TEST_F(NetObjectTest, ServerRecords) {
  auto row = [](int id) { return RecordRow{id, "x"}; };
  object->AddServerRows("bag_rec", 0, {row(1)});
  object->AddServerRows("bag_rec", 3, {row(4), row(5)});  // rows 1 and 2 are missing
  EXPECT_EQ(object->GetRecordRowNum("bag_rec"), 5);
  EXPECT_TRUE(object->GetRecordValue("bag_rec", 1, 0).IsEmpty());
  RecordRow read;
  EXPECT_FALSE(object->GetRecordRow("bag_rec", 1, read));
  EXPECT_TRUE(object->GetRecordRow("bag_rec", 4, read));
  EXPECT_EQ(read, row(5));

  QXRecordTableEntry declared{"bag_rec", {SC_TYPE_DWORD, SC_TYPE_STRING}};
  object->SetServerValue(declared, 2, 1, "y");
  object->RemoveServerRow("bag_rec", 0);
  object->RemoveServerRow("bag_rec", 9);
  EXPECT_THROW(object->AddServerRows("bag_rec", 65'536, {row(1)}), WireError);
  object->ClearServerRecord("bag_rec");
  object->ClearServerRecord("bag_rec");
  EXPECT_EQ(listener->Take(),
      (Told{"bag_rec add 0 -1 ", "bag_rec add 3 -1 ", "bag_rec add 4 -1 ", "bag_rec set 2 1 ",
          "bag_rec remove 0 -1 row of 2", "bag_rec clear -1 -1 ", "bag_rec clear -1 -1 "}));
}

TEST_F(NetObjectTest, RowsAreFoundWhicheverKindOfNumberTheServerHasDeclared) {
  for (const Variant& key :
      {Variant(int32_t(2)), Variant(int64_t(2)), Variant(uint8_t(2)), Variant(2.0), Variant("2")}) {
    Ref<NetObject> player = New<NetObject>();
    player->AddServerRows("VIPLimitRec", 0, {RecordRow{key, 0, 3.0}});
    EXPECT_EQ(VipLimits::Find(player, 2)->most, 3) << int(key.type());
    EXPECT_FALSE(VipLimits::Has(player, 3)) << int(key.type());
  }
}

TEST_F(NetObjectTest, EachCallbackHearsOfAllNewRowsBeforeTheNext) {
  Told order;
  Ref<Listener> first = New<Listener>(), second = New<Listener>();
  first->then = [&] { order.push_back("first"); };
  second->then = [&] { order.push_back("second"); };
  for (auto& each : {first, second}) object->RegisterRecordChange("new", {each.get(), &Listener::OnRecord});
  object->AddServerRows("new", 0, {{1}, {2}});
  EXPECT_EQ(order, (Told{"first", "first", "second", "second"}));
}

TEST_F(NetObjectTest, ClientRecordsLieOverThoseOfTheServer) {
  object->AddServerRows("own", 0, {{1}, {2}});
  listener->Take();
  object->ClearRecord("own");  // there is no client record yet
  object->SetRecordValue("own", 0, 2, "c");
  object->SetRecordValue("own", 0, 4, "e");
  EXPECT_EQ(object->GetRecordRowNum("own"), 1);
  EXPECT_EQ(object->GetRecordColumnNum("own"), 5);

  QuickVarList values("a", "b", 3);
  object->AddRecordRow("own", values, 1, 2);
  EXPECT_TRUE(object->SetRecordRow("own", 1, values, 0, 1));
  EXPECT_FALSE(object->SetRecordRow("own", 2, values, 0, 1));
  EXPECT_EQ(object->GetRecordValue("own", 1, 0).GetString(), "a");
  object->OnClientRecordRefreshed("own");
  object->SetRecordRow("own", 1, values, 0, 1);  // doesn't count as a change
  object->OnClientRecordRefreshed("own");
  object->RemoveRecordRow("own", 0);
  object->ClearRecord("own");
  EXPECT_EQ(object->GetRecordRowNum("own"), 2);
  EXPECT_EQ(listener->Take(),
      (Told{"own set 0 2 ", "own set 0 4 ", "own add 1 -1 ", "own set 1 -1 ", "own refresh -1 -1 ", "own set 1 -1 ",
          "own remove 0 -1 row of 5", "own clear -1 -1 "}));
}

TEST_F(NetObjectTest, CopiesStandAlone) {
  object->SetPropInt("Level", 5);
  object->AddServerRows("bag_rec", 0, {{1}});
  NetObject copy;
  NetObject::CopyProperties(copy, *object);
  NetObject::CopyRecords(copy, *object);
  copy.SetRecordValue("bag_rec", 0, 0, 9);
  copy.SetPropInt("Level", 6);
  EXPECT_EQ(object->GetPropInt("Level"), 5);
  EXPECT_EQ(object->GetRecordValue("bag_rec", 0, 0).GetInt(), 1);
}

TEST_F(NetObjectTest, AddsUpWhatMakesAFighter) {
  Ref<NetObject> player = New<NetObject>();
  player->SetPropInt("Def", 100);
  player->SetPropInt("DefAdd", 20);
  player->SetPropFloat("DefMul", 0.5f);
  auto defence = [&] {
    return GameTools::GetFightPropertyInt(player, "Def", "DefAdd", "DefMul", "TotalDefAdd", "TotalDefMul");
  };
  EXPECT_EQ(defence(), 180);
  player->SetPropInt("TotalDefAdd", 10);
  player->SetPropFloat("TotalDefMul", 0.1f);
  EXPECT_EQ(defence(), 209);
}
}  // namespace
