#include "net/sent_commands.h"

#include "net/network_manager.h"
#include "net/server_answers.h"

REGISTER(SentCommands);

bool SentCommands::AreAnswered() { return !Instance()->isNew_ && ServerAnswers::HaveCome(Instance()->request_); }
void SentCommands::Ask() { if (Instance()->isNew_) ServerAnswers::Expect(); }
void SentCommands::Note(CLIENT_CUSTOM_MESSAGE_ENUM command, std::span<const Variant> args) {
  if (noted)
    noted->push_back([command, values = std::vector(args.begin(), args.end())] {
      NetworkManager::SendCustom(command, std::span<const Variant>(values));
    });
}
void SentCommands::NoteQuestion(int request) {
  Instance()->isNew_ = false;
  Instance()->request_ = request;
}
