#pragma once
#include <optional>
#include <string>

// What a channel tells of a player who has signed in.
struct ChannelLogin {
  std::string account, token, regionId;
  std::string payToken, flag;  // of the channel "hurn"
  std::string method;          // "google" or "Naver"
  bool isElsewhere = false;    // the channel tells account and token with the change of the account
};

// Reads the answer to a login, whose form depends on the channel; none when the player has not signed
// in. A malformed one throws std::runtime_error, whose text tells nothing of the answer.
std::optional<ChannelLogin> ReadChannelLogin(const std::string& platformId, const std::string& payload);
