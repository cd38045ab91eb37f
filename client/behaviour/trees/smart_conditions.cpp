/*
 * Answers questions about the owner of a behaviour tree from its state, its records, the input and
 * the current scene, afresh on each run. SmartConditionBase checks the owner and passes it to
 * Holds, which the classes below supply. SmartConditionProp is the general one: OnLoad turns its
 * texts into kinds, Holds picks the number type, and CompareValue reads and compares in that type.
 */
#include "base/log.h"
#include "core/texts/language.h"
#include "entity/base/base_entity.h"
#include "entity/players/smart_base.h"
#include "entity/relations/rule_utils.h"
#include "net/cross_manager.h"
#include "net/net_object_manager.h"
#include "net/net_view.h"
#include "play/input/input_manager.h"
#include "records/functions.h"
#include "records/tasks.h"

// Conditions of behaviour trees about their owner.

class SmartConditionBase : public SmartBase {
 public:
  // Without an owner the result is false even for a condition with `inverse` set, because Holds
  // isn't reached. Holds can therefore take a reference and needs no null check.
  bool OnExecute(SmartArgs& args) final { return args.Owner && Holds(*args.Owner); }

 protected:
  virtual bool Holds(BaseEntity& owner) = 0;
};

// ---- records of the main player

class SmartConditionAcceptTask : public SmartConditionBase {
  NAMES(int, task_id, "task");
  bool Holds(BaseEntity& owner) override {
    // The test for the main player comes first, so the records aren't searched for other owners.
    return owner.IsMainPlayer() && AcceptedTasks::Has(owner.netObject, task_id);
  }
};
class SmartConditionCompleteTask : public SmartConditionBase {
  NAMES(int, task_id, "task");
  bool Holds(BaseEntity& owner) override {
    return owner.IsMainPlayer() && CompletedTasks::Has(owner.netObject, task_id);
  }
};
class SmartConditionTaskCanSubmit : public SmartConditionBase {
  NAMES(int, task_id, "task");
  bool Holds(BaseEntity& owner) override {
    return owner.IsMainPlayer() && AcceptedTasks::Find(owner.netObject, task_id)->status == 1;
  }
};
class SmartConditionNewFunctionEnd : public SmartConditionBase {
  FIELD(int, new_func_id);
  bool Holds(BaseEntity& owner) override {
    return owner.IsMainPlayer() && NewFunctionRows::Find(owner.netObject, new_func_id)->shown == 1;
  }
};
REGISTER(SmartConditionAcceptTask);
REGISTER(SmartConditionCompleteTask);
REGISTER(SmartConditionTaskCanSubmit);
REGISTER(SmartConditionNewFunctionEnd);

// ---- states

class SmartConditionBagFull : public SmartConditionBase {  // true if there is room left
  FIELD(int, view_id);
  bool Holds(BaseEntity&) override {
    // While isCross is true, the view isn't looked at and there counts as being room.
    if (CrossManager::isCross()) return true;
    Ref<NetView> view = NetObjectManager::GetView(view_id);
    // With a capacity of 40, 39 children leave room. At 40 the player gets a message and the
    // result is false; a view that doesn't exist gives false without a message.
    if (view && view->ChildCount() != view->Capacity()) return true;
    if (view) GameItemUtil::ShowSystemMessageByLanguage("system_91000099");
    return false;
  }
};
class SmartConditionHasTarget : public SmartConditionBase {
  // A dead owner counts as having no target, even if one is still set.
  bool Holds(BaseEntity& owner) override { return !owner.IsDead() && owner.Target(); }
};
class SmartConditionIsMove : public SmartConditionBase {
  FIELD(bool, inverse);
  // Comparing with `inverse` flips the answer: an owner at rest gives false, and false != true is
  // true. Walking by hand and automatic walking count alike.
  bool Holds(BaseEntity& owner) override { return (owner.IsMoving() || owner.IsAutoMoving()) != inverse; }
};
class SmartConditionIsSkill : public SmartConditionBase {  // true if the current skill can be interrupted
  FIELD(bool, inverse);
  bool Holds(BaseEntity& owner) override { return owner.CanBreakCurrentSkill() != inverse; }
};
class SmartConditionJoyStick : public SmartConditionBase {
  FIELD(bool, inverse);
  bool Holds(BaseEntity&) override {
    // This reads the device's input, not the owner. There is no dead zone here, so the smallest
    // deflection of either axis counts as pushed.
    const bool isPushed = InputManager::GetAxis(InputManager::horizontalAxisName) != 0 ||
        InputManager::GetAxis(InputManager::verticalAxisName) != 0;
    return isPushed != inverse;
  }
};
class SmartConditionRoundEnemy : public SmartConditionBase {
  // Only whether an enemy is found matters; the owner's target isn't asked for.
  bool Holds(BaseEntity& owner) override { return bool(RuleUtils::GetNearestEnemy(Ref<BaseEntity>(&owner))); }
};
class SmartConditionSameScene : public SmartConditionBase {  // true if the player is in another scene
  NAMES(std::string, prop, "property");
  bool Holds(BaseEntity& owner) override {
    return owner.netObject->GetPropInt(prop) != NetObjectManager::Scene()->Get(prop::SceneID);
  }
};
REGISTER(SmartConditionBagFull);
REGISTER(SmartConditionHasTarget);
REGISTER(SmartConditionIsMove);
REGISTER(SmartConditionIsSkill);
REGISTER(SmartConditionJoyStick);
REGISTER(SmartConditionRoundEnemy);
REGISTER(SmartConditionSameScene);

