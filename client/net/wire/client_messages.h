#pragma once
#include <span>

#include "base/variant.h"
#include "net/wire/fields.h"
#include "net/wire/messages.h"
#include "net/wire/opcodes.h"

// All messages that the client sends. Write them with Write(...) and read them with Read<...>(message); see fields.h.

struct LoginRequest {
  static constexpr Opcodes Id = CtosLogin;
  int32_t version = 768;
  std::string account, password;
  std::string loginString;  // from the channel, or from the server that the player is leaving
  int32_t loginType = 0;
  std::string deviceId, platformId, serverId, regionId, deviceModel;
  WIRE(version, account, password, loginString, loginType, deviceId, platformId, serverId, regionId, deviceModel);
};

struct CreateRoleRequest {
  static constexpr Opcodes Id = CtosCreateRole;
  struct Argument {
    uint8_t tag = 2, value = 0;
    WIRE(tag, value);
  };
  int32_t slot = 0;
  std::string name;
  uint16_t argumentCount = 3;
  Argument configId, headIndex, startClone;
  WIRE(slot, name, argumentCount, configId, headIndex, startClone);
};

struct DeleteRoleRequest {
  static constexpr Opcodes Id = CtosDeleteRole;
  std::string name;
  WIRE(name);
};

struct ChooseRoleRequest {
  static constexpr Opcodes Id = CtosChooseRole;
  std::string name, startLocation;
  WIRE(name, startLocation);
};

struct ReadyRequest {
  static constexpr Opcodes Id = CtosReady;
  WIRE();
};

// Writes a CtosCustom message: a numbered command with arguments of any type.
NetSender WriteCommand(CLIENT_CUSTOM_MESSAGE_ENUM command, std::span<const Variant> args);
// Adds the arguments to `args`. The format doesn't distinguish signed and unsigned numbers. They are read as UINT8,
// INT16, INT32, INT64, DOUBLE and STRING.
CLIENT_CUSTOM_MESSAGE_ENUM ReadCommand(NetReceiver& message, QuickVarList& args);
