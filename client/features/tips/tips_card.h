#pragma once
#include "platform/scene/rect.h"
#include "things/things.h"
#include "ui/items/tips_util.h"

// A card that lies beside the finger, in the other half of the screen: what one has tapped, and what stands beside
// that, can still be seen and tapped. Another thing takes its place in the card; a tap anywhere else puts it away.

struct TipsCardManifest {
  WIDGET(Rect, card);
  WIDGET(Rect, item_icon);
  WIDGET(Text, item_name);
  WIDGET(Text, item_type);
  WIDGET(Text, item_level);
  WIDGET(Text, worth);              // what selling it brings
  WIDGET(Rect, btns);               // one for each action; what one mostly wants to do stands below them, alone
  WIDGET(TriggerListener, mainBtn);
};

class TipsCard : public TipsPanel {
 public:
  void ShowTips(const Tips& tips) final;

 protected:
  HANDLER(OnClickAction);
  HANDLER(OnClickMain);
  Tips tips;
  TipsCardManifest head;

  virtual void Fill() = 0;                          // what stands between the name and the buttons
  virtual float Beside() const { return 0; }        // room for what stands to the left of the card
  virtual bool TakesOver(size_t /*action*/) { return false; }  // does something else when that button is pressed

  void Init() override { ReadManifest(head); }
  void OnUpdate() override;
  void OnSizeChanged() override { Place(); }
  void OnClose() override { tips = {}; }

  void ShowHead(const ItemLook& look, const std::string& name, const std::string& kind, const std::string& level);
  static void Write(const Ref<Text>& line, const std::string& text);  // a line without a text takes no room

 private:
  void Place();
  void ShowButtons();
  void ShowWorth();
  void OnClickAction(int, Ref<Node> button) { Do(size_t(button->SiblingIndex())); }
  void OnClickMain(int, Ref<Node>) { Do(main_); }
  void Do(size_t action);
  size_t main_ = 0;  // of the actions; behind the last: there is none
  int shownAt_ = 0;  // the frame
};
