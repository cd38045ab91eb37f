#pragma once  // To hide other panels for a while: OutOfSight
#include <set>
#include <string>
#include <string_view>

class UIBase;

// Hides panels for as long as its owner wants, usually a screen that has it as a member. The panels stay open. They are
// shown again when no OutOfSight hides them any more.
//
//   OutOfSight offers_{this};             // ends when this panel closes
//   offers_.Hide({"CityPromptUIPanel"});  // also if it is opened later
//   others_.HideAllBut({uiName});         // hides the main screen, and the windows that are open now
//   others_.End();
class OutOfSight {
 public:
  using Panels = std::set<std::string, std::less<>>;
  explicit OutOfSight(const UIBase* panel = nullptr) : panel_(panel) {}
  OutOfSight(const OutOfSight&) = delete;
  OutOfSight& operator=(const OutOfSight&) = delete;
  ~OutOfSight() { End(); }

  void Hide(Panels panels);
  void HideAllBut(Panels panels);  // a window that is opened or shown later stays visible
  void End();

 private:
  friend class PanelManager;
  bool Hides(std::string_view panel) const;
  void Hold();

  const UIBase* const panel_;
  Panels hidden_, openBefore_, spared_;
  bool isForAll_ = false;
};
