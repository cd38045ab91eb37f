#pragma once
#include "platform/widgets/scroll_rect.h"
#include "ui/lists/loop_view_pool.h"

// The latest messages of a conversation, each as high as its text. Cells exist for the newest ones, as many as
// the view needs; pulled down beyond the oldest, it brings older ones. The owner keeps the messages, at most
// `maxCount`, and drops its oldest one when another comes.
class MessageControl : public Component, public PointerReceiver {
 public:
  using UpdateItem = Callback<void(Ref<LoopViewPoolCell> cell, int index)>;
  FIELD(Ref<LoopViewPool>, pool);
  FIELD(Ref<ScrollRect>, rect);
  FIELD(int, maxCount, 30);
  FIELD(int, showNum, 2);            // older ones that a pull brings
  FIELD(bool, newestFirst, true);    // the order of the content's children
  UpdateItem itemHandler;            // fills the cell of a message

  void Resume(int count);  // all anew, from the newest one on
  void AddMessage();       // the view follows it, unless the player reads older ones

  int totalcount = 0;
  int itemIndexStart = 0, itemIndexEnd = 0;  // of the oldest and the newest one with a cell

  PointerKinds Receives() const override { return {PointerKind::EndDrag}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 protected:
  void FillUp();  // with older ones, as far as there is room
  Ref<LoopViewPoolCell> AddOlder();  // none when there is none

 private:
  Node& Content() const { return *rect->content->node; }
  Ref<LoopViewPoolCell> AddCell(int index, bool newest);
};
