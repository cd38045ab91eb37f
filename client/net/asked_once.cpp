/*
 * Turns a listed command and its arguments into a text key, and keeps the key with the number from
 * ServerAnswers until those answers have come. Meanwhile the same key counts as under way; other
 * commands pass unrecorded.
 */
#include "net/asked_once.h"

#include "net/server_answers.h"

REGISTER(AskedOnce);

static bool IsRewardOrEntry(CLIENT_CUSTOM_MESSAGE_ENUM command) {
  static constexpr CLIENT_CUSTOM_MESSAGE_ENUM commands[] = {CLIENT_CUSTOMMSG_EVENT_ACCEPT,
      CLIENT_CUSTOMMSG_BOSS_CLONE_ENTER, CLIENT_CUSTOMMSG_LAOJUN_ACCEPT, CLIENT_CUSTOMMSG_ACTIVE_AWARD,
      CLIENT_CUSTOMMSG_FIRST_RECHARGE_GET_AWARD, CLIENT_CUSTOMMSG_GET_GIFT_CARD, CLIENT_CUSTOMMSG_GET_LETTER_APPENDIX,
      CLIENT_CUSTOMMSG_GET_SPECIAL_AWARD, CLIENT_CUSTOMMSG_MONTH_CARD_GET, CLIENT_CUSTOMMSG_NEW_ACTIVITY_GET_REWARD,
      CLIENT_CUSTOMMSG_NEW_ACTIVITY_GRAND_GET, CLIENT_CUSTOMMSG_REQ_ACHIEVEMENT_REWARD,
      CLIENT_CUSTOMMSG_REQ_GET_LOVE_BOX, CLIENT_CUSTOMMSG_REQ_GET_REDBAG, CLIENT_CUSTOMMSG_SEASON_CARD_GET_BOX,
      CLIENT_CUSTOMMSG_SEASON_CARD_GET_REWARD, CLIENT_CUSTOMMSG_SEASON_CARD_GET_SEASON_TASK_REWARD,
      CLIENT_CUSTOMMSG_VIP_DAY_GIFT_BAG_GET, CLIENT_CUSTOMMSG_VIP_GOLD_GET, CLIENT_CUSTOMMSG_TASK_BOUNTY_EXTRA,
      CLIENT_CUSTOMMSG_TASK_GUILD_EXTRA, CLIENT_CUSTOMMSG_TASK_SPY_EXTRA};
  return std::ranges::count(commands, command) > 0;
}

bool AskedOnce::IsUnderWay(CLIENT_CUSTOM_MESSAGE_ENUM command, std::span<const Variant> args) {
  if (!IsRewardOrEntry(command)) return false;
  std::string key = std::to_string(int(command));
  // The spaces keep values apart: 1 and 23 give " 1 23", while 12 and 3 give " 12 3".
  for (const Variant& value : args) key += " " + value.ToString();
  auto& requests = Instance()->requests_;
  // Runs before the lookup, because an answered request may be made again and nothing else removes
  // its key.
  std::erase_if(requests, [](auto& request) { return ServerAnswers::HaveCome(request.second); });
  if (requests.contains(key)) return true;
  requests[key] = ServerAnswers::Expect();
  return false;
}
