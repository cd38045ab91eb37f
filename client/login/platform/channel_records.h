#pragma once
#include <string>

#include "base/members.h"

// Data that the game and the channel exchange, as JSON objects. The order of the members matters.

// A character that enters the world, for the channel's statistics.
struct SDKRoleInfo {
  FIELD(std::string, serverID);
  FIELD(std::string, serverName);
  FIELD(std::string, roleID);
  FIELD(std::string, roleName);
  FIELD(std::string, roleLevel);
  FIELD(std::string, createRoleTime);  // in seconds since 1970
  FIELD(int, occupationID);
  FIELD(std::string, occupationName);
  FIELD(std::string, occupationMale);
  FIELD(int, fightPower);
  FIELD(int, VIPLevel);
  FIELD(std::string, partyName);
};

struct PayInfo {
  FIELD(std::string, Appname, "Velkarin");
  FIELD(std::string, Extn);
  FIELD(std::string, goodsId);
  FIELD(std::string, goodsName);
  FIELD(std::string, serverName);
  FIELD(std::string, serverId);
  FIELD(std::string, roleName);
  FIELD(std::string, roleId);
  FIELD(std::string, roleLevel);
  FIELD(std::string, roleBalance);
  FIELD(std::string, partyName);
  FIELD(std::string, amount);
  FIELD(std::string, cpOrderId);
  FIELD(std::string, count);
  FIELD(std::string, vipLevel);
  FIELD(std::string, extraParams);
};

struct TarnPayInfo {
  FIELD(std::string, callBackInfo);
  FIELD(std::string, notifyUrl);
  FIELD(int, amount);
  FIELD(std::string, cpOrderId);
  FIELD(std::string, accountId);
  FIELD(std::string, signType);
  FIELD(std::string, sign);
};

struct IOSPayInfo {
  FIELD(std::string, openId);
  FIELD(std::string, money);
  FIELD(std::string, extra);
  FIELD(std::string, orderId);
  FIELD(std::string, pro_info);
};

// A change of account, or a login at the stores "google" and "onestore".
struct ChannelAccount {
  FIELD(std::string, Success);  // "success", "cancel" or "fail"
  FIELD(std::string, UserID);
  FIELD(std::string, Token);
  FIELD(std::string, LoginMethod);
};

// A purchase at one of the two stores.
struct StorePurchase {
  FIELD(std::string, Success);
  FIELD(std::string, packageName);
  FIELD(std::string, productId);
  FIELD(std::string, reponseCode);
  FIELD(std::string, originalJson);
  FIELD(std::string, signature);
  FIELD(std::string, purchaseId);
};
