#pragma once  // To know the player's guild and rank, or to ask the server about the guild: Guild
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "properties/guild.h"
#include "records/guild.h"
#include "ui/widgets/shortcuts.h"

// The player's guild. Requests to the server and its answers are in records/guild.h:
//
//   Send(SeeGuild{Guild::Own()});
namespace Guild {
inline int64_t Own() { return MainPlayer()->Get(prop::GuildGuid); }  // below 1 if the player has no guild
inline bool Exists() { return Own() >= 1; }
inline int Position() { return MainPlayer()->Get(prop::GuildPosition); }
// The leader and the aides, who may accept members and more.
inline bool Leads() { return Exists() && (Position() == guild_pos_leader || Position() == guild_pos_aide); }

std::string PositionText(int position);
std::string GradeText(int grade);
void ShowRank(WidgetOf<Text> text, WidgetOf<SImage> medal, int rank);  // shows a medal for the first three ranks
}  // namespace Guild
