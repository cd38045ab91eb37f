#pragma once
#include "core/opening.h"
#include "records/red_packets.h"

struct VisitGuild {
  std::optional<std::string> place;   // what the house shows, or the tab
  std::optional<std::string> button;  // of a tab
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
  int64_t champion = 0;  // the guild that has it; -1: none
  OPENS("LeagueRewardShowPanel", streak, champion);
};

struct SeeStreakEndPrize {
  int streak = 0;
  OPENS("TerminateRulePanel", streak);
};

struct LookIntoPacket {
  Ref<Box<GuildPackets>> packet;  // as it is now
  OPENS("RedPacketSeeUIPanel", packet);
};
