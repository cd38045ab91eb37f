/*
 * Keeps track of the commands sent, to tell whether the server has dealt with them, to hold back
 * repeated taps and to report endless resending. NoteSent marks that something is new.
 * NoteQuestion clears the mark and keeps the number of the question sent behind it, whose answer
 * AreAnswered then looks for.
 */
#include "net/sent_commands.h"

#include "base/call_path.h"
#include "base/clock.h"
#include "base/log.h"
#include "base/text.h"
#include "net/server_answers.h"
#include "platform/widgets/tap_under_way.h"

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
  // A tap is forgotten when the half second is over and the answer has come, whichever is later.
  // Without a connection Expect gives 0, which counts as answered, so just the time matters.
  std::erase_if(tapped, [](const Tapped& each) {
    return FrameClock::Now() >= each.until && ServerAnswers::HaveCome(each.request);
  });
  const Ref<Node> button = TappedNow();
  // The same tap may send the same command twice. It is held back if it comes from another tap.
  for (const Tapped& each : tapped)
    if (each.button == button && each.command == command && std::ranges::equal(each.args, args))
      return each.tap != TapUnderWay();
  // On, off, and on again: what he says now takes back what he said before.
  std::erase_if(tapped, [](const Tapped& each) { return each.tap != TapUnderWay(); });
  tapped.push_back({button, command, {args.begin(), args.end()}, TapUnderWay(), ServerAnswers::Expect(),
      FrameClock::Now() + doubleTap});
  return false;
}

// Whoever hears the answer may send the same again, for ever.
void SentCommands::NoteSent(CLIENT_CUSTOM_MESSAGE_ENUM command) {
  Instance()->isNew_ = true;
  constexpr int tooLong = 30, trip = 2;  // frames; to the server and back
  Run& run = Instance()->runs_[command];
  const int passed = FrameClock::Frame() - std::exchange(run.frame, FrameClock::Frame());
  // Sends at frames 10, 11, 13 and 20 give lengths 1, 2, 3 and 1. More sends within a frame change
  // nothing.
  if (passed > 0) run.length = passed <= trip ? run.length + 1 : 1;
  // Equality, not "at least", so a run is reported once, at its 30th frame.
  if (passed == 0 || run.length != tooLong) return;
  LogError(Format("the command {0} is sent again and again, from here:", {int(command)}));
  CallPath().Tell(CallPath::Told::Soon);
}
void SentCommands::NoteQuestion(int request) {
  Instance()->isNew_ = false;
  Instance()->request_ = request;
}
