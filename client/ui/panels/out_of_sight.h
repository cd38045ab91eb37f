#pragma once  // To hide panels for as long as you have a reason: OutOfSight
#include <set>
#include <string>
#include <string_view>

// A reason why panels aren't seen, held by whoever has it, for example a screen as its member. They stay open, and are
// seen again once nobody has a reason to hide them.
//
//   OutOfSight offers_;
//   offers_.Hide({"CityPromptUIPanel"});  // whenever it is open
//   others_.HideAllBut({uiName});         // the main screen, and the windows that are open now
//   others_.End();                        // or with its owner
class OutOfSight {
 public:
  using Panels = std::set<std::string, std::less<>>;
  OutOfSight() = default;
  OutOfSight(const OutOfSight&) = delete;
  OutOfSight& operator=(const OutOfSight&) = delete;
  ~OutOfSight() { End(); }

  void Hide(Panels panels);
  void HideAllBut(Panels panels);  // a window that opens or is shown later lies above
  void End();

 private:
  friend class PanelManager;
  bool Hides(std::string_view panel) const;
  void Hold();

  Panels hidden_, windows_, spared_;
  bool isForAll_ = false;
};
