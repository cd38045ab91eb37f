// A chain of quests between a client and the server, as the quest book shows it.
#include "services/tasks/task_book.h"

#include "platform/assets/kinds.h"
#include "sandbox/world/game_tables.h"
#include "services/tasks/task_prizes.h"
#include "tests/sandbox/played.h"

namespace {
constexpr int goodShoes = 101, threeForTwo = 102, strays = 106, goodCoatAsked = 211, goodCoat = 201;
constexpr int elderShu = 5004, auntHua = 5002, teacherYun = 5008, strayWolf = 6001;

struct TaskBookTest : PlayedTest {
  struct Listener : Object {
    std::string heard;
    void Hear(const TaskChange& change) {
      heard += std::to_string(int(change.what)) + ":" + std::to_string(change.task) + " ";
    }
  };
  Ref<Listener> listener = New<Listener>();

  TaskBookTest() {
    ConfigManager::SetSource(
        [read = sandbox::GameTables("content")](const std::string& bundle, const std::string& name) {
      Ref<TextAsset> asset = New<TextAsset>();
      Guarded([&] { asset->text = read(bundle, name, FindTable(name)); });
      return asset;
    });
    Until([] { return ConfigManager::CreateInstance(), ConfigManager::isDone(); });
    TaskBook::RegisterCallback({listener.get(), &Listener::Hear});
    PooledList scene{1001};
    GameEventManager::RaiseEvent(GameEventTypes::EnterScene, scene);
    Say("guide 0");  // ends the guide, so that the player can walk
  }
  ~TaskBookTest() { ConfigManager::SetSource(nullptr); }

  static int Status(int task) {
    auto info = TaskBook::Find(task);
    return info ? info->Status() : -100;
  }
  bool Heard(TaskEvent what, int task) const {
    return listener->heard.find(std::to_string(int(what)) + ":" + std::to_string(task) + " ") != std::string::npos;
  }

