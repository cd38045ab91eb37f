#include "net/sent_commands.h"

#include "net/server_answers.h"

REGISTER(SentCommands);

bool SentCommands::AreAnswered() { return !Instance()->isNew_ && ServerAnswers::HaveCome(Instance()->request_); }
void SentCommands::Ask() { if (Instance()->isNew_) ServerAnswers::Expect(); }
void SentCommands::NoteQuestion(int request) {
  Instance()->isNew_ = false;
  Instance()->request_ = request;
}
