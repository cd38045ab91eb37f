// Rewards for places and scores in contests.
#include "records/rankings.h"
#include "tables/arena.h"
#include "tables/team_ranks.h"
#include "tests/core/tables.h"

TEST(ContestTables, PlacesAndScoresFallIntoBands) {
  Tables tables;
  tables.Add("arena_rank_award", "ID\tItemAward\n1\t501,10\n3\t501,@day*2+0.9;-3,7\n10\t502\n");
  tables.Add("hundun_score_prize_cfg",
      "Score\tLevel\tPrizeID\n100\t1\t11\n100\t50\t12\n200\t1\t21\n200\t50\t22\n300\t1\t31\n");
  tables.Add("moba_dan_cfg", "Dan\tLine\tTotalScore\n1\t1\t20\n1\t2\t40\n2\t1\t70\n");
  ConfigManager::CreateInstance();
  Tables::Load();

  auto awards = ConfigManager::Get<ArenaRankAwardCfgLoader>();
  for (auto [rank, band] : {std::pair(1, 1), {2, 3}, {3, 3}, {4, 10}, {11, 0}})
    EXPECT_EQ(awards->GetConfig(rank) ? awards->GetConfig(rank)->ID : 0, band) << rank;
  using Things = std::vector<std::pair<int, int>>;
  EXPECT_EQ(awards->GetConfig(2)->For<Things>(6), (Things{{501, 12}, {-3, 7}}));
  EXPECT_TRUE(awards->GetConfig(9)->For<Things>(6).empty()) << "an entry without an amount";

  auto prizes = ConfigManager::Get<ArenaScorePrizeLoader>();
  const struct {
    int score, level, prize, next, target;
  } cases[] = {{50, 60, 0, 12, 100}, {250, 60, 22, 31, 300}, {250, 10, 21, 31, 300}, {350, 10, 31, 31, 300}};
  for (auto& at : cases) {
    int target = 0;
    EXPECT_EQ(prizes->GetDropID(at.score, at.level), at.prize) << at.score;
    EXPECT_EQ(prizes->GetNextDropID(at.score, at.level, target), at.next) << at.score;
    EXPECT_EQ(target, at.target) << at.score;
  }
  for (auto [score, step] : {std::pair(0, 20), {20, 20}, {21, 40}, {500, 70}})
    EXPECT_EQ(ConfigManager::Get<MoBaDanCfgLoader>()->GetSelfDan(score)->TotalScore, step) << score;
}

// Each value of a block has its own place. Only the ranking by fight power has the same value twice.
TEST(Rankings, TellEverythingAboutAPlayer) {
  RankedPlayer sent{.place = 4,
      .name = "Wen",
      .guild = "Herons",
      .power = 900,
      .sex = 1,
      .body = 11,
      .head = 12,
      .weapon = 13,
      .wing = 14,
      .grade = 15,
      .style = 16,
      .value = 17,
      .kind = 18};
  for (int i = 0; i <= int(Ranking::AllLadders); ++i) {
    const RankingInfo& info = RankingInfo::Of(Ranking(i));
    if (Ranking(i) == Ranking::Power) sent.value = sent.power;
    else sent.value = 17;
    std::vector<Variant> values{0, 0, 1};
    info.Write(sent, values);
    ASSERT_EQ(int(values.size()), RankingInfo::Head + info.block.width) << i;
    QuickVarList args;
    args.AddList(values);
    const RankedPlayer read = info.Read(args, RankingInfo::Head);
    EXPECT_EQ(std::tie(read.place, read.name, read.guild, read.power, read.sex, read.body, read.head, read.weapon,
                  read.wing, read.grade, read.style, read.value),
        std::tie(sent.place, sent.name, sent.guild, sent.power, sent.sex, sent.body, sent.head, sent.weapon, sent.wing,
            sent.grade, sent.style, sent.value))
        << i;
  }
}
