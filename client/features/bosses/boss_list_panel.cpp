/*
 * Runs a screen with a list of bosses and the details of the chosen one: figure, stats, drops and
 * who defeated it. FindBosses gives the rows, bosses_ keeps the choice, and ShowChosen fills in
 * the details. The field shown_ holds the boss whose details are drawn, and killersOf_ the one
 * whose records were last asked for. Code that needs a full redraw of the same boss must clear
 * shown_ first. The records arrive later, through the BossKillers event.
 */
#include "features/bosses/boss_list_panel.h"

#include "core/helpers/convert.h"
#include "net/network_manager.h"
#include "play/state/scene_data_manager.h"
#include "records/bosses.h"
#include "tables/boss_areas.h"
#include "tables/npcs.h"
#include "platform/widgets/canvas.h"
#include "ui/dialogs/text_panels.h"
#include "ui/items/item_slot.h"
#include "ui/text/time_left.h"

// ---- the list of bosses

std::vector<Ref<BossInfo>> BossListPanel::FindBosses() const {
  std::vector<Ref<BossInfo>> found;
  for (Row<BossCloneCfg> row : ConfigManager::Get<BossCloneLoader>()->GetConfigByPageType(page_))
    if (Ref<BossInfo> boss = BossInfo::CreateBossInfo(row);
        MainPlayer()->Get(prop::Level) >= BossAreas::LevelFor(boss->Scene()))
      found.push_back(boss);
  // The sort is stable, so bosses of the same level keep the order of the table.
  std::ranges::stable_sort(found, {}, &BossInfo::Level);
  return found;
}

void BossListPanel::Init() {
  ReadManifest(ui);
  bosses_.Use(ui.mainView, {this, &BossListPanel::ShowCell}, {this, &BossListPanel::ShowChosen});
  if (ui.dropView) drops_.Use(ui.dropView, {this, &BossWorldDropCell::ShowDrop});
  ui.noticeToggle->changed.Add({this, &BossListPanel::OnToggleValueChanged});
  kills_.Use(ui.recordView, {this, [](Ref<LoopViewPoolCell> cell, const BossKillers::Killer& killer) {
    cell.As<BossWorldRecordCell>()->Show(killer);
  }});
  SetBtnClick(ui.recordBtn, {this, [this] { DoRecordClick(); }});
  SetBtnClick(ui.dropBtn, {this, [this] {
    if (const Ref<BossInfo> boss = Chosen()) ShowDrops(boss->DropID());
  }});
  SetBtnClick(ui.startBtn, {this, [this] {
    if (const Ref<BossInfo> boss = Chosen()) Start(boss);
  }});
}

void BossListPanel::ReadNotices() {
  notices_.clear();
  for (const AwaitedBosses& boss : AwaitedBosses::Of(MainPlayer())) notices_.insert(boss.rule);
}
void BossListPanel::OnStart() {
  ReadNotices();
  // SwitchShowType flips the type, so setting BossInfo here makes the page open with the drops.
  currentShowType_ = ShowType::BossInfo;
  SwitchShowType();
  if (page_ == valley) tapped_ = -1;
  Begin();
}

void BossListPanel::Register() {
  Listen<BossKillers>({this, &BossListPanel::OnKillers});
  Listen<AwaitedBosses>(MainPlayer(), {this, [this] {
    ReadNotices();
    ui.mainView->Refresh();
  }});
  // The entries that the player has left today, and what depends on them. They change at midnight, too.
  Listen(MainPlayer(), {this, [this](Ref<NetObject>, const std::string&, const Variant&, const Variant&) {
    if (Ref<BossInfo> boss = Chosen()) ShowMore(*boss);
    // The listener names no property, so it can run for changes that don't matter here. An
    // unchanged headline ends it before the full redraw.
    if (Headline() == headline_) return;
    shown_ = nullptr;
    ShowChosen();
  }});
  Listen(MainPlayer(), prop::Level, {this, [this] {
    shown_ = nullptr;  // the scene may be open now, or the boss may no longer drop anything for this level
    tapped_ = -1;      // another boss may be in that row now
    bosses_.Show(FindBosses());
  }});
  Listen<BossTimes>({this, [this] {
    if (node->IsActive()) ui.mainView->Refresh();
  }});
}

