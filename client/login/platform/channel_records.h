#pragma once
#include <string>

#include "base/members.h"

// What the game tells the channel, and the channel the game. They travel as JSON objects with these
// members in this order.

// A role that enters the world, for the channel's own statistics.
struct SDKRoleInfo {
  FIELD(std::string, serverID);
  FIELD(std::string, serverName);
  FIELD(std::string, roleID);
  FIELD(std::string, roleName);
  FIELD(std::string, roleLevel);
  FIELD(std::string, createRoleTime);  // seconds since 1970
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

// An account change or, on the stores "google" and "onestore", a sign-in.
struct ChannelAccount {
  FIELD(std::string, Success);  // "success", else "cancel" or "fail"
  FIELD(std::string, UserID);
  FIELD(std::string, Token);
  FIELD(std::string, LoginMethod);
};

// A purchase in one of the two stores.
struct StorePurchase {
  FIELD(std::string, Success);
  FIELD(std::string, packageName);
  FIELD(std::string, productId);
  FIELD(std::string, reponseCode);
  FIELD(std::string, originalJson);
  FIELD(std::string, signature);
  FIELD(std::string, purchaseId);
};
