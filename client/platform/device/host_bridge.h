#pragma once
#include <map>
#include <string>
#include <variant>
#include <vector>

#include "base/object.h"

using HostValue = std::variant<std::string, int, std::vector<std::string>>;
using HostArguments = std::vector<HostValue>;

// The application that the game runs in: the store's own program on a phone, the desktop here.
class Host : public Object {
 public:
  virtual bool Call(const std::string& method, const HostArguments& arguments) = 0;
  virtual void OpenAddress(const std::string& address) = 0;  // opens it in the browser
};

// Calls from the game to its host. They never throw: errors are logged and return false. Main thread.
class HostBridge {
 public:
  static bool Call(const std::string& method, const HostArguments& arguments = {});  // Call("Pay", {product, order})
  static void OpenAddress(const std::string& address);  // only http and https

  // For hosts, from any thread. Calls a handler of the node's components in the next frame.
  //   HANDLER(OnLoginCallBack);
  //   void OnLoginCallBack(const std::string& text);
  static void Send(std::string node, std::string handler, std::string text = "");

  static void SetHost(Ref<Host> host);  // none: the desktop
};

// Does what a desktop can: it checks whether files exist and grants every permission. All other calls return false.
class DesktopHost : public Host {
 public:
  bool Call(const std::string& method, const HostArguments& arguments) override;
  void OpenAddress(const std::string& address) override;
};

// For tests. Records each call and answers as the test says.
class ScriptedHost : public Host {
 public:
  struct Answer {
    bool result = false;
    std::string node, handler, text;  // sent back if `handler` is set
  };
  std::map<std::string, Answer> answers;  // by method; other methods throw, as on a host that doesn't know them
  std::vector<std::string> calls;         // `Pay("gold", 3)`

  bool Call(const std::string& method, const HostArguments& arguments) override;
  void OpenAddress(const std::string& address) override;
};
