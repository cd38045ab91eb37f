#pragma once
#include <stdexcept>

#include "base/registry.h"
#include "login/platform/channel_records.h"

// A channel is a shop that spreads the game and has the players' accounts. Its kits carry what the
// game wants of it to the host. The table "platform_cfg" names them; a new channel is a class for each
// interface and its rows there.

class IAccount : public Object {
 public:
  using Family = IAccount;
  virtual void Init() {}
  virtual void Login() {}  // the answer comes to the PlatformManager
  virtual void Logout() {}
  virtual void Exit() {}
  virtual void SelectServer() {}
};

class IPay : public Object {
 public:
  using Family = IPay;
  virtual void Pay(const std::string& /*order*/) {}  // as JSON
};

struct NotSupported : std::logic_error {
  NotSupported() : logic_error("the channel's kit does not support this") {}
};

// Reports of roles: as JSON, on an iPhone as they are, with a flag that is set for a new role.
class IRole : public Object {
 public:
  using Family = IRole;
  virtual void EnterGame(const std::string& /*report*/) {}
  virtual void OnCreate(const std::string& /*report*/) {}
  virtual void LevelUp(const std::string& /*report*/) {}
  virtual void EnterGame(const SDKRoleInfo&, bool /*created*/) { throw NotSupported(); }
  virtual void OnCreate(const SDKRoleInfo&, bool /*created*/) { throw NotSupported(); }
  virtual void LevelUp(const SDKRoleInfo&, bool /*created*/) { throw NotSupported(); }
};

class IOSAccount : public IAccount {};     // the host of an iPhone signs in by itself
class DefultAccount : public IAccount {    // without a channel: what the player has typed
 public:
  void Init() override;
  void Login() override;
  void Logout() override;
  void Exit() override;
};
