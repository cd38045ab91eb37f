#pragma once  // To know whether the server has dealt with all that was sent, whoever waits for it: SentCommands
#include "platform/scene/manager.h"

class SentCommands : public ManagerTemplate<SentCommands> {
 public:
  static bool AreAnswered();
  static void Ask();  // soon the server will have answered for them, and whoever comes then needn't wait
  static void Note() { Instance()->isNew_ = true; }
  static void NoteQuestion(int request);  // of ServerAnswers: its answer comes behind those to all before

 private:
  bool isNew_ = false;
  int request_ = 0;
};
