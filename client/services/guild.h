#pragma once  // To know the player's guild and what he is there, ask it something: Guild
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "properties/guild.h"
#include "records/guild.h"
#include "ui/widgets/shortcuts.h"

// The player's guild. What it is asked, and what it answers, stands in records/guild.h:
//
//   Send(SeeGuild{Guild::Own()});
namespace Guild {
inline int64_t Own() { return MainPlayer()->Get(prop::GuildGuid); }  // below 1: the player is in none
inline bool Exists() { return Own() >= 1; }
inline int Position() { return MainPlayer()->Get(prop::GuildPosition); }
// may let people in, and more
inline bool Leads() { return Exists() && (Position() == guild_pos_leader || Position() == guild_pos_aide); }

std::string PositionText(int position);
std::string GradeText(int grade);
void ShowRank(WidgetOf<Text> text, WidgetOf<SImage> medal, int rank);  // the first three have a medal
}  // namespace Guild
