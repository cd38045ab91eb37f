#pragma once
#include <sys/types.h>

#include <string>

// A player's client in a process of its own, with only the connection and the core. It signs in, makes or chooses its
// role, reports when it has entered a scene, and reconnects when the server asks.
class ClientProcess {
 public:
  ClientProcess(int port, const std::string& role);
  ~ClientProcess();
  ClientProcess(const ClientProcess&) = delete;

  //   state            everything that it knows, in the form of the server command `state`
  //   gm WORDS         runs a server command
  //   walk X Z         reports a walk that ends there
  //   seen OBJECT      the latest movement of an object
  //   errors           number of errors in its log
  std::string Ask(const std::string& words);

 private:
  pid_t process_;
  int in_, out_;
};

// Runs the process until its input ends.
int RunClient(int port, const std::string& role);
