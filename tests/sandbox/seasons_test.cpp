// Daily vitality, missed rewards, achievements and the season pass: what the server gives only once, and what it
// refuses.
#include "core/config/system_cfg.h"
#include "properties/daily.h"
#include "properties/season_pass.h"
#include "records/achievements.h"
#include "records/daily.h"
#include "records/season_pass.h"
#include "sandbox/answers/activities/activities.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/world/moments.h"
#include "tables/events_of_day.h"
#include "tables/rules.h"
#include "tables/season_pass.h"
#include "tests/sandbox/played.h"

using sandbox::Player;

TEST_F(PlayedTest, VitalityIsEarnedAndClaimedOnceADay) {
  static constexpr int grounds = 8001002, event = 19016, pass = 20291992, firstBox = 20;
  Say("set Level 16");
  With([](Player& p) {
    // the third one is above the daily limit
    for (int time = 0; time < 3; ++time) sandbox::EventEnded(p, event, true);
    EXPECT_EQ(p.Get(prop::ActiveValue), 10);
    EXPECT_EQ(DailyActivities::Find(p, grounds)->flag, DoneForToday);
    for (int stage : {19031, 19032}) sandbox::EventEnded(p, stage, false);
    EXPECT_EQ(p.Get(prop::ActiveValue), 20);
  });
  for (int box : {firstBox, firstBox, 40, -1}) Command(CLIENT_CUSTOMMSG_ACTIVE_AWARD, {box});
  With([](Player& p) { EXPECT_EQ(p.Bag().Count(pass), 1); });

  Say("clock 86400");
  With([](Player& p) {
    EXPECT_EQ(p.Get(prop::ActiveValue), 0);
    EXPECT_EQ(VitalityPrizes::Find(p, firstBox)->state, VitalityPrizes::Waits);
    EXPECT_EQ(MissedActivities::Find(p, grounds)->times, 0);
    EXPECT_EQ(MissedActivities::Find(p, 8001007)->times, 1) << "one of three stages";
  });
}

TEST_F(PlayedTest, AnEventWaitsRunsAndIsOver) {  // at noon of a Wednesday
  constexpr int quiz = 8001055, thieves = 8001056, allForOne = 8001057;
  Say("set Level 45");
  auto flags = [&] {
    std::vector<int> flags;
    With([&](Player& p) {
      for (int event : {quiz, thieves, allForOne}) flags.push_back(DailyEvents::Find(p, event)->flag);
    });
    return flags;
  };
  EXPECT_EQ(flags(), (std::vector<int>{NotNow, NotNow, NotNow})) << "over, on other days, later";
  Say("clock 13:01");
  Say("set Level 46");
  EXPECT_EQ(flags(), (std::vector<int>{NotNow, NotNow, ToDo}));
  Say("clock 13:31");
  Say("set Level 47");
  EXPECT_EQ(flags(), (std::vector<int>{NotNow, NotNow, NotNow}));
  With([](Player& p) { EXPECT_EQ(p.Get(prop::ActiveValue), 0); });
}

TEST_F(PlayedTest, TheCalendarKnowsWhenEachEventBegins) {
  constexpr int noneYet = 999, days = 7;
  With([](Player&) {  // the server has the game's own tables
    std::set<std::tuple<int, std::string, int>> held, shown;  // day, hour, event
    for (auto& [id, event] : ConfigManager::Get<ActiveTimeCfgLoader>()->GetData())
      for (int day : event.openDays)
        for (auto& [begin, end] : event.Windows())
          if (event.NeedLevel != noneYet) held.emplace(day, begin, id);
    const std::string times = ConfigManager::Get<SystemCfgLoader>()->GetSystemConfig("ActiveOverview", "ShowTime");
    const auto hours = SplitList(times, ',');
    for (int day = 1; day <= days; ++day) {
      const auto events = ConfigManager::Get<ActiveOverviewCfgLoader>()->GetActivities(day);
      ASSERT_TRUE(events && events->size() == hours.size()) << day;
      for (size_t i = 0; i < hours.size(); ++i)
        if (const int event = ParseInt((*events)[i])) shown.emplace(day % days, hours[i], event);
    }
    EXPECT_FALSE(held.empty());
    EXPECT_EQ(shown, held);
  });
}

