#pragma once
#include "platform/widgets/scroll_rect.h"
#include "ui/lists/loop_view_pool.h"

// The latest messages of a conversation, each as high as its text. Only the newest ones have cells, as many as fit.
// When the player pulls the list beyond the oldest, older ones appear. The owner keeps at most `maxCount` messages, and
// drops the oldest when another arrives.
class MessageControl : public Component, public PointerReceiver {
 public:
  using UpdateItem = Callback<void(Ref<LoopViewPoolCell> cell, int index)>;
  FIELD(Ref<LoopViewPool>, pool);
  FIELD(Ref<ScrollRect>, rect);
  FIELD(int, maxCount, 30);
  FIELD(int, showNum, 2);  // how many older messages a pull adds
  FIELD(bool, newestFirst, true);  // the order of the content's children
  UpdateItem itemHandler;  // fills the cell of a message

  void Resume(int count);  // starts again from the newest message
  void AddMessage();  // scrolls to it, unless the player is reading older ones

  int totalcount = 0;
  int itemIndexStart = 0, itemIndexEnd = 0;  // the oldest and the newest message with a cell

  PointerKinds Receives() const override { return {PointerKind::EndDrag}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 protected:
  void FillUp();  // adds older messages until the view is full
  Ref<LoopViewPoolCell> AddOlder();  // returns none if there are no older ones

 private:
  Node& Content() const { return *rect->content->node; }
  Ref<LoopViewPoolCell> AddCell(int index, bool newest);
};