// ---- comparisons of a property with a number or another property

ENUM(SmartPropCompareType, Greater, GreaterEqual, Equal, Less, LessEqual, NotEqual);
// KindOf also accepts the number of a kind, so in both lists a kind put in the middle would change
// what stored numbers mean.
ENUM(SmartPropValueType, Byte, Int, Float, Long, Double);

// Compares the property `prop` of the owner with `compare`, which is a number or the name of
// another property of the same owner.
class SmartConditionProp : public SmartConditionBase {
  NAMES(std::string, prop, "property");
  FIELD(std::string, compare);
  FIELD(std::string, compare_type, "Equal");
  FIELD(std::string, value_type, "Int");
  SmartPropCompareType compareType_{};
  SmartPropValueType valueType_{};

  template <class E>
  // Rejects unknown names, because without its condition a tree would do more than it should.
  static E KindOf(const std::string& text) {
    // The name is tried first and a number second. A text that is neither throws while the tree
    // loads, not later in the middle of play.
    const auto named = ValueOf<E>(text);
    const auto number = ToNumber<int>(text);
    if (!named && !number) throw std::runtime_error("SmartConditionProp: " + text + " is none of its kinds");
    return named ? *named : E(*number);
  }
  // Parses both texts once, so that Holds only has to switch on the results at each run.
  bool OnLoad(bool) override {
    compareType_ = KindOf<SmartPropCompareType>(compare_type);
    valueType_ = KindOf<SmartPropValueType>(value_type);
    return true;
  }

  template <class T>
  bool CompareValue(NetObject& object) const {
    // Fractions survive only in the floating types, since the others read an integer. The value is
    // then narrowed to T: as a Byte, a property of 300 becomes 300 - 256 = 44.
    auto read = [&](const std::string& name) {
      const Variant& value = object.GetProp(name);
      if constexpr (std::is_floating_point_v<T>) return T(value.GetDouble());
      else return T(value.GetInt64());
    };
    // A text that can be read as a number of type T is used as that number. Anything else is
    // looked up as a property, so a property whose name is a number can't be used here.
    const std::optional<T> number = ToNumber<T>(compare);
    const T left = read(prop), right = number ? *number : read(compare);
    switch (compareType_) {
      case SmartPropCompareType::Greater: return left > right;
      case SmartPropCompareType::GreaterEqual: return left >= right;
      // Float and Double are compared exactly too, without a tolerance, so a computed fraction may
      // miss its value by a rounding error.
      case SmartPropCompareType::Equal: return left == right;
      case SmartPropCompareType::Less: return left < right;
      case SmartPropCompareType::LessEqual: return left <= right;
      case SmartPropCompareType::NotEqual: return left != right;
    }
    return false;
  }
  bool Holds(BaseEntity& owner) override {
    NetObject& object = *owner.netObject;
    switch (valueType_) {
      case SmartPropValueType::Byte: return CompareValue<uint8_t>(object);
      case SmartPropValueType::Int: return CompareValue<int32_t>(object);
      case SmartPropValueType::Float: return CompareValue<float>(object);
      case SmartPropValueType::Long: return CompareValue<int64_t>(object);
      case SmartPropValueType::Double: return CompareValue<double>(object);
    }
    return true;
  }
};
REGISTER(SmartConditionProp);
