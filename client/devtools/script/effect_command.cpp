#include "core/managers.h"
#include "devtools/script/command.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"

// effect ID [SECONDS]: plays an effect on the player, and goes on when it has been seen for so long. It plays
// on until the next one.
struct EffectCommand : ScriptCommand {
  Routine Run() override {
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    if (!player) throw ScriptError("there is no player yet");
    static Ref<EffectObject> before;
    EffectManager::Stop(before);
    Ref<EffectObject> effect = before = EffectManager::Play(int(Number(1, 0)), player, Ref<Node>(player->node));
    if (!effect) throw ScriptError("there is no effect " + Word(1, "the effect's number"));
    Callback<bool()> loaded{this, [effect] { return effect->IsLoaded() || effect->Expired(); }};
    co_await WaitFor("it has not loaded", 10, loaded);
    co_await Seconds(Number(2, 0.3));
    answer.Add("plays", !effect->Expired());
  }
};
REGISTER_AS(EffectCommand, "script effect");
