#include "core/update/client_config.h"
#include "login/announcements/bulletin_window.h"
#include "login/announcements/sys_info.h"
#include "platform/device/wall_clock.h"
#include "platform/scene/scene.h"
#include <gtest/gtest.h>

struct Announcements : testing::Test {
  Announcements() {
    WallClock::SetSource([] { return DateTime(2026, 5, 1, 12).Milliseconds(); });
  }
  ~Announcements() override {
    WallClock::SetSource(nullptr);
    Scene::Stop();
  }
};

TEST_F(Announcements, ValidNoticesComeFirstTheLatestOnTop) {
  SysInfoXmlLoader notices;
  ASSERT_TRUE(notices.LoadXml(R"(<?xml version="1.0"?><!DOCTYPE r [<!ENTITY f SYSTEM "file:///etc/passwd">]><r>
    <i a="2026-04-01" b="2026-04-30" g="over"><e>old</e></i>
    <i a="2026-04-01" b="2026-06-01" g="{b}older{/b}"><e>text &f;</e></i>
    <i a="2026-05-01 12:00:00" b="2026-05-01 12:00:00" g="now"><e>{i}new{/i}<!-- for today -->, <![CDATA[pears & plums]]></e></i>
    <i a="2026-05-02" b="2026-06-01" g="tomorrow"><e>a secret</e></i>
    <i a="2026-04-20" b="soon" g="endless"/></r>)"));
  std::string headlines;
  for (int i = 0; i < 5; ++i) headlines += notices.GetHeadLine(i) + " ";
  EXPECT_EQ(headlines, "now <b>older</b> tomorrow endless over ");
  EXPECT_EQ(notices.GetContent(0), "<i>new</i>, pears & plums\n");
  EXPECT_EQ(notices.GetContent(1), "text &f;\n");
  for (int closed : {2, 3, 4}) EXPECT_EQ(notices.GetContent(closed), "");
  for (auto broken : {"<html></html>", "<r><i g=\"half\"/><i a="}) EXPECT_FALSE(notices.LoadXml(broken)) << broken;
  EXPECT_TRUE(notices.GetSysInfo().empty());
}

TEST_F(Announcements, AreSeenWithinTheirWindow) {
  for (auto [dates, isOpen] :
      {std::pair("2026-05-01 12:00:00_2026-05-01 12:00:00", true), {"2026-04-01_2026-06-01", true},
          {"2026-04-01_2026-04-30", false}, {"2026-04-01", false}, {"", false}, {"2026-04-01_soon", false}}) {
    GameInfoManager::SetAttibute("bulletin_date", dates);
    EXPECT_EQ(BulletinWindow().IsOpen(LocalNow()), isOpen) << dates;
  }
}
