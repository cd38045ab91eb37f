#pragma once  // To let a player write to others, with faces, things, his place and ready phrases: TalkingPanel, the parts talk_additions and phrase_editor
#include "kits/talk/chat_line.h"
#include "platform/text/input_field.h"
#include "services/chat/hold_to_talk.h"
#include "tables/chat.h"
#include "ui/panel.h"
#include "ui/text/ugui_rich_text.h"

class ChatItemCell : public LoopViewPoolCell {};
class ChatPhraseCell : public LoopViewPoolCell {};
class FaceCell;

struct TalkLineManifest {
  WIDGET(InputField, chatInput);
  WIDGET(UGUIRichText, inputText);  // how it will look
  WIDGET(HoldToTalk, voiceBtn);

  WIDGET(Rect, FunctionTrans);  // what can be put into it
  WIDGET(TriggerListener, m_faceBtn);
  WIDGET(LoopVerticalScrollView, facescrollview, FaceCell);
  WIDGET(LoopVerticalScrollView, PackbagScrollview, ChatItemCell);
  WIDGET(LoopVerticalScrollView, QuickLanguageTrans, ChatPhraseCell);
  WIDGET(Rect, QuickLanguageEdits);
  WIDGET(InputField, quickLanguageInput);
};

// Base of panels in which a player writes or says something to a channel. Faces, things of the bag, his place and ready
// phrases are put into the line at a tap. Init and Register are called from those of the panel.
class TalkingPanel : public UIBase {
  HANDLER(OnSend);
  HANDLER(ToggleFunctions);
  HANDLER(ShowFaces);
  HANDLER(ShowThings);
  HANDLER(ShowPhrases);
  HANDLER(AddThing);
  HANDLER(AddPlace);
  HANDLER(SayPhrase);
  HANDLER(EditPhrase);
  HANDLER(KeepPhrase);
  HANDLER(LeavePhrase);

 protected:
  void Init() override;
  void Register() override;

  virtual int Channel() const = 0;
  virtual bool MaySpeak() const;  // else he has been told why, and what he has written stays
  virtual std::string WhyNobodyHears() const { return ""; }  // he reads it while he writes
  virtual bool MayBeHeard() const { return true; }  // the same for his voice; who is silenced learns it from the server

  TalkLineManifest line;

  void ShowTyped();  // as it will be read, or why it won't

 private:
  void OnValueChanged(const std::string& typed);
  void OnSend() { Send(line.chatInput->text); }
  void Send(const std::string& text);
  void ToggleFunctions();
  void ShowFaces() { ShowAdditions(line.facescrollview); }
  void ShowThings();
  void ShowPhrases();
  void ShowAdditions(const Ref<LoopVerticalScrollView>& chosen);
  void AddThing(int, Ref<Node> cell);
  void AddPlace();
  std::string Phrase(int index) const;
  void SayPhrase(int, Ref<Node> cell) {
    if (MaySpeak()) Send(Phrase(line.QuickLanguageTrans->GetIndex(cell)));
  }
  void EditPhrase(int, Ref<Node> button);
  void KeepPhrase();
  void LeavePhrase() { SetActive(line.QuickLanguageEdits, false); }

  std::vector<Row<FaceCfg>> m_faceList;
  std::vector<Ref<NetObject>> things_;
  int replaceLanguageIndex = 0;
};
