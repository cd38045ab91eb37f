#include "net/sent_commands.h"

#include "base/call_path.h"
#include "base/clock.h"
#include "base/log.h"
#include "base/text.h"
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
// Whoever hears the answer may send the same again, for ever.
void SentCommands::NoteSent(CLIENT_CUSTOM_MESSAGE_ENUM command) {
  Instance()->isNew_ = true;
  constexpr int tooLong = 30, trip = 2;  // frames; to the server and back
  Run& run = Instance()->runs_[command];
  const int passed = FrameClock::Frame() - std::exchange(run.frame, FrameClock::Frame());
  if (passed > 0) run.length = passed <= trip ? run.length + 1 : 1;
  if (passed == 0 || run.length != tooLong) return;
  LogError(Format("the command {0} is sent again and again, from here:", {int(command)}));
  CallPath().Tell(CallPath::Told::Soon);
}
void SentCommands::NoteQuestion(int request) {
  Instance()->isNew_ = false;
  Instance()->request_ = request;
}