TEST_F(PlayedTest, EachEventOfTheDayIsCounted) {
  constexpr int carts = 15, watch = 23, noneYet = 999;  // carts and watch are counted by what players do there
  With([](Player&) {
    EXPECT_FALSE(ConfigManager::Get<ActiveTimeCfgLoader>()->GetData().empty());
    for (auto& [id, event] : ConfigManager::Get<ActiveTimeCfgLoader>()->GetData()) {
      if (event.NeedLevel == noneYet || event.Type == carts || event.Type == watch) continue;
      const std::vector<int> rules = EventsOf(event);
      ASSERT_FALSE(rules.empty()) << id;
      for (int rule : rules) {
        const Ref<RuleCfg> door = ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleCfgByID(rule);
        ASSERT_TRUE(door) << id;
        const int allowed = door->Int("CompletedCount");
        EXPECT_TRUE(allowed == 0 || allowed == event.TotalCount) << id << " is done for the day, and its door is open";
      }
    }
  });
}

TEST_F(PlayedTest, WhatWasMissedCostsItsPriceAndNoMore) {
  constexpr int temple = 8001007, spying = 8001018;
  Say("set Level 16");
  Say("clock 86400");
  Say("set GoldCoin 50");
  Say("set BindGoldCoin 20");
  Say("set SilverCoin 900");
  struct Case {
    int activity, forGold, times;
    int gold, bound;
    int64_t silver;
    int added;
  } cases[] = {
      {temple, 1, 4, 50, 20, 900, 0},   // only three were missed
      {temple, 1, 0, 50, 20, 900, 0},
      {temple, 1, -1, 50, 20, 900, 0},
      {temple, 0, 2, 50, 20, 900, 0},   // costs 1600 silver
      {spying, 0, 3, 50, 20, 0, 0},
      {temple, 1, 3, 25, 0, 2400, 3},   // takes bound gold first; each gives 800 silver, and an entry for today
      {temple, 1, 1, 25, 0, 2400, 3},
  };
  for (auto& [activity, forGold, times, gold, bound, silver, added] : cases) {
    Command(CLIENT_CUSTOMMSG_BACKTO_PLAY, {activity, forGold, times});
    With([&](Player& p) {
      const std::vector<int64_t> left{p.Get(prop::GoldCoin), p.Get(prop::BindGoldCoin), p.Get(prop::SilverCoin),
          MissedActivities::Find(p, temple)->added};
      EXPECT_EQ(left, (std::vector<int64_t>{gold, bound, silver, added})) << activity << " " << forGold << " " << times;
    });
  }
  Say("set Level 400");  // the highest level, where experience alone isn't sold
  Say("clock 86400");
  for (auto [activity, paid] : {std::pair(spying, 0), {temple, 800}}) {
    const int64_t before = ParseLong(Say("get SilverCoin"));
    Command(CLIENT_CUSTOMMSG_BACKTO_PLAY, {activity, 0, 1});
    EXPECT_EQ(before - ParseLong(Say("get SilverCoin")), paid) << activity;
  }
}

TEST_F(PlayedTest, WhoeverAsksAtMidnightPaysNothingThatHeHasNotRead) {
  constexpr int temple = 8001007, signIn = 53, gold = 1000;
  int activity = 0, firstDay = 0, price = 15;
  With([&](Player& p) {
    for (const sandbox::ActivityPart& part : sandbox::PartsOf(p, signIn)) {
      if (part.GetStatus() != sandbox::ActivityPart::Reached) continue;
      activity = part.Activity();
      firstDay = part.Key();
      price += part.Number("r");
    }
  });
  ASSERT_GT(firstDay, 0);
  Say("set Level 16");
  Say("set GoldCoin " + std::to_string(gold));
  Say("clock 86400");
  Say("delay 500");
  for (int paid : {0, price}) {
    Command(CLIENT_CUSTOMMSG_BACKTO_PLAY, {temple, 1, 1});
    Command(CLIENT_CUSTOMMSG_NEW_ACTIVITY_GET_REWARD, {activity, firstDay});  // was free yesterday
    EXPECT_EQ(gold - ParseInt(Say("get GoldCoin")), paid);
    for (int frames = 0; frames < 20; ++frames) client.Frame();
  }
}

