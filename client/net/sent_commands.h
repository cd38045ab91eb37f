#pragma once  // To know whether the server has dealt with all that was sent, whoever waits for it: SentCommands
#include <map>

#include "net/wire/messages.h"
#include "platform/scene/manager.h"

class SentCommands : public ManagerTemplate<SentCommands> {
 public:
  static bool AreAnswered();
  static void Ask();  // soon the server will have answered for them, and whoever comes then needn't wait
  static void NoteSent(CLIENT_CUSTOM_MESSAGE_ENUM command);
  // Quick taps on a button say the same thing once: again when the server has dealt with it, and not before somebody who
  // taps twice by mistake has finished.
  static bool IsTappedTwice(CLIENT_CUSTOM_MESSAGE_ENUM command, std::span<const Variant> args);
  static void NoteQuestion(int request);  // of ServerAnswers: its answer comes behind those to all before

 private:
  bool isNew_ = false;
  int request_ = 0;
  struct Tapped {
    Ref<Node> button;
    CLIENT_CUSTOM_MESSAGE_ENUM command;
    std::vector<Variant> args;
    int tap, request;
    double until;
  };
  std::vector<Tapped> tapped_;
  struct Run { int frame = 0, length = 0; };
  std::map<CLIENT_CUSTOM_MESSAGE_ENUM, Run> runs_;  // of frames that have sent the same
};
