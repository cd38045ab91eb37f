#include "core/panels.h"
#include "effects/sounds/audio_manager.h"
#include "entity/base/base_entity.h"
#include "net/net_object_manager.h"
#include "net/server_time_manager.h"
#include "play/state/scene_data_manager.h"

// ---- quizzes: one for all, one at the guild's banquet

int SceneDataManager::GetQuestionType() { return NetObjectManager::Scene()->GetPropInt("QuestionType"); }

bool SceneDataManager::EnterQuesScene(const Ref<NetObject>& scene) {
  if (!IsQuestionScene(scene)) return false;
  const int64_t untilStart = scene->GetPropLong("QuesStartTime") - ServerTimeManager::GetServerTime();
  const bool asksFirst = scene->GetPropInt("QuestionIndex") <= 0 && untilStart < 0;
  const int type = GetQuestionType();
  const char* panel = type == QUESTION_TYPE_NORMAL ? "QuestionPanel"
      : type == QUESTION_TYPE_GUILD                ? "FactionBanquetPanel"
                                                   : "";
  if (!*panel || !OpenPanel(panel)) return true;
  if (!asksFirst) CallPanel(panel, "MiddleEnter");
  else if (type == QUESTION_TYPE_NORMAL) CallPanel(panel, "StartCount", {double(-untilStart / 1000)});
  return true;
}

void SceneDataManager::OnQuestionStart(Message, Args& args) {
  Ref<NetObject> scene = NetObjectManager::Scene();
  if (!IsQuestionScene(scene) && !IsFBScene(scene)) return;
  if (OpenPanel("QuestionPanel")) CallPanel("QuestionPanel", "StartCount", {double(args.GetInt(0))});
}

// ---- weddings

void SceneDataManager::OnWeddingStartMsg(Message, Args& args) {
  const E_MARRIAGE_EVENT event = E_MARRIAGE_EVENT(args.GetInt(0));
  LogInfo("_________________>WEDDING_MSG:" + std::string(NameOf(event)));
  switch (event) {
    case E_MARRIAGE_EVENT::E_EVENT_START: wedding_.receiveTip = true; [[fallthrough]];
    case E_MARRIAGE_EVENT::E_EVENT_TIPS:
      if (wedding_.receiveTip) {
        wedding_.startTime = args.GetDouble(1);
        wedding_.person1Name = args.GetString(2);
        wedding_.person2Name = args.GetString(3);
      }
      break;
    case E_MARRIAGE_EVENT::E_EVENT_END: wedding_ = {.receiveTip = false}; break;
    case E_MARRIAGE_EVENT::E_EVENT_INVIT:
      wedding_.isInvited = true;
      CallPanel("InvitationCardPanel", "ShowOrHideInvitedHint");
      break;
    default: return;
  }
  CallPanel("CityFunctionIconUIPanel", "SwitchShowWeddingBtn");
  PooledList isUnfolded;
  CallPanel("CityFunctionIconUIPanel", "IsTopInfoVisible", isUnfolded);
  // the icons stay as they are, but without a movement
  const auto [stays] = ArgumentsAs<bool>(isUnfolded);
  CallPanel("CityFunctionIconUIPanel", "SwitchHideTopButton", {stays, true});
}

void SceneDataManager::OnWeddingInvitInfo(Message, Args& args) {
  Ref<NetObject> player = NetObjectManager::MainPlayer();
  const int64_t who = args.GetLong(3);
  if (args.GetInt(0) != 0 || args.GetInt(2) != 1 || !player || who == player->GetPropLong("RGuid") ||
      who == player->GetPropLong("lover_id"))
    return;
  wedding_.newToInvite = true;
  for (const char* panel : {"MarriageInvitePanel", "MarryScenePanel"}) CallPanel(panel, "SetNewInviteRedPoint");
}

double SceneDataManager::LeftWeddingTime() {
  constexpr double Length = 30 * 60;
  const DateTime start = ServerTimeManager::ConvertDoubleToDateTime(CurrentWedding().startTime);
  const double passed = (ServerTimeManager::GetCurrDateTime() - start).TotalSeconds();
  return passed >= 0 && passed <= Length ? Length - passed : -1;
}

bool SceneDataManager::IsNowMyWedding() {
  Ref<NetObject> player = NetObjectManager::MainPlayer();
  const Wedding& wedding = CurrentWedding();
  const std::string name = player ? player->GetPropString("Name") : "";
  return LeftWeddingTime() > 0 && (name == wedding.person1Name || name == wedding.person2Name);
}

static constexpr int Couple = 100017, WeddingMusic = 20000142;

void SceneDataManager::MarriageCreate(const Ref<BaseEntity>& entity) {
  if (entity->ConfigID() == Couple) AudioManager::PlayAudio(WeddingMusic, entity->node);
}
void SceneDataManager::MarriageDestroy(const Ref<BaseEntity>& entity) {
  if (entity->ConfigID() != Couple) return;
  if (Ref<AudioObject> music = AudioManager::Find(WeddingMusic)) music->StopImmediate();
}
void SceneDataManager::OnTargetDestory(GameEventTypes, Args& args) {
  if (const auto [entity] = ArgumentsAs<Ref<BaseEntity>>(args); entity) MarriageDestroy(entity);
}
