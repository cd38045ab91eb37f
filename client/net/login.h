#pragma once
#include "net/surroundings.h"
#include "net/wire/client_messages.h"

// Builds the login and role messages from the player's channel and role.

LoginRequest MakeLoginRequest(const std::string& account, const std::string& password, const std::string& loginString);

enum E_LOGIN_TYPE : int {
  LOGIN_ANDROID = 1,
  LOGIN_TARN = 2,
  LOGIN_DRAVELIN_IOS = 3,
  LOGIN_HURN_QQ = 11,
  LOGIN_HURN_WECHAT = 12,
  LOGIN_VEKORA = 31,
  LOGIN_TAIWAN_TALVORY = 108,
  LOGIN_GOOGLE = 109,
  LOGIN_KOREA_NAVER = 110,
};
int LoginTypeOf(const ChannelInfo& channel);  // 0 if none applies

// Reads RoleParams: from "1:35,3:2" it returns 35 for key 1.
int RoleParam(const RoleInfo& role, int key, int fallback = 0);
std::string StartLocationOf(const RoleInfo& role);  // only small clients send one; "" otherwise
