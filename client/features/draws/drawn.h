#pragma once
#include "records/draws.h"
#include "services/activities/new_activity_manage.h"
#include "ui/lists/message_cell.h"

// What draws for tickets share: what they have brought, who has won what, and until when one can draw.
struct AwardItemInfo {
  int AwardItemId = 0, AwardItenNum = 0;
};
std::vector<AwardItemInfo> ReadAwards(const PrizesDrawn& drawn);  // of one draw or ten; none for other numbers
std::vector<std::string> ReadLog(const PrizeWinners& winners);  // a line for each prize

// Grey between the end of the draws and that of the claims.
void ShowDrawTime(WidgetOf<Text> time, int activity, std::initializer_list<WidgetOf<Node>> buttons);

// The lines of the log, each in a cell of its list; "\n" in them breaks them.
void ShowLogLine(const Ref<LoopViewPoolCell>& cell, const std::vector<std::string>& lines, int index);
void OpenLog(const std::vector<std::string>& lines);  // in a window of its own
