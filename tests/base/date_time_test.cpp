#include "base/date_time.h"

#include <gtest/gtest.h>

#include <cmath>

TEST(DateTime, KnowsTheCalendar) {
  DateTime leapDay(2024, 2, 29, 23, 5, 9);
  EXPECT_EQ(leapDay.ToString("yyyy-MM-dd HH:mm:ss"), "2024-02-29 23:05:09");
  EXPECT_EQ((leapDay + TimeSpan::FromDays(1)).ToString("d/M H:m"), "1/3 23:5");
  EXPECT_EQ(leapDay.DayOfWeek(), 4);
  EXPECT_EQ(leapDay.Date(), DateTime(2024, 2, 29));
  EXPECT_EQ((DateTime(2024, 3, 1) - leapDay).TotalSeconds(), 54 * 60 + 51);

  DateTime before1970(1899, 12, 30, 1);
  EXPECT_EQ(before1970.ToString("yyyy-MM-dd HH"), "1899-12-30 01");
  EXPECT_EQ(before1970.DayOfWeek(), 6);
}

TEST(DateTime, TakesAnyNumber) {
  EXPECT_EQ(DateTime(INT64_MAX).Year(), 9999);
  EXPECT_EQ(DateTime(INT64_MIN).ToString("yyyy-MM-dd"), "0001-01-01");
  EXPECT_EQ((DateTime(1899, 12, 30) + TimeSpan::FromDays(1e300)).Year(), 9999);
  EXPECT_EQ(TimeSpan::FromDays(std::nan("")).milliseconds, 0);
}

TEST(DateTime, IsReadFromTheUsualForms) {
  EXPECT_EQ(DateTime::Parse("2026-05-01 09:30:15"), DateTime(2026, 5, 1, 9, 30, 15));
  EXPECT_EQ(DateTime::Parse("2026/5/1T9:30"), DateTime(2026, 5, 1, 9, 30));
  EXPECT_EQ(DateTime::Parse("2024-02-29"), DateTime(2024, 2, 29));
  for (const char* wrong : {"", "soon", "2026-05", "2026-02-30", "2026-13-01", "2026-05-01 25:00", "0000-01-01"})
    EXPECT_FALSE(DateTime::Parse(wrong)) << wrong;
}
