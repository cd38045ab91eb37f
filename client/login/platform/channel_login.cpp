#include "login/platform/channel_login.h"

#include "base/log.h"
#include "base/text.h"
#include "core/helpers/json_records.h"
#include "login/platform/channel_records.h"

namespace {
struct IOSAnswer {
  FIELD(std::string, code);
  FIELD(std::string, data);
};
struct IOSUser {
  FIELD(std::string, id);
  FIELD(std::string, token);
};

std::optional<ChannelLogin> ReadIOSLogin(const std::string& payload) {
  IOSAnswer answer = FromJson<IOSAnswer>(payload);
  if (answer.code != "1") return LogError("Login failed"), std::nullopt;
  IOSUser user = FromJson<IOSUser>(answer.data);
  return ChannelLogin{.account = user.id, .token = user.token};
}

std::optional<ChannelLogin> ReadStoreLogin(const std::string& payload) {
  ChannelAccount answer = FromJson<ChannelAccount>(payload);
  if (answer.Success != "success") return std::nullopt;
  return ChannelLogin{.account = answer.UserID, .token = answer.Token, .method = answer.LoginMethod};
}

// Reads an answer such as "success_ACCOUNT_TOKEN_REGION".
std::optional<ChannelLogin> ReadFieldsLogin(const std::string& platformId, const std::string& payload) {
  std::vector<std::string> fields;
  for (std::string_view field : Split(payload, '_')) fields.emplace_back(field);
  if (fields[0] != "success") return std::nullopt;
  auto need = [&](size_t count) {
    if (fields.size() <= count) throw std::runtime_error("it has too few fields");
  };
  if (platformId.empty() || platformId == "zorb" || platformId == "NPzorb")
    return need(3), ChannelLogin{.account = fields[1], .token = fields[2], .regionId = fields[3]};
  if (platformId == "tarn") return need(1), ChannelLogin{.account = platformId, .token = fields[1]};
  if (platformId == "hurn")
    return need(4), ChannelLogin{.account = fields[1], .token = fields[2], .payToken = fields[3], .flag = fields[4]};
  return ChannelLogin{.isElsewhere = true};
}
}  // namespace

std::optional<ChannelLogin> ReadChannelLogin(const std::string& platformId, const std::string& payload) {
  if (platformId == "iOS") return ReadIOSLogin(payload);
  if (platformId == "google" || platformId == "onestore") return ReadStoreLogin(payload);
  return ReadFieldsLogin(platformId, payload);
}
