#include <gtest/gtest.h>

#include "records/chat.h"
#include "records/guild.h"
#include "records/weddings.h"

// Some servers leave out the end of the last entry.
TEST(CutLists, TheLastEntryCounts) {
  const auto found = ReadSaid<GuildsFound>(std::vector<Variant>{16, "Herons", 4}).guilds;
  ASSERT_EQ(found.size(), 1u);
  EXPECT_EQ(found[0].m_guildName, "Herons");
  EXPECT_FALSE(found[0].m_guildGrade);
  EXPECT_TRUE(ReadSaid<GuildsFound>(std::vector<Variant>{16}).guilds.empty());

  const auto talk = ReadSaid<GuildTalk>(std::vector<Variant>{"Li", 0, "Hello", 1.0, 0, 0, 0, 0, 30, "Wen", 0, "Hi"});
  ASSERT_EQ(talk.lines.size(), 2u);
  EXPECT_EQ(talk.lines[1].text, "Hi");

  const auto couples =
      ReadSaid<CoupleList>(std::vector<Variant>{0, "Li", "Lan", 90, 3, 4, 46000, "Wen", "Mei"}).couples;
  ASSERT_EQ(couples.size(), 2u);
  EXPECT_EQ(couples[1].second, "Mei");
  EXPECT_TRUE(ReadSaid<CoupleList>(std::vector<Variant>{0, "Li"}).couples.empty());

  const auto hours = ReadSaid<WeddingHours>(std::vector<Variant>{3, "Li", "Lan", 5, "Wen"}).booked;
  ASSERT_EQ(hours.size(), 2u);
  EXPECT_EQ(hours[1].place, 5);
}
