/*
 * Opens the right quiz panel at the right moment, keeps what the player must know about the
 * current wedding, and plays the wedding music. A quiz panel is chosen when the main screen is
 * ready, and a later message can start its countdown. Wedding messages write to wedding_, refresh
 * the button on the main screen, and the time and name checks read from it. The music depends on
 * one entity: it starts with the couple and stops when the couple is destroyed.
 */
#include "core/ask.h"
#include "core/open_with.h"
#include "core/panels.h"
#include "effects/sounds/audio_manager.h"
#include "entity/base/base_entity.h"
#include "net/net_object_manager.h"
#include "net/server_time_manager.h"
#include "play/state/scene_data_manager.h"
#include "records/quiz.h"
#include "records/weddings.h"
#include "tables/scene_kind.h"

// ---- quizzes: for all players, or at the guild's banquet

int SceneDataManager::GetQuestionType() { return NetObjectManager::Scene()->Get(prop::QuestionType); }

// Returns true for every quiz scene, even if its type has no panel or the panel doesn't open.
bool SceneDataManager::EnterQuesScene(const Ref<NetObject>& scene) {
  if (!IsQuestionScene(scene)) return false;
  const int64_t untilStart = scene->Get(prop::QuesStartTime) - ServerTimeManager::GetServerTime();
  // True between the start of the quiz and its first question: the start time has passed, but no
  // question has a number yet.
  const bool asksFirst = scene->Get(prop::QuestionIndex) <= 0 && untilStart < 0;
  const int type = GetQuestionType();
  const char* panel = type == QUESTION_TYPE_NORMAL ? "QuestionPanel"
      : type == QUESTION_TYPE_GUILD                ? "FactionBanquetPanel"
                                                   : "";
  if (!*panel || !OpenPanel(panel)) return true;
  // Whoever comes at any other moment joins in the middle. During the first countdown the normal
  // panel gets the full seconds since the start, so 3500 milliseconds give 3. The guild's panel
  // gets no call then.
  if (!asksFirst) CallPanel(panel, "MiddleEnter");
  else if (type == QUESTION_TYPE_NORMAL) CallPanel(panel, "StartCount", {double(-untilStart / 1000)});
  return true;
}

void SceneDataManager::OnQuestionStart(const QuizBegins& quiz) {
  Ref<NetObject> scene = NetObjectManager::Scene();
  // Accepts the message only in a scene with a start time for quizzes, or in an instance.
  if (!scene->HasProperty(prop::QuesStartTime) && !IsFBScene(scene)) return;
  OpenWith("QuestionPanel", "StartCount", {double(quiz.seconds)});
}

// ---- weddings

template <IsMessage News>
static void LogWedding() {
  LogInfo("_________________>WEDDING_MSG:" + std::string(NameOf(E_MARRIAGE_EVENT(*News::First))));
}
static void ShowWeddingButton() {
  CallPanel("CityFunctionIconUIPanel", "SwitchShowWeddingBtn");
  // Keeps the icons folded or unfolded as they are, without an animation.
  const bool isUnfolded = AskPanel<bool>("CityFunctionIconUIPanel", "IsTopInfoVisible");
  CallPanel("CityFunctionIconUIPanel", "SwitchHideTopButton", {isUnfolded, true});
}

void SceneDataManager::ListenToWeddings() {
  // Shared by the messages for a wedding that begins and one that goes on. The button is refreshed
  // even if the details are not stored.
  const auto know = [this]<class News>(const News& news) {
    LogWedding<News>();
    if (wedding_.receiveTip) {
      wedding_.startTime = news.wedding.start;
      wedding_.person1Name = news.wedding.man;
      wedding_.person2Name = news.wedding.woman;
    }
    ShowWeddingButton();
  };
  Listen<WeddingBegins>({this, [this, know](const WeddingBegins& news) {
    // Must be set before `know` runs, because `know` drops the details without it.
    wedding_.receiveTip = true;
    know(news);
  }});
  // Doesn't set receiveTip. After a wedding has ended, such news therefore leaves the details
  // empty until the next one begins.
  Listen<WeddingGoesOn>({this, know});
  Listen<WeddingCouple>({this, [] { LogWedding<WeddingCouple>(); }});
  Listen<WeddingBooked>({this, [] { LogWedding<WeddingBooked>(); }});
  Listen<WeddingEnds>({this, [this] {
    LogWedding<WeddingEnds>();
    // Resets the names, the time and the invitation together, and refuses details until the next
    // wedding begins.
    wedding_ = {.receiveTip = false};
    ShowWeddingButton();
  }});
  Listen<InvitedToWedding>({this, [this] {
    LogWedding<InvitedToWedding>();
    wedding_.isInvited = true;
    CallPanel("InvitationCardPanel", "ShowOrHideInvitedHint");
    ShowWeddingButton();
  }});
  Listen<GuestAsks>({this, &SceneDataManager::OnWeddingGuest});
}
void SceneDataManager::OnWeddingGuest(const GuestAsks& news) {
  Ref<NetObject> player = NetObjectManager::MainPlayer();
  const int64_t who = news.guest.role;
  // Guests who aren't new don't count, and neither do the player and the player's spouse, who need
  // no invitation.
  if (!news.guest.isNew || !player || who == player->Get(prop::RGuid) || who == player->Get(prop::lover_id)) return;
  wedding_.newToInvite = true;
  for (const char* panel : {"MarriageInvitePanel", "MarryScenePanel"}) CallPanel(panel, "SetNewInviteRedPoint");
}

// Returns the seconds left of a wedding of 30 minutes, or -1 before its start and after its end.
// After 600 seconds, 1800 - 600 = 1200 are left.
double SceneDataManager::LeftWeddingTime() {
  constexpr double Length = 30 * 60;
  const DateTime start = ServerTimeManager::ConvertDoubleToDateTime(CurrentWedding().startTime);
  const double passed = (ServerTimeManager::GetCurrDateTime() - start).TotalSeconds();
  return passed >= 0 && passed <= Length ? Length - passed : -1;
}

bool SceneDataManager::IsNowMyWedding() {
  Ref<NetObject> player = NetObjectManager::MainPlayer();
  const Wedding& wedding = CurrentWedding();
  const std::string name = player ? player->Get(prop::Name) : "";
  // Requires more than 0, which excludes both the -1 and the last instant. The couple is
  // recognized by name, since wedding_ holds no IDs.
  return LeftWeddingTime() > 0 && (name == wedding.person1Name || name == wedding.person2Name);
}

static constexpr int Couple = 100017, WeddingMusic = 20000142;

void SceneDataManager::MarriageCreate(const Ref<BaseEntity>& entity) {
  if (entity->ConfigID() == Couple) AudioManager::PlayAudio(WeddingMusic, entity->node);
}
void SceneDataManager::MarriageDestroy(const Ref<BaseEntity>& entity) {
  if (entity->ConfigID() != Couple) return;
  // Found by its ID, because the entity that it was played on is about to go.
  if (Ref<AudioObject> music = AudioManager::Find(WeddingMusic)) music->StopImmediate();
}
void SceneDataManager::OnEntityDestroyed(GameEventTypes, Args& args) {
  if (const auto [entity] = ArgumentsAs<Ref<BaseEntity>>(args); entity) MarriageDestroy(entity);
}
