/*
 * Turns steps of a rule into sounds, camera shakes, flashes, effects and entrances of monsters.
 * RunningOnService gets the host, the target and the values of the message, and takes the values
 * in the order in which they were sent, so reads can't be reordered. Effects that something else
 * must end later go through Keep to RuleEffects. The registrations at the end tie the structs to
 * their names in the rules.
 */
#include "combat/rules/rule_protocol_processor.h"
#include "core/helpers/convert.h"
#include "core/managers.h"
#include "effects/alert_effect_helper.h"
#include "effects/shake_camera_manager.h"
#include "effects/sounds/audio_manager.h"
#include "entity/skills/rule_effects.h"
#include "net/role_here.h"
#include "platform/device/preferences.h"
#include "tables/scene_kind.h"

// Nodes of rules that show something when the server runs them. Values that are missing in the message are read from
// the node.

namespace {
Ref<BaseEntity> Find(int64_t id) { return RuleProtocolProcessor::GetEntity(id); }

struct ExeBase : RuleCfg {
  using RuleCfg::Int;
  // The node's property counts only if no value is left in the message. A 0 that was sent stays 0.
  int Int(QuickVarList& values, std::string_view name) const {
    return values.IsEnd() ? Int(name) : values.ReadNextInt32();
  }
  // Files the effect under the host and the ID of the rule, not of this node, because RuleEffects
  // is told the host and the rule when a stage or a skill ends.
  void Keep(int endedBy, int64_t host, Ref<EffectObject> effect) {
    RuleEffects::AppendEffect(EFFECT_DESTORY_TYPE(endedBy), host, GetRule()->ID, std::move(effect));
  }
};

// ---- sounds and vibration

struct ExeAudioBindPlayer : ExeBase {
  void RunningOnService(int64_t, int64_t target, QuickVarList& values) override {
    const int sound = Int(values, "audio_id");
    if (Ref<BaseEntity> entity = Find(target)) AudioManager::PlayAudio(sound, Ref<Node>(entity->node));
  }
};
struct ExeAudioPosition : ExeBase {
  void RunningOnService(int64_t, int64_t, QuickVarList& values) override {
    // The point comes before the sound in the message, so it is read in a statement of its own.
    // C++ doesn't fix the order in which the arguments of a call are evaluated.
    const MivoPoint at = values.ReadNextPoint();
    AudioManager::PlayAudio(Int(values, "audio_id"), Vec3(at.x.value_or(0), at.y.value_or(0), at.z.value_or(0)));
  }
};
struct ExeCameraShake : ExeBase {
  void RunningOnService(int64_t, int64_t, QuickVarList& values) override {
    const std::string clip = values.IsEnd() ? GetProp("clipName") : values.ReadNextString();
    if (!clip.empty()) ShakeCameraManager::Play(clip);
  }
};

// ---- effects on characters

struct ExeEffecFlash : ExeBase {
  void RunningOnService(int64_t, int64_t target, QuickVarList& values) override {
    // Decided once, before the first channel is read. Reading moves the list to its end, so a
    // later test could give a different answer.
    const bool isGiven = !values.IsEnd();
    auto channel = [&](std::string_view name) {
      return isGiven ? values.ReadNextFloat() : float(ParseDouble(GetProp(name)));
    };
    // The braces matter: they evaluate from left to right, so the channels are read as red, green,
    // blue and alpha.
    const Color color{channel("red"), channel("green"), channel("blue"), channel("alpha")};
    if (Ref<BaseEntity> entity = Find(target)) entity->Flash(color);
  }
};
struct ExePlayHurtAction : ExeBase {
  void RunningOnService(int64_t, int64_t target, QuickVarList&) override {
    if (Ref<BaseEntity> entity = Find(target); entity && !entity->DodgeFly) entity->PlayAdditveHit();
  }
};
struct ExeEffectBindPlayer : ExeBase {
  void RunningOnService(int64_t host, int64_t target, QuickVarList& values) override {
    int endedBy = Int("destory_type");
    if (!values.IsEnd()) {
      ++values.Position;  // skips the effect, which is also in the node
      endedBy = values.ReadNextInt32();
    }
    Ref<BaseEntity> entity = Find(target);
    if (!entity) return;
    Ref<EffectObject> effect =
        EffectManager::Play(Int("effect_id"), EntityManager::GetEntity(host), Ref<Node>(entity->node));
    // Only a looping effect is filed to be ended later. One that plays once isn't handed to
    // RuleEffects.
    if (effect && effect->IsLoop()) Keep(endedBy, host, effect);
  }
};

// ---- effects on the ground

struct ExeEffectPosition : ExeBase {
  void RunningOnService(int64_t host, int64_t target, QuickVarList& values) override {
    const int effect = values.ReadNextInt32();
    const MivoPoint at = values.ReadNextPoint();
    const int endedBy = values.ReadNextInt32();
    Ref<BaseEntity> caster = Find(host), entity = Find(target);
    // The target is only a condition here. The place and the direction come from the point and the
    // caster.
    if (effect < 1 || !caster || !entity || !entity->Ready()) return;
    const float angle = at.o.value_or(0);
    // The height is the caster's, and the point's own y is ignored.
    const Vec3 place(at.x.value_or(0), caster->Position().y, at.z.value_or(0));
    Keep(
        endedBy, host, EffectManager::Play(effect, caster, place, LookRotation({std::cos(angle), 0, std::sin(angle)})));
  }
};

// Shows a warning before an attack.
struct ExeEffectAlert : ExeBase {
  enum Shape { Strip, Circle };
  enum Place { OnSomebody, AtPoint };

