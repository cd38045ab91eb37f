/*
 * Picks what a person has to say to the player: a quest to hand in comes before one to accept, and
 * a quest marked for a story plays that instead of opening a panel.
 */
#include "behaviour/links/task_talk.h"

#include "core/managers.h"
#include "core/panels.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "play/input/npc_talk.h"
#include "tables/tasks.h"
#include "ui/openings/tasks.h"

static void PlayStory(int npc) { CallManager("TaskCameraManager", "StartPlay", {npc}); }

bool TalkOfTask(int id, std::string_view acceptPanel) {
  constexpr const char* chat = "TaskChatPanel";
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  Ref<BaseEntity> npc = EntityManager::FindEntityByConfigID(id);
  // Also true when nobody is there: only a talk for handing in that fails to open gives false.
  if (!npc || !player) return true;
  // The factor removes the height: a difference of (3, 2, 4) becomes (3, 0, 4), so he turns
  // without tilting.
  player->SetOrient((npc->Position() - player->Position()) * Vec3(1, 0, 1), true);
  if (const int task = NpcTalk::GetTaskIDByCanSubmit(*npc->netObject, *player->netObject); task >= 1) {
    if (FindTask(task) && FindTask(task)->IsSubmitStory == 1) {
      PlayStory(id);
      return true;
    }
    if (!OpenPanel(HearTask{.npc = id, .task = task})) return false;
    CallPanel(chat, "TimeFalse", {true});
  } else if (const int offered = NpcTalk::GetTaskIDByCanAccept(*npc->netObject, *player->netObject); offered >= 1) {
    if (FindTask(offered)->IsAcceptStory == 1) {
      PlayStory(id);
      return true;
    }
    // Another panel gets only the person's ID, not the quest.
    if (acceptPanel != chat) {
      OpenPanel(acceptPanel, UILAYER::NORMAL, {id});
      return true;
    }
    OpenPanel(HearTask{.npc = id, .task = offered});
    CallPanel(chat, "SpecailDeal");
  }
  return true;
}
