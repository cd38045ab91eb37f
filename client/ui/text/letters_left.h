#pragma once
#include "platform/text/input_field.h"

// Beside a text: how many letters still fit into a field. The part talk_field has one.
class LettersLeft : public Component {
 public:
  FIELD(Ref<InputField>, field);

 protected:
  void OnUpdate() override;

 private:
  int shown_ = -1;
};
