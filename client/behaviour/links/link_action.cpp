/*
 * Carries an action through one run: Init reads the row and calls Begin, Done hands the row's
 * NextID to HyperlinkManager, and that shuts this run before it starts the next. cfg_ marks a run,
 * so a late Done or a second Shut does nothing.
 */
#include "behaviour/links/link_action.h"

#include "base/text.h"
#include "behaviour/links/hyperlink_manager.h"
#include "entity/relations/rule_utils.h"

void IHEventBase::Init(Row<HyperlinkEventCfg> row) {
  cfg_ = row;
  args_.clear();
  for (std::string_view word : Split(row->Args, ',')) args_.emplace_back(Trim(word));
  if (args_.size() >= least_ && args_.size() <= most_) return Begin();
  LogErrorOnce(Format("link {0}: \"{1}\" has too {2} values for {3}",
      {row->ID, row->Args, args_.size() < least_ ? "few" : "many", std::string(NameOf(kind))}));
  // Leads to Shut, so End is called here although Begin never was.
  HyperlinkManager::EndHyperlink();
}

void IHEventBase::Shut() {
  if (!cfg_) return;
  // Before End, so that what End stops isn't reported back to this action.
  events_.EndAll();
  End();
  cfg_ = nullptr;
}

void IHEventBase::Done() {
  if (cfg_) HyperlinkManager::ChangeHyperlink(cfg_->NextID);
}

int IHEventBase::Number(size_t index) const { return index < args_.size() ? ParseInt(Word(index)) : 0; }

Vec3 IHEventBase::Place(size_t index) const {
  Vec3 point(ParseDouble(Word(index)), ParseDouble(Word(index + 1)), ParseDouble(Word(index + 2)));
  point.y = RuleUtils::GetTerrainY(point, 10);
  return point;
}
