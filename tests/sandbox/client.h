#pragma once
#include <sys/types.h>

#include <string>

// A player's client in a process of its own, made of the connection and the core alone: it signs in,
// makes or chooses its role, says ready when a scene is entered, and reconnects when it is asked.
class ClientProcess {
 public:
  ClientProcess(int port, const std::string& role);
  ~ClientProcess();
  ClientProcess(const ClientProcess&) = delete;

  //   state            all that it knows, as the server's word `state` tells it
  //   gm WORDS         says a text command
  //   walk X Z         reports a walk that ends there
  //   seen OBJECT      the latest movement of an object
  //   errors           how many lines of its log were errors
  std::string Ask(const std::string& words);

 private:
  pid_t process_;
  int in_, out_;
};

// What the process does; returns at the end of its input.
int RunClient(int port, const std::string& role);
