/*
 * Passes calls between the game and the one current host, which is the desktop until SetHost
 * replaces it. Calls from the game go straight to that host, and what it throws in Call ends in
 * the log. Answers take the other way: Send hands them to the main thread, which looks up a node
 * by its name and runs a handler of one of its components. ScriptedHost uses both ways, so a test
 * can play a whole exchange.
 */
#include "platform/device/host_bridge.h"

#include <SDL.h>

#include <cctype>
#include <cstdio>

#include "base/log.h"
#include "platform/device/files.h"
#include "platform/device/http_client.h"
#include "platform/device/threads.h"
#include "platform/scene/scene.h"

namespace {
Ref<Host>& Current() {
  static Ref<Host> host = New<DesktopHost>();
  return host;
}

std::string ToText(const HostValue& value) {
  if (auto number = std::get_if<int>(&value)) return std::to_string(*number);
  if (auto text = std::get_if<std::string>(&value)) return '"' + *text + '"';
  std::string list;
  for (const std::string& text : std::get<std::vector<std::string>>(value)) list += ", \"" + text + '"';
  // Each text was added with ", " before it, so the first two characters go: a and b give ["a",
  // "b"].
  return '[' + (list.empty() ? "" : list.substr(2)) + ']';
}

// Replaces characters that an address may not contain, or that a launcher might misread, with "%20" and so on.
std::string Encoded(const std::string& address) {
  // "%" is among them, so an address that is already encoded isn't encoded twice.
  static constexpr std::string_view plain = "-._~:/?#[]@!&()*+,;=%";
  std::string encoded;
  for (unsigned char c : address) {
    char hex[4];
    // A space becomes "%20". Characters beyond ASCII are encoded byte by byte, so a two-byte UTF-8
    // letter becomes two such groups. The four chars hold "%", two digits and the final zero.
    std::snprintf(hex, sizeof hex, "%%%02X", c);
    if ((c < 128 && std::isalnum(c)) || plain.find(char(c)) != std::string::npos) encoded += char(c);
    else encoded += hex;
  }
  return encoded;
}
}  // namespace

void HostBridge::SetHost(Ref<Host> host) { Current() = host ? host : New<DesktopHost>(); }

bool HostBridge::Call(const std::string& method, const HostArguments& arguments) {
  bool result = false;
  try {
    result = Current()->Call(method, arguments);
  } catch (const std::exception& error) {  // the log leaves out the arguments, because they may be secret
    LogException("the host's \"" + method + "\" has failed: " + error.what());
  }
  return result;
}

void HostBridge::OpenAddress(const std::string& address) {
  if (!IsOfWeb(address)) return LogWarning("not opened, since it is no address of the web: " + address);
  Guarded([&] { Current()->OpenAddress(Encoded(address)); });
}

void HostBridge::Send(std::string node, std::string handler, std::string text) {
  // Captures copies, because the caller's texts may be gone when this runs.
  MainThread::Run([=] {
    Ref<Node> receiver = Scene::FindByName(node);
    if (!receiver) return LogWarning("the host calls " + node + "." + handler + ", but there is no such node");
    // Walks over a copy, since a handler may add or remove components of this node.
    for (const Ref<Component>& component : std::vector(receiver->Components())) {
      // The first component with a matching handler gets the call, and the search ends there. A
      // handler without a parameter is called too, but the text is lost.
      if (auto whole = FindHandler<const std::string&>(Ref<Object>(component), handler)) return whole(text);
      if (auto bare = FindHandler<>(Ref<Object>(component), handler)) return bare();
    }
    LogWarning("the host calls " + node + "." + handler + ", but no component there has it");
  });
}

bool DesktopHost::Call(const std::string& method, const HostArguments& arguments) {
  // A missing argument or one of another type throws here; HostBridge::Call logs that and returns
  // false.
  if (method == "isFileExists") return Files::Exists(std::get<std::string>(arguments.at(0)));
  return method == "CheckSelfPermission" || method == "ServiceIsConnected";
}

void DesktopHost::OpenAddress(const std::string& address) {
  if (!SDL_WasInit(SDL_INIT_VIDEO)) return LogInfo("nobody is there to read " + address);  // a run without a window
  if (SDL_OpenURL(address.c_str()) != 0) LogWarning("no browser opens " + address + ": " + SDL_GetError());
}

bool ScriptedHost::Call(const std::string& method, const HostArguments& arguments) {
  std::string list;
  for (const HostValue& value : arguments) list += (list.empty() ? "" : ", ") + ToText(value);
  // Recorded before the lookup, so the list also shows calls that fail for want of an answer.
  calls.push_back(method + '(' + list + ')');
  auto found = answers.find(method);
  if (found == answers.end()) throw std::runtime_error("there is no such method");
  const Answer& answer = found->second;
  if (!answer.handler.empty()) HostBridge::Send(answer.node, answer.handler, answer.text);
  return answer.result;
}

void ScriptedHost::OpenAddress(const std::string& address) { calls.push_back("OpenAddress(\"" + address + "\")"); }