void BossListPanel::ShowBosses() {
  const auto found = FindBosses();
  const int level = MainPlayer()->Get(prop::Level);
  // On a tie the first boss wins, which after the sort is the lower one: at level 50, a boss of
  // level 40 goes before one of level 60.
  auto nearest =
      std::ranges::min_element(found, {}, [&](const Ref<BossInfo>& boss) { return std::abs(boss->Level() - level); });
  shown_ = nullptr;
  killersOf_ = 0;  // asks again who defeated the boss, if that is visible
  bosses_.Open(found, nearest == found.end() ? 0 : RuleOf(*nearest));
  constexpr int last = 3;  // visible rows at the end of the list
  const int count = int(found.size()), at = int(nearest - found.begin());
  // Near the end, the list starts early enough to show its last three rows: of 10 bosses, row 8
  // makes it start at 7, but row 4 at 4. With two bosses or none it starts at 0.
  ui.mainView->Resume(count, count - at < last ? std::max(0, count - last) : at);
}

void BossListPanel::ShowCell(Ref<LoopViewPoolCell> cell, const Ref<BossInfo>& boss) {
  Ref<BossWorldBossCell> row = cell.As<BossWorldBossCell>();
  row->Show(bosses_.IndexOf(RuleOf(boss)), *boss);
  // Only this page has peaceful bosses.
  if (page_ == valley) SetActive(row->ui.peaceful, boss->Config()->IsPeaceful > 0);
  const int rule = boss->Rule() ? boss->Rule()->ID : 0;
  SetActive(row->ui.noticeGo, notices_.contains(rule));
  SetActive(row->ui.selectGo, false);
  SetActive({row->node, "select"}, boss == Chosen());
  TriggerListener::Get(row->node)->AddEventListener(PointerKind::Click, {this, &BossListPanel::DoBossSelected});
  const auto* next = SceneDataManager::m_nextTime(rule);
  SetActive(row->ui.refresh, IsAway(*boss));
  const WidgetOf<Text> time(row->node, "time");
  StopTime(time);  // stops the countdown of the boss that was in this row before
  SetActive(row->ui.timeGo, false);
  if (!next || next->nextTime <= ServerTimeManager::GetServerTime()) return;
  // Writes the fixed text if timeText_ is set, otherwise the time left. The text and the row are
  // captured by value, because this runs after ShowCell has returned.
  ShowTimeLeft(time, next->nextTime, {.write = [row, text = timeText_](int64_t seconds) {
    SetActive({row->node, "time"}, seconds > 0);
    return text ? GameItemUtil::GetLanguage(text) : GameItemUtil::TimeFloatParseString(float(seconds));
  }});
}

// On the valley and house pages tapped_ takes the new row while it is compared, so a second tap on
// the same row stops there. It must be set to -1 when the rows may hold other bosses, or a tap on
// a new boss could be ignored.
void BossListPanel::DoBossSelected(int, Ref<Node> cell) {
  const int row = ui.mainView->GetIndex(cell);
  if (!bosses_.At(cell)) return;
  // On other pages, another tap on the selected boss asks again who defeated it.
  if ((page_ == valley || page_ == house) && std::exchange(tapped_, row) == row) return;
  shown_ = nullptr;
  killersOf_ = 0;
  bosses_.Choose(cell);
}

// ---- the selected boss

