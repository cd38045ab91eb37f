#pragma once
#include <stdexcept>

#include "base/registry.h"
#include "login/platform/channel_records.h"

// A channel distributes the game and manages accounts. Its kits pass requests of the game to the host. The table
// "platform_cfg" names the kits of each channel. To add a channel, write a class for each interface, and add its rows
// there.

class IAccount : public Object {
 public:
  using Family = IAccount;
  virtual void Init() {}
  virtual void Login() {}  // the answer goes to PlatformManager
  virtual void Logout() {}
  virtual void Exit() {}
  virtual void SelectServer() {}
};

class IPay : public Object {
 public:
  using Family = IPay;
  virtual void Pay(const std::string& /*order*/) {}  // `order` is JSON
};

struct NotSupported : std::logic_error {
  NotSupported() : logic_error("the channel's kit does not support this") {}
};

// Reports characters to the channel, as JSON. iPhones get the object itself, with a flag for new characters.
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
class DefultAccount : public IAccount {    // without a channel: uses what the player has typed
 public:
  void Init() override;
  void Login() override;
  void Logout() override;
  void Exit() override;
};
