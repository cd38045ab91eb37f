#include "devtools/script/command.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "ui/effects/ui_effect.h"
#include "ui/panels/panel_manager.h"

// effect ID [SECONDS [PANEL PATH]]: plays an effect on the player or on a widget, and continues when it has been
// visible for that time. On the player, it plays until the next one.
struct EffectCommand : ScriptCommand {
  Routine Run() override {
    if (words.size() > 4) {
      Ref<Node> panel = PanelManager::GetPanelTransform(words[3]);
      if (!panel || !panel->Find(words[4])) throw ScriptError("there is no " + words[4] + " in " + words[3]);
      PlayUIEffect(int(Number(1, 0)), panel->Find(words[4]), SortTypeEnum::FRONT, true);
      co_await Seconds(Number(2, 0.3));
      co_return;
    }
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    if (!player) throw ScriptError("there is no player yet");
    static Ref<EffectObject> before;
    EffectManager::Stop(before);
    Ref<EffectObject> effect = before = EffectManager::Play(int(Number(1, 0)), player, Ref<Node>(player->node));
    if (!effect) throw ScriptError("there is no effect " + Word(1, "the effect's ID"));
    Callback<bool()> loaded{this, [effect] { return effect->IsLoaded() || effect->Expired(); }};
    co_await WaitFor("the effect has not loaded", 10, loaded);
    co_await Seconds(Number(2, 0.3));
    answer.Add("plays", !effect->Expired());
  }
};
REGISTER_AS(EffectCommand, "script effect");
