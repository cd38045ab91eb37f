/*
 * Leads players through the stages of their profession, from quest to quest and part to part, and
 * raises them at the end. TransferProfessionLevel is the stage reached, IsTransfer tells whether
 * the next one has begun, and TransferTaskIndex and TransferSubTaskIndex point to the part and the
 * entry in it. BeginStage sets these, TaskFinished moves the entry on, BeginTransferPart moves the
 * part on, and Rise ends the stage and tries to begin another. The soul stage has its own steps,
 * counted in TransferSoul, and its own way to finish.
 */
#include "properties/role.h"
#include "records/transfers.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/answers/role/heart_methods.h"
#include "sandbox/answers/tasks/quests.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/needs.h"
#include "tables/transfers.h"

namespace sandbox {

// The stages of a profession: each has parts with quests, and the last entry of a part marks its end.

namespace {
constexpr int SoulStage = 4, SoulSteps = 12, SoulLevel = 370;

// Returns the stage that the player is working towards, one above the stage reached. It is null
// after the last one.
Row<TransferProfessionCfg> StageOf(Player& p) {
  return ConfigManager::Get<TransferProfessionCfgLoader>()->GetConfig(p.Get(prop::TransferProfessionLevel) + 1);
}
const std::vector<int>& PartOf(Player& p) {
  // Stands in when there is no stage or the part's index is past the end, so callers get an empty
  // part and need no check for null.
  static const std::vector<int> none;
  auto stage = StageOf(p);
  const size_t part = size_t(p.Get(prop::TransferTaskIndex));
  return stage && part < stage->TaskIDList.size() ? stage->TaskIDList[part] : none;
}
bool IsPartDone(Player& p) {
  // Done means that the index has come to the last entry, the end mark. A part with four entries
  // is done at index 3, after three quests.
  return !PartOf(p).empty() && p.Get(prop::TransferSubTaskIndex) + 1 >= int(PartOf(p).size());
}

bool HasRest(Player& p) {  // true if something is left to do
  auto stage = StageOf(p);
  const auto left = stage ? TransferTasksLeft(*stage, p.Get(prop::TransferTaskIndex), p.Get(prop::TransferSubTaskIndex),
                                p.Get(prop::FightPower), p.Get(prop::Level))
                          : std::vector<int>();
  return std::ranges::any_of(left, [&](int task) { return !Quests(p).IsDone(task); });
}

void GoOn(Player& p) {  // gives the current quest
  const auto& part = PartOf(p);
  const size_t step = size_t(p.Get(prop::TransferSubTaskIndex));
  // At the end of a part this accepts the end mark too, which EndPart withdraws later.
  if (step < part.size()) Quests(p).Accept(part[step]);
}
// If an update has removed the player's part or its end, the player goes on where the stage has quests left.
void FollowParts(Player& p) {
  auto stage = StageOf(p);
  // Leaves the player alone while the index still points into the part. The rest is for an index
  // that points past its end.
  if (!stage || stage->TaskIDList.empty() || size_t(p.Get(prop::TransferSubTaskIndex)) < PartOf(p).size()) return;
  p.Set(prop::TransferTaskIndex, std::min(p.Get(prop::TransferTaskIndex), int(stage->TaskIDList.size()) - 1));
  const auto& part = PartOf(p);
  // Skips quests that are completed, but stops at the last entry at the latest, so the index is
  // valid again for GoOn.
  size_t step = 0;
  while (step + 1 < part.size() && Quests(p).IsCompleted(part[step])) ++step;
  p.Set(prop::TransferSubTaskIndex, int(step));
}
void EndPart(Player& p) {
  if (!PartOf(p).empty()) Quests(p).Withdraw(PartOf(p).back());
}
void BeginStage(Player& p) {
  auto stage = StageOf(p);
  // A stage that needs level 370 or more begins at 369 already, one level before
  // FinishSoulTransfer allows its end.
  if (!stage || p.Get(prop::IsTransfer) || p.Get(prop::Level) < std::min(stage->NeedLevel, SoulLevel - 1)) return;
  p.Set(PropertyList{{"IsTransfer", 1}, {"TransferTaskIndex", 0}, {"TransferSubTaskIndex", 0}});
  GoOn(p);
}
void Rise(Player& p) {
  if (!StageOf(p)) return;
  // IsTransfer must be 0 before BeginStage is called below, or the next stage would not begin.
  p.Set(PropertyList{{"IsTransfer", 0}, {"TransferTaskIndex", 0}, {"TransferSubTaskIndex", 0}});
  p.Add(prop::TransferProfessionLevel, 1);
  FindMethods(p);
  Grow(p);
  p.Send(TransferFinished());
  BeginStage(p);
}
}  // namespace

ANSWERS {
  When(Growing, [](Player& p, Gains& gains) {
    // The gains of all stages up to the present one add up, and so do those of the soul steps
    // below.
    for (auto& [stage, row] : ConfigManager::Get<TransferProfessionCfgLoader>()->GetData())
      if (stage <= p.Get(prop::TransferProfessionLevel))
        gains.Add(std::vector<int64_t>(row.PropAddList.begin(), row.PropAddList.end()));
    for (auto& [step, row] : ConfigManager::Get<SoulAwakeCfgLoader>()->GetData())
      if (step <= p.Get(prop::TransferSoul)) gains.Add(row.PropList);
  });

  When(ThingOffered, [](Player& p, int thing, Need& need) {  // pieces of souls for later steps
    for (auto& [id, step] : ConfigManager::Get<SoulAwakeCfgLoader>()->GetData())
      for (auto [piece, count] : AmountsOf(step.SoulDebris))
        if (piece == thing) {
          // Steps that are awake already need no pieces. With TransferSoul at 5, only the rows
          // from 6 on count.
          need.Takes(0, id > p.Get(prop::TransferSoul) ? count : 0, "soul_is_whole");
          if (p.Get(prop::TransferProfessionLevel) + 1 < SoulStage) need.notYet = "soul_steps_later";
        }
  });
  When(SceneEntered, [](Player& p) {
    if (p.Get(prop::IsTransfer)) {
      // Puts the indexes right first, because GoOn accepts the quest they point to.
      FollowParts(p);
      GoOn(p);
    } else {
      BeginStage(p);
    }
  });
  When(LevelReached, [](Player& p, int level) {
    if (level == p.Get(prop::Level)) BeginStage(p);
  });
  When(TaskFinished, [](Player& p, int task) {
    const auto& part = PartOf(p);
    const size_t step = size_t(p.Get(prop::TransferSubTaskIndex));
    // Ignores quests that aren't the current entry, so finishing another quest doesn't move the
    // stage on.
    if (!p.Get(prop::IsTransfer) || step >= part.size() || part[step] != task) return;
    p.Add(prop::TransferSubTaskIndex, 1);
    GoOn(p);
  });

  On<BeginTransferPart>([](Player& p) {
    // Refuses on the last part, which FinishTransfer ends. StageOf can't be null here, because
    // IsPartDone is true only if there is a stage.
    if (!IsPartDone(p) || p.Get(prop::TransferTaskIndex) + 1 >= int(StageOf(p)->TaskIDList.size()))
      return p.Error(NotPossibleNow);
    // Has to come before the indexes change, since PartOf finds the end mark through them.
    EndPart(p);
    p.Set(prop::TransferSubTaskIndex, 0);
    p.Add(prop::TransferTaskIndex, 1);
    GoOn(p);
  });
  On<FinishTransfer>([](Player& p) {
    const bool isLast = StageOf(p) && p.Get(prop::TransferTaskIndex) + 1 >= int(StageOf(p)->TaskIDList.size());
    // The soul stage is refused here, because its steps and level are checked in
    // FinishSoulTransfer.
    if (!IsPartDone(p) || !isLast || p.Get(prop::TransferProfessionLevel) + 1 == SoulStage)
      return p.Error(NotPossibleNow);
    EndPart(p);
    Rise(p);
  });
  On<BuyTransfer>([](Player& p) {
    auto stage = StageOf(p);
    // Pay stands last, so gold is taken only if the stage has begun, can be bought and still has
    // something left to do.
    if (!p.Get(prop::IsTransfer) || !stage || stage->IsCompletion != 1 || !HasRest(p) ||
        !Pay(p, {{Gold, ParseInt(PriceNamed("Transfer", "CompletionSpend"))}}))
      return p.Error(NotPossibleNow);
    // Withdraws the quests of every part while `stage` still means this stage. Rise may accept the
    // first quest of the next one.
    for (auto& part : stage->TaskIDList)
      for (int task : part) Quests(p).Withdraw(task);
    Rise(p);
  });

  On<WakeSoulStep>([](Player& p) {
    auto step = ConfigManager::Get<SoulAwakeCfgLoader>()->GetConfig(p.Get(prop::TransferSoul) + 1);
    if (!step || p.Get(prop::TransferProfessionLevel) + 1 != SoulStage) return p.Error(NotPossibleNow);
    // Pieces come first. If the player can't pay with them, the step costs experience instead, and
    // it is refused if that is too little as well.
    if (!Pay(p, AmountsOf(step->SoulDebris))) {
      if (p.Get(prop::PlayerExp) < step->EXPSpend) return p.Error(NotPossibleNow);
      p.Add(prop::PlayerExp, -step->EXPSpend);
    }
    p.Add(prop::TransferSoul, 1);
    Gets(p, "a step of the soul");
    // The Growing handler reads TransferSoul, so this must follow the new step.
    Grow(p);
  });
  On<FinishSoulTransfer>([](Player& p) {
    // Asks for 12 steps and level 370 instead of finished quests, so the soul stage can end
    // whatever entry its part is at.
    if (p.Get(prop::TransferProfessionLevel) + 1 != SoulStage || p.Get(prop::TransferSoul) < SoulSteps ||
        p.Get(prop::Level) < SoulLevel)
      return p.Error(NotPossibleNow);
    EndPart(p);
    Rise(p);
  });
}

}  // namespace sandbox