  // Moves the player to an NPC, and returns the NPC's ID.
  int64_t GoTo(int config) {
    int64_t id = 0;
    With([&](sandbox::Player& p) {
      for (auto& who : p.scene->Objects())
        if (who->configId == config) {
          id = who->id;
          p.Relocate(who->at, 0);
        }
    });
    return id;
  }
  static int FirstTask(int64_t npc, const char* record) {
    Ref<NetObject> who = NetObjectManager::GetSceneObject(npc);
    return who && who->GetRecordRowNum(record) > 0 ? who->GetRecordValue(record, 0, 0).GetInt() : 0;
  }
};

TEST_F(TaskBookTest, LeadsFromTheFirstTalkToTheNextTask) {
  Until([&] { return Status(goodShoes) == TaskStatus::Done; });  // the player only has to go to the elder
  EXPECT_EQ(TaskBook::Accepted(1), std::vector{goodShoes});
  const int64_t elder = GoTo(elderShu), hua = GoTo(auntHua);
  Until([&] { return FirstTask(elder, "TaskCanSubmit") == goodShoes; });

  Command(CLIENT_CUSTOMMSG_TASK_CONFIRM_SUBMIT, {goodShoes, hua, 0});    // the wrong NPC,
  Command(CLIENT_CUSTOMMSG_TASK_CONFIRM_SUBMIT, {goodShoes, elder, 0});  // and the right one, who is too far away
  Say("state");
  EXPECT_EQ(Status(goodShoes), TaskStatus::Done);
  GoTo(elderShu);
  Command(CLIENT_CUSTOMMSG_TASK_CONFIRM_SUBMIT, {goodShoes, elder, 0});
  Until([&] { return Heard(TaskEvent::Reached, threeForTwo); });  // begins without an NPC
  EXPECT_EQ(Status(goodShoes), -100);
  EXPECT_TRUE(Heard(TaskEvent::Ended, goodShoes));
  Until([&] { return FirstTask(elder, "TaskCanSubmit") == 0; });
}

TEST_F(TaskBookTest, SomebodyGivesATask) {
  Until([&] { return Status(goodCoatAsked) == TaskStatus::Acceptable; });
  EXPECT_EQ(TaskBook::Prepared(2), std::vector{goodCoatAsked});
  const int64_t elder = GoTo(elderShu), yun = GoTo(teacherYun);
  Until([&] { return FirstTask(yun, "TaskCanAccept") == goodCoatAsked; });
  Command(CLIENT_CUSTOMMSG_TASK_CONFIRM_ACCEPT, {goodCoatAsked, elder});  // this NPC doesn't offer the quest
  // The end of a dialogue accepts the quest, too.
  Command(CLIENT_CUSTOMMSG_TASK_CONFIRM_SUBMIT, {goodCoatAsked, yun, 0});
  Until([&] {
    return Status(goodCoat) == TaskStatus::Running && TaskBook::Find(goodCoat)->taskTarget->cur_schedule == 1;
  });
  Say("set Level 6");
  Until([&] { return Heard(TaskEvent::Reached, goodCoat); });
  Command(CLIENT_CUSTOMMSG_TASK_GIVE_UP, {goodCoat});  // the quest was offered by an NPC, so it begins again
  Until([&] { return Heard(TaskEvent::Ended, goodCoat) && Status(goodCoat) == TaskStatus::Done; });
}

TEST_F(TaskBookTest, CountsAndPays) {
  Say("task 106 accept");
  Until([&] { return Status(strays) == TaskStatus::Running && TaskBook::Find(strays)->taskTarget; });
  auto count = [] { return TaskBook::Find(strays)->taskTarget->cur_schedule; };
  const int required = TaskBook::Find(strays)->taskTarget->total_schedule;
  for (int i = 0; i < required; ++i) {
    With([](sandbox::Player& p) {
      for (auto& who : p.scene->Objects())
        if (who->configId == strayWolf && !who->Get(prop::Dead)) return who->Die(&p);
      p.scene->Add(strayWolf, p.at)->Die(&p);
    });
    Until([&] { return count() == i + 1; });
  }
  EXPECT_TRUE(Heard(TaskEvent::Reached, strays));
  const int64_t silver = MainPlayer()->Get(prop::SilverCoin);
  EXPECT_EQ(Hears(SERVER_CUSTOMMSG_TASK_COMPLETE_SUCCESS, [&] { Say("task 106 finish"); }), "106");
  Until([&] { return MainPlayer()->Get(prop::SilverCoin) > silver && MainPlayer()->Get(prop::Level) > 1; });
  Say("task 106 finish");  // ignored the second time
  With([](sandbox::Player& p) { EXPECT_EQ(p.Record("TaskCompleted").Count(), 1); });
  EXPECT_FALSE(TaskBook::Find(strays));
}
TEST_F(TaskBookTest, TheStoryPartsAndMeetsAgain) {
  constexpr int fisherNan = 5032, asks = 96, warm = 97, sharp = 98, meets = 83;
  Say("scene 1002");
  GoTo(fisherNan);
  // The player stands beside her, so she offers the choice.
  EXPECT_EQ(Hears(SERVER_CUSTOMMSG_SEND_CHOOSE_TASK_LIST, [&] { Say("task 96 accept"); }), "96 97 98");
  Command(CLIENT_CUSTOMMSG_TASK_ACCEPT_CHOOSE, {asks, 2});   // not one of the offered quests
  Command(CLIENT_CUSTOMMSG_TASK_ACCEPT_CHOOSE, {warm, 0});
  Command(CLIENT_CUSTOMMSG_TASK_ACCEPT_CHOOSE, {asks, 1});
  Until([&] { return Status(sharp) == TaskStatus::Running; });
  EXPECT_EQ(Status(warm), -100);
  Command(CLIENT_CUSTOMMSG_TASK_GIVE_UP, {sharp});  // can't be given up, because nobody could offer it again
  Say("task 98 finish");
  Until([&] { return Status(meets) == TaskStatus::Done; });  // the player only has to walk there
  EXPECT_EQ(Status(warm), -100);
}

TEST_F(TaskBookTest, ATaskIsHandedInWhereItWasFoughtOut) {
  constexpr int picture = 94, after = 95;
  Say("scene 2002");
  Say("task 94 accept");
  Until([&] { return Status(picture) == TaskStatus::Running; });
  EXPECT_EQ(Hears(SERVER_CUSTOMMSG_TASK_COMPLETE_SUCCESS,
                [&] {
    With([](sandbox::Player& p) {
      for (auto who : std::vector(p.scene->Objects()))
        if (who->configId == 6009) who->Die(&p);
    });
  }),
      "94");
  EXPECT_GT(NetObjectManager::Scene()->Get(prop::FinishTime), NetObjectManager::Scene()->Get(prop::StartTime));
  EXPECT_EQ(Status(after), -100);  // the next quest waits until the player leaves the instance
  Command(CLIENT_CUSTOMMSG_CLONE_QUIT);
  Until([&] { return Status(after) == TaskStatus::Done; });
}

TEST_F(TaskBookTest, SomebodyIsBroughtToAPlace) {
  constexpr int cousin = 93;
  Say("put 62 102");
  Say("task 93 accept");
  Until([&] { return Status(cousin) == TaskStatus::Running; });
  Say("put 48 88");  // the ox follows the player
  Until([&] { return Status(cousin) == TaskStatus::Done; });
}

TEST_F(TaskBookTest, EachRoleSeesItsOwnReward) {
  constexpr int swordOrFan = 718;
  std::vector<int> things;
  const auto prizes = TaskPrizes(swordOrFan, "RoleKey");
  for (const ItemPrizeInfo& prize : prizes.value())
    if (prize.itemType == "Item") things.push_back(prize.itemCfg);
  EXPECT_EQ(things, std::vector{20000015});
}
}  // namespace