TEST_F(PlayedTest, GoldBringsTheEntriesThatItPromises) {
  Say("set Level 60");
  Say("clock 86400");
  Say("set GoldCoin 1000");
  constexpr int teamLairs = 8001004;  // entries for these are counted elsewhere
  std::map<int, int> events;  // by activity
  With([&](Player&) {
    for (auto& [id, prizes] : ConfigManager::Get<ResourceBackCfgLoader>()->GetData())
      if (const int activity = ParseInt(prizes.ActiveName); prizes.IsCopy != 0 && activity != teamLairs)
        events[activity] = EventsOf(*ConfigManager::Get<ActiveMainCfgLoader>()->GetConfig(activity)).at(0);
  });
  EXPECT_FALSE(events.empty());
  for (auto [activity, event] : events) {
    auto left = [&, event = event] {
      int entries = 0;
      With([&](Player& p) {
        entries = sandbox::EventsLeft(p, *ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleCfgByID(event));
      });
      return entries;
    };
    const int before = left();
    Command(CLIENT_CUSTOMMSG_BACKTO_PLAY, {activity, 1, 1});
    EXPECT_EQ(left(), before + 1) << activity;
  }
}

TEST_F(PlayedTest, DeedsPayOnce) {
  constexpr int toLevel10 = 24201, toLevel80 = 24205;
  Say("set Level 15");
  With([](Player& p) { EXPECT_EQ(ReachedDeeds::Of(p).Count(), 0) << "nobody is told before he can read of them"; });
  Say("set Level 25");
  Say("set SilverCoin 0");
  for (int deed : {toLevel10, toLevel10, toLevel80, 0}) Command(CLIENT_CUSTOMMSG_REQ_ACHIEVEMENT_REWARD, {deed});
  With([](Player& p) {
    EXPECT_EQ(p.Get(prop::SilverCoin), 500);
    constexpr int toWinFive = 24504, temple = 19011;
    for (bool won : {false, true}) {
      sandbox::EventEnded(p, temple, won);
      EXPECT_EQ(DeedSteps::Find(p, toWinFive)->progress, won);
    }
  });
}

TEST_F(PlayedTest, SigningInPaysTwiceToVips) {
  constexpr int signIn = 1003, fifthDay = 1003005, stone = 20210024;
  for (int vip : {0, 2}) {
    Say("empty 6");
    Say("vip " + std::to_string(vip));
    Say("activity open 1003");
    With([](Player& p) {
      for (sandbox::ActivityPart& part : sandbox::PartsOfActivity(p, signIn))
        if (part.Key() == fifthDay) part.SetStatus(sandbox::ActivityPart::Reached);
    });
    Command(CLIENT_CUSTOMMSG_NEW_ACTIVITY_GET_REWARD, {signIn, fifthDay});
    With([=](Player& p) { EXPECT_EQ(p.Bag().Count(stone), vip > 0 ? 2 : 1); });
  }
}

