#include "net/server_answers.h"

#include "net/clock_question.h"
#include "net/hearing.h"
#include "net/sent_commands.h"
#include "platform/device/wall_clock.h"

REGISTER(ServerAnswers);

void ServerAnswers::InitManager() {
  Listen<ServerTime>({this, &ServerAnswers::OnAnswer});
  GameEventManager::RegisterEvent(GameEventTypes::DisconnectedFromServer, {this, &ServerAnswers::OnDisconnected});
}

int ServerAnswers::Expect() { return NetworkManager::Connected() ? ++Instance()->expected_ : 0; }

double ServerAnswers::Waiting() {
  const auto& questions = Instance()->questions_;
  return questions.empty() ? 0 : double(WallClock::UtcMilliseconds() - questions.front().time) / 1000;
}

// A connection may be dead without a word. A device that slept meanwhile has not waited, and while a level loads the
// answers wait, too. What counts is the time outside, however quickly frames follow one another.
void ServerAnswers::GiveUpSilence() {
  constexpr int64_t patience = 20'000, longestFrame = 500;  // milliseconds
  const int64_t now = WallClock::EvenMilliseconds();
  const int64_t frame = std::clamp<int64_t>(now - std::exchange(seen_, now), 0, longestFrame);
  const bool isDue = (timeIsDue_ || !questions_.empty()) && GameEventManager::EnableEventFiring;
  silence_ = isDue ? silence_ + frame : 0;
  if (silence_ <= patience) return;
  LogWarning("the server has been silent for too long");
  NetworkManager::Disconnect();
}

void ServerAnswers::OnLateUpdate() {
  GiveUpSilence();
  if (asked_ == expected_ || !NetworkManager::Connected()) return;
  questions_.push_back({TimeOfQuestion(), asked_ = expected_});
  Send(AskServerTime{.asked = questions_.back().time});
  SentCommands::NoteQuestion(asked_);
}

void ServerAnswers::OnAnswer(const ServerTime& time) {
  timeIsDue_ = false;
  silence_ = 0;
  auto question = std::ranges::find(questions_, time.asked, &Question::time);
  if (question == questions_.end()) return;  // somebody else's
  answered_ = question->requests;
  questions_.erase(questions_.begin(), question + 1);
}

void ServerAnswers::OnDisconnected(GameEventTypes, QuickVarList&) {
  lost_ = answered_ = asked_ = expected_;
  questions_.clear();
  timeIsDue_ = false;
}