void BossListPanel::ShowChosen() {
  Ref<BossInfo> boss = Chosen();
  if (!boss) return;
  SetText(ui.fatigueText, headline_ = Headline());
  // Stores the boss and compares it with the one before in a single step. If it is the same, the
  // headline is all that gets renewed.
  if (std::exchange(shown_, boss) == boss) return;
  SetText(ui.bossNameText, GetLanguageText(Format("name_{0}", {boss->BossConfigID()})));
  const auto npc = FindNpc(boss->BossConfigID());
  const auto power = npc ? ConfigManager::Get<NpcPowertypeCfgLoader>()->GetConfig(npc->PowerType, 0) : nullptr;
  if (!npc || (!power && page_ != house)) return;  // the boss home also shows bosses without known stats
  ShowFigure(*boss);
  ShowMore(*boss);
  SetActive(ui.dropGo, currentShowType_ == ShowType::DropInfo && TellsOf(*boss));
  if (!TellsOf(*boss)) return SetActive(ui.recordGo, false);
  // Asks if the records are open and belong to another boss, so a redraw of the same boss doesn't
  // ask twice.
  if (ui.recordGo->node->IsActiveSelf() && killersOf_ != boss->BossConfigID()) AskRecords(*boss);
  if (!power) return;
  // The order decides the place: the first value goes to Base_1/Price_1 and the sixth to
  // Base_6/Price_6.
  const std::string values[] = {GameItemUtil::FormatMoneyToString(ParseLong(power->MaxHP), 0), power->Def,
      std::to_string(power->Dod), power->Atk, power->Hit, power->Level};
  for (size_t i = 0; i < std::size(values); ++i)
    SetText({ui.propGo->node, Format("Base_{0}/Price_{0}", {int(i) + 1})}, values[i]);
  ui.noticeToggle->SetSilently(boss->Rule() && notices_.contains(boss->Rule()->ID));
  SetActive(ui.levelHint, !boss->DropsFor(MainPlayer()->Get(prop::Level)));
  ShowDrops(boss->DropID());
}

void BossListPanel::ShowFigure(const BossInfo& boss) {
  constexpr float size = 4;
  constexpr Vec3 place(0, 2.34f, 0);
  auto row = boss.Config();
  // Without a row, or with a size that isn't positive, the camera uses 4. An empty position gives
  // the default place.
  ui.uiModel->cameraOrthographicSize(row && row->Size > 0 ? row->Size : size);
  ui.uiModel->cameraPos(row && !row->Position.empty() ? GameConvert::Vector3Convert(row->Position, ',') : place);
  ui.uiModel->ChangeNetObjModel(NetObjectManager::CreateClientObject(boss.BossConfigID()), false);
}

void BossListPanel::ShowDrops(const std::vector<int>& things) { drops_.Open(things); }

void BossListPanel::SwitchShowType() {
  currentShowType_ = currentShowType_ == ShowType::BossInfo ? ShowType::DropInfo : ShowType::BossInfo;
  const bool isDrop = currentShowType_ == ShowType::DropInfo;
  SetActive(ui.dropGo, isDrop);
  SetActive(ui.propGo, !isDrop);
  SetActive(ui.recordBtn, true);
  SetActive(ui.bossmessageBtn, isDrop);
  SetActive(ui.dropBtn, !isDrop);
}

void BossListPanel::OnToggleValueChanged(bool on) {
  Ref<BossInfo> boss = Chosen();
  const int rule = boss && boss->Rule() ? boss->Rule()->ID : 0;
  // Stops if notices_ already agrees with the toggle, so setting the toggle to the stored state
  // sends nothing.
  if (rule == 0 || on == notices_.contains(rule)) return;
  if (on) {
    // The set changes before the server answers, so the refresh below shows the mark at once.
    // ReadNotices later rebuilds the set from the player's own data.
    notices_.insert(rule);
    GameItemUtil::TellInWindow(GetLanguageText("stringui_75"));
  } else {
    notices_.erase(rule);
    GameItemUtil::ShowSystemMessageByLanguage("stringui_76");
  }
  Send(HearOfBoss{.event = rule, .isWanted = on});
  ui.mainView->Refresh();
}

// ---- who defeated the boss

void BossListPanel::AskRecords(const BossInfo& boss) {
  // Empties the list, so that the names for the boss before don't stay until the answer comes.
  kills_.Open({});
  killersOf_ = boss.BossConfigID();
  AskKillers(killersOf_);
}
void BossListPanel::DoRecordClick() {
  Ref<BossInfo> boss = Chosen();
  if (!boss) return;
  AskRecords(*boss);
  ShowRecord(true);
}
void BossListPanel::ShowRecord(bool isShown) {
  SetActive(ui.recordGo, isShown);
  SetActive(ui.recordBtn, !isShown);
  constexpr int aboveGlows = 10;  // above the effects of the drops
  // With a sortingOrder of 20, the canvas goes to 30 while the records are open and back to 20
  // afterwards.
  if (cacheCanvas) cacheCanvas->sortingOrder = sortingOrder + (isShown ? aboveGlows : 0);
}
void BossListPanel::OnKillers(const BossKillers& told) { kills_.Open(told.killers); }

void BossListPanel::SeekForHelpBtnClick() { Explain(GetLanguageText(help_)); }