// The player has nearly all of the week's experience, and spends the silver that a weekly quest asks for.
TEST_F(PlayedTest, AWeekOfTheSeasonBringsSoMuchAndNoMore) {
  With([](Player& p) {
    const int most = ConfigManager::Get<SeasonCardPublicCfgLoader>()->Number("MaxWeekEXP");
    p.Set(prop::SeasonCardWeekExp, most - 1);
    sandbox::MoneySpent(p, sandbox::Silver, 100'000);
    EXPECT_EQ(p.Get(prop::SeasonCardWeekExp), most);
  });
}

TEST_F(PlayedTest, TheSeasonGivesWhatItsLevelsAllow) {
  With([](Player& p) { EXPECT_EQ(p.Get(prop::Season), 1) << "from the first day on"; });
  Say("set Level 22");  // otherwise some offers are of no use yet, and aren't sold
  Say("set GoldCoin 1000");
  Say("item 20016010 3");  // all copies of this costume that a wardrobe takes
  With([](Player& p) {
    constexpr int days = 2;
    for (const SeasonTasks& task : SeasonTasks::Of(p)) {
      if (task.condition == days) {
        EXPECT_EQ(task.progress, task.week <= 1) << "his first day counts, of week " << task.week;
      }
    }
    for (const SeasonLevels& level : SeasonLevels::Of(p))
      EXPECT_NE(level.prize, "") << "level " << level.level << " costs gold, but needs the premium pass";
  });
  struct Case {
    CLIENT_CUSTOM_MESSAGE_ENUM command;
    int first, second, gold, level, coins;
  } cases[] = {
      {CLIENT_CUSTOMMSG_SEASON_CARD_GET_REWARD, 5, 0, 1000, 1, 0},   // level not reached
      {CLIENT_CUSTOMMSG_SEASON_CARD_GET_REWARD, 1, 1, 1000, 1, 0},   // the player hasn't bought the premium rewards
      {CLIENT_CUSTOMMSG_SEASON_CARD_GET_BOX, 0, 0, 1000, 1, 0},
      {CLIENT_CUSTOMMSG_SEASON_CARD_BUY_LEVEL, -3, 0, 1000, 1, 0},
      {CLIENT_CUSTOMMSG_SEASON_CARD_BUY_LEVEL, 100, 0, 1000, 1, 0},  // only 99 levels are left
      {CLIENT_CUSTOMMSG_SEASON_CARD_BUY_LEVEL, 6, 0, 919, 7, 0},     // with a discount of a tenth
      {CLIENT_CUSTOMMSG_SEASON_CARD_GET_REWARD, 5, 0, 919, 7, 30},
      {CLIENT_CUSTOMMSG_SEASON_CARD_GET_REWARD, 5, 0, 919, 7, 30},
      {CLIENT_CUSTOMMSG_SEASON_CARD_BUY_CARD, 3, 0, 919, 7, 30},
      {CLIENT_CUSTOMMSG_SEASON_CARD_BUY_CARD, 2, 0, 919, 7, 30},     // the player has no use for its gift
      {CLIENT_CUSTOMMSG_SEASON_CARD_BUY_CARD, 1, 0, 619, 7, 30},
      {CLIENT_CUSTOMMSG_SEASON_CARD_BUY_CARD, 1, 0, 619, 7, 30},
      {CLIENT_CUSTOMMSG_SEASON_CARD_GET_REWARD, 1, 1, 619, 7, 80},
      {CLIENT_CUSTOMMSG_SEASON_CARD_SHOP_BUY, 1, -1, 619, 7, 80},
      {CLIENT_CUSTOMMSG_SEASON_CARD_SHOP_BUY, 1, 4, 619, 7, 80},     // three a week
      {CLIENT_CUSTOMMSG_SEASON_CARD_SHOP_BUY, 1, 3, 619, 7, 20},
      {CLIENT_CUSTOMMSG_SEASON_CARD_SHOP_BUY, 1, 1, 619, 7, 20},
  };
  for (auto& [command, first, second, gold, level, coins] : cases) {
    Command(command, {first, second});
    With([&](Player& p) {
      EXPECT_EQ((std::vector{p.Get(prop::GoldCoin), p.Get(prop::SeasonCardLevel), p.Get(prop::OrderCoin)}),
          (std::vector{gold, level, coins}))
          << int(command) << " " << first << " " << second;
    });
  }

  // The season began on Monday, two days ago. After 28 days and a break of 7, a new one begins for everybody.
  for (int day = 0; day < 33; ++day) Say("clock 86400");
  With([](Player& p) {
    EXPECT_EQ((std::vector{p.Get(prop::SeasonCardLevel), p.Get(prop::SeasonCardBuyState), p.Get(prop::SeasonCardDay)}),
        (std::vector{1, 0, 1}));
    EXPECT_EQ(SeasonLevels::Find(p, 5)->claimed, 0);
    const auto letters = p.Record("RecvLetterRec");
    const int row = letters.Find(6, "letter_earned_text#season_over");
    ASSERT_GE(row, 0) << "what he has reached and not taken comes by letter";
    for (const char* left : {"20210001", "20210003"})  // of the free and the premium rewards
      EXPECT_NE(letters.Get(row, 8).GetString().find(left), std::string::npos) << left;
  });
}
