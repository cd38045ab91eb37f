#include "net/sent_commands.h"

#include "base/call_path.h"
#include "base/clock.h"
#include "base/log.h"
#include "base/text.h"
#include "net/network_manager.h"
#include "net/server_answers.h"
#include "net/way_back.h"
#include "platform/widgets/tap_under_way.h"
#include "platform/widgets/toggle.h"

REGISTER(SentCommands);

bool SentCommands::AreAnswered() { return !Instance()->isNew_ && ServerAnswers::HaveCome(Instance()->request_); }
void SentCommands::Ask() { if (Instance()->isNew_) ServerAnswers::Expect(); }
bool SentCommands::IsTappedTwice(CLIENT_CUSTOM_MESSAGE_ENUM command, std::span<const Variant> args) {
  constexpr double doubleTap = 0.5;  // seconds
  std::vector<Tapped>& tapped = Instance()->tapped_;
  if (!IsTapByFinger()) {
    std::erase_if(tapped, [&](const Tapped& each) { return each.command == command; });  // it may say otherwise
    return false;
  }
  std::erase_if(tapped, [](const Tapped& each) {
    return FrameClock::Now() >= each.until && ServerAnswers::HaveCome(each.request);
  });
  const Ref<Node> button = TappedNow();
  for (const Tapped& each : tapped)
    if (each.button == button && each.command == command && std::ranges::equal(each.args, args))
      return each.tap != TapUnderWay();
  // On, off, and on again: what he says now takes back what he said before.
  std::erase_if(tapped, [](const Tapped& each) { return each.tap != TapUnderWay(); });
  tapped.push_back({button, command, {args.begin(), args.end()}, TapUnderWay(), ServerAnswers::Expect(),
      FrameClock::Now() + doubleTap});
  return false;
}

void SentCommands::Note(CLIENT_CUSTOM_MESSAGE_ENUM command, std::span<const Variant> args) {
  const bool isSwitched = !args.empty() && TappedNow() && TappedNow()->Get<Toggle>();  // which says how it shall be
  if (!noted && !isSwitched) return;
  const auto sayAgain = [command, values = std::vector(args.begin(), args.end())] {
    NetworkManager::SendCustom(command, std::span<const Variant>(values));
  };
  if (noted) noted->push_back(sayAgain);
  if (isSwitched) Instance()->switched_.push_back({ServerAnswers::Expect(), sayAgain});
}
void SentCommands::OnLateUpdate() {
  std::erase_if(switched_, [](const Switched& each) { return ServerAnswers::HaveCome(each.request); });
}
// What he has switched while his line broke stands there as he has left it, so it is switched once he is back.
class UnheardSwitches : public BrokenOff {
  void Keep() override { unheard_ = std::exchange(SentCommands::Instance()->switched_, {}); }
  void GoOn() override { for (auto& each : std::exchange(unheard_, {})) each.sayAgain(); }
  void GiveUp() override { unheard_.clear(); }
  std::vector<SentCommands::Switched> unheard_;
};
REGISTER(UnheardSwitches);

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
