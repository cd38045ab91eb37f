#pragma once  // To let a player write to others, with emoji, items and phrases: TalkingPanel
// To arrange it in a sheet: the parts talk_additions and phrase_editor
#include "kits/talk/chat_line.h"
#include "platform/text/input_field.h"
#include "services/chat/hold_to_talk.h"
#include "tables/chat.h"
#include "ui/panel.h"
#include "ui/text/ugui_rich_text.h"

struct ChatItemCellManifest {
  WIDGET(SImage, photo);
  WIDGET(SImage, photobg);  // the frame, in the colour of its quality
  WIDGET(SImage, photobj);  // the background
  WIDGET(Text, itemval);  // the amount
  WIDGET(Rect, star);
  WIDGET(Text, rankLevel);
};
// An item of the bag.
class ChatItemCell : public CellOf<ChatItemCellManifest> {
 public:
  void Show(const Ref<NetObject>& thing);
  void Reset() override;
};
class FaceCell;

struct TalkLineManifest {
  WIDGET(InputField, chatInput);
  WIDGET(UGUIRichText, inputText);  // shows how the message will look
  WIDGET(TriggerListener, sendBtn);
  WIDGET(Rect, voiceObj);  // shown while the player records a voice message

  WIDGET(Rect, FunctionTrans);  // the buttons for inserting something
  WIDGET(TriggerListener, m_faceBtn);
  WIDGET(TriggerListener, m_itemBtn);
  WIDGET(TriggerListener, m_posBtn);
  WIDGET(TriggerListener, m_quickBtn);
  WIDGET(Rect, faceTrans);
  WIDGET(LoopVerticalScrollView, facescrollview, FaceCell);
  WIDGET(Rect, PackbagTrans);
  WIDGET(LoopVerticalScrollView, PackbagScrollview, ChatItemCell);
  WIDGET(Rect, currentPositionTrans);
  WIDGET(Rect, QuickLanguageTrans);  // a node for each ready phrase, named by its index
  WIDGET(Rect, QuickLanguageEdits);
  WIDGET(InputField, quickLanguageInput);
};

// Base of panels in which players write or speak to a channel. They can insert emoji, items of the bag, their position
// and ready phrases. Call Init and Register from those of the panel.
class TalkingPanel : public UIBase {
  HANDLER(OnIncreaseClick);
  HANDLER(OnEmoticonClick);
  HANDLER(OnClickBag);
  HANDLER(OnQuickLanguageClick);
  HANDLER(OnFaceCellClick);
  HANDLER(OnClickChatIItem);
  HANDLER(SendPlace);
  HANDLER(SendQuickLanguage);
  HANDLER(OnReplaceClick);
  HANDLER(OnYesClick);
  HANDLER(OnNoClick);
  HANDLER(OnPressVoiceBtn);
  HANDLER(OnVoiceBtnUp);
  HANDLER(OnExitVoiceBtn);
  HANDLER(OnEnterVoiceBtn);

 protected:
  void Init() override;
  void Register() override;

  virtual void OnIncreaseClick();  // shows or hides the buttons for inserting something
  void OnEmoticonClick();
  virtual int Channel() const = 0;
  virtual bool MaySpeak() const;  // otherwise the player has been told why, and the text stays
  virtual bool MayBeHeard(int) const { return true; }  // the same for voice messages; the server tells muted players

  TalkLineManifest line_;

 private:
  void OnValueChanged(const std::string& typed);
  void OnSend();
  void OnClickBag();
  void OnQuickLanguageClick();
  void ShowAdditions(const Ref<Rect>& chosen);
  void OnFaceCellClick(int, Ref<Node> cell);
  void OnClickChatIItem(int, Ref<Node> cell);
  void SendPlace();
  void ReadPhrases();
  void SendQuickLanguage(int, Ref<Node> phrase);
  void OnReplaceClick(int, Ref<Node> button);
  void OnYesClick();
  void OnNoClick() { SetActive(line_.QuickLanguageEdits, false); }
  void OnPressVoiceBtn();
  void OnVoiceBtnUp() { talk_->Release(); }
  void OnExitVoiceBtn() { talk_->Slide(false); }
  void OnEnterVoiceBtn() { talk_->Slide(true); }

  Ref<TalkRecorder> talk_;
  std::vector<Ref<NetObject>> things_;
  int replaceLanguageIndex_ = 0;
};