  // The values are the effect, four color channels, two times in milliseconds, the kind of ending,
  // the shape and its sizes. Play then reads the place from the same list, so it must come last.
  void RunningOnService(int64_t host, int64_t, QuickVarList& values) override {
    const int effect = values.ReadNextInt32();
    Color color;
    for (float* channel : {&color.r, &color.g, &color.b, &color.a}) *channel = values.ReadNextFloat();
    const float alertTime = float(values.ReadNextInt32()) / 1000, fadeoutTime = float(values.ReadNextInt32()) / 1000;
    const int endedBy = values.ReadNextInt32(), shape = values.ReadNextInt32();
    // For a circle this is the radius. A strip is followed by two sizes, a circle by one and
    // another shape by none, and a wrong count here would shift the place that Play reads.
    const float width = shape == Strip || shape == Circle ? values.ReadNextFloat() : 0;
    const float length = shape == Strip ? values.ReadNextFloat() : 0;
    // The callback holds copies of the values, so it can run after this method has returned.
    const EffectManager::OnLoad warn{this, [=](Ref<EffectObject> shown) {
      Ref<Node> model = shown ? shown->Model() : nullptr;
      if (!model) return;
      auto replay = [&](GroundAlert& alert) {
        alert.color = color;
        alert.alertTime = alertTime;
        alert.fadeoutTime = fadeoutTime;
        alert.Replay();
      };
      if (shape == Circle)
        for (auto& alert : model->GetAllBelow<AlertEffectHelper>()) {
          alert->radius = width;
          replay(*alert);
        }
      if (shape == Strip)
        for (auto& alert : model->GetAllBelow<RectAlertEffectHelper>()) {
          alert->width = width;
          alert->length = length;
          replay(*alert);
        }
    }};
    Keep(endedBy, host, Play(effect, EntityManager::GetEntity(host), values, warn));
  }

  static Ref<EffectObject> Play(
      int effect, Ref<EffectSender> caster, QuickVarList& values, const EffectManager::OnLoad& warn) {
    switch (values.ReadNextInt32()) {
      case AtPoint: {
        // The angle is in degrees here and turns around the vertical axis, unlike the `o` of a
        // point, which goes to cos and sin in radians.
        const float x = values.ReadNextFloat(), y = values.ReadNextFloat(), z = values.ReadNextFloat(),
                    degrees = values.ReadNextFloat();
        return EffectManager::Play(
            effect, caster, {x, y, z}, glm::angleAxis(glm::radians(degrees), Vec3(0, 1, 0)), warn);
      }
      case OnSomebody: {
        Ref<BaseEntity> entity = Find(values.ReadNextInt64());
        // On a character the alert also needs IsFBScene to hold. At a point it is shown in any
        // scene.
        return entity && IsFBScene() ? EffectManager::Play(effect, caster, Ref<Node>(entity->node), warn) : nullptr;
      }
      default: return nullptr;
    }
  }
};

// Shows the entrance of a great monster. Some are only shown once to each character.
struct ExePlayMonsterBorn : ExeBase {
  void RunningOnService(int64_t, int64_t, QuickVarList& values) override {
    const int npc = values.ReadNextInt32();
    const std::string action = values.ReadNextString();
    const MivoPoint at = values.ReadNextPoint();
    if (GameConvert::BoolConvert(GetProp("first_time"))) {
      if (!EntityManager::MainPlayer()) return;
      const std::string seen = OfRole(GetRule()->ID);
      if (Preferences::GetInt(seen) > 0) return;
      // Stored before the entrance is played, so one that is cut short still counts as seen.
      Preferences::SetInt(seen, 1);
    }
    const PooledList args{npc, action, at.x.value_or(0), at.y.value_or(0), at.z.value_or(0), at.o.value_or(0),
        GameConvert::BoolConvert(GetProp("start_black")), GameConvert::BoolConvert(GetProp("end_black"))};
    // The manager and its method are named by strings, so the order and types of these arguments
    // must be kept in step with it by hand.
    CallManager("MonsterBornPlotManager", "Play", args);
  }
};
}  // namespace

// These strings must match the names in the rules letter by letter, so "exe_effec_flash" keeps its
// spelling.
REGISTER_AS(ExeAudioBindPlayer, "exe_audio_bind_player");
REGISTER_AS(ExeAudioPosition, "exe_audio_position");
REGISTER_AS(ExeCameraShake, "exe_camera_shake");
REGISTER_AS(ExeEffecFlash, "exe_effec_flash");
REGISTER_AS(ExePlayHurtAction, "exe_play_hurt_action");
REGISTER_AS(ExeEffectBindPlayer, "exe_effect_bind_player");
REGISTER_AS(ExeEffectPosition, "exe_effect_position");
REGISTER_AS(ExeEffectAlert, "exe_effect_alert");
REGISTER_AS(ExePlayMonsterBorn, "exe_play_monster_born");
