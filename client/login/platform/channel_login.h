#pragma once
#include <optional>
#include <string>

// What a channel reports about a player who has signed in.
struct ChannelLogin {
  std::string account, token, regionId;
  std::string payToken, flag;  // only for the channel "hurn"
  std::string method;          // "google" or "Naver"
  bool isElsewhere = false;    // account and token arrive separately, with the change of account
};

// Reads the answer to a login, whose format depends on the channel. Returns none if the player hasn't signed in. Throws
// std::runtime_error for an invalid answer; its message doesn't contain the answer, which is secret.
std::optional<ChannelLogin> ReadChannelLogin(const std::string& platformId, const std::string& payload);
