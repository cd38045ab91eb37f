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
  // While one lives, all that is said joins this list, and can be said again.
  class Noted {
   public:
    explicit Noted(std::vector<std::function<void()>>& sayAgain) : outer_(std::exchange(noted, &sayAgain)) {}
    ~Noted() { noted = outer_; }

   private:
    std::vector<std::function<void()>>* outer_;
  };
  static void Note(CLIENT_CUSTOM_MESSAGE_ENUM command, std::span<const Variant> args);

  static void NoteQuestion(int request);  // of ServerAnswers: its answer comes behind those to all before

 private:
  friend class UnheardSwitches;
  void OnLateUpdate() override;

  static inline std::vector<std::function<void()>>* noted = nullptr;
  struct Switched {
    int request;
    std::function<void()> sayAgain;
  };
  std::vector<Switched> switched_;  // by a finger, and the server hasn't answered yet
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
