/*
 * Turns the calls of cut-scene events into texts and visible or hidden widgets. OnStart hides
 * everything first and then shows the title that came with the opening, if it isn't empty. The
 * skip button doesn't close the panel itself: it asks CutsceneManager to stop, and the end of the
 * show closes it.
 */
#include "behaviour/shows/cutscene_panel.h"

#include "behaviour/shows/cutscene_manager.h"
#include "core/helpers/convert.h"
#include "records/player_records.h"
#include "tables/bosses.h"
#include "ui/openings/world.h"

REGISTER(CutscenePanel);

void CutscenePanel::Init() {
  ReadManifest(ui);
  SetButton(ui.skipBtnListener, PointerKind::Down, {this, &CutscenePanel::OnClickSkipBtn});
}

void CutscenePanel::OnStart() {
  HideConversation();
  HideSubTitle();
  HideTitle();
  SetText(ui.subtitle, "");
  SetSkipState(!CutsceneManager::isSpecial());
  if (const auto given = Given<ShowSceneTitle>(); !given.title.empty()) ShowTitle(given.title, given.below);
}

void CutscenePanel::OnClickSkipBtn() { CutsceneManager::Stop(); }

void CutscenePanel::ShowTitle(const std::string& text, const std::string& second) {
  SetText(ui.title, text);
  SetText(ui.titleTwo, second);
  SetTitle(true);
}

void CutscenePanel::ShowConversation(int speaker, const std::string& text) {
  // Speaker 0 can yield null when there is no main player; the name is then empty.
  Ref<NetObject> who = speaker != 0 ? NetObjectManager::CreateClientObject(speaker) : MainPlayer();
  SetText(ui.nameLabel,
      speaker != 0 ? GetLanguageText(Format("name_{0}", {speaker}))
          : who    ? PlainText(who->Get(prop::Name))
                   : "");
  SetText(ui.conversation, text);
  SetActive(ui.conversationToggle, true);
  if (!ui.uiModel) return;
  auto view = ConfigManager::Get<BossCloneLoader>()->GetConfigForModel(speaker);
  ui.uiModel->ChangeNetObjModel(who, true);
  // Size and position fall back separately: an entry with a size but no position keeps its size
  // and uses Default_Position.
  ui.uiModel->cameraOrthographicSize(view && view->Size > 0 ? view->Size : Default_Size);
  ui.uiModel->cameraPos(
      view && !view->Position.empty() ? GameConvert::Vector3Convert(view->Position, ',') : Default_Position);
}

void CutscenePanel::ShowSubTitle(const std::string& text, bool middle, bool clear) {
  if (!ui.subtitle) return;
  // In the middle, "B" after "A" gives "A" and "B" on two lines. With `clear`, or outside the
  // middle, the new text replaces the old one.
  const std::string before = middle && !clear ? ui.subtitle->text.Get() : "";
  SetText(ui.subtitle, before.empty() ? text : before + "\n" + text);
  SetActive(ui.subtitleToggle, true);
}

void CutscenePanel::SetConPos(bool middle) {
  // If the list has no entry for the place, the subtitle stays where it is.
  if (const size_t place = middle ? 0 : 1; ui.subtitleToggle && place < m_pos.size())
    ui.subtitleToggle->SetAnchoredPosition(m_pos[place]);
}

// The first quest begins with a cut-scene, and continues automatically after it.
void CutscenePanel::OnClose() {
  constexpr int FirstTask = 101;
  if (!GameItemUtil::TaskIsComplete(FirstTask)) CallPanel("CityTaskUIPanel", "ExecuteTaskTraceTalk", {FirstTask});
}
