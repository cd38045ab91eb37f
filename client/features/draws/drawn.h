#pragma once
#include "records/draws.h"
#include "services/activities/new_activity_manage.h"
#include "ui/lists/message_cell.h"

// Functions for all draws that use tickets: the prizes, the log of winners, and the time left to draw.
struct AwardItemInfo {
  int AwardItemId = 0, AwardItenNum = 0;
};
std::vector<AwardItemInfo> ReadAwards(const PrizesDrawn& drawn);  // for one draw or ten; empty for other numbers
std::vector<std::string> ReadLog(const PrizeWinners& winners);  // one line per prize

// Shows the time left. The buttons are grey after the draws have ended, until claiming ends, too.
void ShowDrawTime(WidgetOf<Text> time, int activity, std::initializer_list<WidgetOf<Node>> buttons);

// Shows a line of the log in a cell of its list. "\n" breaks the line.
void ShowLogLine(const Ref<LoopViewPoolCell>& cell, const std::vector<std::string>& lines, int index);
void OpenLog(const std::vector<std::string>& lines);  // in a separate window
