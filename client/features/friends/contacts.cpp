/*
 * Builds the list of contacts of one kind by copying the main player's records into new
 * Friend_Info entries, so the caller can keep or change the result freely. A kind without a
 * branch, such as enemy, gives an empty list. Entries without a name are dropped, and only friends
 * are sorted, so the other kinds keep the order of their records.
 */
#include "features/friends/contacts.h"

#include <algorithm>

#include "base/text.h"
#include "net/net_object_manager.h"
#include "records/player_records.h"
#include "records/friends.h"
#include "tables/roles.h"

std::vector<Friend_Info> Contacts(SELECT_TYPE kind) {
  std::vector<Friend_Info> contacts;
  if (kind == SELECT_TYPE::recent_contacts)
    for (const RecentContacts& who : RecentContacts::Of(MainPlayer())) {
      const auto known = Friends::Find(MainPlayer(), who.name);  // only friends' levels are known
      // The id, the online state and the guild keep their defaults here, even if the same player
      // is also a friend.
      contacts.push_back({.m_name = who.name,
          .m_level = known ? known->level : 0,
          .m_roleKey = who.roleKey,
          .intimacy = GameItemUtil::GetIntimacyByPlayerName(who.name),
          .m_whirsper = who.unread});
    }
  // Intimacy stays at -1 for blocked players, which the lists take as "no hearts".
  if (kind == SELECT_TYPE::blacklist)
    for (const Blacklist& who : Blacklist::Of(MainPlayer()))
      contacts.push_back({.m_name = who.name,
          .m_RGuid = who.role,
          .m_level = who.level,
          .m_viplevel = who.vipLevel,
          .m_roleKey = who.roleKey,
          .m_guildName = who.guild});
  if (kind == SELECT_TYPE::friends)
    for (const Friends& who : Friends::Of(MainPlayer()))
      contacts.push_back({.m_name = who.name,
          .m_RGuid = who.role,
          .m_level = who.level,
          .m_viplevel = who.vipLevel,
          .m_isOnline = who.online,
          .m_roleKey = who.roleKey,
          .m_guildName = who.guild,
          .intimacy = who.intimacy});
  std::erase_if(contacts, [](const Friend_Info& who) { return who.m_name.empty(); });
  if (kind == SELECT_TYPE::friends)
    std::ranges::stable_sort(contacts, [](auto& a, auto& b) {
      // Pairs compare by their first part, then by the second: an online friend of level 10 comes
      // before an offline one of level 90. Equal friends keep the order of the records, because
      // the sort is stable.
      return std::pair(a.m_isOnline == 1, a.m_level) > std::pair(b.m_isOnline == 1, b.m_level);
    });
  return contacts;
}
