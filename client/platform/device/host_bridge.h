#pragma once
#include <map>
#include <string>
#include <variant>
#include <vector>

#include "base/object.h"

using HostValue = std::variant<std::string, int, std::vector<std::string>>;
using HostArguments = std::vector<HostValue>;

// The application around the game: on a phone the store's own program, here the desktop.
class Host : public Object {
 public:
  virtual bool Call(const std::string& method, const HostArguments& arguments) = 0;
  virtual void OpenAddress(const std::string& address) = 0;  // in the browser
};

// The game's door to its host. Calls never fail for the caller: what goes wrong is logged, and the
// answer is false. Main thread.
class HostBridge {
 public:
  static bool Call(const std::string& method, const HostArguments& arguments = {});  // Call("Pay", {product, order})
  static void OpenAddress(const std::string& address);  // http and https alone

  // For hosts, from any thread: calls a handler of the node's components in the next frame.
  //   HANDLER(OnLoginCallBack);
  //   void OnLoginCallBack(const std::string& text);
  static void Send(std::string node, std::string handler, std::string text = "");

  static void SetHost(Ref<Host> host);  // none: the desktop
};

// Answers as a desktop can: files are there or not, every permission is given, the rest is false.
class DesktopHost : public Host {
 public:
  bool Call(const std::string& method, const HostArguments& arguments) override;
  void OpenAddress(const std::string& address) override;
};

// For tests: notes every call, and plays the host that the test describes.
class ScriptedHost : public Host {
 public:
  struct Answer {
    bool result = false;
    std::string node, handler, text;  // sent back when there is a handler
  };
  std::map<std::string, Answer> answers;  // by method; any other method throws, like a host without it
  std::vector<std::string> calls;         // `Pay("gold", 3)`

  bool Call(const std::string& method, const HostArguments& arguments) override;
  void OpenAddress(const std::string& address) override;
};
