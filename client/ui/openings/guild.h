#pragma once
#include "core/opening.h"
#include "records/red_packets.h"

struct VisitGuild {
  std::optional<std::string> place;   // a building of the guild's house, or the tab
  std::optional<std::string> button;  // a button on the tab
  OPENS("FactionSelectPanel", place, button);
};

struct ChangeNotice {
  std::string notice;
  OPENS("GuildAnnouncementUIPanel", notice);
};

struct GiveOffice {
  std::string name;
  OPENS("FactionJurisdictionPanel", name);
};

struct SeeStreakPrizes {
  int streak = 0;
  int64_t champion = 0;  // the guild that holds the title; -1: none
  OPENS("LeagueRewardShowPanel", streak, champion);
};

struct SeeStreakEndPrize {
  int streak = 0;
  OPENS("TerminateRulePanel", streak);
};

struct LookIntoPacket {
  Ref<Box<GuildPackets>> packet;  // its current state
  OPENS("RedPacketSeeUIPanel", packet);
};
